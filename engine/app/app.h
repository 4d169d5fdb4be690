#pragma once
#include <string>

namespace engine {
struct Options;

// The running program: its frames, from the first to the last.
struct App {
  struct Game {
    const char* name;       // title of the window, folder of the data
    const char* scene;      // the first one, unless the start names another
    const char* icon = "";  // a picture of shapes
  };
  static int Main(const Game& game, int count, char** words);

  // The parts of Main, for tests.
  static void Begin(const Game& game, const Options& options);  // throws when the game cannot begin
  static void Frame();                                          // the next one, when its time has come
  static void End();

  static bool SavePicture(const std::string& file);  // of the next frame, which it runs; false when nothing can draw
};

}  // namespace engine
