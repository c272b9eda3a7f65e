#include "net/messages/ancient_city.h"

#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/smithy.h"
#include "net/messages/walkthroughs.h"
#include "state/ancient_city.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "state/smithy.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Scripts for the server. A late reply arrives after the game has stopped waiting for it, or during the next stage.
std::string late(int seconds, const std::string& reply) {
    return "after(" + std::to_string(seconds) + ", function() " + reply + " end)";
}
const std::string entersFirstStage =
                      sends(S_2_C_ANCIENT_CITY_ENTER_SCENE, Packet_S2C_EnterAncientCityScene{.stage = 1}),
                  meetsGuards = "send(S_2_C_ANCIENT_CITY_MEET_NPC, u8(0)) ",
                  findsEmptyChest = sends(S_2_C_ANCIENT_CITY_MEET_TREASURE, Packet_S2C_AncientCityMeetTreasure{});
std::string hasFound(uint16_t type, uint32_t count) {
    return sends(S_2_C_ANCIENT_CITY_MEET_TREASURE, Packet_S2C_AncientCityMeetTreasure{{{.id = type, .count = count}}});
}
std::string gets(Packet_S2C_AncientCityGetReward::Source source, uint16_t type, uint32_t count) {
    return sends(S_2_C_ANCIENT_CITY_GET_REWARD,
                 Packet_S2C_AncientCityGetReward{uint8_t(source), {{.id = type, .count = count}}});
}
const std::string winsWine = gets(Packet_S2C_AncientCityGetReward::Spoils, Reward::Wine, 2);
// The player fights against the player Qian Bo.
std::string fightsQianBo(bool isWon) {
    using Result = Packet_S2C_AncientCityBattleRes;
    const std::string result = isWon ? "0" : "1", hasWon = isWon ? "true" : "false";
    return "send(S_2_C_BATTLE_RES, u8(" + result + "), u64(battleReport(me(), 'Qian Bo', " + hasWon +
           ")), u32(0), text(30)) " + sends(S_2_C_ANCIENT_CITY_BATTLE_RES, Result{Result::Player, isWon});
}

struct AncientCities : VeteranTest {
    static constexpr const char *BuyEntry = "c295_1.png", *InspireForGold = "d390.png", *FirstReward = "f127.png";

    void openList(const std::string& before = "") {
        arrives(before + " received(player.link, u32(C_2_S_ANCIENT_CITY_ENTER))");
        open("CCAncientCityDialog");
    }
    void agree(const char* button) {
        tap(button);
        tap("OK");
    }
    // What the player meets at each stage of a run, from the second on
    enum Encounter { Opponent = 2, JadeMerchant, GoldMerchant, Guards, SecretRoom, LastChest };
    // Starts a run that begins with this encounter instead of the first stage.
    void beginAt(Encounter encounter, const std::string& before = "") {
        openList(before);
        // When the game enters the first stage, the server acts as if it had then entered this one.
        stage.server("local city, stage, isPaid = 1, " + std::to_string(encounter) + R"(, 0
            local plain = received
            function received(link, bytes)
                local done = plain(link, bytes)
                if numberAt('u32', bytes, 1) == C_2_S_ANCIENT_CITY_ENTER_SCENE then
                    received = plain
                    plain(link, u32(C_2_S_ANCIENT_CITY_ENTER_SCENE) .. u16(city) .. u8(stage) .. u8(isPaid))
                end
                return done
            end)");
        agree("Explore");
        stage.run(2);
    }
    void watchBattle() {
        EXPECT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
        CCDirector::shared().popScene();
        stage.run(2);
    }
    void openChest() {
        stage.tap(CCPoint{581, 256});
        stage.run(3);
    }
    // A script must first store how many the player has, for example with `before = owned(Bun)`.
    void expectWon(const std::string& what, int count) {
        stage.server("assert(owned(" + what + ") - before == " + std::to_string(count) + ")");
    }
};

