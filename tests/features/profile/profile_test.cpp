// Tests the profile, portraits, military orders, rankings, settings, sharing, and the forms for the phone number and
// the real name.

#include "state/profile.h"

#include <algorithm>

#include "app/Settings.h"
#include "config/game_str.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/general_growth.h"
#include "net/Until.h"
#include "state/battles.h"
#include "state/GameUserData.h"
#include "state/general_growth.h"
#include "state/GlobelValue.h"
#include "state/recruiting.h"
#include "state/web.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"
#include "web/CCGameHttp.h"

namespace {
using namespace Protocol;
namespace G = GlobelValue;

struct Profile : VeteranTest {
    static constexpr char WornTitle[] = "d1030_3.png", FirstTitle[] = "d1030_5.png", ThirdTitle[] = "d1080.png";
    static constexpr char VipPortraits[] = "c68_1.png";
    static constexpr CCPoint PortraitFor300Gold{245, 362};
    static constexpr int IdOfPortraitFor300Gold = 42;
    static constexpr uint16_t OfGeneral = 2, Bought = 5;                             // kinds of portraits
    static constexpr char EndCoolDown[] = "d609.png", CoolDownRuns[] = "c09_1.png";  // a button, and a mark on it
    static constexpr char PreviousPage[] = "d358_1.png", NextPage[] = "d359_1.png";
    static constexpr uint8_t ByForce = 2;  // a kind of ranking

    static std::string sendsExperience(uint16_t level, uint32_t experience) {
        return sends(S_2_C_MASTER_LOAD_ALL_INFO, Packet_S2C_LoadMasterInfo{.unknown2 = level, .unknown3 = experience});
    }
    static std::string sendsSeason(uint32_t year, uint8_t season) {
        return sends(S_2_C_UPDATE_GAMETIME, Packet_S2C_GameTimeUpdate{.year = year, .season = season});
    }
    void fill(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }
    // The player logs in to two social networks outside the game.
    void connectTwoNetworks() {
        stage.device.answers["getYoxWeiboAccessToken"] = stage.device.answers["getSinaWeiboAccessToken"] = "now";
    }
    // How often the game has sent a request to this web service
    auto timesAsked(const char* path) {
        return std::ranges::count_if(stage.asked, [&](auto& one) { return one.url.find(path) != std::string::npos; });
    }
};

// The limit is 20 * (level + 1), and 50 more for every ten levels, but at most 2500. From level 801 on, it grows by 8
// with each level.
TEST_F(Profile, TheLimitOfThePlayersExperienceRisesWithHisLevel) {
    for (const auto& [level, shown] :
         {std::pair{0, "7/20"}, {10, "7/270"}, {99, "7/2450"}, {800, "7/2500"}, {801, "7/2508"}}) {
        open("CCPlayerInfoDialog", on(C_2_S_MASTER_LOAD_ALL_INFO, sendsExperience(uint16_t(level), 7)));
        expect({shown});
        tap(CloseDialog);
    }
}

TEST_F(Profile, TheOpenProfileShowsTheNewSeasonAndTime) {
    const uint8_t spring = 0, winter = 3;
    arrives(sendsSeason(195, winter));
    open("CCPlayerInfoDialog");
    expect({"195 winter", "09:00"});  // the second is the time of day
    arrives(sendsSeason(196, spring));
    stage.run(60);
    expect({"196 spring", "09:01"});
}

TEST_F(Profile, TappingTheTitleThatThePlayerAlreadyWearsSendsNoRequest) {
    open("CCPlayerInfoDialog");
    tap(WornTitle);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MasterTitleSelect>());
    tap(FirstTitle);
    EXPECT_EQ(G::s_masterTitleInfo.selected, 1u);
}

TEST_F(Profile, ThePlayerWearsTheTitleThatHeTappedLast) {
    const auto wornTitle = [this] { return stage.placeOf(Tick).x; };  // the tick is below the middle of this title
    open("CCPlayerInfoDialog");
    EXPECT_EQ(wornTitle(), stage.placeOf(WornTitle).x);
    tap(ThirdTitle);  // he wears it now
    stage.tap(FirstTitle);
    stage.tap(ThirdTitle);  // changes his mind before the reply
    stage.settle();
    EXPECT_EQ(wornTitle(), stage.placeOf(ThirdTitle).x);
}

