#pragma once
#include <string>

namespace engine {
struct Options;

// The program and its main loop.
struct App {
  struct Game {
    const char* name;       // window title and name of the data folder
    const char* scene;      // the first scene, unless an option gives another
    const char* icon = "";  // an SVG picture of the content
  };
  static int Main(const Game& game, int argc, char** argv);

  // The parts of Main, for tests.
  static void Begin(const Game& game, const Options& options);  // throws if the game can't start
  static void Frame();                                          // waits until the next frame is due and runs it
  static void End();

  static bool SavePicture(const std::string& file);  // runs a frame and saves its picture; false on failure
};

}  // namespace engine
