// The percent of a rate such as 0.29, which in floating point times 100 is a little less than 29.
#pragma once
#include <algorithm>
#include <cmath>

inline int wholePercent(double rate) { return int(std::clamp(rate * 100 + std::copysign(1e-4, rate), -1e9, 1e9)); }
