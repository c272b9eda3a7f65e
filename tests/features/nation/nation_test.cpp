// Tests the player's lord and vassals, his rank, the court of his country and the wars that it declares.
#include "net/messages/nation.h"

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/events.h"
#include "net/send.h"
#include "state/chat.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "state/nation_politics.h"
#include "state/PlayerQueries.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

enum Country : uint8_t { Shu = 1, Wu, Wei };

// The player has one vassal, and a lord called Qian Bo.
struct Vassals : VeteranTest {
    static constexpr CCPoint AskLordForSilver{180, 140}, AskLordForMerit{180, 60};
    // The lord has already given all his silver of today. The game doesn't know it, as if the replies were lost.
    static constexpr const char* LordHasNoSilver = "local silver = 1 player.favours[silver] = 0";
};

TEST_F(Vassals, TheThirdPlaceForAVassalOpensAtLevel240) {
    G::buildings[0]->level = 239;
    open("UnderlingsDialog");
    expect({"The second place is free", "Place 3 opens at level 240"});
    G::buildings[0]->level = 240;
    open("UnderlingsDialog");
    expect({"The third place is free"});
}

TEST_F(Vassals, TheTributeToTheLordIsShownInPercent) {
    constexpr uint32_t lord = 1, stepsOfFivePercent = 3;
    arrives(sends(S_2_C_MAJESTY_INFO, Packet_S2C_MajestyInfo{.id = lord, .tribute = stepsOfFivePercent}));
    open("UnderlingsDialog");
    expect({"15%"});
}

TEST_F(Vassals, TheTributeOfAVassalIs9000Silver) {
    open("UnderlingsDialog");
    expect({"Wang Yan", "80"});  // the vassal and his level
    const uint32_t silver = G::charInfo.silver;
    tap("Take tribute");
    expect({"Your vassals pay 9000 silver."});
    tap("Take tribute");  // does nothing, because they have paid
    EXPECT_EQ(G::charInfo.silver, silver + 9000);
    EXPECT_EQ(stage.timesSent<Packet_C2S_SubCityRewardDraw>(), 1);
}

TEST_F(Vassals, ATributeOfZeroSilverShowsNoMessage) {
    open("UnderlingsDialog");
    stage.server("player.tribute = 0");
    tap("Take tribute");
    EXPECT_FALSE(stage.shows("Your vassals pay 0 silver."));
}

TEST_F(Vassals, ARefusedReleaseShowsNoSuccessMessage) {
    open("UnderlingsDialog");
    stage.server("player.vassals = {}");  // the server refuses to release somebody who is no longer a vassal
    tap("Release"), tap("OK");
    expect({"That cannot be done."});
    EXPECT_FALSE(stage.shows("He is free again."));
    expect({"The first place is free"});  // the game has loaded the list again
}

TEST_F(Vassals, AReleasedVassalDisappearsEvenIfTheNewListIsLost) {
    open("UnderlingsDialog");
    stage.server("unanswered(C_2_S_LOAD_FOLLOWER_INFO_BY_ID)");
    tap("Release"), tap("OK");
    expect({"He is free again.", "The first place is free"});
    EXPECT_FALSE(stage.shows("Release"));
}

TEST_F(Vassals, TheReleaseButtonIsHiddenBeforeTheVassalsHaveLoaded) {
    open("UnderlingsDialog", "unanswered(C_2_S_LOAD_FOLLOWER_INFO_BY_ID)");
    EXPECT_FALSE(stage.shows("Release"));
}

TEST_F(Vassals, TheLordGives5000SilverAnd200Merit) {
    open("UnderlingsDialog");
    const uint32_t silver = G::charInfo.silver, merit = G::charInfo.merit;
    tap(AskLordForSilver);
    expect({"Your lord gives you 5000 silver."});
    tap(AskLordForMerit);
    expect({"Your lord gives you 200 merit."});
    tap(AskLordForMerit);  // does nothing, because he gives merit only once a day
    EXPECT_EQ(G::charInfo.silver, silver + 5000);
    EXPECT_EQ(G::charInfo.merit, merit + 200);
    EXPECT_EQ(stage.timesSent<Packet_C2S_MajestyRewardDraw>(), 2);
}

