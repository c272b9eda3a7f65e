// Tests the events, their rewards, and the dialogs for buyers of gold.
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
#include "state/items.h"
#include "state/legion.h"
#include "state/Reward.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
using namespace HubPage;
using enum Activity::Type;
namespace G = GlobelValue;

// The hub lists the events, and the rewards of the chosen one. If a test doesn't set them, the rewards and the player's
// progress are those of the sample server.
struct Activities : VeteranTest {
    allActivityDialog* hub() {
        for (CCNode* child : stage.scene()->getChildren())
            if (auto* found = dynamic_cast<allActivityDialog*>(child)) return found;
        return nullptr;
    }
    // Chooses an event in the hub.
    void show(int type) {
        if (!hub()) open("allActivityDialog");
        hub()->choose(type);
        stage.settle();
    }
    // The button that claims the reward in this row
    static CCPoint buttonOf(int row) { return {660, 190 - 65 * float(row)}; }
    void tapRow(int row) { tap(buttonOf(row)); }
    // Counts the nodes with this text, even if they are outside the screen.
    int64_t times(const char* text) { return std::ranges::count(stage.texts(), text); }
    void leaveUnanswered(uint32_t request) { stage.server("unanswered(" + std::to_string(request) + ")"); }
    // From now on, the server doesn't send how far the player has come in this event, and what he has claimed.
    void withholdProgress(int type) { stage.server("eventAsked[" + std::to_string(type) + "] = nil"); }
    // From now on, the server sends the details of an event first, and then how far the player has come in it.
    void sendProgressLast() {
        stage.server(R"(
            local sendProgress = eventAsked
            eventAsked = {}
            on(C_2_S_ACTIVITY_INFO, function(message)
                local type = message:u32()
                sendEventDetails(type)
                sendProgress[type]()
            end))");
    }
    // The player has paid for gold. `otherEffect` is a script, for example to raise his VIP level.
    void pay(int gold, const std::string& otherEffect = "") {
        arrives(otherEffect + "countRecharge(" + std::to_string(gold) + ") sendAccount()");
        stage.run(0.2f);
        stage.settle();
    }
    static std::string endsEvent(uint8_t type, const char* name) {
        return sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = type, .name = name, .status = uint32_t(-1)});
    }
};

TEST_F(Activities, ChoosingAnEventAgainRequestsDetailsThatNeverArrived) {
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
        int type, row;  // the row of a reward that the player has earned
        const uint32_t& stock;
        uint32_t gain;  // the sample server's reward in this row
        const char* announced;
    } claims[] = {
        {SingleRecharge, 0, own.silver, 20000, "You receive Silver*20000"},
        {CityLevel, 1, own.gold, 20, "You receive 20 Gold"},
        {Prestige, 0, own.merit, 200, "You receive 200 Merit"},
        {CityRanking, 0, own.gold, 300, "You receive 300 Gold"},
        {TowerRanking, 0, own.merit, 300, "You receive 300 Merit"},
        {LoginDays, 0, own.silver, 3000, "The reward is yours."},
        {Legion, 1, own.gold, 50, "You receive Gold*50"},
        {Spending, 0, own.silver, 8000, "You receive Silver*8000"},
        {VipLevel, 0, own.gold, 10, "You receive 10 Gold"},
        {Smelting, 1, own.gold, 25, "You receive 25 gold"},
        {Epiphany, 0, own.silver, 9000, "You receive Silver*9000"},
        {MasterLevel, 1, own.merit, 400, "You receive 400 Merit"},
        {GreatSpending, 1, own.food, 200, "You receive Red gem*2"},  // food and gems
        {OrdersSpent, 0, own.silver, 200, "You receive Silver*200"},
        {TotalRecharge, 1, own.gold, 60, "The reward is yours."},
    };
    stage.server(R"(
        local counts = player.counts.events
        -- exactly as much as the rewards for login days, smelting, gold, orders and recharges need
        counts[Task.Day] = 1
        counts[Task.Smelt], counts[spending(Gold)], counts[spending(Orders)], counts[Task.Recharge] = 100, 500, 1, 600)");
    for (const auto& claim : claims) {
        SCOPED_TRACE(claim.type);
        show(claim.type);
        const uint32_t before = claim.stock;
        tapRow(claim.row);
        EXPECT_EQ(claim.stock, before + claim.gain);
        expect({claim.announced});
        stage.run(5);  // until the announcement has disappeared
    }
}

TEST_F(Activities, EachEventTellsHowItsRewardsAreEarned) {
    for (const auto& [type, rule] :
         {std::pair<int, const char*>{SingleRecharge, "Each recharge of a sum earns its reward."},
          {TotalRecharge, "All your recharges are added up."},
          {CityLevel, "Raise your main building to earn these rewards."},
          {Prestige, "Gather prestige to earn these rewards."},
          {CityRanking, "The highest cities are rewarded."},
          {TowerRanking, "Those who climb highest in the tower are rewarded."},
          {LoginDays, "Log in every day. Gifts of this event: 4"},
          {MoreLogin, "Log in every day for these gifts."},
          {Legion, "Legions of level 1+ are rewarded."},
          {Spending, "Spend gold to earn these rewards."},
          {VipLevel, "Each VIP level brings a gift,"},
          {Smelting, "Smelt metal to earn gold."},
          {Epiphany, "Lead these generals to their epiphany."},
          {Demotion, "These generals can retire during the event."},
          {MasterLevel, "Raise your master's level to earn these rewards."},
          {OrdersSpent, "Use your orders to earn these rewards."}}) {
        show(type);
        EXPECT_TRUE(stage.mentions(rule)) << rule;
    }
}

TEST_F(Activities, AClaimCanBeRepeatedAfter30SecondsWithoutAReply) {
    for (const auto& [type, claim] : {std::pair<int, uint32_t>{SingleRecharge, C_2_S_ACTIVITY_PAY_REWARD_RECEIVE},
                                      {CityLevel, C_2_S_ACTIVITY_LV_TARGET_REWARD},
                                      {Spending, C_2_S_GET_CONSUME_REWARD},
                                      {Epiphany, C_2_S_GET_EPIPHANY_REWARD},
                                      {TotalRecharge, C_2_S_PAY_ACTIVITY_DRAW_REWARD}}) {
        show(type);
        leaveUnanswered(claim);
        tapRow(0);
        tapRow(0);
        EXPECT_EQ(stage.timesSent(claim), 1) << type;
        stage.run(30);
        tapRow(0);
        EXPECT_EQ(stage.timesSent(claim), 2) << type;
    }
}

