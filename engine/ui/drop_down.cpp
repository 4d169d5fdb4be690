/*
 * Keeps a selected index into a list of texts and shows the texts as rows while open. A click on
 * the control opens or closes the list; a click on a row closes it and passes the row's index to
 * Set, which fires the change. Open fills the rows from the options and lets PlaceList size the
 * panel.
 */
#include "drop_down.h"

#include "canvas.h"

namespace engine {
COMPONENT(DropDownRow, Button, caption, chosen)
COMPONENT(DropDown, Control, options, value, caption, list, panel, rows, row, clearOnTop, Close)

void DropDown::ShowValue() {
  if (caption) caption->SetText(value >= 0 && value < int(options.size()) ? options[size_t(value)] : "");
}
void DropDown::SetQuietly(int to) {
  // With three options, 7 becomes 2; with none, the value is 0 and the caption is empty.
  value = std::clamp(to, 0, std::max(0, int(options.size()) - 1));
  ShowValue();
}
void DropDown::Set(int to) {
  const int before = value;
  SetQuietly(to);
  if (value != before) Invoke(change, {.number = float(value), .element = &object()});
}
void DropDown::SetOptions(std::vector<std::string> to) {
  if (to != options) Close();  // the open list shows the old ones
  options = std::move(to);
  SetQuietly(value);
}

void DropDown::Created() {
  ShowValue();
  Close();
}
void DropDown::Disabled() {
  Control::Disabled();
  Close();
}
bool DropDown::IsOpen() const { return list && list->IsActive(); }
void DropDown::Close() { Hide(list); }
void DropDown::Clicked(const EventArguments&) { IsOpen() ? Close() : Open(); }

static Ref<DropDown> lastOpened;
bool DropDown::CloseOpen() {
  if (!lastOpened || !lastOpened->IsOpen()) return false;
  lastOpened->Close();
  return true;
}
void DropDown::Open() {
  if (!list || !rows || !row || options.empty()) return;
  float height = 0;
  // Covers both old rows and new options: with 5 rows and 3 options, the first 3 are reused and
  // the last 2 hidden.
  for (size_t i = 0; i < std::max(options.size(), rows->Children().size()); ++i) {
    Ref<DropDownRow> r = rows->Child(i) ? rows->Child(i)->Get<DropDownRow>() : row.Make(rows);
    r->object().SetActive(i < options.size());
    if (i >= options.size()) continue;
    r->caption->SetText(options[i]);
    Show(r->chosen, int(i) == value);
    r->click = [this, i](const EventArguments&) {
      // Closes first, so that the handlers of the change find the list closed.
      Close();
      Set(int(i));
    };
    height += r->object().Size().y;
  }
  lastOpened = this;
  Show(list);
  PlaceList(height);
}

// Opens the list below the control, or above it if there is more room.
void DropDown::PlaceList(float height) {
  constexpr float margin = 16, gap = 4;  // from the edge of the screen, and from the control
  Ref<Canvas> canvas = object().GetInAncestors<Canvas>();
  if (!canvas || !panel) return;
  const Canvas::Element control = canvas->Locate(object());
  const float top = control.plane.At({0, control.box.top}).y, bottom = control.plane.At({0, control.box.bottom}).y;
  const float edge = canvas->object().Size().y / 2;                  // of the screen; its centre is at 0
  const float scale = std::max(.01f, glm::length(control.plane.y));  // from its units to the canvas
  const float roomBelow = (bottom + edge) / scale - margin,
              roomAbove = (edge - top) / scale - std::max(margin, clearOnTop);
  // For example, with the edge at 540, the control from -300 to -240, a scale of 1 and clearOnTop
  // at 0, there are 224 units below and 764 above, so a list 400 high opens upwards.
  const bool opensUpwards = height > roomBelow && roomAbove > roomBelow;
  Rect rect = *panel->GetRect();
  rect.anchorMin.y = rect.anchorMax.y = opensUpwards ? 1 : 0;
  rect.pivot.y = opensUpwards ? 0 : 1;
  rect.at.y = opensUpwards ? gap : -gap;
  rect.size.y = std::min(height, opensUpwards ? roomAbove : roomBelow);
  panel->SetRect(rect);
}
}  // namespace engine
