// Tests the profile, portraits, military orders, rankings, settings, sharing, and the forms for the phone number and
// the real name.

#include "state/profile.h"

#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/general_growth.h"
#include "state/GameUserData.h"
#include "state/general_growth.h"
#include "state/GlobelValue.h"
#include "state/recruiting.h"
#include "state/web.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {
using namespace Protocol;
namespace G = GlobelValue;

struct Profile : VeteranTest {
    void fill(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }
    auto timesAsked(const char* path) {
        return std::ranges::count_if(stage.asked, [&](auto& one) { return one.url.find(path) != std::string::npos; });
    }
};

TEST_F(Profile, TheLimitOfThePlayersExperienceRisesWithHisLevel) {
    for (const auto& [value, shown] :
         {std::pair{0, "7/20"}, {10, "7/270"}, {99, "7/2450"}, {800, "7/2500"}, {801, "7/2508"}}) {
        open("CCPlayerInfoDialog", "on(" + std::to_string(C_2_S_MASTER_LOAD_ALL_INFO) +
                                       ", function() send(S_2_C_MASTER_LOAD_ALL_INFO, u16(1), u16(" +
                                       std::to_string(value) + "), u32(7), string.rep(u16(0), 7)) end)");
        expect({shown});
        tap("c52_1.png");
    }
}

TEST_F(Profile, TheOpenProfileShowsTheNewSeason) {
    arrives("send(S_2_C_UPDATE_GAMETIME, u32(195), u8(3))");
    open("CCPlayerInfoDialog");
    expect({"195 winter"});
    arrives("send(S_2_C_UPDATE_GAMETIME, u32(196), u8(0))");
    stage.run(0.2f);
    expect({"196 spring"});
}

TEST_F(Profile, TappingTheTitleThatThePlayerAlreadyWearsSendsNoRequest) {
    open("CCPlayerInfoDialog");
    tap("d1030_3.png");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MasterTitleSelect>());
    tap("d1030_5.png");
    EXPECT_EQ(G::s_masterTitleInfo.selected, 1u);
}

TEST_F(Profile, ThePlayerWearsTheTitleThatHeTappedLast) {
    open("CCPlayerInfoDialog");
    tap("d1080.png");
    stage.tap("d1030_5.png");
    stage.tap("d1080.png");
    stage.settle();
    EXPECT_EQ(G::s_masterTitleInfo.selected, 3u);
}

TEST_F(Profile, TheOpenProfileShowsTheNewAmountOfGold) {
    open("CCPlayerInfoDialog");
    arrives(
        "player.gold = 4321 sendCharacter() "
        "send(S_2_C_MASTER_LOAD_ALL_INFO, u16(1), u16(10), u32(9), string.rep(u16(0), 7))");
    stage.run(0.2f);
    expect({"4321", "9/270"});
}

TEST_F(Profile, ABoughtPortraitCanBeWorn) {
    const uint32_t gold = G::charInfo.gold;
    open("CCPlayerInfoDialog");
    tap("Portrait");
    tap("Wear");
    expect({"Choose a portrait first."});
    tap("c68_1.png");
    stage.tap(CCPoint{245, 362});
    tap("Buy");
    tap("OK");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold - 300);
    stage.tap(CCPoint{140, 340});
    tap("Wear");
    EXPECT_EQ(G::s_sendMasterImg.kind, 5);
    EXPECT_EQ(G::s_sendMasterImg.id, 42);
    EXPECT_FALSE(stage.shows("CCMasterHeadDialog"));
}

TEST_F(Profile, AnOwnedPortraitIsNotSoldAgainEvenIfTheListOfOwnedOnesArrivesLate) {
    stage.server("player.portrait.bought = { 42 }");
    Openable::open("CCMasterHeadDialog");
    stage.tap("c68_1.png");
    stage.tap(CCPoint{245, 362});
    stage.settle();
    expect({"Yours", "d473.png"});  // this portrait is still selected
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Profile, AGeneralsPortraitCanBeWornEvenIfABoughtOneHasTheSameNumber) {
    G::recruitGeneralList = {24};
    open("CCMasterHeadDialog", "player.portrait.bought = { 24 } send(S_2_C_MASTER_SEND_IMG, u16(5), u16(24))");
    dragVia({600, 150}, {600, 200}, {600, 900});
    stage.run(1.5f);
    tap({132, 390});
    tap("Wear");
    EXPECT_EQ(std::pair(G::s_sendMasterImg.kind, G::s_sendMasterImg.id), std::pair(uint16_t(2), uint16_t(24)));
}

