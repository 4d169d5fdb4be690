#pragma once

// Reports when the player enters and leaves a match, for the publisher's statistics.
class MatchAnalytics {
 public:
  void ReportEntry();
  void ReportExit() const;  // through the menu, before the match is over

 private:
  double enteredAt = 0;
};
