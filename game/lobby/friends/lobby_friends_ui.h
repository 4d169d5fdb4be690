#pragma once
#include "game/common/data/user_info.h"
#include "game/common/ui/list_views.h"
#include "game/common/ui/player_card.h"
#include "game/common/ui/ui_base.h"

enum class FriListType { Friends, SocialFri, Request };

// A friend, a friend from the social network, or a player who has sent a friend request.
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
  std::string fName, uid;  // uid = in the social network
};

struct FriendsList : recycleScrollView {
  void ShowAll(std::vector<XQ_Friend> people, FriListType list);
  void GetItemInfo(Object& cell, int index) override;

 private:
  std::vector<XQ_Friend> all;
  FriListType type = FriListType::Friends;
};

// Lists of friends, friends from the social network, and friend requests.
struct LobbyFriendsUI : UIBase {
  Ref<Toggle> tab1, tab2, tab3;  // friends, social network, requests
  Ref<Object> alarmObj;          // for new requests
  Ref<InputField> searchInputField;
  Ref<FriendsList> XQUContent, FBContent, friRequest;
  std::array<Ref<Object>, 3> nobody;  // shown instead of an empty list
  Ref<Object> Bfacebook;              // signs in to the social network
  Ref<Object> phoneAccount;           // shown if the player signed in with one

  void OnCreate() override;
  void OnOpen() override;
  void Frame() override;
  void ToggleTab(int tab, bool on);
  void FacebookState(bool state);
  void SearchAndRequest();
  void shareBtn();

  void FriendList_Req() { requestAt = 0; }  // requests the friend list again while it is shown
  void RefreshFriendList();                 // after the player's record has changed
  void RequestFriendList_Ack();             // the same for friend requests

 private:
  void ShowSocialFriends();
  void ShowTab(Toggle& tab, FriendsList& list, Object& none, std::vector<XQ_Friend> people, FriListType type);
  double requestAt = 0;  // time of the next request for the friend list
};
