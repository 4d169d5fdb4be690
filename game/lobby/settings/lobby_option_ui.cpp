#include "game/lobby/settings/lobby_option_ui.h"

#include "game/ground/data/game_optione.h"
#include "game/ground/data/user_info.h"
#include "game/ground/network/ask.h"
#include "game/ground/platform/account_service.h"
#include "game/ground/platform/analytics.h"
#include "game/ground/platform/facebook_script.h"
#include "game/ground/platform/texts.h"
#include "game/ground/platform/varn_id_script.h"
#include "game/ground/scenes/load_scene_manager.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/settings/texts.h"
#include "messages/account.h"

struct Lobby_MainUI;

COMPONENT(Lobby_OptionUI, UIBase, MainTapMenu, MainTap, TextureQullity, Texturefillter, ShdowEffect, BloomEffect,
          Killeffect, Vegetation, Optimization, AutoFire, SniperMode, MeleeMode, Sitting, SlowWalking, SniperScopeMode,
          Gyroscope, JoyStickMode, gameSund, lobbySound, RadioSund, CameraSensitivify, SniperSensitivify,
          GyroscopeSensitivify, SniperGyroscopeSensitivify, Language, ReButton, ground, kill, Bfacebook, accountText,
          radio, Click_Tab, ResetButton, logOut, FacebookState)
COMPONENT(Popup_Account_withdrawal, UIBase, Tuch_withdrawal)

namespace {

using Kept = Game_Optione;
using Screen = Lobby_OptionUI;
constexpr int never = -1;

// Where each setting is kept, on which tab it goes back to its first value, and what makes it felt here.
struct Buttons {
  Ref<OptionButtons> Screen::*widget;
  Choice& kept;
  int tab;
  void (*apply)() = [] {};
};
const Buttons buttons[] = {
    {&Screen::TextureQullity, Kept::TextureQullityValue, Screen::Graphics, Kept::DoTexture_Filter_Quilty},
    {&Screen::Texturefillter, Kept::TexturefillterValue, Screen::Graphics, Kept::DoTexture_Filter_Quilty},
    {&Screen::ShdowEffect, Kept::ShdowEffectValue, Screen::Graphics, Kept::DoShadow},
    {&Screen::BloomEffect, Kept::BloomEffectValue, Screen::Graphics, Kept::DoBloom},
    {&Screen::Killeffect, Kept::KilleffectValue, Screen::Graphics},
    {&Screen::Vegetation, Kept::VegetationValue, Screen::Graphics},
    {&Screen::Optimization, Kept::OptimizationValue, never},
    {&Screen::AutoFire, Kept::AutoFireValue, Screen::Controls},
    {&Screen::SniperMode, Kept::SniperModeValue, Screen::Controls},
    {&Screen::MeleeMode, Kept::MeleeModeValue, Screen::Controls},
    {&Screen::Sitting, Kept::SittingValue, Screen::Controls},
    {&Screen::SlowWalking, Kept::SlowWalkingValue, Screen::Controls},
    {&Screen::SniperScopeMode, Kept::SniperScopeModeValue, Screen::Controls},
    {&Screen::Gyroscope, Kept::GyroscopeValue, Screen::Controls},
    {&Screen::JoyStickMode, Kept::JoystickModeValue, Screen::Controls},
};

struct Slide {
  Ref<OptionSliderBar> Screen::*widget;
  Fraction& kept;
  int tab;
  void (*apply)() = [] {};
};
const Slide slides[] = {
    {&Screen::gameSund, Kept::gameSoundValue, Screen::Sound, [] { Kept::DoGameSound(Kept::gameSoundValue); }},
    {&Screen::lobbySound, Kept::lobbySoundValue, Screen::Sound, Kept::DoLobbysound},
    {&Screen::RadioSund, Kept::RadioSundValue, Screen::Sound},
    {&Screen::CameraSensitivify, Kept::CameraSensitivifyValue, Screen::Controls},
    {&Screen::SniperSensitivify, Kept::SniperScopeSensitivityValue, Screen::Controls},
    {&Screen::GyroscopeSensitivify, Kept::GyroscopeScopeSensitivityValue, never},
    {&Screen::SniperGyroscopeSensitivify, Kept::SniperGyroscopeScopeSensitivityValue, never},
};

template <class Value, class To>
bool Keep(Value& kept, To to) {  // false: it was that already, as whenever its tab opens
  if (To(kept) == to) return false;
  kept = to;
  return true;
}

}  // namespace

