#pragma once

// Both take out of the equipment what cannot be used any more, and save it.
void RemoveTimeleftZeroItem();  // what is no longer owned: when the lobby's scene begins
void WeaponDurationCheck();     // what is worn out: whenever the lobby's home opens
