// Tests what the overlay does by itself, for example the notices and boxes that it shows when a message arrives.
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "HudTest.h"
#include "net/messages/character.h"
#include "net/messages/overlay.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/activities.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/city_battle.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/lucky_draws.h"
#include "state/plunder.h"
#include "state/towers_rider.h"
#include "state/web.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Notices : HudTest {};

TEST_F(Notices, ReceivedGiftsAreListedWithTheirAmounts) {
    setLevel(10);
    // Three gifts follow, each with three numbers, the last of which is the amount. The first two
    // differ in the middle number: with 1 the amount 5 becomes 50 at level 10, with 0 the amount 7
    // stays. The beams also have a 1 there, but their amount isn't multiplied.
    arrives(
        "send(S_2_C_ACTIVITY_BROADCAST, u16(3), i32(1), i32(1), i32(5), i32(1), i32(0), i32(7), i32(24), i32(1), "
        "i32(2))");
    stage.run(0.1f);
    EXPECT_TRUE(stage.mentions("*50"));  // the amount is multiplied by the level of the main building
    EXPECT_TRUE(stage.mentions("*7"));
    EXPECT_TRUE(stage.mentions("Oak beam*2"));
}

TEST_F(Notices, ANoticeTellsThatANewGeneralCanBeRecruited) {
    for (const char* sheet : {"Image/Anim/QT177.plist", "Image/Anim/QT179.plist", "Image/Anim/QT180.plist"})
        SpriteFrameCache::shared().addSheet(sheet);
    arrives("send(S_2_C_ADD_GENARAL_CRUITED, u32(1))");
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("You may now recruit [Zhao Li]"));  // the text appears letter by letter
    stage.run(5);
    expect({"You may now recruit [Zhao Li]"});
    tap("c212_1.png");
    EXPECT_FALSE(stage.shows("UI/a/a326.png"));
}

TEST_F(Notices, ANewMedalIsShownWithItsBonus) {
    arrives("send(S_2_C_MEDAL_GET, u32(3))");
    EXPECT_TRUE(stage.until([&] { return stage.shows("A new medal"); }));
    expect({"Jade turtle", "+5%"});
    tap("OK");
    EXPECT_FALSE(stage.shows("CCMedalGetNotice"));
    // If the tables don't have a medal, the player must still be able to close its notice.
    arrives("send(S_2_C_MEDAL_GET, u32(99999))");
    EXPECT_TRUE(stage.until([&] { return stage.shows("A new medal"); }));
    tap("OK");
    EXPECT_FALSE(stage.shows("CCMedalGetNotice"));
}

TEST_F(Notices, TheOfferOfGiftsForLargeRechargesOpensOnlyOnce) {
    const char* offer = "CSupperFirstRechargeDialog";
    // Prepares the server's answer with the details first and then announces the event, because
    // the announcement makes the overlay ask for the details. The level limit of 30 comes from
    // these details.
    const auto tell = [&](int type, int status) {
        arrives("on(C_2_S_ACTIVITY_INFO, function() send(S_2_C_ACTIVITY_INFO, u32(" + std::to_string(type) +
                "), i64(0), i64(0), text(1998, '{\"50\":{\"1\":[300]},\"lvllimit\":30}')) end) "
                "send(S_2_C_ACTIVITY_DAY, u8(" +
                std::to_string(type) + "), text(99, ''), i32(" + std::to_string(status) + "), i32(0), u32(0))");
        stage.run(0.5f);
    };
    // Each refused case differs from the last one in a single value. The last case is the one that
    // opens the dialog, and the steps after the loop need it open.
    const struct {
        int type, status, level;
        bool opens;
    } cases[] = {{27, 0, 30, false},  // type 27 is another event
                 {23, -1, 30, false},
                 {23, 0x302, 30, false},
                 {23, 0, 31, false},
                 {23, 0, 30, true}};
    for (const auto& [type, status, level, opens] : cases) {
        // Forgets the event of the previous case, whose stored details could otherwise decide
        // about this one.
        G::s_supperFirstPay = {};
        G::s_supperFirstPayInfo = {};
        setLevel(level);
        enter<CCScene>();
        tell(type, status);
        EXPECT_EQ(stage.shows(offer), opens) << type << " " << status << " " << level;
    }
    tap("c52_1.png");
    // The payment changes the status from 0 to 1. After that the offer may return neither at once
    // nor on the next map.
    tell(23, 1);  // the player has paid
    EXPECT_FALSE(stage.shows(offer));
    enter<CCScene>();
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows(offer));
}