TEST_F(Profile, TheOpenProfileShowsTheNewAmountOfGold) {
    open("CCPlayerInfoDialog");
    arrives("player.gold = 4321 sendCharacter()");
    expect({"4321"});
}

TEST_F(Profile, TheOpenProfileShowsTheNewExperience) {
    open("CCPlayerInfoDialog");
    const uint16_t level = 10;  // with this level, the limit is 270
    arrives(sendsExperience(level, 9));
    stage.run(0.2f);
    expect({"9/270"});
}

TEST_F(Profile, ThePortraitCanBeChangedFromLevel100On) {
    for (const auto& [level, shown] : {std::pair{99, "99"}, {100, "100"}}) {
        G::buildings[0]->level = uint16_t(level);  // the main building's level is the player's level
        open("CCPlayerInfoDialog");
        expect({shown});
        EXPECT_EQ(stage.shows("Portrait"), level == 100);
        closeScreens();
    }
}

TEST_F(Profile, TheRechargeButtonOpensThePhonesPayment) {
    open("CCPlayerInfoDialog");
    tap("Recharge");
    const auto isPayment = [](const std::string& call) { return call.starts_with("payFromSdk"); };
    EXPECT_TRUE(std::ranges::any_of(stage.device.calls, isPayment));
}

TEST_F(Profile, TheSkillsOpenFromTheProfile) {
    open("CCPlayerInfoDialog");
    tap("Skills");
    expect({"CCMasterAttackDialog"});
}

TEST_F(Profile, APortraitMustBeChosenBeforeItCanBeWorn) {
    open("CCMasterHeadDialog");
    tap("Wear");
    expect({"Choose a portrait first."});
}

TEST_F(Profile, ABoughtPortraitCanBeWorn) {
    const uint32_t gold = G::charInfo.gold;
    open("CCMasterHeadDialog");
    tap(VipPortraits);
    expect({"300"});
    stage.tap(PortraitFor300Gold);
    G::charInfo.gold = 299;
    tap("Buy"), tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 300;
    tap("Buy"), tap("OK");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.gold, gold - 300);
    EXPECT_FALSE(stage.shows("CCVipHeadDialog"));
    const CCPoint boughtPortrait{140, 340};  // in the list of the player's own portraits, which is visible again
    stage.tap(boughtPortrait);
    tap("Wear");
    EXPECT_EQ(G::s_sendMasterImg.kind, Bought);  // the portrait that he wears
    EXPECT_EQ(G::s_sendMasterImg.id, IdOfPortraitFor300Gold);
    EXPECT_FALSE(stage.shows("CCMasterHeadDialog"));
}

