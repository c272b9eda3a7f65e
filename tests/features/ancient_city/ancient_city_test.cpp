#include "net/messages/ancient_city.h"

#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/smithy.h"
#include "net/messages/walkthroughs.h"
#include "state/ancient_city.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "state/smithy.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// A run through a city has seven stages. In most of them, the player first meets somebody, like guards or a merchant.
// Then he finds a chest. The functions and constants up to `losesToQianBo` are scripts for the server.
std::string late(int seconds, const std::string& reply) {
    return "after(" + std::to_string(seconds) + ", function() " + reply + " end)";
}
constexpr int TooLate = 33;  // seconds. The game has stopped waiting for the reply, and the player can tap again.
// From now on, this happens whenever the player moves on during a run.
std::string atEachStep(const std::string& event) { return on(C_2_S_ANCIENT_CITY_MOVE, event); }
const std::string meetsGuards = "send(S_2_C_ANCIENT_CITY_MEET_NPC, u8(0)) ";  // their dialog has the button "Flee"
// The contents of the chest follow in another message.
const std::string findsChest = sends(S_2_C_ANCIENT_CITY_MEET_TREASURE, Packet_S2C_AncientCityMeetTreasure{});
std::string gets(Packet_S2C_AncientCityGetReward::Source source, uint16_t type, uint32_t count) {
    return sends(S_2_C_ANCIENT_CITY_GET_REWARD,
                 Packet_S2C_AncientCityGetReward{uint8_t(source), {{.id = type, .count = count}}});
}
const std::string winsWine = gets(Packet_S2C_AncientCityGetReward::Spoils, Reward::Wine, 2),
                  getsSilver = gets(Packet_S2C_AncientCityGetReward::Chest, Reward::Silver, 5);
// The server tells the game that the player has found so many buns during this run, and nothing else.
std::string listsBuns(uint32_t count) {
    return sends(S_2_C_ANCIENT_CITY_MEET_TREASURE,
                 Packet_S2C_AncientCityMeetTreasure{{{.id = Reward::Bun, .count = count}}});
}
std::string ownsJades(int count) {
    return "charge(OrangeJade, owned(OrangeJade)) grant(OrangeJade, " + std::to_string(count) + ") ";
}
// The player fights against the player Qian Bo.
std::string fightsQianBo(bool isWon) {
    using Result = Packet_S2C_AncientCityBattleRes;
    const std::string hasWon = isWon ? "true" : "false";
    return "sendBattle(" + hasWon + ", battleReport(me(), 'Qian Bo', " + hasWon + ")) " +
           sends(S_2_C_ANCIENT_CITY_BATTLE_RES, Result{Result::Player, isWon});
}
const std::string beatsQianBo = fightsQianBo(true), losesToQianBo = fightsQianBo(false);

constexpr uint32_t EntryPrice = 10;  // gold

struct AncientCities : VeteranTest {
    static constexpr const char *BuyEntry = "c295_1.png", *InspireForGold = "d390.png", *FirstReward = "f127.png",
                                *RaiseReward = "d875.png", *RaiseRewardGreatly = "d874.png";
    static constexpr const char* PurchaseDialog = "CExchangeByJade";  // a merchant's button "Buy" opens it

    // Opens the list of cities. Its button "Explore" starts a run, and "Auto run" an automatic run. `before` is a
    // script that first changes something on the server.
    void openList(const std::string& before = "") {
        arrives(before + " asks(C_2_S_ANCIENT_CITY_ENTER)");
        open("CCAncientCityDialog");
    }
    // Taps the button, and confirms the question that it asks.
    void agree(const char* button) {
        tap(button);
        tap("OK");
    }
    // Does the same. But the server's reply takes so long that the game stops waiting for it. The player can now tap
    // again, and the reply arrives two seconds later.
    void agreeAndGetLateReply(const char* button) {
        tap(button);
        stage.moveServer(Timeout + 2);
        stage.tap("OK");
        stage.run(Timeout);
        stage.moveServer(Distance);
    }
    // Starts a run. The player meets the first guards, whose dialog has the buttons "Fight" and "Flee".
    void meetFirstGuards() {
        agree("Explore");
        stage.run(2);
    }
    // What the player meets at each stage of a run, from the second on
    enum Encounter { Opponent = 2, JadeMerchant, GoldMerchant, Guards, SecretRoom, LastChest };
    // Starts a run that begins with this encounter instead of the first stage.
    void beginAt(Encounter encounter, const std::string& before = "") {
        openList(before);
        tap("Explore");
        stage.tap("OK");  // the game enters the first stage
        // The server now acts as if the game had also entered this one.
        const std::string city = "u16(1)", number = "u8(" + std::to_string(encounter) + ")", isPaid = "u8(0)";
        stage.server("asks(C_2_S_ANCIENT_CITY_ENTER_SCENE, " + city + ", " + number + ", " + isPaid + ")");
        stage.settle();
        stage.run(2);
    }
    // Waits for the replay of the battle, and closes it.
    void watchBattle() {
        EXPECT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
        CCDirector::shared().popScene();
        stage.run(2);
    }
    // Opens the chest. Its dialog has the button "Go on".
    void openChest() {
        stage.tap(CCPoint{581, 256});
        stage.run(3);
    }
    int owned(const std::string& goods) { return std::stoi(stage.atServer("owned(" + goods + ")")); }
};

