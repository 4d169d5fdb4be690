#include <gtest/gtest.h>

#include "allocations.h"
#include "engine/app/console.h"
#include "engine/app/showroom.h"
#include "engine/input/devices.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/common/data/game_optione.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/character.h"
#include "game/match/characters/faces.h"
#include "game/match/characters/player_camera.h"
#include "game/match/effects/effect.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/low_health.h"
#include "game/match/hud/weapon_pictures.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/auto_fire.h"
#include "offline_game.h"

using namespace engine;
using enum eTEAMFLAG;
using Slot = Inventory::Slot;

namespace {
struct CountingGraphics : Graphics {
  static inline int built = 0;
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> v, std::span<const uint32_t> i,
                                             std::shared_ptr<GraphicsMesh> instead) override {
    constexpr size_t moreThanAnEffect = 400;
    built += v.size() > moreThanAnEffect;
    return instead ? instead : Graphics::MakeFlatMesh(v, i, nullptr);
  }
};

// Practice on a map without servers. The tests read what the screen shows.
struct Hud : testing::Test {
  OfflineGame game{"ffa_RepairCenter"};

  void SetUp() override {
    Showroom::Open("ffa_RepairCenter");
    Pass(1);
  }
  static void Pass(float seconds) {
    for (int i = 0; i < int(seconds * 60 + .5f); ++i) {
      Devices::Frame();
      World::Frame(1. / 60);
    }
  }
  static InGameUI& Screen() { return *InGameUI::instance; }
  static Character& Me() { return *Character::MyPlayer; }
  static Character& Dummy(int which) { return *Character::Find(uint16_t(65000 + which)); }

  template <class Things>
  static std::vector<size_t> Shown(const Things& things) {
    std::vector<size_t> shown;
    for (size_t i = 0; i < things.size(); ++i)
      if (things[i]->IsActive()) shown.push_back(i);
    return shown;
  }
};
using Places = std::vector<size_t>;
}  // namespace

TEST_F(Hud, ShowsWhereAHitCameFrom) {
  struct {
    float angle;
    bool isLeft;
    Places marks;
  } const cases[] = {{0, true, {0}},     {.124f, true, {0}}, {.125f, true, {7}},       {.3f, false, {1}},
                     {.5f, true, {6}},   {.5f, false, {2}},  {.7f, true, {5}},         {.874f, false, {3}},
                     {.875f, true, {4}}, {1, false, {4}},    {std::nanf(""), true, {}}};
  for (const auto& [angle, isLeft, marks] : cases) {
    Screen().hurtFromUI->SetAttakedPos(angle, isLeft);
    EXPECT_EQ(Shown(Screen().hurtFromUI->marks), marks) << angle;
    Pass(1.1f);
    EXPECT_EQ(Shown(Screen().hurtFromUI->marks), Places()) << angle;
  }
}

TEST_F(Hud, ShowsWhereTheShooterStands) {
  const Object& me = Me().object();
  const std::pair<glm::vec3, size_t> cases[] = {{{0, 0, 5}, 0}, {{5, 0, 0}, 2}, {{0, 0, -5}, 4}, {{-5, 0, 0}, 6}};
  for (const auto& [offset, mark] : cases) {
    Dummy(0).SetPosition(me.Position() + me.Rotation() * offset);
    Screen().hurtFromUI->ShowWhereFrom(Dummy(0));
    EXPECT_EQ(Shown(Screen().hurtFromUI->marks), Places{mark});
    Pass(1.1f);
  }
}

TEST_F(Hud, WarnsBeforeTheMagazineIsEmpty) {
  Weapon& gun = *Me().Inven->Weapons[Slot::Main];
  const Label& text = *Screen().weaponInfoUI->BulletCount[0];
  gun._Data.Magazine = 30;
  gun.ExtraBullet = 90;
  const Colour white{1, 1, 1, 1}, orange{1, .5019608f, .1254902f, 1}, red{1, 0, 0, 1};
  const std::tuple<int, const char*, Colour> cases[] = {
      {16, "16 / 90", white}, {15, "15 / 90", orange}, {1, "1 / 90", orange}, {0, "0 / 90", red}};
  for (const auto& [loaded, says, colour] : cases) {
    gun.CurrentMagazine = loaded;
    Screen().weaponInfoUI->SetBulletCount(gun, 0);
    EXPECT_EQ(text.text, says);
    EXPECT_EQ(text.colour, colour) << loaded;
  }
}

