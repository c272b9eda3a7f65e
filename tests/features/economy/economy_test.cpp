// Tests the technologies and the warehouse of resources.

#include "state/economy.h"

#include "config/game_str.h"
#include "features/economy/ResourceStock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_battle.h"
#include "net/messages/economy.h"
#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "net/messages/warehouse.h"
#include "state/campaign.h"
#include "state/city_battle.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/login.h"
#include "state/overlay.h"
#include "state/Reward.h"
#include "state/warehouse.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Technologies : PlayerTest {
    static constexpr char Masonry[] = "Image/Tech/tech_2.png", WildGeese[] = "Image/Tech/tech_3.png";
    static constexpr char DrillHasRisen[] = "[Drill]";  // in the notice after the player has studied "Drill"
    // The level of the academy and the merit that the player needs to study "Drill" once
    static constexpr int Academy = 14, Merit = 140;
    static constexpr int PlentyOfMerit = 9999;

    // Opens the technologies. At first, "Drill" has level 6, "Masonry" 4, "Wild geese" 2, and "Crane wings" 1.
    void enter(int academy = 0, int merit = 0) {
        G::buildings[0]->level = 100;  // The main building. It allows the button "Study all".
        open("CCTechDialog");
        G::buildings[Building::Academy]->level = uint16_t(academy);
        arrives("player.merit = " + std::to_string(merit) + " sendCharacter()");
    }
    // Opens the technologies. All buildings have level 100, in the game and on the server. If the main building is
    // small, technologies don't raise the fight force.
    void enterWithLargeBuildings() {
        open("CCTechDialog", "for _, one in ipairs(player.buildings) do one.level = 100 end sendCity() sendForce()");
    }
    void studyAll() {
        tap("Study all");
        tap("OK");
        stage.run(1);
    }
    static int32_t fightForce() { return CCDataTools::resetFormationPower(); }
    static std::vector<int> levels() {
        std::vector<int> levels;
        for (const uint32_t id : G::techIdList) levels.push_back(G::techMap.at(id).techLevel);
        return levels;
    }
};

TEST_F(Technologies, StudyingCostsMeritAndRaisesATechnologysLevel) {
    enter(Academy, Merit);
    expect({"Drill", "6"});
    tap("Study");
    expect({"Drill", "7"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_TechnologyIntersify>().techLevel, 6u);  // the old level
    EXPECT_EQ(G::charInfo.merit, 0u);
}

TEST_F(Technologies, EachLevelNeedsMoreMeritAndALargerAcademy) {
    enter(Academy, Merit);
    expect({"Academy 14", "140 merit"});
    tap("Study");
    expect({"Academy 16", "160 merit"});
}

TEST_F(Technologies, StudyingShowsTheNewLevelEvenIfTheDialogIsReopenedBeforeTheReply) {
    enter(Academy, Merit);
    stage.moveServer(1);
    stage.tap("Study");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    stage.run(0.4f);
    open("CCTechDialog");
    expect({"Drill", "7", "160 merit"});  // the price of the next level
}

TEST_F(Technologies, AfterStudyingTheGameAndTheServerHaveTheSameFightForce) {
    enterWithLargeBuildings();
    const int32_t before = fightForce();
    tap("Study");
    EXPECT_GT(fightForce(), before);
    EXPECT_EQ(stage.atServer("playerForce()"), std::to_string(fightForce()));
}

TEST_F(Technologies, StudyingRaisesTheFightForceEvenIfTheDialogIsClosedBeforeTheReply) {
    enterWithLargeBuildings();
    const int32_t before = fightForce();
    stage.moveServer(1);
    stage.tap("Study");
    stage.run(0.2f);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCTechDialog"));
    EXPECT_GT(fightForce(), before);
    EXPECT_EQ(stage.atServer("playerForce()"), std::to_string(fightForce()));
    expect({ForceArrow});
}

TEST_F(Technologies, ATechnologySelectedWhileAnotherIsStudiedStaysSelected) {
    enter(Academy, Merit);
    stage.tap("Study");
    stage.tap(WildGeese);
    stage.settle();
    EXPECT_EQ(levels(), (std::vector{7, 4, 2, 1}));  // "Drill" has been studied
    expect({"Wild geese"});
}

TEST_F(Technologies, StudyingThatIsNotPossibleShowsTheReason) {
    const struct {
        int academy, merit;
        const char* reason;
    } cases[] = {
        // The dialog names the first of all reasons that apply.
        {Academy - 1, Merit - 1, "You do not have enough merit"},
        {Academy - 1, Merit, "Your academy is too small for it"},
        {Academy, Merit, "Your scholars are still resting"},
    };
    enter();
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].start(60);  // the scholars rest for a minute
    for (const auto& [academy, merit, reason] : cases) {
        G::buildings[Building::Academy]->level = uint16_t(academy);
        G::charInfo.merit = uint32_t(merit);
        tap("Study");
        expect({reason});
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TechnologyIntersify>());
}