struct AncientCitiesOnPhone : PhoneTest {
    AncientCitiesOnPhone() {
        arrives("asks(C_2_S_ANCIENT_CITY_ENTER)");  // sends the cities
        open("CCAncientCityDialog");
        stage.moveServer(0.02);  // so quickly that the reply arrives before the second tap
        stage.hasFinger = true;
    }
    uint32_t goldSpentByDoubleTapOnBuyEntry() {
        const uint32_t gold = G::charInfo.gold;
        stage.tapTwice(stage.placeOf(AncientCities::BuyEntry));
        stage.run(1);
        return gold - G::charInfo.gold;
    }
};

TEST_F(AncientCitiesOnPhone, ADoubleTapBuysOnlyOneEntry) {
    dontAskAgain(CostNotice::AncientCityOrders);
    EXPECT_EQ(goldSpentByDoubleTapOnBuyEntry(), EntryPrice);
}

TEST_F(AncientCitiesOnPhone, ADoubleTapOpensTheQuestionButDoesNotAnswerIt) {
    EXPECT_EQ(goldSpentByDoubleTapOnBuyEntry(), 0u);
    expect({"Buy an entry for 10 gold?"});
}

// Each run takes six orders, even if the player also pays gold for it.
struct EntriesToAncientCities : AncientCities {
    struct Player {
        uint8_t vipLevel;
        uint32_t runsMade = 0, boughtEntries = 0;  // today
    };
    void openFor(const Player& player) {
        closeScreens();
        G::charInfo.vipLevel = player.vipLevel;
        G::s_enterAncientCity.used = player.runsMade;
        G::s_enterAncientCity.bought = player.boughtEntries;
        open("CCAncientCityDialog");
    }
};

TEST_F(EntriesToAncientCities, AHigherVipLevelAllowsMoreRunsADay) {
    openFor({.vipLevel = 4});
    expect({"Entries left: 3"});
    openFor({.vipLevel = 5});
    expect({"Entries left: 4"});
    openFor({.vipLevel = 12});
    expect({"Entries left: 5"});
    openFor({.vipLevel = 14});
    expect({"Entries left: 6"});
    openFor({.vipLevel = 14, .runsMade = 1});
    expect({"Entries left: 5"});
}

TEST_F(EntriesToAncientCities, FromVipLevel5AnotherRunCanBePaidWithGold) {
    constexpr uint32_t freeAtLevel4 = 3, freeAtLevel5 = 4;
    openFor({.vipLevel = 4, .runsMade = freeAtLevel4});
    tap("Buy a run");
    expect({"There is no entry left today."});
    openFor({.vipLevel = 5, .runsMade = freeAtLevel5});
    tap("Buy a run");
    expect({"Another run takes 10 gold and 6 orders. Set out?"});
    tap("OK");
    EXPECT_TRUE(stage.lastSent<Packet_C2S_EnterAncientCityScene>().isPaid);
}

TEST_F(EntriesToAncientCities, TheVipLevelLimitsHowManyEntriesCanBeBought) {
    constexpr uint32_t free = 4, most = 15;  // at VIP level 5
    openFor({.vipLevel = 5, .runsMade = free + most - 1, .boughtEntries = most - 1});
    tap("Buy a run");
    expect({"Another run takes 10 gold and 6 orders. Set out?"});
    openFor({.vipLevel = 5, .runsMade = free + most, .boughtEntries = most});
    tap("Buy a run");
    expect({"No more can be bought today."});
}

TEST_F(EntriesToAncientCities, ARunNeedsSixOrders) {
    // A run by hand, and an automatic one
    for (const auto& [button, shown] :
         {std::pair{"Explore", "A run takes 6 orders. Set out?"}, {"Auto run", "Set out"}}) {
        G::charInfo.orders = 6;
        openFor({.vipLevel = 5});
        tap(button);
        expect({shown});
        G::charInfo.orders = 5;
        openFor({.vipLevel = 5});
        tap(button);
        expect({"You have not enough orders."});
    }
}

TEST_F(EntriesToAncientCities, AnAutomaticRunNeedsVipLevel3) {
    openFor({.vipLevel = 2});
    tap("Auto run");
    expect({"This needs VIP level 3."});
    openFor({.vipLevel = 3});
    tap("Auto run");
    expect({"Set out"});
}

TEST_F(EntriesToAncientCities, TheButtonForAnAutomaticRunSellsAnEntryIfNoneIsLeft) {
    constexpr uint32_t free = 3;  // at VIP level 3
    openFor({.vipLevel = 3, .runsMade = free});
    tap("Auto run");
    expect({"Buy an entry for 10 gold?"});
}

TEST_F(EntriesToAncientCities, AnAutomaticRunNeedsACityWithSixClearedStages) {
    G::buildings[0]->level = 50;  // the level at which the city "Bells" appears
    openFor({.vipLevel = 5});
    tap("Bells");  // a city that the player has never entered
    tap("Auto run");
    expect({"Clear six stages of this city first."});
    G::s_enterAncientCity.cities[0].stage = 6;
    tap("Sunken");  // the first city
    tap("Auto run");
    expect({"Set out"});
}

