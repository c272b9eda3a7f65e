// Tests the formations against the answers in peer/answers/formations.lua and bosom_formations.lua.

#include "state/formations.h"

#include <gtest/gtest.h>

#include "net/BattleRecords.h"
#include "net/messages/bosom_formations.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/bosom_formations.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

using Places = std::map<int, uint32_t>;  // the id of the general or confidant on each place

// Points on the screen. `Top`, `Middle` and `Bottom` are the open places 2, 5 and 8 of the first formation. `First` and
// `Second` are the first two people in the column on the left.
constexpr CCPoint Top{482, 336}, Middle{482, 236}, Bottom{482, 136}, Locked{382, 336}, Outside{230, 440};
constexpr CCPoint First{72, 370}, Second{72, 275};
constexpr char BuyPair[] = "c354.png";
constexpr char WildGeese[] = "UI/a/a211_1.png", CraneWings[] = "UI/a/a211_2.png";  // the first two formations

// A script that makes the server send all formations
const std::string sendsFormations = "received(player.link, u32(C_2_S_FORMATION_INFO)) ";

struct Formations : PlayerTest {
    void enter(const std::string& changes = "") { open("CCFormationDialog", changes); }
    void enterFriends(uint16_t mainLevel = 120) {
        stage.server("received(player.link, u32(C_2_S_BOSOM_FRIEND_INFO))");
        stage.settle();
        GlobelValue::buildings[0]->level = mainLevel;
        enter("player.friends[2] = { id = 2, level = 1, happiness = 10 }");
        tap("Confidants");
    }
    void drag(CCPoint from, CCPoint to, float secondsToNext) {
        stage.touchDown(from);
        stage.frame();
        stage.touchMove({from.x + 25, from.y});
        stage.frame();
        stage.touchMove(to);
        stage.frame();
        stage.touchUp(to);
        stage.run(secondsToNext);
    }
    void drag(CCPoint from, CCPoint to) {
        drag(from, to, 0);
        stage.settle();
    }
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
    static Places generals(uint32_t id = 1) { return places(*GlobelValue::formations[id]); }
    static uint32_t listed(size_t i) { return GlobelValue::generalList[i]->generalId; }
};

TEST_F(Formations, GeneralsOnTheBoardSwapPlacesWhenOneIsDraggedOntoAnother) {
    enter();
    const uint32_t newcomer = listed(0);
    ASSERT_EQ(generals(), (Places{{2, 2}, {5, 1}, {8, 3}}));

    drag(First, Middle);
    EXPECT_EQ(generals(), (Places{{2, 2}, {5, newcomer}, {8, 3}}));
    drag(Middle, Top);
    EXPECT_EQ(generals(), (Places{{2, newcomer}, {5, 2}, {8, 3}}));

    stage.sent.clear();
    drag(Bottom, Bottom + CCPoint{10, 0});
    drag(First, Locked);
    EXPECT_TRUE(stage.sent.empty());

    drag(Bottom, Outside);
    EXPECT_EQ(generals(), (Places{{2, newcomer}, {5, 2}}));
    EXPECT_EQ(CCDataTools::resetFormationPower(),
              CCDataTools::getGeneralForceById(newcomer) + CCDataTools::getGeneralForceById(2));
}

TEST_F(Formations, APlacedGeneralCountsOnlyOnceForTheFightForce) {
    enter("player.formations[1].places[8] = nil " + sendsFormations);
    // The new fight force arrives before the reply.
    stage.server(
        on(C_2_S_FORMATION_GENARAL_BATTLE,
           "local id, general, place = message:u32(), message:u32(), message:u8() "
           "player.formations[id].places[place] = general sendForce() "
           "send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(id), u8(0), u32(general), u8(place), i32(-1), u8(0))"));
    drag(First, Bottom);
    EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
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
    for (const auto& [position, id] : generals()) {
        ASSERT_TRUE(field->troop(true, position).general) << position;
        EXPECT_EQ(field->troop(true, position).general->generalId, id);
    }
    EXPECT_EQ(generals()[5], listed(0));
    CCPersonerBattleScene::leave();
    stage.run(0.3f);
}

