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
#include "state/city_battle.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/login.h"
#include "state/overlay.h"
#include "state/Reward.h"
#include "state/warehouse.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Technologies : PlayerTest {
    static constexpr char Masonry[] = "Image/Tech/tech_2.png";

    // Opens the technologies. Their levels are 6, 4, 2 and 1 at first. `academy` is the level of the academy.
    void enter(int academy, int merit) {
        G::buildings[0]->level = 100;
        open("CCTechDialog");
        G::buildings[Building::Academy]->level = uint16_t(academy);
        stage.server("player.merit = " + std::to_string(merit) + " sendCharacter()");
        stage.run(0.1f);
    }
    static std::vector<int> levels() {
        std::vector<int> levels;
        for (const uint32_t id : G::techIdList) levels.push_back(G::techMap.at(id).techLevel);
        return levels;
    }
};

TEST_F(Technologies, StudyingCostsMeritAndRaisesATechnologysLevel) {
    enter(14, 140);
    expect({"Drill", "6", "Academy 14", "140 merit"});
    const double before = G::rankPowerAtriInfo.extraRate;
    tap("Study");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TechnologyIntersify>().techLevel, 6u);
    expect({"7", "Academy 16", "160 merit", "[Drill]"});
    EXPECT_GT(G::rankPowerAtriInfo.extraRate, before);
    EXPECT_EQ(G::charInfo.merit, 0u);
}

TEST_F(Technologies, StudyingShowsTheNewLevelEvenIfTheDialogIsReopenedBeforeTheReply) {
    enter(14, 140);
    stage.moveServer(1);
    stage.tap("Study");
    stage.run(0.2f);
    stage.tap(CloseDialog);
    stage.run(0.4f);
    Openable::open("CCTechDialog");
    stage.settle();
    expect({"7", "160 merit"});
}

TEST_F(Technologies, AfterStudyingTheGameAndTheServerHaveTheSameFightForce) {
    open("CCTechDialog", "for _, one in ipairs(player.buildings) do one.level = 100 end sendCity() sendForce()");
    const int32_t before = CCDataTools::resetFormationPower();
    tap("Study");
    EXPECT_GT(CCDataTools::resetFormationPower(), before);
    EXPECT_EQ(stage.atServer("playerForce()"), std::to_string(CCDataTools::resetFormationPower()));
}

TEST_F(Technologies, StudyingRaisesTheFightForceEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CCTechDialog", "for _, one in ipairs(player.buildings) do one.level = 100 end sendCity() sendForce()");
    const int32_t before = CCDataTools::resetFormationPower();
    stage.moveServer(1);
    stage.tap("Study");
    stage.run(0.2f);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCTechDialog"));
    EXPECT_GT(CCDataTools::resetFormationPower(), before);
    EXPECT_EQ(stage.atServer("playerForce()"), std::to_string(CCDataTools::resetFormationPower()));
    expect({ForceArrow});
}

TEST_F(Technologies, ATechnologySelectedWhileAnotherIsStudiedStaysSelected) {
    const Packet_S2C_TechnologyLoad drillAndStandard{
        .technologies = {{.techId = 1, .techLevel = 6}, {.techId = 19, .techLevel = 1}}};
    open("CCTechDialog", on(C_2_S_TECHNOLOGY_LOAD, sends(S_2_C_TECHNOLOGY_LOAD, drillAndStandard)));
    G::buildings[0]->level = 100;
    G::buildings[Building::Academy]->level = 14;
    G::charInfo.merit = 140;
    stage.server("player.merit = 140");
    stage.tap("Study");
    stage.tap("Image/Tech/tech_19.png");  // "Standard"
    stage.settle();
    expect({"Standard"});
    EXPECT_EQ(levels(), (std::vector{7, 1}));
}

TEST_F(Technologies, StudyingThatIsNotPossibleShowsTheReason) {
    const struct {
        int academy, merit;
        uint32_t coolDown;
        const char* reason;
    } cases[] = {
        {13, 139, 9, "You do not have enough merit"},
        {13, 140, 9, "Your academy is too small for it"},
        {14, 140, 9, "Your scholars are still resting"},
    };
    enter(0, 0);
    for (const auto& one : cases) {
        G::buildings[Building::Academy]->level = uint16_t(one.academy);
        G::charInfo.merit = uint32_t(one.merit);
        G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].start(one.coolDown);
        tap("Study");
        expect({one.reason});
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TechnologyIntersify>());
    stage.run(10);
    tap("Study");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TechnologyIntersify>());
}

