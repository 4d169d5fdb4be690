#include "game/lobby/rewards/ad_mob_manager.h"

#include "game/ground/data/csv_manager.h"
#include "game/ground/data/user_info.h"
#include "game/ground/network/ask.h"
#include "game/ground/platform/rewarded_ads.h"
#include "game/lobby/rewards/reward_popup.h"
#include "game/lobby/rewards/texts.h"
#include "messages/shop.h"

COMPONENT(AdMobManager, Component, state, reward, adBG, OnBtnViewAdClicked)

void AdMobManager::Enabled() {
  const std::string offer = std::to_string(PlatformAdmobRewardReq::offer);
  what = CSVManager::Instance().GetStringItem(CSVList::CashShopList, "ITEMID", offer, "NAME").value_or("");
  reward->SetText(what);
  Hide(adBG);
  if (!isLoaded) loading = Run(CreateAndLoadRewardedAd());
}
Routine AdMobManager::CreateAndLoadRewardedAd() {
  const auto loaded = RewardedAds::Here().Load();
  co_await Until([&] { return loaded.IsThere(); });
  isLoaded = loaded->whyNot.empty();
  state->SetText(isLoaded ? "Ad Loaded" : "Ad Failed To Load");
  if (!isLoaded) Log::Line("HandleRewardedAdFailedToLoad event received with message: {}", loaded->whyNot);
}

void AdMobManager::OnBtnViewAdClicked() {
  if (!isLoaded) return state->SetText("Ad is Not Loaded");
  isLoaded = false;
  state->SetText("View Ad");
  Run(View());
}
Routine AdMobManager::View() {
  Show(adBG);
  const bool isEarned = co_await Watch();
  Hide(adBG);
  loading = Run(CreateAndLoadRewardedAd());
  if (!isEarned) co_return;
  if (co_await IsPaid()) UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_BattlePassReward(what, what, false);
  else OpenTextUI(Texts::notice, Texts::noRewardNow);
}
// Servers only reward a few ads a day and don't reply to the others, so a missing reply doesn't mean a lost connection.
RoutineOf<bool> AdMobManager::IsPaid() {
  constexpr double patience = 5;
  const Spinner spinner;
  const int before = UserInfo::User().salary;
  const double latest = Time::now + patience;
  Send(PlatformAdmobRewardReq{});
  co_await Until([&] { return UserInfo::User().salary > before || Time::now > latest; });
  co_return UserInfo::User().salary > before;
}
// The ad provider may never report the end of an ad.
RoutineOf<bool> AdMobManager::Watch() {
  constexpr double longest = 180;
  const double latest = Time::realNow + longest;
  const auto seen = RewardedAds::Here().Show();
  co_await Until([&] { return seen.IsThere() || Time::realNow > latest; });
  if (!seen.IsThere()) co_return false;
  if (!seen->whyNot.empty()) Log::Line("HandleRewardedAdFailedToShow event received with message: {}", seen->whyNot);
  co_return seen->isEarned;
}
