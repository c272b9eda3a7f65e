
#include "features/legion/Legion.h"

#include "engine/Keyboard.h"
#include "features/legion/Donations.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "state/legion.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The leader of a legion has the post 0, his deputy 1, and an ordinary member 7.
struct Legions : PlayerTest {
    Legions() { G::cropsWorldPage = G::cropsMemberPage = 1; }
    void enterWorld(const char* player, const std::string& before = "") {
        enter(player);
        open("CCCropsGroupWorldDialog", before);
    }
    void openPage(const char* page, const std::string& before = "") {
        enterWorld("veteran");
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        open(page, before);
    }
    // Announces a battle for the city at half past each of these hours.
    void announce(std::initializer_list<uint8_t> hours, uint32_t cityId = 28) {
        Packet_S2C_MutiBattleMsg city{.worldId = cityId};
        for (const uint8_t hour : hours)
            city.battles.push_back(
                {.battleId = 1, .year = G::gameTime.year, .season = 1, .hour = hour, .minute = 30, .defenderId = 2});
        arrives(sends(S_2_C_MUTIL_BATTLE_MSG, city));
        stage.settle();
    }
    // Opens the page of battles, which shows the one at 19:30. A tap on the time selects the next battle.
    void openContest(const std::string& before = "") {
        openPage("CropWarApplyDialog", before);
        announce({19, 20, 21});
    }
    void write(CCPoint at, const std::string& text) {
        stage.tap(at);
        stage.type(text);
    }
    void found(const std::string& name, const std::string& motto) {
        tap("Found");
        write({300, 320}, name);
        write({300, 220}, motto);
        tap("OK");
    }

    // In the lists of members and of legions
    static constexpr CCPoint NextMembers{440, 39}, FirstMember{113, 280}, SecondMember{283, 280},
        DismissMember{101, 39};
    static constexpr CCPoint PreviousLegions{380, 39}, NextLegions{480, 39}, SearchField{50, 39};
    // In the dialog that limits who can join a battle
    static constexpr CCPoint HigherLevel{534, 350}, LowestPost{360, 270}, SaveLimits{288, 95};
    static constexpr CCPoint SignedUp{298, 270};  // the first member who has signed up for the battle
    static constexpr CCPoint TextField{300, 280}, LevelField{300, 300};

    static inline const std::string ThirtyLegions =
        "for i = #legions + 1, 30 do legions[i] = { id = i, name = 'Far Owls ' .. i, leader = lords[2], country = 1, "
        "level = 2, members = {} } end";
    static constexpr uint64_t ChuYan = 10, WuHe = 16;  // a member and an applicant of the veteran's legion
    static constexpr uint32_t RedBanner = 1, WhiteCranes = 4, JadeLotus = 7;
    static uint64_t ownId() { return G::charInfo.characterId; }
    // A legion has been founded. `leader` is its only member.
    static std::string founds(uint32_t id, const char* name, const Text<36>& leader) {
        return sends(S_2_C_CREATE_CROPS, Packet_S2C_CreateCrops{.name = name,
                                                                .id = id,
                                                                .leader = leader,
                                                                .level = 1,
                                                                .country = 1,
                                                                .rank = 9,
                                                                .members = 1,
                                                                .mostMembers = 30});
    }
    static std::string disbands(uint32_t legionId) {
        return sends(S_2_C_DISBAND_CROPS, Packet_S2C_DisbandCrops{legionId});
    }
    // Ma Su joins the player's legion.
    static std::string maSuJoins() {
        const CropsMemberInfo member{
            .id = 24, .name = "Ma Su", .post = 7, .level = 1, .contribution = 1, .rank = 1, .worldId = 1, .area = 1};
        return sends(S_2_C_CONFIRM_APPLY, Packet_S2C_ConfirmApply{.legionId = G::charInfo.legionId, .member = member});
    }
    static std::string changesPosts(const CropsPost& one, const CropsPost& other) {
        return sends(S_2_C_ADVANCE_POSITION, Packet_S2C_AdvancePosition{{one, other}});
    }
    // The player's legion dismisses him.
    static std::string dismisses(uint32_t rejoinSeconds) {
        return sends(S_2_C_EXIT_CROPS, Packet_S2C_ExitCrops{.kind = 1, .rejoinSeconds = rejoinSeconds});
    }
};

