
#include "features/assistant/Assistant.h"

#include <algorithm>

#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/assistant/CAssistantListennerLayer.h"
#include "features/assistant/CCAssistantScroll.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/equipment_draw.h"
#include "net/messages/nation.h"
#include "net/messages/production.h"
#include "net/messages/sea_trade.h"
#include "net/messages/world.h"
#include "net/Until.h"
#include "state/assistant.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/economy.h"
#include "state/GlobelValue.h"
#include "state/legion.h"
#include "state/nation_politics.h"
#include "state/patrol.h"
#include "state/PlayerQueries.h"
#include "state/production.h"
#include "state/world.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
using namespace Assistant;
namespace G = GlobelValue;

// The assistant looks for work every 30 seconds.
struct AssistantChores : VeteranTest {
    // Makes room in the player's stores, because some chores need it.
    AssistantChores() {
        arrives(
            "charge(Silver, player.silver) charge(Food, player.food) charge(Soldiers, player.soldiers) "
            "grant { { Silver, 700000 }, { Food, 1000 } }");
    }
    // Lets the assistant begin with these settings.
    void start(const std::string& settings) {
        G::assistantSetting_sendData = settings;
        addToScene(make<CAssistantListennerLayer>());
    }
    struct Task {
        Task(Chore which, std::initializer_list<Option> with = {}) : chore(which), options(with) {}
        Chore chore;
        std::vector<Option> options;
    };
    // Lets the assistant do these chores: start({Levy, {Salary, {OfRank}}}).
    void start(std::initializer_list<Task> tasks) {
        std::string settings;
        for (const Task& task : tasks) {
            std::string options;
            for (const Option option : task.options)
                options += (options.empty() ? "" : ",") + ("\"s" + to_str(option) + "\":1");
            settings += (settings.empty() ? "" : ",") + ("\"" + to_str(task.chore) + "\":{\"open\":1") +
                        (options.empty() ? "}" : ",\"cfg\":{" + options + "}}");
        }
        start("{" + settings + "}");
    }

    static constexpr uint32_t DonationLimit = 200 * 200;  // silver: 200 for each of the player's levels

    const std::string refusesSalary = "on(C_2_S_DRAW_SALARY, function() send(S_2_C_DRAW_SALARY, u8(1)) end) ";
    const std::string refusesToSmelt =
        on(C_2_S_DO_SMELT, sends(S_2_C_DO_SMELT, Packet_S2C_DoSmelt{.result = 0, .leftTimes = 8, .quality = 1})) + " ";
    const std::string refusesHarvest = sends(S_2_C_FRAM_HARVEST, Packet_S2C_FramHarvest{.result = 1});

    // Points of a row in the dialog. Each row has a switch.
    static constexpr CCPoint Switch{250, 25}, SalaryOfRank{20, 67}, SalaryOfOffice{180, 67};
    static constexpr CCPoint DrawForSilver{20, 110}, DrawForGold{20, 80}, ThirdGoods{77, 124}, ThirdAmount{221, 124};
    static constexpr CCPoint SmeltingBonus{20, 110}, WorkshopBonus{166, 86}, InvestmentSize{182, 94}, Icon{370, 100};
    // Scrolls to the row with this title and taps a point of it.
    void tapRow(const char* title, CCPoint at = Switch) {
        CCAssistantScroll* list = nullptr;
        for (const auto& item : Screen::items())
            if (!list) list = dynamic_cast<CCAssistantScroll*>(item.node);
        ASSERT_TRUE(list);
        for (CCNode* row : list->getChildren()[0]->getChildren())
            for (CCNode* child : row->getChildren())
                if (auto* label = dynamic_cast<CCLabel*>(child); label && label->getString() == title) {
                    list->setContentOffset({0, std::clamp(-row->getPosition().y, list->minOffset().y, 0.f)});
                    stage.tap(list->getPosition() + list->getContentOffset() + row->getPosition() + at);
                    return stage.run(0.3f);
                }
        FAIL() << title;
    }
    // Selects all chores with all salaries and draws in the dialog, and saves the settings.
    void selectAllChores() {
        arrives("asks(C_2_S_LOAD_MAIN_INFO)");  // the player's office, for which he gets a salary
        open("CCAssistantDialog");
        for (const char* title : {"Levy", "Harvest", "Free draft", "Patrol", "Workshop", "Sea trade", "Salary",
                                  "Donation", "Repairs", "Smelting", "Investing", "Caravans", "Draws"})
            tapRow(title);
        tapRow("Salary", SalaryOfRank);
        tapRow("Salary", SalaryOfOffice);
        tapRow("Draws", DrawForSilver);
        tapRow("Draws", DrawForGold);
        tap("Save");
        tap("OK");
        tap(CloseDialog);
        EXPECT_FALSE(stage.shows("CCAssistantDialog"));
    }
};

