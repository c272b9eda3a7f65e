// Tests the VIP levels with their gifts, the change of the name, and the rewards for the first recharge.
#include <algorithm>

#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/login.h"
#include "net/messages/recharge.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

// The veteran has VIP level 9 and has recharged 99,800 gold. Level 10 needs 100,000 gold. The gift of level 9 costs
// 900.
struct Vip : VeteranTest {
    static constexpr CCPoint NameField{353, 238};
    static constexpr char Bought[] = "d1060.png", Claimed[] = "d892.png";                         // stamps
    static constexpr char Nine[] = "d920_09.png", One[] = "d920_01.png", Zero[] = "d920_10.png";  // digits
    static constexpr char Question[] = "CCOKDialog";  // asks the player whether to buy a gift
    static constexpr char LoginScreen[] = "CCGameChanglePlayerSence";
    void rename(const char* name) {
        stage.tap(NameField);
        stage.type(name);
        tap("Confirm");
    }
    struct Account {
        int rechargedInTotal, vipLevel;
    };
    void recharge(Account now) {
        arrives("player.counts.ever[Task.Recharge], player.vip = " + std::to_string(now.rechargedInTotal) + ", " +
                std::to_string(now.vipLevel) + " sendAccount()");
        stage.run(0.2f);
    }
};

TEST_F(Vip, TheVipDialogShowsHowMuchGoldTheNextLevelNeeds) {
    open("CVIPPay");
    expect({"VIP 9"});
    expect({"200 gold", "VIP 10", "99800/100000"});  // how much is missing for the next level
}

TEST_F(Vip, TheHighestVipLevelShowsThatThereIsNoHigherOne) {
    recharge({.rechargedInTotal = 900000, .vipLevel = 15});
    open("CVIPPay");
    expect({"VIP 15", "There is no higher level", "900000/800000"});  // VIP 15 needs 800,000 gold.
}

// Each page shows the advantages of a VIP level, like "Rank: 9".
TEST_F(Vip, ThePagesOfTheVipDialogGoFromLevel0To15) {
    open("CVIPPay");
    expect({"Rank: 9"});
    for (int i = 0; i < 10; ++i) stage.tap(NextPage);  // more taps than there are levels above 9
    expect({"Rank: 15"});
    for (int i = 0; i < 20; ++i) stage.tap(PreviousPage);
    expect({"Rank: 0"});
    EXPECT_FALSE(stage.shows("Buy"));  // Level 0 has no gift.
}

TEST_F(Vip, TheGiftOfAVipLevelCanBeBoughtOnlyOnce) {
    open("CVIPPay");
    expect({"2700", "900"});  // the old and the new price of the gift
    const uint32_t gold = G::charInfo.gold;
    tap("Buy");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 900);  // the price of the gift
    expect({"The gift is yours", "You receive VIP chest*1", Bought});
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(Vip, TheGiftOfAHigherVipLevelCanBeBoughtAfterARecharge) {
    open("CVIPPay");
    expect({Nine});  // the page shows its level in digits
    tap(NextPage);   // the gift of VIP level 10. The player has level 9.
    expect({One, Zero});
    EXPECT_FALSE(stage.shows(Nine));
    tap("Buy");
    EXPECT_FALSE(stage.shows(Question));
    recharge({.rechargedInTotal = 100500, .vipLevel = 10});
    tap("Buy");
    EXPECT_TRUE(stage.shows(Question));
}

TEST_F(Vip, ABoughtGiftIsMarkedEvenIfThePlayerTurnsThePageBeforeTheReply) {
    open("CVIPPay");
    stage.moveServer(1);
    stage.tap("Buy");
    stage.run(0.4f);
    for (const char* button : {"OK", NextPage, PreviousPage}) stage.tap(button);
    stage.run(2.2f);
    expect({"You receive VIP chest*1", Bought});
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(Vip, TheOpenVipDialogShowsANewRecharge) {
    open("CVIPPay");
    recharge({.rechargedInTotal = 99900, .vipLevel = 9});
    expect({"100 gold", "VIP 10", "99900/100000"});  // VIP 10 needs 100,000 gold.
    EXPECT_FALSE(stage.shows("99800/100000"));
}

TEST_F(Vip, ARefusedGiftShowsNoSuccessMessage) {
    open("CVIPPay", "player.gold = 0");  // The game still believes that he has gold.
    tap("Buy");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_BuyVipRewardGift>());
    EXPECT_FALSE(stage.shows("You receive VIP chest*1"));
    EXPECT_FALSE(stage.shows(Bought));
}

