// A backup beside the store's file. A complete copy replaces the previous one; a damaged file never overwrites a good
// copy.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "servers/base/database.h"

namespace servers {

class Network;

std::string CopyOf(const std::string& file);
void CreatePrivateFile(const std::string& file);  // creates it readable by the owner only

class StoreCopy {
 public:
  using Warn = std::function<void(const std::string&)>;
  StoreCopy(std::string file, Warn warn);
  ~StoreCopy();

  // No-ops if nothing has changed since the last copy.
  void Make(const Database& from);
  void MakeInSteps(const Database& from, Network& network);  // in small steps, so that the servers keep responding
  void MarkOutdated() { isUpToDate = false; }

 private:
  class Copying;
  enum class Part { None, More, Last };
  Part CopyPart(const Database& from, int pages);
  void ContinueCopy(const Database& from, Network& network);
  void OnCopyFinished(const std::string& error);

  const std::string file;
  const Warn warn;
  bool isUpToDate = false, hasFailed = false, isCopying = false;
  std::unique_ptr<Copying> copying;
};

}  // namespace servers
