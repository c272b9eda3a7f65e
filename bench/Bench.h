// A benchmark, which reports lines of the form "name value unit". A line like this one registers it:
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

// Reads a clock in seconds. CLOCK_PROCESS_CPUTIME_ID adds up the computing time of all threads.
double seconds(clockid_t clock = CLOCK_MONOTONIC);
void report(const std::string& name, double value, const char* unit);