TEST_F(Vassals, TheConquerButtonOfAFreePlaceLeadsToOtherLords) {
    open("UnderlingsDialog");
    tap("Conquer");
    stage.run(2);
    expect({"CAreaScene"});
}

TEST_F(Vassals, AGiftOfZeroSilverFromTheLordShowsNoMessage) {
    open("UnderlingsDialog", LordHasNoSilver);
    tap(AskLordForSilver);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
    EXPECT_FALSE(stage.shows("Your lord gives you 0 silver."));
}

TEST_F(Vassals, TheLordIsNotAskedAgainAfterAGiftOfZeroSilver) {
    open("UnderlingsDialog", LordHasNoSilver);
    tap(AskLordForSilver);
    tap(AskLordForSilver);
    EXPECT_EQ(stage.timesSent<Packet_C2S_MajestyRewardDraw>(), 1);
}

TEST_F(Vassals, AFormerLordCannotBeAskedForSilver) {
    open("UnderlingsDialog");
    expect({"Qian Bo"});  // the player's lord
    const Packet_S2C_MajestyInfo withoutLord;
    arrives(sends(S_2_C_MAJESTY_INFO, withoutLord));
    EXPECT_FALSE(stage.shows("Qian Bo") || stage.shows("0%"));  // the tribute is hidden, too
    tap(AskLordForSilver);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MajestyRewardDraw>());
}

// Shows the rank that the player's prestige gives him. Each day, he gets a salary for it.
struct RankDialog : VeteranTest {};

TEST_F(RankDialog, TheSalaryIsPaidOnceADay) {
    open("CCOfficialDialog");
    tap("Salary");
    expect({"You get 10000 silver "});
    tap("Salary");
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawSalary>(), 1);
}

TEST_F(RankDialog, TheSalaryCannotBeDrawnIfThereIsNoRoomForTheSilver) {
    constexpr int salary = 10000;
    open("CCOfficialDialog");
    G::charInfo.silver += uint32_t(silverRoom() - salary + 1);  // leaves room for 9999 silver
    tap("Salary");
    expect({"Your treasury cannot hold more silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawSalary>());
    --G::charInfo.silver;
    tap("Salary");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DrawSalary>());
}

TEST_F(RankDialog, TheSalaryButtonIgnoresTapsIfTheAssistantHasDrawnTheSalary) {
    open("CCOfficialDialog");
    send(Packet_C2S_DrawSalary());  // as the assistant does
    stage.settle();
    tap("Salary");
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawSalary>(), 1);
}

TEST_F(RankDialog, TheSalaryButtonIgnoresTapsOnceTheServerSaysThatTheSalaryWasPaid) {
    open("CCOfficialDialog");
    stage.server("player.nation.done.rank = true");  // as if the server had paid, but its reply had got lost
    tap("Salary");
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawSalary>(), 1);
    tap("Salary");
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawSalary>(), 1);
}

TEST_F(RankDialog, TheNewRankIsShownAtOnceWhenPrestigeRises) {
    open("CCOfficialDialog", "player.prestige = 4999 sendStocks()");
    expect({"Governor", "5%"});                             // the present rank, with its bonus in battles
    expect({"Prince", "10%"});                              // the next one
    EXPECT_EQ(std::ranges::count(stage.texts(), "0%"), 2);  // neither of these ranks has a bonus for the defence
    expect({"5000"});                                       // the prestige that the next rank needs
    arrives("grant(Prestige, 1)");
    expect({"Prince"});
    EXPECT_FALSE(stage.shows("Governor"));
}

// The player holds the second office of his country. It may issue the order of politics.
struct Court : VeteranTest {
    void openCourt(const std::string& before = "") {
        open("CCPoliticsBackLayer", before + " asks(C_2_S_LOAD_MAIN_INFO)");
    }
    static constexpr const char *SeatOfTheKing = "d766_1.png", *SeatOfPolitics = "d766_2.png";
};

