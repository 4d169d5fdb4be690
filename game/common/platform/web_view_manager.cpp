#include "game/common/platform/web_view_manager.h"

#include "game/common/ui/ui_manager.h"

COMPONENT(WebViewManager, Component)
COMPONENT(WebViewController, UIBase, back, Onclick_Back, cancle_btn)

void WebViewManager::OpenWebView(const std::string& web, int left, int top, int right, int bottom) {
  // Messages from the publisher's pages are only logged, without their arguments.
  OpenWebView(web, left, top, right, bottom, {},
              [](const WebView::Message& message) { Log::Line("CallFromJS[{}]", message.name); });
}
void WebViewManager::OpenWebView(const std::string& web, int left, int top, int right, int bottom,
                                 std::function<void()> closed, MessageHandler onMessage) {
  CloseWebView();
  const Ref<WebViewController> controller = UIManager::OpenUI<WebViewController>();
  controller->DoClose = std::move(closed);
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

void WebViewController::cancle_btn() {
  const auto closed = std::move(DoClose);
  WebViewManager::Instance()->CloseWebView();
  if (closed) closed();
}
