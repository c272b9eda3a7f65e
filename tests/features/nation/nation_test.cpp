#include "net/messages/nation.h"

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "engine/Touches.h"
#include "features/nation/CWorldInfoDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/events.h"
#include "net/messages/world.h"
#include "state/chat.h"
#include "state/fields.h"
#include "state/GlobelValue.h"
#include "state/nation_politics.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Nations : VeteranTest {
    void openCourt(const std::string& before = "") {
        stage.server(before);
        send(Packet_C2S_LoadMainInfo());
        stage.run(0.1f);
        open("CCPoliticsBackLayer");
    }
    void openCity(int cityId, const std::string& before = "") {
        arrives(before + " received(player.link, u32(C_2_S_WORLD_DATA))");
        G::worldIndex = cityId;
        addToScene(make<CWorldInfoDialog>());
        stage.run(0.3f);
    }
    void openField(int worldId, int slot) {
        G::currWorldId = worldId;
        G::resourcePage = 1;
        G::resIndex = slot;
        open("CResDialog");
    }
    void agree(const char* button) {
        tap(button);
        tap("OK");
    }
};

TEST_F(Nations, ARefusedReleaseOfAVassalShowsNoSuccessMessage) {
    open("UnderlingsDialog");
    expect({"The second place is free", "Place 3 opens at level 240", "10%"});
    const uint32_t silver = G::charInfo.silver;
    tap("Take tribute");
    EXPECT_EQ(G::charInfo.silver, silver + 9000);
    expect({"Your vassals pay 9000 silver."});
    stage.server("player.vassals = {}");
    agree("Give up");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GiveUpFollower>().vassalId, 40u);
    expect({"That cannot be done.", "The first place is free"});
    EXPECT_FALSE(stage.shows("He is free again."));
}

TEST_F(Nations, AReleasedVassalDisappearsEvenIfTheNewListIsLost) {
    open("UnderlingsDialog");
    stage.server("on(C_2_S_LOAD_FOLLOWER_INFO_BY_ID, function() end)");
    agree("Give up");
    expect({"He is free again.", "The first place is free"});
    EXPECT_FALSE(stage.shows("Give up"));
}

TEST_F(Nations, AGiftOrTributeOfZeroSilverShowsNoMessage) {
    // The player has already taken all the silver that his lord gives him today, but the answers were lost.
    open("UnderlingsDialog", "player.favours[1] = 0");
    stage.tap(CCPoint{180, 140});
    stage.settle();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
    EXPECT_FALSE(stage.shows("Your lord gives you 0 silver."));
    stage.server("player.tribute = 0");
    tap("Take tribute");
    EXPECT_FALSE(stage.shows("Your vassals pay 0 silver."));
    stage.sent.clear();
    stage.tap(CCPoint{180, 140});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
}

TEST_F(Nations, AVassalCannotAskAFormerLordForSilver) {
    open("UnderlingsDialog");
    stage.server("send(S_2_C_MAJESTY_INFO, u64(0), text(36), ('\\0'):rep(36))");
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("Qian Bo"));
    stage.tap(CCPoint{180, 140});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
}

TEST_F(Nations, TheGiveUpButtonIsHiddenBeforeTheVassalsHaveLoaded) {
    open("UnderlingsDialog", "on(C_2_S_LOAD_FOLLOWER_INFO_BY_ID, function() end)");
    EXPECT_FALSE(stage.shows("Give up"));
}

