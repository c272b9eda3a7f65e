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
#include "state/CCDataUitls.h"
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
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
using namespace Assistant;
namespace G = GlobelValue;

struct AssistantChores : VeteranTest {
    AssistantChores() { makeRoom(); }
    // Empties the player's stores except for some silver and food. Some chores need this room, and others need the
    // silver or the food.
    void makeRoom() {
        arrives(
            "charge(Silver, player.silver) charge(Food, player.food) charge(Soldiers, player.soldiers) "
            "grant { { Silver, 700000 }, { Food, 1000 } }");
    }
    static constexpr char SpendsAllSilver[] = "charge(Silver, player.silver)";
    static constexpr Chore Investing = Development;  // the dialog calls this chore "Investing"
    // Gives the main building this level.
    void setLevel(int level) {
        arrives("building(" + to_str(Building::Main) + ").level = " + to_str(level) + " sendCity()");
    }

    struct Task {
        Task(Chore which, std::initializer_list<Option> with = {}) : chore(which), options(with) {}
        Chore chore;
        std::vector<Option> options;
    };
    // Adds these chores to the saved settings, and lets the assistant begin: start({Levy, {Salary, {OfRank}}}).
    void start(std::initializer_list<Task> tasks = {}) {
        for (const Task& task : tasks) {
            saved.setOn(task.chore, true);
            for (const Option option : task.options) saved.set(task.chore, option, 1);
        }
        addToScene(make<CAssistantListennerLayer>());
    }
    // The assistant looks for work every 30 seconds. Waits until he has done so this many times.
    void looksForWork(int times = 1) { stage.run(float(30 * times + 3)); }

    static bool isOfficeSalaryDrawn() { return G::assistantInfo.isOfficerSelectDay == 1; }
    static constexpr uint32_t DonationLimit = 200 * 200;  // silver: 200 for each of the player's levels

    const std::string refusesSalary = "on(C_2_S_DRAW_SALARY, function() send(S_2_C_DRAW_SALARY, u8(1)) end) ";
    const std::string refusesToSmelt =
        on(C_2_S_DO_SMELT, sends(S_2_C_DO_SMELT, Packet_S2C_DoSmelt{.result = 0, .leftTimes = 8})) + " ";
    const std::string refusesHarvest = sends(S_2_C_FRAM_HARVEST, Packet_S2C_FramHarvest{.result = 1});

    // Scrolls to the row with this title in the dialog. Returns the row's lower left corner.
    CCPoint scrollTo(const char* title) {
        for (const Screen::Item& item : Screen::items()) {
            auto* list = dynamic_cast<CCAssistantScroll*>(item.node);
            if (!list) continue;
            for (CCNode* row : list->getChildren()[0]->getChildren())
                for (CCNode* child : row->getChildren())
                    if (auto* label = dynamic_cast<CCLabel*>(child); label && label->getString() == title) {
                        list->setContentOffset({0, std::clamp(-row->getPosition().y, list->minOffset().y, 0.f)});
                        return list->getPosition() + list->getContentOffset() + row->getPosition();
                    }
        }
        ADD_FAILURE() << title;
        return {};
    }
    static constexpr CCPoint Switch{250, 25};  // the button in each row that switches its chore on or off
    // Scrolls to the row with this title, and taps a point of it.
    void tapRow(const char* title, CCPoint at = Switch) {
        stage.tap(scrollTo(title) + at);
        stage.run(0.3f);
    }
    // Selects all chores with all salaries and draws in the dialog, and saves the settings.
    void selectAllChores() {
        arrives("asks(C_2_S_LOAD_MAIN_INFO)");  // the player's office, for which he gets a salary
        open("CCAssistantDialog");
        for (const char* title : {"Levy", "Harvest", "Free draft", "Patrol", "Workshop", "Sea trade", "Salary",
                                  "Donation", "Repairs", "Smelting", "Investing", "Caravans", "Draws"})
            tapRow(title);
        const CCPoint ofRank{20, 67}, ofOffice{180, 67}, forSilver{20, 110}, forGold{20, 80};
        tapRow("Salary", ofRank);
        tapRow("Salary", ofOffice);
        tapRow("Draws", forSilver);
        tapRow("Draws", forGold);
        tap("Save");
        expect({"The settings have been saved"});
        tap("OK");
        tap(CloseDialog);
        EXPECT_FALSE(stage.shows("CCAssistantDialog"));
    }
};

