#pragma once
#include "game/common/ui/screen_name.h"
#include "game/engine.h"

namespace engine {
struct Image;
struct Label;
struct Picture;
}  // namespace engine

enum class eUIGroup { Lobby, InGame, PopUp, System };

// Base of all screens, and of parts of screens that use the same helpers.
struct UIBase : Component {
  OptionalRef<Object> MainBG;
  eUIGroup group = eUIGroup::System;  // given by the folder of its template
  bool staysOpen = false;             // for popups: doesn't close when the lobby shows another screen

  virtual void OnCreate() {}  // called once, after creation
  virtual void OnOpen() {}    // called when the screen is shown; screens that need arguments overload it
  virtual void OnClose();
  virtual bool CloseInner() { return false; }  // for the back key: closes an inner popup; false if none is open
  virtual void OnRevealed() {}                 // called when the screen on top of it has closed
  virtual void OpenScreen(ScreenName screen);  // for buttons

  void ToFront();  // shows it on top of everything except a message box
  void SetSize();
  static void ResetTextLanguage(Object& in);
  static void FitToDevice(Object& in);  // shows objects named "touches" on phones, those named "keys" on computers

  static Asset<Picture> GetImage(int number, const std::string& name, int size);
  static Asset<Picture> GetImage(const std::string& picture, const std::string& name);
  static Asset<Picture> GetBadge(int number, const std::string& name);  // an emblem or a title; null for 0
  static Asset<Picture> GetImage_Event(const std::string& imageType, const std::string& itemType,
                                       const std::string& name);
  static Asset<Picture> GetShopImage(const std::string& type, const std::string& name, bool isShop);
  static Asset<Picture> GetGoodsImage(const std::string& name);  // searches the pictures of all kinds of goods
  static Asset<Picture> GetFlag(int index);
  static void FitHeight(Object& window, const Label& text);       // resizes the window to fit its text, up to a limit
  static void ShowPicture(Image& image, Asset<Picture> picture);  // hides the image if there is no picture
  static std::string GetMoneyToString(int money);
  static Colour returnColor(std::string_view code);  // "255/128/0"; white if empty
  static Colour NicknameColour(const std::string& code);
};

// Shows only the element with this index, as with pages and tab marks.
template <class List>
void ShowOnly(const List& all, auto which) {
  for (size_t i = 0; i < all.size(); ++i) Show(all[i], i == size_t(which));
}

// Wraps a callback, so that it does nothing once its owner is destroyed.
template <class T, class F>
auto WhileAlive(T* owner, F f) {
  return [owner = Ref<T>(owner), f = std::move(f)](auto&&... a) {
    if (owner) f(std::forward<decltype(a)>(a)...);
  };
}
