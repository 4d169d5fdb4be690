// What a fight does to the player's eyes.
#include "engine/core/screen.h"
#include "game/ground/data/csv_manager.h"
#include "game/ground/data/game_optione.h"
#include "game/match/bodies/player_camera.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/hud/scope.h"

// ---- where he was hit from

void InGameUI::ShowWhereFrom(const Character& shooter) {
  const Object& me = Character::MyPlayer->object();
  // Turns the way to the shooter into the player's own axes, with x to his right and z ahead, so
  // the result doesn't depend on where he looks in the world.
  const glm::vec3 way = glm::inverse(me.Rotation()) * (shooter.object().Position() - me.Position());
  // The side is dropped here and passed on separately. A shooter exactly to the right or left
  // gives half of pi, and so .5 below.
  const float angle = std::abs(std::atan2(way.x, way.z));  // 0: before him
  SetAttakedPos(angle / glm::pi<float>(), way.x < 0);
}
void InGameUI::SetAttakedPos(float angle, bool isLeft) {
  // The negated comparison turns away NaN as well as negative angles.
  if (!(angle >= 0)) return;                                    // no direction at all
  // Rounds to the nearest of eight directions, which count clockwise. An angle of .5 gives 2,
  // which is mark 2 on the right and 8 - 2 = 6 on the left; the remainder below turns 8 into 0 for
  // a hit from straight ahead.
  const size_t aside = size_t(std::min(angle, 1.f) * 4 + .5f);  // 0 before him, 4 behind
  Run(Blink(isLeft ? (8 - aside) % 8 : aside));
}
// Blinks for a second in all. Each hit runs its own routine, so several directions can blink at
// once.
Routine InGameUI::Blink(size_t direction) {
  const Ref<Object> mark = attackedTr->Child(direction);
  for (int i = 0; i < 5; ++i) {
    Show(mark);
    co_await Seconds(.1);
    Hide(mark);
    co_await Seconds(.1);
  }
}

// ---- kills in a row

void InGameUI::SetKillMarkUI(bool isHead) {
  if (Game_Optione::KilleffectValue == 0) return;
  struct Mark {
    const char *picture, *sound;
  };
  // Indexed by the number of kills in the row. The first two entries are empty, as a single kill
  // has no picture here, and the clamp below keeps the last entry for a fifth kill and beyond.
  constexpr Mark inARow[] = {
      {}, {}, {"Kill_Doublekill", "doublekill"}, {"Kill_Multikill", "multikill"}, {"Kill_Tarvic", "tarvic"}};
  // A call for a headshot doesn't raise the count; only the other calls lengthen the row.
  if (!isHead) ++killCount;
  Mark mark = inARow[std::clamp(killCount, 0, 4)];
  // A headshot has its own picture only while there is no row yet. From two kills on, the picture
  // of the row wins.
  if (isHead && killCount <= 1) mark = {"Kill_Head", "headshotkill"};
  if (mark.picture) {
    if (const auto picture = GetShopImage("Ingame", mark.picture, false)) killMarkUI->SetSprite(picture);
    Effect::Create("Sound2D", mark.sound, nullptr, 0, Effect::SoundType::Radio);
    Show(killMarkUI);
  }
  // Starting the timer anew keeps the row alive as long as the next kill comes in time.
  killTimer.Stop();
  killTimer = Run(CountKills());
}
// The picture shrinks to its size in about .125 seconds, stays for 2 more and is hidden, but the
// row can still be continued for another second. It ends a little over 3 seconds after the last
// kill.
Routine InGameUI::CountKills() {
  for (float size = 1.2f; size > 1; size -= float(Time::frame) * 1.6f) {
    killMarkUI->object().SetLocalScale({size, size, 1});
    co_await NextFrame();
  }
  co_await Seconds(2);
  Hide(killMarkUI);
  co_await Seconds(1);
  killCount = 0;
}

// ---- blinded

void InGameUI::FlashBang(float time, float power) {
  // A flash that would end sooner than the current one changes nothing: with 2 seconds left, one
  // of 1.5 is ignored.
  if (time <= remainTime) return;
  whiteOut.Stop();
  // The stopped routine can't remove its sound any more, so that is done here before a new one
  // starts.
  if (flashSound) flashSound->Remove();
  remainTime = time;
  whiteOut = Run(WhiteOut(power));
}
Routine InGameUI::WhiteOut(float power) {
  // Even the weakest flash gives .25, and full power .95, so the screen is never wholly covered.
  const float target = power * .7f + .25f;
  // Starts from the white that is visible now, so that a second flash doesn't darken the screen
  // first.
  float white = flashUI->object().IsActive() ? flashUI->colour.a : 0;
  flashSound = Effect::Create("Flashbang", "");
  const auto show = [this](float part) {
    flashUI->SetColour({1, 1, 1, std::min(part, 1.f)});
    if (flashSound) flashSound->SetVolume(std::min(part, 1.f));
  };
  Show(flashUI);
  // The rise takes at most about a tenth of a second. Time is counted down only after it, so the
  // given time is that of full effect.
  for (; white < target; co_await NextFrame()) show(white = std::min(white + float(Time::frame) * 10, target));
  for (; remainTime > 0; co_await NextFrame()) remainTime -= float(Time::frame);
  remainTime = 0;
  // At half a unit a second, a full flash takes about 1.9 seconds to fade. As remainTime is 0 by
  // now, any new flash with a positive time can interrupt this.
  for (; white > 0; co_await NextFrame()) show(white -= float(Time::frame) * .5f);
  FlashOff();
  if (flashSound) flashSound->Remove();
}
void InGameUI::FlashOff() { Hide(flashUI); }

