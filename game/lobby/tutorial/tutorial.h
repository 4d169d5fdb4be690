#pragma once
#include "game/ground/data/tutorial.h"

// The way through the first steps, which the server remembers.
namespace Tutorial {
// As the account has it. A server that forgets leads nobody again who has come to the end on this device.
void Begin(int stage, bool isNewcomer);
void GoTo(Tutorial_Type stage);

void ServerPacketNextStage();  // never beyond the last one
void ServerPacketTutorialNextStage(Tutorial_Type stage);
void ServerPacketEmblem();
void ServerPacketTitle();
void ServerPacketReward();
}  // namespace Tutorial