TEST_F(Nations, TheSalaryCannotBeDrawnIfThereIsNoRoomForTheSilver) {
    open("CCOfficialDialog");
    G::charInfo.silver = 2'000'000'000;
    tap("Salary");
    expect({"Your treasury cannot hold more silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
    G::charInfo.silver = 0;
    tap("Salary");
    EXPECT_EQ(G::officialPosition.isDrawn, 1);
    stage.sent.clear();
    stage.tap(CCPoint{425, 40});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
}

TEST_F(Nations, TheOpenRankDialogShowsTheNewRankWhenPrestigeRises) {
    G::charInfo.prestige = 1500;
    open("CCOfficialDialog");
    expect({"Governor", "5%", "Prince", "10%"});
    stage.server("grant(Prestige, 1)");
    stage.run(0.4f);
    expect({"Prince"});
    EXPECT_FALSE(stage.shows("Governor"));
    send(Packet_C2S_DrawSalary());  // the assistant sends this request, too
    stage.run(0.4f);
    stage.sent.clear();
    stage.tap(CCPoint{425, 40});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
}

TEST_F(Nations, TheSalaryButtonIgnoresTapsOnceTheServerSaysThatTheSalaryWasPaid) {
    open("CCOfficialDialog", "on(C_2_S_DRAW_SALARY, function() player.nation.done.rank = true end)");
    tap("Salary");
    stage.run(31);
    stage.server("on(C_2_S_DRAW_SALARY, function() send(S_2_C_DRAW_SALARY, u8(1)) end)");
    tap("Salary");
    stage.sent.clear();
    stage.tap(CCPoint{425, 40});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
}

TEST_F(Nations, AnOfficerCannotIssueTheOrdersOfAnotherOffice) {
    openCourt();
    tap("d766_1.png");
    expect({"This is not your seat."});
    agree("d766_2.png");
    expect({"The order of politics is issued."});
    agree("d766_2.png");
    expect({"The order cannot be issued."});
}

TEST_F(Nations, AContributionToAStateAffairShowsTheFeatsEarned) {
    openCourt();
    agree("d766_2.png");
    tap("Affairs");
    for (const auto& [affair, feats] : {std::pair{"Canals", "200"}, {"Rites", "90"}}) {
        tap(affair);
        tap({442, 60});
        tap("Give");
        EXPECT_TRUE(stage.shows(("Your feats grow by " + std::string(feats)).c_str())) << affair;
    }
}

TEST_F(Nations, AContributionToAStateAffairHasAMinimumAmount) {
    openCourt();
    tap("Affairs");
    tap("Give");
    expect({"Give at least 200000"});
    tap("Mint");
    tap("d388.png");
    tap("Give");
    const auto sent = stage.lastSent<Packet_C2S_ContributeAffairs>();
    EXPECT_EQ(sent.affair, 2);
    EXPECT_EQ(sent.silver, 500000u);
    expect({"500", "Your feats grow by 50"});
    stage.server("player.silver = 0");
    tap("d388.png");
    tap("Give");
    expect({"That cannot be done."});
}

TEST_F(Nations, TheChosenContributionStaysWhenTheDataOfTheStateAffairsArrives) {
    openCourt("on(C_2_S_LOAD_AFFAIRS, function() end)");
    tap("Affairs");
    tap("d388.png");
    arrives("send(S_2_C_LOAD_AFFAIRS, u8(1), f64(11000), f64(10000), f64(10000), f64(10000))");
    expect({"1000"});
    tap("Give");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ContributeAffairs>());
}

TEST_F(Nations, TheLargessButtonAppearsOnceTheNationsTreasuryHolds200) {
    openCourt("player.nation.treasury = 199");
    tap("Treasury");
    EXPECT_FALSE(stage.shows("Largess"));
    stage.server("player.nation.treasury = 180");
    agree("c233_1.png");  // adds 20
    agree("Largess");
    expect({"Largess has been given.", "0"});
}

TEST_F(Nations, AnOfficerCanDrawHisSalaryAgainOnTheNextDay) {
    openCourt();
    tap("Officers");
    expect({"900/-", "Gold 130", "260/300", "Gold 55", "Gold 20", "1/2"});
    const uint32_t gold = G::charInfo.gold;
    stage.tap(CCPoint{666, 41});
    stage.run(0.2f);
    expect({"You get gold: 20"});
    EXPECT_EQ(G::charInfo.gold, gold + 20);

    Clock::advance(20 * 3600);  // into the next day, while the page stays open
    stage.settle();
    tap("c68_1.png");
    EXPECT_EQ(G::charInfo.gold, gold + 40);
}

TEST_F(Nations, AnOfficerCannotDrawHisSalaryBeforeTheListOfOfficersArrives) {
    openCourt("on(C_2_S_LOAD_KING_OFFICER_INFO, function() end)");
    tap("Officers");
    stage.tap(CCPoint{666, 41});
    stage.run(0.2f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GetSalary>());
    arrives(
        "send(S_2_C_LOAD_KING_OFFICER_INFO_BEGIN, u32(260), u32(2), u8(0)) "
        "send(S_2_C_LOAD_KING_OFFICER_INFO_END)");
    expect({"Gold 20"});
    arrives("send(S_2_C_GET_SALARY, u8(0))");  // the assistant has already drawn the salary
    stage.tap(CCPoint{666, 41});
    stage.run(0.2f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GetSalary>());
}

TEST_F(Nations, ALateReplyDoesNotResetTheAmountOfTheNextContribution) {
    openCourt("on(C_2_S_CONTRIBUTE_AFFAIRS, function() end)");
    tap("Affairs");
    tap("d388.png");
    stage.tap("Give");
    stage.run(31);
    tap("d388.png");
    arrives("send(S_2_C_CONTRIBUTE_AFFAIRS, u8(0), u8(0), u32(11250), u32(50))");
    expect({"Your feats grow by 50", "1250", "1000000"});
}

TEST_F(Nations, ARefusedContributionIsNotAddedToTheStateAffair) {
    openCourt(
        "on(C_2_S_CONTRIBUTE_AFFAIRS, function() "
        "send(S_2_C_CONTRIBUTE_AFFAIRS, u8(1), u8(0), u32(0), u32(0)) end)");
    tap("Affairs");
    tap("d388.png");
    tap("Give");
    expect({"That cannot be done.", "1200"});
}

TEST_F(Nations, TheTreasuryShowsTheNewAmountAfterFundsAreAdded) {
    openCourt(
        "player.nation.treasury = 199 on(C_2_S_INJECT_FUNDS, function() player.nation.treasury = 219 "
        "send(S_2_C_INJECT_FUNDS, u8(0), u32(219)) "
        "end)");
    tap("Treasury");
    agree("c233_1.png");
    expect({"219", "Largess"});
}

TEST_F(Nations, ADeclaredWarCanBeEnteredOnceItBegins) {
    openCourt("player.country = 1 sendCharacter()");
    tap("War");
    expect({"Enrolled 20/150", "1/2"});
    agree("Dismiss");
    expect({"Enrolled 19/150"});
    tap("Enemy");
    tap("Wei");
    tap("Declare");
    tap("OK");
    expect({"This country yields only half. Declare the war?"});
    stage.tap(CCPoint{300, 155});
    stage.run(0.2f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_StartPlunderWar>().target, 3);
    open("CCPlunderWarDialog");
    tap("d785.png");
    expect({"The war has not begun yet."});
    tap("OK");
    stage.run(11);
    tap("d785.png");
    EXPECT_EQ(G::plunderCurrent.target, 3);
}

TEST_F(Nations, AnEndedWarIsNotAnnouncedAsDeclared) {
    openCourt();
    tap("War");
    arrives("send(S_2_C_PLUNDER_WAR_START, u8(player.country), u8(3), u32(0), u32(0), u32(0))");
    EXPECT_FALSE(stage.shows("The war is declared."));
}

TEST_F(Nations, TheChatGetsAMessageWhenAWarIsDeclaredAndWhenItBegins) {
    const size_t before = G::chatMsgs.size();
    arrives("send(S_2_C_PLUNDER_WAR_START, u8(1), u8(3), u32(600), u32(660), u32(900))");
    EXPECT_EQ(G::chatMsgs.size(), before + 1);
    arrives("send(S_2_C_PLUNDER_WAR_START, u8(1), u8(3), u32(0), u32(660), u32(900))");
    EXPECT_EQ(G::chatMsgs.size(), before + 2);
}

TEST_F(Nations, TheWarPageShowsAWarThatWasAnnouncedBeforeThePlayerJoinedTheCountry) {
    openCourt(
        "player.country = 0 sendCharacter() "
        "send(S_2_C_PLUNDER_WAR_START, u8(1), u8(3), u32(0), u32(50), u32(300)) "
        "player.country = 1 send(S_2_C_SELECT_RES, u8(0), u8(1))");
    tap("War");
    expect({"It begins"});
}

TEST_F(Nations, ThePlayerLeavesAWarIfHeClosesTheDialogBeforeTheBattlefieldOpens) {
    open("CCPlunderWarDialog", "send(S_2_C_PLUNDER_WAR_START, u8(3), u8(2), u32(0), u32(240), u32(300))");
    stage.run(1.1f);
    stage.moveServer(1);
    stage.tap("d785.png");
    stage.run(0.2f);
    stage.tap("c52_1.png");
    stage.settle();
    ASSERT_TRUE(stage.hasSent<Packet_C2S_CloseWarWindow>());
    EXPECT_EQ(stage.lastSent<Packet_C2S_CloseWarWindow>().sponsor, 3);
}

TEST_F(Nations, TheMemberSelectedLastIsDismissedEvenIfAnotherWasSelectedOnTheNextPage) {
    openCourt();
    tap("War");
    const uint64_t first = G::superMemberVec[0].accountId;
    tap("d725.png");
    stage.run(1);
    tap({299, 285});
    tap("d724.png");
    stage.run(1);
    tap({114, 285});
    agree("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, first);
}

TEST_F(Nations, TheWaitingTimeOfADismissedMemberDoesNotApplyToTheOfficerWhoDismissedHim) {
    openCourt(
        "on(C_2_S_FIRE_SUPER_MEMBER, function(message) "
        "send(S_2_C_FIRE_SUPER_MEMBER, u8(0), u8(0), u64(message:u64()), u32(300)) end)");
    tap("War");
    agree("Dismiss");
    EXPECT_FALSE(stage.shows("You have been dismissed."));
    openCourt("player.office = 0");
    tap("War");
    EXPECT_FALSE(stage.shows("Wait"));
    tap("Enrol");
    expect({"Resign"});
}

TEST_F(Nations, ATapOnTheListOfEnemiesDoesNotSelectAMemberBelowIt) {
    openCourt();
    tap("War");
    tap("Enemy");
    tap("Wei");
    EXPECT_EQ(G::fireSuperMenberTag, 0);
    expect({"Wei"});
}

TEST_F(Nations, ADismissedMemberCanEnrolAgainAfterAWaitingTime) {
    openCourt("player.office = 0");
    tap("War");
    tap("Enrol");
    arrives(
        "table.remove(player.nation.roster) "
        "send(S_2_C_FIRE_SUPER_MEMBER, u8(0), u8(0), u64(player.id), u32(2))");
    stage.settle();
    expect({"You have been dismissed.", "Enrol", "Wait"});
    stage.run(3);
    tap("Enrol");
    expect({"Resign"});
}

TEST_F(Nations, AMemberSelectedWhileTheRosterReloadsStaysSelected) {
    openCourt();
    tap("War");
    const uint64_t marked = G::superMemberVec[2].accountId;
    stage.moveServer(0.5);
    tap("Dismiss");
    stage.tap("OK");
    stage.run(0.8f);  // the member is dismissed, and the new roster is on its way
    ASSERT_TRUE(stage.shows("Enrolled 20/150"));
    stage.tap(CCPoint{484, 285});
    stage.settle();
    agree("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, marked);
}

TEST_F(Nations, DeclaringAWarAsksForConfirmationEvenIfTheRosterHasNotLoaded) {
    G::militaryCountry = G::militaryCountry1 = 0;
    openCourt("on(C_2_S_LOAD_MILITARY, function() end)");
    tap("War");
    tap("Declare");
    tap("OK");
    expect({"Declare the war?"});
}

TEST_F(Nations, AMemberWhoResignsMustWaitBeforeEnrollingAgain) {
    openCourt("player.office = 0");
    tap("War");
    tap("Enrol");
    agree("Resign");
    expect({"00:30"});
    stage.sent.clear();
    stage.tap(CCPoint{525, 41});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JoinSuperMember>());
}

TEST_F(Nations, TheSelectedCityBattleIsJoinedEvenIfAnotherDisappearsFromTheList) {
    open("CCPVPBattleDialog");
    stage.tap(CCPoint{400, 300});
    arrives("send(S_2_C_MUTIL_BATTLE_MSG, u32(28), u16(0))");
    tap("Join");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestMutiBattleAdd>().battleId, 2919u);
}

TEST_F(Nations, APlayerWhoLetsTheGameChooseACountryGets280Gold) {
    openCity(7, "player.country = 0 sendCharacter()");
    G::buildings[0]->level = 20;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].start(2);
    arrives("received(player.link, u32(C_2_S_WORLD_AREA_INFO) .. u32(7))");
    stage.run(3);
    tap("Move in");
    const uint32_t gold = G::charInfo.gold;
    tap("OK");
    stage.run(2);
    EXPECT_EQ(G::charInfo.country, 3);
    EXPECT_EQ(G::charInfo.gold, gold + 280);
    EXPECT_EQ(G::charInfo.worldId, 7);
    expect({"CAreaScene"});
}