TEST_F(AssistantChores, ATapOnTheAssistantInTheCityOpensHisDialog) {
    open("CCMainCtiyScene");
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
    const std::string& settings = G::assistantSetting_sendData;  // all settings, as one text
    const std::string before = settings;
    ASSERT_NE(before, "");
    Until::reached(EachLogin);
    EXPECT_EQ(settings, "");  // the game has forgotten them
    logIn("veteran");
    EXPECT_EQ(settings, before);
}

TEST_F(AssistantChores, ASelectedChoreIsSwitchedOnOnlyWhenThePlayerSaves) {
    open("CCAssistantDialog");
    tapRow("Patrol");
    EXPECT_FALSE(saved.isOn(Patrol));
    tap("Save");
    EXPECT_TRUE(saved.isOn(Patrol));
}

TEST_F(AssistantChores, TheDialogShowsHowOftenEachChoreIsStillPossibleToday) {
    const struct {
        const char *title, *left;
    } chores[] = {{"Levy", "6/6"},      {"Harvest", "3/5"},   {"Free draft", "2/24"},      {"Patrol", "16/16"},
                  {"Workshop", "5/10"}, {"Sea trade", "5/8"}, {"Donation", "40000/40000"}, {"Salary", "2/2"},
                  {"Smelting", "8/8"},  {"Investing", "1/1"}};
    open("CCAssistantDialog", "asks(C_2_S_LOAD_MAIN_INFO)");  // the player's office, for which he gets a second salary
    stage.run(1);                                             // until all numbers have arrived
    for (const auto& [title, left] : chores) {
        scrollTo(title);
        expect({title, left});
    }
    tapRow("Caravans");  // The dialog only asks for their number if this chore is on.
    stage.run(1);
    expect({"30/30"});
}

TEST_F(AssistantChores, TheDialogNamesTheOptionsOfEachChore) {
    const std::pair<const char*, std::vector<const char*>> chores[] = {
        {"Free draft", {"Then for food"}},
        {"Workshop", {"Double", "Threefold"}},
        {"Salary", {"Of my rank", "Of my office"}},
        {"Smelting", {"Double the iron", "Add a piece of gold"}},
        {"Investing", {"In", "Trade", "With", "Silver", "500000"}},
        {"Draws", {"Draw for silver", "Free draw for gold"}}};
    open("CCAssistantDialog", "asks(C_2_S_LOAD_MAIN_INFO)");  // the player's office
    for (const auto& [title, options] : chores) {
        scrollTo(title);
        for (const char* option : options) expect({option});
    }
}

TEST_F(AssistantChores, ATickedOptionIsStillTickedWhenTheDialogIsReopened) {
    open("CCAssistantDialog");
    const CCPoint thenForFood{40, 67};
    EXPECT_FALSE(stage.shows(Tick));
    tapRow("Free draft", thenForFood);
    expect({Tick});
    tap("Save");
    tap("OK");
    tap(CloseDialog);
    open("CCAssistantDialog");
    scrollTo("Free draft");
    expect({Tick});
}

TEST_F(AssistantChores, AreAllDoneWithinAMinuteAfterThePlayerHasSelectedThem) {
    start();  // The assistant is already there, but has nothing to do.
    const int productionsLeft = G::workShopInfo.productionsLeft;
    selectAllChores();
    stage.run(60 + 2);  // until the last replies have arrived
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
                    {C_2_S_APPOINT_ITEM, 3},                     // a draw for silver every 30 seconds, and one for gold
                    {C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH, 30}};  // all caravans of the day
    for (const auto& [request, times] : expected) EXPECT_EQ(stage.timesSent(request), times) << request;
    EXPECT_LT(G::workShopInfo.productionsLeft, productionsLeft);
    EXPECT_EQ(G::perDatContribute.donated, DonationLimit);
    EXPECT_TRUE(isVoyageUnderWay());
}

