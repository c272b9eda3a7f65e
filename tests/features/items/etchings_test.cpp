#include "state/etchings.h"

#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/Until.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// A wolf etching raises the attack by 10 for each of its levels, and a bear etching the defence. A fine etching raises
// them by 20.
struct EtchingHouse : VeteranTest {
    static constexpr uint32_t Wolf = 29, Bear = 30;  // kinds of etchings
    // The ids of plain and fine etchings of a level
    static constexpr uint32_t plain(uint32_t level) { return level; }
    static constexpr uint32_t fine(uint32_t level) { return 100 + level; }

    // Equal etchings: {plain(3), 2} are two plain ones of level 3.
    struct Stack {
        uint32_t id, count;
    };
    using Stacks = std::vector<Stack>;
    struct Storage {
        Stacks wolves, bears;
    };
    // Returns a script that replaces all etchings in the player's storage.
    static std::string stores(const Storage& storage) {
        const auto list = [](const Stacks& stacks) {
            std::string entries;
            for (const Stack& stack : stacks)
                entries += "{ " + std::to_string(stack.id) + ", " + std::to_string(stack.count) + " }, ";
            return "{ " + entries + "}";
        };
        return "player.etchings = { ['29'] = " + list(storage.wolves) + ", ['30'] = " + list(storage.bears) +
               ", ['31'] = {} } ";
    }
    static uint32_t stored(uint32_t kind, uint32_t id) {
        for (const EtchedInfo& stack : G::etchedsStorageAll)
            if (stack.kind == kind && stack.etchId == id) return stack.count;
        return 0;
    }
};

// In this dialog, the player sets etchings into the notches of his equipment. The first notch is for wolf etchings, the
// second for bear etchings.
struct EtchingsInEquipment : EtchingHouse {
    static constexpr uint32_t FirstPiece = 7, SecondPiece = 8;  // unique ids of equipment
    static constexpr CCPoint FirstStored{615, 365}, SecondStored{712, 365}, ThirdStored{615, 275};
    static constexpr CCPoint FirstNotch{306, 239}, SecondNotch{396, 239}, CloseButton{769, 449};
    static constexpr CCPoint OutsideThePiece{100, 100}, OutsideTheStorage{300, 300};
    // The ids of the etchings in a piece's three notches, 0 for none
    static std::array<uint32_t, 3> etchingsOf(uint32_t piece) { return ItemStore::findDetails(piece)->etchIds; }
    static uint32_t wolfIn(uint32_t piece) { return etchingsOf(piece)[0]; }

    struct Owned {
        uint32_t wolf = 0, bear = 0;  // the ids of the etchings in the notches, 0 for none
        Stacks storedWolves, storedBears;
    };
    // Opens the dialog for a player who has only one piece of equipment and these etchings. The dialog selects the
    // piece and the first stored etching by itself.
    void openPiece(const Owned& has) {
        arrives("player.items = {} local glaive = 2 newItem(glaive, { uniqueId = 7, general = 1, etched = { " +
                std::to_string(has.wolf) + "," + std::to_string(has.bear) + ", 0 } }) " +
                stores({has.storedWolves, has.storedBears}) + "asks(C_2_S_EQUIPMENT_LOADALL)");
        open("CEtchItemDialog");
        stage.run(0.3f);
    }
    // Selects a second piece of equipment. Its details are still on their way, so the dialog shows the etchings of the
    // first piece.
    void chooseSecondPiece(uint32_t wolf = 0) {
        arrives("local glaive = 2 newItem(glaive, { uniqueId = 8, etched = { " + std::to_string(wolf) +
                ", 0, 0 } }) asks(C_2_S_EQUIPMENT_LOADALL)");
        open("CEtchItemDialog");
        stage.run(0.3f);
        G::itemEquipmentInfoMap.erase(SecondPiece);
        stage.moveServer(0.5);
        stage.tap({140, 350});  // the second piece
        stage.run(0.4f);
    }
    void drag(CCPoint from, CCPoint to) { dragVia(from, from + CCPoint{-25, 0}, to); }
    // Sets all attributes of the general who wears the first piece to 200, and returns them.
    auto& setAttributesTo200() {
        auto& attributes = G::generalMap.at(1).combatAttrs;
        attributes = {200, 200, 200, 200, 200, 200};
        return attributes;
    }
    // Returns the attributes if a wolf etching has then changed them. It affects three of them.
    static std::array<uint16_t, 12> changedBy(int change) {
        const auto changed = uint16_t(200 + change);
        return {changed, 200, changed, 200, changed, 200};
    }
};

