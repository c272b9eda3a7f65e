// A benchmark. It reports lines of the form "name value unit", and registers itself with a line in its own file:
//     static const Bench sprites{"sprites", "COUNT", [](const Arguments& given) { … }};
#pragma once
#include <ctime>
#include <string>
#include <vector>

using Arguments = std::vector<std::string>;

struct Bench {
    Bench(const char* name, const char* arguments, void (*run)(const Arguments&));

    const char *name, *arguments;
    void (*run)(const Arguments&);
};

// Reads a clock. The difference between two calls is the time that has passed or, with CLOCK_PROCESS_CPUTIME_ID, the
// computing time of all threads together.
double seconds(clockid_t clock = CLOCK_MONOTONIC);
void report(const std::string& name, double value, const char* unit);
