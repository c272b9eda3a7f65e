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

// The workshop makes silk. It begins at level 3, with a progress of 2/6 towards the next level. At level 3, a piece is
// worth 120 silver.
struct Production : VeteranTest {
    static constexpr CCPoint TwoPieces{460, 380}, ThreePieces{460, 320};  // boxes to tick in the workshop
    static constexpr CCPoint SellIron{705, 110}, SellGold{705, 200};
    static constexpr char BuySmelt[] = "c295_1.png";
    static int silk() { return G::workShopInfo.items[0].stock; }
    // True while the game invites merchants one after the other. The player can stop it.
    bool isInviting() const { return stage.shows("Stop"); }
    static std::string sendsCaravans(const Packet_S2C_EtchedHouseCaravanInfo& caravans) {
        return sends(S_2_C_ETCHED_HOUSE_CARAVAN_INFO, caravans);
    }
};

TEST_F(Production, MakingThreePiecesOfSilkAtOnceCosts3Gold) {
    open("CCWorkShopDialogNew");
    tap(ThreePieces);
    const uint32_t gold = std::exchange(G::charInfo.gold, 2);  // one too little
    tap("Produce");
    expect({"You do not have enough gold for that"});
    tap("OK");  // closes the notice
    G::charInfo.gold = 3;
    tap("Produce");
    EXPECT_EQ(silk(), 3);
    EXPECT_EQ(G::charInfo.gold, gold - 3);
}

TEST_F(Production, ANewLevelOfTheWorkshopRaisesThePriceOfSilk) {
    open("CCWorkShopDialogNew", "player.workshop.progress, player.workshop.silk = 5, 9");
    expect({"3", "5/6", "1080"});  // the level, the progress towards the next one, and 9 pieces * 120 silver
    tap("Produce");
    expect({"0/8", "1300"});                               // 10 pieces * 130 silver
    EXPECT_EQ(std::ranges::count(stage.texts(), "4"), 2);  // the new level, and the free productions left
}

TEST_F(Production, TheWorkshopCanProduceAgainAtOnceForGold) {
    open("CCWorkShopDialogNew");
    tap("Produce");
    const uint32_t gold = G::charInfo.gold;
    const int freeProductions = G::workShopInfo.productionsLeft;
    expect({"4"});  // the free productions left
    G::charInfo.gold = 10;
    tap("Produce");
    expect({"Free productions are ten seconds apart.\nForce one now for 10 gold?"});
    tap("OK");
    EXPECT_EQ(silk(), 2);
    EXPECT_EQ(G::charInfo.gold, gold - 10);
    EXPECT_EQ(G::workShopInfo.productionsLeft, freeProductions);
}

TEST_F(Production, AForcedProductionCanAlsoMakeTwoPiecesAtOnce) {
    open("CCWorkShopDialogNew");
    tap("Produce");
    const uint32_t gold = G::charInfo.gold;
    tap(TwoPieces);
    tap("Produce");
    tap("OK");
    EXPECT_EQ(silk(), 1 + 2);
    EXPECT_EQ(G::charInfo.gold, gold - 10 - 1);  // 10 for not waiting, and 1 for the second piece
}

TEST_F(Production, TheWorkshopReopensWithTheChosenNumberOfPieces) {
    open("CCWorkShopDialogNew");
    tap(TwoPieces);
    tap(CloseDialog);
    open("CCWorkShopDialogNew");
    tap("Produce");
    EXPECT_EQ(silk(), 2);
}

TEST_F(Production, SellingTheSilkBringsTheShownSilver) {
    open("CCWorkShopDialogNew", "player.workshop.silk = 2");
    expect({"240"});  // 2 pieces * 120 silver
    const uint32_t silver = G::charInfo.silver;
    tap("Sell");
    EXPECT_EQ(G::charInfo.silver, silver + 240);
    EXPECT_EQ(silk(), 0);
}

TEST_F(Production, SilkCannotBeSoldIfThePlayerWouldHaveMoreThan1800MillionSilver) {
    open("CCWorkShopDialogNew", "player.workshop.silk = 2");
    const uint32_t most = 1800000000, worth = 240;
    G::charInfo.silver = most - worth + 1;
    tap("Sell");
    expect({"There is no room for the silver"});
    EXPECT_EQ(silk(), 2);
    G::charInfo.silver = most - worth;
    tap("Sell");
    EXPECT_EQ(silk(), 0);
}

