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
#include "state/world.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;
constexpr uint8_t Winter = 3, OwnSlot = 5;

struct AreaCity : PlayerTest {
    AreaInfo_S2C city;

    AreaCity() {
        G::currWorldId = G::charInfo.worldId;
        city.slot = 4;
        city.owner = "Ma Chao";
        city.country = 1;
    }
    ~AreaCity() override {
        G::currWorldId = 0;
        G::areaPage = 1;
        G::gameTime.season = 0;
        G::areaPartInfo = {};
    }
    void openCity(const std::string& lord = "Liu Bei") {
        G::areaPartInfo.cities = {{}, city};
        G::areaIndex = 1;
        const Packet_S2C_AreaZoneInfo people{
            .level = 44, .lord = lord, .vassals = {"Mi Zhu", "", "Mi Fang", "Jian Yong"}, .portraitId = 1};
        stage.server(on(C_2_S_AREA_CITYINFO, sends(S_2_C_AREA_ZONE_INFO, people)));
        addToScene(make<CAreaDialog>())->setTag(CAreaDialog::Tag);
        stage.settle();
    }
    // Returns which of these buttons are visible, separated by commas.
    std::string buttons() {
        std::string all;
        for (const char* name : {"Letter", "Trade", "Conquer", "Enter", "Flag", "Attack", "Drive out", "Shape"})
            if (stage.shows(name)) all += std::string(all.empty() ? "" : ",") + name;
        return all;
    }
    // Loads the player's part of the area map.
    void loadMap() { arrives("received(player.link, u32(C_2_S_AREA_PARTLOAD) .. u32(player.world) .. u32(1))"); }
    // Opens the player's own city, and then the dialog in which he changes its flag.
    void openFlag() {
        loadMap();
        const auto& cities = G::areaPartInfo.cities;
        G::areaIndex = int(std::ranges::find(cities, OwnSlot, &AreaInfo_S2C::slot) - cities.begin());
        addToScene(make<CAreaDialog>())->setTag(CAreaDialog::Tag);
        stage.settle();
        tap("Flag");
    }
    void setLevel(int level) { G::buildings[0]->level = uint16_t(level); }
};

TEST_F(AreaCity, ShowsItsOwnerWithHisLordAndVassals) {
    city.attacks = 5;  // from some attacks on, the city is "Contested"
    city.protection.start(3661);
    openCity("Liu\tBei");
    expect({"Ma Chao", "Liu Bei", "44", "Contested", "Enemy", "Mi Zhu", "Mi Fang", "1:01:01"});
    EXPECT_FALSE(stage.shows("Jian Yong"));
    tap("...");  // lists the other vassals
    expect({"Jian Yong"});
    stage.tap({20, 20});  // closes the list
    tap("Liu Bei");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FollowerInfo>().name.exact(), "Liu\tBei");
}

TEST_F(AreaCity, ShowsOnlyTheButtonsThatThePlayerMayUse) {
    const std::string own = G::accinfo.roleName.str();
    const struct {
        int world, country;
        std::string owner;
        int level;
        bool leadsLegion;
        const char* buttons;
    } cases[] = {
        {1, 2, own, 64, true, "Enter,Flag,Shape"},
        {1, 2, "Xun Yu", 79, false, ""},
        {1, 2, "Xun Yu", 80, true, "Letter,Drive out"},
        {1, 2, "Xun Yu", 120, false, "Letter,Conquer"},
        {2, 2, "Xun Yu", 120, false, "Letter"},
        {1, 1, "Ma Chao", 10, false, "Attack"},
        {7, 1, "Ma Chao", 10, false, ""},  // in an area with a level limit below 40, nobody can attack
    };
    for (const auto& [world, country, owner, level, leadsLegion, shown] : cases) {
        G::currWorldId = world;
        using Legion = Packet_S2C_LoadCropsPersonInfo;
        G::charInfo.legionState = leadsLegion ? Legion::Member : Legion::Applying;
        G::charInfo.legionId = G::worldAreaInfo.legionId = 9;
        G::worldAreaInfo.worldId = uint8_t(world);
        setLevel(level);
        city.owner = owner;
        city.country = uint8_t(country);
        openCity();
        EXPECT_EQ(buttons(), shown) << world << " " << owner << " " << level;
        stage.scene()->removeChildByTag(CAreaDialog::Tag);
    }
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
    EXPECT_GT(G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].left(), 0);
}