TEST_F(Activities, ADoubleTapOnTheClaimButtonClaimsOnlyOneReward) {
    show(CityLevel);
    stage.hasFinger = true;
    stage.tapTwice(buttonOf(0));
    stage.run(1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityLvTargetReward>(), 1);
}

TEST_F(Activities, TheNextRewardCanBeClaimedRightAfterADoubleTap) {
    show(CityLevel);
    stage.hasFinger = true;
    stage.tapTwice(buttonOf(0));
    stage.run(1);  // the claimed reward disappears, and the next one moves into its row
    stage.tap(buttonOf(0));
    stage.run(0.5f);
    expect({"You receive 20 Gold"});  // the reward for level 100
}

TEST_F(Activities, ClaimingAnItemShowsItsNameAndNumber) {
    // The reward for level 50 is item 28. 6 is the type of items.
    stage.server(R"(eventDetails[Activity.CityLevel] = '{"50":["6x28"]}')");
    show(CityLevel);
    tapRow(0);
    expect({"You receive Red gem*1"});
}

TEST_F(Activities, TheDiscountEventDoesNotShowTheCountdownOfTheSmeltingEvent) {
    const auto showsAWeek = [&] { return stage.shows("Left: 6 d") || stage.shows("Left: 7 d"); };
    show(Smelting);
    expect({"10 gold"});  // the reward for 50 smelts
    EXPECT_TRUE(showsAWeek());
    show(Discounts);
    expect({"Time: "});  // this event shows its dates instead
    EXPECT_FALSE(showsAWeek());
    EXPECT_EQ(times("1. Jars: 20% off"), 1);
}

TEST_F(Activities, OneRechargeUnlocksRewardsInTwoEvents) {
    arrives("countRecharge(1000)");
    show(SingleRecharge);
    tapRow(2);  // the reward for a recharge of 1000 gold
    expect({"You receive Merit*900"});
    open("CCCumulativeChargeDialog");
    const CCPoint fourthDay{531, 200};  // the player has paid on three other days before
    stage.tap(fourthDay);
    stage.run(0.4f);
    expect({"You receive Merit*400"});
}

TEST_F(Activities, AnOpenPageOffersTheRewardForAPaymentAtOnce) {
    const struct {
        int type, gold;
        const char *announced, *otherEffect = "";
    } pages[] = {{SingleRecharge, 1000, "You receive Merit*900"},
                 {TotalRecharge, 1200, "The reward is yours."},  // exactly 3000 with the 1800 before
                 {VipLevel, 1, "You receive 300 Gold", "player.vip = 10 "}};
    for (const auto& [type, gold, announced, otherEffect] : pages) {
        SCOPED_TRACE(type);
        show(type);
        pay(gold, otherEffect);
        tapRow(2);  // the reward that this payment unlocks
        expect({announced});
    }
}

TEST_F(Activities, ATapOnClaimWorksEvenIfAPaymentArrivesBeforeTheFingerLifts) {
    for (const auto& [type, announced] : {std::pair<int, const char*>{TotalRecharge, "The reward is yours."},
                                          {SingleRecharge, "You receive Silver*20000"},
                                          {VipLevel, "You receive 10 Gold"}}) {
        SCOPED_TRACE(type);
        show(type);
        stage.touchDown(buttonOf(0));
        pay(1);
        stage.touchUp(buttonOf(0));
        stage.settle();
        expect({announced});
    }
}

TEST_F(Activities, AListThatIsPulledDownDuringAPaymentReturnsToItsPlace) {
    // A fourth reward makes the list so long that it scrolls.
    stage.server(R"(eventDetails[Activity.VipLevel] = '{"1":["2x10"],"5":["2x50"],"10":["2x300"],"11":["2x400"]}')");
    show(VipLevel);
    const float before = stage.placeOf("VIP 1 lv").y;
    stage.touchDown({400, 100});
    for (const float y : {90.f, 40.f}) stage.touchMove({400, y});  // pulls the list down
    EXPECT_LT(stage.placeOf("VIP 1 lv").y, before);
    pay(1);
    stage.touchUp({400, 40});
    EXPECT_EQ(stage.placeOf("VIP 1 lv").y, before);
}

TEST_F(Activities, AnOpenPageAddsAPaymentToTheGoldBoughtSoFar) {
    show(Rebuild);  // the player has bought 800 gold since the event began
    pay(70);
    EXPECT_TRUE(stage.mentions("870 so far"));
    show(TotalRecharge);
    pay(30);
    EXPECT_TRUE(stage.mentions("Recharged: 900 gold"));
}

TEST_F(Activities, AReachedVipLevelCanBeClaimedEvenIfTheProgressArrivesAfterTheDetails) {
    sendProgressLast();
    show(VipLevel);
    pay(1, "player.vip = 10 ");
    tapRow(2);  // the reward for VIP level 10
    expect({"You receive 300 Gold"});
}

TEST_F(Activities, ARefusedRewardKeepsItsClaimButton) {
    constexpr uint8_t spendingRefused = 0, rechargeRefused = 1;  // in the other message, these numbers mean success
    const std::string withoutResult = "send(S_2_C_PAY_ACTIVITY_DRAW_REWARD, u32(0))";  // the message is cut off
    const uint32_t nothingClaimed = 12;  // The player has spent 12 orders. A claimed reward would set a higher bit.
    const struct {
        int type;
        uint32_t claim;
        std::string refusal;
        const char* announced;  // if the claim were successful
    } cases[] = {{Spending, C_2_S_GET_CONSUME_REWARD,
                  sends(S_2_C_GET_CONSUME_REWARD_REPLY,
                        Packet_S2C_GetConsumeRewardReply{.threshold = 100, .result = spendingRefused}),
                  "You receive Silver*8000"},
                 {OrdersSpent, C_2_S_ACTIVITY_CONSUME_ORDER_REWARD,
                  sends(S_2_C_ACTIVITY_CONSUME_ORDER_REWARD,
                        Packet_S2C_ActivityConsumeOrderReward{.orders = 1, .status = nothingClaimed}),
                  "You receive Silver*200"},
                 {TotalRecharge, C_2_S_PAY_ACTIVITY_DRAW_REWARD,
                  sends(S_2_C_PAY_ACTIVITY_DRAW_REWARD, Packet_S2C_PayActivityDrawReward{.result = rechargeRefused}),
                  "The reward is yours."},
                 {TotalRecharge, C_2_S_PAY_ACTIVITY_DRAW_REWARD, withoutResult, "The reward is yours."}};
    for (const auto& [type, claim, refusal, announced] : cases) {
        SCOPED_TRACE(refusal);
        show(type);
        stage.server(on(claim, refusal));
        const int64_t buttons = times("Claim");
        tapRow(0);
        EXPECT_EQ(times("Claim"), buttons);
        EXPECT_FALSE(stage.shows(announced));
        stage.sent.clear();
        tapRow(0);
        EXPECT_EQ(stage.timesSent(claim), 1) << "the player can try again";
    }
}