TEST_F(EntriesToAncientCities, BuyingAnEntryCosts10Gold) {
    openFor({.vipLevel = 5});
    expect({"Entries left: 4", "To be bought: 15"});  // at this VIP level
    const uint32_t gold = std::exchange(G::charInfo.gold, EntryPrice);
    agree(BuyEntry);
    expect({"Entries left: 5", "To be bought: 14"});
    EXPECT_EQ(G::charInfo.gold, gold - 10);
}

TEST_F(EntriesToAncientCities, ARefusedPurchaseAddsNoExtraRun) {
    constexpr uint32_t free = 4;  // at VIP level 5
    openFor({.vipLevel = 5, .runsMade = free});
    const std::string hasBoughtNone = "send(S_2_C_ANCIENT_CITY_BUY_TIMES, u32(0))";
    stage.server(on(C_2_S_ANCIENT_CITY_BUY_TIMES, hasBoughtNone));
    expect({"Entries left: 0"});
    agree(BuyEntry);
    expect({"Entries left: 0"});
}

TEST_F(AncientCities, TheRewardForClearingACityCanBeClaimedOnce) {
    openList();
    const uint32_t gold = G::charInfo.gold;
    tap(FirstReward);
    EXPECT_EQ(G::charInfo.gold, gold + 50);  // the reward for the city "Sunken"
    EXPECT_FALSE(stage.shows(FirstReward));
}

TEST_F(AncientCities, TheOptionDontAskAgainIsNotSavedIfThePlayerHasTooLittleGold) {
    openList();
    G::charInfo.gold = EntryPrice - 1;
    tap(BuyEntry);
    tap(CheckBox);  // "Don't ask again"
    tap("OK");
    expect({"You do not have enough gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AncientCityBuyTimes>());
    EXPECT_FALSE(G::isHasCostNotice[CostNotice::AncientCityOrders]);
}

TEST_F(AncientCities, TheHintsOpenWhenTheReplyArrives) {
    const std::string sendsNoHints = "send(S_2_C_ANCIENT_CITY_LOOKUP_GUIDE, i16(0))";
    beginAt(Guards, on(C_2_S_ANCIENT_CITY_LOOKUP_GUIDE, late(1, sendsNoHints)));
    tap("Hints");
    // The hints come from players of the same country.
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityLookUpGuide>().country, G::charInfo.country);
    const char* const hints = "CCStrategyDialog";
    EXPECT_FALSE(stage.shows(hints));
    stage.run(1.5f);
    EXPECT_TRUE(stage.shows(hints));
}

TEST_F(AncientCities, AfterBeatingGuardsThePlayerKeepsTheContentsOfTheirChest) {
    const int pearls = owned("Pearl");
    openList();
    meetFirstGuards();
    tap("Fight");
    watchBattle();
    openChest();
    // The first chest contains one of each food for which the dialog CCSecondEpiphqnyDialog sends the player here.
    expect({"Pearl", "You get Pearl*1", "You get Jade*1", "You get Censer*1"});
    stage.run(2);  // until the messages have disappeared
    tap("Take all");
    expect({"Take all and end the run?"});
    tap("OK");
    expect({"You get Pearl*1"});
    EXPECT_EQ(owned("Pearl"), pearls + 1);
}

TEST_F(AncientCities, AnInspirationForGoldStrengthensTheArmy) {
    openList();
    meetFirstGuards();
    expect({"Sunken, No. 1", "The gate stands ajar."});
    tap(InspireForGold);
    expect({"Your army takes heart.", "1"});  // "1" is the level of the inspiration
}

TEST_F(AncientCities, TheGoOnButtonLeadsToTheNextStage) {
    openList(atEachStep(findsChest + getsSilver));
    agree("Explore");
    stage.run(2);
    openChest();
    expect({"Sunken, No. 1"});
    tap("Go on");
    stage.run(2);
    expect({"Sunken, No. 2"});
}

TEST_F(AncientCities, APlayerWhoLeavesTheSecretRoomTakesHisFindsAndEndsTheRun) {
    const std::string findsRoomAfterBuns =
        "player.ancientRun.found = { { Bun, 3 } } " + listsBuns(3) + "send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(1))";
    beginAt(SecretRoom, atEachStep(findsRoomAfterBuns));
    expect({"Repair", "Bun", "3"});
    tap("Leave");
    tap("Take it");
    expect({"You get Bun*3"});
    expect({"Explore"});  // in the list of cities
    EXPECT_FALSE(stage.shows("CCAncientCityRewardDialog"));
}

TEST_F(AncientCities, AfterADefeatThePlayerCanRecoverHisFindsFor20Gold) {
    const int buns = owned("Bun");
    beginAt(Guards, "player.formations[1].places = { [5] = 6 }");         // a single general, who loses
    arrives("player.ancientRun.found = { { Bun, 3 } } " + listsBuns(3));  // he has found three buns before
    tap("Fight");
    watchBattle();
    const uint32_t gold = std::exchange(G::charInfo.gold, 20);
    agree("Search");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    EXPECT_EQ(owned("Bun"), buns + 3);
    expect({"You get Bun*3"});
    expect({"Explore"});  // the run is over, and the list of cities appears
}

TEST_F(AncientCities, TheMerchantSellsGoodsForJadesUntilTheyAreSoldOut) {
    beginAt(JadeMerchant, ownsJades(25));
    const uint32_t silver = G::charInfo.silver;
    expect({"Silver", "1"});  // the selected goods, and their price
    tap("Buy");
    expect({"10 jades buy 5000 Silver"});
    tap("OK");
    expect({"It is yours."});
    EXPECT_EQ(G::charInfo.silver, silver + 5000);
    expect({"15"});  // jades left of 25
    tap("Buy");
    expect({"It is sold out."});
}

TEST_F(AncientCities, ATapOnOtherGoodsShowsTheirPrice) {
    beginAt(GoldMerchant);
    expect({"Silver", "1"});
    tap("Image/ResType/bun.png");
    expect({"Bun", "25"});
    EXPECT_FALSE(stage.shows("Silver"));
}

TEST_F(AncientCities, TheMerchantSellsNothingToAPlayerWithTooFewJades) {
    beginAt(JadeMerchant, ownsJades(3));
    tap("Image/ResType/bun.png");  // costs ten jades
    tap("Buy");
    expect({"Not enough jades"});
    EXPECT_FALSE(stage.shows(PurchaseDialog));
}

TEST_F(AncientCities, AnAmountOfZeroBuysNothing) {
    beginAt(JadeMerchant, ownsJades(10));
    tap("Image/ResType/bun.png");
    tap("Buy");
    tap("-");
    tap("OK");
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCityExchange>(), 0);
    EXPECT_FALSE(stage.shows("It is yours."));
}