TEST_F(Formations, ADoubleTapPlacesAGeneralOrTakesHimOff) {
    enter();
    stage.tap(Bottom);
    stage.run(0.7f);
    tapTwice(First);
    EXPECT_EQ(generals()[8], listed(0));
    tapTwice(First);  // this general is already on the selected place
    EXPECT_EQ(generals()[8], listed(0));
    tapTwice(Second);
    EXPECT_EQ(generals()[8], listed(1));
    tapTwice(Top);
    EXPECT_EQ(generals().count(2), 0u);
}

TEST_F(PhoneTest, ADoubleTapTakesAGeneralOutOfTheFormation) {
    open("CCFormationDialog");
    const auto onBoard = [] { return GlobelValue::formations[1]->places.size(); };
    const size_t before = onBoard();
    stage.hasFinger = true;
    stage.tapTwice({Middle.x * 3, Middle.y * 2.25f});
    stage.settle();
    EXPECT_EQ(onBoard(), before - 1);
}

TEST_F(Formations, TheTakeOffButtonRemovesThePlacedGeneral) {
    enter();
    tap("Place");
    EXPECT_EQ(generals()[2], listed(0));
    tap("Take off");
    EXPECT_EQ(generals().count(2), 0u);
    expect({"Place"});
    // The server refuses. The button must still offer to place the general.
    stage.server(
        on(C_2_S_FORMATION_GENARAL_BATTLE,
           "local formation, isRefused = 1, 1 "
           "send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(formation), u8(isRefused), u32(0), u8(0), i32(-1), u8(0))"));
    tap("Place");
    expect({"Place"});
}

TEST_F(Formations, AnotherFormationChangesTheFightForceOnlyWhenThePlayerUsesIt) {
    enter();
    EXPECT_FALSE(stage.shows("Use"));
    tap(CraneWings);
    expect({"Crane wings"});
    const int32_t force = CCDataTools::resetFormationPower();
    drag(First, Middle);
    EXPECT_EQ(generals(2), (Places{{5, listed(0)}}));
    EXPECT_EQ(CCDataTools::resetFormationPower(), force);  // this formation is not in use yet
    tap("Use");
    EXPECT_EQ(GlobelValue::allFormationInfo.activeId, 2u);
    EXPECT_LT(CCDataTools::resetFormationPower(), force);
    EXPECT_FALSE(stage.shows("Use"));
}

