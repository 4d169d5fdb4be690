#include "game/platform/facebook_script.h"

#include "engine/app/settings.h"
#include "engine/core/text.h"
#include "game/data/user_info.h"

static const Setting friends{"social_friends", "", "of the social account, who play this, too: UID=NAME; UID=NAME"};
static bool signedIn = false;

bool FacebookScript::IsSignedIn() { return signedIn || UserInfo::User().platform_type == PlatformType::Facebook; }
bool FacebookScript::FacebookLoginToggle(bool on) {
  if (on && Settings::Text("facebook_account").empty()) return false;
  signedIn = on;
  return true;
}
std::vector<FacebookScript::Friend> FacebookScript::Friends() {
  std::vector<Friend> all;
  for (std::string_view rest = friends.Text(); IsSignedIn() && !rest.empty();) {
    std::string_view one = NextPart(rest, ";");
    const std::string uid(Trim(NextPart(one, "=")));
    all.push_back({uid, std::string(Trim(one))});
  }
  return all;
}