TEST_F(Court, AnOfficerCannotIssueTheOrdersOfAnotherOffice) {
    openCourt();
    tap(SeatOfTheKing);
    expect({"This is not your seat."});
}

TEST_F(Court, AnOrderCanBeIssuedOnceADay) {
    openCourt();
    tap(SeatOfPolitics), tap("OK");
    expect({"The order of politics is issued."});
    tap(SeatOfPolitics), tap("OK");
    expect({"The order cannot be issued."});
}

TEST_F(Court, EachPageHasTabsThatLeadToTheOthers) {
    openCourt();
    tap("Affairs");
    tap("Treasury");
    expect({"From 200 on, the treasury can be given out."});
    EXPECT_FALSE(stage.shows("Give"));  // a button of the first page
}

// Players give silver to the state affairs "Order", "Canals", "Mint" and "Rites", and earn feats. At first, "Order" is
// selected. It has the value 1200, and "Mint" has 450.
struct StateAffairs : Court {
    void openAffairs(const std::string& before = "") {
        openCourt("player.silver = 5000000 sendStocks() " + before);
        tap("Affairs");
    }
    // Each tap adds a tenth of the player's silver to the amount that he is about to give: at first 500000.
    static constexpr const char* GiveMore = Plus;
    // The value of an affair, as the server sends it.
    static constexpr int valued(int value) { return Packet_S2C_LoadAffairs::Bias + value; }
};

TEST_F(StateAffairs, TheSilverGoesToTheChosenAffair) {
    openAffairs();
    expect({"The roads of the country, and who guards them."});  // "Order" is selected
    tap("Mint");
    expect({"The coin that it strikes."});
    tap(GiveMore);  // adds 500000 silver
    tap("Give");
    constexpr int mint = 2;  // counted from 0
    EXPECT_EQ(stage.lastSent<Packet_C2S_ContributeAffairs>().affair, mint);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ContributeAffairs>().silver, 500000u);
}

TEST_F(StateAffairs, AContributionEarnsAFeatForEach10000Silver) {
    openAffairs();
    tap("Mint");
    expect({"450"});  // the value of the affair
    tap(GiveMore);
    tap("Give");
    expect({"Your feats grow by 50"});  // for 500000 silver
    expect({"500"});                    // the value grows by as much
}

TEST_F(StateAffairs, TheOrderOfPoliticsAndTheCanalsEachDoubleTheFeats) {
    openCourt("player.silver = 5000000 sendStocks()");
    tap(SeatOfPolitics), tap("OK");  // issues the order
    tap("Affairs");
    const int silverForAFeat = 10000;
    for (const auto& [affair, feats] : {std::pair{"Canals", 500000 / silverForAFeat * 2 * 2},  // a tenth of the silver
                                        {"Rites", 450000 / silverForAFeat * 2}}) {             // a tenth of the rest
        tap(affair);
        tap(GiveMore);
        tap("Give");
        EXPECT_TRUE(stage.shows("Your feats grow by " + std::to_string(feats))) << affair;
    }
}

TEST_F(StateAffairs, AContributionHasAMinimumAmount) {
    openAffairs();
    G::charInfo.silver = 1'999'990;
    tap(GiveMore);  // adds a tenth of his silver: 199999
    tap("Give");
    expect({"Give at least 200000"});  // 1000 for each of the player's 200 levels
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ContributeAffairs>());
    G::charInfo.silver = 2'000'000;
    tap(Minus), tap(GiveMore);  // 200000 silver
    tap("Give");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ContributeAffairs>());
}

TEST_F(StateAffairs, TheChosenAmountStaysWhenTheDataOfTheAffairsArrives) {
    openAffairs("unanswered(C_2_S_LOAD_AFFAIRS)");
    tap(GiveMore);  // adds 500000 silver
    arrives(
        sends(S_2_C_LOAD_AFFAIRS, Packet_S2C_LoadAffairs{.values = {valued(1000), valued(0), valued(0), valued(0)}}));
    expect({"1000"});  // the value of the affair
    tap("Give");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ContributeAffairs>().silver, 500000u);
}

