#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "net/CCCmdS_2_CProcess.h"

namespace {

TEST(Commands, HaveTheirNames) {
    const struct {
        uint32_t id;
        const char* name;
    } cases[] = {{64, "C_2_S_LOGIN"},
                 {84, "C_2_S_CHAT_MSG"},
                 {154, "C_2_S_MAIL_INFO"},
                 {2211, "S_2_CREINCARNATION_RES"},
                 {3842, "S_2_C_HORSE_SINGLE_INFO"},
                 {2137, ""},
                 {9999, ""}};
    for (const auto& [id, name] : cases) EXPECT_STREQ(CCCmdS_2_CProcess::cmdName(id), name);
}

// Writes down which server messages still lack a handler, beside the test program.
TEST(Commands, ListOfThoseWithoutAHandler) {
    // The server sends these too, but the game has no use for them.
    const std::set<uint32_t> dropped{2134, 2135, 2467, 2907, 2918, 3017, 3107, 3283, 3285, 3292, 3343, 3367, 3467};
    std::ofstream list(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "messages_without_handler.txt");
    for (const uint32_t id : CCCmdS_2_CProcess::unhandled())
        if (!dropped.contains(id)) list << id << ' ' << CCCmdS_2_CProcess::cmdName(id) << '\n';
    EXPECT_TRUE(list.flush());
}

}  // namespace
