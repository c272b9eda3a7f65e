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
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/rewards.h"
#include "state/shops.h"
#include "state/smithy.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "support/Zone.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Shops : VeteranTest {
    const uint32_t gold = G::charInfo.gold;           // the player's gold at the beginning
    const uint32_t stored = G::charInfo.storageUsed;  // the number of items in his store at the beginning

    static constexpr char SoldOut[] = "d915.png";     // a stamp
    static constexpr char Question[] = "CCOKDialog";  // asks the player to confirm a payment
    // In the mall. Their ids are 2 and 3. The first item is selected at the beginning.
    static constexpr CCPoint SecondItem{320, 300}, ThirdItem{500, 300};
    // In the shop of the discount event. All players together can buy 100 of each pack, and each player can buy two.
    // The first pack costs 80 gold, and the others have bought seven of it.
    static constexpr CCPoint FirstPack{220, 230}, FourthPack{220, 80};
};

enum Month { January, March = 2 };
int64_t timeIn2026(Month month, int day, int hour, int minute, int second = 0) {
    return CCDataUitls::getTimeStampByDay(2026 - 1900, month, day, hour, minute, second);
}

// The mall gets the goods with these ids. Each is on sale once.
std::string sendsGoods(std::initializer_list<int32_t> idents) {
    Packet_S2C_ShopItemInfo goods;
    for (const int32_t ident : idents) goods.items.push_back({.ident = ident, .amount = 1});
    return sends(S_2_C_SHOP_ITEM_INFO, goods);
}

TEST_F(Shops, ABoughtWeaponLiesInTheStore) {
    open("CCShopDialog");
    const CCPoint eleventhItem{303, 280};
    stage.tap(eleventhItem);
    expect({"Plain sword", "1000"});  // its name and its price in silver
    G::charInfo.silver = 999;
    tap("Buy");
    expect({"Not enough silver"});
    G::charInfo.silver = 1000;
    tap("Buy");
    EXPECT_EQ(G::charInfo.storageUsed, stored + 1);
    expect({"You have bought [Plain sword]. It lies in the store"});
}

TEST_F(Shops, NothingCanBeBoughtWhileTheStoreIsFull) {
    for (const char* shop : {"CCShopDialog", "CCMallDialog", "CCSuperBusinessDialog"}) {
        open(shop, "player.jades[1] = 100");
        G::charInfo.storageUsed = G::charInfo.storageSize;
        tap("Buy");
        expect({"The store is full"});
        closeScreens();
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BuyEquipment>());
}

TEST_F(Shops, TappingTheBuyButtonAgainBeforeTheReplyOrdersNothing) {
    open("CCShopDialog", "unanswered(C_2_S_BUY_EQUIPMENT)");
    for (int i = 0; i < 2; ++i) tap("Buy");
    EXPECT_EQ(stage.timesSent<Packet_C2S_BuyEquipment>(), 1);
}

TEST_F(Shops, TheItemShopAndTheFestivalOpenFromTheirBuildings) {
    const struct {
        int buildingId;
        const char *button, *tab, *page;
    } cases[] = {{Building::Storehouse, "Storage", "Shop", "CCShopDialog"},
                 {Building::Inn, "Travel", "Festivals", "CCFetisvalDialog"}};
    for (const auto& [buildingId, button, tab, page] : cases) {
        addToScene(make<CCMainCtiyDialog>(buildingId));
        stage.run(0.3f);
        tap(button);
        tap(tab);
        expect({page});
        tap(CloseDialog);
    }
}

TEST_F(Shops, TheLimitedMallShowsHowManyItemsAreLeft) {
    open("CCMallDialog");
    const CCPoint secondItem{165, 360};
    stage.tap(secondItem);
    stage.run(1.1f);                        // The screen updates the number once a second.
    expect({"Crane mail", "Gold", "110"});  // the price
    expect({"5/5"});
    G::charInfo.gold = 109;
    tap("Buy");
    expect({"Not enough gold"});
    tap("OK");
    G::charInfo.gold = 110;
    tap("Buy");
    EXPECT_EQ(G::charInfo.gold, gold - 110);
    stage.run(1.1f);
    expect({"4/5"});
    closeScreens();
    open("CCMallDialog");
    expect({"Crane mail"});  // The reopened mall still shows the last selected item.
}

