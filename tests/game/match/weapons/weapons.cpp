#include <gtest/gtest.h>

#include <set>

#include "engine/app/console.h"
#include "engine/app/scenes.h"
#include "engine/input/devices.h"
#include "engine/physics/collider.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/game_optione.h"
#include "game/common/scenes/util.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/auto_fire.h"
#include "game/match/weapons/decals.h"
#include "game/match/weapons/gun.h"
#include "game/match/weapons/hands.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/player_animator.h"
#include "game/match/weapons/projectile_grenade.h"
#include "game/match/weapons/shots.h"
#include "game/match/weapons/sniper.h"
#include "messages/match.h"
#include "offline_game.h"

namespace {

// A practice map with the player and one of its dummies.
struct ShootingRange : testing::Test {
  OfflineGame game{"ffa_RepairCenter"};
  Ref<Character> me, dummy;
  int sets = 1;  // weapon sets that the player has

  void SetUp() override {
    Random::Seed(5);
    Scenes::Show("ffa_RepairCenter");
    ASSERT_TRUE(Until([] { return Character::MyPlayer && !InputBlock::All && !InputBlock::Fire; }));
    me = Character::MyPlayer;
    for (const Ref<Character>& body : PoolingManager::Character.GetList())
      if (body->IsDummy) dummy = body;
  }

  template <class Condition>
  static bool Until(Condition condition, double seconds = 10, double frame = 1 / 60.) {
    for (double end = Time::now + seconds; Time::now < end && !condition();) {
      Devices::Frame();
      World::Frame(frame);
    }
    return condition();
  }
  static void Wait(double seconds) {
    Until([] { return false; }, seconds);
  }

  static void Tap(Key key) {
    Devices::Press(key, true);
    Wait(.05);
    Devices::Press(key, false);
    Wait(.05);
  }

  // Gives the player a weapon, and waits until it is ready.
  Weapon& Equip(int number, int grenade = 0) {
    me->Inven->SetType({.primary_unique_id = uint16_t(number), .throw1_unique_id = uint16_t(grenade)});
    me->Inven->ReceiveType(Inventory::TypeValue(sets++));
    me->Inven->Revive();
    EXPECT_TRUE(Until([] { return !InputBlock::Fire; }, 2)) << number << " is never ready";
    return *me->Inven->CurrentWeapon;
  }
  // Places the dummy in front of the player, with nothing in between.
  void Place(float distance) {
    me->SetPosition({0, 50, 0}, {0, 0, 0});
    dummy->SetPosition({0, 50, distance}, {0, 180, 0});
    dummy->Status.Current.HP = 1000;
  }
  // Throws the grenade in hand; it is in flight when this returns.
  static Ref<Pooling> ThrowGrenade() {
    Devices::Press(Key::MouseLeft, true);
    Wait(.1);
    Devices::Press(Key::MouseLeft, false);
    Ref<Pooling> grenade;
    EXPECT_TRUE(Until([&] {
      const auto flying = PoolingManager::Pooling.GetList("Frag Grenade");
      return !flying.empty() && (grenade = flying[0]);
    }));
    return grenade;
  }
  // Lets the player, who is dead from now on, see through the dummy's eyes.
  void WatchDummy() {
    me->Status.Current.HP = 0;
    me->Status.IsWatch = true;
    Watching::instance->Watch(dummy);
    Tap(Key::Space);
    ASSERT_TRUE(Watching::instance->FirstPersonTarget());
  }
  static bool IsHeard(const Asset<Sound>& sound) {
    return bool(PoolingManager::Effect.First([&](const Effect& one) { return one.sound && one.sound->clip == sound; }));
  }
  int DamageTo(const char* bone, Weapon& by) {
    dummy->Status.Current.HP = 1000;
    const glm::vec3 eyes = me->_PlayerCamera->object().Position();
    const PlayerCamera::AimRay ray{eyes, glm::normalize(dummy->object().Find(bone)->Position() - eyes)};
    Shots::Send(by, {&ray, 1}, 100);
    return 1000 - dummy->Status.Current.HP;
  }
};
}  // namespace

// A weapon can only fire again once its animation has reached a certain event; a missing event would be found here.
TEST_F(ShootingRange, EachGunFiresAndReloadsInTheTimeOfItsTableRow) {
  const CsvTable& table = *CSVManager::Instance().Table(CSVList::Weapon);
  for (size_t i = 0; i < table.Rows(); ++i) {
    const auto row = table.At(i);
    if (row.Int("ROUND") < 1 || row.Int("SLOT") > 1 || row.Int("SLOT") < 0) continue;
    const std::string name = row.Text("NAME");
    Weapon& gun = Equip(row.Int("CID"));
    ASSERT_EQ(gun.OriginName, name);
    const double began = Time::now;
    Devices::Press(Key::MouseLeft, true);
    EXPECT_TRUE(Until([&] { return gun.CurrentMagazine == 0; }, 20)) << name;
    Devices::Press(Key::MouseLeft, false);
    const double seconds = 60. / row.Int("firing_rate") * (row.Int("ROUND") - 1);
    EXPECT_NEAR(Time::now - began, seconds, .04 + seconds * .01) << name;
    EXPECT_TRUE(Until([&] { return gun.CurrentMagazine == row.Int("ROUND") && !InputBlock::Fire; }, 8))
        << name << " isn't reloaded";
  }
}

TEST_F(ShootingRange, AWaterGunHasNoMuzzleFlash) {
  const auto seen = [](const char* effect) { return !PoolingManager::Effect.GetList(effect).empty(); };
  const auto shoot = [this](int number) {
    Equip(number);
    Devices::Press(Key::MouseLeft, true);
    Wait(.1);
    Devices::Press(Key::MouseLeft, false);
  };
  shoot(182);
  EXPECT_TRUE(seen("MuzzleFlash_1st_water"));
  EXPECT_FALSE(seen("MuzzleFlash_1st") || seen("Tracer") || seen("Cartridge"));
  shoot(180);
  EXPECT_TRUE(seen("MuzzleFlash_1st") && seen("Tracer") && seen("Cartridge"));
}

