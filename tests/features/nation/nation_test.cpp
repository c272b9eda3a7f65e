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

enum Country : uint8_t { Shu = 1, Wu, Wei };
constexpr const char* Close = "c52_1.png";
constexpr int Bellmoor = 7;  // the id of this city, where a player without a country chooses one

std::string sendsChoice(Country country) {
    return sends(S_2_C_SELECT_RES, Packet_S2C_SelectCountryRes{.country = country});
}
// One country attacks another. The war begins after `preparation` seconds.
std::string sendsWar(Country sponsor, Country target, int preparation, int duration, int dare) {
    const Packet_S2C_PlunderWarStart war{sponsor, target, {preparation}, {duration}, {dare}};
    return sends(S_2_C_PLUNDER_WAR_START, war);
}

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
    // A field that Cao Ren occupies for another hour. It is protected for two seconds.
    static std::string sendsFieldOfCaoRen(int worldId, uint8_t slot) {
        const Packet_S2C_ResOwnerInfo field{.field = {uint32_t(worldId), 1, slot},
                                            .occupation = {3600},
                                            .level = 30,
                                            .owner = "Cao Ren",
                                            .protection = {2},
                                            .flags = 1};
        return sends(S_2_C_RES_OWNER_INFO, field);
    }
    // Cities that legions hold. The first belongs to the player's legion.
    static constexpr int LegionsCity = 27, CranesCity = 30, OtherCity = 31;
    // Fields around the city in which the player lives. The first is his own.
    static constexpr int OwnField = 7, FreeField = 2, AnotherFreeField = 3;
    static constexpr CCPoint AskLord{180, 140}, Salary{425, 40}, OfficersSalary{666, 41}, Enrol{525, 41};
    static constexpr const char *Plus = "c233_1.png", *GiveMore = "d388.png";
    static constexpr const char *SeatOfTheKing = "d766_1.png", *SeatOfPolitics = "d766_2.png", *EnterWar = "d785.png";
    static constexpr const char *ChooseWei = "c36_1.png", *LetTheGameChoose = "c38_1.png";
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
    stage.tap(AskLord);
    stage.settle();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
    EXPECT_FALSE(stage.shows("Your lord gives you 0 silver."));
    stage.server("player.tribute = 0");
    tap("Take tribute");
    EXPECT_FALSE(stage.shows("Your vassals pay 0 silver."));
    stage.sent.clear();
    stage.tap(AskLord);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
}

TEST_F(Nations, AVassalCannotAskAFormerLordForSilver) {
    open("UnderlingsDialog");
    const Packet_S2C_MajestyInfo withoutLord;
    stage.server(sends(S_2_C_MAJESTY_INFO, withoutLord));
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("Qian Bo"));
    stage.tap(AskLord);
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
    stage.tap(Salary);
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
    stage.tap(Salary);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
}

TEST_F(Nations, TheSalaryButtonIgnoresTapsOnceTheServerSaysThatTheSalaryWasPaid) {
    open("CCOfficialDialog", "on(C_2_S_DRAW_SALARY, function() player.nation.done.rank = true end)");
    tap("Salary");
    stage.run(Timeout);
    stage.server("on(C_2_S_DRAW_SALARY, function() send(S_2_C_DRAW_SALARY, u8(1)) end)");
    tap("Salary");
    stage.sent.clear();
    stage.tap(Salary);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
}

TEST_F(Nations, AnOfficerCannotIssueTheOrdersOfAnotherOffice) {
    openCourt();
    tap(SeatOfTheKing);
    expect({"This is not your seat."});
    agree(SeatOfPolitics);
    expect({"The order of politics is issued."});
    agree(SeatOfPolitics);
    expect({"The order cannot be issued."});
}

