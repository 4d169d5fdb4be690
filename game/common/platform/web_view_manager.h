#pragma once
#include "game/common/data/singleton.h"
#include "game/common/platform/simulated_web_view.h"
#include "game/common/ui/ui_base.h"

struct WebViewController;

// Web pages inside the game, one at a time.
struct WebViewManager : MonoSingleTon<WebViewManager> {
  using MessageHandler = std::function<void(const WebView::Message&)>;

  // The margins are in pixels of Screen::Size().
  void OpenWebView(const std::string& web, int left, int top, int right, int bottom);
  void OpenWebView(const std::string& web, int left, int top, int right, int bottom, std::function<void()> closed,
                   MessageHandler onMessage);
  void CloseWebView();
  bool checkCanGoBack() const { return view && view->CanGoBack(); }
  void BackWebVies();
  static bool AnswerBackKey();  // goes back one page or closes the view; false if no page is open

 private:
  Ref<SimulatedWebView> view;
};

// The frame around a web page.
struct WebViewController : UIBase {
  Ref<Object> On, check;  // "Don't show again today" and its check mark
  Ref<Object> back;
  std::function<void()> DoClose;

  void OnCreate() override;
  void Frame() override { Show(back, WebViewManager::Instance()->checkCanGoBack()); }
  void Onclick_Back() { WebViewManager::Instance()->BackWebVies(); }
  void Onclick_Check();
  void cancle_btn();

 private:
  bool canOpen = true;
};
