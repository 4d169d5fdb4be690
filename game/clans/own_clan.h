#pragma once
#include <string>

#include "game/engine.h"
#include "game/messages/records.h"

// What the player has to do with his clan, whatever is shown.
bool HasClan();  // who has only asked to join has none
bool IsClanMaster();
std::string ClanGradeName(GradeInClan grade);
Colour ClanGradeColour(GradeInClan grade);
std::string LimitGradeName(int limitGrade);  // 0 to 4: the rank from which on one may join

Routine LearnClanMates();  // who they are, for all that tells them from others
void ForgetClan();