TEST_F(AssistantChores, ATapOnTheAssistantInTheCityOpensHisDialog) {
    Openable::open("CCMainCtiyScene");
    stage.run(3);
    constexpr int assistant = 333;  // his tag. He walks around, so he has no fixed place.
    const auto nodes = Screen::items();
    const auto walker = std::ranges::find(nodes, assistant, [](const auto& item) { return item.node->getTag(); });
    ASSERT_NE(walker, nodes.end());
    static_cast<CCMenuItem*>(walker->node)->activate();
    stage.run(0.3f);
    expect({"CCAssistantDialog"});
}

TEST_F(AssistantChores, SelectedChoresAreStillSelectedAfterTheNextLogin) {
    selectAllChores();
    const std::string settings = G::assistantSetting_sendData;
    EXPECT_TRUE(saved.isOn(Patrol));
    EXPECT_TRUE(settings.ends_with("}\n"));  // a line of JSON

    Until::reached(EachLogin);  // the game forgets the settings
    EXPECT_FALSE(saved.isOn(Patrol));
    arrives("greet()");
    EXPECT_EQ(G::assistantSetting_sendData, settings);
}

TEST_F(AssistantChores, ASelectedChoreIsNotDoneBeforeThePlayerSaves) {
    open("CCAssistantDialog");
    tapRow("Patrol");
    EXPECT_FALSE(saved.isOn(Patrol));
    tap("Save");
    EXPECT_TRUE(saved.isOn(Patrol));
}

TEST_F(AssistantChores, AreAllDoneWithinAMinuteAfterThePlayerHasSelectedThem) {
    start("{}");  // the assistant is already there, but has nothing to do
    selectAllChores();
    stage.run(62);
    const struct {
        uint32_t request;
        int times;
    } expected[] = {{C_2_S_COLLECTION, 1},
                    {C_2_S_EVENT_SELECT, 1},  // an event of the levy
                    {C_2_S_FRAM_HARVEST, 1},
                    {C_2_S_DRAFT, 1},
                    {C_2_S_PATROL_OK, 16},  // all free patrols
                    {C_2_S_SEA_TRADE_START, 1},
                    {C_2_S_SHIP_REPAIR, 1},
                    {C_2_S_DO_SMELT, 8},  // all free smeltings
                    {C_2_S_GET_SALARY, 1},
                    {C_2_S_DRAW_SALARY, 1},
                    {C_2_S_CONTRIBUTE, 1},
                    {C_2_S_WORLD_INVEST, 1},
                    {C_2_S_APPOINT_ITEM, 3},  // two draws for silver, one for gold
                    {C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH, 30}};
    for (const auto& [request, times] : expected) EXPECT_EQ(stage.timesSent(request), times) << request;
    EXPECT_LT(G::workShopInfo.productionsLeft, 5);
    EXPECT_EQ(G::perDatContribute.donated, DonationLimit);
    EXPECT_TRUE(isVoyageUnderWay());
}

