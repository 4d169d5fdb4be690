#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/ui/find.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/shop/texts.h"
#include "game/lobby/tutorial/tutorial_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/training.h"
#include "game/match/hud/button_layout.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/start/home/lobby_main_ui.h"
#include "messages/channels.h"
#include "messages/rooms.h"
#include "online_game.h"

struct LoadingUI;

namespace {
using Stage = Tutorial::Tutorial_Type;

// A new player who reads nothing, and only presses what is highlighted.
struct Newcomer : testing::Test {
  void SignUp(const std::string& name = "newcomer") {
    game.SignIn(name);
    game.Start();
    game.Do("expect Popup_Create_Nickname/check 20\npress Popup_Create_Nickname/check\nexpect Check_success 20");
    game.Do("expect ConfitmButton 20\npress ConfitmButton");
    game.Do("expect Tutorial_Manager/Instructor_Img 20");
  }
  void SignInAgain(const std::string& name = "newcomer") {
    game.ReturnToTitle();
    game.SignIn(name);
    game.Start();
    ASSERT_TRUE(game.Until([] { return UIManager::IsOpen<Lobby_MainUI>() && !UIManager::IsOpen<LoadingUI>(); }, 30));
  }
  static Stage Now() { return Tutorial::tutorial_Type; }
  // Path of the control to press next; empty while there is nothing to do.
  static std::string HighlightedControl() {
    for (const char* speaks :
         {"TextUI/Button", "Popup_Emblem_TItle_RewardUI/Button", "Tutorial_Manager/Instructor_Img",
          "Tutorial_Manager/put_on", "Tutorial_Manager/next", "Tutorial_Manager/to_lobby_again", "ResultUI/exit"})
      if (const Found it = FindShown(speaks); it.element && WhyNotPressed(*it.element).empty()) return speaks;
    std::string highlighted;
    if (auto leads = UIManager::GetOpen<Tutorial_Manager>())
      leads->object().Each<Spotlight>([&](Spotlight& light) {
        if (const Ref<Object> control = light.Control(); light.IsLive() && control && WhyNotPressed(*control).empty())
          highlighted = PathOf(*control);
      });
    return highlighted;
  }
  // Presses highlighted controls until the condition is true.
  template <class Condition>
  bool Follow(Condition condition, int presses = 40) {
    while (presses-- > 0 && !condition()) {
      game.Until([&] { return condition() || !HighlightedControl().empty(); }, 30);
      if (const std::string next = HighlightedControl(); !condition() && !next.empty()) {
        path += next + "\n";
        Console::Run("press " + next);  // it may close at the same moment
        game.Do("wait " + std::to_string(pace));
      }
    }
    return condition();
  }
  static std::vector<Ref<Character>> Targets() {
    std::vector<Ref<Character>> all = PoolingManager::Character.GetList();
    std::erase_if(all, [](auto& one) { return !one->IsDummy; });
    return all;
  }
  // Places the player in front of each target, and shoots until it falls.
  void HitTargets(size_t many) {
    ASSERT_TRUE(Follow([&] { return Util::IsIngame() && InGameSend::ReadyToSend && Targets().size() >= many; }))
        << path;
    for (const Ref<Character>& target : Targets()) {
      if (!many--) break;
      const glm::vec3 at = target->object().Position(), ahead = target->object().Forward();
      Character::MyPlayer->SetPosition(at + ahead * 3.f, target->object().Angles() + glm::vec3(0, 180, 0));
      game.Do("wait 10");
      for (int shots = 0; shots < 20 && target->Status.IsAlive() && !FindShown("to_lobby_again").element; ++shots)
        game.Do("press Shot/Button\nwait 10");
    }
  }

  OnlineGame game{{.device = DeviceKind::Phone}};
  std::string path;  // all controls that were pressed
  int pace = 5;      // frames between two presses
};
}  // namespace

class InLanguage : public Newcomer, public testing::WithParamInterface<TLanguageManager::Language> {};

