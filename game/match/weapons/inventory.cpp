#include "game/match/weapons/inventory.h"

#include <algorithm>

#include "game/common/data/csv_manager.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/characters/fight_events.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/auto_fire.h"
#include "game/match/weapons/grenade.h"
#include "game/match/weapons/gun.h"
#include "game/match/weapons/hands.h"
#include "game/match/weapons/player_animator.h"

COMPONENT(Inventory, Component)
COMPONENT(Test, Component, Weapons)

namespace {
constexpr int firstKey = int(KeyEvent::Weapon1);

bool IsSniperMatch() { return Util::CurrentGameMode == EGameModeType::MODETYPE_SNIPER; }
}  // namespace

// ---- sets

Object* Inventory::Hands() const {
  const Character& owner = Owner();
  return owner.IsMine ? &owner._PlayerCamera->object().GetInDescendants<::Hands>()->object() : owner.RightHand.get();
}
// Each slot has its own weapon with its own ammunition, hidden until it is needed.
Ref<Weapon> Inventory::Make(const std::string& name) const {
  if (name.empty() || !Weapon::GetData(name)) return nullptr;
  const Ref<Weapon> weapon = PoolingManager::Weapon.Create(Owner().IsMine ? name + "_1" : name, Hands(), false);
  if (!weapon) return nullptr;
  Weapon* created = weapon;
  created->Init(Owner());
  created->Remove();
  return created;
}
void Inventory::Init() {
  if (CurrentWeapon) CurrentWeapon->Remove();  // also detaches the left gun of a pair from the other hand
  for (const Set& set : sets)
    for (const Ref<Weapon>& weapon : set)
      if (weapon) World::Destroy(&weapon->object());
  if (pickedUp) World::Destroy(&pickedUp->object());
  sets.clear();
  Weapons = {};
  CurrentWeapon = nullptr;
  current = 0;
}
// Creates a weapon by its CID; 0 = empty slot.
Ref<Weapon> Inventory::MakeByCid(int number) const {
  const auto name = number
                        ? CSVManager::Instance().GetStringItem(CSVList::Weapon, "CID", std::to_string(number), "NAME")
                        : std::nullopt;
  return Make(name.value_or(""));
}
void Inventory::SetType(const XQ_EQUIP_WEAPON_INFO& info) {
  Set set;
  if (Util::IsEventMode()) {
    for (size_t i = 0; i < size_t(EventGrenade::Type::None); ++i) {
      const auto type = EventGrenade::Type(i);
      set[i] = Make(EventGrenade::InfoOf(type).weapon);
      if (auto* grenade = dynamic_cast<Grenade*>(set[i].get())) grenade->SetEventType(type);
    }
  } else {
    set = {MakeByCid(info.primary_unique_id), MakeByCid(info.secondary_unique_id), MakeByCid(info.melee_unique_id),
           MakeByCid(info.throw1_unique_id),  MakeByCid(info.throw2_unique_id),    MakeByCid(info.throw3_unique_id)};
  }
  Add(set);
}
void Inventory::SetNames(const std::vector<std::string>& names) {
  Set set;
  for (size_t i = 0; i < std::min<size_t>(names.size(), 4); ++i)
    if (!names[i].empty()) set[i] = Make(names[i]);
  Add(set);
}
void Inventory::Add(const Set& set) {
  sets.push_back(set);
  if (sets.size() == 1) Weapons = set;
}
// A picked-up weapon is dropped, since it belongs to no set.
void Inventory::ReceiveType(TypeValue type) {
  if (size_t(type) >= sets.size()) return;
  current = size_t(type);
  Weapons = sets[current];
  WeaponsReplaced();
}
void Inventory::WeaponsReplaced() {
  lastGrenade = Throw1;  // the HUD shows the first one again
  if (Owner().IsMine) FightEvents::weaponsChanged(*this);
}
void Inventory::ChangeType(TypeValue type) {
  if (size_t(type) >= sets.size()) return;
  ReceiveType(type);
  if (Owner().IsMine) SendType();
}
void Inventory::SendType() {
  sending.Stop();
  sending = Run(SendTypeRepeatedly(int(current)));
}
// Repeated, because messages may get lost and there is no reply before the respawn.
Routine Inventory::SendTypeRepeatedly(int type) const {
  constexpr int repetitions = 4;
  constexpr double interval = .4;
  for (int i = 0; i < repetitions; ++i) {
    InGameSend::WeaponType(type);
    co_await Seconds(interval);
  }
}
int Inventory::SlotOf(const Weapon& weapon) const {
  const auto i = std::find(Weapons.begin(), Weapons.end(), &weapon);
  return i == Weapons.end() ? -1 : int(i - Weapons.begin());
}

