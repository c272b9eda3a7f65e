/*
 * Checks how a screen waits for the server: it sends a request with the ids of the expected
 * replies, and a callback runs once their flags in `GlobelValue::s2c_msg` are set. The tests raise
 * these flags directly with `arrive` or let a scripted server answer, then run frames, because the
 * waits are examined there and not at the moment a flag is set. Time passes with `stage.run` or
 * jumps with `Clock::advance`. The cases cover repeated, refused, lost and late replies, the wait
 * indicator, and screens that are covered or removed.
 */
#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "net/Mark.h"
#include "net/messages/city_life.h"
#include "net/Until.h"
#include "state/arena.h"
#include "state/character.h"
#include "state/GlobelValue.h"
#include "state/newDay.h"
#include "support/Stage.h"
#include "ui/CCProgress.h"
#include "ui/disableUntilAnswered.h"
#include "ui/Widgets.h"

namespace {

struct Packet_C2S_Ask {
    static constexpr uint32_t cmdId = 1369;
};

struct Screen : CCLayer, Widgets {
    void answered() { ++answers; }
    int answers = 0;
};

// Sets only the flags, as if the handlers of these replies had already run. Nothing reacts before
// the next frame.
void arrive(std::initializer_list<uint32_t> ids) {
    for (uint32_t id : ids) GlobelValue::s2c_msg[id] = true;
}

// The handler installed here answers nothing, so a test gets replies only through `arrive` unless
// it installs a handler of its own. `stage` must be declared before `screen`, whose initializer
// already uses the scene.
struct Request : testing::Test {
    Request() {
        Until::reached(AnotherRole);
        stage.server("on(C_2_S_ENTER_ATHLETICS, function() end)");
    }
    Stage stage{{800, 480}};
    Ref<Screen> screen = add(stage.scene(), make<Screen>());
};

TEST_F(Request, TheCallbackRunsWhenAllRepliesHaveArrived) {
    arrive({3667});  // too early to be an answer: the request follows in the next line
    // The request discards the flag that was set before it. Otherwise 3681 alone would complete
    // the pair and the callback would run too soon.
    screen->request(Packet_C2S_Ask(), {3667, 3681}, &Screen::answered);
    EXPECT_TRUE(CCProgress::getProgress());
    arrive({3681});
    stage.run(1);
    EXPECT_EQ(screen->answers, 0);
    arrive({3667});
    stage.run(1);
    EXPECT_EQ(screen->answers, 1);
    EXPECT_FALSE(CCProgress::getProgress());
    // The flags must be down again after the callback, or the next wait for these replies could
    // take them for new ones.
    EXPECT_FALSE(GlobelValue::s2c_msg[S_2_C_ENTER_ATHLETICS] || GlobelValue::s2c_msg[S_2_C_GET_ATHLETICS_CONFIG]);
}

TEST_F(Request, ALateReplyIsHandledEvenIfTheWaitIndicatorHasClosed) {
    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    // The jump passes the 30 s after which the indicator closes. The request has to outlive its
    // indicator.
    Clock::advance(31);
    stage.frame();
    EXPECT_FALSE(CCProgress::isOpen());
    arrive({3667});
    stage.frame();
    EXPECT_EQ(screen->answers, 1);
}

// The server's reply contains the general that it has saved. There is no reply for the general `refused`.
struct SaveRequest : Request {
    SaveRequest() {
        // `refused` is nil in Lua until a test assigns it, and no number equals nil, so at first
        // every general gets a reply.
        stage.server(R"(on(C_2_S_ATHLETICS_SAVE, function(message)
            local general = message:u32()
            if general ~= refused then send(S_2_C_ATHLETICS_SAVE, i32(general)) end
        end))");
    }
    void save(uint32_t general) {
        // `s_athleticsSave` has room for one general only. The comparison therefore fails if a
        // second reply overwrites it before this callback runs, or if the callback gets the reply
        // to another request.
        const auto saved = [this, general] {
            EXPECT_EQ(GlobelValue::s_athleticsSave.generalId, int32_t(general));
            generals.push_back(general);
        };
        screen->request(Protocol::Packet_C2S_AthleticsSave{general}, {S_2_C_ATHLETICS_SAVE}, saved, Quietly);
    }
    using Generals = std::vector<uint32_t>;
    Generals generals;
};

