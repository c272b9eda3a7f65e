// Tests the formations against the answers in peer/answers/formations.lua and bosom_formations.lua.

#include "state/formations.h"

#include <gtest/gtest.h>

#include "config/game_str.h"
#include "net/BattleRecords.h"
#include "net/messages/bosom_formations.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "state/bosom_formations.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

// The general or confidant on each place of a formation. Three of the places are open.
using Places = std::map<int, uint32_t>;
enum Place { TopPlace = 2, MiddlePlace = 5, BottomPlace = 8 };
constexpr int32_t WasFree = -1;  // in a reply, instead of the general who was on the place before
enum Person : uint32_t { Nobody, General1 = 1, General2, General3, Confidant1 = 1, Confidant2 };

// Points on the screen. `Top`, `Middle` and `Bottom` are the open places of the formation. `First` and `Second` are the
// first two people in the column on the left.
constexpr CCPoint Top{482, 336}, Middle{482, 236}, Bottom{482, 136}, Locked{382, 336}, Outside{230, 440};
constexpr CCPoint First{72, 370}, Second{72, 275};
constexpr char BuyPair[] = "c354.png";
constexpr char WildGeese[] = "UI/a/a211_1.png", CraneWings[] = "UI/a/a211_2.png";  // the first two formations

// A script that makes the server send all formations
const std::string sendsFormations = "asks(C_2_S_FORMATION_INFO) ";

// At the beginning, the formation "Wild geese" is in use. General 2 is at the top, 1 in the middle and 3 at the bottom.
// The top place and the first general in the list are selected: the button "Place" puts him there. The confidant 1 is
// in the middle of the confidants' formation.
struct Formations : PlayerTest {
    // Returns a script that replaces the general at the top of the formation in use.
    static std::string putsAtTop(int general) {
        return "local wildGeese, top = 1, 2 player.formations[wildGeese].places[top] = " + to_str(general) + " " +
               sendsFormations;
    }
    void openFormations(const std::string& before = "") { open("CCFormationDialog", before); }
    // Opens the page where the player arranges his two confidants.
    void openConfidants(uint16_t mainLevel = 120) {
        arrives(
            "player.friends[2] = { id = 2, level = 1, happiness = 10 } "
            "asks(C_2_S_BOSOM_FRIEND_INFO)");
        GlobelValue::buildings[0]->level = mainLevel;
        openFormations();
        tap("Confidants");
    }
    // Drags a general or confidant, and waits for the reply.
    void drag(CCPoint from, CCPoint to) {
        dragQuickly(from, to, 0);
        stage.settle();
    }
    void dragQuickly(CCPoint from, CCPoint to, float secondsToNext = 0.3f) {
        pickUp(from);
        stage.touchMove(to);
        stage.frame();
        stage.touchUp(to);
        stage.run(secondsToNext);
    }
    // Takes somebody out of the list or off the board. The finger must first move sideways. Otherwise the list scrolls.
    void pickUp(CCPoint at) {
        stage.touchDown(at);
        stage.frame();
        stage.touchMove({at.x + 25, at.y});
        stage.frame();
    }
    // The top place is already selected, and another tap on it changes nothing. So this first selects another place.
    void selectGeneralAtTop() { tap(Bottom), tap(Top); }
    void tapTwice(CCPoint at) {
        stage.tap(at);
        stage.tap(at);
        stage.run(0.7f);
    }
    static Places places(const Formation_Info& formation) {
        Places all;
        for (const auto& [position, id] : formation.places) all[position] = id;
        return all;
    }
    enum FormationId : uint32_t { WildGeeseId = 1, CraneWingsId };
    static Places generals(FormationId formation = WildGeeseId) { return places(*GlobelValue::formations[formation]); }
    static Places confidants() { return places(GlobelValue::s_allBosomFriendBattleMap[1]); }
    // The first two generals in the list of generals. They aren't in the formation.
    static uint32_t firstInList() { return GlobelValue::generalList[0]->generalId; }
    static uint32_t secondInList() { return GlobelValue::generalList[1]->generalId; }
    // The player's fight force, as the game calculates it
    static int32_t force() { return CCDataTools::resetFormationPower(); }
    // Fails if the game shows another fight force than the server has calculated.
    void expectForce(std::source_location line = std::source_location::current()) {
        EXPECT_EQ(std::to_string(force()), stage.atServer("playerForce()")) << line.line();
    }
};