TEST_F(ShootingRange, SpectatorsSeeBothGunsOfAPairFlash) {
  dummy->Inven->Init();
  dummy->Inven->SetType({.primary_unique_id = 222});
  dummy->Inven->Revive();
  auto& pair = dynamic_cast<Gun&>(*dummy->Inven->CurrentWeapon);
  const Ref<Weapon> copy = PoolingManager::Weapon.Create(pair.OriginName + "_1", &me->_PlayerCamera->object());
  pair.ShowShotsAt(dynamic_cast<Gun&>(*copy));
  std::set<const Object*> muzzles;
  for (int shot = 0; shot < 2; ++shot) {
    pair.FireReceiveTry({{}}, pair.OriginName);
    copy->object().Each<Flame>([&](Flame& flame) {
      if (flame.object().IsActive()) muzzles.insert(flame.object().Parent());
    });
    Wait(.2);
  }
  EXPECT_EQ(muzzles.size(), 2);
}

TEST_F(ShootingRange, SpectatorsSeeTheShotsOfTheWatchedPlayer) {
  Place(50);
  WatchDummy();
  Weapon& gun = *dummy->Inven->CurrentWeapon;
  const ShotHit wall{.point = dummy->object().Position(), .normal = {0, 1, 0}, .layer = int(Layer::Ground)};
  gun.FireReceiveTry({wall}, gun.OriginName);
  EXPECT_EQ(PoolingManager::Effect.GetList("spps_land_impact").size(), 1);
  EXPECT_EQ(PoolingManager::Effect.GetList("MuzzleFlash_1st").size(), 1) << "the other one would be beside the muzzle";
}

TEST_F(ShootingRange, SpectatorsSeeAThrownGrenadeLeaveTheHand) {
  dummy->Inven->Init();
  dummy->Inven->SetType({.primary_unique_id = 250});
  dummy->Inven->Revive();
  WatchDummy();
  Ref<Object> seen;
  me->_PlayerCamera->object().Each<Weapon>([&](Weapon& weapon) {
    if (weapon.Owner == dummy) seen = weapon.object().Find("Shape");
  });
  Wait(1);
  EXPECT_TRUE(seen->IsActive());
  dummy->AnimatorManager->Set(AnimationType::Fire2, ThirdType::Grenade);
  dummy->Inven->CurrentWeapon->ReceiveEvent(AnimationType::Fire2, ThirdType::Grenade);
  EXPECT_TRUE(Until([&] { return !seen->IsActive(); }, .3));
  EXPECT_TRUE(Until([&] { return seen->IsActive(); }, 1)) << "the next one";
}

TEST_F(ShootingRange, OthersFinishChangingWeaponsWhenASpectatorBeginsToWatch) {
  dummy->Inven->Init();
  dummy->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220});
  dummy->Inven->Revive();
  me->Status.Current.HP = 0;
  me->Status.IsWatch = true;
  Watching::instance->Watch(dummy);
  Wait(1);
  dummy->Inven->Receive(KeyEvent::Weapon2);
  Tap(Key::Space);
  ASSERT_TRUE(Watching::instance->FirstPersonTarget());
  Wait(2);
  EXPECT_EQ(dummy->Inven->CurrentWeapon, dummy->Inven->Weapons[Inventory::Sub]);
}

TEST_F(ShootingRange, HandsStayVisibleAfterAJumpAtAnyFrameRate) {
  const Ref<Hands> hands = me->_PlayerCamera->object().GetInDescendants<Hands>();
  ASSERT_TRUE(hands);
  for (const double frames : {8, 60}) {
    Tap(Key::Space);
    Until([] { return false; }, 5, 1 / frames);
    EXPECT_LT(glm::distance(hands->object().Position(), me->_PlayerCamera->object().Position()), 1) << frames;
  }
}

TEST_F(ShootingRange, FireRateAndRecoilDoNotDependOnTheFrameRate) {
  Weapon& gun = Equip(160);  // a thousand shots a minute
  for (const double frames : {20, 60, 144}) {
    gun.InitBullet();
    me->_PlayerCamera->RotateValue(0, 0);
    const double began = Time::now;
    Devices::Press(Key::MouseLeft, true);
    EXPECT_TRUE(Until([&] { return gun.CurrentMagazine == 10; }, 5, 1 / frames));
    Devices::Press(Key::MouseLeft, false);
    EXPECT_NEAR(Time::now - began, 19 * .06, .1) << frames;
    EXPECT_NEAR(Util::AngleCheck(me->_PlayerCamera->GetAimAngle()), -.8f, .25f) << frames;
    Wait(.5);
  }
}

TEST_F(ShootingRange, ASwingTakesEquallyLongAtAnyFrameRate) {
  Equip(240);
  for (const double frames : {20, 60, 144}) {
    Devices::Press(Key::MouseLeft, true);
    ASSERT_TRUE(Until([] { return InputBlock::Change; }, 1, 1 / frames));
    Devices::Press(Key::MouseLeft, false);
    const double began = Time::now;
    ASSERT_TRUE(Until([] { return !InputBlock::Change; }, 2, 1 / frames));
    EXPECT_NEAR(Time::now - began, .6, .01) << frames;
  }
}