// If the game doesn't ask for confirmation, the first tap buys an entry, and the second tap must not buy another one.
// If the game asks, the first tap opens the question, and the second tap must not answer it.
TEST_F(PhoneTest, ADoubleTapBuysOnlyOneEntryToTheAncientCities) {
    arrives("received(player.link, u32(C_2_S_ANCIENT_CITY_ENTER))");
    open("CCAncientCityDialog");
    stage.moveServer(0.02);
    stage.hasFinger = true;
    const int gold = std::stoi(stage.atServer("owned(Gold)"));
    const auto buy = [&](bool isAsked) {
        G::isHasCostNotice[CostNotice::AncientCityOrders] = !isAsked;
        stage.tapTwice(stage.placeOf(AncientCities::BuyEntry));
        stage.run(1);
        EXPECT_EQ(stage.shows("OK"), isAsked);
        return gold - std::stoi(stage.atServer("owned(Gold)"));
    };
    EXPECT_EQ(buy(false), 10);
    EXPECT_EQ(buy(true), 10);
}

TEST_F(AncientCities, AHigherVipLevelAllowsMoreRunsADay) {
    constexpr CCPoint explore{460, 249}, byItself{580, 249};  // buttons
    const struct {
        int vip, used, bought;
        const char* shown;
        uint32_t orders = 6;
        CCPoint button = explore;
    } cases[] = {{4, 3, 0, "There is no entry left today."},
                 {5, 3, 0, "A run takes 6 orders. Set out?"},
                 {5, 3, 0, "You have not enough orders.", 5},
                 {5, 18, 14, "Another run takes 10 gold and 6 orders. Set out?"},
                 {5, 19, 15, "No more can be bought today."},
                 {12, 4, 0, "A run takes 6 orders. Set out?"},
                 {2, 0, 0, "This needs VIP level 3.", 6, byItself},
                 {3, 3, 0, "Buy an entry for 10 gold?", 6, byItself},
                 {3, 0, 0, "You have not enough orders.", 5, byItself}};
    for (const auto& one : cases) {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        G::charInfo.vipLevel = uint8_t(one.vip);
        G::charInfo.orders = one.orders;
        G::s_enterAncientCity.used = uint32_t(one.used);
        G::s_enterAncientCity.bought = uint32_t(one.bought);
        open("CCAncientCityDialog");
        stage.tap(one.button);
        expect({one.shown});
    }
    G::charInfo.orders = 6;
    tap("Bells");
    tap("By itself");
    expect({"Clear six stages of this city first."});
}

TEST_F(AncientCities, BuyingAnEntryCosts10Gold) {
    openList();
    const uint32_t gold = G::charInfo.gold;
    agree(BuyEntry);
    expect({"Entries left: 4", "To be bought: 22"});
    tap(FirstReward);
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold - 10 + 50);
    EXPECT_FALSE(stage.shows(FirstReward));
}