TEST_F(Formations, AGeneralDraggedFromTheListReplacesTheOneOnTheBoard) {
    openFormations();
    ASSERT_EQ(generals(), (Places{{TopPlace, General2}, {MiddlePlace, General1}, {BottomPlace, General3}}));
    drag(First, Middle);
    EXPECT_EQ(generals(), (Places{{TopPlace, General2}, {MiddlePlace, firstInList()}, {BottomPlace, General3}}));
}

TEST_F(Formations, GeneralsOnTheBoardSwapPlacesWhenOneIsDraggedOntoAnother) {
    openFormations();
    drag(Middle, Top);
    EXPECT_EQ(generals(), (Places{{TopPlace, General1}, {MiddlePlace, General2}, {BottomPlace, General3}}));
}

TEST_F(Formations, AGeneralDraggedOffTheBoardLeavesTheFormation) {
    openFormations();
    drag(Bottom, Outside);
    EXPECT_EQ(generals(), (Places{{TopPlace, General2}, {MiddlePlace, General1}}));
    EXPECT_EQ(force(), CCDataTools::getGeneralForceById(General1) + CCDataTools::getGeneralForceById(General2));
}

TEST_F(Formations, DraggingAGeneralToHisOwnOrALockedPlaceChangesNothing) {
    openFormations();
    stage.sent.clear();
    drag(Bottom, Bottom + CCPoint{10, 0});
    drag(First, Locked);
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(Formations, AFourthPlaceOpensAtLevel5OfTheFormation) {
    const int fourthPlace = 4;
    const CCPoint onScreen{382, 236};
    for (const auto& [level, bonus] : {std::pair{"4", "0.130"}, {"5", "0.150"}}) {  // 0.02 for each level, and 0.05
        openFormations("player.technologies[3] = " + std::string(level) + " " + sendsFormations);
        expect({level, bonus});
        drag(First, onScreen);
        EXPECT_EQ(generals().contains(fourthPlace), level == std::string("5"));
        tap(CloseDialog);
    }
}

TEST_F(Formations, OnlyTheFormationsOfThePlayerAreListed) {
    openFormations();
    expect({WildGeese, CraneWings});
    EXPECT_FALSE(stage.shows("UI/a/a211_3.png"));  // the third one
}

TEST_F(Formations, AFingerOnAFormationShowsItsDescription) {
    const char* const description = "Strikes from two sides. A fourth place at level 5, a fifth at 10";
    openFormations();
    const CCPoint craneWings = stage.placeOf(CraneWings);
    stage.touchDown(craneWings);
    stage.run(0.1f);
    expect({description});
    stage.touchUp(craneWings);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(description));
}

TEST_F(Formations, ATapInTheListShowsTheGeneralsCard) {
    openFormations();
    tap(Second);
    expect({"Lu Heng27 lv"});  // his name and his level
}

TEST_F(Formations, APlacedGeneralCountsOnlyOnceForTheFightForce) {
    const std::string bottomPlace = "player.formations[1].places[8] ";
    openFormations(bottomPlace + "= nil " + sendsFormations);
    // The server sends the new fight force before the reply.
    const Packet_S2C_FormationGenaralChangeRes placed{
        .formationId = 1, .generalId = firstInList(), .position = BottomPlace, .partnerId = WasFree};
    stage.server(on(C_2_S_FORMATION_GENARAL_BATTLE, bottomPlace + "= " + to_str(firstInList()) + " sendForce() " +
                                                        sends(S_2_C_FORMATION_GENARAL_CHANGE_RES, placed)));
    drag(First, Bottom);
    EXPECT_EQ(generals()[BottomPlace], firstInList());
    expectForce();
}