TEST_F(ShootingRange, DamageDependsOnWeaponAndHitbox) {
  Place(20);
  struct Case {
    int number;
    const char* bone;
    int damage;
  };
  for (const Case& c : {Case{110, "Bip01 Spine2", int(63 * .55)},
                        {110, "Bip01 Head", int(63 * .8)},
                        {110, "Bip01 R Calf", int(63 * .25)},
                        {210, "Bip01 Spine2", int(int(185 * .55) * 1.1f)},
                        {210, "Bip01 Head", int(int(370 * .8) * 1.1f)}}) {
    Weapon& weapon = Equip(c.number);
    Place(20);
    Wait(.1);
    EXPECT_EQ(DamageTo(c.bone, weapon), c.damage) << weapon.OriginName << ", " << c.bone;
  }
  Weapon& weapon = Equip(110);
  Place(20);
  Wait(.1);
  dummy->PlayData.TeamFlag = me->PlayData.TeamFlag = eTEAMFLAG::BLUETEAM;
  EXPECT_EQ(DamageTo("Bip01 Head", weapon), 0) << "a teammate";
}

TEST_F(ShootingRange, TheReachOfBladesDependsOnTheirLength) {
  struct Case {
    int number;
    float distance;
    bool hits;
  };
  for (const Case& c : {Case{240, 1.2f, true}, {240, 2, false}, {245, 2, true}, {245, 3.6f, false}}) {
    Equip(c.number);
    Place(c.distance);
    Devices::Press(Key::MouseLeft, true);
    Wait(.2);
    Devices::Press(Key::MouseLeft, false);
    EXPECT_EQ(dummy->Status.Current.HP < 1000, c.hits) << c.number << " at " << c.distance;
    Wait(1);
  }
}

TEST_F(ShootingRange, ChangingTheWeaponCancelsAReload) {
  me->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220});
  me->Inven->ReceiveType(Inventory::TypeValue::B);
  me->Inven->Revive();
  Wait(1);
  Weapon& rifle = *me->Inven->CurrentWeapon;
  rifle.CurrentMagazine = 3;
  Devices::Press(Key::R, true);
  Devices::Press(Key::R, false);
  Wait(.5);
  me->Inven->Receive(KeyEvent::Weapon2);
  EXPECT_TRUE(Until([&] { return me->Inven->CurrentWeapon != &rifle && !InputBlock::Fire; }));
  EXPECT_EQ(rifle.CurrentMagazine, 3);
  for (const Key key : {Key::Digit1, Key::Digit2, Key::Digit1}) {  // the last of several quick key presses counts
    Devices::Press(key, true);
    Wait(.05);
    Devices::Press(key, false);
  }
  EXPECT_TRUE(Until([&] { return me->Inven->CurrentWeapon == &rifle && !InputBlock::Fire && !InputBlock::Change; }));
}

// On a slow connection, the second reply arrives while the rifle is being put away.
TEST_F(ShootingRange, TwoQuickKeyPressesPutTheWeaponAwayOnce) {
  const auto secondsToPutAway = [this](KeyEvent second) {
    me->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220, .melee_unique_id = 240});
    me->Inven->ReceiveType(Inventory::TypeValue(sets++));
    me->Inven->Revive();
    Wait(1);
    const Ref<Weapon> rifle = me->Inven->CurrentWeapon;
    const double began = Time::now;
    me->Inven->Receive(KeyEvent::Weapon2);
    Wait(.1);
    me->Inven->Receive(second);
    EXPECT_TRUE(Until([&] { return me->Inven->CurrentWeapon != rifle; }));
    EXPECT_EQ(me->Inven->SlotOf(*me->Inven->CurrentWeapon), int(second) - int(KeyEvent::Weapon1));
    return Time::now - began;
  };
  EXPECT_NEAR(secondsToPutAway(KeyEvent::Weapon3), secondsToPutAway(KeyEvent::Weapon2), .02);
}

TEST_F(ShootingRange, AGrenadeStaysSafeOnceAnotherWeaponIsRequested) {
  constexpr int grenade = 250;
  Equip(110, grenade);
  Tap(Key::Digit4);
  Wait(1);
  Network_Ingame::SetLoopback(false);  // the reply is late
  Tap(Key::Digit1);
  Tap(Key::MouseLeft);
  EXPECT_EQ(me->AnimatorManager->GetCurrent(), AnimationType::Idle) << "the pin must not be pulled";
}

TEST_F(ShootingRange, KeysPressedRightAfterAShotCount) {
  for (const int number : {110, 210}) {
    me->Inven->SetType({.primary_unique_id = uint16_t(number), .secondary_unique_id = 220});
    me->Inven->ReceiveType(Inventory::TypeValue(sets++));
    me->Inven->Revive();
    Wait(1.5);
    Weapon& gun = *me->Inven->CurrentWeapon;
    const int full = gun.CurrentMagazine;
    Tap(Key::MouseLeft);
    EXPECT_LT(gun.CurrentMagazine, full);
    Tap(Key::R);
    EXPECT_TRUE(Until([&] { return gun.CurrentMagazine == full; }, 5)) << number;
    Wait(.5);
    Tap(Key::MouseLeft);
    Tap(Key::Digit2);
    EXPECT_TRUE(Until([&] { return me->Inven->CurrentWeapon == me->Inven->Weapons[Inventory::Sub]; }, 3)) << number;
  }
}

TEST_F(ShootingRange, KeysCountWhileTheTriggerIsHeld) {
  me->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220});
  me->Inven->ReceiveType(Inventory::TypeValue(sets++));
  me->Inven->Revive();
  Wait(1.5);
  Weapon& gun = *me->Inven->CurrentWeapon;
  Devices::Press(Key::MouseLeft, true);
  Wait(.5);
  Tap(Key::R);
  const int left = gun.CurrentMagazine;
  EXPECT_TRUE(Until([&] { return gun.CurrentMagazine > left; }, 3));
  Wait(.5);
  EXPECT_LT(gun.CurrentMagazine, 28) << "continues firing";
  Tap(Key::Digit2);
  EXPECT_TRUE(Until([&] { return me->Inven->CurrentWeapon == me->Inven->Weapons[Inventory::Sub]; }, 1));
  Devices::Press(Key::MouseLeft, false);
}

