#pragma once
#include <algorithm>

#include "game/engine.h"

// One setting; reads and writes like a number. Writing saves it immediately.
class Option {
 public:
  explicit Option(const char* name);
  virtual ~Option() = default;
  static Option& Of(std::string_view name);  // throws if there is no such setting
  double Default() const;                    // default for this kind of device

 protected:
  double Get() const;
  void Set(double to);

 private:
  friend struct Game_Optione;
  bool NeedsGpu() const;
  static void Save(const Option* changed);  // keeps all others as in the file, where another game may have changed them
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

// The player's settings and how they are applied. They are stored in "Option/GameOption.csv" in the data folder; the
// table "GameOption" holds the defaults for computers and for phones. To add a setting, add a line here, a column
// there, and an element of that name in "UI/Lobby/Lobby_OptionUI", or in "parts/hud/options" for a match.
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

  static void Load();  // from the file; called automatically when a setting is first used
  static bool GetIsOptimizeMode() { return OptimizationValue == 1; }

  // Volume for a slider position. The default position, 0.4, plays sounds at their original volume.
  static float Loudness(float slider) { return slider / .4f; }
  static void DoGameSound(float volume);
  static void DoLobbysound();
  static void DoTextureQullity(int quality);  // 0 to 3 (best)
  static void DoTexturefillter(int filter);   // anti-aliasing, 0 or 1
  static void DoShadow();
  static void DoBloom();
  static void DoFogEffect();              // matches begin without fog
  static void DoTexture_Filter_Quilty();  // applies all graphics settings
};
