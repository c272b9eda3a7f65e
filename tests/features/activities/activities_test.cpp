#include "net/messages/activities.h"

#include "app/CCDataUitls.h"
#include "config/Reward.h"
#include "engine/Clock.h"
#include "features/activities/allActivityDialog.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/login_rewards.h"
#include "state/activities.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/hub_events.h"
#include "state/legion.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Activities : VeteranTest {
    ~Activities() override { G::s_serverTimeDeltaT = 0; }
    allActivityDialog* hub() {
        for (CCNode* child : stage.scene()->getChildren())
            if (auto* found = dynamic_cast<allActivityDialog*>(child)) return found;
        return nullptr;
    }
    void show(int type) {
        if (!hub()) open("allActivityDialog");
        hub()->choose(type);
        stage.settle();
    }
    void tapRow(int row) { tap({660, 190 - 65 * float(row)}); }
    // From now on, the server doesn't answer requests with this id. It only gives the player a piece of gold for each,
    // so that tests can count them.
    void countInGold(uint32_t id) {
        stage.server("unanswered(" + std::to_string(id) + ", function() grant(Gold, 1) end)");
    }
    int64_t times(const char* text) { return std::ranges::count(stage.texts(), text); }
};

TEST_F(Activities, ChoosingAnEventAgainRequestsDetailsThatNeverArrived) {
    open("allActivityDialog");
    stage.server("unanswered(C_2_S_ACTIVITY_INFO)");
    show(12);
    stage.run(31);
    stage.sent.clear();
    show(12);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivityInfo>());
}

TEST_F(Activities, AClaimedEventRewardIsPaidOutAndAnnounced) {
    const auto& own = G::charInfo;
    const struct {
        int type, row;
        const uint32_t& stock;
        uint32_t gain;
        const char* told;
    } claims[] = {
        {6, 0, own.silver, 20000, "You receive Silver*20000"}, {10, 1, own.gold, 20, "You receive 20Gold"},
        {11, 0, own.merit, 200, "You receive 200Merit"},       {12, 0, own.gold, 300, "You receive 300Gold"},
        {14, 0, own.merit, 300, "You receive 300Merit"},       {15, 0, own.silver, 3000, "The reward is yours."},
        {17, 1, own.gold, 50, "You receive Gold*50"},          {19, 0, own.silver, 8000, "You receive Silver*8000"},
        {21, 0, own.gold, 10, "You receive 10Gold"},           {33, 1, own.gold, 25, "You receive 25 gold"},
        {36, 0, own.silver, 9000, "You receive Silver*9000"},  {47, 1, own.merit, 400, "You receive 400Merit"},
        {51, 1, own.food, 200, "You receive Red gem*2"},       {53, 0, own.silver, 200, "You receive Silver*200"},
        {9015, 1, own.gold, 60, "The reward is yours."},
    };
    for (const auto& claim : claims) {
        SCOPED_TRACE(claim.type);
        show(claim.type);
        const uint32_t before = claim.stock;
        tapRow(claim.row);
        EXPECT_EQ(claim.stock, before + claim.gain);
        expect({claim.told});
        stage.run(5);
    }
}

TEST_F(Activities, AClaimCanBeRepeatedAfter30SecondsWithoutAReply) {
    for (const auto& [type, id] : {std::pair{6, 715u}, {10, 723u}, {19, 831u}, {36, 842u}, {9015, 830u}}) {
        show(type);
        countInGold(id);
        const uint32_t gold = G::charInfo.gold;
        tapRow(0);
        tapRow(0);
        EXPECT_EQ(G::charInfo.gold, gold + 1) << type;
        stage.run(30);
        tapRow(0);
        EXPECT_EQ(G::charInfo.gold, gold + 2) << type;
    }
}

TEST_F(Activities, ADoubleTapOnTheClaimButtonClaimsOnlyOneReward) {
    show(10);
    stage.hasFinger = true;
    stage.tapTwice({660, 190});
    stage.run(12);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityLvTargetReward>(), 1);
    const uint32_t gold = G::charInfo.gold;
    stage.tap(CCPoint{660, 190});
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.gold, gold + 20);
    expect({"You receive 20Gold"});
}

TEST_F(Activities, ClaimingAnItemShowsItsNameAndNumber) {
    stage.server(R"(eventDetails[10] = '{"50":["6x28"]}')");
    show(10);
    tapRow(0);
    expect({"You receive Red gem*1"});
}

