#include "support/Hurry.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iostream>
#include <map>
#include <regex>
#include <utility>
#include <vector>

#include "engine/Clock.h"
#include "support/Numbers.h"

namespace {

// Lets the graphics driver draw without threads of its own. Otherwise a copy of the process, which doesn't get these
// threads, would wait for them forever when its test takes a picture.
[[maybe_unused]] const int s_drawingThreads = std::getenv("HURRY") ? setenv("LP_NUM_THREADS", "0", 1) : 0;

using Values = std::map<std::string, std::string>;

struct Outcome {
    size_t sent = 0;
    Values books, numbers;
};

struct Copy {
    std::string deed;
    pid_t process = 0;
    int report = -1;
};
// The copy of this process that does the test's next tap early, without waiting for all answers. Its result is compared
// when the test has done this tap, too.
Copy s_onItsWay;
// A copy of the test's process does the next tap early. In that copy, this is the file for its results. In other
// processes it is -1.
int s_ownReport = -1;

// Splits everything that the server has saved into single values. The text {["players"]={["newcomer"]={["gold"]=20}}}
// becomes one value with the key "players.newcomer.gold".
Values valuesOf(const std::string& books) {
    Values values;
    std::vector<std::string> way;
    std::string value;
    bool isQuoted = false;
    const auto end = [&] {
        std::string whole;
        for (const std::string& key : way) whole += (whole.empty() ? "" : ".") + key;
        if (!value.empty()) values[whole] = std::exchange(value, "");
    };
    for (size_t i = 0; i < books.size(); ++i) {
        const char letter = books[i];
        if (letter == '"' && books[i - 1] != '\\') isQuoted = !isQuoted;
        if (isQuoted || !strchr("[]={},", letter)) {
            if (letter != '"' && letter != '\n') value += letter;
        } else if (letter == '=') {
            way.push_back(std::exchange(value, ""));
        } else if (letter == ',' || letter == '}') {
            end();
            if (!way.empty() && books[i - 1] != '{') way.pop_back();
        }
    }
    // Leave out times that are near the present, and how long the player has been online. A copy of the process taps at
    // another moment than the normal run, so these values would differ.
    const std::string now = std::to_string(Clock::nowMillis() / 1000).substr(0, 5);
    std::erase_if(values, [&](const auto& one) {
        return (one.second.size() >= 10 && one.second.starts_with(now)) || one.first.ends_with(".minutesHere");
    });
    return values;
}
Outcome outcomeOf(Stage& stage) {
    return {stage.sent.size(), valuesOf(stage.atServer("books()")), Numbers().byPlace()};
}

void write(std::ostream& out, const Values& values) {
    out << values.size() << '\n';
    for (const auto& [key, value] : values) out << key << '\n' << value << '\n';
}
Values read(std::istream& in) {
    Values values;
    size_t count = 0;
    in >> count;
    in.ignore();
    for (std::string key, value; count && std::getline(in, key) && std::getline(in, value); --count)
        values[key] = value;
    return values;
}

// Writes the results of this copy of the process into `report`, and ends it. Reads the numbers on the screen a second
// late, because some labels are updated only once a second.
[[noreturn]] void tellAndEnd(Stage& stage, int report) {
    const size_t sent = stage.sent.size();
    const Values books = valuesOf(stage.atServer("books()"));
    stage.run(1.1f);
    std::ofstream out("/proc/self/fd/" + std::to_string(report));
    out << sent << '\n';
    write(out, books);
    write(out, Numbers().byPlace());
    out.close();
    _exit(0);
}

// Copies the process. Returns twice, like `fork`: in the copy, `process` is 0.
Copy copied(std::string deed) {
    std::cout.flush();
    std::fflush(nullptr);
    Copy copy{std::move(deed), 0, memfd_create("report", 0)};
    copy.process = fork();
    if (copy.process) return copy;
    if (!std::freopen("/dev/null", "w", stdout)) _exit(0);
    return copy;
}

void tellDifferences(const std::string& deed, const char* what, const Values& patient, const Values& hurried) {
    constexpr int most = 8;
    int count = 0;
    std::string all;
    const auto tell = [&](const std::string& key, const std::string& before, const std::string& now) {
        if (++count <= most) all += "\n    " + key + ": " + before + ", after the hurried taps " + now;
    };
    for (const auto& [key, value] : patient)
        if (const auto now = hurried.find(key); now == hurried.end())
            tell(key, value, "nothing");
        else if (now->second != value)
            tell(key, value, now->second);
    for (const auto& [key, value] : hurried)
        if (!patient.contains(key)) tell(key, "nothing", value);
    if (count) std::printf("HURRY %s: %s%s%s\n", deed.c_str(), what, all.c_str(), count > most ? "\n    …" : "");
}

// Keeps only the numbers that both screens show. Leaves out times and percentages, which can change by themselves.
void keepComparable(Values& numbers, const Values& others) {
    static const std::regex clock("[0-9] ?:|[0-9]%|[0-9] ?(s|min|h|d)\\b");
    std::erase_if(numbers,
                  [&](const auto& one) { return !others.contains(one.first) || std::regex_search(one.second, clock); });
}

struct Told {
    int status = 0;
    Outcome outcome;
};
Told toldBy(const Copy& copy) {
    Told told;
    waitpid(copy.process, &told.status, 0);
    std::ifstream in("/proc/self/fd/" + std::to_string(copy.report));
    in >> told.outcome.sent;
    told.outcome.books = read(in);
    told.outcome.numbers = read(in);
    close(copy.report);
    return told;
}

void compare(Stage& stage, const Copy& copy, Outcome patient) {
    auto [status, hurried] = toldBy(copy);
    if (status) std::printf("HURRY %s: the copy of the process has failed with status %d\n", copy.deed.c_str(), status);
    // If the copy of the process has sent fewer messages than the normal run, don't compare their results. The tap in
    // the copy may have come too early to press the button.
    if (status || hurried.books.empty() || hurried.sent < patient.sent) return;
    if (hurried.books != patient.books)
        return tellDifferences(copy.deed, "the server has other data", patient.books, hurried.books);
    keepComparable(patient.numbers, hurried.numbers);
    keepComparable(hurried.numbers, patient.numbers);
    if (hurried.numbers == patient.numbers) return;
    const Copy later = copied("");
    if (!later.process) tellAndEnd(stage, later.report);
    patient.numbers = toldBy(later).outcome.numbers;
    keepComparable(patient.numbers, hurried.numbers);
    keepComparable(hurried.numbers, patient.numbers);
    tellDifferences(copy.deed, "the screen shows other numbers", patient.numbers, hurried.numbers);
}

}  // namespace