TEST_F(AssistantChores, AreDoneAgainOnTheNextDay) {
    arrives(refusesSalary);  // the salary for the player's rank, also on the next day
    start({Levy,
           Harvest,
           Draft,
           Patrol,
           Workshop,
           {Salary, {OfRank, OfOffice}},
           Donation,
           Smelting,
           Caravans,
           {Draws, {ForSilver}}});
    // For each chore, a value on the server that is above 0 if it has been done today, and the request for it. The
    // salary for the rank is always refused, so nothing on the server changes.
    const std::pair<const char*, uint32_t> chores[] = {{"player.levy.used", C_2_S_COLLECTION},
                                                       {"player.harvestAgain - now()", C_2_S_FRAM_HARVEST},
                                                       {"24 - player.freeDrafts", C_2_S_DRAFT},
                                                       {"16 - player.patrol.free", C_2_S_PATROL_OK},
                                                       {"player.production.made - 5", C_2_S_PRODUCT},
                                                       {"player.nation.done.office and 1", C_2_S_GET_SALARY},
                                                       {"1", C_2_S_DRAW_SALARY},
                                                       {"player.donated", C_2_S_CONTRIBUTE},
                                                       {"8 - player.production.smelts", C_2_S_DO_SMELT},
                                                       {"player.production.sent", C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH},
                                                       {"player.draws.freeUsed", C_2_S_APPOINT_ITEM}};
    const auto expectAllAreDone = [&] {
        stage.run(95);  // three rounds, because some chores are done once in each
        for (const auto& [done, id] : chores) {
            EXPECT_GT(stage.timesSent(id), 0) << id;
            EXPECT_GT(std::atof(stage.atServer(done).c_str()), 0) << done;
        }
    };
    expectAllAreDone();
    // Uses up the remaining daily limits, so that the assistant has nothing to do. The game requests the new limits.
    arrives(R"(player.levy.used, player.harvests, player.freeDrafts = player.levy.allowed, 0, 0
               player.draws.freeUsed, player.production.made = 6, 10
               sendCharacter() for _, id in ipairs { C_2_S_LOAD_COLLECTION_INFO, C_2_S_DRAFT_INFO, C_2_S_LOAD_WORKSHOP,
                   C_2_S_LOAD_APPOINT_INFO } do asks(id) end
               function sendCharacter() end)");  // the assistant must notice the new day without this message
    stage.run(35);
    stage.sent.clear();
    stage.run(65);
    for (const auto& [done, id] : chores) EXPECT_EQ(stage.timesSent(id), 0) << id;

    arrives("charge(Silver, player.silver - 700000) charge(Food, player.food) charge(Soldiers, player.soldiers)");
    Clock::advance(20 * 3600);  // from 9:00 to 5:00. The new day has begun at 4:00.
    expectAllAreDone();
}

TEST_F(AssistantChores, IncludeTheCaravansAfterANightWithoutConnection) {
    // All 30 caravans of the day have been sent, and the game knows it.
    arrives("player.production.sent = 30 asks(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_INFO)");
    sleepOffline();
    start({Caravans});
    stage.run(65);
    EXPECT_EQ(stage.timesSent(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH), 30);
}

TEST_F(AssistantChores, AreNotRepeatedAfterALostReply) {
    stage.server(
        "unanswered({ C_2_S_PRODUCT, C_2_S_WORLD_INVEST, C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH, C_2_S_CONTRIBUTE, "
        "C_2_S_GET_SALARY })");
    G::workShopInfo.productionsLeft = 5;
    start({Workshop, {Salary, {OfOffice}}, Donation, Development, Caravans});
    stage.run(63);
    for (const uint32_t id :
         {C_2_S_PRODUCT, C_2_S_WORLD_INVEST, C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH, C_2_S_CONTRIBUTE, C_2_S_GET_SALARY})
        EXPECT_EQ(stage.timesSent(id), 1) << id;
}

TEST_F(AssistantChores, AreNotRepeatedAfterARefusal) {
    const Packet_S2C_AppointItem_Result noItems;
    stage.server(refusesSalary + refusesToSmelt + on(C_2_S_APPOINT_ITEM, sends(S_2_C_APPOINT_ITEM, noItems)));
    start({{Salary, {OfRank}}, Smelting, {Draws, {ForSilver}}});
    stage.run(63);
    for (const uint32_t id : {C_2_S_DRAW_SALARY, C_2_S_DO_SMELT, C_2_S_APPOINT_ITEM})
        EXPECT_EQ(stage.timesSent(id), 1) << id;
}

