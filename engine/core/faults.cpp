#include "faults.h"

#include <set>

#include "log.h"
#include "object.h"
#include "type.h"

namespace engine {
namespace {
std::vector<std::string> faults;
std::set<std::string> logged;
}  // namespace

void Faults::Note(const std::string& where, const char* why) {
  std::string line = where + ": " + why;
  if (!logged.insert(line).second) return;
  Log::Line("fault: " + line);
  faults.push_back(std::move(line));
}
void Faults::Note(const Component& c, const char* what, const char* why) {
  Note(c.object().name + "." + std::string(c.GetType().name) + " " + what, why);
}
const std::vector<std::string>& Faults::All() { return faults; }
void Faults::Clear() {
  faults.clear();
  logged.clear();
}

}  // namespace engine
