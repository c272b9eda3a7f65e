// Tests the different ways to pay, and the month cards.

#include "state/recharge.h"

#include <algorithm>
#include <filesystem>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/recharge/OrderLink.h"
#include "features/recharge/PayChannel.h"
#include "features/recharge/PayMobile.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/event_details.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "support/BadWeb.h"
#include "support/PlayerTest.h"
#include "web/UserHttp.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Gives the player these month cards. They end in so many seconds. He has never bought a card without a time.
std::string givesCards(std::optional<int> silver, std::optional<int> golden = {}) {
    const auto end = [](std::optional<int> left) { return left ? int32_t(Clock::now() + *left) : 0; };
    const Packet_S2C_MonthCardInfo cards{.endTime1 = end(silver), .endTime2 = end(golden)};
    return "player.monthCards = { { ends = " + to_str(cards.endTime1) + " }, { ends = " + to_str(cards.endTime2) +
           " } } " + sends(S_2_C_MONTH_CARD_INFO, cards) + " ";
}

struct Paying : VeteranTest {
    static constexpr uint32_t GoldPerCoin = 10;
    // The call that opens the payment service of the app store. Its values are the account, the server, two names, and
    // the type and price of a month card.
    static constexpr char OpensAppStore[] = "payFromSdk(77, 1, veteran, veteran, 0, 0)";

    // The phone's application tells the game which ways to pay it offers. This is one word, like "webpay", or a list
    // with four fields for each way: the caption of its button, the kind of card, 0 for a link or 1 for a form, and the
    // service.
    void offerWaysToPay(const std::string& ways) { stage.device.answers["getChanelPlatFormPay"] = ways; }
    static constexpr char Link[] = "Link,9,0,web", Card[] = "Card,0,1,szfmobile";

    Paying() {
        GameUserData::s_vornId = "77";
        GameUserData::s_loginname = MyThread::username = "veteran";
        GameUserData::s_serverInfo = GameServerInfo{{"1"}};
        MyThread::SERVER_ID = "1";
        G::current_chanel_flag = "vorn";
        stage.device.answers["getVornId"] = "known";
        askBeforePayments();
    }
    ~Paying() override {
        payInAppStore();
        PayMobile::szcardid = PayMobile::szcardpw = PayMobile::szcardamount = "";
    }
    // The game either asks the player whether he wants to pay, or opens the payment service of the app store at once.
    static void askBeforePayments() { G::s_isUserOurPay_to_OtherSDKState = 1; }
    static void payInAppStore() { G::s_isUserOurPay_to_OtherSDKState = 0; }

    // Makes the game request the player's account again. It remembers his account on each server, even from earlier
    // tests. So this moves him to a server that no test has used.
    static void forgetAccount() {
        static int lastServer = 100;
        MyThread::SERVER_ID = to_str(++lastServer);
    }
    // Offers these ways to pay. The player taps "Recharge", and confirms.
    void pay(const std::string& ways, const Purchase& purchase = {}) {
        stage.device.calls.clear();
        offerWaysToPay(ways);
        CCRechargeManage::recharge(purchase);
        stage.run(0.3f);
        tap("OK");
    }
    // Returns the links that the game has opened in the browser.
    std::vector<std::string> links() const {
        std::vector<std::string> all;
        for (const std::string& call : stage.device.calls)
            if (call.starts_with("toPay(")) all.push_back(call.substr(6, call.size() - 7));
        return all;
    }
    // Opens the link like a browser. Returns how much gold the player has received.
    uint32_t follow(const std::string& link, std::vector<std::string> headers = {}) {
        const uint32_t before = G::charInfo.gold;
        Transfer::start({"GET", link, std::move(headers), ""}, [](const WebReply&) {});
        stage.run(0.3f);
        return G::charInfo.gold - before;
    }
    // Taps, but lets no time pass.
    void touch(CCPoint at) { stage.touchDown(at), stage.touchUp(at); }
    // Taps twice in the same frame, before the game can react.
    void doubleTap(CCPoint at) { touch(at), touch(at); }
    // Taps four times within a second.
    void keepTapping(CCPoint at) {
        for (const float pause : {0.1f, 0.2f, 0.6f, 0.1f}) touch(at), stage.run(pause);
    }
};

TEST_F(Paying, TheAppStoresPaymentOpensWithoutAConfirmationDialog) {
    payInAppStore();
    CCRechargeManage::recharge();  // the player taps "Recharge"
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_TRUE(stage.device.wasCalled(OpensAppStore));
}