TEST_F(Formations, ABattleInTheArenaUsesTheNewFormation) {
    open("CCAthleticsDialog");
    tap("d900.png");  // the arena's button to change the formation
    drag(First, Middle);
    tap(CloseDialog);
    tap("d904.png");  // the arena's button to save the defence
    tap("OK");
    tap("Fight");
    stage.run(0.5f);
    tap("d629.png");  // closes the duel, which comes before the battle
    stage.run(1);
    auto* field = dynamic_cast<CCPersonerBattleLayer*>(stage.scene()->getChildByTag(CCPersonerBattleLayer::Tag));
    ASSERT_TRUE(field);
    const bool attacker = true;  // the player
    for (const auto& [position, id] : generals()) {
        ASSERT_TRUE(field->troop(attacker, position).general) << position;
        EXPECT_EQ(field->troop(attacker, position).general->generalId, id);
    }
    EXPECT_EQ(generals()[MiddlePlace], firstInList());
}

TEST_F(Formations, ADoubleTapInTheListPlacesAGeneralOnTheSelectedPlace) {
    openFormations();
    stage.tap(Bottom);
    tapTwice(First);
    EXPECT_EQ(generals()[BottomPlace], firstInList());
    tapTwice(Second);
    EXPECT_EQ(generals()[BottomPlace], secondInList());
}

TEST_F(Formations, ADoubleTapInTheListDoesNotTakeAPlacedGeneralOff) {
    openFormations();
    for (int i = 0; i < 2; ++i) {
        tapTwice(First);  // The top place is selected.
        EXPECT_EQ(generals()[TopPlace], firstInList());
    }
}

TEST_F(Formations, ADoubleTapOnTheBoardTakesAGeneralOff) {
    openFormations();
    tapTwice(Top);
    EXPECT_EQ(generals(), (Places{{MiddlePlace, General1}, {BottomPlace, General3}}));
}

TEST_F(PhoneTest, ADoubleTapTakesAGeneralOutOfTheFormation) {
    open("CCFormationDialog");
    const auto onBoard = [] { return GlobelValue::formations[1]->places.size(); };
    const size_t before = onBoard();
    stage.hasFinger = true;  // The finger moves a little during each tap. This must not count as dragging.
    stage.tapTwice(Middle);
    stage.settle();
    EXPECT_EQ(onBoard(), before - 1);
}

TEST_F(Formations, TheTakeOffButtonRemovesThePlacedGeneral) {
    openFormations();
    tap("Place");
    EXPECT_EQ(generals()[TopPlace], firstInList());
    expect({"Power"});  // the notice that his fight force has changed
    tap("Take off");
    EXPECT_EQ(generals(), (Places{{MiddlePlace, General1}, {BottomPlace, General3}}));
    expect({"Place"});
}

TEST_F(Formations, TheButtonStillOffersToPlaceAGeneralIfTheServerRefuses) {
    openFormations();
    const Packet_S2C_FormationGenaralChangeRes refused{.formationId = 1,
                                                       .result = refused.Refused,
                                                       .generalId = firstInList(),
                                                       .position = TopPlace,
                                                       .partnerId = General2};
    stage.server(on(C_2_S_FORMATION_GENARAL_BATTLE, sends(S_2_C_FORMATION_GENARAL_CHANGE_RES, refused)));
    tap("Place");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_FormationGenaralBattle>());
    expect({"Place"});
}

TEST_F(Formations, AnotherFormationChangesTheFightForceOnlyWhenThePlayerUsesIt) {
    openFormations();
    tap(CraneWings);
    const int32_t before = force();
    drag(First, Middle);
    EXPECT_EQ(generals(CraneWingsId), (Places{{MiddlePlace, firstInList()}}));
    EXPECT_EQ(force(), before);
    tap("Use");
    EXPECT_LT(force(), before);  // one general is weaker than the three of the wild geese
}

TEST_F(Formations, TheUseButtonAppearsOnlyForAFormationThatIsNotInUse) {
    openFormations();
    EXPECT_FALSE(stage.shows("Use"));
    tap(CraneWings);
    expect({"Crane wings", "Use"});
    tap("Use");
    EXPECT_EQ(GlobelValue::allFormationInfo.activeId, CraneWingsId);
    EXPECT_FALSE(stage.shows("Use"));
}

