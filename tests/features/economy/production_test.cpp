// Tests the workshop, the smeltery, the melting of crystals and the caravans.

#include "state/production.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/production.h"
#include "state/city.h"
#include "state/economy.h"
#include "state/general_growth.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Production : VeteranTest {
    // From now on, the server runs `answer` for each request with this id. It also adds 1 to the player's food, so that
    // `counted` returns the number of requests.
    void countAndAnswer(int id, const std::string& answer = "") {
        stage.server("player.food = 0 sendStocks() on(" + std::to_string(id) + ", function() grant(Food, 1) " + answer +
                     " end)");
        stage.run(0.1f);
    }
    static uint32_t counted() { return G::charInfo.food; }

    static constexpr CCPoint SellIron{705, 110};
    static std::string sendsCaravans(const Packet_S2C_EtchedHouseCaravanInfo& caravans) {
        return sends(S_2_C_ETCHED_HOUSE_CARAVAN_INFO, caravans);
    }
};

TEST_F(Production, TheWorkshopCanProduceAgainAtOnceForGold) {
    open("CCWorkShopDialogNew", "player.workshop.progress = 3");
    const uint32_t gold = std::exchange(G::charInfo.gold, 2), silver = G::charInfo.silver;
    const CCPoint twoPieces{460, 380}, threePieces{460, 320};  // boxes to tick
    stage.tap(threePieces);
    stage.run(0.1f);
    tap("Produce");
    expect({"You do not have enough gold for that"});
    tap("OK");
    G::charInfo.gold = gold;
    tap("Produce");
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorkShopProduce>().critChoice, 2);
    expect({"0/8", "390"});  // the level of the silk rises when the progress reaches twice this level
    EXPECT_EQ(G::charInfo.gold, gold - 3);

    stage.tap(twoPieces);
    stage.run(0.1f);
    tap("Produce");  // while the workshop still has to wait
    expect({"Free productions are ten seconds apart.\nForce one now for 10 gold?"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 3 - 10 - 1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorkShopForceProduce>().critChoice, 0);
    expect({"2/8", "650"});
    EXPECT_EQ(G::workShopInfo.productionsLeft, 4);
    G::charInfo.silver = 1800000000 - 649;  // 650 more would exceed the workshop's limit
    tap("Sell");
    expect({"There is no room for the silver"});
    G::charInfo.silver = silver;
    tap("Sell");
    EXPECT_EQ(G::charInfo.silver, silver + 650);
    EXPECT_EQ(G::workShopInfo.items[0].stock, 0);
}

TEST_F(Production, ARefusedSaleKeepsTheGoodsInTheWorkshop) {
    open("CCWorkShopDialogNew", "player.workshop.level = 0 player.workshop.silk = 12");
    expect({"2/0"});
    countAndAnswer(C_2_S_SALE, sends(S_2_C_SALE, Packet_S2C_WorkShopSaleRes{.saleResult = 1}));
    for (int i = 0; i < 2; ++i) tap("Sell");
    EXPECT_EQ(counted(), 2u);
    EXPECT_EQ(G::workShopInfo.items[0].stock, 12);
    // The animation of a sale must not begin.
    for (const char* frame : {"QT_0115_01.png", "QT_0115_02.png", "QT_0115_03.png"}) EXPECT_FALSE(stage.shows(frame));
}

TEST_F(Production, AReopenedWorkshopShowsGoodsProducedJustBeforeItClosed) {
    open("CCWorkShopDialogNew");
    stage.tap("Produce");
    stage.tap(CloseDialog);
    stage.run(0.05f);
    open("CCWorkShopDialogNew");
    expect({"3/6", "120"});
}

TEST_F(Production, IfConfirmationsAreSwitchedOffASecondProductionStartsAtOnce) {
    dontAskAgain(CostNotice::WorkshopCoolDown);
    open("CCWorkShopDialogNew");
    tap("Produce");
    stage.sent.clear();
    tap("Produce");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorkShopForceProduce>());
    tap("Sell");
    EXPECT_EQ(G::workShopInfo.items[0].stock, 0);
    G::charInfo.gold = 0;
    tap("Produce");
    expect({"You have not enough gold."});
}

TEST_F(Production, ConfirmingAProductionAfterTheCoolDownCostsNoGold) {
    open("CCWorkShopDialogNew");
    tap("Produce");
    tap("Produce");
    stage.run(12);
    const uint32_t gold = G::charInfo.gold;
    tap("OK");
    EXPECT_EQ(G::workShopInfo.productionsLeft, 3);
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Production, TheOpenWorkshopShowsTheGoodsLeftAfterSomeAreLoadedOntoAShip) {
    open("CCWorkShopDialogNew", "player.workshop.silk = 12");
    // the assistant has loaded ten pieces on a ship
    stage.server("player.workshop.silk = 2 send(S_2_C_SEA_TRADE_START, u8(0))");
    stage.run(0.5f);
    expect({"2", "240"});
    tap("Produce");
    expect({"3", "360"});
}