TEST_F(Paying, EachPaymentServiceReceivesAccountAndServerInItsOwnFormat) {
    // The device calls the player's account "known", and the web service calls it "asked". His login name and his role
    // are both called "veteran".
    stage.server("page('/mobilepay/logincheck', function() return { status = 1, data = 'asked' } end)");
    // The same server has two numbers. Some services get the first, and others the second.
    MyThread::SERVER_ID = "6";
    GameUserData::s_serverInfo = GameServerInfo{{"12"}};
    const struct {
        const char *way, *channel;
        Purchase purchase;
        const char* call;
    } cases[] = {
        {"other_sdk", "tamselSdk", {}, "pay_tamselSdk(veteran, 6, veteran)"},
        {"other_sdk", "zarvotg", {}, "useOtherPaySDK(known, 6, veteran)"},
        {"other_sdk", "vorn", {.asksWebForAccount = true}, "useOtherPaySDK(asked, 6, veteran)"},
        // Unless the phone offers "other_sdk", these two channels have a service of their own.
        {"webpay", "KEPdumalzarvo", {}, "openPaySdk(veteran,12,veteran)"},
        {"", "zarvotg", {.monthCardType = 2, .price = 68}, "openPaySdk(veteran,12,veteran,68,2)"},
    };
    for (const auto& [way, channel, purchase, call] : cases) {
        G::current_chanel_flag = channel;
        pay(way, purchase);
        EXPECT_TRUE(stage.device.wasCalled(call)) << call;
        EXPECT_TRUE(links().empty()) << call;
    }
}

TEST_F(Paying, AGuestPaysUnderHisLoginNameBecauseHeHasNoAccount) {
    const std::string findsNoAccount = "page('/mobilepay/logincheck', function() return { status = 1, data = '' } end)";
    stage.server(findsNoAccount);
    forgetAccount();
    pay("other_sdk", {.asksWebForAccount = true});
    EXPECT_TRUE(stage.device.wasCalled("useOtherPaySDK(veteran, " + MyThread::SERVER_ID + ", veteran)"));
}

// The connection breaks while the game still asks for the account, and the player logs in again as somebody else.
TEST_F(Paying, AnUnfinishedPaymentIsDroppedWhenAnotherPlayerLogsIn) {
    offerWaysToPay("other_sdk");
    const auto startPaying = [this] {
        CCRechargeManage::recharge({.asksWebForAccount = true});
        stage.run(0.3f);
        touch(stage.placeOf("OK"));
    };
    forgetAccount();
    startPaying();
    CCDirector::shared().purge();  // closes all screens
    CCDirector::shared().runScene(make<CCScene>());
    MyThread::username = "newcomer";
    stage.frame();
    startPaying();
    stage.run(1);
    std::vector<std::string> orders;
    for (const std::string& call : stage.device.calls)
        if (call.starts_with("useOtherPaySDK(")) orders.push_back(call);
    // Only the second player has ordered.
    EXPECT_EQ(orders, std::vector{"useOtherPaySDK(newcomer, " + MyThread::SERVER_ID + ", newcomer)"});
}

TEST_F(Paying, ADoubleTapOnAPaymentMethodOpensOnlyOneLink) {
    forgetAccount();  // so the game must first request the account, before it opens the link
    pay(Link);
    doubleTap(stage.placeOf("Link"));
    stage.run(0.3f);
    EXPECT_EQ(links().size(), 1u);
    EXPECT_FALSE(stage.shows("PayChannel"));  // the list of methods has closed
}

TEST_F(Paying, AnIncompletePaymentMethodIsNotListed) {
    pay(std::string(Link) + ",Half,1");  // "Half" has only two of the four fields
    expect({"Link"});
    EXPECT_FALSE(stage.shows("Half"));
}

TEST_F(Paying, AnotherMethodCanBeChosenAfterOneThatDoesNotWork) {
    const char *neitherLinkNorForm = "Idle,1,2,x", *withoutAmounts = "Card,0,1,lost";
    stage.server("page('/mobilepay/amountlist', function() return '', {}, -1 end)");  // no reply
    pay(std::string(neitherLinkNorForm) + "," + withoutAmounts + "," + Link);
    tap("Idle");
    tap("Card");
    EXPECT_FALSE(stage.shows("PayMobile"));
    tap("Link");
    EXPECT_EQ(links().size(), 1u);
}

TEST_F(Paying, AfterAnEmptyReplyTheAmountsToPayAreRequestedAgain) {
    const char* waitIndicator = "CCProgress";
    const auto chooseCard = [&](const std::string& reply) {
        stage.server("page('/mobilepay/amountlist', function() return '" + reply + "' end)");
        pay("Card,0,1,newservice");  // the game remembers the amounts of other services from earlier tests
        touch(stage.placeOf("Card"));
        EXPECT_TRUE(stage.shows(waitIndicator));
        stage.run(0.3f);
        EXPECT_FALSE(stage.shows(waitIndicator));
    };
    chooseCard("");
    EXPECT_FALSE(stage.shows("30 coins : 300 gold"));
    tap(CloseDialog);
    chooseCard("[30,300]");
    expect({"Red phone card", "30 coins : 300 gold"});
}

// While Java opens a payment service, the game stands still for some seconds, and handles the taps later.
struct SlowPaymentServices : Paying {
    int orders = 0;