TEST_F(Legions, APlayerWhoWithdrawsAnApplicationCanApplyAgain) {
    enterWorld("newcomer");
    tap("I");  // selects the legion "Iron Wolves"
    tap("Apply");
    expect({"This legion serves another country."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
    tap("OK");
    tap("W");
    tap("Apply");
    tap("OK");
    tap("Withdraw");
    expect({"You have withdrawn."});
    tap("OK");
    tap("Apply");
    tap("OK");
    stage.run(10);
    EXPECT_EQ(G::charInfo.legionId, WhiteCranes);
    EXPECT_EQ(G::loadCropsPersonInfo.post, 7);
    expect({"Leave", "Joining", "White Cranes"});
    EXPECT_FALSE(stage.shows("Withdraw"));
}

TEST_F(Legions, AnApplicationRemainsIfTheServerRefusesItsWithdrawal) {
    enterWorld("newcomer");
    tap("W");
    tap("Apply");
    tap("OK");
    const Packet_S2C_ApplyExitCrops refused{.result = 1, .kind = 0, .memberId = ownId()},
        accepted{.result = 0, .kind = 1, .memberId = ownId()};
    stage.server(on(C_2_S_APPLY_EXIT_CROPS, sends(S_2_C_APPLY_EXIT_CROPS, refused)));
    tap("Withdraw");
    expect({"Withdraw"});
    stage.server(on(C_2_S_APPLY_EXIT_CROPS, sends(S_2_C_APPLY_EXIT_CROPS, accepted)));
    tap("Withdraw");
    expect({"You have withdrawn."});
}

TEST_F(Legions, APlayerAcceptedBeforeTheDialogOpensIsShownAsAMember) {
    enter("newcomer");
    stage.server("player.application, player.acceptedAt = 4, 0");
    stage.run(1.5f);
    EXPECT_EQ(G::charInfo.legionId, WhiteCranes);
    open("CCCropsGroupWorldDialog");
    expect({"Leave", "White Cranes"});
}

TEST_F(Legions, AFounderIsShownAsAMemberAsSoonAsTheLegionExists) {
    enterWorld("newcomer");
    arrives(founds(100, "Owls", G::accinfo.roleName));
    stage.run(0.1f);
    tap("OK");
    expect({"Leave"});
    EXPECT_FALSE(stage.shows("Found"));
}

TEST_F(Legions, FoundingALegionCosts2000Silver) {
    enterWorld("newcomer");
    const struct {
        uint32_t silver;
        const char *name, *motto, *refusal;
    } cases[] = {{1999, "Owls", "Wise", "You have too little silver."},
                 {2000, "Old Pines", "Wise", "This name is taken."},
                 {2000, "  ", "Wise", "The legion needs a name."},
                 {2000, "Owls", " ", "The legion needs a motto."}};
    for (const auto& one : cases) {
        G::charInfo.silver = one.silver;
        found(one.name, one.motto);
        expect({one.refusal});
        tap("OK");
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CreateCrops>());
    found("Ow ls", "Wise");
    expect({"Your legion has been founded."});
    EXPECT_EQ(G::charInfo.silver, 248000u);
    tap("OK");
    expect({"O", "Owls", "Joining"});  // the legion's badge, its name, and a tab that only members have
}

TEST_F(Legions, AFounderCanDisbandOnlyASmallLegionWithoutOtherMembers) {
    enterWorld("newcomer");
    found("Owls", "Wise");
    tap("OK");
    tap("Leave");
    expect({"Disband the legion?"});
    tap("OK");
    tap("Keep it");
    expect({"Leave"});
    CropsInfo* own = Legion::ownRecord();
    own->level = 30;
    tap("Leave");
    expect({"So great a legion cannot be disbanded."});
    tap("OK");
    own->members = 2;
    tap("Leave");
    expect({"Hand the legion over first."});
}

TEST_F(Legions, AnotherPlayersNewLegionIsNotAnnouncedAsOwnWhileTheListLoads) {
    enterWorld("newcomer");
    found("Owls", "Wise");
    tap("OK");
    enter("newcomer");
    stage.server("on(C_2_S_LOAD_CROPS_INFO, function() end)");  // the list of legions doesn't arrive yet
    Openable::open("CCCropsGroupWorldDialog");
    stage.run(0.5f);
    arrives(founds(90, "Crows", "Ma Su"));
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("Your legion has been founded."));
}

TEST_F(Legions, AfterLeavingALegionThePlayerMustWaitBeforeApplyingAgain) {
    constexpr uint8_t Accepted = 0, Refused = 1;
    const auto leavingIs = [](uint8_t result) {
        return on(C_2_S_EXIT_CROPS,
                  sends(S_2_C_EXIT_CROPS, Packet_S2C_ExitCrops{.result = result, .rejoinSeconds = 3600}));
    };
    enterWorld("veteran", leavingIs(Refused));
    tap("Leave");
    tap("OK");
    EXPECT_FALSE(stage.shows("You have left the legion."));
    EXPECT_FALSE(stage.shows("CCProgress"));
    stage.server(leavingIs(Accepted));
    tap("Leave");
    tap("OK");
    expect({"You have left the legion."});
    tap("OK");
    EXPECT_EQ(int32_t(G::charInfo.legionId), -1);
    EXPECT_NEAR(double(G::charTimeInfo[Packet_S2C_CharTimeInfo::LegionRejoin].left()), 3600, 2);
    EXPECT_FALSE(stage.shows("Joining"));
    stage.tap(CCPoint{560, 39});  // the place of the button "Apply"
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

TEST_F(Legions, TheSearchListsOnlyLegionsWhoseNamesContainTheText) {
    enterWorld("newcomer");
    write(SearchField, "Riders");
    tap("Search");
    expect({"Night Riders"});
    EXPECT_FALSE(stage.shows("R"));
    tap("All");
    expect({"Red Banner"});

    // If the server's reply contains no legions, the game must not request the page again.
    stage.server(
        "asked = 0 on(C_2_S_LOAD_CROPS_INFO_PER_PAGE, function() asked = asked + 1 assert(asked == 1) "
        "send(S_2_C_LOAD_CROPS_INFO_PER_PAGE_END) end)");
    enterWorld("beginner");
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(Legions, TheDeputyCanDismissMembersButNotTheLeader) {
    openPage("CCCropInfoDialog");
    expect({"12/30", "Deputy"});
    tap("Qian Bo");
    stage.tap(DismissMember);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_FireMember>());
    tap("Chu Yan");
    tap("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireMember>().memberId, ChuYan);
    EXPECT_FALSE(stage.shows("Chu Yan"));
    tap("Edit");
    write(TextField, "At nine");
    tap("OK");
    expect({"At nine"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_UpdateBoardMessage>().text.str(), "At nine");
}

// Just before the player taps a button, legions are disbanded, or a new member joins. The button must still act only on
// the legion or member that he has selected.
TEST_F(Legions, TheSelectedLegionOrMemberStaysSelectedWhenTheListChanges) {
    enterWorld("newcomer");
    tap("W");
    expect({"White Cranes"});
    arrives(disbands(RedBanner));
    stage.run(0.5f);
    expect({"White Cranes"});
    for (const uint32_t disbanded : {WhiteCranes, JadeLotus}) {
        arrives(disbands(disbanded));
        stage.run(0.5f);
    }
    EXPECT_FALSE(stage.shows("White Cranes"));
    tap("Apply");
    EXPECT_FALSE(stage.shows("OK"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());

    openPage("CCCropInfoDialog");
    tap("Chu Yan");
    arrives(maSuJoins());
    stage.run(0.5f);
    tap("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireMember>().memberId, ChuYan);
}

TEST_F(Legions, TheSelectedApplicantIsAcceptedEvenIfSomebodyElseApplies) {
    openPage("CCCropApplyListDialog");
    expect({"1/2"});
    tap("Accept");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ConfirmApply>());
    tap("Wu He");
    // Somebody else applies and comes first in the list, and the last applicant withdraws. So "Wu He" moves down.
    arrives(
        "table.remove(player.guild.applicants) table.insert(player.guild.applicants, 1, 99) "
        "send(S_2_C_APPLY_JOIN_CROPS)");
    stage.settle();
    tap("Accept");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ConfirmApply>().applicantId, WuHe);
    EXPECT_EQ(G::loadCropsPersonInfo.post, 1);
    tap("Sun Wan");
    tap("Refuse");
    expect({"1/1"});

    tap("Automatic");
    write(LevelField, "5000");
    tap("OK");
    // The highest level that the game allows, and no contribution
    EXPECT_EQ(stage.lastSent<Packet_C2S_CropsAutoJionSetting>().setting.str(), "999,0");
    tap("By hand");
    expect({"Automatic"});
}

TEST_F(Legions, AnOrdinaryMemberCannotAcceptApplicantsAutomatically) {
    openPage("CCCropApplyListDialog", "rowOf(player.guild.members, player.id, 'id').post = 7");
    expect({"1/2"});
    EXPECT_FALSE(stage.shows("Automatic"));
}

TEST_F(Legions, ApplicantsWhoReachTheChosenLevelAreAcceptedAutomatically) {
    openPage("CCCropApplyListDialog");
    expect({"Sun Wan", "Qian Ming", "1/2"});  // their levels are 107 and 86
    tap("Automatic");
    write(LevelField, "100");
    tap("OK");
    expect({"Qian Ming", "1/1"});
    EXPECT_FALSE(stage.shows("Sun Wan"));
    stage.scene()->removeAllChildren();
    open("CCCropInfoDialog");
    expect({"14/30"});
}

TEST_F(Legions, ATechnologyCannotRiseAboveTheLegionsLevel) {
    enter("newcomer");
    open("CCCropsGroupWorldDialog");
    found("Owls", "Hoot");
    const auto give = [this](int art) {
        arrives("player.donated = 0 received(player.link, u32(C_2_S_GOLD_CONTRIBUTE) .. u32(" + std::to_string(art) +
                ") .. u32(7))");
    };
    // 7 gold would be enough for level 2, but the technology can't rise above technology 19, which is at level 1.
    give(20);
    EXPECT_EQ(stage.atServer("legionArt(20)"), "1");
    give(19);
    EXPECT_EQ(G::loadCropsPersonInfo.level, 2u);
    give(20);
    EXPECT_EQ(stage.atServer("legionArt(20)"), "2");
}

TEST_F(Legions, ADonationIsReducedToTheRestOfTheDailyLimit) {
    openPage("CCCropTechDialog", "player.donatedOn, player.donated = math.floor(now() / 86400), 39900");
    const uint32_t silver = G::charInfo.silver;
    tap("Donate");
    expect({"39900/40000"});
    for (int i = 0; i < 2; ++i) tap(Plus);
    tap("OK");
    expect({"The legion thanks you.", "100/200000"});
    EXPECT_EQ(G::charInfo.silver, silver - 100);
}

TEST_F(Legions, AGoldDonationCannotExceedTheDailyLimitOrTheTechnologysNeed) {
    G::charInfo.vipLevel = 3;  // allows donations of 1000 gold a day
    // To rise from level n, a technology needs a little more than 20000 * n points, and 1 gold is worth 3000. No
    // technology can rise above technology 19.
    const struct {
        List<CropsTechnology, uint32_t> all;  // id, level, and points towards the next level
        int id;                               // the technology for which the player donates
        uint32_t given;                       // the gold that he has already donated today
        int most;
    } cases[] = {{{{19, 10, 0}, {20, 8, 50000}}, 20, 0, 97},
                 {{{19, 10, 0}, {20, 8, 50000}}, 20, 950, 50},
                 {{{19, 99, 0}}, 19, 0, 661},
                 {{{19, 10, 0}, {20, 10, 0}}, 20, 0, 0},
                 {{{20, 8, 0}, {21, 9, 0}}, 20, 0, 0},
                 {{{19, 10, 0}, {20, 8, 0}}, 20, 1200, 0}};
    for (const auto& one : cases) {
        G::cropsTech.technologies = one.all;
        G::perDatContribute.gold = one.given;
        EXPECT_EQ(getNeedMaxGold(one.id), one.most);
    }
}

TEST_F(Legions, AMemberWhosePostIsTooLowCannotSignUpForABattle) {
    openContest();
    tap("19:30");
    tap("Sign up");
    expect({"You have signed up.", "Withdraw"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().slot.hour, 20);
    tap("Withdraw");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().action,
              Packet_C2S_RequestJoinOrQuitMutilBattle::Quit);
    tap("Limits");
    stage.tap(LowestPost);
    stage.tap(CCPoint{562, 285});  // the post "Leader"
    expect({"From level 10 and from Leader upwards."});
    tap("OK");
    tap("Sign up");
    expect({"Your level or your post is too low."});
}

TEST_F(Legions, TheFounderOfALegionCanSignUpForABattle) {
    enterWorld("newcomer");
    found("Owls", "Wise");
    tap("OK");
    stage.server("table.insert(player.guild.members, {id = 5, post = 7}) player.guild.level = 1");
    open("CropWarApplyDialog");
    announce({19, 20, 21});
    tap("Salt works");
    tap("19:30");
    tap("Sign up");
    expect({"You have signed up."});
}

TEST_F(Legions, ASignedUpPlayerJoinsTheBattleEvenIfTheDialogIsClosed) {
    openPage("CropWarApplyDialog");
    tap("Iron mine");
    expect({"09:02"});
    tap("Sign up");
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.framesPerSecond = 10;
    stage.run(120);
    const char* const holders =
        "(function() local saltWorks, ironMine = 28, 29 "
        "return legionName(holderOf(ironMine)) .. ', ' .. legionName(holderOf(saltWorks)) end)()";
    EXPECT_EQ(stage.atServer(holders), "Red Banner, Iron Wolves");  // the player's legion has won the mine
    EXPECT_EQ(stage.atServer("player.mails[1].goods[tostring(Merit)]"), "500");
}

TEST_F(Legions, ALegionKeepsItsTechnologiesAndMembersWhenAPlayerLeavesAndReturns) {
    const char* const arts = "legionArt(20) .. ' ' .. #player.guild.members";
    openPage("CCCropTechDialog");
    arrives("rowOf(player.guild.techs, 20, 'id').level = 9 table.remove(player.guild.members, 11)");
    const std::string before = stage.atServer(arts);
    arrives("received(player.link, u32(C_2_S_EXIT_CROPS))");  // the player leaves
    stage.restartServer();
    enter("veteran");
    // The player applies to the same legion, which accepts him at once.
    arrives(
        "player.rejoinAt = 0 received(player.link, u32(C_2_S_APPLY_JOIN_CROPS) .. u32(1)) player.acceptedAt = now()");
    stage.run(2);
    EXPECT_EQ(stage.atServer(arts), before);
}

// The player taps "Dismiss" twice. After the first tap, the list has moved up, and another member is in the same place.
TEST_F(Legions, ASecondTapOnTheDismissButtonDoesNotDismissAnotherMember) {
    openPage("CCCropInfoDialog", "for id = 21, 24 do table.insert(player.guild.members, {id = id, post = 7}) end");
    expect({"16/30"});
    tap(NextMembers);
    tap(SecondMember);
    tap("Dismiss");
    expect({"15/30"});
    tap(DismissMember);
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireMember>().memberId, 22u);
}

TEST_F(Legions, LeavingALegionWithoutOtherMembersOffersToDisbandIt) {
    enterWorld("newcomer");
    found("Owls", "Wise");
    tap("OK");
    stage.server("table.insert(player.guild.members, {id = 5, post = 7})");
    open("CCCropInfoDialog");
    expect({"2/30"});
    tap(SecondMember);
    tap("Dismiss");
    open("CCCropsGroupWorldDialog");
    tap("Leave");
    expect({"Disband the legion?"});
}

TEST_F(Legions, ALeaderWhoHandsTheLegionOverBecomesAnOrdinaryMember) {
    enterWorld("newcomer");
    found("Owls", "Wise");
    tap("OK");
    stage.server("table.insert(player.guild.members, {id = 5, post = 7})");
    open("CCCropInfoDialog");
    tap(SecondMember);
    tap("Hand over");
    EXPECT_EQ(G::loadCropsPersonInfo.post, 7);
    EXPECT_EQ(G::cropsMemberInfoMap[5].post, 0);
}

TEST_F(Legions, ANewLegionIsNotShownAsDisbandingEvenIfTheOldOneWas) {
    enterWorld("veteran", sends(S_2_C_UPDATE_DISBAND_INFO, Packet_S2C_UpdateDisbandInfo{.countdown = {600}}));
    expect({"Keep it"});
    arrives(dismisses(0));
    stage.run(1);
    tap("OK");
    const Packet_S2C_LoadCropsPersonInfo newLegion{.state = newLegion.Member, .post = 7};
    arrives(sends(S_2_C_LOAD_CROPS_PERSON_INFO, newLegion));
    open("CCCropsGroupWorldDialog");
    expect({"Leave"});
}

TEST_F(Legions, AMottoStaysInTheTextFieldWhenAnotherPlayerJoinsTheLegion) {
    enterWorld("veteran");
    tap("Motto");
    write(TextField, "Be brave");
    arrives(maSuJoins());
    stage.run(1);
    tap("OK");
    ASSERT_TRUE(stage.hasSent<Packet_C2S_DeclareMessage>());
    EXPECT_EQ(stage.lastSent<Packet_C2S_DeclareMessage>().text.str(), "Be brave");
}

TEST_F(Legions, ThePlayerCannotApplyToADisbandedLegionInTheSearchResults) {
    enterWorld("newcomer");
    write(SearchField, "Cranes");
    tap("Search");
    expect({"White Cranes"});
    arrives(disbands(WhiteCranes));
    stage.settle();
    tap("Apply");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

// After a legion is disbanded, the list moves up. The selected legion is now on the previous page.
TEST_F(Legions, TheApplyButtonIgnoresASelectedLegionThatMovedToAnotherPage) {
    enterWorld("newcomer", "player.country = 1 sendCharacter() " + ThirtyLegions);
    tap(NextLegions);
    expect({"2/3", "Far Owls 13"});
    arrives(disbands(WhiteCranes));
    stage.settle();
    tap("Apply");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

TEST_F(Legions, ALostPageOfLegionsIsRequestedAgainWhenThePlayerReturnsToIt) {
    enterWorld("veteran", ThirtyLegions);
    lose(stage, C_2_S_LOAD_CROPS_INFO_PER_PAGE);
    stage.tap(NextLegions);
    stage.run(Timeout);
    tap(PreviousLegions);
    tap(NextLegions);
    expect({"2/3", "Far Owls 13"});
}

TEST_F(Legions, TheSearchAlsoFindsLegionsOnOtherPages) {
    enterWorld("veteran", ThirtyLegions);
    write(SearchField, "Owls 30");
    tap("Search");
    expect({"Far Owls 30"});
}

TEST_F(Legions, ADonationGoesToTheSelectedTechnologyEvenIfAnotherReplyIsLate) {
    openPage("CCCropTechDialog");
    const CCPoint secondTechnology{226, 360}, thirdTechnology{376, 360};
    tap(secondTechnology);
    stage.moveServer(3);
    stage.tap("Prefer");
    stage.tap(thirdTechnology);
    stage.tap("Donate");
    stage.settle();
    tap(Plus);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Contribute>().techId, 21u);  // the third one; their ids begin at 19
}

TEST_F(Legions, TheDonationDialogClosesWhenThePlayerConfirmsHisDismissalFromTheLegion) {
    openPage("CCCropTechDialog");
    tap("Donate");
    arrives(dismisses(20));
    stage.settle();
    expect({"You have been dismissed.", "Donate silver"});
    tap("OK");
    expect({"Found"});
    EXPECT_FALSE(stage.shows("Donate silver"));  // the donation box closes with the page that opened it
}

TEST_F(Legions, TheLegionDialogsTellAPlayerThatHeHasBeenDismissed) {
    for (const char* page : {"CCCropInfoDialog", "CCCropTechDialog", "CCCropApplyListDialog", "CropWarApplyDialog"}) {
        openPage(page);
        arrives(dismisses(20));
        stage.settle();
        EXPECT_TRUE(stage.shows("You have been dismissed.")) << page;
        tap("OK");
        expect({"Found"});
    }
}

TEST_F(Legions, APlayerSignsUpForTheSelectedHourEvenIfHeTapsAnotherBeforeTheReply) {
    openContest();
    stage.moveServer(3);
    stage.tap("Sign up");
    stage.tap("19:30");
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().slot.hour, 19);
}

TEST_F(Legions, TheLevelLimitChosenByTheOfficerIsNotReplacedByALateReply) {
    openContest("player.guild.level, player.guild.lowestPost = 30, 3");
    stage.moveServer(3);
    stage.tap("Limits");
    stage.run(0.5f);
    stage.tap(HigherLevel);
    stage.settle();
    expect({"11"});
    tap(SaveLimits);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SetMutilBattleLimit>().level, 11u);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SetMutilBattleLimit>().lowestPost, 3u);
}

TEST_F(Legions, OnlyTheSelectedMemberIsRemovedFromABattleEvenIfOthersJoin) {
    openContest();
    tap("19:30");
    tap(SignedUp);
    const auto signsUp = [](uint64_t id, const char* name) {
        return sends(S_2_C_ADD_MEMBER_MUTI_BATTLE, Packet_S2C_AddMemberMutilBattle{.post = 7, .id = id, .name = name});
    };
    for (int i = 0; i < 2; ++i) arrives(signsUp(24, "Ma Su"));  // must be listed only once
    stage.run(0.5f);
    tap("Remove");
    const uint64_t removed = stage.lastSent<Packet_C2S_RemoveMemberFromMutilBattle>().memberId;
    EXPECT_EQ(removed, G::g_loadMemberInfoFromMuilBattle.members[1].id);
    arrives(signsUp(23, "Meng Da"));
    stage.run(0.5f);
    tap("Remove");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RemoveMemberFromMutilBattle>().memberId, removed);
    size_t times = 0;
    for (const std::string& text : stage.texts()) times += text == "Ma Su";
    EXPECT_EQ(times, 1u);
}

