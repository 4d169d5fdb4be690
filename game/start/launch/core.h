#pragma once
#include <string>

#include "game/engine.h"

// What the manager file says of the client's platform. Without a line of its own nobody may play.
struct ClientData {
  int Version = 0;
  bool Access = false;
  std::string NoticeText, InspectionTime;

  static ClientData Read(std::string_view file, std::string_view platform);
};

// The one object that lasts as long as the game. A second one goes at once.
struct Core : Component {
  static Ref<Core> instance;
  ClientData android;
  static const ClientData& Android() { return instance->android; }

  void Created() override;

 private:
  void Resume();
};