    SlowPaymentServices() {
        Java::answerWith([this](const Java::Call& call) -> std::optional<Java::Value> {
            if (call.method == "getChanelPlatFormPay") return std::string("webpay");
            if (call.method != "payFromSdk" && call.method != "toPay") return std::nullopt;
            ++orders;
            Clock::advance(3);
            return Java::Value();
        });
    }
};

TEST_F(SlowPaymentServices, FurtherTapsInTheAppStoresEditionDoNotOrderAgain) {
    payInAppStore();
    // The player taps "Recharge" three times.
    for (int tap = 0; tap < 3; ++tap) CCRechargeManage::recharge();
    EXPECT_EQ(orders, 1);
}

TEST_F(SlowPaymentServices, FurtherTapsOnTheConfirmationDoNotOrderAgain) {
    CCRechargeManage::recharge();  // the player taps "Recharge"
    stage.run(0.5f);
    const CCPoint ok = stage.placeOf("OK");
    for (int time = 0; time < 3; ++time) {
        touch(ok);
        CCRechargeManage::recharge();  // opens the confirmation again, at the same place
    }
    EXPECT_EQ(orders, 1);
}

TEST_F(Paying, SeveralQuickTapsOnRechargeOpenTheAppStoreOnce) {
    payInAppStore();
    open("CVIPPay");
    keepTapping(stage.placeOf("Recharge"));
    EXPECT_EQ(std::ranges::count(stage.device.calls, OpensAppStore), 1);
}

// Each link names the order, and ends with a signature: the hash of the order's values and a secret key.
struct PaymentLinks : Paying {
    // Returns the link with these fields. `values` are all values after the server, before they are escaped.
    static std::string signedLink(const std::string& channel, const std::string& fields, const std::string& values) {
        return Settings::get("web_pay_address") + "/mobilepay/order?agent=" + channel + "&game=kep&server_id=1" +
               fields + "&sign=" +
               CCGameSysTools::getMD5String(channel + "kep1" + values + Settings::get("card_pay_signing_key"));
    }
};

TEST_F(PaymentLinks, TheLinkToThePaymentPageIsSignedBeforeItsValuesAreEscaped) {
    GameUserData::s_vornId = "a/b c";
    const std::string time = std::to_string(Clock::now());
    pay("webpay");
    const std::string account = "a/b c", names = "veteranveteran", gameAndServer = "kep1",
                      channelAndSystem = "vornandroid";
    const std::string sign = CCGameSysTools::getMD5String(account + names + gameAndServer + time + channelAndSystem +
                                                          Settings::get("web_pay_signing_key"));
    EXPECT_EQ(links(), std::vector{Settings::get("web_pay_address") +
                                   "/Mobpay/index/serverid/1/gameid/kep/username/a%2Fb%20c/login_name/veteran"
                                   "/role_name/veteran/agent/vorn/client/android/time/" +
                                   time + "/sign/" + sign});
}

TEST_F(PaymentLinks, ThePaymentPageBringsGoldAndTheNextVipLevel) {
    EXPECT_EQ(G::accinfo.vipLevel, 9);  // the next level is 200 gold away
    pay("webpay");
    const std::string accountNameAndServer = "77,veteran,1";
    EXPECT_TRUE(stage.device.wasCalled("setPayInfo(" + accountNameAndServer + ")"));  // so the phone knows who pays
    ASSERT_EQ(links().size(), 1u);
    EXPECT_EQ(follow(links()[0]), 100 * GoldPerCoin);  // the page sells 100 coins
    EXPECT_EQ(G::accinfo.vipLevel, 10);
}

TEST_F(PaymentLinks, ALinkForAnAmountNamesTheAmountAndTheService) {
    const char* signedValues = "veteranveteran30alimobile";
    EXPECT_EQ(OrderLink::ofAmount("30", "alimobile"),
              signedLink("vorn", "&username=veteran&login_name=veteran&amount=30&paytype=alimobile", signedValues));
}

// These links always order 100 coins.
TEST_F(PaymentLinks, ALinkForAChannelNamesTheKindOfCardAndTheMonthCard) {
    const char* noAccount = "";  // so the link contains his login name twice
    const char *kindOfCard = "9", *signedValues = "veteranveteran100vorn9";
    EXPECT_EQ(
        OrderLink::ofChannel(noAccount, kindOfCard, Purchase::OfGold),
        signedLink("vorn", "&username=veteran&login_name=veteran&amount=100&paytype=vorn&cardtype=9", signedValues) +
            "&month_card_type=-1");  // no month card
}

TEST_F(PaymentLinks, ALinkForTheTandroChannelContainsThePlayersPassword) {
    stage.device.answers["getVornPw"] = "p&w!";
    G::current_chanel_flag = "tandro";
    const char* signedValues = "77veteran100tandro9p&w!";  // 100 is the amount in every link for a channel
    const std::string link = signedLink("tandro",
                                        "&username=77&login_name=veteran&amount=100&paytype=tandro&cardtype=9"
                                        "&privatefield=p%26w!",
                                        signedValues);
    const char *account = "77", *kindOfCard = "9";
    const int goldenMonthCard = 2;
    EXPECT_EQ(OrderLink::ofChannel(account, kindOfCard, Purchase::OfGold), link);
    EXPECT_EQ(OrderLink::ofChannel(account, kindOfCard, goldenMonthCard), link + "&month_card_type=2");
    EXPECT_EQ(follow(link), 100 * GoldPerCoin);
}

