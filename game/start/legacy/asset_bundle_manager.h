#pragma once
#include <map>

#include "engine/web/web.h"
#include "game/ground/data/singleton.h"

// Keeps bundles of content up to date from a web server, as it was done before asset packs. Nothing in the game uses
// them. The server has a folder with
//   Android           a line for each bundle: NAME:HASH
//   customData.txt    and one with its size: NAME:BYTES
// and the bundles, zip archives, by their names.
struct AssetBundleManager : MonoSingleTon<AssetBundleManager> {
  using Bundles = std::map<std::string, std::string>;

  void proc_check_assetBundle(const std::string& url);  // of the list; finds out what is new
  void DownloadStart();                                 // and fetches that
  std::string HowFar() const;                           // "3 bundles, 12 MB"

  std::optional<std::string> Load(const std::string& bundle, const std::string& asset) const;  // its bytes

  static Bundles Read(std::string_view list);  // lines whose names lead out of the folder are no lines

 private:
  RoutineOf<std::optional<std::string>> Fetch(std::string name);
  Routine Check();
  Routine Download();
  std::string aw_Server, manifest, state = "not asked yet";
  Bundles _newAssetBundles, _cashedAssetSizes;
  std::vector<std::string> _cashedAssetBundles;  // that are still to be fetched
  Running running;
};