TEST_F(Formations, TheConfidantsTabStaysClosedIfTheMainBuildingsLevelIsTooLow) {
    enterFriends(119);
    expect({"You need a confidant and a main building of level 120", "Place"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LoadAllBosomFriendBattle>());
}

TEST_F(Formations, TheArrangeButtonPlacesAConfidantOnTheBoard) {
    enterFriends();
    const auto friends = [] { return places(GlobelValue::s_allBosomFriendBattleMap[1]); };
    ASSERT_EQ(friends(), (Places{{5, 1}}));
    drag(Middle, Top);
    EXPECT_EQ(friends(), (Places{{2, 1}}));
    EXPECT_EQ(stage.lastSent<Packet_C2S_BosomFriendBattle>().places.size(), 1u);
    drag(Top, Outside);
    EXPECT_EQ(friends(), (Places{}));
    tap("Arrange");
    EXPECT_EQ(friends()[2], 1u);
    tap("Generals");
    expect({"Wild geese", "Place"});
    tap("Confidants");
    const Packet_S2C_BosomFriendBattle newFormation{.formationId = 3, .places = {{.position = 1, .generalId = 1}}};
    stage.server(sends(S_2_C_BOSOM_FRIEND_BATTLE, newFormation));
    stage.settle();
    EXPECT_EQ(GlobelValue::s_allBosomFriendBattleMap[3].id, 3u);
}

TEST_F(Formations, AConfidantCanBePairedOnlyAfterAGeneralIsChosen) {
    constexpr CCPoint firstRow{400, 360}, secondRow{400, 265}, general{710, 370};
    enterFriends();
    tap("Pairs");
    const auto& rows = GlobelValue::s_bosomFriendBindGeneral.rows;
    drag(First, secondRow);
    expect({"Choose the general first"});
    drag(general, secondRow);
    drag(First, secondRow);
    EXPECT_EQ(rows[1].generalId, listed(0));
    EXPECT_EQ(rows[1].womanId, 1u);

    stage.tap(firstRow);
    stage.run(2.1f);
    stage.tap(firstRow);
    EXPECT_NE(rows[0].generalId, 0u);
    stage.run(0.5f);
    tap(firstRow);
    EXPECT_EQ(rows[0].generalId, 0u);
}

TEST_F(Formations, TwoMorePairsOfGeneralAndConfidantCanBeBought) {
    enterFriends();
    tap("Pairs");
    for (const char* question : {"Another pair costs 200 gold. Do you want to buy it?",
                                 "Another pair costs 400 gold. Do you want to buy it?"}) {
        stage.touchDown({400, 150});
        stage.touchMove({400, 400});
        stage.touchUp({400, 400});
        stage.run(1);
        tap(BuyPair);
        expect({question});
        const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 199);
        tap("OK");
        expect({"You have not enough gold."});
        GlobelValue::charInfo.gold = gold;
        tap(BuyPair);
        tap("OK");
    }
    EXPECT_EQ(GlobelValue::s_bosomFriendBindGeneral.rows.size(), 4u);
    EXPECT_FALSE(stage.shows("Another pair"));
}

TEST_F(Formations, QuickTapsBuyOnlyOnePairOfGeneralAndConfidant) {
    enterFriends();
    arrives("player.boughtBindings = 1 " +
            sends(S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM, Packet_S2C_BosomFriendBindGeneralNum{.boughtRows = 1}));
    tap("Pairs");
    dragVia({400, 150}, {400, 300}, {400, 400});
    tap(BuyPair);
    stage.run(0.4f);
    stage.tap("OK");
    stage.tap(BuyPair);  // opens the question again before the server answers
    stage.settle();
    tap("OK");
    EXPECT_EQ(stage.timesSent<Packet_C2S_BosomFriendBindNumAdd>(), 1);
}

TEST_F(Formations, OnlyTheFormationInUseAddsToTheFightForce) {
    enter();
    const auto expectForce = [this] {
        EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
    };
    stage.tap("Place");
    tap(CraneWings);
    expectForce();
    stage.tap("Place");
    tap(WildGeese);
    expectForce();
}

TEST_F(Formations, ADoubleTapOnThePlaceButtonDoesNotTakeTheGeneralOffAgain) {
    enter();
    stage.moveServer(0.05);
    const CCPoint button = stage.placeOf("Place");
    stage.tap(button);
    stage.run(0.2f);
    tap(button);
    EXPECT_EQ(generals()[2], listed(0));
}

TEST_F(Formations, AGeneralWhoAdvancesKeepsHisPlaceInTheFormation) {
    enter("player.formations[1].places[2] = 11 " + sendsFormations);
    // General 11 becomes general 111.
    arrives(
        "local one = player.generals[11] player.generals[11], player.generals[111] = nil, one"
        " one.id, one.name, player.formations[1].places[2] = 111, 'Bold Gao', 111"
        " send(S_2_C_GENERAL_EPIPHANY, u32(11), u32(1), general(one))");
    stage.settle();
    tap(Bottom);
    tap(Top);
    expect({"Bold Gao16 lv"});
}

