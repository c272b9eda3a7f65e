#include "config/lookups/worldMap.h"
#include "engine/Clock.h"
#include "features/area/CAreaDialog.h"
#include "features/area/CCBattleFailedGuide.h"
#include "features/area/CCCityMoveGuideDialog.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/legion.h"
#include "state/area.h"
#include "state/campaign.h"
#include "state/GlobelValue.h"
#include "state/legion.h"
#include "state/world.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;
constexpr uint8_t Winter = 3;
constexpr uint8_t OwnSlot = 5;  // the place of the player's city on its page of the map
constexpr uint8_t EnemyCountry = 1, OwnCountry = 2;

// The card of a city on the area map. If a test changes nothing, the city belongs to Ma Chao, an enemy.
struct AreaCity : PlayerTest {
    AreaInfo_S2C city;
    Packet_S2C_AreaZoneInfo people{.level = 44, .lord = "Liu Bei", .portraitId = 1};  // the owner's lord and vassals

    AreaCity() {
        G::currWorldId = G::charInfo.worldId;
        city.slot = 4;
        city.owner = "Ma Chao";
        city.country = EnemyCountry;
    }
    ~AreaCity() override {
        G::currWorldId = 0;
        G::areaPage = 1;
        G::gameTime.season = 0;
        G::areaPartInfo = {};
    }
    void openCity() {
        G::areaPartInfo.cities = {{}, city};
        G::areaIndex = 1;
        stage.server(on(C_2_S_AREA_CITYINFO, sends(S_2_C_AREA_ZONE_INFO, people)));
        openCard();
    }
    // Opens the card of the city `G::areaIndex`.
    void openCard() {
        addToScene(make<CAreaDialog>())->setTag(CAreaDialog::Tag);
        stage.settle();
    }
    void closeCity() { stage.scene()->removeChildByTag(CAreaDialog::Tag); }
    // Loads the player's part of the area map.
    void loadMap() { arrives("asks(C_2_S_AREA_PARTLOAD, u32(player.world), u32(1))"); }
    void setLevel(int level) { G::buildings[0]->level = uint16_t(level); }
    static constexpr uint32_t Legion = 9;
    // Makes the player the leader of `Legion`.
    static void leadLegion() {
        G::charInfo.legionState = Packet_S2C_LoadCropsPersonInfo::Member;
        G::charInfo.legionId = Legion;
        G::loadCropsPersonInfo.post = 0;  // the leader's post
    }
    static MarkedCoolDown& coolDown() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle]; }
};

TEST_F(AreaCity, ShowsTheOwnersLevelAndLordAndMarksHimAsAnEnemy) {
    people.level = 44;
    people.lord = "Liu Bei";
    openCity();
    expect({"Ma Chao", "44", "Liu Bei", "Enemy"});
}

TEST_F(AreaCity, IsContestedFromTheThirdAttackOn) {
    for (const int attacks : {2, 3}) {
        city.attacks = uint32_t(attacks);
        openCity();
        EXPECT_EQ(stage.shows("Contested"), attacks == 3);
        closeCity();
    }
}

TEST_F(AreaCity, ShowsHowLongItIsProtected) {
    city.protection.start(3600 + 60 + 1);
    openCity();
    expect({"1:01:01"});
}

TEST_F(AreaCity, ListsTheOwnersFurtherVassalsWhenTheDotsAreTapped) {
    people.vassals = {"Mi Zhu", "", "Mi Fang", "Jian Yong"};  // the card shows three places; the second is empty
    openCity();
    expect({"Mi Zhu", "Mi Fang"});
    EXPECT_FALSE(stage.shows("Jian Yong"));
    tap("...");
    expect({"Jian Yong"});
    stage.tap({5, 5});  // a tap anywhere closes the list
    EXPECT_FALSE(stage.shows("Jian Yong"));
}

TEST_F(AreaCity, ATapOnANameAsksForThatPlayerEvenIfTheNameContainsATab) {
    people.lord = "Liu\tBei";
    openCity();
    tap("Liu Bei");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FollowerInfo>().name.exact(), "Liu\tBei");
}

