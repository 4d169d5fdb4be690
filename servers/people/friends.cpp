// Friends, friend requests and online states.
#include "servers/people/friends.h"

#include <algorithm>
#include <cctype>

#include "messages/chat.h"
#include "messages/find.h"
#include "messages/friends.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

constexpr size_t maxFriends = 200;

bool AreFriends(const Account& a, const Account& b) {
  return Contains(a.messenger.friends, b.usn) &&
         Contains(b.messenger.friends, a.usn);  // accounts that were reset have lost theirs
}

template <class F>
void EachFriend(Shared& shared, const Account& of, F f) {
  for (int32_t usn : of.messenger.friends) {
    const Account* other = shared.accounts.Find(usn);
    if (other && AreFriends(of, *other)) f(*other);
  }
}

void TellFriends(Player& player) {
  MessengerExFriendListNotice list;
  EachFriend(player.shared, *player.account, [&](const Account& other) {
    const Player* there = FindOnline(player.shared, other);
    XQ_FRIEND& one = list.friends.emplace_back();
    one.nickname = other.user.nick;
    one.state = there ? 1 : 0;
    if (there) one.server = uint8_t(there->server.number);
    if (there) one.channel = there->channel;
    const Room* room = there ? there->room : nullptr;
    if (room && room->id < 256 && !IsSolo(room->state.room_type)) one.room = uint8_t(room->id);
    one.rank = other.user.rank;
    one.emblem_id = other.emblems.current;
    one.title_id = other.titles.current;
    one.nCode = other.user.nCode;
    one.clan = other.clan.clan_name;
  });
  std::stable_partition(list.friends.begin(), list.friends.end(), [](const XQ_FRIEND& one) { return one.state; });
  player.Send(list);
}
void TellFriends(Shared& shared, const Account& other) {
  if (Player* player = FindOnline(shared, other)) TellFriends(*player);
}

void TellRequests(Player& player, const MessengerGetRequestUserFriendListReq& = {}) {
  MessengerGetRequestUserFriendListAck answer;
  for (int32_t usn : player.account->messenger.requests) {
    const Account* from = player.shared.accounts.Find(usn);
    if (!from || from->user.nick == noNickname) continue;  // has deleted the account
    answer.requests.push_back({.nickname = from->user.nick,
                               .rank = from->user.rank,
                               .emblem_id = from->emblems.current,
                               .title_id = from->titles.current,
                               .clan_id = from->clan.clan_name});
  }
  player.Send(answer);
}

template <class Notice>
void TellFriendsOf(Shared& shared, Account& account, bool isOnline) {
  if (std::exchange(account.messenger.isOnline, isOnline) == isOnline) return;
  EachFriend(shared, account,
             [&](const Account& other) { Tell(FindOnline(shared, other), Notice{account.user.nick}); });
}

// The first one means that the client's lobby is open. Before that, the client can't handle chat.
void Open(Player& player, const MessengerExMessengerOpen&) {
  TellFriends(player);
  if (std::exchange(player.isInLobby, true)) return;
  TellFriendsOf<MessengerExLoginNotice>(player.shared, *player.account, true);
  for (const WaitingWhisper& whisper : std::exchange(player.account->messenger.whispers, {}))
    player.Send(MessengerExWhisperAck{0, whisper.from, whisper.text});
}

// --- friend requests

void ForgetRequest(Account& from, Account& to) {
  std::erase(to.messenger.requests, from.usn);
  std::erase(from.messenger.asked, to.usn);
}
void Befriend(Shared& shared, Account& a, Account& b) {
  for (auto [one, other] : {std::pair(&a, &b), std::pair(&b, &a)}) {
    ForgetRequest(*other, *one);
    if (!Contains(one->messenger.friends, other->usn)) one->messenger.friends.push_back(other->usn);
  }
  TellFriends(shared, a);
  TellFriends(shared, b);
}

