// Tests the overlay itself, for example the player's goods, the main menu, the icons of events, and the boxes that open
// by themselves.

#include "state/overlay.h"

#include "engine/CCProgressBar.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/target_tasks/TargetTaskControl.h"
#include "hud/MenuBar.h"
#include "HudTest.h"
#include "net/messages/campaign.h"
#include "net/messages/events.h"
#include "net/messages/family.h"
#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/character.h"
#include "state/city.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/nation.h"
#include "state/plunder.h"
#include "state/recharge.h"
#include "state/war_fight.h"
#include "state/world_boss.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Drives the overlay by writing the shared state directly or by letting the scripted server send
// messages, then lets game time pass and checks which pictures, texts and positions appear. The
// fixture starts with the menu open on a fresh map, and a test that needs a certain level enters
// another map at that level. The state lies outside the map's scene, so it carries over when a
// test enters the next map, and several tests rely on this. A change to it becomes visible only
// after refresh() or a similar wait.
struct Overlay : HudTest {
    Overlay() {
        MenuBar::isOpen = G::s_isTopWidgetShow = true;
        enter<CCScene>();
    }
    // The level is set first, because entering a map already sends requests and places buttons
    // according to it.
    void enterAt(int level) {
        setLevel(level);
        enter<CCScene>();
    }
    // Returns the position of the button with this picture, or (0, 0) if it isn't visible.
    static CCPoint placeOf(const char* picture) {
        // The picture is a child of its button, so its own position would be relative to the
        // button. The result (0, 0) also means "absent", which is why a row with an empty place in
        // the tables expects a hidden button.
        const CCNode* look = Screen::find(picture).node;
        return look ? look->getParent()->getPosition() : CCPoint{};
    }
    void refresh() { stage.run(0.6f); }
};

TEST_F(Overlay, HigherLevelsAddMenuButtonsWithoutGapsBetweenThem) {
    const struct {
        int level;
        const char* button;
        CCPoint place;
    } cases[] = {
        {1, "f58.png", {319, 88}},   {1, "f103_1.png", {243, 88}}, {1, "f57.png", {}},
        {1, "f65.png", {705, 172}},  {2, "f62.png", {}},           {3, "f62.png", {705, 247}},
        {8, "f57.png", {}},          {9, "f57.png", {243, 88}},    {9, "f103_1.png", {162, 88}},
        {11, "f64.png", {705, 391}}, {119, "f174_1.png", {}},      {120, "f174_1.png", {619, 172}},
        {120, "f97.png", {8, 88}},
    };
    for (const auto& [level, button, place] : cases) {
        setLevel(level);
        // No time passes between this call and the check, so the buttons must be at their final
        // places when it returns.
        hud->updateMenuBar1();
        EXPECT_EQ(placeOf(button), place) << level << " " << button;
    }
}

// The player upgrades his main building in the city, but the answer arrives on another map. The menu there must also
// get the new buttons.
TEST_F(Overlay, ANewLevelAddsItsMenuButtonsEvenIfThePlayerHasLeftTheCity) {
    // The closed menu must come last: the tap on f71.png after the loop opens it and shows that
    // the button gained while it was closed is in its place.
    for (const bool isOpen : {true, false}) {
        MenuBar::isOpen = isOpen;
        enterAt(8);
        setLevel(9);
        refresh();
        EXPECT_EQ(stage.shows("f57.png"), isOpen);
    }
    stage.tap("f71.png");
    stage.run(1);
    EXPECT_EQ(placeOf("f57.png"), (CCPoint{243, 88}));
}

