// The one place that is asked for the time and for chance, so that a test can set both.
#pragma once
#include <cstdint>

namespace Clock {
int64_t now();        // seconds since 1970, as the device knew it at the start: who sets it since changes nothing
int64_t nowMillis();  // the same in milliseconds
int64_t ofDevice();   // what the device shows, for what others compare with it
double steady();      // seconds that never jump
// From here on time stands still, but for `advance`. 0 lets the device's clock go on.
void set(double secondsSince1970);
void advance(double seconds);
}  // namespace Clock

namespace Chance {
uint32_t next();
int below(int end);  // 0 to end - 1
void seed(uint32_t value);
}  // namespace Chance
