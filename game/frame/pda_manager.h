#pragma once
#include "game/frame/singleton.h"
#include "game/platform/asset_delivery.h"

struct DownloadUI;

// Sees to it that all packs of the game are there when it starts. What a pack holds is then found like everything else,
// by AssetCache and Scenes.
struct PDAManager : MonoSingleTon<PDAManager> {
  Routine Test_AssetPackDownload(PADError* result);
  static std::string GetDownloadSizeString(int64_t bytes);

 private:
  using Names = std::vector<std::string>;
  static Names MakeCheckList();
  Routine Make_AssetPackDownloadList(Names packs, Names* missing);
  Routine Proc_DownloadAssetPacks(Names missing, PADError* result);
  Routine Follow(PackDownload* download);
  Routine LoadAssetLoop(Names packs, PADError* result);
  Routine ShowDownloadRequestBox(std::string title, int64_t size);
  void ShowProgress(const std::string& what, float progress);

  int64_t downSize = 0;
  size_t requestCnt = 0, requests = 0;
  bool answered = false, accepted = false;
};
