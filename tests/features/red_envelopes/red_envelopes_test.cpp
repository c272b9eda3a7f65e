// Tests the event in which the player grabs red envelopes with gold.
#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/Activity.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

// During this event, the server throws red envelopes in several rounds. The first round has 500 gold in 20 envelopes,
// so each contains 25 gold. The player can grab one envelope in a round.
struct RedEnvelopes : VeteranTest {
    struct Event {
        int begins, ends;  // The first round begins after `begins` seconds, and the event ends after `ends` seconds.
    };
    void openEvent(Event event) {
        arrives("player.goals.rain.begins = now() + " + std::to_string(event.begins) +
                " eventAsked[Activity.RedEnvelopes]()");  // updates the details with the new times
        const Protocol::Packet_S2C_ActivityInfo details{.type = Activity::RedEnvelopes,
                                                        .endTime = Clock::now() + event.ends,
                                                        .text = stage.atServer("eventDetails[Activity.RedEnvelopes]")};
        open("RedEnvelope", sends(S_2_C_ACTIVITY_INFO, details));
    }
    // A script: for the server, the player has already got 25 gold in the first round.
    static constexpr char GrabsFirst[] =
        "local firstRound, gold = 0, 25 player.goals.rain.got = { { firstRound, gold } } ";
    static constexpr const char* Envelope = "c328_4.png";  // the button that grabs an envelope
    // After the grab, the opened envelope covers the screen. It closes when the player taps beside it.
    static constexpr const char* OpenedEnvelope = "RedEnvelopeLayer";
    static constexpr CCPoint OnEnvelope{400, 290}, BesideEnvelope{100, 240};
    static constexpr CCPoint FirstRound{195, 345};  // the button that grabs an envelope in the list of rounds
};

TEST_F(RedEnvelopes, BeforeARoundTheDialogShowsWhatItContains) {
    openEvent({.begins = 60, .ends = 600});
    expect({"500 Gold in 20 envelopes", "00:01:00"});
    EXPECT_FALSE(stage.shows(Envelope));
}

TEST_F(RedEnvelopes, AnEnvelopeInTheListCannotBeGrabbedBeforeItsRoundBegins) {
    openEvent({.begins = 60, .ends = 600});
    tap("All rounds");
    tap(FirstRound);
    expect({"This round has not begun."});
}

TEST_F(RedEnvelopes, AnEnvelopeCanBeGrabbedWhenItsRoundBegins) {
    openEvent({.begins = 5, .ends = 600});
    expect({"500 Gold in 20 envelopes"});
    stage.run(5);
    EXPECT_FALSE(stage.shows("500 Gold in 20 envelopes"));  // the envelope is here now
    const uint32_t gold = GlobelValue::charInfo.gold;
    tap(Envelope);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 500 / 20);  // the round has 500 gold in 20 envelopes
    expect({"Gold envelope", "25 Gold"});
}

TEST_F(RedEnvelopes, AnEnvelopeCanBeGrabbedFromTheListOfRounds) {
    openEvent({.begins = 0, .ends = 600});
    tap("All rounds");
    expect({"500 Gold"});
    tap(FirstRound);
    expect({"25 Gold"});  // each envelope contains 25
    tap(BesideEnvelope);
    EXPECT_FALSE(stage.shows("CCRedEnvelopeListDialog"));
}

TEST_F(RedEnvelopes, TheDialogShowsWhatThePlayerHasWon) {
    openEvent({.begins = 0, .ends = 600});
    tap(Envelope);
    tap(BesideEnvelope);          // closes the opened envelope
    expect({"Won:", "25 Gold"});  // each envelope contains 25
    expect({"00:14:59"});         // the time until the next round, which begins 15 minutes after the first
}

TEST_F(RedEnvelopes, TheLastRoundEndsAfterTenMinutes) {
    const int lastRound = 4 * 900;  // seconds after the first round
    openEvent({.begins = 5 - 600 - lastRound, .ends = 600});
    expect({Envelope});
    EXPECT_FALSE(stage.shows("All rounds are over."));
    stage.run(5);
    expect({"All rounds are over.", "--:--:--"});  // the second is the time until the next round
    EXPECT_FALSE(stage.shows(Envelope));
}

TEST_F(RedEnvelopes, TheRulesCanBeRead) {
    openEvent({.begins = 60, .ends = 600});
    tap("Rules");
    expect({"A round lasts ten minutes."});
}

TEST_F(RedEnvelopes, AnOpenedEnvelopeClosesAfterATapBesideItButNotAfterATapOnIt) {
    openEvent({.begins = 0, .ends = 600});
    tap(Envelope);
    tap(OnEnvelope);
    expect({OpenedEnvelope});
    tap(BesideEnvelope);
    EXPECT_FALSE(stage.shows(OpenedEnvelope));
}

TEST_F(RedEnvelopes, TheDialogClosesWhenTheEventEnds) {
    openEvent({.begins = 0, .ends = 10});
    expect({"RedEnvelope"});
    stage.run(10);
    EXPECT_FALSE(stage.shows("RedEnvelope"));
}

TEST_F(RedEnvelopes, TheRefreshButtonShowsTheNextRoundEvenIfTheFirstReplyWasLost) {
    stage.server("unanswered(C_2_S_RED_PACKETS_INFO)");
    openEvent({.begins = 60, .ends = 600});
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("500 Gold in 20 envelopes"));
    const Protocol::Packet_S2C_RedPacketsInfo nothingGrabbed;
    stage.server(on(C_2_S_RED_PACKETS_INFO, sends(S_2_C_RED_PACKETS_INFO, nothingGrabbed)));
    tap("Refresh");
    expect({"500 Gold in 20 envelopes", "No red envelopes are thrown now."});
}

TEST_F(RedEnvelopes, TheDialogCanBeClosedIfTheReplyToAGrabIsLost) {
    open(OpenedEnvelope, "unanswered(C_2_S_RED_PACKETS_GRAB)");  // sends the request when it opens
    stage.run(Timeout);
    tap(BesideEnvelope);
    EXPECT_FALSE(stage.shows(OpenedEnvelope));
}

TEST_F(RedEnvelopes, TheGoldFromAGrabbedEnvelopeIsShownEvenIfTheReplyIsLost) {
    openEvent({.begins = 0, .ends = 600});
    loseReply(stage, S_2_C_RED_PACKETS_GRAB);
    tap(Envelope);
    stage.run(Timeout);
    tap(BesideEnvelope);  // no envelope has opened, so any tap leads back to the event
    stage.run(1);         // the event's dialog updates once a second
    expect({"Won:", "25 Gold"});
}

TEST_F(RedEnvelopes, TheOpenListOfRoundsShowsTheNewStartTimeWhenTheEventRestarts) {
    open("CCRedEnvelopeListDialog", std::string(GrabsFirst) + "asks(C_2_S_RED_PACKETS_INFO)");
    const auto lists = [this](const char* text) { return std::ranges::count(stage.texts(), text) > 0; };
    EXPECT_TRUE(lists("25") && lists("19 of 20"));  // the won gold, and how many envelopes are left
    stage.server("player.goals.rain = { begins = now() + 7200, got = {} } sendEvent(Activity.RedEnvelopes)");
    stage.settle();
    expect({stage.atServer("os.date('%H:%M', player.goals.rain.begins)").c_str()});
    EXPECT_TRUE(!lists("25") && lists("20 of 20"));
}

}  // namespace