// The event `CityLevel` has rewards for the levels 50, 100, 150, 220 and 250. The player's city has reached the first
// `reached` of them. `claimed` has a bit for each reward.
std::string sendsCityLevels(uint32_t reached, uint32_t claimed) {
    return "eventAsked[Activity.CityLevel] = nil " +
           sends(S_2_C_ACTIVITY_STATUS_INFO, Packet_S2C_ActivityStatusInfo{reached | claimed << 8, CityLevel});
}

TEST_F(Activities, TheListHidesClaimedRewardsExceptTheOneInTheLastRow) {
    arrives(sendsCityLevels(3, 0b101));  // has claimed the rewards for 50 and 150
    show(CityLevel);
    EXPECT_FALSE(stage.shows("City 50 lv") || stage.shows("City 150 lv"));
    EXPECT_EQ(times("Claim"), 1);
    EXPECT_EQ(times("Not yet"), 2);
    arrives(sendsCityLevels(5, 0b11111));  // all are claimed
    hub()->reload();                       // as if he had left the event and come back
    stage.run(0.2f);
    expect({"City 250 lv", "Claimed"});
    EXPECT_FALSE(stage.shows("City 220 lv"));
}

TEST_F(Activities, ARewardStaysClaimedEvenIfTheDialogIsClosedBeforeTheReply) {
    for (const int type : {CityLevel, CityRanking, LoginDays, OrdersSpent, Smelting}) {
        show(type);
        withholdProgress(type);  // so only the reply can tell the game that the reward is claimed
        const int64_t claimable = times("Claim");
        stage.tap(buttonOf(0));
        hub()->removeFromParent();
        stage.settle();
        show(type);
        stage.run(1.2f);  // the hub waits a second for the progress
        EXPECT_EQ(times("Claim"), claimable - 1) << type;
    }
}

TEST_F(Activities, TheRewardsStayVisibleWhileTheListIsReloadedAfterAClaim) {
    show(CityLevel);
    stage.tap(buttonOf(1));  // claims the reward for level 100
    for (int i = 0; i < 60; ++i) {
        stage.frame();
        ASSERT_TRUE(stage.shows("City 50 lv")) << i;
    }
    EXPECT_FALSE(stage.shows("City 100 lv")) << "the list has not been reloaded";
}

TEST_F(Activities, ARewardNotYetEarnedHasNoClaimButtonEvenIfTheProgressDataArrivesLate) {
    show(Spending);
    EXPECT_TRUE(stage.mentions("Spent: 1200"));  // the game still has this number when it shows the next event
    sendProgressLast();
    stage.server("player.counts.events = { [spending(Gold)] = 60, [Task.Smelt] = 30 }");
    for (const int type : {GreatSpending, Smelting}) {  // the first rewards need 100 gold and 50 smelts
        show(type);
        EXPECT_EQ(times("Claim"), 0) << type;
    }
}

TEST_F(Activities, TheClaimButtonClaimsTheRewardOfTheEventChosenLast) {
    show(Spending);                   // has rewards for 100, 500 and 2000 gold
    withholdProgress(GreatSpending);  // the game still has the player's progress in the first event
    // Rewards for 60 and 600 gold. What the player gets doesn't matter here.
    stage.server(R"(eventDetails[Activity.GreatSpending] = '{"60":["1x5x1"],"600":["2x5x1"]}')");
    show(GreatSpending);
    stage.run(1.2f);  // the hub waits a second for the progress
    tapRow(1);
    const auto claim = stage.lastSent<Packet_C2S_GetConsumeReward>();
    EXPECT_EQ(claim.type, GreatSpending);
    EXPECT_EQ(claim.threshold, 600u);
}

TEST_F(Activities, AnEventsTimeLeftFollowsTheServersClock) {
    G::s_serverTimeDeltaT = -8 * 86400;  // by the server's clock, it is eight days earlier
    show(CityLevel);                     // ends in seven days
    EXPECT_TRUE(stage.shows("Left: 14 d") || stage.shows("Left: 15 d"));  // 8 + 7 days, or a little less
}

// Most events end when the server says so, but the game itself ends this one.
TEST_F(Activities, AnEventThatHasEndedByTheServersClockIsNotListed) {
    open("allActivityDialog");
    EXPECT_EQ(times("Honours"), 1);     // `expect` can't find it, because the list would have to scroll
    G::s_serverTimeDeltaT = 8 * 86400;  // by the server's clock, it is eight days later
    stage.run(0.1f);
    EXPECT_EQ(times("Honours"), 0);
}

TEST_F(Activities, ARechargeRewardCannotBeClaimedWithoutAMatchingPayment) {
    show(SingleRecharge);
    tapRow(2);  // the player has never paid for 1000 gold at once
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityPayRewardReceive>());
}

TEST_F(Activities, AReplyWithTheDetailsOfAnotherEventIsNotShown) {
    const Packet_S2C_ActivityInfo other{.type = Prestige, .text = R"({"7":["1x5"]})"};
    stage.server(on(C_2_S_ACTIVITY_INFO, sends(S_2_C_ACTIVITY_INFO, other)));
    show(CityLevel);
    EXPECT_FALSE(stage.shows("City 7 lv"));  // 7 is the prestige that the other event demands
}

TEST_F(Activities, WhenOneOfTwoRechargeEventsEndsTheOtherStaysListed) {
    open("allActivityDialog");
    expect({"Top-up"});  // the event `SingleRecharge`
    arrives(endsEvent(SecondSingleRecharge, "Second top-up"));
    stage.run(0.1f);
    expect({"Top-up"});
    arrives(endsEvent(SingleRecharge, "Top-up"));
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Top-up"));
}

