/*
 * Copies asset packs from the store's folder to the data folder, one block per call of Continue.
 * PackDownload writes to a .part file and renames it only when the copy is complete, so StatusOf
 * can tell from the files alone whether a pack is missing, interrupted, current or outdated. Only
 * the permission to use mobile data is kept in memory, shared by all downloads.
 */
#include "game/common/platform/asset_delivery.h"

#include <algorithm>
#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/app/settings.h"
#include "engine/core/log.h"

using namespace engine;
namespace fs = std::filesystem;

static const Setting packs{"packs", "", "folder with asset packs (NAME.zip) that the game downloads at startup"};
static const Setting packTrouble{
    "pack_trouble", "", "simulated problem: \"NAME:NetworkError\", \"NAME:WaitingForWifi\" or \"NAME:NoAnswer\""};

namespace {
bool mobileDataAllowed = false;

fs::path StorePath(const std::string& pack) { return fs::path(packs.Text()) / (pack + ".zip"); }
std::string PartialFileOf(const std::string& pack) { return AssetDelivery::FileOf(pack) + ".part"; }
int64_t SizeOf(const fs::path& file) {
  std::error_code error;
  const auto size = fs::file_size(file, error);
  return error ? -1 : int64_t(size);
}
// A download is current if it has the size of the store's file and isn't older. If both files are
// missing, both sizes are -1, and only the error makes the result false.
bool IsCurrent(const std::string& pack) {
  std::error_code error;
  const auto downloaded = fs::last_write_time(AssetDelivery::FileOf(pack), error),
             available = fs::last_write_time(StorePath(pack), error);
  return SizeOf(AssetDelivery::FileOf(pack)) == SizeOf(StorePath(pack)) && !error && downloaded >= available;
}
std::string SimulatedError(const std::string& pack) {
  const std::string& error = packTrouble.Text();
  // With "maps:NetworkError" the pack maps gets "NetworkError". The colon keeps a pack named map
  // from matching.
  return error.starts_with(pack + ":") ? error.substr(pack.size() + 1) : "";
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
  // This comes first because an older complete pack can lie beside the partial file of its
  // replacement.
  if (SizeOf(PartialFileOf(pack)) >= 0) return PackStatus::Downloading;  // interrupted when the game ended
  if (SizeOf(FileOf(pack)) < 0) return PackStatus::NotInstalled;
  return IsCurrent(pack) ? PackStatus::Completed : PackStatus::Unknown;
}
std::optional<int64_t> AssetDelivery::DownloadSize(const std::string& pack) {
  if (SimulatedError(pack) == "NoAnswer") return {};
  // A pack that isn't in the store has size 0, so that nullopt only means that there was no
  // answer.
  return std::max<int64_t>(SizeOf(StorePath(pack)), 0);
}
std::string AssetDelivery::FileOf(const std::string& pack) { return DataFolder::Path("packs/" + pack + ".zip"); }
void AssetDelivery::Remove(const std::string& pack) {
  std::error_code ignored;
  fs::remove(FileOf(pack), ignored);
  fs::remove(PartialFileOf(pack), ignored);
}
void AssetDelivery::AllowMobileData() { mobileDataAllowed = true; }

// ---- downloads

PackDownload::PackDownload(std::string name) : pack(std::move(name)) {}

void PackDownload::Continue() {
  const std::string simulated = SimulatedError(pack);
  if (long number = 0; TableOf(PADError{}).Find(simulated, number)) return Fail(PADError(number));
  // After AllowMobileData the next call passes this line and starts with Begin, since the status
  // isn't Retrieving yet.
  if (simulated == "WaitingForWifi" && !mobileDataAllowed) return void(status = Status::WaitingForWifi);
  if (status != Status::Retrieving) return Begin();
  // All downloads share this buffer of 1 MiB, which works because each call writes out what it has
  // read before it returns.
  static std::vector<char> buffer(1 << 20);
  source.read(buffer.data(), std::streamsize(buffer.size()));
  if (!target.write(buffer.data(), source.gcount())) return Fail(PADError::InsufficientStorage);
  received += source.gcount();
  // A read that can't fill the buffer makes the stream's state false. A pack of 2.5 MiB ends with
  // its third block; one of exactly 2 MiB needs a third read, which gets 0 bytes.
  if (!source) Finish();
}
void PackDownload::Begin() {
  size = SizeOf(StorePath(pack));
  std::error_code error;
  fs::create_directories(fs::path(PartialFileOf(pack)).parent_path(), error);
  source.open(StorePath(pack), std::ios::binary);
  if (!source) return Fail(PADError::BundleUnavailable);
  target.open(PartialFileOf(pack), std::ios::binary);
  if (!target)
    return Fail(error == std::errc::no_space_on_device ? PADError::InsufficientStorage : PADError::AccessDenied);
  status = Status::Retrieving;
}
void PackDownload::Finish() {
  // Closing writes out what the stream still holds and can fail on a full disk, so target is
  // tested afterwards.
  target.close();
  std::error_code error;
  if (target) fs::rename(PartialFileOf(pack), AssetDelivery::FileOf(pack), error);
  if (!target || error) return Fail(PADError::InsufficientStorage);
  status = Status::Available;
}
void PackDownload::Fail(PADError why) {
  target.close();
  std::error_code ignored;
  fs::remove(PartialFileOf(pack), ignored);  // it may have filled the disk
  error = why;
  status = Status::Failed;
}
