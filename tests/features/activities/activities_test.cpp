#include "net/messages/activities.h"

#include "engine/Clock.h"
#include "features/activities/Activities.h"
#include "features/activities/allActivityDialog.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/hub_events.h"
#include "net/messages/legion.h"
#include "net/messages/login_rewards.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/hub_events.h"
#include "state/legion.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
using namespace HubPage;
using enum Activity::Type;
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
    static CCPoint buttonOf(int row) { return {660, 190 - 65 * float(row)}; }
    void tapRow(int row) { tap(buttonOf(row)); }
    // From now on, the server doesn't answer requests with this id. It only gives the player a piece of gold for each,
    // so that tests can count them.
    void countInGold(uint32_t id) {
        stage.server("unanswered(" + std::to_string(id) + ", function() grant(Gold, 1) end)");
    }
    // From now on, the server doesn't send how far the player has come in this event, and what he has claimed.
    void withholdProgress(int type) { stage.server("eventAsked[" + std::to_string(type) + "] = nil"); }
    // `days` has a number for each login day so far: 1 if the player has taken its reward, otherwise 0.
    static std::string sendsLoginDays(const std::string& days) {
        return "player.loginDays = { " + days + " } sendLoginDays()";
    }
    int64_t times(const char* text) { return std::ranges::count(stage.texts(), text); }

    using OwnLegion = Packet_S2C_LoadCropsPersonInfo;
    static std::string entersLegion(const OwnLegion& legion) { return sends(S_2_C_LOAD_CROPS_PERSON_INFO, legion); }
    static std::string sendsFestival(const Packet_S2C_LoadFestivalInfo& festival) {
        return sends(S_2_C_LOAD_FESTIVAL_INFO, festival);
    }
    static std::string endsEvent(uint8_t type, const char* name) {
        return sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = type, .name = name, .status = uint32_t(-1)});
    }
};

TEST_F(Activities, ChoosingAnEventAgainRequestsDetailsThatNeverArrived) {
    open("allActivityDialog");
    stage.server("unanswered(C_2_S_ACTIVITY_INFO)");
    show(CityRanking);
    stage.run(Timeout);
    stage.sent.clear();
    show(CityRanking);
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
        {SingleRecharge, 0, own.silver, 20000, "You receive Silver*20000"},
        {CityLevel, 1, own.gold, 20, "You receive 20Gold"},
        {Prestige, 0, own.merit, 200, "You receive 200Merit"},
        {CityRanking, 0, own.gold, 300, "You receive 300Gold"},
        {TowerRanking, 0, own.merit, 300, "You receive 300Merit"},
        {LoginDays, 0, own.silver, 3000, "The reward is yours."},
        {Legion, 1, own.gold, 50, "You receive Gold*50"},
        {Spending, 0, own.silver, 8000, "You receive Silver*8000"},
        {VipLevel, 0, own.gold, 10, "You receive 10Gold"},
        {Smelting, 1, own.gold, 25, "You receive 25 gold"},
        {Epiphany, 0, own.silver, 9000, "You receive Silver*9000"},
        {MasterLevel, 1, own.merit, 400, "You receive 400Merit"},
        {GreatSpending, 1, own.food, 200, "You receive Red gem*2"},
        {OrdersSpent, 0, own.silver, 200, "You receive Silver*200"},
        {TotalRecharge, 1, own.gold, 60, "The reward is yours."},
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
    for (const auto& [type, id] : {std::pair<int, uint32_t>{SingleRecharge, C_2_S_ACTIVITY_PAY_REWARD_RECEIVE},
                                   {CityLevel, C_2_S_ACTIVITY_LV_TARGET_REWARD},
                                   {Spending, C_2_S_GET_CONSUME_REWARD},
                                   {Epiphany, C_2_S_GET_EPIPHANY_REWARD},
                                   {TotalRecharge, C_2_S_PAY_ACTIVITY_DRAW_REWARD}}) {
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
    show(CityLevel);
    stage.hasFinger = true;
    stage.tapTwice(buttonOf(0));
    stage.run(12);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityLvTargetReward>(), 1);
    const uint32_t gold = G::charInfo.gold;
    stage.tap(buttonOf(0));
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.gold, gold + 20);
    expect({"You receive 20Gold"});
}

TEST_F(Activities, ClaimingAnItemShowsItsNameAndNumber) {
    stage.server(R"(eventDetails[Activity.CityLevel] = '{"50":["6x28"]}')");
    show(CityLevel);
    tapRow(0);
    expect({"You receive Red gem*1"});
}