TEST_F(Formations, TheConfidantsTabStaysClosedIfTheMainBuildingsLevelIsTooLow) {
    openConfidants(119);
    expect({"You need a confidant and a main building of level 120"});
    expect({"Wild geese", "Place"});  // the formation of generals
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LoadAllBosomFriendBattle>());
}

TEST_F(Formations, AConfidantCanBeDraggedToAnotherPlaceAndOffTheBoard) {
    openConfidants();
    ASSERT_EQ(confidants(), (Places{{MiddlePlace, Confidant1}}));
    drag(Middle, Top);
    EXPECT_EQ(confidants(), (Places{{TopPlace, Confidant1}}));
    EXPECT_EQ(stage.lastSent<Packet_C2S_BosomFriendBattle>().places.size(), 1u);  // she has left her old place
    drag(Top, Outside);
    EXPECT_EQ(confidants(), (Places{}));
}

TEST_F(Formations, TheArrangeButtonPlacesAllConfidantsOnTheBoard) {
    openConfidants();
    tap("Arrange");
    EXPECT_EQ(confidants(), (Places{{TopPlace, Confidant1}, {MiddlePlace, Confidant2}}));
    expect({"2"});  // the number of confidants on the board
}

TEST_F(Formations, ATapOnAConfidantShowsHerCard) {
    const char* const bonusOfSecond = "+1.5%";  // 0.15% for each point of her happiness
    openConfidants();
    EXPECT_FALSE(stage.mentions(bonusOfSecond));
    tap(Second);
    EXPECT_TRUE(stage.mentions(bonusOfSecond));
    tap(Middle);  // the first confidant, on the board
    EXPECT_FALSE(stage.mentions(bonusOfSecond));
}

TEST_F(Formations, ConfidantsOnTheBoardSwapPlacesWhenOneIsDraggedOntoAnother) {
    openConfidants();
    tap("Arrange");
    drag(Middle, Top);
    EXPECT_EQ(confidants(), (Places{{TopPlace, Confidant2}, {MiddlePlace, Confidant1}}));
}

TEST_F(Formations, TheGeneralsTabShowsTheFormationOfGeneralsAgain) {
    openConfidants();
    expect({"Arrange", "Gives"});      // what the confidant gives
    EXPECT_FALSE(stage.shows("Ldr"));  // an attribute of generals
    tap("Generals");
    expect({"Wild geese", "Place", "Ldr"});
    EXPECT_FALSE(stage.shows("Arrange") || stage.shows("Pairs") || stage.shows("Gives"));
}

TEST_F(Formations, ConfidantsCanStillBeMovedAfterAnotherSceneWasShown) {
    openConfidants();
    CCDirector::shared().pushScene(make<CCScene>());  // as if the player watched a battle
    stage.run(0.5f);
    CCDirector::shared().popScene();
    stage.settle();
    drag(Middle, Top);
    EXPECT_EQ(confidants(), (Places{{TopPlace, Confidant1}}));
}

TEST_F(Formations, ANewFormationOfConfidantsIsAddedWhileTheirPageIsOpen) {
    openConfidants();
    // The player has two formations of confidants so far.
    const Packet_S2C_BosomFriendBattle newFormation{.formationId = 3,
                                                    .places = {{.position = TopPlace, .generalId = Confidant1}}};
    arrives(sends(S_2_C_BOSOM_FRIEND_BATTLE, newFormation));
    EXPECT_EQ(places(GlobelValue::s_allBosomFriendBattleMap[3]), (Places{{TopPlace, Confidant1}}));
}

TEST_F(Formations, ADoubleTapOnThePlaceButtonDoesNotTakeTheGeneralOffAgain) {
    openFormations();
    stage.moveServer(0.05);  // The reply arrives between the two taps.
    const CCPoint button = stage.placeOf("Place");
    stage.tap(button);
    stage.run(0.2f);
    tap(button);
    EXPECT_EQ(generals()[TopPlace], firstInList());
}