// Tests which buttons the card offers to the player.
struct AreaCityButtons : AreaCity {
    // Returns the visible buttons, separated by commas.
    std::string buttons() {
        openCity();
        std::string all;
        for (const char* name : {"Letter", "Trade", "Conquer", "Enter", "Flag", "Attack", "Drive out", "Shape"})
            if (stage.shows(name)) all += std::string(all.empty() ? "" : ",") + name;
        closeCity();
        return all;
    }
    // The player leads the legion that owns the area.
    void leadLegionOfTheArea() {
        leadLegion();
        G::worldAreaInfo.legionId = Legion;
        G::worldAreaInfo.worldId = uint8_t(G::currWorldId);
    }
};

TEST_F(AreaCityButtons, ThePlayersOwnCityCanBeEnteredAndChanged) {
    city.owner = G::accinfo.roleName;
    city.country = OwnCountry;
    leadLegionOfTheArea();  // doesn't let him drive himself out
    EXPECT_EQ(buttons(), "Enter,Flag,Shape");
}

TEST_F(AreaCityButtons, ACompatriotGetsLettersFromLevel80AndCanBeConqueredFromLevel120) {
    city.country = OwnCountry;
    const std::pair<int, const char*> cases[] = {{79, ""}, {80, "Letter"}, {119, "Letter"}, {120, "Letter,Conquer"}};
    for (const auto& [level, shown] : cases) {
        setLevel(level);
        EXPECT_EQ(buttons(), shown) << level;
    }
}

TEST_F(AreaCityButtons, ACompatriotInAnotherAreaCannotBeConquered) {
    setLevel(120);  // would be enough to conquer him in the player's own area
    city.country = OwnCountry;
    G::currWorldId = G::charInfo.worldId + 1;
    EXPECT_EQ(buttons(), "Letter");
}

TEST_F(AreaCityButtons, OnlyTheLeaderOfTheAreasLegionCanDriveTheOwnerOut) {
    city.country = OwnCountry;
    leadLegionOfTheArea();
    EXPECT_EQ(buttons(), "Drive out");
    G::loadCropsPersonInfo.post = 1;  // a lower post
    EXPECT_EQ(buttons(), "");
    leadLegionOfTheArea();
    G::charInfo.legionState = Packet_S2C_LoadCropsPersonInfo::Applying;
    EXPECT_EQ(buttons(), "");
}

TEST_F(AreaCityButtons, AnEnemyCanBeAttackedExceptInAreasForBeginners) {
    EXPECT_EQ(buttons(), "Attack");
    const int areaForBeginners = 7;  // Its level limit is below 40. Nobody can attack there.
    G::currWorldId = areaForBeginners;
    EXPECT_EQ(buttons(), "");
}

TEST_F(AreaCity, TheLetterButtonOpensALetterToTheOwner) {
    setLevel(80);
    city.country = OwnCountry;
    openCity();
    tap("Letter");
    expect({"CCMailAllDialog", "Ma Chao"});
    EXPECT_FALSE(stage.shows("CAreaDialog"));
}

TEST_F(AreaCity, CanBeAttackedOnceItsProtectionEnds) {
    city.protection.start(2);
    openCity();
    tap("Attack");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
    stage.run(3);
    expect({"Open to attack"});
    tap("Attack");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattle_PVP>().name.str(), "Ma Chao");
}

TEST_F(AreaCity, AnAttackOpensItsReplayAndStartsTheCoolDown) {
    const Packet_S2C_BattleRes fought{.reportId = 5, .coolDown = 60};
    stage.server(on(C_2_S_REQUEST_BATLE_PVP, sends(S_2_C_BATTLE_RES, fought)));
    openCity();
    tap("Attack");
    stage.run(1);
    expect({"CCPersonerBattleScene"});
    EXPECT_GT(coolDown().left(), 0);
    EXPECT_TRUE(G::showBattleFailedGuide);  // if he loses, the replay ends with advice
}

TEST_F(AreaCity, ARefusedAttackCanBeTriedAgain) {
    const uint8_t isProtected = 6;
    stage.server(on(C_2_S_REQUEST_BATLE_PVP, sends(S_2_C_BATTLE_FAILED, Packet_S2C_BattleFaield{isProtected})));
    openCity();
    tap("Attack");
    expect({"The city is under protection."});
    tap("OK");
    stage.sent.clear();
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
}

