#pragma once

// Out of a match before its end, and out of its room.
void LeaveMatch();
void LeaveRoomAndMatch();  // the same, but he stays where he is
void LoseMatch();          // the same, once the player has read that he can't go on