TEST_F(Formations, AGeneralSelectedOnTheBoardCanBeFed) {
    enter("player.formations[1].places[2] = 11 " + sendsFormations);
    tap(Bottom);
    tap(Top);
    tap("c242_1.png");  // the button to feed him
    expect({"CCSecondEpiphqnyDialog", "Feed all"});
}

struct QuickFormationChanges : Formations {
    QuickFormationChanges() { stage.server("player.friends[2] = { id = 2, level = 1, happiness = 10 }"); }
    void move(CCPoint from, CCPoint to) { drag(from, to, 0.3f); }
    void expectForce(std::source_location line = std::source_location::current()) {
        EXPECT_EQ(std::to_string(CCDataTools::resetFormationPower()), stage.atServer("playerForce()")) << line.line();
    }
};

TEST_F(QuickFormationChanges, SeveralQuickMovesOfConfidantsAllTakeEffect) {
    enterFriends();
    stage.moveServer(0.5);
    move(Middle, Top);
    move(Second, Middle);
    move(Top, Bottom);
    stage.settle();
    EXPECT_EQ(places(GlobelValue::s_allBosomFriendBattleMap[1]), (Places{{8, 1}, {5, 2}}));
}
// The button must change before the answer arrives. Otherwise the player couldn't see that a second tap undoes the
// first.
TEST_F(QuickFormationChanges, TheTakeOffButtonOfAConfidantBecomesThePlaceButtonBeforeTheReply) {
    enterFriends();
    stage.moveServer(1);
    stage.tap("Take off");
    stage.run(0.1f);
    expect({"Place"});
}
TEST_F(QuickFormationChanges, ConfidantsCanStillBeMovedAfterAnotherSceneWasShown) {
    enterFriends();
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.5f);
    CCDirector::shared().popScene();
    stage.settle();
    drag(Middle, Top);
    EXPECT_EQ(places(GlobelValue::s_allBosomFriendBattleMap[1]), (Places{{2, 1}}));
}
TEST_F(QuickFormationChanges, DraggingWhileTheConfidantsLoadDoesNotPlaceAGeneralAmongThem) {
    enterFriends();
    tap(CloseDialog);
    enter();
    stage.moveServer(1);
    stage.tap("Confidants");
    stage.run(0.4f);
    drag(Bottom, Top);
    EXPECT_EQ(places(GlobelValue::s_allBosomFriendBattleMap[1]), (Places{{5, 1}}));
}

TEST_F(QuickFormationChanges, AReopenedDialogShowsThatAGeneralWasJustTakenOff) {
    enter("player.technologies[3] = 7 " + sendsFormations);  // otherwise the formation's level would be 2
    EXPECT_FALSE(stage.shows("2"));
    stage.moveServer(1);
    tapTwice(Top);
    stage.tap(CloseDialog);
    stage.run(0.1f);
    enter();
    stage.run(0.1f);
    expect({"2"});  // two of the three generals are left
}

TEST_F(QuickFormationChanges, AGeneralAndAConfidantCanBePairedInQuickSuccession) {
    constexpr CCPoint secondRow{400, 265}, secondGeneral{710, 275};
    enterFriends();
    tap("Pairs");
    stage.moveServer(0.5);
    move(secondGeneral, secondRow);
    move(Second, secondRow);
    stage.settle();
    const auto& pair = GlobelValue::s_bosomFriendBindGeneral.rows[1];
    EXPECT_EQ(std::pair(pair.generalId, pair.womanId), std::pair(listed(1), 2u));
}

struct ConfidantPairs : QuickFormationChanges {
    static constexpr CCPoint rows[] = {{400, 360}, {400, 265}}, firstGeneral{710, 370}, secondGeneral{710, 275};

    void enterPairs(const std::string& changes = "") {
        enterFriends();
        stage.server(changes);
        stage.tap("Pairs");
        stage.run(0.5f);
    }
    static std::pair<uint32_t, uint32_t> pair(size_t row) {
        const auto& [general, woman] = GlobelValue::s_bosomFriendBindGeneral.rows.at(row);
        return {general, woman};
    }
};

