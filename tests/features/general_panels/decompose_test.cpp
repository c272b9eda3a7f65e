// Tests the reset of a general to level 1, and what the player gets back for him.
#include "state/decompose.h"

#include "engine/Clock.h"
#include "features/general_panels/CCDecomposeGeneralDialog.h"
#include "features/general_panels/DecomposeReturns.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/items.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/epiphany.h"
#include "state/events.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase1.h"
#include "ui/Widgets.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The event `Rebuild` lets the player reset some generals to level 1. He gets back a part of what he has spent on them.
// Han Duo of level 44 costs 300 gold, and brings back 50%. Qiu Rong costs nothing, and brings back 80%. Before a reset,
// the player must have spent 200 gold and bought 100 gold during the event. He has done both.
struct GeneralReset : PlayerTest {
    enum Generals : uint32_t { GuanLie = 2, HanDuo = 4, QiuRong };
    static constexpr char OpenReset[] = "c356_1.png";  // the button in the dialog of the generals
    static constexpr char StartReset[] = "Reset";      // the button in the dialog of the reset. A question follows
    static constexpr int TimeLeft = 3605;              // seconds until the event ends

    using Rows = std::vector<std::string>;
    SGeneralInfo& general = G::generalMap.at(HanDuo);

    GeneralReset() {
        const Packet_S2C_ActivityDay event{.type = Activity::Rebuild,
                                           .name = "Fresh starts",
                                           .status = 1,
                                           .endTime = uint32_t(Clock::now() + TimeLeft)};
        arrives(sends(S_2_C_ACTIVITY_DAY, event));
        loadEvent();
    }
    // Sends the details of the event, and the generals. Han Duo has level 44.
    void loadEvent() {
        arrives(
            "sendEventDetails(Activity.Rebuild) asks(C_2_S_REBUILD_GENERAL_INFO) "
            "player.generals[4].level = 44 asks(C_2_S_ALLGENERAL_INFO)");
    }
    // The event lets the player reset only the first general. This costs 300 gold, and refunds 50%. `condition` is a
    // part of the event's details, for example how much he must have spent.
    void offerFirstGeneral(const std::string& condition = "") {
        const std::string id = std::to_string(G::generalList[0]->generalId);
        stage.server("eventDetails[Activity.Rebuild] = '{" + condition + "\"generallist\":[{\"" + id +
                     "\":[300,50]}]}'");
        loadEvent();
    }
    // Opens the dialog that resets this general.
    void openReset(uint32_t id) {
        addToScene(make<CCDecomposeGeneralDialog>(int(id), nullptr, true, 0), 60);
        stage.run(0.3f);
    }
    // The refund for a general, in lines like "12 merit". `percent` is the refunded part. Without it, all comes back.
    static Rows refund(uint32_t id, int percent = 0) {
        Rows rows;
        for (const auto& [icon, text] : DecomposeReturns(id, percent).all()) rows.push_back(text);
        return rows;
    }
};

// Han Duo has level 1, and the player has spent nothing on him.
struct GeneralRefund : GeneralReset {
    GeneralRefund() {
        G::epiphanyInfo = {};
        G::g_RewardGeneralInfo = {};
        G::allReinforcedSoliderInfo = {};
        general.soldierType1 = 1;
        general.skillLevel = 0;
        general.level = 1;
        general.exp = general.seaExp = 0;
    }
};

TEST_F(GeneralRefund, AFreshGeneralBringsNothing) { EXPECT_EQ(refund(HanDuo), Rows{}); }

TEST_F(GeneralRefund, ExperienceIsWorthMerit) {
    general.exp = 11 * 120;   // on land, 120 experience are worth 1 merit
    general.seaExp = 5 * 12;  // at sea, 12 are
    EXPECT_EQ(refund(HanDuo), Rows{"16 merit"});
}

TEST_F(GeneralRefund, TheExperienceForAllLevelsComesBack) {
    general.level = 4;                              // levels 1 to 3 took 1000, 4000 and 9000 experience
    general.seaLevel = 3;                           // levels 1 and 2 at sea took 5000 and 20000 experience
    EXPECT_EQ(refund(HanDuo), Rows{"2200 merit"});  // 14000 / 120 + 25000 / 12
}

TEST_F(GeneralRefund, TheLevelsBeforeEachReincarnationCountToo) {
    general.reincarnationCount = 2;
    // Level 60, which he needed for the first one, took 70210000 experience, and level 65 took 89440000 for the second.
    // 120 experience are worth 1 merit.
    EXPECT_EQ(refund(HanDuo), Rows{"1330416 merit"});
}