TEST_F(Overlay, AClosedMenuStaysClosedOnTheNextMap) {
    // f73.png is the backdrop. It is absent on a map that is entered with the menu already open,
    // and appears only after the menu has been opened there.
    EXPECT_FALSE(stage.shows("f73.png"));
    stage.tap("f72.png");
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows("f56.png"));
    stage.tap("f71.png");  // ignored while the menu is moving
    stage.run(0.5f);
    for (const char* gone : {"f55.png", "f65.png", "f73.png"}) EXPECT_FALSE(stage.shows(gone)) << gone;
    enter<CCScene>();
    EXPECT_TRUE(stage.shows("f71.png"));
    EXPECT_FALSE(stage.shows("f55.png"));

    // If the menu is closed before its backdrop has appeared, the backdrop must not appear later.
    hud->openMenu();
    // The second call comes while the menu is still moving. It must not shift the buttons twice,
    // so f55.png has to stop at (619, 88).
    hud->openMenu();
    stage.run(0.6f);
    EXPECT_EQ(placeOf("f55.png"), (CCPoint{619, 88}));
    hud->closeMenu();
    stage.run(1);
    EXPECT_FALSE(stage.shows("f73.png"));
    stage.tap("f71.png");
    stage.run(1);
    EXPECT_TRUE(stage.shows("f73.png"));
}

// Icons are 61 points apart, in rows from right to left. The three new icons take x = 515, 454 and
// 393, which fills the row at y = 464, so f210.png moves from (515, 464) to the start of the next
// row, (637, 403).
TEST_F(Overlay, EventIconsFillTheirRowsWithoutGaps) {
    G::onlineReward = G::offlineReward = G::onceReward = {};
    G::kingLargess = {};
    // Both values must be cleared, because either kind of first payment can bring up f144.png.
    G::s_firstPay.status = G::s_supperFirstPay.type = 0;
    enterAt(15);
    EXPECT_EQ(placeOf("f136.png"), (CCPoint{576, 464}));
    EXPECT_EQ(placeOf("f210.png"), (CCPoint{515, 464}));
    G::s_firstPay.status = G::offlineReward.rewardId = G::onlineReward.rewardId = 1;
    refresh();
    EXPECT_EQ(placeOf("f144.png"), (CCPoint{515, 464}));
    EXPECT_EQ(placeOf("f122.png"), (CCPoint{393, 464}));
    EXPECT_EQ(placeOf("f210.png"), (CCPoint{637, 403}));
}

TEST_F(Overlay, AnEventsIconDisappearsWhenTheEventEnds) {
    // The 33 refreshes below take about 20 seconds, so an event that ends in 100 seconds cannot
    // run out during the test. The end time 1, used for "off", is long past.
    const uint32_t soon = uint32_t(Arrived::now() + 100);
    enterAt(170);
    G::skillBookCamActivity = {};  // hides this event's icon, which has the same title as the one of `camActivity`
    const struct {
        const char* title;
        std::function<void(bool)> set;
    } cases[] = {
        {"f110.png", [](bool on) { G::mutiBattleMsgs.resize(on); }},
        {"f132.png", [](bool on) { G::kingCupStatus = on ? 1 : 2; }},
        {"f134.png",
         [](bool on) {
             G::plunderWars.resize(1);
             G::plunderWars[0].duration.start(on ? 50 : 0);
         }},
        {"f146.png", [](bool on) { G::camActivity.status = on ? 1 : 0; }},
        {"f144.png",
         [](bool on) {
             // The ordinary first payment shares this icon and would keep it visible in the "off"
             // state.
             G::s_firstPay.status = 0;
             G::s_supperFirstPay.type = 23;
             G::s_supperFirstPay.status = on ? 0x102 : 0x202;
             // The limit equals the level at which the test entered the map, so a player exactly
             // at the limit must still see the icon.
             G::s_supperFirstPayInfo.text = R"({"lvllimit":170})";
         }},
        {"f196.png", [](bool on) { G::s_worldCityTYReward.kind = on ? 1 : -1; }},
        {"f215.png",
         [&](bool on) {
             G::s_crossServerCorpsOpenStu = {44, "", 1, 0, on ? soon : 1};
         }},
        {"f216.png",
         [&](bool on) {
             G::s_competitionFixServerTimeDelta = 0;
             G::s_competitionStatus[0] = {1, 1, 0, on ? soon : 1, 0, {}};
             // The second tournament is over in both states, so the icon depends on the first one
             // alone.
             G::s_competitionStatus[1] = {0, 2, 0, 0, 0, {}};
         }},
        {"f228.png", [&](bool on) { G::s_globalCompensationInfo.until = on ? soon + 10 : 0; }},
        {"f229.png",
         [&](bool on) {
             G::g_activityMonthCard.endTime = 0;
             G::s_monthCardInfo.endTime2 = int32_t(on ? soon : 1);
         }},
        {"f233.png",
         [&](bool on) {
             G::s_activityDiscountShop = {61, "", on ? 0 : uint32_t(-1), 0, soon};
         }},
    };
    // The first "off" creates a known start whatever the state was before, "on" must bring the
    // icon, and the last "off" must remove an icon that is really there.
    for (const auto& [title, set] : cases)
        for (const bool on : {false, true, false}) {
            set(on);
            refresh();
            EXPECT_EQ(stage.shows(title), on) << title;
        }
}