TEST_F(AncientCities, TheOptionDontAskAgainIsNotSavedIfThePlayerHasTooLittleGold) {
    openList();
    G::charInfo.gold = 9;
    tap(BuyEntry);
    tap(CheckBox);
    tap("OK");
    expect({"You do not have enough gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AncientCityBuyTimes>());
    EXPECT_FALSE(G::isHasCostNotice[CostNotice::AncientCityOrders]);
}

TEST_F(AncientCities, TheHintsOpenWhenTheReplyArrives) {
    beginAt(Guards, on(C_2_S_ANCIENT_CITY_LOOKUP_GUIDE, late(1, "send(S_2_C_ANCIENT_CITY_LOOKUP_GUIDE, i16(0))")));
    tap("Hints");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityLookUpGuide>().country, G::charInfo.country);
    EXPECT_FALSE(stage.shows("CCStrategyDialog"));
    stage.run(1.5f);
    EXPECT_TRUE(stage.shows("CCStrategyDialog"));
}

TEST_F(AncientCities, AfterBeatingAGarrisonThePlayerKeepsTheContentsOfItsChest) {
    openList("before = owned(Bun)");
    agree("Explore");
    stage.run(2);
    tap("Fight");
    watchBattle();
    openChest();
    agree("Take all");
    stage.run(0.2f);
    expectWon("Bun", 1);
    expect({"Entries left: 2"});
}

TEST_F(AncientCities, AfterADefeatThePlayerCanRecoverHisFindsFor20Gold) {
    beginAt(Guards, "before = owned(Bun) player.formations[1].places = { [5] = 6 }");  // a single general, who loses
    arrives("player.ancientRun.found = { { Bun, 3 } } " + hasFound(Reward::Bun, 3));
    tap("Fight");
    watchBattle();
    const uint32_t gold = G::charInfo.gold;
    agree("Search");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    expectWon("Bun", 3);
    expect({"Explore", "You get Bun*3"});
}

TEST_F(AncientCities, TheMerchantSellsGoodsForJadesUntilTheyAreSoldOut) {
    beginAt(JadeMerchant, "charge(OrangeJade, owned(OrangeJade)) grant(OrangeJade, 25)");
    const uint32_t silver = G::charInfo.silver;
    tap("Buy");
    expect({"10 jades buy 5000Silver"});
    tap("OK");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.silver, silver + 5000);
    EXPECT_EQ(G::clientOrangeNum, 15);
    tap("Buy");
    expect({"It is sold out."});
    tap("Image/ResType/bun.png");
    arrives("charge(OrangeJade, owned(OrangeJade)) received(player.link, u32(C_2_S_SHOW_JADES_NUM))");
    tap("Buy");
    expect({"Not enough jades"});
}

TEST_F(AncientCities, TheRunContinuesEvenIfTheRewardOfAChestArrivesLate) {
    const std::string getsSilver = gets(Packet_S2C_AncientCityGetReward::Chest, Reward::Silver, 5);
    openList(on(C_2_S_ANCIENT_CITY_MOVE, findsEmptyChest + late(1, getsSilver)));
    agree("Explore");
    stage.run(3);
    openChest();
    expect({"Go on"});
}

TEST_F(AncientCities, ARunCanBeLeftEvenIfTheServerDoesNotReply) {
    openList("on(C_2_S_ANCIENT_CITY_MOVE, function() end)");
    agree("Explore");
    agree(CloseDialog);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AncientCityQuitScene>());
    EXPECT_FALSE(stage.shows("CCAncientCityDialog"));
}

TEST_F(AncientCities, ThePlayerCanBuyFromAMerchantDuringAnAutomaticRun) {
    openList("before = owned(Bun)");
    tap("By itself");
    agree("Set out");
    stage.run(1);
    tap("Pass by");
    stage.run(1);
    tap("Leave");
    stage.run(1);
    tap("Buy all");
    expect({"Buy all for 215 gold?"});
    tap("OK");
    tap("Leave");
    stage.run(1);
    agree("Repair");
    stage.run(1);
    agree("d875.png");  // raises the reward
    tap("Take it");
    stage.run(0.2f);
    expectWon("Bun", 5 + 2 * (1 + 4 + 7));  // from the merchant, and twice the contents of three chests
    EXPECT_FALSE(stage.shows("CCAncientCityAutoBattleDialog"));
}

TEST_F(AncientCities, TheRewardForBeatingAPlayerIsShownAfterTheBattle) {
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, fightsQianBo(true) + winsWine));
    stage.tap("Fight");
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    stage.run(1);
    CCDirector::shared().popScene();
    stage.run(0.5f);
    expect({"You get Wine*2"});
}

TEST_F(AncientCities, TheRunContinuesAfterADefeatByAnotherPlayer) {
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, fightsQianBo(false)));
    tap("Fight");
    watchBattle();
    openChest();
    expect({"Go on"});
}

TEST_F(AncientCities, ARunCanStartEvenIfTheReplyToBuyingAnEntryIsLost) {
    openList("on(C_2_S_ANCIENT_CITY_BUY_TIMES, function() end)");
    agree(BuyEntry);
    stage.run(Timeout);
    agree("Explore");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterAncientCityScene>());
}