TEST_F(Production, TheSmelterySellsIronForTheShownPrice) {
    open("CSmeltingDialog",
         "local goodTrade, points = 23, 5 "
         "player.production.smelts, player.lord.points[3] = 1, { { goodTrade, points } } "
         "received(player.link, u32(C_2_S_MASTER_LOAD_ALL_INFO))");  // sends the skill to the game
    expect({"Quality 120", "0/240", "Wrought iron: 10", "Gold ingots: 1"});
    tap("Smelt");
    stage.run(1.1f);
    expect({"Left: 0", "1/240", "Wrought iron: 11"});
    const uint32_t gold = std::exchange(G::charInfo.gold, 9), silver = G::charInfo.silver;
    tap("Smelt");
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = gold;
    tap("Smelt");
    tap("OK");
    expect({"Left: 1"});
    EXPECT_EQ(G::charInfo.gold, gold - 10);

    const std::vector<std::string> shown = stage.texts();
    const std::string worth = *(std::ranges::find(shown, "Wrought iron: 11") + 1);
    stage.tap(SellIron);
    stage.run(0.1f);
    tap("OK");
    expect({"Wrought iron: 0", "Gold ingots: 1"});
    EXPECT_EQ("Worth " + std::to_string(G::charInfo.silver - silver), worth);
}

// The number of remaining smelts must be right even if the dialog has closed, because the assistant uses it.
TEST_F(Production, TheNumberOfSmeltsLeftFallsEvenIfTheDialogIsClosedBeforeTheReply) {
    open("CSmeltingDialog");
    const int left = G::s_loadSmeltInfo.leftTimes;
    stage.tap("Smelt");
    tap(CloseDialog);
    EXPECT_EQ(G::s_loadSmeltInfo.leftTimes, left - 1);
}

TEST_F(Production, TheSkillGoodTradeDoublesThePriceOfIronAt100Points) {
    G::buildings[Building::Smeltery].reset();
    G::buildings[Building::Forge].reset();
    G::collectionInfo.stat6 = 1500;  // The price depends on this number. 1500 multiplies it by one.
    G::s_loadMasterInfo.skills.clear();
    const int goodTrade = 23;
    G::s_loadMasterInfo.skills.push_back({0, goodTrade, 100});
    open("CSmeltingDialog", "player.smeltery.quality = 0 player.smeltery.stock = { 1 }");
    // Without a forge, the price is 1300 x 1.0045, rounded down. The skill doubles it.
    expect({"0/0", "Pig iron: 1", "Worth 2610", "Gold ingots: 0"});
    stage.tap(SellIron);
    stage.run(0.1f);
    expect({"Sell all iron for 2610 silver?"});
}

TEST_F(Production, ASecondTapOnTheSameButtonSendsNothingBeforeTheReply) {
    const struct {
        const char *dialog, *button;
        int request;
    } cases[] = {{"CSmeltingDialog", "Smelt", C_2_S_DO_SMELT},
                 {"CCSmeltDilaog", "Melt", C_2_S_MELT_SOUL},
                 {"CCWorkShopDialogNew", "Produce", C_2_S_PRODUCT},
                 {"CTravelDialog", "Send", C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH}};
    for (const auto& one : cases) {
        open(one.dialog);
        countAndAnswer(one.request);
        for (int i = 0; i < 2; ++i) tap(one.button);
        EXPECT_EQ(counted(), 1u) << one.dialog;
        stage.run(Timeout);
        tap(one.button);
        EXPECT_EQ(counted(), 2u) << one.dialog;
        tap(CloseDialog);
    }
}

TEST_F(Production, ADialogLoadsItsDataAgainAtTheFirstTapIfTheReplyWasLost) {
    const struct {
        const char *dialog, *button, *shown;
    } cases[] = {{"CSmeltingDialog", "Smelt", "Quality 120"},
                 {"CCSmeltDilaog", "Melt", "5000"},
                 {"CCWorkShopDialogNew", "Produce", "2/6"},
                 {"CTravelDialog", "Invite", "Merchants: 1, reward x1"}};
    for (const auto& [dialog, button, shown] : cases) {
        G::isLoadWorkShop = false;
        G::workShopInfo = {};
        open(dialog, "answering = received function received() return true end");  // the server ignores all messages
        stage.run(Timeout);
        stage.server("received = answering");
        tap(button);
        expect({shown});
        EXPECT_FALSE(stage.shows("CCOKDialog"));
        tap(CloseDialog);
    }
}