TEST_F(StateAffairs, ALateReplyDoesNotResetTheAmountOfTheNextContribution) {
    openAffairs("unanswered(C_2_S_CONTRIBUTE_AFFAIRS)");
    tap(GiveMore);
    stage.tap("Give");
    stage.run(Timeout);
    tap(GiveMore);
    const Packet_S2C_ContributeAffairs late{.value = valued(1250), .feat = 50};
    arrives(sends(S_2_C_CONTRIBUTE_AFFAIRS, late));
    expect({"Your feats grow by 50", "1250"});
    expect({"1000000"});  // the chosen amount: 500000 from each tap on `GiveMore`
}

TEST_F(StateAffairs, ARefusedContributionIsNotAddedToTheAffair) {
    const Packet_S2C_ContributeAffairs refusal{.result = 1};
    openAffairs(on(C_2_S_CONTRIBUTE_AFFAIRS, sends(S_2_C_CONTRIBUTE_AFFAIRS, refusal)));
    expect({"1200"});  // the value of the affair
    tap(GiveMore);
    tap("Give");
    expect({"That cannot be done.", "1200"});
}

// Officers fill the treasury with gold. The king and his premier can give it to the people as a largess.
struct Treasury : Court {
    static constexpr const char* AddGold = "c233_1.png";  // adds 20
};

TEST_F(Treasury, ALargessNeeds200Gold) {
    openCourt("player.nation.treasury = 199");
    tap("Treasury");
    EXPECT_FALSE(stage.shows("Largess"));
    tap(AddGold), tap("OK");
    expect({"The treasury has grown.", "219", "Largess"});
}

TEST_F(Treasury, ALargessCosts200Gold) {
    openCourt("player.nation.treasury = 230");
    tap("Treasury");
    tap("Largess"), tap("OK");
    expect({"Largess has been given.", "30"});
}

TEST_F(Treasury, TheNewAmountIsShownEvenIfTheTreasuryIsNotSentAgain) {
    openCourt("player.nation.treasury = 199");
    tap("Treasury");
    stage.server(on(C_2_S_INJECT_FUNDS, sends(S_2_C_INJECT_FUNDS, TreasuryChange{.value = 219})) +
                 " unanswered(C_2_S_LOAD_TREASURY)");
    tap(AddGold), tap("OK");
    expect({"219"});
}

// Officers get a salary in gold, which depends on their feats.
struct Officers : Court {
    static constexpr const char* DrawSalary = "c68_1.png";
    static constexpr CCPoint PlaceOfDrawSalary{666, 41};  // the button has another picture while it is disabled
};

TEST_F(Officers, TheSalaryDependsOnTheFeats) {
    // `progress` ends with the feats that a higher salary needs, or with "-" if his office allows no higher one.
    for (const auto& [feats, progress, salary] :
         {std::tuple{"300", "300/-", "Gold 50"}, {"299", "299/300", "Gold 20"}}) {
        closeScreens();
        openCourt("player.nation.feat = " + std::string(feats));
        tap("Officers");
        expect({"Premier", "veteran", progress, salary});
    }
    // The king has the highest salary: 120 for his feats, and 10 for his office.
    expect({"King", "Qian Bo", "900/-", "Gold 130"});
    expect({"Marshal", "Gold 55"});  // 50 and 5
}

TEST_F(Officers, TheListContinuesOnASecondPage) {
    open("CCCountryOfficer");
    expect({"1/2", "Herald", "Feng An", "6", "300/-"});  // the last officer of this page, with his place and feats
    tap(NextPage);
    expect({"2/2"});
}

TEST_F(Officers, TheSalaryIsPaidOnceADay) {
    openCourt();
    tap("Officers");
    const uint32_t gold = G::charInfo.gold;
    tap(DrawSalary);
    expect({"You get gold: 20"});
    tap(PlaceOfDrawSalary);  // the button is disabled now
    EXPECT_EQ(G::charInfo.gold, gold + 20);

    Clock::advance(20 * 3600);  // into the next day, while the page stays open
    stage.settle();
    tap(DrawSalary);
    EXPECT_EQ(G::charInfo.gold, gold + 2 * 20);
}

