
#include "state/epiphany.h"

#include <algorithm>

#include "features/general_training/CCGeneralsPanel.h"
#include "state/fightForce.h"
#include "state/GameConfig.h"
#include "state/GlobelValue.h"
#include "state/tavern.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Epiphany : VeteranTest {
    enum Generals : uint32_t { Gao = 11, BoldGao = 111, GreatGao, DivineGao };  // the stages of the same general
    // In scripts, `player.eaten['11']` says how much Gao has eaten of each food: buns, meat and wine, then pearls, jade
    // and censers, then amber, sapphires and langya.

    // Opens the generals' dialog, and selects this one.
    void openGeneral(uint32_t id) {
        if (!stage.shows("CCGeneralDialog")) open("CCGeneralDialog");
        const auto place = std::ranges::find(G::generalList, id, &SGeneralInfo::generalId) - G::generalList.begin();
        CCGeneralsPanel::pThis->select(int(place));
    }
    int timesFed() const { return stage.timesSent<Packet_C2S_GeneralEatFood>(); }

    static constexpr const char* Epiphanies = "c242_1.png";  // in the generals' dialog
    // Buttons that feed the general. "Advance" later appears in the place of the last one.
    static constexpr CCPoint Meat{170, 130}, Amber{285, 130}, Sapphire{410, 130};

    void feedAllAndAdvance() {
        stage.run(0.2f);
        tap("Feed all");
        tap("OK");
        stage.run(2);
        tap("Advance");
    }
};

TEST_F(Epiphany, AGeneralWhoIsFedAtEachStageAdvancesThroughAllStages) {
    const struct {
        uint32_t before, after;
        const char* dialog;
    } steps[] = {{Gao, BoldGao, "CCSecondEpiphqnyDialog"},
                 {BoldGao, GreatGao, "CCSecondEpiphqnyDialog"},
                 {GreatGao, DivineGao, "CCThirdEpiphqnyDialog"}};
    for (const auto& [before, after, dialog] : steps) {
        openGeneral(before);
        ASSERT_EQ(CCGeneralsPanel::pThis->getSelected(), before);
        tap(Epiphanies);
        expect({dialog});
        feedAllAndAdvance();
        EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), after) << "another is chosen";
    }
    EXPECT_TRUE(G::generalMap.contains(DivineGao));
    EXPECT_FALSE(stage.shows("CCThirdEpiphqnyDialog"));
    // Buns, meat and wine; pearls, jade and censers; amber, sapphires and langya
    EXPECT_EQ(G::epiphanyInfo.stock, (std::array<int32_t, 9>{237, 70, 33, 16, 17, 18, 14, 16, 18}));
}

TEST_F(Epiphany, ATapFeedsOnceButHoldingFeedsAsMuchAsNeeded) {
    open("CCEpiphqnyDialog");
    tap("Bun");
    expect({"3/5", "249"});
    stage.touchDown(Meat);
    stage.run(1);
    stage.touchUp(Meat);
    stage.run(0.2f);
    expect({"4/4", "78"});
    EXPECT_FALSE(stage.shows("Meat"));
    EXPECT_FALSE(stage.shows("Advance"));
}

TEST_F(Epiphany, IfTheWineRunsOutTheDialogOffersToSmashJarsForMore) {
    open("CCSecondEpiphqnyDialog", "player.materials[Wine] = 0");
    tap("Feed all");
    tap("Cancel");
    tap("Wine");
    expect({"None left. Smash jars for more?"});
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEatFood>());
    tap("Feed all");
    tap("OK");
    stage.run(1);
    expect({"You have run out of what he needs", "5/5", "2/3", "Feed all"});
}

