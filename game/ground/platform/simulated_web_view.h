#pragma once
#include "engine/ui/widgets.h"
#include "engine/web/web.h"
#include "game/engine.h"
#include "game/ground/platform/web_page.h"
#include "game/ground/platform/web_view.h"

// Shows the words, pictures, links and forms of pages, for machines without a web view.
struct WebPart : Component {
  Ref<Label> text;
  Maybe<InputField> field;
  Maybe<Image> picture;
  size_t number = 0;
  void OnClick_Follow();
  Routine Fetch(std::string from);  // its picture
};

struct SimulatedWebView : Component, WebView {
  Ref<Object> lines;
  Ref<ScrollView> scroll;
  Ref<Label> state;  // why there is no page
  Prototype<WebPart> heading, text, link, field, secret, submit, picture;

  void SetMargins(int left, int top, int right, int bottom) override;
  void Load(const std::string& address) override { Go(address, ""); }
  bool CanGoBack() const override { return !before.empty(); }
  void GoBack() override;
  void Close() override { World::Destroy(&object()); }
  void Follow(size_t part);

 private:
  void Go(const std::string& address, const std::string& form);
  Routine Fetch(std::string address, std::string form);
  void Show(WebPage shown);
  void Tell(const std::string& message);

  std::vector<std::string> before;  // the pages on the way here
  std::string address;              // of the one that is shown
  WebPage page;
  std::vector<Ref<WebPart>> parts;
  int byItself = 0;  // pages since the player chose one
  Running fetching;
};
