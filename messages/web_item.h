#pragma once
#include <cstdint>
#include <string>

// An item that belongs to the account: one row of content/CSV/Webitems.csv.
struct WebItem {
  enum Type : uint8_t { Timed = 4, Counted = 6 };
  enum Known : uint32_t {  // items with an effect
    ExtraWeaponSets = 1017,
    NameChange = 1029,
    NameColour = 1031,
    DoublePoints = 1033,
    DoubleUp = 1034,
    CleanRecord = 1035,
    SafeBlast = 1036,
    Scavenger = 1037,
    QuickHands = 1038,
    RepairCoupon = 4136,
    MysteryCrate = 4201,
    CashCoupon = 4202,
    SpCoupon = 4203,
    SupplyKey = 4204,
    PearlBox = 4624,
  };
  uint32_t id = 0;  // CID
  std::string name;
  Type type = Timed;
};