TEST_F(Activities, TheDiscountEventDoesNotShowTheCountdownOfTheSmeltingEvent) {
    show(33);
    EXPECT_TRUE(stage.shows("Left: 6 d") || stage.shows("Left: 7 d"));
    show(18);
    expect({"Time: "});
    EXPECT_FALSE(stage.shows("Left: 6 d") || stage.shows("Left: 7 d"));
}

TEST_F(Activities, OneRechargeUnlocksRewardsInTwoEvents) {
    arrives("countRecharge(1000)");
    show(6);
    tapRow(2);
    expect({"You receive Merit*900"});
    open("CCCumulativeChargeDialog");
    stage.run(0.3f);
    // `expect` can't find this text, because the middle of its wide box is outside the screen.
    EXPECT_EQ(times("1000 gold"), 1);
    stage.tap({531, 200});
    stage.run(0.4f);
    expect({"You receive Merit*400"});
}

TEST_F(Activities, AnOpenPageOffersTheRewardForAPaymentAtOnce) {
    stage.server("player.vip = 9");
    const struct {
        int type;
        const char *payment, *told;
    } pages[] = {{9015, "countRecharge(3000)", "The reward is yours."},
                 {6, "player.hub.singles[3] = 1", "You receive Merit*900"},
                 {21, "player.vip = 10", "You receive 300Gold"}};
    for (const auto& [type, payment, told] : pages) {
        SCOPED_TRACE(type);
        stage.server("player.hub.singles[3] = 0");
        show(type);
        arrives(payment + std::string(" did(Task.Recharge, 1) sendAccount()"));
        stage.run(0.2f);
        stage.settle();
        tapRow(2);
        expect({told});
    }
}

TEST_F(Activities, ATapOnClaimWorksEvenIfAPaymentArrivesBeforeTheFingerLifts) {
    for (const int type : {9015, 6, 21}) {
        SCOPED_TRACE(type);
        show(type);
        stage.touchDown({660, 190});
        arrives("did(Task.Recharge, 1) sendAccount()");
        stage.run(0.2f);
        stage.sent.clear();
        stage.touchUp({660, 190});
        stage.settle();
        EXPECT_EQ(times("The reward is yours.") + times("You receive Silver*20000") + times("You receive 10Gold"), 1);
        stage.run(5);
    }
}

TEST_F(Activities, AListThatIsPulledDownDuringAPaymentReturnsToItsPlace) {
    stage.server(R"(eventDetails[21] = '{"1":["2x10"],"5":["2x50"],"10":["2x300"],"11":["2x400"]}')");
    show(21);
    const float before = stage.placeOf("VIP 1 lv").y;
    stage.touchDown({400, 100});
    for (const float y : {90.f, 40.f}) stage.touchMove({400, y});
    EXPECT_LT(stage.placeOf("VIP 1 lv").y, before);
    arrives("did(Task.Recharge, 1) sendAccount()");
    stage.run(0.2f);
    stage.touchUp({400, 40});
    stage.run(2);
    EXPECT_EQ(stage.placeOf("VIP 1 lv").y, before);
}

TEST_F(Activities, TheFarewellsPageCountsAPaymentAtOnce) {
    show(45);
    arrives("countRecharge(70) sendAccount()");
    stage.run(0.2f);
    stage.settle();
    EXPECT_TRUE(std::ranges::any_of(stage.texts(), [](const std::string& text) {
        return text.find("Recharge 100 gold (870 so far)") != text.npos;
    }));
}

TEST_F(Activities, AReachedVipLevelCanBeClaimedEvenIfTheProgressArrivesAfterTheDetails) {
    stage.server(R"(player.vip = 9 local tell = eventAsked[21] eventAsked[21] = nil
        on(C_2_S_ACTIVITY_INFO, function()
            send(S_2_C_ACTIVITY_INFO, u32(21), i64(0), i64(now() + Day), text(1998, eventDetails[21]))
            tell()
        end))");
    show(21);
    arrives("player.vip = 10 did(Task.Recharge, 1) sendAccount()");
    stage.run(0.2f);
    stage.settle();
    stage.run(0.2f);
    stage.settle();
    tapRow(2);
    expect({"You receive 300Gold"});
}

TEST_F(Activities, UnclaimedRewardsArriveByLetterAfterTheEventsEnd) {
    stage.server("countAnew('events') player.hub.paidDays, player.hub.singles = 0, { 0, 0, 2 }");
    show(6);
    tapRow(2);
    Clock::advance(7.5 * 86400);
    stage.settle();
    EXPECT_EQ(stage.atServer("(function() for _, letter in ipairs(player.mails) do "
                             "if letter.title == 'Events' then return json(letter.goods['6']) end end end)()"),
              "[[28,1],[18,1]]");  // unclaimed: the gift for the second login day, and one for a recharge
}

