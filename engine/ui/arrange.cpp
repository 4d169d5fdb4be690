/*
 * Sizes and places objects by their content. Needed computes the size that the children or the
 * content take up, and Arrange applies it where asked; Line and Grid then also place their
 * children through PutAt, leaving out inactive ones and those without a rect. FitToContent moves
 * nothing and takes its size from another component of the same object. The padding is left, top,
 * right, bottom.
 */
#include "arrange.h"

namespace engine {
COMPONENT(Arranger, Component)
COMPONENT(Line, Arranger, spacing, padding, align, stretch, fit)
COMPONENT(Column, Line)
COMPONENT(Row, Line)
COMPONENT(Grid, Arranger, cell, spacing, padding, columns, fit)
COMPONENT(FitToContent, Arranger, wide, high, least)

namespace {
int ShownChildren(const Object& o) {
  int n = 0;
  for (const Object* c : o.Children()) n += c->IsActive() && c->GetRect();
  return n;
}
// Sets the position of the child's top left corner, relative to that of the parent, y down.
void PutAt(Object& parent, Object& child, glm::vec2 corner) {
  const glm::vec2 size = child.Size(), pivot = child.GetRect()->pivot, parentPivot = parent.GetRect()->pivot,
                  whole = parent.Size();
  // Local positions run up from the parent's pivot, so y is turned over. With both pivots at .5, a
  // child 20 high at the top of a parent 100 high gets -10 + 50 = 40.
  const glm::vec2 at(corner.x + pivot.x * size.x - parentPivot.x * whole.x,
                     -corner.y - (1 - pivot.y) * size.y + (1 - parentPivot.y) * whole.y);
  child.SetLocalPosition({at, child.Depth()});
}
}  // namespace

glm::vec2 Line::Needed() const {
  const int along = Axis();
  glm::vec2 all(0);
  for (const Object* c : object().Children())
    if (c->IsActive() && c->GetRect()) {
      const glm::vec2 size = c->Size();
      all[along] += size[along] + (all[along] > 0 ? spacing : 0);
      // Stretched children get this size from the parent, so they have no say in it.
      if (!stretch) all[1 - along] = std::max(all[1 - along], size[1 - along]);
    }
  return all + glm::vec2(padding.x + padding.z, padding.y + padding.w);
}
void Line::Arrange() {
  if (!object().GetRect()) return;
  const int along = Axis(), across = 1 - along;
  const glm::vec2 needed = Needed();
  if (fit) {
    glm::vec2 size = object().Size();
    size[along] = needed[along];
    object().SetSize(size);
  }
  // Read after fitting, so that the new size counts.
  const glm::vec2 room = object().Size();
  // `align` counts through three columns and three rows: 5 gives (1, .5), which is right and in
  // the middle.
  const glm::vec2 share = glm::vec2(int(align) % 3, int(align) / 3) / 2.f;  // share of the free space at the start
  glm::vec2 pen(padding.x, padding.y);
  pen[along] += (room[along] - needed[along]) * share[along];
  const float free = room[across] - (across ? padding.y + padding.w : padding.x + padding.z);
  for (Object* c : object().Children()) {
    if (!c->IsActive() || !c->GetRect()) continue;
    glm::vec2 size = c->Size();
    if (stretch && size[across] != free) {
      size[across] = free;
      c->SetSize(size);
    }
    glm::vec2 at = pen;
    at[across] += (free - size[across]) * share[across];
    PutAt(object(), *c, at);
    pen[along] += size[along] + spacing;
  }
}

int Grid::Columns() const {
  if (columns > 0) return columns;
  // One more spacing, because n columns have only n - 1 gaps: 320 of room with cells of 100 and
  // gaps of 10 gives 330 / 110 = 3.
  const float room = object().Size().x - padding.x - padding.z + spacing.x;
  return std::max(1, int(room / std::max(1.f, cell.x + spacing.x) + .001f));
}
glm::vec2 Grid::Needed() const {
  // Rounds the rows up: 7 children in 3 columns need 3. Without children only the padding remains.
  const int n = ShownChildren(object()), across = Columns(), rows = (n + across - 1) / across;
  const glm::vec2 cells = glm::vec2(std::min(n, across), rows) * (cell + spacing) - (n ? spacing : glm::vec2(0));
  return cells + glm::vec2(padding.x + padding.z, padding.y + padding.w);
}
void Grid::Arrange() {
  if (!object().GetRect()) return;
  // Changes only the height, since Columns may depend on the width.
  if (fit) object().SetSize({object().Size().x, Needed().y});
  const int across = Columns();
  int i = 0;
  for (Object* c : object().Children()) {
    if (!c->IsActive() || !c->GetRect()) continue;
    c->SetSize(cell);
    PutAt(object(), *c, glm::vec2(padding.x, padding.y) + glm::vec2(i % across, i / across) * (cell + spacing));
    ++i;
  }
}

glm::vec2 FitToContent::Needed() const {
  for (auto& c : object().Components()) {
    // Skips itself, as it is an Arranger too and would call itself forever. The first enabled
    // Arranger or Label decides.
    if (c.get() == this || !c->IsEnabled()) continue;
    if (c->GetType().Is(TypeOf<Arranger>())) return glm::max(least, static_cast<const Arranger&>(*c).Needed());
    if (c->GetType().Is(TypeOf<Label>())) return glm::max(least, static_cast<const Label&>(*c).PreferredSize());
  }
  return least;
}
void FitToContent::Arrange() {
  glm::vec2 size = object().Size();
  const glm::vec2 needed = Needed();
  if (wide) size.x = needed.x;
  if (high) size.y = needed.y;
  object().SetSize(size);
}
}  // namespace engine
