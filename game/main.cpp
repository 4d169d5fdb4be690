#include "engine/app/app.h"

int main(int count, char** words) {
  return engine::App::Main({.name = "Saltyard", .scene = "Title", .icon = "Images/Title/icon"}, count, words);
}
