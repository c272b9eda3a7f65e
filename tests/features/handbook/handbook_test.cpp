// Tests the exchange of special materials against peer/answers/handbook.lua. At first the player has 25 buns, 8 pieces
// of meat and 1 wine.
#include "net/messages/handbook.h"

#include "engine/Screen.h"
#include "features/handbook/CCMaterialExchangeDialog.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

struct MaterialExchange : PlayerTest {
    // Drags the knob of the slider, which selects how much to exchange. A large distance moves the knob to the slider's
    // end.
    void dragKnob(float distance) {
        const CCPoint knob = Screen::find("d1027.png").middle;
        stage.touchDown(knob);
        stage.touchMove(knob + CCPoint{distance, 40});
        stage.touchUp(knob + CCPoint{distance, 40});
    }
    std::pair<int, int> sentExchange() {
        const auto message = stage.lastSent<Protocol::Packet_C2S_EpiphanyMaterialExchange>();
        return {message.ident, message.count};
    }
};

TEST_F(MaterialExchange, TwoBunsAreExchangedForOnePieceOfMeat) {
    open("CCMaterialExchangeDialog");
    expect({"Rate 2:1", "*25", "*8", "*1"});
    tap("Exchange");
    expect({"0 for 0"});
    dragKnob(1000);
    expect({"24 for 12"});  // one of the 25 is left over
    tap("Exchange");
    EXPECT_EQ(sentExchange(), std::pair(1, 12));
    expect({"*1", "*20"});
    EXPECT_FALSE(stage.shows("CCMaterialSingleExchangeDialog"));
}

TEST_F(MaterialExchange, TheSelectedOfferStaysSelectedWhenTheNumberOfMaterialsChanges) {
    open("CCMaterialExchangeDialog");
    CCMaterialExchangeDialog::pThis->chooseOffer(2);
    arrives("local meat = 27 player.materials[meat] = 14 sendMaterials()");
    stage.run(0.4f);
    expect({"*14"});
    tap("Exchange");
    dragKnob(1000);
    tap("Exchange");
    EXPECT_EQ(sentExchange(), std::pair(2, 7));
}

TEST_F(MaterialExchange, TheListOfOffersStaysScrolledWhenTheNumberOfMaterialsChanges) {
    std::string offers;
    for (int i = 1; i <= 12; ++i)
        offers += "<Item ident='" + to_str(i) + "' scale='" + to_str(i) + "' displace='26' replace='27'/>";
    setTable(XML_NAME::Exchange, "<Exchange>" + offers + "</Exchange>");
    open("CCMaterialExchangeDialog");
    dragVia({400, 150}, {400, 200}, {400, 900});
    stage.run(2);
    const CCPoint last = Screen::find("Rate 12:1").middle;
    tap(last);
    arrives("local buns = 26 player.materials[buns] = 24 sendMaterials()");
    stage.run(0.4f);
    EXPECT_EQ(Screen::find("Rate 12:1").middle, last);
}

TEST_F(MaterialExchange, ASecondTapOnExchangeDoesNotRepeatTheExchange) {
    open("CCMaterialExchangeDialog",
         "on(C_2_S_EPIPHANY_MATERIAL_EXCHANGE, function() "
         "send(S_2_C_EPIPHANY_MATERIAL_EXCHANGE, u32(1), u32(12)) end)");
    tap("Exchange");
    dragKnob(1000);
    tap("Exchange");
    expect({"0 for 0"});
    const size_t once = stage.sent.size();
    tap("Exchange");
    EXPECT_EQ(stage.sent.size(), once);
}

TEST_F(MaterialExchange, AnExchangeOfZeroMaterialsIsNotSent) {
    open("CCMaterialExchangeDialog");
    CCMaterialExchangeDialog::pThis->chooseOffer(3);
    tap("Exchange");
    dragKnob(1000);
    expect({"0 for 0"});  // an exchange takes two of this material, and the player has only one
    tap("Exchange");
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_EpiphanyMaterialExchange>());
    tap("Close");
    EXPECT_FALSE(stage.shows("CCMaterialSingleExchangeDialog"));
}

}  // namespace