TEST_F(AncientCities, TheRunContinuesEvenIfTheReplyToAPurchaseArrivesLate) {
    const Packet_S2C_AncientCityInspire inspired{.result = 1, .level = 1};
    openList(on(C_2_S_ANCIENT_CITY_BUY_TIMES, late(33, "send(S_2_C_ANCIENT_CITY_BUY_TIMES, u32(7))")) +
             on(C_2_S_ANCIENT_CITY_INSPIRE, late(33, sends(S_2_C_ANCIENT_CITY_INSPIRE, inspired))));
    agree(BuyEntry);
    stage.run(Timeout);
    agree("Explore");
    stage.run(3);
    EXPECT_EQ(G::s_enterAncientCity.bought, 7u);
    tap(InspireForGold);
    stage.run(Timeout);
    tap("Fight");
    watchBattle();
    stage.run(1);
    openChest();
    expect({"Go on"});
}

TEST_F(AncientCities, TheButtonForAnAutomaticRunReappearsIfTheReplyIsLost) {
    openList("on(C_2_S_ANCIENT_CITY_SWEEP, function() end)");
    tap("By itself");
    agree("Set out");
    EXPECT_FALSE(stage.shows("Set out"));
    stage.run(Timeout);
    expect({"Set out"});
}

TEST_F(AncientCities, LeavingTheAutomaticRunAlsoClosesTheDialogOfAnEncounter) {
    openList();
    tap("By itself");
    tap("Set out");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.run(1);
    expect({"CCAncientCityMeetPlayerDialog"});
    tap("OK");
    EXPECT_FALSE(stage.shows("CCAncientCityMeetPlayerDialog"));
    expect({"Explore"});
}

TEST_F(AncientCities, TheSecondDetourAroundTheGuardsCostsMoreThanTheFirst) {
    beginAt(Guards, on(C_2_S_ANCIENT_CITY_MOVE, meetsGuards));
    const uint32_t gold = std::exchange(G::charInfo.gold, 0);
    for (const char* button : {InspireForGold, "Avoid"}) {
        tap(button);
        expect({"You do not have enough gold."});
        EXPECT_FALSE(stage.shows("CCOKDialog"));
        stage.run(3);
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AncientCityInspire>());
    G::charInfo.gold = gold;
    tap("Avoid");
    expect({"Go around them for 20 gold?"});
    tap("OK");
    stage.run(2);
    tap("Avoid");
    expect({"Go around them for 30 gold?"});
}

TEST_F(AncientCities, TheMerchantShowsTheGoldLeftAfterAPurchase) {
    beginAt(GoldMerchant, "changesLast = true");
    tap("Buy");
    tap("OK");
    stage.run(0.5f);
    expect({std::to_string(G::charInfo.gold).c_str()});
}

TEST_F(AncientCities, TheBuyButtonOpensItsDialogEvenIfTheNumberOfJadesArrivesLate) {
    G::clientOrangeNum = 0;
    const Packet_S2C_ShowJadesNum jades{.counts = {0, 25}};
    beginAt(JadeMerchant, on(C_2_S_SHOW_JADES_NUM, late(4, sends(S_2_C_SHOW_JADES_NUM, jades))));
    stage.tap("Buy");
    stage.run(4);
    expect({"10 jades buy 5000Silver"});
}

TEST_F(AncientCities, RepairingADoorCostsGoldOnlyOnceEvenIfAReplyIsLost) {
    beginAt(SecretRoom);
    stage.server("on(C_2_S_ANCIENT_CITY_ENTER_SCENE, function() end)");
    const uint32_t gold = G::charInfo.gold;
    agree("Repair");
    stage.run(Timeout);
    tap("Repair");
    EXPECT_FALSE(stage.shows("OK"));
    stage.run(1);
    EXPECT_EQ(G::charInfo.gold, gold - 5);
}

