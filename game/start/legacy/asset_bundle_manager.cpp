#include "game/start/legacy/asset_bundle_manager.h"

#include "engine/app/data_folder.h"
#include "engine/core/text.h"
#include "game/common/ui/message_boxes.h"
#include "game/start/launch/download_ui.h"
#include "game/start/launch/texts.h"
#include "messages/numbers.h"

struct LoginUI;

COMPONENT(AssetBundleManager, Component)

static const std::string folder = "bundles/", list = "Android", sizes = "customData.txt";

AssetBundleManager::Bundles AssetBundleManager::Read(std::string_view text) {
  Bundles all;
  while (!text.empty()) {
    std::string_view line = NextPart(text, "\n");
    std::string name(Trim(NextPart(line, ":")));
    std::replace(name.begin(), name.end(), '\\', '/');
    const bool isSafe = !name.empty() && name[0] != '/' && ("/" + name + "/").find("/../") == name.npos;
    if (isSafe && name != list && name != sizes) all.emplace(LowerCase(name), Trim(line));
  }
  return all;
}

void AssetBundleManager::proc_check_assetBundle(const std::string& url) {
  aw_Server = url.substr(0, url.rfind('/') + 1);
  running.Stop();
  UIManager::CloseUI<DownloadUI>();
  running = Run(Check());
}
// Servers may be busy, so this tries several times.
RoutineOf<std::optional<std::string>> AssetBundleManager::Fetch(std::string name) {
  constexpr int attempts = 10;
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
  double bytes = 0;
  for (auto& [name, hash] : _newAssetBundles) {
    const auto existing = previous.find(name);
    if (existing != previous.end() && existing->second == hash && DataFolder::Read(folder + name)) continue;
    _cashedAssetBundles.push_back(name);
    bytes += ReadNumber<double>(_cashedAssetSizes[name]).value_or(0);
  }
  const std::string megabytes = fmt::format("{:.0f}", std::floor(bytes / 1024 / 1024));
  state = fmt::format("{} bundles, {} MB", _cashedAssetBundles.size(), megabytes);
  if (_cashedAssetBundles.empty()) co_return;
  if (!co_await Popup_ReadyTextUI::Confirm("", megabytes + "/MB")) co_return;
  UIManager::OpenUI<DownloadUI>();
  co_await Download();
  UIManager::CloseUI<DownloadUI>();
}

// The list is saved last, so that bundles of an interrupted download still count as new.
Routine AssetBundleManager::Download() {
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
  state = DataFolder::Write(folder + list, manifest) ? "complete" : "the list can't be saved";
  const bool isSigningIn = UIManager::IsOpen<LoginUI>();
  UIManager::DestroyUI(ScreenOf<LoginUI>());  // the new content may contain another one
  if (isSigningIn) UIManager::OpenUI(ScreenOf<LoginUI>());
}
std::string AssetBundleManager::Status() const { return state; }

std::optional<std::string> AssetBundleManager::Load(const std::string& bundle, const std::string& asset) const {
  const auto pack = _newAssetBundles.count(bundle) ? AssetPack::Open(DataFolder::Path(folder + bundle)) : nullptr;
  return pack ? pack->Read(LowerCase(asset)) : std::nullopt;
}