TEST_F(Nations, ARefusedMoveLeavesThePlayerInTheOldCity) {
    const int home = G::charInfo.worldId;
    G::worldIndex = 7;
    open("CSelectCountryDialog",
         "on(C_2_S_AREA_MOVECITY, function() "
         "send(S_2_C_MOVEIN_RES, u8(1), u32(0), u32(0), u8(0), u32(0)) end)");
    tap("OK");
    stage.run(2);
    EXPECT_EQ(G::charInfo.worldId, home);
    expect({"CSelectCountryDialog", "That cannot be done."});
}

TEST_F(Nations, ThePlayerMovesToTheNextCityEvenIfTheReplyAboutHisCountryIsLate) {
    G::worldIndex = 7;
    open("CSelectCountryDialog", "player.country = 0 sendCharacter() on(C_2_S_SELECT_COUNTRY, function() end)");
    tap("OK");
    stage.run(31);
    EXPECT_FALSE(stage.shows("CCProgress"));
    arrives("send(S_2_C_SELECT_RES, u8(0), u8(1))");
    stage.run(2);
    EXPECT_EQ(G::charInfo.country, 1);
    expect({"CAreaScene"});
}

TEST_F(Nations, ThePlayerJoinsACountryEvenIfTheDialogClosesBeforeTheReply) {
    G::worldIndex = 7;
    open("CSelectCountryDialog", "player.country = 0 sendCharacter() on(C_2_S_SELECT_COUNTRY, function() end)");
    tap("OK");
    stage.run(31);
    tap("c52_1.png");
    arrives("send(S_2_C_SELECT_RES, u8(0), u8(1))");
    EXPECT_EQ(G::charInfo.country, 1);
}

