#include "game/frame/core.h"

#include <array>

#include "engine/core/text.h"
#include "game/frame/numbers.h"

using namespace engine;

// One line a platform: its name, version, address, access, notice, time of the maintenance and something unused.
ClientData ClientData::Read(std::string_view file, std::string_view platform) {
  ClientData data;
  while (!file.empty()) {
    const size_t end = std::min(file.find_first_of("\r\n"), file.size());
    std::string_view line = file.substr(0, end);
    file.remove_prefix(std::min(end + 1, file.size()));
    std::array<std::string, 7> fields;
    for (std::string& field : fields) {
      const size_t comma = std::min(line.find(','), line.size());
      field = line.substr(0, comma);
      line.remove_prefix(std::min(comma + 1, line.size()));
    }
    if (fields[0] == platform)
      data = {ReadNumber<int>(fields[1]).value_or(0), SameIgnoringCase(fields[3], "true"), CleanUtf8(fields[4]), CleanUtf8(fields[5])};
  }
  return data;
}
