#include "support/Hurry.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <iterator>

#include "support/Numbers.h"

namespace {

struct Outcome {
    size_t sent;
    std::string books, numbers;
};

struct Copy {
    std::string deed;
    pid_t process = 0;
    int report = -1;
};
Copy s_onItsWay;       // to the next tap
int s_ownReport = -1;  // where this process is such a copy

Outcome outcomeOf(Stage& stage) { return {stage.sent.size(), stage.atServer("books()"), Numbers().asText()}; }

[[noreturn]] void tellAndEnd(Stage& stage, int report) {
    const Outcome outcome = outcomeOf(stage);
    std::ofstream out("/proc/self/fd/" + std::to_string(report));
    out << outcome.sent << '\n' << outcome.books << '\0' << outcome.numbers;
    out.close();
    _exit(0);
}

// In the copy its process is 0.
Copy copied(std::string deed) {
    std::cout.flush();
    std::fflush(nullptr);
    Copy copy{std::move(deed), 0, memfd_create("report", 0)};
    copy.process = fork();
    if (copy.process) return copy;
    if (!std::freopen("/dev/null", "w", stdout)) _exit(0);
    return copy;
}

// What differs, with the words before it.
std::string firstDifference(const std::string& patient, const std::string& hurried) {
    const size_t at = size_t(std::ranges::mismatch(patient, hurried).in1 - patient.begin()),
                 from = at - std::min<size_t>(at, 60);
    return patient.substr(from, 90) + "\n        hurried: " + hurried.substr(from, 90);
}

void compare(Copy copy, const Outcome& patient) {
    int status = 0;
    waitpid(copy.process, &status, 0);
    std::ifstream in("/proc/self/fd/" + std::to_string(copy.report));
    Outcome hurried{};
    in >> hurried.sent;
    in.ignore();
    std::getline(in, hurried.books, '\0');
    hurried.numbers.assign(std::istreambuf_iterator<char>(in), {});
    close(copy.report);
    if (status) std::printf("HURRY %s: has ended with status %d\n", copy.deed.c_str(), status);
    // Something may have lain over the second button, or it was not there yet.
    if (status || hurried.books.empty() || hurried.sent < patient.sent) return;
    if (hurried.books != patient.books)
        std::printf("HURRY %s: booked %s\n", copy.deed.c_str(), firstDifference(patient.books, hurried.books).c_str());
    else if (hurried.numbers != patient.numbers)
        std::printf("HURRY %s: shown %s\n", copy.deed.c_str(),
                    firstDifference(patient.numbers, hurried.numbers).c_str());
}

}  // namespace

void Hurry::tap(Stage& stage, CCPoint at, const std::string& name) {
    static const bool isOn = std::getenv("HURRY");
    stage.tap(at);
    if (!isOn) return stage.settle();
    if (s_ownReport >= 0) {
        stage.settle();
        tellAndEnd(stage, s_ownReport);
    }
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    const std::string deed = std::string(test.test_suite_name()) + '.' + test.name() + " \"" + name + "\" at " +
                             std::to_string(int(at.x)) + ',' + std::to_string(int(at.y));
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
    compare(twice, patient);
    if (s_onItsWay.process) compare(s_onItsWay, patient);
    s_onItsWay = next;
}
void Hurry::end() {
    if (s_ownReport >= 0) _exit(0);
    if (!s_onItsWay.process) return;
    waitpid(s_onItsWay.process, nullptr, 0);
    close(s_onItsWay.report);
    s_onItsWay = {};
}