TEST_F(AncientCities, TheSecondRetryAgainstAGarrisonCostsMoreThanTheFirst) {
    openList();
    agree("Explore");
    stage.run(2);
    stage.server("player.soldiers = 0");
    for (const char* question : {"Try again for 5 gold?", "Try again for 10 gold?"}) {
        tap("Fight");
        watchBattle();
        tap("Again");
        expect({question});
        tap("OK");
        stage.run(2);
    }
    expect({"Flee"});
}

TEST_F(AncientCities, NothingCanBeBoughtAfterLeavingTheMerchant) {
    beginAt(JadeMerchant);
    stage.server(on(C_2_S_ANCIENT_CITY_MOVE, late(2, meetsGuards)));
    stage.tap("Leave");
    stage.run(0.4f);
    stage.tap("Buy");
    stage.run(4);
    EXPECT_FALSE(stage.shows("CExchangeByJade"));
    expect({"Flee"});
}

TEST_F(AncientCities, ALateRewardIsAnnouncedWithoutStoppingTheRun) {
    beginAt(Opponent, on(C_2_S_ANCIENT_CITY_CHALLENGE, fightsQianBo(true) + late(5, winsWine)));
    stage.server(on(C_2_S_ANCIENT_CITY_MOVE, late(6, meetsGuards)));
    tap("Fight");
    watchBattle();
    stage.run(3);
    expect({"You get Wine*2"});
    stage.run(4);
    expect({"Flee"});
}

// The server replies to the first "Explore" and the first "Avoid" only after 33 seconds. By then, the player has tapped
// again. If the game also used the late replies, it would go on to the merchant.
TEST_F(AncientCities, LateRepliesDoNotAdvanceTheRunTwice) {
    const std::string meetsMerchant = "send(S_2_C_ANCIENT_CITY_MEET_MERCHANT, u8(0)) ";
    openList("local steps = 0 " +
             on(C_2_S_ANCIENT_CITY_ENTER_SCENE,
                "local wait = hasEntered and 0 or 33 hasEntered = true after(wait, function() " + entersFirstStage +
                    " end)") +
             on(C_2_S_ANCIENT_CITY_DETOUR,
                "local wait = hasAvoided and 0 or 33 hasAvoided = true "
                "after(wait, function() send(S_2_C_ANCIENT_CITY_DETOUR, u32(0)) end)") +
             on(C_2_S_ANCIENT_CITY_MOVE,
                "steps = steps + 1 if steps < 3 then " + meetsGuards + " else " + meetsMerchant + " end"));
    for (const char* button : {"Explore", "Avoid"}) {
        agree(button);
        stage.run(Timeout);
        agree(button);
        stage.run(5);
        expect({"Flee"});
    }
}

TEST_F(AncientCities, ALateReplyStartsNoBattleWithAnAvoidedOpponent) {
    const std::string reply = late(33, fightsQianBo(true));
    beginAt(Opponent,
            on(C_2_S_ANCIENT_CITY_CHALLENGE, "local Fights = 1 if message:u8() == Fights then " + reply + " end"));
    stage.server(on(C_2_S_ANCIENT_CITY_MOVE, meetsGuards));
    tap("Fight");
    stage.run(Timeout);
    tap("Pass by");
    stage.run(4);
    expect({"Flee"});
}

TEST_F(AncientCities, TheBuyAllButtonEmptiesTheMerchantsStock) {
    beginAt(GoldMerchant);
    stage.moveServer(1);
    tap("Buy all");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Buy");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CExchangeByJade"));
    stage.run(3);
    expect({"It is sold out."});
    tap("Buy all");
    EXPECT_FALSE(stage.shows("OK"));
}

TEST_F(AncientCities, TheBuyAllButtonShowsAnErrorIfTheGoldDoesNotSuffice) {
    beginAt(GoldMerchant);
    arrives("player.gold = 20 sendCharacter()");
    tap("Buy all");
    tap("OK");
    expect({"You do not have enough gold for this"});
    tap("Buy");
    expect({"CExchangeByJade"});
}

