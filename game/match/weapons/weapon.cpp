/*
 * Holds what weapons have in common: their table data, ammunition, cooldown, drawing and putting
 * away, and the entry points for messages from the server. Init ties a weapon to its owner and
 * fills it, and Equip and Unequip then run on the owner's animator, whose moments finish the
 * action. InputBlock is shared by the player's weapons: Unequip closes it and the next Equip opens
 * it again step by step. For the own player there is also a third-person copy in the hand of the
 * body, which is created and removed along with the weapon.
 */
#include "game/match/weapons/weapon.h"

#include <cmath>

#include "game/common/data/csv_manager.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/characters/fight_events.h"
#include "game/match/controls/input_manager.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/player_animator.h"
#include "game/match/weapons/shots.h"

COMPONENT(Weapon, PersonModel, WeaponType, isWaterGun, SoundDelayAppear, SoundDelayReload)

namespace {
constexpr int commonRecoil = 18, sniperRecoil = 117, lastRecoil = 74;
constexpr float drawDistance = 10;  // metres
constexpr std::string_view firstPersonSuffix = "_1";

Asset<Sound> SoundOf(const CsvTable::Row& row, std::string_view column) {
  std::string name = row.Text(column);
  if (name.ends_with(".mp3")) name.resize(name.size() - 4);
  return Effect::SoundNamed(name);
}
}  // namespace

std::optional<Weapon::Data> Weapon::GetData(std::string_view name) {
  const auto row = CSVManager::Instance().Find(CSVList::Weapon, "NAME", name);
  if (!row) return std::nullopt;
  Data data;
  data._Group = Group(row->Int("GROUP"));
  data.Damage = row->Int("DAMAGE");
  data.Weight = row->Int("WEIGHT");
  data.Magazine = row->Int("ROUND");
  data.MaxBullet = row->Int("BULLET");
  data.FireDelay = row->Int("firing_rate");
  data.Recoil = row->Int("RECOILID");
  // Ids above 74 other than 117 fall back to the common recoil: 80 becomes 18.
  if (data.Recoil > lastRecoil && data.Recoil != sniperRecoil) data.Recoil = commonRecoil;
  // Stored as a power of two: a zoom of 8 becomes 3, and anything below 2 counts as 2 and becomes
  // 1.
  data.Zoom = std::log2(std::max(2.f, row->Float("ZOOM")));
  data.Base = row->Text("BASE");
  data.SoundAttack = SoundOf(*row, "ATTACK_SOUND_NAME");
  data.SoundReload = SoundOf(*row, "RELOAD_SOUND_NAME");
  data.SoundAppear = SoundOf(*row, "APEAR_SOUND_NAME");
  return data;
}

bool Weapon::IsMine() const { return Owner && Owner->IsMine; }
void Weapon::Animate(AnimationType type) const {
  // A late message; the weapon would never finish being put away.
  if (isBeingPutAway && type != AnimationType::Unequip) return;
  if (Owner && Owner->AnimatorManager) Owner->AnimatorManager->Set(type, WeaponType);
}

// ---- lifetime

void Weapon::OnAwake() {
  PersonModel::OnAwake();
  // Removes the suffix of first-person models, so that both models find the same table row. A name
  // without it is kept whole, since find then returns npos.
  OriginName = object().name.substr(0, object().name.find(firstPersonSuffix));
  if (const Ref<Object> muzzle = object().Find("flame")) length = muzzle->LocalPosition().z;
}
// The owner must be set first, since IsMine and CreateThird depend on it, and the data must be
// read before InitBullet fills the magazine from it.
void Weapon::Init(Character& owner) {
  Owner = &owner;
  if (auto data = GetData(OriginName)) _Data = std::move(*data);
  if (IsMine()) ChangeLayer(Layer::FirstPerson);
  CreateThird();  // already here, to save time when the weapon is first drawn
  InitBullet();
}
void Weapon::OnInit() {
  // Left set, this would make Animate refuse everything but Unequip.
  isBeingPutAway = false;
  CreateThird();
}
void Weapon::CreateThird() {
  // Other players' weapons need no copy, as they are held by the visible body themselves.
  if (!IsMine() || !Owner->RightHand) return;
  Third = PoolingManager::Weapon.Create(OriginName, Owner->RightHand);
  if (Third) Third->MaterialInvisible();
}
void Weapon::OnRemove() {
  if (Third) Third->Remove();
  EndSounds();
}