TEST_F(AreaCity, ARefusedAttackCanBeTriedAgain) {
    stage.server("on(C_2_S_REQUEST_BATLE_PVP, function() send(S_2_C_BATTLE_FAILED, u8(6)) end)");
    openCity();
    tap("Attack");
    expect({"The city is under protection."});
    tap("OK");
    stage.sent.clear();
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
}

const std::string sendsBoughtOrder = sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{.result = 0});

// Three questions can come before an attack: about the cool-down, a missing military order, and missing soldiers.
TEST_F(AreaCity, AnAttackWithoutSoldiersNeedsAConfirmation) {
    setLevel(20);
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(600);
    G::charInfo.orders = 0;
    G::charInfo.soldiers = 0;
    stage.server("on(C_2_S_DELETE_CD_TIME, function() end) " + on(C_2_S_BUY_MILITARY_ORDERS, sendsBoughtOrder));
    openCity();
    tap("Attack");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    expect({"You have no soldiers. Attack all the same?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
}

TEST_F(AreaCity, TheAttackButtonBuysAMilitaryOrderAtOnceIfDontAskAgainIsOn) {
    stage.server("on(C_2_S_BUY_MILITARY_ORDERS, function() end) on(C_2_S_REQUEST_BATLE_PVP, function() end)");
    // After a question, the attack waits for the reply to the purchase. Without a question, both are sent together.
    for (const bool isAsked : {true, false}) {
        G::charInfo.orders = 0;
        G::isHasCostNotice[CostNotice::MilitaryOrder] = !isAsked;
        openCity();
        stage.sent.clear();
        tap("Attack");
        if (isAsked) tap("OK");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
        EXPECT_EQ(stage.hasSent<Packet_C2S_RequestBattle_PVP>(), !isAsked);
        stage.sent.clear();
        arrives(sendsBoughtOrder);
        stage.run(0.1f);
        EXPECT_EQ(stage.hasSent<Packet_C2S_RequestBattle_PVP>(), isAsked);
        stage.scene()->removeChildByTag(CAreaDialog::Tag);
    }
}

TEST_F(AreaCity, EndingTheCoolDownCostsLessIfThePlayerConfirmsLater) {
    stage.server("on(C_2_S_DELETE_CD_TIME, function() end) on(C_2_S_REQUEST_BATLE_PVP, function() end)");
    MarkedCoolDown& rest = G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle];
    G::charInfo.gold = 1;  // enough to end a cool-down of 30 seconds, but not one of ten hours
    for (const uint32_t left : {36000u, 30u}) {
        rest.start(36000);
        openCity();
        tap("Attack");
        rest.start(left);
        tap("OK");
        EXPECT_EQ(stage.hasSent<Packet_C2S_DeleteCDTime>(), left == 30);
        if (left != 30) tap("OK");
        stage.scene()->removeChildByTag(CAreaDialog::Tag);
    }
}

TEST_F(AreaCity, ASecondTapDoesNotAttackAgainBeforeTheReply) {
    stage.server("on(C_2_S_REQUEST_BATLE_PVP, function() end)");
    openCity();
    tap("Attack");
    stage.run(2);
    stage.sent.clear();
    tap("Attack");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
}

TEST_F(AreaCity, InWinterTheAttackButtonDoesNotOfferToEndTheCoolDown) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(600);
    G::gameTime.season = Winter;
    openCity();
    tap("Attack");
    expect({"No army marches in winter."});
    EXPECT_FALSE(stage.shows("OK"));
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(0);
    G::gameTime.season = 0;
    G::charInfo.orders = 0, G::charInfo.ordersBought = 99;
    tap("Attack");
    expect({"You cannot buy more military orders today."});
}