TEST_F(AncientCities, ThePlayerCanStillAvoidTheGuardsEvenIfTheReplyToFleeingIsLost) {
    beginAt(Guards, "on(C_2_S_ANCIENT_CITY_ESCAPE, function() end)");
    agree("Flee");
    stage.run(Timeout);
    tap("Avoid");
    tap("OK");
    stage.run(3);
    openChest();
    expect({"Go on"});
}

TEST_F(AncientCities, StartingTheAutomaticRunTwiceUsesOnlyOneEntry) {
    openList(
        "before = player.ancientEntries.used "
        "local asked = 0 on(C_2_S_ANCIENT_CITY_SWEEP, function() "
        "asked = asked + 1 after(asked == 1 and 33 or 5, function() send(S_2_C_ANCIENT_CITY_SWEEP) end) end)");
    tap("By itself");
    agree("Set out");
    stage.run(Timeout);
    agree("Set out");
    stage.run(10);
    stage.server("assert(player.ancientEntries.used - before == 1)");
    EXPECT_FALSE(stage.shows("Set out"));
}

TEST_F(AncientCities, ALateBattleRewardIsNotListedAsTheContentsOfAChest) {
    openList(on(C_2_S_ANCIENT_CITY_CHALLENGE, fightsQianBo(true) + late(5, winsWine)));
    tap("By itself");
    agree("Set out");
    stage.run(1);
    stage.server(on(C_2_S_ANCIENT_CITY_MOVE, findsEmptyChest));
    tap("Fight");
    watchBattle();
    stage.run(5);
    expect({"You get Wine*2"});
    EXPECT_FALSE(stage.shows("Stage 2"));
}

TEST_F(AncientCities, TheMerchantSuggestsAsManyGoodsAsThePlayerCanAfford) {
    setTable(XML_NAME::AncientTrader,
             R"(<Goods><Item ident="1" type="26" name="Bun" qtyLimit="5" cost="10" exchange="1"/></Goods>)");
    beginAt(JadeMerchant, "charge(OrangeJade, owned(OrangeJade)) grant(OrangeJade, 35)");
    tap("Buy");
    expect({"30 jades buy 3Bun"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityExchange>().amount, 3u);
}

TEST_F(AncientCities, ALateReplyReducesOnlyTheStockOfTheBoughtGoods) {
    beginAt(GoldMerchant,
            "local asked = 0 on(C_2_S_ANCIENT_CITY_EXCHANGE, function(message) "
            "asked = asked + 1 local goods = message:u32() "
            "after(asked == 1 and 33 or 5, function() send(S_2_C_ANCIENT_CITY_EXCHANGE, u32(goods), u32(0)) end) end)");
    tap("Buy");
    tap("OK");
    stage.run(Timeout);
    tap("Image/ResType/bun.png");
    tap("Buy");
    tap("-");
    stage.tap("OK");
    stage.run(10);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityExchange>().amount, 4u);
    tap("Buy");
    expect({"25 gold buy 1Bun"});
}

TEST_F(AncientCities, AfterARefusedAttackThePlayerCanStillAvoidTheOpponent) {
    for (const Encounter encounter : {Opponent, Guards}) {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        beginAt(encounter,
                "for _, id in ipairs { C_2_S_ANCIENT_CITY_ATTACK, C_2_S_ANCIENT_CITY_CHALLENGE } do on(id, function() "
                "send(S_2_C_BATTLE_FAILED, u8(0)) end) end");
        tap("Fight");
        expect({"You have too few soldiers."});
        tap("OK");
        tap(encounter == Opponent ? "Pass by" : "Avoid");
        expect({encounter == Opponent ? "You have found a chest!" : "Go around them for 20 gold?"});
    }
}