TEST_F(AncientCities, TheRunContinuesEvenIfTheRewardOfAChestArrivesLate) {
    openList(atEachStep(findsChest + late(1, getsSilver)));
    agree("Explore");
    stage.run(3);  // until the silver in the chest has arrived
    openChest();
    expect({"Go on"});  // to the next stage
}

TEST_F(AncientCities, ARunCanBeLeftEvenIfTheServerDoesNotReply) {
    openList("unanswered(C_2_S_ANCIENT_CITY_MOVE)");
    agree("Explore");
    agree(CloseDialog);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AncientCityQuitScene>());
    EXPECT_FALSE(stage.shows("CCAncientCityDialog"));
}

// During an automatic run, the game enters the next stage by itself, avoids guards and opens chests. It waits for the
// player at all other encounters.
struct AutomaticRun : AncientCities {
    void start(const std::string& before = "") {
        openList(before);
        tap("Auto run");
        agree("Set out");
        stage.run(1);
    }
    // Ends the current encounter with this button, and waits for the next.
    void leave(const char* button) {
        tap(button);
        stage.run(1);
    }
};

TEST_F(AutomaticRun, ThePlayerCanBuyAllGoodsOfAMerchant) {
    G::charInfo.vipLevel = 9;  // the level from which the merchant offers this
    start();
    leave("Pass by");                        // the opponent
    leave("Leave");                          // the merchant who sells for jades
    const int price = 5 * 25 + 10 * 8 + 10;  // five buns, ten pieces of meat, and silver
    const int buns = owned("Bun"), gold = owned("Gold");
    tap("Buy all");
    expect({("Buy all for " + std::to_string(price) + " gold?").c_str()});
    tap("OK");
    EXPECT_EQ(owned("Bun"), buns + 5);
    EXPECT_EQ(owned("Gold"), gold - price);
}

TEST_F(AutomaticRun, AtTheEndThePlayerCanDoubleWhatHeHasFound) {
    const int pearls = owned("Pearl");
    start("player.ancientEntries.used = 2");
    EXPECT_FALSE(stage.shows("Take it") || stage.shows("Raise the rate"));  // only at the end
    leave("Pass by");                                                       // the opponent
    EXPECT_FALSE(stage.lastSent<Packet_C2S_AncientCityChallenge>().fights);
    leave("Leave");  // two merchants
    leave("Leave");
    agree("Repair");  // the door to the last stage
    // The chest of each stage contains as many pearls as the number of the stage. Stage 6 has no chest.
    const int found = 1 + 2 + 3 + 4 + 5 + 7;
    expect({"22", "Raise the rate"});
    tap(RaiseReward);
    expect({"20 gold"});
    tap("OK");
    expect({"44"});  // 2 * found
    EXPECT_FALSE(stage.shows("22"));
    tap("Take it");
    expect({"You get Pearl*44"});
    EXPECT_EQ(owned("Pearl"), pearls + 2 * found);
    EXPECT_FALSE(stage.shows("CCAncientCityAutoBattleDialog"));  // the run is over
    expect({"Entries left: 1"});                                 // There were two before this run.
}

TEST_F(AutomaticRun, AfterTheSmallRaiseOfTheRewardOnlyTheGreatOneIsOffered) {
    const std::string findsNoSecretRoom = "send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(0))";  // ends the run
    start(atEachStep(findsNoSecretRoom));
    agree(RaiseReward);
    tap(RaiseReward);
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // no question appears
    tap(RaiseRewardGreatly);
    expect({"100 gold"});
}

