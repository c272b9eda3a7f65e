#include "net/messages/equipment_draw.h"

#include "net/messages/character.h"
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

    EquipmentDraw() { G::assistantSetting_sendData.clear(); }
    void sellUpToQuality3() {
        tap("Selling");
        stage.tap(CCPoint{330, 280});  // quality 3
        tap("OK");
        tap("OK");
    }
    void drawTen() {
        tap("Draw ten");
        tap("OK");
        stage.run(4);
    }
};

TEST_F(EquipmentDraw, AFreeDrawNeedsNoConfirmationAndCostsNothing) {
    open("CCNewAppointDialog");
    const uint32_t silver = G::charInfo.silver;
    const size_t items = G::itemList.size();
    stage.tap("Draw one");
    tap("Draw one");  // does nothing, because the first reply hasn't arrived yet
    expect({"Free draws left: 2"});
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(G::itemList.size(), items + 1);
    tap("Sell it");
    EXPECT_EQ(G::itemList.size(), items);
    EXPECT_FALSE(stage.shows("Sell it"));

    tap("Open one");
    expect({"30"});  // the price in gold, now that the free draw is used up
    G::charInfo.gold = 29;
    tap("Open one");
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(EquipmentDraw, DrawnPiecesUpToTheChosenQualityAreSoldAutomatically) {
    open("CCNewAppointDialog");
    sellUpToQuality3();
    EXPECT_EQ(stage.lastSent<Packet_C2S_AssistantSetting>().settings.str(), G::assistantSetting_sendData);
    const uint32_t silver = G::charInfo.silver;
    const size_t items = G::itemList.size();
    drawTen();
    EXPECT_EQ(G::charInfo.silver, silver - PriceOfTen);
    EXPECT_EQ(G::itemList.size(), items + 8);  // eight of the ten rewards are pieces of equipment
    tap("Ten more");                           // sells the first eight pieces, except for the only one above quality 3
    tap("OK");
    stage.run(4);
    EXPECT_EQ(G::itemList.size(), items + 1 + 8);
    tap("Done");  // sells the other eight in the same way
    EXPECT_EQ(G::itemList.size(), items + 2);
    EXPECT_FALSE(stage.shows("CCNew10Choose"));
    expect({" has been sold"});
}

TEST_F(EquipmentDraw, TheSilverIsRefundedIfTheServerRefusesADrawOrDoesNotReply) {
    const uint32_t silver = G::charInfo.silver;
    for (const std::string& refusal :
         {on(C_2_S_APPOINT_ITEM, sendsPieces({})), std::string("unanswered(C_2_S_APPOINT_ITEM)")}) {
        open("CCNewAppointDialog", refusal);
        stage.tap("Draw ten");
        stage.tap("OK");
        EXPECT_EQ(G::charInfo.silver, silver - PriceOfTen);
        stage.run(Timeout + 1);
        EXPECT_EQ(G::charInfo.silver, silver);
    }
}

TEST_F(EquipmentDraw, ARefusedSaleShowsThatThePieceCouldNotBeSold) {
    open("CCNewAppointDialog", on(C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE,
                                  "local refused, item = 1, message:u32() "
                                  "send(S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE, u8(refused), u32(item))"));
    sellUpToQuality3();
    drawTen();
    tap("Done");
    expect({" could not be sold"});
    EXPECT_FALSE(stage.shows(" has been sold"));
}

TEST_F(EquipmentDraw, TheDrawResultsCanBeClosedEvenIfTheGameDoesNotKnowThePiece) {
    const uint32_t unknownPiece = 9;
    open("CCNewAppointDialog", on(C_2_S_APPOINT_ITEM, sendsPieces({{Reward::Item, unknownPiece, 1}})));
    drawTen();
    tap("Done");
    tap("Cancel");
    EXPECT_FALSE(stage.shows("CCNew10Choose"));
}

TEST_F(EquipmentDraw, ThePieceInTheConfirmationDialogIsSoldEvenIfAnotherIsDrawn) {
    open("CCNewAppointDialog");
    tap("Open one");
    const uint32_t boots = G::appointItemsInfo.rewards.front().value;
    tap("Open one");
    stage.tap("OK");
    stage.tap("Sell it");
    stage.settle();  // meanwhile, the next piece is drawn
    ASSERT_NE(G::appointItemsInfo.rewards.front().value, boots);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_SaleEquipmentFromWareHouse>().uniqueId, boots);
    expect({"Sell it"});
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
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AppointItem>() || stage.shows("CCOKDialog"));
    stage.run(3);
    tap("Done");
    expect({"CCOKDialog"});
}

}  // namespace