TEST_F(Activities, TheDiscountEventDoesNotShowTheCountdownOfTheSmeltingEvent) {
    show(Smelting);
    EXPECT_TRUE(stage.shows("Left: 6 d") || stage.shows("Left: 7 d"));
    show(Discounts);
    expect({"Time: "});
    EXPECT_FALSE(stage.shows("Left: 6 d") || stage.shows("Left: 7 d"));
}

TEST_F(Activities, OneRechargeUnlocksRewardsInTwoEvents) {
    arrives("countRecharge(1000)");
    show(SingleRecharge);
    tapRow(2);
    expect({"You receive Merit*900"});
    open("CCCumulativeChargeDialog");
    stage.run(0.3f);
    // `expect` can't find this text, because the middle of its wide box is outside the screen.
    EXPECT_EQ(times("1000 gold"), 1);
    stage.tap({531, 200});  // the reward for the fourth day
    stage.run(0.4f);
    expect({"You receive Merit*400"});
}

TEST_F(Activities, AnOpenPageOffersTheRewardForAPaymentAtOnce) {
    stage.server("player.vip = 9");
    const struct {
        int type;
        const char *payment, *told;
    } pages[] = {{TotalRecharge, "countRecharge(3000)", "The reward is yours."},
                 {SingleRecharge, "player.hub.singles[3] = 1", "You receive Merit*900"},
                 {VipLevel, "player.vip = 10", "You receive 300Gold"}};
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
    for (const int type : std::initializer_list<int>{TotalRecharge, SingleRecharge, VipLevel}) {
        SCOPED_TRACE(type);
        show(type);
        stage.touchDown(buttonOf(0));
        arrives("did(Task.Recharge, 1) sendAccount()");
        stage.run(0.2f);
        stage.sent.clear();
        stage.touchUp(buttonOf(0));
        stage.settle();
        EXPECT_EQ(times("The reward is yours.") + times("You receive Silver*20000") + times("You receive 10Gold"), 1);
        stage.run(5);
    }
}

TEST_F(Activities, AListThatIsPulledDownDuringAPaymentReturnsToItsPlace) {
    stage.server(R"(eventDetails[Activity.VipLevel] = '{"1":["2x10"],"5":["2x50"],"10":["2x300"],"11":["2x400"]}')");
    show(VipLevel);
    const float before = stage.placeOf("VIP 1 lv").y;
    stage.touchDown({400, 100});
    for (const float y : {90.f, 40.f}) stage.touchMove({400, y});  // pulls the list down
    EXPECT_LT(stage.placeOf("VIP 1 lv").y, before);
    arrives("did(Task.Recharge, 1) sendAccount()");
    stage.run(0.2f);
    stage.touchUp({400, 40});
    stage.run(2);
    EXPECT_EQ(stage.placeOf("VIP 1 lv").y, before);
}

TEST_F(Activities, ThePageOfTheEventRebuildCountsAPaymentAtOnce) {
    show(Rebuild);  // the player has bought 800 gold since the event began
    arrives("countRecharge(70) sendAccount()");
    stage.run(0.2f);
    stage.settle();
    EXPECT_TRUE(std::ranges::any_of(stage.texts(), [](const std::string& text) {
        return text.find("Recharge 100 gold (870 so far)") != text.npos;
    }));
}

TEST_F(Activities, AReachedVipLevelCanBeClaimedEvenIfTheProgressArrivesAfterTheDetails) {
    // The server sends the details of the event first, and then the player's progress.
    stage.server(R"(local type = Activity.VipLevel player.vip = 9 local tell = eventAsked[type] eventAsked[type] = nil
        on(C_2_S_ACTIVITY_INFO, function()
            send(S_2_C_ACTIVITY_INFO, u32(type), i64(0), i64(now() + Day), text(1998, eventDetails[type]))
            tell()
        end))");
    show(VipLevel);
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
    show(SingleRecharge);
    tapRow(2);
    Clock::advance(7.5 * 86400);
    stage.settle();
    EXPECT_EQ(stage.atServer("(function() for _, letter in ipairs(player.mails) do "
                             "if letter.title == 'Events' then return json(letter.goods['6']) end end end)()"),
              "[[28,1],[18,1]]");  // unclaimed: the gift for the second login day, and one for a recharge
}

