// Loading a profile. It arrives in six parts in any order, and only one of them names the player. So only one profile
// is requested at a time. If a part arrives twice, the later one counts: the other belongs to an earlier request that
// timed out.
#include "game/lobby/people/profile.h"

#include <set>

#include "game/common/network/ask.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/people/texts.h"
#include "game/lobby/people/user_profile_ui.h"

namespace {

struct ProfileRequest {
  explicit ProfileRequest(std::string nickname) : nickname(std::move(nickname)) { current = this; }
  ~ProfileRequest() {
    current = nullptr;
    partsMissing = !IsWhole();
  }
  ProfileRequest(const ProfileRequest&) = delete;

  bool IsWhole() const { return parts.size() == 6; }
  bool IsOver() const {
    constexpr double settled = .5, lost = 3;  // seconds without a further part
    return isUnknown || (IsWhole() && (!mayBeStale || Time::now > lastPartAt + settled)) ||
           (!parts.empty() && Time::now > lastPartAt + lost);
  }

  static inline ProfileRequest* current = nullptr;
  static inline bool partsMissing = false;  // of the last reply; they may still arrive

  const std::string nickname;
  const bool mayBeStale = partsMissing;
  Profile profile;
  std::set<uint16_t> parts;  // ids of the messages received
  double lastPartAt = 0;
  bool isUnknown = false;  // no such player
};

template <class Part, Part Profile::*part>
void Take(const Part& notice) {
  if (!ProfileRequest::current) return;
  ProfileRequest::current->profile.*part = notice;
  ProfileRequest::current->parts.insert(Part::id);
  ProfileRequest::current->lastPartAt = Time::now;
}
void OnInfo(const UserProfileInfoNotice& notice) {
  ProfileRequest* request = ProfileRequest::current;
  if (!request) return;
  if (notice.nickname.empty()) request->isUnknown = true;
  else if (!request->mayBeStale || SameIgnoringCase(notice.nickname, request->nickname))
    Take<UserProfileInfoNotice, &Profile::info>(notice);
}

Routine LoadProfile(std::string nickname) {
  Spinner spinner;
  co_await Until([] { return !ProfileRequest::current; });
  const ProfileRequest request(nickname);
  Send(UserProfileReq{nickname});
  Timeout timeout(spinner.Timeout());
  co_await Until([&] { return request.IsOver() || timeout.IsOver(); });
  if (request.isUnknown) OpenTextUI(Texts::notice, Texts::noSuchPlayer);
  else if (request.parts.contains(UserProfileInfoNotice::id)) UIManager::ShowUI<Popup_UserProfileUI>(request.profile);
  else ReportTimeout();
}
Routine Search(std::string nickname) {
  const auto found = co_await Ask<UserProfileCheckAck>(UserProfileCheckReq{nickname});
  if (!found) co_return;
  if (found->result != UserProfileCheckAck::Nobody) ShowProfile(nickname);
  else OpenTextUI(Texts::notice, Texts::noSuchPlayer);
}
Routine CheckPlayerExists(std::string nickname) {
  constexpr double timeout = 60;
  const double until = Time::now + timeout;
  const Expected found(UserProfileCheckAck::id);
  Send(UserProfileCheckReq{nickname});
  co_await Until([&] { return found || Time::now > until; });
  if (found && found.As<UserProfileCheckAck>()->result == UserProfileCheckAck::Nobody)
    OpenTextUI(Texts::notice, Texts::noSuchPlayer);
}

}  // namespace

void ShowProfile(const std::string& nickname) { RunInLobby(LoadProfile(nickname)); }
void SearchProfile(const std::string& nickname) { RunInLobby(Search(nickname)); }
void WarnIfPlayerIsGone(const std::string& nickname) { RunInLobby(CheckPlayerExists(nickname)); }

const Handlers profileHandlers = {On<OnInfo>(),
                                  On<Take<UserProfileCharacterInfoNotice, &Profile::character>>(),
                                  On<Take<UserProfileWareInfoNotice, &Profile::wares>>(),
                                  On<Take<UserProfileItemInfoNotice, &Profile::items>>(),
                                  On<Take<UserClanIdCardEtcInfoNotice, &Profile::clan>>(),
                                  On<Take<PlatformClanUserRecordNotice, &Profile::clanRecord>>()};
