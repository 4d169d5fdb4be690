#pragma once
#include "game/common/data/language.h"
#include "game/common/ui/ui_base.h"

// Creates, finds, opens and closes screens. A screen is created when it is first needed, then hidden and shown again,
// and destroyed with its scene.
struct UIManager : Component {
  static Ref<UIManager> instance;
  Ref<Object> MainCanvas, DynamicCanvas, characterCamera;
  static std::vector<Ref<UIBase>> uiList;                // in the order of creation
  static std::vector<ScreenName> nowUI;                  // history of the lobby's screens, for going back
  static inline Event<const ScreenName&, bool> opening;  // before a screen opens; true = it is already open
  static int Screen_Width, Screen_Height, Screen_rate;

  void Created() override;

  // Returns a screen. If there is none and `create` is true, it is created hidden.
  static Ref<UIBase> GetUI(const ScreenName& name, bool create);
  template <class T>
  static Ref<T> GetUI(bool create) {
    Ref<UIBase> ui = Find(TypeOf<T>());
    if (!ui && create) ui = GetUI(ScreenOf<T>(), true);
    return dynamic_cast<T*>(ui.get());
  }
  template <class T>
  static Ref<T> GetOpen() {  // null if it is closed
    return IsOpen<T>() ? GetUI<T>(false) : nullptr;
  }
  static bool IsOpen(const ScreenName& name) { return IsShown(GetUI(name, false)); }
  template <class T>
  static bool IsOpen() {
    return IsShown(Find(TypeOf<T>()));
  }

  // Opens a screen and passes the arguments to its `OnOpen`. Returns null and does nothing if it is already open.
  static Ref<UIBase> OpenUI(const ScreenName& name);
  template <class T, class... A>
  static Ref<T> OpenUI(A&&... args) {
    Ref<T> ui = dynamic_cast<T*>(PrepareToOpen(ScreenOf<T>()).get());
    if (ui) ui->OnOpen(std::forward<A>(args)...);
    return ui;
  }
  // The same, but if the screen is already open, `OnOpen` is called again.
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
  static void DestroyUI(const ScreenName& name);  // it is created anew when it is needed again
  static void DestroyAll(const std::vector<ScreenName>& except = {});

  static void SetResolution();
  static void SetCanvas();

 private:
  static bool IsShown(const Ref<UIBase>& ui) { return ui && ui->object().IsActive(); }
  static Ref<UIBase> Find(const Type& type);
  static Ref<UIBase> PrepareToOpen(const ScreenName& name);  // shown and in the history, but OnOpen isn't called yet
  static Ref<UIBase> Create(const ScreenName& name);
};
