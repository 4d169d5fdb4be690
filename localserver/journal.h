// What the servers have to say: what happens, and what a client did wrong.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace localserver {

class Journal {
 public:
  std::function<void(std::string_view)> reader;

  void Note(const std::string& line) {
    if (reader) reader(line);
  }
  void Complain(const std::string& line) {
    constexpr size_t enough = 1000;
    if (complaints.size() < enough) complaints.push_back(line);
    Note("wrong: " + line);
  }
  const std::vector<std::string>& Complaints() const { return complaints; }

 private:
  std::vector<std::string> complaints;
};

}  // namespace localserver
