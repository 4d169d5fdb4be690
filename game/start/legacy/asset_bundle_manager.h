#pragma once
#include <map>
#include <set>
#include <typeindex>

#include "engine/assets/asset.h"
#include "engine/core/text.h"
#include "engine/web/web.h"
#include "game/common/data/singleton.h"
#include "game/common/scenes/loading_ui.h"

// Keeps bundles of content up to date from a web server, and loads their assets, as was done before there were asset
// packs. Nothing in the game uses them. The server has a folder with
//   Android           a line for each bundle: NAME:HASH, and the names of bundles that it depends on
//   customData.txt    and one with its size: NAME:BYTES
// and the bundles. Each is a zip archive of one asset, and has its path as its name: ui/menu.xml contains menu.xml.
struct AssetBundleManager : MonoSingleTon<AssetBundleManager> {
  using Bundles = std::map<std::string, std::string>;
  using Pack = std::shared_ptr<AssetPack>;
  struct Asset_data {
    std::string type, path;  // "Picture", "Images/Flag/Flag_1"
  };

  // Finds new bundles in the list at this URL, and offers to download them.
  void proc_check_assetBundle(const std::string& url);
  void AssetBundle_Connect_URL_Setting(const std::string& url);  // of the list
  std::string Status() const;                                    // "3 bundles, 12 MB"
  static Bundles Read(std::string_view list);                    // ignores names that lead out of the folder
  static std::string byteLenghCalcurator(int64_t length);        // "12.0/MB"

  // Assets by path without extension, "ui/menu", from their bundle or else from the built-in content. Null if missing.
  template <class T>
  Asset<T> Load(const std::string& path);  // stays loaded until the next download
  template <class T>
  Asset<T> LoadFromFile(const std::string& path);
  template <class T>
  std::vector<Asset<T>> LoadAllAsset(const std::string& folder);  // returns those that were loaded before
  void LoadAll();
  std::shared_ptr<void> Load(const Asset_data& data);
  Routine PreLoad(std::vector<Asset_data> data, Ref<LoadingUI> ui);  // one in each frame; shows the progress

  bool LoadSceneFromAssetBundle(const std::string& sceneName);  // from scene/NAME.xml; false if missing
  void SceneTempUnload() { SceneTemp = nullptr; }

  // Bundles by name. One is loaded as long as something uses it.
  bool FileChecker(const std::string& fileName) const;  // true if it has been downloaded
  bool SceneFileChecker(const std::string& name) const { return FileChecker("scene/" + name + ".xml"); }
  Pack LoadedAssetBundle(const std::string& fileName) const;
  void UnloadListLoad();  // loads all dependencies, up to the first one that is loaded already
  void BackUpAssetUnload(const std::string& path, Pack bundle) { AssetUnloadList.emplace(path, bundle); }
  bool ExcuteAssetUnload(const std::string& path) const { return AssetUnloadList.count(path); }

  bool LocalBundleTestMode = false;  // uses the folder AssetBundles/Android instead of the downloaded bundles

 private:
  RoutineOf<std::optional<std::string>> Fetch(std::string name);
  Routine Check();
  Routine Download();
  Routine EndCloseTimeWait();
  Routine ShowScene(Asset<Template> scene);
  std::string PathOf(const std::string& bundle) const;
  Pack Open(const std::string& bundle);
  template <class T>
  static Asset<T> ReadFile(const std::optional<File>& file);
  std::optional<File> FileIn(const std::string& bundle, Content::Endings endings);
  std::vector<std::string> List(const std::string& folder, Content::Endings endings) const;

  std::string aw_Server_URL_path, manifest, state = "not checked yet";
  Bundles _newAssetBundles, _cashedAssetSizes;
  Bundles TempBundleName;  // by the path of their asset
  std::set<std::string> AddDependencyList;
  std::vector<std::string> _cashedAssetBundles;  // still to be downloaded
  std::map<std::type_index, std::map<std::string, std::shared_ptr<void>>> m_objectDicList;
  std::map<std::string, std::weak_ptr<AssetPack>> opened;
  std::map<std::string, Pack> AssetUnloadList;
  Pack SceneTemp;
  RoutineHandle running;
};

template <class T>
Asset<T> AssetBundleManager::Load(const std::string& path) {
  std::shared_ptr<void>& asset = m_objectDicList[typeid(T)][LowerCase(path)];
  if (!asset) asset = LoadFromFile<T>(path);
  return std::static_pointer_cast<T>(asset);
}
template <class T>
Asset<T> AssetBundleManager::LoadFromFile(const std::string& path) {
  const auto bundle = TempBundleName.find(LowerCase(path));
  if (bundle == TempBundleName.end()) return AssetCache::Load<T>(path);
  return ReadFile<T>(FileIn(bundle->second, T::endings));
}
template <class T>
Asset<T> AssetBundleManager::ReadFile(const std::optional<File>& file) {
  try {
    return file ? T::Read(*file) : nullptr;
  } catch (const BadContent& e) {
    ContentErrors::Add(*file, e);
    return nullptr;
  }
}
template <class T>
std::vector<Asset<T>> AssetBundleManager::LoadAllAsset(const std::string& folder) {
  std::vector<Asset<T>> existing;
  for (const std::string& path : List(folder, T::endings)) {
    const bool isLoaded = bool(m_objectDicList[typeid(T)][LowerCase(path)]);
    if (const Asset<T> asset = Load<T>(path); isLoaded) existing.push_back(asset);
  }
  return existing;
}
