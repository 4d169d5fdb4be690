/*
 * Builds a player's character from a pooled body and drives it each frame. OnAwake adds the
 * components, CreateCharacter picks a body and passes it to Init, and InitialzieEquipItem and
 * InitializeWeapons dress and arm it. OnUpdate reads input for the player's own character, then
 * advances movement and animation. Observers take another path: they skip Init and lack most
 * components, which is why some methods test Move, _PlayerSit or nameLabel for null.
 */
#include "game/match/characters/character.h"

#include "game/common/data/csv_manager.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/match/characters/character_pose.h"
#include "game/match/characters/equip_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/name_label.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/characters/ragdoll.h"
#include "game/match/controls/input_manager.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/auto_fire.h"
#include "game/match/weapons/event_grenade.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/pick_up.h"
#include "game/match/weapons/player_animator.h"

COMPONENT(Character, InGameObject, _Gender)

// ---- joining the match

void Character::OnAwake() {
  if (_Gender == Gender::None) return;  // observers have no model
  InGameObject::OnAwake();
  Head = object().Find("Bip01 Head");
  Hips = object().Find("Bip01 Pelvis");
  _PlayerSit = object().Add<PlayerSit>();
  Move = object().Add<PlayerMove>();
  pose = object().Add<CharacterPose>();
  ragdoll = object().Add<Ragdoll>();
  AnimatorManager = object().Add<PlayerAnimator>();
  Inven = object().Add<Inventory>();
  _AutoFire = object().Add<AutoFire>();
  m_pickUp = object().Add<PickUpManage>();
  m_event = object().Add<EventGrenade>();
  nameLabel = Template::Load("UI/InGame/NickNameUI")->Make<NameLabel>(&object());
}

Ref<Character> Character::CreateCharacter(const XQ_GAMEROOM_USERINFO& player, Object& spawn, bool isMine) {
  // A repeated request for the same player gives null and leaves the existing character untouched.
  if (Find(player.id)) return nullptr;
  const auto force =
      CSVManager::Instance().GetStringItem(CSVList::Force, "UNIQUEID", std::to_string(player.country), "FORCENAME");
  const Gender gender = EquipManager::GetGender(force.value_or(""));
  const Ref<Character> body = gender == Gender::None ? nullptr : PoolingManager::Character.Create(NameOf(gender));
  if (!body) return nullptr;
  body->Nickname = player.nickname;
  body->CountryCode = player.nCode;
  body->pos = player.pos;
  EquipManager::SetHead(*body->object().Get<Equip3>(), *force);
  // A pooled body may still hold the statistics of an earlier player.
  body->PlayData = {};
  body->Status.Set(player);
  if (isMine) MyPlayer = body;
  body->Init(player.id, spawn, isMine);
  return body;
}
void Character::Init(uint16_t id, Object& spawn, bool isMine) {
  Id = id;
  StartPosition = &spawn;
  IsMine = isMine;
  IsDummy = isObserver = isDown = wasHitByPlayer = hasRespawned = false;
  ChangeLayer(isMine ? Layer::Mine : Layer::Default);
  object().SetLayer(int(Layer::CharacterController));
  // Must come before SetPosition, which turns _PlayerCamera when the character is the player's
  // own.
  if (isMine) TakeCamera();
  SetPosition(spawn.Position(), spawn.Angles());
  Status.Init();
  _PlayerSit->Reset();
  Move->Init();
  Move->IsWalk = false;  // the previous user of this pooled object may have been walking slowly
  ragdoll->Rise();
  RenderEnable(true);  // the previous user may have left while respawning
  AnimatorManager->Init(object().GetInDescendants<Animator>());
  nameLabel->Of(*this);
  SetActiveNickNameUI(false);
}
Ref<Character> Character::CreateObserverCahracter(const XQ_GAMEROOM_USERINFO& player, Object& spawn, bool isMine,
                                                  eTEAMFLAG team) {
  if (Find(player.id)) return nullptr;
  const Ref<Character> body = PoolingManager::Character.Create("ObserverCharacter");
  if (!body) return nullptr;
  body->Nickname = player.nickname;
  body->CountryCode = player.nCode;
  body->Id = player.id;
  body->IsMine = isMine;
  body->isObserver = true;
  // An observer has no model, so its own object stands in for the head, and code that needs Head
  // has a position to use.
  body->Head = &body->object();
  // Clears the statistics but keeps MissionMode, which InitPlayData copies over.
  body->PlayData.InitPlayData(team);
  // Only the player's own observer needs a camera, a speed and a place here; others are returned
  // as they are.
  if (!isMine) return body;
  MyPlayer = body;
  body->TakeCamera();
  constexpr float eyeHeight = 1.7f, flySpeed = 14;
  body->Status.Current.MoveSpeed = flySpeed;  // twice the running speed of others
  body->SetPosition(spawn.Position() + glm::vec3(0, eyeHeight, 0), spawn.Angles());
  return body;
}
void Character::TakeCamera() {
  _PlayerCamera = Camera::Main()->object().Get<PlayerCamera>();
  InputBlock::Fire = InputBlock::Change = InputBlock::Reload = false;
  InGameSend::InputKey(KeyEvent::Weapon1, false);
}
void Character::InitialzieEquipItem(const XQ_GAMEROOM_USERINFO& player) {
  EquipManager::SetCloth(*object().Get<Equip3>(), player.character_equip_itemcode);
  if (IsMine) MaterialInvisible();
  else MaterialOrigin();
}
void Character::InitializeWeapons(const XQ_GAMEROOM_USERINFO& player) {
  Inven->Init();
  if (Test::W.empty()) {
    // D is the highest set index used, so there are at most D + 1 sets. Records beyond that are
    // ignored, and a shorter list fills only the first sets.
    const size_t maxSets = size_t(Inventory::TypeValue::D) + 1;
    for (size_t i = 0; i < std::min(maxSets, player.xq_equip_weapon_info.size()); ++i)
      Inven->SetType(player.xq_equip_weapon_info[i]);
  } else {
    Inven->SetNames(Test::W);
  }
  // With names in Test::W, set A is chosen whatever character_type says.
  Inven->ReceiveType(Test::W.empty() ? Inventory::TypeValue(player.character_type) : Inventory::TypeValue::A);
  m_event->Begin();
  if (IsMine) _AutoFire->isAllowed = Tutorial::IsTutorial() || UserInfo::Room().autoFire;
  Inven->Revive();
}
void Character::OnRemove() { SetActiveNickNameUI(false); }