// At the end of a week, the server sends a letter with the rewards that the player hasn't claimed.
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
    const std::string cutOff = "send(S_2_C_PAY_ACTIVITY_DRAW_REWARD, u32(200))";  // the result is missing
    const struct {
        int type;
        uint32_t claim;
        std::string refusal;
    } cases[] = {
        {Spending, C_2_S_GET_CONSUME_REWARD,
         sends(S_2_C_GET_CONSUME_REWARD_REPLY, Packet_S2C_GetConsumeRewardReply{.threshold = 100, .result = 0})},
        {OrdersSpent, C_2_S_ACTIVITY_CONSUME_ORDER_REWARD,
         sends(S_2_C_ACTIVITY_CONSUME_ORDER_REWARD, Packet_S2C_ActivityConsumeOrderReward{.orders = 1, .status = 12})},
        {TotalRecharge, C_2_S_PAY_ACTIVITY_DRAW_REWARD,
         sends(S_2_C_PAY_ACTIVITY_DRAW_REWARD, Packet_S2C_PayActivityDrawReward{.unknown = 200, .result = 1})},
        {TotalRecharge, C_2_S_PAY_ACTIVITY_DRAW_REWARD, cutOff}};
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        show(one.type);
        stage.server(on(one.claim, one.refusal));
        tapRow(0);
        EXPECT_EQ(times("Claim"), one.type == TotalRecharge ? 3 : 2);
        for (const char* announced : {"You receive Silver*8000", "You receive Silver*200", "The reward is yours."})
            EXPECT_FALSE(stage.shows(announced));
        stage.sent.clear();
        tapRow(0);
        EXPECT_FALSE(stage.sent.empty());
    }
}

// The player's city has reached the first levels in the list. `claimed` has a bit for each reward.
std::string sendsCityLevels(uint32_t reached, uint32_t claimed) {
    return "eventAsked[Activity.CityLevel] = nil " +
           sends(S_2_C_ACTIVITY_STATUS_INFO, Packet_S2C_ActivityStatusInfo{reached | claimed << 8, CityLevel});
}

TEST_F(Activities, TheListHidesClaimedRewardsExceptTheOneInTheLastRow) {
    arrives(sendsCityLevels(3, 0b101));
    show(CityLevel);
    EXPECT_FALSE(stage.shows("City 50 lv") || stage.shows("City 150 lv"));
    EXPECT_EQ(times("Claim"), 1);
    EXPECT_EQ(times("Not yet"), 2);
    arrives(sendsCityLevels(5, 0b11111));
    hub()->reload();
    stage.run(0.2f);
    expect({"City 250 lv", "Claimed"});
    EXPECT_FALSE(stage.shows("City 220 lv"));
}

TEST_F(Activities, ARewardStaysClaimedEvenIfTheDialogIsClosedBeforeTheReply) {
    const std::pair<int, int> claims[] = {
        {CityLevel, 1}, {CityRanking, 0}, {LoginDays, 0}, {OrdersSpent, 0}, {Smelting, 0}};
    for (const auto& [type, row] : claims) {
        show(type);
        withholdProgress(type);
        const int64_t open = times("Claim");
        stage.tap(buttonOf(row));
        hub()->removeFromParent();
        stage.settle();
        show(type);
        stage.run(1.2f);
        EXPECT_EQ(times("Claim"), open - 1) << type;
    }
}

TEST_F(Activities, TheRewardsStayVisibleWhileTheListIsReloadedAfterAClaim) {
    show(CityLevel);
    stage.tap(buttonOf(1));
    for (int i = 0; i < 60; ++i) {
        stage.frame();
        ASSERT_TRUE(stage.shows("City 50 lv")) << i;
    }
    EXPECT_FALSE(stage.shows("City 100 lv"));
}