TEST_F(GeneralRefund, HalfOfEachInvestmentComesBackRoundedDown) {
    const struct {
        std::function<void()> invest;
        Rows refund;
    } cases[] = {
        {[&] { general.soldierType1 = 2; },
         {"250000 silver", "2500 soul points"}},  // these soldiers took 500000 silver and 5000 soul points
        {[&] { general.addStrength = 7; }, {"3 might"}},
        {[&] { general.addSoldiers = -1; }, {"0 soldiers"}},     // half of a negative amount is rounded to 0
        {[&] { general.skillLevel = 2; }, {"River scroll*17"}},  // the two levels took 10 and 25 scrolls
        {[&] { G::g_RewardGeneralInfo.exp = 10 * 10; }, {"5 reward orders"}},  // an order brings 10 experience
        {[&] { G::g_RewardGeneralInfo.exp = 10; }, {"0 reward orders"}},
        {[&] { G::g_RewardGeneralInfo.exp = 9; }, {}},                           // less than an order
        {[&] { G::allReinforcedSoliderInfo.types = "2,3"; }, {"Star dust x2"}},  // reinforcing these soldiers took 5
    };
    const SGeneralInfo fresh = general;
    for (const auto& [invest, expected] : cases) {
        general = fresh;
        G::g_RewardGeneralInfo = {};
        invest();
        EXPECT_EQ(refund(HanDuo, 50), expected);
    }
}

TEST_F(GeneralRefund, TheMeritCanBeOneLessThan65Percent) {
    general.seaExp = 180 * 12;  // worth 180 merit
    general.addStrength = 180;
    // 65% of 180 are 117. Only the merit is calculated with `float`, which yields 116.
    EXPECT_EQ(refund(HanDuo, 65), (Rows{"116 merit", "117 might"}));
}

TEST_F(GeneralRefund, TheFoodThatTheGeneralAteInEarlierStagesComesBack) {
    const uint32_t strongerYeTao = 106;  // Ye Tao has become him after 30 buns, 20 meat, 10 wine and 200 arena points
    G::epiphanyInfo.eaten[0] = 3;        // buns that he has eaten since then
    G::epiphanyInfo.eaten[1] = 4;        // meat
    EXPECT_EQ(refund(strongerYeTao), (Rows{"33 buns", "24 meat", "10 wine", "200 arena points"}));
}

TEST_F(GeneralReset, TheDialogShowsTheTermsOfTheEvent) {
    openReset(HanDuo);
    expect({"Han Duo", "Level 44", "Level 1"});  // his level before and after the reset
    expect({"Time left: 01:00:05", "Back: 50%"});
}

TEST_F(GeneralReset, IsRefusedUntilThePlayerHasSpentEnoughGoldInTheEvent) {
    openReset(HanDuo);
    const struct {
        int spent;
        uint32_t gold;
        const char* reason;
    } cases[] = {{199, 999, "You have not yet spent enough in this event."}, {200, 299, "You have not enough gold."}};
    for (const auto& [spent, gold, reason] : cases) {
        G::s_rebuildGeneralInfo.spentGold = spent;
        G::charInfo.gold = gold;
        tap(StartReset);
        expect({"Do you want to reset Han Duo for 300 gold?"});
        tap("OK");
        expect({reason});
        EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildGeneral>());
    }
}

TEST_F(GeneralReset, PutsTheGeneralBackToLevel1) {
    openReset(HanDuo);
    G::s_rebuildGeneralInfo.spentGold = 200;  // the event demands this much
    G::charInfo.gold = 300;                   // the price
    tap(StartReset);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildGeneral>().generalId, HanDuo);
    EXPECT_EQ(general.level, 1);
    EXPECT_TRUE(G::isloadGenerals);  // the list of his generals is still complete
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
}

TEST_F(GeneralReset, IsPossibleAsSoonAsThePlayerHasRecharged100Gold) {
    arrives("player.counts.events[Task.Recharge] = 99 asks(C_2_S_REBUILD_GENERAL_INFO)");
    openReset(HanDuo);
    arrives("did(Task.Recharge, 1) sendAccount()");  // recharges one more gold
    tap(StartReset);
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildGeneral>());
}

TEST_F(GeneralReset, GoldSpentSinceTheLoginCountsToo) {
    const std::string hasSpent = "player.counts.events[spending(Gold)] = ";
    stage.server(hasSpent + "0");
    offerFirstGeneral(R"("costgold":200,)");    // the player must spend 200 gold first
    open("CCGeneralDialog", hasSpent + "200");  // this dialog asks the server how much he has spent
    tap(OpenReset);
    tap(StartReset);
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildGeneral>());
}