// The newcomer's other events end earlier than the gift days, which last for the whole week.
TEST_F(Overlay, TheNewcomersGiftDaysEndAfterOneWeek) {
    // The clock moves on at the end of each pass, so day 7 is tested after 6 * 86400 seconds and
    // is still open, while day 8 is tested after 7 * 86400 seconds, a full week, and is closed.
    for (int day = 1; day <= 8; ++day) {
        logIn("newcomer");
        enter<CCScene>();
        const bool isOpen = day <= 7;
        ASSERT_EQ(stage.shows("f142.png"), isOpen) << day;
        if (isOpen) {
            tap("f142.png");
            EXPECT_TRUE(stage.shows("Gift days")) << day;
        }
        Clock::advance(86400);
    }
}

TEST_F(Overlay, AGiftsIconLightsUpAfterItsCountdown) {
    G::onlineReward = {Packet_S2C_OnlineRewardIndex::Online, 3, 2, {Arrived::now()}};
    enterAt(10);
    EXPECT_TRUE(stage.shows(CCDataUitls::getTimeMiniteStr(2)));
    // The light is found by its place as the second to last child of the button, so a change in
    // the order of those children also affects this test. The button is looked up on each call, in
    // case the overlay has rebuilt its icons.
    const auto isLit = [] {
        const auto& parts = Screen::find("f122.png").node->getParent()->getChildren();
        return parts[parts.size() - 2]->isVisible();
    };
    EXPECT_FALSE(isLit());
    stage.run(3);
    EXPECT_FALSE(stage.shows(CCDataUitls::getTimeMiniteStr(1)));
    EXPECT_TRUE(isLit());
}

TEST_F(Overlay, HiddenEventIconsStayHiddenOnTheNextMap) {
    EXPECT_TRUE(stage.shows("f136.png"));
    stage.tap("f197_1.png");
    enter<CCScene>();
    EXPECT_FALSE(stage.shows("f136.png"));
    stage.run(0.4f);  // otherwise the next tap would be ignored as a double tap
    stage.tap("f198_1.png");
    EXPECT_TRUE(stage.shows("f136.png"));
}

TEST_F(Overlay, TheRechargeButtonDoesNotCoverALargeAmountOfGold) {
    G::charInfo.gold = 123456;
    // This is above the cap of 2000000000 that the overlay shows, but still fits into a signed
    // 32-bit integer.
    G::charInfo.silver = 2'100'000'000;
    refresh();
    const Screen::Item gold = Stage::find("123456"), button = Stage::find("c223_1.png");
    // Compares the button's left edge with the right edge of the number. The 0.1 allows for
    // rounding.
    EXPECT_GE(button.middle.x - button.size.width / 2, gold.middle.x + gold.size.width / 2 - 0.1f);
    refresh();
    expect({"123456", "2000000000", "Your treasury is full"});
    stage.run(5);
    // The silver has not been reduced, so the notice must not return with every update while the
    // treasury stays full.
    EXPECT_FALSE(stage.shows("Your treasury is full"));
}

// Of three builders one is busy for 60 seconds, which leaves 3 - 1 = 2. f53.png depends on the
// separate two-second timer: it is still there after the refresh of 0.6 seconds and gone 3 seconds
// later.
TEST_F(Overlay, TheNumberOfIdleBuildersIsShown) {
    G::buildTime.count = 3;
    G::buildTime.builders = {};
    G::buildTime.builders[1].start(60);
    G::charTimeInfo.timers[0].start(2);
    refresh();
    EXPECT_EQ(Screen::find("f52.png").node->getChildren()[0]->shownText(), "2");
    EXPECT_TRUE(stage.shows("f53.png"));
    stage.run(3);
    EXPECT_FALSE(stage.shows("f53.png"));
}

