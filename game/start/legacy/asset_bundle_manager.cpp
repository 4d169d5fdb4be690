#include "game/start/legacy/asset_bundle_manager.h"

#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/app/frame_budget.h"
#include "engine/audio/sound.h"
#include "engine/render/pictures/picture.h"
#include "game/common/ui/message_boxes.h"
#include "game/start/launch/download_ui.h"
#include "game/start/launch/texts.h"
#include "messages/numbers.h"

struct LoginUI;

COMPONENT(AssetBundleManager, Component)

static const std::string folder = "bundles/", list = "Android", sizes = "customData.txt";

// ---- downloading

static bool IsSafe(const std::string& name) {
  return !name.empty() && name[0] != '/' && ("/" + name + "/").find("/../") == name.npos;
}
AssetBundleManager::Bundles AssetBundleManager::Read(std::string_view text) {
  Bundles all;
  while (!text.empty()) {
    std::string_view line = NextPart(text, "\n");
    std::string name(Trim(NextPart(line, ":")));
    std::replace(name.begin(), name.end(), '\\', '/');
    if (IsSafe(name) && name != list && name != sizes) all.emplace(LowerCase(name), Trim(line));
  }
  return all;
}

void AssetBundleManager::AssetBundle_Connect_URL_Setting(const std::string& url) { aw_Server_URL_path = url; }
void AssetBundleManager::proc_check_assetBundle(const std::string& url) {
  AssetBundle_Connect_URL_Setting(url);
  running.Stop();
  UIManager::CloseUI<DownloadUI>();
  running = Run(Check());
}
// Servers may be busy, so this tries several times.
RoutineOf<std::optional<std::string>> AssetBundleManager::Fetch(std::string name) {
  constexpr int attempts = 10;
  const std::string aw_Server = aw_Server_URL_path.substr(0, aw_Server_URL_path.rfind('/') + 1);
  for (int i = 0; i < attempts; ++i) {
    const WebRequest request = Web::Get(aw_Server + name);
    co_await Until([&] { return request.IsDone(); });
    if (!request.Failed()) co_return request.Text();
    co_await Seconds(.1);
  }
  co_return std::nullopt;
}
Routine AssetBundleManager::Check() {
  state = "checking";
  const auto size = co_await Fetch(sizes), all = co_await Fetch(list);
  if (!size || !all) {
    state = "the server does not answer";
    co_return OpenTextUI(Texts::notice, Texts::noServerInformation);
  }
  manifest = *all;
  _cashedAssetSizes = Read(*size);
  _newAssetBundles = Read(manifest);
  const Bundles previous = Read(DataFolder::Read(folder + list).value_or(""));
  _cashedAssetBundles.clear();
  TempBundleName.clear();
  AddDependencyList.clear();
  double bytes = 0;
  for (auto& [name, hash] : _newAssetBundles) {
    TempBundleName.emplace(name.substr(0, name.rfind('.')), name);
    std::string_view needed = hash;
    for (NextPart(needed, " "); !needed.empty();) AddDependencyList.emplace(LowerCase(NextPart(needed, " ")));
    const auto existing = previous.find(name);
    if (existing != previous.end() && existing->second == hash && DataFolder::Read(folder + name)) continue;
    _cashedAssetBundles.push_back(name);
    bytes += ReadNumber<double>(_cashedAssetSizes[name]).value_or(0);
  }
  const std::string megabytes = fmt::format("{:.0f}", std::floor(bytes / 1024 / 1024));
  state = fmt::format("{} bundles, {} MB", _cashedAssetBundles.size(), megabytes);
  if (_newAssetBundles.empty()) co_return;
  if (_cashedAssetBundles.empty()) co_return co_await EndCloseTimeWait();
  if (!co_await Popup_ReadyTextUI::Confirm("", megabytes + "/MB")) co_return;
  UIManager::OpenUI<DownloadUI>();
  co_await Download();
  UIManager::CloseUI<DownloadUI>();
}

// The list is saved last, so that bundles of an interrupted download still count as new.
Routine AssetBundleManager::Download() {
  m_objectDicList.clear();
  AssetUnloadList.clear();
  opened.clear();
  const size_t total = _cashedAssetBundles.size();
  while (!_cashedAssetBundles.empty()) {
    const std::string name = _cashedAssetBundles.back();
    const auto bytes = co_await Fetch(name);
    const auto size = ReadNumber<size_t>(_cashedAssetSizes[name]);
    if (!bytes || (size && *size != bytes->size()) || !DataFolder::Write(folder + name, *bytes))
      co_return void(state = name + " could not be downloaded");
    _cashedAssetBundles.pop_back();
    const size_t left = _cashedAssetBundles.size();
    UIManager::GetUI<DownloadUI>(true)->SetDownloadGage(100 * float(total - left) / float(total));
    state = fmt::format("{} left", left);
  }
  const bool isSaved = DataFolder::Write(folder + list, manifest);
  co_await EndCloseTimeWait();
  state = isSaved ? "complete" : "the list can't be saved";
}
Routine AssetBundleManager::EndCloseTimeWait() {
  _cashedAssetBundles.clear();
  co_await Seconds(.1);
  const bool isSigningIn = UIManager::IsOpen<LoginUI>();
  UIManager::DestroyUI(ScreenOf<LoginUI>());  // the new content may contain another one
  if (isSigningIn) UIManager::OpenUI(ScreenOf<LoginUI>());
}
std::string AssetBundleManager::Status() const { return state; }

