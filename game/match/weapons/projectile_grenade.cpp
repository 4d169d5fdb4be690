/*
 * Simulates a thrown grenade on each client and turns the end of its flight into an explosion.
 * Create takes a pooled object, resets it and throws it, which starts the fuse routine. Collisions
 * meanwhile slow it, mark it as under water or, for two named event grenades, cut the fuse short.
 * When the fuse ends, the thrower's client alone picks the victims and sends them through
 * InGameSend. Bomb is the receiving side: it shows the effect and applies damage or blindness,
 * without needing the grenade object.
 */
#include "game/match/weapons/projectile_grenade.h"

#include "engine/render/scene/camera.h"
#include "game/common/data/game_optione.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/angles.h"
#include "game/match/characters/fight_events.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/effects/effect.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rules.h"

COMPONENT(ProjectileGrenade, Pooling, EffectName, _Type)

namespace {
constexpr float groundSlowdown = .55f, groundDrag = 10;  // speed factor and angular drag on the ground
constexpr float flashDistance = 21, earshot = 100;       // metres
constexpr const char *monkey = "MONKEY M67 Grenade", *sheep = "SHEEP M67_Grenade";
constexpr int poisonTimes = 40;
constexpr float poisonEvery = .1f;
// Layers that the light of a flash passes through. Blind inverts the mask, so anything on another
// layer shields the player.
constexpr uint32_t transparentLayers =
    MaskOf({Layer::Mine, Layer::CharacterController, Layer::FirstPerson, Layer::HitBox, Layer::Edge, Layer::Interaction,
            Layer::Ladder, Layer::AutoAim});

// Whether an explosion reaches the character's head. Walls shield it, other characters don't.
bool Reaches(glm::vec3 from, const Character& body) {
  // Observers and bodies without a head can't be hit.
  if (!body.Head || body.isObserver) return false;
  const glm::vec3 way = body.Head->Position() - from;
  return !Physics::Raycast(from, way, glm::length(way), PersonModel::ObjectLayer);
}
}  // namespace

// ---- in flight

void ProjectileGrenade::Create(glm::vec3 from, glm::vec3 velocity, const std::string& name, Character& thrower) {
  const auto data = Weapon::GetData(name);
  if (!data) return;  // the name comes from the network
  // The cast gives null if the name belongs to a pooled object of another kind, and then nothing
  // is thrown.
  const auto one = dynamic_cast<ProjectileGrenade*>(PoolingManager::Pooling.Create(name, from).get());
  if (!one) return;
  one->owner = &thrower;
  // A pooled object keeps its state from the last flight. A leftover hasExploded would disable the
  // explosion on touch, and a leftover isUnderwater would suppress the explosion altogether. The
  // shape was hidden by the last BurnFuse.
  one->isUnderwater = one->hasExploded = false;
  Show(one->object().Find("Shape"));
  one->Throw(velocity);
  Effect::Create("Sound3D", data->SoundAttack, &one->object());  // bots throw with a gun in their hands
}
void ProjectileGrenade::Throw(glm::vec3 velocity) {
  RigidBody& body = *object().Get<RigidBody>();
  body.velocity = velocity;
  body.angularVelocity = {Random::Between(4, 12), Random::Between(-4, 4), Random::Between(-3, 3)};
  body.angularDrag = 0;
  fuse = Run(BurnFuse(MatchRules::grenadeFuse));
}
// The bounce is louder the more directly the grenade hits: 2 m/s straight into a surface gives a
// volume of .6, and from about 3.3 m/s on it is 1.
void ProjectileGrenade::Touched(const Collision& touch) {
  RigidBody& body = *object().Get<RigidBody>();
  if (const Ref<Effect> sound = Effect::Create("Sound3D", "grenade_bounce", &object()))
    sound->SetVolume(std::clamp(std::abs(glm::dot(body.velocity, touch.normal)) * .3f, .1f, 1.f));
  // True only for nearly level ground, up to about 2.5 degrees of slope. Each such touch keeps 55%
  // of the sideways speed, so three touches leave about 17%; the vertical speed is left to the
  // physics.
  if (touch.normal.y > .999f) {
    body.velocity *= glm::vec3(groundSlowdown, 1, groundSlowdown);
    body.angularDrag = groundDrag;
  }
  // In event mode these two explode on contact. The running fuse has to be stopped first, or the
  // grenade would explode a second time. hasExploded keeps later touches from starting another
  // fuse while the poison still spreads.
  if (hasExploded || !Util::IsEventMode() || (!IsNamed(monkey) && !IsNamed(sheep))) return;
  fuse.Stop();
  fuse = Run(BurnFuse(0));
}
void ProjectileGrenade::Entered(const Collision& touch) {
  if (touch.layer != int(Layer::Sea)) return;
  // The exchange shows the splash once per flight, however often the water is entered.
  if (!std::exchange(isUnderwater, true)) Effect::Show("spps_water_impact", object().Position(), {0, 1, 0});
}
bool ProjectileGrenade::IsNamed(const char* grenade) const { return SameIgnoringCase(object().name, grenade); }