TEST_F(ShootingRange, TheWeaponChosenDuringTheLastThrowIsDrawn) {
  me->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220, .throw1_unique_id = 250});
  me->Inven->ReceiveType(Inventory::TypeValue(sets++));
  me->Inven->Revive();
  Wait(1.5);
  Tap(Key::Digit4);
  Wait(1.5);
  Weapon& grenade = *me->Inven->CurrentWeapon;
  EXPECT_EQ(me->Inven->SlotOf(grenade), Inventory::Throw1);
  Devices::Press(Key::MouseLeft, true);
  Wait(1.5);
  Devices::Press(Key::MouseLeft, false);
  ASSERT_TRUE(Until([] { return InputBlock::Change; }, 1));
  grenade.CurrentMagazine = 0;  // practice has unlimited grenades
  Tap(Key::Digit2);
  Wait(3);
  EXPECT_EQ(me->Inven->SlotOf(*me->Inven->CurrentWeapon), Inventory::Sub);
}

TEST_F(ShootingRange, ATapThrowsTheGrenadeBeforeTheNextWeaponIsDrawn) {
  Equip(110, 250);
  me->Inven->Receive(KeyEvent::Weapon4);
  Wait(1.5);
  Tap(Key::MouseLeft);
  Tap(Key::Digit1);
  EXPECT_TRUE(Until([] { return !PoolingManager::Pooling.GetList("Frag Grenade").empty(); }, 1));
  EXPECT_TRUE(Until([&] { return me->Inven->SlotOf(*me->Inven->CurrentWeapon) == Inventory::Main; }, 2));
}

TEST_F(ShootingRange, ARifleIsReadyWhenItIsDrawnAgain) {
  Equip(210, 250);
  Tap(Key::MouseLeft);
  me->Inven->Receive(KeyEvent::Weapon4);  // requested before the shot, but confirmed late
  Wait(3);
  Tap(Key::Digit1);
  ASSERT_TRUE(Until([] { return !InputBlock::Fire; }, 2));
  EXPECT_TRUE(me->Inven->CurrentWeapon->IsReady());
}

// Whatever keys are pressed, and whenever: in the end the player holds a weapon that works.
TEST_F(ShootingRange, NoSequenceOfKeysBlocksTheWeapons) {
  std::array<std::vector<uint16_t>, 4> weapons;  // by slot
  const CsvTable& table = *CSVManager::Instance().Table(CSVList::Weapon);
  for (size_t i = 0; i < table.Rows(); ++i)
    if (const int slot = table.At(i).Int("SLOT"); slot >= 0 && slot < 4 && table.At(i).Int("CID") > 0)
      weapons[size_t(slot)].push_back(uint16_t(table.At(i).Int("CID")));
  const auto any = [](const auto& of) { return of[size_t(Random::Below(int(std::size(of))))]; };

  for (int time = 0; time < 15; ++time) {
    XQ_EQUIP_WEAPON_INFO set{.primary_unique_id = any(weapons[0]), .secondary_unique_id = any(weapons[1])};
    set.melee_unique_id = any(weapons[2]);
    set.throw1_unique_id = any(weapons[3]);
    me->Inven->SetType(set);
    me->Inven->ReceiveType(Inventory::TypeValue(sets++));
    me->Inven->Revive();
    Game_Optione::SniperModeValue = time % 2;
    std::string pressed;
    constexpr Key keys[] = {Key::MouseLeft, Key::MouseLeft, Key::MouseRight, Key::R,
                            Key::Digit1,    Key::Digit2,    Key::Digit3,     Key::Digit4};
    for (int i = 0; i < 40; ++i) {
      const Key key = any(keys);
      pressed += " " + std::to_string(int(key));
      Devices::Press(key, !Keys::Held(key));
      Wait(Random::Between(.02f, .4f));
    }
    for (const Key key : keys) Devices::Press(key, false);
    Wait(5);
    const Ref<Weapon> held = me->Inven->CurrentWeapon;
    ASSERT_TRUE(held && !InputBlock::Fire && !InputBlock::Reload && !InputBlock::Change)
        << (held ? held->OriginName : "nothing") << " after" << pressed;
  }
  Game_Optione::SniperModeValue = 0;
}

TEST_F(ShootingRange, AReloadThatIsConfirmedLateUnblocksTheWeapon) {
  Weapon& gun = Equip(110);
  Devices::Press(Key::MouseLeft, true);
  EXPECT_TRUE(Until([&] { return gun.CurrentMagazine < 30; }));
  gun.ReloadReceiveTry();
  Devices::Press(Key::MouseLeft, false);
  EXPECT_TRUE(Until([&] { return gun.CurrentMagazine == 30 && !InputBlock::Fire && !InputBlock::Change; }, 4));
}

// Other clients are only told when a reload begins.
TEST_F(ShootingRange, FiringEndsTheVisibleReloadOfAnotherPlayer) {
  Weapon& gun = *dummy->Inven->CurrentWeapon;
  const Ref<Object> magazine = gun.object().Find("Magazine");
  for (int times = 0; times < 2; ++times) {
    gun.ReloadReceiveTry();
    Wait(1);
    EXPECT_EQ(magazine->LocalScale().x, 0) << times;
    gun.FireReceiveTry({}, gun.OriginName);
    EXPECT_EQ(magazine->LocalScale().x, 1) << times;
  }
}