TEST_F(AssistantChores, AreDoneAgainOnTheNextDay) {
    stage.server(refusesSalary);  // Even a refused chore is tried again on the next day.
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
    looksForWork(2);  // until the last caravan has left
    // Some chores can be done several times a day. Uses up their limits, like the six draws for silver, and sends the
    // new limits to the game.
    arrives(
        "player.levy.used = player.levy.allowed player.harvests = 0 player.freeDrafts = 0 "
        "player.draws.freeUsed = 6 player.production.made = 10 "
        "sendCharacter() asks(C_2_S_LOAD_COLLECTION_INFO) asks(C_2_S_DRAFT_INFO) asks(C_2_S_LOAD_WORKSHOP) "
        "asks(C_2_S_LOAD_APPOINT_INFO)");
    // Each day brings 24 free drafts, 16 free patrols and 8 free smeltings.
    const struct {
        uint32_t request;
        const char* isDone;  // true on the server if the chore has been done since the day began
    } chores[] = {{C_2_S_COLLECTION, "player.levy.used > 0"},
                  {C_2_S_FRAM_HARVEST, "player.harvestAgain > now()"},
                  {C_2_S_DRAFT, "player.freeDrafts < 24"},
                  {C_2_S_PATROL_OK, "player.patrol.free < 16"},
                  {C_2_S_PRODUCT, "player.production.made > 0"},
                  {C_2_S_GET_SALARY, "player.nation.done.office == true"},
                  {C_2_S_DRAW_SALARY, "true"},  // refused, so nothing changes on the server
                  {C_2_S_CONTRIBUTE, "player.donated > 0"},
                  {C_2_S_DO_SMELT, "player.production.smelts < 8"},
                  {C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH, "player.production.sent > 0"},
                  {C_2_S_APPOINT_ITEM, "player.draws.freeUsed > 0"}};
    stage.sent.clear();
    looksForWork(2);
    for (const auto& chore : chores) EXPECT_EQ(stage.timesSent(chore.request), 0) << chore.request;

    makeRoom();
    stage.server("function sendCharacter() end");  // The server doesn't announce the new day.
    Clock::advance(20 * 3600);                     // from 9:00 to 5:00. The new day has begun at 4:00.
    looksForWork();
    for (const auto& [request, isDone] : chores) {
        EXPECT_GT(stage.timesSent(request), 0) << request;
        EXPECT_EQ(stage.atServer(isDone), "true") << isDone;
    }
}

TEST_F(AssistantChores, IncludeTheCaravansAfterANightWithoutConnection) {
    // All 30 caravans of the day have been sent, and the game knows it.
    arrives("player.production.sent = 30 asks(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_INFO)");
    sleepOffline();
    start({Caravans});
    looksForWork();
    stage.run(30 * 1.5f);  // He sends a caravan every second, and waits for each reply.
    EXPECT_EQ(stage.timesSent(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH), 30);
}

TEST_F(AssistantChores, AreNotRepeatedIfTheServerDoesNotReply) {
    const auto requests = {C_2_S_PRODUCT, C_2_S_GET_SALARY, C_2_S_CONTRIBUTE, C_2_S_WORLD_INVEST,
                           C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH};
    for (const uint32_t id : requests) stage.server("unanswered(" + to_str(id) + ")");
    start({Workshop, {Salary, {OfOffice}}, Donation, Investing, Caravans});
    looksForWork(2);
    for (const uint32_t id : requests) EXPECT_EQ(stage.timesSent(id), 1) << id;
}

TEST_F(AssistantChores, AreNotRepeatedAfterARefusal) {
    const Packet_S2C_AppointItem_Result noItems;
    stage.server(refusesSalary + refusesToSmelt + on(C_2_S_APPOINT_ITEM, sends(S_2_C_APPOINT_ITEM, noItems)));
    start({{Salary, {OfRank}}, Smelting, {Draws, {ForSilver}}});
    looksForWork(2);
    for (const uint32_t id : {C_2_S_DRAW_SALARY, C_2_S_DO_SMELT, C_2_S_APPOINT_ITEM})
        EXPECT_EQ(stage.timesSent(id), 1) << id;
}

TEST_F(AssistantChores, ShowWhatTheyHaveBrought) {
    const uint32_t before = G::charInfo.soldiers;
    start({Draft, Smelting, Caravans, {Draws, {ForSilver}}});
    looksForWork();
    expect({"The ore has been smelted.", "You get 1 atk etching*1"});
    expect({"You have drawn ", "Bronze sword"});
    expect({("The draft brought " + to_str(G::charInfo.soldiers - before) + " soldiers.").c_str()});
}

TEST_F(AssistantChores, ARefusedSmeltingShowsNoSuccessMessage) {
    setLevel(90);  // the smeltery opens at this level
    stage.server(refusesToSmelt);
    start({Smelting});
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_DO_SMELT), 1);
    EXPECT_FALSE(stage.shows("The ore has been smelted."));
}