TEST_F(Formations, AGeneralWhoAdvancesKeepsHisPlaceInTheFormation) {
    openFormations(putsAtTop(11));
    // General 11 advances and becomes general 111.
    arrives(
        "player.generals[111] = newGeneral(111, 16) player.generals[111].name = 'Bold Gao' replaceGeneral(11, 111) "
        "local mainGeneral = 1 send(S_2_C_GENERAL_EPIPHANY, u32(11), u32(mainGeneral), general(player.generals[111]))");
    stage.settle();
    EXPECT_EQ(generals()[TopPlace], 111u);
    selectGeneralAtTop();
    expect({"Bold Gao16 lv"});  // his name and his level
}

TEST_F(Formations, AGeneralSelectedOnTheBoardCanBeFed) {
    openFormations(putsAtTop(11));
    selectGeneralAtTop();  // general 11. Only generals who can advance can be fed
    const char* const feed = "c242_1.png";
    tap(feed);
    expect({"CCSecondEpiphqnyDialog", "Feed all"});
}

// The player continues before the server has replied.
struct QuickFormationChanges : Formations {};

TEST_F(QuickFormationChanges, SeveralQuickMovesOfConfidantsAllTakeEffect) {
    openConfidants();
    stage.moveServer(0.5);
    dragQuickly(Middle, Top);
    dragQuickly(Second, Middle);
    dragQuickly(Top, Bottom);
    stage.settle();
    EXPECT_EQ(confidants(), (Places{{BottomPlace, Confidant1}, {MiddlePlace, Confidant2}}));
}

// The button must change before the reply arrives. Otherwise the player couldn't see that a second tap undoes the
// first.
TEST_F(QuickFormationChanges, TheTakeOffButtonOfAConfidantBecomesThePlaceButtonBeforeTheReply) {
    openConfidants();
    stage.moveServer(1);
    stage.tap("Take off");
    stage.run(0.1f);
    expect({"Place"});
}

TEST_F(QuickFormationChanges, DraggingWhileTheConfidantsLoadDoesNotPlaceAGeneralAmongThem) {
    openConfidants();  // so the game already knows them from an earlier visit
    tap(CloseDialog);
    openFormations();
    stage.moveServer(1);
    stage.tap("Confidants");
    stage.run(0.4f);
    drag(Bottom, Top);  // The generals' tab has a general at the bottom.
    EXPECT_EQ(confidants(), (Places{{MiddlePlace, Confidant1}}));
}

TEST_F(QuickFormationChanges, AReopenedDialogShowsThatAGeneralWasJustTakenOff) {
    // The dialog also shows the formation's level. It must differ from the number of generals.
    const std::string raisesFormationToLevel7 = "player.technologies[3] = 7 ";
    openFormations(raisesFormationToLevel7 + sendsFormations);
    expect({"3"});  // the number of generals
    stage.moveServer(1);
    tapTwice(Top);
    stage.tap(CloseDialog);
    stage.run(0.1f);
    openFormations();
    stage.run(0.1f);
    expect({"2"});
}

TEST_F(QuickFormationChanges, TwoQuickChangesToAFormationBothTakeEffect) {
    openFormations();
    stage.moveServer(1);
    dragQuickly(Bottom, Outside);
    dragQuickly(Top, Bottom);
    stage.settle();
    EXPECT_EQ(generals(), (Places{{MiddlePlace, General1}, {BottomPlace, General2}}));
    expectForce();
}

TEST_F(QuickFormationChanges, TheFightForceFollowsAPlacedGeneralEvenIfTheDialogIsClosedBeforeTheReply) {
    openFormations();
    stage.moveServer(1);
    dragQuickly(First, Middle);
    tap(CloseDialog);
    expectForce();
}

TEST_F(QuickFormationChanges, TheFightForceFollowsTheUsedFormationEvenIfTheDialogIsClosedBeforeTheReply) {
    openFormations();
    tap(CraneWings);
    stage.moveServer(1);
    stage.tap("Use");
    tap(CloseDialog);
    expectForce();
}

TEST_F(QuickFormationChanges, ALateReplyToTheUseButtonDoesNotSwitchTheShownFormation) {
    openFormations();
    tap(CraneWings);
    stage.moveServer(1);
    stage.tap("Use");
    stage.run(0.4f);
    stage.tap(WildGeese);
    stage.settle();
    expect({"Wild geese", "Use"});
}