TEST_F(Vip, TheGiftOfAVipLevelCannotBeBoughtWithTooLittleGold) {
    open("CVIPPay");
    G::charInfo.gold = 899;  // The gift costs 900.
    tap("Buy");
    tap("OK");
    expect({"You do not have enough gold"});
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_BuyVipRewardGift>());
    G::charInfo.gold = 900;
    tap("Buy"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_BuyVipRewardGift>());
}

TEST_F(Vip, InvalidNamesOfThePlayerAreRefused) {
    open("CVIPPay");
    tap("Rename");
    // "--" is reserved for names that a merge of servers has changed.
    const struct {
        const char* name;
        bool staysInTheField;  // a special character or a blank clears the field
    } cases[] = {{"a--b", true}, {"a<b", false}, {"a b", false}};
    for (const auto& one : cases) {
        rename(one.name);
        tap("OK");  // closes the refusal
        EXPECT_EQ(stage.shows(one.name), one.staysInTheField) << one.name;
    }
    tap("Not now");
    EXPECT_FALSE(stage.shows("CChangeNameDialog"));
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_ModifyAccountName>());
}

TEST_F(Vip, ThePlayerCannotBeRenamedToHisPresentName) {
    open("CVIPPay");
    tap("Rename");
    rename("veteran");
    tap("OK");  // accepts the price
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_ModifyAccountName>());
}

TEST_F(Vip, TheNameOfAnotherPlayerIsRefusedAndStaysInTheField) {
    open("CVIPPay");
    tap("Rename");
    rename("Merged");  // another player of the sample server
    tap("OK");         // accepts the price
    expect({"This name is taken", "Merged"});
}

TEST_F(Vip, RenamingThePlayerCosts200GoldAndLogsHimInAgain) {
    open("CVIPPay", "player.gold = 200 sendStocks()");
    tap("Rename");
    rename("Li-Bai");
    stage.tap("OK");  // accepts the price
    EXPECT_TRUE(stage.until([&] { return stage.shows(LoginScreen); }));
    logIn("veteran");
    EXPECT_EQ(G::accinfo.roleName.str(), "Li-Bai");
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(Vip, TheDiceSuggestAnotherName) {
    open("CVIPPay");
    stage.server(on(C_2_S_RAND_NAME, sends(S_2_C_RAND_NAME, Protocol::Packet_S2C_RandName{.name = "Li-Bai"})));
    tap("Rename");
    expect({"Li-Bai"});
    stage.server(on(C_2_S_RAND_NAME, sends(S_2_C_RAND_NAME, Protocol::Packet_S2C_RandName{.name = "Du-Fu"})));
    const char* const dice = "f179_1.png";
    tap(dice);
    expect({"Du-Fu"});
}

TEST_F(Vip, ALateNameSuggestionDoesNotReplaceTheTypedName) {
    open("CVIPPay");
    stage.moveServer(1);
    stage.tap("Rename");  // opens the dialog, which requests a suggestion
    stage.run(0.1f);
    stage.tap(NameField);
    stage.type("Li-Bai");
    stage.run(3);  // The suggestion arrives.
    expect({"Li-Bai"});
}

TEST_F(Vip, AfterRenamingThePlayerTheGameLogsInAgainEvenIfTheReplyIsLate) {
    open("CVIPPay", "unanswered(C_2_S_MODIFY_ACCOUNT_NAME)");  // the request to rename the player
    tap("Rename");
    rename("Li-Bai");
    tap("OK");
    stage.run(Timeout);
    rename("Li-Bai");  // asks the player again. The late reply arrives before he confirms.
    stage.run(0.4f);
    arrives("local renamed = 1 send(S_2_C_MODITY_ACCOUNT_NAME, u8(renamed))");
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows(LoginScreen));
}

TEST_F(Vip, TheFirstRechargeGiftNeedsARechargeOf100Gold) {
    logIn("newcomer");  // the veteran doesn't have this event
    open("FirstRechargeDialog");
    expect({" silver ", " merit ", "100000"});
    G::accinfo.rechargeTotal = 99;
    tap("Take");
    expect({"Please recharge first"});
    tap("OK");
    G::accinfo.rechargeTotal = 100;
    const uint32_t silver = G::charInfo.silver;
    tap("Take");
    EXPECT_FALSE(stage.shows("FirstRechargeDialog"));
    EXPECT_EQ(G::charInfo.silver, silver + 100000);  // the gift
    open("FirstRechargeDialog");
    expect({"Taken"});
}

TEST_F(Vip, TheRechargeButtonsOpenThePayment) {
    for (const char* dialog : {"CVIPPay", "FirstRechargeDialog", "CSupperFirstRechargeDialog"}) {
        stage.device.calls.clear();
        open(dialog);
        tap("Recharge");
        EXPECT_TRUE(std::ranges::any_of(stage.device.calls, [](const std::string& call) {
            return call.starts_with("payFromSdk");
        })) << dialog;
        closeScreens();
        stage.run(1);  // Otherwise the game would ignore the next tap as a double tap.
    }
}