TEST_F(Technologies, StudyingIsPossibleAgainWhenTheScholarsHaveRested) {
    enter(Academy, Merit);
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].start(9);
    stage.run(10);
    tap("Study");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TechnologyIntersify>());
}

TEST_F(Technologies, ASecondTapOnTheStudyButtonSendsNothingBeforeTheReply) {
    enter(Academy, Merit);
    stage.server("unanswered(C_2_S_TECHNOLOGY_INTERSIFY)");
    tap("Study");
    tap("Study");
    EXPECT_EQ(stage.timesSent<Packet_C2S_TechnologyIntersify>(), 1);
}

TEST_F(Technologies, StudyingShowsNoWaitIndicator) {
    enter(Academy, Merit);
    stage.server("unanswered(C_2_S_TECHNOLOGY_INTERSIFY)");  // the game goes on waiting
    tap("Study");
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(Technologies, TheNoticeAfterStudyingClosesWithTheDialog) {
    enter(Academy, Merit);
    tap("Study");
    expect({DrillHasRisen});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows(DrillHasRisen));
}

TEST_F(Technologies, ATapJustOutsideATechnologysPictureDoesNotSelectIt) {
    enter();
    // The lower left corners. The pictures are 119 points apart, and "Wild geese" is the third.
    const CCPoint cornerOfDrill{35, 304}, cornerOfGeese{35 + 2 * 119, 304};
    stage.tap(cornerOfGeese + CCPoint{2, 2});
    expect({"Wild geese"});
    stage.tap(cornerOfDrill + CCPoint{-2, 2});
    stage.tap(cornerOfDrill + CCPoint{2, -2});
    expect({"Wild geese"});
    stage.tap(cornerOfDrill + CCPoint{2, 2});
    expect({"Drill"});
}

TEST_F(Technologies, TheStudyAllButtonRaisesAllTechnologiesAsFarAsTheAcademyAllows) {
    // An academy of level 12 allows level 6 for "Drill" and "Masonry", and level 4 for the others.
    enter(12, PlentyOfMerit);
    studyAll();
    EXPECT_EQ(levels(), (std::vector{6, 6, 4, 4}));
    expect({"Your academy cannot teach more"});
    EXPECT_FALSE(stage.shows("CCProgress"));  // the player can go on
}

TEST_F(Technologies, StudyingAllStopsWithoutEnoughMeritEvenIfTheNewMeritArrivesAfterTheReply) {
    // The next levels of "Drill" cost 140, 160 and 180 merit. Before he studies the second, the player has 180 left.
    // The game must not study the third with this old amount.
    const int largeAcademy = 20;
    enter(largeAcademy, 140 + 180);
    stage.server("changesLast = true");  // the new merit arrives after the reply
    studyAll();
    EXPECT_EQ(levels(), (std::vector{8, 4, 2, 1}));
    expect({"You do not have enough merit"});
}

TEST_F(Technologies, StudyingAllStopsWhenTheScholarsRestAfterATenthLevel) {
    const int largeAcademy = 99;
    enter(largeAcademy, PlentyOfMerit);
    stage.tap(Masonry);  // the game begins with the first technology nevertheless
    studyAll();
    EXPECT_EQ(levels(), (std::vector{10, 4, 2, 1}));
    expect({"Your scholars are still resting"});
}

