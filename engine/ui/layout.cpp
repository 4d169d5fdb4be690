#include "layout.h"

namespace engine {
COMPONENT(Layout, Component)
COMPONENT(LinearLayout, Layout, spacing, padding, align, stretch, fit)
COMPONENT(Column, LinearLayout)
COMPONENT(Row, LinearLayout)
COMPONENT(Grid, Layout, cell, spacing, padding, columns, fit)
COMPONENT(FitToContent, Layout, wide, high)

namespace {
bool TakesSpace(const Object& child) { return child.IsActive() && child.GetRect(); }

// padding: left, top, right, bottom
glm::vec2 SizeOf(glm::vec4 padding) { return {padding.x + padding.z, padding.y + padding.w}; }

// Places the child's top left corner, relative to that of the parent, y down.
void PlaceCorner(Object& parent, Object& child, glm::vec2 corner) {
  const glm::vec2 size = child.Size(), pivot = child.GetRect()->pivot;
  const glm::vec2 parentSize = parent.Size(), parentPivot = parent.GetRect()->pivot;
  const glm::vec2 fromPivotToPivot(corner.x + pivot.x * size.x - parentPivot.x * parentSize.x,
                                   -corner.y - (1 - pivot.y) * size.y + (1 - parentPivot.y) * parentSize.y);
  child.SetLocalPosition({fromPivotToPivot, child.Depth()});
}
}  // namespace

glm::vec2 LinearLayout::PreferredSize() const {
  const int mainAxis = MainAxis(), crossAxis = 1 - mainAxis;
  glm::vec2 total(0);
  for (const Object* child : object().Children()) {
    if (!TakesSpace(*child)) continue;
    const glm::vec2 size = child->Size();
    total[mainAxis] += size[mainAxis] + (total[mainAxis] > 0 ? spacing : 0);
    if (!stretch) total[crossAxis] = std::max(total[crossAxis], size[crossAxis]);
  }
  return total + SizeOf(padding);
}
void LinearLayout::Arrange() {
  if (!object().GetRect()) return;
  const int mainAxis = MainAxis(), crossAxis = 1 - mainAxis;
  const glm::vec2 preferred = PreferredSize();
  if (fit) {
    glm::vec2 size = object().Size();
    size[mainAxis] = preferred[mainAxis];
    object().SetSize(size);
  }
  const glm::vec2 size = object().Size();
  const float breadth = size[crossAxis] - SizeOf(padding)[crossAxis];  // available to each child
  // On each axis, the part of the free space that comes first: 0 = left or top, 1 = right or bottom.
  const glm::vec2 alignment = glm::vec2(int(align) % 3, int(align) / 3) / 2.f;
  glm::vec2 start(padding.x, padding.y);  // of the next child
  start[mainAxis] += (size[mainAxis] - preferred[mainAxis]) * alignment[mainAxis];
  for (Object* child : object().Children()) {
    if (!TakesSpace(*child)) continue;
    glm::vec2 childSize = child->Size();
    if (stretch && childSize[crossAxis] != breadth) {
      childSize[crossAxis] = breadth;
      child->SetSize(childSize);
    }
    glm::vec2 corner = start;
    corner[crossAxis] += (breadth - childSize[crossAxis]) * alignment[crossAxis];
    PlaceCorner(object(), *child, corner);
    start[mainAxis] += childSize[mainAxis] + spacing;
  }
}

int Grid::Columns() const {
  if (columns > 0) return columns;
  const float width = object().Size().x - padding.x - padding.z + spacing.x;  // there is no spacing after the last cell
  return std::max(1, int(width / std::max(1.f, cell.x + spacing.x) + .001f));
}
glm::vec2 Grid::PreferredSize() const {
  int count = 0;
  for (const Object* child : object().Children()) count += TakesSpace(*child);
  if (!count) return SizeOf(padding);
  const int columnCount = Columns(), rowCount = (count + columnCount - 1) / columnCount;
  return glm::vec2(std::min(count, columnCount), rowCount) * (cell + spacing) - spacing + SizeOf(padding);
}
void Grid::Arrange() {
  if (!object().GetRect()) return;
  if (fit) object().SetSize({object().Size().x, PreferredSize().y});
  const int columnCount = Columns();
  int i = 0;
  for (Object* child : object().Children()) {
    if (!TakesSpace(*child)) continue;
    child->SetSize(cell);
    const glm::vec2 place(i % columnCount, i / columnCount);
    PlaceCorner(object(), *child, glm::vec2(padding.x, padding.y) + place * (cell + spacing));
    ++i;
  }
}

glm::vec2 FitToContent::PreferredSize() const {
  for (auto& c : object().Components()) {
    if (c.get() == this || !c->IsEnabled()) continue;
    if (c->GetType().Is(TypeOf<Layout>())) return static_cast<const Layout&>(*c).PreferredSize();
    if (c->GetType().Is(TypeOf<Label>())) return static_cast<const Label&>(*c).PreferredSize();
  }
  return glm::vec2(0);
}
void FitToContent::Arrange() {
  glm::vec2 size = object().Size();
  const glm::vec2 preferred = PreferredSize();
  if (wide) size.x = preferred.x;
  if (high) size.y = preferred.y;
  object().SetSize(size);
}
}  // namespace engine
