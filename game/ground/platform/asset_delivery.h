#pragma once
#include <fstream>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"

// How something about the game's packs ended. Players are told the number of those without a text of their own.
ENUM(PADError, int, NoError, AppUnavailable, BundleUnavailable, NetworkError, AccessDenied, InsufficientStorage = 7,
     AssetBundleLoadingError, Canceled, InternalError, PlayStoreNotFound, NetworkUnrestricted, AppNotOwned)

// The store from which a phone gets the game's packs. Here it is a folder of them, NAME.zip; what was downloaded lies
// in the data folder.
struct AssetDelivery {
  ENUM_IN(PackStatus, int, Unknown, Pending, Downloading, Transferring, Completed, Failed, Canceled, WaitingForWifi,
          NotInstalled)

  static std::vector<std::string> Packs();  // all that the store has
  static PackStatus StatusOf(const std::string& pack);
  static std::optional<int64_t> DownloadSize(const std::string& pack);  // none: the store does not answer
  static std::string FileOf(const std::string& pack);                   // the downloaded one
  static void Remove(const std::string& pack);                          // also what has come of it so far
  static void AllowMobileData();                                        // the store asks the player itself
};

class PackDownload {
 public:
  ENUM_IN(Status, int, Pending, Retrieving, Available, Loading, Loaded, Failed, WaitingForWifi)

  explicit PackDownload(std::string pack);
  void Go();  // a bit of it, once a frame
  bool IsDone() const { return status == Status::Available || status == Status::Failed; }
  Status GetStatus() const { return status; }
  PADError Error() const { return error; }
  float Progress() const { return size ? float(double(have) / double(size)) : 1; }

 private:
  void Begin();
  void Fail(PADError why);
  void Finish();
  std::string pack;
  Status status = Status::Pending;
  PADError error = PADError::NoError;
  std::ifstream from;
  std::ofstream to;
  int64_t size = 0, have = 0;
};