TEST_F(Technologies, ASecondTapOnTheStudyButtonSendsNothingBeforeTheReply) {
    enter(14, 140);
    stage.server("on(C_2_S_TECHNOLOGY_INTERSIFY, function() end)");
    tap("Study");
    EXPECT_FALSE(stage.shows("CCProgress"));
    stage.sent.clear();
    tap("Study");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TechnologyIntersify>());
    arrives(sends(S_2_C_TECHNOLOGY_INTERSIFY, Packet_S2C_TechnologyIntersify{.techId = 1, .techLevel = 7}));
    stage.run(0.1f);
    expect({"[Drill]"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("[Drill]"));
}

TEST_F(Technologies, ATapJustOutsideATechnologysPictureDoesNotSelectIt) {
    enter(0, 0);
    const CCPoint cornerOfDrill{35, 304}, cornerOfGeese{35 + 2 * 119, 304};  // the lower left corners
    stage.tap(cornerOfGeese + CCPoint{2, 2});
    expect({"Wild geese"});
    stage.tap(cornerOfDrill + CCPoint{-2, 2});
    stage.tap(cornerOfDrill + CCPoint{2, -2});
    expect({"Wild geese"});
    stage.tap(cornerOfDrill + CCPoint{2, 2});
    expect({"Drill"});
}

// For each level of "Drill" and "Masonry", the academy needs two levels. For each level of the others, it needs three.
TEST_F(Technologies, TheStudyAllButtonShowsWhyTheStudyingStops) {
    const struct {
        int academy, merit;
        std::vector<int> levels;
        const char* end;
        const char* order = "";  // whether the player's new merit arrives before or after the reply
    } cases[] = {
        {12, 9999, {6, 6, 4, 4}, "Your academy cannot teach more"},
        {16, 320, {8, 6, 4, 4}, "You do not have enough merit", "changesLast = true"},
        {20, 9999, {10, 6, 4, 4}, "Your scholars are still resting", "changesLast = true"},
    };
    enter(0, 0);
    for (const auto& one : cases) {
        G::buildings[Building::Academy]->level = uint16_t(one.academy);
        stage.server("player.merit = " + std::to_string(one.merit) + " sendCharacter() changesLast = false " +
                     one.order);
        stage.settle();
        tap("Study all");
        tap("OK");
        stage.run(1);
        EXPECT_EQ(levels(), one.levels);
        expect({one.end});
        stage.run(5);
    }
}

TEST_F(Technologies, StudyingIsPossibleAgainIfTheReplyIsLost) {
    enter(14, 9999);
    stage.server("on(C_2_S_TECHNOLOGY_INTERSIFY, function() end)");
    tap("Study all");
    tap("OK");
    stage.run(Timeout);
    stage.sent.clear();
    tap("Study");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TechnologyIntersify>());
    arrives(sends(S_2_C_TECHNOLOGY_INTERSIFY, Packet_S2C_TechnologyIntersify{.techId = 1, .techLevel = 7}));
    stage.run(0.1f);
    expect({"[Drill]"});
}

TEST_F(Technologies, TheDialogReopensWithTheLastSelectedTechnology) {
    const struct {
        int selected, mainLevel;
        uint8_t vip;
        const char* shown;
        bool canStudyAll;
    } cases[] = {{2, 99, 3, "Wild geese", false},
                 {4, 99, 4, "Drill", true},  // the list only has the places 0 to 3
                 {-1, 100, 0, "Drill", true}};
    for (const auto& one : cases) {
        G::techIndex = one.selected;
        G::buildings[0]->level = uint16_t(one.mainLevel);
        G::charInfo.vipLevel = one.vip;
        open("CCTechDialog");
        expect({one.shown});
        EXPECT_EQ(stage.shows("Study all"), one.canStudyAll);
        stage.tap(CloseDialog);
        stage.frame();
    }
    open("CCTechDialog");
    stage.tap(Masonry);
    tap(CloseDialog);
    open("CCTechDialog");
    expect({"Masonry"});
}

// Two thumbs can open the dialog twice.
TEST_F(Technologies, TheShownTechnologyIsStudiedEvenIfAnotherWasSelectedInADialogAbove) {
    enter(14, 9999);
    open("CCTechDialog");
    stage.tap(Masonry);
    tap(CloseDialog);
    expect({"Drill"});
    tap("Study");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TechnologyIntersify>().techId, 1u);
    expect({"Drill", "7"});
}