TEST_F(AutomaticRun, Costs5Gold) {
    openList();
    tap("Auto run");
    G::charInfo.gold = 4;
    tap("Set out");
    expect({"5 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 5;
    agree("Set out");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AncientCitySweep>());
}

TEST_F(AutomaticRun, LeavingTheSecretRoomEndsTheRun) {
    const std::string findsSecretRoom = "send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(1))";
    start(atEachStep(findsSecretRoom));
    leave("Leave");
    expect({"Take it"});
}

TEST_F(AncientCities, TheRewardForBeatingAPlayerIsShownAfterTheBattle) {
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, beatsQianBo + winsWine));
    expect({"You could win", "If you lose, he takes something."});
    EXPECT_TRUE(stage.mentions("Wine*2"));
    tap("Fight");
    watchBattle();
    expect({"You get Wine*2"});
}

TEST_F(AncientCities, TheRunContinuesAfterADefeatByAnotherPlayer) {
    const std::string losesBun = sends(S_2_C_ANCIENT_CITY_GET_LOSE_JADE, Packet_S2C_GetLoseJade{Reward::Bun});
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, losesToQianBo + losesBun));
    tap("Fight");
    watchBattle();
    expect({"You lose Bun*1"});
    openChest();        // the player finds it even after a defeat
    expect({"Go on"});  // to the next stage
}

TEST_F(AncientCities, ARunCanStartEvenIfTheReplyToBuyingAnEntryIsLost) {
    openList();
    loseReply(stage, S_2_C_ANCIENT_CITY_BUY_TIMES);
    agree(BuyEntry);
    stage.run(Timeout);
    agree("Explore");  // with one of today's free entries
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterAncientCityScene>());
}

TEST_F(AncientCities, ABoughtEntryCountsEvenIfTheReplyArrivesDuringTheRun) {
    const std::string hasBoughtOne = "send(S_2_C_ANCIENT_CITY_BUY_TIMES, u32(1))";
    openList(on(C_2_S_ANCIENT_CITY_BUY_TIMES, late(TooLate, hasBoughtOne)));
    agree(BuyEntry);
    stage.run(Timeout);
    meetFirstGuards();
    stage.run(1);  // until the late reply has arrived
    EXPECT_EQ(G::s_enterAncientCity.bought, 1u);
    expect({"Fight"});  // the run goes on
}

TEST_F(AncientCities, TheRunContinuesEvenIfTheReplyToAnInspirationArrivesAfterTheBattle) {
    const Packet_S2C_AncientCityInspire inspired{.result = 1, .level = 1};
    openList(on(C_2_S_ANCIENT_CITY_INSPIRE, late(TooLate, sends(S_2_C_ANCIENT_CITY_INSPIRE, inspired))));
    meetFirstGuards();
    tap(InspireForGold);
    stage.run(Timeout);
    tap("Fight");
    watchBattle();
    stage.run(1);  // until the late reply has arrived
    openChest();
    expect({"Go on"});  // to the next stage
}

TEST_F(AutomaticRun, TheStartButtonReappearsIfTheReplyIsLost) {
    start("unanswered(C_2_S_ANCIENT_CITY_SWEEP)");
    EXPECT_FALSE(stage.shows("Set out"));
    stage.run(Timeout);
    expect({"Set out"});
}

TEST_F(AutomaticRun, LeavingItAlsoClosesAnEncounterThatBeginsBeforeThePlayerConfirms) {
    openList();
    tap("Auto run");
    tap("Set out");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);  // asks the player to confirm
    stage.run(1);
    const char* const encounter = "CCAncientCityMeetPlayerDialog";
    expect({encounter});
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AncientCityQuitScene>());
    EXPECT_FALSE(stage.shows(encounter));
    expect({"Explore"});  // in the list of cities
}

TEST_F(AncientCities, InspirationsAndDetoursNeedEnoughGold) {
    beginAt(Guards);
    G::charInfo.gold = 0;
    for (const char* button : {InspireForGold, "Avoid"}) {
        tap(button);
        expect({"You do not have enough gold."});
        EXPECT_FALSE(stage.shows("CCOKDialog"));  // no question appears
        stage.run(4);                             // until the message has disappeared
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AncientCityInspire>());
}

TEST_F(AncientCities, TheSecondDetourAroundTheGuardsCostsMoreThanTheFirst) {
    beginAt(Guards, atEachStep(meetsGuards));
    G::charInfo.gold = 19;
    tap("Avoid");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    G::charInfo.gold = 20;
    tap("Avoid");
    expect({"Go around them for 20 gold?"});
    tap("OK");
    stage.run(2);  // until he meets the next guards
    tap("Avoid");
    expect({"Go around them for 30 gold?"});
}

TEST_F(AncientCities, TheMerchantShowsTheGoldLeftAfterAPurchase) {
    beginAt(GoldMerchant, "changesLast = true");  // the new amount of gold arrives after the reply
    agree("Buy");
    expect({stage.atServer("player.gold").c_str()});
}