MessengerRequestUserFriendAck::Result Ask(Player& player, Account* other) {
  using enum MessengerRequestUserFriendAck::Result;
  Account& self = *player.account;
  if (!other || other == &self) return Impossible;
  if (player.SimulatesRefusal()) return Failed;
  if (AreFriends(self, *other) || Contains(other->messenger.requests, self.usn)) return Already;
  if (self.messenger.friends.size() >= maxFriends || other->messenger.friends.size() >= maxFriends) return NotNow;
  if (Contains(self.messenger.requests, other->usn)) {  // both have asked
    Befriend(player.shared, self, *other);
    return Sent;
  }
  other->messenger.requests.push_back(self.usn);
  self.messenger.asked.push_back(other->usn);
  Tell(FindOnline(player.shared, *other), MessengerExAcceptFriendReq{self.user.nick});
  return Sent;
}
void Propose(Player& player, const MessengerExProposeFriendReq& request) {
  const auto result = Ask(player, player.shared.accounts.FindNickname(request.nickname));
  const bool isSent = result == MessengerRequestUserFriendAck::Sent;
  player.Send(
      MessengerExProposeFriendAck{isSent ? MessengerExProposeFriendAck::Sent : MessengerExProposeFriendAck::Refused});
  player.Send(MessengerRequestUserFriendAck{result});
}

void Answer(Player& player, const MessengerExAcceptFriendAck& answer) {
  Account* from = player.shared.accounts.FindNickname(answer.nickname);
  if (!from || !Contains(player.account->messenger.requests, from->usn)) return;
  if (answer.accept) Befriend(player.shared, *player.account, *from);
  else ForgetRequest(*from, *player.account);
}

// Social accounts are identified by their nicknames here.
void NameSocialFriend(Player& player, const PlatformGetNicknameUidReq& request) {
  player.Send(PlatformGetNicknameUidAck{player.shared.accounts.FindNickname(request.uid) ? request.uid : ""});
}

void Unlink(Player&, const FacebookLoginReq&) {}

void EndFriendship(Shared& shared, Account& self, Account& other) {
  std::erase(self.messenger.friends, other.usn);
  if (std::erase(other.messenger.friends, self.usn))
    Tell(FindOnline(shared, other), MessengerExRemoveFriendNotice{self.user.nick});
}
void Remove(Player& player, const MessengerExRemoveFriendReq& request) {
  Account* other = player.shared.accounts.FindNickname(request.nickname);
  if (!other) return;
  player.Send(MessengerExRemoveFriendNotice{other->user.nick});
  EndFriendship(player.shared, *player.account, *other);
}

}  // namespace

void RemoveFriends(Shared& shared, Account& account) {
  for (const int32_t usn : std::vector(account.messenger.friends))
    if (Account* other = shared.accounts.Find(usn)) EndFriendship(shared, account, *other);
  for (const int32_t usn : std::vector(account.messenger.asked))  // otherwise they would show the next nickname
    if (Account* other = shared.accounts.Find(usn)) ForgetRequest(account, *other);
}

void TellFriendsGone(Player& player) {
  constexpr double pause = 5;  // seconds; by then the player is on another server, or has reconnected
  player.shared.network.After(pause, [&shared = player.shared, &account = *player.account] {
    if (!FindOnline(shared, account)) TellFriendsOf<MessengerExLogoutNotice>(shared, account, false);
  });
}

bool IsTaken(Player& player, const std::string& nickname) {
  const Account* known = player.shared.accounts.FindNickname(nickname);
  return known && known != player.account;
}
// Letters and digits, up to the length that the account's data allows. Clients check for forbidden words.
bool IsValidNickname(Player& player, const std::string& nickname) {
  constexpr size_t minSize = 2, maxSize = 12;
  return nickname.size() >= minSize && nickname.size() <= maxSize && !IsTaken(player, nickname) &&
         std::all_of(nickname.begin(), nickname.end(), [](char c) { return std::isalnum(uint8_t(c)); });
}

void Rename(Shared& shared, Account& account, const std::string& nickname) {
  const std::string before = std::exchange(account.user.nick, nickname);
  EachFriend(shared, account, [&](const Account& other) {
    Tell(FindOnline(shared, other), MessengerExCodeNameChangeNotice{.before = before, .now = nickname});
    TellFriends(shared, other);
  });
}

const Handlers friendHandlers = {On<Open>(),   On<TellRequests>(),     On<Propose>(), On<Answer>(),
                                 On<Remove>(), On<NameSocialFriend>(), On<Unlink>()};

}  // namespace servers