TEST_F(Legions, ABattleAnnouncedAgainShowsItsNewTime) {
    openContest();
    announce({22});
    expect({"22:30"});
}

TEST_F(Legions, TheBattleOfACityWithTheIdZeroIsShown) {
    enterWorld("veteran");
    G::mutiBattleMsgs.clear();
    open("CropWarApplyDialog");
    announce({19}, 0);
    tap({502, 410});  // the city
    expect({"19:30"});
}

TEST_F(Legions, TheSelectedBattleHourStaysSelectedWhenAnEarlierHourIsOver) {
    openContest();
    tap("19:30");
    tap("20:30");
    announce({20, 21});
    tap("Sign up");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().slot.hour, 21);
}

TEST_F(Legions, TheEndOfAnUnknownBattleIsIgnored) {
    openContest();
    const size_t before = G::mutiBattleMsgs.size();
    arrives(sends(S_2_C_MUTIL_BATTLE_MSG, Packet_S2C_MutiBattleMsg{.worldId = 99}));
    stage.settle();
    EXPECT_EQ(G::mutiBattleMsgs.size(), before);
}

TEST_F(Legions, NoMemberCanBeRemovedFromABattleBeforeItsMembersHaveLoaded) {
    openContest();
    tap(SignedUp);
    stage.moveServer(3);
    stage.tap("19:30");
    stage.run(0.5f);
    stage.tap("Remove");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RemoveMemberFromMutilBattle>());
}