// False when the player has requested another weapon, so that it stops firing even while the key is held.
bool Weapon::IsReady() const { return Time::now >= readyAt && !Owner->Inven->IsChangeRequested(); }
// Counts the rest of the last frame; otherwise the rate of fire would depend on the frame rate.
void Weapon::StartCooldown(float seconds) {
  // With a delay of .1 seconds, a weapon that was ready at 1.00 and fires in a frame at 1.01 is
  // ready again at 1.10, not 1.11. After a longer pause the delay counts from now.
  const bool wasJustReady = Time::now - readyAt < Time::frame;
  readyAt = (wasJustReady ? readyAt : Time::now) + seconds;
}

void Weapon::Equip() {
  PlayerAnimator& animator = *Owner->AnimatorManager;
  handlingSound = Effect::Create("Sound3D", _Data.SoundAppear, &object(), -SoundDelayAppear / animator.GetSpeed());
  if (handlingSound) handlingSound->SetDistance(drawDistance);
  if (IsMine()) {
    MaterialOrigin();
    InputBlock::Fire = InputBlock::Reload = true;
    // Another weapon may be requested at once, while firing and reloading wait for the end of the
    // animation.
    InputBlock::Change = false;
    animator.SetFloat("EquipSpeed", animator.GetSpeed());
  }
  Animate(AnimationType::Equip);
  // Must follow Animate, whose Set cancels the moments registered before. If another state
  // interrupts the drawing, this callback is dropped.
  animator.When(AnimationType::Equip, {1, [this] {
                                         isReloading = false;
                                         if (IsMine()) InputBlock::Fire = InputBlock::Reload = false;
                                       }});
}
void Weapon::Unequip(std::function<void()> then) {
  EndSounds();
  // Set before the animation starts, so that a late message can't replace it and lose the callback
  // below.
  isBeingPutAway = true;
  PlayerAnimator& animator = *Owner->AnimatorManager;
  if (IsMine()) {
    LeaveZoom();
    InputBlock::Fire = InputBlock::Reload = InputBlock::Change = true;
    animator.SetFloat("EquipSpeed", animator.GetSpeed());
  }
  Animate(AnimationType::Unequip);
  // The weapon is removed before the callback goes on, normally with the next one. If the owner
  // has died meanwhile, neither happens.
  animator.When(AnimationType::Unequip, {1, [this, then = std::move(then)] {
                                           if (Owner->Status.IsDeath()) return;
                                           Remove();
                                           then();
                                         }});
}
void Weapon::EndSounds() {
  if (handlingSound) handlingSound->Remove();
}

// ---- ammunition

void Weapon::InitBullet() {
  CurrentMagazine = _Data.Magazine;
  ExtraBullet = _Data.MaxBullet;
  isReloading = false;
  ReportRounds();
}
void Weapon::ReloadBullet() {
  // With a magazine of 30, 12 rounds left and 10 in reserve, 10 are taken and the magazine holds
  // 22. In training the reserve doesn't shrink.
  const int taken = std::min(_Data.Magazine - CurrentMagazine, ExtraBullet);
  CurrentMagazine += taken;
  if (!Util::IsTraining()) ExtraBullet -= taken;
  isReloading = false;
  ReportRounds();
}
void Weapon::ReportRounds() const {
  if (IsMine() && Owner->Inven) FightEvents::roundsChanged(*this);
}

// ---- received from the match server

void Weapon::FireReceiveTry(const std::vector<ShotHit>& hits, const std::string& shotWeapon) {
  // Damage is applied on the shooter's client too. The rest is for the others, as the shooter's
  // has already played the shot when firing.
  Shots::Apply(*this, hits, shotWeapon);
  if (IsMine()) return;
  isReloading = false;  // the shooter has finished, even if the animation still runs here
  FireReceive(hits);
}
void Weapon::ReloadReceiveTry() {
  // A reload that is already running isn't started again, and a weapon on its way out ignores the
  // message.
  if (!isReloading && !isBeingPutAway) ReloadReceive();
}
