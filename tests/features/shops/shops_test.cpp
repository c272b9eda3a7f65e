#include "net/messages/shops.h"

#include "config/game_str.h"
#include "engine/CCMenu.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/shops/ShopShelf.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/items.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "state/rewards.h"
#include "state/shops.h"
#include "state/smithy.h"
#include "support/PlayerTest.h"
#include "support/Zone.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Shops : VeteranTest {
    void agree() { tap("OK"); }
    const uint32_t gold = G::charInfo.gold, stored = G::charInfo.storageUsed;

    static constexpr char SoldOut[] = "d915.png";                        // a stamp
    static constexpr CCPoint FirstGood{320, 300}, SecondGood{500, 300};  // in the mall
    static constexpr CCPoint FirstPack{220, 230}, FourthPack{220, 80};   // in the shop of the discount event
};

// The mall's new goods. Each is on sale once.
std::string sendsGoods(std::initializer_list<int32_t> idents) {
    Packet_S2C_ShopItemInfo goods;
    for (const int32_t ident : idents) goods.items.push_back({.ident = ident, .amount = 1});
    return sends(S_2_C_SHOP_ITEM_INFO, goods);
}

TEST_F(Shops, TappingTheBuyButtonAgainBeforeTheReplyOrdersNothing) {
    open("CCShopDialog");
    stage.tap(CCPoint{135, 370});  // an item
    stage.server("on(C_2_S_BUY_EQUIPMENT, function() end)");
    tap("Buy");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyEquipment>().itemId, 2u);
    stage.sent.clear();
    tap("Buy");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyEquipment>());
    arrives(sends(S_2_C_BUY_EQUIPMENT, Packet_S2C_BuyEquipment{.uniqueId = 9999, .itemId = 2}));
    stage.run(0.1f);
    EXPECT_EQ(G::charInfo.storageUsed, stored + 1);
    expect({"You have bought [Steel glaive]. It lies in the store"});
}

TEST_F(Shops, TheItemShopAndTheFestivalOpenFromTheirBuildings) {
    const struct {
        int building;
        const char *button, *tab, *page;
    } cases[] = {{9, "Storage", "Shop", "CCShopDialog"}, {11, "Travel", "Festivals", "CCFetisvalDialog"}};
    for (const auto& [building, button, tab, page] : cases) {
        addToScene(make<CCMainCtiyDialog>(building));
        stage.run(0.3f);
        tap(button);
        tap(tab);
        expect({page});
        tap(CloseDialog);
    }
}

TEST_F(Shops, TheLimitedMallShowsHowManyItemsAreLeft) {
    open("CCMallDialog");
    tap("Buy");
    stage.run(1.1f);
    expect({"4/5"});
    EXPECT_EQ(G::charInfo.gold, gold - 100);
}

TEST_F(Shops, ABoughtItemOfTheMallIsSoldOutUntilTheGoodsAreRenewed) {
    open("CCNewMallDialog");
    tap("Buy");
    agree();
    expect({SoldOut, "Bought"});
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    tap("Renew");
    agree();
    EXPECT_FALSE(stage.shows(SoldOut));
    EXPECT_EQ(G::charInfo.gold, gold - 20 - 10);
}

TEST_F(Shops, TheSelectedItemStaysSelectedEvenIfTheGoodsAreRearranged) {
    open("CCNewMallDialog");
    stage.tap(FirstGood);
    arrives(sendsGoods({3, 1, 2}));
    stage.run(0.1f);
    tap("Buy");
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShopItemBuy>().ident, 2u);
}

TEST_F(Shops, TheSelectedItemStaysMarkedWhenTheFingerSlidesOffIt) {
    open("CCNewMallDialog");
    const auto isMarked = [] {
        const CCNode* price = Screen::find("80").node;
        return dynamic_cast<const CCMenuItem*>(price->getParent())->isSelected();
    };
    stage.tap(SecondGood);
    EXPECT_TRUE(isMarked());
    dragVia({500, 300}, {500, 250}, {500, 230});
    EXPECT_TRUE(isMarked());
    stage.tap(FirstGood);
    EXPECT_FALSE(isMarked());
}