TEST_F(AssistantChores, ARefusedSmeltingShowsNoSuccessMessage) {
    stage.server(refusesToSmelt);
    start({Smelting});
    stage.run(33);
    EXPECT_EQ(stage.timesSent(C_2_S_DO_SMELT), 1);
    EXPECT_FALSE(stage.shows("The ore has been smelted."));
}

TEST_F(AssistantChores, RefusedChoresAreTriedAgainAfterABattle) {
    stage.server(refusesSalary + on(C_2_S_FRAM_HARVEST, refusesHarvest));
    start({Harvest, {Salary, {OfRank}}});
    stage.run(62);
    EXPECT_EQ(stage.timesSent(C_2_S_DRAW_SALARY), 1);
    EXPECT_EQ(stage.timesSent(C_2_S_FRAM_HARVEST), 1);
    CCDirector::shared().pushScene(make<CCScene>());  // the screen of the battle
    stage.run(2);
    CCDirector::shared().popScene();
    stage.run(32);
    EXPECT_EQ(stage.timesSent(C_2_S_DRAW_SALARY), 2);
    EXPECT_EQ(stage.timesSent(C_2_S_FRAM_HARVEST), 2);
}

TEST_F(AssistantChores, ARefusedFreeDraftShowsNoSuccessMessage) {
    G::s_isShowFreeSoldierTip = true;  // as after a free draft by the player himself
    const Packet_S2C_DraftRes noSoldiers;
    const Packet_S2C_DraftFreeSoldierRes stillTwo{.freeDrafts = 2};
    stage.server(on(C_2_S_DRAFT, sends(S_2_C_DRAFT_RES, noSoldiers) + " send(S_2_C_UPDATE_GENARALINFO, u8(0)) " +
                                     sends(S_2_C_DRAFT_FREE_SOLDIER, stillTwo)));
    start({Draft});
    stage.run(33);
    EXPECT_EQ(stage.timesSent(C_2_S_DRAFT), 1);
    EXPECT_TRUE(std::ranges::none_of(stage.texts(),
                                     [](const std::string& text) { return text.starts_with("The draft brought "); }));
}

TEST_F(AssistantChores, BeginAfter30Seconds) {
    start({Patrol});
    stage.run(29.5f);
    EXPECT_EQ(stage.timesSent(C_2_S_PATROL_OK), 0);
    stage.run(3);
    EXPECT_GT(stage.timesSent(C_2_S_PATROL_OK), 0);
}

TEST_F(AssistantChores, WithoutFreeDraftsAllFoodCanBeSpentOnSoldiers) {
    G::freeDraftTimes = 0;
    arrives("charge(Food, player.food - 10)");  // enough for 40 soldiers
    start({{Draft, {AlsoForFood}}});
    stage.run(32.5f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 40u);
}

TEST_F(AssistantChores, StopWhenTheyAreSwitchedOff) {
    G::freeDraftTimes = 0;
    start({{Draft, {AlsoForFood}}, Patrol, Smelting, Caravans});
    stage.run(32.5f);
    EXPECT_GT(stage.timesSent(C_2_S_DRAFT), 0);
    G::assistantSetting_sendData = "{}";
    const size_t before = stage.sent.size();
    arrives("grant(Food, 10)");  // enough for another draft
    stage.run(31);
    EXPECT_EQ(stage.sent.size(), before);
}

TEST_F(AssistantChores, NoPatrolStartsIfItWouldCostGold) {
    stage.server("player.patrol.free = 0");  // the game still assumes 16 free patrols
    start({Patrol});
    stage.run(33);
    EXPECT_EQ(stage.timesSent(C_2_S_PATROL_INFO), 1);
    EXPECT_EQ(stage.timesSent(C_2_S_PATROL_OK), 0);
}

