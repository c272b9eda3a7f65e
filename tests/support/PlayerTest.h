// What the tests of messages and of features begin with.
#pragma once
#include <gtest/gtest.h>

#include "support/Stage.h"

// For the tests of messages: nobody has logged in yet, and the server says what a script tells it to.
//
//     TEST_F(HandlerRows, …) { arrives("send(2354, u8(1))"); EXPECT_TRUE(GlobelValue::…); }
struct ServerTest : testing::Test {
    Stage stage;

    explicit ServerTest(CCSize screen = {800, 480});
    ~ServerTest() override;
    void arrives(const std::string& script);
};

// For the tests of features: a player who has just logged in, with the generals of the tables, on a stage whose server
// is far away. Its messages take a moment and come one a frame.
//
//     TEST_F(Arena, …) { open("CCAthleticsDialog"); tap("Fight"); expect({"3", "9 min 59 s"}); }
struct PlayerTest : ServerTest {
    static constexpr double Distance = 0.1;

    explicit PlayerTest(const std::string& name = "newcomer", CCSize screen = {800, 480});

    // Logs in anew as the "beginner" (just created), the "newcomer" or the "veteran". What the server tells unasked,
    // and what the game asks for after a login and on its first map, has arrived.
    void enter(const std::string& name);

    void addGeneral(uint32_t id);
    // What the server does first, as a script that finds the player in `player`; then the dialog and its first answers.
    void open(const std::string& dialog, const std::string& before = "",
              std::source_location line = std::source_location::current());
    // Taps a text, a picture or a place and waits until the answers are in.
    void tap(const char* name, std::source_location line = std::source_location::current());
    void tap(CCPoint at);
    // The finger goes by `via`: its first move decides whether a list scrolls or something is taken out of it.
    void dragVia(CCPoint from, CCPoint via, CCPoint to);
    void expect(std::initializer_list<const char*> shown, std::source_location line = std::source_location::current());
};

// The same for what lies behind a level or another gate.
struct VeteranTest : PlayerTest {
    VeteranTest() : PlayerTest("veteran") {}
};
// And on a screen that is larger than the design, and longer.
struct PhoneTest : PlayerTest {
    PhoneTest() : PlayerTest("veteran", {2400, 1080}) {}
};