TEST_F(SaveRequest, EachRequestGetsItsOwnReplyEvenIfAllArriveAtOnce) {
    for (const uint32_t general : {5, 6, 7}) save(general);
    stage.run(0.1f);
    EXPECT_EQ(generals, (Generals{5, 6, 7}));
}

TEST_F(SaveRequest, IsSentOnlyOnceUntilTheReplyArrives) {
    // While the first request is open, the two equal ones are dropped together with their
    // callbacks: one packet is sent and 5 is noted once. After the reply, the same request is sent
    // again.
    for (int press = 0; press < 3; ++press) save(5);
    stage.run(0.1f);
    EXPECT_EQ(stage.sent.size(), 1u);
    EXPECT_EQ(generals, (Generals{5}));
    save(5);
    stage.run(0.1f);
    EXPECT_EQ(generals, (Generals{5, 5}));
}

// The player taps a second time. His finger goes down before the answer to the first tap arrives, and lifts afterwards.
// This tap must not send the request again.
TEST_F(SaveRequest, ASecondTapThatBeganBeforeTheReplySendsNothing) {
    auto* button = add(add(screen, make<CCMenu>()), make<CCMenuItem>([this](CCObject*) { save(5); }), {400, 240});
    button->setContentSize({100, 40});
    // The answer falls due while the finger is down, between 0.4 s and 0.6 s. It is held back
    // until the finger lifts, so the button's `save(5)` still meets an open request and is dropped
    // as a repetition.
    stage.moveServer(0.5);
    stage.tap({400, 240});
    stage.run(0.4f);
    stage.touchDown({400, 240});
    stage.run(0.2f);
    stage.touchUp({400, 240});
    stage.run(0.1f);
    EXPECT_EQ(stage.sent.size(), 1u);
    EXPECT_EQ(generals, (Generals{5}));
    stage.tap({400, 240});
    stage.touchDown({400, 240});  // a finger that rests for a second no longer delays the answer
    stage.run(1.1f);
    EXPECT_EQ(generals, (Generals{5, 5}));
}

// The player taps with two thumbs. At each moment, at least one of them is down.
TEST_F(SaveRequest, RepliesAreHandledEvenIfTwoButtonsAreTappedInQuickSuccession) {
    for (const float x : {200.f, 600.f})
        add(add(screen, make<CCMenu>()), make<CCMenuItem>([this](CCObject*) { save(5); }), {x, 240})
            ->setContentSize({100, 40});
    stage.moveServer(0.1);
    stage.touchDown({200, 240}, 0);
    // For `tap` = 1, finger 1 goes down on the right button and 0.1 s later finger 0 leaves the
    // left one; for `tap` = 2 they change places. The touches overlap, so there is no moment
    // without a finger on the screen.
    for (int tap = 1; tap <= 20; ++tap) {
        const int next = tap % 2;
        stage.run(0.1f);
        stage.touchDown({next ? 600.f : 200.f, 240}, next);
        stage.run(0.1f);
        stage.touchUp({next ? 200.f : 600.f, 240}, 1 - next);
    }
    // The loop lasts 20 × 0.2 s = 4 s. Replies that waited until no finger was down would not be
    // handled at all in this time.
    EXPECT_GE(generals.size(), 5u);
}

TEST_F(SaveRequest, ThePlayersLastChoiceReachesTheServerLast) {
    // The second 5 repeats the request just before it and is dropped. The last 5 follows a 6, so
    // it must be sent even though an equal request may still be open; otherwise the server would
    // end with 6.
    for (const uint32_t general : {5, 5, 6, 5}) save(general);
    stage.run(0.1f);
    EXPECT_EQ(generals, (Generals{5, 6, 5}));
}

TEST_F(SaveRequest, ALostReplyDoesNotBlockTheNextRequests) {
    // The replaced `transmit` swallows a single call and puts the original back, so only the reply
    // to the first `save` is lost.
    stage.server("local plain = transmit function transmit() transmit = plain end");
    save(5);
    stage.run(31);
    save(6);
    stage.run(0.1f);
    EXPECT_EQ(generals, (Generals{6}));
    // The unanswered first request for 5 must not make this one look like a repetition.
    save(5);
    stage.run(0.1f);
    EXPECT_EQ(generals, (Generals{6, 5}));
}