TEST_F(Activities, TheLetterWithUnclaimedRewardsIncludesSmeltingAndFestivalGifts) {
    const auto amountAfter = [this](const std::string& counts, int type) {
        stage.server("countAnew('events') " + counts +
                     " player.hub.paidDays, player.hub.singles = 0, { 0, 0, 0 }"
                     " player.began.events = now() - 7 * Day - 6 * 3600 + 2");  // the next week begins in two seconds
        stage.run(4);
        return std::stoi(stage.atServer("rowOf(player.mails, 'Events', 'title').goods['" + to_str(type) + "']"));
    };
    const int gold = amountAfter("", Reward::Gold), merit = amountAfter("", Reward::Merit);
    EXPECT_EQ(amountAfter("player.counts.events[Task.Smelt] = 120", Reward::Gold), gold + 10 + 25);
    EXPECT_EQ(amountAfter("player.counts.events[Task.Any] = 25", Reward::Merit), merit + 2 * 150);
}

TEST_F(Activities, ARefusedRewardKeepsItsClaimButton) {
    const std::pair<int, const char*> refusals[] = {{19,
                                                     "on(C_2_S_GET_CONSUME_REWARD, function() "
                                                     "send(S_2_C_GET_CONSUME_REWARD_REPLY, u32(100), u8(0)) end)"},
                                                    {53,
                                                     "on(C_2_S_ACTIVITY_CONSUME_ORDER_REWARD, function() "
                                                     "send(S_2_C_ACTIVITY_CONSUME_ORDER_REWARD, u32(1), u32(12)) end)"},
                                                    {9015,
                                                     "on(C_2_S_PAY_ACTIVITY_DRAW_REWARD, function() "
                                                     "send(S_2_C_PAY_ACTIVITY_DRAW_REWARD, u32(200), u8(1)) end)"},
                                                    {9015,
                                                     "on(C_2_S_PAY_ACTIVITY_DRAW_REWARD, function() "
                                                     "send(S_2_C_PAY_ACTIVITY_DRAW_REWARD, u32(200)) end)"}};
    for (const auto& [type, answer] : refusals) {
        show(type);
        stage.server(answer);
        tapRow(0);
        EXPECT_EQ(times("Claim"), type == 9015 ? 3 : 2) << answer;
        for (const char* announced : {"You receive Silver*8000", "You receive Silver*200", "The reward is yours."})
            EXPECT_FALSE(stage.shows(announced)) << answer;
        stage.sent.clear();
        tapRow(0);
        EXPECT_FALSE(stage.sent.empty()) << answer;
    }
}

TEST_F(Activities, TheListHidesClaimedRewardsExceptTheOneInTheLastRow) {
    arrives("eventAsked[10] = nil send(S_2_C_ACTIVITY_STATUS_INFO, u32(0x0503), u8(10))");
    show(10);
    EXPECT_FALSE(stage.shows("City 50 lv") || stage.shows("City 150 lv"));
    EXPECT_EQ(times("Claim"), 1);
    EXPECT_EQ(times("Not yet"), 2);
    arrives("send(S_2_C_ACTIVITY_STATUS_INFO, u32(0x1F05), u8(10))");
    hub()->reload();
    stage.run(0.2f);
    expect({"City 250 lv", "Claimed"});
    EXPECT_FALSE(stage.shows("City 220 lv"));
}

TEST_F(Activities, ARewardStaysClaimedEvenIfTheDialogIsClosedBeforeTheReply) {
    const std::pair<int, int> claims[] = {{10, 1}, {12, 0}, {15, 0}, {53, 0}, {33, 0}};
    for (const auto& [type, row] : claims) {
        show(type);
        stage.server("eventAsked[" + std::to_string(type) + "] = nil");
        const int64_t open = times("Claim");
        stage.tap(CCPoint{660, 190 - 65 * float(row)});
        hub()->removeFromParent();
        stage.settle();
        show(type);
        stage.run(1.2f);
        EXPECT_EQ(times("Claim"), open - 1) << type;
    }
}

