#include "game/common/ui/ui_manager.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "engine/ui/fade_in.h"
#include "engine/ui/widgets.h"

struct LoadingUI;
struct TitleUI;

COMPONENT(UIManager, Component, MainCanvas, DynamicCanvas, characterCamera)

Ref<UIManager> UIManager::instance;
std::vector<Ref<UIBase>> UIManager::uiList;
std::vector<ScreenName> UIManager::nowUI;
int UIManager::Screen_Width = -1, UIManager::Screen_Height = -1, UIManager::Screen_rate = 1;

// Folders with the templates of screens.
static const struct {
  const char* path;
  eUIGroup group;
} folders[] = {{"UI/Lobby/", eUIGroup::Lobby},
               {"UI/InGame/", eUIGroup::InGame},
               {"UI/PopUp/", eUIGroup::PopUp},
               {"UI/RUI/", eUIGroup::System},
               {"", eUIGroup::System}};
static auto FolderOf(std::string_view screen) {
  return std::find_if(std::begin(folders), std::end(folders), [&](auto& folder) {
    return !screen.empty() && Content::Has(folder.path + std::string(screen), Template::endings);
  });
}
bool FieldTypeFor<ScreenName>::Set(void* name, std::string_view text) const {
  static_cast<ScreenName*>(name)->text = text;
  return FolderOf(text) != std::end(folders);
}

void UIManager::Created() {
  if (!instance) instance = this;
  World::Persist(&object());
}

// ---- making and finding

Ref<UIBase> UIManager::Create(const ScreenName& name) {
  if (!instance) return nullptr;
  const auto folder = FolderOf(name.text);
  const auto screen = folder != std::end(folders) ? Template::Load(folder->path + name.text) : nullptr;
  const bool usesMainCanvas =
      screen && (folder->group == eUIGroup::Lobby || folder->group == eUIGroup::InGame || name == ScreenOf<TitleUI>());
  Object* o = screen ? screen->Make(usesMainCanvas ? instance->MainCanvas : instance->DynamicCanvas) : nullptr;
  Ref<UIBase> ui = o ? o->Get<UIBase>() : nullptr;
  if (!ui) {
    Log::Once("there is no screen " + name.text);
    if (o) World::Destroy(o);
    return nullptr;
  }
  ui->group = folder->group;
  uiList.push_back(ui);
  if (ui->group != eUIGroup::InGame && name != ScreenOf<LoadingUI>()) o->Add<FadeIn>();
  ui->SetSize();
  o->Each<Label>([](Label& label) {
    if (label.bestFit) label.SetBestFit(true, label.fontSize);
  });
  ui->OnCreate();
  return ui;
}
Ref<UIBase> UIManager::GetUI(const ScreenName& name, bool create) {
  for (auto& ui : uiList)
    if (ui && ui->object().name == name.text) return ui;
  Ref<UIBase> ui = create ? Create(name) : nullptr;
  Hide(ui);
  return ui;
}
Ref<UIBase> UIManager::Find(const Type& type) {
  for (auto& ui : uiList)
    if (ui && ui->GetType().Is(type)) return ui;
  return nullptr;
}

// ---- opening and closing

Ref<UIBase> UIManager::PrepareToOpen(const ScreenName& name) {
  if (IsOpen(name)) {
    opening(name, true);
    return nullptr;
  }
  Ref<UIBase> ui = GetUI(name, false);
  if (!ui) ui = Create(name);
  if (!ui) return nullptr;
  if (ui->group == eUIGroup::Lobby) nowUI.push_back(name);
  opening(name, false);
  ui->ToFront();
  return ui;
}
Ref<UIBase> UIManager::OpenUI(const ScreenName& name) {
  Ref<UIBase> ui = PrepareToOpen(name);
  if (ui) ui->OnOpen();
  return ui;
}
Ref<UIBase> UIManager::ShowUI(const ScreenName& name) {
  if (!IsOpen(name)) return OpenUI(name);
  opening(name, true);
  Ref<UIBase> ui = GetUI(name, false);
  ui->ToFront();
  ui->OnOpen();
  return ui;
}
void UIManager::CloseUI(const ScreenName& name) {
  for (auto& ui : std::vector(uiList))
    if (ui && ui->object().name == name.text) ui->OnClose();
}
std::vector<Ref<UIBase>> UIManager::GetUIGroupList(eUIGroup group) {
  std::vector<Ref<UIBase>> out;
  for (auto& ui : uiList)
    if (ui && ui->group == group) out.push_back(ui);
  return out;
}
void UIManager::DestroyUI(const ScreenName& name) {
  const Ref<UIBase> ui = GetUI(name, false);
  if (!ui) return;
  std::erase(uiList, ui);
  World::Destroy(&ui->object());
}
void UIManager::DestroyAll(const std::vector<ScreenName>& except) {
  std::erase_if(uiList, [&](auto& ui) {
    const bool isExcepted = ui && std::any_of(except.begin(), except.end(),
                                              [&](const ScreenName& name) { return ui->object().name == name.text; });
    if (ui && !isExcepted) World::Destroy(&ui->object());
    return !isExcepted;
  });
  nowUI.clear();
}

// ---- resolution

// Renders at half the device's resolution, from the next frame on. Further calls have no effect.
void UIManager::SetResolution() {
  Screen_rate = 2;
  if (Screen::Size() == glm::ivec2(Screen_Width, Screen_Height)) return;
  const glm::ivec2 half = Screen::Size() / 2;
  Screen_Width = half.x;
  Screen_Height = half.y;
  Screen::SetSize(half);
}
void UIManager::SetCanvas() {
  for (Ref<Object> canvas : {instance->MainCanvas, instance->DynamicCanvas})
    canvas->Get<Canvas>()->SetReference(Screen::Size());
}
