#include <gtest/gtest.h>

#include "net/CCCmdS_2_CProcess.h"
#include "net/Handlers.h"

namespace {

TEST(MessageIds, AreTranslatedIntoNames) {
    const struct {
        uint32_t id;
        const char* name;
    } cases[] = {{64, "C_2_S_LOGIN"},
                 {84, "C_2_S_CHAT_MSG"},
                 {154, "C_2_S_MAIL_INFO"},
                 {2211, "S_2_CREINCARNATION_RES"},
                 {3842, "S_2_C_HORSE_SINGLE_INFO"},
                 {78, ""},
                 {9999, ""}};
    for (const auto& [id, name] : cases) EXPECT_STREQ(CCCmdS_2_CProcess::cmdName(id), name);
}

TEST(MessageIds, OnlyTwelveServerMessagesHaveNoHandler) {
    // The game has a name for each of these ids, but no handler.
    const std::vector<uint32_t> dropped{2134, 2135, 2467, 2907, 2918, 3017, 3107, 3283, 3285, 3343, 3367, 3467};
    EXPECT_EQ(CCCmdS_2_CProcess::unhandled(), dropped);

    // Each id in these ranges has a handler.
    const std::pair<uint32_t, uint32_t> runs[] = {{2137, 2138}, {2201, 2201}, {2345, 2346}, {2354, 2355}, {2372, 2375},
                                                  {2672, 2672}, {3060, 3060}, {3079, 3079}, {3168, 3170}, {3201, 3202},
                                                  {3254, 3254}, {3470, 3470}, {3498, 3517}, {3605, 3605}, {3643, 3643},
                                                  {3747, 3916}, {8002, 8029}};
    for (const auto& [first, last] : runs)
        for (uint32_t id = first; id <= last; ++id) EXPECT_TRUE(Handlers::find(id)) << id;
    for (const uint32_t beyond : {3917, 8030}) EXPECT_FALSE(Handlers::find(beyond)) << beyond;
}

}  // namespace
