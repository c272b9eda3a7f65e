/*
 * Forks the test process, runs a part of the test in the child and turns the way the child ends
 * into a failure of the parent's test. The child never returns from `runCopy`, and its exit status
 * or signal is all that the parent learns, apart from a log in memory that receives its stderr.
 * Copies can be nested: a copy notes the failure of its own child in `s_hasCopyFailed` and passes
 * it on when it exits.
 */
#include "support/Apart.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <fstream>

// If a check fails in the copy of the process, the copy exits with this status. Sanitizers use other numbers.
static constexpr int HasFailed = 100;
static bool s_isCopy = false, s_hasCopyFailed = false;

static int failures() { return testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count(); }

[[noreturn]] static void runCopy(const std::function<void()>& part, int mostSeconds, int log) {
    s_isCopy = true, s_hasCopyFailed = false;
    dup2(log, STDERR_FILENO);
    const rlimit seconds{rlim_t(mostSeconds), rlim_t(mostSeconds)}, none{};
    setrlimit(RLIMIT_CPU, &seconds);
    setrlimit(RLIMIT_CORE, &none);
    // The copy inherits the failures recorded so far, so only additional ones count.
    const int before = failures();
    // An exception that leaves `part` ends the copy here through `std::terminate`, instead of
    // unwinding into the copied test runner.
    [&]() noexcept { part(); }();
    // `_exit` doesn't flush the output buffers.
    std::fflush(nullptr);
    _exit(s_hasCopyFailed || failures() > before ? HasFailed : 0);
}

static std::string withoutDiagnostics(int log) {
    std::ifstream lines("/proc/self/fd/" + std::to_string(log));
    std::string rest;
    for (std::string line; std::getline(lines, line);)
        if (!line.starts_with("System.out: ")) rest += line + '\n';
    return rest;
}

void apart(const std::function<void()>& part, int mostSeconds) {
    // Otherwise both processes would print the text that is still buffered.
    std::fflush(nullptr);
    const int log = memfd_create("log", 0);
    const pid_t copy = fork();
    ASSERT_GE(copy, 0) << strerror(errno);
    if (!copy) runCopy(part, mostSeconds, log);

    int status = 0;
    waitpid(copy, &status, 0);
    if (WIFSIGNALED(status))
        ADD_FAILURE() << "the game has crashed: " << strsignal(WTERMSIG(status)) << '\n' << withoutDiagnostics(log);
    else if (WEXITSTATUS(status) == HasFailed && s_isCopy)
        s_hasCopyFailed = true;
    else if (WEXITSTATUS(status) == HasFailed)
        ADD_FAILURE() << "a step in a copy of the process has failed, see above";
    else if (WEXITSTATUS(status))
        ADD_FAILURE() << "the game has exited with status " << WEXITSTATUS(status) << '\n' << withoutDiagnostics(log);
    close(log);
}

void* sharedMemory(size_t size) {
    return mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
}