TEST_F(Nations, AContributionToAStateAffairShowsTheFeatsEarned) {
    openCourt();
    agree(SeatOfPolitics);
    tap("Affairs");
    // Each time, the player gives a tenth of his silver: first 500000, and then 450000. He gets a feat for each 10000.
    // The order of politics doubles his feats, and for the canals they are doubled again.
    for (const auto& [affair, feats] : {std::pair{"Canals", "200"}, {"Rites", "90"}}) {
        tap(affair);
        tap(GiveMore);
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
    tap(GiveMore);
    tap("Give");
    const auto sent = stage.lastSent<Packet_C2S_ContributeAffairs>();
    EXPECT_EQ(sent.affair, 2);
    EXPECT_EQ(sent.silver, 500000u);
    expect({"500", "Your feats grow by 50"});
    stage.server("player.silver = 0");
    tap(GiveMore);
    tap("Give");
    expect({"That cannot be done."});
}

TEST_F(Nations, TheChosenContributionStaysWhenTheDataOfTheStateAffairsArrives) {
    openCourt("on(C_2_S_LOAD_AFFAIRS, function() end)");
    tap("Affairs");
    tap(GiveMore);
    constexpr double Bias = Packet_S2C_LoadAffairs::Bias;
    const Packet_S2C_LoadAffairs affairs{.marked = 1, .values = {Bias + 1000, Bias, Bias, Bias}};
    arrives(sends(S_2_C_LOAD_AFFAIRS, affairs));
    expect({"1000"});
    tap("Give");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ContributeAffairs>());
}

TEST_F(Nations, TheLargessButtonAppearsOnceTheNationsTreasuryHolds200) {
    openCourt("player.nation.treasury = 199");
    tap("Treasury");
    EXPECT_FALSE(stage.shows("Largess"));
    stage.server("player.nation.treasury = 180");
    agree(Plus);  // adds 20
    agree("Largess");
    expect({"Largess has been given.", "0"});
}

TEST_F(Nations, AnOfficerCanDrawHisSalaryAgainOnTheNextDay) {
    openCourt();
    tap("Officers");
    // The feats and salaries of the officers. The player himself has 260 feats, and gets 20 gold until he has 300.
    expect({"900/-", "Gold 130", "260/300", "Gold 55", "Gold 20", "1/2"});
    const uint32_t gold = G::charInfo.gold;
    stage.tap(OfficersSalary);
    stage.run(0.2f);
    expect({"You get gold: 20"});
    EXPECT_EQ(G::charInfo.gold, gold + 20);

    Clock::advance(20 * 3600);  // into the next day, while the page stays open
    stage.settle();
    tap("c68_1.png");  // the button "Salary"
    EXPECT_EQ(G::charInfo.gold, gold + 40);
}

TEST_F(Nations, AnOfficerCannotDrawHisSalaryBeforeTheListOfOfficersArrives) {
    openCourt("on(C_2_S_LOAD_KING_OFFICER_INFO, function() end)");
    tap("Officers");
    stage.tap(OfficersSalary);
    stage.run(0.2f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GetSalary>());
    const Packet_S2C_LoadKingOfficerInfoBegin officer{.feat = 260, .rank = 2, .isDrawn = 0};
    arrives(sends(S_2_C_LOAD_KING_OFFICER_INFO_BEGIN, officer) + "send(S_2_C_LOAD_KING_OFFICER_INFO_END)");
    expect({"Gold 20"});
    arrives("send(S_2_C_GET_SALARY, u8(0))");  // the assistant has already drawn the salary
    stage.tap(OfficersSalary);
    stage.run(0.2f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GetSalary>());
}

TEST_F(Nations, ALateReplyDoesNotResetTheAmountOfTheNextContribution) {
    openCourt("on(C_2_S_CONTRIBUTE_AFFAIRS, function() end)");
    tap("Affairs");
    tap(GiveMore);
    stage.tap("Give");
    stage.run(Timeout);
    tap(GiveMore);
    const Packet_S2C_ContributeAffairs reply{.value = Packet_S2C_LoadAffairs::Bias + 1250, .feat = 50};
    arrives(sends(S_2_C_CONTRIBUTE_AFFAIRS, reply));
    expect({"Your feats grow by 50", "1250", "1000000"});
}

TEST_F(Nations, ARefusedContributionIsNotAddedToTheStateAffair) {
    const Packet_S2C_ContributeAffairs refusal{.result = 1};
    openCourt(on(C_2_S_CONTRIBUTE_AFFAIRS, sends(S_2_C_CONTRIBUTE_AFFAIRS, refusal)));
    tap("Affairs");
    tap(GiveMore);
    tap("Give");
    expect({"That cannot be done.", "1200"});
}

