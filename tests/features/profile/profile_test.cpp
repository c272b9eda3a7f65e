// Tests the profile, portraits, military orders, rankings, settings, sharing, and the forms for the phone number and
// the real name.

#include "state/profile.h"

#include <algorithm>

#include "config/game_str.h"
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
    static constexpr char WornTitle[] = "d1030_3.png", FirstTitle[] = "d1030_5.png", ThirdTitle[] = "d1080.png";
    static constexpr char VipPortraits[] = "c68_1.png";
    static constexpr CCPoint PortraitFor300Gold{245, 362};
    static constexpr uint16_t OfGeneral = 2, Bought = 5;  // kinds of portraits
    static constexpr char EndCoolDown[] = "d609.png";
    static constexpr char NextPage[] = "d359_1.png";

    static std::string sendsLord(int level, int experience) {
        return fillText(
            "local victories, level, experience = {0}, {1}, {2} "
            "send(S_2_C_MASTER_LOAD_ALL_INFO, u16(victories), u16(level), u32(experience), u16(0):rep(7))",
            {"1", to_str(level), to_str(experience)});
    }
    static std::string sendsSeason(uint32_t year, uint8_t season) {
        return sends(S_2_C_UPDATE_GAMETIME, Packet_S2C_GameTimeUpdate{.year = year, .season = season});
    }
    void fill(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }
    auto timesAsked(const char* path) {
        return std::ranges::count_if(stage.asked, [&](auto& one) { return one.url.find(path) != std::string::npos; });
    }
};

TEST_F(Profile, TheLimitOfThePlayersExperienceRisesWithHisLevel) {
    for (const auto& [level, shown] :
         {std::pair{0, "7/20"}, {10, "7/270"}, {99, "7/2450"}, {800, "7/2500"}, {801, "7/2508"}}) {
        open("CCPlayerInfoDialog", on(C_2_S_MASTER_LOAD_ALL_INFO, sendsLord(level, 7)));
        expect({shown});
        tap(CloseDialog);
    }
}

TEST_F(Profile, TheOpenProfileShowsTheNewSeason) {
    const uint8_t spring = 0, winter = 3;
    arrives(sendsSeason(195, winter));
    open("CCPlayerInfoDialog");
    expect({"195 winter"});
    arrives(sendsSeason(196, spring));
    stage.run(0.2f);
    expect({"196 spring"});
}

TEST_F(Profile, TappingTheTitleThatThePlayerAlreadyWearsSendsNoRequest) {
    open("CCPlayerInfoDialog");
    tap(WornTitle);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MasterTitleSelect>());
    tap(FirstTitle);
    EXPECT_EQ(G::s_masterTitleInfo.selected, 1u);
}

TEST_F(Profile, ThePlayerWearsTheTitleThatHeTappedLast) {
    open("CCPlayerInfoDialog");
    tap(ThirdTitle);
    stage.tap(FirstTitle);
    stage.tap(ThirdTitle);
    stage.settle();
    EXPECT_EQ(G::s_masterTitleInfo.selected, 3u);
}

TEST_F(Profile, TheOpenProfileShowsTheNewAmountOfGold) {
    open("CCPlayerInfoDialog");
    arrives("player.gold = 4321 sendCharacter() " + sendsLord(10, 9));
    stage.run(0.2f);
    expect({"4321", "9/270"});
}

TEST_F(Profile, ABoughtPortraitCanBeWorn) {
    const uint32_t gold = G::charInfo.gold;
    open("CCPlayerInfoDialog");
    tap("Portrait");
    tap("Wear");
    expect({"Choose a portrait first."});
    tap(VipPortraits);
    stage.tap(PortraitFor300Gold);
    tap("Buy");
    tap("OK");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold - 300);
    stage.tap(CCPoint{140, 340});  // the portrait that he has just bought
    tap("Wear");
    EXPECT_EQ(G::s_sendMasterImg.kind, Bought);
    EXPECT_EQ(G::s_sendMasterImg.id, 42);
    EXPECT_FALSE(stage.shows("CCMasterHeadDialog"));
}

TEST_F(Profile, AnOwnedPortraitIsNotSoldAgainEvenIfTheListOfOwnedOnesArrivesLate) {
    stage.server("player.portrait.bought = { 42 }");
    Openable::open("CCMasterHeadDialog");
    stage.tap(VipPortraits);
    stage.tap(PortraitFor300Gold);
    stage.settle();
    expect({"Yours", "d473.png"});  // this portrait is still selected
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Profile, AGeneralsPortraitCanBeWornEvenIfABoughtOneHasTheSameNumber) {
    G::recruitGeneralList = {24};
    const Packet_S2C_SendMasterImg worn{.kind = Bought, .id = 24};
    open("CCMasterHeadDialog", "player.portrait.bought = { 24 } " + sends(S_2_C_MASTER_SEND_IMG, worn));
    dragVia({600, 150}, {600, 200}, {600, 900});
    stage.run(1.5f);
    const CCPoint firstGeneral{132, 390};
    tap(firstGeneral);
    tap("Wear");
    EXPECT_EQ(std::pair(G::s_sendMasterImg.kind, G::s_sendMasterImg.id), std::pair(OfGeneral, uint16_t(24)));
}