TEST_F(Legions, SeveralTapsOnTheSignUpButtonSendOneRequest) {
    openContest("asked = 0 " +
                on(C_2_S_HAS_JOINED_MUTI_BATTLE, "asked = asked + 1 send(S_2_C_HAS_APPLYED_MUTI_BATTLE, u32(0))"));
    stage.moveServer(1);
    for (int i = 0; i < 6 && stage.shows("Sign up"); ++i) {
        stage.tap("Sign up");
        stage.run(0.7f);
    }
    stage.settle();
    expect({"Withdraw"});
    stage.server("assert(asked == 1)");
}

TEST_F(Legions, TwoTapsOnTheAcceptButtonSendOneRequest) {
    openPage("CCCropApplyListDialog", "asked = 0 on(C_2_S_CONFIRM_APPLY, function() asked = asked + 1 end)");
    tap("Wu He");
    stage.tap("Accept");
    stage.run(0.5f);
    stage.tap("Accept");
    stage.run(0.5f);
    stage.server("assert(asked == 1)");
}

TEST_F(Legions, TheEntryLimitsForABattleCannotBeSavedBeforeTheyHaveLoaded) {
    openContest("player.guild.level, player.guild.lowestPost = 30, 3");
    stage.moveServer(3);
    stage.tap("Limits");
    stage.run(0.5f);
    stage.tap(HigherLevel);
    stage.run(0.5f);
    stage.tap(SaveLimits);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SetMutilBattleLimit>());
    tap(SaveLimits);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SetMutilBattleLimit>().lowestPost, 3u);
}

