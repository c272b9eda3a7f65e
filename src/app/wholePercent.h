// Converts a rate such as 0.29 to percent. 0.29 * 100 is slightly less than 29 and would become 28, so the function
// adds a tiny amount before it cuts off the decimals.
#pragma once
#include <algorithm>
#include <cmath>

inline int wholePercent(double rate) { return int(std::clamp(rate * 100 + std::copysign(1e-4, rate), -1e9, 1e9)); }