TEST_F(Shops, TheBuyAndRenewButtonsWorkAgainAfter30SecondsWithoutAReply) {
    open("CCNewMallDialog", "on(C_2_S_SHOP_ITEM_REFRESH, function() end) on(C_2_S_SHOP_ITEM_BUY, function() end)");
    for (const char* button : {"Buy", "Renew"}) {
        tap(button);
        agree();
        tap(button);
        EXPECT_FALSE(stage.shows("CCOKDialog")) << button;
        stage.run(30);
        tap(button);
        ASSERT_TRUE(stage.shows("CCOKDialog")) << button;
        tap(game_str("cancel").c_str());
    }
}

TEST_F(Shops, TheCountdownToNewGoodsContinuesWhileTheGameIsInTheBackground) {
    Clock::set(CCDataUitls::getTimeStampByDay(126, 0, 15, 9, 0, 0));  // half an hour before the mall restocks
    open("CCNewMallDialog");
    Clock::advance(600);
    stage.run(1.1f);
    EXPECT_TRUE(
        std::ranges::any_of(stage.texts(), [](const std::string& text) { return text.find("00:19:5") != text.npos; }));
}

TEST_F(Shops, NewGoodsArriveWhenTheCountdownEnds) {
    open("CCNewMallDialog");
    const int ident = G::s_shopItemInfo.items.at(0).ident;
    Clock::advance(ShopShelf::secondsToNextGoods());
    stage.run(1.1f);
    stage.settle();
    EXPECT_NE(G::s_shopItemInfo.items.at(0).ident, ident);
}

TEST_F(Shops, TheCountdownEndsAtTheNextRestockEvenIfSummerTimeBegins) {
    const int cases[][4] = {{9, 29, 59, 1}, {12, 30, 0, 0}, {20, 0, 0, 3600}, {21, 0, 1, 12 * 3600 + 29 * 60 + 59}};
    for (const auto& [hour, minute, second, left] : cases) {
        Clock::set(CCDataUitls::getTimeStampByDay(126, 0, 15, hour, minute, second));
        EXPECT_EQ(ShopShelf::secondsToNextGoods(), left) << hour;
    }
    const Zone newYork(Zone::NewYork);
    Clock::set(CCDataUitls::getTimeStampByDay(126, 2, 7, 21, 30, 0));  // summer time begins during this night
    EXPECT_EQ(ShopShelf::secondsToNextGoods(), 11 * 3600);
}

// How many of a pack all players together have bought.
std::string sendsTotal(const DiscountGift& pack) {
    return sends(S_2_C_DISCOUNT_SHOP_GIFT_BUY_TOTAL_NUM, Packet_S2C_DiscountShopGiftBuyTotalNum{pack});
}

TEST_F(Shops, APackCanBeBoughtOnlyUpToItsLimit) {
    open("CCDiscountShopDialog");
    for (const bool isLeft : {true, false}) {
        stage.tap(FirstPack);
        agree();
        stage.run(0.1f);
        EXPECT_EQ(stage.shows("For all 92/100"), isLeft);
    }
    stage.tap(FirstPack);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_EQ(G::charInfo.gold, gold - 160);
    arrives(sendsTotal({.index = 99, .bought = 1}));  // this pack doesn't exist
    stage.run(0.1f);
    G::s_serverTimeDeltaT = 4 * 86400;  // the sale ends by the server's clock
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("CCDiscountShopDialog"));
    G::s_serverTimeDeltaT = 0;
}

TEST_F(Shops, APackCanBeOrderedEvenIfOthersBuySomeDuringTheTap) {
    open("CCDiscountShopDialog");
    stage.touchDown(FirstPack);
    arrives(sendsTotal({.index = 0, .bought = 20}));
    stage.run(0.2f);
    expect({"For all 80/100"});
    stage.touchUp(FirstPack);
    EXPECT_TRUE(stage.shows("CCOKDialog"));
}

TEST_F(Shops, APackAboveThePlayersLevelOrVipLevelCannotBeBought) {
    for (auto member : {&G::DiscountShopItem::level, &G::DiscountShopItem::viplevel}) {
        auto& pack = G::s_activityDiscountShopItems.at(0);
        const auto before = std::exchange(pack.*member, 999);
        open("CCDiscountShopDialog");
        stage.tap(FirstPack);
        EXPECT_FALSE(stage.shows("CCOKDialog"));
        pack.*member = before;
        tap(CloseDialog);
    }
}