TEST_F(Technologies, StudyingIsPossibleAgainIfAReplyIsLostWhileAllAreStudied) {
    enter(Academy, Merit);
    stage.server("unanswered(C_2_S_TECHNOLOGY_INTERSIFY)");
    tap("Study all");
    tap("OK");
    stage.run(Timeout);
    const Packet_S2C_TechnologyIntersify drillStudied{.techId = 1, .techLevel = 7};
    stage.server(on(C_2_S_TECHNOLOGY_INTERSIFY, sends(S_2_C_TECHNOLOGY_INTERSIFY, drillStudied)));
    tap("Study");
    expect({DrillHasRisen});
}

TEST_F(Technologies, TheDialogReopensWithTheLastSelectedTechnology) {
    open("CCTechDialog");
    stage.tap(Masonry);
    tap(CloseDialog);
    open("CCTechDialog");
    expect({"Masonry", "Raises the defence of the walls"});
}

// The ships' technologies remember their selection in the same variable, and their list is longer.
TEST_F(Technologies, TheDialogSelectsTheFirstTechnologyIfTheLastSelectionIsNotInItsList) {
    for (const int outside : {4, -1}) {  // the list has the places 0 to 3
        G::techIndex = outside;
        open("CCTechDialog");
        expect({"Drill"});
        tap(CloseDialog);
    }
}

TEST_F(Technologies, TheStudyAllButtonNeedsAMainBuildingOfLevel100OrVipLevel4) {
    const struct {
        uint16_t mainLevel;
        uint8_t vip;
        bool canStudyAll;
    } cases[] = {{99, 3, false}, {99, 4, true}, {100, 0, true}};
    for (const auto& [mainLevel, vip, canStudyAll] : cases) {
        G::buildings[0]->level = mainLevel;
        G::charInfo.vipLevel = vip;
        open("CCTechDialog");
        EXPECT_EQ(stage.shows("Study all"), canStudyAll) << mainLevel;
        tap(CloseDialog);
    }
}

// Two thumbs can open the dialog twice.
TEST_F(Technologies, TheShownTechnologyIsStudiedEvenIfAnotherWasSelectedInADialogAbove) {
    enter(Academy, Merit);
    open("CCTechDialog");
    stage.tap(Masonry);
    tap(CloseDialog);
    expect({"Drill"});
    tap("Study");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TechnologyIntersify>().techId, 1u);  // "Drill"
    expect({"Drill", "7"});
}

struct ResourceWarehouse : PlayerTest {
    struct Resource {
        int type, amount, thing = 0;  // `thing` is an id, for example of a material
    };
    static constexpr int OakBeam = 1, StarDust = 20, RiverPearl = 50;  // materials
    using Stock = std::vector<Resource>;
    // The server writes a stock of five star dusts and seven feats as {"24":[[20,5]],"13":7}: the amount of each type,
    // or a list of ids and amounts.
    static std::string sendsStock(const Stock& stock) {
        std::string json;
        for (const auto& [type, amount, thing] : stock)
            json += fillText(thing ? R"({0}"{1}":[[{3},{2}]])" : R"({0}"{1}":{2})",
                             {json.empty() ? "" : ",", to_str(type), to_str(amount), to_str(thing)});
        return sends(S_2_C_LOAD_RESOURCE_WAREHOUSE, Packet_S2C_LoadResourceWarehouse{"{" + json + "}"});
    }
    void enter(const Stock& stock, int levelOfMainBuilding = 130) {
        G::buildings[0]->level = uint16_t(levelOfMainBuilding);
        G::resStorageIndex = 0;  // selects the first resource
        open("CCResStorageDialog", on(C_2_S_LOAD_RESOURCE_WAREHOUSE, sendsStock(stock)));
    }
    void closeAll() {
        stage.scene()->removeAllChildren();
        stage.run(0.1f);
    }
    void enterCity() {
        open("CCMainCtiyScene");
        stage.run(1.5f);  // until the city has replaced the last scene
    }
    // The server tells the game that the stock has changed.
    void changeStock() { arrives("send(S_2_C_RESOURCES_INFO, u32(1))"); }
};

