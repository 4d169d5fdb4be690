#pragma once
#include "game/ground/data/tutorial.h"

// Progress in the tutorial, which the server stores.
namespace Tutorial {
// Starts at the account's stage. Players who have finished on this device don't start again if a server forgets it.
void Begin(int stage, bool isNewcomer);
void GoTo(Tutorial_Type stage);

void ServerPacketNextStage();  // never beyond the last one
void ServerPacketTutorialNextStage(Tutorial_Type stage);
void ServerPacketEmblem();
void ServerPacketTitle();
void ServerPacketReward();
}  // namespace Tutorial