// The percentages follow from what the next level costs: 10 of 20 at level 0, 27 of 270 at level
// 10, and 1250 of 2500 at level 120. At level 1, 1000 is far more than needed, and the ring must
// stop at 100.
TEST_F(Overlay, TheRingAroundThePortraitShowsTheExperienceTowardsTheNextLevel) {
    const struct {
        int level, experience;
        float percent;
    } cases[] = {{0, 10, 50}, {10, 27, 10}, {99, 2495, 100}, {120, 1250, 50}, {1, 1000, 100}};
    for (const auto& [level, experience, percent] : cases) {
        arrives("send(S_2_C_MASTER_LOAD_EXP, u16(" + std::to_string(level) + "), u32(" + std::to_string(experience) +
                "))");
        refresh();
        EXPECT_TRUE(stage.shows("Lv:" + std::to_string(level)));
        const auto* ring = static_cast<CCProgressBar*>(Screen::find("UI/f214_2.png").node);
        EXPECT_NEAR(ring->getPercentage(), percent, 0.01f) << level;
    }
}

TEST_F(Overlay, MedalsAreRequestedOnlyIfTheMainBuildingHasReachedLevel80) {
    // Each pair of levels lies on both sides of a threshold: 20 for technology, 80 for medals and
    // 120 for the bosom friends.
    for (const int level : {19, 20, 79, 80, 119, 120}) {
        // Without this, requests from an earlier pass would count for the current level.
        stage.sent.clear();
        enterAt(level);
        EXPECT_EQ(stage.hasSent<Packet_C2S_TechnologyLoad>(), level >= 20) << level;
        EXPECT_EQ(stage.hasSent<Packet_C2S_LoadMedalInfo>(), level >= 80) << level;
        EXPECT_EQ(stage.hasSent<Packet_C2S_BosomFriendSysInfo>(), level >= 120) << level;
        EXPECT_FALSE(stage.hasSent<Packet_C2S_AllGeneralInfo>());
        EXPECT_EQ(stage.lastSent<Packet_C2S_EnterInstance>().campaignId, G::charInfo.campaignId);
    }
}

TEST_F(Overlay, PressingBackTwiceAsksOnlyOnceWhetherToLeave) {
    CCDirector::shared().backKey();
    CCDirector::shared().backKey();
    stage.frame();
    // The boxes are counted by their tag, because shows() tells only whether there is at least
    // one.
    int boxes = 0;
    for (const CCNode* node : stage.scene()->getChildren()) boxes += node->getTag() == 19891005;
    EXPECT_EQ(boxes, 1);
    tap("Cancel");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_FALSE(CCDirector::shared().hasEnded());
}

TEST_F(Overlay, AnsweringAnInvitationToABattleTurnsOffItsReminder) {
    for (const char* answer : {"Cancel", "OK"}) {
        // Both reminders are on, so that answering the first invitation can be seen to leave the
        // other one alone. "Cancel" counts as an answer just as "OK" does.
        G::s_crossServerPlunderNeedShowTip = G::s_crossServerWorldBossNeedShowTip = true;
        hud->pose(hud->CrossPlunder);
        stage.run(0.4f);  // until the player has seen the invitation
        tap(answer);
        EXPECT_FALSE(G::s_crossServerPlunderNeedShowTip) << answer;
        EXPECT_TRUE(G::s_crossServerWorldBossNeedShowTip) << answer;
        enter<CCScene>();
        hud->pose(hud->WorldBoss);
        stage.run(0.4f);
        tap(answer);
        EXPECT_FALSE(G::s_crossServerWorldBossNeedShowTip) << answer;
        enter<CCScene>();
    }
}

// The overlay of the first map gets no time to act on the message. Its flag must therefore survive
// the change of maps, and must be cleared once the box is shown, or the invitation would come
// again.
TEST_F(Overlay, AnInvitationToAWarIsShownEvenIfItArrivesJustBeforeAnotherMapOpens) {
    arrives("send(S_2_C_WORLD_CITY_START)");
    enter<CCScene>();
    stage.run(1.1f);
    EXPECT_TRUE(stage.shows("CCOKDialog"));
    EXPECT_FALSE(G::s2c_msg[S_2_C_WORLD_CITY_START]);
}

