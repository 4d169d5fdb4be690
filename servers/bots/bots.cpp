#include "servers/bots/bots.h"

#include <algorithm>

#include "messages/channels.h"
#include "messages/chat.h"
#include "messages/find.h"
#include "messages/friends.h"
#include "messages/lobby.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/bots/habits.h"
#include "servers/match/start.h"
#include "servers/rooms/rooms.h"

namespace servers {

namespace {

// Number of bots that join a client's room: enough to fill half of it together with the client, but at least three.
long WantedBots(const Room& room) { return std::max(3, room.seatCount / 2 - 1); }

// Seconds without activity before a bot takes its next step.
constexpr int secondsToJoin = 3, secondsToGetReady = 2, secondsToStart = 4, secondsToLoad = 4, secondsOfMatch = 60;
constexpr int secondsToAnswer = 10;    // to a request to join its clan
constexpr int secondsForFriends = 30;  // a new room keeps a seat free for them
constexpr int secondsToReturn = 5;     // for a client that finds a friend's room full
constexpr int secondsAway = 2, secondsToLeave = 20, secondsToGiveUp = 45;

// Gives each bot a different rifle.
void GiveRifle(Account& account, size_t index) {
  constexpr const char* rifles[] = {"A0111", "A0150", "A0120", "A0180", "A0130", "A5787",
                                    "A0170", "A0140", "A5815", "A0160", "A6610"};
  account.AddItem(rifles[index % std::size(rifles)]);
}
// The bot's newest rifle that the mode allows; 0 = none.
int32_t BestGun(const Account& account, const Goods& goods, bool amongSnipers) {
  int32_t newest = 0;
  for (const XQ_ITEM& item : account.items.items) {
    const WeaponRow* gun = goods.FindWeapon(item.itemcode);
    if (gun && gun->place == XQ_WARE::Main && (gun->group == WeaponGroup::Sniper) == amongSnipers) newest = item.iasn;
  }
  return newest;
}

}  // namespace

struct Bots::Bot : Player {
  Bot(Bots& all, const Habits& habits) : Player(all.server), all(all), habits(habits) {}

  bool FightsWithoutClient() const override { return true; }
  void Receive(const Packet& packet) override {
    if (packet.id == XQ_INVITATION_ACK) invitation = Unpack<InvitationAck>(packet.payload);
    if (packet.id == XQ_FORCEDLEAVEROOM_ACK) idle = -30;  // stays away for half a minute
    if (packet.id == XQ_ENTERROOM_NOTICE) idle = 0;
    if (packet.id == XQ_ENTERCHANNEL_NOTICE)  // perhaps a member's friend, who is about to join the room
      server.shared.network.After(0, [this] {
        if (all.IsInTheWay(*this)) Ask(LeaveRoomReq{});
      });
    if (packet.id == XQ_MESSENGER_EX_ACCEPT_FRIEND_REQ)
      friendRequestFrom = Unpack<MessengerExAcceptFriendReq>(packet.payload).nickname;
    if (packet.id == XQ_CLAN_INVITE_ACK) invitedTo = Unpack<ClanInviteAck>(packet.payload).clan;
    if (packet.id == XQ_CLAN_APPLY_MEMBER_LIST_ACK)
      for (auto& one : Unpack<ClanApplyMemberListAck>(packet.payload).applicants) applicants.push_back(one.nickname);
    if (packet.id == XQ_MESSENGER_EX_WHISPER_ACK && whispers++ % 3 == 0)  // answers every third whisper
      whisperedBy = Unpack<MessengerExWhisperAck>(packet.payload).nickname;
  }

  template <class Request>
  void Ask(const Request& request) {
    idle = 0;
    server.Ask(*this, request);
  }