TEST_F(Officers, TheSalaryCannotBeDrawnBeforeTheListOfOfficersArrives) {
    openCourt("unanswered(C_2_S_LOAD_KING_OFFICER_INFO)");
    tap("Officers");
    tap(PlaceOfDrawSalary);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GetSalary>());
}

TEST_F(Officers, TheSalaryCannotBeDrawnIfTheAssistantHasAlreadyDrawnIt) {
    openCourt();
    tap("Officers");
    send(Packet_C2S_GetSalary());  // as the assistant does
    stage.settle();
    tap(PlaceOfDrawSalary);
    EXPECT_EQ(stage.timesSent<Packet_C2S_GetSalary>(), 1);
}

// Players enrol for the wars of their country. Its officers dismiss members and declare wars.
struct CountryWar : Court {
    void openWarPage(const std::string& before = "") {
        openCourt(before);
        tap("War");
    }
    static constexpr const char* HoldsNoOffice = "player.office = 0 ";
    static constexpr CCPoint FirstMember{114, 285}, SecondMember{299, 285}, ThirdMember{484, 285};  // of each page
};

TEST_F(CountryWar, ADismissedMemberLeavesTheRoster) {
    openWarPage();
    expect({"Enrolled 20/150", "1/2", "Zhao Bo"});  // a member on the first of two pages
    tap("Dismiss"), tap("OK");
    expect({"He is dismissed.", "Enrolled 19/150"});
}

TEST_F(CountryWar, TheSecondMemberOfAPageIsDismissedIfHeIsSelected) {
    openWarPage();
    tap(SecondMember);
    const uint64_t second = G::superMemberVec[1].accountId;
    tap("Dismiss"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, second);
}

TEST_F(CountryWar, TheMemberSelectedLastIsDismissedEvenIfAnotherWasSelectedOnTheNextPage) {
    openWarPage();
    const uint64_t first = G::superMemberVec[0].accountId;
    tap(NextPage);
    expect({"2/2"});
    tap(SecondMember);
    tap(PreviousPage);
    tap(FirstMember);
    tap("Dismiss"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, first);
}

TEST_F(CountryWar, AfterTurningThePageAMemberOfTheShownPageIsDismissed) {
    openWarPage();
    const uint64_t firstOfNextPage = G::superMemberVec[16].accountId;
    tap(NextPage);
    tap("Dismiss"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, firstOfNextPage);
}

TEST_F(CountryWar, ASelectedMemberStaysSelectedWhileThePlayerLooksAtTheNextPage) {
    openWarPage();
    const uint64_t third = G::superMemberVec[2].accountId;
    tap(ThirdMember);
    tap(NextPage), tap(PreviousPage);
    tap("Dismiss"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, third);
}

TEST_F(CountryWar, AMemberSelectedWhileTheRosterReloadsStaysSelected) {
    openWarPage();
    const uint64_t third = G::superMemberVec[2].accountId;
    stage.moveServer(0.5);
    tap("Dismiss");
    stage.tap("OK");
    stage.run(0.8f);                              // the member is dismissed, and the new roster is on its way
    ASSERT_TRUE(stage.shows("Enrolled 20/150"));  // still the old roster
    stage.tap(ThirdMember);
    stage.settle();
    tap("Dismiss"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, third);
}

// An impatient player can open the court twice: he taps the button again while the first reply is on its way.
TEST_F(CountryWar, TheSelectedMemberIsDismissedEvenIfAnotherWasSelectedInADialogAbove) {
    open("CCMainCtiyScene");
    stage.run(2);  // until the city has faded in
    const CCPoint opensCourt = stage.placeOf("f97.png");
    stage.moveServer(0.5);
    stage.tap(opensCourt);
    stage.touchDown(opensCourt);
    stage.until([this] { return stage.shows("CCPoliticsBackLayer"); });
    stage.touchUp(opensCourt);
    stage.tap("War");  // in the first court, before the second one covers it
    stage.settle();
    tap("War");  // in the second court
    tap(ThirdMember);
    tap(CloseDialog), tap("Leave");                         // closes the upper war page and the second court
    const uint64_t first = G::superMemberVec[0].accountId;  // is still selected in the lower war page
    tap("Dismiss"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireSuperMember>().accountId, first);
}

