#include "state/etchings.h"

#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/Until.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct EtchingHouse : VeteranTest {
    static constexpr uint32_t Wolf = 29, Bear = 30;  // kinds of etchings
    // The id of a plain etching is its level. Fine ones have other ids.
    static constexpr uint32_t fine(uint32_t level) { return 100 + level; }

    static constexpr uint32_t FirstPiece = 7, SecondPiece = 8;  // unique ids of equipment
    static std::array<uint32_t, 3> etchingsOf(uint32_t piece) { return ItemStore::findDetails(piece)->etchIds; }
    static uint32_t stored(uint32_t kind, uint32_t id) {
        for (const EtchedInfo& stack : G::etchedsStorageAll)
            if (stack.kind == kind && stack.etchId == id) return stack.count;
        return 0;
    }
    void drag(CCPoint from, CCPoint to) { dragVia(from, from + CCPoint{-25, 0}, to); }
    // `held` and `second` are the etchings in the first two notches of the player's only equipment, 0 for none. The
    // storage has two plain wolf etchings of level 3.
    void openBranding(uint32_t held, uint32_t second = 0) {
        arrives("player.items = {} newItem(2, { uniqueId = 7, general = 1, etched = { " + std::to_string(held) + "," +
                std::to_string(second) +
                ", 0 } }) player.etchings = { ['29'] = { { 3, 2 } }, ['30'] = {}, ['31'] = {} } "
                "received(player.link, u32(C_2_S_EQUIPMENT_LOADALL))");
        open("CEtchItemDialog");
        stage.run(0.3f);
    }
    // Selects a second piece of equipment. Its details are still on their way, so the dialog shows the etchings of the
    // first piece.
    void chooseSecondPiece(const std::string& with = "") {
        arrives("newItem(2, { uniqueId = 8" + with + " }) received(player.link, u32(C_2_S_EQUIPMENT_LOADALL))");
        open("CEtchItemDialog");
        stage.run(0.3f);
        G::itemEquipmentInfoMap.erase(8);
        stage.moveServer(0.5);
        stage.tap({140, 350});  // the second piece
        stage.run(0.4f);
    }
    static constexpr CCPoint FirstStored{615, 365}, FirstNotch{306, 239}, SecondNotch{396, 239};
};

TEST_F(EtchingHouse, AnEtchingReplacedByANewOneReturnsToTheStorage) {
    openBranding(fine(8));
    auto& attributes = G::generalMap.at(1).combatAttrs;
    attributes = {200, 200, 200, 200, 200, 200};
    stage.tap("Set in");
    tap("Set in");
    stage.run(0.3f);
    expect({"+30", "The etching has been set in"});
    EXPECT_EQ(stored(Wolf, 3), 1u);
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
    // The old etching gave 160, and the new one gives 30.
    EXPECT_EQ(attributes, (std::array<uint16_t, 12>{70, 200, 70, 200, 70, 200}));

    tap("Take out");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseUnBrand>());
    tap(FirstNotch);
    tap("Take out");
    stage.run(0.3f);
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 0u);
    EXPECT_EQ(attributes[4], 40);
    EXPECT_EQ(stored(Wolf, 3), 2u);
}

TEST_F(EtchingHouse, AnEtchingCanBeDraggedIntoANotchAndOutAgain) {
    openBranding(0);
    drag(FirstStored, {560, 300});  // still inside the storage
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseBrand>());
    drag(FirstStored, {540, 300});  // just outside
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 3u);
    drag(FirstNotch, {100, 100});
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 0u);
}

TEST_F(EtchingHouse, TwoEtchingsCanBeTakenOutInQuickSuccession) {
    openBranding(fine(8), 11);
    for (const CCPoint notch : {FirstNotch, SecondNotch}) {
        stage.tap(notch);
        stage.tap("Take out");
    }
    tap(SecondNotch);
    stage.settle();
    EXPECT_EQ(etchingsOf(FirstPiece), (std::array<uint32_t, 3>{}));
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
    EXPECT_EQ(stored(Bear, 11), 1u);
}

TEST_F(EtchingHouse, IfTheReplyIsLostAnEtchingCanBeSetInAgainAfter30Seconds) {
    openBranding(8);
    stage.server("on(C_2_S_ETCHED_HOUSE_BRAND, function() end)");
    tap("Set in");
    tap(FirstNotch);
    tap("Take out");
    stage.run(0.3f);
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 0u);
    const Packet_S2C_EtchedHouseBrand setIn{.unknown0 = FirstPiece, .kind = Wolf, .etchId = 3};
    stage.server(on(C_2_S_ETCHED_HOUSE_BRAND, sends(S_2_C_ETCHED_HOUSE_BRAND, setIn)));
    tap("Set in");
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 0u);
    stage.run(Timeout);
    tap("Set in");
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 3u);
}

TEST_F(EtchingHouse, AnEtchingWhoseReplyWasLostCanBeSetInRightAfterTheNextLogin) {
    openBranding(0);
    stage.server("unanswered(C_2_S_ETCHED_HOUSE_BRAND)");
    tap("Set in");
    tap({769, 449});  // closes the dialog
    Until::reached(EachLogin);
    openBranding(0);
    stage.sent.clear();
    tap("Set in");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EtchedHouseBrand>());
}

TEST_F(EtchingHouse, AnEtchingStrengthensTheGeneralEvenIfTheDialogClosesBeforeTheReply) {
    openBranding(0);
    auto& attributes = G::generalMap.at(1).combatAttrs;
    attributes = {200, 200, 200, 200, 200, 200};
    stage.tap("Set in");
    stage.run(0.05f);
    stage.tap({769, 449});  // closes the dialog
    stage.settle();
    EXPECT_FALSE(stage.shows("Set in"));
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 3u);
    EXPECT_EQ(attributes, (std::array<uint16_t, 12>{230, 200, 230, 200, 230, 200}));
}

