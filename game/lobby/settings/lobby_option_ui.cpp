#include "game/lobby/settings/lobby_option_ui.h"

#include "game/common/data/game_optione.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/account_service.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/facebook_script.h"
#include "game/common/platform/ios_script.h"
#include "game/common/platform/texts.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/option_binding.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/settings/texts.h"
#include "messages/account.h"

struct Lobby_MainUI;

COMPONENT(Lobby_OptionUI, UIBase, MainTapMenu, MainTap, Language, ReButton, ground, kill, Bfacebook, accountText, radio,
          Click_Tab, ResetButton, logOut, FacebookState)
COMPONENT(Popup_Account_withdrawal, UIBase, Tuch_withdrawal)

namespace {

// Options that must be applied at once. The others are read when they are needed.
const std::pair<const Option*, void (*)()> effects[] = {
    {&Game_Optione::TextureQullityValue, Game_Optione::DoTexture_Filter_Quilty},
    {&Game_Optione::TexturefillterValue, Game_Optione::DoTexture_Filter_Quilty},
    {&Game_Optione::ShdowEffectValue, Game_Optione::DoShadow},
    {&Game_Optione::BloomEffectValue, Game_Optione::DoBloom},
    {&Game_Optione::gameSoundValue, [] { Game_Optione::DoGameSound(Game_Optione::gameSoundValue); }},
    {&Game_Optione::lobbySoundValue, Game_Optione::DoLobbysound},
};

// The reset button doesn't change these.
const Option* const neverReset[] = {&Game_Optione::OptimizationValue, &Game_Optione::GyroscopeScopeSensitivityValue,
                                    &Game_Optione::SniperGyroscopeScopeSensitivityValue};

}  // namespace

void Lobby_OptionUI::OnCreate() {
  OptionBinding::Connect(object(), [this](const Option& option, bool isNew) { ApplyOption(option, isNew); });
  Language->GetValueTodo = [this](int index) { DoLanguage(index); };
  FacebookScript::Instance()->linked.Add(this, [this] { FacebookButtonCheck(); });
}
void Lobby_OptionUI::OnOpen() {
  Analytics::LogEvent("g_open_setting", {{"g_open_otion", "true"}});
  OptionBinding::Show(object());
  Language->GetValue(int(TLanguageManager::Chosen()) - 1);
  FacebookButtonCheck();
  Click_Tab(Account);
}
void Lobby_OptionUI::OnClose() {
  radio->Stop();
  Hide(kill);
  UIBase::OnClose();
}

// On the Graphics tab, the yard and the player's character can be seen in the background, where changes show at once.
void Lobby_OptionUI::Click_Tab(int tab) {
  if (tab < 0 || tab >= int(MainTap.size())) return;
  ChooseTab = tab;
  ShowOnly(MainTapMenu, tab);
  ShowOnly(MainTap, tab);
  Show(ReButton, tab != Account);
  const auto& history = UIManager::nowUI;
  const bool showsYard =
      tab == Graphics && history.size() > 1 && history[history.size() - 2] == ScreenOf<Lobby_MainUI>();
  Show(ground, !showsYard);
  LobbyCharacter::Instance()->CharacterObjSetting(
      showsYard ? LobbyCharacter::Page::Settings : LobbyCharacter::Page::None, true);
}
void Lobby_OptionUI::ResetButton() { OptionBinding::Reset(*MainTap[size_t(ChooseTab)], neverReset); }

void Lobby_OptionUI::ApplyOption(const Option& option, bool isNew) {
  for (auto& [immediate, apply] : effects)
    if (immediate == &option) apply();
  if (isNew && &option == &Game_Optione::RadioSundValue) PreviewRadio();
  if (isNew && &option == &Game_Optione::KilleffectValue) {
    killPreview.Stop();
    Hide(kill);
    if (Game_Optione::KilleffectValue == 1) killPreview = Run(PreviewKill());
  }
}
void Lobby_OptionUI::PreviewRadio() {
  radio->volume = Game_Optione::Loudness(Game_Optione::RadioSundValue);
  if (!radio->IsPlaying()) radio->Play();
}
Routine Lobby_OptionUI::PreviewKill() {
  Show(kill);
  co_await Seconds(2);
  Hide(kill);
}
void Lobby_OptionUI::DoLanguage(int index) {
  const auto chosen = TLanguageManager::Language(index + 1);
  Game_Optione::LanguageValue = index + 1;
  if (chosen != TLanguageManager::Chosen()) TLanguageManager::ChangeLanguage(chosen);
  accountText->SetText(VarnIDScript::KindOfAccount());
}

void Lobby_OptionUI::FacebookState(bool state) {
  const Ref<FacebookScript> network = FacebookScript::Instance();
  if (!network->isInitialized) network->FacebookInitialize();
  network->FacebookLoginToggle(state);
}
void Lobby_OptionUI::FacebookButtonCheck() {
  const bool isSignedInWithIt = UserInfo::User().platform_type == PlatformType::Facebook;
  Show(Bfacebook, isSignedInWithIt || FacebookScript::Instance()->IsSignedIn());
  Bfacebook->SetInteractable(!isSignedInWithIt);
}

// ---- logging out and deleting the account

void Lobby_OptionUI::logOut() { Run(AskToLogOut()); }
Routine Lobby_OptionUI::AskToLogOut() {
  if (co_await Confirm(Texts::logOut, Texts::wantToLogOut, Texts::yes, Texts::no)) LogOut();
}
void LogOut() {
  VarnIDScript::Instance()->VarIDLogOut();
  AccountServices::SignOut();
  if (UserInfo::User().platform_type == PlatformType::Apple) IOSScript::SignOut();
  UserInfo::MutableUser().platform_id.clear();
  UserInfo::MutableUser().platform_type = PlatformType::PC;
  GameNet::Instance()->TCP.Disconnect();
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
}

void Popup_Account_withdrawal::Tuch_withdrawal() { Run(Ask<PlatformWithdrawAck>(PlatformWithdrawReq{})); }
static void OnDeleted(const PlatformWithdrawAck& reply) {  // also after a timeout, because the account is gone
  if (reply.result != PlatformWithdrawAck::Refused) LogOut();
  else OpenTextUI(Texts::deleteAccount, Texts::accountNotDeleted);
}

const Handlers accountDeletionHandlers = {On<OnDeleted>()};
