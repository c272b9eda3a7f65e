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

// A general who has eaten enough advances to his next stage. These are the amounts of buns, meat and wine, then of
// pearls, jade and censers, and then of amber, sapphires and langya.
using Food = std::array<int32_t, 9>;
constexpr Food NeededByGao{5, 4, 3}, NeededByBoldGao{12, 10, 8, 6, 5, 4}, NeededByGreatGao{0, 0, 0, 0, 0, 0, 8, 6, 4};
constexpr int AlreadyEaten = 2;  // of each food that a general needs, at the beginning of a test
constexpr int LeftForGreatGao = (8 - AlreadyEaten) + (6 - AlreadyEaten) + (4 - AlreadyEaten);

struct Epiphany : VeteranTest {
    enum Generals : uint32_t { Gao = 11, BoldGao = 111, GreatGao, DivineGao };  // the stages of the same general
    // `open` opens the first two dialogs for Gao, and the last one for GreatGao.
    static constexpr const char *SimpleDialog = "CCEpiphqnyDialog", *GaoDialog = "CCSecondEpiphqnyDialog",
                                *GreatGaoDialog = "CCThirdEpiphqnyDialog";
    // Returns a script that sets what a general has eaten.
    static std::string hasEaten(uint32_t general, const Food& food) {
        std::string amounts;
        for (const int32_t amount : food) amounts += std::to_string(amount) + ", ";
        return "player.eaten['" + std::to_string(general) + "'] = { " + amounts + "} ";
    }

    // Opens the generals' dialog, and selects this one.
    void openGeneral(uint32_t id) {
        if (!stage.shows("CCGeneralDialog")) open("CCGeneralDialog");
        const auto place = std::ranges::find(G::generalList, id, &SGeneralInfo::generalId) - G::generalList.begin();
        CCGeneralsPanel::pThis->select(int(place));
    }
    int timesFed() const { return stage.timesSent<Packet_C2S_GeneralEatFood>(); }

    static constexpr const char* Epiphanies = "c242_1.png";                        // in the generals' dialog
    static constexpr CCPoint Meat{170, 130}, Amber{285, 130}, Sapphire{410, 130};  // buttons that feed the general

    void feedAllAndAdvance(uint32_t general) {
        openGeneral(general);
        ASSERT_EQ(CCGeneralsPanel::pThis->getSelected(), general);
        tap(Epiphanies);
        stage.run(0.2f);
        expect({general == GreatGao ? GreatGaoDialog : GaoDialog});
        tap("Feed all");
        tap("OK");
        stage.run(2);
        tap("Advance");
    }
};

TEST_F(Epiphany, AGeneralWhoIsFedAtEachStageAdvancesThroughAllStages) {
    const std::pair<uint32_t, uint32_t> steps[] = {{Gao, BoldGao}, {BoldGao, GreatGao}, {GreatGao, DivineGao}};
    for (const auto& [before, after] : steps) {
        feedAllAndAdvance(before);
        EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), after);
    }
    EXPECT_TRUE(G::generalMap.contains(DivineGao));
    EXPECT_FALSE(stage.shows(GreatGaoDialog));
}

TEST_F(Epiphany, AdvancingCostsTheFoodThatTheGeneralHasNotEatenYet) {
    open(GaoDialog);
    Food left = G::epiphanyInfo.stock;
    tap(CloseDialog);
    for (const uint32_t general : {Gao, BoldGao, GreatGao}) feedAllAndAdvance(general);
    for (const Food& needed : {NeededByGao, NeededByBoldGao, NeededByGreatGao})
        for (size_t food = 0; food < left.size(); ++food) left[food] -= std::max(0, needed[food] - AlreadyEaten);
    EXPECT_EQ(G::epiphanyInfo.stock, left);
}

TEST_F(Epiphany, ATapOnAFoodFeedsOnePiece) {
    open(SimpleDialog);
    expect({"2/5", "250"});  // how much the general has eaten, and the player's stock
    tap("Bun");
    expect({"3/5", "249"});
}

TEST_F(Epiphany, HoldingAFoodFeedsAsMuchAsNeeded) {
    open(SimpleDialog);
    expect({"2/4", "80"});
    stage.touchDown(Meat);
    stage.run(1);
    stage.touchUp(Meat);
    stage.run(0.2f);
    expect({"4/4", "78"});
    EXPECT_FALSE(stage.shows("Meat"));
    EXPECT_FALSE(stage.shows("Advance"));  // he still needs buns and wine
}

TEST_F(Epiphany, APlayerWithoutWineCanSmashJarsForMore) {
    open(GaoDialog, "player.materials[Wine] = 0");
    tap("Wine");
    expect({"None left. Smash jars for more?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEatFood>());
}

TEST_F(Epiphany, TheFeedAllButtonAsksBeforeItFeeds) {
    open(GaoDialog);
    tap("Feed all");
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEatFood>());
}

TEST_F(Epiphany, TheFeedAllButtonFeedsTheOtherFoodEvenIfThereIsNoWine) {
    open(GaoDialog, "player.materials[Wine] = 0");
    tap("Feed all");
    tap("OK");
    stage.run(1);
    expect({"You have run out of what he needs", "Feed all"});
    expect({"5/5", "4/4", "2/3"});  // buns, meat and wine
}

// Gao advances, but the player closes the dialog before the reply arrives.
struct LateEpiphany : Epiphany {
    LateEpiphany() {
        openGeneral(Gao);
        stage.server(hasEaten(Gao, NeededByGao));
    }
    void advance() {
        tap(Epiphanies);
        stage.run(0.5f);
        stage.moveServer(Timeout + 5);
        stage.tap("Advance");
        stage.run(Timeout);  // until then, the wait indicator covers the close button
        stage.tap(CloseDialog);
        stage.run(45);  // until the reply and the messages after it have arrived
        EXPECT_FALSE(stage.shows(GaoDialog));
    }
};

TEST_F(LateEpiphany, TheGeneralStaysSelected) {
    advance();
    EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), BoldGao);
}