void Lobby_OptionUI::OnCreate() {
  for (const Buttons& one : buttons)
    (this->*one.widget)->GetValueTodo = [&one](int choice) {
      Keep(one.kept, choice);
      one.apply();
    };
  for (const Slide& one : slides)
    (this->*one.widget)->valueChangDo = [&one](float value) {
      Keep(one.kept, value);
      one.apply();
    };
  RadioSund->valueChangDo = [this](float value) {
    if (Keep(Kept::RadioSundValue, value)) HearRadio();
  };
  Killeffect->GetValueTodo = [this](int choice) {
    if (!Keep(Kept::KilleffectValue, choice)) return;
    killed.Stop();
    Hide(kill);
    if (choice == 1) killed = Run(SeeKill());
  };
  Language->GetValueTodo = [this](int index) { DoLanguage(index); };
  FacebookScript::Instance()->linked.Add(this, [this] { FacebookButtonCheck(); });
}
void Lobby_OptionUI::OnOpen() {
  Analytics::LogEvent("g_open_setting", "g_open_otion", "true");
  for (const Buttons& one : buttons) {
    OptionButtons& widget = *(this->*one.widget);
    const int kept = one.kept;
    widget.TouchButton(kept >= 0 && kept < int(widget.ButtonOn.size()) ? kept : int(one.kept.First()));
  }
  for (const Slide& one : slides) (this->*one.widget)->Setslider(one.kept);
  Language->GetValue(int(TLanguageManager::Chosen()) - 1);
  FacebookButtonCheck();
  Click_Tab(Account);
}
void Lobby_OptionUI::OnClose() {
  radio->Stop();
  Hide(kill);
  UIBase::OnClose();
}

// Behind the choices of the picture the yard is seen, with the player in it: there they show at once.
void Lobby_OptionUI::Click_Tab(int tab) {
  if (tab < 0 || tab >= int(MainTap.size())) return;
  ChooseTab = tab;
  ShowOnly(MainTapMenu, tab);
  ShowOnly(MainTap, tab);
  Show(ReButton, tab != Account);
  const auto& way = UIManager::nowUI;
  const bool showsYard = tab == Graphics && way.size() > 1 && way[way.size() - 2] == ScreenOf<Lobby_MainUI>();
  Show(ground, !showsYard);
  LobbyCharacter::Instance()->CharacterObjSetting(
      showsYard ? LobbyCharacter::Page::Settings : LobbyCharacter::Page::None, true);
}
void Lobby_OptionUI::ResetButton() {
  for (const Buttons& one : buttons)
    if (one.tab == ChooseTab) (this->*one.widget)->TouchButton(int(one.kept.First()));
  for (const Slide& one : slides)
    if (one.tab == ChooseTab) (this->*one.widget)->Setslider(float(one.kept.First()));
}

void Lobby_OptionUI::HearRadio() {
  radio->volume = Kept::Loudness(Kept::RadioSundValue);
  if (!radio->IsPlaying()) radio->Play();
}
Routine Lobby_OptionUI::SeeKill() {
  Show(kill);
  co_await Seconds(2);
  Hide(kill);
}
void Lobby_OptionUI::DoLanguage(int index) {
  const auto chosen = TLanguageManager::Language(index + 1);
  Keep(Kept::LanguageValue, index + 1);
  if (chosen != TLanguageManager::Chosen()) TLanguageManager::ChangeLanguage(chosen);
  const PlatformType platform = UserInfo::User().platform_type;
  accountText->SetText(GetText(platform == PlatformType::Google || platform == PlatformType::Apple ? Texts::phoneAccount
                               : platform == PlatformType::Facebook ? Texts::socialAccount
                                                                    : Texts::gameAccount));
}

void Lobby_OptionUI::FacebookState(bool state) { FacebookScript::Instance()->FacebookLoginToggle(state); }
void Lobby_OptionUI::FacebookButtonCheck() {
  const bool isHereWithIt = UserInfo::User().platform_type == PlatformType::Facebook;
  Show(Bfacebook, isHereWithIt || FacebookScript::Instance()->IsSignedIn());
  Bfacebook->SetInteractable(!isHereWithIt);
}

// ---- leaving

void Lobby_OptionUI::logOut() { Run(AskToLogOut()); }
Routine Lobby_OptionUI::AskToLogOut() {
  if (co_await Confirm(Texts::logOut, Texts::wantToLogOut, Texts::yes, Texts::no)) LogOut();
}
void LogOut() {
  VarnIDScript::Instance()->VarIDLogOut();
  AccountServices::SignOut();
  UserInfo::Change().platform_id.clear();
  UserInfo::Change().platform_type = PlatformType::PC;
  GameNet::Instance()->TCP.Disconnect();
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
}

void Popup_Account_withdrawal::Tuch_withdrawal() { Run(Delete()); }
Routine Popup_Account_withdrawal::Delete() {
  const auto reply = co_await Ask<PlatformWithdrawAck>(PlatformWithdrawReq{});
  if (!reply) co_return;
  if (reply->result != PlatformWithdrawAck::Refused) LogOut();
  else OpenTextUI(Texts::deleteAccount, Texts::accountNotDeleted);
}
