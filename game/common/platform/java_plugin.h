#pragma once
#include "game/common/data/singleton.h"

ENUM(eCountyType, int, None, Philippines, Thailand, Indonesia, Malaysia, Singapore, Vietnam)

// Information about the device.
struct JavaPlugin : Singleton<JavaPlugin> {
  eCountyType CountryType = eCountyType::None;  // the player can override the device's

  static bool IsIPhone();                   // as reported to servers and on the login screen; otherwise Android
  static std::string GetUniqueIdntifier();  // always the same on this device
  static std::string GetModelName();        // "" if there is none, as on computers

  // The permissions that the game needs: to store files and to identify the device.
  static bool GetCheckPermission();
  static void CheckPermission();  // shows the system's dialog; afterwards the game has the focus again

  // Two-letter codes of the player's country from different sources, "" if unknown.
  static std::string GetCountryCode();
  static std::string getCountryUsingcontext();
  static std::string GetNumberCountry();  // of the phone number
  static eCountyType FindCountry();       // asks them in this order

  static void ShowToastMessage(const std::string& text);  // a short message of the system

  // Only the console shows these.
  static std::string GetContryLanguage();  // such as "th"
  static std::string GEtISO3Country();     // such as "THA"
  static std::string getDevicesOs();
};