// Checks the sample server, on which other tests rely.
// If the connection breaks before the answer, Java's web client may repeat the request by itself. The order number is
// then the same, and the player must get the gold only once.
TEST_F(PaymentLinks, APaymentWithARepeatedOrderNumberBringsGoldOnlyOnce) {
    const std::string link = OrderLink::ofAmount("30", "alimobile");
    EXPECT_EQ(follow(link, {"Order: 1"}), 30 * GoldPerCoin);
    EXPECT_EQ(follow(link, {"Order: 1"}), 0u);
    EXPECT_EQ(follow(link, {"Order: 2"}), 30 * GoldPerCoin);
}

// The form for a payment by phone card, which has a number and a password, or by wallet.
struct PaymentForm : Paying {
    enum Kind { PhoneCard = 2, ByWallet = 3 };  // the last of three kinds of phone cards, and the first other kind
    // 30 coins buy 300 gold, and 50 buy 500. The first amount is selected until the player chooses another.
    static constexpr char Amounts[] = R"(["30","300","50","500"])";
    static constexpr char ListOfAmounts[] = "PayList1";
    static constexpr CCPoint Submit{400, 55}, AmountBox{430, 315};

    CCNode* openForm(Kind kind, const std::string& amounts = Amounts) {
        return addToScene(make<PayMobile>(kind, amounts));
    }
    void typeCard(const char* number, const char* password) {
        const CCPoint numberField{430, 265}, passwordField{430, 215};
        stage.tap(numberField);
        stage.type(number);
        stage.tap(passwordField);
        stage.type(password);
    }
};

TEST_F(PaymentForm, APhoneCardNeedsItsNumber) {
    openForm(PhoneCard);
    stage.tap(Submit);
    expect({"Please enter the card number"});
}

TEST_F(PaymentForm, APhoneCardBringsTheGoldForTheChosenAmount) {
    const uint32_t gold = G::charInfo.gold;
    openForm(PhoneCard);
    expect({"Green phone card", "30 coins : 300 gold"});
    stage.tap(AmountBox);
    tap("50 coins : 500 gold");
    EXPECT_FALSE(stage.shows(ListOfAmounts));
    typeCard("1234", "secret");
    tap(Submit);
    expect({"Bought"});
    EXPECT_EQ(G::charInfo.gold, gold + 500);
}

TEST_F(PaymentForm, ADoubleTapSubmitsAPhoneCardOnlyOnce) {
    openForm(PhoneCard);
    typeCard("1234", "secret");
    doubleTap(Submit);
    stage.run(0.3f);
    EXPECT_EQ(stage.asked.size(), 1u);
    expect({"Bought"});
}

TEST_F(PaymentForm, SeveralQuickTapsDoNotSubmitAPhoneCardAgain) {
    openForm(PhoneCard);
    typeCard("1234", "secret");
    keepTapping(Submit);
    expect({"Bought"});  // a second order would be refused, because the card is used up
}

TEST_F(PaymentForm, AReopenedFormShowsTheLastPhoneCard) {
    openForm(PhoneCard);
    stage.tap(AmountBox);
    tap("50 coins : 500 gold");
    typeCard("1234", "secret");
    tap(Submit);
    tap(CloseDialog);
    openForm(PhoneCard);
    expect({"1234", "50 coins : 500 gold"});
    expect({"******"});  // the password
}

TEST_F(PaymentForm, AUsedPhoneCardIsNotAccepted) {
    openForm(PhoneCard);
    typeCard("1234", "secret");
    tap(Submit);
    tap(CloseDialog);
    openForm(PhoneCard);  // still contains this card
    tap(Submit);
    expect({"The order was not accepted"});
}

TEST_F(PaymentForm, TheSuccessMessageForAPhoneCardAppearsEvenIfItsFormIsClosed) {
    CCNode* form = openForm(PhoneCard);
    typeCard("1234", "secret");
    touch(Submit);
    form->removeFromParent();
    stage.run(0.3f);
    expect({"Bought"});
}

TEST_F(PaymentForm, PayingByWalletOpensALinkForTheShownAmount) {
    // The amounts may also arrive in this form. The second one lacks the gold, so the game leaves it out.
    openForm(ByWallet, R"({"data":[{"rmb":"20","gold":"200"},{"rmb":"9"}]})");
    expect({"20 coins : 200 gold"});
    EXPECT_FALSE(stage.shows("Card number"));
    stage.tap(Submit);
    ASSERT_EQ(links().size(), 1u);
    EXPECT_EQ(follow(links()[0]), 200u);
}