// Before an attack, the game may ask whether to end the cool-down, to buy a military order, and to fight without
// soldiers.
struct AreaCityAttack : AreaCity {
    AreaCityAttack() {
        setLevel(20);  // below level 16, an attack needs no soldiers
        // These tests check which requests the game sends. The only reply comes from `confirmOrder`.
        stage.server("unanswered(C_2_S_DELETE_CD_TIME)");
        stage.server("unanswered(C_2_S_BUY_MILITARY_ORDERS)");
        stage.server("unanswered(C_2_S_REQUEST_BATLE_PVP)");
    }
    bool hasEndedCoolDown() { return stage.hasSent<Packet_C2S_DeleteCDTime>(); }
    bool hasBoughtOrder() { return stage.hasSent<Packet_C2S_BuyMilitryOrders>(); }
    bool hasAttacked() { return stage.hasSent<Packet_C2S_RequestBattle_PVP>(); }
    // The server confirms that the player has bought a military order.
    void confirmOrder() { arrives(sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{.result = 0})); }
};

TEST_F(AreaCityAttack, AnAttackAsksAboutTheCoolDownTheOrderAndTheSoldiersInTurn) {
    coolDown().start(600);
    G::charInfo.orders = G::charInfo.soldiers = 0;
    openCity();
    tap("Attack");
    EXPECT_FALSE(hasEndedCoolDown());
    tap("OK");  // pays to end the cool-down
    EXPECT_TRUE(hasEndedCoolDown());
    EXPECT_FALSE(hasBoughtOrder());
    tap("OK");  // buys a military order
    EXPECT_TRUE(hasBoughtOrder());
    confirmOrder();
    expect({"You have no soldiers. Attack all the same?"});
    EXPECT_FALSE(hasAttacked());
    stage.run(0.4f);  // until the player has seen the question
    tap("OK");
    EXPECT_TRUE(hasAttacked());
}

TEST_F(AreaCityAttack, TheAttackWaitsUntilAMissingMilitaryOrderIsBought) {
    G::charInfo.orders = 0;
    openCity();
    tap("Attack");
    tap("OK");  // buys an order
    EXPECT_TRUE(hasBoughtOrder());
    EXPECT_FALSE(hasAttacked());
    confirmOrder();
    EXPECT_TRUE(hasAttacked());
}

TEST_F(AreaCityAttack, TheAttackDoesNotWaitForTheOrderIfDontAskAgainIsOn) {
    G::charInfo.orders = 0;
    dontAskAgain(CostNotice::MilitaryOrder);
    openCity();
    tap("Attack");
    EXPECT_TRUE(hasBoughtOrder() && hasAttacked());
    const uint8_t isProtected = 6;
    arrives(sends(S_2_C_BATTLE_FAILED, Packet_S2C_BattleFaield{isProtected}));  // the server refuses the attack
    stage.sent.clear();
    confirmOrder();
    EXPECT_FALSE(hasAttacked());  // not a second time
}

TEST_F(AreaCityAttack, AMilitaryOrderIsNotOfferedAgainBeforeTheReply) {
    G::charInfo.orders = 0;
    openCity();
    tap("Attack");
    tap("OK");  // buys an order
    stage.run(0.4f);
    tap("Attack");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

// One piece of gold ends a cool-down of 30 seconds, but not one of ten hours.
TEST_F(AreaCityAttack, EndingTheCoolDownCostsLessIfThePlayerConfirmsLater) {
    G::charInfo.gold = 1;
    coolDown().start(10 * 3600);
    openCity();
    tap("Attack");
    tap("OK");  // tries to pay
    EXPECT_FALSE(hasEndedCoolDown());
    tap("OK");  // closes the notice that he has too little gold
    tap("Attack");
    coolDown().start(30);  // as if he had waited with the question open
    tap("OK");
    EXPECT_TRUE(hasEndedCoolDown());
}

TEST_F(AreaCity, ASecondTapDoesNotAttackAgainBeforeTheReply) {
    stage.server("unanswered(C_2_S_REQUEST_BATLE_PVP)");
    openCity();
    tap("Attack");
    stage.run(2);  // the game still waits for the reply
    tap("Attack");
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattle_PVP>(), 1);
}