TEST_F(Shops, ATapOnAnOfferOfTheMallDescribesIt) {
    open("CCNewMallDialog");
    expect({"Red gem", "Merchants pay well for it."});  // selected at the beginning
    const CCPoint fourthItem{140, 150};
    stage.tap(fourthItem);
    expect({"Silver", "8000"});
}

TEST_F(Shops, ABoughtItemOfTheMallIsSoldOutUntilTheGoodsAreRenewed) {
    open("CCNewMallDialog");
    expect({"Red gem", "20"});  // the selected item, and its price
    G::charInfo.gold = 19;
    tap("Buy");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 20;
    tap("Buy");
    expect({"Pay 20 gold for Red gem x 1?"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    expect({SoldOut, "Bought"});
    tap("Buy");
    EXPECT_FALSE(stage.shows(Question));
    tap("Renew");
    tap("OK");
    EXPECT_FALSE(stage.shows(SoldOut));
}

TEST_F(Shops, SomeItemsOfTheMallCostSilverOrFood) {
    open("CCNewMallDialog");
    const CCPoint warDrum = SecondItem, silver{140, 150};
    const struct {
        CCPoint item;
        uint32_t& stock;
        uint32_t price;
        const char *refusal, *question;
    } cases[] = {
        {warDrum, G::charInfo.silver, 5000, "Not enough silver", "Pay 5000 silver for 1 x War drum?"},
        {silver, G::charInfo.food, 2000, "Not enough food", "Pay 2000 food for Silver x 8000?"},
    };
    for (const auto& one : cases) {
        stage.tap(one.item);
        one.stock = one.price - 1;
        tap("Buy");
        expect({one.refusal});
        one.stock = one.price;
        tap("Buy");
        expect({one.question});
        tap("Cancel");
    }
}

TEST_F(Shops, TheFirstRenewalOfTheMallsGoodsCosts10Gold) {
    open("CCNewMallDialog");
    G::charInfo.gold = 9;
    tap("Renew");
    expect({"New goods cost ", "10 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 10;
    tap("Renew"), tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 10);
}

TEST_F(Shops, TheSelectedItemStaysSelectedEvenIfTheGoodsAreRearranged) {
    open("CCNewMallDialog");
    stage.tap(SecondItem);
    arrives(sendsGoods({3, 1, 2}));  // The item with the id 2 is now the third one.
    stage.run(0.1f);
    tap("Buy");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShopItemBuy>().ident, 2u);
}

TEST_F(Shops, TheSelectedItemStaysMarkedWhenTheFingerSlidesOffIt) {
    open("CCNewMallDialog");
    const auto isThirdItemMarked = [] {
        const CCNode* itsPrice = Screen::find("80").node;  // No other item costs 80 gold.
        return dynamic_cast<const CCMenuItem*>(itsPrice->getParent())->isSelected();
    };
    stage.tap(ThirdItem);
    EXPECT_TRUE(isThirdItemMarked());
    dragVia(ThirdItem, {500, 250}, {500, 230});
    EXPECT_TRUE(isThirdItemMarked());
    stage.tap(SecondItem);
    EXPECT_FALSE(isThirdItemMarked());
}

TEST_F(Shops, TheBuyAndRenewButtonsWorkAgainAfter30SecondsWithoutAReply) {
    open("CCNewMallDialog", "unanswered(C_2_S_SHOP_ITEM_REFRESH) unanswered(C_2_S_SHOP_ITEM_BUY)");
    for (const char* button : {"Buy", "Renew"}) {
        tap(button);
        tap("OK");
        tap(button);
        EXPECT_FALSE(stage.shows(Question)) << button;
        stage.run(30);
        tap(button);
        ASSERT_TRUE(stage.shows(Question)) << button;
        tap("Cancel");
    }
}

TEST_F(Shops, TheLastItemCannotBeBoughtTwiceBeforeNewGoodsArrive) {
    constexpr uint32_t sold = 1;
    const Packet_S2C_ShopItemInfo goods{.items = {{.ident = 1, .amount = 1, .state = sold}, {.ident = 2, .amount = 1}}};
    const std::string bought = sends(S_2_C_SHOP_ITEM_BUY, Packet_S2C_ShopItemBuy{.ident = 2});
    open("CCNewMallDialog",
         on(C_2_S_SHOP_ITEM_INFO, sends(S_2_C_SHOP_ITEM_INFO, goods)) + on(C_2_S_SHOP_ITEM_BUY, bought));
    stage.tap(SecondItem);
    tap("Buy");
    tap("OK");
    expect({"Bought"});
    tap("Buy");
    EXPECT_FALSE(stage.shows(Question));
}

TEST_F(Shops, AnItemCanBeOrderedAgainAtOnceIfTheServerRefusesThePurchase) {
    const std::string refuses = sendsGoods({1});  // it sends the goods, but no reply to the purchase
    open("CCNewMallDialog", on(C_2_S_SHOP_ITEM_BUY, refuses));
    for (int i = 0; i < 2; ++i) {
        stage.sent.clear();
        tap("Buy");
        tap("OK");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_ShopItemBuy>()) << i;
    }
}

TEST_F(Shops, AnItemIsNotShownAsSoldIfTheNewGoodsContainItAgain) {
    const std::string bought = sends(S_2_C_SHOP_ITEM_BUY, Packet_S2C_ShopItemBuy{.ident = 1});
    // The server sends the new goods after or before the reply.
    for (const std::string& answer : {bought + sendsGoods({1, 2}), sendsGoods({1, 2}) + bought}) {
        open("CCNewMallDialog", on(C_2_S_SHOP_ITEM_INFO, sendsGoods({1})) + on(C_2_S_SHOP_ITEM_BUY, answer));
        stage.moveServer(0);  // both messages arrive in one frame
        tap("Buy");
        tap("OK");
        expect({"Bought"});
        EXPECT_FALSE(stage.shows(SoldOut)) << answer;
        tap("Buy");
        EXPECT_TRUE(stage.shows(Question)) << answer;
        tap("Cancel");
        tap(CloseDialog);
    }
}

TEST_F(Shops, TheRenewButtonWorksEvenIfAPurchaseGotNoReply) {
    open("CCNewMallDialog", "unanswered(C_2_S_SHOP_ITEM_BUY)");
    tap("Buy");
    tap("OK");
    tap("Renew");
    EXPECT_TRUE(stage.shows(Question));
}

// The mall gets new goods at 9:30, 12:30, 19:00 and 21:00.

TEST_F(Shops, TheCountdownToNewGoodsContinuesWhileTheGameIsInTheBackground) {
    Clock::set(timeIn2026(January, 15, 9, 0));
    open("CCNewMallDialog");
    Clock::advance(10 * 60);
    stage.run(1.1f);
    EXPECT_TRUE(stage.mentions("00:19:5"));  // A little less than 20 minutes are left until 9:30.
}

TEST_F(Shops, NewGoodsArriveWhenTheCountdownEnds) {
    open("CCNewMallDialog");
    const int ident = G::s_shopItemInfo.items.at(0).ident;
    Clock::advance(ShopShelf::secondsToNextGoods());
    stage.run(1.1f);
    stage.settle();
    EXPECT_NE(G::s_shopItemInfo.items.at(0).ident, ident);
}

TEST_F(Shops, TheCountdownEndsAtTheNextTimeForNewGoods) {
    const struct {
        int hour, minute, second, secondsLeft;
    } cases[] = {{9, 29, 59, 1},
                 {12, 30, 0, 0},
                 {20, 0, 0, 3600},                       // until 21:00
                 {21, 0, 1, 12 * 3600 + 29 * 60 + 59}};  // until 9:30 on the next day
    for (const auto& [hour, minute, second, secondsLeft] : cases) {
        Clock::set(timeIn2026(January, 15, hour, minute, second));
        EXPECT_EQ(ShopShelf::secondsToNextGoods(), secondsLeft) << hour;
    }
}

TEST_F(Shops, TheCountdownToNewGoodsIsRightEvenIfSummerTimeBegins) {
    const Zone newYork(Zone::NewYork);
    // New goods come at 9:30 in the morning. Summer time begins during this night, which is an hour shorter.
    Clock::set(timeIn2026(March, 7, 21, 30));
    EXPECT_EQ(ShopShelf::secondsToNextGoods(), (12 - 1) * 3600);
}

// Tells how many of a pack all players together have bought.
std::string sendsTotal(const DiscountGift& pack) {
    return sends(S_2_C_DISCOUNT_SHOP_GIFT_BUY_TOTAL_NUM, Packet_S2C_DiscountShopGiftBuyTotalNum{pack});
}

// The packs of a sale that ends at this time.
std::string sendsPacksOfSale(int64_t end) {
    return sends(S_2_C_ACTIVITY_INFO, Packet_S2C_ActivityInfo{Activity::DiscountShop, Clock::now(), end, "[]"});
}
constexpr char SeventySilver[] = "1x0x70", EightySilver[] = "1x0x80";  // rewards in a pack

TEST_F(Shops, APlayerCanBuyAPackOnlyTwice) {
    open("CCDiscountShopDialog");
    expect({"100", "8", "80"});  // the old price, the discount (8 of 10), and the new price
    for (int i = 0; i < 2; ++i) {
        stage.tap(FirstPack);
        tap("OK");
        stage.run(0.1f);
    }
    stage.tap(FirstPack);
    EXPECT_FALSE(stage.shows(Question));
    EXPECT_EQ(G::charInfo.gold, gold - 2 * 80);  // each pack costs 80 gold
}

TEST_F(Shops, ABoughtPackReducesThePacksLeftForAllPlayers) {
    open("CCDiscountShopDialog");
    expect({"For all 93/100"});
    stage.tap(FirstPack);
    tap("OK");
    stage.run(0.1f);
    expect({"For all 92/100"});
}

TEST_F(Shops, ThePurchaseOfAnUnknownPackIsIgnored) {
    open("CCDiscountShopDialog");
    arrives(sendsTotal({.index = 99, .bought = 1}));
    stage.run(0.1f);
    expect({"CCDiscountShopDialog", "For all 93/100"});  // as before
}

TEST_F(Shops, SimultaneousPurchasesOfOtherPlayersAllReduceThePacksLeft) {
    open("CCDiscountShopDialog");
    stage.moveServer(0);  // both messages arrive in one frame
    arrives(sendsTotal({.index = 0, .bought = 20}) + sendsTotal({.index = 3, .bought = 40}));
    stage.run(0.1f);
    expect({"For all 80/100", "For all 60/100"});
}

TEST_F(Shops, TheDiscountShopAndThePirateTraderShowTheTimeLeft) {
    open("CCDiscountShopDialog");
    G::s_activityDiscountShop.endTime = uint32_t(Clock::now() + 3600);
    stage.run(1.1f);
    EXPECT_TRUE(stage.mentions("0:59:5"));
    closeScreens();
    open("CPariteBusinessDialog");
    G::pariteBusiness.endTime = uint32_t(Clock::now() + 3600);
    stage.run(1.1f);
    EXPECT_TRUE(stage.mentions("Leaves in 0d 00h 59m 5"));
}

TEST_F(Shops, TheDiscountShopClosesWhenTheSaleEndsByTheServersClock) {
    open("CCDiscountShopDialog");
    G::s_serverTimeDeltaT = 4 * 86400;  // The server's clock is four days ahead, and the sale takes only three.
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("CCDiscountShopDialog"));
}

