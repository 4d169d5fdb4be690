// What must be true on a client at any time during a match: the player can act, and the screen shows the match as it
// is.
#pragma once
#include <map>
#include <string>

#include "game/match/characters/character.h"

struct InGameUI;

class MatchChecks {
 public:
  void Update();               // called before each frame
  std::string TakeFailures();  // since the last call, one per line

 private:
  // Reports it after it has been false for that many seconds without a break.
  void Expect(const std::string& what, bool isTrue, double seconds, const std::string& details = "");
  void CheckPlayer(const Character& me);
  void CheckHud(const Character& me, const InGameUI& hud);
  void CheckWeapons(const Character& me, const InGameUI& hud);
  void CheckOther(const Character& other);
  void CheckScoreBoard(const InGameUI& hud);
  void CheckMembers();

  struct Expectation {
    double trueAt = 0, checkedAt = 0;
    bool isReported = false;
  };
  std::map<std::string, Expectation> expectations;
  std::string failures;
};
