#pragma once
#include "game/ground/data/language.h"
#include "game/ground/ui/ui_base.h"

// Makes, finds, opens and closes screens. A screen is made when it is first wanted, hidden and shown again afterwards,
// and goes with its scene.
struct UIManager : Component {
  static Ref<UIManager> instance;
  Ref<Object> MainCanvas, DynamicCanvas, characterCamera;
  static std::vector<Ref<UIBase>> uiList;                // as they were made
  static std::vector<ScreenName> nowUI;                  // the lobby's screens as they were opened; the way back
  static inline Event<const ScreenName&, bool> opening;  // each screen, before; true: it is open already
  static int Screen_Width, Screen_Height, Screen_rate;

  void Created() override;

  // Makes a screen, hidden, when there is none yet and `create` says so.
  static Ref<UIBase> GetUI(const ScreenName& name, bool create);
  template <class T>
  static Ref<T> GetUI(bool create) {
    Ref<UIBase> ui = Find(TypeOf<T>());
    if (!ui && create) ui = GetUI(ScreenOf<T>(), true);
    return dynamic_cast<T*>(ui.get());
  }
  template <class T>
  static Ref<T> GetOpen() {  // none when it is closed
    return IsOpen<T>() ? GetUI<T>(false) : nullptr;
  }
  static bool IsOpen(const ScreenName& name) { return IsShown(GetUI(name, false)); }
  template <class T>
  static bool IsOpen() {
    return IsShown(Find(TypeOf<T>()));
  }

  // Opens a screen unless it is open; then nothing happens and the answer is none. Its `OnOpen` says what it wants to
  // know.
  static Ref<UIBase> OpenUI(const ScreenName& name);
  template <class T, class... A>
  static Ref<T> OpenUI(A&&... args) {
    Ref<T> ui = dynamic_cast<T*>(ToOpen(ScreenOf<T>()).get());
    if (ui) ui->OnOpen(std::forward<A>(args)...);
    return ui;
  }
  // The same, but one that is open already is filled anew.
  static Ref<UIBase> ShowUI(const ScreenName& name);
  template <class T, class... A>
  static Ref<T> ShowUI(A&&... args) {
    if (!IsOpen<T>()) return OpenUI<T>(std::forward<A>(args)...);
    opening(ScreenOf<T>(), true);
    Ref<T> ui = GetUI<T>(false);
    ui->ToFront();
    ui->OnOpen(std::forward<A>(args)...);
    return ui;
  }
  static void CloseUI(const ScreenName& name);
  template <class... T>
  static void CloseUI() {
    (CloseUI(ScreenOf<T>()), ...);
  }
  static std::vector<Ref<UIBase>> GetUIGroupList(eUIGroup group);
  static void DestroyAll(const std::vector<ScreenName>& except = {});

  static void SetResolution();
  static void SetCanvas();

 private:
  static bool IsShown(const Ref<UIBase>& ui) { return ui && ui->object().IsActive(); }
  static Ref<UIBase> Find(const Type& type);
  static Ref<UIBase> ToOpen(const ScreenName& name);  // made or found, in the history, shown, but not told yet
  static Ref<UIBase> Create(const ScreenName& name);
};
