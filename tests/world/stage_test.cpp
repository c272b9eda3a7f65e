/*
 * Checks the stage on which other tests run the game with a scripted server. A message goes out as
 * a struct, a Lua script answers it later, and a handler reads the reply into a global variable
 * that the test examines.
 */
#include "support/Stage.h"

#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "net/Handlers.h"
#include "ui/Widgets.h"

namespace {

struct Ask {
    static constexpr uint32_t cmdId = 990001;
    Text<8> name;
    int16_t count{};
};
struct Answer {
    Text<8> greeting;
    List<uint16_t> numbers;
    uint64_t due{};
};
Answer answer;
const Handlers rows{{990002, 990002, [](uint32_t, Rorize::Buffer& in) { answer << in; }}};

// Each message is described twice: as a struct for the game, and in the script for the server.
TEST(Stage, AServerScriptCanReplyToAMessageAfterADelay) {
    Stage stage;
    stage.server(R"(
        start(function() player.asked = 0 end)
        on(990001, function(message)
            local name, count = message:text(8), message:i16()
            player.asked = player.asked + 1
            local list = {}
            for i = 1, count do list[i] = i * 300 end
            after(2, function() send(990002, text(8, name .. player.asked), rows(u16, list, u16), u64(now())) end)
        end))");
    answer = {};
    Protocol::send(Ask{"Guan", 2});
    // The script waits two seconds, so after 1.5 nothing may have arrived; one more second makes
    // 2.5.
    stage.run(1.5f);
    EXPECT_EQ(answer.greeting.str(), "");
    stage.run(1);
    EXPECT_EQ(answer.greeting.str(), "Guan1");
    // Numbers above 255 show that both bytes of each u16 arrive.
    EXPECT_EQ(answer.numbers, (List<uint16_t>{300, 600}));
    EXPECT_NEAR(double(answer.due), double(Clock::now()), 1);
    EXPECT_EQ(stage.lastSent<Ask>().count, 2);
}

}  // namespace