TEST_F(Nations, TheSuccessMessageNamesTheJoinedCountryNotTheOneSelectedNow) {
    G::worldIndex = 7;
    open("CSelectCountryDialog",
         "player.country = 0 sendCharacter() on(C_2_S_SELECT_COUNTRY, function() end) "
         "on(C_2_S_AREA_MOVECITY, function() end)");
    tap("c36_1.png");
    tap("OK");
    stage.run(31);
    tap("c38_1.png");
    arrives("send(S_2_C_SELECT_RES, u8(0), u8(3))");
    stage.run(0.2f);
    expect({"You serve Wei now."});
    EXPECT_FALSE(stage.shows("280"));
}

TEST_F(Nations, AMoveToTheNextCityCanBeRepeatedIfTheRequestIsLost) {
    G::worldIndex = 7;
    open("CSelectCountryDialog", "player.country = 0 sendCharacter()");
    lose(stage, C_2_S_AREA_MOVECITY);
    tap("OK");
    stage.run(31);
    tap("OK");
    stage.run(2);
    expect({"CAreaScene"});
}

struct CityMove : PlayerTest {
    void goTo(const char* place) {
        tap(place);
        stage.run(3);
    }
    void raiseMainHall() {
        tap("Level up");
        Clock::advance(4 * 3600);  // until the builder has finished
        stage.run(0.2f);
    }
};