TEST_F(Hud, NamesTheWeaponsOfTheSet) {
  for (const size_t slot : {Slot::Main, Slot::Sub, Slot::Knife}) {
    const Label& name = *Screen().weaponInfoUI->WeaponName[slot];
    EXPECT_TRUE(name.object().IsShown()) << slot;
    EXPECT_EQ(name.text, Me().Inven->Weapons[slot]->OriginName);
  }
}

TEST_F(Hud, OffersTheOtherGunAndTheNextGrenade) {
  WeaponChangeUI& panel = *Screen().weaponChangeUI;
  const std::pair<int, Places> cases[] = {
      {Slot::Main, {1, 3}}, {Slot::Sub, {0, 3}}, {Slot::Throw1, {0, 4}}, {Slot::Knife, {0, 4}}, {Slot::Throw3, {0, 3}}};
  for (const auto& [taken, offered] : cases) {
    panel.Touch_WeaponeSelectButton(taken);
    EXPECT_EQ(Shown(panel.Buttons), offered) << taken;
  }
  Me().Inven->Weapons[Slot::Throw1]->CurrentMagazine = 0;
  panel.Touch_WeaponeSelectButton(Slot::Main);
  EXPECT_EQ(Shown(panel.Buttons), Places({1, 4})) << "no grenades of the first kind are left";
  EXPECT_TRUE(panel.knife->IsActive());
  panel.SetWeaponeChange({Me().Inven->Weapons[Slot::Main]});
  EXPECT_FALSE(panel.knife->IsActive()) << "the player has none";
}

TEST_F(Hud, OffersTheOnlyGunAfterAKnife) {
  WeaponChangeUI& panel = *Screen().weaponChangeUI;
  const Inventory::Set& mine = Me().Inven->Weapons;
  const auto offered = [&](int taken) {
    panel.Touch_WeaponeSelectButton(taken);
    return Shown(panel.Buttons);
  };
  panel.SetWeaponeChange({mine[Slot::Main], nullptr, mine[Slot::Knife]});
  EXPECT_EQ(offered(Slot::Knife), Places{0});
  EXPECT_EQ(offered(Slot::Main), Places());
  Util::CurrentGameMode = EGameModeType::MODETYPE_SNIPER;
  panel.SetWeaponeChange(mine);
  EXPECT_EQ(offered(Slot::Main), Places());
  EXPECT_EQ(offered(Slot::Knife), Places{0}) << "no other gun is allowed in this mode";
}

TEST_F(Hud, ShowsTheAmmunitionOfAnotherSet) {
  WeaponInfoUI& panel = *Screen().weaponInfoUI;
  const Inventory::Set mine = Me().Inven->Weapons;
  for (const Inventory::Set& set : {mine, {}, mine}) panel.SetWeaponData(set, {});
  EXPECT_EQ(panel.BulletCount[0]->text,
            fmt::format("{} / {}", mine[Slot::Main]->CurrentMagazine, mine[Slot::Main]->ExtraBullet));
  EXPECT_EQ(panel.BulletCount[2]->text, std::to_string(mine[Slot::Throw1]->CurrentMagazine));
}

TEST_F(Hud, AKeyOpensTheWeaponSetsAndFreesTheMouse) {
  const std::pair<const char*, bool> cases[] = {{"b", true}, {"b", false}, {"b", true}, {"back", false}};
  for (const auto& [key, open] : cases) {
    EXPECT_EQ(Console::Run(std::string("key ") + key), "ok");
    Pass(.1f);
    EXPECT_EQ(Screen().weaponInfoUI->weaponSlotPop->IsActive(), open) << key;
    EXPECT_EQ(Me()._PlayerCamera->BlockRotate, open) << key;
    EXPECT_FALSE(Screen().optionUI->exitPopup->IsActive()) << key;
  }
}