TEST_F(Shops, TheDiscountShopClosesWhenTheSaleEnds) {
    open("CCDiscountShopDialog");
    arrives(sendsPacksOfSale(Clock::now()));
    stage.run(1.2f);
    EXPECT_FALSE(stage.shows("CCDiscountShopDialog"));
}

TEST_F(Shops, TheDiscountShopStaysClosedUntilThePacksOfTheNewSaleArrive) {
    stage.server("unanswered(C_2_S_ACTIVITY_INFO)");  // The packs of the new sale don't arrive yet.
    arrives(sendsPacksOfSale(Clock::now()));          // This sale has just ended.
    constexpr bool isMainCity = true;
    auto* hud = add(stage.scene(), make<CCGamePublicWidget>(isMainCity));
    const uint32_t newEnd = uint32_t(Clock::now() + 9 * 86400);
    arrives(sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = Activity::DiscountShop, .endTime = newEnd}));
    Openers::menuDiscountShopCallback(*hud);  // the player taps the icon of the shop
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCDiscountShopDialog"));
    arrives(sendsPacksOfSale(newEnd));
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("CCDiscountShopDialog"));
}

TEST_F(Shops, APackCanBeOrderedEvenIfOthersBuySomeDuringTheTap) {
    open("CCDiscountShopDialog");
    stage.touchDown(FirstPack);
    arrives(sendsTotal({.index = 0, .bought = 20}));
    stage.run(0.2f);
    expect({"For all 80/100"});
    stage.touchUp(FirstPack);
    EXPECT_TRUE(stage.shows(Question));
}