TEST_F(Activities, ARewardNotYetEarnedHasNoClaimButtonEvenIfTheProgressDataArrivesLate) {
    show(Spending);
    expect({"      Spent: 1200"});
    stage.server(R"(player.counts.events = { [spending(Gold)] = 60, [Task.Smelt] = 30 }
        on(C_2_S_ACTIVITY_INFO, function(message)
            local type = message:u32()
            send(S_2_C_ACTIVITY_INFO, u32(type), i64(now()), i64(now() + Day), text(1998, eventDetails[type]))
            eventAsked[type]()
        end))");
    for (const int type : {GreatSpending, Smelting}) {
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
    show(Spending);
    expect({"      Spent: 1200", "Rising city"});
    pass(7 * 86400);
    EXPECT_FALSE(stage.shows("Rising city"));
    pass(6 * 3600);
    expect({"      Spent: 0", "Rising city"});
    EXPECT_EQ(times("Claim"), 0);

    for (const int type : std::initializer_list<int>{Demotion, MoreLogin, Rebuild, TotalRecharge}) {
        show(type);
        pass(7 * 86400);
        pass(6 * 3600);
        // An event that isn't in `player.events` ends with the week.
        const std::string end = CCDataUitls::getTimeYearStr(
            std::stoi(stage.atServer("eventEnd(player.events[" + to_str(type) + "] and " + to_str(type) + ")")));
        EXPECT_TRUE(std::ranges::any_of(stage.texts(), [&](const std::string& text) { return text.ends_with(end); }))
            << type;
    }
}

TEST_F(Activities, TheClaimButtonClaimsTheRewardOfTheEventChosenLast) {
    show(Spending);
    withholdProgress(GreatSpending);
    stage.server(R"(eventDetails[Activity.GreatSpending] = '{"60":["1x5x1"],"600":["2x5x1"]}')");
    show(GreatSpending);
    stage.run(1.2f);
    tapRow(1);
    const auto claim = stage.lastSent<Packet_C2S_GetConsumeReward>();
    EXPECT_EQ(std::pair(claim.type, claim.threshold), std::pair(uint8_t(GreatSpending), 600u));
}

TEST_F(Activities, AnEventsTimeLeftFollowsTheServersClock) {
    G::s_serverTimeDeltaT = -8 * 86400;
    show(CityLevel);
    EXPECT_TRUE(stage.shows("Left: 14 d") || stage.shows("Left: 15 d"));
    G::s_serverTimeDeltaT = 8 * 86400;
    hub()->removeFromParent();
    open("allActivityDialog");
    EXPECT_EQ(times("Honours"), 0);  // by this clock, the event has ended
    G::s_serverTimeDeltaT = 0;
}

TEST_F(Activities, ARechargeRewardCannotBeClaimedWithoutAMatchingPayment) {
    show(SingleRecharge);
    tapRow(2);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityPayRewardReceive>());
}

TEST_F(Activities, AReplyWithTheDetailsOfAnotherEventIsNotShown) {
    show(SingleRecharge);
    const Packet_S2C_ActivityInfo other{.type = Prestige, .text = R"({"7":["1x5"]})"};
    stage.server(on(C_2_S_ACTIVITY_INFO, sends(S_2_C_ACTIVITY_INFO, other)));
    show(CityLevel);
    EXPECT_FALSE(stage.shows("City 7 lv"));
}

TEST_F(Activities, WhenOneOfTwoRechargeEventsEndsTheOtherStaysListed) {
    arrives(endsEvent(SecondSingleRecharge, "Old"));
    open("allActivityDialog");
    expect({"Top-up"});
    arrives(endsEvent(SingleRecharge, "Top-up"));
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Top-up"));
}

TEST_F(Activities, AnEndedEventLeavesTheListButItsRewardsStayVisible) {
    open("allActivityDialog");
    tap("Renown");
    expect({"Prestige 1000"});
    arrives(endsEvent(Prestige, "Renown"));
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Renown"));
    expect({"Prestige 1000", "Rising city"});
}

TEST_F(Activities, OpeningAnEventRequestsDetailsThatWereLostAtTheLogin) {
    G::s_demoteInfo = G::s_demoteInfoExt = G::s_activityOtherBroadCastInfo = {};
    for (const int type : {Demotion, Rebuild, Announced}) {
        show(type);
        EXPECT_FALSE(stage.shows("CCProgress")) << type;
    }
    EXPECT_EQ(G::s_demoteInfo.type, Demotion);
    EXPECT_EQ(G::s_demoteInfoExt.type, Rebuild);
    EXPECT_EQ(G::s_activityOtherBroadCastInfo.type, Announced);
}

TEST_F(Activities, AnItemCanBeExchangedForMerit) {
    arrives("grant(Item, 16)");
    const int held = G::getStorageItemsNumById(16);
    const uint32_t merit = G::charInfo.merit;
    show(Exchange);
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
        "grant(Item, 16) eventDetails[Activity.Exchange] = "
        "'{\"1\":{\"require\":[[6,16,1]],\"reward\":{\"24\":[[20,1]],\"50\":[9,1]}}}'");
    show(Exchange);
    tapRow(0);
    tap("OK");
    expect({"You receive Star dust*1", "You receive Opal*1"});
}