TEST_F(AssistantChores, RefusedChoresAreTriedAgainAfterABattle) {
    stage.server(refusesSalary + on(C_2_S_FRAM_HARVEST, refusesHarvest));
    start({Harvest, {Salary, {OfRank}}});
    looksForWork(2);
    EXPECT_EQ(stage.timesSent(C_2_S_DRAW_SALARY), 1);
    EXPECT_EQ(stage.timesSent(C_2_S_FRAM_HARVEST), 1);
    CCDirector::shared().pushScene(make<CCScene>());  // the screen of the battle
    stage.run(2);
    CCDirector::shared().popScene();
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_DRAW_SALARY), 2);
    EXPECT_EQ(stage.timesSent(C_2_S_FRAM_HARVEST), 2);
}

TEST_F(AssistantChores, ARefusedFreeDraftShowsNoSuccessMessage) {
    G::s_isShowFreeSoldierTip = true;  // as after a free draft by the player himself
    // The reply to a draft consists of three messages. These bring no soldiers, and leave the number of free drafts as
    // it is.
    const Packet_S2C_DraftRes noSoldiers;
    const std::string noGenerals = " send(S_2_C_UPDATE_GENARALINFO, u8(0)) ";
    const Packet_S2C_DraftFreeSoldierRes sameNumber{.freeDrafts = uint8_t(G::freeDraftTimes)};
    stage.server(
        on(C_2_S_DRAFT, sends(S_2_C_DRAFT_RES, noSoldiers) + noGenerals + sends(S_2_C_DRAFT_FREE_SOLDIER, sameNumber)));
    start({Draft});
    looksForWork();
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
    looksForWork();
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 40u);
    expect({"The draft brought 40 soldiers."});
}

TEST_F(AssistantChores, StopWhenTheyAreSwitchedOff) {
    G::freeDraftTimes = 0;  // so the assistant pays for soldiers with food
    start({{Draft, {AlsoForFood}}, Patrol, Smelting, Caravans});
    looksForWork();
    EXPECT_GT(stage.timesSent(C_2_S_DRAFT), 0);
    G::assistantSetting_sendData = "{}";  // switches all chores off
    const size_t before = stage.sent.size();
    arrives("grant(Food, 10)");  // enough for another draft
    looksForWork();
    EXPECT_EQ(stage.sent.size(), before);
}

TEST_F(AssistantChores, NoPatrolStartsIfItWouldCostGold) {
    stage.server("player.patrol.free = 0");  // the game still assumes 16 free patrols
    start({Patrol});
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_PATROL_INFO), 1);  // asks how many are left
    EXPECT_EQ(stage.timesSent(C_2_S_PATROL_OK), 0);
}

TEST_F(AssistantChores, TheHarvestWaitsUntilTheGranaryHasRoomForIt) {
    const int room = 1000 * G::buildingLevel(Building::Farm);  // for the largest harvest
    const uint32_t most = uint32_t(CCDataUitls::getMaxFood(G::buildingLevel(Building::Granary)) - room);
    start({Harvest});
    G::charInfo.food = most + 1;
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_FRAM_HARVEST), 0);
    G::charInfo.food = most;
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_FRAM_HARVEST), 1);
}

TEST_F(AssistantChores, TheFieldsAreHarvestedAgainWhenTheyAreRipe) {
    const Packet_S2C_FramHarvest harvest{.amount = 100, .coolDown = 10};
    // The server refuses to harvest before the fields are ripe, ten seconds after the last harvest. Its countdown ends
    // a second after the game's.
    stage.server("ripe = 0 " +
                 on(C_2_S_FRAM_HARVEST, "if now() < ripe then return " + refusesHarvest + " end ripe = now() + 11 " +
                                            sends(S_2_C_FRAM_HARVEST, harvest)));
    start({Harvest});
    looksForWork();
    expect({"The harvest brought 100 food."});
    looksForWork();
    EXPECT_GE(stage.timesSent(C_2_S_FRAM_HARVEST), 2);
    EXPECT_EQ(G::harvest.result, 0);  // The last harvest wasn't refused.
}

TEST_F(AssistantChores, TheDonationWaitsUntilThePlayerHasSilver) {
    arrives(SpendsAllSilver);
    start({Donation});
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_PER_DAY_CONTRIBUTE), 1);  // asks only once for today's donations
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Contribute>());
    arrives("grant(Silver, 500)");
    looksForWork();
    EXPECT_EQ(stage.lastSent<Packet_C2S_Contribute>().amount, 500u);
}

