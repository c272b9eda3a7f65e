// These tests play against the sample server's answers in peer/answers/goal_rewards.lua.
#include <algorithm>

#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using RedEnvelopes = VeteranTest;

TEST_F(RedEnvelopes, AnEnvelopeCanBeGrabbedWhenItsRoundBegins) {
    open("RedEnvelope",
         "player.goals.rain.begins = now() + 5 eventAsked[50]() "
         "send(S_2_C_ACTIVITY_INFO, u32(50), i64(0), i64(now() + 60), text(1998, eventDetails[50]))");
    expect({"500Gold in 20 envelopes"});
    tap("All rounds");
    tap({195, 345});
    expect({"This round has not begun."});
    tap({740, 440});
    stage.run(7);
    const uint32_t gold = GlobelValue::charInfo.gold;
    tap("c328_4.png");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 25);
    tap({400, 290});
    expect({"Gold envelope", "25Gold"});
    tap({100, 240});
    stage.run(1);
    EXPECT_FALSE(stage.shows("RedEnvelopeLayer"));
    expect({"Won:", "25Gold"});
    stage.run(55);
    EXPECT_FALSE(stage.shows("RedEnvelope"));
}

TEST_F(RedEnvelopes, TheRefreshButtonShowsTheNextRoundEvenIfTheFirstReplyWasLost) {
    open("RedEnvelope",
         "player.goals.rain.begins = now() + 500 eventAsked[50]() unanswered(C_2_S_RED_PACKETS_INFO) "
         "send(S_2_C_ACTIVITY_INFO, u32(50), i64(0), i64(now() + 600), text(1998, eventDetails[50]))");
    stage.run(32);
    stage.server("on(C_2_S_RED_PACKETS_INFO, function() send(S_2_C_RED_PACKETS_INFO, i16(0)) end)");
    tap("Refresh");
    expect({"500Gold in 20 envelopes", "No red envelopes are thrown now."});
}

TEST_F(RedEnvelopes, TheDialogCanBeClosedIfTheReplyToAGrabIsLost) {
    open("RedEnvelopeLayer", "unanswered(C_2_S_RED_PACKETS_GRAB)");
    stage.run(32);
    tap({100, 240});
    EXPECT_FALSE(stage.shows("RedEnvelopeLayer"));
}

TEST_F(RedEnvelopes, TheGoldFromAGrabbedEnvelopeIsShownEvenIfTheReplyIsLost) {
    open("RedEnvelope",
         "player.goals.rain.begins = now() - 5 eventAsked[50]() "
         "on(C_2_S_RED_PACKETS_GRAB, function() player.goals.rain.got = { { 0, 25 } } end) "
         "send(S_2_C_ACTIVITY_INFO, u32(50), i64(0), i64(now() + 600), text(1998, eventDetails[50]))");
    tap("c328_4.png");
    stage.run(32);
    tap({100, 240});
    stage.run(1);
    expect({"Won:", "25Gold"});
}

TEST_F(RedEnvelopes, TheOpenListOfRoundsShowsTheNewStartTimeWhenTheEventRestarts) {
    open("CCRedEnvelopeListDialog",
         "player.goals.rain.got = { { 0, 25 } } received(player.link, u32(C_2_S_RED_PACKETS_INFO))");
    const auto won = [this] { return std::ranges::count(stage.texts(), "25"); };
    EXPECT_EQ(won(), 1);
    stage.server("player.goals.rain = { begins = now() + 7200, got = {} } sendEvent(50)");
    stage.settle();
    stage.run(0.3f);
    expect({stage.atServer("os.date('%H:%M', player.goals.rain.begins)").c_str()});
    EXPECT_EQ(won(), 0);
}

}  // namespace