TEST_F(SaveRequest, ANewScreenDoesNotGetTheReplyForThePreviousOne) {
    const auto reopen = [&] {
        screen->removeFromParent();
        screen = add(stage.scene(), make<Screen>());
    };
    stage.moveServer(0.1);
    save(5);
    reopen();
    // The reply for 5 is still on its way when the new screen asks for 6. If it went to this
    // request, the comparison in `saved` would fail.
    save(6);
    stage.run(1);
    EXPECT_EQ(generals, (Generals{6}));

    stage.server("refused = 7");
    save(7);
    reopen();
    save(8);
    // The reply for 8 has arrived by now but is held back, because it could still belong to the
    // request for 7.
    stage.run(0.5f);
    EXPECT_EQ(generals, (Generals{6}));
    // The server has ignored the request for 7, so its only reply is for 8. The game can't know that yet: for a second,
    // it waits for another reply.
    stage.run(1);
    EXPECT_EQ(generals, (Generals{6, 8}));

    save(7);
    reopen();
    stage.run(12);  // a reply for 7 would have arrived long ago
    // After 12 s the old request for 7 no longer counts, so the reply for 9 is delivered within
    // 0.3 s, without the extra second that 8 needed.
    save(9);
    stage.run(0.3f);
    EXPECT_EQ(generals, (Generals{6, 8, 9}));
}

// The handler of `S_2_C_CITY_LVLUP` sets the flag in `s2c_msg` only if the server agrees. After a refusal, the request
// must end without this flag.
TEST_F(Request, ARefusedRequestCanBeSentAgainAtOnce) {
    // The last byte is the result: 1 refuses, 0 agrees.
    stage.server(
        "on(C_2_S_ENTER_ATHLETICS, function() "
        "send(S_2_C_CITY_LVLUP, u8(0), u16(2), u16(0), u32(0), u8(1)) end)");
    // The second pass shows that the refusal has left nothing behind that would block or answer
    // the same request.
    for (int press = 0; press < 2; ++press) {
        screen->request(Packet_C2S_Ask(), {S_2_C_CITY_LVLUP}, &Screen::answered);
        EXPECT_TRUE(screen->isAsking(S_2_C_CITY_LVLUP) && CCProgress::isOpen());
        stage.run(0.1f);
        EXPECT_FALSE(screen->isAsking(S_2_C_CITY_LVLUP) || CCProgress::isOpen());
    }
    EXPECT_EQ(stage.sent.size(), 2u);
    EXPECT_EQ(screen->answers, 0);
}

TEST_F(Request, AButtonIsEnabledAgainAfterTheReplyOrHalfAMinute) {
    auto* button = add(add(screen, make<CCMenu>()), make<CCMenuItemSprite>(make<CCSprite>(), nullptr, nullptr));
    const struct {
        const char* answer;
        float seconds;  // the button stays disabled for this time
    } cases[] = {{"send(S_2_C_CITY_LVLUP, u8(0), u16(2), u16(0), u32(0), u8(0))", 0},
                 {"send(S_2_C_CITY_LVLUP, u8(0), u16(2), u16(0), u32(0), u8(1))", 0},
                 {"", 29.9f}};
    for (const auto& [answer, seconds] : cases) {
        stage.server("on(C_2_S_ENTER_ATHLETICS, function() " + std::string(answer) + " end)");
        screen->request(Packet_C2S_Ask(), {S_2_C_CITY_LVLUP}, &Screen::answered, Quietly);
        disableUntilAnswered(button, S_2_C_CITY_LVLUP);
        // In the last case the button is checked at 29.9 s and at 29.9 + 0.2 = 30.1 s, just before
        // and just after the limit.
        stage.run(seconds);
        EXPECT_FALSE(button->isEnabled()) << answer;
        stage.run(0.2f);
        EXPECT_TRUE(button->isEnabled()) << answer;
    }
}