TEST_F(PaymentForm, TheSubmitButtonAlsoClosesTheOpenListOfAmounts) {
    openForm(ByWallet);
    stage.tap(AmountBox);
    stage.run(0.1f);
    ASSERT_TRUE(stage.shows(ListOfAmounts));
    stage.tap(Submit);
    EXPECT_FALSE(stage.shows(ListOfAmounts));
    EXPECT_EQ(links().size(), 1u);
}

TEST_F(PaymentForm, NothingCanBeOrderedIfTheAmountsAreUnreadable) {
    openForm(ByWallet, "no list, 30, 300");
    stage.tap(Submit);
    EXPECT_TRUE(links().empty());
}

TEST_F(PaymentForm, SeveralQuickTapsOpenOnlyOneLinkToTheWallet) {
    openForm(ByWallet);
    keepTapping(Submit);
    EXPECT_EQ(links().size(), 1u);
}

TEST_F(SlowPaymentServices, FurtherTapsInThePaymentFormDoNotOrderAgain) {
    addToScene(make<PayMobile>(PaymentForm::ByWallet, PaymentForm::Amounts));
    for (int time = 0; time < 3; ++time) touch(PaymentForm::Submit);
    EXPECT_EQ(orders, 1);
}

// The game saves which phone cards it has submitted. If a reply gets lost, or the player closes the game before it
// comes, the service may have used the card already.
struct SubmittedPhoneCards : PaymentForm {
    static constexpr char Refused[] = "The order was not accepted",
                          MaybeUsed[] = "This card may have been used. Check your gold.";
    static constexpr uint32_t GoldOfCard = 300;  // for the amount that the form selects first

    const std::string storage = testing::TempDir() + "cards/";

    SubmittedPhoneCards() {
        std::filesystem::create_directories(storage);
        Files::setStorage(storage);
    }
    ~SubmittedPhoneCards() override {
        Files::setStorage("");
        std::filesystem::remove_all(storage);
    }
    // Submits a card after a restart of the game. Returns the gold that the player gets.
    uint32_t submit(const char* number) {
        PayMobile::szcardid = PayMobile::szcardpw = "";
        openForm(PhoneCard);
        typeCard(number, "secret");
        const uint32_t gold = G::charInfo.gold;
        tap(Submit);
        stage.run(2);
        return G::charInfo.gold - gold;
    }
    uint32_t submitAndLoseTheReply(const char* number) {
        const BadWeb lost("/mobilepay/order", BadWeb::Silence);
        return submit(number);
    }
};

TEST_F(SubmittedPhoneCards, AfterALostReplyTheNextTryWarnsThatThePhoneCardMayBeUsedUp) {
    EXPECT_EQ(submitAndLoseTheReply("1234567"), GoldOfCard);
    EXPECT_FALSE(stage.shows(Refused));
    EXPECT_EQ(submit("1234567"), 0u);
    expect({MaybeUsed});
}

TEST_F(SubmittedPhoneCards, ACardIsNeverCalledRefusedIfTheDiskWasFull) {
    std::filesystem::create_directory(storage + "sentcards.part");  // so the game can't save the card
    EXPECT_EQ(submitAndLoseTheReply("7654321"), GoldOfCard);
    EXPECT_EQ(submit("7654321"), 0u);  // the card is used up
    EXPECT_FALSE(stage.shows(Refused));
}

TEST_F(SubmittedPhoneCards, ARefusedCardIsRefusedAgainWithoutAWarning) {
    const char* invalid = "0000777";  // the sample server refuses cards that begin with 0000
    submit(invalid);
    expect({Refused});
    submit(invalid);
    expect({Refused});
    EXPECT_FALSE(stage.shows(MaybeUsed));
}

TEST_F(SubmittedPhoneCards, TheNumberOfACardIsNotSavedInTheClear) {
    submit("1234567");
    const std::string saved = Files::readAt(storage + "sentcards").value_or("");
    EXPECT_FALSE(saved.empty());
    EXPECT_EQ(saved.find("1234567"), std::string::npos);
}

struct PhoneCardService : Paying {
    static constexpr char OwnServer[] = "1", OtherServer[] = "2";  // the player has no role on the second one
    // Pays 30 coins by card, always the same one. Returns `UserHttp::Done` if the service accepts the card, and
    // otherwise `Failed`.
    int32_t payByCard(const std::string& server) {
        int32_t result = -1;
        UserHttp::payMobile(server, "veteran", "veteran", "30", 0, "1234", "secret",
                            [&](int32_t code) { result = code; });
        stage.run(0.3f);
        return result;
    }
};

// Checks the sample server, on which other tests rely.
TEST_F(PhoneCardService, APhoneCardCannotPayTwiceEvenAfterTheSampleServerRestarts) {
    const uint32_t gold = G::charInfo.gold;
    EXPECT_EQ(payByCard(OwnServer), UserHttp::Done);
    EXPECT_EQ(G::charInfo.gold, gold + 30 * GoldPerCoin);
    stage.restartServer();
    logIn("veteran");
    EXPECT_EQ(payByCard(OwnServer), UserHttp::Failed);
    EXPECT_EQ(G::charInfo.gold, gold + 30 * GoldPerCoin);
}