TEST_F(Nations, TheTreasuryShowsTheNewAmountAfterFundsAreAdded) {
    const std::string reply = sends(S_2_C_INJECT_FUNDS, TreasuryChange{.value = 219});
    openCourt("player.nation.treasury = 199 " + on(C_2_S_INJECT_FUNDS, "player.nation.treasury = 219 " + reply));
    tap("Treasury");
    agree(Plus);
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
    stage.tap(CCPoint{300, 155});  // "OK" in front of another "OK"
    stage.run(0.2f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_StartPlunderWar>().target, Wei);
    open("CCPlunderWarDialog");
    tap(EnterWar);
    expect({"The war has not begun yet."});
    tap("OK");
    stage.run(11);
    tap(EnterWar);
    EXPECT_EQ(G::plunderCurrent.target, Wei);
}

TEST_F(Nations, AnEndedWarIsNotAnnouncedAsDeclared) {
    openCourt();
    tap("War");
    arrives(sendsWar(Country(G::charInfo.country), Wei, 0, 0, 0));
    EXPECT_FALSE(stage.shows("The war is declared."));
}

TEST_F(Nations, TheChatGetsAMessageWhenAWarIsDeclaredAndWhenItBegins) {
    const size_t before = G::chatMsgs.size();
    arrives(sendsWar(Shu, Wei, 600, 660, 900));
    EXPECT_EQ(G::chatMsgs.size(), before + 1);
    arrives(sendsWar(Shu, Wei, 0, 660, 900));
    EXPECT_EQ(G::chatMsgs.size(), before + 2);
}

TEST_F(Nations, TheWarPageShowsAWarThatWasAnnouncedBeforeThePlayerJoinedTheCountry) {
    openCourt("player.country = 0 sendCharacter() " + sendsWar(Shu, Wei, 0, 50, 300) + "player.country = 1 " +
              sendsChoice(Shu));
    tap("War");
    expect({"It begins"});
}

TEST_F(Nations, ThePlayerLeavesAWarIfHeClosesTheDialogBeforeTheBattlefieldOpens) {
    open("CCPlunderWarDialog", sendsWar(Wei, Wu, 0, 240, 300));
    stage.run(1.1f);
    stage.moveServer(1);
    stage.tap(EnterWar);
    stage.run(0.2f);
    stage.tap(Close);
    stage.settle();
    ASSERT_TRUE(stage.hasSent<Packet_C2S_CloseWarWindow>());
    EXPECT_EQ(stage.lastSent<Packet_C2S_CloseWarWindow>().sponsor, Wei);
}

TEST_F(Nations, TheMemberSelectedLastIsDismissedEvenIfAnotherWasSelectedOnTheNextPage) {
    openCourt();
    tap("War");
    const uint64_t first = G::superMemberVec[0].accountId;
    tap(NextPage);
    stage.run(1);
    tap({299, 285});  // selects the second member there
    tap(PreviousPage);
    stage.run(1);
    tap({114, 285});  // selects the first member
    agree("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, first);
}

TEST_F(Nations, TheWaitingTimeOfADismissedMemberDoesNotApplyToTheOfficerWhoDismissedHim) {
    openCourt(on(C_2_S_FIRE_SUPER_MEMBER,
                 "local member, wait = message:u64(), 300 "
                 "send(S_2_C_FIRE_SUPER_MEMBER, u8(0), u8(0), u64(member), u32(wait))"));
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
        "table.remove(player.nation.roster) local wait = 2 "
        "send(S_2_C_FIRE_SUPER_MEMBER, u8(0), u8(0), u64(player.id), u32(wait))");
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
    stage.tap(CCPoint{484, 285});  // selects the third member
    stage.settle();
    agree("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, marked);
}

// An impatient player can open the court twice: he taps the button again while the first reply is on its way.
TEST_F(Nations, TheMarkedMemberIsDismissedEvenIfAnotherWasMarkedInADialogAbove) {
    open("CCMainCtiyScene");
    stage.run(2);
    const CCPoint button = stage.placeOf("f97.png");  // opens the court
    stage.moveServer(0.5);
    stage.tap(button);
    stage.run(0.3f);
    stage.touchDown(button);
    stage.until([this] { return stage.shows("CCPoliticsBackLayer"); });
    stage.touchUp(button);
    stage.run(0.1f);
    stage.tap("War");
    stage.settle();
    tap("War");       // in the second court
    tap({484, 285});  // marks the third member
    tap(Close);
    tap("Leave");
    const uint64_t first = G::superMemberVec[0].accountId;
    agree("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, first);
}

TEST_F(Nations, DeclaringAWarAsksForConfirmationEvenIfTheRosterHasNotLoaded) {
    G::militaryCountry = G::militaryCountry1 = 0;  // the roster sets these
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
    stage.tap(Enrol);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JoinSuperMember>());
}

TEST_F(Nations, TheSelectedCityBattleIsJoinedEvenIfAnotherDisappearsFromTheList) {
    open("CCPVPBattleDialog");
    stage.tap(CCPoint{400, 300});                                  // selects a battle
    const Packet_S2C_MutiBattleMsg withoutBattles{.worldId = 28};  // the battle of this city is over
    arrives(sends(S_2_C_MUTIL_BATTLE_MSG, withoutBattles));
    tap("Join");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestMutiBattleAdd>().battleId, 2919u);  // the battle of city 29
}

