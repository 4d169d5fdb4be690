/*
 * Opens the community page or the news page in a web view over the lobby: a click handler picks
 * the setting, and a shared helper works out the numbers from the screen size.
 */
#include "engine/app/settings.h"
#include "engine/core/screen.h"
#include "game/common/platform/web_view_manager.h"

static const Setting socialPage{"social_page", "https://saltyard.example/community",
                                "community page, opened from the lobby's menu"};
static const Setting noticePage{"notice_page", "https://saltyard.example/news",
                                "news page, opened from the lobby's menu"};

// Opens the publisher's web pages over the lobby.
struct WebPages : Component {
  void OnClick_FaceBook() { Open(socialPage.Text()); }
  void OnClick_Notices() { Open(noticePage.Text()); }

 private:
  static void Open(const std::string& address) {
    // The numbers scale with the screen and lose their fractions: a screen of 1000 by 500 gives
    // 60, 30, 140 and 80.
    const glm::vec2 size = Screen::Size();
    WebViewManager::Instance()->OpenWebView(address, int(size.x * .06f), int(size.y * .06f), int(size.x * .14f),
                                            int(size.y * .16f));
  }
};
COMPONENT(WebPages, Component, OnClick_FaceBook, OnClick_Notices)