  Bots& all;
  const Habits& habits;
  InvitationAck invitation;
  std::string friendRequestFrom, whisperedBy;
  std::string invitedTo;                // a clan's name
  std::vector<std::string> applicants;  // to the bot's own clan
  int idle = 0, whispers = 0, secondsAlive = 0;
  bool wasInInventory = false;
};

Bots::Bots(GameServer& server) : server(server) {
  for (const Habits& habits : allHabits) {
    if (habits.server != server.number) continue;
    const auto bot = bots.emplace_back(std::make_shared<Bot>(*this, habits));
    Account& account = server.shared.accounts.ByBotName(habits.nickname);
    const bool isNew = account.record.matches == 0;
    const auto& forces = server.shared.goods.forces;
    for (XQ_CHARACTER& character : account.characters.characters)
      character.army = forces[bots.size() % forces.size()].id;
    if (isNew) {
      constexpr int32_t highest = 40;
      account.user.rank = habits.channel == beginners ? 0 : int32_t(bots.size()) * 3 / 2 % highest;
      account.user.nCode = habits.country;
      AddStatistics(account, uint32_t(&habits - allHabits) + 1);  // the ranking shows bots of all servers
      GiveRifle(account, bots.size());
      if (habits.clan) account.clan = {habits.clan, habits.clan, GradeInClan::GRADE_REGULAR};
    }
    server.Admit(*bot, account);
    if (isNew) ShowLatestBadges(*bot);
  }
  CreateBotClans(server.shared);
  for (auto& bot : bots) bot->Ask(EnterChannelReq{bot->habits.channel});
  Act();
  server.shared.network.Every(1, [this] { Act(); });
}

// Collects the emblems and titles that the bot's statistics have earned, and shows the last ones.
void Bots::ShowLatestBadges(Bot& bot) {
  const auto& emblems = bot.account->emblems.emblems;
  const auto& titles = bot.account->titles.titles;
  for (size_t oldCount = 1; oldCount != emblems.size() + titles.size();) {
    oldCount = emblems.size() + titles.size();
    server.Ask(bot, EmblemStateReq{});
  }
  if (!emblems.empty() && !titles.empty())
    server.Ask(bot, SaveMainEmblemNotice{emblems.back().define_id, titles.back().define_id});
}

void Bots::Act() {
  std::shuffle(bots.begin(), bots.end(), random);  // so that it isn't always the same ones that act first
  for (auto& bot : bots)
    server.shared.network.RunGuarded([&] {
      ActInClan(*bot);
      ChooseChannel(*bot);
      Act(*bot);
    });
}

// Clan masters accept all applicants, and bots accept all invitations.
void Bots::ActInClan(Bot& bot) {
  if (!bot.invitedTo.empty()) server.Ask(bot, ClanJoinReq{std::exchange(bot.invitedTo, ""), 1});
  for (const std::string& applicant : std::exchange(bot.applicants, {})) server.Ask(bot, ClanJoinAcceptReq{applicant});
  if (++bot.secondsAlive % secondsToAnswer == 0 && HasApplicants(bot)) server.Ask(bot, ClanApplyMemberListReq{});
}
// Bots follow clients of their clan to the clan channel, and otherwise return to their own after a match elsewhere.
void Bots::ChooseChannel(Bot& bot) {
  if (bot.room) return;
  const uint8_t wanted = !bot.habits.room && HasClientOfClan(bot, clans) ? clans : bot.habits.channel;
  if (wanted != bot.channel) server.Ask(bot, EnterChannelReq{wanted});
}
bool Bots::HasApplicants(const Bot& bot) const {
  const auto& people = server.shared.accounts.All();
  return bot.account->clan.clan_in_grade == GradeInClan::GRADE_ADMIN &&
         std::any_of(people.begin(), people.end(), [&](const Person* person) {
           return FindBy(person->clanData.requests, &ClanRequest::clan, bot.account->clan.clan_name);
         });
}
bool Bots::HasClientOfClan(const Bot& bot, uint8_t channel) const {
  return HasClan(*bot.account) && std::any_of(server.players.begin(), server.players.end(), [&](const Player* player) {
           return player->IsClient() && player->channel == channel &&
                  player->account->clan.clan_name == bot.account->clan.clan_name;
         });
}
// A bot joins a clan room to support a client of its clan, or to match the number of opponents.
bool Bots::WantsClanRoom(const Bot& bot, const Room& room) const {
  const std::string& clan = bot.account->clan.clan_name;
  long own = 0, others = 0;
  bool withClient = false;
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members) {
    ++(member.clan_name == clan ? own : others);
    withClient = withClient || (member.clan_name == clan && server.FindPlayer(member.id)->IsClient());
  }
  return HasClan(*bot.account) && HasClient(room) && !room.isPrivate && room.FreeSeat(clan) < room.seatCount &&
         !IsCrowded(clan, room, 1 + IsNew(room)) && !(own == 0 && MayGetOpponents(room)) &&
         (own < others || (withClient && own < 2));
}
// Whether clients of another clan could still take the other side of a new room.
bool Bots::MayGetOpponents(const Room& room) const {
  return IsNew(room) && std::any_of(server.players.begin(), server.players.end(), [&](const Player* player) {
           return CouldJoin(*player, room) && HasClan(*player->account) &&
                  player->account->clan.clan_name != room.state.members.front().clan_name;
         });
}
// Whether `more` additional bots would take seats that clients of the clan could use.
bool Bots::IsCrowded(const std::string& clan, const Room& room, long more) const {
  const auto isMember = [&](const XQ_GAMEROOM_USERINFO& member) { return member.clan_name == clan; };
  const auto mayCome = [&](const Player* player) {
    return CouldJoin(*player, room) && player->account->clan.clan_name == clan;
  };
  return std::count_if(room.state.members.begin(), room.state.members.end(), isMember) +
             std::count_if(server.players.begin(), server.players.end(), mayCome) + more >
         room.seatCount / 2;
}

