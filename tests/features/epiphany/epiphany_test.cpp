#include "state/epiphany.h"

#include <algorithm>

#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/city.h"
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
// Unless a test calls `hasEaten`, each general has already eaten so many pieces of each food that he needs.
constexpr int AlreadyEaten = 2;
constexpr int LeftForGreatGao = (8 - AlreadyEaten) + (6 - AlreadyEaten) + (4 - AlreadyEaten);

struct Epiphany : VeteranTest {
    enum Generals : uint32_t { Gao = 11, BoldGao = 111, GreatGao, DivineGao };  // the stages of the same general
    // `open` opens the first two dialogs for Gao, and the last one for GreatGao. The simple dialog has no automatic
    // feeding.
    static constexpr const char *SimpleDialog = "CCEpiphqnyDialog", *GaoDialog = "CCSecondEpiphqnyDialog",
                                *GreatGaoDialog = "CCThirdEpiphqnyDialog";
    // Returns a script that sets what a general has eaten.
    static std::string hasEaten(uint32_t general, const Food& food) {
        std::string amounts;
        for (const int32_t amount : food) amounts += std::to_string(amount) + ", ";
        return "player.eaten['" + std::to_string(general) + "'] = { " + amounts + "} ";
    }
    // Returns a script that sets how much of a food the player owns.
    static std::string owns(const std::string& food, int amount) {
        return "player.materials[" + food + "] = " + std::to_string(amount) + " ";
    }

    // Opens the generals' dialog, and selects this one.
    void openGeneral(uint32_t id) {
        if (!stage.shows("CCGeneralDialog")) open("CCGeneralDialog");
        const auto place = std::ranges::find(G::generalList, id, &SGeneralInfo::generalId) - G::generalList.begin();
        CCGeneralsPanel::pThis->select(int(place));
    }
    int timesFed() const { return stage.timesSent<Packet_C2S_GeneralEatFood>(); }

    static constexpr const char* Epiphanies = "c242_1.png";  // opens the dialog of the selected general's stage
    static constexpr CCPoint Meat{170, 130}, Amber{285, 130}, Sapphire{410, 130};  // buttons that feed the general

    // Selects a general, feeds him all that he still needs, and advances him to his next stage.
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
        expect({"He has become a greater general"});
    }
};

TEST_F(Epiphany, AGeneralWhoIsFedAtEachStageAdvancesThroughAllStages) {
    const std::pair<uint32_t, uint32_t> steps[] = {{Gao, BoldGao}, {BoldGao, GreatGao}, {GreatGao, DivineGao}};
    for (const auto& [before, after] : steps) {
        feedAllAndAdvance(before);
        EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), after);
    }
    EXPECT_FALSE(stage.shows(GreatGaoDialog));  // the dialog closes when the general advances
}

TEST_F(Epiphany, TheDialogComparesAGeneralWithHisNextStage) {
    open(GaoDialog);
    expect({"48", "0.65", "140"});           // Gao's leadership, its growth, and his soldiers
    expect({"60", "0.9", "180", "Charge"});  // the same for Bold Gao, and his skill
    tap("Charge");
    expect({"CCSkillInfoDialog"});
}

TEST_F(Epiphany, HoldingTheSkillOfTheNextStageDescribesIt) {
    open(SimpleDialog);
    const CCPoint skill = stage.placeOf("Charge");
    stage.touchDown(skill);
    expect({"Rides down the first row"});
    stage.touchUp(skill);
    EXPECT_FALSE(stage.shows("Rides down the first row"));
}

TEST_F(Epiphany, AdvancingCostsTheFoodThatTheGeneralHasNotEatenYet) {
    open(GaoDialog);  // loads the player's stock
    Food left = G::epiphanyInfo.stock;
    tap(CloseDialog);
    for (const uint32_t general : {Gao, BoldGao, GreatGao}) feedAllAndAdvance(general);
    for (const Food& needed : {NeededByGao, NeededByBoldGao, NeededByGreatGao})
        for (size_t food = 0; food < left.size(); ++food) left[food] -= std::max(0, needed[food] - AlreadyEaten);
    EXPECT_EQ(G::epiphanyInfo.stock, left);
}

TEST_F(Epiphany, ATapOnAFoodFeedsOnePiece) {
    open(SimpleDialog, hasEaten(Gao, {4, 4, 3}) + owns("Bun", 250));
    expect({"4/5", "250"});  // he needs five buns
    tap("Bun");
    expect({"5/5", "249", "Advance"});
}

TEST_F(Epiphany, HoldingAFoodFeedsAsMuchAsNeeded) {
    const int buns = 0, meat = 2;
    open(SimpleDialog, hasEaten(Gao, {buns, meat}) + owns("Meat", 80));
    expect({"2/4", "80"});  // he needs four pieces of meat
    stage.touchDown(Meat);
    stage.run(1);
    stage.touchUp(Meat);
    stage.run(0.2f);
    expect({"4/4", "78"});
    EXPECT_FALSE(stage.shows("Meat"));     // the button
    EXPECT_FALSE(stage.shows("Advance"));  // he still needs buns and wine
}

TEST_F(Epiphany, APlayerWithoutWineCanSmashJarsForMore) {
    stage.hasFinger = true;
    open(GaoDialog, owns("Wine", 0));
    tap("Wine");
    EXPECT_EQ(std::ranges::count(stage.texts(), "None left. Smash jars for more?"), 1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEatFood>());
    G::buildings[0]->level = 21;  // the lowest level for the jars
    tap("OK");
    expect({"CCPlayJarDialog"});
    EXPECT_FALSE(stage.shows(GaoDialog));
}