TEST_F(AssistantChores, TheDonationIsStillMadeAfterThePlayerSwitchesToAnotherMap) {
    // As if the player came from another map. The assistant then doesn't request the donations on entry.
    G::s_isSendPoliticsMessage = true;
    start({Donation});
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_CONTRIBUTE), 1);
    EXPECT_EQ(G::perDatContribute.donated, DonationLimit);
}

TEST_F(AssistantChores, TheSelectedKindOfInvestmentIsMadeEvenWithThePlayersLastSilver) {
    open("CCAssistantDialog");
    const CCPoint listOfKinds{182, 134};
    tapRow("Investing", listOfKinds);
    tap("Craft");
    tap("OK");
    tapRow("Investing");
    tap("Save");
    arrives("charge(Silver, player.silver - 500000)");  // the price
    start();
    looksForWork();
    constexpr int craft = 1;
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldInvest>().type, craft);
}

TEST_F(AssistantChores, TheWorkshopSpendsThePlayersLastGoldOnAHigherYield) {
    constexpr int threefold = 2;  // costs 3 gold
    arrives("player.workshop.crit = 2 charge(Gold, player.gold - 3) asks(C_2_S_LOAD_WORKSHOP)");
    start({Workshop});
    looksForWork();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorkShopProduce>().critChoice, threefold);
}

TEST_F(AssistantChores, TheInvestmentSettingsAppearEvenIfTheDataOfTheAreaNeverArrives) {
    stage.server("unanswered({ C_2_S_WORLD_AREA_INFO })");
    open("CCAssistantDialog");
    scrollTo("Investing");
    expect({"Trade", "500000"});  // the kind of investment, and its price in silver from level 181 on
}

// Selects seven pieces of ivory for the third of four holds. Each of the others holds ten pieces of linen.
struct IvoryTrade : AssistantChores {
    static constexpr uint32_t Linen = 4, Ivory = 12;  // ids of goods
    static constexpr uint32_t PriceOfLinen = 200, PriceOfIvory = 3000;
    static constexpr CCPoint ThirdGoods{77, 124}, ThirdAmount{221, 124};
    IvoryTrade() {
        setLevel(130);  // the sea trade opens at this level
        open("CCAssistantDialog");
        tapRow("Sea trade", ThirdGoods);
        tap("Ivory");
        tap("OK");
        tapRow("Sea trade", ThirdAmount);
        for (int i = 0; i < 3; ++i) stage.tap("-");
        tap("OK");
    }
    void switchOnAndSave() {
        tapRow("Sea trade");
        tap("Save");
    }
};

TEST_F(IvoryTrade, TheShipsSailWithTheSelectedCargo) {
    stage.server("player.sea.voyages = 8");  // as on each morning
    switchOnAndSave();
    start();
    looksForWork();
    const auto goods = stage.lastSent<Packet_C2S_SeaTradeStart>().goods;
    ASSERT_EQ(goods.size(), 4u);
    EXPECT_EQ(std::pair(goods[0].goodId, goods[0].goodNums), std::pair(Linen, 10u));
    EXPECT_EQ(std::pair(goods[2].goodId, goods[2].goodNums), std::pair(Ivory, 7u));  // selected for the third hold
}

TEST_F(IvoryTrade, TheShipsSailWithTheWindIfThePlayerHasFiveGold) {
    const CCPoint wind{333, 24};
    tapRow("Sea trade", wind);
    switchOnAndSave();
    start();
    G::charInfo.gold = 4;  // one too little
    looksForWork();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SeaTradeStart>());
    G::charInfo.gold = 5;
    looksForWork();
    EXPECT_EQ(stage.lastSent<Packet_C2S_SeaTradeStart>().withWind, 1);
}

TEST_F(IvoryTrade, TheListOfGoodsShowsThePriceOfTheSelectedOnes) {
    tapRow("Sea trade", ThirdGoods);
    expect({"Costs Silver*3000 each"});
    tap("Jade");
    expect({"Costs Gold*2 each"});
}

TEST_F(IvoryTrade, TheListOfGoodsOpensWithTheSelectedOnes) {
    tapRow("Sea trade", ThirdGoods);
    tap("OK");  // keeps the ivory
    expect({"Linen", "Ivory", "7"});
    switchOnAndSave();
    EXPECT_EQ(goodsId(saved.cargo()[2].goods), int(Ivory));
}

TEST_F(IvoryTrade, ACancelledChoiceKeepsTheSelectedGoods) {
    tapRow("Sea trade", ThirdGoods);
    tap("Linen");
    tap("Cancel");
    expect({"Ivory"});
}