TEST_F(Activities, TheRewardsStayVisibleWhileTheListIsReloadedAfterAClaim) {
    show(10);
    stage.tap(CCPoint{660, 125});
    for (int i = 0; i < 60; ++i) {
        stage.frame();
        ASSERT_TRUE(stage.shows("City 50 lv")) << i;
    }
    EXPECT_FALSE(stage.shows("City 100 lv"));
}

TEST_F(Activities, ARewardNotYetEarnedHasNoClaimButtonEvenIfTheProgressDataArrivesLate) {
    show(19);
    expect({"      Spent: 1200"});
    stage.server(R"(player.counts.events = { [spending(Gold)] = 60, [Task.Smelt] = 30 }
        on(C_2_S_ACTIVITY_INFO, function(message)
            local type = message:u32()
            send(S_2_C_ACTIVITY_INFO, u32(type), i64(now()), i64(now() + Day), text(1998, eventDetails[type]))
            eventAsked[type]()
        end))");
    for (const int type : {51, 33}) {
        show(type);
        EXPECT_EQ(times("Claim"), 0) << type;
    }
}

TEST_F(Activities, TheEventOnTheScreenShowsItsNewEndDateWhenItBeginsAgain) {
    const auto pass = [this](double seconds) {
        Clock::advance(seconds);
        stage.run(1.5f);
        stage.settle();
    };
    show(19);
    expect({"      Spent: 1200", "Rising city"});
    pass(7 * 86400);
    EXPECT_FALSE(stage.shows("Rising city"));
    pass(6 * 3600);
    expect({"      Spent: 0", "Rising city"});
    EXPECT_EQ(times("Claim"), 0);

    for (const int type : {32, 40, 45, 9015}) {
        show(type);
        pass(7 * 86400);
        pass(6 * 3600);
        const std::string end = CCDataUitls::getTimeYearStr(
            std::stoi(stage.atServer("eventEnd(player.events[" + to_str(type) + "] and " + to_str(type) + ")")));
        EXPECT_TRUE(std::ranges::any_of(stage.texts(), [&](const std::string& text) { return text.ends_with(end); }))
            << type;
    }
}

TEST_F(Activities, TheClaimButtonClaimsTheRewardOfTheEventChosenLast) {
    show(19);
    stage.server(R"(eventAsked[51] = nil eventDetails[51] = '{"60":["1x5x1"],"600":["2x5x1"]}')");
    show(51);
    stage.run(1.2f);
    tapRow(1);
    const auto claim = stage.lastSent<Packet_C2S_GetConsumeReward>();
    EXPECT_EQ(std::pair(claim.type, claim.threshold), std::pair(uint8_t(51), 600u));
}

TEST_F(Activities, AnEventsTimeLeftFollowsTheServersClock) {
    G::s_serverTimeDeltaT = -8 * 86400;
    show(10);
    EXPECT_TRUE(stage.shows("Left: 14 d") || stage.shows("Left: 15 d"));
    G::s_serverTimeDeltaT = 8 * 86400;
    hub()->removeFromParent();
    open("allActivityDialog");
    EXPECT_EQ(times("Honours"), 0);
    G::s_serverTimeDeltaT = 0;
}

TEST_F(Activities, ARechargeRewardCannotBeClaimedWithoutAMatchingPayment) {
    show(6);
    tapRow(2);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityPayRewardReceive>());
}

TEST_F(Activities, AReplyWithTheDetailsOfAnotherEventIsNotShown) {
    show(6);
    stage.server(
        R"(on(C_2_S_ACTIVITY_INFO, function() send(S_2_C_ACTIVITY_INFO, u32(11), i64(0), i64(0), text(1998, '{"7":["1x5"]}')) end))");
    show(10);
    EXPECT_FALSE(stage.shows("City 7 lv"));
}

TEST_F(Activities, WhenOneOfTwoRechargeEventsEndsTheOtherStaysListed) {
    arrives("send(S_2_C_ACTIVITY_DAY, u8(62), text(99, 'Old'), i32(-1), i32(0), u32(0))");
    open("allActivityDialog");
    expect({"Top-up"});
    arrives("send(S_2_C_ACTIVITY_DAY, u8(6), text(99, 'Top-up'), i32(-1), i32(0), u32(0))");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Top-up"));
}

TEST_F(Activities, AnEndedEventLeavesTheListButItsRewardsStayVisible) {
    open("allActivityDialog");
    tap("Renown");
    expect({"Prestige 1000"});
    arrives("send(S_2_C_ACTIVITY_DAY, u8(11), text(99, 'Renown'), i32(-1), i32(0), u32(0))");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Renown"));
    expect({"Prestige 1000", "Rising city"});
}

