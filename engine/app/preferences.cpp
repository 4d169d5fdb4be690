/*
 * Keeps named values as one JSON object, read from the file at first use. Setters and deletions go
 * both to this copy and to `changes`; Save reads the file afresh and applies only `changes`, so
 * that values saved by others survive. Until Save or Close, new values exist in memory only.
 */
#include "preferences.h"

#include <nlohmann/json.hpp>

#include "data_folder.h"

namespace engine {
namespace {
using Json = nlohmann::json;

constexpr const char* file = "preferences.json";
std::optional<Json> all;        // null until loaded
Json changes = Json::object();  // since the last save; null = deleted

Json ReadAll() {
  auto text = DataFolder::Read(file);
  if (!text) return Json::object();
  Json parsed = Json::parse(*text, nullptr, false);
  // Broken text yields a discarded value instead of an exception, and neither that nor a bare list
  // is an object, so both are kept as damaged.
  if (parsed.is_object()) return parsed;
  DataFolder::KeepDamaged(file, *text);
  return Json::object();
}
Json& All() {
  if (!all) all.emplace(ReadAll());
  return *all;
}
template <class T>
T Get(std::string_view name) {
  auto found = All().find(name);
  if (found == All().end()) return {};
  if constexpr (std::is_same_v<T, std::string>) return found->is_string() ? found->get<T>() : T{};
  else return found->is_number() ? found->get<T>() : T{};
}
template <class T>
void Set(std::string_view name, const T& value) {
  All()[std::string(name)] = changes[std::string(name)] = value;
}
}  // namespace

bool Preferences::Has(std::string_view name) { return All().contains(name); }
int Preferences::Int(std::string_view name) { return Get<int>(name); }
float Preferences::Float(std::string_view name) { return Get<float>(name); }
std::string Preferences::Text(std::string_view name) { return Get<std::string>(name); }
void Preferences::SetInt(std::string_view name, int value) { Set(name, value); }
void Preferences::SetFloat(std::string_view name, float value) { Set(name, value); }
void Preferences::SetText(std::string_view name, std::string_view value) { Set(name, value); }
void Preferences::Delete(std::string_view name) {
  if (All().erase(std::string(name))) changes[std::string(name)] = nullptr;
}
void Preferences::Close() {
  Save();
  all.reset();
  changes.clear();
}
void Preferences::Save() {
  if (changes.empty()) return;
  Json merged = ReadAll();  // another game may have changed others in the meantime
  // A null removes its key: {"a":1,"b":2} patched with {"a":5,"b":null} becomes {"a":5}.
  merged.merge_patch(changes);
  // After a failed write, the changes stay for the next Save.
  if (DataFolder::Write(file, merged.dump(1, ' ', false, Json::error_handler_t::replace))) changes.clear();
}
}  // namespace engine
