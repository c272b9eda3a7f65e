#include <cstdlib>

#include "Bench.h"
#include "net/WireFrames.h"

static void reportRate(const char* name, auto work) {
    const double begin = seconds(CLOCK_PROCESS_CPUTIME_ID);
    uint32_t count = 0;
    do
        for (int i = 0; i < 1000; ++i) work(count++);
    while (seconds(CLOCK_PROCESS_CPUTIME_ID) - begin < 0.3);
    report(name, count / (seconds(CLOCK_PROCESS_CPUTIME_ID) - begin) / 1e6, "M/s");
}

// Measures how many messages of 200 bytes can be encrypted and decrypted per second.
static const Bench frames{"frames", "", [](const Arguments&) {
                              WireFrames frames;
                              const std::string message(200, 'a');
                              reportRate("frames.seal", [&](uint32_t count) { frames.getEncodeMsg(count, message); });
                              const std::string sealed(frames.getEncodeMsg(0, message).substr(4));
                              std::string body;
                              reportRate("frames.open", [&](uint32_t) {
                                  body = sealed;
                                  if (!frames.open(body)) std::abort();
                              });
                          }};