TEST_P(InLanguage, IsGuidedToTheEndOfTheFirstMatch) {
  constexpr int secondAndAHalf = 90;
  TLanguageManager::ChangeLanguage(GetParam());
  const double begun = Time::now;
  pace = secondAndAHalf;
  SignUp();
  ASSERT_TRUE(Follow([] { return Now() == Stage::Ingame2; })) << path;
  for (int shots = 0; shots < 10 && !Training::targetsDown; ++shots) game.Do("press Shot/Button\nwait 10");
  EXPECT_EQ(Training::targetsDown, 1) << "the first target is right in front of the player";
  EXPECT_LT(Time::now - begun, 100) << "seconds to the first hit, for somebody who reads nothing";

  LobbyUserData& user = UserInfo::MutableUser();
  EXPECT_EQ(user.xq_character.size(), 2u);
  EXPECT_EQ(user.MainCharacter()->ig_usn, user.xq_character.back().ig_usn);
  EXPECT_EQ(user.salary, 1500);
  EXPECT_EQ(user.current_emblem_define_id, 332);
  EXPECT_EQ(user.current_title_define_id, 390);
  HitTargets(3);
  ASSERT_TRUE(Follow([] { return Now() == Stage::Release; })) << path;
  EXPECT_FALSE(Util::IsIngame());
  game.servers.Ask("ann", EnterChannelReq{user.my_channel});
  game.servers.Ask("ann", SearchInServerReq{});
  ASSERT_TRUE(Follow([] { return Util::IsIngame() && InGameSend::ReadyToSend; })) << path;
  EXPECT_FALSE(Util::IsTraining());
  game.Do("wait 300\npress Shot/Button");
  game.servers.EndMatch(UserInfo::Room().room_id);
  ASSERT_TRUE(Follow([] { return !Util::IsIngame(); })) << path;
  game.Do("expect quick_match 30");
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}
INSTANTIATE_TEST_SUITE_P(Newcomer, InLanguage,
                         testing::Values(TLanguageManager::Language::English, TLanguageManager::Language::Thai));

// The game may end at any moment; the server remembers the stage.
TEST_F(Newcomer, ContinuesAtTheSameStage) {
  SignUp();
  for (Stage stage = Stage::StartTutorial; stage != Stage::Release;) {
    const Stage next = Stage(int(stage) + 1);
    if (stage == Stage::Ingame2) HitTargets(3);
    ASSERT_TRUE(Follow([&] { return Now() == next; })) << path;
    SignInAgain();
    EXPECT_EQ(Now(), stage = next) << path;
  }
  EXPECT_FALSE(UIManager::IsOpen<Tutorial_Manager>());
}

// The character is hidden from players who sign in before having bought one.
TEST_F(Newcomer, SeesTheCharacterAfterSkippingItsPurchase) {
  SignUp();
  Tutorial::GoTo(Stage::CharacterShop);
  SignInAgain();
  const std::string name = "characterNameText[\"SAS\"]";
  game.Do("wait 5");
  EXPECT_FALSE(FindShown(name).element);
  game.Do("press skip\npress Tutorial_Manager/stop\nwait 5");
  EXPECT_TRUE(FindShown(name).element);
}

TEST_F(Newcomer, CanStopAtAnyStage) {
  SignUp();
  for (int stage = 0; stage < int(Stage::EndTutorial); ++stage) {
    Tutorial::GoTo(Stage(stage));
    UIManager::ShowUI<Tutorial_Manager>();
    game.Do("press skip\npress go_on\nexpect Instructor_Img 3\npress skip\npress Tutorial_Manager/stop\nwait 5");
    EXPECT_FALSE(Tutorial::IsTutorial()) << stage;
    game.Do("expect quick_match 3");
  }
  SignInAgain();
  EXPECT_FALSE(UIManager::IsOpen<Tutorial_Manager>());
  Tutorial::GoTo(Stage::Ingame);
  UIManager::ShowUI<Tutorial_Manager>();
  game.Do("press Instructor_Img\nexpect Tutorial_Manager/next 30\npress skip\npress Tutorial_Manager/stop");
  game.Do("expect quick_match 30");
  EXPECT_EQ(UserInfo::Room().room_id, 0);
}

TEST_F(Newcomer, SeesTheWholeShopAfterStoppingInIt) {
  SignUp();
  ASSERT_TRUE(Follow([] { return Now() == Stage::CharacterShop; })) << path;
  game.Do("press Instructor_Img\nexpect LobbyShopUI/capsules 3\npress LobbyShopUI/capsules\nwait 20");
  game.Do("press skip\npress Tutorial_Manager/stop\nwait 60\npress CapsuleShopUI/draw\nwait 2");
  EXPECT_EQ(game.Message(), GetText(Texts::tooFewCapsuleCoins));
}

TEST_F(Newcomer, StaysOnTheShopPageAfterStopping) {
  SignUp();
  Tutorial::GoTo(Stage::CharacterShop);
  SignInAgain();
  game.Do("press Instructor_Img\nwait 20\npress bottomMenu/shop\nexpect LobbyShopUI/weapons 3");
  game.Do("press LobbyShopUI/weapons\nwait 5\npress machine_guns\nwait 5\npress WeaponItemObj[\"ANVIL\"]");
  game.Do("press skip\npress Tutorial_Manager/stop\nwait 5");
  EXPECT_TRUE(FindShown("WeaponItemObj[\"BRONZE ANVIL\"]").element) << "costs cash";
  EXPECT_TRUE(FindShown("WeaponItemObj[\"ANVIL\"]/selectedObj").element);
  EXPECT_EQ(LobbyCharacter::Instance()->CharacterPage(), LobbyCharacter::Page::Weapons);
}