TEST_F(Activities, AnEndedEventLeavesTheListButItsRewardsStayVisible) {
    open("allActivityDialog");
    tap("Renown");
    expect({"Prestige 1000"});                               // the condition of a reward
    stage.server("eventDetails[Activity.Prestige] = '{}'");  // after its end, the server has no rewards for it
    arrives(endsEvent(Prestige, "Renown"));
    stage.settle();
    EXPECT_FALSE(stage.shows("Renown"));
    expect({"Prestige 1000"});
    expect({"Rising city"});  // another event is still listed
}

TEST_F(Activities, OpeningAnEventRequestsDetailsThatWereLostAtTheLogin) {
    G::s_demoteInfo = G::s_demoteInfoExt = G::s_activityOtherBroadCastInfo = {};  // forgets the details
    for (const auto& [type, shown] : {std::pair<int, const char*>{Demotion, "Han Duo"},
                                      {Rebuild, "Han Duo"},
                                      {Announced, "Gold*50,Silver*20000"}}) {
        show(type);
        EXPECT_FALSE(stage.shows("CCProgress")) << "the page still waits: " << type;
        EXPECT_EQ(times(shown), 1);
    }
    EXPECT_EQ(G::s_demoteInfo.type, Demotion);
    EXPECT_EQ(G::s_demoteInfoExt.type, Rebuild);
    EXPECT_EQ(G::s_activityOtherBroadCastInfo.type, Announced);
}

TEST_F(Activities, LateRepliesToTwoClaimsMarkBothRewardsAsClaimed) {
    arrives("grant(General, 111)");  // one of the epiphanies needs this general
    using SpendingReply = Packet_S2C_GetConsumeRewardReply;
    const struct {
        int type;
        uint32_t claim;
        // The replies to the claims of the first two rewards. A reply names the reward by the gold or the smelts that
        // it needs, or by the general of the epiphany.
        std::string first, second;
    } events[] = {
        {Spending, C_2_S_GET_CONSUME_REWARD,
         sends(S_2_C_GET_CONSUME_REWARD_REPLY, SpendingReply{100, SpendingReply::Granted}),
         sends(S_2_C_GET_CONSUME_REWARD_REPLY, SpendingReply{500, SpendingReply::Granted})},
        {Smelting, C_2_S_SMELT_DRAW_REWARD, sends(S_2_C_SMELT_DRAW_REWARD, Packet_S2C_SmeltDrawReward{50}),
         sends(S_2_C_SMELT_DRAW_REWARD, Packet_S2C_SmeltDrawReward{100})},
        {Epiphany, C_2_S_GET_EPIPHANY_REWARD, sends(S_2_C_GET_EPIPHANY_REWARD, Packet_S2C_GetEpiphanyReward{1}),
         sends(S_2_C_GET_EPIPHANY_REWARD, Packet_S2C_GetEpiphanyReward{111})}};
    for (const auto& [type, claim, first, second] : events) {
        show(type);
        const int64_t claimed = times("Claimed");
        leaveUnanswered(claim);
        tapRow(0);
        stage.run(Timeout);
        tapRow(1);
        arrives(first);
        arrives(second);
        EXPECT_EQ(times("Claimed"), claimed + 2) << type;
    }
}

TEST_F(Activities, AClaimedRewardStaysClaimedEvenIfTheServerSendsNoNewProgress) {
    for (const int type : {GreatSpending, Smelting}) {
        show(type);
        withholdProgress(type);
        tapRow(0);
        hub()->reload();  // as if the player had left the event and come back
        stage.run(1.2f);  // the hub waits a second for the progress
        EXPECT_EQ(times("Claimed"), 1) << type;
    }
}

TEST_F(Activities, AnOpenEventRequestsItsDetailsAgainAfter30SecondsWithoutAReply) {
    stage.server("unanswered({ C_2_S_LOAD_FESTIVAL_INFO, C_2_S_LOAD_EPIPHANY_INFO })");
    show(Festival);
    const Packet_S2C_LoadFestivalInfo festival{.points = 340};
    stage.server(on(C_2_S_LOAD_FESTIVAL_INFO, sends(S_2_C_LOAD_FESTIVAL_INFO, festival)));
    stage.run(Timeout);
    expect({"340"});
    show(Epiphany);
    const Packet_S2C_LoadEpiphanyInfo bothClaimed;  // an empty list of what can still be claimed
    stage.server(on(C_2_S_LOAD_EPIPHANY_INFO, sends(S_2_C_LOAD_EPIPHANY_INFO, bothClaimed)));
    stage.run(Timeout);
    EXPECT_EQ(times("Claimed"), 2);
}

TEST_F(Activities, DraggingAClaimButtonScrollsTheListInsteadOfClaiming) {
    arrives(sendsCityLevels(5, 0));  // all five rewards can be claimed
    show(CityLevel);
    dragVia(buttonOf(2), {660, 80}, {660, 200});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityLvTargetReward>());
    tapRow(2);                // the last reward has moved into this row
    const uint32_t last = 4;  // counted from 0
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityLvTargetReward>().step, last);
}

TEST_F(Activities, ATapOpensTheRightEventEvenIfAnotherEndsDuringTheTap) {
    open("allActivityDialog");
    const CCPoint renown = stage.placeOf("Renown");
    stage.touchDown(renown);
    arrives(endsEvent(CityLevel, "Rising city"));
    stage.run(0.2f);
    stage.touchUp(renown);
    stage.settle();
    expect({"Prestige 1000"});  // the condition of a reward in the event "Renown"
    EXPECT_FALSE(stage.shows("Rising city"));
}

TEST_F(Activities, TheListOfEventsStaysScrolledWhenAnEventEnds) {
    open("allActivityDialog");
    const CCPoint bottomRow{130, 60}, farAboveTheScreen{130, 2000};
    dragVia(bottomRow, {130, 110}, farAboveTheScreen);  // to the end of the long list
    arrives(endsEvent(Prestige, "Renown"));
    stage.run(0.1f);
    tap(bottomRow);
    expect({"All your recharges are added up."});  // the last event in the list
}

