#pragma once
#include <string>

#include "game/common/platform/async_result.h"

// Interface to a phone's cloud services: push messages, short links and remote configuration. A real implementation
// derives from this.
struct CloudServices {
  struct Link {
    std::string page;     // where it leads
    std::string domain;   // of the short link, whose path can't be guessed
    std::string package;  // the Android app that opens it
  };
  virtual AsyncResult<bool> Start() = 0;                           // whether they are available; may repair them first
  virtual void Subscribe(const std::string& topic) = 0;            // to push messages, which the phone shows
  virtual AsyncResult<std::string> Shorten(const Link& link) = 0;  // "" = failed
  virtual AsyncResult<std::string> Configuration(const std::string& key) = 0;  // downloads it first; "" = failed
  static CloudServices& Get();                                                 // of this phone

 protected:
  ~CloudServices() = default;
};