TEST_F(AncientCities, ARunCanBeLeftEvenIfTheReplyAboutTheRewardIsLost) {
    beginAt(SecretRoom, "on(C_2_S_ANCIENT_CITY_GET_REWARD, function() end)");
    tap("Leave");
    tap("Take it");
    stage.run(Timeout);
    tap(CloseDialog);
    tap("OK");
    EXPECT_FALSE(stage.shows("CCAncientCityRewardDialog"));
    EXPECT_FALSE(stage.shows("CCAncientCityDialog"));
}

TEST_F(AncientCities, TheFindsOfAnAutomaticRunCanBeScrolledToTheFifthStage) {
    const Packet_S2C_AncientCityGetReward nothing{.source = nothing.Chest};
    openList("local steps = 0 " +
             on(C_2_S_ANCIENT_CITY_MOVE,
                "steps = steps + 1 if steps > 5 then return send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(0)) end " +
                    findsEmptyChest + sends(S_2_C_ANCIENT_CITY_GET_REWARD, nothing)));
    tap("By itself");
    agree("Set out");
    stage.run(3);
    dragVia({200, 150}, {200, 200}, {200, 300});
    EXPECT_GT(Screen::find("Stage 5").middle.y, 120);
}

TEST_F(AncientCities, ALateReplyEntersTheRequestedCityNotTheNewlySelectedOne) {
    openList(on(C_2_S_ANCIENT_CITY_ENTER_SCENE, late(33, entersFirstStage)) + on(C_2_S_ANCIENT_CITY_MOVE, meetsGuards));
    agree("Explore");
    stage.run(Timeout);
    tap("Bells");
    stage.run(5);
    expect({"Guard 1"});
}

TEST_F(AncientCities, ARefusedPurchaseAddsNoExtraRun) {
    openList("player.ancientEntries.used = 4 " +
             on(C_2_S_ANCIENT_CITY_BUY_TIMES, "send(S_2_C_ANCIENT_CITY_BUY_TIMES, u32(0))"));
    expect({"Buy a run"});
    agree(BuyEntry);
    expect({"Buy a run"});
}

TEST_F(AncientCities, ASecondTapOnTheFightButtonStartsNoSecondBattle) {
    beginAt(Guards,
            "attacks = 0 on(C_2_S_ANCIENT_CITY_ATTACK, function() attacks = attacks + 1 "
            "send(S_2_C_BATTLE_RES, u8(0), u64(battleReport(me(), 'The garrison', true)), u32(0), text(30)) "
            "local Garrison, Won = 0, 1 "
            "after(2, function() send(S_2_C_ANCIENT_CITY_BATTLE_RES, u8(Garrison), u8(Won)) end) end)");
    stage.tap("Fight");
    stage.run(0.5f);
    stage.tap("Fight");
    watchBattle();
    stage.server("assert(attacks == 1)");
}

TEST_F(AncientCities, AnAbandonedRunUsesUpAnEntry) {
    openList("player.ancientEntries.used = 2");
    agree("Explore");
    stage.run(2);
    agree(CloseDialog);
    EXPECT_EQ(G::s_enterAncientCity.used, 3u);
}

// If the connection is lost during a run, the game requests the list of cities at the next login. The server then sends
// the player by mail what he has found.
TEST_F(AncientCities, TheFindsOfAnInterruptedRunArriveByMail) {
    beginAt(LastChest);
    stage.server(
        "before = #player.mails received(player.link, u32(C_2_S_ANCIENT_CITY_ENTER)) "
        "received(player.link, u32(C_2_S_ANCIENT_CITY_ENTER))");
    EXPECT_EQ(stage.atServer("#player.mails - before"), "1");
    EXPECT_EQ(stage.atServer("player.mails[1].goods[tostring(Bun)]"), "7");
}

TEST_F(AncientCities, ANewRunDoesNotShowTheFindsOfThePreviousRun) {
    arrives(hasFound(Reward::Bun, 5));  // in the previous run
    openList(on(C_2_S_ANCIENT_CITY_MOVE, "send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(1))"));
    agree("Explore");
    stage.run(2);
    expect({"Repair"});
    EXPECT_FALSE(stage.shows("Bun"));
}

}  // namespace