// Between the two taps on "Set in", the list of etchings is filled again and selects its first one. The second tap must
// not set in that etching, too.
TEST_F(EtchingHouse, ADoubleTapOnTheSetInButtonSetsInOnlyOneEtching) {
    openBranding(0);
    arrives("player.etchings['29'] = { { 3, 1 }, { 8, 1 } }");
    tap("Set in");
    tap(FirstNotch);
    tap("Take out");
    stage.run(0.5f);
    stage.moveServer(0.03);
    stage.tap(FirstStored + CCPoint{97, 0});  // the second etching, of level 8
    for (int i = 0; i < 2; ++i) {
        stage.tap("Set in");
        stage.run(0.3f);
    }
    stage.settle();
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 8u);
}

// The server has put the etching into the equipment, but its answer got lost. The dialog must load the equipment again.
TEST_F(EtchingHouse, AfterALostReplyTheNewEtchingAppearsWhenThePieceIsSelectedAgain) {
    openBranding(0);
    stage.server("on(C_2_S_ETCHED_HOUSE_BRAND, function() findItem(7).etched[1] = 3 end)");
    tap("Set in");
    stage.run(Timeout);
    stage.tap({65, 350});  // the piece
    stage.settle();
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 3u);
    expect({"+30"});
}

TEST_F(EtchingHouse, TheSelectedPieceGetsTheEtchingEvenIfItsDetailsArriveLate) {
    openBranding(0);
    chooseSecondPiece();
    stage.tap("Set in");
    stage.settle();
    EXPECT_EQ(etchingsOf(SecondPiece)[0], 3u);
    EXPECT_EQ(etchingsOf(FirstPiece)[0], 0u);
}

TEST_F(EtchingHouse, AnEtchingIsNotTakenOutIfAnotherPieceAppearsDuringTheDrag) {
    openBranding(fine(8));
    chooseSecondPiece(", etched = { 3, 0, 0 }");
    stage.touchDown(FirstNotch);
    stage.touchMove(FirstNotch - CCPoint{25, 0});
    stage.run(1.5f);
    stage.touchUp({100, 100});
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseUnBrand>());
}

TEST_F(EtchingHouse, TheSuccessMessageForJoinedEtchingsWaitsForTheReply) {
    open("CCEtchedsStorageDialog");
    tap("Join fine");
    expect({"No two fine etchings can be joined"});
    stage.server("on(C_2_S_ETCHED_HOUSE_AUTO_UPGRADE, function() end)");
    tap("Join plain");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EtchedHouseAutoUpgrade>().quality, 1u);
    EXPECT_FALSE(stage.shows("The etchings have been joined"));
    arrives("send(S_2_C_ETCHED_HOUSE_AUTO_UPGRADE, u32(1))");
    stage.run(0.2f);
    expect({"The etchings have been joined"});
}

TEST_F(EtchingHouse, SplittingAnEtchingGivesTwoOfTheLevelBelow) {
    open("CCEtchedsStorageDialog");
    tap("Split");
    tap("OK");
    EXPECT_EQ(stored(Wolf, 2), 2u);
    const int jades = G::clientOrangeNum;
    tap({150, 380});  // the second stack, a fine etching of level 9
    tap("Split");
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(stored(Wolf, fine(8)), 2u);
    // It costs 6 orange jades to refine an etching of level 8, and 10 for level 9. The player pays the difference.
    EXPECT_EQ(G::clientOrangeNum, jades - (2 * 6 - 10));
    tap({235, 380});  // the third stack
    tap("Split");
    expect({"A fine etching cannot fall below level 8"});
    tap("Join plain");
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(stored(Wolf, 3), 1u);
    EXPECT_EQ(stored(Bear, 2), 1u);
}

TEST_F(EtchingHouse, RefiningAnEtchingCostsSilverAndNeedsOrangeJades) {
    open("CCEtchedsUpgradeDialog", "player.etchings['31'] = {}");
    stage.run(1);
    expect({"Gives: Attack +80", "Gives: Attack +160", "8000"});
    G::clientOrangeNum = 5;
    tap("Refine it");
    expect({"Not enough orange jades"});
    G::clientOrangeNum = 6;
    const uint32_t silver = G::charInfo.silver;
    tap("Refine it");
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
    EXPECT_EQ(G::charInfo.silver, silver - 8000);
    tap("Refine it");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(EtchingHouse, TheDraggedEtchingIsSetInEvenIfTheListReloadsDuringTheDrag) {
    openBranding(8);
    arrives("player.etchings['30'] = { { 11, 1 } }");
    tap("Set in");
    stage.tap(FirstNotch);
    stage.tap("Take out");
    constexpr CCPoint third{615, 275};
    stage.touchDown(third);
    stage.touchMove(third - CCPoint{25, 0});
    stage.settle();  // meanwhile, the list is filled again
    stage.touchMove({300, 300});
    stage.touchUp({300, 300});
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_EtchedHouseBrand>().kind, Bear);
    EXPECT_EQ(stage.lastSent<Packet_C2S_EtchedHouseBrand>().etchId, 11u);
}

TEST_F(EtchingHouse, TheEtchingInTheConfirmationDialogIsSplitEvenIfTheListChanges) {
    open("CCEtchedsStorageDialog", "player.etchings['29'] = { { 1, 2 }, { 8, 1 }, { 9, 1 } }");
    tap({150, 380});  // the second stack
    stage.tap("Join plain");
    stage.tap("OK");
    stage.tap("Split");
    stage.settle();  // two etchings were joined into one, so the other stacks have moved up
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EtchedHouseDecompose>().etchId, 8u);
}

}  // namespace