// All events run for at most a week. After a break, they begin again.
struct RestartedEvents : Activities {
    static constexpr double Week = 7 * 86400, Break = 6 * 3600;
    void pass(double seconds) {
        Clock::advance(seconds);
        stage.run(1.5f);
        stage.settle();
    }
};

TEST_F(RestartedEvents, WhenAnOpenEventBeginsAgainThePlayersProgressIsZero) {
    show(Spending);
    EXPECT_TRUE(stage.mentions("Spent: 1200"));
    expect({"Rising city"});  // another event
    pass(Week);
    EXPECT_FALSE(stage.shows("Rising city"));  // all events have ended
    pass(Break);
    EXPECT_TRUE(stage.mentions("Spent: 0"));
    expect({"Rising city"});
    EXPECT_EQ(times("Claim"), 0);
}

TEST_F(RestartedEvents, TheEventOnTheScreenShowsItsNewEndDateWhenItBeginsAgain) {
    const std::pair<int, const char*> ends[] = {{Demotion, "eventEnd(Activity.Demotion)"},
                                                {MoreLogin, "eventEnd(Activity.MoreLogin)"},
                                                {Rebuild, "eventEnd(Activity.Rebuild)"},
                                                {TotalRecharge, "eventEnd()"}};  // the end of the week
    for (const auto& [type, end] : ends) {
        show(type);
        pass(Week);
        pass(Break);
        EXPECT_TRUE(stage.mentions(CCDataUitls::getTimeYearStr(std::stoi(stage.atServer(end))))) << type;
    }
}

// When the events begin again, the server sends a letter with the rewards that the player hasn't claimed. These tests
// check the sample server, on which other tests rely.
struct UnclaimedRewards : Activities {
    // Returns what the letter contains of this type: an amount, or a list of items with their numbers.
    std::string inLetter(int type) {
        return stage.atServer("json(rowOf(player.mails, 'Events', 'title').goods['" + std::to_string(type) + "'])");
    }
    // Returns the amount in the letter for a player who has done nothing but `deeds` in the events.
    int inLetterAfter(const std::string& deeds, int type) {
        stage.server("countAnew('events') player.hub.paidDays, player.hub.singles = 0, { 0, 0, 0 } " + deeds +
                     " player.began.events = now() - 7 * Day - 6 * 3600 + 2");  // they begin again in two seconds
        stage.run(4);
        return std::stoi(inLetter(type));
    }
};

TEST_F(UnclaimedRewards, UnclaimedRewardsArriveByLetterAfterTheEventsEnd) {
    // The player has earned two rewards for recharges of 1000 gold. He claims one.
    stage.server("countAnew('events') player.hub.paidDays, player.hub.singles = 0, { 0, 0, 2 }");
    show(SingleRecharge);
    tapRow(2);
    Clock::advance(7.5 * 86400);  // the events have ended, and begun again
    stage.settle();
    // Item 18 is the reward for the other recharge. Item 28 is the one for the second login day, which has begun
    // meanwhile.
    EXPECT_EQ(inLetter(Reward::Item), "[[28,1],[18,1]]");
}

TEST_F(UnclaimedRewards, TheLetterWithUnclaimedRewardsIncludesThoseForSmelting) {
    const int withoutSmelts = inLetterAfter("", Reward::Gold);
    const int for50Smelts = 10, for100Smelts = 25;
    EXPECT_EQ(inLetterAfter("player.counts.events[Task.Smelt] = 120", Reward::Gold),
              withoutSmelts + for50Smelts + for100Smelts);
}

// Everything that the player does brings ten points of the festival, and each hundred points bring a gift.
TEST_F(UnclaimedRewards, TheLetterWithUnclaimedRewardsIncludesFestivalGifts) {
    const int withoutGifts = inLetterAfter("", Reward::Merit), gift = 150;
    EXPECT_EQ(inLetterAfter("player.counts.events[Task.Any] = 25", Reward::Merit), withoutGifts + 2 * gift);
}

// This event exchanges items for other things, for example a training order for 200 merit.
struct ItemExchange : Activities {
    static constexpr int TrainingOrder = 16;  // an item

    ItemExchange() { arrives("local trainingOrder = 16 grant(Item, trainingOrder)"); }
};

TEST_F(ItemExchange, AnItemCanBeExchangedForMerit) {
    const int held = G::getStorageItemsNumById(TrainingOrder);
    const uint32_t merit = G::charInfo.merit;
    show(Exchange);
    EXPECT_EQ(times((to_str(held) + "/1").c_str()), 1);  // he needs one training order
    tapRow(0);
    expect({"Hand in Training order*1?"});
    tap("OK");
    expect({"The trade is made.", "You receive Merit*200"});
    EXPECT_EQ(G::charInfo.merit, merit + 200);
    EXPECT_EQ(G::getStorageItemsNumById(TrainingOrder), held - 1);
    EXPECT_EQ(times((to_str(held - 1) + "/1").c_str()), 1);
}

TEST_F(ItemExchange, AnExchangeIsNotOfferedWithoutTheNeededItems) {
    const int held = G::getStorageItemsNumById(TrainingOrder);
    for (const int needed : {held, held + 1}) {
        stage.server(R"(eventDetails[Activity.Exchange] = '{"1":{"require":[[6,16,)" + to_str(needed) +
                     R"(]],"reward":{"3":[200,0]}}}')");
        show(Exchange);
        tapRow(0);
        EXPECT_EQ(stage.shows("CCOKDialog"), needed == held);  // where he would confirm the exchange
        closeScreens();
    }
}

TEST_F(ItemExchange, HoldingTheGiftShowsWhatItContains) {
    show(Exchange);
    const CCPoint gift{288, 190};
    stage.touchDown(gift);
    stage.run(0.2f);
    expect({"The gift holds", "Merit*200"});
}

TEST_F(ItemExchange, AnExchangeAnnouncesEachReceivedThingByNameAndNumber) {
    // The event takes a training order (item 16), and gives the 20th material (type 24) and the 9th stone (type 50).
    // The server may send a reward as a list of pairs, like the material, or as a single pair, like the stone.
    stage.server(
        R"(eventDetails[Activity.Exchange] = '{"1":{"require":[[6,16,1]],"reward":{"24":[[20,1]],"50":[9,1]}}}')");
    show(Exchange);
    tapRow(0);
    tap("OK");
    expect({"You receive Star dust*1", "You receive Opal*1"});
}