TEST_F(IvoryTrade, SwitchingOnTheSeaTradeWarnsIfTheSilverDoesNotSuffice) {
    // Three holds with ten pieces of linen, and one with seven pieces of ivory
    const uint32_t priceOfCargo = 3 * 10 * PriceOfLinen + 7 * PriceOfIvory;
    G::charInfo.silver = priceOfCargo;
    tapRow("Sea trade");
    EXPECT_FALSE(stage.shows("Not enough silver"));
    tapRow("Sea trade");  // switches it off again
    G::charInfo.silver = priceOfCargo - 1;
    tapRow("Sea trade");
    expect({"Not enough silver"});
}

TEST_F(AssistantChores, SwitchingOnAChoreThatIsUsedUpForTodayShowsAWarning) {
    open("CCAssistantDialog");
    G::collectionInfo.leviesUsed = G::collectionInfo.leviesAllowed;
    G::charInfo.harvestCount = 0;
    for (const char* chore : {"Levy", "Harvest"}) {
        tapRow(chore);
        expect({"Used up", "Stop"});  // The player can still switch the chore on, and then stop it.
        stage.run(5);                 // until the warning has disappeared
    }
}

TEST_F(AssistantChores, TheDonationCannotBeSwitchedOnWithoutSilver) {
    arrives(SpendsAllSilver);
    open("CCAssistantDialog");
    tapRow("Donation");
    expect({"You have no silver to donate."});
    EXPECT_FALSE(working.isOn(Donation));
}

TEST_F(AssistantChores, InvestingGoldNeedsVipLevel8) {
    setLevel(181);
    open("CCAssistantDialog");
    G::charInfo.vipLevel = 7;
    const CCPoint listOfCurrencies{182, 94};
    tapRow("Investing", listOfCurrencies);
    tap("Gold");
    expect({"Gold takes level 181 and VIP 8."});
    G::charInfo.vipLevel = 8;
    tap("Gold");
    tap("OK");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Gold"), 2);  // the selected currency, and the heading of its amount
    expect({"100"});
    constexpr int inGold = 1;
    constexpr Option currency = DevelopmentStrength;
    EXPECT_EQ(working.option(Investing, currency), inGold);  // the setting that will be saved
}

TEST_F(AssistantChores, TheLevyShowsHowMuchSilverItHasBrought) {
    G::worldAreaInfo = {};  // the levy depends on the area's yield, so the assistant must request it
    // Removes the open events, which could bring more silver.
    arrives("player.levy.events = {} asks(C_2_S_LOAD_COLLECTION_INFO)");
    const uint32_t before = G::charInfo.silver;
    start({Levy});
    looksForWork();
    ASSERT_GT(G::charInfo.silver, before);
    expect({"The levy brought ", to_str(G::charInfo.silver - before).c_str()});
}

TEST_F(AssistantChores, TheLevyWaitsIfThereIsNoRoomForMoreSilver) {
    arrives("grant(Silver, " + to_str(silverRoom() - 1000) + ")");  // a levy would bring more than 1000
    start({Levy});
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_COLLECTION), 0);
    arrives(SpendsAllSilver);
    looksForWork();
    EXPECT_EQ(stage.timesSent(C_2_S_COLLECTION), 1);
}

TEST_F(AssistantChores, TheEventsOfTheLevyGetTheSelectedAnswer) {
    open("CCAssistantDialog");
    expect({"Answer A"});
    const CCPoint answer{247, 88};
    tapRow("Levy", answer);
    expect({"Answer B"});
    tapRow("Levy");
    tap("Save");
    start();
    looksForWork();
    constexpr int answerB = 2;
    EXPECT_EQ(stage.lastSent<Packet_C2S_EventSelect>().option, answerB);
}

TEST_F(AssistantChores, AnEventSettledByTheAssistantDisappearsFromTheOpenLevyDialog) {
    // No levy is left today, so the assistant only settles the events of earlier ones.
    open("CCCollectionDialog",
         "local caravan, flood = 1, 2 "
         "player.levy.used = player.levy.allowed player.levy.events = { caravan, flood }");
    expect({"<Caravan>", "<Flood>"});
    start({Levy});
    EXPECT_TRUE(stage.until([&] { return stage.timesSent(C_2_S_EVENT_SELECT) == 1; }));
    // Removes the assistant, as if the player had left the map. Otherwise he would also settle the flood.
    for (const Screen::Item& item : Screen::items())
        if (dynamic_cast<CAssistantListennerLayer*>(item.node)) item.node->removeFromParent();
    stage.run(2);
    EXPECT_EQ(G::collectionInfo.events.size(), 1u);
    EXPECT_FALSE(stage.shows("<Caravan>"));
    expect({"<Flood>", "B:Reap early"});  // the next event, and one of the player's answers to it
}

