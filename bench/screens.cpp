// The benchmark "screens" opens each screen that scripts can open, or only the classes that are given as arguments. It
// measures time and memory.
// The benchmark "rounds" opens all screens again and again, and measures the memory after each round.
#include <malloc.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <fstream>

#include "app/Sheets.h"
#include "Bench.h"
#include "engine/CCTexture.h"
#include "engine/Clock.h"
#include "engine/Window.h"
#include "support/Apart.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

struct Cost {
    double opening, frame, kept;
};

class Visit : VeteranTest {
public:
    Visit() {
        stage.picture();  // opens the window
        addLastingSheets();
        for (const char* sheet : versionSheets)
            TextureCache::shared().add(std::string(sheet).replace(std::strlen(sheet) - 5, 5, "pvr.ccz"))->bind();
        Openable::open("CCMainCtiyScene");
        frames(90);
    }

    Cost measure(const std::string& screen) {
        Cost cost{};
        // On a virtual machine, new memory can be slow when it is first used. So use much of it before the measurement.
        Pixels(512 << 20);
        cost.opening = std::ranges::max(show(screen));
        std::vector<double> ordinary = frames(61);
        std::ranges::sort(ordinary);
        cost.frame = ordinary[30];
        Window::close();  // the driver's own memory isn't measured
        const double first = bytesAfterClosing();
        double last = first;
        for (int again = 1; again < 10; ++again) show(screen), last = bytesAfterClosing();
        cost.kept = (last - first) / 9 / 1024;
        return cost;
    }
    double bytesAfterRound() {
        for (const std::string& screen : Openable::names()) show(screen), bytesAfterClosing();
        long pages = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> pages >> resident;
        return double(resident * sysconf(_SC_PAGESIZE)) - double(stage.serverBytes());
    }

private:
    void TestBody() override {}
    static double milliseconds() { return seconds() * 1e3; }

    std::vector<double> frames(int count) {
        std::vector<double> times;
        while (count--) {
            Clock::advance(1 / 60.);
            const double begin = milliseconds();
            CCDirector::shared().frame(1 / 60.f);
            Window::show();
            times.push_back(milliseconds() - begin);
            stage.answer();
        }
        return times;
    }
    std::vector<double> show(const std::string& screen) {
        const double begin = milliseconds();
        Openable::open(screen);
        const double building = milliseconds() - begin;
        std::vector<double> times = frames(90);
        times[0] += building;
        return times;
    }
    double bytesAfterClosing() {
        CCDirector::shared().purge();
        CCDirector::shared().runScene(make<CCScene>());
        frames(2);
        stage.sent.clear(), stage.asked.clear(), stage.device.calls.clear(), stage.device.signatures.clear();
        TextureCache::shared().removeUnused();
        const size_t ofServer = stage.serverBytes();  // the server also remembers things, such as paths across a map
        const auto heap = mallinfo2();
        return double(heap.uordblks + heap.hblkhd - ofServer);
    }
};

void screens(const Arguments& given) {
    const std::vector<std::string> known = Openable::names();
    for (const std::string& screen : given)
        if (!std::ranges::binary_search(known, screen)) {
            std::fprintf(stderr, "no screen is called %s\n", screen.c_str());
            std::exit(2);
        }
    Cost& cost = *static_cast<Cost*>(sharedMemory(sizeof(Cost)));
    std::vector<double> openings;
    double slowestFrame = 0;
    for (const std::string& screen : given.empty() ? known : given) {
        std::fflush(nullptr);
        if (!fork()) {  // in a new process, without anything that earlier screens have loaded
            cost = (new Visit)->measure(screen);
            _exit(0);
        }
        int status = 0;
        if (wait(&status); status) std::exit(1);
        report(screen + ".opening", cost.opening, "ms");
        report(screen + ".frame", cost.frame, "ms");
        report(screen + ".kept", cost.kept, "KB");
        openings.push_back(cost.opening);
        slowestFrame = std::max(slowestFrame, cost.frame);
    }
    std::ranges::sort(openings);
    report("screens.opening.nine_of_ten", openings[openings.size() * 9 / 10], "ms");
    report("screens.opening.longest", openings.back(), "ms");
    report("screens.frame.longest", slowestFrame, "ms");
}

void rounds(const Arguments& given) {
    auto* visit = new Visit;
    const int count = given.empty() ? 8 : std::atoi(given[0].c_str());
    for (int round = 1; round <= count; ++round)
        report("rounds.held_after." + std::to_string(round), visit->bytesAfterRound() / 1024 / 1024, "MB");
}

const Bench all{"screens", "[CLASS...]", screens};
const Bench again{"rounds", "[COUNT]", rounds};

}  // namespace
