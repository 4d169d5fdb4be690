#include "game/lobby/rewards/ad_mob_manager.h"

#include "engine/app/settings.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/lobby/rewards/reward_popup.h"
#include "game/lobby/rewards/texts.h"
#include "messages/shop.h"

COMPONENT(AdMobManager, Component, state, reward, adBG, OnBtnViewAdClicked)

static const Setting application{"ads_application", "saltyard", "id of the game at the provider of ads"};
static const Setting unit{"ads_unit", "saltyard/reward", "id of rewarded ads at the provider"};

void AdMobManager::Created() { RewardedAds::Get().Start(application.Text()); }
void AdMobManager::Enabled() {
  const std::string offer = std::to_string(PlatformAdmobRewardReq::offer);
  rewardName = CSVManager::Instance().GetStringItem(CSVList::CashShopList, "ITEMID", offer, "NAME").value_or("");
  reward->SetText(rewardName);
  Hide(adBG);
  if (!isLoaded) loading = Run(CreateAndLoadRewardedAd());
}
Routine AdMobManager::CreateAndLoadRewardedAd() {
  const auto loaded = RewardedAds::Get().Load(unit.Text());
  co_await Until([&] { return loaded.IsReady(); });
  isLoaded = loaded->error.empty();
  state->SetText(isLoaded ? "Ad Loaded" : "Ad Failed To Load");
  if (!isLoaded) Log::Line("HandleRewardedAdFailedToLoad event received with message: {}", loaded->error);
}

void AdMobManager::OnBtnViewAdClicked() {
  if (!isLoaded) return state->SetText("Ad is Not Loaded");
  isLoaded = false;
  state->SetText("View Ad");
  const auto ad = RewardedAds::Get().Show();
  Run(CoverScreen(ad));
  GameNet::Instance()->Run(Reward(ad, rewardName));  // the shop may close or the connection be lost meanwhile
}
// The ad provider may never report the end of an ad, so the screen is uncovered after a while. The reward still comes
// if the player has only kept the ad open for longer.
Routine AdMobManager::CoverScreen(AsyncResult<RewardedAds::Seen> ad) {
  constexpr double maxDuration = 180;
  Show(adBG);
  const double deadline = Time::realNow + maxDuration;
  co_await Until([&] { return ad.IsReady() || Time::realNow > deadline; });
  Hide(adBG);
  loading = Run(CreateAndLoadRewardedAd());
}
Routine AdMobManager::Reward(AsyncResult<RewardedAds::Seen> ad, std::string name) {
  const int account = UserInfo::User().my_usn;
  co_await Until([&] { return ad.IsReady(); });
  if (!ad->error.empty()) Log::Line("HandleRewardedAdFailedToShow event received with message: {}", ad->error);
  if (!ad->isEarned) co_return;
  Log::Detail("HandleRewardedAdRewarded event received for " + name);
  if (co_await IsRewarded(account))
    UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_BattlePassReward(name, name, false);
  else OpenTextUI(Texts::notice, Texts::noRewardNow);
}
// Servers only reward a few ads a day and don't reply to the others, so a missing reply doesn't mean a lost connection.
// After a lost connection, the reward is requested again at the next sign-in, unless it has been paid.
RoutineOf<bool> AdMobManager::IsRewarded(int account) {
  constexpr double timeout = 5;
  const auto isOnline = [account] {
    return UserInfo::User().my_usn == account && Util::IsInLobby() && GameNet::Instance()->TCP.IsConnected();
  };
  co_await Until(isOnline);
  const int before = UserInfo::User().salary;
  const auto isRewarded = [before] { return UserInfo::User().salary > before; };
  for (; !isRewarded(); co_await Until(isOnline)) {
    const Spinner spinner;
    const double deadline = Time::now + timeout;
    Send(PlatformAdmobRewardReq{});
    co_await Until([&] { return isRewarded() || !isOnline() || Time::now > deadline; });
    if (isOnline()) co_return isRewarded();
  }
  co_return true;
}
