#include "game/match/bodies/name_label.h"

#include "engine/render/scene/camera.h"
#include "game/ground/data/language.h"
#include "game/match/bodies/character.h"

COMPONENT(NameLabel, Component, text)

std::string NameOf(const Character& body) {
  constexpr int target = 5746;
  return body.IsDummy ? GetText(target) : body.Nickname;
}

void NameLabel::Of(Character& body) {
  owner = &body;
  text->text = NameOf(body);
  isMate = false;
}
void NameLabel::SetColour(Colour colour) {
  const Ref<Character>& me = Character::MyPlayer;
  text->colour = colour;
  isMate = me && !Character::IsEnemy(*me, *owner);
  shown = {-1, -1};
}
void NameLabel::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  const int health = owner->Status.Current.HP;
  const bool tells = isMate && me;
  const float away = tells ? glm::distance(Camera::Main()->object().Position(), object().Position()) : 0;
  constexpr float behindHim = 3;  // metres; a dead player reads on a panel whom they are watching
  const bool isNamed = health > 0 && !(tells && me->Status.IsDeath() && away < behindHim);
  const glm::ivec2 now(isNamed ? health : 0, away);
  if (std::exchange(shown, now) == now) return;
  text->text = isNamed ? NameOf(*owner) : "";
  text->part = tells && isNamed ? float(health) / float(std::max(owner->Status.Default.HP, 1)) : -1;
  if (tells && isNamed) text->text += fmt::format("\n{} m", now.y);
}