// An item lets players change weapons twice as fast as others see it.
TEST_F(ShootingRange, AttacksOfAnotherPlayerAreHeardRightAfterAWeaponChange) {
  dummy->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220, .melee_unique_id = 240});
  dummy->Inven->ReceiveType(Inventory::TypeValue::B);
  dummy->Inven->Revive();
  for (const auto& [key, slot] :
       {std::pair(KeyEvent::Weapon2, Inventory::Sub), {KeyEvent::Weapon3, Inventory::Knife}}) {
    Wait(2);
    dummy->Inven->Receive(key);
    Wait(.45);
    const Weapon& taken = *dummy->Inven->Weapons[slot];
    Network_Ingame::ReceiveInGameServer(slot == Inventory::Knife
                                            ? Pack(AnimationAck{{dummy->Id, AnimationType::Fire, taken.WeaponType}})
                                            : Pack(FireAck{{dummy->Id, taken.OriginName, {{}}}}));
    EXPECT_EQ(dummy->Inven->CurrentWeapon, &taken);
    EXPECT_TRUE(Until([&] { return IsHeard(taken._Data.SoundAttack); }, .3)) << taken.OriginName;
  }
}

TEST_F(ShootingRange, BloodIsNotShownToTheVictim) {
  Weapon& gun = Equip(110);
  Place(10);
  Wait(.1);
  for (const auto& [victim, splashes] : {std::pair(me, 0u), {dummy, 1u}}) {
    const glm::vec3 chest = victim->object().Position() + glm::vec3(0, 1.2f, 0);
    Decals::Wound(gun, {.direction = {0, 0, -1}, .point = chest}, *victim);
    EXPECT_EQ(PoolingManager::Effect.GetList("spps_body_impact").size(), splashes);
  }
}

TEST_F(ShootingRange, SomeObjectsShowNoBulletHoles) {
  const Weapon& gun = Equip(110);
  for (const auto& [name, isShown] : {std::pair("Awning (UnderEffect)", false), {"Wall", true}}) {
    Decals::ShowImpact(gun, {.point = {0, 50, 0}, .normal = {0, 0, 1}, .hitBox = name, .layer = int(Layer::Stone)});
    const Ref<Effect> impact = PoolingManager::Effect.GetList("spps_stone_Impact")[0];
    EXPECT_EQ(impact->object().Find("Quad")->IsActive(), isShown) << name;
    impact->object().SetActive(false);
  }
}

TEST_F(ShootingRange, SoundsOfHandlingCanBeginLaterOrPartWayThrough) {
  Weapon& gun = Equip(110);
  for (const auto& [delay, before, after] : {std::tuple(.2f, 0.f, .1f), {-.2f, .3f, .5f}}) {
    gun.SoundDelayReload = delay;
    gun.ReloadReceiveTry();
    const Ref<Effect> reload = PoolingManager::Effect.First(
        [&](const Effect& one) { return one.sound && one.sound->clip == gun._Data.SoundReload; });
    ASSERT_TRUE(reload);
    Wait(.1);
    EXPECT_NEAR(reload->sound->At(), before, .05) << delay;
    Wait(.2);
    EXPECT_NEAR(reload->sound->At(), after, .05) << delay;
    Wait(5);
  }
}

TEST_F(ShootingRange, TheFreeCameraLeavesThePlayerBehind) {
  Equip(110);
  Place(10);
  Wait(1);
  const glm::vec3 from = me->object().Position();
  EXPECT_EQ(Console::Run("fly"), "ok");
  Devices::Press(Key::W, true);
  Wait(.5);
  Devices::Press(Key::W, false);
  const glm::vec3 flown = me->_PlayerCamera->object().Position();
  EXPECT_GT(flown.z, from.z + 9);
  EXPECT_NEAR(me->object().Position().z, from.z, .01);
  EXPECT_EQ(Console::Run("fly"), "ok");
  Wait(.1);
  EXPECT_NEAR(me->_PlayerCamera->object().Position().z, from.z, .1);
}

TEST_F(ShootingRange, TheLastChosenAvailableWeaponIsDrawn) {
  me->Inven->SetType({.primary_unique_id = 110, .throw1_unique_id = 250, .melee_unique_id = 240});
  me->Inven->ReceiveType(Inventory::TypeValue::B);
  struct Case {
    std::vector<Key> keys;
    int grenades;
    const char* taken;
  };
  for (const Case& c : {Case{{Key::Digit1, Key::Digit3}, 2, "Shiv"},
                        {{Key::Digit3, Key::Digit4}, 2, "Frag Grenade"},
                        {{Key::Digit4}, 0, "Breaker"},
                        {{Key::Digit2}, 2, "Breaker"}}) {
    me->Inven->Revive();
    Wait(1.2);
    me->Inven->Weapons[Inventory::Throw1]->CurrentMagazine = c.grenades;
    for (const Key key : c.keys) Devices::Press(key, true);
    Wait(.05);
    for (const Key key : c.keys) Devices::Press(key, false);
    Wait(1.5);
    EXPECT_EQ(me->Inven->CurrentWeapon->OriginName, c.taken);
  }
}

TEST_F(ShootingRange, RepeatedTapsSelectAllGrenadesInTurn) {
  Devices::SetKind(DeviceKind::Phone);
  me->Inven->SetType(
      {.primary_unique_id = 110, .throw1_unique_id = 250, .throw2_unique_id = 252, .throw3_unique_id = 253});
  me->Inven->ReceiveType(Inventory::TypeValue::B);
  me->Inven->Revive();
  Wait(1.5);
  const auto tap = [this](int times = 1) {  // on the only grenade that the weapon panel shows
    for (int i = 0; i < times; ++i) {
      EXPECT_EQ(Console::Run("press tap[3]"), "ok");
      Wait(.15);
    }
    Wait(2);
    return me->Inven->CurrentWeapon->OriginName;
  };
  for (const char* next : {"Frag Grenade", "Smoke Grenade", "Flashbang", "Frag Grenade"}) EXPECT_EQ(tap(), next);
  EXPECT_EQ(tap(2), "Flashbang") << "the panel still showed the first one";
  me->Inven->Request(Inventory::Main);
  Wait(1.5);
  me->Inven->Weapons[Inventory::Throw3]->CurrentMagazine = 0;
  EXPECT_EQ(tap(), "Frag Grenade") << "the other one is used up";
}