TEST_F(AssistantChores, TheFieldsAreHarvestedAgainWhenTheyAreRipe) {
    const Packet_S2C_FramHarvest harvest{.amount = 100, .coolDown = 10};
    // The server refuses to harvest before the fields are ripe, ten seconds after the last harvest.
    stage.server("ripe = 0 " +
                 on(C_2_S_FRAM_HARVEST, "if now() < ripe then return " + refusesHarvest + " end ripe = now() + 10 " +
                                            sends(S_2_C_FRAM_HARVEST, harvest)));
    start({Harvest});
    stage.run(55);
    EXPECT_GE(stage.timesSent(C_2_S_FRAM_HARVEST), 2);
    EXPECT_EQ(G::harvest.result, 0);
}

TEST_F(AssistantChores, TheDonationWaitsUntilThePlayerHasSilver) {
    G::s_isSendPoliticsMessage = false;  // the assistant then requests the donations of the day at once
    arrives("charge(Silver, player.silver)");
    start({Donation});
    stage.run(10);
    EXPECT_EQ(stage.timesSent(C_2_S_PER_DAY_CONTRIBUTE), 1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Contribute>());
    arrives("grant(Silver, 500)");
    stage.run(3);
    EXPECT_EQ(stage.lastSent<Packet_C2S_Contribute>().amount, 500u);
}

TEST_F(AssistantChores, TheDonationIsStillMadeAfterThePlayerSwitchesToAnotherMap) {
    // As if the player came from another map. The assistant then doesn't request the donations on entry.
    G::s_isSendPoliticsMessage = true;
    start({Donation});
    stage.run(95);
    EXPECT_EQ(stage.timesSent(C_2_S_CONTRIBUTE), 1);
    EXPECT_EQ(G::perDatContribute.donated, DonationLimit);
}

TEST_F(AssistantChores, TheInvestmentSettingsAppearEvenIfTheDataOfTheAreaNeverArrives) {
    stage.server("unanswered({ C_2_S_WORLD_AREA_INFO })");
    open("CCAssistantDialog");
    tapRow("Investing", Icon);
    expect({"Trade", "500000"});  // the kind and the amount of the investment
}

// Selects seven pieces of ivory for the third of four holds. Each of the others holds ten pieces of the first goods.
struct IvoryTrade : AssistantChores {
    static constexpr uint32_t FirstGoods = 4, Ivory = 12;              // ids of goods
    static constexpr uint32_t PriceOfCargo = 3 * 10 * 200 + 7 * 3000;  // silver
    IvoryTrade() {
        open("CCAssistantDialog");
        tapRow("Sea trade", ThirdGoods);
        tap("Ivory");
        tap("OK");
        tapRow("Sea trade", ThirdAmount);
        for (int i = 0; i < 3; ++i) stage.tap("-");
        tap("OK");
    }
    void save() {
        tapRow("Sea trade");
        tap("Save");
    }
};

TEST_F(IvoryTrade, TheShipsSailWithTheSelectedCargo) {
    save();
    start(G::assistantSetting_sendData);
    stage.run(31);
    const auto goods = stage.lastSent<Packet_C2S_SeaTradeStart>().goods;
    ASSERT_EQ(goods.size(), 4u);
    EXPECT_EQ(std::pair(goods[0].goodId, goods[0].goodNums), std::pair(FirstGoods, 10u));
    EXPECT_EQ(std::pair(goods[2].goodId, goods[2].goodNums), std::pair(Ivory, 7u));
}

TEST_F(IvoryTrade, TheListOfGoodsOpensWithTheSelectedOnes) {
    tapRow("Sea trade", ThirdGoods);
    tap("OK");  // keeps the ivory
    save();
    EXPECT_EQ(goodsId(saved.cargo()[2].goods), int(Ivory));
}

TEST_F(IvoryTrade, SwitchingOnTheSeaTradeWarnsIfTheSilverDoesNotSuffice) {
    G::charInfo.silver = PriceOfCargo - 1;
    tapRow("Sea trade");
    expect({"Not enough silver"});
}

TEST_F(AssistantChores, SwitchingOnAChoreThatIsUsedUpForTodayShowsAWarning) {
    open("CCAssistantDialog");
    G::collectionInfo.leviesUsed = G::collectionInfo.leviesAllowed;
    tapRow("Levy");
    expect({"Used up"});
    expect({"Stop"});  // the button that switches the chore off again
}

