#pragma once
#include "game/ground/data/language.h"
#include "game/ground/ui/ui_base.h"
#include "game/ground/ui/ui_types.h"

// Makes, finds, opens and closes screens. A screen is named like its member of eUItype; it is made when it is first
// wanted, hidden and shown again afterwards, and goes with its scene.
struct UIManager : Component {
  static Ref<UIManager> instance;
  Ref<Object> MainCanvas, DynamicCanvas, characterCamera;
  static std::vector<Ref<UIBase>> uiList;      // as they were made
  static std::vector<eUItype> nowUI;           // the lobby's screens as they were opened; the way back
  static inline Event<eUItype, bool> opening;  // each screen, before; true: it is open already
  static int Screen_Width, Screen_Height, Screen_rate;

  void Created() override;

  // Makes a screen, hidden, when there is none yet and `create` says so.
  static Ref<UIBase> GetUI(eUItype type, bool create);
  template <class T>
  static Ref<T> GetUI(bool create) {
    for (auto& ui : uiList)
      if (auto* t = dynamic_cast<T*>(ui.get())) return t;
    return create ? dynamic_cast<T*>(GetUI(TypeOfScreen<T>(), true).get()) : nullptr;
  }
  static bool IsOpen(eUItype type);
  template <class T>
  static Ref<T> GetOpen() {  // none when it is closed
    Ref<T> ui = GetUI<T>(false);
    return ui && ui->object().IsActive() ? ui : nullptr;
  }
  template <class T>
  static bool IsOpen() {
    return bool(GetOpen<T>());
  }

  // Opens a screen unless it is open; then nothing happens and the answer is none. Its `OnOpen` says what it wants to
  // know.
  static Ref<UIBase> OpenUI(eUItype type);
  template <class T, class... A>
  static Ref<T> OpenUI(A&&... args) {
    Ref<T> ui = dynamic_cast<T*>(ToOpen(TypeOfScreen<T>()).get());
    if (ui) ui->OnOpen(std::forward<A>(args)...);
    return ui;
  }
  // The same, but one that is open already is filled anew.
  static Ref<UIBase> ShowUI(eUItype type);
  template <class T, class... A>
  static Ref<T> ShowUI(A&&... args) {
    if (!IsOpen<T>()) return OpenUI<T>(std::forward<A>(args)...);
    opening(TypeOfScreen<T>(), true);
    Ref<T> ui = GetUI<T>(false);
    ui->ToFront();
    ui->OnOpen(std::forward<A>(args)...);
    return ui;
  }
  static void CloseUI(eUItype type);
  static void CloseUI(eUIGroup group);
  static std::vector<Ref<UIBase>> GetUIGroupList(eUIGroup group);
  static void DestroyAll(std::vector<eUItype> except = {});

  static void SetResolution();
  static void SetCanvas();

 private:
  template <class T>
  static eUItype TypeOfScreen() {
    long type = 0;
    TableOf(eUItype{}).Find(TypeOf<T>().name, type);
    return eUItype(type);
  }
  static Ref<UIBase> ToOpen(eUItype type);  // made or found, in the history, shown, but not told yet
  static Ref<UIBase> Create(eUItype type);
};