TEST_F(AncientCities, TheBuyButtonOpensItsDialogEvenIfTheNumberOfJadesArrivesLate) {
    G::clientOrangeNum = 0;                                  // the game doesn't know the player's jades yet
    const Packet_S2C_ShowJadesNum jades{.counts = {0, 25}};  // purple and orange ones
    beginAt(JadeMerchant, on(C_2_S_SHOW_JADES_NUM, late(4, sends(S_2_C_SHOW_JADES_NUM, jades))));
    stage.tap("Buy");
    stage.run(4);  // until the number of jades has arrived
    expect({"10 jades buy 5000 Silver"});
}

TEST_F(AncientCities, RepairingADoorCostsGoldOnlyOnceEvenIfAReplyIsLost) {
    beginAt(SecretRoom);
    stage.server("unanswered(C_2_S_ANCIENT_CITY_ENTER_SCENE)");  // the game can't enter the room
    const uint32_t gold = G::charInfo.gold, repairCost = 5;
    agree("Repair");
    stage.run(Timeout);
    tap("Repair");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // it doesn't ask for gold again
    EXPECT_EQ(G::charInfo.gold, gold - repairCost);
}

TEST_F(AncientCities, TheSecondRetryAgainstGuardsCostsMoreThanTheFirst) {
    openList();
    meetFirstGuards();
    stage.server("player.soldiers = 0");  // he loses each battle
    for (const char* question : {"Try again for 5 gold?", "Try again for 10 gold?"}) {
        tap("Fight");
        watchBattle();
        tap("Again");
        expect({question});
        tap("OK");
        stage.run(2);
        expect({"Flee"});  // the guards are back
    }
}

TEST_F(AncientCities, ThePlayerRetriesOnlyOnceIfTheLateReplyArrivesBeforeHeConfirmsAgain) {
    openList("player.soldiers = 0");  // without soldiers, he loses
    meetFirstGuards();
    tap("Fight");
    watchBattle();
    stage.sent.clear();  // "Fight" has sent the same message as "Again"
    agreeAndGetLateReply("Again");
    tap("Again");  // opens the question a second time. Meanwhile, the late reply brings the guards back.
    tap("OK");     // must have no effect any more
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCityAttack>(), 1);
}

TEST_F(AncientCities, NothingCanBeBoughtAfterLeavingTheMerchant) {
    beginAt(JadeMerchant);
    stage.server(atEachStep(late(2, meetsGuards)));
    stage.tap("Leave");
    stage.run(0.4f);
    stage.tap("Buy");
    stage.run(4);
    EXPECT_FALSE(stage.shows(PurchaseDialog));
    expect({"Flee"});  // the guards
}

TEST_F(AncientCities, ALateRewardIsAnnouncedWithoutStoppingTheRun) {
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, beatsQianBo + late(5, winsWine)));
    stage.server(atEachStep(late(6, meetsGuards)));
    tap("Fight");
    watchBattle();
    stage.run(3);  // until the reward has arrived
    expect({"You get Wine*2"});
    stage.run(4);
    expect({"Flee"});  // the guards at the next step
}

TEST_F(AncientCities, ALateReplyToTheFirstTapOnExploreDoesNotAdvanceTheRunAgain) {
    openList(atEachStep(meetsGuards));
    agreeAndGetLateReply("Explore");
    stage.tap("Explore"), stage.tap("OK");
    stage.run(5);                                                 // until both replies have arrived
    expect({"Flee"});                                             // the guards at the first step
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCityMove>(), 1);  // the player has moved on only once
}

TEST_F(AncientCities, ARunStartsOnlyOnceIfTheLateReplyArrivesBeforeThePlayerConfirmsAgain) {
    openList();
    agreeAndGetLateReply("Explore");
    tap("Explore");  // asks again, and the late reply arrives
    tap("OK");       // must have no effect any more
    EXPECT_EQ(stage.timesSent<Packet_C2S_EnterAncientCityScene>(), 1);
}

TEST_F(AncientCities, ThePlayerPaysOnlyOnceIfTheLateReplyArrivesBeforeHeConfirmsAgain) {
    const struct {
        Encounter encounter;
        const char* button;
        uint32_t request;
    } cases[] = {{Guards, "Avoid", C_2_S_ANCIENT_CITY_DETOUR},
                 {SecretRoom, "Repair", C_2_S_ANCIENT_CITY_REPAIR_SECRET_ROOM}};
    for (const auto& [encounter, button, request] : cases) {
        beginAt(encounter);
        agreeAndGetLateReply(button);
        tap(button);  // asks again, and the late reply arrives
        tap("OK");    // must have no effect any more
        EXPECT_EQ(stage.timesSent(request), 1) << button;
        closeScreens();
    }
}

TEST_F(AncientCities, ALateReplyToTheFirstDetourDoesNotAdvanceTheRunAgain) {
    beginAt(Guards, atEachStep(meetsGuards));
    stage.sent.clear();  // the game has already moved on to these guards
    agreeAndGetLateReply("Avoid");
    stage.tap("Avoid"), stage.tap("OK");
    stage.run(5);                                                 // until both replies have arrived
    expect({"Flee"});                                             // the guards at the next step
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCityMove>(), 1);  // the player has moved on only once
}

