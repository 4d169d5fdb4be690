#pragma once

// Both unequip what can't be used any more, and save the equipment.
void RemoveTimeleftZeroItem();  // items that are no longer owned; called when the lobby's scene starts
void WeaponDurationCheck();     // worn-out weapons; called whenever the home screen opens
