// Passes random bytes to every message handler, to the readers of battle records, and to the decryption of frames. The
// game must not crash or trigger a sanitizer. The default seeds are 1 to 4. This command runs the seeds 100 to 2099:
//
//     FUZZ_FIRST=100 FUZZ_SEEDS=2000 build/check/test_net --gtest_filter='*Fuzz.*' --gtest_brief=1
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "net/BattleRecords.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/Until.h"
#include "net/WireFrames.h"
#include "support/Stage.h"

namespace {

int setting(const char* name, int otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

struct Fuzz : testing::TestWithParam<int> {
    Stage stage;
    std::mt19937 random{unsigned(GetParam())};

    unsigned upTo(unsigned most) { return random() % (most + 1); }
    // Returns random bytes, which are often small numbers. Most lists in messages begin with the number of their rows.
    // If these numbers were usually large, the rows would hardly ever fit into the message.
    std::string bytes(size_t length) {
        const unsigned highest = std::array{1u, 3u, 30u, 255u}[upTo(3)];
        std::string all(length, '\0');
        for (char& byte : all) byte = char(upTo(highest));
        return all;
    }
    ~Fuzz() override {
        Until::reached(EachLogin);
        Until::reached(AnotherRole);
    }
};
const int firstSeed = setting("FUZZ_FIRST", 1);
INSTANTIATE_TEST_SUITE_P(Seed, Fuzz, testing::Range(firstSeed, firstSeed + setting("FUZZ_SEEDS", 4)),
                         testing::PrintToStringParamName());

TEST_P(Fuzz, HandlersSurviveRandomBytes) {
    stage.server("received = function() return true end");
    int handled = 0;
    for (uint32_t id = 1; id < 10000; ++id) {
        if (!::Handlers::find(id)) continue;
        for (int round = 0; round < 8; ++round, ++handled) {
            std::string message(reinterpret_cast<const char*>(&id), 4);
            Rorize::Buffer buffer(message + bytes(upTo(1) ? upTo(40) : upTo(3000)));
            CCCmdManager::processCmd(buffer);
        }
        stage.frame();
    }
    EXPECT_GT(handled, 0);
}

TEST_P(Fuzz, BattleRecordsOfRandomBytesAreReadWithoutACrash) {
    const auto read = [&](auto record) {
        Rorize::Buffer buffer(bytes(upTo(2000)));
        Reader reader(buffer);
        record.read(reader);
    };
    for (int round = 0; round < 500; ++round) {
        read(PersonalBattleData());
        read(GroupBattleData());
        read(GroupBattleDataNew());
        read(ChallengeBattle());
    }
}

TEST_P(Fuzz, AnEncryptedMessageWithAnIncompleteBlockIsRefused) {
    WireFrames frames;
    for (int round = 0; round < 2000; ++round) {
        const std::string message = bytes(upTo(300));
        std::string body(frames.getEncodeMsg(upTo(9), message).substr(4));
        const std::string whole = body;
        ASSERT_TRUE(frames.open(body));
        EXPECT_EQ(body.substr(20), message);

        body = upTo(1) ? whole.substr(0, upTo(unsigned(whole.size() - 1))) : bytes(upTo(300));
        const bool isCut = body.size() % 16 != 0 || body.empty();
        EXPECT_FALSE(frames.open(body) && isCut);
    }
}

}  // namespace