TEST_F(ShootingRange, TheGrenadeKeyBeginsWithTheFirstGrenadeInEachLife) {
  me->Inven->SetType({.primary_unique_id = 110, .throw1_unique_id = 250, .throw3_unique_id = 253});
  for (int life = 1; life <= 2; ++life) {
    me->Inven->ReceiveType(Inventory::TypeValue::B);
    me->Inven->Revive();
    Wait(1.5);
    for (const char* next : {"Frag Grenade", "Flashbang"}) {
      Tap(Key::Digit4);
      Wait(1.5);
      EXPECT_EQ(me->Inven->CurrentWeapon->OriginName, next) << life;
    }
  }
}

TEST_F(ShootingRange, AGrenadeHurtsNearbyCharacters) {
  for (const auto& [distance, hurts] : {std::pair(2.f, true), {6.5f, true}, {9.f, false}}) {
    Equip(110, 250);
    me->Status.Current.Invincibility = true;
    me->Inven->Receive(KeyEvent::Weapon4);
    Wait(1.5);
    const Ref<Pooling> grenade = ThrowGrenade();
    grenade->object().Get<RigidBody>()->velocity = {};
    dummy->SetPosition(grenade->object().Position() + glm::vec3(0, 0, distance));
    dummy->Status.Current.HP = 1000;
    EXPECT_TRUE(Until([&] { return !grenade; }));
    EXPECT_EQ(dummy->Status.Current.HP < 1000, hurts) << distance;
  }
}

TEST_F(ShootingRange, WallsShieldFromAGrenadeAndProtectedCharactersDoNot) {
  const Ref<Character> shield =
      PoolingManager::Character.First([&](auto& one) { return one.IsDummy && dummy != &one; });
  shield->Status.Current.Invincibility = true;
  const glm::vec3 at = me->object().Position() + glm::vec3(0, 0, 10);
  shield->SetPosition(at + glm::vec3(0, 0, 1));
  dummy->SetPosition(at + glm::vec3(0, 0, 2.5f));
  for (const bool hasWall : {false, true}) {
    SCOPED_TRACE(hasWall);
    if (hasWall) {
      Object* wall = World::Make("wall");
      wall->SetPosition(at + glm::vec3(0, 0, 1.75f));
      wall->SetLayer(int(Layer::Metal));
      wall->SetLocalScale({8, 6, .1f});
      wall->Add<BoxCollider>();
    }
    dummy->Status.Current.HP = 100;
    ProjectileGrenade::Create(at + glm::vec3(0, .2f, 0), {}, "Frag Grenade", *me);
    EXPECT_TRUE(Until([] { return PoolingManager::Pooling.GetList("Frag Grenade").empty(); }));
    EXPECT_EQ(shield->Status.Current.HP, 100);
    EXPECT_EQ(dummy->Status.Current.HP == 100, hasWall);
  }
}

// Bots throw with a gun in their hands.
TEST_F(ShootingRange, AThrownGrenadeDoesNotSoundLikeAGun) {
  ASSERT_EQ(dummy->Inven->CurrentWeapon->_Data._Group, Weapon::Group::Rifle);
  ProjectileGrenade::Create({0, 50, 0}, {}, "Frag Grenade", *dummy);
  EXPECT_TRUE(IsHeard(Effect::SoundNamed("m67_fire")));
  EXPECT_FALSE(IsHeard(dummy->Inven->CurrentWeapon->_Data.SoundAttack));
}

TEST_F(ShootingRange, AGrenadeDoesNotExplodeInTheSea) {
  Equip(110, 250);
  me->Inven->Receive(KeyEvent::Weapon4);
  Wait(1.5);
  const Ref<Pooling> grenade = ThrowGrenade();
  grenade->object().SetPosition({0, 5, -120});
  int bursts = 0, splashes = 0;
  Until([&] {
    bursts += !PoolingManager::Effect.GetList("Bomb3").empty();
    splashes += !PoolingManager::Effect.GetList("spps_water_impact").empty();
    return !grenade;
  });
  Wait(.1);
  EXPECT_TRUE(PoolingManager::Effect.GetList("Bomb3").empty() && bursts == 0);
  EXPECT_GT(splashes, 0);
}

TEST_F(ShootingRange, AGrenadeDoesNotPassThroughAWall) {
  constexpr float front = 2, thick = .1f;
  Object* wall = World::Make("wall");
  wall->SetPosition({0, 51, front + thick / 2});
  wall->SetLayer(int(Layer::Metal));
  wall->SetLocalScale({8, 6, thick});
  wall->Add<BoxCollider>();
  Equip(110, 250);
  for (const float distance : {.32f, .5f, 1.f}) {
    me->Inven->Receive(KeyEvent::Weapon4);
    Wait(1.5);
    me->SetPosition({0, 50, front - distance}, {0, 0, 0});
    const Ref<Pooling> grenade = ThrowGrenade();
    for (float farthest = 0; grenade; Wait(.05)) {
      farthest = std::max(farthest, grenade->object().Position().z);
      if (farthest > front) ADD_FAILURE() << distance << " before the wall";
      if (farthest > front) break;
    }
    Wait(3.5);
    me->Status.Current.HP = 100;
  }
}

TEST_F(ShootingRange, FiringCanOpenTheSight) {
  auto& gun = dynamic_cast<Sniper&>(Equip(120));
  Game_Optione::SniperModeValue = 1;
  Devices::Press(Key::MouseLeft, true);
  Wait(.3);
  EXPECT_TRUE(gun.IsZoom);
  EXPECT_LT(gun.CurrentMagazine, gun._Data.Magazine);
  Devices::Press(Key::MouseLeft, false);
  Game_Optione::SniperModeValue = 0;
}

