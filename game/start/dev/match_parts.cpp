#include "game/start/dev/match_parts.h"

#include "engine/app/console.h"
#include "engine/audio/audio.h"
#include "engine/render/models/still_map.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/pooling/pooling_manager.h"

COMPONENT(Test_FPS_UI, Component, HideMap, HideCharacters, HideEffects)
COMPONENT(inGameTestUI, UIBase, RemoveUI, OpenRemoveIUI, Remove_Map, Remove_Characte, Remove_Effect, Remove_UI, Close)
COMPONENT(BloomTuning, Component, Gamma_value, Intensity_value, Radius_value, OnClick_GammaUp, OnClick_GammaDown,
          OnClick_Intensity_Up, OnClick_Intensity_Down, OnClick_Radius_Up, OnClick_Raidus_Down)
COMPONENT(ChattingUI, UIBase, input, lines, line, Write)

void MatchParts::Switch(Part part) {
  isHidden[part] = !isHidden[part];
  if (isHidden[part]) return Disable(part, disabled[part]);
  for (const Ref<Component>& one : std::exchange(disabled[part], {}))
    if (one) one->Enable(true);
}
void MatchParts::Frame() {
  for (Part part : {Characters, Effects})  // the map doesn't get new parts
    if (isHidden[part]) Disable(part, disabled[part]);
}
void MatchParts::Disable(Part part, std::vector<Ref<Component>>& disabled) {
  const auto switchOff = [&](Component& one) {
    if (!one.IsEnabled()) return;
    one.Enable(false);
    disabled.emplace_back(&one);
  };
  if (part == Map) {
    for (StillMap* still : StillMap::All()) still->Show();  // otherwise its first drawing would show it again
    if (const Ref<Object> map = World::Scene()->Find("MapObject")) map->Each<Renderer>(switchOff);
  } else if (part == Characters) {
    for (const auto& body : PoolingManager::Character.GetList()) body->object().Each<Renderer>(switchOff);
  } else {
    for (const auto& effect : PoolingManager::Effect.GetList()) {
      effect->object().Each<Renderer>(switchOff);
      effect->object().Each<AudioSource>(switchOff);
    }
  }
}

void inGameTestUI::Remove_UI() {
  const Ref<InGameUI> hud = UIManager::GetUI<InGameUI>(true);
  Show(hud, !hud->object().IsActive());
}

void BloomTuning::Change(float Bloom::*value, float by, Label& shown) {
  if (Bloom::All().empty()) return;
  float& changed = Bloom::All()[0]->*value;
  changed = std::max(0.f, changed + by);
  shown.SetText(fmt::format("{:.2f}", changed));
}

void ChattingUI::Write() {
  if (input->text.empty()) return;
  line.Make(lines)->SetText(fmt::format("{} : {}", "TestID", input->text));
  input->SetText("");
}

static std::string OpenScreen(std::string_view name) {
  ScreenName screen;
  if (!FieldTypeOf<ScreenName>()->Set(&screen, name)) throw std::runtime_error("there is no such screen");
  if (!UIManager::OpenUI(screen)) throw std::runtime_error("it can't be opened, or is already open");
  return "";
}
static const ConsoleCommand open{"open", "inGameTestUI: opens a screen by its name, anywhere", OpenScreen};

static std::string Fly() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || !Util::IsTraining()) throw std::runtime_error("only in practice");  // otherwise it would reveal opponents
  me->_PlayerCamera->SetFree(!me->_PlayerCamera->IsFree());
  return "";
}
static const ConsoleCommand fly{"fly", "in practice: flies with W, A, S, D, Q and E through the map, or ends that",
                                Fly};
