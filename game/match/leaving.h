#pragma once

// Out of a match before its end, and out of its room.
void LeaveMatch();