struct ResourceWarehouse : PlayerTest {
    struct Resource {
        int type, amount, thing = 0;  // `thing` is an id, for example of a material
    };
    using Stock = std::vector<Resource>;
    static std::string sendsStock(const Stock& stock) {
        std::string json;
        for (const auto& [type, amount, thing] : stock)
            json += fillText(thing ? R"({0}"{1}":[[{3},{2}]])" : R"({0}"{1}":{2})",
                             {json.empty() ? "" : ",", to_str(type), to_str(amount), to_str(thing)});
        return sends(S_2_C_LOAD_RESOURCE_WAREHOUSE, Packet_S2C_LoadResourceWarehouse{"{" + json + "}"});
    }
    void enter(const Stock& stock, int level = 130) {
        G::buildings[0]->level = uint16_t(level);
        GlobelValue::resStorageIndex = 0;
        open("CCResStorageDialog", on(C_2_S_LOAD_RESOURCE_WAREHOUSE, sendsStock(stock)));
    }
    // The server tells the game that the stock has changed.
    void changeStock() { arrives("send(S_2_C_RESOURCES_INFO, u32(1))"); }
};

// The text has the amount of each type of resource. Some types, like materials, have a list of ids and amounts instead.
TEST_F(ResourceWarehouse, InvalidResourcesFromTheServerAreNotListed) {
    const struct {
        const char* text;
        std::map<int, std::vector<int>> stock;  // types or ids, by category
    } cases[] = {
        {"", {}},
        {"[1, 2]", {}},
        {R"({"13": 5, "50": [[2, 4]], "99": 3})", {{2, {13}}, {9, {2}}}},
        {R"({"15": 0, "16": "7", "13": [[1, 2]], "24": 6})", {}},
        {R"({"24": [[50, 1], [20, 2], [1, 3], [99, 4], [2], 7, []], "53": [[1, 1]], "58": 1})",
         {{1, {50}}, {5, {20}}, {8, {1}}, {11, {1}}, {12, {58}}}},
    };
    for (const auto& one : cases) {
        G::s_loadResourceWarehouseMsg.text = one.text;
        initResourceWarehouseStruct();
        std::map<int, std::vector<int>> stock;
        for (const auto& [category, items] : G::s_loadResourceWarehouse)
            for (const auto& item : items) stock[category].push_back(item.ident);
        EXPECT_EQ(stock, one.stock) << one.text;
    }
}

TEST_F(ResourceWarehouse, ADoubleTapOnAResourceOpensTheDialogWhereItIsSpent) {
    enter({{Reward::Feats, 1}, {Reward::ArenaPoints, 1}});
    stage.tapTwice(stage.placeOf("Image/ResType/arena.png"));
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCAthleticsExchangeDialog"));
}

TEST_F(ResourceWarehouse, TheUseButtonOpensTheDialogWhereTheResourceIsSpent) {
    const struct {
        Resource resource;
        int needed;  // level of the main building
        const char* opened;
        bool closes = false;
    } cases[] = {
        {{Reward::Bun, 1}, 120, "CCGeneralDialog"},
        {{Reward::Feats, 1}, 120, "CCMedalDialog"},
        {{Reward::Material, 1, 20}, 120, "CCGeneralDialog"},
        {{Reward::SkillCard, 1, 1}, 120, "CCGeneralDialog", true},
        {{Reward::AttributeStone, 1, 1}, 110, "CCIntensifyDialog", true},
        {{Reward::ArenaPoints, 1}, 0, "CCAthleticsExchangeDialog"},
    };
    for (const auto& one : cases) {
        if (one.needed) {
            enter({one.resource}, one.needed - 1);
            tap("Use");
            expect({"You have not come that far yet"});
            EXPECT_FALSE(stage.shows(one.opened)) << one.resource.type;
            if (stage.shows("CCResStorageDialog")) stage.tap(CloseDialog);
        }
        enter({one.resource}, one.needed);
        tap("Use");
        EXPECT_TRUE(stage.shows(one.opened)) << one.resource.type;
        EXPECT_EQ(stage.shows("CCResStorageDialog"), !one.closes) << one.resource.type;
        stage.scene()->removeAllChildren();
        stage.run(0.1f);
    }
}

// Two thumbs can open the warehouse twice. The upper one loads the stock again.
TEST_F(ResourceWarehouse, AResourceCanBeUsedAfterAnotherWarehouseAboveHasClosed) {
    enter({{Reward::ArenaPoints, 1}});
    enter({{Reward::Bun, 1}});
    tap(CloseDialog);
    tap("Use");
    EXPECT_TRUE(stage.shows("CCAthleticsExchangeDialog"));
}