TEST_F(Shops, TheMessageAboutABoughtPackNamesItsContents) {
    G::s_activityDiscountShopItems.at(0).reward = {"1x1x70"};
    open("CCDiscountShopDialog");
    stage.tap(FirstPack);
    agree();
    stage.run(0.1f);
    const std::string silver = CCDataTools::getRewardInfo(1).text("name");
    EXPECT_TRUE(stage.shows(game_str("dialog.appoint.text15") + silver + "*70"));
}

TEST_F(Shops, PurpleJadesBuyEquipmentAndCanBeTurnedIntoAmber) {
    open("CCSuperBusinessDialog");
    tap("Buy");
    agree();
    expect({"1940", "[Purple sword]"});
    EXPECT_EQ(G::charInfo.storageUsed, stored + 1);
    tap("Make amber");
    tap("Most");
    tap("OK");
    EXPECT_EQ(G::clientPurpleNum, 2);
    expect({"2646"});
    tap("Buy");
    expect({"Not enough purple jades"});
}

TEST_F(Shops, EquipmentCanBeBoughtEvenIfTheReplyToAJadeExchangeIsLost) {
    const std::string sword = sends(S_2_C_BUY_EQUIPMENT, Packet_S2C_BuyEquipment{.uniqueId = 9999, .itemId = 205});
    open("CCSuperBusinessDialog",
         "unanswered(C_2_S_EXCHANGE_JADE_ORANGE) " + on(C_2_S_BUY_EQUIPMENT, "player.jades[1] = 7 " + sword));
    tap("Make amber");
    tap("OK");
    stage.run(0.4f);
    tap("Buy");
    agree();
    expect({"7", "[Purple sword]"});
}

TEST_F(Shops, TheExchangeRateOfJadesIsRequestedAgainIfTheReplyIsLost) {
    G::s_jadeInfo = {};
    open("CCSuperBusinessDialog", "on(C_2_S_SHOW_JADES_NUM, function() end)");
    stage.run(Timeout);
    const std::string rate = sends(S_2_C_EXCHANGE_JADE_INFO, Packet_S2C_ExchangeJadeInfo{.exchangeScale = 3});
    stage.server(on(C_2_S_SHOW_JADES_NUM, "sendJades() " + rate));
    tap("Make amber");
    stage.run(0.2f);
    expect({"Turn 3 purple jades into 1 amber?"});
}

TEST_F(Shops, ARefusedPurchaseOfEquipmentShowsNoSuccessMessage) {
    open("CPariteBusinessDialog",
         on(C_2_S_BUY_EQUIPMENT, sends(S_2_C_BUY_EQUIPMENT, Packet_S2C_BuyEquipment{.result = 1})));
    tap("Buy");
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyEquipment>().itemId, 205u);
    EXPECT_FALSE(stage.shows("[Purple sword]"));
}

TEST_F(Shops, TheLastItemCannotBeBoughtTwiceBeforeNewGoodsArrive) {
    const Packet_S2C_ShopItemInfo goods{.items = {{.ident = 1, .amount = 1, .state = 1}, {.ident = 2, .amount = 1}}};
    open("CCNewMallDialog", on(C_2_S_SHOP_ITEM_INFO, sends(S_2_C_SHOP_ITEM_INFO, goods)) +
                                on(C_2_S_SHOP_ITEM_BUY, "send(S_2_C_SHOP_ITEM_BUY, u32(message:u32()))"));
    stage.tap(FirstGood);
    tap("Buy");
    agree();
    expect({"Bought"});
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Shops, AnItemCanBeOrderedAgainAtOnceIfTheServerRefusesThePurchase) {
    open("CCNewMallDialog", on(C_2_S_SHOP_ITEM_BUY, sendsGoods({1})));
    for (int i = 0; i < 2; ++i) {
        stage.sent.clear();
        tap("Buy");
        agree();
        EXPECT_TRUE(stage.hasSent<Packet_C2S_ShopItemBuy>()) << i;
    }
}

