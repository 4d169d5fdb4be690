#include "game/match/characters/in_game_send.h"

#include <algorithm>

#include "engine/app/settings.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/weapons/inventory.h"

static const Setting ignoresRepeats{"match_ignores_repeats", 0, 0, 1,
                                    "1 = an explosion that reaches the match server twice only hurts once"};

namespace {
uint16_t MyId() { return UserInfo::GameID; }

template <class Message>
void SendIfReady(const Message& message) {
  if (InGameSend::ReadyToSend) InGameSend::Send(message);
}
}  // namespace

void InGameSend::Send(const Packet& packet) {
  if (auto net = GameNet::Instance()) net->UDP.SendPacket(packet);
}

// ---- the player's character

void InGameSend::CharacterMove(glm::vec3 position, float yaw, glm::vec3 direction, float aimAngle) {
  SendIfReady(MoveReq{MyId(), position, yaw, direction.x, direction.z, aimAngle});
}
void InGameSend::InputKey(KeyEvent key, bool exceptMine) {
  const bool isWeapon = key >= KeyEvent::Weapon1 && key <= KeyEvent::Weapon6;
  const bool isVisible = isWeapon || key == KeyEvent::Reload || key == KeyEvent::Jump || key == KeyEvent::TypeChange;
  if (isVisible && !(Character::MyPlayer && Character::MyPlayer->isObserver))
    SendIfReady(InputReq{MyId(), key, true, exceptMine});
}
void InGameSend::Animation(AnimationType animation, ThirdType pose) {
  SendIfReady(AnimationReq{MyId(), animation, pose});
}
void InGameSend::SitWalk(bool sit, bool walk) {
  const Ref<Character>& me = Character::MyPlayer;
  if (me && me->_PlayerSit && me->_PlayerSit->IsStand()) Send(SitWalkReq{MyId(), sit, walk});
}
void InGameSend::Ladder(bool on) { Send(AllAroundReq{AllAround::Ladder{MyId(), on}}); }
void InGameSend::WeaponType(int set) { Send(WeaponTypeReq{MyId(), set}); }
void InGameSend::PickUp(uint16_t dead, const std::string& weapon) {
  SendIfReady(AllAroundReq{AllAround::PickUp{MyId(), dead, weapon}});
}

// ---- damage

void InGameSend::Fire(const std::vector<ShotHit>& hits, const std::string& weapon) {
  static FireReq shot;  // static to reuse its memory
  shot.user = MyId();
  shot.weapon = weapon;
  shot.hits = hits;
  SendIfReady(shot);
}

static std::vector<glm::vec3> unrelayed;  // places of the player's throws and explosions
bool InGameSend::StopAwaitingRelay(glm::vec3 place) { return std::erase(unrelayed, place) > 0; }

// The match server relays throws and explosions to everybody, also to the player, who only sees them then. If it
// doesn't, a datagram got lost: the player sees them all the same, and the message is sent again if that does no harm.
static Routine RepeatIfLost(Packet message, bool mayRepeat, glm::vec3 place, std::function<void()> show) {
  constexpr double replyTimeout = .4;
  if (!InGameSend::ReadyToSend) co_return;
  unrelayed.push_back(place);
  co_await Seconds(replyTimeout + 2 * GameNet::Instance()->UDP.Latency() / 1000.);
  if (!InGameSend::StopAwaitingRelay(place) || !InGameSend::ReadyToSend) co_return;
  if (mayRepeat) GameNet::Instance()->UDP.SendPacket(message);
  show();
}
void InGameSend::Bomb(glm::vec3 at, const std::string& effect, const std::vector<ProjectileGrenade::Victim>& victims,
                      GrenadeType type) {
  BombReq bomb{.user = MyId(), .type = int32_t(type), .effect = effect, .at = at};
  for (const ProjectileGrenade::Victim& victim : victims) {
    if (!victim.who) continue;
    bomb.victims.push_back(victim.who->Id);
    bomb.damage.push_back(victim.hp);
  }
  const Ref<Character>& me = Character::MyPlayer;
  if (me && me->Inven)
    if (const Ref<Weapon>& thrown = me->Inven->Weapons[Inventory::Throw1]) bomb.weapon = thrown->object().name;
  // If only the relayed copy got lost, some servers would hurt survivors twice.
  const bool hasSurvivors = std::any_of(victims.begin(), victims.end(), [](const ProjectileGrenade::Victim& victim) {
    return victim.who && victim.hp < victim.who->Status.Current.HP;
  });
  const auto show = [=] { ProjectileGrenade::Bomb(Character::MyPlayer, at, effect, {}, type); };
  if (me) me->Run(RepeatIfLost(Pack(bomb), ignoresRepeats.Number() || !hasSurvivors, at, show));
  SendIfReady(bomb);
}
void InGameSend::ThrowGrenade(glm::vec3 from, glm::vec3 velocity, const std::string& name, int damage,
                              GrenadeType type) {
  const ThrowGrenadeReq thrown{MyId(), type, from, velocity, name, damage};
  const auto show = [=] { ProjectileGrenade::Create(from, velocity, name, *Character::MyPlayer); };
  Character::MyPlayer->Run(RepeatIfLost(Pack(thrown), true, from, show));
  SendIfReady(thrown);
}
void InGameSend::Damage(uint16_t victim, int damage, const std::string& weapon) {
  Send(DamageReq{MyId(), victim, damage, weapon});
}
void InGameSend::SendKillInfo(uint16_t killer, uint16_t dead, const std::string& weapon, bool headshot) {
  SendIfReady(KillInfoReq{killer, dead, weapon, headshot});
}

// ---- the bomb

void InGameSend::MissionObject_Install(uint16_t planter, int area) { SendIfReady(MissionObjInstallReq{planter, area}); }
void InGameSend::MissionObject_Dismantling(uint16_t defuser) { SendIfReady(MissionObjDismantlingReq{defuser}); }
void InGameSend::MissionObject_Explosion() { SendIfReady(MissionObjExplosionReq{}); }