// Bots always say that they are bots.
void Bots::Talk(Bot& bot) {
  if (!bot.friendRequestFrom.empty())
    server.Ask(bot, MessengerExAcceptFriendAck{true, std::exchange(bot.friendRequestFrom, "")});
  if (bot.whisperedBy.empty()) return;
  std::string answer = "I'm a bot. Invite me to your room and I'll join you!";
  if (bot.room) answer = "I'm a bot. Come and join me in this room: " + bot.room->title;
  if (bot.room && bot.room->status != Room_Info::Waiting) answer = "I'm a bot, and I'm in a match right now!";
  server.Ask(bot, MessengerExWhisperReq{std::exchange(bot.whisperedBy, ""), answer});
}

void Bots::EquipGun(Bot& bot) {
  // Read-only access, which doesn't mark the account as changed (see TrackedAccount).
  const Account& account = *std::as_const(bot.account);
  const bool amongSnipers = bot.room && bot.room->state.room_type == EGameModeType::MODETYPE_SNIPER;
  const int32_t gun = BestGun(account, server.shared.goods, amongSnipers);
  const auto hasIt = [gun](const XQ_WARE& ware) { return ware.iware[XQ_WARE::Main] == gun; };
  if (!gun || std::all_of(account.wares.wares.begin(), account.wares.wares.end(), hasIt)) return;
  for (XQ_WARE& ware : bot.account->wares.wares) ware.iware[XQ_WARE::Main] = gun;
}

void Bots::Act(Bot& bot) {
  ++bot.idle;
  Talk(bot);
  EquipGun(bot);
  if (!bot.room) return ActInLobby(bot);
  if (bot.room->isQuickMatch && !HasClient(*bot.room)) return bot.Ask(LeaveRoomReq{});
  if (bot.room->IsCaptain(bot.id)) return ActAsCaptain(bot);
  ActAsMember(bot);
}

void Bots::ActInLobby(Bot& bot) {
  if (bot.idle < secondsToJoin) return;
  if (bot.habits.room) return CreateOwnRoom(bot);
  if (bot.invitation.room) {
    InvitationAck invitation = std::exchange(bot.invitation, {});
    return bot.Ask(EnterRoomReq{invitation.password, invitation.room});
  }
  for (auto& [id, room] : server.rooms) {
    if (room.channel != bot.channel && HasOwnBots(room.channel)) continue;
    bool wanted = bot.habits.onlyRoom ? room.title == bot.habits.onlyRoom : WantsCompany(room);
    if (IsForClans(room.state.room_type)) wanted = WantsClanRoom(bot, room);
    if (!wanted || room.status != Room_Info::Waiting || room.state.members.size() >= room.seatCount) continue;
    if (room.channel != bot.channel) MoveToChannel(bot, room.channel);
    return bot.Ask(EnterRoomReq{"", id});
  }
}
bool Bots::HasOwnBots(uint8_t channel) const {
  return std::any_of(bots.begin(), bots.end(), [&](auto& bot) { return bot->habits.channel == channel; });
}

void Bots::LeaveAbandoned(Bot& bot) {
  if (server.shared.network.Now() >= bot.room->clientLeftAt + secondsToReturn) bot.Ask(LeaveRoomReq{});
}