TEST_F(Production, ARefusedSaleKeepsTheGoodsInTheWorkshop) {
    const Packet_S2C_WorkShopSaleRes refusal{.saleResult = 1};
    open("CCWorkShopDialogNew", "player.workshop.silk = 12");
    stage.server(on(C_2_S_SALE, sends(S_2_C_SALE, refusal)));
    tap("Sell");
    EXPECT_EQ(silk(), 12);
    // The animation of a sale must not begin.
    for (const char* frame : {"QT_0115_01.png", "QT_0115_02.png", "QT_0115_03.png"}) EXPECT_FALSE(stage.shows(frame));
    tap("Sell");
    EXPECT_EQ(stage.timesSent<Packet_C2S_WorkShopSale>(), 2);  // the player can try again
}

TEST_F(Production, AWorkshopOfLevel0ShowsItsProgress) {
    open("CCWorkShopDialogNew", "player.workshop.level, player.workshop.progress = 0, 2");
    expect({"2/0"});  // level 0 needs no progress. The game must not divide by this 0
}

TEST_F(Production, AReopenedWorkshopShowsGoodsProducedJustBeforeItClosed) {
    open("CCWorkShopDialogNew");
    expect({"2/6"});  // the progress towards the next level
    stage.tap("Produce");
    stage.tap(CloseDialog);
    stage.run(0.05f);  // the reply takes longer
    open("CCWorkShopDialogNew");
    expect({"3/6", "120"});  // the new progress, and the value of one piece
}

TEST_F(Production, IfConfirmationsAreSwitchedOffASecondProductionStartsAtOnce) {
    dontAskAgain(CostNotice::WorkshopCoolDown);
    open("CCWorkShopDialogNew");
    tap("Produce");
    tap("Produce");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorkShopForceProduce>());
}

TEST_F(Production, ASecondProductionWithoutEnoughGoldIsRefused) {
    open("CCWorkShopDialogNew");
    tap("Produce");
    G::charInfo.gold = 9;  // it costs 10
    tap("Produce");
    expect({"You have not enough gold."});
}

TEST_F(Production, ConfirmingAProductionAfterTheCoolDownCostsNoGold) {
    open("CCWorkShopDialogNew");
    const int freeProductions = G::workShopInfo.productionsLeft;
    tap("Produce");
    tap("Produce");  // asks whether the player wants to pay for not waiting
    stage.run(12);   // the cool-down lasts ten seconds
    const uint32_t gold = G::charInfo.gold;
    tap("OK");
    EXPECT_EQ(G::workShopInfo.productionsLeft, freeProductions - 2);
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Production, TheOpenWorkshopShowsTheGoodsLeftAfterSomeAreLoadedOntoAShip) {
    open("CCWorkShopDialogNew", "player.workshop.silk = 12");
    expect({"12", "1440"});  // the pieces and what they are worth
    // The assistant loads ten pieces onto a ship.
    stage.server("player.workshop.silk = 2 send(S_2_C_SEA_TRADE_START, u8(0))");
    stage.run(0.5f);  // until the dialog has loaded the stock again
    expect({"2", "240"});
    tap("Produce");
    expect({"3", "360"});
}

TEST_F(Production, SmeltingAddsAPieceOfIron) {
    open("CSmeltingDialog");
    expect({"Left: 8", "0/240", "Wrought iron: 10"});  // "0/240" is the progress towards the next quality
    EXPECT_FALSE(stage.shows(BuySmelt));               // only after the free ones
    tap("Smelt");
    stage.run(1.1f);  // until the animation ends
    expect({"Left: 7", "1/240", "Wrought iron: 11"});
}

TEST_F(Production, TheSmelteryReopensWithTheTickedOptions) {
    const CCPoint doubleIron{465, 405}, addGold{465, 370};
    for (const CCPoint option : {doubleIron, addGold}) {
        open("CSmeltingDialog");
        tap(option);
        expect({Tick});
        tap(CloseDialog);
        open("CSmeltingDialog");
        expect({Tick});
        tap(option);  // unticks it
        tap(CloseDialog);
    }
}

