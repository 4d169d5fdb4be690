#pragma once

// Text ids of startup and for missing game files.
namespace Texts {
constexpr int cannotStart = 1610, newVersion = 1611, noServerInformation = 2043, downloadFailed = 3502,
              closedForMaintenance = 2044, downloading = 2103, termsViolated = 5049;
constexpr int filesNotLoaded = 3500, diskFull = 3501, downloadBroken = 3504, noStore = 3505, deviceUnfit = 3506,
              downloadCanceled = 3507;
}  // namespace Texts
