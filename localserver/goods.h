// What there is to own in the game, from the same tables that the client reads.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace localserver {

struct Weapon {
  std::string code;
  uint16_t id = 0;
  int group = 0, slot = 0;
  std::string name;
  int damage = 0, shotsAMinute = 0;
};

struct Costume {
  std::string code;
  int32_t id = 0;
};

struct Force {
  uint16_t id = 0;       // what an account's character has
  uint16_t country = 0;  // what a match calls it
};

struct Goods {
  explicit Goods(const std::string& contentFolder);  // a table that isn't there is empty

  const Weapon* FindWeapon(const std::string& code) const;
  const Weapon* FindNamedWeapon(const std::string& name) const;
  const Costume* FindCostume(const std::string& code) const;

  std::vector<Weapon> weapons;
  std::vector<Costume> costumes;
  std::vector<Force> forces;
  std::vector<int32_t> emblems, titles;
  std::vector<uint32_t> webItems;
};

}  // namespace localserver
