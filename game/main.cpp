#include "engine/app/app.h"

int main(int argc, char** argv) {
  return engine::App::Main({.name = "Saltyard", .scene = "Title", .icon = "Images/Title/icon"}, argc, argv);
}
