#include "game/lobby/channels/server_select_ui.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/channels/texts.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/network_lobby.h"
#include "messages/sign_in.h"

COMPONENT(ServerOBJ, SelectRow, server_state, server_name, OnClick_ServerOBJ)
COMPONENT(ServerSelectUI, UIBase, rows, row, OnClick_Enter, TouchRefresh)
COMPONENT(ServerBox, Component, OnClick_OnServerChangeBox)

// ---- a row

void ServerOBJ::Init(const XQ_SERVER& shown) {
  server = shown;
  server_name->SetText(ServerName(server.server_number, server.server_type));
  ShowUserCount({.users = server.user_count, .normal = 1000, .busy = 2000, .max = server.max_user}, *server_state);
}
void ServerOBJ::OnClick_ServerOBJ() { object().GetInAncestors<ServerSelectUI>()->ServerObjSelect(server); }

// ---- the screen

void ServerSelectUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] {
    for (auto& one : sObj) one->Init(one->server);
  });
}
void ServerSelectUI::OnOpen(const std::vector<XQ_SERVER>& servers) {
  selectedServer.reset();
  sObj.Fill(rows, row, servers, [](ServerOBJ& one, const XQ_SERVER& server) {
    one.Init(server);
    one.Mark(false);
  });
  for (const XQ_SERVER& server : servers)
    if (server.server_number == UserInfo::User().my_server) ServerObjSelect(server);
}
void ServerSelectUI::ServerObjSelect(const XQ_SERVER& server) {
  selectedServer = server;
  for (auto& one : sObj) one->Mark(one->server.server_number == server.server_number);
}

void ServerSelectUI::OnClick_Enter() {
  if (!selectedServer) return OpenTextUI(Texts::notConnected, Texts::chooseServer);
  if (selectedServer->server_number == UserInfo::User().my_server) return CloseUI();
  const bool needsClan = selectedServer->server_type == eGameServerType::Clan;
  if (needsClan && UserInfo::User().clan_in_grade <= GradeInClan::GRADE_AWAITER)
    return OpenTextUI(Texts::notConnected, Texts::onlyClanMembers);
  World::FindComponent<Network_Lobby>()->GoToServer(*selectedServer);
}
void ServerSelectUI::TouchRefresh() { ChooseScreen<ServerSelectUI>(PlatformServerListReq{}); }
void ServerSelectUI::CloseUI() { StepBack(*this); }

void ServerBox::OnClick_OnServerChangeBox() { ChooseScreen<ServerSelectUI>(PlatformServerListReq{}); }
