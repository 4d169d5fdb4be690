#pragma once
#include "game/ground/data/singleton.h"

ENUM(eCountyType, int, None, Philippines, Thailand, Indonesia, Malaysia, Singapore, Vietnam)

// What the device says of itself.
struct JavaPlugin : Singleton<JavaPlugin> {
  eCountyType CountryType = eCountyType::None;  // the player may choose another one than the device's

  static bool IsIPhone();                   // towards servers and on the login screen; Android else
  static std::string GetUniqueIdntifier();  // always the same on this device
  static std::string GetModelName();        // "" where it has none, as computers

  // What the game must be allowed to do: keep files, know the device.
  static bool GetCheckPermission();
  static void CheckPermission();  // the system asks the player; the game has the focus again afterwards

  static eCountyType FindCountry();
};