TEST_F(EtchingsInEquipment, AnEtchingReplacedByANewOneReturnsToTheStorage) {
    openPiece({.wolf = fine(8), .storedWolves = {{plain(3), 2}}});
    tap("Set in");
    expect({"The etching has been set in", "+30"});  // 3 * 10
    EXPECT_EQ(stored(Wolf, plain(3)), 1u);
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
}

TEST_F(EtchingsInEquipment, AReplacedEtchingNoLongerStrengthensTheGeneral) {
    openPiece({.wolf = fine(8), .storedWolves = {{plain(3), 1}}});
    const auto& attributes = setAttributesTo200();
    tap("Set in");
    EXPECT_EQ(attributes, changedBy(3 * 10 - 8 * 20));
}

TEST_F(EtchingsInEquipment, AnEtchingIsTakenOutOfTheSelectedNotch) {
    openPiece({.wolf = fine(8)});
    const auto& attributes = setAttributesTo200();
    tap("Take out");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseUnBrand>());  // no notch is selected yet
    tap(FirstNotch);
    tap("Take out");
    EXPECT_EQ(wolfIn(FirstPiece), 0u);
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
    EXPECT_EQ(attributes, changedBy(-8 * 20));
}

TEST_F(EtchingsInEquipment, AFingerOnAnEtchingOrAPieceShowsItsCard) {
    openPiece({.storedWolves = {{plain(3), 1}, {plain(8), 1}}});
    const CCPoint piece{65, 350};
    const std::pair<CCPoint, const char*> cases[] = {
        {FirstStored, "3 atk etching"}, {SecondStored, "8 atk etching"}, {piece, "Steel glaive"}};
    for (const auto& [place, name] : cases) {
        stage.touchDown(place);
        stage.run(0.1f);
        expect({name});
        stage.touchUp(place);
        stage.run(0.1f);
        EXPECT_FALSE(stage.shows(name)) << name;
    }
}

TEST_F(EtchingsInEquipment, AnEtchingCanBeDraggedIntoANotchAndOutAgain) {
    openPiece({.storedWolves = {{plain(3), 1}}});
    drag(FirstStored, {560, 300});  // still inside the storage
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseBrand>());
    drag(FirstStored, {540, 300});  // a drop anywhere outside the storage sets the etching in
    EXPECT_EQ(wolfIn(FirstPiece), plain(3));
    drag(FirstNotch, OutsideThePiece);
    EXPECT_EQ(wolfIn(FirstPiece), 0u);
}

TEST_F(EtchingsInEquipment, TwoEtchingsCanBeTakenOutInQuickSuccession) {
    openPiece({.wolf = plain(8), .bear = plain(11)});
    for (const CCPoint notch : {FirstNotch, SecondNotch}) {
        stage.tap(notch);
        stage.tap("Take out");
    }
    stage.settle();
    EXPECT_EQ(etchingsOf(FirstPiece), (std::array<uint32_t, 3>{}));
    EXPECT_EQ(stored(Wolf, plain(8)), 1u);
    EXPECT_EQ(stored(Bear, plain(11)), 1u);
}

TEST_F(EtchingsInEquipment, IfTheRequestIsLostAnEtchingCanBeSetInAgainAfter30Seconds) {
    openPiece({.storedWolves = {{plain(3), 1}}});
    lose(stage, C_2_S_ETCHED_HOUSE_BRAND);
    tap("Set in");
    stage.run(1);  // so that the next tap isn't ignored as a double tap
    tap("Set in");
    EXPECT_EQ(wolfIn(FirstPiece), 0u);  // the game still waits for the first reply
    stage.run(Timeout);
    tap("Set in");
    EXPECT_EQ(wolfIn(FirstPiece), plain(3));
}

TEST_F(EtchingsInEquipment, AnEtchingCanBeTakenOutEvenIfTheRequestToReplaceItIsLost) {
    openPiece({.wolf = plain(8), .storedWolves = {{plain(3), 1}}});
    lose(stage, C_2_S_ETCHED_HOUSE_BRAND);
    tap("Set in");
    tap(FirstNotch);
    tap("Take out");
    EXPECT_EQ(wolfIn(FirstPiece), 0u);
}

TEST_F(EtchingsInEquipment, AnEtchingWhoseRequestWasLostCanBeSetInRightAfterTheNextLogin) {
    openPiece({.storedWolves = {{plain(3), 1}}});
    lose(stage, C_2_S_ETCHED_HOUSE_BRAND);
    tap("Set in");
    tap(CloseButton);
    Until::reached(EachLogin);  // the player logs in again
    openPiece({.storedWolves = {{plain(3), 1}}});
    tap("Set in");
    EXPECT_EQ(wolfIn(FirstPiece), plain(3));
}

