// What must be true on a client at any time during a match: the player can act, and the screen shows the match as it
// is.
#pragma once
#include <map>
#include <string>

#include "fighter_controls.h"

struct InGameUI;

class MatchChecks {
 public:
  void Update(const FighterControls::Signals& input);  // called before each frame
  std::string TakeFailures();                          // since the last call, one per line

 private:
  // Reports it after it has been false for that many seconds without a break.
  void Expect(const std::string& what, bool isTrue, double seconds, const std::string& details = "");
  void CheckPlayer(const Character& me);
  void CheckMovement(const Character& me, const FighterControls::Signals& input);
  void CheckHud(const Character& me, const InGameUI& hud);
  void CheckWeapons(const Character& me, const InGameUI& hud);
  void CheckOther(const Character& other);
  void CheckScoreBoard(const InGameUI& hud);
  void CheckMembers();

  struct Expectation {
    double falseSince = 0, checkedAt = 0;
    bool isTrue = true, isReported = false;
  };
  std::map<std::string, Expectation> expectations;
  std::string failures;
  glm::vec3 place{0};  // of the player, when they last moved
  float yaw = 0;
  float dragged = 0;  // pixels since the view last turned
};
