// Converts a rate to percent, without decimals. Without the tiny correction, 0.29 would become 28, because 0.29 * 100
// is slightly less than 29.
#pragma once
#include <algorithm>
#include <cmath>

inline int wholePercent(double rate) { return int(std::clamp(rate * 100 + std::copysign(1e-4, rate), -1e9, 1e9)); }
