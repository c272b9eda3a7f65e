// Creates the signed links for orders at the payment service. A link may contain the account's password. So pass links
// only to `CCGameSysTools::toPay`, and never log them.
#pragma once
#include <string>

namespace OrderLink {
// Escapes a value for a link. The signature uses the original value.
std::string escaped(const std::string& value);

// Both functions return the link of an order. `ofChannel` always uses the amount 100, whatever the player buys.
std::string ofChannel(const std::string& accountId, const std::string& cardType, int monthCardType);
std::string ofAmount(const std::string& amount, const std::string& payType);
}  // namespace OrderLink
