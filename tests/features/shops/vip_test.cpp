// Tests the VIP levels with their gifts, the change of the name, and the rewards for the first recharge.
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/recharge.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct Vip : VeteranTest {
    static constexpr CCPoint NameField{353, 238};
    static constexpr char Bought[] = "d1060.png", Claimed[] = "d892.png";  // stamps
    void rename(const char* name) {
        stage.tap(NameField);
        stage.type(name);
        tap("Confirm");
    }
};

TEST_F(Vip, TheVipDialogShowsHowMuchGoldTheNextLevelNeeds) {
    open("CVIPPay");
    expect({"VIP 9", "200 gold", "VIP 10", "99800/100000", "Rank: 9"});
    tap("UI/c01_1.png");  // closes the dialog
    G::accinfo.vipLevel = 15;
    open("CVIPPay");
    tap(NextPage);
    expect({"There is no higher level", "99800/800000", "Rank: 15"});
    for (int i = 0; i < 17; ++i) stage.tap(PreviousPage);
    expect({"Rank: 0"});
    EXPECT_FALSE(stage.shows("Buy"));
}

TEST_F(Vip, TheGiftOfAVipLevelCanBeBoughtOnlyOnce) {
    open("CVIPPay");
    const uint32_t gold = G::charInfo.gold;
    tap("Buy");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 900);
    expect({"You receive VIP chest*1", Bought});
    EXPECT_FALSE(stage.shows("Buy"));
    tap(NextPage);
    tap("Buy");  // the gift of the next level, which the player hasn't reached
    EXPECT_FALSE(stage.shows("CCOKDialog"));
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
    tap(NextPage);
    tap("Buy");  // the gift of the next level, which the player hasn't reached
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    arrives("player.counts.ever[Task.Recharge], player.vip = 100500, 10 sendAccount()");
    stage.run(0.2f);
    expect({"49500 gold", "VIP 11", "100500/150000", "Rank: 10"});
    EXPECT_FALSE(stage.shows("99800/100000"));
    tap("Buy");
    EXPECT_TRUE(stage.shows("CCOKDialog"));
}

TEST_F(Vip, ARefusedGiftShowsNoSuccessMessage) {
    open("CVIPPay", "player.gold = 0");
    tap("Buy");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_BuyVipRewardGift>());
    EXPECT_FALSE(stage.shows("The gift is yours"));
    G::charInfo.gold = 899;
    tap("Buy");
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(Vip, RenamingThePlayerCostsGoldAndRefusesInvalidOrTakenNames) {
    open("CVIPPay");
    tap("Rename");
    for (const auto& [name, stays] : {std::pair{"a--b", true}, {"a<b", false}, {"a b", false}}) {
        rename(name);
        tap("OK");
        EXPECT_EQ(stage.shows(name), stays) << name;
    }
    rename("veteran");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_ModifyAccountName>());
    stage.run(5);
    rename("Merged");
    tap("OK");
    expect({"This name is taken", "Merged"});

    const uint32_t gold = G::charInfo.gold;
    rename("Li-Bai");
    stage.tap("OK");
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCGameChanglePlayerSence"); }));
    enter("veteran");
    EXPECT_EQ(G::accinfo.roleName.str(), "Li-Bai");
    EXPECT_EQ(G::charInfo.gold, gold - 200);
}

TEST_F(Vip, ALateNameSuggestionDoesNotReplaceTheTypedName) {
    open("CVIPPay");
    stage.moveServer(1);
    stage.tap("Rename");
    stage.run(0.1f);
    stage.tap(NameField);
    stage.type("Li-Bai");
    stage.run(3);
    expect({"Li-Bai"});
}

TEST_F(Vip, TheGameLogsInAgainAfterARenamingEvenIfTheReplyIsLate) {
    open("CVIPPay", "on(C_2_S_MODIFY_ACCOUNT_NAME, function() end)");
    tap("Rename");
    rename("Li-Bai");
    tap("OK");
    stage.run(Timeout);
    rename("Li-Bai");  // asks the player again. The late reply arrives before he confirms.
    stage.run(0.4f);
    arrives("send(S_2_C_MODITY_ACCOUNT_NAME, u8(1))");
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows("CCGameChanglePlayerSence"));
}

TEST_F(Vip, TheFirstRechargeGiftNeedsARechargeOf100Gold) {
    enter("newcomer");
    G::accinfo.rechargeTotal = 99;
    open("FirstRechargeDialog");
    tap("Take");
    expect({"Please recharge first"});
    tap("OK");
    G::accinfo.rechargeTotal = 100;
    const uint32_t silver = G::charInfo.silver;
    tap("Take");
    EXPECT_FALSE(stage.shows("FirstRechargeDialog"));
    EXPECT_EQ(G::charInfo.silver, silver + 100000);
    open("FirstRechargeDialog");
    expect({"Taken"});
}

TEST_F(Vip, TheTwoGiftsForLargeRechargesAreClaimedOneAfterTheOther) {
    open("CSupperFirstRechargeDialog");
    tap("Claim");
    expect({"Please recharge first"});
    tap("OK");
    G::accinfo.rechargeTotal = 101000;  // the server still has the lower total
    tap("Claim");
    EXPECT_FALSE(stage.shows(Claimed));

    arrives("player.counts.ever[Task.Recharge] = 101000");
    tap("Claim");
    expect({"You receive Gift box*1", Claimed});
    EXPECT_FALSE(stage.shows("You receive VIP box*1"));
    tap("Claim");
    expect({"You receive VIP box*1"});
    tap("Claim");
    expect({"You have claimed both gifts"});
}

TEST_F(Vip, TheRechargeGiftThatNeedsLessGoldIsListedFirst) {
    G::s_supperFirstPayInfo.text = std::string(R"({"100":{"6":[{"id":1}]},"50":{"1":[300,1],"6":7},"lvllimit":9})");
    open("CSupperFirstRechargeDialog");
    const auto texts = stage.texts();
    EXPECT_LT(std::ranges::find(texts, " 50 gold "), std::ranges::find(texts, " 100 gold "));
    stage.tap(CCPoint{305, 360});  // the silver of the first gift
    EXPECT_TRUE(std::ranges::any_of(stage.texts(), [](const std::string& text) { return text.ends_with("*60000"); }));
    stage.tap(CCPoint{305, 175});  // the item of the second gift
    expect({"ItemInfoPanel"});
    G::accinfo.rechargeTotal = 101000;
    arrives("player.counts.ever[Task.Recharge] = 101000");
    tap("Claim");
    expect({"You receive Silver*60000"});
}

TEST_F(Vip, HoldingAGiftOfTheNewVipLevelShowsItsNameAndNumber) {
    arrives("player.vip = 10 sendAccount()");
    open("CCVipUpLvlInfoDlg");
    expect({"Gifts of VIP 10", "d920_09.png", "d920_01.png", "d920_10.png"});  // the digits 9, 1 and 0
    stage.touchDown({300, 295});                                               // the gift
    expect({"Gift box*2"});
    stage.touchUp({300, 295});
    EXPECT_FALSE(stage.shows("Gift box*2"));
}

}  // namespace