TEST_F(ResourceWarehouse, TheWarehouseReopensWhenThePlayerReturnsFromUsingAResource) {
    for (const bool isClassic : {true, false}) {
        // In the classic edition, the player spends his score from city battles in a dialog, and doesn't leave the
        // city.
        G::s_isClassicVersion = isClassic;
        open("CCMainCtiyScene");
        stage.run(1.5f);
        enter({{Reward::DefencePoints, 1}});
        tap("Use");
        open("CCMainCtiyScene");
        stage.run(1.5f);
        EXPECT_EQ(stage.shows("CCResStorageDialog"), !isClassic);
    }
}

TEST_F(ResourceWarehouse, TheWarehouseDoesNotReopenIfTheUseButtonLedToAFinishedBattle) {
    open("CCMainCtiyScene");
    stage.run(1.5f);
    enter({{Reward::DefencePoints, 1}});
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    Packet_S2C_CityDefenseBattleStatus lobby{.state = lobby.Open};
    lobby.times[lobby.UntilClosed].value = 60;
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, sends(S_2_C_CITY_DEFENSE_BATTLE_STATUS, lobby)));
    tap("Use");
    stage.run(3);
    open("CCMainCtiyScene");
    stage.run(1.5f);
    EXPECT_FALSE(stage.shows("CCResStorageDialog"));
}

TEST_F(ResourceWarehouse, UsingAGoldVoucherRaisesTheVipLevel) {
    G::buildings[0]->level = 130;
    G::resStorageIndex = 1000;
    open("CCResStorageDialog");
    const uint32_t paid = G::accinfo.rechargeTotal, vip = G::charInfo.vipLevel;
    stage.run(1);
    tap("Use");  // nothing is selected
    EXPECT_FALSE(stage.hasSent<Packet_C2S_UseCashGift>());
    // Selects the last thing in the list.
    G::resStorageIndex = -1;
    for (const auto& [category, items] : G::s_loadResourceWarehouse) G::resStorageIndex += int(items.size());
    stage.tap(CloseDialog);
    open("CCResStorageDialog");
    expect({"Gold voucher"});
    tap("Use");
    expect({"The voucher counts as 500 gold. Your VIP level is 4"});
    EXPECT_EQ(G::accinfo.rechargeTotal, paid + 500);
    EXPECT_EQ(G::charInfo.vipLevel, vip + 1);
    EXPECT_TRUE(G::s_isShowVipUPLvl);
    const int vouchers = 12;  // a category
    EXPECT_FALSE(G::s_loadResourceWarehouse.contains(vouchers));
}

TEST_F(ResourceWarehouse, TheOpenWarehouseShowsTheAmountLeftAfterSoulsAreSpent) {
    arrives("grant(Souls, 5000 - owned(Souls))");
    open("CCResStorageDialog");
    expect({"*5000"});
    arrives("charge(Souls, 10)");
    stage.run(0.5f);
    expect({"*4990"});
}

TEST_F(ResourceWarehouse, TwoSlowTapsOnAResourceAreNotTakenForADoubleTap) {
    for (const float pause : {0.3f, 0.1f}) {
        enter({{Reward::Feats, 1}});
        stage.tap("*1");
        stage.run(pause);
        stage.tap("*1");
        stage.run(0.3f);
        EXPECT_EQ(stage.shows("CCMedalDialog"), pause < 0.25f);
        stage.tap(CloseDialog);
    }
}

TEST_F(ResourceWarehouse, ANewSelectionIsLostWhenTheStockIsReloaded) {
    enter({{Reward::PurpleJade, 2}, {Reward::Feats, 1}});
    stage.tap({62, 112});  // the first thing in the lowest row
    EXPECT_EQ(G::resStorageIndex, 1);
    changeStock();
    stage.run(0.3f);
    EXPECT_EQ(G::resStorageIndex, 0);
    expect({"Purple jade"});
}

TEST_F(ResourceWarehouse, TheStockIsRequestedAgainIfItChangesBeforeTheReply) {
    open("CCResStorageDialog", "on(C_2_S_LOAD_RESOURCE_WAREHOUSE, function() end)");
    changeStock();
    stage.run(0.2f);
    stage.server(on(C_2_S_LOAD_RESOURCE_WAREHOUSE, sendsStock({{Reward::Feats, 4}})));
    arrives(sendsStock({{Reward::Feats, 5}}));
    stage.run(0.5f);
    expect({"*4"});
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
    tap("*2");
    expect({"Purple jade"});
}

}  // namespace
