#pragma once
#include <set>

#include "game/ground/ui/rows.h"
#include "game/ground/ui/ui_base.h"
#include "game/lobby/channels/select_row.h"
#include "messages/records.h"

struct ChannelOBJ : SelectRow {
  Ref<Label> channel_state, channel_name;
  int channel_num = 0;  // its place in the server's list, from 1

  void Init(const XQ_CHANNEL& channel, int number);
  void OnClick_ChannelOBJ();
};

// The channels of this server, to go to another one. Whom the new one refuses goes back to the old, or wherever there
// is room, because nobody can be without a channel.
struct ChannelSelectUI : UIBase {
  Ref<Object> rows;
  Prototype<ChannelOBJ> row;

  void OnOpen(const std::vector<XQ_CHANNEL>& channels);
  void ChannelObjSelect(int number);
  void OnClick_Enter();
  void OnClick_Refresh();

  Routine GoTo(int number);

 private:
  int WhereElse(const std::set<int>& refused) const;  // 0: nowhere
  std::vector<XQ_CHANNEL> xq_channel;
  Rows<ChannelOBJ> cObj;
  int selectedChannel = 0;
};

// The lobby's button for it.
struct ChannelBox : Component {
  void OnClick_OnChannelChangeBox();
};