// ---- requesting another weapon

void Inventory::UpdateInput() {
  if (CurrentWeapon) {
    CurrentWeapon->Input();
    if (InputManager::GetKeyDown(KeyEvent::Scope)) CurrentWeapon->ToggleZoom();
  }
  ReadKeys();
  if (InputBlock::Change || Time::now > requestedUntil || Time::now < retryAt) return;
  if (!IsAvailable(requestedSlot)) requestedUntil = 0;
  else if (Weapons[requestedSlot] != CurrentWeapon) SendRequest(requestedSlot);
}
void Inventory::ReadKeys() {
  const auto down = [](int slot) { return InputManager::GetKeyDown(KeyEvent(firstKey + slot)); };
  if (Util::IsEventMode() && (down(Throw2) || down(Throw3))) return;
  if (IsSniperMatch() && (down(Sub) || down(Throw1) || down(Throw2) || down(Throw3))) return;
  for (int slot = 0; slot < SlotCount; ++slot)
    if (down(slot)) Request(size_t(slot));
}
void Inventory::Request(size_t slot) {
  constexpr double timeout = 1;  // seconds
  requestedSlot = slot >= Throw1 ? ChooseGrenade(slot) : slot;
  requestedUntil = Time::now + timeout;
  retryAt = 0;
}
bool Inventory::IsChangeRequested() const {
  return Time::now <= requestedUntil && Weapons[requestedSlot] != CurrentWeapon && IsAvailable(requestedSlot);
}
bool Inventory::IsAvailable(size_t slot) const {
  const bool isThrown = slot >= Throw1 || Util::IsEventMode();
  return Weapons[slot] && (!isThrown || Weapons[slot]->CurrentMagazine > 0);
}
// If the player already holds or wants a grenade, a tap on any grenade takes the next one, so repeated taps select all
// of them in turn. On a keyboard, the first grenade key does the same, but begins with the last one used.
size_t Inventory::ChooseGrenade(size_t tapped) const {
  if (Util::IsEventMode() || (Util::IsPC() && tapped != Throw1)) return tapped;
  const Ref<Weapon> wanted = WantedWeapon();
  const int before = wanted ? SlotOf(*wanted) : -1;
  const size_t first = before >= Throw1 ? size_t(before) + 1 : Util::IsPC() ? lastGrenade : tapped;
  return NextGrenade(Weapons, first).value_or(tapped);
}
std::optional<size_t> Inventory::NextGrenade(const Set& weapons, size_t first) {
  for (size_t step = 0; step < 3; ++step) {
    const size_t slot = Throw1 + (first - Throw1 + step) % 3;
    if (weapons[slot] && weapons[slot]->CurrentMagazine > 0) return slot;
  }
  return std::nullopt;
}
// Repeated if there is no reply: messages may get lost.
void Inventory::SendRequest(size_t slot) {
  constexpr double replyTimeout = .4;  // seconds
  retryAt = Time::now + replyTimeout;
  if (CurrentWeapon) CurrentWeapon->LeaveZoom();
  InGameSend::InputKey(KeyEvent(firstKey + int(slot)), false);
}

// ---- changing weapons