TEST_F(QuickFormationChanges, ScrollingTwiceIsNotTakenForADoubleTap) {
    openFormations();
    for (int i = 0; i < 2; ++i) {
        stage.touchDown(First);
        stage.touchMove(First + CCPoint{0, -50});
        stage.touchUp(First + CCPoint{0, -50});
        stage.run(0.2f);
    }
    stage.settle();
    EXPECT_EQ(generals(), (Places{{TopPlace, General2}, {MiddlePlace, General1}, {BottomPlace, General3}}));
}

// A double tap would place the general at the top, which is the selected place.
TEST_F(QuickFormationChanges, DraggingTheSameGeneralTwiceIsNotTakenForADoubleTap) {
    openFormations();
    dragQuickly(First, Locked, 0.1f);  // has no effect
    drag(First, Bottom);
    EXPECT_EQ(generals(), (Places{{TopPlace, General2}, {MiddlePlace, General1}, {BottomPlace, firstInList()}}));
}

TEST_F(QuickFormationChanges, AGeneralDraggedWhileTheTabChangesIsNotPlacedAmongConfidants) {
    openConfidants();  // unlocks the confidants' tab
    tap("Generals");
    pickUp(First);
    stage.touchMove(Top);
    const CCPoint confidantsTab{460, 417};
    const int otherFinger = 1;
    stage.touchDown(confidantsTab, otherFinger);
    stage.touchUp(confidantsTab, otherFinger);
    stage.run(0.3f);
    expect({"Arrange"});  // the confidants' tab is open
    stage.touchUp(Top);
    stage.settle();
    EXPECT_EQ(confidants(), (Places{{MiddlePlace, Confidant1}}));
}

TEST_F(QuickFormationChanges, TheConfidantsTabStaysOpenEvenIfTheFormationsLoadLate) {
    openConfidants();  // so the game already knows them from an earlier visit
    tap(CloseDialog);
    // Loses the request of `reloadFormations`, and the one that the dialog sends when it opens.
    lose(stage, Packet_C2S_AllFormationInfo::cmdId);
    lose(stage, Packet_C2S_AllFormationInfo::cmdId);
    reloadFormations();  // forgets the formations, and requests them again
    open("CCFormationDialog");
    tap("Confidants");
    arrives(sendsFormations);
    stage.settle();
    expect({"Arrange"});  // only the page of the confidants has this button
}

// General 1 is in both formations. When he leaves the second one, which isn't in use, the player's fight force must
// still include him.
TEST_F(QuickFormationChanges, ChangingAnUnusedFormationDoesNotAffectTheFightForce) {
    openFormations();
    tap(CraneWings);
    drag(Second, Middle);  // takes the place of general 1
    expectForce();
    tap(WildGeese);
    drag(First, Top);  // a change to the formation in use still counts
    expectForce();
}

TEST_F(QuickFormationChanges, AnUnusedFormationAddsNothingToTheFightForceEvenIfThePlayerSwitchesBeforeTheReply) {
    openFormations();
    stage.tap("Place");  // in the formation in use
    tap(CraneWings);
    expectForce();
    stage.tap("Place");  // in the unused formation
    tap(WildGeese);
    expectForce();
}

// Each row of the list pairs a general with a confidant. The player drags generals there from the column on the right,
// and confidants from the column on the left. At the beginning, the general 1 is alone in the first row, and the second
// row is empty.
struct ConfidantPairs : Formations {
    static constexpr CCPoint rows[] = {{400, 360}, {400, 265}}, firstGeneral{710, 370}, secondGeneral{710, 275},
                             firstConfidant = First, secondConfidant = Second;

    void openPairs(const std::string& before = "") {
        openConfidants();
        stage.server(before);
        stage.tap("Pairs");
        stage.run(0.5f);
    }
    // Returns the general and the confidant in this row.
    using Pair = std::pair<uint32_t, uint32_t>;
    static Pair pair(size_t row) {
        const auto& [general, confidant] = GlobelValue::s_bosomFriendBindGeneral.rows.at(row);
        return {general, confidant};
    }
    static inline const std::string FirstPairIsComplete = "player.bindings[1] = { general = 1, woman = 1 } ";
    void scrollToTheEnd() { dragVia({400, 150}, {400, 300}, {400, 400}); }
};