TEST_F(ShootingRange, AGrenadeStaysInTheHandWhileAPanelIsOpen) {
  Equip(110, 250);
  me->Inven->Receive(KeyEvent::Weapon4);
  Wait(1.5);
  const auto isFlying = [] { return !PoolingManager::Pooling.GetList("Frag Grenade").empty(); };
  Devices::Press(Key::MouseLeft, true);
  Wait(.5);
  for (const bool isOpen : {true, false}) {
    me->_PlayerCamera->BlockRotate = isOpen;  // as for the quick messages; the mouse belongs to them
    Wait(1);
    EXPECT_FALSE(isFlying()) << isOpen;
  }
  Devices::Press(Key::MouseLeft, false);
  EXPECT_TRUE(Until(isFlying, 1));
}

TEST_F(ShootingRange, ReleasingFireWhileAPanelIsOpenClosesTheSight) {
  auto& rifle = dynamic_cast<Sniper&>(Equip(210));
  Game_Optione::SniperModeValue = 1;
  Devices::Press(Key::MouseLeft, true);
  Wait(.3);
  EXPECT_TRUE(rifle.IsZoom);
  me->_PlayerCamera->BlockRotate = true;  // as for the quick messages; the mouse belongs to them
  Wait(.1);
  Devices::Press(Key::MouseLeft, false);
  Wait(.1);
  me->_PlayerCamera->BlockRotate = false;
  Wait(.1);
  EXPECT_FALSE(rifle.IsZoom);
  Game_Optione::SniperModeValue = 0;
}

TEST_F(ShootingRange, AScopeSlowsTurningAndClosesWithTheWeapon) {
  auto& rifle = dynamic_cast<Sniper&>(Equip(210, 250));
  const auto turned = [&] {
    const float yaw = me->object().Angles().y;
    Devices::MouseBy({10, 0});
    Wait(.05);
    return std::abs(Util::AngleCheck(me->object().Angles().y - yaw));
  };
  const float usual = turned();
  Tap(Key::MouseRight);
  EXPECT_TRUE(rifle.IsZoom);
  const float scoped = turned();
  EXPECT_GT(scoped, 0);
  EXPECT_LT(scoped, usual / 2);
  Tap(Key::MouseLeft);
  EXPECT_TRUE(rifle.IsZoom) << "stays open while the bolt is worked";
  Wait(2);
  Tap(Key::Digit4);
  EXPECT_FALSE(rifle.IsZoom);
  EXPECT_TRUE(Until([&] { return me->Inven->CurrentWeapon != &rifle; }));
}

TEST_F(ShootingRange, TestWeaponsReplaceThePlayersOwn) {
  const std::string name = Equip(210).OriginName;
  ::Test::W = {"", name};
  me->InitializeWeapons({});
  ::Test::W.clear();
  EXPECT_FALSE(me->Inven->Weapons[Inventory::Main]);
  ASSERT_TRUE(me->Inven->Weapons[Inventory::Sub]);
  EXPECT_EQ(me->Inven->Weapons[Inventory::Sub]->OriginName, name);
}

TEST_F(ShootingRange, RecoilRecoversWithoutBlockingTheMouse) {
  Equip(210);
  const Object& eyes = me->_PlayerCamera->object();
  const auto pitch = [&] { return Util::AngleCheck(eyes.Angles().x); };
  for (const double frames : {60, 144}) {
    const glm::vec2 before(eyes.Angles());
    Devices::Press(Key::MouseLeft, true);
    Until([] { return false; }, .1, 1 / frames);
    Devices::Press(Key::MouseLeft, false);
    EXPECT_LT(pitch(), Util::AngleCheck(before.x) - 1) << frames;
    Devices::MouseBy({60, 0});
    Wait(2);
    EXPECT_NEAR(pitch(), Util::AngleCheck(before.x), .1f) << frames;
    EXPECT_GT(std::abs(Util::AngleCheck(eyes.Angles().y - before.y)), 2);
  }
}

TEST_F(ShootingRange, RecoilDoesNotCarryOverToTheNextLife) {
  Equip(210);
  const Object& eyes = me->_PlayerCamera->object();
  Tap(Key::MouseLeft);
  me->ReceiveOtherDeath(false, 0);
  ASSERT_TRUE(Until([&] { return me->Status.IsAlive(); }));
  const float before = Util::AngleCheck(eyes.Angles().x);
  Wait(2);
  EXPECT_NEAR(Util::AngleCheck(eyes.Angles().x), before, .01f);
}

TEST_F(ShootingRange, AutoFireOnlyShootsAtNearbyEnemies) {
  Game_Optione::AutoFireValue = 1;
  const auto shootsAt = [&](float distance) {
    Weapon& gun = Equip(110);
    Place(distance);
    me->_PlayerCamera->RotateValue(3, 0);
    Wait(.3);
    return gun.CurrentMagazine < 30;
  };
  EXPECT_TRUE(shootsAt(10));
  EXPECT_FALSE(shootsAt(16));
  const Ref<Effect> smoke = Effect::Show("Smoke", {0, 50, 5}, {0, 0, 1});
  EXPECT_FALSE(shootsAt(10)) << "into smoke";
  smoke->Remove();
  dummy->PlayData.TeamFlag = me->PlayData.TeamFlag = eTEAMFLAG::BLUETEAM;
  EXPECT_FALSE(shootsAt(10)) << "a teammate";
  Game_Optione::AutoFireValue = 0;
}