void Inventory::Receive(KeyEvent key) {
  const auto slot = size_t(int(key) - firstKey);
  if (slot == requestedSlot) requestedUntil = 0;
  if (slot >= SlotCount || !Weapons[slot] || Weapons[slot] == NextWeapon()) return;
  nextSlot = slot;
  if (!CurrentWeapon) return Take(slot);
  if (IsChanging()) return;  // the current one is already being put away
  CurrentWeapon->Unequip([this] {
    CurrentWeapon = nullptr;
    Take(nextSlot);
  });
}
// Others see a weapon that the player requested in vain, because the replies were lost. Changing to it this late would
// come as a surprise, so the others are told about the one in the hands instead.
void Inventory::ReceiveRepeated(KeyEvent key) {
  const Ref<Weapon> held = NextWeapon();
  const int slot = held ? SlotOf(*held) : -1;
  const bool mayBeAnswered = IsChangeRequested() || Time::now < retryAt;
  if (slot < 0 || firstKey + slot == int(key) || mayBeAnswered || Owner().Status.IsDeath()) return;
  InGameSend::InputKey(KeyEvent(firstKey + slot), false);
}
Ref<Weapon> Inventory::NextWeapon() const { return IsChanging() ? Weapons[nextSlot] : CurrentWeapon; }
Ref<Weapon> Inventory::WantedWeapon() const { return IsChangeRequested() ? Weapons[requestedSlot] : NextWeapon(); }
bool Inventory::ChangeWeapon(const std::string& name) {
  for (int slot = 0; slot < SlotCount; ++slot)
    if (Weapons[size_t(slot)] && Weapons[size_t(slot)]->OriginName == name) {
      Receive(KeyEvent(firstKey + slot));
      return true;
    }
  return false;
}
void Inventory::FinishChange() {
  if (!IsChanging() || Owner().Status.IsDeath()) return;
  CurrentWeapon->Remove();
  CurrentWeapon = nullptr;
  Take(nextSlot);
}
void Inventory::Take(size_t slot) {
  if (!Weapons[slot]) return;
  Character& owner = Owner();
  CurrentWeapon = Weapons[slot];
  if (slot >= Throw1) lastGrenade = slot;
  CurrentWeapon->TakeOut();
  if (owner.IsMine) {
    owner.AnimatorManager->m_first = CurrentWeapon->object().Get<Animator>();
    if (const Ref<::Hands> hands = CurrentWeapon->object().GetInAncestors<::Hands>()) hands->Hold(*CurrentWeapon);
    const auto* gun = dynamic_cast<Gun*>(CurrentWeapon.get());
    owner._PlayerCamera->recoil.Current = gun ? gun->RecoilData : Recoil::Data();
  }
  CurrentWeapon->Equip();
  if (owner._AutoFire) owner._AutoFire->SetWeapon(CurrentWeapon);
  if (owner.IsMine) FightEvents::weaponTaken(*this, slot);
}

// ---- death and respawn

void Inventory::Revive() {
  if (Owner().IsMine) {
    InputBlock::Fire = InputBlock::Reload = true;
    InputBlock::Change = false;
  }
  if (CurrentWeapon) CurrentWeapon->Remove();
  CurrentWeapon = nullptr;
  for (const Ref<Weapon>& weapon : Weapons)
    if (weapon) weapon->InitBullet();
  Receive(KeyEvent::Weapon1);
}
void Inventory::DeathMine() {
  if (!CurrentWeapon) return;
  CurrentWeapon->LeaveZoom();
  CurrentWeapon->MaterialInvisible();
  if (CurrentWeapon->Third) CurrentWeapon->Third->MaterialOrigin();
}
// A dead body leaves its main weapon, or nothing in the grenade mode.
void Inventory::OtherDeath() {
  const Ref<Weapon> left = Util::IsEventMode() ? nullptr : Weapons[Main];
  if (!CurrentWeapon || CurrentWeapon == left) return;
  CurrentWeapon->Remove();
  CurrentWeapon = left;
  if (CurrentWeapon) CurrentWeapon->TakeOut();
}
void Inventory::Hide() {
  if (!CurrentWeapon) return;
  CurrentWeapon->MaterialInvisible();
  if (CurrentWeapon->Third) CurrentWeapon->Third->MaterialInvisible();
}
void Inventory::PickUp(const std::string& name) {
  if (!Weapons[Main] || Weapons[Main]->OriginName != name) {
    const Ref<Weapon> taken = Make(name);
    if (!taken) return;
    if (CurrentWeapon && CurrentWeapon == Weapons[Main]) {
      CurrentWeapon->Remove();
      CurrentWeapon = nullptr;
    }
    if (pickedUp) World::Destroy(&pickedUp->object());
    Weapons[Main] = pickedUp = taken;
  }
  Weapons[Main]->InitBullet();
  Receive(KeyEvent::Weapon1);
  WeaponsReplaced();
}
