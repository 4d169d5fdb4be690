#include "game/match/flow/match_entry.h"

#include "game/common/data/clan_data.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/effects/effect.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/flow/texts.h"
#include "game/match/flow/training.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rounds.h"

constexpr double secondsBetweenTries = .5;

// ---- joining

void MatchEntry::CharactersCreated() {
  areCharactersCreated = true;
  if (Util::IsTraining()) match.Run(StartTraining());
}
Routine MatchEntry::StartTraining() {
  co_await NextFrame();
  Start();
  Entered(UserInfo::GameID);
}

void MatchEntry::SendRequest() {
  isRequested = true;
  sinceRequest = 0;
  Send(PlatformIngamePossibleCheckReq{});
}
void MatchEntry::Allowed() {
  if (!std::exchange(isRequested, false) || Util::IsTraining() || entering) return;
  entering = match.Run(Enter(enteredAt > 0 ? 0 : secondsBetweenTries));
}

// Repeats the request on the same connection, since a reply may take longer than the time between two tries. Reconnects
// after some tries, since the network may have changed.
Routine MatchEntry::Enter(double wait) {
  constexpr int triesOnOneConnection = 6;
  auto net = GameNet::Instance();
  const double startedAt = Time::now;
  co_await Seconds(wait);  // characters are created in the meantime
  co_await Until([this] { return areCharactersCreated; });
  for (int tries = 0; enteredAt <= startedAt && Character::MyPlayer; ++tries) {
    if (!net->TCP.IsConnected()) co_return SessionErrorChecker::InputErrorMsg(ConnectionLoss::ClosedByServer);
    if (tries % triesOnOneConnection == 0) net->UDP.Connect(net->dedicate_server_ip, net->dedicate_port);
    EnterMatchServer();
    co_await Seconds(secondsBetweenTries);
  }
}
void MatchEntry::EnterMatchServer() const {
  constexpr int roomsOfAChannel = 10000;
  const GameRoomData& room = UserInfo::Room();
  const XQ_GAMEROOM_USERINFO* me = UserInfo::Room().Find(UserInfo::GameID);
  const int roomId = UserInfo::User().my_channel * roomsOfAChannel + room.room_id;
  Log::Detail(fmt::format("dedicate_roomid : {}", roomId));
  InGameSend::Send(EnterReq{.user = UserInfo::GameID,
                            .room = roomId,
                            .account = UserInfo::User().my_usn,
                            .team = Character::MyPlayer->GetTeamFlag(),
                            .clan = UserInfo::Clan().clan_name,
                            .pos = me ? me->pos : uint8_t(0)});
}
void MatchEntry::Entered(uint16_t user) {
  if (user != UserInfo::GameID) return;
  const bool isFirstTime = std::exchange(enteredAt, Time::now) == 0;
  if (const Ref<Character>& me = Character::MyPlayer; me && me->Inven)
    me->Inven->SendType();  // may have been chosen while the connection was lost
  if (match.end.HasEnded() || !isFirstTime) return;
  InGameSend::ReadyToSend = true;
  Send(EndDataLoadingReq{});
}

// ---- the start

struct Briefing {
  const char* sound;
  int text;
};
static const Briefing* BriefingFor(eMISSIONMODE mission, eTEAMFLAG side) {
  static const std::map<std::pair<eMISSIONMODE, eTEAMFLAG>, Briefing> briefings = {
      {{eMISSIONMODE::PLUNDER, eTEAMFLAG::BLUETEAM}, {"takeback_blue_brief", Texts::guardLoot}},
      {{eMISSIONMODE::PLUNDER, eTEAMFLAG::REDTEAM}, {"takeback_red_brief", Texts::stealLoot}},
      {{eMISSIONMODE::ESCAPE, eTEAMFLAG::BLUETEAM}, {"escape_blue_brief", Texts::stopRed}},
      {{eMISSIONMODE::ESCAPE, eTEAMFLAG::REDTEAM}, {"escape_red_brief", Texts::escape}},
      {{eMISSIONMODE::BLASTING, eTEAMFLAG::BLUETEAM}, {"destroy_blue_brief", Texts::guardAreas}},
      {{eMISSIONMODE::BLASTING, eTEAMFLAG::REDTEAM}, {"destroy_red_brief", Texts::plantBomb}},
  };
  const auto found = briefings.find({mission, side});
  return found == briefings.end() ? nullptr : &found->second;
}

