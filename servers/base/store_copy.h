// The copy beside a store's file, for when that is damaged. A whole one takes the place of the one before; a damaged
// file never costs a good copy.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "servers/base/database.h"

namespace servers {

class Network;

std::string CopyOf(const std::string& file);
void MakeSecret(const std::string& file);  // nobody else may read it

class StoreCopy {
 public:
  using Warn = std::function<void(const std::string&)>;
  StoreCopy(std::string file, Warn warn);
  ~StoreCopy();

  // Unless nothing has changed since the last one.
  void Make(const Database& from);
  void MakeMeanwhile(const Database& from, Network& network);  // in small parts, between which others have their turn
  void Outdate() { isNew = false; }

 private:
  class Copying;
  enum class Part { None, More, Last };
  Part CopyPart(const Database& from, int pages);
  void CopyOn(const Database& from, Network& network);
  void HaveCopied(const std::string& whyNot);

  const std::string file;
  const Warn warn;
  bool isNew = false, hasFailed = false, copiesMeanwhile = false;
  std::unique_ptr<Copying> copying;
};

}  // namespace servers