// After a login, the game has no list of legions. This page must request the list by itself to show the legion's name.
TEST_F(Legions, TheLegionsNameIsShownRightAfterALogin) {
    enter("veteran");
    open("CCCropInfoDialog");
    expect({"Red Banner"});
}

TEST_F(Legions, TheApplyButtonReappearsWhenAnApplicationIsRefused) {
    enterWorld("newcomer");
    tap("W");
    tap("Apply");
    expect({"You have applied."});
    tap("OK");
    const Packet_S2C_LoadCropsPersonInfo refused{.state = refused.None};
    arrives(sends(S_2_C_LOAD_CROPS_PERSON_INFO, refused));
    stage.run(0.5f);
    expect({"Apply"});
}

// When a member leaves, the list moves up. So the selected member may now be on the previous page.
TEST_F(Legions, AMemberWhoseRowMovesToAnotherPageIsNoLongerSelected) {
    openPage("CCCropInfoDialog", "for id = 21, 24 do table.insert(player.guild.members, {id = id, post = 7}) end");
    tap(NextMembers);
    tap(FirstMember);
    const std::string chosen = G::cropsMemberInfoMap.at(uint32_t(G::cropsMemberIds.memberIds[12])).name.str();
    expect({chosen.c_str()});
    arrives("send(S_2_C_DELETE_CROPS_MEMBER, u64(table.remove(player.guild.members, 2).id))");
    stage.settle();
    EXPECT_FALSE(stage.shows(chosen));
    stage.tap(DismissMember);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_FireMember>());
}

