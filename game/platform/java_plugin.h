#pragma once
#include "game/frame/singleton.h"

ENUM(eCountyType, int, None, Philippines, Thailand, Indonesia, Malaysia, Singapore, Vietnam)

// What the device says of itself.
struct JavaPlugin : Singleton<JavaPlugin> {
  eCountyType CountryType = FindCountry();  // the player may choose another one

  static bool IsIPhone();                   // towards servers and on the login screen; Android else
  static std::string GetUniqueIdntifier();  // always the same on this device

 private:
  static eCountyType FindCountry();
};
