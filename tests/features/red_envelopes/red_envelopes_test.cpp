// These tests play against the sample server's answers in peer/answers/goal_rewards.lua.
#include <algorithm>

#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

struct RedEnvelopes : VeteranTest {
    // Opens the dialog. The first round begins after `begins` seconds, and the event ends after `ends` seconds.
    void openRound(int begins, int ends, const std::string& before = "") {
        open("RedEnvelope", "player.goals.rain.begins = now() + " + std::to_string(begins) +
                                " eventAsked[Activity.RedEnvelopes]() " + before +
                                " send(S_2_C_ACTIVITY_INFO, u32(Activity.RedEnvelopes), i64(0), i64(now() + " +
                                std::to_string(ends) + "), text(1998, eventDetails[Activity.RedEnvelopes]))");
    }

    static constexpr const char* Envelope = "c328_4.png";
    static constexpr CCPoint BesideEnvelope{100, 240};
};

TEST_F(RedEnvelopes, AnEnvelopeCanBeGrabbedWhenItsRoundBegins) {
    openRound(5, 60);
    expect({"500Gold in 20 envelopes"});
    tap("All rounds");
    tap({195, 345});  // the first round
    expect({"This round has not begun."});
    tap(CloseDialog);
    stage.run(7);
    const uint32_t gold = GlobelValue::charInfo.gold;
    tap(Envelope);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 25);
    tap({400, 290});  // the opened envelope
    expect({"Gold envelope", "25Gold"});
    tap(BesideEnvelope);
    stage.run(1);
    EXPECT_FALSE(stage.shows("RedEnvelopeLayer"));
    expect({"Won:", "25Gold"});
    stage.run(55);
    EXPECT_FALSE(stage.shows("RedEnvelope"));
}

TEST_F(RedEnvelopes, TheRefreshButtonShowsTheNextRoundEvenIfTheFirstReplyWasLost) {
    openRound(500, 600, "unanswered(C_2_S_RED_PACKETS_INFO)");
    stage.run(Timeout + 1);
    const Protocol::Packet_S2C_RedPacketsInfo noRounds;
    stage.server(on(C_2_S_RED_PACKETS_INFO, sends(S_2_C_RED_PACKETS_INFO, noRounds)));
    tap("Refresh");
    expect({"500Gold in 20 envelopes", "No red envelopes are thrown now."});
}

TEST_F(RedEnvelopes, TheDialogCanBeClosedIfTheReplyToAGrabIsLost) {
    open("RedEnvelopeLayer", "unanswered(C_2_S_RED_PACKETS_GRAB)");  // grabs an envelope when it opens
    stage.run(Timeout + 1);
    tap(BesideEnvelope);
    EXPECT_FALSE(stage.shows("RedEnvelopeLayer"));
}

TEST_F(RedEnvelopes, TheGoldFromAGrabbedEnvelopeIsShownEvenIfTheReplyIsLost) {
    const std::string firstRound = "0", gold = "25";
    openRound(-5, 600, on(C_2_S_RED_PACKETS_GRAB, "player.goals.rain.got = { { " + firstRound + ", " + gold + " } }"));
    tap(Envelope);
    stage.run(Timeout + 1);
    tap(BesideEnvelope);
    stage.run(1);
    expect({"Won:", "25Gold"});
}

TEST_F(RedEnvelopes, TheOpenListOfRoundsShowsTheNewStartTimeWhenTheEventRestarts) {
    // The player has won 25 gold in the first round.
    open("CCRedEnvelopeListDialog",
         "player.goals.rain.got = { { 0, 25 } } received(player.link, u32(C_2_S_RED_PACKETS_INFO))");
    const auto won = [this] { return std::ranges::count(stage.texts(), "25"); };
    EXPECT_EQ(won(), 1);
    stage.server("player.goals.rain = { begins = now() + 7200, got = {} } sendEvent(Activity.RedEnvelopes)");
    stage.settle();
    stage.run(0.3f);
    expect({stage.atServer("os.date('%H:%M', player.goals.rain.begins)").c_str()});
    EXPECT_EQ(won(), 0);
}

}  // namespace
