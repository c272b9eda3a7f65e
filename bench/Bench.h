// A benchmark adds itself with a line in its own file:
//     static const Bench sprites{"sprites", "COUNT", [](const Arguments& given) { … }};
// It reports lines of the form "name value unit".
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

// Seconds of wall time or, with CLOCK_PROCESS_CPUTIME_ID, of the work of all threads.
double seconds(clockid_t clock = CLOCK_MONOTONIC);
void report(const std::string& name, double value, const char* unit);