TEST_F(Profile, APortraitCannotBeBoughtBelowItsVipLevel) {
    G::charInfo.vipLevel = 2;
    open("CCVipHeadDialog");
    stage.tap(CCPoint{245, 362});
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Profile, BuyingTheLastMilitaryOrderOfTheDayShowsThatItWasTheLast) {
    const uint32_t orders = G::charInfo.orders;
    G::s_loadMasterInfo.skills = {{0, 41, 5}};
    open("CCPlayerOrdersInfoDialog");
    tap("Buy one");
    tap("OK");
    expect({(std::to_string(orders + 1) + "/120").c_str(), "You have bought a military order."});
    stage.server("player.gold = 0");
    tap("Buy one");
    tap("OK");
    expect({"The order could not be bought."});
    tap("OK");
    arrives("player.gold, player.ordersBought = 5000, 20 sendCharacter()");  // the player may buy one more today
    tap("Buy one");
    tap("OK");
    expect({"You cannot buy more military orders today."});
    G::charInfo.orders = 1000;
    tap("Buy one");
    expect({"You cannot hold more orders."});
}

TEST_F(Profile, GoldEndsTheCoolDownAfterABattle) {
    const uint32_t gold = G::charInfo.gold;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(170);
    open("CCPlayerOrdersInfoDialog", "player.battleAgain = now() + 170");
    tap("d609.png");
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 3);
    EXPECT_FALSE(stage.shows("c09_1.png"));
}

TEST_F(Profile, APriceThatRisesBeforeThePlayerConfirmsItMustBeConfirmedAgain) {
    const uint32_t gold = G::charInfo.gold;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(2);
    open("CCPlayerOrdersInfoDialog");
    tap("d609.png");
    stage.run(3);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());

    tap("Buy one");
    expect({"0 gold"});
    // The reply to an earlier purchase arrives while the box is open. It raises the price.
    arrives("player.ordersBought = player.ordersBought + 1 send(S_2_C_BUY_MILITYORDER_RES, u8(0), u32(7))");
    tap("OK");
    expect({"50 gold"});
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Profile, TheOpenDialogShowsTheNewNumberOfMilitaryOrders) {
    open("CCPlayerOrdersInfoDialog");
    arrives("player.orders = 77 sendCharacter()");
    stage.run(0.2f);
    expect({"77/100"});
}

TEST_F(Profile, MilitaryOrdersAreOfferedAgainOnTheNextDay) {
    G::charInfo.ordersBought = 40;
    open("CCPlayerOrdersInfoDialog");
    tap("Buy one");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    Clock::advance(20 * 3600);
    stage.settle();
    tap("Buy one");
    expect({"0 gold"});
}

TEST_F(Profile, TheRankingStaysOnTheSamePageNumberWhenTheTabChanges) {
    open("CCRankDialog");
    expect({"1/5", "Your level"});
    for (int i = 0; i < 3; ++i) tap("d359_1.png");
    tap("Force");
    expect({"4/5", "61", "Your force"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadRankInfo>().type, 2);
}

TEST_F(Profile, TheFirstPageOfARankingBeginsWithRank1EvenIfItArrivesLate) {
    open("CCRankDialog", R"(on(C_2_S_LOAD_RANK_INFO, function(message)
        local type, page = message:u8(), message:u8()
        if page == 1 then send(S_2_C_LOAD_RANK_INFO, u8(type), u32(50), u16(1), text(36, "Zhao"), u32(1), u32(7)) end
    end))");
    stage.tap("Force");
    stage.tap("d359_1.png");
    stage.settle();
    expect({"Zhao", "1"});
    EXPECT_FALSE(stage.shows("21"));
}

