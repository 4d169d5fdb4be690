#pragma once
#include <map>

#include "engine/web/web.h"
#include "game/common/data/singleton.h"

// Keeps bundles of content up to date from a web server, as was done before there were asset packs. Nothing in the game
// uses them. The server has a folder with
//   Android           a line for each bundle: NAME:HASH
//   customData.txt    and one with its size: NAME:BYTES
// and the bundles, zip archives, by their names.
struct AssetBundleManager : MonoSingleTon<AssetBundleManager> {
  using Bundles = std::map<std::string, std::string>;

  // Finds new bundles in the list at this URL, and offers to download them.
  void proc_check_assetBundle(const std::string& url);
  std::string Status() const;  // "3 bundles, 12 MB"

  std::optional<std::string> Load(const std::string& bundle, const std::string& asset) const;  // an asset's bytes

  static Bundles Read(std::string_view list);  // ignores names that lead out of the folder

 private:
  RoutineOf<std::optional<std::string>> Fetch(std::string name);
  Routine Check();
  Routine Download();
  std::string aw_Server, manifest, state = "not checked yet";
  Bundles _newAssetBundles, _cashedAssetSizes;
  std::vector<std::string> _cashedAssetBundles;  // still to be downloaded
  RoutineHandle running;
};