TEST_F(ConfidantPairs, AConfidantCanBePairedOnlyAfterAGeneralIsChosen) {
    openPairs();
    drag(firstConfidant, rows[1]);
    expect({"Choose the general first"});
    EXPECT_EQ(pair(1), (Pair{Nobody, Nobody}));
    drag(firstGeneral, rows[1]);
    drag(firstConfidant, rows[1]);
    EXPECT_EQ(pair(1), (Pair{firstInList(), Confidant1}));
}

TEST_F(ConfidantPairs, TheBackButtonShowsTheFormationOfConfidantsAgain) {
    openPairs();
    const std::string general = GlobelValue::generalList[0]->name.str();
    expect({general.c_str()});  // in the column on the right
    EXPECT_FALSE(stage.shows("Take off") || stage.shows("Wild geese"));
    tap("Back");
    expect({"Arrange", "Pairs", "Take off", "Wild geese"});
    EXPECT_FALSE(stage.shows("Back") || stage.shows("Another pair") || stage.shows(general));
}

TEST_F(ConfidantPairs, OnlyADoubleTapDissolvesAPair) {
    openPairs(FirstPairIsComplete);
    stage.tap(rows[0]);
    expect({"Tap once more to part them"});
    stage.run(2.1f);  // too long for a double tap, which may take two seconds in this list
    stage.tap(rows[0]);
    stage.run(0.5f);
    EXPECT_EQ(pair(0), (Pair{General1, Confidant1}));
    tap(rows[0]);  // soon enough after the last tap
    EXPECT_EQ(pair(0), (Pair{Nobody, Nobody}));
}

TEST_F(ConfidantPairs, TwoMorePairsOfGeneralAndConfidantCanBeBought) {
    openPairs();
    for (const char* question : {"Another pair costs 200 gold. Do you want to buy it?",
                                 "Another pair costs 400 gold. Do you want to buy it?"}) {
        scrollToTheEnd();
        tap(BuyPair);
        expect({question});
        tap("OK");
    }
    EXPECT_EQ(GlobelValue::s_bosomFriendBindGeneral.rows.size(), 2u + 2u);  // he begins with two
    scrollToTheEnd();
    EXPECT_FALSE(stage.shows(BuyPair));
}