TEST_F(EtchingsInEquipment, AnEtchingStrengthensTheGeneralEvenIfTheDialogClosesBeforeTheReply) {
    openPiece({.storedWolves = {{plain(3), 1}}});
    const auto& attributes = setAttributesTo200();
    stage.tap("Set in");
    stage.run(0.05f);
    stage.tap(CloseButton);
    stage.settle();
    EXPECT_FALSE(stage.shows("Set in"));
    EXPECT_EQ(wolfIn(FirstPiece), plain(3));
    EXPECT_EQ(attributes, changedBy(3 * 10));
}

// After the first tap on "Set in", the list of etchings is filled again and selects its first one, of level 3. The
// second tap must not set in that etching, too.
TEST_F(EtchingsInEquipment, ADoubleTapOnTheSetInButtonSetsInOnlyOneEtching) {
    openPiece({.storedWolves = {{plain(3), 1}, {plain(8), 1}}});
    stage.moveServer(0.03);   // so the reply arrives between the taps
    stage.tap(SecondStored);  // of level 8
    for (int i = 0; i < 2; ++i) {
        stage.tap("Set in");
        stage.run(0.3f);
    }
    stage.settle();
    EXPECT_EQ(wolfIn(FirstPiece), plain(8));
}

// The server has put the etching into the equipment, but its answer got lost. The dialog must load the equipment again.
TEST_F(EtchingsInEquipment, AfterALostReplyTheNewEtchingAppearsWhenThePieceIsSelectedAgain) {
    openPiece({.storedWolves = {{plain(3), 1}}});
    loseReply(stage, S_2_C_ETCHED_HOUSE_BRAND);
    tap("Set in");
    stage.run(Timeout);
    stage.tap({65, 350});  // the piece
    stage.settle();
    EXPECT_EQ(wolfIn(FirstPiece), plain(3));
    expect({"+30"});  // 3 * 10
}

TEST_F(EtchingsInEquipment, TheSelectedPieceGetsTheEtchingEvenIfItsDetailsArriveLate) {
    openPiece({.storedWolves = {{plain(3), 1}}});
    chooseSecondPiece();
    stage.tap("Set in");
    stage.settle();
    EXPECT_EQ(wolfIn(SecondPiece), plain(3));
    EXPECT_EQ(wolfIn(FirstPiece), 0u);
}

TEST_F(EtchingsInEquipment, AnEtchingIsNotTakenOutIfAnotherPieceAppearsDuringTheDrag) {
    openPiece({.wolf = plain(8)});
    chooseSecondPiece(plain(3));  // has an etching in the same notch
    stage.touchDown(FirstNotch);
    stage.touchMove(FirstNotch - CCPoint{25, 0});
    stage.run(1.5f);  // meanwhile, the details of the second piece arrive
    stage.touchUp(OutsideThePiece);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseUnBrand>());
}

TEST_F(EtchingsInEquipment, TheDraggedEtchingIsSetInEvenIfTheListReloadsDuringTheDrag) {
    openPiece({.wolf = plain(8), .storedWolves = {{plain(3), 2}}, .storedBears = {{plain(11), 1}}});
    stage.tap(FirstNotch);
    stage.tap("Take out");
    const CCPoint bear = ThirdStored;  // behind the two wolf etchings
    stage.touchDown(bear);
    stage.touchMove(bear - CCPoint{25, 0});
    stage.settle();  // meanwhile, the wolf etching returns to the storage, and takes the third place
    stage.touchMove(OutsideTheStorage);
    stage.touchUp(OutsideTheStorage);
    stage.settle();
    EXPECT_EQ(etchingsOf(FirstPiece), (std::array{0u, plain(11), 0u}));
}

TEST_F(EtchingHouse, FineEtchingsCannotBeJoinedIfNoTwoAreEqual) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{fine(8), 1}, {fine(9), 1}}}));
    tap("Join fine");
    expect({"No two fine etchings can be joined"});
}

TEST_F(EtchingHouse, TwoEqualEtchingsJoinIntoOneOfTheNextLevel) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{plain(3), 2}}, .bears = {{plain(1), 2}}}));
    tap("Join plain");
    tap("OK");
    EXPECT_EQ(stored(Wolf, plain(4)), 1u);
    EXPECT_EQ(stored(Bear, plain(2)), 1u);
}