TEST_F(Legions, TheDismissButtonAlsoAppearsOnTheSecondPageOfMembers) {
    enter("veteran");
    G::cropsMemberPage = 2;
    open("CCCropInfoDialog", "for id = 21, 24 do table.insert(player.guild.members, {id = id, post = 7}) end");
    expect({"2/2", "Dismiss"});
}

TEST_F(Legions, AReopenedListOfMembersShowsANewMember) {
    enter("veteran");
    open("CCCropInfoDialog");
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.run(0.1f);
    open("CCCropInfoDialog", "table.insert(player.guild.members, 2, {id = 21, post = 7})");
    ASSERT_TRUE(G::cropsMemberInfoMap.contains(21));
    expect({G::cropsMemberInfoMap[21].name.str().c_str()});
}

TEST_F(Legions, TheEditButtonDisappearsWhenThePlayerIsNoLongerAnOfficer) {
    openPage("CCCropInfoDialog");
    expect({"Edit"});
    arrives(changesPosts({.memberId = ownId(), .post = 2}, {.memberId = 0, .post = 1}));
    stage.settle();
    EXPECT_FALSE(stage.shows("Edit"));
    arrives(changesPosts({.memberId = ownId(), .post = 1}, {.memberId = 0, .post = 2}));
    stage.settle();
    expect({"Edit"});
}