// ---- each frame

void Character::OnUpdate() {
  // An observer has no _PlayerSit, Move or AnimatorManager to update.
  if (isObserver) return;
  if (InGameSend::ReadyToSend) _PlayerSit->Update();
  if (IsMine) {
    if (InGameSend::ReadyToSend && !InputBlock::All && Status.IsAlive() && !_PlayerCamera->IsFree()) HandleInput();
    else Move->m_InputDir = {};  // otherwise the character would keep running
  }
  // Runs with or without input, and after HandleInput, so that a key can act in the same frame.
  Move->Update();
  AnimatorManager->Update();
}
// Handles the player's input for their own character.
void Character::HandleInput() {
  Inven->UpdateInput();
  m_pickUp->Update();
  _AutoFire->Update();
  Move->InputUpdate();
  stance.Update(*this);
  if (InputManager::GetKeyDown(KeyEvent::Jump)) Move->Jump();
  if (InputManager::GetKeyDown(KeyEvent::Reverse)) _PlayerCamera->Reverse();
}

// ---- miscellaneous

Ref<Character> Character::Find(uint16_t id) {
  return id ? PoolingManager::Character.First([id](const Character& body) { return body.Id == id; }) : nullptr;
}

void Character::SetTeamLook() {
  // In a free-for-all the player's own character is blue; in a team match only REDTEAM is red,
  // whoever the character belongs to.
  const bool isRed = GetTeamFlag() == eTEAMFLAG::REDTEAM || (GetTeamFlag() == eTEAMFLAG::INDIVIDUAL && !IsMine);
  Colour colour;
  Colour::Read(isRed ? "red" : "blue", colour);
  EquipManager::SetTeam(*object().Get<Equip3>(), colour);
}

void Character::SetPosition(glm::vec3 at) {
  object().SetPosition(at);
  // Move has to be told that the body was placed from outside; an observer has no Move.
  if (Move) Move->Place();
}
void Character::SetPosition(glm::vec3 at, glm::vec3 angles) {
  // Only the turn around the vertical axis goes to the body, which therefore stays upright; the
  // pitch goes to the camera of the player's own character. Angles of 20, 90, 0 turn the body to
  // 0, 90, 0 and the camera to 20, 90.
  object().SetAngles({0, angles.y, 0});
  SetPosition(at);
  if (IsMine) _PlayerCamera->RotateValue(angles.x, angles.y);
}
void Character::SetActiveNickNameUI(bool on) { Show(nameLabel, on && !IsMine); }
void Character::SetNicknameColorByTeam(Colour colour) {
  if (nameLabel) nameLabel->SetColour(colour);
}
void Character::MarkAsEnemy(bool on) {
  // The mark is kept for a dead character too; only its outline is left out, by means of a fully
  // transparent colour.
  isMarkedAsEnemy = on;
  EquipManager::SetEdge(*object().Get<Equip3>(),
                        on && !Status.IsDeath() ? Colour{1, .1f, .06f, 1} : Colour{0, 0, 0, 0});
}
void Character::ReceiveSetSitWalk(bool sit, bool walk) {
  if (Move) Move->IsWalk = walk;
  if (_PlayerSit) _PlayerSit->IsSit = sit;
}
void Character::ReceivePickUp(uint16_t dead, const std::string& weapon) {
  // The dead player may already have left the match; Find then gives null and the message has no
  // effect.
  if (const Ref<Character> body = Find(dead)) m_pickUp->Set(*body, weapon);
}