TEST_F(Shops, AnItemIsNotShownAsSoldIfTheNewGoodsContainItAgain) {
    const std::string bought = sends(S_2_C_SHOP_ITEM_BUY, Packet_S2C_ShopItemBuy{.ident = 1});
    for (const std::string& answer : {bought + sendsGoods({1, 2}), sendsGoods({1, 2}) + bought}) {
        open("CCNewMallDialog", on(C_2_S_SHOP_ITEM_INFO, sendsGoods({1})) + on(C_2_S_SHOP_ITEM_BUY, answer));
        stage.moveServer(0);  // both messages arrive in one frame
        tap("Buy");
        agree();
        expect({"Bought"});
        EXPECT_FALSE(stage.shows(SoldOut)) << answer;
        tap("Buy");
        EXPECT_TRUE(stage.shows("CCOKDialog")) << answer;
        tap(game_str("cancel").c_str());
        tap(CloseDialog);
    }
}

TEST_F(Shops, TheRenewButtonWorksEvenIfTheReplyToAPurchaseIsLost) {
    open("CCNewMallDialog", "on(C_2_S_SHOP_ITEM_BUY, function() end)");
    tap("Buy");
    agree();
    tap("Renew");
    EXPECT_TRUE(stage.shows("CCOKDialog"));
}

TEST_F(Shops, TheDiscountShopStaysClosedUntilThePacksOfTheNewSaleArrive) {
    open("CCDiscountShopDialog", "on(C_2_S_ACTIVITY_INFO, function() end)");
    auto* hud = add(stage.scene(), make<CCGamePublicWidget>(true));
    const auto sendsPacks = [] {
        const Packet_S2C_ActivityInfo packs{Activity::DiscountShop, Clock::now(), Clock::now(), "[]"};
        return sends(S_2_C_ACTIVITY_INFO, packs);
    };
    arrives(sendsPacks());
    stage.run(1.2f);
    EXPECT_FALSE(stage.shows("CCDiscountShopDialog"));
    const uint32_t newEnd = uint32_t(Clock::now() + 9 * 86400);
    arrives(sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = Activity::DiscountShop, .endTime = newEnd}));
    Openers::menuDiscountShopCallback(*hud);
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCDiscountShopDialog"));
    arrives(sendsPacks());
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCDiscountShopDialog"));
}

TEST_F(Shops, SimultaneousPurchasesOfOtherPlayersAllReduceThePacksLeft) {
    open("CCDiscountShopDialog");
    stage.moveServer(0);
    arrives(sendsTotal({.index = 0, .bought = 20}) + sendsTotal({.index = 3, .bought = 40}));
    stage.run(0.1f);
    expect({"For all 80/100", "For all 60/100"});
}

TEST_F(Shops, TwoPacksBoughtInQuickSuccessionAreBothAnnounced) {
    G::s_activityDiscountShopItems.at(0).reward = {"1x1x70"};
    G::s_activityDiscountShopItems.at(3).reward = {"1x1x80"};
    open("CCDiscountShopDialog");
    stage.moveServer(1);
    for (const CCPoint pack : {FourthPack, FirstPack}) {
        stage.tap(pack);
        stage.run(0.4f);
        stage.tap("OK");
    }
    stage.run(2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "For you 1/2"), 2);
    const std::string told = game_str("dialog.appoint.text15") + CCDataTools::getRewardInfo(1).text("name");
    EXPECT_EQ(std::ranges::count(stage.texts(), told + "*70"), 1);
    EXPECT_EQ(std::ranges::count(stage.texts(), told + "*80"), 1);
}

TEST_F(Shops, APackScrolledUnderTheTitleIgnoresTaps) {
    open("CCDiscountShopDialog");
    dragVia({300, 100}, {300, 150}, {300, 400});
    stage.run(0.4f);
    const CCPoint hiddenPart{220, 400}, shownPart{220, 380};
    stage.tap(hiddenPart);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    stage.tap(shownPart);
    EXPECT_TRUE(stage.shows("CCOKDialog"));
}

TEST_F(Shops, ASecondOrderForAPackShowsThatTheFirstIsStillRunning) {
    open("CCDiscountShopDialog", "on(C_2_S_DISCOUNT_SHOP_GIFT_BUY, function() end)");
    const uint32_t owned = std::exchange(G::charInfo.gold, 79);
    stage.tap(FirstPack);
    agree();
    expect({"You do not have enough gold"});
    G::charInfo.gold = owned;  // the player has recharged
    stage.tap(FirstPack);
    agree();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DiscountShopGiftBuy>());
    stage.tap(FirstPack);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    expect({"Your last order is still being carried out"});
}

}  // namespace