TEST(WeaponSets, ShowNamesWithoutUnderscores) {
  const OfflineGame game("ffa_RepairCenter", {.set = {"loadout=110 220 240 262 252 253"}});
  Showroom::Open("ffa_RepairCenter");
  Hud::Pass(1);
  WeaponInfoUI& panel = *InGameUI::instance->weaponInfoUI;
  panel.OnClick_WeaponSlotPop();
  EXPECT_EQ(panel.sloData[0].names[Slot::Throw1]->text, "SHEEP M67 GRENADE");
}

TEST_F(Hud, TheWeaponSetsCloseOnRespawnEvenIfTheirButtonWasHidden) {
  Devices::SetKind(DeviceKind::Phone);
  Util::CurrentGameMode = EGameModeType::MODETYPE_TEAM;
  Me().Death();
  Screen().weaponInfoUI->AppearChangeBtn(true);
  Screen().weaponInfoUI->OnClick_WeaponSlotPop();
  ButtonLayout layout = ButtonLayout::LoadCurrent({});
  layout[size_t(eGameButtonType::Set)].isHide = true;
  layout.Save(ButtonLayout::Own);
  Screen().SetButtonPosition();
  Me().Revive();
  Pass(.1f);
  EXPECT_FALSE(Screen().weaponInfoUI->weaponSlotPop->IsActive());
  EXPECT_FALSE(Me()._PlayerCamera->BlockRotate);
}

TEST_F(Hud, TheGrenadeModeShowsOnlyWhatThePlayerCanUse) {
  Devices::SetKind(DeviceKind::Phone);
  Util::CurrentGameMode = EGameModeType::MODETYPE_EVENT;
  const auto showsGrenades = [] {
    Pass(.05f);
    return Screen().grenadeModeUI->object().IsActive();
  };
  EXPECT_TRUE(showsGrenades());
  Screen().grenadeModeUI->InfoPointerDown();
  Me().isObserver = true;
  EXPECT_FALSE(showsGrenades());
  Me().isObserver = false;
  EXPECT_TRUE(showsGrenades());
  EXPECT_FALSE(Screen().grenadeModeUI->infoPopup->IsActive()) << "the finger may have been lifted meanwhile";
  Me().Status.Current.HP = 0;
  Me().Status.IsWatch = true;
  EXPECT_FALSE(showsGrenades()) << "the health and weapon of the watched player take their place";
  Screen().SetButtonPosition();  // as after arranging the buttons
  EXPECT_FALSE(Screen().weaponInfoUI->weaponSetObj->IsActive()) << "this mode has no weapon sets";
}

TEST_F(Hud, APhonesBackKeyClosesTheMenu) {
  Devices::SetKind(DeviceKind::Phone);
  OptionUI& options = *Screen().optionUI;
  options.SetModuleOnOff(true);
  options.OnClick_OpenPopUp();
  EXPECT_EQ(Console::Run("key back"), "ok");
  Pass(.1f);
  EXPECT_FALSE(options.exitPopup->IsActive());
  EXPECT_FALSE(Me()._PlayerCamera->BlockRotate) << "the player can look around again";
}

TEST_F(Hud, TheBackKeyAnswersAMessageInsteadOfOpeningTheMenu) {
  for (const DeviceKind device : {DeviceKind::Desktop, DeviceKind::Phone}) {
    Devices::SetKind(device);
    bool isAnswered = false;
    OpenTextUI("Notice", "Connection lost", TextUIType::Netwrok, [&](bool) { isAnswered = true; });
    EXPECT_EQ(Console::Run("key back"), "ok");
    Pass(.1f);
    EXPECT_TRUE(isAnswered) << int(device);
    EXPECT_FALSE(Screen().optionUI->exitPopup->IsActive()) << int(device);
  }
}

