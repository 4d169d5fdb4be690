#include "game/match/hud/scopes.h"

#include "engine/core/screen.h"
#include "engine/render/gl/window.h"
#include "engine/ui/ui.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/game_optione.h"
#include "game/common/ui/ui_base.h"
#include "game/match/characters/player_camera.h"

COMPONENT(Scopes, Component, ScopeUIs, reticle)

// The scope of a weapon and its colour.
struct Scope {
  size_t which = 0;  // index in ScopeUIs; weapons without their own have the sniper scope
  Colour colour{1, 1, 1, 1};
};
static Scope ScopeOf(const std::string& weapon) {
  const std::pair<std::string_view, Scope> painted[] = {{"WHITE CAMO M4A1 MOD0", {6}},
                                                        {"GOLD M4A1 MOD0", {6, {.98828125f, .92578125f, .12941177f}}},
                                                        {"CAMO G36C", {2, {.61328125f, .5390625f, .42745098f}}}};
  for (auto& [name, scope] : painted)
    if (name == weapon) return scope;
  constexpr std::array<std::string_view, 5> bases{"M4A1", "G36C", "KRISS", "XM-8", "MP7A1"};
  const auto own = std::find(bases.begin(), bases.end(), TableText(CSVList::Weapon, "NAME", weapon, "BASE"));
  return {own == bases.end() ? 0 : size_t(own - bases.begin()) + 1};
}

void Scopes::SetAssaultScope(bool isSniper, const std::string& weapon) {
  constexpr float enlargement = .5f;
  for (const Ref<Object>& scope : ScopeUIs) Hide(scope);
  const std::string style = std::to_string(int(Game_Optione::SniperScopeModeValue));
  if (const auto lines = UIBase::GetShopImage("Ingame", "Reticle_" + style, false)) reticle->SetSprite(lines);
  if (!isSniper && weapon.empty()) return;
  const Scope scope = isSniper ? Scope() : ScopeOf(weapon);
  const Ref<Object>& shown = ScopeUIs[scope.which];
  const Ref<Object> painted = isSniper ? nullptr : shown->Find("ScopeImg"), drawing = shown->Child(1);
  if (const Ref<Image> image = painted ? painted->Get<Image>() : nullptr) image->SetColour(scope.colour);
  if (const Ref<Image> image = drawing ? drawing->Get<Image>() : nullptr)
    if (const auto picture = UIBase::GetShopImage("Ingame", "Scope_" + weapon, false)) image->SetSprite(picture);
  Show(shown);
  enlarging.Stop();
  enlarging = Run(Enlarge(enlargement));
}

void Scopes::Prepare(const std::string& weapon) { Run(LoadPictures(ScopeUIs[ScopeOf(weapon).which])); }
// One at a time, since each is as large as the screen.
Routine Scopes::LoadPictures(Ref<Object> scope) {
  if (!Window::IsOpen()) co_return;
  for (Steps steps = Ui::WarmUpSteps(*scope); !steps.empty(); steps.pop_front()) {
    co_await Seconds(.05);  // other threads decode them in the meantime
    steps.front()();
  }
}

void Scopes::Kick() {
  constexpr float kick = .045f;
  enlarging.Stop();
  enlarging = Run(Enlarge(kick));
}
// Enlarges the scope by this share for a moment: when it is raised to the eye, and with each shot.
Routine Scopes::Enlarge(float share) {
  constexpr float minShare = .001f, rate = 15;  // per second
  const auto scaleBy = [this](float by) {
    for (const Ref<Object>& scope : ScopeUIs) {
      scope->SetLocalScale({1 + by, 1 + by, 1});
      scope->Each<Image>([by](Image& i) { i.detail = 1 / (1 + by); });  // otherwise each size would be rendered anew
    }
  };
  for (; share > minShare; co_await NextFrame()) {
    scaleBy(share);
    share *= std::exp(-rate * float(Time::frame));
  }
  scaleBy(0);
}

glm::vec2 Scopes::Through(glm::vec2 at) const {
  const auto scope = std::find_if(ScopeUIs.begin(), ScopeUIs.end(), [](auto& one) { return one->IsActive(); });
  const Ref<Camera> camera = Camera::Main();
  const OptionalRef<Camera> scopeCamera = camera->object().Get<PlayerCamera>()->Zoom;
  if (scope == ScopeUIs.end() || !scopeCamera) return at;
  const glm::vec2 size = object().Size(), screen = Screen::Size();
  const glm::vec2 aspect(screen.x / screen.y * size.y / size.x, 1);  // the scope is round on every screen
  const float radius = (*scope)->Child(0)->Child(0)->Size().y / 2 * std::min(aspect.x, 1.f);
  const float magnification = std::tan(camera->Angle() / 2) / std::tan(scopeCamera->Angle() / 2) * radius * 2 / size.y;
  at *= aspect;
  const float distance = glm::length(at);
  if (distance * magnification < radius) at *= magnification;
  else if (distance < radius || scope == ScopeUIs.begin())
    at *= radius / distance;  // around a small scope, the view is normal
  return at / aspect;
}