TEST_F(Activities, AnExchangeUsesAnUnlockedItemInsteadOfALockedOne) {
    // The player already has a locked item of this kind.
    arrives(
        "giveItem(3, { level = 40 }) eventDetails[Activity.Exchange] = "
        "'{\"1\":{\"require\":[[6,3,1]],\"reward\":{\"3\":[200,0]}}}'");
    show(Exchange);
    tapRow(0);
    tap("OK");
    const auto handedIn = stage.lastSent<Packet_C2S_SeaFestExchangeGift>().uniqueIds;
    ASSERT_EQ(handedIn.size(), 1u);
    EXPECT_EQ(std::to_string(handedIn[0]), stage.atServer("player.lastItem"));
}

TEST_F(Activities, AnExchangedItemIsRemovedEvenIfTheDialogIsClosedBeforeTheReply) {
    show(Exchange);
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
    } events[] = {{Spending, C_2_S_GET_CONSUME_REWARD, "send(S_2_C_GET_CONSUME_REWARD_REPLY, u32(100), u8(1))",
                   "send(S_2_C_GET_CONSUME_REWARD_REPLY, u32(500), u8(1))"},
                  {Smelting, C_2_S_SMELT_DRAW_REWARD, "send(S_2_C_SMELT_DRAW_REWARD, u32(50))",
                   "send(S_2_C_SMELT_DRAW_REWARD, u32(100))"},
                  {Epiphany, C_2_S_GET_EPIPHANY_REWARD, "send(S_2_C_GET_EPIPHANY_REWARD, u32(1))",
                   "send(S_2_C_GET_EPIPHANY_REWARD, u32(111))"}};
    arrives("grant(General, 111)");
    for (const auto& [type, claim, first, second] : events) {
        show(type);
        const auto claimed = times("Claimed");
        countInGold(claim);
        tapRow(0);
        stage.run(Timeout);
        tapRow(1);
        arrives(first);
        stage.run(0.2f);
        arrives(second);
        stage.run(0.2f);
        EXPECT_EQ(times("Claimed"), claimed + 2) << type;
    }
}

TEST_F(Activities, AClaimedRewardStaysClaimedEvenIfTheServerSendsNoNewProgress) {
    for (const int type : {GreatSpending, Smelting}) {
        show(type);
        withholdProgress(type);
        tapRow(0);
        hub()->reload();
        stage.run(2);
        EXPECT_EQ(times("Claimed"), 1) << type;
    }
}

TEST_F(Activities, AnOpenEventRequestsItsDetailsAgainAfter30SecondsWithoutAReply) {
    open("allActivityDialog");
    stage.server("unanswered({ C_2_S_LOAD_FESTIVAL_INFO, C_2_S_LOAD_EPIPHANY_INFO })");
    show(Epiphany);
    stage.server(on(C_2_S_LOAD_EPIPHANY_INFO, sends(S_2_C_LOAD_EPIPHANY_INFO, Packet_S2C_LoadEpiphanyInfo{})));
    stage.run(Timeout + 1);
    EXPECT_EQ(times("Claimed"), 2);
    show(Festival);
    stage.server(on(C_2_S_LOAD_FESTIVAL_INFO, sendsFestival({.points = 340, .remaining = {99}})));
    stage.run(Timeout + 1);
    expect({"340"});
}

TEST_F(Activities, TheLegionLeadersRewardButtonDisappearsAfterHisClaim) {
    arrives(entersLegion({.state = OwnLegion::Member, .post = 0, .level = 3}));
    show(Legion);
    tap("For the legion");
    stage.run(0.3f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Crops_reward_gain>());
    EXPECT_FALSE(stage.shows("For the legion"));
    expect({"Officers"});
}

TEST_F(Activities, RepeatedTapsClaimAMembersLegionRewardOnlyOnce) {
    show(Legion);
    stage.moveServer(0.3);
    stage.sent.clear();
    for (int i = 0; i < 8; ++i) stage.tap(buttonOf(1)), stage.run(0.35f);
    EXPECT_EQ(
        std::ranges::count(stage.sent, written(Packet_C2S_Crops_reward_gain_by_member()).data, &Rorize::Buffer::data),
        1);
}

