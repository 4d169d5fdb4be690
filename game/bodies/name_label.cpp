#include "game/bodies/name_label.h"

#include "game/bodies/character.h"

COMPONENT(NameLabel, Component, text)

void NameLabel::Of(Character& body) {
  whose = &body;
  text->text = body.Nickname;
  isMate = false;
}
void NameLabel::SetColour(Colour colour) {
  const Ref<Character>& me = Character::MyPlayer;
  text->colour = colour;
  isMate = me && !Character::IsEnemy(*me, *whose);
  shown = {-1, -1};
}
void NameLabel::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  const int health = whose->Status.Current.HP;
  const bool tells = isMate && me;
  const float away = tells ? glm::distance(me->object().Position(), object().Position()) / 2 : 0;
  const glm::ivec2 now(health, std::lround(away * 100));
  if (std::exchange(shown, now) == now) return;
  text->text = health <= 0 ? "" : whose->Nickname;
  if (tells && health > 0) text->text += fmt::format("[{}m]\n[{}]", now.y / 100., health);
}