// There are two gifts for large recharges. The first one needs 100,000 gold, and the second one 101,000.

TEST_F(Vip, TheTwoGiftsForLargeRechargesAreClaimedOneAfterTheOther) {
    open("CSupperFirstRechargeDialog");
    expect({"Big gift", "Gift box", "Royal gift", "VIP box"});
    recharge({.rechargedInTotal = 100000, .vipLevel = 10});
    tap("Claim");
    expect({"You receive Gift box*1", Claimed});
    tap("Claim");
    expect({"Please recharge first"});
    tap("OK");
    recharge({.rechargedInTotal = 101000, .vipLevel = 10});
    tap("Claim");
    expect({"You receive VIP box*1"});
    tap("Claim");
    expect({"You have claimed both gifts"});
}

TEST_F(Vip, BothGiftsForLargeRechargesCanBeClaimedAfterANewLogin) {
    recharge({.rechargedInTotal = 101000, .vipLevel = 10});
    logIn("veteran");
    open("CSupperFirstRechargeDialog");
    tap("Claim");
    expect({"You receive Gift box*1"});
    tap("Claim");
    expect({"You receive VIP box*1"});
}

TEST_F(Vip, AGiftForALargeRechargeIsRefusedBeforeTheRecharge) {
    open("CSupperFirstRechargeDialog");
    tap("Claim");
    expect({"Please recharge first"});
}

TEST_F(Vip, AGiftForALargeRechargeIsNotMarkedIfTheServerRefusesIt) {
    open("CSupperFirstRechargeDialog");
    G::accinfo.rechargeTotal = 101000;  // The server still has the lower total.
    tap("Claim");
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_OnlineRewardFirstPay>());
    EXPECT_FALSE(stage.shows(Claimed));
}

TEST_F(Vip, TheGiftForTheSmallerRechargeIsListedFirst) {
    // One gift needs a recharge of 100 gold, and the other one of 50.
    G::s_supperFirstPayInfo.text = std::string(R"({"100":{"6":[{"id":1}]},"50":{"1":[300,0]}})");
    open("CSupperFirstRechargeDialog");
    const auto texts = stage.texts();
    EXPECT_LT(std::ranges::find(texts, " 50 gold "), std::ranges::find(texts, " 100 gold "));
    EXPECT_LT(std::ranges::find(texts, "Big gift"), std::ranges::find(texts, "Royal gift"));
}

TEST_F(Vip, ATapOnARewardForALargeRechargeDescribesIt) {
    constexpr CCPoint firstReward{305, 360}, firstRewardOfSecondGift{305, 175};
    // The gift for 50 gold has 300 silver for each of the player's 200 levels, and the one for 100 gold has an item.
    G::s_supperFirstPayInfo.text = std::string(R"({"50":{"1":[300,1]},"100":{"6":[{"id":1}]}})");
    open("CSupperFirstRechargeDialog");
    stage.tap(firstReward);
    expect({"Silver*60000"});
    stage.tap(firstRewardOfSecondGift);
    expect({"+1200"});  // the attack on the card of the item
    const CCPoint closesTheCard{200, 405};
    tap(closesTheCard);
    EXPECT_FALSE(stage.shows("+1200"));
}

TEST_F(Vip, TheMessageAboutAClaimedGiftMultipliesItsSilverByThePlayersLevel) {
    // The gift for a recharge of 100,000 gold has 300 silver for each of the player's 200 levels.
    G::s_supperFirstPayInfo.text = std::string(R"({"100000":{"1":[300,1]}})");
    open("CSupperFirstRechargeDialog");
    recharge({.rechargedInTotal = 100000, .vipLevel = 10});
    tap("Claim");
    expect({"You receive Silver*60000"});
}

TEST_F(Vip, ANewVipLevelIsAnnouncedWithTheOldAndTheNewNumber) {
    recharge({.rechargedInTotal = 100500, .vipLevel = 10});
    open("CCVipUpLvlInfoDlg");
    expect({"Gifts of VIP 10", Nine, One, Zero});
}

TEST_F(Vip, HoldingAGiftOfTheNewVipLevelShowsItsNameAndNumber) {
    recharge({.rechargedInTotal = 100500, .vipLevel = 10});
    open("CCVipUpLvlInfoDlg");
    const CCPoint gift{300, 295};
    stage.touchDown(gift);
    expect({"Gift box*2"});
    stage.touchUp(gift);
    EXPECT_FALSE(stage.shows("Gift box*2"));
}

}  // namespace
