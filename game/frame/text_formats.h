#pragma once
#include <string>
#include <string_view>
#include <vector>

// "{0} of {1}" with its places filled in; a place without an argument stays as it is.
std::string FormatText(std::string_view format, const std::vector<std::string>& arguments);
