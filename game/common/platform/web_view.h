#pragma once
#include <functional>
#include <map>
#include <string>

// Interface to a phone's web view, which covers a part of the screen. A real implementation derives from this.
struct WebView {
  // Pages send messages to the game by navigating to saltyard://NAME?KEY=VALUE&...
  struct Message {
    std::string name;
    std::map<std::string, std::string> arguments;
  };
  std::function<void(const Message&)> onMessage;

  virtual void SetMargins(int left, int top, int right, int bottom) = 0;  // in pixels of Screen::Size()
  virtual void Load(const std::string& address) = 0;
  virtual bool CanGoBack() const = 0;
  virtual void GoBack() = 0;
  virtual void Close() = 0;  // also destroys the view

 protected:
  ~WebView() = default;
};
