#include "game/ground/platform/asset_delivery.h"

#include <algorithm>
#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/app/settings.h"
#include "engine/core/log.h"

using namespace engine;
namespace fs = std::filesystem;

static const Setting packs{"packs", "", "a folder of asset packs, NAME.zip, which the game downloads when it starts"};
static const Setting packTrouble{"pack_trouble", "",
                                 "to try it out, \"NAME:NetworkError\", \"NAME:WaitingForWifi\", \"NAME:NoAnswer\""};

namespace {
bool mobileDataAllowed = false;

fs::path InStore(const std::string& pack) { return fs::path(packs.Text()) / (pack + ".zip"); }
std::string PartOf(const std::string& pack) { return AssetDelivery::FileOf(pack) + ".part"; }
int64_t SizeOf(const fs::path& file) {
  std::error_code error;
  const auto size = fs::file_size(file, error);
  return error ? -1 : int64_t(size);
}
bool IsCurrent(const std::string& pack) {
  std::error_code error;
  const auto mine = fs::last_write_time(AssetDelivery::FileOf(pack), error),
             newest = fs::last_write_time(InStore(pack), error);
  return SizeOf(AssetDelivery::FileOf(pack)) == SizeOf(InStore(pack)) && !error && mine >= newest;
}
std::string TroubleWith(const std::string& pack) {
  const std::string& trouble = packTrouble.Text();
  return trouble.starts_with(pack + ":") ? trouble.substr(pack.size() + 1) : "";
}
}  // namespace

std::vector<std::string> AssetDelivery::Packs() {
  std::vector<std::string> all;
  std::error_code error;
  if (!packs.Text().empty())
    for (auto& file : fs::directory_iterator(packs.Text(), error))
      if (file.path().extension() == ".zip") all.push_back(file.path().stem());
  if (error) Log::Line("packs={}: {}", packs.Text(), error.message());
  std::sort(all.begin(), all.end());
  return all;
}
AssetDelivery::PackStatus AssetDelivery::StatusOf(const std::string& pack) {
  if (SizeOf(PartOf(pack)) >= 0) return PackStatus::Downloading;  // interrupted when the game ended
  if (SizeOf(FileOf(pack)) < 0) return PackStatus::NotInstalled;
  return IsCurrent(pack) ? PackStatus::Completed : PackStatus::Unknown;
}
std::optional<int64_t> AssetDelivery::DownloadSize(const std::string& pack) {
  if (TroubleWith(pack) == "NoAnswer") return {};
  return std::max<int64_t>(SizeOf(InStore(pack)), 0);
}
std::string AssetDelivery::FileOf(const std::string& pack) { return DataFolder::Path("packs/" + pack + ".zip"); }
void AssetDelivery::Remove(const std::string& pack) {
  std::error_code ignored;
  fs::remove(FileOf(pack), ignored);
  fs::remove(PartOf(pack), ignored);
}
void AssetDelivery::AllowMobileData() { mobileDataAllowed = true; }

// ---- downloads

PackDownload::PackDownload(std::string name) : pack(std::move(name)) {}

void PackDownload::Go() {
  const std::string trouble = TroubleWith(pack);
  if (long number = 0; TableOf(PADError{}).Find(trouble, number)) return Fail(PADError(number));
  if (trouble == "WaitingForWifi" && !mobileDataAllowed) return void(status = Status::WaitingForWifi);
  if (status != Status::Retrieving) return Begin();
  static std::vector<char> some(1 << 20);
  from.read(some.data(), std::streamsize(some.size()));
  if (!to.write(some.data(), from.gcount())) return Fail(PADError::InsufficientStorage);
  have += from.gcount();
  if (!from) Finish();
}
void PackDownload::Begin() {
  size = SizeOf(InStore(pack));
  std::error_code error;
  fs::create_directories(fs::path(PartOf(pack)).parent_path(), error);
  from.open(InStore(pack), std::ios::binary);
  if (!from) return Fail(PADError::BundleUnavailable);
  to.open(PartOf(pack), std::ios::binary);
  if (!to) return Fail(PADError::AccessDenied);
  status = Status::Retrieving;
}
void PackDownload::Finish() {
  to.close();
  std::error_code error;
  if (to) fs::rename(PartOf(pack), AssetDelivery::FileOf(pack), error);
  if (!to || error) return Fail(PADError::InsufficientStorage);
  status = Status::Available;
}
void PackDownload::Fail(PADError why) {
  error = why;
  status = Status::Failed;
}