TEST_F(Notices, TheAdviceAfterALostBattleOpensTheSmithy) {
    G::battleFailedGuideType = 2;
    // The overlay notices this flag while the stage runs, opens the dialog that fits the type, and
    // clears the flag. If it stayed set, the advice would come again.
    G::isBattleFailed = true;
    stage.run(0.1f);
    expect({"CCIntensifyDialog"});
    EXPECT_FALSE(G::isBattleFailed);
}

TEST_F(Notices, FromLevel81ThePlayerIsAskedToDefendTheCity) {
    const char *defence = "The city is under attack. Defend it?", *plunder = "A plunder war is on. Join it?";
    for (const auto& [level, isCalled] : {std::pair(80, false), std::pair(81, true)}) {
        setLevel(level);
        // Both rounds start from an unknown state, so the second one doesn't profit from what the
        // first has learned.
        G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Unknown;
        CCDirector::shared().replaceScene(make<CCMainCtiyScene>());
        stage.run(0.1f);
        arrives("send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(0), u8(0))");
        stage.run(0.1f);
        EXPECT_EQ(stage.shows(defence), isCalled) << level;
    }
    // The flag only holds the question back. The call itself is remembered: when the flag becomes
    // true, the question appears without another message.
    G::s_crossServerPlunderNeedShowTip = false;
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(plunder));
    G::s_crossServerPlunderNeedShowTip = true;
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows(plunder));
}

TEST_F(Notices, AnUnansweredWarInvitationIsNotShownTwice) {
    // Counts the boxes with this question, since a plain check for the text would also pass with
    // two of them.
    const auto calls = [&] { return std::ranges::count(stage.texts(), "A plunder war is on. Join it?"); };
    G::s_crossServerPlunderNeedShowTip = true;
    G::s_crossServerPlunderWarStatus.status = Packet_S2C_CrossServerPlunderWarStatus::Fighting;
    // The war lasts ten more minutes, so it can't end during the test and close the box by itself.
    G::s_crossServerPlunderWarGetServerTimer.endTime = uint32_t(CCDataUitls::serverTime() + 600);
    // The city ignores this call to the war, because it arrives before the city opens. But the city also calls the
    // player by itself while the war is on.
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)");
    enterScene(make<CCMainCtiyScene>());
    stage.run(2);
    EXPECT_EQ(calls(), 1);
    // When the covering scene goes away, the city appears a second time and could ask again while
    // the first box still waits for an answer.
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.1f);
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_EQ(calls(), 1);
    tap("Cancel");
    EXPECT_EQ(calls(), 0);
}

TEST_F(Notices, TheSlotMachineContinuesAutomaticallyAfterItsDialogIsClosed) {
    stage.server(
        "on(C_2_S_ACTIVITY_SHAKE, function() "
        "send(S_2_C_ACTIVITY_SHAKE, u16(1), i32(100), u16(1), i32(5), u16(2)) end)");
    G::s_autoRiderTimes = 3;
    // As long as the dialog is open, the overlay leaves the draws to it, so the number stays at 3.
    // After the dialog is closed, the overlay makes the three draws itself.
    G::s_isInRiderDialog = true;
    G::s_isAutoRider = true;
    stage.run(0.2f);
    EXPECT_EQ(G::s_autoRiderTimes, 3);
    G::s_isInRiderDialog = false;
    stage.run(1);
    EXPECT_EQ(G::s_autoRiderTimes, 0);
    // A message begins with its number, low byte first, so these two bytes stand for 0x0342. Three
    // draws have to cause exactly three requests.
    EXPECT_EQ(std::ranges::count_if(stage.sent, [](const auto& m) { return m.data.starts_with("\x42\x03"); }), 3);
    // The flag is global, and the overlay of a later test would go on drawing.
    G::s_isAutoRider = false;
}

