#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/ui/find.h"
#include "game/bodies/character.h"
#include "game/data/user_info.h"
#include "game/data/util.h"
#include "game/lobby/tutorial_manager.h"
#include "game/match/in_game_send.h"
#include "game/messages/channels.h"
#include "game/messages/rooms.h"
#include "game/people/emble_ui.h"
#include "game/scenes/pooling_manager.h"
#include "online_game.h"

namespace {
using Stage = Tutorial::Tutorial_Type;

// Somebody who reads nothing: he presses what lies in the light.
struct Newcomer : testing::Test {
  void SignUp(const std::string& name = "newcomer") {
    game.SignIn(name);
    game.Start();
    game.Do("expect ConfitmButton 20\npress Popup_Create_Nickname/check\nwait 20\npress ConfitmButton");
    game.Do("expect Tutorial_Manager/Instructor_Img 20");
  }
  void SignInAgain(const std::string& name = "newcomer") {
    game.ReturnToTitle();
    game.EnterLobby(name);
  }
  static Stage Now() { return Tutorial::tutorial_Type; }
  // What a finger would touch next; none while there is nothing to do.
  static std::string Lit() {
    for (const char* speaks : {"TextUI/Button", "Popup_Emblem_TItle_RewardUI/Button", "Tutorial_Manager/Instructor_Img",
                               "Tutorial_Manager/put_on", "Tutorial_Manager/next", "Tutorial_Manager/to_lobby_again"})
      if (const Found it = FindShown(speaks); it.element && WhyNotPressed(*it.element).empty()) return speaks;
    std::string lit;
    if (auto leads = UIManager::GetOpen<Tutorial_Manager>())
      leads->object().Each<Spotlight>([&](Spotlight& light) {
        if (const Ref<Object> control = light.Control(); light.IsLive() && control && WhyNotPressed(*control).empty())
          lit = PathOf(*control);
      });
    return lit;
  }
  // True when that has led there.
  template <class Condition>
  bool Follow(Condition condition, int presses = 40) {
    while (presses-- > 0 && !condition()) {
      game.Until([&] { return condition() || !Lit().empty(); }, 30);
      if (const std::string next = Lit(); !condition() && !next.empty()) {
        path += next + "\n";
        Console::Run("press " + next);  // it may close at the same moment
        game.Do("wait 5");
      }
    }
    return condition();
  }
  void HitTargets(size_t many) {
    std::vector<Ref<Character>> targets = PoolingManager::Character.GetList();
    std::erase_if(targets, [](auto& one) { return !one->IsDummy; });
    ASSERT_GE(targets.size(), many);
    for (size_t i = 0; i < many; ++i) {
      targets[i]->Damage({.hp = 1000, .shooter = Character::MyPlayer});
      game.Do("wait 2");
    }
  }

  OnlineGame game{{.device = DeviceKind::Phone}};
  std::string path;  // all that was pressed
};
}  // namespace

TEST_F(Newcomer, IsLedIntoHisFirstMatch) {
  SignUp();
  ASSERT_TRUE(Follow([] { return Now() == Stage::Ingame2; })) << path;
  LobbyUserData& user = UserInfo::User();
  EXPECT_EQ(user.xq_character.size(), 2u);
  EXPECT_EQ(user.MainCharacter()->ig_usn, user.xq_character.back().ig_usn);
  EXPECT_EQ(user.salary, 1500);
  EXPECT_EQ(user.current_emblem_define_id, 332);
  EXPECT_EQ(user.current_title_define_id, 390);
  HitTargets(5);  // two too many
  ASSERT_TRUE(Follow([] { return Now() == Stage::Release; })) << path;
  EXPECT_FALSE(Util::IsIngame());
  game.servers.Ask("ann", EnterChannelReq{UserInfo::User().my_channel});
  game.servers.Ask("ann", SearchInServerReq{});
  ASSERT_TRUE(Follow([] { return Util::IsIngame(); })) << path;
  EXPECT_FALSE(Util::IsTraining());
}
