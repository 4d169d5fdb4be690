#pragma once
#include <string>

// What the manager file says of the client's platform. Without a line of its own nobody may play.
struct ClientData {
  int Version = 0;
  bool Access = false;
  std::string NoticeText, InspectionTime;

  static ClientData Read(std::string_view file, std::string_view platform);
};
struct Core {
  static inline ClientData android;
  static const ClientData& Android() { return android; }
};