TEST_F(EtchingHouse, TheSuccessMessageForJoinedEtchingsWaitsForTheReply) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{plain(3), 2}}}));
    stage.moveServer(1);
    tap("Join plain");
    stage.tap("OK");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("The etchings have been joined"));
    stage.settle();
    expect({"The etchings have been joined"});
}

TEST_F(EtchingHouse, SplittingAnEtchingGivesTwoOfTheLevelBelow) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{plain(2), 1}}}));
    tap("Split");
    expect({"Split the 2 atk etching? Two: 1 atk etching"});
    tap("OK");
    expect({"The etching has been split", "1 atk etching", "*2"});
    EXPECT_EQ(stored(Wolf, plain(2)), 0u);
    EXPECT_EQ(stored(Wolf, plain(1)), 2u);
}

// The player pays the difference in value. Refining an etching costs 6 orange jades at level 8, and 10 at level 9.
TEST_F(EtchingHouse, SplittingAFineEtchingCostsOrangeJades) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{fine(9), 1}}}));
    const int price = 2 * 6 - 10;
    G::clientOrangeNum = price - 1;
    tap("Split");
    tap("OK");
    expect({"Not enough jades"});
    G::clientOrangeNum = price;
    tap("Split");
    tap("OK");
    expect({"It has been split for 2 orange jades"});
    EXPECT_EQ(stored(Wolf, fine(8)), 2u);
}

TEST_F(EtchingHouse, AFineEtchingOfLevel8CannotBeSplit) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{fine(8), 1}}}));
    tap("Split");
    expect({"A fine etching cannot fall below level 8"});
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(EtchingHouse, TheEtchingInTheConfirmationDialogIsSplitEvenIfTheListChanges) {
    open("CCEtchedsStorageDialog", stores({.wolves = {{plain(1), 2}, {plain(8), 1}, {plain(9), 1}}}));
    tap({150, 380});  // the second stack, of level 8
    stage.tap("Join plain");
    stage.tap("OK");
    stage.tap("Split");
    stage.settle();  // meanwhile, the two etchings of level 1 have become one of level 2
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EtchedHouseDecompose>().etchId, plain(8));
}

// The player can refine his only etching, a plain wolf of level 8.
struct EtchingRefinement : EtchingHouse {
    EtchingRefinement() {
        open("CCEtchedsUpgradeDialog", stores({.wolves = {{plain(8), 1}}}));
        stage.run(1);
    }
};

TEST_F(EtchingRefinement, ShowsThatAFineEtchingGivesTwiceAsMuch) {
    expect({"Gives: Attack +80", "Gives: Attack +160"});
}

TEST_F(EtchingRefinement, Costs8000SilverAnd6OrangeJadesForAnEtchingOfLevel8) {
    expect({"8000", "6"});
    const uint32_t silver = std::exchange(G::charInfo.silver, 7999);
    const int jades = std::exchange(G::clientOrangeNum, 6);
    tap("Refine it");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    G::charInfo.silver = 8000;
    tap("Refine it");
    tap("OK");
    expect({"The etching has been refined"});
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
    EXPECT_EQ(G::charInfo.silver, silver - 8000);
    EXPECT_EQ(G::clientOrangeNum, jades - 6);
}

TEST_F(EtchingRefinement, IsRefusedWithoutEnoughOrangeJades) {
    G::clientOrangeNum = 5;  // it costs 6
    tap("Refine it");
    expect({"Not enough orange jades"});
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(EtchingsInEquipment, AnEtchingCanBeRefinedWhileAGeneralWearsThePiece) {
    openPiece({.wolf = plain(8)});
    open("CCEtchedsUpgradeDialog");
    expect({"Zhao Li"});  // wears the piece
    tap("Refine it");
    tap("OK");
    EXPECT_EQ(wolfIn(FirstPiece), fine(8));
}

TEST_F(EtchingHouse, ATapRightAfterTheReplyDoesNotRefineAnotherEtching) {
    open("CCEtchedsUpgradeDialog", stores({.wolves = {{plain(8), 1}}, .bears = {{plain(9), 1}}}));
    stage.run(1);
    dontAskAgain(CostNotice::EtchingUpgrade);
    tap("Refine it");
    tap("Refine it");
    EXPECT_EQ(stored(Wolf, fine(8)), 1u);
    EXPECT_EQ(stored(Bear, plain(9)), 1u);
}

TEST_F(EtchingRefinement, IsNotOfferedForAFineEtching) {
    tap("Refine it");
    tap("OK");
    stage.run(0.3f);
    tap("Refine it");  // the list no longer has the refined etching
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

}  // namespace
