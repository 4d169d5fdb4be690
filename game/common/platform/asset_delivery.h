#pragma once
#include <fstream>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"

// Results of operations with asset packs. For those without a text of their own, players see the number.
ENUM(PADError, int, NoError, AppUnavailable, BundleUnavailable, NetworkError, AccessDenied, InsufficientStorage = 7,
     AssetBundleLoadingError, Canceled, InternalError, PlayStoreNotFound, NetworkUnrestricted, AppNotOwned)

// The store from which a phone gets the game's asset packs. Here it is a folder with the packs, NAME.zip. Downloaded
// packs are in the data folder.
struct AssetDelivery {
  ENUM_IN(PackStatus, int, Unknown, Pending, Downloading, Transferring, Completed, Failed, Canceled, WaitingForWifi,
          NotInstalled)

  static std::vector<std::string> Packs();  // all packs in the store
  static PackStatus StatusOf(const std::string& pack);
  static std::optional<int64_t> DownloadSize(const std::string& pack);  // nullopt if the store doesn't answer
  static std::string FileOf(const std::string& pack);                   // of the downloaded pack
  static void Remove(const std::string& pack);                          // also removes a partial download
  static void AllowMobileData();                                        // the store itself asks the player
};

class PackDownload {
 public:
  ENUM_IN(Status, int, Pending, Retrieving, Available, Loading, Loaded, Failed, WaitingForWifi)

  explicit PackDownload(std::string pack);
  void Continue();  // downloads the next block; call this once a frame
  bool IsDone() const { return status == Status::Available || status == Status::Failed; }
  Status GetStatus() const { return status; }
  PADError Error() const { return error; }
  int64_t Received() const { return received; }  // bytes
  float Progress() const { return size > 0 ? float(double(received) / double(size)) : 0; }

 private:
  void Begin();
  void Fail(PADError why);
  void Finish();
  std::string pack;
  Status status = Status::Pending;
  PADError error = PADError::NoError;
  std::ifstream source;
  std::ofstream target;
  int64_t size = 0, received = 0;
};