TEST_F(Activities, OpeningAnEventRequestsDetailsThatWereLostAtTheLogin) {
    G::s_demoteInfo = G::s_demoteInfoExt = G::s_activityOtherBroadCastInfo = {};
    for (const int type : {32, 45, 65}) {
        show(type);
        EXPECT_FALSE(stage.shows("CCProgress")) << type;
    }
    EXPECT_EQ(G::s_demoteInfo.type, 32u);
    EXPECT_EQ(G::s_demoteInfoExt.type, 45u);
    EXPECT_EQ(G::s_activityOtherBroadCastInfo.type, 65u);
}

TEST_F(Activities, AnItemCanBeExchangedForMerit) {
    arrives("grant(Item, 16)");
    const int held = G::getStorageItemsNumById(16);
    const uint32_t merit = G::charInfo.merit;
    show(30);
    tapRow(1);
    EXPECT_FALSE(stage.shows("OK"));
    tapRow(0);
    tap("OK");
    expect({"The trade is made.", "You receive Merit*200"});
    EXPECT_EQ(G::charInfo.merit, merit + 200);
    EXPECT_EQ(G::getStorageItemsNumById(16), held - 1);
}

TEST_F(Activities, AnExchangeAnnouncesEachReceivedThingByNameAndNumber) {
    arrives(
        "grant(Item, 16) eventDetails[30] = "
        "'{\"1\":{\"require\":[[6,16,1]],\"reward\":{\"24\":[[20,1]],\"50\":[9,1]}}}'");
    show(30);
    tapRow(0);
    tap("OK");
    expect({"You receive Star dust*1", "You receive Opal*1"});
}

TEST_F(Activities, AnExchangeUsesAnUnlockedItemInsteadOfALockedOne) {
    arrives(
        "giveItem(3, { level = 40 }) eventDetails[30] = '{\"1\":{\"require\":[[6,3,1]],\"reward\":{\"3\":[200,0]}}}'");
    show(30);
    tapRow(0);
    tap("OK");
    const auto handedIn = stage.lastSent<Packet_C2S_SeaFestExchangeGift>().uniqueIds;
    ASSERT_EQ(handedIn.size(), 1u);
    EXPECT_EQ(std::to_string(handedIn[0]), stage.atServer("player.lastItem"));
}

TEST_F(Activities, AnExchangedItemIsRemovedEvenIfTheDialogIsClosedBeforeTheReply) {
    show(30);
    const int held = G::getStorageItemsNumById(16);
    tapRow(0);
    stage.tap("OK");
    stage.run(0.02f);
    hub()->removeFromParent();
    stage.settle();
    EXPECT_EQ(G::getStorageItemsNumById(16), held - 1);
}

TEST_F(Activities, LateRepliesToTwoClaimsMarkBothRewardsAsClaimed) {
    const struct {
        int type;
        uint32_t claim;
        const char *first, *second;
    } events[] = {{19, C_2_S_GET_CONSUME_REWARD, "send(S_2_C_GET_CONSUME_REWARD_REPLY, u32(100), u8(1))",
                   "send(S_2_C_GET_CONSUME_REWARD_REPLY, u32(500), u8(1))"},
                  {33, C_2_S_SMELT_DRAW_REWARD, "send(S_2_C_SMELT_DRAW_REWARD, u32(50))",
                   "send(S_2_C_SMELT_DRAW_REWARD, u32(100))"},
                  {36, C_2_S_GET_EPIPHANY_REWARD, "send(S_2_C_GET_EPIPHANY_REWARD, u32(1))",
                   "send(S_2_C_GET_EPIPHANY_REWARD, u32(111))"}};
    arrives("grant(General, 111)");
    for (const auto& [type, claim, first, second] : events) {
        show(type);
        const auto claimed = times("Claimed");
        countInGold(claim);
        tapRow(0);
        stage.run(31);
        tapRow(1);
        arrives(first);
        stage.run(0.2f);
        arrives(second);
        stage.run(0.2f);
        EXPECT_EQ(times("Claimed"), claimed + 2) << type;
    }
}

TEST_F(Activities, AClaimedRewardStaysClaimedEvenIfTheServerSendsNoNewProgress) {
    for (const int type : {51, 33}) {
        show(type);
        stage.server("eventAsked[" + std::to_string(type) + "] = nil");
        tapRow(0);
        hub()->reload();
        stage.run(2);
        EXPECT_EQ(times("Claimed"), 1) << type;
    }
}

