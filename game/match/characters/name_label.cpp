/*
 * Fills the text above a character's head and rebuilds it only when what it shows has changed. Of
 * ties the label to a character and must come before SetColour and Frame, which read the owner.
 * SetColour also tells teammates from enemies, and Frame then compares health and distance with
 * the values shown last.
 */
#include "game/match/characters/name_label.h"

#include "engine/render/scene/camera.h"
#include "game/common/data/language.h"
#include "game/match/characters/character.h"

COMPONENT(NameLabel, Component, text)

std::string NameOf(const Character& body) {
  constexpr int targetText = 5746;
  return body.IsDummy ? GetText(targetText) : body.Nickname;
}

void NameLabel::Of(Character& body) {
  owner = &body;
  text->text = NameOf(body);
  isTeamMate = false;
}
void NameLabel::SetColour(Colour colour) {
  const Ref<Character>& me = Character::MyPlayer;
  text->colour = colour;
  isTeamMate = me && !Character::IsEnemy(*me, *owner);
  // Frame never gets negative values, so this forces it to rebuild the text.
  shown = {-1, -1};
}
void NameLabel::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  const int health = owner->Status.Current.HP;
  const bool showsDetails = isTeamMate && me;
  const float metres = showsDetails ? glm::distance(Camera::Main()->object().Position(), object().Position()) : 0;
  constexpr float minDistance = 3;  // metres; a panel already names the teammate whom a dead player is watching
  const bool isNamed = health > 0 && !(showsDetails && me->Status.IsDeath() && metres < minDistance);
  // The distance is cut to whole metres: between 12.9 and 12.1, nothing is rebuilt.
  const glm::ivec2 values(isNamed ? health : 0, metres);
  if (std::exchange(shown, values) == values) return;
  text->text = isNamed ? NameOf(*owner) : "";
  text->part = showsDetails && isNamed ? float(health) / float(std::max(owner->Status.Default.HP, 1)) : -1;
  if (showsDetails && isNamed) text->text += fmt::format("\n{} m", values.y);
}