void MatchEntry::Start() {
  if (!Character::MyPlayer) return;  // the player is being told that they can't take part
  hasBegun = true;
  AllowActions(true);
  UIManager::CloseUI<NoticeUI>();
  MiniScoreUI& clock = *InGameUI::instance->miniScoreUI;
  if (!clock.IsRunning()) clock.StartTimeUI(clock.GameTime);  // the server's timer may arrive late
  const Character& me = *Character::MyPlayer;
  const Briefing* briefing = me.isObserver ? nullptr : BriefingFor(me.PlayData.MissionMode, me.PlayData.TeamFlag);
  if (briefing) {
    Effect::Create("Sound2D", briefing->sound, nullptr, 0, Effect::SoundType::Radio);
    MissionUI::ShowResoultMessage(briefing->text);
  }
  if (Util::IsTraining()) {
    InGameUI::instance->weaponInfoUI->AppearChangeBtn(true);
    Training::BeginTutorial();
  }
}

void MatchEntry::WaitForNextRound() {
  if (!Character::MyPlayer) return;
  hasBegun = true;
  AllowActions(true);
  UIManager::CloseUI<NoticeUI>();
  Character& me = *Character::MyPlayer;
  if (!HasRounds(Util::CurrentGameMode) || me.isObserver || me.hasRespawned) return;  // already in the round
  InputBlock::All = true;
  if (me.Inven) me.Inven->Hide();
  me.Status.IsWatch = true;
  InGameSend::useType = {};  // no weapons wear out until the player respawns
  me.Status.Current.HP = 0;  // set directly, because nobody takes damage between rounds
  InGameUI::instance->hpUI->Attack(0, false);
  InGameUI::instance->Death();
  InGameUI::instance->weaponInfoUI->AppearChangeBtn(true);
  InGameUI::instance->scoreUI->UpdateDeadUser(me, true);
  MissionUI::ShowResoultMessage(Texts::fightsNextRound);
}

// ---- reconnecting

void MatchEntry::Watch(float seconds) {
  constexpr float maxSilence = 2, maxPause = 10, requestTimeout = 5, noticeAfter = 6, giveUpAfter = 90;
  const bool wasSuspended = Time::now > std::exchange(watchedAt, Time::now) + maxSilence;
  if (Util::IsTraining() || !Character::MyPlayer) return;
  sinceRequest += seconds;
  if (enteredAt == 0 && isRequested && sinceRequest >= requestTimeout) SendRequest();
  if (enteredAt > 0 && wasSuspended) {
    GameNet::Instance()->UDP.Disconnect();  // otherwise, all shots since then would be heard at once
    SendRequest();
  }
  silence = InGameSend::ReadyToSend ? silence + seconds : 0;
  const bool isBetweenRounds =
      !InGameSend::ReadyToSend && TakesPart() && !match.end.HasEnded() && !UIManager::IsOpen<TextUI>();
  pause = isBetweenRounds ? pause + seconds : 0;
  const float overdue = std::max(silence, pause - maxPause);
  waiting = hasBegun || match.end.HasEnded() ? 0 : waiting + seconds;
  if (waiting > giveUpAfter) return GiveUp(ConnectionLoss::NoReply);  // the game server starts matches much earlier
  if (overdue <= maxSilence) {
    if (std::exchange(isSilenceShown, false)) UIManager::CloseUI<NoticeUI>();
    return;
  }
  if (overdue > noticeAfter && !std::exchange(isSilenceShown, true)) OpenNoticeUI(Texts::pleaseWait, Texts::connecting);
  if (overdue > giveUpAfter) return GiveUp(ConnectionLoss::MatchTimeout);  // what the player sees is long out of date
  if (!GameNet::Instance()->TCP.IsConnected() && !UIManager::IsOpen<TextUI>())
    return GiveUp(ConnectionLoss::ClosedByServer);
  if (sinceRequest >= secondsBetweenTries) SendRequest();
}
void MatchEntry::GiveUp(ConnectionLoss why) {
  silence = pause = waiting = 0;
  SessionErrorChecker::InputErrorMsg(why);
  Network_Ingame::DisconnectDedicate();
}
