#include "duel.h"

#include "engine/physics/collider.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rounds.h"
#include "servers/match/match.h"

// Datagrams are lost, duplicated and reordered, and both servers report each kill.
TEST_F(Duel, HasTheRightScoreOnABadConnection) {
  Begin("press modes[2]\n");
  game.servers.Break("match:lossy");
  for (int i = 0; i < 12; ++i) {
    while (Ann()->Status.IsAlive()) Kill();
    while (Me().Status.IsAlive()) Hit(Me().Id, 100);
    game.Do("wait 400");
  }
  int kills = 0, deaths = 0;
  for (const Packet& packet : game.servers.TakeReceived("ann"))
    if (packet.id == XQ_USER_DEAD_NOTICE) ++(Unpack<UserDeadNotice>(packet.payload).dead == ann ? kills : deaths);
  EXPECT_EQ(kills, 12);
  EXPECT_EQ(Me().PlayData.KillCount, kills);
  EXPECT_EQ(Me().PlayData.DeadCount, deaths);
  EXPECT_EQ(Ann()->PlayData.KillCount, deaths);
  EXPECT_EQ(Ann()->PlayData.DeadCount, kills);
  EXPECT_EQ(Ingame::instance->TeamPlayInfo[Me().GetTeamFlag()], 5 * kills);
}

TEST_F(Duel, AKeyPressCountsEvenIfItsMessageIsLost) {
  Begin();
  const auto pressUnheard = [this](const std::string& key) {
    game.servers.Break("match:silent");
    game.Do("key " + key + "\nwait 10");
    game.EndFault("match");
    game.Do("wait 200");
  };
  pressUnheard("Digit2");
  Weapon& held = *Me().Inven->CurrentWeapon;
  EXPECT_EQ(Me().Inven->SlotOf(held), Inventory::Sub);
  held.CurrentMagazine = 1;
  pressUnheard("R");
  EXPECT_GT(held.CurrentMagazine, 1);
}

TEST_F(Duel, AGrenadeExplodesOnceEvenIfAMessageIsLost) {
  Begin();
  Me().Status.Current.Invincibility = true;
  for (const int silentFrom : {0, 170}) {  // during the throw or the explosion
    game.servers.TakeReceivedInMatch("ann");
    for (int frame = 0; frame < 300; frame += 10) {
      if (frame == silentFrom) game.servers.Break("match:silent");
      if (frame == silentFrom + 20) game.EndFault("match");
      if (frame == 0)
        InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {8, 12, 8}, "Frag Grenade", 100,
                                 GrenadeType::Bomb);
      game.Do("wait 10");
    }
    std::map<uint16_t, int> seen;
    for (const Packet& packet : game.servers.TakeReceivedInMatch("ann")) ++seen[packet.id];
    EXPECT_EQ(seen[uint16_t(ThrowGrenadeAck::id)], 1) << silentFrom;
    EXPECT_EQ(seen[uint16_t(BombAck::id)], 1) << silentFrom;
  }
}

TEST_F(Duel, AnExplosionWoundsOnceEvenIfAMessageIsLost) {
  Begin();
  Me().Status.Current.Invincibility = true;
  game.servers.SendInMatch("ann", MoveReq{ann, Me().object().Position() + Me().object().Forward() * 6.2f});
  int health = 100;
  for (const char* early : {"silent", "slow"}) {  // loses the explosion, or only its reply
    InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {}, "Frag Grenade", 100,
                             GrenadeType::Bomb);
    game.Do("wait 170");
    game.servers.Break(std::string("match:") + early);
    game.Do("wait 20");
    game.servers.Break("match:silent");
    game.Do("wait 12");
    game.EndFault("match");
    game.Do("wait 100");
    const int wound = health - Ann()->Status.Current.HP;
    EXPECT_TRUE(wound > 30 && wound < 40) << early << ": " << wound;
    health -= wound;
  }
}

// The servers have received the explosion, but their reply is lost.
TEST_F(Duel, TheThrowerSeesADeadlyExplosionWhoseReplyIsLost) {
  Begin();
  Hit(ann, 99);
  game.servers.SendInMatch("ann", MoveReq{ann, Me().object().Position() + Me().object().Forward() * 2.f});
  Me().Status.Current.Invincibility = true;
  InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {}, "Frag Grenade", 100,
                           GrenadeType::Bomb);
  game.Do("wait 170");
  game.servers.Break("match:slow");
  game.Do("wait 20");
  game.servers.Break("match:silent");
  game.Do("wait 12");
  game.EndFault("match");
  EXPECT_TRUE(Ann()->Status.IsDeath());
  const auto isSeen = [] {
    return bool(PoolingManager::Effect.First([](const Effect& one) { return one.object().name == "Bomb3"; }));
  };
  EXPECT_TRUE(game.Until(isSeen, 1));
}

TEST_F(Duel, AllAgreeOnAWeaponWhoseReplyIsLost) {
  Begin();
  game.servers.Break("match:slow");
  game.Do("key Digit2\nwait 10");
  game.servers.Break("match:silent");
  game.Do("wait 90");  // until the player's client no longer repeats the request
  game.EndFault("match");
  game.Do("wait 200");
  int slotOnServers = -1;
  game.servers.WatchMatch(1, [&](const servers::Match& match) {
    for (const servers::Fighter& one : match.State().fighters)
      if (one.user == Me().Id) slotOnServers = one.weaponSlot;
  });
  EXPECT_EQ(slotOnServers, Me().Inven->SlotOf(*Me().Inven->CurrentWeapon));
}

