#include "game/common/platform/web_view_manager.h"

#include "game/common/data/opt_out.h"
#include "game/common/ui/ui_manager.h"

static constexpr OptOut optOut{"WebItemOpenCheck", "WebItemOpenDate"};

COMPONENT(WebViewManager, Component)
COMPONENT(WebViewController, UIBase, On, check, back, Onclick_Back, Onclick_Check, cancle_btn)

void WebViewManager::OpenWebView(const std::string& web, int left, int top, int right, int bottom) {
  // Messages from the publisher's pages are only logged, without their arguments.
  OpenWebView(web, left, top, right, bottom, {},
              [](const WebView::Message& message) { Log::Line("CallFromJS[{}]", message.name); });
  if (auto controller = UIManager::GetOpen<WebViewController>()) Show(controller->check);
}
void WebViewManager::OpenWebView(const std::string& web, int left, int top, int right, int bottom,
                                 std::function<void()> closed, MessageHandler onMessage) {
  CloseWebView();
  const Ref<WebViewController> controller = UIManager::OpenUI<WebViewController>();
  controller->DoClose = std::move(closed);
  Hide(controller->check);
  view = Template::Load("Core/WebView")->Make<SimulatedWebView>(&controller->object());
  view->onMessage = std::move(onMessage);
  view->SetMargins(left, top, right, bottom);
  view->Load(web);
}
void WebViewManager::CloseWebView() {
  if (view) view->Close();
  view = nullptr;
  if (auto controller = UIManager::GetOpen<WebViewController>()) controller->OnClose();
}
void WebViewManager::BackWebVies() {
  if (view) view->GoBack();
}
bool WebViewManager::AnswerBackKey() {
  const auto controller = UIManager::GetOpen<WebViewController>();
  if (!controller) return false;
  if (Instance()->checkCanGoBack()) Instance()->BackWebVies();
  else controller->cancle_btn();
  return true;
}

void WebViewController::OnCreate() {
  canOpen = optOut.MayOpen();
  Show(On, !canOpen);
}
void WebViewController::Onclick_Check() {
  canOpen = !canOpen;
  Show(On, !canOpen);
}
void WebViewController::cancle_btn() {
  optOut.Save(canOpen);
  const auto closed = std::move(DoClose);
  WebViewManager::Instance()->CloseWebView();
  if (closed) closed();
}