TEST_F(AreaCity, AConquestIsRefusedDuringTheCoolDownAndInWinter) {
    setLevel(120);
    city.country = 2;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(600);
    openCity();
    tap("Conquer");
    expect({"Your troops still rest from the last battle."});
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(0);
    G::gameTime.season = Winter;
    tap("Conquer");
    expect({"No army marches in winter."});
    G::gameTime.season = 0;
    stage.server("on(C_2_S_CONQUER_CHARAC, function() send(S_2_C_CONQUER_RES, u8(1)) end)");
    tap("Conquer");
    expect({"You have no place for such a vassal."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_Conquer>().at.slot, 4);
    tap("Conquer");  // the player may try again
    EXPECT_EQ(stage.timesSent<Packet_C2S_Conquer>(), 2);
}

// A second finger can turn the map's page while the dialog opens.
TEST_F(AreaCity, TheShownCityIsConqueredEvenIfTheMapShowsAnotherPageByNow) {
    setLevel(120);
    city.country = 2;
    openCity();
    G::areaPage = 2;
    tap("Conquer");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Conquer>().at.page, 1u);
}

// The server refuses the battle for a conquest. It may still accept the conquest itself, in a second message before or
// after the refusal. The test lets these messages arrive one after the other, and then both in the same frame.
TEST_F(AreaCity, AConquestCanBeTriedAgainIfTheServerRefusesTheBattle) {
    setLevel(120);
    city.country = 2;
    const std::string refusesBattle = "send(S_2_C_BATTLE_FAILED, u8(0)) ", accepts = "send(S_2_C_CONQUER_RES, u8(0)) ";
    for (const double distance : {0.1, 0.})
        for (const std::string& answer : {refusesBattle, accepts + refusesBattle, refusesBattle + accepts}) {
            stage.server(on(C_2_S_CONQUER_CHARAC, answer));
            stage.moveServer(distance);
            openCity();
            tap("Conquer");
            tap("OK");
            stage.sent.clear();
            tap("Conquer");
            EXPECT_TRUE(stage.hasSent<Packet_C2S_Conquer>()) << answer << " from " << distance;
            tap("OK");
            stage.scene()->removeChildByTag(CAreaDialog::Tag);
        }
}

TEST_F(AreaCity, AConqueredPlayerAppearsInTheListOfVassals) {
    enter("veteran");
    G::currWorldId = G::charInfo.worldId;
    loadMap();
    const auto& cities = G::areaPartInfo.cities;
    G::areaIndex =
        int(std::ranges::find(cities, "Ma Ningping", [](const auto& one) { return one.owner.str(); }) - cities.begin());
    addToScene(make<CAreaDialog>());
    stage.settle();
    tap("Conquer");
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.frame();
    open("UnderlingsDialog");
    expect({"Ma Ningping", "64", "Foxhaven1"});
}

TEST_F(AreaCity, ReloadingTheAreaDoesNotRenewAnEndedProtection) {
    const auto& cities = G::areaPartInfo.cities;
    loadMap();
    const auto isProtected = [](const AreaInfo_S2C& one) { return one.protection.left() > 0; };
    G::areaIndex = int(std::ranges::find_if(cities, isProtected) - cities.begin());
    ASSERT_LT(size_t(G::areaIndex), cities.size());
    Clock::advance(double(cities[size_t(G::areaIndex)].protection.left()));
    loadMap();
    addToScene(make<CAreaDialog>());
    stage.settle();
    tap("Attack");
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.frame();
}

TEST_F(AreaCity, AMilitaryOrderIsNotOfferedAgainBeforeTheReply) {
    G::charInfo.orders = 0;
    stage.server("on(C_2_S_BUY_MILITARY_ORDERS, function() end)");
    openCity();
    tap("Attack");
    tap("OK");
    stage.run(0.4f);
    tap("Attack");
    EXPECT_FALSE(stage.shows("OK"));
}

TEST_F(AreaCity, ALordCannotConquerHisOwnVassal) {
    setLevel(120);
    city.country = 2;
    openCity(G::accinfo.roleName.str());
    tap("Conquer");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Conquer>());
}

