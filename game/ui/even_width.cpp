#include "game/ui/even_width.h"

COMPONENT(EvenWidth, Component)

void EvenWidth::Frame() {
  const glm::vec2 scale(object().WorldScale()), size = object().Size();
  const float even = scale.x > scale.y && scale.x > 0 ? width * scale.y / scale.x : width;
  if (std::abs(size.x - even) > .5f) object().SetSize({even, size.y});
}