TEST_F(Nations, APlayerWhoLetsTheGameChooseACountryGets280Gold) {
    openCity(Bellmoor, "player.country = 0 sendCharacter()");
    G::buildings[0]->level = 20;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].start(2);  // until he may move again
    arrives("received(player.link, u32(C_2_S_WORLD_AREA_INFO) .. u32(7))");
    stage.run(3);
    tap("Move in");
    const uint32_t gold = G::charInfo.gold;
    tap("OK");
    stage.run(2);
    EXPECT_EQ(G::charInfo.country, Wei);
    EXPECT_EQ(G::charInfo.gold, gold + 280);
    EXPECT_EQ(G::charInfo.worldId, Bellmoor);
    expect({"CAreaScene"});
}

TEST_F(Nations, ARefusedMoveLeavesThePlayerInTheOldCity) {
    const int home = G::charInfo.worldId;
    G::worldIndex = Bellmoor;
    const Packet_S2C_MoveinRes refusal{.unknown0 = 1, .worldId = 0};
    open("CSelectCountryDialog", on(C_2_S_AREA_MOVECITY, sends(S_2_C_MOVEIN_RES, refusal)));
    tap("OK");
    stage.run(2);
    EXPECT_EQ(G::charInfo.worldId, home);
    expect({"CSelectCountryDialog", "That cannot be done."});
}

TEST_F(Nations, ThePlayerMovesToTheNextCityEvenIfTheReplyAboutHisCountryIsLate) {
    G::worldIndex = Bellmoor;
    open("CSelectCountryDialog", "player.country = 0 sendCharacter() on(C_2_S_SELECT_COUNTRY, function() end)");
    tap("OK");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("CCProgress"));
    arrives(sendsChoice(Shu));
    stage.run(2);
    EXPECT_EQ(G::charInfo.country, Shu);
    expect({"CAreaScene"});
}

TEST_F(Nations, ThePlayerJoinsACountryEvenIfTheDialogClosesBeforeTheReply) {
    G::worldIndex = Bellmoor;
    open("CSelectCountryDialog", "player.country = 0 sendCharacter() on(C_2_S_SELECT_COUNTRY, function() end)");
    tap("OK");
    stage.run(Timeout);
    tap(Close);
    arrives(sendsChoice(Shu));
    EXPECT_EQ(G::charInfo.country, Shu);
}

TEST_F(Nations, TheSuccessMessageNamesTheJoinedCountryNotTheOneSelectedNow) {
    G::worldIndex = Bellmoor;
    open("CSelectCountryDialog",
         "player.country = 0 sendCharacter() on(C_2_S_SELECT_COUNTRY, function() end) "
         "on(C_2_S_AREA_MOVECITY, function() end)");
    tap(ChooseWei);
    tap("OK");
    stage.run(Timeout);
    tap(LetTheGameChoose);
    arrives(sendsChoice(Wei));
    stage.run(0.2f);
    expect({"You serve Wei now."});
    EXPECT_FALSE(stage.shows("280"));
}

