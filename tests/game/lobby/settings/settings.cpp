#include "game/lobby/settings/lobby_option_ui.h"

#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/render/scene/drawing.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/facebook_script.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/settings/inquiry.h"
#include "game/lobby/settings/look_trial.h"
#include "game/lobby/settings/texts.h"
#include "game/match/hud/in_game_ui.h"
#include "online_game.h"

static OptionSliderBar& Slide(const char* name) {
  return *UIManager::GetOpen<Lobby_OptionUI>()->object().Find(name)->Get<OptionSliderBar>();
}

TEST(Settings, TakeEffectImmediatelyAndAreSaved) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press menu\nwait 20\npress settings\nwait 20\nexpect Lobby_OptionUI");
  const Ref<Lobby_OptionUI> settings = UIManager::GetOpen<Lobby_OptionUI>();
  const Ref<Object> music = World::Find("BGMLobby");
  Slide("lobbySound").Setslider(.2f);
  EXPECT_FLOAT_EQ(music->Get<AudioSource>()->volume, .5f);
  game.Do("press sound\nwait 2");
  EXPECT_FALSE(settings->radio->IsPlaying()) << "not touched yet";
  Slide("RadioSound").Setslider(.9f);
  EXPECT_TRUE(settings->radio->IsPlaying());

  game.Do("press graphics\nwait 2");
  EXPECT_FALSE(settings->kill->IsActive());
  game.Do("press Killeffect/Button[0]\npress Killeffect/Button[1]");
  EXPECT_TRUE(settings->kill->IsActive());
  game.Do("press ShdowEffect/Button[0]\npress TextureQullity/Button[1]");
  EXPECT_FALSE(Drawing::shadows);
  EXPECT_EQ(Drawing::textureLimit, 2);
  game.Do("press controls\nwait 2\npress JoystickMode/Button[1]\npress SniperMode/Button[1]");
  const Ref<LookTrial> trial = settings->object().GetInDescendants<LookTrial>();
  const auto turned = [&](float speed) {
    Slide("CameraSensitivify").Setslider(speed);
    const float from = trial->view->LocalPosition().x;
    trial->Begin({600, 20}), trial->Drag({602, 20});
    return from - trial->view->LocalPosition().x;
  };
  EXPECT_GT(turned(.6f), 2 * turned(.1f));
  settings->Language->GetValue(1);
  EXPECT_EQ(GetText(Texts::logOut), "ออกจากระบบ");
  Game_Optione::Load();  // as the next start does
  EXPECT_FLOAT_EQ(Game_Optione::lobbySoundValue, .2f);
  EXPECT_EQ(Game_Optione::ShdowEffectValue, 0);
  EXPECT_EQ(Game_Optione::TextureQullityValue, 1);
  EXPECT_EQ(Game_Optione::JoystickModeValue, 1);
  EXPECT_EQ(Game_Optione::LanguageValue, 2);

  game.Do("press reset");  // only resets the controls
  EXPECT_EQ(Game_Optione::JoystickModeValue, 0);
  EXPECT_FLOAT_EQ(Game_Optione::CameraSensitivifyValue, .15f) << "the default";
  EXPECT_EQ(Game_Optione::TextureQullityValue, 1);
  EXPECT_EQ(Game_Optione::LanguageValue, 2);
}

// Changes every setting, reloads them as after a restart, and checks that the next match uses them.
TEST(Settings, AreAllAppliedInTheNextMatch) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press menu\nwait 20\npress settings\nwait 20\npress controls\nwait 5");
  const std::pair<const char*, Choice*> choices[] = {{"AutoFire", &Game_Optione::AutoFireValue},
                                                     {"SniperMode", &Game_Optione::SniperModeValue},
                                                     {"MeleeMode", &Game_Optione::MeleeModeValue},
                                                     {"Sitting", &Game_Optione::SittingValue},
                                                     {"SlowWalking", &Game_Optione::SlowWalkingValue},
                                                     {"SniperScopeMode", &Game_Optione::SniperScopeModeValue},
                                                     {"Gyroscope", &Game_Optione::GyroscopeValue},
                                                     {"JoystickMode", &Game_Optione::JoystickModeValue},
                                                     {"TextureQullity", &Game_Optione::TextureQullityValue},
                                                     {"Texturefillter", &Game_Optione::TexturefillterValue},
                                                     {"ShdowEffect", &Game_Optione::ShdowEffectValue},
                                                     {"BloomEffect", &Game_Optione::BloomEffectValue},
                                                     {"Killeffect", &Game_Optione::KilleffectValue},
                                                     {"Vegetation", &Game_Optione::VegetationValue},
                                                     {"Optimization", &Game_Optione::OptimizationValue}};
  std::map<std::string, int> wanted;
  for (auto& [name, option] : choices) {
    if (name == std::string("TextureQullity")) game.Do("press graphics\nwait 5");
    wanted[name] = *option == 0 ? 1 : 0;
    game.Do(std::string("press ") + name + "/Button[" + std::to_string(wanted[name]) + "]");
  }
  const std::pair<const char*, Fraction*> slides[] = {
      {"gameSound", &Game_Optione::gameSoundValue},
      {"lobbySound", &Game_Optione::lobbySoundValue},
      {"RadioSound", &Game_Optione::RadioSundValue},
      {"CameraSensitivify", &Game_Optione::CameraSensitivifyValue},
      {"SniperSensitivify", &Game_Optione::SniperScopeSensitivityValue},
      {"GyroscopeScopeSensitivity", &Game_Optione::GyroscopeScopeSensitivityValue},
      {"SniperGyroscopeScopeSensitivity", &Game_Optione::SniperGyroscopeScopeSensitivityValue}};
  for (auto& [name, option] : slides) Slide(name).Setslider(.7f);

  Game_Optione::Load();
  for (auto& [name, option] : choices) EXPECT_EQ(*option, wanted[name]) << name;
  for (auto& [name, option] : slides) EXPECT_FLOAT_EQ(*option, .7f) << name;
  game.Do("press exitBtn\nexpect rooms 5\npress rooms\nexpect practice 5\npress practice\nexpect startButton 9");
  game.Do("press startButton\nexpect InGameUI 30");
  InGameUI::instance->optionUI->object().Each<OptionButtons>(
      [&](OptionButtons& one) { EXPECT_EQ(one.choose, wanted.at(one.object().name)) << one.object().name; });
  EXPECT_EQ(InGameUI::instance->scopes->reticle->sprite, UIBase::GetShopImage("Ingame", "Reticle_1", false));
  game.Do("wait 60\nkey back\nwait 5\npress leaveQuestion/options\nwait 5\npress SniperScopeMode/Button[2]");
  EXPECT_EQ(Game_Optione::SniperScopeModeValue, 2);
}

