#pragma once
#include "game/common/data/tutorial.h"

// Progress in the tutorial, which the server stores.
namespace Tutorial {
// Starts at the account's stage. Players who have finished the tutorial on this device don't repeat it, even if the
// server has lost their progress.
void Begin(int stage, bool isNewcomer);
void GoTo(Tutorial_Type stage);

void ServerPacketNextStage();  // never beyond the last one
void ServerPacketTutorialNextStage(Tutorial_Type stage);
void ServerPacketEmblem();
void ServerPacketTitle();
void ServerPacketReward();
}  // namespace Tutorial