TEST_F(AssistantChores, TwoQuickTapsOnAnOptionSwitchItOnlyOnce) {
    open("CCAssistantDialog", "player.smeltery.crit = 0");  // the option "double iron" is off
    stage.moveServer(0.5);
    const CCPoint doubleIron{20, 110};
    for (int i = 0; i < 2; ++i) tapRow("Smelting", doubleIron);
    stage.settle();
    EXPECT_EQ(stage.atServer("player.smeltery.crit"), "1");  // on
}

// The server stores this setting as soon as the player switches it on.
TEST_F(AssistantChores, ClosingWithoutSavingSwitchesTheRepairsOffAgain) {
    open("CCAssistantDialog", "player.repairsShips = false");
    tapRow("Repairs");
    stage.settle();
    EXPECT_EQ(stage.atServer("player.repairsShips"), "true");
    tap(CloseDialog);  // If only the repairs have changed, the dialog closes without a question.
    EXPECT_EQ(stage.atServer("player.repairsShips"), "false");
}

TEST_F(AssistantChores, RepairsThatThePlayerHasNotSavedStayOnAfterALostConnection) {
    open("CCAssistantDialog", "player.repairsShips = false");
    tapRow("Repairs");
    closeScreens();
    sleepOffline();
    EXPECT_TRUE(saved.isOn(ShipRepair));
    open("CCAssistantDialog");
    tapRow("Repairs");  // switches them off
    tap("Save");
    EXPECT_FALSE(saved.isOn(ShipRepair));
    EXPECT_EQ(stage.atServer("player.repairsShips"), "false");
}

// The server doesn't reply to the request, and the game switches the button at once.
TEST_F(AssistantChores, TheRepairsAreShownAsOffAgainIfTheServerHasNotSwitchedThemOn) {
    open("CCAssistantDialog", "player.repairsShips = false");
    lose(stage, C_2_S_SHIP_AUTO_REPAIR);
    tapRow("Repairs");
    stage.settle();
    EXPECT_FALSE(saved.isOn(ShipRepair));
    EXPECT_FALSE(working.isOn(ShipRepair));
    tap(CloseDialog);
    EXPECT_EQ(stage.atServer("player.repairsShips"), "false");
}

TEST_F(AssistantChores, ASmeltingOptionIsTickedWhenTheServerHasSentIt) {
    setLevel(90);                              // the smeltery opens at this level
    stage.server("player.smeltery.crit = 1");  // switches the option "double iron" on
    Openable::open("CCAssistantDialog");       // Unlike `open`, this doesn't wait for the server.
    scrollTo("Smelting");
    EXPECT_FALSE(stage.shows(Tick));
    stage.run(1);
    expect({Tick});
}

TEST_F(AssistantChores, TheOpenDialogTicksAWorkshopOptionThatTheServerSwitchesOn) {
    open("CCAssistantDialog", "player.workshop.crit = 0");  // no option is on
    const CCPoint row = scrollTo("Workshop"), firstOption{31, 85}, secondOption{166, 86};
    EXPECT_FALSE(stage.shows(Tick));
    for (const auto& [option, box] : {std::pair{1, firstOption}, {2, secondOption}}) {
        arrives("send(S_2_C_WORKSHOP_SELECT_CRIT, u8(" + to_str(option) + "))");
        stage.run(1);
        EXPECT_NEAR(stage.placeOf(Tick).x, (row + box).x, 5) << option;
    }
    tapRow("Workshop", secondOption);
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorkshopSelectCrit>().critChoice, 0);  // The tap switches the option off.
}

TEST_F(AssistantChores, TheSalaryOfTheOfficeCountsAsDrawnWhenTheServerHasPaidIt) {
    const std::string paid = "0";
    arrives("send(S_2_C_GET_SALARY, u8(" + paid + "))");
    EXPECT_TRUE(isOfficeSalaryDrawn());
}