TEST_F(Newcomer, CanUseThePanelsOfThePracticeMatch) {
  SignUp();
  Tutorial::GoTo(Stage::Ingame2);
  UIManager::ShowUI<Tutorial_Manager>();
  game.Do("press Instructor_Img\nexpect skip 30");
  const std::pair<const char*, const char*> panels[] = {{"options", "optionUI/back"}, {"score", "score"}};
  for (auto [opens, closes] : panels) {
    game.Do(fmt::format("press {}\nwait 2", opens));
    for (const char* instruction : {"skip", "Tutorial_Manager/Label"})
      EXPECT_FALSE(FindShown(instruction).element) << instruction << " would cover the panel of " << opens;
    game.Do(fmt::format("press {}\nexpect skip 1", closes));
  }
}

TEST_F(Newcomer, LearnsWhereTheButtonsAre) {
  SignUp();
  ButtonLayout layout;  // of another player of this device
  for (ButtonSettingData& button : layout) button.btnPosition = {-400, 100};
  layout.Save(ButtonLayout::Own);
  Tutorial::GoTo(Stage::Ingame);
  UIManager::ShowUI<Tutorial_Manager>();
  game.Do("press Instructor_Img\nexpect Tutorial_Manager/next 30");
  const Object& pages = UIManager::GetOpen<Tutorial_Manager>()->object();
  for (const char* button : {"Move", "Shot", "Main", "Knife", "Bomb", "Jump", "Sit", "Reload"}) {
    ASSERT_TRUE(pages.Find(button)) << button;
    EXPECT_EQ(pages.Find(button)->AnchoredPosition(), glm::vec2(-400, 100)) << button;
  }
}

TEST_F(Newcomer, CanContinueWithoutMoney) {
  SignUp();
  ASSERT_TRUE(Follow([] { return Now() == Stage::CharacterShop; })) << path;
  game.Do("press Instructor_Img\nexpect CharacterShopUI 3\npress CharacterItemObj[\"SRG\"]\nwait 20");
  EXPECT_EQ(FindShown(HighlightedControl()).element, FindShown("CharacterItemObj[\"SRG\"]/buy").element)
      << "the selected character";
  game.Do("press " + HighlightedControl() + "\nwait 20");
  game.Do("press Popup_Info/buy\nwait 20");
  EXPECT_EQ(UserInfo::User().salary, 0);
  EXPECT_EQ(Now(), Stage::Emblem);
  ASSERT_TRUE(Follow([] { return Now() == Stage::Ingame2; })) << path;
}

TEST_F(Newcomer, IsGuidedBackFromOtherGoods) {
  SignUp();
  ASSERT_TRUE(Follow([] { return Now() == Stage::CharacterShop; })) << path;
  game.Do("press Instructor_Img\nexpect hats 3\npress hats\nwait 20\npress CharacterItemObj[0]/buy\nwait 20");
  ASSERT_TRUE(Follow([] { return Now() == Stage::WeaponShop; })) << path;
  EXPECT_EQ(UserInfo::User().salary, 3000) << "bought nothing but a character";
  game.Do("press Instructor_Img\nexpect sniper_rifles 3\npress sniper_rifles\nwait 20");
  EXPECT_EQ(HighlightedControl(), "rifles") << "the only affordable sniper rifle is rented";
  game.Do("press WeaponItemObj[\"STILT\"]/buy\nwait 20");
  game.Do("press " + HighlightedControl() + "\nwait 20");  // too expensive, so this closes the popup
  game.Do("press WeaponItemObj[\"SWIFT LONGSHORE\"]/buy\nwait 20");
  EXPECT_EQ(HighlightedControl(), "close") << "it can only be rented";
  ASSERT_TRUE(Follow([] { return Now() == Stage::Emblem; })) << path;
  EXPECT_EQ(UserInfo::User().salary, 1500) << "bought a rifle";
}

// Missing replies never trap a player in the tutorial.
TEST_F(Newcomer, IsNeverBlockedByMissingReplies) {
  for (const char* fault : {"platform_tutorial_update:silent", "platform_tutorial_emblem_complete:silent",
                            "platform_tutorial_title_complete:silent", "platform_tutorial_reward:silent", "game:slow"})
    ASSERT_TRUE(game.servers.Break(fault)) << fault;
  SignUp();
  ASSERT_TRUE(Follow([] { return Now() == Stage::CharacterShop; })) << path;
  const auto hasTimedOut = [&] { return game.Message().starts_with("The server isn't responding."); };
  for (const char* fault : {"buycharacter", "buyarms", "roomlist", "createroom", "gamestart"}) {
    game.servers.Break(std::string(fault) + ":silent");
    ASSERT_TRUE(Follow(hasTimedOut)) << fault << "\n" << path;
    game.EndFault(fault);
    game.CloseMessage();
  }
  ASSERT_TRUE(Follow([] { return Now() == Stage::Ingame2; })) << path;
  HitTargets(3);
  ASSERT_TRUE(Follow([] { return Now() == Stage::Release && !Util::IsIngame(); })) << path;
  SignInAgain();
  EXPECT_FALSE(Tutorial::IsTutorial()) << "the server doesn't know, but the device does";
}
