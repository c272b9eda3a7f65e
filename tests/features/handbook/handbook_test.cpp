// Tests the exchange of special materials.
#include "net/messages/handbook.h"

#include "engine/Screen.h"
#include "features/handbook/CCMaterialExchangeDialog.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

// The player has 25 buns, 8 pieces of meat and 1 wine. Each offer takes two of a material and gives one of another.
struct MaterialExchange : PlayerTest {
    enum Offer { BunsForMeat = 1, MeatForWine, WineForBuns };
    enum Material { Buns = 26, Meat };

    // Selects an offer in the list.
    void select(Offer offer) {
        const CCPoint places[] = {{213, 315}, {583, 315}, {213, 180}};
        tap(places[offer - 1]);
    }
    // Opens the box in which the player chooses how much to exchange.
    void openOffer(Offer offer) {
        open("CCMaterialExchangeDialog");
        select(offer);
        tap("Exchange");
    }
    // Drags the knob of the slider to the end, for the largest amount.
    void chooseAll() {
        const CCPoint knob = Stage::find("d1027.png").middle, beyondTheSlider = knob + CCPoint{1000, 0};
        stage.touchDown(knob);
        stage.touchMove(beyondTheSlider);
        stage.touchUp(beyondTheSlider);
    }
    // The server changes how much of a material the player has.
    void setAmount(Material material, int amount) {
        arrives("player.materials[" + to_str(int(material)) + "] = " + to_str(amount) + " sendMaterials()");
        stage.run(0.4f);
    }
    auto lastSent() { return stage.lastSent<Protocol::Packet_C2S_EpiphanyMaterialExchange>(); }
    int timesSent() { return stage.timesSent<Protocol::Packet_C2S_EpiphanyMaterialExchange>(); }
};

TEST_F(MaterialExchange, TheOffersShowTheirRateAndWhatThePlayerHas) {
    open("CCMaterialExchangeDialog");
    expect({"Rate 2:1", "*25", "*8", "*1"});  // his buns, meat and wine
}

TEST_F(MaterialExchange, TheTabsLeadToTheExchangeOfGearAndBack) {
    open("CCMaterialExchangeDialog");
    tap("Gear");
    expect({"CCSuperBusinessDialog"});
    tap("Materials");
    expect({"CCMaterialExchangeDialog"});
}

TEST_F(MaterialExchange, TwoBunsAreExchangedForOnePieceOfMeat) {
    open("CCMaterialExchangeDialog");
    tap("Exchange");  // the first offer is already selected
    expect({"0 for 0"});
    chooseAll();
    expect({"24 for 12"});
    tap("Exchange");
    EXPECT_EQ(lastSent().ident, BunsForMeat);
    EXPECT_EQ(lastSent().count, 12);
    expect({"*1", "*20"});  // 25 - 24 buns, and 8 + 12 pieces of meat
    EXPECT_FALSE(stage.shows("CCMaterialSingleExchangeDialog"));
}

TEST_F(MaterialExchange, TheSelectedOfferStaysSelectedWhenTheNumberOfMaterialsChanges) {
    open("CCMaterialExchangeDialog");
    select(MeatForWine);
    setAmount(Meat, 14);
    expect({"*14"});
    tap("Exchange");  // opens the box for the selected offer
    chooseAll();
    tap("Exchange");
    EXPECT_EQ(lastSent().ident, MeatForWine);
    EXPECT_EQ(lastSent().count, 14 / 2);
}

TEST_F(MaterialExchange, TheListOfOffersStaysScrolledWhenTheNumberOfMaterialsChanges) {
    std::string offers;  // twelve, with the rates 1:1 to 12:1
    for (int i = 1; i <= 12; ++i)
        offers += "<Item ident='" + to_str(i) + "' scale='" + to_str(i) + "' displace='26' replace='27'/>";
    setTable(XML_NAME::Exchange, "<Exchange>" + offers + "</Exchange>");
    open("CCMaterialExchangeDialog");
    dragVia({400, 150}, {400, 200}, {400, 900});  // so far that the list scrolls to its end
    stage.run(2);
    expect({"Rate 12:1", "Bun", "*25", "Meat", "*8"});  // each offer shows both materials
    const CCPoint last = Stage::find("Rate 12:1").middle;
    setAmount(Buns, 24);
    EXPECT_EQ(Stage::find("Rate 12:1").middle, last);
}

TEST_F(MaterialExchange, ASecondTapOnExchangeDoesNotRepeatTheExchange) {
    // The reply arrives, but not the new numbers of materials. They would close the box.
    const Protocol::Packet_S2C_EpiphanyMaterialExchange done{BunsForMeat, 12};
    stage.server(on(C_2_S_EPIPHANY_MATERIAL_EXCHANGE, sends(S_2_C_EPIPHANY_MATERIAL_EXCHANGE, done)));
    openOffer(BunsForMeat);
    chooseAll();
    tap("Exchange");
    expect({"0 for 0"});  // after the exchange, the slider has moved back
    tap("Exchange");
    EXPECT_EQ(timesSent(), 1);
}

TEST_F(MaterialExchange, AnExchangeOfZeroMaterialsIsNotSent) {
    openOffer(WineForBuns);
    chooseAll();
    expect({"0 for 0"});  // a single wine is too little
    tap("Exchange");
    EXPECT_EQ(timesSent(), 0);
}

TEST_F(MaterialExchange, ThePlayerCanCloseTheBoxWithoutAnExchange) {
    openOffer(BunsForMeat);
    chooseAll();
    tap("Close");
    EXPECT_FALSE(stage.shows("CCMaterialSingleExchangeDialog"));
    EXPECT_EQ(timesSent(), 0);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCMaterialExchangeDialog"));
}

}  // namespace