TEST_F(CityMove, APlayerWithoutACountryChoosesOneWhenHeMovesIntoACity) {
    enter("wanderer");
    open("CWorldScene");
    stage.run(3);
    dragVia({200, 140}, {350, 235}, {500, 330});
    stage.run(2);
    tap("Bellmoor");
    tap("Move in");
    tap("c35_1.png");
    goTo("OK");
    EXPECT_EQ(G::charInfo.country, 1);
    EXPECT_EQ(G::charInfo.worldId, 7);
    expect({"CAreaScene"});
}

TEST_F(CityMove, TheMainHallGrowsBeyondLevel40OnlyAfterMovingToTheNextCity) {
    open("CCMainCtiyScene");
    stage.run(3);
    tap("Lv30");
    for (int level = 30; level < 40; ++level) raiseMainHall();
    ASSERT_EQ(G::mainLevel(), 40);
    raiseMainHall();
    EXPECT_EQ(G::mainLevel(), 40);
    expect({"CCCityMoveGuideDialog", "Dunmere"});
    tap("c52_1.png");
    tap("c52_1.png");

    // The player can't move to the next city, Riverbend, before he has passed the first campaign.
    arrives(
        "for army = 3, 5 do received(player.link, u32(C_2_S_REQUEST_BATTLE_PVE) .. u8(0) .. u32(1) .. u32(army) .. "
        "u8(1) .. u8(0)) end");
    goTo("f63.png");
    stage.touchDown({400, 200});
    for (float y = 200; y <= 340; y += 20) stage.touchMove({400, y});
    stage.touchUp({400, 340});
    stage.run(1);
    tap("Riverbend");
    goTo("Move in");
    expect({"CAreaScene"});
    ASSERT_EQ(G::charInfo.worldId, 2);
    arrives("sendCharacter()");
    EXPECT_GT(G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].left(), 3500);

    goTo("f55.png");
    tap("Lv40");
    raiseMainHall();
    EXPECT_EQ(G::mainLevel(), 41);
}