TEST_F(Hud, EscapeClosesQuickMessagesBeforeItAsksWhetherToLeave) {
  const auto press = [](const char* key) {
    EXPECT_EQ(Console::Run(key), "ok");
    Pass(.1f);
  };
  press("key enter");
  EXPECT_TRUE(Screen().textToSpeechUI->ttsDisplay->IsActive());
  press("key back");
  EXPECT_FALSE(Screen().textToSpeechUI->ttsDisplay->IsActive());
  EXPECT_FALSE(Screen().optionUI->exitPopup->IsActive());
  press("key back");
  EXPECT_TRUE(Screen().optionUI->exitPopup->IsActive());

  Screen().optionUI->OnClick_Options();
  for (int i = 0; i < 2; ++i) press("key enter");
  EXPECT_FALSE(Screen().textToSpeechUI->ttsDisplay->IsActive());
  EXPECT_TRUE(Me()._PlayerCamera->BlockRotate) << "the options are still open";

  Screen().optionUI->SetModuleOnOff(false);
  for (const char* key : {"key enter", "key b", "key b"}) press(key);
  EXPECT_TRUE(Me()._PlayerCamera->BlockRotate) << "the quick messages are still open";
}

TEST_F(Hud, PanelsDoNotCoverEachOther) {
  Screen().weaponInfoUI->OpenSets(true);
  Screen().OnClick_ChattingOnOff();
  EXPECT_FALSE(Screen().weaponInfoUI->weaponSlotPop->IsActive());
  Screen().OnClick_ScoreUI();
  EXPECT_FALSE(Screen().chattingWindowObj->IsActive());
  EXPECT_TRUE(Screen().scoreUI->object().IsActive());
  Screen().OnClick_ChattingOnOff();
  EXPECT_FALSE(Screen().scoreUI->object().IsActive());

  Screen().OnClick_ScoreUI();
  Screen().weaponInfoUI->OpenSets(true);
  Screen().textToSpeechUI->ToggleTTS(true);
  EXPECT_TRUE(Screen().scoreUI->object().IsActive()) << "players also write after a round, while the scores are shown";
  EXPECT_FALSE(Screen().weaponInfoUI->weaponSlotPop->IsActive());

  Screen().weaponInfoUI->OpenSets(true);
  Screen().OnClick_OptionUI();
  EXPECT_FALSE(Screen().weaponInfoUI->weaponSlotPop->IsActive());
  Screen().optionUI->OnClick_OpenPopUp();
  EXPECT_EQ(Console::Run("key b"), "ok");
  Pass(.1f);
  EXPECT_FALSE(Screen().weaponInfoUI->weaponSlotPop->IsActive()) << "would hide the question whether to leave";
}

TEST_F(Hud, AnUnsentMessageSurvivesALookAtTheScores) {
  InputField& message = *Screen().chattingSystem->input;
  Screen().OnClick_ChattingOnOff();
  message.SetText("behind you");
  for (int i = 0; i < 4; ++i) Screen().OnClick_ScoreUI();  // opens and closes them twice
  Screen().OnClick_ChattingOnOff();
  Devices::Type("!");  // goes on writing
  Pass(.05f);
  EXPECT_EQ(message.text, "behind you!");
  Screen().OnClick_ScoreUI();
  Screen().InGameChattingSetting(false);  // the player is back in the fight
  Screen().OnClick_ChattingOnOff();
  EXPECT_EQ(message.text, "");
}

TEST_F(Hud, KillsUseTheFirstFreeLine) {
  KillLogUI& log = *Screen().killLogUI;
  log.AddKillLog(&Me(), Dummy(0), "Petrel");
  EXPECT_EQ(log.killLogItems[0]->uiVictim->text, "Target") << "targets don't show their internal name";
  Pass(3.1f);
  for (int i = 0; i < 4; ++i) Dummy(i).IsDummy = false;
  const auto kill = [&](int dead) { log.AddKillLog(&Me(), Dummy(dead), "Petrel"); };
  kill(0);
  Pass(1);
  kill(1);
  Pass(2.1f);
  EXPECT_FALSE(log.killLogItems[0]->object().IsActive()) << "after three seconds";
  for (int i = 0; i < 4; ++i) kill(2);
  EXPECT_EQ(log.killLogItems[1]->uiVictim->text, Dummy(1).Nickname);
  kill(3);
  EXPECT_EQ(log.killLogItems[0]->uiVictim->text, Dummy(3).Nickname) << "when all are taken";

  EXPECT_FALSE(log.deathLogObj->object().IsActive());
  constexpr int sas = 1, cap = 2001;
  RememberFace(Dummy(2).Nickname, sas, {cap});
  log.AddKillLog(&Dummy(2), Me(), "Petrel");
  EXPECT_TRUE(log.deathLogObj->object().IsActive()) << "the player was killed";
  EXPECT_EQ(log.deathLogObj->uiKiller->text, Dummy(2).Nickname);
  EXPECT_EQ(log.deathLogObj->face->sprite, FaceOf(Dummy(2).Nickname)) << "with the killer's cap";
}

