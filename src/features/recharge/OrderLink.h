// The signed addresses under which the pay service takes an order. One may hold the account's password, on which the
// service relies: they go to the platform and nowhere else, least of all into the log.
#pragma once
#include <string>

namespace OrderLink {
// A value that cannot end its place in a link. It is signed as it was before.
std::string escaped(const std::string& value);

// For a channel of the chooser. The amount is chosen on the page.
std::string ofChannel(const std::string& accountId, const std::string& cardType, int monthCardType);
std::string ofAmount(const std::string& amount, const std::string& payType);
}  // namespace OrderLink