TEST_F(Epiphany, APlayerWithoutPearlsCanSearchTheAncientCity) {
    stage.server(owns("Pearl", 0));
    feedAllAndAdvance(Gao);  // The next stage also needs pearls.
    tap(Epiphanies);
    stage.run(0.2f);
    tap("Pearl");
    expect({"None left. Search the ancient city?"});
    G::buildings[0]->level = 140;  // the lowest level for the city
    tap("OK");
    expect({"CCAncientCityDialog"});
}

TEST_F(Epiphany, TheExchangeButtonOpensTheExchangeOfMaterials) {
    open(GaoDialog);
    tap("Exchange");
    expect({"CCMaterialExchangeDialog"});
    EXPECT_FALSE(stage.shows(GaoDialog));
}

TEST_F(Epiphany, TheFeedAllButtonAsksBeforeItFeeds) {
    open(GaoDialog, owns("Bun", 250));
    expect({"250"});
    tap("Feed all");
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEatFood>());
}

TEST_F(Epiphany, TheFeedAllButtonFeedsTheOtherFoodEvenIfThereIsNoWine) {
    open(GaoDialog, hasEaten(Gao, {0, 0, 0}) + owns("Wine", 0));
    tap("Feed all");
    tap("OK");
    stage.run(1);
    expect({"You have run out of what he needs", "Feed all"});  // the button no longer shows "Stop"
    expect({"5/5", "4/4", "0/3"});                              // buns, meat and wine
}

struct LateEpiphany : Epiphany {
    LateEpiphany() {
        openGeneral(Gao);
        stage.server(hasEaten(Gao, NeededByGao));
    }
    // Advances Gao to Bold Gao. The player closes the dialog before the reply arrives.
    void advanceWithLateReply() {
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
    advanceWithLateReply();
    EXPECT_EQ(CCGeneralsPanel::pThis->getSelected(), BoldGao);  // Gao's new stage
}

TEST_F(LateEpiphany, TheFightForceOfTheGeneralsFormationRises) {
    const std::string addsGaoToTheFormation = "player.formations[1].places[2] = " + std::to_string(Gao);
    const std::string tellsTheGame = " asks(C_2_S_FORMATION_INFO) sendForce()";
    arrives(addsGaoToTheFormation + tellsTheGame);
    const auto fightForce = [] { return CCDataTools::resetFormationPower(); };
    const int before = fightForce();
    advanceWithLateReply();
    EXPECT_GT(fightForce(), before);
    EXPECT_EQ(std::to_string(fightForce()), stage.atServer("playerForce()"));  // the server calculates the same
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
    stage.run(0.5f);  // the next tap is no longer part of the quick ones
    tapQuickly();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_GeneralEpiphany>());
}

TEST_F(Epiphany, TheFeedAllButtonGivesNoMoreFoodThanNeeded) {
    open(GreatGaoDialog, owns("Amber", 250));
    expect({"250"});
    tap("Feed all");
    stage.moveServer(0.5);  // the game gives more food before the first reply arrives
    tap("OK");
    expect({"8/8", "6/6", "4/4", "Advance"});  // amber, sapphires and langya
    expect({"Feed all"});                      // the button no longer shows "Stop"
    EXPECT_EQ(timesFed(), LeftForGreatGao);
}

TEST_F(Epiphany, HoldingAFoodGivesNoMoreThanNeededEvenIfTheServerIsSlow) {
    open(GreatGaoDialog);
    stage.moveServer(0.3);
    stage.touchDown(Amber);
    stage.run(6);  // much longer than necessary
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
    expect({"Feed all"});
    stage.tap(Sapphire);
    stage.settle();
    EXPECT_EQ(timesFed(), LeftForGreatGao);
}

TEST_F(Epiphany, TheAdvanceButtonAppearsEvenIfAGeneralAteMoreThanNeeded) {
    Food tooMuch = NeededByGao;
    ++tooMuch[0];
    open(GaoDialog, hasEaten(Gao, tooMuch));
    expect({"Advance"});
}

TEST_F(Epiphany, AGeneralWhoAdvancesStaysChosenForTheAutomaticTavernTalks) {
    const int32_t another = 4;  // the id of another general
    G::s_autoTavernConfigInfo.gList = {another, Gao};
    open(GaoDialog, hasEaten(Gao, NeededByGao));
    tap("Advance");
    EXPECT_EQ(G::s_autoTavernConfigInfo.gList, (std::vector<int32_t>{another, BoldGao}));
    logIn("veteran");  // the choice must also last until the next login
    open("CCAutoTavernDialog");
    expect({"2.Bold Gao"});  // the second of the chosen generals
}

TEST_F(Epiphany, AGeneralWhoAdvancesRemainsThePlayersHunter) {
    open(GaoDialog, "player.hunter = " + std::to_string(Gao) + " " + hasEaten(Gao, NeededByGao));
    tap("Advance");
    open("CCHuntingDialog");
    expect({"Bold Gao"});  // Gao's new stage
}

// The button is named after the stage whose food the dialog shows. A tap on it shows the next stage.
struct StageButton : Epiphany {};

TEST_F(StageButton, CyclesThroughTheStagesOfAGeneral) {
    open(GaoDialog);
    for (const char* stageButton : {"First stage", "Second stage", "Third stage"}) tap(stageButton);
    expect({"First stage", "Bun"});  // Gao's food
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
    // The game also stores generals whom the player doesn't have. That must not allow him to feed them.
    G::generalMap[BoldGao].generalId = BoldGao;
    open(GaoDialog, hasEaten(BoldGao, {}));
    expect({"Bun"});
    tap("First stage");
    expect({"0/12"});                  // Bold Gao needs twelve buns
    EXPECT_FALSE(stage.shows("Bun"));  // the button that feeds him
}

}  // namespace