// ---- looking through a scope

Scope ScopeOf(const std::string& weapon) {
  // Painted weapons are looked up by their full name first, since they have a scope or colour of
  // their own; all others go by their base weapon.
  const std::pair<std::string_view, Scope> painted[] = {{"WHITE CAMO M4A1 MOD0", {6}},
                                                        {"GOLD M4A1 MOD0", {6, {.98828125f, .92578125f, .12941177f}}},
                                                        {"CAMO G36C", {2, {.61328125f, .5390625f, .42745098f}}}};
  for (auto& [name, scope] : painted)
    if (name == weapon) return scope;
  // The order matters, because the place in this list plus 1 is the index of the scope: KRISS
  // gives 3, and a base that isn't listed gives 0.
  constexpr std::array<std::string_view, 5> bases{"M4A1", "G36C", "KRISS", "XM-8", "MP7A1"};
  const auto own = std::find(bases.begin(), bases.end(), InTable(CSVList::Weapon, "NAME", weapon, "BASE"));
  return {own == bases.end() ? 0 : size_t(own - bases.begin()) + 1};
}

void InGameUI::SetAssaultScope(bool isSniper, const std::string& weapon) {
  constexpr float opens = .5f;
  // All are hidden first, so that at most one scope is active. ThroughScope relies on this when it
  // takes the first active one.
  for (const Ref<Object>& scope : ScopeUIs) Hide(scope);
  const std::string style = std::to_string(int(Game_Optione::SniperScopeModeValue));
  if (const auto lines = GetShopImage("Ingame", "Reticle_" + style, false)) reticle->SetSprite(lines);
  // Neither a sniper nor a weapon name means that no scope is wanted, so a call like this closes
  // the current one.
  if (!isSniper && weapon.empty()) return;
  const Scope scope = isSniper ? Scope() : ScopeOf(weapon);
  const Ref<Object>& shown = ScopeUIs[scope.which];
  const Ref<Object> painted = isSniper ? nullptr : shown->Find("ScopeImg"), drawing = shown->Child(1);
  if (const Ref<Image> image = painted ? painted->Get<Image>() : nullptr) image->SetColour(scope.colour);
  // Without a picture for this weapon, the image keeps the one it has.
  if (const Ref<Image> image = drawing ? drawing->Get<Image>() : nullptr)
    if (const auto picture = GetShopImage("Ingame", "Scope_" + weapon, false)) image->SetSprite(picture);
  Show(shown);
  scopeKick.Stop();
  scopeKick = Run(ThrowScopeBack(opens));
}
void InGameUI::KickScope() {
  constexpr float kick = .045f;
  scopeKick.Stop();
  scopeKick = Run(ThrowScopeBack(kick));
}
// Tells where a point of the normal view appears while a scope is open, so that labels can follow
// what is seen through it. Without an active scope or a zoom camera the point is returned as it
// is.
glm::vec2 InGameUI::ThroughScope(glm::vec2 at) const {
  const auto scope = std::find_if(ScopeUIs.begin(), ScopeUIs.end(), [](auto& one) { return one->IsActive(); });
  const Ref<Camera> eye = Camera::Main();
  const Maybe<Camera> within = eye->object().Get<PlayerCamera>()->Zoom;
  if (scope == ScopeUIs.end() || !within) return at;
  const glm::vec2 size = object().Size(), screen = Screen::Size();
  const glm::vec2 even(screen.x / screen.y * size.y / size.x, 1);  // the sight is round on every screen
  const float radius = (*scope)->Child(0)->Child(0)->Size().y / 2 * std::min(even.x, 1.f);
  // The tangents give the ratio of the two views, and the rest is the part of the height that the
  // sight fills. With angles of 60 and 30 degrees and a radius of a quarter of the height, it is
  // about 2.15 * .5 = 1.08.
  const float larger = std::tan(eye->Angle() / 2) / std::tan(within->Angle() / 2) * radius * 2 / size.y;
  at *= even;
  const float beside = glm::length(at);
  // With a radius of 200 and a factor of 3, a point at 50 moves to 150, while one at 100 would
  // leave the sight and is held at its rim. A point at 300 stays where it is, except with the
  // first scope, which pulls it to the rim too.
  if (beside * larger < radius) at *= larger;
  else if (beside < radius || scope == ScopeUIs.begin())
    at *= radius / beside;  // around a rifle's, all is seen as ever
  return at / even;
}
// It comes to the eye, and a shot throws it back at that: larger by a part of its size, for a moment.
Routine InGameUI::ThrowScopeBack(float part) {
  // The exponential decay makes the speed independent of the frame rate. Opening from .5 takes
  // about .4 seconds, a kick of .045 about .25.
  constexpr float least = .001f, rate = 15;  // a second
  const auto grow = [this](float by) {
    for (const Ref<Object>& scope : ScopeUIs) scope->SetLocalScale({1 + by, 1 + by, 1});
  };
  for (; part > least; co_await NextFrame()) {
    grow(part);
    part *= std::exp(-rate * float(Time::frame));
  }
  // The loop ends just short of the normal size, so it is set exactly here.
  grow(0);
}