TEST_F(Activities, AnOpenEventRequestsItsDetailsAgainAfter30SecondsWithoutAReply) {
    open("allActivityDialog");
    stage.server("unanswered({ C_2_S_LOAD_FESTIVAL_INFO, C_2_S_LOAD_EPIPHANY_INFO })");
    show(36);
    stage.server("on(C_2_S_LOAD_EPIPHANY_INFO, function() send(S_2_C_LOAD_EPIPHANY_INFO, u16(0)) end)");
    stage.run(32);
    EXPECT_EQ(times("Claimed"), 2);
    show(50);
    stage.server(
        "on(C_2_S_LOAD_FESTIVAL_INFO, function() "
        "send(S_2_C_LOAD_FESTIVAL_INFO, text(99, ''), text(99, ''), u32(340), u32(0), u32(99), u16(0)) end)");
    stage.run(32);
    expect({"340"});
}

TEST_F(Activities, TheLegionLeadersRewardButtonDisappearsAfterHisClaim) {
    arrives("send(S_2_C_LOAD_CROPS_PERSON_INFO, u8(2), u8(0), u32(3))");
    show(17);
    tap("For the legion");
    stage.run(0.3f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Crops_reward_gain>());
    EXPECT_FALSE(stage.shows("For the legion"));
    expect({"Officers"});
}

TEST_F(Activities, RepeatedTapsClaimAMembersLegionRewardOnlyOnce) {
    show(17);
    stage.moveServer(0.3);
    stage.sent.clear();
    for (int i = 0; i < 8; ++i) stage.tap(CCPoint{660, 125}), stage.run(0.35f);
    EXPECT_EQ(
        std::ranges::count(stage.sent, written(Packet_C2S_Crops_reward_gain_by_member()).data, &Rorize::Buffer::data),
        1);
}

TEST_F(Activities, ANewLegionMemberSeesTheRewardsForTheLegionsLevel) {
    arrives(
        R"(send(S_2_C_LOAD_CROPS_PERSON_INFO, u8(2), u8(7), u32(0)) eventDetails[17] = '{"1":[{"2":11}],"3":[{"2":77}]}')");
    G::cropsInfos[G::charInfo.legionId].level = 3;
    show(17);
    expect({"77"});
}

TEST_F(Activities, AFormerLegionMemberIsNotOfferedTheLegionsRewards) {
    arrives(
        "send(S_2_C_LOAD_CROPS_PERSON_INFO, u8(2), u8(3), u32(3)) "
        "send(S_2_C_EXIT_CROPS, u8(0), u8(0), u32(20))");
    show(17);
    EXPECT_FALSE(stage.shows("For the legion") || stage.shows("Officers"));
}

TEST_F(Activities, TakingTheRewardForALoginDayMarksItAsTaken) {
    arrives("player.loginDays = { 1, 1, 0 } sendLoginDays()");
    show(40);
    expect({"Training order*1"});
    tapRow(2);
    EXPECT_EQ(times("Taken"), 3);
    EXPECT_EQ(times("Not yet"), 4);
}

TEST_F(Activities, ALoginDayWithTwoRewardsShowsBoth) {
    arrives(
        "table.insert(tableOf('SevenLogin')[1], { element = 'Reward', costType = Gold, value = 70, multiplyLv = 0 }) "
        "sendEventDetails(Activity.MoreLogin)");
    show(40);
    expect({"Silver*200000", "Gold*70"});
}

TEST_F(Activities, TheTakeButtonForANewLoginDayAppearsInTheOpenList) {
    arrives("player.loginDays = { 1 } sendLoginDays()");
    show(40);
    EXPECT_EQ(times("Take"), 0);
    arrives("player.loginDays = { 1, 0 } sendLoginDays()");
    stage.run(1);
    EXPECT_EQ(times("Take"), 1);
}

// The list must not scroll when a reward is claimed. Otherwise the next tap would hit another row than the player
// expects.
TEST_F(Activities, TheListOfRewardsDoesNotScrollWhenOneIsClaimed) {
    arrives(
        "send(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO, rows(i16, { 1, 2, 3, 4, 5, 6, 7 }, function(day) return u32(day), "
        "u8(0) end))"
        "on(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD, function(message) "
        "send(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, u32(message:u32())) end)");
    show(40);
    dragVia({400, 60}, {400, 110}, {400, 460});
    stage.run(1.5f);
    tapRow(1);
    tapRow(2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GetSevenDaysLoginReward>().day, 7u);
}