TEST_F(ConfidantPairs, QuickChangesToSeveralPairsAllTakeEffect) {
    enterPairs();
    stage.moveServer(1);
    move(secondGeneral, rows[1]);
    move(firstGeneral, rows[0]);
    move(Second, rows[1]);
    stage.settle();
    EXPECT_EQ(pair(0), std::pair(listed(0), 0u));
    EXPECT_EQ(pair(1), std::pair(listed(1), 2u));
}
TEST_F(ConfidantPairs, AConfidantCanBelongToOnlyOnePair) {
    enterPairs("player.bindings[1] = { general = 1, woman = 1 } playerLevel = function() return 120 end");
    // The bonus that the army gets from the pairs of a general and a confidant. Subtracts what the confidant adds as a
    // member of a formation.
    const char* const gain = "confidantSpirit() - rowOf(player.friends, 1, 'id').happiness * 0.2";
    EXPECT_EQ(stage.atServer(gain), "6");
    move(secondGeneral, rows[1]);
    stage.settle();
    move(First, rows[1]);
    stage.settle();
    EXPECT_EQ(pair(0), std::pair(1u, 0u));
    EXPECT_EQ(pair(1), std::pair(listed(1), 1u));
    EXPECT_EQ(stage.atServer(gain), "6");
}
TEST_F(ConfidantPairs, TheConfidantOfADissolvedPairDoesNotJoinTheNextGeneral) {
    enterPairs("player.bindings[1] = { general = 1, woman = 1 }");
    stage.moveServer(0.5);
    stage.tap(rows[0]);
    stage.run(0.4f);
    stage.tap(rows[0]);
    stage.run(0.1f);
    move(secondGeneral, rows[0]);
    stage.settle();
    EXPECT_EQ(pair(0), std::pair(listed(1), 0u));
}
TEST_F(ConfidantPairs, APairCanBeBoughtEvenIfTheListChangesBeforeThePlayerConfirms) {
    enterPairs();
    stage.moveServer(0.5);
    move(firstGeneral, rows[1]);
    stage.tap(BuyPair);
    stage.run(1);
    tap("OK");
    EXPECT_EQ(GlobelValue::s_bosomFriendBindGeneral.rows.size(), 3u);
}
TEST_F(ConfidantPairs, BuyingAPairAsksAgainIfThePriceHasRisen) {
    enterPairs();
    stage.moveServer(1);
    stage.tap(BuyPair);
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(BuyPair);
    stage.run(2);
    tap("OK");
    expect({"Another pair costs 400 gold. Do you want to buy it?"});
    EXPECT_EQ(stage.atServer("player.boughtBindings"), "1");
}
TEST_F(ConfidantPairs, NoMorePairsAreOfferedIfTwoWereBoughtEarlier) {
    enterPairs("player.boughtBindings = 2");
    EXPECT_FALSE(stage.shows(BuyPair));
}
TEST_F(ConfidantPairs, AnEmptyListOfPairsIsNotRequestedAgain) {
    enterPairs(
        on(C_2_S_BOSOM_FRIEND_BIND_NUM_INFO,
           sends(S_2_C_BOSOM_FRIEND_BIND_GENERAL, Packet_S2C_BosomFriendBindGeneral{}) +
               sends(S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM, Packet_S2C_BosomFriendBindGeneralNum{.boughtRows = 2})));
    stage.sent.clear();
    stage.run(1);
    EXPECT_TRUE(stage.sent.empty());
    EXPECT_FALSE(stage.shows(BuyPair));
}
TEST_F(ConfidantPairs, GeneralsCanBeDroppedOnlyOnVisibleRowsOfTheList) {
    enterPairs("for i = 2, 5 do player.bindings[i] = { general = 0, woman = 0 } end");
    drag(secondGeneral, {400, 50});  // on the fourth row, but below the visible part of the list
    EXPECT_EQ(pair(3), std::pair(0u, 0u));
    stage.touchDown(rows[1]);
    stage.touchMove({400, 470});
    stage.touchMove({400, 675});
    stage.touchUp({400, 675});
    stage.run(1);
    drag(secondGeneral, {400, 330});
    drag(Second, {400, 330});
    EXPECT_EQ(pair(3), std::pair(listed(1), 2u));
}

