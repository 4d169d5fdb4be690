#pragma once

// Text ids of the shop.
namespace Texts {
constexpr int tooLittleCash = 1163, tooLittleSp = 1164, packageComes = 1182, priceForDays = 1184, forOneDay = 1185,
              forDays = 1186, chooseIt = 1187, buyMore = 5564, trouble = 1168, notForSale = 1169, tooPoor = 1170,
              ownedAlready = 1171, unknownReason = 1179, coinsAdded = 1181;
constexpr int permanentItem = 1138, allRanks = 1141, equipped = 1136, notEquipped = 1137, owned = 5511;
constexpr int capsuleDraw = 1108, tooFewCapsuleCoins = 1116;

// Titles of item details.
constexpr int character = 1128, costume = 1129, weapon = 1130, item = 1131, buyCharacter = 1132, buyCostume = 1133,
              buyWeapon = 1134, buyItem = 1135, coins = 1106, sp = 1145;

// Weapon stats, and what clothes protect.
constexpr int damage = 1151, accuracy = 1152, recoil = 1153, weight = 1154, rateOfFire = 1155, range = 1156,
              reach = 1157;
constexpr int headDefense = 5440, upperDefense = 5441, lowerDefense = 5442;
}  // namespace Texts
