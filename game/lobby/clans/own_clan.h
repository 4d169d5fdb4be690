#pragma once
#include <string>

#include "game/engine.h"
#include "messages/records.h"

// The player's own clan: data that any screen can use, and how it is displayed.
bool IsClanMaster();
std::string ClanGradeName(GradeInClan grade);
Colour ClanGradeColour(GradeInClan grade);
Colour PresenceColour(bool isHere);
std::string LimitGradeName(int limitGrade);            // 0 to 4: the lowest rank that may join
std::string WinsText(uint32_t wins, uint32_t losses);  // "12 won 3 lost"
std::string PlaceText(uint32_t place);                 // 0 = not ranked yet

RoutineOf<bool> UpdateClanMembers();  // updates the list of members; false if that failed
using ClanMemberOrder = bool (*)(const ClanMemberItem&, const ClanMemberItem&);
std::vector<ClanMemberItem> SortedClanMembers(ClanMemberOrder isBefore);  // those known so far
void ResetClan();