TEST_F(ItemExchange, AnExchangeUsesAnUnlockedItemInsteadOfALockedOne) {
    // The event takes a halberd (item 3), and gives 200 merit. The player already has a locked halberd, and gets
    // another, which has a higher level. If both were unlocked, the exchange would use the one with the lower level.
    arrives(R"(
        local halberd = 3
        giveItem(halberd, { level = 40 })
        eventDetails[Activity.Exchange] = '{"1":{"require":[[6,3,1]],"reward":{"3":[200,0]}}}')");
    show(Exchange);
    tapRow(0);
    tap("OK");
    const auto handedIn = stage.lastSent<Packet_C2S_SeaFestExchangeGift>().uniqueIds;
    ASSERT_EQ(handedIn.size(), 1u);
    EXPECT_EQ(std::to_string(handedIn[0]), stage.atServer("player.lastItem"));  // the unique id of the new one
}

// The event takes a halberd, and gives 200 merit. The player has a locked halberd, three valuable ones and a plain one.
struct HalberdExchange : ItemExchange {
    HalberdExchange() {
        arrives(R"(
            halberd = 3
            giveItem(halberd, { level = 150 })
            giveItem(halberd, { etched = { 2, 0, 0 } })
            giveItem(halberd, { extra = { 30, 0, 0 } })
            plainOne = giveItem(halberd).uniqueId
            eventDetails[Activity.Exchange] = '{"1":{"require":[[6,3,1]],"reward":{"3":[200,0]}}}')");
        G::itemEquipmentInfoMap.clear();  // after a login, the game doesn't know the levels and attributes
        show(Exchange);
    }
    void expectPlainOneToBeHandedIn() {
        const auto handedIn = stage.lastSent<Packet_C2S_SeaFestExchangeGift>().uniqueIds;
        ASSERT_EQ(handedIn.size(), 1u);
        EXPECT_EQ(std::to_string(handedIn[0]), stage.atServer("plainOne"));
    }
};

TEST_F(HalberdExchange, AnExchangeUsesThePlainItemAfterALogin) {
    tapRow(0);
    tap("OK");
    expectPlainOneToBeHandedIn();
}

TEST_F(HalberdExchange, AnExchangeCanBeRepeatedIfTheReplyWithTheDetailsOfAnItemIsLost) {
    loseReply(stage, S_2_C_LOAD_SINGLE_EQUIPMENT_INFO);
    tapRow(0);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    stage.run(Timeout);
    tapRow(0);
    tap("OK");
    expectPlainOneToBeHandedIn();
}

TEST_F(HalberdExchange, HandingInAValuableItemIsAlwaysConfirmedEvenIfTheQuestionIsSwitchedOff) {
    dontAskAgain(CostNotice::ActivityExchange);
    tapRow(0);
    expectPlainOneToBeHandedIn();
    for (const char* next : {"recast", "strengthened", "etched"}) {
        const uint32_t handedIn = stage.lastSent<Packet_C2S_SeaFestExchangeGift>().uniqueIds[0];
        arrives("takeItem(" + std::to_string(handedIn) + ")");
        tapRow(0);
        EXPECT_TRUE(stage.shows("CCOKDialog")) << next;
        tap("OK");
    }
}

TEST_F(HalberdExchange, ALockedItemIsNotHandedInEvenIfItIsTheLastOne) {
    arrives(R"(
        for _, item in ipairs { unpack(player.items) } do
            if item.itemId == halberd and item.lock == 0 then takeItem(item.uniqueId) end
        end)");
    tapRow(0);
    expect({"The piece is locked"});
    EXPECT_FALSE(stage.shows("CCOKDialog") || stage.hasSent<Packet_C2S_SeaFestExchangeGift>());
}

TEST_F(ItemExchange, AnExchangedItemIsRemovedEvenIfTheDialogIsClosedBeforeTheReply) {
    show(Exchange);
    const int held = G::getStorageItemsNumById(TrainingOrder);
    tapRow(0);
    stage.tap("OK");
    hub()->removeFromParent();
    stage.settle();
    EXPECT_EQ(G::getStorageItemsNumById(TrainingOrder), held - 1);
}

// This event rewards the members of a legion for its level.
struct LegionRewards : Activities {
    using OwnLegion = Packet_S2C_LoadCropsPersonInfo;
    static std::string entersLegion(const OwnLegion& legion) { return sends(S_2_C_LOAD_CROPS_PERSON_INFO, legion); }
};

TEST_F(LegionRewards, TheLegionLeadersRewardButtonDisappearsAfterHisClaim) {
    const uint8_t leader = 0;
    arrives(entersLegion({.state = OwnLegion::Member, .post = leader, .level = 3}));
    show(Legion);
    tap("For the legion");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Crops_reward_gain>());
    EXPECT_FALSE(stage.shows("For the legion"));
    expect({"Leader", "Officers"});  // the other rewards stay
}

TEST_F(LegionRewards, RepeatedTapsClaimAMembersLegionRewardOnlyOnce) {
    show(Legion);
    stage.moveServer(0.3);              // the second tap comes just after the first reply
    const CCPoint claim = buttonOf(1);  // the only row with a button
    for (int i = 0; i < 8; ++i) stage.tap(claim), stage.run(0.35f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_Crops_reward_gain_by_member>(), 1);
}

TEST_F(LegionRewards, ANewLegionMemberSeesTheRewardsForTheLegionsLevel) {
    // 11 gold at level 1, and 77 at level 3
    stage.server(R"(eventDetails[Activity.Legion] = '{"1":[{"2":11}],"3":[{"2":77}]}')");
    const uint8_t recruit = 7;
    arrives(entersLegion({.state = OwnLegion::Member, .post = recruit}));
    G::cropsInfos[G::charInfo.legionId].level = 3;  // the game knows the level only from the list of all legions
    show(Legion);
    expect({"77"});
}

TEST_F(LegionRewards, AFormerLegionMemberIsNotOfferedTheLegionsRewards) {
    // The player leads a legion of level 3, and then leaves it.
    arrives(entersLegion({.state = OwnLegion::Member, .level = 3}) +
            sends(S_2_C_EXIT_CROPS, Packet_S2C_ExitCrops{.rejoinSeconds = 20}));
    show(Legion);
    EXPECT_FALSE(stage.shows("For the legion") || stage.shows("Officers"));
}