TEST_F(AreaCity, InWinterTheAttackButtonDoesNotOfferToEndTheCoolDown) {
    coolDown().start(600);
    G::gameTime.season = Winter;
    openCity();
    tap("Attack");
    expect({"No army marches in winter."});
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question whether to end the cool-down
}

TEST_F(AreaCity, AnAttackIsRefusedIfThePlayerCannotBuyMoreMilitaryOrdersToday) {
    G::charInfo.orders = 0;
    G::charInfo.ordersBought = 99;  // more than any VIP level allows
    openCity();
    tap("Attack");
    expect({"You cannot buy more military orders today."});
}

// From level 120 on, the player can conquer the cities of his compatriots. Their owners become his vassals.
struct AreaCityConquest : AreaCity {
    AreaCityConquest() {
        setLevel(120);
        city.country = OwnCountry;
    }
};

TEST_F(AreaCityConquest, IsRefusedDuringTheCoolDown) {
    coolDown().start(600);
    openCity();
    tap("Conquer");
    expect({"Your troops still rest from the last battle."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Conquer>());
}

TEST_F(AreaCityConquest, IsRefusedInWinter) {
    G::gameTime.season = Winter;
    openCity();
    tap("Conquer");
    expect({"No army marches in winter."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Conquer>());
}

TEST_F(AreaCityConquest, IsImpossibleIfTheOwnerIsAlreadyAVassalOfThePlayer) {
    people.lord = G::accinfo.roleName;
    openCity();
    tap("Conquer");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Conquer>());
}

TEST_F(AreaCityConquest, CanBeTriedAgainIfTheServerRefusesIt) {
    const uint8_t refused = 1;
    stage.server(on(C_2_S_CONQUER_CHARAC, sends(S_2_C_CONQUER_RES, Packet_S2C_ConquerRes{refused})));
    openCity();
    tap("Conquer");
    expect({"You have no place for such a vassal."});
    tap("Conquer");
    EXPECT_EQ(stage.timesSent<Packet_C2S_Conquer>(), 2);
}

// The server refuses the battle for a conquest. It may still accept the conquest itself, in a second message before or
// after the refusal. The test lets these messages arrive one after the other, and then both in the same frame.
TEST_F(AreaCityConquest, CanBeTriedAgainIfTheServerRefusesTheBattle) {
    const std::string refusesBattle = sends(S_2_C_BATTLE_FAILED, Packet_S2C_BattleFaield{0}) + " ",
                      accepts = sends(S_2_C_CONQUER_RES, Packet_S2C_ConquerRes{0}) + " ";
    for (const double distance : {0.1, 0.})
        for (const std::string& answer : {refusesBattle, accepts + refusesBattle, refusesBattle + accepts}) {
            stage.server(on(C_2_S_CONQUER_CHARAC, answer));
            stage.moveServer(distance);
            openCity();
            tap("Conquer");
            tap("OK");  // closes the notice about the refusal
            stage.sent.clear();
            tap("Conquer");
            EXPECT_TRUE(stage.hasSent<Packet_C2S_Conquer>()) << answer << " from " << distance;
            tap("OK");
            closeCity();
        }
}

// A second finger can turn the map's page while the card opens.
TEST_F(AreaCityConquest, GoesToTheShownCityEvenIfTheMapShowsAnotherPageByNow) {
    openCity();
    G::areaPage = 2;
    tap("Conquer");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Conquer>().at.page, 1u);  // the page of the city
    EXPECT_EQ(stage.lastSent<Packet_C2S_Conquer>().at.slot, city.slot);
}