TEST_F(CountryWar, ATapOnTheListOfEnemiesDoesNotSelectAMemberBelowIt) {
    openWarPage();
    tap("Enemy");
    tap("Wei");
    EXPECT_EQ(G::fireSuperMenberTag, 0);  // the first member is still selected
    expect({"Wei"});
}

TEST_F(CountryWar, TheWaitingTimeOfADismissedMemberDoesNotApplyToTheOfficerWhoDismissedHim) {
    openWarPage();
    const Packet_S2C_FireSuperMember reply{.accountId = G::superMemberVec[0].accountId, .rejoin = {300}};
    stage.server(on(C_2_S_FIRE_SUPER_MEMBER, sends(S_2_C_FIRE_SUPER_MEMBER, reply)));
    tap("Dismiss"), tap("OK");
    EXPECT_FALSE(stage.shows("You have been dismissed."));
    openWarPage(HoldsNoOffice);  // so that he can enrol himself
    EXPECT_FALSE(stage.shows("Wait"));
    tap("Enrol");
    expect({"Resign"});
}

TEST_F(CountryWar, ADismissedMemberCanEnrolAgainAfterAWaitingTime) {
    openWarPage(HoldsNoOffice);
    tap("Enrol");
    const Packet_S2C_FireSuperMember dismissed{.accountId = G::charInfo.characterId, .rejoin = {2}};
    const std::string removeLastMember = "table.remove(player.nation.roster) ";  // the player
    arrives(removeLastMember + sends(S_2_C_FIRE_SUPER_MEMBER, dismissed));
    expect({"You have been dismissed.", "Enrol", "Wait"});
    stage.run(3);
    tap("Enrol");
    expect({"Resign"});
}

TEST_F(CountryWar, AMemberWhoResignsMustWaitBeforeEnrollingAgain) {
    openWarPage(HoldsNoOffice);
    tap("Enrol");
    expect({"You have enrolled.", "Enrolled 21/150"});
    EXPECT_FALSE(stage.shows("Enrol"));
    tap("Resign"), tap("OK");
    expect({"You have resigned.", "Enrolled 20/150", "00:30"});  // the time until he can enrol again
    tap("Enrol");
    EXPECT_EQ(stage.timesSent<Packet_C2S_JoinSuperMember>(), 1);
}

TEST_F(CountryWar, APlayerWithoutAnOfficeCanEnrolFromLevel130) {
    for (const uint16_t level : {129, 130}) {
        G::buildings[0]->level = level;
        openWarPage(HoldsNoOffice);
        EXPECT_EQ(stage.shows("Enrol"), level == 130);
        EXPECT_FALSE(stage.shows("Declare"));  // only officers can declare a war
        closeScreens();
    }
}

TEST_F(CountryWar, AnOfficerDeclaresAWarAgainstTheChosenCountry) {
    openWarPage();
    tap("Enemy");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Shu"), 2);  // selected at first, and also in the open list
    tap("Wei");
    tap("Declare");
    tap("OK");                                                    // accepts the suggested time: in 10 seconds
    expect({"This country yields only half. Declare the war?"});  // the sample server halves the loot from Wei
    const CCPoint confirm{300, 155};                              // "OK" in front of another "OK"
    tap(confirm);
    const auto sent = stage.lastSent<Packet_C2S_StartPlunderWar>();
    EXPECT_EQ(sent.target, Wei);
    EXPECT_EQ(sent.startChoice, 0u);  // in 10 seconds
    expect({"The war is declared."});
    stage.run(1);
    EXPECT_TRUE(stage.mentions("00:00:"));  // the seconds until it begins
    EXPECT_FALSE(stage.shows("CCChoiceStartTime"));
}