TEST_F(Nations, AfterInvestingInACityThePlayerMustWaitBeforeHeCanInvestAgain) {
    G::currWorldDevType = G::currWorldDevStrength = 0;
    openCity(G::charInfo.worldId);
    const uint32_t silver = G::charInfo.silver;
    G::charInfo.vipLevel = 7;
    tap("Invest");
    tap({230, 270});
    tap("Gold");
    expect({"Gold takes level 181 and VIP 8."});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 500000);
    expect({"1100/10000"});
    stage.tap(CCPoint{640, 240});
    EXPECT_FALSE(stage.shows("CWorldDevDialog"));
}

TEST_F(Nations, ASecondInvestmentMustWaitForTheReplyToTheFirst) {
    openCity(G::charInfo.worldId);
    stage.moveServer(1);
    for (const char* button : {"Invest", "OK"}) {
        stage.tap(button);
        stage.run(0.4f);
    }
    stage.tap(CCPoint{640, 240});
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CWorldDevDialog"));
}

TEST_F(Nations, TheDialogOfACityIgnoresMessagesAboutOtherCities) {
    openCity(27);
    arrives("received(player.link, u32(C_2_S_WORLD_AREA_INFO) .. u32(8))");
    tap("Harvest");
    expect({"5/6"});
    arrives("received(player.link, u32(C_2_S_WORLD_AREA_INFO) .. u32(27))");
    expect({"5/6"});
    stage.server("player.worldCities[27].taken = 6");
    tap("Harvest");
    expect({"That cannot be done."});
    const std::string world = std::to_string(G::charInfo.worldId);
    openField(G::charInfo.worldId, 2);
    arrives("received(player.link, u32(C_2_S_REQUEST_RES_OWNER_INFO) .. u32(" + world + ") .. u32(1) .. u8(7))");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Double"));
}

TEST_F(Nations, ALateReplyAboutOneCityAddsNoHarvestButtonToAnother) {
    stage.moveServer(0.5);
    openCity(27);
    stage.tap("c52_1.png");
    stage.run(0.1f);
    G::worldIndex = G::charInfo.worldId;
    addToScene(make<CWorldInfoDialog>());
    stage.settle();
    expect({"Enter"});
    EXPECT_FALSE(stage.shows("Harvest"));
}

TEST_F(Nations, ADoubleTapOnTheHarvestButtonHarvestsTheCityOnlyOnce) {
    openCity(27, "player.silver = 0 sendCharacter()");
    expect({"6240", "6/6"});
    stage.tap("Harvest");
    tap("Harvest");
    expect({"5/6"});
    EXPECT_EQ(G::charInfo.silver, 6240u);
    agree("Give up");
    expect({"6240 when held"});
}

TEST_F(Nations, TheLegionTakesTheCityAMinuteAfterDeclaringTheAttack) {
    openCity(30);
    expect({"White Cranes", "6240"});
    tap("Attack");
    expect({"Your legion will attack."});
    tap("Attack");
    expect({"Your legion has applied already."});
    stage.run(61);
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "Red Banner has taken the city.");
    openCity(30);
    expect({"Red Banner", "6/6"});
    openCity(31);
    tap("Attack");
    expect({"Your legion will attack."});
}

