#pragma once
#include <string>

#include "game/engine.h"
#include "messages/records.h"

// What the player has to do with his clan, whatever is shown.
bool IsClanMaster();
std::string ClanGradeName(GradeInClan grade);
Colour ClanGradeColour(GradeInClan grade);
Colour PresenceColour(bool isHere);
std::string LimitGradeName(int limitGrade);            // 0 to 4: the rank from which on one may join
std::string WinsText(uint32_t wins, uint32_t losses);  // 12 won 3 lost
std::string PlaceText(uint32_t place);                 // 0: none yet

RoutineOf<bool> LearnClanMates();  // who they are; false: there was no answer
using IsBeforeMate = bool (*)(const ClanMemberItem&, const ClanMemberItem&);
std::vector<ClanMemberItem> ClanMates(IsBeforeMate isBefore);  // as far as they are known
void ForgetClan();
