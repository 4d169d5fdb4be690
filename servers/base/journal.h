// The servers' log, with a list of clients' protocol errors and a list of warnings for the user.
#pragma once
#include <functional>
#include <iostream>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace servers {

class Journal {
 public:
  explicit Journal(std::function<void(std::string_view)> reader) : reader(std::move(reader)) {}

  void Log(const std::string& line) {
    if (reader) reader(line);
  }
  void Complain(const std::string& line) {
    constexpr size_t maxComplaints = 1000, maxSize = 1000;
    if (complaints.size() < maxComplaints) complaints.push_back(line.substr(0, maxSize));
    Log("error: " + line);
  }
  const std::vector<std::string>& Complaints() const { return complaints; }

  // For the person who runs the servers: printed even without a log reader.
  void Warn(const std::string& line) {
    warnings.push_back(line);
    if (reader) reader(line);
    else std::cerr << line << std::endl;
  }
  const std::vector<std::string>& Warnings() const { return warnings; }

 private:
  const std::function<void(std::string_view)> reader;
  std::vector<std::string> complaints, warnings;
};

}  // namespace servers