TEST_F(Duel, TwoQuickTapsSelectTheSecondGrenadeEvenIfTheServerIsSlow) {
  Begin();
  game.servers.Break("match:slow");
  game.Do("key Digit4\nwait 10\nkey Digit4\nwait 200");
  EXPECT_EQ(Me().Inven->SlotOf(*Me().Inven->CurrentWeapon), Inventory::Throw2);
}

TEST_F(Duel, OthersSeeWhereThePlayerHasStoppedEvenIfItsMessagesAreLost) {
  Begin();
  game.Do("key w down\nwait 30");
  game.servers.Break("match:silent");
  game.Do("wait 20\nkey w up\nwait 40");
  game.EndFault("match");
  game.Do("wait 180");
  EXPECT_LT(glm::distance(MyPositionForAnn(), Me().object().Position()), .1f);
}

TEST_F(Duel, OthersSeeThePlayerClimbEvenIfAMessageIsLost) {
  Begin();
  Object* ladder = World::Make("ladder");
  ladder->SetActive(false);
  ladder->SetPosition(Me().object().Position());
  ladder->SetLayer(int(Layer::Ladder));
  ladder->Add<BoxCollider>()->trigger = true;
  ladder->SetActive(true);
  game.servers.Break("match:silent");
  game.Do("wait 15");
  game.EndFault("match");
  game.Do("wait 60");
  bool isClimbing = false;
  for (const Packet& packet : game.servers.TakeReceivedInMatch("ann"))
    if (packet.id == uint16_t(AllAroundAck::id)) {
      const auto message = Unpack<AllAroundAck>(packet.payload);
      if (const auto* report = std::get_if<AllAround::Ladder>(&message.fact)) isClimbing = report->on;
    }
  EXPECT_TRUE(isClimbing);
}

// The first replies are lost. Others already see the knife, and the server repeats that just before the last reply.
TEST_F(Duel, AWeaponThatArrivesLateStaysInTheHands) {
  Begin();
  game.servers.Break("match:silent");
  game.Do("key Digit3\nwait 62");
  game.EndFault("match");
  for (const bool isRepeated : {true, false})
    Network_Ingame::ReceiveInGameServer(Pack(InputAck{{Me().Id, KeyEvent::Weapon3, true, isRepeated}}));
  game.Do("wait 120");
  EXPECT_EQ(Me().Inven->SlotOf(*Me().Inven->CurrentWeapon), Inventory::Knife);
}

// However fast ann switches weapons, and whatever messages are lost.
TEST_F(Duel, OthersAreShownWithTheirCurrentWeapon) {
  Begin();
  const auto press = [this](KeyEvent key) {
    game.servers.SendInMatch("ann", InputReq{ann, key});
    game.Do("wait 5");
  };
  const auto seen = [this] {
    game.Do("wait 150");
    return Ann()->Inven->SlotOf(*Ann()->Inven->CurrentWeapon);
  };
  press(KeyEvent::Weapon3);
  press(KeyEvent::Weapon1);
  EXPECT_EQ(seen(), Inventory::Main);
  press(KeyEvent::Weapon3);
  game.servers.SendInMatch("ann", AnimationReq{ann, AnimationType::Fire, ThirdType::Knife});
  EXPECT_EQ(seen(), Inventory::Knife);
  press(KeyEvent::Weapon1);
  press(KeyEvent::Weapon3);
  game.servers.SendInMatch("ann", AnimationReq{ann, AnimationType::Fire, ThirdType::Knife});
  EXPECT_EQ(seen(), Inventory::Knife);
  EXPECT_FALSE(Ann()->Inven->CurrentWeapon->IsBeingPutAway()) << "it would no longer move";
  game.servers.Break("match:silent");
  press(KeyEvent::Weapon1);
  game.EndFault("match");
  EXPECT_EQ(seen(), Inventory::Main);
}

TEST_F(Duel, APickedUpGunIsShownEvenIfItsMessageIsLost) {
  Begin();
  const std::string gun = "Longshore";
  const AllAroundReq pickUp{AllAround::PickUp{ann, Me().Id, gun}};
  game.servers.Break("match:silent");
  game.servers.SendInMatch("ann", pickUp);
  game.EndFault("match");
  game.servers.SendInMatch("ann", FireReq{ann, gun, {{}}});
  game.Do("wait 100");
  EXPECT_EQ(Ann()->Inven->CurrentWeapon->OriginName, gun);
  game.servers.SendInMatch("ann", pickUp);  // the player has already respawned
  game.Do("wait 5");
  EXPECT_TRUE(Me().Inven->CurrentWeapon) << "living players keep their weapon";
}

TEST_F(Duel, AChosenWeaponSetCountsEvenIfItsMessageIsLost) {
  Begin();
  for (const auto& [set, silentFrames] : {std::pair(Inventory::TypeValue::B, 10), {Inventory::TypeValue::A, 200}})
    for (int life = 1; life <= 3; ++life) {
      while (Me().Status.IsAlive()) Hit(Me().Id, 100);
      if (life == 1) {
        game.servers.Break("match:silent");
        Me().Inven->ChangeType(set);
        game.Do("wait " + std::to_string(silentFrames));
        game.EndFault("match");
      }
      ASSERT_TRUE(game.Until([] { return Me().Status.IsAlive(); }));
      EXPECT_EQ(Me().Inven->CurrentType(), int(set)) << life;
      game.Do("wait 60");
    }
}