std::string AssetBundleManager::byteLenghCalcurator(int64_t length) { return fmt::format("{}.0/MB", length >> 20); }

// ---- bundles

std::string AssetBundleManager::PathOf(const std::string& bundle) const {
  return (LocalBundleTestMode ? "AssetBundles/Android/" : DataFolder::Path(folder)) + LowerCase(bundle);
}
bool AssetBundleManager::FileChecker(const std::string& fileName) const {
  std::error_code ignored;
  return IsSafe(fileName) && std::filesystem::is_regular_file(PathOf(fileName), ignored);
}
AssetBundleManager::Pack AssetBundleManager::LoadedAssetBundle(const std::string& fileName) const {
  const auto found = opened.find(LowerCase(fileName));
  return found == opened.end() ? nullptr : found->second.lock();
}
AssetBundleManager::Pack AssetBundleManager::Open(const std::string& bundle) {
  Pack pack = LoadedAssetBundle(bundle);
  if (!pack && FileChecker(bundle)) opened[LowerCase(bundle)] = pack = AssetPack::Open(PathOf(bundle));
  return pack;
}
void AssetBundleManager::UnloadListLoad() {
  for (const std::string& bundle : AddDependencyList) {
    if (LoadedAssetBundle(bundle)) return;
    BackUpAssetUnload(bundle, Open(bundle));
  }
}

// ---- assets

std::optional<File> AssetBundleManager::FileIn(const std::string& bundle, Content::Endings endings) {
  const auto isFitting = [&](const char* ending) { return bundle.ends_with(ending); };
  if (std::none_of(endings.begin(), endings.end(), isFitting)) return {};
  const Pack pack = Open(bundle);
  auto bytes = pack ? pack->Read(bundle.substr(bundle.rfind('/') + 1)) : std::nullopt;
  return bytes ? std::optional(File{folder + bundle, std::move(*bytes)}) : std::nullopt;
}
std::vector<std::string> AssetBundleManager::List(const std::string& in, Content::Endings endings) const {
  if (_newAssetBundles.empty()) return Content::List(in, endings);
  std::vector<std::string> paths;
  for (auto& [path, bundle] : TempBundleName) {
    const auto has = [&, &bundle = bundle](const char* part) { return bundle.find(part) != bundle.npos; };
    if (path.substr(0, path.rfind('/') + 1) != LowerCase(in) + "/") continue;
    if (!has(".controller") && !has(".rendertexture") && !has("capsulebox")) paths.push_back(path);
  }
  return paths;
}
void AssetBundleManager::LoadAll() {
  for (const char* in : {"Character", "Effect", "NoBundle", "Pooling", "Weapon"}) LoadAllAsset<Template>(in);
  LoadAllAsset<Sound>("Sound");
}
std::shared_ptr<void> AssetBundleManager::Load(const Asset_data& data) {
  std::string path = data.path;
  for (const char* ending : {".png", ".jpg", ".mp3", ".wav"})
    if (path.ends_with(ending)) path.resize(path.rfind('.'));
  if (data.type == "Template") return Load<Template>(path);
  if (data.type == "Picture") return Load<Picture>(path);
  if (data.type == "Sound") return Load<Sound>(path);
  return Load<TextAsset>(path);
}
Routine AssetBundleManager::PreLoad(std::vector<Asset_data> data, Ref<LoadingUI> ui) {
  const float start = ui->i_progress->fillAmount;
  for (size_t i = 0; i < data.size(); ++i) {
    Load(data[i]);
    ui->i_progress->SetFill(start + (1 - start) * float(i + 1) / float(data.size()));
    co_await NextFrame();
  }
}

// ---- scenes

bool AssetBundleManager::LoadSceneFromAssetBundle(const std::string& sceneName) {
  const std::string name = LowerCase(sceneName);
  SceneTemp = Open("scene/" + name + ".xml");
  if (!SceneTemp) return false;
  std::string path;
  for (const std::string& file : SceneTemp->Files())
    if (LowerCase(file).find(name) != file.npos) path = file;
  const auto bytes = SceneTemp->Read(path);
  const Asset<Template> scene = bytes ? ReadFile<Template>(File{folder + sceneName + ".xml", *bytes}) : nullptr;
  if (scene) Run(ShowScene(scene));
  return bool(scene);
}
Routine AssetBundleManager::ShowScene(Asset<Template> scene) {
  Template::IncrementalBuild making(scene);
  for (FrameBudget share; making.Progress() < 1; co_await share) making.Continue(0);
  World::ChangeScene([made = making.Take()] { return made; });
}
