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

RoutineOf<bool> LearnClanMates();  // who they are; false: there was no answer
void ForgetClan();