TEST_F(LateEpiphany, TheFightForceOfTheGeneralsFormationRises) {
    arrives(
        "local gao = 11 player.formations[1].places[2] = gao "
        "asks(C_2_S_FORMATION_INFO) sendForce()");
    const int before = CCDataTools::resetFormationPower();
    advance();
    EXPECT_GT(CCDataTools::resetFormationPower(), before);
    EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
}

TEST_F(Epiphany, QuickFeedingTapsDoNotPressTheAdvanceButtonThatAppears) {
    open(GreatGaoDialog, hasEaten(GreatGao, {0, 0, 0, 0, 0, 0, 8, 0, 4}));  // he only needs sapphires
    const auto tapQuickly = [&] {
        stage.tap(Sapphire);
        stage.run(0.25f);
    };
    while (stage.shows("Sapphire")) tapQuickly();
    expect({"Advance"});  // now in the place of "Sapphire"
    tapQuickly();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEpiphany>());
    stage.run(0.5f);
    tapQuickly();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_GeneralEpiphany>());
}

TEST_F(Epiphany, TheFeedAllButtonGivesNoMoreFoodThanNeeded) {
    open(GreatGaoDialog);
    tap("Feed all");
    stage.moveServer(0.5);
    stage.tap("OK");
    stage.run(1.8f);
    expect({"8/8", "6/6", "4/4", "Advance"});
    EXPECT_EQ(timesFed(), LeftForGreatGao);
}

TEST_F(Epiphany, HoldingAFoodGivesNoMoreThanNeededEvenIfTheServerIsSlow) {
    open(GreatGaoDialog);
    stage.moveServer(0.3);
    stage.touchDown(Amber);
    stage.run(6);
    stage.touchUp(Amber);
    stage.settle();
    expect({"8/8"});
    EXPECT_EQ(timesFed(), 8 - AlreadyEaten);
}

TEST_F(Epiphany, AGeneralCannotBeFedByHandWhileHeIsFedAutomatically) {
    open(GreatGaoDialog);
    stage.moveServer(1);
    tap("Feed all");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(Sapphire);
    expect({"He is being fed already"});
}

TEST_F(Epiphany, ATapAfterTheStopButtonGivesNoMoreFoodThanNeeded) {
    open(GreatGaoDialog);
    stage.moveServer(1);
    tap("Feed all");
    stage.tap("OK");
    stage.run(0.8f);  // the game has sent all food, but no reply has arrived
    stage.tap("Stop");
    stage.run(0.1f);
    stage.tap(Sapphire);
    stage.settle();
    EXPECT_EQ(timesFed(), LeftForGreatGao);
}

TEST_F(Epiphany, TheAdvanceButtonAppearsEvenIfAGeneralAteMoreThanNeeded) {
    open(GaoDialog, hasEaten(Gao, {5 + 1, 4, 3}));
    expect({"Advance"});
}

TEST_F(Epiphany, AGeneralWhoAdvancesStaysChosenForTheAutomaticTavernTalks) {
    const int32_t another = 4;
    G::s_autoTavernConfigInfo.gList = {another, Gao};
    open(GaoDialog, hasEaten(Gao, NeededByGao));
    tap("Advance");
    EXPECT_EQ(G::s_autoTavernConfigInfo.gList, (std::vector<int32_t>{another, BoldGao}));
    logIn("veteran");  // the choice must also last until the next login
    open("CCAutoTavernDialog");
    expect({"2.Bold Gao"});
}

TEST_F(Epiphany, AGeneralWhoAdvancesRemainsThePlayersHunter) {
    open(GaoDialog, "local gao = 11 player.hunter = gao " + hasEaten(Gao, NeededByGao));
    tap("Advance");
    open("CCHuntingDialog");
    expect({"Bold Gao"});
}

struct StageButton : Epiphany {};

TEST_F(StageButton, CyclesThroughTheStagesOfAGeneral) {
    open(GaoDialog);
    for (const char* stageButton : {"First stage", "Second stage", "Third stage"}) tap(stageButton);
    expect({"First stage", "Bun"});
}

TEST_F(StageButton, ADoubleTapSwitchesOnlyOnce) {
    open(GaoDialog);
    stage.moveServer(0.03);  // The next dialog appears before the second tap.
    const CCPoint button = stage.placeOf("First stage");
    stage.tap(button);
    stage.run(0.2f);
    tap(button);
    expect({"Second stage"});
}

TEST_F(StageButton, AGeneralCannotBeFedForAStageThatHeHasNotReached) {
    G::generalMap[BoldGao].generalId = BoldGao;  // the game knows him, but the player doesn't have him yet
    open(GaoDialog);
    expect({"Bun"});
    tap("First stage");
    expect({"2/12"});  // the buns for the second stage
    EXPECT_FALSE(stage.shows("Bun"));
}

}  // namespace