TEST_F(Notices, ThePlayersTimeOnlineIsCountedAnewEachDay) {
    // Returns the seconds from the latest call that saves the time. They follow the last colon,
    // and the closing bracket of the call stays attached, which is why the expected text ends with
    // one, too.
    const auto record = [&] {
        for (auto call = stage.device.calls.rbegin(); call != stage.device.calls.rend(); ++call)
            if (call->starts_with("setDayOnelieTime(")) return call->substr(call->rfind(':') + 1);
        return std::string();
    };
    // The time since the saved moment is added to the saved seconds: 3600 and 100 give 3700. The
    // record of another role counts as nothing, and so does one from 24 hours ago, which belongs
    // to another day.
    const struct {
        std::string saved;  // added to the id of the player's role; "9" makes it the id of another role
        int secondsAgo, seconds, expected;
    } cases[] = {{"", 3600, 100, 3700}, {"9", 3600, 100, 0}, {"", 24 * 3600, 100, 0}};
    for (const auto& [other, secondsAgo, seconds, expected] : cases) {
        // Entering a map reads the saved record, so the counter and the clock have to be set
        // before that.
        G::onlineTime = 0;
        Clock::set(1'400'000'000);
        const std::string id = std::to_string(G::charInfo.characterId);
        stage.device.answers["getDayOnelieTime(" + id + ")"] =
            "bvonline:" + id + other + ":" + std::to_string(Clock::now() - secondsAgo) + ":" + std::to_string(seconds);
        enter<CCScene>();
        EXPECT_EQ(G::dayOnlineTime, expected);
        EXPECT_EQ(record(), std::to_string(expected) + ")");
    }
}

TEST_F(Notices, AMedalsNoticeAppearsAboveTheChat) {
    // Fails if there is no node of this name, so each box has to be on the screen before its order
    // is read.
    const auto orderOf = [](const char* name) { return Screen::find(name).node->getZOrder(); };
    press(Openers::menuChatCallback);
    arrives("send(S_2_C_MEDAL_GET, u32(3))");
    EXPECT_TRUE(stage.until([&] { return stage.shows("A new medal"); }));
    EXPECT_GE(orderOf("CCMedalGetNotice"), orderOf("CCChatDialog"));
    tap("OK");
    arrives("send(S_2_C_WORLD_CITY_START)");
    // This box opens with a delay, so the test waits a little more than a second.
    stage.run(1.1f);
    EXPECT_GE(orderOf("CCOKDialog"), orderOf("CCChatDialog"));
}

TEST_F(Notices, ThePlayerIsAskedAgainToDefendTheCityAtTheNextSiege) {
    const char* call = "The city is under attack. Defend it?";
    const auto begins = [this] {
        arrives("send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(0), u8(0))"), stage.run(0.1f);
    };
    // Sets the state before the city is built, because the new scene judges by it whether to ask.
    // Replacing the scene also removes a box that is still open.
    const auto enterCity = [this](uint8_t state) {
        G::s_cityDefenseBattleStatus.state = state;
        CCDirector::shared().replaceScene(make<CCMainCtiyScene>());
        stage.run(0.1f);
    };
    setLevel(81);
    // The player has already been asked once to defend the city.
    G::s_isFirstInGame = false;
    enterCity(Packet_S2C_CityDefenseBattleStatus::InBattle);
    begins();
    // The first siege is over. An open state alone asks nothing, only the next message about the
    // formation does.
    enterCity(Packet_S2C_CityDefenseBattleStatus::Open);
    EXPECT_FALSE(stage.shows(call));
    begins();
    EXPECT_TRUE(stage.shows(call));
    // The question has lost its sense when the battle ends, so its box disappears without a tap.
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_STATUS, u8(1), u32(0), u32(60), u32(0))");  // the battle has ended
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(call));
}

TEST_F(Notices, ARewardIsAnnouncedEvenIfThePlayerEntersAnotherMapBeforeTheReply) {
    // Both answers take two seconds. The test changes the map before that, so they arrive when the
    // overlay that asked for them is gone.
    stage.server(R"(
        on(C_2_S_ACTIVITY_INFO, function() after(2, function() send(S_2_C_ACTIVITY_INFO, u32(18), i64(0), i64(0), text(1998, '{"3":50}')) end) end)
        on(C_2_S_GLOBAL_COMPENSATION_DRAW, function() after(2, function()
            send(S_2_C_GlOBAL_COMPENSATION_DRAW, u32(7), string.rep(u32(0), 23)) end) end))");
    for (int round = 0; round < 2; ++round) {  // the event may end and begin again
        arrives("send(S_2_C_ACTIVITY_DAY, u8(18), text(99, ''), i32(1), i32(0), u32(now() + 10000))");
        // The details haven't arrived yet, so the full price holds. In the second round this also
        // shows that a new announcement drops the discount of the first one.
        EXPECT_EQ(G::s_getDiscountedValue(Discount::Patrol, 100), 100);
        stage.run(0.6f);
        press(Openers::menuGolbaleRewardCallback, 0.1f);
        enter<CCScene>();
        // Now both answers have arrived: the 50 in the details halves the price of 100, and the
        // first of the 24 amounts is the silver.
        stage.run(3);
        EXPECT_EQ(G::s_getDiscountedValue(Discount::Patrol, 100), 50);
        EXPECT_TRUE(stage.shows("For the interruption: Silver*7"));
    }
}