// No page has requested the list of members yet. The game must still notice that the player's own post changes.
TEST_F(Legions, APlayerWhoBecomesLeaderCanEditTheNotice) {
    enter("veteran");
    arrives(changesPosts({.memberId = 24, .post = 1}, {.memberId = ownId(), .post = 2}));
    open("CCCropInfoDialog");
    EXPECT_FALSE(stage.shows("Edit"));

    enter("veteran");
    const Packet_S2C_LoadCropsPersonInfo member{.state = member.Member, .post = 7, .level = 1};
    const Packet_S2C_TransferCropsPosition handedOver{.formerLeaderId = 24, .leaderId = ownId(), .post = 7};
    arrives(sends(S_2_C_LOAD_CROPS_PERSON_INFO, member) + sends(S_2_C_TRANSFER_CROPS_POSITION, handedOver));
    open("CCCropInfoDialog");
    expect({"Edit"});
}

// The page requests the legion's record when it opens. The answer still has the old text, and arrives after the player
// has written a new one.
TEST_F(Legions, ANewNoticeOrMottoIsNotReplacedByALateReply) {
    const struct {
        const char *page, *edit, *text;
    } cases[] = {{"CCCropInfoDialog", "Edit", "At nine"}, {"CCCropsGroupWorldDialog", "Motto", "Be brave"}};
    for (const auto& one : cases) {
        openPage(one.page);
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        stage.moveServer(3);
        Openable::open(one.page);
        stage.run(0.3f);
        stage.tap(one.edit);
        stage.run(0.4f);
        write(TextField, one.text);
        stage.tap("OK");
        stage.settle();
        expect({one.text});
    }
}

