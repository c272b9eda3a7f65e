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

struct EquipmentDraw : VeteranTest {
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
    tap("Draw one");
    expect({"Free draws left: 2"});
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(G::itemList.size(), items + 1);
    tap("Sell it");
    EXPECT_EQ(G::itemList.size(), items);
    EXPECT_FALSE(stage.shows("Sell it"));

    tap("Open one");
    expect({"30"});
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
    EXPECT_EQ(G::charInfo.silver, silver - 18000);
    EXPECT_EQ(G::itemList.size(), items + 8);
    tap("Ten more");
    tap("OK");
    stage.run(4);
    EXPECT_EQ(G::itemList.size(), items + 1 + 8);
    tap("Done");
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
        EXPECT_EQ(G::charInfo.silver, silver - 18000);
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
    open("CCNewAppointDialog", on(C_2_S_APPOINT_ITEM, sendsPieces({{Reward::Item, 9, 1}})));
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
    stage.server(on(C_2_S_APPOINT_ITEM, sendsPieces({{Reward::Item, 999, 1}})));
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