TEST_F(Hud, KillsWithAnyGrenadeShowTheSamePicture) {
  KillLogUI& log = *Screen().killLogUI;
  for (const char* weapon : {"Flashbang", "M18_Smoke", "HONOUR M18 SMOKE_1", "GOLD TIGER M67_1"}) {
    log.AddKillLog(&Me(), Dummy(0), weapon);
    EXPECT_EQ(log.killLogItems[0]->weaponImg->sprite, WeaponOutline("M67_Grenade")) << weapon;
    Pass(3.1f);
  }
}

TEST_F(Hud, RanksEachTeam) {
  Ingame& match = *Ingame::instance;
  const int kills[] = {5, 7, 7, 2};
  for (int i = 0; i < 4; ++i) Dummy(i).PlayData.KillCount = kills[i];
  match.TeamInfo = {{BLUETEAM, {&Dummy(0), &Dummy(1), &Dummy(2)}}, {REDTEAM, {&Dummy(3), &Me()}}};
  Util::CurrentGameMode = EGameModeType::MODETYPE_TEAM;
  match.players.UpdateRanks();
  const auto& rows = Screen().scoreUI->rows->scoreItems;
  const std::pair<size_t, Character*> order[] = {
      {0, &Dummy(1)}, {1, &Dummy(2)}, {2, &Dummy(0)}, {8, &Dummy(3)}, {9, &Me()}};
  for (auto [row, player] : order) {
    EXPECT_EQ(rows[row]->user.get(), player) << row;
    EXPECT_EQ(player->PlayData.Rank, int(row % 8) + 1);
    EXPECT_EQ(rows[row]->mineObj->IsActive(), player == &Me());
  }
  for (int i = 0; i < 20; ++i) match.TeamInfo[REDTEAM].push_back(&Me());
  match.players.UpdateRanks();  // more than there are rows
}

TEST_F(Hud, RememberedFacesAreNotPlayers) {
  constexpr int sas = 1, cap = 2001;
  RememberFace("Nok", sas, {cap});
  EXPECT_TRUE(FaceOf("Nok"));
  Pass(.1f);  // must not cause a fault
}

TEST_F(Hud, WarnsAtLowHealthAndHidesTheCrosshairWhenDead) {
  struct {
    int health;
    bool warns, aims;
  } const cases[] = {{100, false, true}, {30, false, true}, {29, true, true}, {1, true, true}, {0, false, false}};
  const Ref<LowHealth> warning = Screen().object().GetInDescendants<LowHealth>();
  for (const auto& [health, warns, aims] : cases) {
    Me().Status.Current.HP = health;
    Pass(.05f);
    EXPECT_EQ(warning->edges->object().IsActive(), warns) << health;
    EXPECT_EQ(Screen().aimUI->BaseTransform->IsActive(), aims) << health;
  }
}

TEST_F(Hud, OnlyAMatchCountsItsLastSecondsAloud) {
  const Asset<Sound> countdown = Effect::SoundNamed("countdown");
  for (const auto& [mode, isHeard] :
       {std::pair(EGameModeType::MODETYPE_TRAINING, false), {EGameModeType::MODETYPE_SINGLE, true}}) {
    Util::CurrentGameMode = mode;
    Screen().miniScoreUI->StartTimeUI(5);
    Pass(1.1f);
    const auto effect =
        PoolingManager::Effect.First([&](const Effect& one) { return one.sound && one.sound->clip == countdown; });
    EXPECT_EQ(bool(effect), isHeard);
  }
}