// The event `MoreLogin` has a reward for each of the first seven days on which the player logs in.
struct LoginDayRewards : Activities {
    // `days` has a number for each login day so far: 1 if the player has taken its reward, otherwise 0.
    static std::string sendsLoginDays(const std::string& days) {
        return "player.loginDays = { " + days + " } sendLoginDays()";
    }
};

TEST_F(LoginDayRewards, TakingTheRewardForALoginDayMarksItAsTaken) {
    arrives(sendsLoginDays("1, 1, 0"));
    show(MoreLogin);
    expect({"Training order*1"});  // the reward for the third day
    tapRow(2);
    EXPECT_EQ(times("Taken"), 3);
    EXPECT_EQ(times("Not yet"), 4);
}

TEST_F(LoginDayRewards, ALoginDayWithTwoRewardsShowsBoth) {
    // Adds 70 gold to the silver of the first day.
    arrives(R"(
        local firstDay = tableOf('SevenLogin')[1]
        table.insert(firstDay, { element = 'Reward', costType = Gold, value = 70, multiplyLv = 0 })
        sendEventDetails(Activity.MoreLogin))");
    show(MoreLogin);
    expect({"Silver*200000", "Gold*70"});
}

TEST_F(LoginDayRewards, TheTakeButtonForANewLoginDayAppearsInTheOpenList) {
    arrives(sendsLoginDays("1"));
    show(MoreLogin);
    EXPECT_EQ(times("Take"), 0);
    arrives(sendsLoginDays("1, 0"));
    EXPECT_EQ(times("Take"), 1);
}

// The list must not scroll when a reward is claimed. Otherwise the next tap would hit another row than the player
// expects.
TEST_F(LoginDayRewards, TheListOfRewardsDoesNotScrollWhenOneIsClaimed) {
    arrives(sendsLoginDays("0, 0, 0, 0, 0, 0, 0"));
    show(MoreLogin);
    dragVia({400, 60}, {400, 110}, {400, 460});  // to the last three rows
    tapRow(1);
    tapRow(2);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GetSevenDaysLoginReward>().day, 7u);
}

TEST_F(LoginDayRewards, ALoginDaysGiftIsAnnouncedEvenIfAnotherDayIsTappedBeforeTheReply) {
    arrives(sendsLoginDays("0, 0"));
    leaveUnanswered(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD);
    show(MoreLogin);
    tapRow(0);  // claims the gift of day 1: 1000 silver for each of the player's 200 levels
    stage.run(Timeout);
    tapRow(1);  // claims the gift of day 2
    arrives(sends(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, Packet_S2C_GetSevenDaysLoginReward{.day = 1}));
    expect({"You receive Silver*200000,"});  // a comma follows each reward
    EXPECT_EQ(times("Taken"), 1);
}

struct FestivalPage : Activities {
    static std::string sendsFestival(const Packet_S2C_LoadFestivalInfo& festival) {
        return sends(S_2_C_LOAD_FESTIVAL_INFO, festival);
    }
};

TEST_F(FestivalPage, TheFestivalIsListedUntilTheServerEndsIt) {
    open("allActivityDialog");
    EXPECT_EQ(times("Festival"), 1);
    arrives(sends(S_2_C_FESTIVAL_STAT, Packet_S2C_FestivalStat{.isOver = 1}));
    stage.run(0.1f);
    EXPECT_EQ(times("Festival"), 0);
}

TEST_F(FestivalPage, TheFestivalShowsItsTimeLeftEvenIfItsDataArrivesLate) {
    G::loadFestivalInfo = {};
    leaveUnanswered(C_2_S_LOAD_FESTIVAL_INFO);
    show(Festival);
    arrives(sendsFestival({.remaining = {86400 + 60}}));
    stage.run(0.3f);
    expect({"Left: 1 d"});
    EXPECT_TRUE(stage.mentions("0:00:5"));  // the rest of the time: nearly a minute
}

TEST_F(FestivalPage, OneTapOnTheDrawButtonClaimsAllFestivalGiftsEvenIfAnotherEventBeginsMeanwhile) {
    show(Festival);
    expect({"Gifts", "3"});
    const uint32_t merit = G::charInfo.merit;
    stage.tap("Draw");
    stage.run(0.15f);  // one gift has arrived, and the others follow
    const uint32_t tomorrow = uint32_t(Clock::now() + 86400);
    arrives(
        sends(S_2_C_ACTIVITY_DAY,
              Packet_S2C_ActivityDay{.type = RedEnvelopes, .name = "Red envelopes", .status = 1, .endTime = tomorrow}));
    EXPECT_EQ(G::charInfo.merit, merit + 3 * 150);
    EXPECT_EQ(times("You receive 150 Merit"), 3);
}

// For the fifth bonus, the server writes 20% as 80. The ninth lowers a price.
TEST_F(FestivalPage, TheFestivalListsItsBonuses) {
    show(Festival);
    arrives(sendsFestival({.bonuses = {0, 0, 0, 0, 80, 0, 0, 0, 0.25}}));
    expect({"1. Festival bonus: 20%", "2. Festival bonus: 25%"});
    const int fifth = 4, ninth = 8;
    EXPECT_EQ(G::s_getFestivalAddValue(fifth, 1000), 1000 + 200);
    EXPECT_EQ(G::s_getFestivalAddValue(ninth, 1000), 1000 - 250);
}

TEST_F(FestivalPage, TheOpenFestivalPageShowsTheNewFestivalWhenANewDayBegins) {
    show(Festival);
    stage.server(on(C_2_S_LOAD_FESTIVAL_INFO, sendsFestival({.name = "Harvest", .points = 120, .gifts = 1})));
    Clock::advance(86400);
    stage.settle();
    expect({"Harvest", "120"});
    tap("Draw");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DrawFestivalGift>());
}

// The dialog of the event `ContinuousRecharge` has a reward for each day on which the player buys gold. He has done so
// on three days.
struct RechargeDays : Activities {
    static constexpr CCPoint ThirdDay{399, 200}, FourthDay{531, 200};
    static constexpr const char *CaptionOfDays = "d1005.png", *ClaimableDay = "c337_1.png", *DigitOne = "d873_01.png",
                                *DigitFive = "d873_05.png", *DigitZero = "d873_10.png";
    static constexpr uint32_t ThreePaidDays = 3, ThirdDayIsClaimed = 1 << 18;  // bits of the event's status
};