// Checks the sample server, on which other tests rely.
TEST_F(PhoneCardService, AFailedPaymentDoesNotUseUpThePhoneCard) {
    const uint32_t gold = G::charInfo.gold;
    EXPECT_EQ(payByCard(OtherServer), UserHttp::Failed);
    EXPECT_EQ(G::charInfo.gold, gold);
    EXPECT_EQ(payByCard(OwnServer), UserHttp::Done);
}

// The player pays in each way that the game supports. Behind the payment services, the sample server books his order.
struct WaysToPay : PaymentForm {
    struct Way {
        const char *ways, *channel, *choice;  // the player taps `choice` in the list of ways
        uint32_t coins;                       // that he pays if he doesn't change the amount
        bool sellsMonthCards;
    };
    static constexpr char AppStore[] = "the app store's service",
                          Choice[] = "Link,9,0,web,Card,0,1,szfmobile,Wallet,3,1,alimobile";
    static constexpr Way All[] = {
        {AppStore, "vorn", "", 100, true},          {"webpay", "vorn", "", 100, true},
        {"webpay", "zarvotg", "", 100, true},       {Choice, "vorn", "Link", 100, true},
        {Choice, "tandro", "Link", 100, true},      {"other_sdk", "vorn", "", 100, false},
        {"other_sdk", "tamselSdk", "", 100, false}, {Choice, "vorn", "Card", 30, false},
        {Choice, "vorn", "Wallet", 30, false},      {Card, "vorn", "Card", 30, false},
    };
    int cards = 0;

    void offer(const Way& way) {
        way.ways == AppStore ? payInAppStore() : askBeforePayments();
        G::current_chanel_flag = way.channel;
        offerWaysToPay(way.ways);
    }
    // Confirms the payment, chooses the way, and fills in the form, as far as the game asks for it. Returns the gold
    // that the player gets.
    uint32_t finishPayment(const Way& way) {
        const uint32_t before = G::charInfo.gold;
        if (way.ways != AppStore) tap("OK");
        if (*way.choice && stage.shows(way.choice)) tap(way.choice);
        if (stage.shows("Card number")) typeCard(std::to_string(++cards).c_str(), "secret");
        if (stage.shows("PayMobile")) tap(Submit), tap(CloseDialog);
        if (stage.shows("PayChannel")) tap(CloseDialog);
        carryOutOrders();
        return G::charInfo.gold - before;
    }
    // Carries out the orders that the game has passed to the phone's application, either as links or as calls of a
    // payment service.
    void carryOutOrders() {
        for (const std::string& link : links()) follow(link);
        for (const std::string& call : std::exchange(stage.device.calls, {})) {
            const size_t bracket = call.find('(');
            const std::string service = call.substr(0, bracket);
            auto values = CCDataTools::mySplit(call.substr(bracket + 1, call.size() - bracket - 2), ',');
            for (std::string& value : values) value = CCDataTools::trim(value);
            values.resize(6, "0");  // an order of gold may lack the type and the price of a month card
            if (service == "payFromSdk") bookOrder(values[1], values[2], values[5], values[4]);
            if (service == "openPaySdk") bookOrder(values[1], values[0], values[3], values[4]);
            if (service == "useOtherPaySDK") bookOrder(values[1], values[2]);
            if (service == "pay_tamselSdk") bookOrder(values[1], values[0]);
        }
    }
    void bookOrder(const std::string& server, const std::string& login, const std::string& price = "0",
                   const std::string& cardType = "0") {
        const std::string sign =
            CCGameSysTools::getMD5String(server + login + price + cardType + Settings::get("card_pay_signing_key"));
        follow(Settings::get("web_pay_address") + "/channel/pay?server_id=" + server + "&login_name=" + login +
               "&amount=" + price + "&paytype=" + cardType + "&sign=" + sign);
    }
};

TEST_F(WaysToPay, EachWayBringsGold) {
    for (const Way& way : All) {
        SCOPED_TRACE(way.ways + std::string(" ") + way.channel + " " + way.choice);
        offer(way);
        CCRechargeManage::recharge();
        stage.run(0.3f);
        EXPECT_EQ(finishPayment(way), way.coins * GoldPerCoin);
        stage.run(2);  // the game ignores another order in the same second
    }
}

