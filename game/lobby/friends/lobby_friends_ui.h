#pragma once
#include "game/ground/data/user_info.h"
#include "game/ground/ui/list_views.h"
#include "game/ground/ui/player_card.h"
#include "game/ground/ui/ui_base.h"

enum class FriListType { Friends, SocialFri, Request };

// A friend, here or in the social network, or somebody who wants to be one.
struct FriendsInfoOBJ : PlayerCard {
  Ref<Image> face;
  Ref<Label> Uclan, where;
  Ref<Object> honours, LogOff, XQUgridBtnDefault, XQUgridBtnReceive, XQUgridBtnDelete;

  void Init(const XQ_Friend& shown, FriListType list);
  void ProfileView();
  void Whisper();
  void Join();
  void Delete();
  void RequestFriends(bool accept);

 private:
  std::string fName, uid;  // uid: of the social network
};

struct FriendsList : recycleScrollView {
  void ShowAll(std::vector<XQ_Friend> people, FriListType list);
  void GetItemInfo(Object& cell, int index) override;

 private:
  std::vector<XQ_Friend> all;
  FriListType type = FriListType::Friends;
};

// Everybody one knows, and who asks to be a friend.
struct LobbyFriendsUI : UIBase {
  Ref<Toggle> tab1, tab2, tab3;  // friends, those of the social network, requests
  Ref<Object> alarmObj;          // a request that has not been looked at
  Ref<InputField> searchInputField;
  Ref<FriendsList> XQUContent, FBContent, friRequest;
  std::array<Ref<Object>, 3> nobody;  // in place of an empty list
  Ref<Object> Bfacebook;              // signs in to the social network

  void OnCreate() override;
  void OnOpen() override;
  void Frame() override;
  void ToggleTab(int tab, bool on);
  void FacebookState(bool state);
  void SearchAndRequest();
  void shareBtn();

  void FriendList_Req() { askedAt = 0; }  // asks for it anew, where it is shown
  void RefreshFriendList();               // the player's record has changed
  void RequestFriendList_Ack();           // the same for the requests

 private:
  void ShowSocialFriends();
  void ShowTab(Toggle& tab, FriendsList& list, Object& none, std::vector<XQ_Friend> people, FriListType type);
  double askedAt = 0;  // for the friends
};