TEST_F(ResourceWarehouse, EachResourceIsListedBelowTheTitleOfItsCategory) {
    const struct {
        Resource resource;
        const char* title;
    } cases[] = {{{Reward::Material, 1, RiverPearl}, "Gifts"},
                 {{Reward::Material, 1, StarDust}, "Awakening"},
                 {{Reward::Material, 1, OakBeam}, "For the shipyard"},
                 {{Reward::TowerOrders, 1}, "Souls and exploits"},
                 {{Reward::AttributeStone, 1, 2}, "Stones for equipment"},
                 {{Reward::SkillCard, 1, 1}, "Scrolls of skills"},
                 {{Reward::CashGift, 1}, "Vouchers"}};
    for (const auto& [resource, title] : cases) {
        enter({resource});
        expect({title, "*1"});
        stage.tap(CloseDialog);
    }
}

TEST_F(ResourceWarehouse, InvalidResourcesFromTheServerAreNotListed) {
    const struct {
        const char *fault, *resource;
    } cases[] = {
        {"an unknown type", R"("99": 3)"},
        {"nothing left", R"("15": 0)"},
        {"a text as the amount", R"("16": "7")"},
        {"ids for a type that has none", R"("13": [[1, 2]])"},
        {"no ids for the materials", R"("24": 6)"},
        {"an unknown material", R"("24": [[99, 4]])"},
        {"materials without an amount", R"("24": [[2], 7, []])"},
    };
    for (const auto& [fault, resource] : cases) {
        const std::string valid = "\"" + to_str(Reward::CashGift) + "\": 1";
        G::s_loadResourceWarehouseMsg.text = "{" + std::string(resource) + ", " + valid + "}";
        initResourceWarehouseStruct();
        ASSERT_EQ(G::s_loadResourceWarehouse.size(), 1u) << fault;
        EXPECT_EQ(G::s_loadResourceWarehouse.begin()->second[0].type, Reward::CashGift) << fault;
    }
}

TEST_F(ResourceWarehouse, TheWarehouseIsEmptyIfTheServersTextContainsNoStock) {
    for (const char* text : {"", "[1, 2]"}) {
        G::s_loadResourceWarehouseMsg.text = text;
        initResourceWarehouseStruct();
        EXPECT_TRUE(G::s_loadResourceWarehouse.empty()) << text;
    }
}

TEST_F(ResourceWarehouse, ADoubleTapOnAResourceOpensTheDialogWhereItIsSpent) {
    enter({{Reward::Feats, 1}, {Reward::ArenaPoints, 1}});  // at first, the feats are selected
    stage.tapTwice(stage.placeOf("Image/ResType/arena.png"));
    stage.run(0.5f);  // the dialog first waits for a quarter of a second, and counts the taps
    EXPECT_TRUE(stage.shows("CCAthleticsExchangeDialog"));
}

TEST_F(ResourceWarehouse, TheUseButtonOpensTheDialogWhereTheResourceIsSpent) {
    const struct {
        Resource resource;
        const char* opened;
        bool closesWarehouse = false;
    } cases[] = {
        {{Reward::Bun, 1}, "CCGeneralDialog"},
        {{Reward::Feats, 1}, "CCMedalDialog"},
        {{Reward::Material, 1, StarDust}, "CCGeneralDialog"},
        {{Reward::SkillCard, 1, 1}, "CCGeneralDialog", true},
        {{Reward::AttributeStone, 1, 1}, "CCIntensifyDialog", true},
        {{Reward::ArenaPoints, 1}, "CCAthleticsExchangeDialog"},
    };
    for (const auto& [resource, opened, closesWarehouse] : cases) {
        enter({resource});
        tap("Use");
        EXPECT_TRUE(stage.shows(opened)) << resource.type;
        EXPECT_EQ(stage.shows("CCResStorageDialog"), !closesWarehouse) << resource.type;
        closeAll();
    }
}