TEST_F(Production, AfterTheFreeSmeltsThePlayerCanBuyOneFor10Gold) {
    open("CSmeltingDialog", "player.production.smelts = 0");
    const uint32_t gold = std::exchange(G::charInfo.gold, 9);
    tap("Smelt");
    tap("OK");
    expect({"You do not have enough gold", "Left: 0"});
    G::charInfo.gold = 10;
    tap(BuySmelt);
    expect({"10 gold"});
    tap("OK");
    expect({"Left: 1"});
    EXPECT_EQ(G::charInfo.gold, gold - 10);
}

TEST_F(Production, TheSmelterySellsIronForTheShownPriceEvenIfASkillRaisesIt) {
    // The player learns "Good trade", and the game loads his skills again.
    open("CSmeltingDialog",
         "local economy, goodTrade, points = 3, 23, 5 player.lord.points[economy] = { { goodTrade, points } } "
         "asks(C_2_S_MASTER_LOAD_ALL_INFO)");
    const std::vector<std::string> texts = stage.texts();
    const std::string worth = *(std::ranges::find(texts, "Wrought iron: 10") + 1);  // like "Worth 5000"
    const uint32_t silver = G::charInfo.silver;
    tap(SellIron);
    tap("OK");
    const std::string gained = std::to_string(G::charInfo.silver - silver);
    EXPECT_EQ("Worth " + gained, worth);
    expect({("Sold for " + gained + " silver").c_str()});
    expect({"Wrought iron: 0", "Gold ingots: 1"});  // the gold is not sold
}

TEST_F(Production, TheGoldOfTheSmelteryIsSoldWithoutTheIron) {
    open("CSmeltingDialog");
    tap(SellGold);
    tap("OK");
    expect({"Gold ingots: 0", "Wrought iron: 10"});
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
    // A smeltery, a forge and a higher rate of the levies would raise the price.
    G::buildings[Building::Smeltery].reset();
    G::buildings[Building::Forge].reset();
    constexpr int normalRate = 1500;
    G::collectionInfo.yield = normalRate;
    const int goodTrade = 23;
    // A piece of iron is worth 1300 silver. Even without a forge, 0.45% are added, and the sum is rounded down.
    for (const auto& [points, price] : {std::pair<uint16_t, const char*>{0, "1305"}, {100, "2610"}}) {
        G::s_loadMasterInfo.skills.clear();
        G::s_loadMasterInfo.skills.push_back({Packet_S2C_LoadMasterInfo::Economy, goodTrade, points});
        open("CSmeltingDialog", "player.smeltery.quality = 0 player.smeltery.stock = { 1 }");
        expect({("Worth " + std::string(price)).c_str()});
        tap(SellIron);
        expect({("Sell all iron for " + std::string(price) + " silver?").c_str()});
        tap("Cancel");
        tap(CloseDialog);
    }
}

TEST_F(Production, ASmelteryOfQuality0WithoutGoldShowsItsStock) {
    open("CSmeltingDialog", "player.smeltery.quality = 0 player.smeltery.stock = { 1 }");  // only iron
    expect({"0/0", "Pig iron: 1", "Gold ingots: 0"});  // "0/0" is the progress towards the next quality
}

TEST_F(Production, ASecondTapOnTheSameButtonSendsNothingUntil30SecondsHavePassed) {
    const struct {
        const char *dialog, *button;
        uint32_t request;
    } cases[] = {{"CSmeltingDialog", "Smelt", C_2_S_DO_SMELT},
                 {"CCSmeltDilaog", "Melt", C_2_S_MELT_SOUL},
                 {"CCWorkShopDialogNew", "Produce", C_2_S_PRODUCT},
                 {"CTravelDialog", "Send", C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH}};
    for (const auto& [dialog, button, request] : cases) {
        open(dialog, "unanswered(" + std::to_string(request) + ")");
        tap(button);
        tap(button);
        EXPECT_EQ(stage.timesSent(request), 1) << dialog;
        stage.run(Timeout);
        tap(button);
        EXPECT_EQ(stage.timesSent(request), 2) << dialog;
        tap(CloseDialog);
    }
}