TEST_F(AssistantChores, TheDonationCannotBeSwitchedOnWithoutSilver) {
    arrives("charge(Silver, player.silver)");
    open("CCAssistantDialog");
    tapRow("Donation");
    expect({"You have no silver to donate."});
    EXPECT_FALSE(working.isOn(Donation));
}

TEST_F(AssistantChores, InvestingGoldNeedsVipLevel8) {
    open("CCAssistantDialog");
    G::charInfo.vipLevel = 7;
    tapRow("Investing", InvestmentSize);
    const CCPoint gold{345, 312};
    stage.tap(gold);
    expect({"Gold takes level 181 and VIP 8."});
    G::charInfo.vipLevel = 8;
    stage.tap(gold);
    tap("OK");
    expect({"100"});  // the amount of gold
    constexpr int forGold = 1;
    EXPECT_EQ(working.option(Development, DevelopmentStrength), forGold);
}

TEST_F(AssistantChores, TheLevyShowsHowMuchSilverItHasBrought) {
    G::worldAreaInfo = {};  // the levy depends on the area's yield, so the assistant must request it
    arrives("player.levy.events = {} asks(C_2_S_LOAD_COLLECTION_INFO)");
    const uint32_t before = G::charInfo.silver;
    start({Levy});
    stage.run(31.5f);
    ASSERT_GT(G::charInfo.silver, before);
    expect({"The levy brought ", to_str(G::charInfo.silver - before).c_str()});
}

TEST_F(AssistantChores, TheLevyWaitsIfThereIsNoRoomForMoreSilver) {
    arrives("grant(Silver, " + to_str(silverRoom() - 1000) + ")");  // a levy would bring more than 1000
    start({Levy});
    stage.run(31);
    EXPECT_EQ(stage.timesSent(C_2_S_COLLECTION), 0);
    arrives("charge(Silver, player.silver)");
    stage.run(31);
    EXPECT_EQ(stage.timesSent(C_2_S_COLLECTION), 1);
}

TEST_F(AssistantChores, AnEventSettledByTheAssistantDisappearsFromTheOpenLevyDialog) {
    open("CCCollectionDialog", "player.levy.used = player.levy.allowed player.levy.events = { 1, 2 }");
    expect({"<Caravan>", "<Flood>"});
    start({Levy});
    for (int i = 0; i < 2000 && !stage.timesSent(C_2_S_EVENT_SELECT); ++i) stage.frame();
    EXPECT_EQ(stage.timesSent(C_2_S_EVENT_SELECT), 1);
    // This layer belongs to the map. Removing it is like leaving the map.
    for (const Screen::Item& item : Screen::items())
        if (dynamic_cast<CAssistantListennerLayer*>(item.node)) item.node->removeFromParent();
    stage.run(2);
    ASSERT_EQ(G::collectionInfo.events.size(), 1u);
    EXPECT_EQ(G::collectionInfo.events[0], 2u);
    EXPECT_FALSE(stage.shows("<Caravan>"));
    expect({"<Flood>", "B:Reap early"});  // the next event, and one of its answers
}

TEST_F(AssistantChores, TwoQuickTapsOnAnOptionSwitchItOnlyOnce) {
    open("CCAssistantDialog", "player.smeltery.crit = 0");
    stage.moveServer(0.5);
    for (int i = 0; i < 2; ++i) tapRow("Smelting", SmeltingBonus);
    stage.settle();
    EXPECT_EQ(stage.atServer("player.smeltery.crit"), "1");
}

// The server stores this setting as soon as the player switches it on.
TEST_F(AssistantChores, ClosingWithoutSavingSwitchesTheRepairsOffAgain) {
    open("CCAssistantDialog", "player.repairsShips = false");
    tapRow("Repairs");
    stage.settle();
    EXPECT_EQ(stage.atServer("player.repairsShips"), "true");
    tap(CloseDialog);
    EXPECT_EQ(stage.atServer("player.repairsShips"), "false");
}

