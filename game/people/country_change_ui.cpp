/*
 * Lets the player choose a country and has the server confirm it before anything changes here. The
 * button closes the popup at once, while ChangeCountry waits for the reply and then updates the
 * user data, the sign-in data and the profile.
 */
#include "game/people/country_change_ui.h"

#include "game/data/user_info.h"
#include "game/lobby/bar.h"
#include "game/messages/account.h"
#include "game/network/ask.h"
#include "game/people/profile.h"
#include "game/people/texts.h"
#include "game/platform/java_plugin.h"

COMPONENT(Popup_Country_Change, UIBase, Country_set, OnChangeButton)

void Popup_Country_Change::OnOpen() { Country_set->TouchButton(UserInfo::User().nCode); }
void Popup_Country_Change::OnClose() {
  if (!object().IsActive()) return;
  UIBase::OnClose();
  ShowProfile(UserInfo::User().nick);
}

static Routine ChangeCountry(int country) {
  const auto reply = co_await Ask<PlatformUpdateCountryCodeAck>(PlatformUpdateCountryCodeReq{country});
  if (!reply) co_return;
  if (reply->result == PlatformUpdateCountryCodeAck::Refused) OpenTextUI(Texts::country, Texts::countryNotChanged);
  if (reply->result != PlatformUpdateCountryCodeAck::Changed) co_return;
  UserInfo::Change().nCode = country;
  JavaPlugin::Instance().CountryType = eCountyType(country);  // what the next sign-in tells
  ShowProfile(UserInfo::User().nick);
}
void Popup_Country_Change::OnChangeButton() {
  RunInLobby(ChangeCountry(Country_set->choose));
  // Not the OnClose of this class, which would show the profile with the old country.
  UIBase::OnClose();
}