TEST_F(Overlay, AScreenLearnsOfItsRewardEvenIfTheOverlayListensToo) {
    // Repeated so that the message arrives at different moments of the overlay's own checks.
    // Whichever side looks first, the waiting screen must be told within one frame.
    for (int i = 0; i < 32; ++i) {
        bool isTold = false;
        hud->await(
            {S_2_C_ONLINE_REWARD_OK}, [&] { isTold = true; }, Quietly);
        arrives("send(S_2_C_ONLINE_REWARD_OK, u32(2), u32(0))");
        stage.frame();
        EXPECT_TRUE(isTold) << i;
    }
    // No screen is waiting now, so the overlay announces the reward itself.
    arrives("send(S_2_C_ONLINE_REWARD_OK, u32(2), u32(0))");
    stage.run(1.1f);
    expect({"The reward is yours"});
}

// The second flag is set directly, so both rewards are pending at the overlay's next check. The
// equal texts must not be merged into one.
TEST_F(Overlay, TwoRewardsAtOnceAreBothAnnounced) {
    arrives("send(S_2_C_ONLINE_REWARD_OK, u32(2), u32(0))");
    G::s2c_msg[S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD] = true;
    stage.run(1.1f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "The reward is yours"), 2);
}

// Entry 0 is the local tournament. At first only entry 1 has an end time in the past, yet its
// state stays 1. After the swap the local one has expired, and both must change to state 2
// although entry 1 would still have 100 seconds left.
TEST_F(Overlay, TheTournamentBetweenServersEndsTogetherWithTheLocalOne) {
    const uint32_t soon = uint32_t(Arrived::now() + G::s_competitionFixServerTimeDelta + 100);
    G::s_competitionStatus[0] = {1, 1, 0, soon, 0, {}};
    G::s_competitionStatus[1] = {0, 1, 0, 1, 0, {}};
    refresh();
    EXPECT_EQ(G::s_competitionStatus[1].state, 1);
    std::swap(G::s_competitionStatus[0].endTime, G::s_competitionStatus[1].endTime);
    refresh();
    for (const auto& cup : G::s_competitionStatus) EXPECT_EQ(cup.state, 2);
}

TEST_F(Overlay, TheIconOfTheTournamentsShowsWhichOneIsRunning) {
    const uint32_t soon = uint32_t(Arrived::now() + G::s_competitionFixServerTimeDelta + 100);
    // Returning to the first case checks that the icon changes in both directions.
    for (const bool isAtHome : {true, false, true}) {
        G::s_competitionStatus[0] = {1, uint8_t(isAtHome ? 1 : 2), 0, soon, 0, {}};
        G::s_competitionStatus[1] = {0, uint8_t(isAtHome ? 2 : 1), 0, soon, 0, {}};
        refresh();
        EXPECT_EQ(stage.shows("f216.png"), isAtHome);
        EXPECT_EQ(stage.shows("f218.png"), !isAtHome);
    }
}

TEST_F(Overlay, TheBeginnersGuideStaysClosedWhileAnotherGuideIsOpen) {
    EXPECT_TRUE(stage.shows("NewBieGuideDialog"));
    const auto isControl = [](CCNode* node) { return dynamic_cast<TargetTaskControl*>(node); };
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.1f);
    CCDirector::shared().popScene();
    stage.run(0.1f);
    // Coming back from the pushed scene must not add a second control to the one that is already
    // there.
    EXPECT_EQ(std::ranges::count_if(CCDirector::shared().getRunningScene()->getChildren(), isControl), 1);
    auto* map = make<CCScene>();
    map->addChild(make<CCGamePublicWidget>(true), 0, CCGamePublicWidget::Tag);
    // Nodes with the tags 22 and 23 stand for another open guide. They are added before the scene
    // starts, so the overlay finds them when it decides whether to open its own.
    map->addChild(make<CCNode>(), 0, 22);
    map->addChild(make<CCNode>(), 0, 23);
    CCDirector::shared().replaceScene(map);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("NewBieGuideDialog"));
    EXPECT_FALSE(stage.shows("TargetTaskControl"));
}