// Runs on every client, but only the thrower's reports the explosion; the others just hide and
// remove their grenade. Under water the grenade vanishes without exploding. Remove comes last, so
// the object isn't given back before the poison has ended.
Routine ProjectileGrenade::BurnFuse(float seconds) {
  co_await Seconds(seconds);
  const bool mine = owner && owner->IsMine;
  hasExploded = true;
  Hide(object().Find("Shape"));
  if (mine && !isUnderwater) Explode();
  co_await NextFrame();
  if (mine && Util::IsEventMode() && IsNamed(sheep)) co_await Poison();
  Remove();
}
// Sends damage 40 times, once every .1 seconds, so the cloud lasts 4 seconds. Its centre and the
// list of characters are fixed at the start, while distances are measured anew each time: whoever
// walks out is no longer hurt.
Routine ProjectileGrenade::Poison() {
  const glm::vec3 at = object().Position() + glm::vec3(0, 1, 0);
  const auto all = PoolingManager::Character.GetList();
  for (int i = 0; i < poisonTimes; ++i) {
    co_await Seconds(poisonEvery);
    for (const Ref<Character>& body : all)
      if (body && glm::distance(body->object().Position(), at) < MatchRules::explosionRadius)
        InGameSend::Damage(body->Id, MatchRules::poisonDamage, sheep);
  }
}

// Only a bomb names victims. Other types are sent with an empty list, since their effect is worked
// out by each receiving client.
void ProjectileGrenade::Explode() {
  if (_Type == GrenadeType::None) return;
  const auto victims = _Type == GrenadeType::Bomb ? FindVictims() : std::vector<Victim>();
  InGameSend::Bomb(object().Position(), EffectName, victims, _Type);
}
// Needs an owner, which BurnFuse has checked. Damage grows linearly with the depth inside the
// radius: with a radius of 6 metres, a victim 4 metres away gets twice the damage per metre, and
// one at 6 metres none.
std::vector<ProjectileGrenade::Victim> ProjectileGrenade::FindVictims() const {
  std::vector<Victim> victims;
  const bool event = Util::IsEventMode();
  const float radius = event && IsNamed(monkey) ? MatchRules::maxEventExplosionRadius : MatchRules::explosionRadius;
  const glm::vec3 at = object().Position();
  for (const Ref<Character>& body : PoolingManager::Character.GetList()) {
    const float depth = radius - glm::distance(body->object().Position() + glm::vec3(0, 1, 0), at);
    const StatusCharacter& status = body->Status.Current;
    if (depth <= 0 || status.Invincibility || !Reaches(at, *body)) continue;
    // Event mode spares teammates. Otherwise they are spared only if the match has teams and the
    // victim's status prevents team kills. The thrower is hurt by the own grenade in either case.
    const bool enemy = owner->GetTeamFlag() != body->GetTeamFlag(), self = body == owner;
    const bool isSpared =
        event ? !enemy : !enemy && owner->GetTeamFlag() != eTEAMFLAG::INDIVIDUAL && status.IsTeamKillPrevention;
    if (self || !isSpared) victims.push_back({body, int(depth * MatchRules::explosionDamagePerMetre)});
  }
  return victims;
}

// ---- explosion, on every client

static void Hurt(Character* thrower, glm::vec3 at, const std::vector<ProjectileGrenade::Victim>& victims) {
  const Ref<Character> player = Character::MyPlayer;
  // The own player is checked again at the reported place, so a wall that shields it on this
  // client also saves it from the damage.
  const bool isPlayerHit = player && Reaches(at, *player);
  const Ref<Weapon> weapon = thrower && thrower->Inven ? thrower->Inven->Weapons[Inventory::Throw1] : nullptr;
  for (const ProjectileGrenade::Victim& victim : victims) {
    if (!victim.who || (victim.who == player && !isPlayerHit)) continue;
    // Pushes the victim away from the explosion with a fixed strength of 5. At zero distance there
    // is no direction to normalize, so the push goes straight up.
    const glm::vec3 offset = victim.who->object().Position() - at + glm::vec3(0, 1, 0);
    victim.who->Damage({.hp = victim.hp,
                        .force = glm::length(offset) > 0 ? glm::normalize(offset) * 5.f : glm::vec3(0, 5, 0),
                        .shooter = thrower,
                        .part = HitBox::Part::Body,
                        .weapon = weapon ? weapon->OriginName : ""});
  }
}
static void Blind(glm::vec3 at) {
  const Ref<Character> player = Character::MyPlayer;
  const Ref<Camera> camera = Camera::Main();
  if (!player || player->isObserver || player->Status.IsDeath() || !camera) return;
  const float distance = glm::distance(player->object().Position(), at);
  if (distance > flashDistance || Physics::Raycast(at, player->Head->Position() - at, distance, ~transparentLayers))
    return;
  float angle = AngleBetween(camera->object().Forward(), at - camera->object().Position());
  if (const float pitch = camera->object().Angles().x; pitch > 0 && pitch < 76)
    angle += pitch;  // the flash is weaker when looking down
  // The closer, the longer: 1.2 seconds at 11 metres. Beyond 60 degrees from the view both values
  // drop; at 120 degrees the same flash gives .72 seconds and a second value of .3 instead of 1.
  const float seconds = (flashDistance - distance) * .12f;
  if (angle > 60) FightEvents::blinded(seconds * .6f, (180 - angle) / 120 * .6f);
  else FightEvents::blinded(seconds, 1);
}

void ProjectileGrenade::Bomb(Character* thrower, glm::vec3 at, const std::string& effect,
                             const std::vector<Victim>& victims, GrenadeType type) {
  // Only the effect is replaced on weak settings. Damage and blindness below don't depend on
  // whether an effect is shown.
  const bool low = Game_Optione::GetIsOptimizeMode() && effect == "Bomb3";
  if (!effect.empty())
    if (const Ref<Effect> end = Effect::Show(low ? "Bomb3Low" : effect, at, {0, 0, 1}))
      end->endless ? end->Remove() : end->SetDistance(earshot);  // an endless effect named by a server would never stop
  if (type == GrenadeType::Bomb) Hurt(thrower, at, victims);
  if (type == GrenadeType::Flash) Blind(at);
}