TEST_F(Nations, AMoveToTheNextCityCanBeRepeatedIfTheRequestIsLost) {
    G::worldIndex = Bellmoor;
    open("CSelectCountryDialog", "player.country = 0 sendCharacter()");
    lose(stage, C_2_S_AREA_MOVECITY);
    tap("OK");
    stage.run(Timeout);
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
    tap("c35_1.png");  // chooses Shu
    goTo("OK");
    EXPECT_EQ(G::charInfo.country, Shu);
    EXPECT_EQ(G::charInfo.worldId, Bellmoor);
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
    tap(Close);
    tap(Close);

    // The player can't move to the next city, Riverbend, before he has passed the first campaign.
    arrives(
        "for army = 3, 5 do received(player.link, u32(C_2_S_REQUEST_BATTLE_PVE) .. u8(0) .. u32(1) .. u32(army) .. "
        "u8(1) .. u8(0)) end");
    goTo("f63.png");              // to the map of the world
    stage.touchDown({400, 200});  // scrolls the map
    for (float y = 200; y <= 340; y += 20) stage.touchMove({400, y});
    stage.touchUp({400, 340});
    stage.run(1);
    tap("Riverbend");
    goTo("Move in");
    expect({"CAreaScene"});
    ASSERT_EQ(G::charInfo.worldId, 2);
    arrives("sendCharacter()");
    EXPECT_GT(G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].left(), 3500);

    goTo("f55.png");  // to the city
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
    tap({230, 270});  // opens the list of ways to pay
    tap("Gold");
    expect({"Gold takes level 181 and VIP 8."});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 500000);
    expect({"1100/10000"});
    stage.tap(CCPoint{640, 240});  // the button "Invest"
    EXPECT_FALSE(stage.shows("CWorldDevDialog"));
}

TEST_F(Nations, ASecondInvestmentMustWaitForTheReplyToTheFirst) {
    openCity(G::charInfo.worldId);
    stage.moveServer(1);
    for (const char* button : {"Invest", "OK"}) {
        stage.tap(button);
        stage.run(0.4f);
    }
    stage.tap(CCPoint{640, 240});  // the button "Invest"
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CWorldDevDialog"));
}

TEST_F(Nations, TheDialogOfACityIgnoresMessagesAboutOtherCities) {
    openCity(LegionsCity);
    arrives("received(player.link, u32(C_2_S_WORLD_AREA_INFO) .. u32(8))");
    tap("Harvest");
    expect({"5/6"});
    arrives("received(player.link, u32(C_2_S_WORLD_AREA_INFO) .. u32(27))");
    expect({"5/6"});
    stage.server("player.worldCities[27].taken = 6");
    tap("Harvest");
    expect({"That cannot be done."});

    // The dialog of a free field ignores a message about the player's own field, where he could double the yield.
    const std::string world = std::to_string(G::charInfo.worldId);
    openField(G::charInfo.worldId, FreeField);
    arrives("received(player.link, u32(C_2_S_REQUEST_RES_OWNER_INFO) .. u32(" + world + ") .. u32(1) .. u8(7))");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("Double"));
}

TEST_F(Nations, ALateReplyAboutOneCityAddsNoHarvestButtonToAnother) {
    stage.moveServer(0.5);
    openCity(LegionsCity);
    stage.tap(Close);
    stage.run(0.1f);
    G::worldIndex = G::charInfo.worldId;
    addToScene(make<CWorldInfoDialog>());
    stage.settle();
    expect({"Enter"});
    EXPECT_FALSE(stage.shows("Harvest"));
}

TEST_F(Nations, ADoubleTapOnTheHarvestButtonHarvestsTheCityOnlyOnce) {
    openCity(LegionsCity, "player.silver = 0 sendCharacter()");
    expect({"6240", "6/6"});
    stage.tap("Harvest");
    tap("Harvest");
    expect({"5/6"});
    EXPECT_EQ(G::charInfo.silver, 6240u);
    agree("Give up");
    expect({"6240 when held"});
}

TEST_F(Nations, TheLegionTakesTheCityAMinuteAfterDeclaringTheAttack) {
    openCity(CranesCity);
    expect({"White Cranes", "6240"});
    tap("Attack");
    expect({"Your legion will attack."});
    tap("Attack");
    expect({"Your legion has applied already."});
    stage.run(61);
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "Red Banner has taken the city.");
    openCity(CranesCity);
    expect({"Red Banner", "6/6"});
    openCity(OtherCity);
    tap("Attack");
    expect({"Your legion will attack."});
}