void Hurry::tap(Stage& stage, CCPoint at, const std::string& name) {
    static const bool isOn = std::getenv("HURRY");
    const size_t before = stage.sent.size();
    stage.tap(at);
    if (!isOn) return stage.settle();
    if (s_ownReport >= 0) {
        stage.settle();
        tellAndEnd(stage, s_ownReport);
    }
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    const std::string deed = std::string(test.test_suite_name()) + '.' + test.name() + " \"" + name + "\" at " +
                             std::to_string(int(at.x)) + ',' + std::to_string(int(at.y));
    // If this tap has sent nothing, no copy of the process does the test's next tap early. Instead, a copy taps here
    // again, because the first tap may have opened a dialog with a button here.
    if (stage.sent.size() == before) {
        const Copy again = copied(deed + " and what it opens");
        if (!again.process) {
            stage.run(0.1f);
            stage.tap(at);
            stage.settle();
            tellAndEnd(stage, again.report);
        }
        stage.settle();
        const Outcome patient = outcomeOf(stage);
        const Values books = toldBy(again).outcome.books;
        if (!books.empty() && books != patient.books)
            tellDifferences(again.deed, "the server has other data", patient.books, books);
        if (s_onItsWay.process) compare(stage, std::exchange(s_onItsWay, {}), patient);
        return;
    }
    const Copy twice = copied(deed + " twice");
    if (!twice.process) {
        stage.tap(at);
        stage.settle();
        tellAndEnd(stage, twice.report);
    }
    const Copy next = copied(deed + " and at once the next");
    if (!next.process) {
        s_ownReport = next.report;
        return stage.run(0.1f);
    }
    stage.settle();
    const Outcome patient = outcomeOf(stage);
    compare(stage, twice, patient);
    if (s_onItsWay.process) compare(stage, s_onItsWay, patient);
    s_onItsWay = next;
}
void Hurry::giveUp() {
    if (s_ownReport >= 0) _exit(0);
}
void Hurry::end() {
    giveUp();
    if (!s_onItsWay.process) return;
    waitpid(s_onItsWay.process, nullptr, 0);
    close(s_onItsWay.report);
    s_onItsWay = {};
}