TEST_F(Request, TheScreenIsToldOnceIfNoReplyArrivesWithinHalfAMinute) {
    int silences = 0;
    const auto ask = [&] {
        screen->request(Packet_C2S_Ask(), {S_2_C_CITY_LVLUP}, &Screen::answered, Quietly);
        screen->whenLost(S_2_C_CITY_LVLUP, [&] { ++silences; });
    };
    // `Clock::advance` only moves the clock; the frames that follow let the screen notice it.
    const auto pass = [&](double seconds) {
        Clock::advance(seconds);
        stage.run(0.1f);
    };
    ask();
    pass(29);
    EXPECT_EQ(silences, 0);
    // The first jump exceeds the limit and reports the silence. The second shows that it is not
    // reported again.
    for (int i = 0; i < 2; ++i) pass(31);
    arrive({S_2_C_CITY_LVLUP});  // too late: the request has expired
    stage.frame();
    EXPECT_EQ(silences, 1);
    EXPECT_EQ(screen->answers, 0);

    for (const char* result : {"0", "1"}) {  // first the server agrees, then it refuses
        stage.server(
            "on(C_2_S_ENTER_ATHLETICS, function() "
            "send(S_2_C_CITY_LVLUP, u8(0), u16(2), u16(0), u32(0), u8(" +
            std::string(result) + ")) end)");
        // Either result settles the request, so the 31 s that follow must not count as a silence.
        // Only the agreement runs `answered`.
        ask();
        stage.run(0.1f);
        pass(31);
        EXPECT_EQ(silences, 1) << result;
    }
    EXPECT_EQ(screen->answers, 1);
}

TEST_F(Request, AfterANewLoginTheScreenNoLongerWaitsForOldReplies) {
    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    stage.server("send(S_2_C_LOGIN_RESULT, u8(0), u8(1), chars(38))");  // the first message of every login
    // Reply 3667 never arrives here: the login message alone ends the wait.
    stage.frame();
    EXPECT_FALSE(screen->isAsking(3667));
}