TEST_F(Production, ADialogLoadsItsDataAgainAtTheFirstTapIfTheReplyWasLost) {
    const struct {
        const char *dialog, *button, *loaded;  // `loaded` is a text from the server's data
    } cases[] = {{"CSmeltingDialog", "Smelt", "Quality 120"},
                 {"CCSmeltDilaog", "Melt", "5000"},
                 {"CCWorkShopDialogNew", "Produce", "2/6"},
                 {"CTravelDialog", "Invite", "Merchants: 1, reward x1"}};
    G::isLoadWorkShop = false;  // forgets the workshop's data, which the game has loaded at the login
    G::workShopInfo = {};
    for (const auto& [dialog, button, loaded] : cases) {
        open(dialog, "answering = received function received() return true end");  // the server ignores all messages
        stage.run(Timeout);
        stage.server("received = answering");
        tap(button);
        expect({loaded});
        EXPECT_FALSE(stage.shows("CCOKDialog")) << "the tap must not spend anything yet";
        tap(CloseDialog);
    }
}

TEST_F(Production, MeltingTurnsUpToTenCrystalsIntoTenSoulsEach) {
    open("CCSmeltDilaog", "player.souls, player.resources['11'] = 0, 12");  // 11 is the type of the crystals
    tap("Melt");
    expect({"2", "100"});  // the crystals left, and the souls
    tap("Melt");
    expect({"0", "120"});
}

TEST_F(Production, CrystalsMeltInAWhiteFireFromVipLevel4On) {
    open("CCSmeltDilaog", "player.souls, player.resources['11'] = 0, 20");  // 11 is the type of the crystals
    const CCPoint higherFire{515, 128}, whiteFire{515, 56};
    G::charInfo.vipLevel = 1;  // just enough for the higher fire
    stage.tap(higherFire);
    expect({Tick});
    G::charInfo.vipLevel = 3;
    stage.tap(whiteFire);
    expect({"A white fire needs VIP 4"});
    tap("Melt");
    // Ten crystals bring ten souls each. The higher fire is still lit, and doubles them.
    EXPECT_EQ(G::charInfo.souls, 10u * 10 * 2);
    G::charInfo.vipLevel = 4;
    tap(whiteFire);
    tap("Melt");
    EXPECT_EQ(G::charInfo.souls, 10u * 10 * 2 + 10 * 10 * 3);  // the white fire triples them
}

TEST_F(Production, LateRepliesDoNotReduceTheRemainingCrystalsBelowZero) {
    open("CCSmeltDilaog", "unanswered(C_2_S_MELT_SOUL)");
    uint32_t& crystals = G::loadTowerMeltInfo.soulsLeft;
    crystals = 12;
    tap("Melt");  // ten crystals
    stage.run(Timeout);
    tap("Melt");  // the same ten crystals
    for (int reply = 0; reply < 2; ++reply) {
        arrives(sends(S_2_C_MELT_SOUL, Packet_S2C_MeltSoul{.meltGain = 100}));
        stage.run(0.2f);
    }
    EXPECT_EQ(crystals, 0u);
}

TEST_F(Production, TheInviteAllButtonNeedsVipLevel8) {
    for (const uint8_t vip : {7, 8}) {
        G::charInfo.vipLevel = vip;
        open("CTravelDialog");
        EXPECT_EQ(stage.shows("Invite all"), vip == 8);
        tap(CloseDialog);
    }
}

TEST_F(Production, TheInviteAllButtonInvitesMerchantsUntilThereAreFour) {
    open("CTravelDialog", "player.gold = 40 sendStocks()");
    tap("Invite all"), tap("Cancel");
    expect({"Merchants: 1, reward x1"});
    tap("Invite all");
    tap("OK");
    expect({"Merchants: 4, reward x6"});  // all four together multiply the reward by six
    EXPECT_EQ(G::charInfo.gold, 0u);      // the first invitation is free, and the others cost 20
    EXPECT_FALSE(isInviting());
    G::charInfo.gold = 20;
    stage.sent.clear();
    tap("Invite");  // must cost nothing, because all merchants have come
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCaravanRefresh>());
}

TEST_F(Production, TheInviteAllButtonStopsWhenThePlayerCannotPayTheNextInvitation) {
    open("CTravelDialog", "player.gold = 19 sendStocks()");
    tap("Invite all");
    tap("OK");
    expect({"Merchants: 2, reward x2", "You do not have enough gold"});  // only the first invitation is free
    EXPECT_FALSE(isInviting());
}