TEST_F(GeneralReset, PaysExactlyTheListedRefund) {
    arrives(R"(
        local hanDuo = player.generals[4]
        local betterSoldiers = 5
        hanDuo.kind, hanDuo.strengthLearnt, hanDuo.exp, hanDuo.seaExp = betterSoldiers, 7, 0, 1200
        hanDuo.reward = { level = 1, exp = 60 }  -- level 1 took 100 experience
        asks(C_2_S_ALLGENERAL_INFO))");
    openReset(HanDuo);
    struct {
        const char *listed, *goods;  // `goods` is what the server calls them
        int refund, before = 0;
    } all[] = {
        {"250000 silver", "Silver", 500000 / 2},  // for the better soldiers, like the next one
        {"2500 soul points", "Souls", 5000 / 2},
        {"114358 merit", "Merit", (27434000 / 120 + 1200 / 12) / 2},  // for the experience of 43 levels, and at sea
        {"3 might", "SecondTavernPoint", 7 / 2},
        {"River scroll*5", "SkillCard, 2", 10 / 2},                // for the first level of his skill
        {"8 reward orders", "RewardOrders", (100 + 60) / 10 / 2},  // an order brought 10 experience
        {"Star dust x4", "Material, 20", 8 / 2},                   // for reinforcing the soldiers, like the next one
        {"River pearl x0", "Material, 50", 1 / 2},
    };
    const auto owned = [this](std::string goods) { return std::stoi(stage.atServer("owned(" + goods + ")")); };
    Rows listed;
    for (auto& one : all) {
        listed.push_back(one.listed);
        one.before = owned(one.goods);
    }
    EXPECT_EQ(refund(HanDuo, 50), listed);
    tap(StartReset);
    tap("OK");
    for (const auto& one : all) EXPECT_EQ(owned(one.goods), one.before + one.refund) << one.goods;
}

TEST_F(GeneralReset, TheResetButtonDisappearsAfterTheGeneralWasReset) {
    offerFirstGeneral();
    open("CCGeneralDialog");
    tap(OpenReset);
    tap(StartReset);
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildGeneral>());
    expect({"CCGeneralDialog"});
    EXPECT_FALSE(stage.shows(OpenReset));
}

TEST_F(GeneralReset, ShowsTheRefundOfTheOpenedGeneralNotOfThePreviousOne) {
    stage.server(R"(
        local hanDuo, qiuRong = player.generals[4], player.generals[5]
        hanDuo.reward.exp, qiuRong.reward = 990, { level = 0, exp = 70 })");
    openReset(HanDuo);
    tap(ClosePanel);
    openReset(QiuRong);
    expect({"Qiu Rong", "5 reward orders"});  // 80% of 7 orders, because an order brings 10 experience
}

TEST_F(GeneralReset, TheDialogClosesWhenTheEventEnds) {
    openReset(QiuRong);
    Clock::advance(TimeLeft);
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
}

TEST_F(GeneralReset, TheExplainButtonShowsTheRules) {
    openReset(QiuRong);
    tap("Explain");
    expect({"Rules"});
}

TEST_F(GeneralReset, AResetOpensTheGeneralsDialogEvenIfTheEventEndsBeforeTheReply) {
    offerFirstGeneral();
    CCDialogBase1::openTab(Tab::Training);
    stage.settle();
    tap(OpenReset);
    tap(StartReset);
    G::s_demoteExt.endTime = uint32_t(CCDataUitls::serverTime()) + 2;
    stage.moveServer(4);  // the reply comes two seconds after the end of the event
    stage.tap("OK");
    stage.settle();
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
    expect({"CCGeneralDialog"});
    tap("Training");  // the dialog has kept its tabs
    expect({"CCTrainDialog"});
}

// The item "Demotion order" resets a general without the event. It refunds 80%. The player has two of these items.
struct GeneralResetByItem : GeneralReset {
    uint32_t order = 0;  // the unique id of the one that he is about to use

    GeneralResetByItem() {
        arrives("local demotionOrder = 240 grant(Item, demotionOrder, 2)");
        order = uint32_t(std::stoul(stage.atServer("player.lastItem")));
        addToScene(make<CCDecomposeGeneralDialog>(int(GuanLie), nullptr, false, int(order)), 60);
        stage.run(0.3f);
    }
};

TEST_F(GeneralResetByItem, UsesUpTheItem) {
    const uint32_t stored = G::charInfo.storageUsed;
    expect({"Back: 80%"});
    tap(StartReset);
    expect({"Do you want to use Demotion order to reset Guan Lie?"});
    tap("OK");
    expect({"He starts anew."});
    EXPECT_FALSE(G::itemMap.contains(order));
    EXPECT_EQ(G::charInfo.storageUsed, stored - 1);
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
}

TEST_F(GeneralResetByItem, TheGeneralLosesHisReinforcedSoldiers) {
    const int reinforcedType = 2;
    G::generalReinforcedSoliderInfo[GuanLie] = {reinforcedType};
    tap(StartReset);
    tap("OK");
    EXPECT_TRUE(G::generalReinforcedSoliderInfo.empty());
}

TEST_F(GeneralResetByItem, TheGeneralsAreListedForASecondResetRightAfterTheFirst) {
    tap(StartReset);
    stage.moveServer(1);
    stage.tap("OK");
    ASSERT_TRUE(stage.until([&] { return !G::itemMap.contains(order); }));
    stage.run(0.5f);                // the game is now loading the generals again
    open("CCGeneralDemoteDialog");  // as if the player used his second demotion order
    expect({"Guan Lie"});
}

}  // namespace