TEST_F(ResourceWarehouse, UsingAResourceNeedsALevelOfTheMainBuilding) {
    const struct {
        Resource resource;
        int needed;
        const char* opened;
    } cases[] = {
        {{Reward::Bun, 1}, 120, "CCGeneralDialog"},
        {{Reward::Feats, 1}, 120, "CCMedalDialog"},
        {{Reward::RewardOrders, 1}, 120, "CCAwardDialog"},
        {{Reward::Crystals, 1}, 75, "CCSmeltDilaog"},
        {{Reward::TowerOrders, 1}, 75, "CCTowerFightDialog"},
        {{Reward::Material, 1, StarDust}, 120, "CCGeneralDialog"},
        {{Reward::SkillCard, 1, 1}, 120, "CCGeneralDialog"},
        {{Reward::AttributeStone, 1, 1}, 110, "CCIntensifyDialog"},
        {{Reward::Material, 1, OakBeam}, 130, "CCSeaShipBuildingDilaog"},
    };
    for (const auto& [resource, needed, opened] : cases) {
        enter({resource}, needed - 1);
        tap("Use");
        expect({"You have not come that far yet"});
        EXPECT_FALSE(stage.shows(opened)) << resource.type;
        closeAll();
        enter({resource}, needed);
        tap("Use");
        EXPECT_TRUE(stage.shows(opened)) << resource.type;
        closeAll();
    }
}

TEST_F(ResourceWarehouse, JadeCanBeSpentAfterCampaign18) {
    G::charInfo.campaigns.push_back(18);
    for (const bool isPassed : {false, true}) {
        G::isPassCampagin[18] = isPassed;
        enter({{Reward::PurpleJade, 1}});
        tap("Use");
        EXPECT_EQ(stage.shows("CCSuperBusinessDialog"), isPassed);
        closeAll();
    }
}

// Two thumbs can open the warehouse twice.
TEST_F(ResourceWarehouse, AResourceCanBeUsedAfterAnotherWarehouseAboveHasClosed) {
    enter({{Reward::ArenaPoints, 1}});
    enter({{Reward::Bun, 1}});  // a second warehouse above the first one, with another stock
    tap(CloseDialog);
    tap("Use");
    EXPECT_TRUE(stage.shows("CCAthleticsExchangeDialog"));  // where arena points are spent
}

// The points from city battles are spent outside the city.
TEST_F(ResourceWarehouse, TheWarehouseReopensWhenThePlayerReturnsFromUsingAResource) {
    enterCity();
    enter({{Reward::DefencePoints, 1}});
    tap("Use");
    enterCity();
    expect({"CCResStorageDialog"});
}

// In the classic edition, the points from city battles are spent in a dialog, and the player doesn't leave the city.
TEST_F(ResourceWarehouse, TheWarehouseStaysClosedAfterUsingAResourceInTheClassicEdition) {
    G::s_isClassicVersion = true;
    enterCity();
    enter({{Reward::DefencePoints, 1}});
    tap("Use");
    enterCity();
    EXPECT_FALSE(stage.shows("CCResStorageDialog"));
    G::s_isClassicVersion = false;  // otherwise the next tests would run in this edition
}

// Normally, the warehouse reopens when the player returns to the city from where he used a resource.
TEST_F(ResourceWarehouse, TheWarehouseDoesNotReopenIfTheUseButtonLedToAFinishedBattle) {
    enterCity();
    enter({{Reward::DefencePoints, 1}});
    // For the game, the player's last city battle still goes on. When he returns to it, the server replies that it has
    // ended.
    using Status = Packet_S2C_CityDefenseBattleStatus;
    G::s_cityDefenseBattleStatus.state = Status::InBattle;
    const Status ended{.state = Status::Closed};
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, sends(S_2_C_CITY_DEFENSE_BATTLE_STATUS, ended)));
    tap("Use");
    stage.run(3);  // until the game has received the reply
    enterCity();
    EXPECT_FALSE(stage.shows("CCResStorageDialog"));
}

