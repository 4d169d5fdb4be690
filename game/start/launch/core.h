#pragma once
#include <string>

#include "game/engine.h"

constexpr const char* appVersion = "1.0";

// The platform's line in the manager file. Without it, nobody can play.
struct ClientData {
  int Version = 0;
  bool Access = false;
  std::string NoticeText, InspectionTime;

  static ClientData Read(std::string_view file, std::string_view platform);
};

// The object that exists as long as the game. Further instances destroy themselves.
struct Core : Component {
  static Ref<Core> instance;
  ClientData android;
  static const ClientData& Android() { return instance->android; }

  void Created() override;

 private:
  void Resume();
};