TEST_F(WaysToPay, MonthCardsCanBeBoughtOnlyWithPaymentMethodsThatDeliverThem) {
    const struct {
        int type;
        CCPoint button;
        uint32_t price;
    } monthCards[] = {{1, {230, 65}, 30}, {2, {570, 65}, 68}};  // the silver card and the golden one
    for (const Way& way : All)
        for (const auto& [type, button, price] : monthCards) {
            SCOPED_TRACE(way.ways + std::string(" ") + way.channel + " " + way.choice);
            arrives(givesCards({}, {}));  // the player has no card yet
            offer(way);
            open("CCMonthCardDialog");
            tap(button);
            tap("OK");
            EXPECT_EQ(finishPayment(way), way.sellsMonthCards ? price * GoldPerCoin : 0);
            EXPECT_EQ(CCRechargeManage::monthCardLeft(type) > 0, way.sellsMonthCards);
            EXPECT_LE(CCRechargeManage::monthCardLeft(3 - type), 0);  // he hasn't got the other card
            if (stage.shows("CCMonthCardDialog")) tap(CloseDialog);
            stage.run(2);  // the game ignores another order in the same second
        }
}

// A month card brings gold at once, and a reward on each of 30 days.
struct MonthCards : Paying {
    static constexpr int Day = 86400;
    static constexpr CCPoint SilverCard{230, 65}, GoldenCard{570, 65};  // their buttons: "Buy" or "Claim"

    // How often the game has requested the daily reward of a month card
    int claims() const { return stage.timesSent(C_2_S_MONTH_CARD_DRAW_REWARD); }
};

TEST_F(MonthCards, TheGoldenCardCosts68CoinsAndIsValidFor30Days) {
    offerWaysToPay("webpay");
    open("CCMonthCardDialog");
    stage.tap(GoldenCard);
    expect({"Buy the golden card for 68 coins?"});
    tap("OK");
    tap("OK");  // confirms that he wants to pay
    EXPECT_FALSE(stage.shows("CCMonthCardDialog"));
    ASSERT_EQ(links().size(), 1u);
    EXPECT_TRUE(links()[0].ends_with("/month_card_type/2"));  // the golden card
    EXPECT_EQ(follow(links()[0]), 68 * GoldPerCoin);
    stage.run(2);  // now slightly less than 30 days are left
    open("CCMonthCardDialog");
    expect({"29 days left", "Not active"});  // the second text belongs to the silver card
}

TEST_F(MonthCards, TheAppStoreGetsTheCardsTypeAndPrice) {
    payInAppStore();
    open("CCMonthCardDialog");
    stage.tap(SilverCard);
    tap("OK");
    const std::string accountServerAndNames = "77, 1, veteran, veteran", typeAndPrice = "1, 30";
    EXPECT_TRUE(stage.device.wasCalled("payFromSdk(" + accountServerAndNames + ", " + typeAndPrice + ")"));
    expect({"CCMonthCardDialog"});  // it stays open
}

TEST_F(MonthCards, ADoubleTapClaimsTheDailyRewardOnce) {
    arrives(givesCards({}, 3 * Day));
    open("CCMonthCardDialog");
    const uint32_t gold = G::charInfo.gold;
    doubleTap(GoldenCard);
    stage.run(0.3f);
    EXPECT_EQ(claims(), 1);
    // The golden card's daily reward is 250 gold and a red gem.
    EXPECT_EQ(G::charInfo.gold, gold + 250);
    expect({"You receive Red gem*1"});
}

TEST_F(MonthCards, TheRewardCanBeClaimedAgainOnTheNextDay) {
    arrives(givesCards(3 * Day));
    open("CCMonthCardDialog");
    tap("Claim");
    tap("Claim");
    expect({"You have had today's rewards"});
    Clock::advance(20 * 3600);  // until the next morning
    stage.run(5);               // until the messages have disappeared
    tap("Claim");
    expect({"You receive Gold*100"});  // the silver card's daily reward
    EXPECT_FALSE(stage.shows("You have had today's rewards"));
}

TEST_F(MonthCards, ARewardCanBeClaimedAgainAfterARefusal) {
    const std::string refuses = sends(S_2_C_MONTH_CARD_DRAW_REWARD, Packet_S2C_MonthCardDrawReward{0});  // no card
    arrives(on(C_2_S_MONTH_CARD_DRAW_REWARD, refuses) + givesCards(Day));
    open("CCMonthCardDialog");
    tap("Claim");
    tap("Claim");
    EXPECT_EQ(claims(), 2);
}

TEST_F(MonthCards, TheGoldenCardsRewardCanBeClaimedAfterThatOfTheSilverCard) {
    arrives(givesCards(Day, Day));
    open("CCMonthCardDialog");
    tap(SilverCard);
    tap(GoldenCard);
    expect({"You receive Gold*250"});
}

TEST_F(MonthCards, TwoCardsClaimedQuicklyBothShowTheirRewards) {
    arrives(givesCards(Day, Day));
    open("CCMonthCardDialog");
    stage.tap(SilverCard);
    stage.run(0.05f);
    stage.tap(GoldenCard);
    stage.run(2);
    const char *silverReward = "You receive Gold*100", *goldenReward = "You receive Gold*250";
    for (const char* reward : {silverReward, goldenReward}) EXPECT_EQ(std::ranges::count(stage.texts(), reward), 1);
}