TEST_F(ConfidantPairs, APairCannotBeBoughtWithTooLittleGold) {
    openPairs();
    GlobelValue::charInfo.gold = 199;  // The pair costs 200.
    tap(BuyPair);
    tap("OK");
    expect({"You have not enough gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BosomFriendBindNumAdd>());
    GlobelValue::charInfo.gold = 200;
    tap(BuyPair), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BosomFriendBindNumAdd>());
}

TEST_F(ConfidantPairs, QuickTapsDoNotBuyMorePairsThanAllowed) {
    openPairs("player.boughtBindings = 1");  // Only one more pair can be bought.
    tap(BuyPair);
    stage.run(0.4f);
    stage.tap("OK");
    stage.tap(BuyPair);  // opens the question again before the server replies
    stage.settle();
    tap("OK");
    EXPECT_EQ(stage.timesSent<Packet_C2S_BosomFriendBindNumAdd>(), 1);
}

TEST_F(ConfidantPairs, AGeneralAndAConfidantCanBePairedInQuickSuccession) {
    openPairs();
    stage.moveServer(0.5);
    dragQuickly(secondGeneral, rows[1]);
    dragQuickly(secondConfidant, rows[1]);
    stage.settle();
    EXPECT_EQ(pair(1), (Pair{secondInList(), Confidant2}));
}

TEST_F(ConfidantPairs, QuickChangesToSeveralPairsAllTakeEffect) {
    openPairs();
    stage.moveServer(1);
    dragQuickly(secondGeneral, rows[1]);
    dragQuickly(firstGeneral, rows[0]);
    dragQuickly(secondConfidant, rows[1]);
    stage.settle();
    EXPECT_EQ(pair(0), (Pair{firstInList(), Nobody}));
    EXPECT_EQ(pair(1), (Pair{secondInList(), Confidant2}));
}

TEST_F(ConfidantPairs, AConfidantCanBelongToOnlyOnePair) {
    openPairs(FirstPairIsComplete);
    drag(secondGeneral, rows[1]);
    drag(firstConfidant, rows[1]);
    EXPECT_EQ(pair(0), (Pair{General1, Nobody}));
    EXPECT_EQ(pair(1), (Pair{secondInList(), Confidant1}));
}

// Checks the sample server, on which other tests rely.
TEST_F(ConfidantPairs, TheBonusOfAConfidantStaysTheSameWhenSheChangesHerGeneral) {
    openPairs(FirstPairIsComplete + "playerLevel = function() return 120 end");  // Confidants help from this level on.
    const char* const bonus = "confidantSpirit()";
    const std::string before = stage.atServer(bonus);
    EXPECT_NE(before, "0");
    drag(secondGeneral, rows[1]);
    drag(firstConfidant, rows[1]);
    EXPECT_EQ(stage.atServer(bonus), before);
}

TEST_F(ConfidantPairs, TheConfidantOfADissolvedPairDoesNotJoinTheNextGeneral) {
    openPairs(FirstPairIsComplete);
    stage.moveServer(0.5);
    stage.tap(rows[0]);
    stage.run(0.4f);
    stage.tap(rows[0]);  // a double tap dissolves the pair
    stage.run(0.1f);
    dragQuickly(secondGeneral, rows[0]);
    stage.settle();
    EXPECT_EQ(pair(0), (Pair{secondInList(), Nobody}));
}

TEST_F(ConfidantPairs, APairCanBeBoughtEvenIfTheListChangesBeforeThePlayerConfirms) {
    openPairs();
    stage.moveServer(0.5);
    dragQuickly(firstGeneral, rows[1]);  // changes the list when the reply arrives
    stage.tap(BuyPair);
    stage.run(1);
    tap("OK");
    EXPECT_EQ(GlobelValue::s_bosomFriendBindGeneral.rows.size(), 2u + 1u);  // he begins with two
}

TEST_F(ConfidantPairs, BuyingAPairAsksAgainIfThePriceHasRisen) {
    openPairs();
    stage.moveServer(1);
    stage.tap(BuyPair);
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(BuyPair);
    stage.run(2);  // The first purchase succeeds, while the question still shows the old price.
    tap("OK");
    expect({"Another pair costs 400 gold. Do you want to buy it?"});
    EXPECT_EQ(stage.atServer("player.boughtBindings"), "1");
}

TEST_F(ConfidantPairs, NoMorePairsAreOfferedIfTwoWereBoughtEarlier) {
    openPairs("player.boughtBindings = 2");
    EXPECT_FALSE(stage.shows(BuyPair));
}

TEST_F(ConfidantPairs, AnEmptyListOfPairsIsNotRequestedAgain) {
    const std::string sendsEmptyList =
        sends(S_2_C_BOSOM_FRIEND_BIND_GENERAL, Packet_S2C_BosomFriendBindGeneral{}) +
        sends(S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM, Packet_S2C_BosomFriendBindGeneralNum{});
    openPairs(on(C_2_S_BOSOM_FRIEND_BIND_NUM_INFO, sendsEmptyList));
    stage.sent.clear();
    stage.run(1);
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(ConfidantPairs, GeneralsCanBeDroppedOnlyOnVisibleRowsOfTheList) {
    openPairs("for row = 2, 5 do player.bindings[row] = { general = 0, woman = 0 } end");  // empty rows
    drag(secondGeneral, {400, 50});  // on the fourth row, but below the visible part of the list
    EXPECT_EQ(pair(3), (Pair{Nobody, Nobody}));
    scrollToTheEnd();
    const CCPoint fourthRow{400, 330};  // after scrolling
    drag(secondGeneral, fourthRow);
    drag(secondConfidant, fourthRow);
    EXPECT_EQ(pair(3), (Pair{secondInList(), Confidant2}));
}

}  // namespace