TEST_F(Activities, DraggingAClaimButtonScrollsTheListInsteadOfClaiming) {
    arrives("eventAsked[10] = nil send(S_2_C_ACTIVITY_STATUS_INFO, u32(5), u8(10))");
    show(10);
    stage.sent.clear();
    dragVia({660, 60}, {660, 80}, {660, 200});
    stage.run(1.5f);
    EXPECT_TRUE(stage.sent.empty());
    tapRow(2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityLvTargetReward>().step, 4u);
}

TEST_F(Activities, ATapOpensTheRightEventEvenIfAnotherEndsDuringTheTap) {
    open("allActivityDialog");
    const CCPoint renown = stage.placeOf("Renown");
    stage.touchDown(renown);
    arrives("send(S_2_C_ACTIVITY_DAY, u8(10), text(99, 'Rising city'), i32(-1), i32(0), u32(0))");
    stage.run(0.2f);
    stage.touchUp(renown);
    stage.settle();
    expect({"Prestige 1000"});
    EXPECT_FALSE(stage.shows("Rising city"));
}

TEST_F(Activities, TheListOfEventsStaysScrolledWhenAnEventEnds) {
    open("allActivityDialog");
    dragVia({130, 60}, {130, 110}, {130, 2000});
    stage.run(1.5f);
    arrives("send(S_2_C_ACTIVITY_DAY, u8(11), text(99, 'Renown'), i32(-1), i32(0), u32(0))");
    stage.run(0.1f);
    tap({130, 60});
    expect({"All your recharges are added up."});
}

TEST_F(Activities, ALoginDaysGiftIsAnnouncedEvenIfAnotherDayIsTappedBeforeTheReply) {
    arrives(
        "send(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO, i16(2), u32(1), u8(0), u32(2), u8(0)) "
        "unanswered(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD)");
    show(40);
    tapRow(0);
    stage.run(31);
    tapRow(1);
    arrives("send(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, u32(1))");
    stage.run(0.3f);
    expect({"You receive Silver*200000,"});
    EXPECT_EQ(times("Taken"), 1);
}

TEST_F(Activities, TheFestivalShowsItsTimeLeftEvenIfItsDataArrivesLate) {
    G::loadFestivalInfo = {};
    stage.server("unanswered(C_2_S_LOAD_FESTIVAL_INFO)");
    show(50);
    stage.run(0.3f);
    arrives("send(S_2_C_LOAD_FESTIVAL_INFO, text(99, 'F'), text(99, ''), u32(0), u32(0), u32(90060), u16(0))");
    stage.run(0.3f);
    expect({"Left: 1 d"});
}

TEST_F(Activities, OneTapOnTheDrawButtonClaimsAllFestivalGifts) {
    show(50);
    const uint32_t merit = G::charInfo.merit;
    stage.tap("Draw");
    stage.run(0.15f);
    arrives("send(S_2_C_ACTIVITY_DAY, u8(50), text(99, 'Red envelopes'), i32(1), i32(0), u32(now() + Day))");
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.merit, merit + 450);
    EXPECT_EQ(times("You receive 150 Merit"), 3);
    arrives(
        "send(S_2_C_LOAD_FESTIVAL_INFO, text(99, 'F'), text(99, ''), u32(0), u32(0), u32(90060), u16(9), "
        "f64(0):rep(4), f64(80),"
        " f64(0):rep(3), f64(0.25))");
    stage.run(0.2f);
    expect({"1. Festival bonus: 20%", "2. Festival bonus: 25%", "Left: 1 d"});
    EXPECT_EQ(G::s_acitivityFestivalAdd[4].second, 120);
    EXPECT_EQ(G::s_acitivityFestivalAdd[8].second, 75);
}

TEST_F(Activities, TheOpenFestivalPageShowsTheNewFestivalWhenANewDayBegins) {
    show(50);
    stage.server(
        "on(C_2_S_LOAD_FESTIVAL_INFO, function() "
        "send(S_2_C_LOAD_FESTIVAL_INFO, text(99, 'Harvest'), text(99, ''), u32(120), u32(1), u32(99), u16(0)) end)");
    Clock::advance(86400);
    stage.settle();
    expect({"Harvest", "120"});
    tap("Draw");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DrawFestivalGift>());
}

