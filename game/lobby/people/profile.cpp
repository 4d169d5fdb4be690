// Loading a profile. It arrives in six parts in any order, and only one of them names the player. So only one profile
// is requested at a time. If a part arrives twice, the later one counts: the other belongs to an earlier request that
// timed out.
#include "game/lobby/people/profile.h"

#include <set>

#include "game/ground/network/ask.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/people/texts.h"
#include "game/lobby/people/user_profile_ui.h"

namespace {

struct Question {
  explicit Question(std::string nickname) : nickname(std::move(nickname)) { open = this; }
  ~Question() {
    open = nullptr;
    partsMissing = !IsWhole();
  }
  Question(const Question&) = delete;

  bool IsWhole() const { return parts.size() == 6; }
  bool IsOver() const {
    constexpr double settled = .5, lost = 3;  // seconds without a further part
    return isUnknown || (IsWhole() && (!mayMix || Time::now > lastPartAt + settled)) ||
           (!parts.empty() && Time::now > lastPartAt + lost);
  }

  static inline Question* open = nullptr;
  static inline bool partsMissing = false;  // of the last reply; they may still arrive

  const std::string nickname;
  const bool mayMix = partsMissing;
  Profile answer;
  std::set<uint16_t> parts;  // IDs of the messages received
  double lastPartAt = 0;
  bool isUnknown = false;  // no such player
};

template <class Part, Part Profile::*part>
void Take(const Part& notice) {
  if (!Question::open) return;
  Question::open->answer.*part = notice;
  Question::open->parts.insert(Part::id);
  Question::open->lastPartAt = Time::now;
}
void OnInfo(const UserProfileInfoNotice& notice) {
  Question* question = Question::open;
  if (!question) return;
  if (notice.nickname.empty()) question->isUnknown = true;
  else if (!question->mayMix || SameIgnoringCase(notice.nickname, question->nickname))
    Take<UserProfileInfoNotice, &Profile::info>(notice);
}

Routine Bring(std::string nickname) {
  Spinner spinner;
  co_await Until([] { return !Question::open; });
  const Question question(nickname);
  Send(UserProfileReq{nickname});
  Timeout timeout(spinner.Timeout());
  co_await Until([&] { return question.IsOver() || timeout.IsOver(); });
  if (question.isUnknown) OpenTextUI(Texts::notice, Texts::noSuchPlayer);
  else if (question.parts.contains(UserProfileInfoNotice::id)) UIManager::ShowUI<Popup_UserProfileUI>(question.answer);
  else TellSilence();
}
Routine Search(std::string nickname) {
  const auto found = co_await Ask<UserProfileCheckAck>(UserProfileCheckReq{nickname});
  if (!found) co_return;
  if (found->result != UserProfileCheckAck::Nobody) ShowProfile(nickname);
  else OpenTextUI(Texts::notice, Texts::noSuchPlayer);
}
Routine Miss(std::string nickname) {
  constexpr double longest = 60;
  const double until = Time::now + longest;
  const Expected found(UserProfileCheckAck::id);
  Send(UserProfileCheckReq{nickname});
  co_await Until([&] { return found || Time::now > until; });
  if (found && found.As<UserProfileCheckAck>()->result == UserProfileCheckAck::Nobody)
    OpenTextUI(Texts::notice, Texts::noSuchPlayer);
}

}  // namespace

void ShowProfile(const std::string& nickname) { RunInLobby(Bring(nickname)); }
void SearchProfile(const std::string& nickname) { RunInLobby(Search(nickname)); }
void TellIfGone(const std::string& nickname) { RunInLobby(Miss(nickname)); }

const Handlers profileHandlers = {On<OnInfo>(),
                                  On<Take<UserProfileCharacterInfoNotice, &Profile::character>>(),
                                  On<Take<UserProfileWareInfoNotice, &Profile::wares>>(),
                                  On<Take<UserProfileItemInfoNotice, &Profile::items>>(),
                                  On<Take<UserClanIdCardEtcInfoNotice, &Profile::clan>>(),
                                  On<Take<PlatformClanUserRecordNotice, &Profile::clanRecord>>()};