void Bots::ActAsCaptain(Bot& bot) {
  Room& room = *bot.room;
  if (!bot.habits.room && !HasClient(room)) return LeaveAbandoned(bot);
  if (room.status == Room_Info::Waiting) {
    if (bot.idle >= secondsToStart && room.CanStart()) return bot.Ask(GameStartReq{});
    if (bot.idle >= secondsToGiveUp && HasClient(room)) bot.Ask(LeaveRoomReq{});  // another member becomes captain
  } else if (!HasClientInMatch(server, room)) {  // so no client reports that the match has loaded or ended
    if (room.status == Room_Info::Loading && bot.idle >= secondsToLoad) BeginMatch(server, room);
    if (bot.idle < secondsOfMatch) return;
    bot.idle = 0;
    EndMatch(server, room);
  } else {
    bot.idle = 0;  // after the match, clients still look at the results
  }
}

// Whether a member's friend or clan needs the bot's seat.
bool Bots::IsInTheWay(const Bot& bot) const {
  const Room* room = bot.room;
  if (!room || room->status != Room_Info::Waiting || room->IsCaptain(bot.id) || !HasClient(*room)) return false;
  if (IsForClans(room->state.room_type)) return IsCrowded(bot.account->clan.clan_name, *room, 0);
  return room->state.members.size() >= room->seatCount && HasFriendOutside(*room);
}

void Bots::ActAsMember(Bot& bot) {
  if (bot.room->status != Room_Info::Waiting) return;
  using enum StatusType;
  const StatusType status = bot.room->Find(bot.id)->ready;
  const bool isCalled = bot.channel != clans && HasClientOfClan(bot, clans);
  if (IsInTheWay(bot)) return bot.Ask(LeaveRoomReq{});
  if ((!bot.habits.onlyRoom || isCalled) && !HasClient(*bot.room)) return LeaveAbandoned(bot);
  const bool looksAround = bot.habits.restless && !bot.wasInInventory;
  if (status == None && bot.idle >= secondsToGetReady) {
    bot.Ask(GameReadyReq{looksAround ? Inventory : Ready});
  } else if (status == Inventory && bot.idle >= secondsAway) {
    bot.Ask(GameReadyReq{Other});
  } else if (status == Other && bot.idle >= secondsAway) {
    bot.wasInInventory = true;
    bot.Ask(GameReadyReq{None});
  } else if (bot.habits.restless && status == Ready && bot.idle >= secondsToLeave && !bot.room->CanStart()) {
    bot.Ask(LeaveRoomReq{});  // comes back later and is ready at once
  }
}

void Bots::CreateOwnRoom(Bot& bot) {
  const Habits& habits = bot.habits;
  const std::string password = habits.password;
  bot.Ask(CreateRoomReq{.mode = habits.mode,
                        .name = habits.room,
                        .maxUsers = habits.maxMembers,
                        .autoFire = true,
                        .isPrivate = !password.empty(),
                        .password = password,
                        .observers = habits.observers,
                        .intrude = true});
}

bool Bots::HasClient(const Room& room) const {
  return std::any_of(server.players.begin(), server.players.end(),
                     [&](const Player* player) { return player->room == &room && player->IsClient(); });
}

// Bots keep a seat free for clients that could join.
bool Bots::CouldJoin(const Player& player, const Room& room) {
  return player.IsClient() && !player.room && player.channel == room.channel;
}
// Whether a friend of one of the room's clients is in the channel and could join.
bool Bots::HasFriendOutside(const Room& room) const {
  const auto& all = server.players;
  return std::any_of(all.begin(), all.end(), [&](const Player* player) {
    return CouldJoin(*player, room) && std::any_of(all.begin(), all.end(), [&](const Player* member) {
             return member->room == &room && member->IsClient() &&
                    Contains(member->account->messenger.friends, player->account->usn);
           });
  });
}
bool Bots::IsNew(const Room& room) const { return server.shared.network.Now() < room.createdAt + secondsForFriends; }
bool Bots::WantsCompany(const Room& room) const {
  const auto isBot = [&](const XQ_GAMEROOM_USERINFO& member) { return !server.FindPlayer(member.id)->IsClient(); };
  const bool keepsSeat = IsNew(room) || std::any_of(server.players.begin(), server.players.end(),
                                                    [&](const Player* player) { return CouldJoin(*player, room); });
  return HasClient(room) && !room.isPrivate && room.state.members.size() + keepsSeat < room.seatCount &&
         std::count_if(room.state.members.begin(), room.state.members.end(), isBot) < WantedBots(room);
}

}  // namespace servers