TEST_F(ResourceWarehouse, UsingAGoldVoucherRaisesTheVipLevel) {
    const uint32_t paidForLevel4 = 2000;
    arrives("player.counts.ever[Task.Recharge] = " + to_str(paidForLevel4 - 500) + " sendAccount()");
    enter({{Reward::CashGift, 1}});
    expect({"Gold voucher"});
    ASSERT_EQ(G::charInfo.vipLevel, 3u);
    tap("Use");
    expect({"The voucher counts as 500 gold. Your VIP level is 4"});
    EXPECT_EQ(G::accinfo.rechargeTotal, paidForLevel4);
    EXPECT_EQ(G::charInfo.vipLevel, 4u);
    EXPECT_TRUE(G::s_isShowVipUPLvl);  // an icon announces the new level
    arrives("sendAccount()");          // as at the next login
    EXPECT_EQ(G::accinfo.rechargeTotal, paidForLevel4);
}

TEST_F(ResourceWarehouse, AUsedGoldVoucherDisappearsFromTheWarehouse) {
    enter({{Reward::CashGift, 1}});
    expect({"*1"});
    stage.server(on(C_2_S_LOAD_RESOURCE_WAREHOUSE, sendsStock({})));
    tap("Use");
    EXPECT_FALSE(stage.shows("*1"));
}

TEST_F(ResourceWarehouse, TheUseButtonDoesNothingIfNoResourceIsSelected) {
    stage.server(on(C_2_S_LOAD_RESOURCE_WAREHOUSE, sendsStock({{Reward::CashGift, 1}})));
    G::resStorageIndex = 1;  // the second resource was selected, but now there is only one
    open("CCResStorageDialog");
    tap("Use");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_UseCashGift>());
}

TEST_F(ResourceWarehouse, TheOpenWarehouseShowsTheAmountLeftAfterSoulsAreSpent) {
    arrives("grant(Souls, 5000 - owned(Souls))");
    open("CCResStorageDialog");
    expect({"*5000"});
    arrives("charge(Souls, 10)");
    stage.run(0.5f);  // until the dialog has loaded the stock again
    expect({"*4990"});
}

TEST_F(ResourceWarehouse, TwoSlowTapsOnAResourceAreNotTakenForADoubleTap) {
    enter({{Reward::Feats, 1}});
    stage.tap("*1");
    stage.run(0.3f);  // in a double tap, the second one comes within a quarter of a second
    stage.tap("*1");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CCMedalDialog"));  // where feats are spent
}

TEST_F(ResourceWarehouse, ANewSelectionIsLostWhenTheStockIsReloaded) {
    enter({{Reward::PurpleJade, 2}, {Reward::Feats, 1}});
    expect({"Purple jade", "2"});  // are selected at first
    stage.tap("*1");               // selects the feats
    EXPECT_FALSE(stage.shows("Purple jade"));
    changeStock();
    stage.run(0.3f);  // until the dialog has loaded the stock again
    expect({"Purple jade"});
}

TEST_F(ResourceWarehouse, TheStockIsRequestedAgainIfItChangesBeforeTheReply) {
    open("CCResStorageDialog", "unanswered(C_2_S_LOAD_RESOURCE_WAREHOUSE)");
    changeStock();
    stage.server(on(C_2_S_LOAD_RESOURCE_WAREHOUSE, sendsStock({{Reward::Feats, 4}})));
    arrives(sendsStock({{Reward::Feats, 5}}));  // the late reply, with the amount from before the change
    stage.run(0.5f);                            // until the dialog has loaded the stock again
    expect({"*4", "4"});                        // in the list, and beside it
}

TEST_F(ResourceWarehouse, AnUnscrolledWarehouseReopensAtTheTopEvenIfItHoldsMoreThanBefore) {
    enter({{Reward::Feats, 1}});
    stage.tap(CloseDialog);
    enter({{Reward::Crystals, 1},
           {Reward::PurpleJade, 2},
           {Reward::Bun, 3},
           {Reward::DefencePoints, 4},
           {Reward::Feats, 5},
           {Reward::ArenaPoints, 6}});
    tap("*2");  // in the second row, which a scrolled list would hide
    expect({"Purple jade"});
}

}  // namespace