TEST_F(Profile, AnOwnedPortraitIsNotSoldAgainEvenIfTheListOfOwnedOnesArrivesLate) {
    stage.server("player.portrait.bought = { " + to_str(IdOfPortraitFor300Gold) + " }");
    Openable::open("CCMasterHeadDialog");  // doesn't wait for the list
    stage.tap(VipPortraits);
    stage.tap(PortraitFor300Gold);
    stage.settle();
    const char* const selectionFrame = "d473.png";
    expect({"Yours", selectionFrame});
    tap("Buy");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(Profile, AGeneralsPortraitCanBeWornEvenIfABoughtOneHasTheSameNumber) {
    constexpr int number = 24;
    G::recruitGeneralList = {number};  // the player can choose the portraits of generals whom he can recruit
    const Packet_S2C_SendMasterImg worn{.kind = Bought, .id = number};
    open("CCMasterHeadDialog",
         "player.portrait.bought = { " + to_str(number) + " } " + sends(S_2_C_MASTER_SEND_IMG, worn));
    dragVia({600, 150}, {600, 200}, {600, 900});  // scrolls down to the generals
    stage.run(1.5f);
    const CCPoint firstGeneral{132, 390};
    tap(firstGeneral);
    tap("Wear");
    EXPECT_EQ(G::s_sendMasterImg.kind, OfGeneral);
    EXPECT_EQ(G::s_sendMasterImg.id, number);
}

TEST_F(Profile, APortraitCannotBeBoughtBelowItsVipLevel) {
    for (const uint8_t vip : {2, 3}) {
        closeScreens();
        G::charInfo.vipLevel = vip;
        open("CCVipHeadDialog");
        stage.tap(PortraitFor300Gold);  // needs VIP level 3
        tap("Buy");
        EXPECT_EQ(stage.shows("CCOKDialog"), vip == 3);
    }
}

TEST_F(Profile, ABoughtMilitaryOrderIsAdded) {
    open("CCPlayerOrdersInfoDialog", "player.orders = 50 sendCharacter()");
    expect({"50/100"});
    tap("Buy one");
    tap("OK");
    expect({"51/100", "You have bought a military order."});
}

TEST_F(Profile, EachPointOfASkillRaisesTheLimitOfMilitaryOrdersBy4) {
    const uint16_t moreOrders = 41;
    G::s_loadMasterInfo.skills = {{.skillId = moreOrders, .points = 5}};
    open("CCPlayerOrdersInfoDialog", "player.orders = 50 sendCharacter()");
    expect({"50/120"});  // 100 + 5 * 4
}

TEST_F(Profile, ARefusedPurchaseOfAMilitaryOrderShowsAnError) {
    open("CCPlayerOrdersInfoDialog", "player.gold, player.ordersBought = 0, 1");  // only the first order is free
    tap("Buy one");
    tap("OK");
    expect({"The order could not be bought."});
}

TEST_F(Profile, BuyingTheLastMilitaryOrderOfTheDayShowsThatItWasTheLast) {
    // At VIP level 9, the player can buy 20 orders after the free one.
    open("CCPlayerOrdersInfoDialog", "player.ordersBought = 20 sendCharacter()");
    tap("Buy one");
    tap("OK");
    expect({"You cannot buy more military orders today."});
}

TEST_F(Profile, APlayerWith1000MilitaryOrdersCannotBuyMore) {
    open("CCPlayerOrdersInfoDialog");
    G::charInfo.orders = 999;
    tap("Buy one");
    tap("Cancel");
    G::charInfo.orders = 1000;
    tap("Buy one");
    expect({"You cannot hold more orders."});
}

TEST_F(Profile, GoldEndsTheCoolDownAfterABattle) {
    const uint32_t gold = G::charInfo.gold;
    // The reply to a battle would start the cool-down in the game, too.
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(170);
    open("CCPlayerOrdersInfoDialog", "player.battleAgain = now() + 170");
    expect({CoolDownRuns, "00:02:50"});
    stage.run(10);
    expect({"00:02:40"});
    tap(EndCoolDown);
    expect({"3 gold"});
    G::charInfo.gold = 2;
    tap("OK");
    expect({"You have too little gold."});
    tap("OK");
    G::charInfo.gold = 3;
    tap(EndCoolDown), tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 3);  // one for each minute that has begun
    EXPECT_FALSE(stage.shows(CoolDownRuns));
}

TEST_F(Profile, ACoolDownThatEndsBeforeThePlayerAgreesToPayCostsNothing) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(2);
    open("CCPlayerOrdersInfoDialog");
    tap(EndCoolDown);
    stage.run(3);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
}

TEST_F(Profile, APriceThatRisesBeforeThePlayerConfirmsItMustBeConfirmedAgain) {
    const uint32_t gold = G::charInfo.gold;
    open("CCPlayerOrdersInfoDialog");
    tap("Buy one");
    expect({"0 gold"});  // the first order of a day is free
    // The reply to an earlier purchase arrives while the box is open. It raises the price.
    arrives("player.ordersBought = player.ordersBought + 1 " +
            sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{.result = 0}));
    tap("OK");
    expect({"50 gold"});  // for the second order of the day
    EXPECT_EQ(G::charInfo.gold, gold);
    tap("Cancel");
    G::charInfo.gold = 49;
    tap("Buy one");
    expect({"You have too little gold."});
    tap("OK");
    G::charInfo.gold = 50;
    tap("Buy one"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
}