TEST_F(Profile, TheSettingsAreSavedWhenTheirDialogCloses) {
    stage.device.answers["getSysItemState"] = "0;6";
    open("CCSysDialog");
    EXPECT_FALSE(stage.shows("Account") || stage.shows("center.png"));
    G::backSoundVoice = 0.5f;
    G::isAllowedDownload = G::isShowDownloadComfirm = false;
    stage.tap(CCPoint{150, 315});
    stage.run(0.1f);
    stage.touchDown({440, 350});
    stage.touchMove({700, 350});
    stage.touchUp({700, 350});
    stage.tap(CCPoint{280, 135});
    EXPECT_FALSE(G::isAllowedDownload);
    tap("c52_1.png");
    EXPECT_TRUE(stage.device.wasCalled("setBackSound(1.00)"));
    EXPECT_TRUE(G::isAllowedDownload && G::isShowDownloadComfirm);
    expect({"CCSysDialog"});
}

TEST_F(Profile, SocialNetworksConnectedTogetherAreEachRewardedOnce) {
    const uint32_t gold = G::charInfo.gold;
    GameUserData::s_loginname = "veteran";
    GameUserData::s_serverInfo = GameServerInfo{{"1"}};
    stage.device.answers["isRenrenOk"] = "before";
    open("CCSharedWeiBoDialog");
    stage.device.answers["getYoxWeiboAccessToken"] = stage.device.answers["getSinaWeiboAccessToken"] = "now";
    stage.run(3);
    EXPECT_EQ(timesAsked("/share_agent/yox"), 1);
    EXPECT_EQ(timesAsked("/share_agent/sina"), 1);
    EXPECT_EQ(timesAsked("/share_agent/renren"), 0);
    EXPECT_EQ(G::charInfo.gold, gold + 40);
}

TEST_F(Profile, TheRewardsForSocialNetworksAreRequestedEvenIfTheDialogClosesAtOnce) {
    open("CCSharedWeiBoDialog");
    stage.device.answers["getYoxWeiboAccessToken"] = stage.device.answers["getSinaWeiboAccessToken"] = "now";
    stage.tap("c52_1.png");
    stage.run(1);
    EXPECT_EQ(timesAsked("/share_agent/yox"), 1);
    EXPECT_EQ(timesAsked("/share_agent/sina"), 1);
}

TEST_F(Profile, SharingNeedsAConnectedSocialNetwork) {
    open("CCShareNodeLayer");
    stage.run(1);
    tap("Share");
    stage.tap(CCPoint{769, 449});
    EXPECT_FALSE(stage.shows("CCSysDialog"));
    stage.device.answers["isRenrenOk"] = "yes";
    tap("Share");
    stage.run(0.5f);
    expect({"Gold 10"});
    EXPECT_EQ(timesAsked("/share_ident/2/"), 1);
    EXPECT_FALSE(stage.shows("CCShareNodeLayer"));
}

TEST_F(Profile, APhoneNumberIsBoundOnlyWithTheRightCode) {
    GameUserData::s_vornId = "veteran";
    open("CCMobileBindDialog");
    fill({230, 255}, "13800000000");
    fill({230, 170}, "9");
    tap("Bind");
    expect({"Ask for a code first."});
    tap("Get code");
    tap("Get code");
    EXPECT_EQ(timesAsked("/getPhoneCode"), 1);
    tap("Bind");
    expect({"The phone could not be bound."});
    fill({230, 170}, "1234");
    tap("Bind");
    expect({"Your phone is bound."});
    EXPECT_FALSE(stage.shows("CCMobileBindDialog"));
}

TEST_F(Profile, TheFormForTheRealNameShowsWhyItWasRefused) {
    open("CCertificationName");
    fill({180, 80}, "Zhao");
    for (const auto& [digits, told] :
         {std::pair{16u, "The number has 15 or 18 digits."}, {15u, "Name and number were not accepted."}}) {
        fill({510, 80}, std::string(digits, '1'));
        tap("Submit");
        expect({told});
    }
    stage.server("page('/mobileapi/idcard', function() return '', {}, 500 end)");
    tap("Submit");
    expect({"Server not responding"});
    stage.server("page('/mobileapi/idcard', function() return { status = 0 } end)");
    tap("Submit");
    expect({"You are certified."});
    EXPECT_FALSE(stage.shows("Zhao"));
}

}  // namespace