TEST_F(Production, APlayerWithVipLevel3CannotMeltCrystalsInAWhiteFire) {
    open("CCSmeltDilaog", "player.souls = 0");
    G::charInfo.vipLevel = 3;
    const CCPoint higherFire{515, 128}, whiteFire{515, 56};
    stage.tap(higherFire);
    stage.tap(whiteFire);
    expect({"A white fire needs VIP 4"});
    tap("Melt");
    EXPECT_EQ(stage.lastSent<Packet_C2S_MeltSoul>().meltMode, 1);
    expect({"2", "200"});
    tap("Melt");
    EXPECT_EQ(stage.lastSent<Packet_C2S_MeltSoul>().meltCount, 2u);
    EXPECT_EQ(G::charInfo.souls, 240u);
}

TEST_F(Production, LateRepliesDoNotReduceTheRemainingCrystalsBelowZero) {
    open("CCSmeltDilaog");
    stage.server("on(C_2_S_MELT_SOUL, function() end)");
    G::loadTowerMeltInfo.soulsLeft = 12;
    tap("Melt");
    stage.run(Timeout);
    tap("Melt");
    for (int i = 0; i < 2; ++i) {
        arrives("send(S_2_C_MELT_SOUL, u32(100))");
        stage.run(0.2f);
    }
    EXPECT_EQ(G::loadTowerMeltInfo.soulsLeft, 0u);
}

TEST_F(Production, TheInviteAllButtonInvitesMerchantsUntilThereAreFour) {
    const uint8_t vip = std::exchange(G::charInfo.vipLevel, uint8_t(7));
    open("CTravelDialog");
    EXPECT_FALSE(stage.shows("Invite all"));
    tap(CloseDialog);
    G::charInfo.vipLevel = vip;
    open("CTravelDialog");
    const uint32_t gold = G::charInfo.gold;
    tap("Invite all");
    tap("OK");
    stage.run(0.5f);
    expect({"Merchants: 4, reward x6", "Invite all"});
    EXPECT_EQ(G::charInfo.gold, gold - 40);
}

TEST_F(Production, After30CaravansTheNextOneCosts20Gold) {
    open("CTravelDialog");
    const uint32_t gold = G::charInfo.gold;
    for (int i = 0; i < 30; ++i) tap("Send");
    expect({"Left: 0/30"});
    EXPECT_EQ(G::etchedDispatchList.size(), 15u);
    tap("Buy one");
    expect({"Gold for another caravan: 20"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    arrives("player.gold = 39 sendStocks()");
    tap("Buy one");
    expect({"You do not have enough gold"});
    G::etchedHouseCaravanInfo.buyCount = 30;
    tap("Buy one");
    expect({"No more caravans can be bought today"});
}

TEST_F(Production, AnInvitationThatIsNoLongerFreeMustBeConfirmedAgain) {
    open("CTravelDialog");
    dontAskAgain(CostNotice::CaravanRefresh);
    tap("Invite");
    expect({"Invite merchants for free?"});
    G::etchedHouseCaravanInfo.refreshCount = 1;
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCaravanRefresh>());
    expect({"Invite merchants for 20 gold?"});
}

TEST_F(Production, TheGoodsOfABoughtCaravanAreShownEvenIfTheServerListsThemLate) {
    const std::string allSent = sendsCaravans({.merchantMask = 1, .dispatchCount = 30});
    const std::string oneBought = sendsCaravans({.merchantMask = 1, .dispatchCount = 30, .buyCount = 1});
    const Packet_S2C_EtchedHouseCaravanDispatch goods{
        .rewardType = Reward::FirstEtching, .etchId = 1, .rewardCount = 7};
    open("CTravelDialog", on(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_INFO, allSent) +
                              on(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_BUY,
                                 oneBought + sends(S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH, goods)));
    tap("Buy one");
    tap("OK");
    expect({"1 atk etching*7"});
}

TEST_F(Production, InvitingMerchantsStopsIfAReplyTakesLongerThan30Seconds) {
    open("CTravelDialog");
    stage.server("on(C_2_S_ETCHED_HOUSE_CARAVAN_REFRESH, function() end)");
    tap("Invite all");
    tap("OK");
    stage.run(Timeout);
    stage.sent.clear();
    const int32_t twoMerchants = 0b11;
    arrives(sendsCaravans({.merchantMask = twoMerchants, .refreshCount = 1}));
    stage.run(0.5f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCaravanRefresh>());
    EXPECT_FALSE(stage.shows("Stop"));
}

TEST_F(Production, InvitingMerchantsStopsIfTheServerRefuses) {
    open("CTravelDialog");
    countAndAnswer(C_2_S_ETCHED_HOUSE_CARAVAN_REFRESH, sendsCaravans({.merchantMask = 1}));
    tap("Invite all");
    tap("OK");
    stage.run(1);
    EXPECT_EQ(counted(), 1u);
    EXPECT_FALSE(stage.shows("Stop"));
}

}  // namespace
