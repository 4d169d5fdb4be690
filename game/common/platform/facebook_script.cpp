/*
 * Uses an account of the social network in two ways. FacebookAutoLogin signs in to the game
 * through AccountScript::SignIn and passes own.id on to VarnIDScript. Link only signs in to the
 * network, takes over the email address and raises linked. The running Link is held in linking, so
 * that another toggle or the leaving event can stop it.
 */
#include "game/common/platform/facebook_script.h"

#include "engine/app/settings.h"
#include "engine/core/text.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/texts.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "messages/friends.h"

COMPONENT(FacebookScript, Component)

static const Setting friends{"social_friends", "",
                             "friends on the social network who play the game: UID=NAME; UID=NAME"};
static constexpr const char* permissions = "public_profile email";
static AccountService& Network() { return AccountServices::Get().facebook; }

// A late reply must neither change the next player's record nor open a message during a match.
void FacebookScript::Created() {
  LoadSceneManager::leaving.Add(this, [this] { linking.Stop(); });
}

void FacebookScript::FacebookInitialize() {
  isInitialized = true;
  Network().Activate();
}
void FacebookScript::FacebookAutoLogin() { VarnIDScript::Instance()->Begin(PlatformType::Facebook, AutoLogin()); }
Routine FacebookScript::AutoLogin() {
  if (co_await SignIn(&Network(), permissions))
    co_await VarnIDScript::Instance()->VarID_FaceBookLogin(own.id, Email("social"));
}

// Players who signed in with another account keep it.
void FacebookScript::FacebookLoginToggle(bool on) {
  linking.Stop();
  if (on) return void(linking = Run(Link()));
  // The id must be read before SignOut, after which SignedInAs gives "". Nothing is sent for
  // players whose game account is the network's own.
  if (UserInfo::User().platform_type != PlatformType::Facebook && IsSignedIn())
    Send(FacebookLoginReq{.uid = Network().SignedInAs()});
  Network().SignOut();
  linked();
}
Routine FacebookScript::Link() {
  const auto answer = Network().SignIn({.permissions = permissions});
  co_await Until([&] { return answer.IsReady(); });
  // A cancelled sign-in opens no message, since the player already knows.
  if (answer->kind == AccountService::Answer::Refused) OpenTextUI(Texts::notice, Texts::socialSignInFailed);
  if (!answer->email.empty()) UserInfo::MutableUser().User_email = answer->email;
  linked();
}
bool FacebookScript::IsSignedIn() const { return !Network().SignedInAs().empty(); }
std::vector<FacebookScript::Friend> FacebookScript::Friends() const {
  std::vector<Friend> all;
  // With "7=A; 8=B" this adds {7, A} and {8, B}: NextPart takes each part off the front, and Trim
  // drops the space after the semicolon. When signed out, the list is empty.
  for (std::string_view rest = friends.Text(); IsSignedIn() && !rest.empty();) {
    std::string_view one = NextPart(rest, ";");
    const std::string uid(Trim(NextPart(one, "=")));
    all.push_back({uid, std::string(Trim(one))});
  }
  return all;
}
