#include "game/ground/ui/ui_manager.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "engine/ui/fade_in.h"
#include "engine/ui/widgets.h"

COMPONENT(UIManager, Component, MainCanvas, DynamicCanvas, characterCamera)

Ref<UIManager> UIManager::instance;
std::vector<Ref<UIBase>> UIManager::uiList;
std::vector<eUItype> UIManager::nowUI;
int UIManager::Screen_Width = -1, UIManager::Screen_Height = -1, UIManager::Screen_rate = 1;

namespace {
bool Between(eUItype type, eUItype before, eUItype after) { return type > before && type < after; }
bool IsLobbyUI(eUItype type) { return Between(type, eUItype::Lobby_Begin, eUItype::Lobby_End); }
bool IsInGameUI(eUItype type) { return Between(type, eUItype::InGame_Begin, eUItype::InGame_End); }
bool IsPopUpUI(eUItype type) { return Between(type, eUItype::PopUp_Begin, eUItype::PopUp_End); }

std::string PathOf(eUItype type) {
  const std::string& name = NameOf(type);
  if (IsLobbyUI(type)) return "UI/Lobby/" + name;
  if (IsInGameUI(type)) return "UI/InGame/" + name;
  if (IsPopUpUI(type)) return "UI/PopUp/" + name;
  if (type == eUItype::LoadingUI || Between(type, eUItype::DownloadUI, eUItype::RUI_End)) return "UI/RUI/" + name;
  return name;
}

}  // namespace

void UIManager::Created() {
  if (!instance) instance = this;
  World::Persist(&object());
}

// ---- making and finding

Ref<UIBase> UIManager::Create(eUItype type) {
  if (!instance) return nullptr;
  Object* canvas = IsLobbyUI(type) || IsInGameUI(type) || type == eUItype::TitleUI        ? instance->MainCanvas
                   : IsPopUpUI(type) || Between(type, eUItype::TitleUI, eUItype::RUI_End) ? instance->DynamicCanvas
                                                                                          : nullptr;
  const auto screen = canvas ? Template::Load(PathOf(type)) : nullptr;
  Object* o = screen ? screen->Make(canvas) : nullptr;
  Ref<UIBase> ui = o ? o->Get<UIBase>() : nullptr;
  if (!ui) {
    Log::Once("there is no screen " + NameOf(type));
    if (o) World::Destroy(o);
    return nullptr;
  }
  uiList.push_back(ui);
  if (!IsInGameUI(type) && type != eUItype::LoadingUI) o->Add<FadeIn>();
  ui->SetSize();
  o->Each<Label>([](Label& label) {
    if (label.bestFit) label.SetBestFit(true, label.fontSize);
  });
  ui->OnCreate();
  return ui;
}
Ref<UIBase> UIManager::GetUI(eUItype type, bool create) {
  for (auto& ui : uiList)
    if (ui && ui->object().name == NameOf(type)) return ui;
  Ref<UIBase> ui = create ? Create(type) : nullptr;
  Hide(ui);
  return ui;
}
bool UIManager::IsOpen(eUItype type) {
  Ref<UIBase> ui = GetUI(type, false);
  return ui && ui->object().IsActive();
}

// ---- opening and closing

Ref<UIBase> UIManager::ToOpen(eUItype type) {
  if (type == eUItype::None) return nullptr;
  if (IsOpen(type)) {
    opening(type, true);
    return nullptr;
  }
  Ref<UIBase> ui = GetUI(type, false);
  if (!ui) ui = Create(type);
  if (!ui) return nullptr;
  if (IsLobbyUI(type)) nowUI.push_back(type);
  opening(type, false);
  ui->ToFront();
  return ui;
}
Ref<UIBase> UIManager::OpenUI(eUItype type) {
  Ref<UIBase> ui = ToOpen(type);
  if (ui) ui->OnOpen();
  return ui;
}
Ref<UIBase> UIManager::ShowUI(eUItype type) {
  if (!IsOpen(type)) return OpenUI(type);
  opening(type, true);
  Ref<UIBase> ui = GetUI(type, false);
  ui->ToFront();
  ui->OnOpen();
  return ui;
}
void UIManager::CloseUI(eUItype type) {
  if (type == eUItype::None) return;
  for (auto& ui : std::vector(uiList))
    if (ui && ui->object().name == NameOf(type)) ui->OnClose();
}
void UIManager::CloseUI(eUIGroup group) {
  for (auto& ui : GetUIGroupList(group))
    if (ui) ui->OnClose();
}
std::vector<Ref<UIBase>> UIManager::GetUIGroupList(eUIGroup group) {
  long first = 0, last = 0, type = 0;
  std::vector<Ref<UIBase>> out;
  const auto& types = TableOf(eUItype{});
  const bool all = group == eUIGroup::All;
  if (!all && (!types.Find(NameOf(group) + "_Begin", first) || !types.Find(NameOf(group) + "_End", last))) return out;
  for (auto& ui : uiList)
    if (ui && (all || (types.Find(ui->object().name, type) && type > first && type < last))) out.push_back(ui);
  return out;
}
void UIManager::DestroyAll(std::vector<eUItype> except) {
  std::erase_if(uiList, [&](auto& ui) {
    const bool stays = ui && std::any_of(except.begin(), except.end(),
                                         [&](eUItype type) { return ui->object().name == NameOf(type); });
    if (ui && !stays) World::Destroy(&ui->object());
    return !stays;
  });
  nowUI.clear();
}

// ---- resolution

// Everything is drawn at half the device's size, from the next frame on and once for all.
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