TEST_F(Epiphany, AGeneralWhoAdvancesStaysSelectedEvenIfTheDialogClosesBeforeTheReply) {
    openGeneral(Gao);
    stage.server("player.eaten['11'] = { 9, 9, 9, 9, 9, 9, 9, 9, 9 }");
    stage.server(
        "player.formations[1].places[2] = 11 "
        "received(player.link, u32(C_2_S_FORMATION_INFO)) sendForce()");
    tap(Epiphanies);
    stage.run(0.5f);
    stage.moveServer(35);
    stage.tap("Advance");
    stage.run(Timeout);
    stage.tap(CloseDialog);
    stage.run(45);
    EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), BoldGao);
    EXPECT_FALSE(stage.shows("CCSecondEpiphqnyDialog"));
    EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
}

TEST_F(Epiphany, QuickFeedingTapsDoNotPressTheAdvanceButtonThatAppears) {
    open("CCThirdEpiphqnyDialog", "player.eaten['112'] = { 0, 0, 0, 0, 0, 0, 99, 0, 99 }");
    const auto feed = [&] {
        stage.tap(Sapphire);
        stage.run(0.25f);
    };
    while (stage.shows("Sapphire")) feed();
    feed();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEpiphany>());
    stage.run(0.5f);
    feed();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_GeneralEpiphany>());
}

TEST_F(Epiphany, TheFeedAllButtonGivesNoMoreFoodThanNeeded) {
    open("CCThirdEpiphqnyDialog");
    tap("Feed all");
    stage.moveServer(0.5);
    stage.tap("OK");
    stage.run(1.8f);
    expect({"8/8", "6/6", "4/4", "Advance"});
    EXPECT_EQ(timesFed(), 12);
}

TEST_F(Epiphany, FeedingByHandGivesNoMoreFoodThanNeeded) {
    open("CCThirdEpiphqnyDialog");
    stage.moveServer(0.3);
    stage.touchDown(Amber);
    stage.run(6);
    stage.touchUp(Amber);
    stage.settle();
    expect({"8/8"});
    EXPECT_EQ(timesFed(), 6);

    stage.moveServer(1);
    stage.tap("Feed all");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(Sapphire);
    expect({"He is being fed already"});
    stage.tap("Stop");
    stage.run(0.4f);
    stage.tap(Sapphire);
    stage.settle();
    EXPECT_EQ(timesFed(), 12);
}

TEST_F(Epiphany, TheAdvanceButtonAppearsEvenIfAGeneralAteMoreThanNeeded) {
    open("CCSecondEpiphqnyDialog", "player.eaten['11'] = { 9, 4, 3, 0, 0, 0, 0, 0, 0 }");
    expect({"Advance"});
}

TEST_F(Epiphany, AGeneralWhoAdvancesStaysChosenForTheAutomaticTavernTalks) {
    G::s_autoTavernConfigInfo.gList = {4, Gao};
    open("CCSecondEpiphqnyDialog", "player.eaten['11'] = { 9, 9, 9, 0, 0, 0, 0, 0, 0 }");
    tap("Advance");
    EXPECT_EQ(G::s_autoTavernConfigInfo.gList, (std::vector<int32_t>{4, BoldGao}));
    enter("veteran");
    open("CCAutoTavernDialog");
    expect({"2.Bold Gao"});
}

TEST_F(Epiphany, AGeneralWhoAdvancesRemainsThePlayersHunter) {
    open("CCSecondEpiphqnyDialog", "player.hunter, player.eaten['11'] = 11, { 9, 9, 9, 0, 0, 0, 0, 0, 0 }");
    tap("Advance");
    open("CCHuntingDialog");
    expect({"Bold Gao"});
}

TEST_F(Epiphany, TheStageButtonCyclesThroughTheStagesOfAGeneral) {
    G::curEpiphqnyQualityType = 1;
    G::generalMap[BoldGao].generalId = BoldGao;  // the game knows this general, but the player doesn't have him
    open("CCSecondEpiphqnyDialog");
    stage.moveServer(0.03);
    stage.tap("First stage");
    stage.run(0.2f);
    tap({330, 400});  // the stage button, whose text has changed
    expect({"2/12"});
    EXPECT_FALSE(stage.shows("Bun"));
    tap("Second stage");
    tap("Third stage");
    expect({"First stage", "Bun"});
}

}  // namespace