// Several medals and gifts may arrive at the same time.
TEST_F(Notices, TwoNewMedalsAtOnceOpenTwoNotices) {
    stage.settle();
    stage.moveServer(0);
    // Medal 3 comes twice but gets only one notice, so two taps on OK are enough for the three
    // messages. The gifts have 0 as their middle number, so their amounts appear unchanged. The
    // second gift must not replace the first.
    arrives(
        "send(S_2_C_MEDAL_GET, u32(3)) send(S_2_C_MEDAL_GET, u32(3)) send(S_2_C_MEDAL_GET, u32(1))"
        "send(S_2_C_ACTIVITY_BROADCAST, u16(1), i32(1), i32(0), i32(5)) "
        "send(S_2_C_ACTIVITY_BROADCAST, u16(1), i32(1), i32(0), i32(7))");
    stage.run(0.1f);
    EXPECT_TRUE(stage.mentions("*5"));
    EXPECT_TRUE(stage.mentions("*7"));
    for (const char* medal : {"Jade turtle", "Iron wolf"}) {
        EXPECT_TRUE(stage.until([&] { return stage.shows(medal); }));
        tap("OK");
    }
    EXPECT_FALSE(stage.shows("CCMedalGetNotice"));
}

// The player has no more gold. When he has bought some, he must decide himself whether the slot machine goes on.
TEST_F(Notices, ARefusedDrawEndsTheAutomaticRunOfTheSlotMachine) {
    stage.server("rides = 0 on(C_2_S_ACTIVITY_SHAKE, function() rides = rides + 1 send(S_2_C_SHAKE_FAILED) end)");
    // Five draws are left, but the refusal of the first one has to stop the run, so the server
    // counts a single request.
    G::s_autoRiderTimes = 5;
    G::s_isAutoRider = true;
    stage.run(1);
    EXPECT_EQ(stage.atServer("rides"), "1");
    G::s_RiderState = 1;  // the event is open
    // Opening the dialog must not take up the remaining draws either.
    open("CRiderLayer");
    stage.run(1);
    EXPECT_EQ(stage.atServer("rides"), "1");
}

TEST_F(Notices, TheNumberOfLuckyBoxesFallsEvenIfTheMapChangesBeforeTheReply) {
    G::spinRotaryDrawLoad.unopened = 1;
    G::s_autoOpenBoxTimes = 1;
    G::s_isAutoOpenBox = true;
    // Just long enough for the overlay to start opening the box. The reply comes only after the
    // map has changed, and the number has to fall nevertheless.
    stage.run(0.05f);
    enter<CCScene>();
    stage.run(1);
    EXPECT_EQ(G::s_autoOpenBoxTimes, 0);
    EXPECT_EQ(G::spinRotaryDrawLoad.unopened, 0);
    G::s_isAutoOpenBox = false;
}

TEST_F(Notices, ThePlayerIsInvitedToAWarEvenIfItBeganBeforeHeEnteredTheCity) {
    const char* call = "A plunder war is on. Join it?";
    G::s_crossServerPlunderNeedShowTip = true;
    // The players are still signing up, so the city keeps quiet although the call has already
    // come.
    G::s_crossServerPlunderWarStatus.status = Packet_S2C_CrossServerPlunderWarStatus::SignUp;
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)");
    enterScene(make<CCMainCtiyScene>());
    stage.run(2);
    EXPECT_FALSE(stage.shows(call));
    // The message that calls the player to the war has arrived on an earlier map. Now the server sends the state of the
    // war, too.
    arrives(
        "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, u32(now()), u32(now() + 600)) "
        "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, u8(0), u32(0), u32(0))");
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows(call));
}

}  // namespace
