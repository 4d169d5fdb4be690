#pragma once
#include "game/data/user_info.h"
#include "game/ui/list_views.h"
#include "game/ui/player_card.h"
#include "game/ui/ui_base.h"

// A friend, or somebody who wants to be one.
struct FriendsInfoOBJ : PlayerCard {
  Ref<Image> face;
  Ref<Label> Uclan, where;
  Ref<Object> honours, LogOff, XQUgridBtnDefault, XQUgridBtnReceive, XQUgridBtnDelete;

  void Init(const XQ_Friend& shown, bool asks);
  void ProfileView();
  void Whisper();
  void Join();
  void Delete();
  void RequestFriends(bool accept);

 private:
  std::string fName;
};

struct FriendsList : recycleScrollView {
  void ShowAll(const OrderedMap<std::string, XQ_Friend>& people, bool ask);
  void GetItemInfo(Object& cell, int index) override;

 private:
  std::vector<XQ_Friend> all;
  bool asking = false;
};

// Everybody one knows, and who asks to be a friend.
struct LobbyFriendsUI : UIBase {
  Ref<Toggle> tab1, tab3;  // friends, requests
  Ref<Object> alarmObj;    // a request that has not been looked at
  Ref<InputField> searchInputField;
  Ref<FriendsList> XQUContent, friRequest;
  std::array<Ref<Object>, 2> nobody;  // in place of an empty list

  void OnOpen() override;
  void OnClose() override;
  void Frame() override;
  void ToggleTab(int tab, bool on);
  void SearchAndRequest();
  void shareBtn();

  void RefreshFriendList();      // the player's record has changed
  void RequestFriendList_Ack();  // the same for the requests

 private:
  double asked = 0;  // when, for the friends
};
