#include <gtest/gtest.h>

#include "engine/app/browser.h"
#include "game/frame/language.h"
#include "online_game.h"

// Whatever keeps the game from starting, the player is told, and the one button ends it.
struct Obstacle {
  const char* name;
  Begin begin;
  std::string says;
  const char* button = "OK";  // "": there is none
};
std::ostream& operator<<(std::ostream& out, const Obstacle& o) { return out << o.name; }

struct FailedStart : testing::TestWithParam<Obstacle> {};
TEST_P(FailedStart, IsToldAndEndsTheGame) {
  OnlineGame game(GetParam().begin);
  if (!GetParam().says.empty()) EXPECT_TRUE(game.Reads(GetParam().says));
  if (*GetParam().button) game.Do(std::string("press [\"") + GetParam().button + "\"]");
  EXPECT_TRUE(game.Until([] { return engine::World::IsQuitting(); }, 5) || !*GetParam().button);
}
INSTANTIATE_TEST_SUITE_P(
    Because, FailedStart,
    testing::Values(Obstacle{"Permissions", {.set = {"permissions=refused"}, .first = ""}, "", ""},
                    Obstacle{"NoServer", {.fault = "manager:refuse", .first = "TextUI"}, "could not be loaded"},
                    Obstacle{"SilentServer", {.fault = "manager:silent", .first = "TextUI"}, "could not be loaded"},
                    Obstacle{"OldVersion", {.managerLine = "22,x,True,,,", .first = "TextUI"}, "new version"},
                    Obstacle{"Closed", {.managerLine = "21,x,no,Back soon,till 6,", .first = "InspectionUI"}, "till 6", ""}),
    [](auto& info) { return std::string(info.param.name); });