TEST_F(Activities, ANewLegionMemberSeesTheRewardsForTheLegionsLevel) {
    arrives(R"(eventDetails[Activity.Legion] = '{"1":[{"2":11}],"3":[{"2":77}]}' )" +
            entersLegion({.state = OwnLegion::Member, .post = 7}));
    G::cropsInfos[G::charInfo.legionId].level = 3;
    show(Legion);
    expect({"77"});
}

TEST_F(Activities, AFormerLegionMemberIsNotOfferedTheLegionsRewards) {
    arrives(entersLegion({.state = OwnLegion::Member, .post = 3, .level = 3}) +
            sends(S_2_C_EXIT_CROPS, Packet_S2C_ExitCrops{.rejoinSeconds = 20}));
    show(Legion);
    EXPECT_FALSE(stage.shows("For the legion") || stage.shows("Officers"));
}

TEST_F(Activities, TakingTheRewardForALoginDayMarksItAsTaken) {
    arrives(sendsLoginDays("1, 1, 0"));
    show(MoreLogin);
    expect({"Training order*1"});
    tapRow(2);
    EXPECT_EQ(times("Taken"), 3);
    EXPECT_EQ(times("Not yet"), 4);
}

TEST_F(Activities, ALoginDayWithTwoRewardsShowsBoth) {
    arrives(
        "table.insert(tableOf('SevenLogin')[1], { element = 'Reward', costType = Gold, value = 70, multiplyLv = 0 }) "
        "sendEventDetails(Activity.MoreLogin)");
    show(MoreLogin);
    expect({"Silver*200000", "Gold*70"});
}

TEST_F(Activities, TheTakeButtonForANewLoginDayAppearsInTheOpenList) {
    arrives(sendsLoginDays("1"));
    show(MoreLogin);
    EXPECT_EQ(times("Take"), 0);
    arrives(sendsLoginDays("1, 0"));
    stage.run(1);
    EXPECT_EQ(times("Take"), 1);
}

// The list must not scroll when a reward is claimed. Otherwise the next tap would hit another row than the player
// expects.
TEST_F(Activities, TheListOfRewardsDoesNotScrollWhenOneIsClaimed) {
    arrives(sends(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO,
                  Packet_S2C_SevenDaysLoginRewardInfo{.days = {{1}, {2}, {3}, {4}, {5}, {6}, {7}}}) +
            on(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD, "send(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, u32(message:u32()))"));
    show(MoreLogin);
    dragVia({400, 60}, {400, 110}, {400, 460});
    stage.run(1.5f);
    tapRow(1);
    tapRow(2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GetSevenDaysLoginReward>().day, 7u);
}

TEST_F(Activities, DraggingAClaimButtonScrollsTheListInsteadOfClaiming) {
    arrives(sendsCityLevels(5, 0));
    show(CityLevel);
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
    arrives(endsEvent(CityLevel, "Rising city"));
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
    arrives(endsEvent(Prestige, "Renown"));
    stage.run(0.1f);
    tap({130, 60});  // the last event
    expect({"All your recharges are added up."});
}

TEST_F(Activities, ALoginDaysGiftIsAnnouncedEvenIfAnotherDayIsTappedBeforeTheReply) {
    arrives(sends(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO, Packet_S2C_SevenDaysLoginRewardInfo{.days = {{1}, {2}}}) +
            "unanswered(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD)");
    show(MoreLogin);
    tapRow(0);
    stage.run(Timeout);
    tapRow(1);
    arrives("send(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, u32(1))");
    stage.run(0.3f);
    expect({"You receive Silver*200000,"});
    EXPECT_EQ(times("Taken"), 1);
}

TEST_F(Activities, TheFestivalShowsItsTimeLeftEvenIfItsDataArrivesLate) {
    G::loadFestivalInfo = {};
    stage.server("unanswered(C_2_S_LOAD_FESTIVAL_INFO)");
    show(Festival);
    stage.run(0.3f);
    arrives(sendsFestival({.name = "F", .remaining = {90060}}));
    stage.run(0.3f);
    expect({"Left: 1 d"});
}

