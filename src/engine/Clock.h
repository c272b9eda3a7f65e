// Time and random numbers for the game. Tests can control both.
#pragma once
#include <cstdint>

namespace Clock {
int64_t now();        // seconds since 1970; keeps going evenly if somebody changes the device's clock
int64_t nowMillis();  // milliseconds since 1970
int64_t ofDevice();   // seconds since 1970 by the device's clock, even if somebody has changed it
double steady();      // seconds that never jump, to measure how long something takes
// For tests: stops the time, which then only moves by `advance`. 0 lets it run again.
void set(double secondsSince1970);
void advance(double seconds);
}  // namespace Clock

namespace Chance {
uint32_t next();
int below(int end);  // from 0 to `end` - 1; always 0 if `end` isn't positive
void seed(uint32_t value);
}  // namespace Chance