TEST_F(Activities, ADaysRechargeRewardIsAnnouncedEvenIfAnotherDayIsTappedBeforeTheReply) {
    open("CCCumulativeChargeDialog");
    stage.run(0.3f);
    countInGold(851);
    const uint32_t gold = G::charInfo.gold;
    for (const float x : {399.f, 399.f, 663.f}) stage.tap({x, 200}), stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold + 1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityDailyRechargeDrawReward>().rewardKey, 3);
    arrives("send(S_2_C_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD, u32(0), u32(0x40003))");
    stage.run(0.3f);
    expect({"You receive Gold*30", "Claimed"});
    EXPECT_FALSE(stage.shows("You receive Gold*80"));
}

TEST_F(Activities, TheOpenRechargeEventShowsNewPaymentsAtOnce) {
    open("CCCumulativeChargeDialog");
    const int asked = stage.timesSent<Packet_C2S_ActivityDailyRechargeInfo>();
    for (int payments = 1; payments <= 2; ++payments) {
        arrives("countRecharge(5000) sendAccount()");
        stage.run(0.5f);
        EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityDailyRechargeInfo>(), asked + payments);
        EXPECT_EQ(times((to_str(5000 * payments) + " gold").c_str()), 1);
    }
}

TEST_F(Activities, ADaysRechargeRewardCountsAsClaimedEvenIfTheDialogClosesBeforeTheReply) {
    open("CCCumulativeChargeDialog");
    stage.tap({399, 200});
    stage.run(0.02f);
    tap({755, 448});
    EXPECT_EQ(G::g_activityContunityPay.status, 0x40003u);
}

TEST_F(Activities, TheRechargeDialogOpensEvenIfItsDetailsAreMissing) {
    Clock::advance(8 * 86400);
    stage.run(0.1f);
    G::s_serverTimeDeltaT = -8 * 86400;
    open("CCCumulativeChargeDialog", "player.hub.paidDays = 3");
    tap({755, 448});
    G::s_activityContunityPayInfo = {};
    Openable::open("CCCumulativeChargeDialog");
    stage.frame();
    EXPECT_TRUE(stage.shows("d1005.png"));
    EXPECT_FALSE(stage.shows("d873_10.png"));  // no "0" as the number of days
    stage.settle();
    expect({"c337_1.png", "d873_05.png"});
}

TEST_F(Activities, ARechargeEventOfTenDaysShowsTheNumber10) {
    arrives(R"(local days = {} for day = 1, 10 do days[day] = ('"%d":["1x1x100"]'):format(day) end
        send(S_2_C_ACTIVITY_INFO, u32(54), i64(0), i64(now() + 99), text(1998, '{"rewards":{' .. table.concat(days, ',') .. '}}')))");
    open("CCCumulativeChargeDialog");
    expect({"d873_01.png", "d873_10.png"});
}

TEST_F(Activities, ARechargeEventOfOnlyOneDayAlsoAnnouncesTheGrandReward) {
    arrives(
        R"(send(S_2_C_ACTIVITY_INFO, u32(54), i64(0), i64(now() + 99), text(1998, '{"s_reward":"6x3x1","rewards":{"1":["1x1x100"]}}')))");
    open("CCCumulativeChargeDialog");
    stage.run(0.3f);
    stage.tap({135, 200});
    stage.run(0.4f);
    expect({"You receive Silver*20000", "You receive Dragon halberd*1"});
}

TEST_F(Activities, ASecondTapDoesNotClaimTheDailyRechargeRewardAgain) {
    open("CCEveryDayRecharge");
    tap("Claim");
    expect({"Nothing is paid today. Recharge?"});
    tap("Cancel");
    arrives("countRecharge(10)");
    countInGold(843);
    const uint32_t gold = G::charInfo.gold;
    tap("Claim");
    tap("Claim");
    EXPECT_EQ(G::charInfo.gold, gold + 1);
    stage.run(30);
    tap("Claim");
    EXPECT_EQ(G::charInfo.gold, gold + 2);
    arrives("send(S_2_C_GET_RECHARGE_REWARD)");
    stage.run(0.1f);
    expect({"Worth 120 gold", "Claimed", "You receive Silver*20000", "You receive Red gem*1"});
}

TEST_F(Activities, TheDailyRechargeRewardIsNoLongerClaimedOnTheNextDay) {
    stage.server("player.events[37] = nil countRecharge(10)");  // the server won't announce the new day
    G::g_activityEveryDayRechargeStatusInfo.value = 1;
    open("CCEveryDayRecharge");
    tap("Claim");
    expect({"Claimed"});
    Clock::advance(86400);
    stage.run(0.2f);
    tap("Claim");
    expect({"Nothing is paid today. Recharge?"});
}

}  // namespace