TEST_F(RechargeDays, ADaysRechargeRewardIsAnnouncedEvenIfAnotherDayIsTappedBeforeTheReply) {
    open("CCCumulativeChargeDialog");
    leaveUnanswered(C_2_S_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD);
    for (const CCPoint day : {ThirdDay, ThirdDay, FourthDay}) stage.tap(day), stage.run(0.2f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityDailyRechargeDrawReward>(), 1);  // only at the first tap
    expect({"Merit*400"});  // the fourth day would bring this reward
    const Packet_S2C_ActivityDailyRechargeRewardDraw accepted{.activityValue = ThreePaidDays | ThirdDayIsClaimed};
    arrives(sends(S_2_C_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD, accepted));
    stage.run(0.3f);
    expect({"You receive Gold*30", "Claimed"});  // the reward for the third day
    EXPECT_FALSE(stage.shows("You receive Merit*400"));
}

TEST_F(RechargeDays, TheOpenRechargeEventShowsNewPaymentsAtOnce) {
    open("CCCumulativeChargeDialog");
    stage.sent.clear();
    for (const char* sum : {"5000 gold", "10000 gold"}) {
        pay(5000);
        // `expect` can't find this text, because the middle of its wide box is outside the screen.
        EXPECT_EQ(times(sum), 1) << sum;
    }
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityDailyRechargeInfo>(), 2);  // one request for each payment
}

TEST_F(RechargeDays, ADaysRechargeRewardCountsAsClaimedEvenIfTheDialogClosesBeforeTheReply) {
    open("CCCumulativeChargeDialog");
    stage.tap(ThirdDay);
    tap(CloseDialog);
    EXPECT_EQ(G::g_activityContunityPay.status, ThreePaidDays | ThirdDayIsClaimed);
}

TEST_F(RechargeDays, TheRechargeDialogOpensEvenIfItsDetailsAreMissing) {
    G::s_activityContunityPayInfo = {};
    Openable::open("CCCumulativeChargeDialog");  // unlike `open`, this doesn't wait for the details
    stage.frame();
    expect({CaptionOfDays});
    EXPECT_FALSE(stage.shows(DigitZero));  // no "0" as the number of days
    stage.settle();
    expect({DigitFive, ClaimableDay, "Day 5", "Recharge"});  // the event has five days
}

TEST_F(RechargeDays, TheRechargeDialogStaysOpenUntilItsEventEndsByTheServersClock) {
    G::s_serverTimeDeltaT = -3600;                              // the device's clock is an hour ahead
    G::s_activityContunityPayInfo.endTime = Clock::now() - 60;  // a minute ago, by the device's clock
    open("CCCumulativeChargeDialog");
    stage.run(1.1f);  // the dialog checks the time each second
    expect({CaptionOfDays});
    EXPECT_TRUE(stage.mentions("0 h 58 min"));  // the time left
}

TEST_F(RechargeDays, ARechargeEventOfTenDaysShowsTheNumber10) {
    const Packet_S2C_ActivityInfo tenDays{
        .type = ContinuousRecharge,
        .endTime = Clock::now() + 99,
        .text = R"({"rewards":{"1":[],"2":[],"3":[],"4":[],"5":[],"6":[],"7":[],"8":[],"9":[],"10":[]}})"};
    arrives(sends(S_2_C_ACTIVITY_INFO, tenDays));
    open("CCCumulativeChargeDialog");
    expect({DigitOne, DigitZero});
}

TEST_F(RechargeDays, ARechargeEventOfOnlyOneDayAlsoAnnouncesTheGrandReward) {
    // The grand reward is the item 3, a halberd. On the only day, the player gets 100 silver for each of his 200
    // levels.
    const Packet_S2C_ActivityInfo oneDay{.type = ContinuousRecharge,
                                         .endTime = Clock::now() + 99,
                                         .text = R"({"s_reward":"6x3x1","rewards":{"1":["1x1x100"]}})"};
    arrives(sends(S_2_C_ACTIVITY_INFO, oneDay));
    open("CCCumulativeChargeDialog");
    stage.tap({135, 200});  // the reward for the only day
    stage.run(0.4f);
    expect({"You receive Silver*20000", "You receive Dragon halberd*1"});
}

// On each day on which the player buys gold, he can claim a reward in a dialog of its own.
struct DailyRechargeReward : Activities {};

TEST_F(DailyRechargeReward, TheDailyRechargeRewardNeedsARechargeOnThisDay) {
    open("CCEveryDayRecharge");
    expect({"Recharge"});  // the button
    tap("Claim");
    expect({"Nothing is paid today. Recharge?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GetRechargeReward>());
}

TEST_F(DailyRechargeReward, TheDailyRechargeRewardIsAnnounced) {
    open("CCEveryDayRecharge", "countRecharge(10)");
    expect({"Worth 120 gold", "Silver*20000", "Red gem"});  // the value of the whole reward, and its parts
    tap("Claim");
    expect({"Claimed", "You receive Silver*20000", "You receive Red gem*1"});
}

TEST_F(DailyRechargeReward, ASecondTapClaimsTheDailyRechargeRewardOnlyAfter30SecondsWithoutAReply) {
    open("CCEveryDayRecharge", "countRecharge(10)");
    leaveUnanswered(C_2_S_GET_RECHARGE_REWARD);
    tap("Claim");
    tap("Claim");
    EXPECT_EQ(stage.timesSent<Packet_C2S_GetRechargeReward>(), 1);
    stage.run(30);
    tap("Claim");
    EXPECT_EQ(stage.timesSent<Packet_C2S_GetRechargeReward>(), 2);
}

TEST_F(DailyRechargeReward, TheDailyRechargeRewardNeedsANewRechargeOnTheNextDay) {
    // Without the event, the server doesn't announce that the next day needs a new recharge. So the game must notice
    // the new day by itself.
    stage.server("player.events[Activity.DailyRecharge] = nil countRecharge(10)");
    const uint32_t claimable = 1;  // normally, the server sends this after a recharge
    G::g_activityEveryDayRechargeStatusInfo.value = claimable;
    open("CCEveryDayRecharge");
    tap("Claim");
    expect({"Claimed"});
    Clock::advance(86400);
    stage.run(0.2f);
    tap("Claim");
    expect({"Nothing is paid today. Recharge?"});
}

}  // namespace