TEST_F(Hud, TheCrosshairDoesNotStayOpenAfterDeath) {
  const auto height = [] { return Screen().aimUI->AimTop->object().AnchoredPosition().y; };
  const float atRest = height();
  for (int shot = 0; shot < 10; ++shot) {
    Me()._PlayerCamera->recoil.Fire(600);
    Pass(.05f);
  }
  EXPECT_GT(height(), atRest + 5);
  Me().Status.Current.HP = 0;
  Pass(.05f);
  EXPECT_LE(height(), atRest);
}

TEST_F(Hud, TouchingTheHealthBarDoesNotChangeIt) {
  Devices::SetKind(DeviceKind::Phone);
  EXPECT_EQ(Console::Run("press hpBar"), "ok");
  EXPECT_EQ(Screen().hpUI->hpBar->value, 1);
}

TEST_F(Hud, HitMarksDisappearOnRespawn) {
  const Colour calm = Screen().hpUI->Hp->colour;
  Screen().hurtFromUI->SetAttakedPos(0, false);
  Screen().hpUI->Attack(0, true);
  Me().Status.Current.HP = 0;
  Watching::instance->target = &Dummy(0);
  Pass(.05f);
  Screen().hpUI->Attack(40, true);  // in the frame of the respawn
  Me().Status.Current.HP = 40;
  Watching::instance->target = nullptr;
  Pass(.05f);
  EXPECT_EQ(Shown(Screen().hurtFromUI->marks), Places());
  EXPECT_EQ(Screen().hpUI->Hp->colour, calm);
  EXPECT_EQ(Screen().hpUI->hpBar->value, .4f);
}

TEST_F(Hud, CostsNothingWhileNothingChanges) {
  Graphics::Use(std::make_unique<CountingGraphics>());
  size_t allocated = 0;
  const auto draw = [&](int frames) {
    while (frames--) {
      const size_t before = Allocations();
      Pass(1 / 60.f);
      Ui::Draw();
      allocated += Allocations() - before;
      Drawing::Frame();
    }
  };
  const std::string& clock = Screen().miniScoreUI->SingleUI->uiTime->text;
  const auto drawASecond = [&] {
    for (const std::string time = clock; clock == time;) draw(1);
  };
  Screen().miniScoreUI->StartTimeUI(600);
  draw(120);
  drawASecond();
  allocated = 0;
  CountingGraphics::built = 0;
  draw(50);
  EXPECT_EQ(allocated, 0u);
  EXPECT_EQ(CountingGraphics::built, 0);
  drawASecond();
  EXPECT_EQ(CountingGraphics::built, 1) << "for the clock";
  Graphics::Use(nullptr);
}

TEST_F(Hud, ShowsAutoFireBracketsOnlyInRoomsThatAllowIt) {
  Game_Optione::AutoFireValue = 1;
  for (const bool isAllowed : {false, true}) {
    Me()._AutoFire->isAllowed = isAllowed;
    Dummy(isAllowed).SetPosition(Me().object().Position() + Me().object().Forward() * 3.f);
    Pass(.05f);
    EXPECT_EQ(Shown(Screen().aimUI->AimSniper), Places({0}));
    EXPECT_EQ(Screen().aimUI->AutoAimObj->IsActive(), isAllowed);
    Dummy(isAllowed).SetPosition({0, -100, 0});
    Pass(.05f);
  }
  Game_Optione::AutoFireValue = 0;
}

TEST_F(Hud, MarksAnEnemyWithAndWithoutAScope) {
  Dummy(0).SetPosition(Me().object().Position() + Me().object().Forward() * 3.f);
  Pass(1);
  for (bool isZoomed : {false, true, false}) {
    Screen().aimUI->SniperZoom(isZoomed);
    Pass(.05f);
    EXPECT_EQ(Shown(Screen().aimUI->AimSniper), Places({0})) << isZoomed;
  }
  Me().Status.Current.HP = 0;
  Pass(.05f);
  EXPECT_FALSE(Screen().aimUI->AimSniper[0]->IsShown()) << "on the killer";
}
