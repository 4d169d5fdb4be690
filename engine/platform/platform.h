#pragma once
#include <string>
#include <vector>

namespace engine {

// All that is asked of the operating system itself. Another system is another folder beside `linux`. The window, its
// graphics, sound, touches and keys come from SDL, which phones have as well.
struct Platform {
  static void Prepare();  // first of all, before there are other threads

  // Files: all that is authored or made while building; the fonts that come with the system; what a game may write.
  static std::string ContentFolder();
  static std::string MadeContentFolder();
  static std::string FontFolder();
  static std::string DataFolder(const std::string& game);

  // Sound.
  static constexpr int speechRate = 44100;
  static std::vector<float> Speak(const std::string& text, const std::string& voice, float speed);  // takes a while
  static void PrepareSound();  // before the first device is opened

  static std::string Locale();        // of the user: "th_TH"; empty when he has none
  static std::string DeviceNumber();  // of this machine, the same each time
  static void GiveBackMemory();       // that was freed
};

}  // namespace engine
