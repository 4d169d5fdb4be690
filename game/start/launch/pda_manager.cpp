#include "game/start/launch/pda_manager.h"

#include <algorithm>

#include "engine/text/formatting.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/quit.h"
#include "game/common/ui/message_boxes.h"
#include "game/start/launch/core.h"
#include "game/start/launch/download_ui.h"
#include "game/start/launch/texts.h"

COMPONENT(PDAManager, Component)

using enum PADError;
using PackStatus = AssetDelivery::PackStatus;

// The game can't run without the missing packs, so it quits if the player refuses.
static RoutineOf<bool> ConfirmDownload(std::string title, std::string size) {
  const bool isConfirmed = co_await Popup_ReadyTextUI::Confirm(title, size);
  if (!isConfirmed) SignOutAndQuit();
  co_return isConfirmed;
}

static std::string SecondsSince(double time) { return std::to_string(int(Time::now - time)); }

RoutineOf<PADError> PDAManager::Test_AssetPackDownload() {
  const Names packs = MakeCheckList();
  const Names missing = co_await Make_AssetPackDownloadList(packs);
  if (downSize > 0) {
    if (!co_await ConfirmDownload("DOWNLOAD AssePacks SIZE", GetDownloadSizeString(downSize))) co_return Canceled;
    UIManager::OpenUI<DownloadUI>();
    startTime = Time::now;
    const PADError error = co_await Proc_DownloadAssetPacks(missing);
    if (error != NoError && error != BundleUnavailable) co_return error;  // the packs before it are still loaded
    if (error == NoError)
      Analytics::LogEvent("g_patch_success", {{"g_patch_id", appVersion},
                                              {"g_duration", SecondsSince(startTime)},
                                              {"g_patch_placement", GetDownloadSizeString(downSize)}});
  }
  co_return co_await LoadAssetLoop(packs);
}

void PDAManager::ReportFailure(PADError error) const {
  const double percent = downSize ? double(downloadingSize) / double(downSize) * 100 : 0;
  // The event's name ends with a space.
  Analytics::LogEvent("g_patch_fail ", {{"g_patch_id", appVersion},
                                        {"g_duration", SecondsSince(startTime)},
                                        {"g_patch_placement", GetDownloadSizeString(downloadingSize)},
                                        {"g_patch_percent", fmt::format("{:.2f} %", percent)},
                                        {"g_patch_size", GetDownloadSizeString(downSize)},
                                        {"g_patch_reason", NameOf(error)}});
}

// All packs in the store, and those that the game can't do without.
PDAManager::Names PDAManager::MakeCheckList() {
  Names all = AssetDelivery::Packs();
  const auto list = AssetCache::Load<TextAsset>("bundleNameList");
  std::string_view rest = list ? std::string_view(list->text) : "";
  while (!rest.empty()) {
    const std::string name(NextPart(rest, ",\r\n"));
    if (!name.empty() && std::find(all.begin(), all.end(), name) == all.end()) all.push_back(name);
  }
  return all;
}

RoutineOf<PDAManager::Names> PDAManager::Make_AssetPackDownloadList(Names packs) {
  Names missing;
  downSize = 0;
  for (size_t i = 0; i < packs.size();) {
    const PackStatus status = AssetDelivery::StatusOf(packs[i]);
    const auto size = status == PackStatus::Completed ? 0 : AssetDelivery::DownloadSize(packs[i]);
    if (!size) {  // until the store answers
      UIManager::OpenUI<DownloadUI>();
      UIManager::GetUI<DownloadUI>(true)->uiProgress->SetText(GetText(Texts::downloadFailed));
      co_await Seconds(5);
      continue;
    }
    if (status != PackStatus::Completed) {
      AssetDelivery::Remove(packs[i]);
      missing.push_back(packs[i]);
      downSize += *size;
    }
    ++i;
  }
  co_return missing;
}

RoutineOf<PADError> PDAManager::Proc_DownloadAssetPacks(Names missing) {
  constexpr int maxTries = 5;
  requests = missing.size();
  requestCnt = 1;
  int64_t completed = downloadingSize = 0;  // bytes of the packs before this one
  for (int tries = 1; requestCnt <= requests;) {
    const std::string& pack = missing[requestCnt - 1];
    PackDownload download(pack);
    co_await RunDownload(&download);
    downloadingSize = completed + download.Received();
    if (download.Error() == BundleUnavailable && tries++ < maxTries) {
      co_await Seconds(1);
      continue;
    }
    if (download.Error() != NoError) co_return download.Error();
    if (AssetDelivery::StatusOf(pack) != PackStatus::Completed) {
      const std::string size = GetDownloadSizeString(AssetDelivery::DownloadSize(pack).value_or(0));
      if (!co_await ConfirmDownload("Re try download", size)) co_return Canceled;
      continue;
    }
    tries = 1;
    ++requestCnt;
    completed = downloadingSize;
  }
  co_return NoError;
}
Routine PDAManager::RunDownload(PackDownload* download) {
  using Status = PackDownload::Status;
  for (; !download->IsDone(); co_await NextFrame()) {
    download->Continue();
    const Status status = download->GetStatus();
    if (status == Status::WaitingForWifi) AssetDelivery::AllowMobileData();
    const char* what = status == Status::Pending ? "Ready" : status == Status::Failed ? "Failed" : "Downloading..";
    ShowProgress(what, download->Progress());
  }
}

RoutineOf<PADError> PDAManager::LoadAssetLoop(Names packs) {
  std::erase_if(packs, [](const std::string& pack) { return Content::HasPack(pack); });
  requests = packs.size();
  for (requestCnt = 1; requestCnt <= requests; ++requestCnt) {
    ShowProgress("Loading..", 1);
    co_await NextFrame();
    if (AssetDelivery::StatusOf(packs[requestCnt - 1]) != PackStatus::Completed) co_return BundleUnavailable;
    auto pack = AssetPack::Open(AssetDelivery::FileOf(packs[requestCnt - 1]));
    if (!pack) {
      AssetDelivery::Remove(packs[requestCnt - 1]);  // the next start downloads it again
      co_return AssetBundleLoadingError;
    }
    Content::Add(pack);
  }
  if (requests) AssetCache::DropUnused();  // the packs may contain newer versions
  co_return NoError;
}

void PDAManager::ShowProgress(const std::string& what, float progress) {
  auto screen = UIManager::GetUI<DownloadUI>(true);
  screen->uiProgress->SetText(fmt::format("{} [{}/{}]", what, requestCnt, requests));
  screen->SetDownloadGage(progress * 100);
}

std::string PDAManager::GetDownloadSizeString(int64_t bytes) {
  constexpr int64_t kilo = 1024, mega = kilo * kilo, giga = kilo * mega;
  bytes = std::max<int64_t>(bytes, 0);
  if (bytes > giga) return FormatNumber(double(bytes) / double(giga), "#,0.##") + "G";
  if (bytes > mega) return FormatNumber(double(bytes) / double(mega), "#,0.##") + "M";
  if (bytes > kilo) return FormatNumber(double(bytes / kilo), "#,0") + "K";
  return FormatNumber(double(bytes), "#,0") + "byte";
}
