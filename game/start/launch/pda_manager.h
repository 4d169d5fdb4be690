#pragma once
#include "game/common/data/singleton.h"
#include "game/common/platform/asset_delivery.h"

// Makes sure during startup that all asset packs are present. AssetCache and Scenes then find their contents like
// everything else.
struct PDAManager : MonoSingleTon<PDAManager> {
  RoutineOf<PADError> Test_AssetPackDownload();
  void ReportFailure(PADError error) const;  // for the publisher's statistics
  static std::string GetDownloadSizeString(int64_t bytes);

 private:
  using Names = std::vector<std::string>;
  static Names MakeCheckList();
  RoutineOf<Names> Make_AssetPackDownloadList(Names packs);
  RoutineOf<PADError> Proc_DownloadAssetPacks(Names missing);
  Routine RunDownload(PackDownload* download);
  RoutineOf<PADError> LoadAssetLoop(Names packs);
  void ShowProgress(const std::string& what, float progress);

  int64_t downSize = 0, downloadingSize = 0;  // bytes: of all missing packs, and those received
  double startTime = 0;                       // of the download
  size_t requestCnt = 0, requests = 0;
};