TEST_F(MonthCards, UnreadableRewardsAreLeftOut) {
    // A reward has three numbers: its kind (6 is an item), its id and its amount.
    const char *withoutAmount = "[6,16]", *number = "7", *withText = R"([6,16,"x"])", *threeSwords = "[6,1,3]";
    const std::string silverCard = std::string(R"({"reward":[)") + withoutAmount + "," + number + "," + withText + "," +
                                   threeSwords + "]}",
                      unreadableGoldenCard = "5";
    G::s_activityMonthCardInfo.text = R"({"1":)" + silverCard + R"(,"2":)" + unreadableGoldenCard + "}";
    open("CCMonthCardDialog");
    expect({"Bronze sword*3"});
}

TEST_F(MonthCards, TheDialogShowsTheDaysLeftEvenIfTheyArriveLate) {
    open("CCMonthCardDialog");
    EXPECT_FALSE(stage.shows("Claim"));
    arrives(givesCards(3 * Day + 60));  // a minute more, because the dialog counts only whole days
    stage.run(0.1f);
    expect({"3 days left", "Claim"});
    expect({"Buy"});  // the golden card, which the player doesn't have
}

TEST_F(MonthCards, TheDialogShowsHowMuchGoldTheCardsBringEvenIfTheirDetailsArriveLate) {
    G::s_activityMonthCardInfo = {};  // so the dialog must request the details
    open("CCMonthCardDialog");
    stage.run(0.1f);
    const char *silverCard = "300", *goldenCard = "680";  // 10 for each of 30 and 68 coins
    expect({silverCard, goldenCard});
}

TEST_F(MonthCards, ACardThatRunsOutCanBeBoughtAgainAtOnce) {
    arrives(givesCards(60, 3 * Day));
    open("CCMonthCardDialog");
    expect({"0 days left"});
    Clock::advance(61);
    stage.run(0.2f);
    expect({"Not active", "2 days left"});
    stage.tap(SilverCard);
    expect({"Buy the silver card for 30 coins?"});
}

TEST_F(MonthCards, ACardCannotBeBoughtBeforeItsPriceArrives) {
    G::s_activityMonthCardInfo.text = std::string("{}");  // the prices haven't arrived yet
    open("CCMonthCardDialog");
    stage.tap(SilverCard);  // makes the game request the price
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    stage.tap(SilverCard);
    expect({"Buy the silver card for 30 coins?"});
}

// The player buys a card. It becomes active before he has finished, because he has also bought it on another device.
struct MonthCardFromElsewhere : MonthCards {
    void cardArrives() {
        stage.run(0.4f);
        arrives(givesCards(30 * Day));
        stage.run(0.4f);
    }
    void startBuying(const char* ways) {
        offerWaysToPay(ways);
        open("CCMonthCardDialog");
        stage.tap(SilverCard);
    }
};

TEST_F(MonthCardFromElsewhere, ThePurchaseStopsAtTheQuestionAboutTheCard) {
    startBuying("webpay");
    cardArrives();
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // there is no further question
    EXPECT_TRUE(links().empty());
    expect({"Claim"});
}

TEST_F(MonthCardFromElsewhere, ThePurchaseStopsAtTheQuestionAboutThePayment) {
    startBuying("webpay");
    tap("OK");  // he wants this card. Now the game asks whether he wants to pay
    cardArrives();
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // there is no further question
    EXPECT_TRUE(links().empty());
    expect({"Claim"});
}

TEST_F(MonthCardFromElsewhere, ThePurchaseStopsAtTheChoiceOfAPaymentMethod) {
    startBuying(Link);
    tap("OK");  // he wants this card
    tap("OK");  // he wants to pay
    cardArrives();
    tap("Link");
    EXPECT_TRUE(links().empty());
}

TEST_F(MonthCardFromElsewhere, ThePurchaseStopsWhileTheGameRequestsTheAccount) {
    forgetAccount();  // so the game requests it before it opens the link
    startBuying(Link);
    tap("OK");  // he wants this card
    tap("OK");  // he wants to pay
    touch(stage.placeOf("Link"));
    G::s_monthCardInfo.endTime1 = int32_t(Clock::now() + 30 * Day);  // the card arrives in this moment
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("PayChannel"));
    EXPECT_TRUE(links().empty());
}

TEST_F(MonthCards, AnotherRoleDoesNotInheritTheMonthCards) {
    arrives(givesCards(3 * Day));
    Until::reached(AnotherRole);  // the player logs in with another role
    open("CCMonthCardDialog");
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(Paying, AnotherRoleDoesNotInheritTheBoughtVipGifts) {
    const Packet_S2C_BuyVipRewardGift levels1And2{.bought = 0b110};
    arrives(sends(S_2_C_BUY_VIP_REWARD_GIFT, levels1And2));
    Until::reached(AnotherRole);  // the player logs in with another role
    EXPECT_EQ(G::s_buyVipRewardGift.bought, 0u);
}

}  // namespace