TEST_F(AncientCities, ALateReplyStartsNoBattleWithAnAvoidedOpponent) {
    // The game sends the same request for "Fight" and for "Pass by".
    const std::string reply = "local fights = message:u8() == 1 if fights then " + late(TooLate, beatsQianBo) + " end";
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, reply));
    stage.server(atEachStep(meetsGuards));
    tap("Fight");
    stage.run(Timeout);
    tap("Pass by");
    EXPECT_FALSE(stage.lastSent<Packet_C2S_AncientCityChallenge>().fights);
    stage.run(4);      // until the late reply has arrived
    expect({"Flee"});  // the guards after Qian Bo
}

TEST_F(AncientCities, TheBuyAllButtonEmptiesTheMerchantsStock) {
    beginAt(GoldMerchant);
    arrives("player.gold = 5 * 25 + 10 * 8 + 10 sendCharacter()");  // exactly the price of all goods
    agree("Buy all");
    expect({"It is yours."});
    for (const char* button : {"Buy", "Buy all"}) {
        tap(button);
        expect({"It is sold out."});
        stage.run(4);  // until the message has disappeared
    }
}

TEST_F(AncientCities, TheBuyButtonWaitsUntilAllGoodsAreBought) {
    beginAt(GoldMerchant);
    stage.moveServer(1);
    tap("Buy all");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Buy");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows(PurchaseDialog));
    stage.run(3);                 // until all goods are bought
    expect({"It is sold out."});  // the answer to the tap on "Buy"
}

TEST_F(AncientCities, TheBuyAllButtonShowsAnErrorIfTheGoldDoesNotSuffice) {
    beginAt(GoldMerchant);
    arrives("player.gold = 20 sendCharacter()");
    agree("Buy all");
    expect({"You do not have enough gold for this"});
    tap("Buy");
    expect({PurchaseDialog});  // he can still buy less
}

TEST_F(AncientCities, ThePlayerCanStillAvoidTheGuardsEvenIfHisRequestToFleeIsLost) {
    beginAt(Guards);
    lose(stage, C_2_S_ANCIENT_CITY_ESCAPE);
    agree("Flee");
    stage.run(Timeout);
    agree("Avoid");
    stage.run(3);       // until he has gone around them
    openChest();        // behind the guards
    expect({"Go on"});  // to the next stage
}

TEST_F(AutomaticRun, ASecondStartUsesNoSecondEntry) {
    openList();
    const int used = std::stoi(stage.atServer("player.ancientEntries.used"));
    tap("Auto run");
    agreeAndGetLateReply("Set out");
    // The reply to the second start arrives after the run has begun.
    stage.server(on(C_2_S_ANCIENT_CITY_SWEEP, late(4, "send(S_2_C_ANCIENT_CITY_SWEEP)")));
    stage.tap("Set out"), stage.tap("OK");
    stage.run(10);  // until both replies have arrived
    // The server accepts both starts. But it only counts an entry when the game enters the city.
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCitySweep>(), 2);
    EXPECT_EQ(stage.atServer("player.ancientEntries.used"), std::to_string(used + 1));
    EXPECT_FALSE(stage.shows("Set out"));
}

TEST_F(AutomaticRun, StartsOnlyOnceIfTheLateReplyArrivesBeforeThePlayerConfirmsAgain) {
    openList();
    tap("Auto run");
    agreeAndGetLateReply("Set out");
    tap("Set out");  // asks again, and the late reply arrives
    tap("OK");       // must have no effect any more
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCitySweep>(), 1);
}

TEST_F(AutomaticRun, ALateBattleRewardIsNotListedAsTheContentsOfAChest) {
    start(on(C_2_S_ANCIENT_CITY_CHALLENGE, beatsQianBo + late(5, winsWine)));
    stage.server(atEachStep(findsChest));  // the game waits for the contents of a chest when the reward arrives
    tap("Fight");
    watchBattle();
    stage.run(5);  // until the reward has arrived
    expect({"You get Wine*2"});
    EXPECT_FALSE(stage.shows("Stage 2"));  // the battle was in this stage, but the list only shows chests
}

TEST_F(AncientCities, TheMerchantSuggestsAsManyGoodsAsThePlayerCanAfford) {
    setTable(XML_NAME::AncientTrader,
             R"(<Goods><Item ident="1" type="26" name="Bun" qtyLimit="5" cost="10" exchange="1"/></Goods>)");
    beginAt(JadeMerchant, ownsJades(35));  // enough for three buns, which cost ten jades each
    expect({"Bun", "10", "Left", "5"});    // the selected goods, their price, and how many the merchant has
    tap("Buy");
    expect({"30 jades buy 3 Bun"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityExchange>().amount, 3u);
    expect({"2"});  // left of the five buns
}

TEST_F(AncientCities, ALateReplyReducesOnlyTheStockOfTheBoughtGoods) {
    beginAt(GoldMerchant);
    agreeAndGetLateReply("Buy");  // silver
    stage.tap("Image/ResType/bun.png");
    stage.tap("Buy");
    stage.tap("-");  // four of the five buns
    stage.tap("OK");
    stage.run(10);  // until both replies have arrived
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityExchange>().amount, 4u);
    tap("Buy");
    expect({"25 gold buy 1 Bun"});  // the last one
}