TEST_F(AreaCity, AConqueredPlayerAppearsInTheListOfVassals) {
    logIn("veteran");                      // the newcomer's level is too low to conquer anybody
    G::currWorldId = G::charInfo.worldId;  // the veteran lives in another area
    loadMap();
    const auto& cities = G::areaPartInfo.cities;
    const auto ownerOf = [](const AreaInfo_S2C& one) { return one.owner.str(); };
    const char* const compatriot = "Ma Ningping";
    G::areaIndex = int(std::ranges::find(cities, compatriot, ownerOf) - cities.begin());
    openCard();
    const std::string level = to_str(G::areaZoneInfo.level);  // as on the card of his city
    tap("Conquer");
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();  // ends the replay
    stage.frame();
    EXPECT_FALSE(stage.shows("CAreaDialog"));  // the card of the city has closed
    open("UnderlingsDialog");
    expect({compatriot, level.c_str(), "Foxhaven1"});  // the last one is the area and the page on which he lives
}

TEST_F(AreaCity, ReloadingTheAreaDoesNotRenewAnEndedProtection) {
    const auto& cities = G::areaPartInfo.cities;
    loadMap();
    const auto isProtected = [](const AreaInfo_S2C& one) { return one.protection.left() > 0; };
    G::areaIndex = int(std::ranges::find_if(cities, isProtected) - cities.begin());
    ASSERT_LT(size_t(G::areaIndex), cities.size());
    Clock::advance(double(cities[size_t(G::areaIndex)].protection.left()));
    loadMap();
    openCard();
    tap("Attack");
    expect({"CCPersonerBattleScene"});  // the city isn't protected any more
}

TEST_F(AreaCity, ANewNeighbourAppearsOnTheMapUntilHeMovesAway) {
    open("CAreaScene");
    stage.run(2.5f);  // until the map has appeared
    const uint8_t world = uint8_t(G::charInfo.worldId), page = 1, freeSlot = 15;
    city.owner = "Zhou Tai";
    city.slot = freeSlot;
    arrives(sends(S_2_C_AREA_ZONE_ADD, Packet_S2C_AreaZoneAdd{world, page, city}));
    stage.run(0.5f);
    EXPECT_TRUE(stage.mentions("Zhou Tai"));
    arrives(sends(S_2_C_AREA_PLAYER_DEL, Packet_S2C_AreaPlayerDel{world, page, freeSlot}));
    stage.run(0.5f);
    EXPECT_FALSE(stage.mentions("Zhou Tai"));
}

struct AreaCityExile : AreaCity {
    AreaCityExile() {
        leadLegion();
        G::worldAreaInfo = {};  // The game hasn't loaded yet which legion owns the area. The card requests it.
        const Packet_S2C_WorldAreaInfo record{.worldId = uint8_t(G::charInfo.worldId), .legionId = Legion};
        stage.server(on(C_2_S_WORLD_AREA_INFO, sends(S_2_C_WORLD_AREA_INFO, record)));
    }
    enum Reply : uint8_t { Done, Refused };
    void driveOut(Reply reply) {
        stage.server(on(C_2_S_KICK_PLAYER, sends(S_2_C_KICK_PLAYER, Packet_S2C_KickPlayer{.result = reply})));
        openCity();
        tap("Drive out");
    }
};

TEST_F(AreaCityExile, ClosesTheCardOfTheCity) {
    driveOut(Done);
    EXPECT_FALSE(stage.shows("CAreaDialog"));
}

TEST_F(AreaCityExile, CannotBeTriedAgainIfTheServerRefusesIt) {
    driveOut(Refused);
    expect({"CAreaDialog"});
    stage.sent.clear();
    tap("Drive out");  // the button stays disabled until the card is opened again
    EXPECT_FALSE(stage.hasSent<Packet_C2S_KickPlayer>());
}

// The player changes the flag of his city. At first, it shows "n", the first letter of his name.
struct CityFlag : AreaCity {
    void openOwnCity() {
        loadMap();
        const auto& cities = G::areaPartInfo.cities;
        G::areaIndex = int(std::ranges::find(cities, OwnSlot, &AreaInfo_S2C::slot) - cities.begin());
        openCard();
    }
    void type(const char* letter) {
        stage.tap("n");
        stage.type(letter);
    }
    const PlaceAddress ownCity{G::charInfo.worldId, 1, OwnSlot};
};

TEST_F(CityFlag, ShowsTheTypedLetter) {
    openOwnCity();
    tap("Flag");
    type("K");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().flag.str(), "K");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().at, ownCity);
    EXPECT_EQ(G::areaPartInfo.cities[size_t(G::areaIndex)].flag.str(), "K");
    EXPECT_FALSE(stage.shows("CAreaDialog"));  // the card of the city has closed, too
}