TEST_F(QuickFormationChanges, TwoQuickChangesToAFormationBothTakeEffect) {
    enter();
    stage.moveServer(1);
    move(Bottom, Outside);
    move(Top, Bottom);
    stage.settle();
    EXPECT_EQ(generals(), (Places{{5, 1}, {8, 2}}));
    expectForce();
}
TEST_F(QuickFormationChanges, AfterAFormationChangeTheFightForceIsRightEvenIfTheDialogWasClosed) {
    enter();
    stage.moveServer(1);
    move(First, Middle);
    tap(CloseDialog);
    expectForce();
    enter();
    tap(CraneWings);
    stage.tap("Use");
    tap(CloseDialog);
    expectForce();
}

TEST_F(QuickFormationChanges, ALateReplyToTheUseButtonDoesNotSwitchTheShownFormation) {
    enter();
    tap(CraneWings);
    stage.moveServer(1);
    stage.tap("Use");
    stage.run(0.4f);
    stage.tap(WildGeese);
    stage.settle();
    expect({"Wild geese", "Use"});
}

TEST_F(QuickFormationChanges, ScrollingOrDraggingIsNotTakenForADoubleTap) {
    enter();
    for (int i = 0; i < 2; ++i) {
        stage.touchDown(First);
        stage.touchMove(First + CCPoint{0, -50});
        stage.touchUp(First + CCPoint{0, -50});
        stage.run(0.2f);
    }
    stage.settle();
    EXPECT_EQ(generals(), (Places{{2, 2}, {5, 1}, {8, 3}}));
    drag(First, Locked, 0.1f);
    drag(First, Bottom);
    EXPECT_EQ(generals(), (Places{{2, 2}, {5, 1}, {8, listed(0)}}));
}

TEST_F(QuickFormationChanges, AGeneralDraggedWhileTheTabChangesIsNotPlacedAmongConfidants) {
    enterFriends();
    tap("Generals");
    stage.touchDown(First);
    stage.touchMove(First + CCPoint{25, 0});
    stage.touchMove(Top);
    const CCPoint confidantsTab{460, 417};
    stage.touchDown(confidantsTab, 1);
    stage.touchUp(confidantsTab, 1);
    stage.run(0.3f);
    stage.touchUp(Top);
    stage.settle();
    EXPECT_EQ(places(GlobelValue::s_allBosomFriendBattleMap[1]), (Places{{5, 1}}));
}

TEST_F(QuickFormationChanges, TheConfidantsTabStaysOpenEvenIfTheFormationsLoadLate) {
    enterFriends();
    tap(CloseDialog);
    // Loses the request of `reloadFormations`, and the one that the dialog sends when it opens.
    lose(stage, Packet_C2S_AllFormationInfo::cmdId);
    lose(stage, Packet_C2S_AllFormationInfo::cmdId);
    reloadFormations();
    open("CCFormationDialog");
    tap("Confidants");
    arrives(sendsFormations);
    stage.settle();
    expect({"Arrange"});
}

// General 1 is in both formations. When he leaves the second one, which isn't in use, the player's fight force must
// still include him.
TEST_F(QuickFormationChanges, ChangingAnUnusedFormationDoesNotAffectTheFightForce) {
    enter();
    tap(CraneWings);
    drag(Second, Middle);
    tap(WildGeese);
    drag(First, Top);
    expectForce();
}

}  // namespace
