#include "game/lobby/people/country_change_ui.h"

#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/java_plugin.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/people/profile.h"
#include "game/lobby/people/texts.h"
#include "messages/account.h"

COMPONENT(Popup_Country_Change, UIBase, Country_set, OnChangeButton)

void Popup_Country_Change::OnOpen() { Country_set->TouchButton(UserInfo::User().nCode); }
void Popup_Country_Change::OnClose() {
  if (!object().IsActive()) return;
  UIBase::OnClose();
  ShowProfile(UserInfo::User().nick);
}

static Routine ChangeCountry(int country) {
  Timeout timeout;
  const Expected answer(PlatformUpdateCountryCodeAck::id);
  Send(PlatformUpdateCountryCodeReq{country});
  if (!co_await WaitPastTimeout([&] { return bool(answer); })) co_return;
  const auto result = answer.As<PlatformUpdateCountryCodeAck>()->result;
  if (result == PlatformUpdateCountryCodeAck::Refused) OpenTextUI(Texts::country, Texts::countryNotChanged);
  if (result != PlatformUpdateCountryCodeAck::Changed) co_return;
  UserInfo::MutableUser().nCode = country;
  JavaPlugin::Instance().CountryType = eCountyType(country);  // for the store
  if (!timeout.IsOver()) ShowProfile(UserInfo::User().nick);  // otherwise the player has moved on by now
}
void Popup_Country_Change::OnChangeButton() {
  RunInLobby(ChangeCountry(Country_set->choose));
  UIBase::OnClose();
}