TEST_F(CityFlag, ChangesOnTheRightCityEvenIfANeighbourDisappears) {
    openOwnCity();
    tap("Flag");
    type("K");
    const uint8_t slotOfNeighbour = 0;
    const Packet_S2C_AreaPlayerDel neighbour{uint8_t(ownCity.worldId), ownCity.page, slotOfNeighbour};
    arrives(sends(S_2_C_AREA_PLAYER_DEL, neighbour));
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().at, ownCity);
}

// A second finger rests on the arrow below the map, and lifts when the dialog for the flag is open.
TEST_F(CityFlag, ChangesOnThePlayersCityEvenIfTheMapsPageIsTurnedBehindTheDialog) {
    const char *const previousPage = "d360.png", *const nextPage = "d361.png";
    open("CAreaScene");
    stage.run(2.5f);  // until the map has appeared
    const CCPoint arrow = stage.placeOf(nextPage);
    stage.touchDown(arrow, 1);
    tap("newcomer Lv30");
    tap("Flag");
    stage.touchUp(arrow, 1);
    stage.settle();
    ASSERT_EQ(G::areaPartInfo.page, 2u);
    type("K");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().at, ownCity);
    EXPECT_FALSE(stage.shows("K"));  // the map shows the other page
    tap(previousPage);
    expect({"newcomer Lv30", "K"});
}

struct AdviceAfterADefeat : PlayerTest {
    static constexpr int AboutWeapons = 2;

    AdviceAfterADefeat() {
        CCDirector::shared().pushScene(make<CCScene>());  // the battle
        stage.frame();
        addToScene(make<CCBattleFailedGuide>(AboutWeapons));
        stage.frame();
    }
};

TEST_F(AdviceAfterADefeat, NumbersItsSteps) {
    expect({"1", "Open the smithy", "2", "Choose a weapon", "3", "Strengthen it"});
}

TEST_F(AdviceAfterADefeat, MakesTheMainScreenOpenTheSmithyIfThePlayerFollowsIt) {
    tap("Strengthen");
    EXPECT_FALSE(stage.shows("CCBattleFailedGuide"));
    // The main screen reads these two.
    EXPECT_TRUE(G::isBattleFailed);
    EXPECT_EQ(G::battleFailedGuideType, AboutWeapons);
}

TEST_F(AdviceAfterADefeat, OpensNothingIfThePlayerClosesIt) {
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCBattleFailedGuide"));
    EXPECT_FALSE(G::isBattleFailed);  // otherwise the main screen would open the smithy
}

struct CityMoveGuide : PlayerTest {};

TEST_F(CityMoveGuide, LeadsToTheMapOfTheWorldAndToTheCampaign) {
    open("CCCityMoveGuideDialog");
    tapAndWait("Campaign", 2);
    expect({"CCGameCampainSence"});
    open("CCCityMoveGuideDialog");
    tapAndWait("Move", 2);
    expect({"CWorldScene"});
}

TEST_F(CityMoveGuide, ShowsTheAreasForThePlayersLevelAndCountry) {
    enum Country { Wu = 2, Wei };
    const char *const neutral = "Image/sjcc04.png", *const ofWu = "Image/sjcc01.png", *const ofWei = "Image/sjcc03.png";
    const struct {
        int level;
        Country country;
        const char* picture;
        std::initializer_list<int> areas;  // ids of the areas to which the guide sends such a player
    } cases[] = {{10, Wu, neutral, {7}}, {20, Wu, ofWu, {15}}, {40, Wu, ofWu, {16, 14}}, {61, Wei, ofWei, {5, 4}}};
    for (const auto& [level, country, picture, areas] : cases) {
        G::charInfo.country = uint8_t(country);
        addToScene(make<CCCityMoveGuideDialog>(level));
        stage.frame();
        expect({picture});
        for (const int area : areas) expect({CCDataTools::getWorldName(area).c_str()});
        tap(CloseDialog);
        EXPECT_FALSE(stage.shows("CCCityMoveGuideDialog"));
    }
}

}  // namespace
