#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace CCDataTools {
// Returns all texts whose keys begin with `prefix`, in the order of the table.
std::vector<std::string> getGameStrings(std::string_view prefix);
}  // namespace CCDataTools