TEST_F(Shops, APackAboveThePlayersLevelOrVipLevelCannotBeBought) {
    using Pack = G::DiscountShopItem;
    for (const auto& [needed, own] :
         {std::pair{&Pack::level, G::mainLevel()}, {&Pack::viplevel, int(G::charInfo.vipLevel)}}) {
        for (const int level : {own + 1, own}) {
            G::s_activityDiscountShopItems.at(0).*needed = level;
            open("CCDiscountShopDialog");
            stage.tap(FirstPack);
            EXPECT_EQ(stage.shows(Question), level == own);
            closeScreens();
        }
    }
}

TEST_F(Shops, TheMessageAboutABoughtPackNamesItsContents) {
    G::s_activityDiscountShopItems.at(0).reward = {SeventySilver};
    open("CCDiscountShopDialog");
    stage.tap(FirstPack);
    tap("OK");
    stage.run(0.1f);
    expect({"The pack is yours", "You have drawn Silver*70"});
}

TEST_F(Shops, HoldingThePictureOfAPackShowsItsContents) {
    G::s_activityDiscountShopItems.at(1).reward = {SeventySilver};
    open("CCDiscountShopDialog");
    const CCPoint picture = stage.placeOf("Image/Item/LB004.png");  // of the second pack
    stage.touchDown(picture);
    expect({"Silver*70"});
    stage.touchUp(picture);
    EXPECT_FALSE(stage.shows("Silver*70"));
}

