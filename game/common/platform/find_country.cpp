/*
 * Asks up to three sources for a country code and uses the first that isn't empty, even if that
 * country isn't listed.
 */
#include "engine/core/text.h"
#include "game/common/platform/java_plugin.h"

static eCountyType CountryOf(std::string_view code) {
  // The order must match eCountyType, which starts at 1 here: TH has index 1 and gives 2.
  constexpr std::string_view codes[] = {"PH", "TH", "ID", "MY", "SG", "VN"};
  for (int i = 0; i < 6; ++i)
    if (SameIgnoringCase(codes[i], code)) return eCountyType(i + 1);
  return eCountyType::None;
}

eCountyType JavaPlugin::FindCountry() {
  for (const auto source : {GetCountryCode, getCountryUsingcontext, GetNumberCountry})
    if (const std::string code = source(); !code.empty()) return CountryOf(code);
  return eCountyType::None;
}