TEST_F(Profile, TheOpenDialogShowsTheNewNumberOfMilitaryOrders) {
    open("CCPlayerOrdersInfoDialog");
    arrives("player.orders = 77 sendCharacter()");
    expect({"77/100"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCPlayerOrdersInfoDialog"));
}

TEST_F(Profile, MilitaryOrdersAreOfferedAgainOnTheNextDay) {
    G::charInfo.ordersBought = 40;  // more than the player can buy in a day
    open("CCPlayerOrdersInfoDialog");
    tap("Buy one");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    Clock::advance(24 * 3600);
    stage.settle();
    tap("Buy one");
    expect({"0 gold"});  // the first order of a day is free
}

TEST_F(Profile, TheRankingStaysOnTheSamePageNumberWhenTheTabChanges) {
    open("CCRankDialog");
    expect({"1/5", "Your level"});
    for (int i = 0; i < 3; ++i) tap(NextPage);
    tap("Force");
    expect({"4/5", "61", "Your force"});  // page 4 begins with rank 61
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadRankInfo>().type, ByForce);
}

TEST_F(Profile, TheArrowsOfARankingStopAtTheFirstPageAndAtTheLast) {
    open("CCRankDialog");
    tap(PreviousPage);
    expect({"1/5", "2"});  // still shows rank 2
    for (int i = 0; i < 5; ++i) tap(NextPage);
    expect({"5/5"});
    tap(PreviousPage);
    expect({"4/5"});
}

TEST_F(Profile, AShortPageOfARankingHidesTheOtherRanksOfThePreviousPage) {
    open("CCRankDialog");
    expect({"2"});
    const Packet_S2C_LoadRankInfo onlyOne{.type = ByForce, .total = 1, .entries = {{.name = "Zhao"}}};
    stage.server(on(C_2_S_LOAD_RANK_INFO, sends(S_2_C_LOAD_RANK_INFO, onlyOne)));
    tap("Force");
    expect({"Zhao"});
    EXPECT_FALSE(stage.shows("2"));
}

TEST_F(Profile, TheRankingShowsThePlayersOwnRankAndLevel) {
    open("CCRankDialog");
    arrives(sends(S_2_C_RANK_SELF_INFO, Packet_S2C_RankSelfInfo{.first = 1234, .second = 56}));
    expect({"Your rank", "1234", "Your level", "56"});
}

TEST_F(Profile, TheFirstPageOfARankingBeginsWithRank1EvenIfItArrivesLate) {
    const Packet_S2C_LoadRankInfo firstPage{.type = ByForce, .total = 41, .entries = {{.name = "Zhao", .value = 8765}}};
    // The server only sends the first page.
    open("CCRankDialog", on(C_2_S_LOAD_RANK_INFO, "local type, page = message:u8(), message:u8() if page == 1 then " +
                                                      sends(S_2_C_LOAD_RANK_INFO, firstPage) + " end"));
    stage.tap("Force");
    stage.tap(NextPage);
    stage.settle();
    expect({"Zhao", "1", "8765", "1/3"});  // a page has 20 ranks
    EXPECT_FALSE(stage.shows("21"));       // the first rank of the second page
}

TEST_F(Profile, FormsCanBeClosedWithoutFillingThemIn) {
    for (const char* form : {"CCMobileBindDialog", "CCertificationName", "CCShareNodeLayer"}) {
        open(form);
        stage.run(1);  // until its pictures have arrived
        tap(CloseDialog);
        EXPECT_FALSE(stage.shows(form)) << form;
    }
}

TEST_F(Profile, TheSystemMenuLeavesOutTheEntriesThatThePlatformHides) {
    open("CCSysDialog");
    expect({"Account", "center.png"});
    tap(CloseDialog);
    stage.device.answers["getSysItemState"] = "0;6";  // the first entry and the last
    open("CCSysDialog");
    EXPECT_FALSE(stage.shows("Account") || stage.shows("center.png"));
}

TEST_F(Profile, TheSystemMenuOpensTheForumInTheBrowser) {
    open("CCSysDialog");
    tap("Forum");
    EXPECT_TRUE(stage.device.wasCalled("toPay(" + Settings::get("forum_page") + ")"));  // opens any page
}

TEST_F(Profile, TheVolumesOfMusicAndEffectsAreSavedWhenTheSettingsClose) {
    G::backSoundVoice = G::effecSoundVoice = 0.5f;
    open("CSysSettingDialog");
    for (const float y : {350.f, 270.f}) {  // the knobs for music and effects. The right end is the loudest.
        stage.touchDown({440, y});
        stage.touchMove({700, y});
        stage.touchUp({700, y});
    }
    tap(CloseDialog);
    EXPECT_TRUE(stage.device.wasCalled("setBackSound(1.00)"));
    EXPECT_TRUE(stage.device.wasCalled("setEffectSound(1.00)"));
}

TEST_F(Profile, ATickThatAllowsDownloadsOverMobileDataTakesEffectWhenTheSettingsClose) {
    G::isAllowedDownload = G::isShowDownloadComfirm = false;
    open("CSysSettingDialog");
    const CCPoint boxForMobileData{280, 135};
    stage.tap(boxForMobileData);  // ticks it
    EXPECT_FALSE(G::isAllowedDownload);
    tap(CloseDialog);
    EXPECT_TRUE(G::isAllowedDownload);
    EXPECT_TRUE(G::isShowDownloadComfirm);  // the game asks again before it downloads pictures
}

TEST_F(Profile, ATickInTheSettingsSkipsBattles) {
    G::isSeeReport = true;
    open("CSysSettingDialog");
    const CCPoint skipBattles{280, 190};
    stage.tap(skipBattles);
    EXPECT_FALSE(G::isSeeReport);
    tap(CloseDialog);
    open("CSysSettingDialog");  // the box is still ticked
    stage.tap(skipBattles);
    EXPECT_TRUE(G::isSeeReport);
}

TEST_F(Profile, ThePlayerCanSwitchOffTheNotificationsOfTheClosedGame) {
    G::isSeeReport = true, G::isAllowedDownload = false;  // the other boxes aren't ticked
    open("CSysSettingDialog");
    expect({Tick});
    const CCPoint boxForNotifications{280, 30};
    stage.tap(boxForNotifications);
    EXPECT_FALSE(stage.shows(Tick));
    EXPECT_TRUE(stage.device.wasCalled("setValuePreferences(MsgPushSetting, 1)"));
}

TEST_F(Profile, TheSettingsLeadToTheQuestionsThatThePlayerHasSwitchedOff) {
    open("CSysSettingDialog");
    tap("Gold questions");
    expect({"CCDefaltSettingsDialog"});
}

TEST_F(Profile, ClosingTheSettingsReturnsToTheSystemMenu) {
    open("CCSysDialog");
    tap("Settings");
    EXPECT_FALSE(stage.shows("CCSysDialog"));
    tap(CloseDialog);
    expect({"CCSysDialog"});
}

TEST_F(Profile, SocialNetworksConnectedTogetherAreEachRewardedOnce) {
    const uint32_t gold = G::charInfo.gold;
    // The web service gives the gold to this player on this server.
    GameUserData::s_loginname = "veteran";
    GameUserData::s_serverInfo = GameServerInfo{{"1"}};
    stage.device.answers["isRenrenOk"] = "yes";  // this network has been connected before
    open("CCSharedWeiBoDialog");
    connectTwoNetworks();
    stage.run(3);
    EXPECT_FALSE(stage.shows("Not connected"));
    EXPECT_EQ(timesAsked("/share_agent/yox"), 1);
    EXPECT_EQ(timesAsked("/share_agent/sina"), 1);
    EXPECT_EQ(timesAsked("/share_agent/renren"), 0);
    EXPECT_EQ(G::charInfo.gold, gold + 2 * 20);  // 20 for each of the two new networks
}

TEST_F(Profile, TheRewardsForSocialNetworksAreRequestedEvenIfTheDialogClosesAtOnce) {
    open("CCSharedWeiBoDialog");
    connectTwoNetworks();
    stage.tap(CloseDialog);
    stage.run(1);
    EXPECT_EQ(timesAsked("/share_agent/yox"), 1);
    EXPECT_EQ(timesAsked("/share_agent/sina"), 1);
}

TEST_F(Profile, SharingWithoutASocialNetworkOffersToConnectOne) {
    open("CCShareNodeLayer");
    stage.run(1);
    expect({"Connect a platform to share."});
    tap("Share");
    expect({"CCSharedWeiBoDialog", "Not connected"});
    stage.tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCSharedWeiBoDialog"));
    EXPECT_FALSE(stage.shows("CCSysDialog"));  // the menu from which that dialog usually opens
    expect({"CCShareNodeLayer"});
}

TEST_F(Profile, SharingBringsGold) {
    stage.device.answers["isRenrenOk"] = "yes";  // a social network is connected
    open("CCShareNodeLayer");
    stage.run(1);
    tap("Share");
    stage.run(0.5f);
    EXPECT_EQ(timesAsked("/share_ident/2/"), 1);  // 2 is the number of what the player shares
    expect({"Gold 10"});                          // the reward in Shared1.xml
    EXPECT_FALSE(stage.shows("CCShareNodeLayer"));
}

// The player binds his phone number to his account.
struct PhoneNumber : Profile {
    static constexpr CCPoint Phone{230, 255}, Code{230, 170};  // fields
    static constexpr char RightCode[] = "1234";
    PhoneNumber() {
        forget(CCGameHttp::s_mobileBindSmsid, G::s_mobileBindTimeCountBegin);  // the code of an earlier test
        GameUserData::s_vornId = "veteran";                                    // the account
        open("CCMobileBindDialog");
        fill(Phone, "13800000000");
    }
};

TEST_F(PhoneNumber, ThePlayerMustRequestACodeFirst) {
    fill(Code, RightCode);
    tap("Bind");
    expect({"Ask for a code first."});
}

TEST_F(PhoneNumber, ASecondTapRequestsNoOtherCode) {
    tap("Get code");
    EXPECT_FALSE(stage.shows("The code could not be sent."));
    tap("Get code");
    expect({"Wait a minute before you ask again.", "00:00:59"});
    EXPECT_EQ(timesAsked("/getPhoneCode"), 1);
}

TEST_F(PhoneNumber, IsBoundOnlyWithTheRightCode) {
    tap("Get code");
    fill(Code, "9");
    tap("Bind");
    expect({"The phone could not be bound."});
    fill(Code, RightCode);
    tap("Bind");
    expect({"Your phone is bound."});
    EXPECT_FALSE(stage.shows("CCMobileBindDialog"));
}

TEST_F(Profile, TheFormForTheRealNameShowsWhyItWasRefused) {
    open("CCertificationName");
    const CCPoint name{180, 80}, number{510, 80};
    fill(name, "Zhao");
    fill(number, std::string(16, '1'));
    tap("Submit");
    expect({"The number has 15 or 18 digits."});
    fill(number, std::string(15, '1'));
    const std::pair<const char*, const char*> answers[] = {
        {"return { status = 1 }", "Name and number were not accepted."},
        {"return '', {}, 500", "Server not responding"},
        {"return { status = 0 }", "You are certified."}};
    for (const auto& [answer, shown] : answers) {
        stage.server("page('/mobileapi/idcard', function() " + std::string(answer) + " end)");
        tap("Submit");
        expect({shown});
    }
    EXPECT_FALSE(stage.shows("Zhao") || stage.shows(std::string(15, '1')));  // both fields are empty again
}

}  // namespace