TEST_F(Nations, TheNumberOfHarvestsLeftNeverFallsBelowZero) {
    openCity(27, "received(player.link, u32(C_2_S_WORLD_DATA)) player.worldCities[27].taken = 8");
    expect({"0/6"});
}

TEST_F(Nations, ATipDisappearsEvenIfTheTouchIsCancelled) {
    openCity(G::charInfo.worldId);
    stage.touchDown({200, 198});
    expect({"UI/a/a406.png"});
    TouchDispatcher::shared().cancelled(0);
    EXPECT_FALSE(stage.shows("UI/a/a406.png"));
}

TEST_F(Nations, TheSelectedCountryStaysMarkedWhenTheFingerSlidesOffIt) {
    open("CSelectCountryDialog");
    stage.tap(Screen::find("c36_1.png").middle);
    stage.touchDown(Screen::find("c36_2.png").middle);
    stage.touchMove({20, 20});
    stage.touchUp({20, 20});
    expect({"c36_2.png"});
}

TEST_F(Nations, DoublingTheYieldOfAFieldCosts25000Silver) {
    openField(G::charInfo.worldId, 7);
    const uint32_t silver = G::charInfo.silver;
    EXPECT_FALSE(stage.shows("Patrol"));
    agree("Double");
    EXPECT_EQ(G::charInfo.silver, silver - 25000);
    tap("Patrol");
    EXPECT_FALSE(stage.shows("Patrol"));
    agree("Give up");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AbandonRes>().field.slot, 7);
}

TEST_F(Nations, TheButtonToHoldAFieldLongerDisappearsAfterThePurchase) {
    openField(G::charInfo.worldId, 7);
    stage.server("on(C_2_S_REQUEST_RES_OWNER_INFO, function() end)");
    agree("c233_1.png");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PLunderResTimeAdd>());
    EXPECT_FALSE(stage.shows("c233_1.png"));
}

TEST_F(Nations, PlayersOfAHighLevelOccupyFreeFieldsWithoutWatchingTheBattle) {
    openField(G::charInfo.worldId, 2);
    tap("Occupy");
    expect({"You have won."});
    EXPECT_FALSE(stage.shows("CResDialog"));
}

// A second finger can turn the map's page while the dialog opens.
TEST_F(Nations, TheShownFieldIsAttackedEvenIfTheMapShowsAnotherPageByNow) {
    openField(G::charInfo.worldId, 2);
    G::resourcePage = 2;
    tap("Occupy");
    EXPECT_EQ(stage.lastSent<Packet_C2S_OccupyRes>().field.page, 1u);
}

TEST_F(Nations, ASecondMineIsRefusedIfThePlayersRankAllowsOnlyOne) {
    openField(G::charInfo.worldId, 2);
    tap("Occupy");
    openField(G::charInfo.worldId, 3);
    G::resTypes[3] = 3;  // marks the field as a mine, as the map would do
    tap("Occupy");
    expect({"Your rank allows no more mines."});
}

TEST_F(Nations, FieldsOfOtherPlayersCannotBeOccupiedInWinter) {
    openField(G::charInfo.worldId, 2);
    arrives("send(S_2_C_RES_OWNER_INFO, u32(" + to_str(G::charInfo.worldId) +
            "), u32(1), u8(2), u32(0), u32(3600), u32(0), u16(30), text(36, 'Cao Ren'), u32(0), u32(2), u8(1))");
    stage.run(0.1f);
    G::gameTime.season = 3;
    tap("Occupy");
    expect({"No army marches in winter."});
}

TEST_F(Nations, FieldsCanBePlunderedOnlyTenTimesADay) {
    openField(8, 1);
    G::charInfo.plundersUsed = 10;
    tap("Plunder");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PlunderRes>());
    G::charInfo.plundersUsed = 9;
    arrives(
        "send(S_2_C_RES_OWNER_INFO, u32(8), u32(1), u8(1), u32(0), u32(3600), u32(0), u16(30), text(36, 'Cao Ren'), "
        "u32(0), u32(2), "
        "u8(1))");
    stage.run(3);  // until the field's protection has ended
    tap("Plunder");
    EXPECT_FALSE(stage.shows("CResDialog"));
    EXPECT_EQ(G::charInfo.plundersUsed, 1u);
}

}  // namespace