TEST_F(Production, TheStopButtonEndsTheInvitationOfMerchants) {
    open("CTravelDialog");
    tap("Invite all");
    stage.tap("OK");
    stage.tap("Stop");  // before the first reply
    stage.settle();
    expect({"Merchants: 2, reward x2"});
}

TEST_F(Production, After30CaravansTheNextOneCosts20Gold) {
    open("CTravelDialog", "player.production.sent = 29");
    tap("Send");
    expect({"Left: 0/30"});
    const uint32_t gold = G::charInfo.gold;
    tap("Buy one");
    expect({"Gold for another caravan: 20"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
}

TEST_F(Production, TheSecondBoughtCaravanCosts40Gold) {
    // The player has already sent the 30 free caravans of today, and a bought one.
    open("CTravelDialog", "player.production.sent, player.production.sentForGold = 30, 1");
    G::charInfo.gold = 39;
    tap("Buy one");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 40;
    tap("Buy one");
    expect({"Gold for another caravan: 40"});
}

TEST_F(Production, ThePlayersVipLevelLimitsHowManyCaravansHeCanBuyInADay) {
    open("CTravelDialog", "player.production.sent = 30");  // all free ones
    for (const auto& [vip, most] : {std::pair{0, 1}, {1, 10}, {5, 10}, {6, 20}, {9, 20}, {10, 30}}) {
        SCOPED_TRACE(vip);
        G::charInfo.vipLevel = uint8_t(vip);
        G::etchedHouseCaravanInfo.buyCount = most - 1;
        tap("Buy one");
        tap("Cancel");  // the game has named the price
        G::etchedHouseCaravanInfo.buyCount = most;
        tap("Buy one");
        expect({"No more caravans can be bought today"});
        stage.run(3);  // until the message has disappeared
    }
}

TEST_F(Production, TheGameRemembersTheGoodsOfTheLast15Caravans) {
    open("CTravelDialog");
    for (int i = 0; i < 16; ++i) tap("Send");
    EXPECT_EQ(G::etchedDispatchList.size(), 15u);  // the dialog lists them
}

TEST_F(Production, AnInvitationThatIsNoLongerFreeMustBeConfirmedAgainEvenIfConfirmationsAreSwitchedOff) {
    dontAskAgain(CostNotice::CaravanRefresh);  // only switches off the question about gold
    open("CTravelDialog");
    tap("Invite");
    expect({"Invite merchants for free?"});
    G::etchedHouseCaravanInfo.refreshCount = 1;  // only the first invitation of a day is free
    G::charInfo.gold = 20;                       // just enough for the second one
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EtchedHouseCaravanRefresh>());
    expect({"Invite merchants for 20 gold?"});  // the game asks nevertheless: he has only agreed to a free invitation
}

TEST_F(Production, TheGoodsOfABoughtCaravanAreShownEvenIfTheyArriveAfterTheReply) {
    constexpr int allFreeOnes = 30;
    const std::string allSent = sendsCaravans({.dispatchCount = allFreeOnes});
    const std::string oneBought = sendsCaravans({.dispatchCount = allFreeOnes, .buyCount = 1});
    // Seven attack etchings of level 1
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
    open("CTravelDialog", "unanswered(C_2_S_ETCHED_HOUSE_CARAVAN_REFRESH)");
    tap("Invite all");
    tap("OK");
    stage.run(Timeout);
    const int32_t twoMerchants = 0b11;  // a bit for each
    const std::string lateReply = sendsCaravans({.merchantMask = twoMerchants, .refreshCount = 1});
    arrives(lateReply);
    stage.run(0.5f);  // time enough for another invitation
    EXPECT_EQ(stage.timesSent<Packet_C2S_EtchedHouseCaravanRefresh>(), 1);
    EXPECT_FALSE(isInviting());
}

TEST_F(Production, InvitingMerchantsStopsIfTheServerRefuses) {
    const int32_t stillOneMerchant = 0b1;
    open("CTravelDialog", on(C_2_S_ETCHED_HOUSE_CARAVAN_REFRESH, sendsCaravans({.merchantMask = stillOneMerchant})));
    tap("Invite all");
    tap("OK");
    stage.run(1);  // time enough for another invitation
    EXPECT_EQ(stage.timesSent<Packet_C2S_EtchedHouseCaravanRefresh>(), 1);
    EXPECT_FALSE(isInviting());
}

}  // namespace