TEST_F(AssistantChores, NoOptionIsTickedBeforeTheServerHasSentTheOptions) {
    G::s_loadSmeltInfo.critOn = G::s_loadSmeltInfo.goldOn = 0;
    Openable::open("CCAssistantDialog");
    tapRow("Smelting", Icon);
    EXPECT_FALSE(stage.shows(Tick));
}

TEST_F(AssistantChores, TheOpenDialogTicksAWorkshopOptionThatTheServerSwitchesOn) {
    open("CCAssistantDialog");
    arrives("local on = 2 send(S_2_C_WORKSHOP_SELECT_CRIT, u8(on))");
    stage.run(1);
    tapRow("Workshop", WorkshopBonus);
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorkshopSelectCrit>().critChoice, 0);  // the tap switches the option off
}

TEST_F(AssistantChores, TheSalaryOfTheOfficeCountsAsDrawnWhenTheServerHasPaidIt) {
    const std::string paid = "0";
    arrives("send(S_2_C_GET_SALARY, u8(" + paid + "))");
    EXPECT_EQ(G::assistantInfo.isOfficerSelectDay, 1u);
}

TEST_F(AssistantChores, TheSalaryOfTheOfficeStillCountsAsDrawnAfterTheNextLogin) {
    arrives("asks(C_2_S_GET_SALARY)");
    G::assistantInfo = {};
    Until::reached(EachLogin);
    arrives("greet()");
    EXPECT_EQ(G::assistantInfo.isOfficerSelectDay, 1u);
}

TEST_F(AssistantChores, ClosingWithoutSavingDiscardsTheChanges) {
    open("CCAssistantDialog");
    tapRow("Levy");
    expect({"Stop"});  // the button of a chore that is switched on
    tap(CloseDialog);
    expect({"Close without saving the changes?"});
    tap("OK");
    open("CCAssistantDialog");
    EXPECT_FALSE(stage.shows("Stop"));
}

TEST_F(AssistantChores, SettingsThatAreTooLongForTheirMessageAreNotSaved) {
    open("CCAssistantDialog");
    constexpr size_t most = 1800;  // bytes
    const std::string before = R"({"x":")", after = R"("})";
    G::assistantSetting_sendData_Temp = before + std::string(most + 1 - before.size() - after.size(), 'x') + after;
    tap("Save");
    expect({"Close without saving the changes?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AssistantSetting>());
    EXPECT_EQ(G::assistantSetting_sendData, "");
}

// The old format has up to four lists: "chores@values@values@values". The list of the chores that are switched on may
// be missing. The first list of values is completed with defaults if it is too short.
TEST_F(AssistantChores, SettingsInTheOldFormatAreStillRead) {
    const std::string values = "a,b,c,d,e,f,g,h,i,j,k,l,m";
    const struct {
        std::string text, firstValue, fourteenthValue;
        std::vector<std::string> secondList;
        bool isChore3On;
    } cases[] = {{"{}", "0", "4", {"", ""}, false},
                 {"1,3@" + values, "a", "4", {"", ""}, true},
                 {"@1,2,3@4", "0", "4", {"", ""}, false},
                 {"@" + values + ",n@x,y", "a", "n", {"x", "y"}, false},
                 {"3@" + values + ",@x,y@z", "a", "4", {"x", "y"}, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.text);
        arrives(sends(S_2_C_ASSISTANT_SETTING, Packet_S2C_AssistantSetting{.settingInfo = one.text}));
        ASSERT_EQ(G::s_tempVec2.size(), 33u);  // values in the present format
        EXPECT_EQ(G::vec2[0], one.firstValue);
        EXPECT_EQ(G::vec2[13], one.fourteenthValue);
        EXPECT_EQ(G::vec3, one.secondList);
        EXPECT_EQ(G::s_tempSwitchFlag[3], one.isChore3On);
    }
    EXPECT_EQ(G::vec4, std::vector<std::string>{"z"});
}

TEST_F(AssistantChores, TheMessageWithTheSettingsAlsoBringsTheFreePatrols) {
    arrives(sends(S_2_C_ASSISTANT_SETTING, Packet_S2C_AssistantSetting{.patrol_nums = 7}));
    EXPECT_EQ(G::patrolInfo.freeLeft, 7);
}

}  // namespace