TEST_F(AssistantChores, TheSalaryOfTheOfficeStillCountsAsDrawnAfterTheNextLogin) {
    arrives("asks(C_2_S_GET_SALARY)");  // draws the salary
    logIn("veteran");
    EXPECT_TRUE(isOfficeSalaryDrawn());
}

TEST_F(AssistantChores, ClosingWithoutSavingDiscardsTheChanges) {
    open("CCAssistantDialog");
    tapRow("Levy");
    expect({"Stop"});  // the button of a chore that is switched on
    tap(CloseDialog);
    expect({"Close without saving the changes?"});
    tap("OK");
    open("CCAssistantDialog");
    expect({"Start"});
    EXPECT_FALSE(stage.shows("Stop"));
}

TEST_F(AssistantChores, TheDialogAlsoAsksBeforeItDiscardsTheOptionsOfAChore) {
    const struct {
        const char* title;
        CCPoint option;
        bool opensList;                             // true if a tap on the option opens another dialog
    } cases[] = {{"Levy", {247, 88}, false},        // the answer to its events
                 {"Free draft", {40, 67}, false},   // "Then for food"
                 {"Sea trade", {77, 124}, true},    // the goods in the third hold
                 {"Sea trade", {221, 124}, true},   // their amount
                 {"Investing", {182, 134}, true}};  // the kind of investment
    for (const auto& [title, option, opensList] : cases) {
        open("CCAssistantDialog");
        tapRow(title, option);
        if (opensList) tap("OK");
        tap(CloseDialog);
        expect({"Close without saving the changes?"});
        tap("OK");
    }
}

TEST_F(AssistantChores, SettingsThatAreTooLongForTheirMessageAreNotSaved) {
    open("CCAssistantDialog");
    constexpr size_t most = 1800;  // bytes
    const std::string before = R"({"x":")", after = R"("})";
    G::assistantSetting_sendData_Temp = before + std::string(most + 1 - before.size() - after.size(), 'x') + after;
    tap("Save");
    expect({"Close without saving the changes?"});  // the only way to go on, because they don't fit
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AssistantSetting>());
    EXPECT_EQ(G::assistantSetting_sendData, "");
}

// The game still reads settings in the old format, but the assistant no longer follows them. The format has up to four
// lists: "chores@values@values@values". The list of the chores that are switched on may be missing. If the first list
// of values has fewer than 13 values, defaults replace it. If it has 13, the default "4" follows them. If the second
// list has only one value, two empty ones replace it.
TEST_F(AssistantChores, SettingsInTheOldFormatAreStillRead) {
    const std::string thirteenValues = "a,b,c,d,e,f,g,h,i,j,k,l,m", firstDefault = "0", fourteenthDefault = "4";
    const struct {
        std::string text, firstValue, fourteenthValue;
        std::vector<std::string> secondList;
        bool isChore3On;
    } cases[] = {{"{}", firstDefault, fourteenthDefault, {"", ""}, false},  // the present format
                 {"1,3@" + thirteenValues, "a", fourteenthDefault, {"", ""}, true},
                 {"@1,2,3@4", firstDefault, fourteenthDefault, {"", ""}, false},
                 {"@" + thirteenValues + ",n@x,y", "a", "n", {"x", "y"}, false},
                 // After a list of chores, the first of several lists of values ends with a comma.
                 {"3@" + thirteenValues + ",@x,y@z", "a", fourteenthDefault, {"x", "y"}, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.text);
        arrives(sends(S_2_C_ASSISTANT_SETTING, Packet_S2C_AssistantSetting{.settingInfo = one.text}));
        ASSERT_EQ(G::vec2.size(), 33u);     // the first list of values. Defaults complete it to this length
        EXPECT_EQ(G::s_tempVec2, G::vec2);  // a copy, for changes that the player hasn't saved yet
        EXPECT_EQ(G::vec2[0], one.firstValue);
        EXPECT_EQ(G::vec2[13], one.fourteenthValue);
        EXPECT_EQ(G::vec3, one.secondList);
        EXPECT_EQ(G::s_tempSwitchFlag[3], one.isChore3On);
    }
    EXPECT_EQ(G::vec4, std::vector<std::string>{"z"});  // the third list of the last case
}

TEST_F(AssistantChores, TheMessageWithTheSettingsAlsoBringsTheFreePatrols) {
    arrives(sends(S_2_C_ASSISTANT_SETTING, Packet_S2C_AssistantSetting{.patrol_nums = 7}));
    EXPECT_EQ(G::patrolInfo.freeLeft, 7);
}

}  // namespace
