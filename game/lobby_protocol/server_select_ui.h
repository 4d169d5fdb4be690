#pragma once
#include "engine/ui/widgets.h"
#include "game/messages/records.h"
#include "game/ui/ui_base.h"

struct ServerSelectUI;

struct ServerOBJ : Component {
  Ref<Label> server_state, user_count, server_name;
  Ref<Object> OffObj;  // covers a full one
  Ref<Object> bgs[2];  // chosen or not

  void Init(const XQ_SERVER& shown, ServerSelectUI& screen);
  void OnClick_ServerOBJ();
  void Mark(int chosen);

 private:
  XQ_SERVER server;
  Ref<ServerSelectUI> serverSelectUI;
};

// The game servers, to go to another one.
struct ServerSelectUI : UIBase {
  Ref<Object> rows;
  Prototype<ServerOBJ> row;

  void OnOpen() override;
  void OnClose() override;
  void Init(const std::vector<XQ_SERVER>& servers);
  void ServerObjSelect(const XQ_SERVER& server);
  void OnClick_Enter();
  void TouchRefresh();

 private:
  std::vector<Ref<ServerOBJ>> sObj;
  std::optional<XQ_SERVER> selectedServer;
};

// The lobby's button for it.
struct ServerBox : Component {
  void OnClick_OnServerChangeBox();
};