TEST_F(AreaCity, TheDialogStaysOpenIfTheServerRefusesToDriveTheOwnerOut) {
    G::charInfo.legionState = Packet_S2C_LoadCropsPersonInfo::Member;
    G::charInfo.legionId = 9;
    G::worldAreaInfo = {};  // as if this area's record hadn't been loaded yet
    stage.server(on(C_2_S_WORLD_AREA_INFO,
                    "local area, isOpen, legion = message:u32(), 1, 9 "
                    "send(S_2_C_WORLD_AREA_INFO, u8(area), u8(isOpen), u32(0), u32(legion), u32(0), f64(0):rep(2), "
                    "text(30), f64(0):rep(3))"));
    for (const bool isRefused : {true, false}) {
        stage.server(on(C_2_S_KICK_PLAYER, sends(S_2_C_KICK_PLAYER, Packet_S2C_KickPlayer{.result = isRefused})));
        openCity();
        tap("Drive out");
        EXPECT_EQ(stage.shows("CAreaDialog"), isRefused);
        if (!isRefused) return;
        stage.sent.clear();
        tap("Drive out");
        EXPECT_FALSE(stage.hasSent<Packet_C2S_KickPlayer>());
        stage.scene()->removeChildByTag(CAreaDialog::Tag);
    }
}

TEST_F(AreaCity, TypingKReplacesTheLetterNOnTheCitysFlag) {
    openFlag();
    stage.tap("n");
    stage.type("K");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().flag.str(), "K");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().at, (PlaceAddress{1, 1, OwnSlot}));
    EXPECT_EQ(G::areaPartInfo.cities[size_t(G::areaIndex)].flag.str(), "K");
    EXPECT_FALSE(stage.shows("CAreaDialog"));
}

TEST_F(AreaCity, TheNewFlagGoesToTheRightCityEvenIfANeighbourDisappears) {
    openFlag();
    stage.tap("n");
    stage.type("K");
    arrives(sends(S_2_C_AREA_PLAYER_DEL, Packet_S2C_AreaPlayerDel{.worldId = 1, .page = 1, .slot = 0}));
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().at.slot, OwnSlot);
}

// A second finger rests on the arrow below the map, and lifts when the dialog for the flag is open.
TEST_F(AreaCity, TheNewFlagGoesToThePlayersCityEvenIfTheMapsPageIsTurnedBehindTheDialog) {
    open("CAreaScene");
    stage.run(2.5f);
    const CCPoint nextPage = stage.placeOf("d361.png");
    stage.touchDown(nextPage, 1);
    tap("newcomer Lv30");
    tap("Flag");
    stage.touchUp(nextPage, 1);
    stage.settle();
    ASSERT_EQ(G::areaPartInfo.page, 2u);
    stage.tap("n");
    stage.type("K");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChangePlayerFlag>().at, (PlaceAddress{1, 1, OwnSlot}));
    EXPECT_FALSE(stage.shows("K"));
    tap("d360.png");  // back to the first page
    expect({"newcomer Lv30", "K"});
}

TEST_F(AreaCity, TheAdviceAfterADefeatClosesWithEitherButton) {
    for (const bool opens : {false, true}) {
        CCDirector::shared().pushScene(make<CCScene>());
        stage.frame();
        addToScene(make<CCBattleFailedGuide>(2));
        stage.frame();
        expect({"Choose a weapon", "3"});  // the second page of the advice has three steps
        stage.tap(opens ? "Strengthen" : CloseDialog);
        EXPECT_EQ(std::exchange(G::isBattleFailed, false), opens);
        EXPECT_EQ(G::battleFailedGuideType, 2);
        stage.frame();
        EXPECT_FALSE(stage.shows("CCBattleFailedGuide"));
    }
}

TEST_F(AreaCity, TheGuideForMovingACityShowsTheAreasForItsLevel) {
    const char *const neutral = "Image/sjcc04.png", *const wu = "Image/sjcc01.png", *const wei = "Image/sjcc03.png";
    const struct {
        int level, country;
        std::initializer_list<const char*> shown;
    } cases[] = {
        {10, 1, {neutral, "Bellmoor"}},
        {40, 2, {wu, "Fallowdale", "Dunmere"}},
        {61, 3, {wei, "Amberfield", "Southport"}},
    };
    for (const auto& [level, country, shown] : cases) {
        G::charInfo.country = uint8_t(country);
        auto* guide = addToScene(make<CCCityMoveGuideDialog>(level), 60);
        stage.frame();
        expect(shown);
        guide->removeFromParent();
    }
}

}  // namespace