TEST_F(CountryWar, ADeclarationMustBeConfirmedEvenIfTheRosterHasNotLoaded) {
    G::militaryCountry = G::militaryCountry1 = 0;  // the two enemy countries, which arrive with the roster
    openWarPage("unanswered(C_2_S_LOAD_MILITARY)");
    tap("Declare");
    tap("OK");  // accepts the suggested time: in 10 seconds
    expect({"Declare the war?"});
}

TEST_F(CountryWar, AnEndedWarIsNotAnnouncedAsDeclared) {
    openWarPage();
    const Packet_S2C_PlunderWarStart ended{.sponsor = G::charInfo.country, .target = Wei};  // no time is left
    arrives(sends(S_2_C_PLUNDER_WAR_START, ended));
    EXPECT_FALSE(stage.shows("The war is declared."));
}

TEST_F(CountryWar, TheChatGetsAMessageWhenAWarIsDeclaredAndWhenItBegins) {
    const auto lastMessage = [] { return G::chatMsgs.back().content.text.str(); };
    // The war begins in ten minutes. One minute later, the fights begin.
    Packet_S2C_PlunderWarStart war{.sponsor = Shu, .target = Wei, .preparation = {600}, .duration = {660}};
    arrives(sends(S_2_C_PLUNDER_WAR_START, war));
    EXPECT_EQ(lastMessage(), "[Shu] plunders [Wei] soon");
    war.preparation = {0}, war.duration = {60};  // ten minutes later
    arrives(sends(S_2_C_PLUNDER_WAR_START, war));
    EXPECT_EQ(lastMessage(), "[Shu] plunders [Wei] now");
}

TEST_F(CountryWar, TheWarPageShowsAWarThatWasAnnouncedBeforeThePlayerJoinedTheCountry) {
    // In this message, `duration` is the time until the fights begin.
    const Packet_S2C_PlunderWarStart war{.sponsor = Shu, .target = Wei, .duration = {50}};
    const std::string hasNoCountry = "player.country = 0 sendCharacter() ";
    const Packet_S2C_SelectCountryRes shu{.country = Shu};
    const std::string joinsShu = " player.country = 1 " + sends(S_2_C_SELECT_RES, shu);
    openWarPage(hasNoCountry + sends(S_2_C_PLUNDER_WAR_START, war) + joinsShu);
    expect({"It begins soon"});  // in less than a minute
}

// Lists the wars that the player can join.
struct WarsDialog : VeteranTest {
    static constexpr const char* EnterWar = "d785.png";
};

TEST_F(WarsDialog, ADeclaredWarCanBeEnteredOnceItBegins) {
    G::plunderWars.clear();                           // otherwise the dialog would also list a war that has begun
    send(Packet_C2S_StartPlunderWar{.target = Wei});  // the sample server begins this war after ten seconds
    stage.settle();
    open("CCPlunderWarDialog");
    expect({"Wu on Wei"});
    EXPECT_TRUE(stage.mentions("00:00:"));  // the seconds until it begins
    EXPECT_FALSE(stage.shows("Enter"));
    tap(EnterWar);
    expect({"The war has not begun yet."});
    tap("OK");
    stage.run(11);
    expect({"Enter"});
    tap(EnterWar);
    expect({"CCPlunderSence"});
    EXPECT_EQ(G::plunderCurrent.target, Wei);
}

TEST_F(WarsDialog, ThePlayerLeavesAWarIfHeClosesTheDialogBeforeTheBattlefieldOpens) {
    const Packet_S2C_PlunderWarStart war{.sponsor = Wei, .target = Wu, .dare = {300}};  // ends in five minutes
    open("CCPlunderWarDialog", sends(S_2_C_PLUNDER_WAR_START, war));
    stage.moveServer(1);
    stage.tap(EnterWar);
    stage.run(0.2f);
    stage.tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCPlunderWarDialog"));
    stage.settle();
    ASSERT_TRUE(stage.hasSent<Packet_C2S_CloseWarWindow>());  // tells the server that he leaves
    EXPECT_EQ(stage.lastSent<Packet_C2S_CloseWarWindow>().sponsor, Wei);
}

}  // namespace
