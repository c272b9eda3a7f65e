#include "net/messages/equipment_draw.h"

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/items.h"
#include "state/assistant.h"
#include "state/equipment_draw.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The pieces that the player has drawn
std::string sendsPieces(const std::vector<AppointItem>& pieces) {
    Packet_S2C_AppointItem_Result result;
    result.rewards.assign(pieces.begin(), pieces.end());
    return sends(S_2_C_APPOINT_ITEM, result);
}

// "Draw one" and "Draw ten" open the chest for silver, which has three free draws a day. "Open one" opens the chest for
// gold, which has one.
struct EquipmentDraw : VeteranTest {
    static constexpr uint32_t PriceOfTen = 18000;

    EquipmentDraw() { G::assistantSetting_sendData.clear(); }  // nothing is sold automatically
    // From now on, the dialog sells drawn pieces up to quality 3 by itself.
    void sellUpToQuality3() {
        tap("Selling");
        stage.tap(CCPoint{330, 280});  // quality 3
        tap("OK");
        tap("OK");  // confirms it
    }
    // Draws ten rewards, and waits until the game has shown them one after the other. Eight of them are pieces of
    // equipment. Of these, only the cloud boots have a higher quality than 3.
    void drawTen(const char* button = "Draw ten") {
        tap(button);
        tap("OK");  // pays
        stage.run(4);
    }
};

TEST_F(EquipmentDraw, AFreeDrawNeedsNoConfirmationAndCostsNothing) {
    open("CCNewAppointDialog");
    const uint32_t silver = G::charInfo.silver;
    const size_t items = G::itemList.size();
    const uint32_t stored = G::charInfo.storageUsed;
    tap("Draw one");
    EXPECT_EQ(G::itemList.size(), items + 1);
    EXPECT_EQ(G::charInfo.storageUsed, stored + 1);
    EXPECT_EQ(G::charInfo.silver, silver);
    expect({"You have drawn ", "Bronze sword", "from 1 lv"});  // the card shows the level that the sword needs
    expect({"Free draws left: 2"});
}

TEST_F(EquipmentDraw, TheFourthDrawOfADayCosts2000Silver) {
    open("CCNewAppointDialog");
    const uint32_t silver = G::charInfo.silver;
    for (int free = 0; free < 3; ++free) tap("Draw one");
    expect({"Free draws left: 0", "2000", std::to_string(silver).c_str()});
    tap("Draw one");
    expect({"A draw costs ", "2000 silver"});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 2000);
    expect({"You have drawn ", "Name", "Food", "Count", "500"});
    EXPECT_FALSE(stage.shows("Extra"));  // a row on the card for equipment
}

TEST_F(EquipmentDraw, ASecondTapDoesNotDrawAgainBeforeTheReply) {
    open("CCNewAppointDialog");
    stage.moveServer(1);
    stage.tap("Draw one");
    stage.run(0.5f);  // longer than a double tap
    tap("Draw one");
    EXPECT_EQ(stage.timesSent<Packet_C2S_AppointItem>(), 1);
}

TEST_F(EquipmentDraw, ADrawnPieceCanBeSoldAtOnce) {
    open("CCNewAppointDialog");
    const size_t items = G::itemList.size();
    tap("Draw one");
    tap("Sell it");
    EXPECT_EQ(G::itemList.size(), items);
    EXPECT_FALSE(stage.shows("Sell it"));
}