TEST_F(AncientCities, AfterARefusedAttackThePlayerCanStillAvoidTheEnemy) {
    const std::string refusesBattle = "send(S_2_C_BATTLE_FAILED, u8(0))";  // 0 stands for too few soldiers
    const struct {
        Encounter enemy;
        uint32_t request;
        const char *button, *shown;
    } cases[] = {{Opponent, C_2_S_ANCIENT_CITY_CHALLENGE, "Pass by", "You have found a chest!"},
                 {Guards, C_2_S_ANCIENT_CITY_ATTACK, "Avoid", "Go around them for 20 gold?"}};
    for (const auto& [enemy, request, button, shown] : cases) {
        beginAt(enemy, on(request, refusesBattle));
        tap("Fight");
        expect({"You have too few soldiers."});
        tap("OK");
        tap(button);
        expect({shown});
        closeScreens();
    }
}

TEST_F(AncientCities, ARunCanBeLeftEvenIfTheReplyAboutTheRewardIsLost) {
    beginAt(SecretRoom, "unanswered(C_2_S_ANCIENT_CITY_GET_REWARD)");
    tap("Leave");    // instead of repairing the door. This ends the run.
    tap("Take it");  // requests the reward
    stage.run(Timeout);
    agree(CloseDialog);
    EXPECT_FALSE(stage.shows("CCAncientCityRewardDialog"));
    EXPECT_FALSE(stage.shows("CCAncientCityDialog"));
}

TEST_F(AutomaticRun, TheListOfFindsCanBeScrolledToTheFifthStage) {
    const std::string findsNoSecretRoom = "send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(0))";  // ends the run
    start(atEachStep("if player.ancientRun.stage <= 5 then " + findsChest + getsSilver + " else " + findsNoSecretRoom +
                     " end"));
    stage.run(2);
    const float bottomOfTheList = 120;
    EXPECT_TRUE(stage.mentions("Silver*5"));  // in each stage
    EXPECT_LT(Stage::find("Stage 5").middle.y, bottomOfTheList);
    dragVia({200, 150}, {200, 200}, {200, 300});  // upwards
    EXPECT_GT(Stage::find("Stage 5").middle.y, bottomOfTheList);
}

TEST_F(AncientCities, ALateReplyEntersTheRequestedCityNotTheNewlySelectedOne) {
    openList(atEachStep(meetsGuards));
    agreeAndGetLateReply("Explore");
    tap("Bells");
    stage.run(5);         // until the late reply and the guards have arrived
    expect({"Guard 1"});  // in the city "Bells", it would be "Bell keeper 1"
}

TEST_F(AncientCities, ASecondTapOnTheFightButtonStartsNoSecondBattle) {
    using Result = Packet_S2C_AncientCityBattleRes;
    const std::string victory = sends(S_2_C_ANCIENT_CITY_BATTLE_RES, Result{Result::Garrison, true});
    // The result arrives two seconds after the report of the battle. Until then, the player still sees the button.
    beginAt(Guards, on(C_2_S_ANCIENT_CITY_ATTACK,
                       "sendBattle(true, battleReport(me(), 'The garrison', true)) " + late(2, victory)));
    stage.tap("Fight");
    stage.run(0.5f);
    stage.tap("Fight");
    watchBattle();
    EXPECT_EQ(stage.timesSent<Packet_C2S_AncientCityAttack>(), 1);
}

TEST_F(AncientCities, AnAbandonedRunUsesUpAnEntry) {
    openList("player.ancientEntries.used = 2");
    meetFirstGuards();
    tap(CloseDialog);
    expect({"Give up the run and all that it has found?"});
    tap("OK");
    EXPECT_EQ(G::s_enterAncientCity.used, 3u);
}

TEST_F(AncientCities, AFinishedRunUsesUpAnEntry) {
    openList("player.ancientEntries.used = 2");
    expect({"Entries left: 2"});
    meetFirstGuards();
    tap("Flee");
    expect({"Flee with what you have found?"});
    tap("OK");  // finishes the run
    expect({"Entries left: 1"});
}

// Checks the sample server, on which other tests rely. If the connection is lost during a run, the game requests the
// list of cities at the next login. The server then sends the player by mail what he has found.
TEST_F(AncientCities, TheFindsOfAnInterruptedRunArriveByMail) {
    beginAt(LastChest);  // the only chest of this run, with seven pearls
    const int mails = std::stoi(stage.atServer("#player.mails"));
    const char* const requestsCities = "asks(C_2_S_ANCIENT_CITY_ENTER)";
    stage.server(requestsCities);
    stage.server(requestsCities);  // must not bring a second mail
    EXPECT_EQ(stage.atServer("#player.mails"), std::to_string(mails + 1));
    EXPECT_EQ(stage.atServer("player.mails[1].goods[tostring(Pearl)]"), "7");
}

TEST_F(AncientCities, ANewRunDoesNotShowTheFindsOfThePreviousRun) {
    arrives(listsBuns(5));  // in the previous run
    const std::string findsSecretRoom = "send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(1))";
    openList(atEachStep(findsSecretRoom));
    agree("Explore");
    stage.run(2);        // until he has reached the room
    expect({"Repair"});  // a button of the secret room, whose dialog also lists the finds
    EXPECT_FALSE(stage.shows("Bun"));
}

}  // namespace
