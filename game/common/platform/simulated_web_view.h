#pragma once
#include "engine/ui/widgets.h"
#include "engine/web/web.h"
#include "game/common/platform/web_page.h"
#include "game/common/platform/web_view.h"
#include "game/engine.h"

// One element of a page.
struct WebPart : Component {
  Ref<Label> text;
  OptionalRef<InputField> field;
  OptionalRef<Image> picture;
  size_t number = 0;
  void OnClick_Follow();
  Routine Fetch(std::string from);  // loads its picture
};

// Shows the texts, pictures, links and forms of web pages, for machines without a web view.
struct SimulatedWebView : Component, WebView {
  Ref<Object> lines;
  Ref<ScrollView> scroll;
  Ref<Label> state;  // why no page is shown
  Prototype<WebPart> heading, text, link, field, secret, submit, picture;

  void SetMargins(int left, int top, int right, int bottom) override;
  void Load(const std::string& address) override { Navigate(address, ""); }
  bool CanGoBack() const override { return !history.empty(); }
  void GoBack() override;
  void Close() override { World::Destroy(&object()); }
  void Follow(size_t part);

 private:
  void Navigate(const std::string& address, const std::string& form);
  Routine Fetch(std::string address, std::string form);
  void Show(WebPage shown);
  void SendToGame(const std::string& message);

  std::vector<std::string> history;  // addresses of the previous pages
  std::string address;               // of the current page; empty after a form was sent
  WebPage page;
  std::vector<Ref<WebPart>> parts;
  int redirects = 0;  // automatic redirects since the player's last click
  RoutineHandle fetching;
};