TEST_F(EquipmentDraw, TheSecondDrawForGoldIsNotFree) {
    open("CCNewAppointDialog");
    tap("Open one");
    expect({"30"});  // the price in gold
    G::charInfo.gold = 29;
    tap("Open one");
    expect({"A draw costs ", "30 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 30;
    tap("Open one"), tap("OK");
    EXPECT_EQ(stage.timesSent<Packet_C2S_AppointItem>(), 2);
}

TEST_F(EquipmentDraw, ADrawForGoldIsReallyFreeAsSoonAsTheButtonSaysSo) {
    const uint32_t gold = G::charInfo.gold;
    open("CCNewAppointDialog");
    tap("Open one");
    stage.server("player.draws.goldFreeAt = player.draws.goldFreeAt + 1");  // the server's clock is a little behind
    Clock::advance(24 * 3600 - 3);
    const auto mustWait = [this] { return stage.mentions("Free again in"); };
    EXPECT_TRUE(mustWait());
    for (int frames = 0; frames < 600 && mustWait(); ++frames) stage.frame();
    tap("Open one");
    EXPECT_EQ(stage.timesSent<Packet_C2S_AppointItem>(), 2);
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(EquipmentDraw, TheGoldIsRefundedIfTheDrawWasAlreadyFreeOnTheServer) {
    const uint32_t gold = G::charInfo.gold;
    open("CCNewAppointDialog");
    tap("Open one");
    Clock::advance(24 * 3600 - 5);
    tap("Open one");
    expect({"30 gold"});
    stage.server("player.draws.goldFreeAt = now()");  // the server's countdown ends a little earlier than the game's
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(EquipmentDraw, APaidDrawIsNotRefundedEvenIfItStartsTheWaitForAFreeOneAgain) {
    constexpr int32_t day = 24 * 3600;
    const uint32_t gold = G::charInfo.gold;
    open("CCNewAppointDialog");
    tap("Open one");
    Clock::advance(day / 2);
    // The server tells the new amount of gold only later.
    Packet_S2C_AppointItem_Result drawn{.goldWait = {day, {}}};
    drawn.rewards.push_back({Reward::Food, 500, 500});
    stage.server(on(C_2_S_APPOINT_ITEM, sends(S_2_C_APPOINT_ITEM, drawn)));
    tap("Open one"), tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 30);
}

TEST_F(EquipmentDraw, TenDrawsAreNotRefundedEvenIfTheyStartTheWaitForAFreeOneAgain) {
    const uint32_t gold = G::charInfo.gold;
    open("CCNewAppointDialog");
    expect({"Free"});  // the player has not used the free draw
    Packet_S2C_AppointItem_Result drawn{.goldWait = {24 * 3600, {}}};
    drawn.rewards.push_back({Reward::Food, 500, 500});
    // The server tells the new amount of gold only later.
    stage.server(on(C_2_S_APPOINT_ITEM, sends(S_2_C_APPOINT_ITEM, drawn)));
    drawTen("Open ten");
    EXPECT_EQ(G::charInfo.gold, gold - 270);
}

TEST_F(EquipmentDraw, TenDrawsCost18000SilverOr270Gold) {
    struct Chest {
        const char* button;
        uint32_t price, &stock;
        const char *question, *refusal;
    };
    for (const Chest& chest :
         {Chest{"Draw ten", 18000, G::charInfo.silver, "18000 silver", "You do not have enough silver"},
          Chest{"Open ten", 270, G::charInfo.gold, "270 gold", "You do not have enough gold"}}) {
        open("CCNewAppointDialog");
        expect({std::to_string(chest.price).c_str()});
        chest.stock = chest.price - 1;
        tap(chest.button);
        expect({"Ten draws cost ", chest.question});
        tap("OK");
        expect({chest.refusal});
        EXPECT_FALSE(stage.hasSent<Packet_C2S_AppointItem>());
        chest.stock = chest.price;
        drawTen(chest.button);
        EXPECT_TRUE(stage.hasSent<Packet_C2S_AppointItem>());
        closeScreens();
        stage.sent.clear();
    }
}

TEST_F(EquipmentDraw, DrawnPiecesUpToTheChosenQualityAreSoldWhenTheResultsAreClosed) {
    open("CCNewAppointDialog");
    sellUpToQuality3();
    const size_t items = G::itemList.size();
    drawTen();
    EXPECT_EQ(G::itemList.size(), items + 8);  // the other two of the ten rewards are no equipment
    tap("Done");
    EXPECT_EQ(G::itemList.size(), items + 1);  // the cloud boots stay, because they have a higher quality
    expect({" has been sold"});
    EXPECT_FALSE(stage.shows("CCNew10Choose"));
}

TEST_F(EquipmentDraw, DrawnPiecesUpToTheChosenQualityAreSoldWhenThePlayerDrawsTenMore) {
    open("CCNewAppointDialog");
    sellUpToQuality3();
    const size_t items = G::itemList.size();
    drawTen();
    drawTen("Ten more");
    // Ten draws bring eight pieces. Of the first eight, only the cloud boots are left, because of their high quality.
    EXPECT_EQ(G::itemList.size(), items + 1 + 8);
}

TEST_F(EquipmentDraw, TheChosenQualityForSellingStaysWhenThePlayerOnlyLooksAtIt) {
    open("CCNewAppointDialog");
    sellUpToQuality3();
    for (const char* button : {"Selling", "OK", "OK"}) tap(button);
    drawTen();
    tap("Done");
    expect({" has been sold"});
}

TEST_F(EquipmentDraw, TheChosenQualityForSellingStaysAfterTheNextLogin) {
    open("CCNewAppointDialog");
    sellUpToQuality3();
    logIn("veteran");
    open("CCNewAppointDialog");
    drawTen();
    tap("Done");
    expect({" has been sold"});
}

TEST_F(EquipmentDraw, TheSilverIsRefundedIfTheServerRefusesADrawOrDoesNotReply) {
    const uint32_t silver = G::charInfo.silver;
    for (const std::string& refusal :
         {on(C_2_S_APPOINT_ITEM, sendsPieces({})), std::string("unanswered(C_2_S_APPOINT_ITEM)")}) {
        open("CCNewAppointDialog", refusal);
        stage.tap("Draw ten");
        stage.tap("OK");
        // The game subtracts the price before the reply.
        EXPECT_EQ(G::charInfo.silver, silver - PriceOfTen);
        stage.run(Timeout);
        EXPECT_EQ(G::charInfo.silver, silver);
    }
}

TEST_F(EquipmentDraw, ARefusedSaleShowsThatThePieceCouldNotBeSold) {
    const Packet_S2C_SaleEquipmentFromWareHouse_Result refused{.result = 1};
    open("CCNewAppointDialog",
         on(C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE, sends(S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE, refused)));
    sellUpToQuality3();
    drawTen();
    tap("Done");
    expect({" could not be sold"});
    EXPECT_FALSE(stage.shows(" has been sold"));
}

TEST_F(EquipmentDraw, TheDrawResultsCanBeClosedEvenIfTheGameDoesNotKnowThePiece) {
    const uint32_t unknownPiece = 999;
    open("CCNewAppointDialog", on(C_2_S_APPOINT_ITEM, sendsPieces({{Reward::Item, unknownPiece, 1}})));
    drawTen();
    tap("Done");
    tap("Cancel");  // declines the offer to sell such pieces automatically
    EXPECT_FALSE(stage.shows("CCNew10Choose"));
}

TEST_F(EquipmentDraw, ThePieceInTheConfirmationDialogIsSoldEvenIfAnotherIsDrawn) {
    open("CCNewAppointDialog");
    const auto drawnPiece = [] { return G::appointItemsInfo.rewards.front().value; };
    tap("Open one");
    const uint32_t boots = drawnPiece();
    tap("Open one");
    stage.tap("OK");       // pays for the next piece
    stage.tap("Sell it");  // asks for a confirmation, because the boots have a high quality
    stage.settle();
    ASSERT_NE(drawnPiece(), boots);  // meanwhile, the next piece has arrived
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_SaleEquipmentFromWareHouse>().uniqueId, boots);
    expect({"Sell it"});  // the next piece can still be sold
}

TEST_F(EquipmentDraw, TheButtonsIgnoreTapsUntilTheNewPiecesAreShown) {
    open("CCNewAppointDialog");
    drawTen();
    // The game doesn't know this piece. It waits two seconds for its data before it shows the result.
    const uint32_t unknownPiece = 999;
    stage.server(on(C_2_S_APPOINT_ITEM, sendsPieces({{Reward::Item, unknownPiece, 1}})));
    tap("Ten more");
    tap("OK");
    stage.sent.clear();
    tap("Ten more");
    tap("Done");
    const char* const question = "CCOKDialog";  // both buttons open one
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AppointItem>() || stage.shows(question));
    stage.run(3);
    tap("Done");
    expect({question});
}

}  // namespace
