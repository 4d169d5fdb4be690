#pragma once

// Leaves the match before its end, and its room.
void LeaveMatch();
void LeaveRoomAndMatch();  // the same, without going to the lobby
void LoseMatch();          // the same, after a message that the player can't go on
