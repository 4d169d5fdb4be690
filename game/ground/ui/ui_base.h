#pragma once
#include "game/engine.h"
#include "game/ground/ui/screen_name.h"

namespace engine {
struct Image;
struct Label;
struct Picture;
}  // namespace engine

enum class eUIGroup { Lobby, InGame, PopUp, System };

// A screen, or a part of one that shows pictures the way screens do.
struct UIBase : Component {
  Maybe<Object> MainBG;
  eUIGroup group = eUIGroup::System;  // says the folder of its template

  virtual void OnCreate() {}  // once, after it was made
  virtual void OnOpen() {}    // it is shown, on top of the others; who wants to know something has an overload for that
  virtual void OnClose();
  virtual bool CloseInner() { return false; }  // the back key first closes what lies open in it. False: nothing does
  virtual void ShownAgain() {}                 // what lay over it has gone
  virtual void OpenScreen(ScreenName screen);  // for buttons

  void ToFront();  // shown, on top of the others but for a message
  void SetSize();
  static void ResetTextLanguage(Object& in);
  static void FitToDevice(Object& in);  // thumbs have "touches", a keyboard has "keys"

  static Asset<Picture> GetImage(int number, const std::string& name, int size);
  static Asset<Picture> GetImage(const std::string& picture, const std::string& name);
  static Asset<Picture> GetBadge(int number, const std::string& name);  // an emblem or a title; none for 0
  static Asset<Picture> GetImage_Event(const std::string& imageType, const std::string& itemType,
                                       const std::string& name);
  static Asset<Picture> GetShopImage(const std::string& type, const std::string& name, bool isShop);
  static Asset<Picture> GetGoodsImage(const std::string& name);  // of whatever the shop calls so
  static Asset<Picture> GetFlag(int index);
  static void FitHeight(Object& window, const Label& text);       // as high as needed for the text, which fills it
  static void ShowPicture(Image& image, Asset<Picture> picture);  // hidden when there is none
  static std::string GetMoneyToString(int money);
  static Colour returnColor(std::string_view code);  // "255/128/0"; white for an empty one
  static Colour NicknameColour(const std::string& code);
};

// Of several things that one alone: pages, marks of tabs, looks of a row.
template <class List>
void ShowOnly(const List& all, auto which) {
  for (size_t i = 0; i < all.size(); ++i) Show(all[i], i == size_t(which));
}

// A callback that does nothing once its owner is gone.
template <class T, class F>
auto While(T* owner, F f) {
  return [owner = Ref<T>(owner), f = std::move(f)](auto&&... a) {
    if (owner) f(std::forward<decltype(a)>(a)...);
  };
}