TEST_F(Activities, OneTapOnTheDrawButtonClaimsAllFestivalGifts) {
    show(Festival);
    const uint32_t merit = G::charInfo.merit;
    stage.tap("Draw");
    stage.run(0.15f);
    // Another event begins before all gifts have been announced.
    const uint32_t tomorrow = uint32_t(Clock::now() + 86400);
    arrives(sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{RedEnvelopes, "Red envelopes", 1, 0, tomorrow}));
    stage.run(0.5f);
    EXPECT_EQ(G::charInfo.merit, merit + 450);
    EXPECT_EQ(times("You receive 150 Merit"), 3);
    // The festival has two bonuses. The server writes 20% as 80, and 25% as 0.25.
    arrives(sendsFestival({.name = "F", .remaining = {90060}, .bonuses = {0, 0, 0, 0, 80, 0, 0, 0, 0.25}}));
    stage.run(0.2f);
    expect({"1. Festival bonus: 20%", "2. Festival bonus: 25%", "Left: 1 d"});
    EXPECT_EQ(G::s_acitivityFestivalAdd[4].second, 120);
    EXPECT_EQ(G::s_acitivityFestivalAdd[8].second, 75);
}

TEST_F(Activities, TheOpenFestivalPageShowsTheNewFestivalWhenANewDayBegins) {
    show(Festival);
    stage.server(
        on(C_2_S_LOAD_FESTIVAL_INFO, sendsFestival({.name = "Harvest", .points = 120, .gifts = 1, .remaining = {99}})));
    Clock::advance(86400);
    stage.settle();
    expect({"Harvest", "120"});
    tap("Draw");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DrawFestivalGift>());
}

TEST_F(Activities, ADaysRechargeRewardIsAnnouncedEvenIfAnotherDayIsTappedBeforeTheReply) {
    open("CCCumulativeChargeDialog");
    stage.run(0.3f);
    countInGold(C_2_S_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD);
    const uint32_t gold = G::charInfo.gold;
    const CCPoint thirdDay{399, 200}, fifthDay{663, 200};
    for (const CCPoint day : {thirdDay, thirdDay, fifthDay}) stage.tap(day), stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold + 1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityDailyRechargeDrawReward>().rewardKey, 3);
    // The player has recharged enough on three days, and claimed the reward for the third.
    const Packet_S2C_ActivityDailyRechargeRewardDraw claimed{.activityValue = 3 | 1 << 18};
    arrives(sends(S_2_C_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD, claimed));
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
    stage.tap({399, 200});  // the reward for the third day
    stage.run(0.02f);
    tap(CloseDialog);
    const uint32_t paidDays = 3, thirdIsClaimed = 0b100 << 16;
    EXPECT_EQ(G::g_activityContunityPay.status, paidDays | thirdIsClaimed);
}

TEST_F(Activities, TheRechargeDialogOpensEvenIfItsDetailsAreMissing) {
    // As if the device's clock were eight days ahead of the server's
    Clock::advance(8 * 86400);
    stage.run(0.1f);
    G::s_serverTimeDeltaT = -8 * 86400;
    open("CCCumulativeChargeDialog", "player.hub.paidDays = 3");
    tap(CloseDialog);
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
        send(S_2_C_ACTIVITY_INFO, u32(Activity.ContinuousRecharge), i64(0), i64(now() + 99),
            text(1998, '{"rewards":{' .. table.concat(days, ',') .. '}}')))");
    open("CCCumulativeChargeDialog");
    expect({"d873_01.png", "d873_10.png"});
}

TEST_F(Activities, ARechargeEventOfOnlyOneDayAlsoAnnouncesTheGrandReward) {
    const Packet_S2C_ActivityInfo oneDay{.type = ContinuousRecharge,
                                         .endTime = Clock::now() + 99,
                                         .text = R"({"s_reward":"6x3x1","rewards":{"1":["1x1x100"]}})"};
    arrives(sends(S_2_C_ACTIVITY_INFO, oneDay));
    open("CCCumulativeChargeDialog");
    stage.run(0.3f);
    stage.tap({135, 200});  // the reward for the only day
    stage.run(0.4f);
    expect({"You receive Silver*20000", "You receive Dragon halberd*1"});
}

TEST_F(Activities, ASecondTapDoesNotClaimTheDailyRechargeRewardAgain) {
    open("CCEveryDayRecharge");
    tap("Claim");
    expect({"Nothing is paid today. Recharge?"});
    tap("Cancel");
    arrives("countRecharge(10)");
    countInGold(C_2_S_GET_RECHARGE_REWARD);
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
    // Without the event, the server doesn't announce the new day.
    stage.server("player.events[Activity.DailyRecharge] = nil countRecharge(10)");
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