TEST_F(ShootingRange, TheMainWeaponOfTheDeadCanBePickedUp) {
  Equip(120);
  dummy->SetPosition(me->object().Position() + glm::vec3(0, 0, 1));
  dummy->Status.Current.HP = 1;
  dummy->Damage({.hp = 100, .shooter = me});
  Wait(1);
  const glm::vec3 hand = dummy->RightHand->Position();
  me->SetPosition({hand.x, me->object().Position().y, hand.z});
  Tap(Key::F);
  EXPECT_EQ(me->Inven->CurrentWeapon->OriginName, "Petrel") << "needs the item for it";
  me->Status.Current.IsWeaponSupport = true;
  Tap(Key::F);
  EXPECT_TRUE(Until([&] {
    return me->Inven->CurrentWeapon && me->Inven->CurrentWeapon->OriginName == "Breaker" && !InputBlock::Fire;
  }));
  EXPECT_FALSE(dummy->Inven->CurrentWeapon);
  me->Inven->ReceiveType(Inventory::TypeValue::A);
  me->Inven->ReceiveType(Inventory::TypeValue::B);
  EXPECT_EQ(me->Inven->Weapons[Inventory::Main]->OriginName, "Petrel")
      << "the player's own weapon comes back with its set";
}

TEST_F(ShootingRange, AReusedCharacterHoldsNoWeapon) {
  Equip(110);
  me->Inven->PickUp("Breaker");
  Wait(1);
  me->Inven->Init();
  Wait(.1);
  int held = 0;
  me->_PlayerCamera->object().Each<Weapon>([&](Weapon&) { ++held; });
  EXPECT_EQ(held, 0);

  const auto countLeft = [this] { return dummy->LeftHand->Children().size(); };
  const size_t emptyHand = countLeft();
  dummy->Inven->SetType({.primary_unique_id = 222});  // a pair of guns
  dummy->Inven->ReceiveType(Inventory::TypeValue::B);
  dummy->Inven->Revive();
  EXPECT_GT(countLeft(), emptyHand);
  dummy->Inven->Init();
  EXPECT_EQ(countLeft(), emptyHand);
}

// Otherwise the weapon of a player in front of a wall could be seen from behind it.
TEST_F(ShootingRange, BarrelsDoNotPokeThroughWalls) {
  constexpr float front = 2;  // of the wall
  Object* wall = World::Make("wall");
  wall->SetPosition({0, 51, front + .5f});
  wall->SetLayer(int(Layer::Metal));
  wall->SetLocalScale({4, 4, 1});
  wall->Add<BoxCollider>();
  for (const uint16_t number : {110, 220, 210}) {
    dummy->Inven->Init();
    dummy->Inven->SetType({.primary_unique_id = number});
    dummy->Inven->Revive();
    const Weapon& held = *dummy->Inven->CurrentWeapon;
    const Ref<Object> muzzle = held.object().Find("flame");
    for (const float distance : {2.f, .9f, .6f, .4f}) {
      dummy->SetPosition({0, 50, front - distance}, {0, 0, 0});
      Wait(.8);
      EXPECT_LT(muzzle->Position().z, front) << held.OriginName << " at " << distance;
    }
    dummy->SetPosition({0, 50, front - 2}, {0, 0, 0});
    Wait(.8);
    EXPECT_GT(muzzle->Position().z, front - 1.7f + held.length) << held.OriginName << " isn't raised again";
  }
}

TEST_F(ShootingRange, OnlyStandingPlayersInspectTheirWeapon) {
  Equip(110);
  for (const bool runs : {true, false}) {
    Devices::Press(Key::W, runs);
    const bool looks = Until([&] { return me->AnimatorManager->GetCurrent() == AnimationType::Idle2; }, 11);
    EXPECT_NE(looks, runs);
  }
  Devices::Press(Key::W, true);
  Wait(.3);
  EXPECT_EQ(me->AnimatorManager->GetCurrent(), AnimationType::Move) << "moving ends the inspection";
  InputBlock::All = true;
  Wait(.3);
  EXPECT_EQ(me->AnimatorManager->GetCurrent(), AnimationType::Idle) << "the end of a round stops the player";
}

TEST_F(ShootingRange, InspectingAWeaponDoesNotPreventChangingIt) {
  me->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220});
  me->Inven->ReceiveType(Inventory::TypeValue(sets++));
  me->Inven->Revive();
  const double began = Time::now;
  ASSERT_TRUE(Until([&] { return me->AnimatorManager->GetCurrent() == AnimationType::Idle2; }, 15));
  const double delay = Time::now - began;
  for (int frames = 0; frames < 4; ++frames) {  // just before it begins
    me->Inven->Revive();
    Wait(delay - frames / 60.);
    me->Inven->Receive(KeyEvent::Weapon2);
    Wait(2);
    EXPECT_EQ(me->Inven->SlotOf(*me->Inven->CurrentWeapon), Inventory::Sub) << frames;
  }
}

TEST_F(ShootingRange, AWeaponDrawnWhileTheDeviceIsSuspendedCanFire) {
  me->Inven->SetType({.primary_unique_id = 110, .secondary_unique_id = 220});
  me->Inven->ReceiveType(Inventory::TypeValue(sets++));
  for (int frames = 0; frames < 60; ++frames) {
    me->Inven->Revive();
    Wait(1);
    me->Inven->Receive(KeyEvent::Weapon2);
    Wait(frames / 60.);
    World::Frame(20);
    EXPECT_TRUE(Until([] { return !InputBlock::Fire && !InputBlock::Change; }, 2)) << frames;
  }
}

// Everything needed in a fight is created before it.
TEST_F(ShootingRange, ShootingCreatesNoObjects) {
  Equip(110);
  const auto empty = [] {
    Devices::Press(Key::MouseLeft, true);
    Wait(12);
    Devices::Press(Key::MouseLeft, false);
    Wait(1);
  };
  const size_t before = Object::Count();
  empty();
  EXPECT_EQ(Object::Count(), before);
}