// The field for the legion's name already contains a blank. If the player types behind it, the name begins with this
// blank.
TEST_F(Legions, ATakenLegionNameIsRefusedEvenWithABlankBeforeIt) {
    enterWorld("newcomer");
    arrives(founds(90, "Owls", "Ma Su"));
    stage.settle();
    tap("Found");
    stage.tap(CCPoint{300, 320});  // the field for the name
    Keyboard::shared().insert("Owls");
    write({300, 220}, "Wise");
    tap("OK");
    expect({"This name is taken."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CreateCrops>());
}

// A page shows twelve legions. If one is disbanded while the page is loading, the thirteenth must appear.
TEST_F(Legions, ThePageOfLegionsIsFilledUpWhenOneOfThemIsDisbanded) {
    const char* const thirteen = R"(
        on(C_2_S_LOAD_CROPS_INFO, function()
            local names = ''
            for id = 1, 13 do names = names .. u32(id) .. text(30, id == 13 and 'Zebras' or 'Owls') end
            send(S_2_C_LOAD_ALL_CROPS_ID_NAME_BEGIN)
            send(S_2_C_LOAD_ALL_CROPS_ID_NAME, u32(#names) .. names)
            send(S_2_C_LOAD_ALL_CROPS_ID_NAME_END)
        end)
        on(C_2_S_LOAD_CROPS_INFO_PER_PAGE, function(message)
            for _ = 1, message:u32() do
                local record = u32(message:u32()) .. text(36, 'Ma Su') .. u32(1):rep(5) .. text(108, '') .. text(135, '')
                send(S_2_C_LOAD_CROPS_INFO_PER_PAGE, u32(#record) .. record)
            end
            send(S_2_C_LOAD_CROPS_INFO_PER_PAGE_END)
        end))";
    enterWorld("veteran", thirteen);
    expect({"1/2"});
    EXPECT_FALSE(stage.shows("Z"));
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.run(0.1f);
    stage.server(disbands(5));
    open("CCCropsGroupWorldDialog");
    expect({"Z"});
}

TEST(LegionTexts, LongTextsAreCutWithoutSplittingACharacter) {
    EXPECT_EQ(Legion::fitted("a\xf0\x9f\x90\x89z", 4), "a");
    EXPECT_EQ(Legion::fitted("a\xf0\x9f\x90\x89z", 5), "a\xf0\x9f\x90\x89");
}

}  // namespace
