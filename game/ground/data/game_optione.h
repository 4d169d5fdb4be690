#pragma once
#include <algorithm>

#include "game/engine.h"

// One setting: reads and writes like a number. Writing keeps it at once.
class Option {
 public:
  explicit Option(const char* name);
  virtual ~Option() = default;
  static Option& Of(std::string_view name);  // throws when there is none
  double First() const;                      // as the player finds it on such a device

 protected:
  double Get() const;
  void Set(double to);

 private:
  friend struct Game_Optione;
  static void Save();  // all of them
  const char* column;
  double value = 0;
};
struct Choice : Option {
  using Option::Option;
  operator int() const { return int(Get()); }
  void operator=(int to) { Set(to); }
};
struct Fraction : Option {  // 0 to 1
  using Option::Option;
  operator float() const { return Within(float(Get())); }
  void operator=(float to) { Set(Within(to)); }

 private:
  static float Within(float value) { return value > 0 ? std::min(value, 1.f) : 0; }
};

// What the player has chosen in the settings, and how it is applied. It lies in "Option/GameOption.csv" of the data
// folder; the table "GameOption" has the first choices, of computers and of phones. A new setting is a line here, a
// column there, and an element of that name in "UI/Lobby/Lobby_OptionUI", or in "parts/hud/options" for a match.
struct Game_Optione {
  static inline Choice OptimizationValue{"Optimization"}, TextureQullityValue{"TextureQullity"},
      TexturefillterValue{"Texturefillter"}, ShdowEffectValue{"ShdowEffect"}, fogEffectValue{"fogEffect"},
      BloomEffectValue{"BloomEffect"}, KilleffectValue{"Killeffect"};
  static inline Fraction gameSoundValue{"gameSound"}, lobbySoundValue{"lobbySound"}, RadioSundValue{"RadioSound"};
  static inline Fraction CameraSensitivifyValue{"CameraSensitivify"}, SniperScopeSensitivityValue{"SniperSensitivify"},
      GyroscopeScopeSensitivityValue{"GyroscopeScopeSensitivity"},
      SniperGyroscopeScopeSensitivityValue{"SniperGyroscopeScopeSensitivity"};
  static inline Choice AutoFireValue{"AutoFire"}, SniperModeValue{"SniperMode"}, MeleeModeValue{"MeleeMode"},
      LanguageValue{"Language"}, rejectInvitationValue{"rejectInvitation"}, HitSoundValue{"HitSound"},
      VegetationValue{"Vegetation"}, SittingValue{"Sitting"}, SlowWalkingValue{"SlowWalking"},
      SniperScopeModeValue{"SniperScopeMode"}, GyroscopeValue{"Gyroscope"}, JoystickModeValue{"JoystickMode"};

  static void Load();  // from the file; happens by itself when a setting is first used
  static bool GetIsOptimizeMode() { return OptimizationValue == 1; }

  // Of a sound, where its slider stands. It comes at 0.4: there all is as loud as it was made.
  static float Loudness(float slider) { return slider / .4f; }
  static void DoGameSound(float volume);
  static void DoLobbysound();
  static void DoTextureQullity(int quality);  // 0 to 3, the best
  static void DoTexturefillter(int filter);   // smooth edges
  static void DoShadow();
  static void DoBloom();
  static void DoTexture_Filter_Quilty();  // all of the drawing
};