TEST_F(Request, TheFirstOfSeveralPossibleRepliesEndsTheRequest) {
    bool isRefused = false;
    // With `oneOf`, the flag of the reply is still set when the callback runs, so the callback can
    // find out which reply it was.
    screen->request(Packet_C2S_Ask(), oneOf({3667, 3668}), [&] { isRefused = takeMark(3668); });
    arrive({3668});
    stage.frame();
    EXPECT_TRUE(isRefused);
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(Request, AReplyWithoutACallbackStaysMarkedAsArrived) {
    screen->request(Packet_C2S_Ask(), {3667});
    arrive({3667});
    stage.run(0.1f);
    // Without a callback nobody has used up the flag, so other code can still fetch it with
    // `takeMark`.
    EXPECT_TRUE(takeMark(3667));
    EXPECT_FALSE(screen->isAsking(3667));
}

TEST_F(Request, AReplyIsNotLostEvenIfAnotherSceneCoversTheScreen) {
    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.frame();
    arrive({3667});
    stage.frame();
    // The reply came before this jump, so it must survive the time limit although the covered
    // screen handles it only after `popScene`.
    Clock::advance(60);
    stage.frame();
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_EQ(screen->answers, 1);
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(Request, AScreenCanWaitForAConditionInsteadOfAReply) {
    bool isDone = false;
    const auto wait = [&] { screen->when([&] { return isDone; }, &Screen::answered); };
    wait();
    wait();  // replaces the first wait, so `answered` runs only once
    stage.run(1);
    EXPECT_TRUE(CCProgress::isOpen());
    isDone = true;
    stage.run(1);
    EXPECT_EQ(screen->answers, 1);
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(Request, OneScreenCanWatchTwoValuesAtOnce) {
    std::string told;
    int64_t health = 5, coins = 7;
    screen->whenChanged([&] { return health; }, 5, [&] { told += "health "; });
    screen->whenChanged([&] { return coins; }, 7, [&] { told += "coins "; });
    // Both values change before the same frame, so both watches must fire in it. Unlike the two
    // equal waits in the previous test, neither replaces the other.
    health = coins = 0;
    stage.frame();
    EXPECT_EQ(told, "health coins ");
}

// A node that isn't a `Widgets` can wait, too. The wait must end when the node is removed.
TEST_F(Request, TheWaitEndsWhenItsNodeIsRemoved) {
    CCNode* node = add(stage.scene(), make<CCNode>());
    int asked = 0;
    // The condition counts how often it is asked and would need 101 calls to become true. The
    // unchanged count after the removal shows that it is no longer even asked.
    Replies::await(
        node, [&] { return ++asked > 100; }, nullptr, WithIndicator);
    stage.frame();
    EXPECT_EQ(asked, 1);
    node->removeFromParent();
    stage.run(1);
    EXPECT_EQ(asked, 1);
    EXPECT_FALSE(CCProgress::isOpen());
}

// With `EachTime`, a request is sent again when a new day begins. If the screen has sent several such requests for the
// same reply, only the last of them is repeated.
TEST_F(Request, ARepeatingRequestIsSentAgainWhenANewDayBegins) {
    stage.server(
        "told = '' on(C_2_S_ATHLETICS_SAVE, function(message) told = told .. message:u32() .. ' ' "
        "send(S_2_C_ATHLETICS_SAVE, i32(0)) end)");
    countFromNow();
    screen->request(Protocol::Packet_C2S_AthleticsSave{5}, {S_2_C_ATHLETICS_SAVE}, &Screen::answered, EachTime);
    stage.run(0.1f);
    screen->request(Protocol::Packet_C2S_AthleticsSave{6}, {S_2_C_ATHLETICS_SAVE}, &Screen::answered, EachTime);
    screen->request(Protocol::Packet_C2S_AthleticsSave{7}, {S_2_C_ATHLETICS_SAVE}, nullptr, Quietly);
    stage.run(0.1f);
    // 86400 s are a whole day, so a new day begins whatever the time was before.
    Clock::advance(86400);
    stage.run(0.1f);
    // 6 has replaced 5 as the request to repeat, and 7 was sent without `EachTime`, so only 6
    // follows the first three.
    EXPECT_EQ(stage.atServer("told"), "5 6 7 6 ");
    EXPECT_EQ(screen->answers, 4);
}

TEST_F(Request, AReplyDoesNotReachAClosedScreen) {
    auto* next = add(stage.scene(), make<Screen>());
    screen->request(Packet_C2S_Ask(), {3667}, [&] { next->removeFromParent(); });
    next->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    {
        // Keeps the removed screen alive so that its `answers` can still be read.
        const Ref<Screen> kept = next;
        arrive({3667});
        stage.frame();
        arrive({3667});
        stage.frame();
        EXPECT_EQ(kept->answers, 0);
    }

    screen->request(Packet_C2S_Ask(), {3667}, &Screen::answered);
    screen->removeFromParent();
    // Gives up the fixture's reference too, so the reply below must not reach for the screen.
    screen = nullptr;
    stage.run(0.1f);
    EXPECT_FALSE(CCProgress::isOpen());  // a removed screen must not leave the wait indicator open
    arrive({3667});
    stage.frame();
}

TEST_F(Request, TwoScreensMayWaitForTheSameReply) {
    auto* other = add(stage.scene(), make<Screen>());
    screen->request(Packet_C2S_Ask(), {3676, 3677}, &Screen::answered);
    arrive({3676});
    other->request(Packet_C2S_Ask(), {3676}, &Screen::answered);
    // `screen` already had 3676 when `other` asked for it, so this reply serves both, while 3677
    // completes the pair for `screen` alone.
    arrive({3676, 3677});
    stage.frame();
    EXPECT_EQ(screen->answers, 1);
    EXPECT_EQ(other->answers, 1);
}

TEST_F(Request, ACallbackCanSendTheNextRequest) {
    int steps = 0;
    std::function<void()> next = [&] {
        if (++steps < 3) screen->request(Packet_C2S_Ask(), {3676}, next);
    };
    next();
    // The call above makes `steps` 1, and the first two replies raise it to 3, where no request
    // follows. The other three replies find nobody waiting.
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(CCProgress::isOpen(), steps < 3);
        arrive({3676});
        stage.frame();
    }
    EXPECT_EQ(steps, 3);
}

TEST_F(Request, ACallbackCanRunAgainForEachNewReply) {
    screen->await({3605}, &Screen::answered, EachTime);
    for (int i = 0; i < 2; ++i) {
        arrive({3605});
        stage.run(0.1f);
    }
    EXPECT_EQ(screen->answers, 2);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.frame();
    arrive({3605});
    // The covered screen does not handle the reply yet, but keeps it until `popScene`, which
    // brings the count to 3.
    stage.run(1);
    EXPECT_EQ(screen->answers, 2);
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_EQ(screen->answers, 3);
}

}  // namespace