TEST(Settings, AllowSigningInWithAnotherAccount) {
  OnlineGame game({.set = {"facebook_account=social@localhost"}});
  game.EnterLobby("recruit");
  game.Do("press menu\nwait 20\npress settings\nwait 20\npress Lobby_OptionUI/link\npress AccountWindow/yes\nwait 5");
  EXPECT_TRUE(UIManager::GetOpen<Lobby_OptionUI>()->Bfacebook->object().IsActive());
  game.Do("press log_out\nwait 2");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToLogOut));
  game.CloseMessage();
  game.Do("expect LoginUI 30\nexpect varnID_Login_button 5");
  game.EnterLobby("veteran");
  EXPECT_EQ(UserInfo::User().nick, "Veteran");
  EXPECT_FALSE(FacebookScript::Instance()->IsSignedIn()) << "that account belonged to the other player";
}

TEST(Settings, CanDeleteTheAccount) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress set_after\npress exitBtn\nwait 60");
  EXPECT_EQ(UserInfo::User().weaponType, 1);
  game.servers.Break("platform_withdraw:refuse");
  game.Do(
      "press menu\nwait 20\npress settings\nwait 20\npress delete_account\nwait 2\npress Popup_Account_withdrawal/delete");
  EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(Texts::accountNotDeleted); }));
  game.CloseMessage();
  game.EndFault("platform_withdraw");
  game.servers.Break("game:dead");
  game.Do("press Popup_Account_withdrawal/delete\nwait 640");
  game.CloseMessage();
  game.EndFault("game:dead");  // the reply arrives after its timeout
  game.Do("expect LoginUI 30\nexpect varnID_Login_button 5");
  game.SignIn("veteran");
  game.Start();
  game.Do("expect Popup_Create_Nickname 20");
  EXPECT_EQ(UserInfo::User().weaponType, 0) << "the new account starts with the first weapon set";
}

TEST(Settings, ValidateSupportRequests) {
  OnlineGame game({.set = {"device_model=Yard 5"}});
  game.EnterLobby("recruit");
  UIManager::OpenUI<Popup_Inquire>();
  const Ref<Popup_Inquire> letter = UIManager::GetOpen<Popup_Inquire>();
  const auto say = [&](size_t field, const char* text) { letter->RefreshText[field]->SetText(text); };
  const auto expect = [&](int answer) {
    letter->OnClick_Send();
    EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(answer); }, 5)) << GetText(answer);
    game.CloseMessage();
  };
  say(0, " ");
  expect(Texts::describeProblem);
  say(0, "เจ \"stuck\" {at} the door!");
  EXPECT_EQ(letter->RefreshText[0]->text, " stuck at the door!");
  EXPECT_EQ(letter->written->text, "");
  say(0, std::string(120, 'x').c_str());
  EXPECT_EQ(letter->written->text, std::string(120, 'x')) << "the whole text, even if it is longer than the line";
  letter->Bt_Refund->Set(true);
  say(2, "2026122");
  expect(Texts::enterDate);
  say(2, "20261224");
  expect(Texts::enterAmount);
  say(3, "5");
  expect(Texts::enterOrder);
  say(4, "o1");
  game.servers.Break("platform_inquiry:refuse");
  expect(Texts::letterNotSent);
  game.EndFault("platform_inquiry");
  UIManager::OpenUI<Popup_Inquire>();
  letter->Bt_Refund->Set(true);
  game.servers.Break("game:dead");
  letter->OnClick_Send();
  game.Do("wait 640");
  game.CloseMessage();
  game.EndFault("game:dead");  // the reply arrives after its timeout
  EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(Texts::letterSent); }));
  game.CloseMessage();
  EXPECT_FALSE(letter->object().IsActive());
  UIManager::OpenUI<Popup_Inquire>();
  EXPECT_EQ(letter->RefreshText[4]->text, "");
  EXPECT_NE(Console::Run("log").find("device=\"Yard 5\""), std::string::npos);
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST(Settings, CanTurnFallingLeavesOff) {
  OnlineGame game;
  for (const int choice : {0, 1}) {
    Game_Optione::VegetationValue = choice;
    const Ref<Object> leaves = Template::Load("kit/valley_leaves")->Make();
    game.Do("wait 2");
    EXPECT_EQ(leaves->IsActive(), choice == 0);
  }
}
