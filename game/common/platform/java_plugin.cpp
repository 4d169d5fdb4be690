/*
 * Answers questions about the device from settings and the engine's platform layer, so that a
 * computer can pass for an Android phone or an iPhone. Country and language come either from a
 * setting or from the parts of the system's locale. The permission dialog is only acted out:
 * CheckPermission sets the flag that GetCheckPermission reads and takes the focus away until the
 * end of the frame.
 */
#include "game/common/platform/java_plugin.h"

#include "engine/app/settings.h"
#include "engine/platform/platform.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "messages/md5.h"

static const Setting platform{"platform", "android", "reported type of the device: android or iphone"};
static const Setting country{"country", "", "PH, TH, ID, MY, SG or VN; empty = from the system's language"};

static const Setting permissions{"permissions", "held",
                                 "device permissions: held, granted (the player is asked and agrees) or refused"};

static const Setting model{"device_model", "", "name of the device, for the support team"};

bool JavaPlugin::IsIPhone() { return platform.Text() == "iphone"; }

std::string JavaPlugin::GetModelName() { return model.Text(); }

// Distinguishes this device from others without identifying it.
std::string JavaPlugin::GetUniqueIdntifier() {
  // Computed once per run. The prefix is part of the hashed text, so changing it gives every
  // device a new id.
  static const std::string id = Md5Text("saltyard" + Platform::DeviceId());
  return id;
}

std::string JavaPlugin::GetCountryCode() { return country.Text(); }
std::string JavaPlugin::getCountryUsingcontext() {
  const std::string locale = Platform::Locale();
  // "th_TH" gives "TH". Without an underscore, npos + 1 wraps to 0 and the whole locale is
  // returned.
  return locale.substr(locale.find('_') + 1);
}
std::string JavaPlugin::GetNumberCountry() { return ""; }

void JavaPlugin::ShowToastMessage(const std::string& text) {
  UIManager::OpenUI<Popup_NoticeText>(text, *UIManager::instance->DynamicCanvas, -136, 2.5f);
}

std::string JavaPlugin::GetContryLanguage() {
  const std::string locale = Platform::Locale();
  return locale.substr(0, locale.find('_'));
}
std::string JavaPlugin::GEtISO3Country() {
  // In the order of eCountyType, whose value is the index; a new country needs an entry here too.
  constexpr const char* codes[] = {"", "PHL", "THA", "IDN", "MYS", "SGP", "VNM"};
  return codes[int(FindCountry())];
}
std::string JavaPlugin::getDevicesOs() { return "Linux"; }

static bool wasAsked = false;

bool JavaPlugin::GetCheckPermission() {
  return permissions.Text() == "held" || (permissions.Text() == "granted" && wasAsked);
}
void JavaPlugin::CheckPermission() {
  // wasAsked changes before the focus returns, so code that reacts to the focus already sees the
  // player's answer.
  Application::focused(false);
  World::AtFrameEnd([] {
    wasAsked = true;
    Application::focused(true);
  });
}
