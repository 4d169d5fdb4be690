#include "game/lobby/channels/channel_select_ui.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/network/lost_connection.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/channels/texts.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/network_lobby.h"
#include "messages/channels.h"

COMPONENT(ChannelOBJ, SelectRow, channel_state, channel_name, OnClick_ChannelOBJ)
COMPONENT(ChannelSelectUI, UIBase, rows, row, OnClick_Enter, OnClick_Refresh)
COMPONENT(ChannelBox, Component, OnClick_OnChannelChangeBox)

using UserInfo::User;

// ---- a row

void ChannelOBJ::Init(const XQ_CHANNEL& channel, int number) {
  channel_num = number;
  channel_name->SetText(ChannelName(number, channel.channel_type));
  ShowUserCount({.users = channel.current_user_count, .normal = 100, .busy = 200, .max = channel.max_user_count},
                *channel_state);
}
void ChannelOBJ::OnClick_ChannelOBJ() { object().GetInAncestors<ChannelSelectUI>()->ChannelObjSelect(channel_num); }

// ---- choosing

void ChannelSelectUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] {
    for (auto& one : cObj) one->Init(xq_channel[size_t(one->channel_num) - 1], one->channel_num);
  });
}
void ChannelSelectUI::OnOpen(const std::vector<XQ_CHANNEL>& channels) {
  xq_channel = channels;
  int number = 0;
  size_t beginners = 0;  // their channels are listed first
  cObj.Fill(rows, row, channels, [&](ChannelOBJ& one, const XQ_CHANNEL& channel) {
    one.Init(channel, ++number);
    if (channel.channel_type == CHANNEL_TYPE::CT_RANK_CHANNEL) one.object().SetSibling(beginners++);
  });
  ChannelObjSelect(User().my_channel);
}
void ChannelSelectUI::ChannelObjSelect(int number) {
  selectedChannel = number;
  for (auto& one : cObj) one->Mark(one->channel_num == number);
}

void ChannelSelectUI::OnClick_Enter() {
  if (selectedChannel < 1 || size_t(selectedChannel) > xq_channel.size())
    return OpenTextUI(Texts::channel, Texts::chooseChannel);
  if (selectedChannel == User().my_channel) return StepBack(*this);
  const XQ_CHANNEL& channel = xq_channel[size_t(selectedChannel) - 1];
  const CHANNEL_TYPE type = channel.channel_type;
  if (type == CHANNEL_TYPE::CT_RANK_CHANNEL && User().rank > 0) return OpenTextUI(Texts::channel, Texts::onlyBeginners);
  if (channel.current_user_count >= channel.max_user_count) return OpenTextUI(Texts::notice, Texts::noFreeSlot);
  if (type == CHANNEL_TYPE::CT_CLAN_CHANNEL && User().clan_in_grade <= GradeInClan::GRADE_AWAITER)
    return OpenTextUI(Texts::notConnected, Texts::onlyClanMembers);
  Run(GoTo(selectedChannel));
}
void ChannelSelectUI::OnClick_Refresh() { ChooseScreen<ChannelSelectUI>(ChannelListReq{false}); }

// ---- changing the channel

// Without a reply, the server may or may not have changed the channel. Entering the old one again settles it, unless
// the player has been promoted out of it.
static Routine EnterAgain(uint8_t channel) {
  UserInfo::MutableUser().my_channel = channel;
  Send(EnterChannelReq{channel});
  const Expected reply(EnterChannelAck::id);
  if (!co_await WaitForLateReply([&] { return bool(reply); })) co_return;
  if (!reply.As<EnterChannelAck>()->entered) co_await UIManager::GetUI<ChannelSelectUI>(true)->Enter(channel, channel);
}
static void ReturnTo(uint8_t channel) { World::FindComponent<Network_Lobby>()->Run(EnterAgain(channel)); }
int FindFreeChannel(const std::vector<XQ_CHANNEL>& channels, const std::set<int>& refused) {
  constexpr int minFreeSlots = 20;
  auto hasFreeSlots = [&](int number) {
    if (number < 1 || size_t(number) > channels.size() || refused.contains(number)) return false;
    const XQ_CHANNEL& channel = channels[size_t(number) - 1];
    return channel.max_user_count - channel.current_user_count >= minFreeSlots;
  };
  if (User().rank == 0)
    for (int number = lastGeneralChannel + 1; number <= lastBeginnersChannel; ++number)
      if (hasFreeSlots(number)) return number;
  for (int number = 1; size_t(number) <= channels.size(); ++number)
    if (hasFreeSlots(number)) return number;
  return 0;
}
Routine ChannelSelectUI::GoTo(int number) {
  Spinner spinner;
  const uint8_t before = User().my_channel;
  if (!co_await Ask<LeaveChannelAck>(LeaveChannelReq{})) co_return ReturnTo(before);
  co_await Enter(number, before);
}
Routine ChannelSelectUI::Enter(int number, uint8_t before) {
  for (std::set<int> refused; number;) {
    UserInfo::MutableUser().my_channel = uint8_t(number);
    const auto reply = co_await Ask<EnterChannelAck>(EnterChannelReq{User().my_channel});
    if (!reply) co_return ReturnTo(before);
    if (reply->entered) co_return;
    using enum EnterChannelAck::Result;
    if (refused.empty() && number != before)  // the player didn't choose the others
      ShowResultText(Texts::channel, reply->result,
                     {{NotForYou, Texts::onlyBeginners},
                      {OnlyBeginners, Texts::onlyBeginners},
                      {NoSuchChannel, Texts::chooseChannel}});
    refused.insert(number);
    number = before;
    if (!refused.contains(before)) continue;
    const auto list = co_await Ask<ChannelListAck>(ChannelListReq{false});  // players who join a friend have none yet
    number = list ? FindFreeChannel(list->channels, refused) : 0;
  }
  OpenTextUI(Texts::notice, Texts::noFreeSlot, TextUIType::Netwrok, SessionErrorChecker::BackToTitle);
}

void ChannelBox::OnClick_OnChannelChangeBox() { ChooseScreen<ChannelSelectUI>(ChannelListReq{false}); }
