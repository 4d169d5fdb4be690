#pragma once
#include <functional>
#include <map>
#include <string>

// What the game needs of a phone's web view: a page over a part of the screen. A real one is another class behind this.
struct WebView {
  // A page speaks to the game by going to saltyard://NAME?KEY=VALUE&...
  struct Message {
    std::string name;
    std::map<std::string, std::string> arguments;
  };
  std::function<void(const Message&)> heard;

  virtual void SetMargins(int left, int top, int right, int bottom) = 0;  // in the picture's pixels
  virtual void Load(const std::string& address) = 0;
  virtual bool CanGoBack() const = 0;
  virtual void GoBack() = 0;
  virtual void Close() = 0;  // and it is gone

 protected:
  ~WebView() = default;
};
