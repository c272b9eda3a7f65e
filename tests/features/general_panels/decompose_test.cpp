
#include "state/decompose.h"

#include <json/value.h>

#include "engine/Clock.h"
#include "features/general_growth/CCGeneralDemoteDialog.h"
#include "features/general_panels/CCDecomposeGeneralDialog.h"
#include "features/general_panels/DecomposeReturns.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/items.h"
#include "state/CCDataUitls.h"
#include "state/epiphany.h"
#include "state/events.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase1.h"
#include "ui/Widgets.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct GeneralReset : PlayerTest {
    enum Generals : uint32_t { GuanLie = 2, HanDuo = 4, QiuRong };
    SGeneralInfo& general = G::generalMap.at(HanDuo);

    GeneralReset() {
        arrives(
            "local progress = 1 "
            "send(S_2_C_ACTIVITY_DAY, u8(Activity.Rebuild), text(99, 'Farewells'), i32(progress), i32(0), u32(now() + "
            "3605))");
        loadEvent();
    }
    // Loads the details of the event that lets the player reset generals, like Han Duo of level 44.
    void loadEvent() {
        arrives(
            "send(S_2_C_ACTIVITY_INFO, u32(Activity.Rebuild), i64(0), i64(0), text(1998, "
            "eventDetails[Activity.Rebuild])) "
            "received(player.link, u32(C_2_S_REBUILD_GENERAL_INFO)) "
            "player.generals[4].level = 44 received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    }
    // The event lets the player reset only the first general. This costs 300 gold, and refunds 50%.
    void offerFirstGeneral(const std::string& condition = "") {
        const std::string id = std::to_string(G::generalList[0]->generalId);
        stage.server("eventDetails[Activity.Rebuild] = '{" + condition + "\"generallist\":[{\"" + id +
                     "\":[300,50]}]}'");
    }
    void openFor(uint32_t id, bool byActivity = true, int itemId = 0) {
        addToScene(make<CCDecomposeGeneralDialog>(int(id), nullptr, byActivity, itemId), 60);
        stage.run(0.3f);
    }
    static constexpr const char* ResetButton = "c356_1.png";  // in the dialog of the generals
    // The item "Training order" resets a general outside the event, too.
    static void addTrainingOrder(uint32_t uniqueId) { ItemStore::add({.uniqueId = uniqueId, .itemId = 16}); }
    const std::string resetsByItem =
        on(C_2_S_REBUILD_GENERAL_BY_ITEM,
           "send(S_2_C_REBUILD_GENERAL_BY_ITEM, u32(message:u32()), u32(0), u32(0), chars(180))");
    // The refund for a general, in lines like "12 merit". `rate` is the refunded part in percent, or 0 for all.
    static std::vector<std::string> returns(uint32_t id, int rate) {
        std::vector<std::string> rows;
        for (const auto& [icon, text] : DecomposeReturns(id, rate).all()) rows.push_back(text);
        return rows;
    }
};

TEST_F(GeneralReset, RefundsTheGeneralsExperienceSoldiersAndSkills) {
    G::epiphanyInfo = {};
    G::g_RewardGeneralInfo = {0, 0, 9};
    G::allReinforcedSoliderInfo = {};
    general.soldierType1 = 1;
    general.skillLevel = 0;
    general.level = 1;
    general.exp = general.seaExp = 0;
    EXPECT_EQ(returns(HanDuo, 0), std::vector<std::string>());
    general.exp = 11 * 120;  // 120 experience on land are worth 1 merit, and so are 12 at sea
    general.seaExp = 70;
    EXPECT_EQ(returns(HanDuo, 0), (std::vector<std::string>{"16 merit"}));

    general.soldierType1 = 2;
    general.addStrength = 7;
    general.addSoldiers = -1;
    general.skillLevel = 2;
    G::g_RewardGeneralInfo.exp = 10;
    G::allReinforcedSoliderInfo.types = "2,3";
    EXPECT_EQ(returns(HanDuo, 50),
              (std::vector<std::string>{"250000 silver", "2500 soul points", "8 merit", "3 might", "0 soldiers",
                                        "River scroll*17", "0 reward orders", "Star dust x2"}));

    general.exp = 0;
    general.seaExp = 180 * 12;
    general.addStrength = 180;
    const auto rows = returns(HanDuo, 65);
    // 65% of 180 are 117. Only the merit is calculated with `float`, which yields 116.
    EXPECT_EQ(rows.at(2), "116 merit");
    EXPECT_EQ(rows.at(3), "117 might");
}
TEST_F(GeneralReset, RefundsAllLevelsIncludingThoseBeforeAReincarnation) {
    G::epiphanyInfo = {};
    general.soldierType1 = 1;
    general.skillLevel = 0;
    general.exp = general.seaExp = 0;
    general.level = 4;     // levels 1 to 3 took 1000, 4000 and 9000 experience
    general.seaLevel = 3;  // levels 1 and 2 at sea took 5000 and 20000 experience
    EXPECT_EQ(returns(HanDuo, 0), (std::vector<std::string>{"2200 merit"}));
    general.reincarnationCount = 1;
    general.seaLevel = 1;
    // The refund also includes the levels before the reincarnation, up to level 60.
    EXPECT_EQ(returns(HanDuo, 0), (std::vector<std::string>{"585200 merit"}));
}
TEST_F(GeneralReset, RefundsTheFoodThatTheGeneralAteInEarlierStages) {
    G::epiphanyInfo = {};
    G::epiphanyInfo.eaten[0] = 3;
    G::epiphanyInfo.eaten[1] = 4;
    const uint32_t strongerYeTao = 106;
    G::generalMap[strongerYeTao] = G::generalMap.at(6);
    const auto rows = returns(strongerYeTao, 0);
    ASSERT_GE(rows.size(), 4u);
    EXPECT_EQ(std::vector(rows.end() - 4, rows.end()),
              (std::vector<std::string>{"33 buns", "24 meat", "10 wine", "200 arena points"}));
}

TEST_F(GeneralReset, IsRefusedUntilThePlayerHasSpentEnoughGoldInTheEvent) {
    openFor(HanDuo);
    expect({"Han Duo", "Level 44", "Level 1", "Time left: 01:00:05", "Back: 50%"});
    const struct {
        int spent;
        uint32_t gold;
        const char* answer;
    } cases[] = {{199, 999, "You have not yet spent enough in this event."}, {200, 299, "You have not enough gold."}};
    for (const auto& [spent, gold, answer] : cases) {
        G::s_rebuildGeneralInfo.spentGold = spent;
        G::charInfo.gold = gold;
        tap("Give up");
        expect({"Do you want to give up Han Duo for 300 gold?"});
        tap("OK");
        expect({answer});
        EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildGeneral>());
    }
    G::charInfo.gold = 300;
    tap("Give up");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RebuildGeneral>().generalId, HanDuo);
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
    EXPECT_EQ(general.level, 1);
    EXPECT_TRUE(G::isloadGenerals);
}
TEST_F(GeneralReset, IsPossibleAsSoonAsThePlayerHasRechargedEnough) {
    arrives("player.counts.events[Task.Recharge] = 99 received(player.link, u32(C_2_S_REBUILD_GENERAL_INFO))");
    openFor(HanDuo);
    arrives("did(Task.Recharge, 1) sendAccount()");
    stage.run(0.2f);
    tap("Give up");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildGeneral>());
}
TEST_F(GeneralReset, PaysExactlyTheListedRefund) {
    arrives(
        "local one = player.generals[4] one.kind, one.strengthLearnt, one.reward = 5, 7, { level = 1, exp = 60 }"
        "one.seaExp = 1200 received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    openFor(HanDuo);
    const auto& own = G::charInfo;
    const auto silver = own.silver, souls = own.souls, merit = own.merit;
    stage.server(
        "riverScroll, starDust = 2, 20 "
        "function stock() return { owned(SecondTavernPoint), owned(RewardOrders), owned(SkillCard, riverScroll), "
        "owned(Material, starDust) } end before = stock()");
    const auto listed = returns(HanDuo, 50);
    EXPECT_EQ(listed,
              (std::vector<std::string>{"250000 silver", "2500 soul points", "114364 merit", "3 might",
                                        "River scroll*5", "8 reward orders", "Star dust x4", "River pearl x0"}));
    tap("Give up");
    tap("OK");
    EXPECT_EQ(own.silver - silver, 250000u);
    EXPECT_EQ(own.souls - souls, 2500u);
    EXPECT_EQ(own.merit - merit, 114364u);
    // The other things are in the same order as in `stock`.
    stage.server("after = stock() for i, won in ipairs { 3, 8, 5, 4 } do assert(after[i] - before[i] == won) end");
}
// To reset a general, the player must have spent 200 gold. What he has spent since the login counts, too. After the
// reset, the reset button of this general must disappear.
TEST_F(GeneralReset, TheResetButtonDisappearsAfterTheGeneralWasReset) {
    offerFirstGeneral(R"("costgold":200,)");
    stage.server("player.counts.events[spending(Gold)] = 100");
    loadEvent();
    G::charInfo.gold = 1000;
    open("CCGeneralDialog", "player.counts.events[spending(Gold)] = 200");
    tap(ResetButton);
    tap("Give up");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildGeneral>());
    expect({"CCGeneralDialog"});
    EXPECT_FALSE(stage.shows(ResetButton));
}
TEST_F(GeneralReset, ShowsTheRefundOfTheOpenedGeneralNotOfThePreviousOne) {
    stage.server("player.generals[4].reward.exp = 990 player.generals[5].reward = { level = 0, exp = 70 }");
    stage.moveServer(0.5);
    openFor(HanDuo);
    tap(ClosePanel);
    openFor(QiuRong);
    stage.settle();
    expect({"Qiu Rong", "5 reward orders"});
}
TEST_F(GeneralReset, TheDialogClosesWhenTheEventEnds) {
    openFor(QiuRong);
    tap("Explain");
    expect({"Rules"});
    Clock::advance(3605);
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
}
TEST_F(GeneralReset, AResetOpensTheGeneralsDialogEvenIfTheEventEndsBeforeTheReply) {
    offerFirstGeneral();
    loadEvent();
    CCDialogBase1::openTab(Tab::Training);
    stage.settle();
    tap(ResetButton);
    tap("Give up");
    G::s_demoteExt.endTime = uint32_t(CCDataUitls::serverTime()) + 2;
    stage.moveServer(4);
    stage.tap("OK");
    stage.settle();
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
    expect({"CCGeneralDialog"});
    tap("Training");
    expect({"CCTrainDialog"});
}
TEST_F(GeneralReset, TheGeneralsAreListedForASecondResetRightAfterTheFirst) {
    for (const uint32_t item : {77, 78}) addTrainingOrder(item);
    const uint32_t stored = G::charInfo.storageUsed;
    G::generalReinforcedSoliderInfo[2] = {2};
    stage.server(resetsByItem);
    openFor(GuanLie, false, 77);
    tap("Give up");
    stage.moveServer(1);
    stage.tap("OK");
    ASSERT_TRUE(stage.until([&] {
        stage.frame();
        return !G::itemMap.contains(77);
    }));
    EXPECT_EQ(G::charInfo.storageUsed, stored - 1);
    EXPECT_TRUE(G::generalReinforcedSoliderInfo.empty());
    stage.run(0.5f);
    Json::Value model;
    model["epDbId"] = 78;
    CCGeneralDemoteDialog::addDialogToScene(nullptr, model);
    stage.settle();
    expect({"Guan Lie"});
}
TEST_F(GeneralReset, AResetUsesUpTheItemTrainingOrder) {
    addTrainingOrder(77);
    stage.server(resetsByItem);
    openFor(GuanLie, false, 77);
    expect({"Back: 30%"});
    tap("Give up");
    expect({"Do you want to use Training order to give up Guan Lie?"});
    tap("OK");
    expect({"He starts anew."});
    EXPECT_FALSE(G::itemMap.contains(77));
    EXPECT_FALSE(stage.shows("CCDecomposeGeneralDialog"));
}

}  // namespace
