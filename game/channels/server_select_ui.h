#pragma once
#include "game/channels/select_row.h"
#include "game/messages/records.h"
#include "game/ui/rows.h"
#include "game/ui/ui_base.h"

struct ServerOBJ : SelectRow {
  Ref<Label> server_state, server_name;
  XQ_SERVER server;

  void Init(const XQ_SERVER& shown);
  void OnClick_ServerOBJ();
};

// The game servers, to go to another one.
struct ServerSelectUI : UIBase {
  Ref<Object> rows;
  Prototype<ServerOBJ> row;

  void OnOpen(const std::vector<XQ_SERVER>& servers);
  void ServerObjSelect(const XQ_SERVER& server);
  void OnClick_Enter();
  void TouchRefresh();
  void CloseUI();

 private:
  Rows<ServerOBJ> sObj;
  std::optional<XQ_SERVER> selectedServer;
};

// The lobby's button for it.
struct ServerBox : Component {
  void OnClick_OnServerChangeBox();
};