TEST_F(Nations, TheNumberOfHarvestsLeftNeverFallsBelowZero) {
    openCity(LegionsCity, "received(player.link, u32(C_2_S_WORLD_DATA)) player.worldCities[27].taken = 8");
    expect({"0/6"});
}

TEST_F(Nations, ATipDisappearsEvenIfTheTouchIsCancelled) {
    openCity(G::charInfo.worldId);
    const char* tip = "UI/a/a406.png";
    stage.touchDown({200, 198});
    expect({tip});
    TouchDispatcher::shared().cancelled(0);
    EXPECT_FALSE(stage.shows(tip));
}

TEST_F(Nations, TheSelectedCountryStaysMarkedWhenTheFingerSlidesOffIt) {
    open("CSelectCountryDialog");
    const char* marked = "c36_2.png";
    stage.tap(Screen::find(ChooseWei).middle);
    stage.touchDown(Screen::find(marked).middle);
    stage.touchMove({20, 20});
    stage.touchUp({20, 20});
    expect({marked});
}

TEST_F(Nations, DoublingTheYieldOfAFieldCosts25000Silver) {
    openField(G::charInfo.worldId, OwnField);
    const uint32_t silver = G::charInfo.silver;
    EXPECT_FALSE(stage.shows("Patrol"));
    agree("Double");
    EXPECT_EQ(G::charInfo.silver, silver - 25000);
    tap("Patrol");
    EXPECT_FALSE(stage.shows("Patrol"));
    agree("Give up");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AbandonRes>().field.slot, OwnField);
}

TEST_F(Nations, TheButtonToHoldAFieldLongerDisappearsAfterThePurchase) {
    openField(G::charInfo.worldId, OwnField);
    stage.server("on(C_2_S_REQUEST_RES_OWNER_INFO, function() end)");
    agree(Plus);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PLunderResTimeAdd>());
    EXPECT_FALSE(stage.shows(Plus));
}

TEST_F(Nations, PlayersOfAHighLevelOccupyFreeFieldsWithoutWatchingTheBattle) {
    openField(G::charInfo.worldId, FreeField);
    tap("Occupy");
    expect({"You have won."});
    EXPECT_FALSE(stage.shows("CResDialog"));
}

// A second finger can turn the map's page while the dialog opens.
TEST_F(Nations, TheShownFieldIsAttackedEvenIfTheMapShowsAnotherPageByNow) {
    openField(G::charInfo.worldId, FreeField);
    G::resourcePage = 2;
    tap("Occupy");
    EXPECT_EQ(stage.lastSent<Packet_C2S_OccupyRes>().field.page, 1u);
}

TEST_F(Nations, ASecondMineIsRefusedIfThePlayersRankAllowsOnlyOne) {
    openField(G::charInfo.worldId, FreeField);
    tap("Occupy");
    openField(G::charInfo.worldId, AnotherFreeField);
    G::resTypes[AnotherFreeField] = 3;  // marks the field as a mine, as the map would do
    tap("Occupy");
    expect({"Your rank allows no more mines."});
}

TEST_F(Nations, FieldsOfOtherPlayersCannotBeOccupiedInWinter) {
    openField(G::charInfo.worldId, FreeField);
    arrives(sendsFieldOfCaoRen(G::charInfo.worldId, FreeField));
    stage.run(0.1f);
    G::gameTime.season = 3;  // winter
    tap("Occupy");
    expect({"No army marches in winter."});
}

TEST_F(Nations, FieldsCanBePlunderedOnlyTenTimesADay) {
    openField(8, 1);
    G::charInfo.plundersUsed = 10;
    tap("Plunder");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PlunderRes>());
    G::charInfo.plundersUsed = 9;
    arrives(sendsFieldOfCaoRen(8, 1));
    stage.run(3);  // until the field's protection has ended
    tap("Plunder");
    EXPECT_FALSE(stage.shows("CResDialog"));
    EXPECT_EQ(G::charInfo.plundersUsed, 1u);  // the server's own count, which only has this one
}

}  // namespace
