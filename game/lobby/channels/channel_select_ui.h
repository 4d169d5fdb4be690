#pragma once
#include <set>

#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/channels/select_row.h"
#include "messages/records.h"

struct ChannelOBJ : SelectRow {
  Ref<Label> channel_state, channel_name;
  int channel_num = 0;  // position in the server's list, from 1

  void Init(const XQ_CHANNEL& channel, int number);
  void OnClick_ChannelOBJ();
};

// A channel with enough free slots, except those that have refused the player; 0 = none.
int FindFreeChannel(const std::vector<XQ_CHANNEL>& channels, const std::set<int>& refused);

// Changes to another channel of this server. If it refuses the player, they return to the old one or to any with free
// slots, because a player must always be in a channel.
struct ChannelSelectUI : UIBase {
  Ref<Object> rows;
  Prototype<ChannelOBJ> row;

  void OnCreate() override;
  void OnOpen(const std::vector<XQ_CHANNEL>& channels);
  void ChannelObjSelect(int number);
  void OnClick_Enter();
  void OnClick_Refresh();

  Routine GoTo(int number);
  Routine Enter(int number, uint8_t before);  // from no channel; `before` is the previous one

 private:
  std::vector<XQ_CHANNEL> xq_channel;
  Rows<ChannelOBJ> cObj;
  int selectedChannel = 0;
};

// The lobby's button that opens it.
struct ChannelBox : Component {
  void OnClick_OnChannelChangeBox();
};
