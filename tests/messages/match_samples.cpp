#include "messages/match.h"

#include "tests/messages/sample.h"

// 1.0 is 0000803F, 2.0 00000040, 3.0 00004040, 4.0 00008040, 0.5 0000003F; the sign is the highest bit.

// Relayed messages have the layout of the request.
template <class Request>
void ExpectRelayed(const Request& request, std::string_view written) {
  ExpectSample(request, written);
  ExpectSample(Relayed<Request>{request}, written);
}

TEST(Samples, MatchConnection) {
  ExpectSample(
      EnterReq{.user = 258, .room = 20007, .account = 70000, .team = eTEAMFLAG::BLUETEAM, .clan = "Foxes", .pos = 3},
      "0201 274E0000 00000000 7011010000000000 01 'Foxes'00 03");
  ExpectSample(EnterAck{.user = 258}, "0201");
  ExpectSample(PlayLatencyAck{.remainingTime = 0.5f}, "0000003F");
  ExpectSample(AliveCheckReq{.dead = true}, "01");
  ExpectRelayed(ExitDuringPlayReq{.user = 258}, "0201");
  ExpectSample(NetDisconAck{.user = 258, .out = 1}, "0201 01");
  ExpectSample(TimerAck{.time = 2}, "00000040");
}

TEST(Samples, MatchCharacters) {
  ExpectRelayed(
      MoveReq{.user = 258, .position = {1, 2, -3}, .yaw = 4, .directionX = -1, .directionZ = 0.5f, .aimAngle = -2},
      "0201 0000803F 00000040 000040C0 00008040 000080BF 0000003F 000000C0");
  ExpectRelayed(InputReq{.user = 258, .key = KeyEvent::TypeChange, .down = true, .exceptMine = false},
                "0201 1A000000 01 00");
  ExpectRelayed(InputReq{.user = 258, .key = KeyEvent::Reload, .down = false, .exceptMine = true},
                "0201 07000000 00 01");
  ExpectRelayed(AnimationReq{.user = 258, .animation = AnimationType::Fire2, .pose = ThirdType::Grenade},
                "0201 06000000 04000000");
  ExpectRelayed(AnimationReq{.user = 258, .animation = AnimationType::Move, .pose = ThirdType::DualPistol},
                "0201 09000000 12000000");
  ExpectRelayed(SitWalkReq{.user = 258, .sit = true, .walk = false}, "0201 01 00");
  ExpectSample(WeaponTypeReq{.user = 258, .set = 3}, "0201 03000000");
}

TEST(Samples, MatchDamage) {
  ExpectRelayed(
      FireReq{.user = 258,
              .weapon = "M870",
              .hits = {{.victim = 259,
                        .damage = 40,
                        .head = true,
                        .direction = {0, 0, 1},
                        .point = {1, 2, 3},
                        .normal = {0, -1, 0},
                        .hitBox = "Bip01 Head",
                        .layer = 11},
                       {.direction = {1, 0, 0}, .point = {4, 0, 0}, .normal = {0, 1, 0}, .layer = 8}}},
      "0201 'M870'00 02000000"
      " 0301 28000000 01  00000000 00000000 0000803F  0000803F 00000040 00004040  00000000 000080BF 00000000 'Bip01 Head'00 0B000000"
      " 0000 FFFFFFFF 00  0000803F 00000000 00000000  00008040 00000000 00000000  00000000 0000803F 00000000 00 08000000");
  ExpectRelayed(ThrowGrenadeReq{.user = 258,
                                .type = GrenadeType::Smoke,
                                .from = {1, 2, 3},
                                .velocity = {-1, 0.5f, 4},
                                .name = "M18_Smoke",
                                .damage = 300},
                "0201 03 0000803F 00000040 00004040 000080BF 0000003F 00008040 'M18_Smoke'00 2C010000");
  const auto burst =
      "0201 01000000 02000000 0301 0401 50000000 FFFFFFFF 'M67_Grenade'00 'Explosion'00 0000803F 00000040 00004040";
  ExpectSample(BombReq{258, 1, {259, 260}, {80, -1}, "M67_Grenade", "Explosion", {1, 2, 3}}, burst);
  ExpectSample(BombAck{258, 1, {259, 260}, {80, -1}, "M67_Grenade", "Explosion", {1, 2, 3}}, burst);
  ExpectSample(DamageReq{258, 259, 3, "M9"}, "0201 0301 03000000 'M9'00");
  ExpectSample(DamageAck{258, 259, 3, "M9"}, "0201 0301 03000000 'M9'00");
  ExpectSample(KillInfoReq{.killer = 258, .dead = 259, .weapon = "M9", .headshot = true}, "0201 0301 'M9'00 01");
  ExpectSample(KillInfoAck{.killer = 258, .dead = 259, .weapon = "M9", .headshot = true, .kills = 12},
               "0201 0301 'M9'00 01 0C000000");
}

TEST(Samples, MatchMissions) {
  ExpectRelayed(MissionObjInstallReq{.user = 258, .area = 2}, "0201 02000000");
  ExpectRelayed(MissionObjDismantlingReq{.user = 258}, "0201");
  ExpectRelayed(MissionObjExplosionReq{}, "");
}

TEST(Samples, AllAround) {
  ExpectRelayed(AllAroundReq{AllAround::UserDataForNewUser{
                    .newUser = 258,
                    .remainingTime = 2,
                    .users = {{.user = 259, .hp = 100, .position = {1, 2, 3}, .kills = 5, .deaths = 6, .slot = 1},
                              {.user = 260, .slot = -1}}}},
                "01 0201 00000040 02000000"
                " 0301 64000000 0000803F 00000040 00004040 05000000 06000000 01000000"
                " 0401 00000000 00000000 00000000 00000000 00000000 00000000 FFFFFFFF");
  ExpectRelayed(AllAroundReq{AllAround::TeamWinDataForNewUser{.newUser = 258, .blue = 3, .red = 4}},
                "02 0201 03000000 04000000");
  ExpectRelayed(AllAroundReq{AllAround::EscapeDataResult{.result = true}}, "0A 01");
  ExpectRelayed(AllAroundReq{AllAround::PlunderDataResult{.result = true}}, "0B 01");
  ExpectRelayed(AllAroundReq{AllAround::PlunderDataRun{.run = true, .user = 258, .position = {1, 2, 3}}},
                "0C 01 0201 0000803F 00000040 00004040");
  ExpectRelayed(AllAroundReq{AllAround::RandomSpawn{
                    .users = {{.user = 258, .set = 2, .spawn = 15}, {.user = 259, .set = 0, .spawn = 1}}}},
                "0D 02 0201 02000000 0F 0301 00000000 01");
  ExpectRelayed(AllAroundReq{AllAround::Death{.user = 258, .headshot = true, .shooter = 259}}, "0F 0201 01 0301");
  ExpectRelayed(AllAroundReq{AllAround::PickUp{.user = 258, .dead = 259, .weapon = "M9"}}, "10 0201 0301 'M9'00");
  ExpectRelayed(AllAroundReq{AllAround::Ladder{.user = 258, .on = true}}, "11 0201 01");
}
