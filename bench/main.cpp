#include <cstdio>

#include "Bench.h"

static std::vector<const Bench*>& benches() {
    static std::vector<const Bench*> all;
    return all;
}
Bench::Bench(const char* itsName, const char* itsArguments, void (*itsRun)(const Arguments&))
    : name(itsName), arguments(itsArguments), run(itsRun) {
    benches().push_back(this);
}

double seconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
void report(const std::string& name, double value, const char* unit) {
    std::printf("%s %.4g %s\n", name.c_str(), value, unit);
}

int main(int count, char** words) {
    const Arguments given(words + (count > 1 ? 2 : 1), words + count);
    for (const Bench* bench : benches())
        if (count > 1 && bench->name == std::string(words[1])) {
            bench->run(given);
            return 0;
        }
    for (const Bench* bench : benches()) std::fprintf(stderr, "bench %s %s\n", bench->name, bench->arguments);
    return 2;
}