// The ring on the button for military orders shows the cool-down after battles. Each battle sets a new cool-down, but
// the ring doesn't move while the battle is shown.
TEST_F(Overlay, TheRingOnTheMilitaryOrdersButtonShowsTheCoolDownAfterABattle) {
    // After 0.6 + 4 seconds of 10, about 54 percent is left. The next cool-down is measured
    // against its own length: 99.4 of 100 seconds after one refresh, and about 49 after the 50
    // seconds under the other scene and two refreshes.
    G::charTimeInfo.timers[0].start(10);
    refresh();
    stage.run(4);
    const auto* ring = static_cast<CCProgressBar*>(Screen::find("UI/f126.png").node);
    EXPECT_NEAR(ring->getPercentage(), 55, 10);
    G::charTimeInfo.timers[0].start(100);
    refresh();
    // The ring is looked up again after each refresh, because the overlay may have replaced the
    // node.
    ring = static_cast<CCProgressBar*>(Screen::find("UI/f126.png").node);
    EXPECT_NEAR(ring->getPercentage(), 99, 2);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(50);
    CCDirector::shared().popScene();
    refresh();
    ring = static_cast<CCProgressBar*>(Screen::find("UI/f126.png").node);
    EXPECT_NEAR(ring->getPercentage(), 49, 2);
}

TEST_F(Overlay, TheTournamentContinuesEvenIfTheDevicesClockIsAhead) {
    enterAt(20);
    // The server is two hours behind the device. An end 600 seconds ahead in server time is 6600
    // seconds in the past by the device's clock, so comparing with the wrong clock would hide the
    // icon.
    G::s_serverTimeDeltaT = -7200;
    G::s_competitionStatus[0] = {1, 1, 0, uint32_t(CCDataUitls::serverTime() + 600), 0, {}};
    G::s_competitionStatus[1] = {0, 2, 0, 0, 0, {}};
    refresh();
    EXPECT_TRUE(stage.shows("f216.png"));
}

// If an event begins while a finger is on an icon, the icons must not move until the finger lifts.
TEST_F(Overlay, IconsDoNotMoveWhileAFingerTouchesThem) {
    G::onlineReward = G::offlineReward = G::onceReward = {};
    G::kingLargess = {};
    G::s_firstPay.status = G::s_supperFirstPay.type = 0;
    enterAt(15);
    // The button's position is its upper left corner, so the offset leads into the picture. The
    // first payment's icon would take this very place, and the finger would then lift on it and
    // open FirstRechargeDialog.
    const CCPoint tavern = placeOf("f210.png") + CCPoint{25, -25};
    stage.touchDown(tavern);
    G::s_firstPay.status = 1;
    refresh();
    stage.touchMove(tavern + CCPoint{2, 0});
    stage.touchUp(tavern + CCPoint{2, 0});
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCTarvernDialog"); }));
    EXPECT_FALSE(stage.shows("FirstRechargeDialog"));
    refresh();
    EXPECT_TRUE(stage.shows("f144.png"));
}

TEST_F(Overlay, TheIconOfAPlunderWarThatHasJustOpenedShowsACountdown) {
    enterAt(80);
    // The answers must be in place before the war's state arrives, because the overlay reacts by
    // asking for the timer. The status holds only zeros, so the countdown can come only from the
    // timer's 600 seconds.
    stage.server(
        "on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS, function() "
        "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, u8(0), u32(0), u32(0)) end)"
        "on(C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, function() "
        "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, u32(now()), u32(now() + 600)) end)");
    arrives("send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATE, u8(1), text(60, ''))");
    stage.run(1.2f);
    const auto texts = stage.texts();
    // About 1.2 of the 600 seconds have passed, so either 599 or 598 may be on display, depending
    // on when the text was last updated.
    EXPECT_TRUE(std::ranges::any_of(texts, [](const std::string& text) {
        return text == CCDataUitls::getTimeHourStr(599) || text == CCDataUitls::getTimeHourStr(598);
    }));
}

}  // namespace
