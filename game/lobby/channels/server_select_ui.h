#pragma once
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/channels/select_row.h"
#include "messages/records.h"

struct ServerOBJ : SelectRow {
  Ref<Label> server_state, server_name;
  XQ_SERVER server;

  void Init(const XQ_SERVER& shown);
  void OnClick_ServerOBJ();
};

// Changes to another game server.
struct ServerSelectUI : UIBase {
  Ref<Object> rows;
  Prototype<ServerOBJ> row;

  void OnCreate() override;
  void OnOpen(const std::vector<XQ_SERVER>& servers);
  void ServerObjSelect(const XQ_SERVER& server);
  void OnClick_Enter();
  void TouchRefresh();
  void CloseUI();

 private:
  Rows<ServerOBJ> sObj;
  std::optional<XQ_SERVER> selectedServer;
};

// The lobby's button that opens it.
struct ServerBox : Component {
  void OnClick_OnServerChangeBox();
};