TEST_F(Shops, TwoPacksBoughtInQuickSuccessionAreBothAnnounced) {
    G::s_activityDiscountShopItems.at(0).reward = {SeventySilver};
    G::s_activityDiscountShopItems.at(3).reward = {EightySilver};
    open("CCDiscountShopDialog");
    stage.moveServer(1);
    for (const CCPoint pack : {FourthPack, FirstPack}) {
        stage.tap(pack);
        stage.run(0.4f);
        stage.tap("OK");
    }
    stage.run(2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "For you 1/2"), 2);  // of each of the two packs, one is left
    expect({"You have drawn Silver*70", "You have drawn Silver*80"});
}

TEST_F(Shops, APackScrolledUnderTheTitleIgnoresTaps) {
    open("CCDiscountShopDialog");
    dragVia({300, 100}, {300, 150}, {300, 400});
    stage.run(0.4f);
    const CCPoint hiddenPart{220, 400}, shownPart{220, 380};
    stage.tap(hiddenPart);
    EXPECT_FALSE(stage.shows(Question));
    stage.tap(shownPart);
    EXPECT_TRUE(stage.shows(Question));
}

TEST_F(Shops, APackCannotBeBoughtWithTooLittleGold) {
    open("CCDiscountShopDialog");
    G::charInfo.gold = 79;  // The pack costs 80.
    stage.tap(FirstPack);
    expect({"Buy this pack for 80 gold?"});
    tap("OK");
    expect({"You do not have enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DiscountShopGiftBuy>());
    G::charInfo.gold = 80;  // The player has recharged.
    stage.tap(FirstPack);
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DiscountShopGiftBuy>());
}

TEST_F(Shops, ASecondOrderForAPackShowsThatTheFirstIsStillRunning) {
    open("CCDiscountShopDialog", "unanswered(C_2_S_DISCOUNT_SHOP_GIFT_BUY)");
    stage.tap(FirstPack);
    tap("OK");
    stage.tap(FirstPack);
    EXPECT_FALSE(stage.shows(Question));
    expect({"Your last order is still being carried out"});
}

TEST_F(Shops, EquipmentCanBeBoughtWithPurpleJades) {
    open("CCSuperBusinessDialog", "player.jades[1] = 100");
    expect({"Purple sword", "60", "100"});  // the selected item, its price, and the player's jades
    tap("Buy");
    expect({"Pay 60 purple jades for [Purple sword]?"});
    tap("OK");
    expect({"40", "[Purple sword]"});
    EXPECT_EQ(G::charInfo.storageUsed, stored + 1);
}

TEST_F(Shops, ThreePurpleJadesCanBeTurnedIntoOneAmber) {
    open("CCSuperBusinessDialog", "player.jades = { 32, 0 }");
    tap("Make amber");
    tap("Most");
    tap("OK");
    EXPECT_EQ(G::clientPurpleNum, 32 - 10 * 3);
    EXPECT_EQ(G::clientOrangeNum, 10);
    expect({"2", "10"});  // The screen shows both new numbers.
    expect({"amber jades: 10"});
}

TEST_F(Shops, EquipmentCannotBeBoughtWithTooFewPurpleJades) {
    open("CCSuperBusinessDialog", "player.jades[1] = 59");
    tap("Buy");  // The sword costs 60 jades.
    expect({"Not enough purple jades"});
    G::clientPurpleNum = 60;
    tap("Buy");
    EXPECT_TRUE(stage.shows(Question));
}

TEST_F(Shops, AnAmberSwordCostsAmberJades) {
    open("CCSuperBusinessDialog");
    const CCPoint amberSword{240, 165};
    stage.tap(amberSword);
    G::clientOrangeNum = 39;
    tap("Buy");
    expect({"Not enough orange jades"});
    G::clientOrangeNum = 40;
    tap("Buy");
    expect({"Pay 40 amber jades for [Amber sword]?"});
}

TEST_F(Shops, TheJadeMerchantDescribesTheTappedItem) {
    open("CCSuperBusinessDialog");
    const CCPoint secondSword{240, 165}, armour{60, 295};
    stage.tap(secondSword);
    expect({"Amber sword"});
    stage.tap(armour);
    expect({"Purple mail"});
}

TEST_F(Shops, TheJadeMerchantAlsoExchangesMaterials) {
    open("CCSuperBusinessDialog");
    tap("Materials");
    expect({"CCMaterialExchangeDialog"});
    EXPECT_FALSE(stage.shows("CCSuperBusinessDialog"));
}

TEST_F(Shops, EquipmentCanBeBoughtEvenIfAJadeExchangeGotNoReply) {
    open("CCSuperBusinessDialog", "unanswered(C_2_S_EXCHANGE_JADE_ORANGE)");
    tap("Make amber");
    tap("OK");
    stage.run(0.4f);
    tap("Buy");
    tap("OK");
    expect({"[Purple sword]"});
}

TEST_F(Shops, TheExchangeRateOfJadesIsRequestedAgainIfTheFirstRequestIsLost) {
    G::s_jadeInfo = {};  // The game doesn't know the rate yet.
    lose(stage, C_2_S_SHOW_JADES_NUM);
    open("CCSuperBusinessDialog");
    stage.run(Timeout);
    tap("Make amber");
    stage.run(0.2f);
    expect({"Turn 3 purple jades into 1 amber?"});
}

TEST_F(Shops, ARefusedPurchaseOfEquipmentShowsNoSuccessMessage) {
    const Packet_S2C_BuyEquipment refused{.result = 1};
    open("CPariteBusinessDialog", on(C_2_S_BUY_EQUIPMENT, sends(S_2_C_BUY_EQUIPMENT, refused)));
    tap("Buy");
    tap("OK");
    const uint32_t purpleSword = 205;
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyEquipment>().itemId, purpleSword);
    EXPECT_FALSE(stage.shows("[Purple sword]"));
}

}  // namespace