TEST_F(Profile, APortraitCannotBeBoughtBelowItsVipLevel) {
    G::charInfo.vipLevel = 2;
    open("CCVipHeadDialog");
    stage.tap(PortraitFor300Gold);
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Profile, BuyingTheLastMilitaryOrderOfTheDayShowsThatItWasTheLast) {
    const uint32_t orders = G::charInfo.orders;
    const uint16_t moreOrders = 41;
    G::s_loadMasterInfo.skills = {{.skillId = moreOrders, .points = 5}};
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
    tap(EndCoolDown);
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 3);   // one for each minute that has begun
    EXPECT_FALSE(stage.shows("c09_1.png"));  // the button to end the cool-down
}

TEST_F(Profile, APriceThatRisesBeforeThePlayerConfirmsItMustBeConfirmedAgain) {
    const uint32_t gold = G::charInfo.gold;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(2);
    open("CCPlayerOrdersInfoDialog");
    tap(EndCoolDown);
    stage.run(3);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());

    tap("Buy one");
    expect({"0 gold"});
    // The reply to an earlier purchase arrives while the box is open. It raises the price.
    arrives("player.ordersBought = player.ordersBought + 1 " +
            sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{.result = 0}));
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
    for (int i = 0; i < 3; ++i) tap(NextPage);
    tap("Force");
    expect({"4/5", "61", "Your force"});  // page 4 begins with rank 61
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadRankInfo>().type, 2);
}

TEST_F(Profile, TheFirstPageOfARankingBeginsWithRank1EvenIfItArrivesLate) {
    open("CCRankDialog", on(C_2_S_LOAD_RANK_INFO, R"(
        local type, page = message:u8(), message:u8()
        local allPlayers, country, value = 50, 1, 7
        local zhao = text(36, "Zhao") .. u32(country) .. u32(value)
        if page == 1 then send(S_2_C_LOAD_RANK_INFO, u8(type), u32(allPlayers), u16(1), zhao) end
    )"));
    stage.tap("Force");
    stage.tap(NextPage);
    stage.settle();
    expect({"Zhao", "1"});
    EXPECT_FALSE(stage.shows("21"));  // the first rank of the second page
}

TEST_F(Profile, TheSettingsAreSavedWhenTheirDialogCloses) {
    stage.device.answers["getSysItemState"] = "0;6";  // the numbers of the buttons to hide
    open("CCSysDialog");
    EXPECT_FALSE(stage.shows("Account") || stage.shows("center.png"));
    G::backSoundVoice = 0.5f;
    G::isAllowedDownload = G::isShowDownloadComfirm = false;
    tap("Settings");
    stage.run(0.1f);
    const CCPoint musicNow{440, 350}, musicLoudest{700, 350}, mobileData{280, 135};
    stage.touchDown(musicNow);
    stage.touchMove(musicLoudest);
    stage.touchUp(musicLoudest);
    stage.tap(mobileData);
    EXPECT_FALSE(G::isAllowedDownload);
    tap(CloseDialog);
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
    stage.tap(CloseDialog);
    stage.run(1);
    EXPECT_EQ(timesAsked("/share_agent/yox"), 1);
    EXPECT_EQ(timesAsked("/share_agent/sina"), 1);
}

TEST_F(Profile, SharingNeedsAConnectedSocialNetwork) {
    open("CCShareNodeLayer");
    stage.run(1);
    tap("Share");
    stage.tap(CloseDialog);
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
    const CCPoint phone{230, 255}, code{230, 170};
    fill(phone, "13800000000");
    fill(code, "9");
    tap("Bind");
    expect({"Ask for a code first."});
    tap("Get code");
    tap("Get code");
    EXPECT_EQ(timesAsked("/getPhoneCode"), 1);
    tap("Bind");
    expect({"The phone could not be bound."});
    fill(code, "1234");
    tap("Bind");
    expect({"Your phone is bound."});
    EXPECT_FALSE(stage.shows("CCMobileBindDialog"));
}

TEST_F(Profile, TheFormForTheRealNameShowsWhyItWasRefused) {
    open("CCertificationName");
    const CCPoint name{180, 80}, number{510, 80};
    fill(name, "Zhao");
    for (const auto& [digits, told] :
         {std::pair{16u, "The number has 15 or 18 digits."}, {15u, "Name and number were not accepted."}}) {
        fill(number, std::string(digits, '1'));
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
