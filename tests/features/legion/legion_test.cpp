#include "features/legion/Legion.h"

#include "engine/Keyboard.h"
#include "features/legion/Donations.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/send.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "state/legion.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The newcomer has no legion. The veteran is the deputy of the legion "Red Banner".
struct Legions : PlayerTest {
    static constexpr uint8_t Leader = 0, Deputy = 1, Officer = 2, Recruit = 7;  // posts in a legion
    static constexpr uint32_t RedBanner = 1, WhiteCranes = 4, JadeLotus = 7;    // legions of the newcomer's country
    static constexpr uint64_t ChuYan = 10;                                      // a member of "Red Banner"
    using Membership = Packet_S2C_LoadCropsPersonInfo;                          // the player's own one
    static uint64_t ownId() { return G::charInfo.characterId; }

    Legions() { G::cropsWorldPage = G::cropsMemberPage = 1; }  // the pages that the player has seen last
    void openLegions(const char* player, const std::string& before = "") {
        logIn(player);
        open("CCCropsGroupWorldDialog", before);
    }
    // Opens a page of the veteran's legion. He has looked at the list of legions before, so the game has loaded it.
    void openOwnLegion(const char* page, const std::string& before = "") {
        openLegions("veteran");
        closeScreens();
        open(page, before);
    }
    void typeInto(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }
    static constexpr CCPoint NameField{300, 320}, MottoField{300, 220};  // of a new legion
    void foundLegion(const std::string& name, const std::string& motto) {
        tap("Found");
        typeInto(NameField, name);
        typeInto(MottoField, motto);
        tap("OK");
    }
    // The newcomer founds a legion, and sees it in the list of legions.
    void becomeFounder() {
        openLegions("newcomer");
        foundLegion("Owls", "Wise");
        tap("OK");  // "Your legion has been founded."
    }
    // Returns the level of a technology of the player's legion.
    std::string levelAtServer(int technology) { return stage.atServer("legionArt(" + to_str(technology) + ")"); }

    // Scripts for the server

    // "Wu Chen" joins the player's legion as a recruit.
    static constexpr uint32_t WuChen = 5;
    static constexpr const char* WuChenJoins = "table.insert(player.guild.members, { id = 5, post = 7 })";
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
    // The player's legion dismisses him.
    static std::string dismisses() {
        const uint8_t isDismissed = 1;
        return sends(S_2_C_EXIT_CROPS, Packet_S2C_ExitCrops{.kind = isDismissed, .rejoinSeconds = 20});
    }
};

struct ListOfLegions : Legions {
    // A legion's badge is the first letter of its name. A tap on the badge selects the legion.
    static constexpr const char *WhiteCranesBadge = "W", *IronWolvesBadge = "I";
    static constexpr CCPoint PreviousPage{380, 39}, NextPage{480, 39}, SearchField{50, 39};

    static std::string disbands(uint32_t legionId) {
        return sends(S_2_C_DISBAND_CROPS, Packet_S2C_DisbandCrops{legionId});
    }
    // The player's country gets new legions, until there are this many legions in all countries. The new ones are
    // called "Far Owls 10", "Far Owls 11" …
    static std::string legionsUpTo(int count) {
        return "for i = #legions + 1, " + std::to_string(count) +
               " do legions[i] = { id = i, name = 'Far Owls ' .. i, leader = lords[2], country = player.country, "
               "level = 2, members = {} } end ";
    }
};

TEST_F(ListOfLegions, ThePlayerCannotApplyToALegionOfAnotherCountry) {
    openLegions("newcomer");
    tap(IronWolvesBadge);
    tap("Apply");
    expect({"This legion serves another country."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

TEST_F(ListOfLegions, TheSelectedLegionIsDescribed) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    expect({"White Cranes", "Zhou Ming", "7"});                  // its name, leader and level
    expect({"Wu", "11/30", "4", "Whoever fights is welcome."});  // its country, members, rank and motto
}

TEST_F(ListOfLegions, APlayerWhoWithdrawsAnApplicationCanApplyAgain) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    tap("Apply");
    expect({"You have applied."});
    tap("OK");
    tap("Withdraw");
    expect({"You have withdrawn."});
    tap("OK");
    tap("Apply");
    expect({"You have applied."});
}

TEST_F(ListOfLegions, AnAcceptedApplicantBecomesARecruit) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    tap("Apply");
    tap("OK");
    stage.run(10);  // The legion accepts him after eight seconds.
    EXPECT_EQ(G::charInfo.legionId, WhiteCranes);
    EXPECT_EQ(G::loadCropsPersonInfo.post, Recruit);
    expect({"Leave", "White Cranes"});
    expect({"Joining"});  // a tab that only members have
    EXPECT_FALSE(stage.shows("Withdraw"));
}

TEST_F(ListOfLegions, AnApplicationRemainsIfTheServerRefusesItsWithdrawal) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    tap("Apply");
    tap("OK");
    const Packet_S2C_ApplyExitCrops refused{.result = 1, .memberId = ownId()};
    stage.server(on(C_2_S_APPLY_EXIT_CROPS, sends(S_2_C_APPLY_EXIT_CROPS, refused)));
    tap("Withdraw");
    EXPECT_FALSE(stage.shows("You have withdrawn."));
    expect({"Withdraw"});
}

// The reply has a field `kind`, which can be 0 or 1.
TEST_F(ListOfLegions, AnApplicationEndsWithEitherKindOfReplyToItsWithdrawal) {
    for (const uint8_t kind : {0, 1}) {
        G::charInfo.legionState = Membership::Applying;
        arrives(sends(S_2_C_APPLY_EXIT_CROPS, Packet_S2C_ApplyExitCrops{.kind = kind}));
        EXPECT_EQ(G::charInfo.legionState, Membership::None);
    }
}

TEST_F(ListOfLegions, APlayerAcceptedBeforeTheDialogOpensIsShownAsAMember) {
    logIn("newcomer");
    stage.server("local whiteCranes = 4 player.application, player.acceptedAt = whiteCranes, now()");
    stage.run(1.5f);  // each second, the server looks for accepted players
    EXPECT_EQ(G::charInfo.legionId, WhiteCranes);
    open("CCCropsGroupWorldDialog");
    expect({"Leave", "White Cranes"});
}

TEST_F(ListOfLegions, TheApplyButtonReappearsWhenAnApplicationIsRefused) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    tap("Apply");
    tap("OK");
    EXPECT_FALSE(stage.shows("Apply"));
    const Membership refused{.state = Membership::None};
    arrives(sends(S_2_C_LOAD_CROPS_PERSON_INFO, refused));
    stage.run(0.5f);
    expect({"Apply"});
}

TEST_F(ListOfLegions, TheSelectedLegionStaysSelectedWhenAnotherIsDisbanded) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    arrives(disbands(RedBanner));
    stage.run(0.5f);
    expect({"White Cranes"});
}

TEST_F(ListOfLegions, ThePlayerCannotApplyToALegionThatHasJustBeenDisbanded) {
    openLegions("newcomer");
    tap(WhiteCranesBadge);
    // The game updates the list for the second legion, too. It must not select another legion then.
    for (const uint32_t disbanded : {WhiteCranes, JadeLotus}) {
        arrives(disbands(disbanded));
        stage.run(0.5f);
    }
    EXPECT_FALSE(stage.shows("White Cranes"));
    tap("Apply");
    EXPECT_FALSE(stage.shows("You have applied."));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

TEST_F(ListOfLegions, ThePlayerCannotApplyToADisbandedLegionInTheSearchResults) {
    openLegions("newcomer");
    typeInto(SearchField, "Cranes");
    tap("Search");
    expect({"White Cranes"});
    arrives(disbands(WhiteCranes));
    stage.settle();
    tap("Apply");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

// A page shows twelve legions. When one of the first twelve is disbanded, the thirteenth moves to the first page.
TEST_F(ListOfLegions, TheApplyButtonIgnoresASelectedLegionThatMovedToAnotherPage) {
    openLegions("newcomer", legionsUpTo(30));
    tap(NextPage);
    expect({"2/3", "Far Owls 13"});  // The first legion of the page is selected.
    arrives(disbands(WhiteCranes));
    stage.settle();
    tap("Apply");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

TEST_F(ListOfLegions, ThePageOfLegionsIsFilledUpWhenOneOfThemIsDisbandedWhileItLoads) {
    openLegions("veteran", legionsUpTo(13) + "legions[13].name = 'Zebras'");
    const char* const zebrasBadge = "Z";
    expect({"1/2"});
    EXPECT_FALSE(stage.shows(zebrasBadge));  // they are on the second page
    closeScreens();
    stage.server(disbands(WhiteCranes));  // The game gets this message while the dialog loads the page.
    open("CCCropsGroupWorldDialog");
    expect({zebrasBadge});
}

TEST_F(ListOfLegions, ALostPageOfLegionsIsRequestedAgainWhenThePlayerReturnsToIt) {
    openLegions("veteran", legionsUpTo(30));
    lose(stage, C_2_S_LOAD_CROPS_INFO_PER_PAGE);
    stage.tap(NextPage);
    stage.run(Timeout);
    tap(PreviousPage);
    tap(NextPage);
    expect({"2/3", "Far Owls 13"});  // a page shows twelve legions
}

TEST_F(ListOfLegions, AnEmptyPageOfLegionsIsNotRequestedAgain) {
    openLegions("newcomer", on(C_2_S_LOAD_CROPS_INFO_PER_PAGE, "send(S_2_C_LOAD_CROPS_INFO_PER_PAGE_END)"));
    stage.run(1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_LoadCropsInfoPerPage>(), 1);
    EXPECT_FALSE(stage.shows("CCProgress"));  // the wait indicator
}

TEST_F(ListOfLegions, TheSearchListsOnlyLegionsWhoseNamesContainTheText) {
    openLegions("veteran");
    typeInto(SearchField, "Riders");
    tap("Search");
    expect({"N", "Night Riders"});   // the legion's badge and its name
    EXPECT_FALSE(stage.shows("R"));  // the badge of "Red Banner" and "River Guard"
    tap("All");
    expect({"R", "Red Banner"});
}

TEST_F(ListOfLegions, TheSearchAlsoFindsLegionsOnOtherPages) {
    openLegions("veteran", legionsUpTo(30));
    typeInto(SearchField, "Owls 30");
    tap("Search");
    expect({"Far Owls 30"});
}

// Founding, disbanding and leaving a legion

TEST_F(Legions, FoundingALegionCosts2000Silver) {
    openLegions("newcomer");
    const uint32_t silver = G::charInfo.silver;
    foundLegion("Owls", "Wise");
    expect({"Your legion has been founded."});
    EXPECT_FALSE(stage.shows("CreateCropsDialog"));
    EXPECT_EQ(G::charInfo.silver, silver - 2000);
}

TEST_F(Legions, ALegionCannotBeFoundedWithoutSilverAFreeNameAndAMotto) {
    openLegions("newcomer");
    const struct {
        uint32_t silver;
        const char *name, *motto, *refusal;
    } cases[] = {{1999, "Owls", "Wise", "You have too little silver."},
                 {2000, "Old Pines", "Wise", "This name is taken."},
                 {2000, "  ", "Wise", "The legion needs a name."},
                 {2000, "Owls", " ", "The legion needs a motto."}};
    for (const auto& one : cases) {
        G::charInfo.silver = one.silver;
        foundLegion(one.name, one.motto);
        expect({one.refusal});
        tap("OK");
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CreateCrops>());
}

// The field for the legion's name already contains a blank. If the player types behind it, the name begins with this
// blank.
TEST_F(Legions, ATakenLegionNameIsRefusedEvenWithABlankBeforeIt) {
    openLegions("newcomer");
    arrives(founds(90, "Owls", "Ma Su"));
    stage.settle();
    tap("Found");
    stage.tap(NameField);
    Keyboard::shared().insert("Owls");
    typeInto(MottoField, "Wise");
    tap("OK");
    expect({"This name is taken."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CreateCrops>());
}

TEST_F(Legions, ANewLegionHasNoBlanksInItsName) {
    openLegions("newcomer");
    foundLegion("Ow ls", "Wise");
    tap("OK");  // "Your legion has been founded."
    expect({"Owls"});
}

TEST_F(Legions, AFounderIsShownAsAMemberAsSoonAsTheLegionExists) {
    openLegions("newcomer");
    arrives(founds(100, "Owls", G::accinfo.roleName));
    stage.run(0.1f);
    tap("OK");  // "Your legion has been founded."
    expect({"Leave"});
    expect({"O", "Owls"});  // the legion's badge and its name
    expect({"Joining"});    // a tab that only members have
    EXPECT_FALSE(stage.shows("Found"));
}

TEST_F(Legions, AnotherPlayersNewLegionIsNotAnnouncedAsOwnWhileTheListLoads) {
    becomeFounder();    // The game has announced his legion. It must not repeat this for the other player's legion.
    logIn("newcomer");  // a login makes the game forget the list of legions
    stage.server("unanswered(C_2_S_LOAD_CROPS_INFO)");  // so far, the new list doesn't arrive
    Openable::open("CCCropsGroupWorldDialog");
    stage.run(0.5f);
    arrives(founds(90, "Crows", "Ma Su"));
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("Your legion has been founded."));
}

TEST_F(Legions, TheLeaderCanChangeHisMindWhileHisLegionIsBeingDisbanded) {
    becomeFounder();
    tap("Leave");
    expect({"Disband the legion?"});
    tap("OK");
    EXPECT_TRUE(stage.mentions("Disbands in 00:0"));  // in a minute
    tap("Keep it");
    expect({"Leave"});
    EXPECT_FALSE(stage.mentions("Disbands in"));
}

TEST_F(Legions, ALegionOfLevel30CannotBeDisbanded) {
    becomeFounder();
    Legion::ownRecord()->level = 29;
    tap("Leave");
    expect({"Disband the legion?"});
    tap("Cancel");
    Legion::ownRecord()->level = 30;
    tap("Leave");
    expect({"So great a legion cannot be disbanded."});
}

TEST_F(Legions, ALeaderCannotLeaveWhileTheLegionHasOtherMembers) {
    becomeFounder();
    Legion::ownRecord()->members = 2;
    tap("Leave");
    expect({"Hand the legion over first."});
}

TEST_F(Legions, ALeaderWhoHasDismissedAllMembersCanDisbandTheLegion) {
    becomeFounder();
    open("CCCropInfoDialog", WuChenJoins);
    expect({"2/30"});  // two members, and room for 30
    tap("Wu Chen");
    tap("Dismiss");
    open("CCCropsGroupWorldDialog");
    tap("Leave");
    expect({"Disband the legion?"});
}

TEST_F(Legions, ALeaderWhoHandsTheLegionOverBecomesARecruit) {
    becomeFounder();
    open("CCCropInfoDialog", WuChenJoins);
    tap("Wu Chen");
    tap("Hand over");
    EXPECT_EQ(G::loadCropsPersonInfo.post, Recruit);
    EXPECT_EQ(G::cropsMemberInfoMap[WuChen].post, Leader);
}

TEST_F(Legions, AMemberStaysInTheLegionIfTheServerRefusesToLetHimGo) {
    const Packet_S2C_ExitCrops refused{.result = 1};
    openLegions("veteran", on(C_2_S_EXIT_CROPS, sends(S_2_C_EXIT_CROPS, refused)));
    tap("Leave");
    tap("OK");
    EXPECT_FALSE(stage.shows("You have left the legion."));
    EXPECT_FALSE(stage.shows("CCProgress"));  // the wait indicator
    expect({"Leave"});
    EXPECT_EQ(G::charInfo.legionId, RedBanner);
}

TEST_F(Legions, AfterLeavingALegionThePlayerMustWaitBeforeApplyingAgain) {
    const Packet_S2C_ExitCrops left{.rejoinSeconds = 3630};
    openLegions("veteran", on(C_2_S_EXIT_CROPS, sends(S_2_C_EXIT_CROPS, left)));
    tap("Leave");
    tap("OK");
    expect({"You have left the legion."});
    tap("OK");
    EXPECT_NEAR(double(G::charTimeInfo[Packet_S2C_CharTimeInfo::LegionRejoin].left()), 3630, 2);
    EXPECT_TRUE(stage.mentions("01:00:"));  // the countdown
    tap("Apply");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ApplyJoinCrops>());
}

TEST_F(Legions, APlayerWhoHasLeftHisLegionNoLongerSeesTheTabsForMembers) {
    openLegions("veteran");
    tap("Leave");
    tap("OK");
    tap("OK");  // confirms the message, and the page opens again
    const auto noLegion = uint32_t(-1);
    EXPECT_EQ(G::charInfo.legionId, noLegion);
    EXPECT_FALSE(stage.shows("Joining"));  // one of these tabs
}

TEST_F(Legions, ANewLegionIsNotShownAsDisbandingEvenIfTheOldOneWas) {
    const Packet_S2C_UpdateDisbandInfo endsInTenMinutes{.countdown = {600}};
    openLegions("veteran", sends(S_2_C_UPDATE_DISBAND_INFO, endsInTenMinutes));
    expect({"Keep it"});  // the button that stops the disbanding
    arrives(dismisses());
    stage.run(1);
    tap("OK");
    const Membership newLegion{.state = Membership::Member, .post = Recruit};
    arrives(sends(S_2_C_LOAD_CROPS_PERSON_INFO, newLegion));
    expect({"Leave"});
}

// Checks the sample server, on which other tests rely.
TEST_F(Legions, ALegionKeepsItsTechnologiesAndMembersWhenAPlayerLeavesAndReturns) {
    logIn("veteran");
    stage.server("rowOf(player.guild.techs, 20, 'id').level = 9");  // The technology 20 reaches level 9.
    stage.server("table.remove(player.guild.members, 11)");         // One of the twelve members leaves.
    send(Packet_C2S_ExitCrops());                                   // The player leaves, too.
    stage.settle();
    stage.restartServer();  // The server must have saved the legion.
    logIn("veteran");
    stage.server("player.rejoinAt = now()");  // he needn't wait
    send(Packet_C2S_ApplyJoinCrops{RedBanner});
    stage.run(10);  // The legion accepts him after eight seconds.
    EXPECT_EQ(levelAtServer(20), "9");
    EXPECT_EQ(stage.atServer("#player.guild.members"), "11");
}

// The members of the player's legion. A page shows twelve.
struct LegionMembers : Legions {
    static constexpr CCPoint NextMembers{440, 39}, FirstMember{113, 280}, SecondMember{283, 280};
    static constexpr CCPoint DismissButton{101, 39};  // the place of the button, which may be hidden
    static constexpr CCPoint TextField{300, 280};     // for the notice or the motto

    // Scripts for the server
    static constexpr const char* FourMembersJoin =
        "for id = 21, 24 do table.insert(player.guild.members, { id = id, post = 7 }) end";
    static std::string maSuJoins() {
        const CropsMemberInfo member{.id = 24,
                                     .name = "Ma Su",
                                     .post = Recruit,
                                     .level = 1,
                                     .contribution = 1,
                                     .rank = 1,
                                     .worldId = 1,
                                     .area = 1};
        return sends(S_2_C_CONFIRM_APPLY, Packet_S2C_ConfirmApply{.legionId = G::charInfo.legionId, .member = member});
    }
    // Two members exchange their posts.
    static std::string changesPosts(const CropsPost& one, const CropsPost& other) {
        return sends(S_2_C_ADVANCE_POSITION, Packet_S2C_AdvancePosition{{one, other}});
    }
};

TEST_F(LegionMembers, ThePageOfTheOwnLegionShowsItsSizeAndThePlayersPost) {
    openOwnLegion("CCCropInfoDialog");
    expect({"12/30", "Deputy"});                                 // twelve members, and room for 30
    expect({"10", "We gather at eight."});                       // the legion's level and its notice
    EXPECT_EQ(std::ranges::count(stage.texts(), "Qian Bo"), 2);  // as the leader, and in the list of members
}

// After a login, the game has no list of legions. This page must request the list by itself to show the legion's name.
TEST_F(LegionMembers, TheLegionsNameIsShownRightAfterALogin) {
    logIn("veteran");
    open("CCCropInfoDialog");
    expect({"Red Banner"});
}

TEST_F(LegionMembers, AReopenedListOfMembersShowsANewMember) {
    logIn("veteran");
    open("CCCropInfoDialog");
    EXPECT_FALSE(stage.shows("Wu Chen"));
    closeScreens();
    // Wu Chen joins. He comes second in the list. At its end, he would be on the second page.
    open("CCCropInfoDialog", "table.insert(player.guild.members, 2, { id = 5, post = 7 })");
    expect({"Wu Chen"});
}

TEST_F(LegionMembers, TheDeputyCanDismissMembersButNotTheLeader) {
    openOwnLegion("CCCropInfoDialog");
    tap("Qian Bo");  // the leader
    stage.tap(DismissButton);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_FireMember>());
    tap("Chu Yan");
    tap("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireMember>().memberId, ChuYan);
    EXPECT_FALSE(stage.shows("Chu Yan"));
}

TEST_F(LegionMembers, AnOfficerCanRiseToCaptainFromRank4) {
    openOwnLegion("CCCropInfoDialog", "local officer = 3 rowOf(player.guild.members, player.id, 'id').post = officer");
    for (const uint32_t rank : {5, 4}) {  // by how much he has donated
        G::cropsMemberInfoMap[uint32_t(ownId())].rank = rank;
        tap("Chu Yan"), tap("veteran");  // selects himself again
        expect({"Needs rank", "4"});
        tap("Rise");
        EXPECT_EQ(stage.hasSent<Packet_C2S_AdvancePosition>(), rank == 4);
    }
    expect({"Captain"});
}

TEST_F(LegionMembers, TheSelectedMemberIsDismissedEvenIfAnotherJoins) {
    openOwnLegion("CCCropInfoDialog");
    tap("Chu Yan");
    arrives(maSuJoins());
    stage.run(0.5f);
    expect({"13/30"});  // the members, with Ma Su
    tap("Dismiss");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FireMember>().memberId, ChuYan);
}

// The player taps "Dismiss" twice. After the first tap, the list has moved up, and another member is in the same place.
TEST_F(LegionMembers, ASecondTapOnTheDismissButtonDoesNotDismissAnotherMember) {
    openOwnLegion("CCCropInfoDialog", FourMembersJoin);
    tap(NextMembers);
    tap(SecondMember);
    tap("Dismiss");
    tap(DismissButton);
    EXPECT_EQ(stage.timesSent<Packet_C2S_FireMember>(), 1);
    expect({"15/30"});  // one less than 12 + 4 members
}

// When a member leaves, the list moves up. So the selected member may now be on the previous page.
TEST_F(LegionMembers, AMemberWhoseRowMovesToAnotherPageIsNoLongerSelected) {
    openOwnLegion("CCCropInfoDialog", FourMembersJoin);
    tap(NextMembers);
    tap(FirstMember);
    const uint64_t thirteenth = G::cropsMemberIds.memberIds[12];
    const std::string selected = G::cropsMemberInfoMap.at(uint32_t(thirteenth)).name.str();
    expect({selected.c_str()});
    arrives(sends(S_2_C_DELETE_CROPS_MEMBER, ChuYan));  // He was on the first page.
    stage.settle();
    EXPECT_FALSE(stage.shows(selected));
    stage.tap(DismissButton);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_FireMember>());
}

TEST_F(LegionMembers, TheDismissButtonAlsoAppearsOnTheSecondPageOfMembers) {
    logIn("veteran");
    G::cropsMemberPage = 2;
    open("CCCropInfoDialog", FourMembersJoin);
    expect({"2/2", "Dismiss"});
}

TEST_F(LegionMembers, ADeputyCanChangeTheNotice) {
    openOwnLegion("CCCropInfoDialog");
    tap("Edit");
    EXPECT_EQ(std::ranges::count(stage.texts(), "We gather at eight."), 2);  // also in the text field
    typeInto(TextField, "At nine");
    tap("OK");
    EXPECT_FALSE(stage.shows("ModifyMsgDialog"));
    expect({"At nine"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_UpdateBoardMessage>().text.str(), "At nine");
}

TEST_F(LegionMembers, ADeputyWhoLosesHisPostCannotEditTheNoticeUntilHeRegainsIt) {
    openOwnLegion("CCCropInfoDialog");
    expect({"Edit"});
    arrives(changesPosts({.memberId = ownId(), .post = Officer}, {.memberId = ChuYan, .post = Deputy}));
    stage.settle();
    EXPECT_FALSE(stage.shows("Edit"));
    arrives(changesPosts({.memberId = ownId(), .post = Deputy}, {.memberId = ChuYan, .post = Officer}));
    stage.settle();
    expect({"Edit"});
}

// In the next two tests, no page has requested the list of members yet. The game must still notice that the player's
// own post changes.
TEST_F(LegionMembers, ADeputyWhoLosesHisPostBeforeThePageOpensCannotEditTheNotice) {
    logIn("veteran");
    arrives(changesPosts({.memberId = ChuYan, .post = Deputy}, {.memberId = ownId(), .post = Officer}));
    open("CCCropInfoDialog");
    EXPECT_FALSE(stage.shows("Edit"));
}

TEST_F(LegionMembers, ARecruitWhoBecomesLeaderBeforeThePageOpensCanEditTheNotice) {
    logIn("veteran");
    const Membership recruit{.state = Membership::Member, .post = Recruit, .level = 1};
    // The leader, Qian Bo, hands the legion over to the player, and becomes a recruit.
    const uint64_t qianBo = 1;
    const Packet_S2C_TransferCropsPosition handedOver{.formerLeaderId = qianBo, .leaderId = ownId(), .post = Recruit};
    arrives(sends(S_2_C_LOAD_CROPS_PERSON_INFO, recruit) + sends(S_2_C_TRANSFER_CROPS_POSITION, handedOver));
    open("CCCropInfoDialog");
    expect({"Edit"});
}

TEST_F(LegionMembers, AMottoStaysInTheTextFieldWhenAnotherPlayerJoinsTheLegion) {
    openLegions("veteran");
    tap("Motto");
    typeInto(TextField, "Be brave");
    arrives(maSuJoins());
    stage.run(1);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DeclareMessage>().text.str(), "Be brave");
}

// The page requests the legion's record when it opens. The reply still has the old text, and arrives after the player
// has written a new one.
TEST_F(LegionMembers, ANewNoticeOrMottoIsNotReplacedByALateReply) {
    const struct {
        const char *page, *edit, *text;
    } cases[] = {{"CCCropInfoDialog", "Edit", "At nine"}, {"CCCropsGroupWorldDialog", "Motto", "Be brave"}};
    for (const auto& one : cases) {
        openLegions("veteran");
        closeScreens();
        stage.moveServer(3);
        Openable::open(one.page);
        stage.run(0.3f);
        stage.tap(one.edit);
        stage.run(0.4f);
        typeInto(TextField, one.text);
        stage.tap("OK");
        stage.settle();
        expect({one.text});
    }
}

TEST_F(LegionMembers, TheLegionDialogsTellAPlayerThatHeHasBeenDismissed) {
    for (const char* page : {"CCCropInfoDialog", "CCCropTechDialog", "CCCropApplyListDialog", "CropWarApplyDialog"}) {
        openOwnLegion(page);
        arrives(dismisses());
        stage.settle();
        EXPECT_TRUE(stage.shows("You have been dismissed.")) << page;
        tap("OK");
        expect({"Found"});  // The list of legions has opened, where he can found his own.
    }
}

// The players who have applied to join the veteran's legion
struct LegionApplicants : Legions {
    static constexpr uint64_t WuHe = 16;
    static constexpr CCPoint LevelField{300, 300};
};

TEST_F(LegionApplicants, TheAcceptButtonDoesNothingBeforeAnApplicantIsSelected) {
    openOwnLegion("CCCropApplyListDialog");
    tap("Accept");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ConfirmApply>());
}

TEST_F(LegionApplicants, TheSelectedApplicantIsAcceptedEvenIfSomebodyElseApplies) {
    openOwnLegion("CCCropApplyListDialog");
    tap("Wu He");
    // Somebody else applies and comes first in the list. So "Wu He" moves down.
    arrives("table.insert(player.guild.applicants, 1, 99) send(S_2_C_APPLY_JOIN_CROPS)");
    stage.settle();
    tap("Accept");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ConfirmApply>().applicantId, WuHe);
}

TEST_F(LegionApplicants, ADeputyKeepsHisPostWhenHeAcceptsAnApplicant) {
    openOwnLegion("CCCropApplyListDialog");
    tap("Sun Wan"), tap("Wu He");  // changes his mind
    expect({"104"});               // Wu He's level
    tap("Accept");
    EXPECT_FALSE(stage.shows("Wu He"));
    EXPECT_EQ(G::loadCropsPersonInfo.post, Deputy);
}

TEST_F(LegionApplicants, TwoTapsOnTheAcceptButtonSendOneRequest) {
    openOwnLegion("CCCropApplyListDialog", "unanswered(C_2_S_CONFIRM_APPLY)");
    tap("Wu He");
    for (int i = 0; i < 2; ++i) {
        stage.tap("Accept");
        stage.run(0.5f);
    }
    EXPECT_EQ(stage.timesSent<Packet_C2S_ConfirmApply>(), 1);
}

TEST_F(LegionApplicants, TheListOfApplicantsContinuesOnASecondPage) {
    openOwnLegion("CCCropApplyListDialog");
    const CCPoint nextPage{440, 39};
    tap(nextPage);
    const std::string last = stage.atServer("lords[player.guild.applicants[#player.guild.applicants]].name");
    expect({"2/2", last.c_str()});
}

TEST_F(LegionApplicants, ARefusedApplicantDisappearsFromTheList) {
    openOwnLegion("CCCropApplyListDialog");
    tap("Sun Wan");
    tap("Refuse");
    EXPECT_FALSE(stage.shows("Sun Wan"));
}

TEST_F(LegionApplicants, ApplicantsWhoReachTheChosenLevelAreAcceptedAutomatically) {
    openOwnLegion("CCCropApplyListDialog");
    expect({"Sun Wan", "Wu He", "Qian Ming"});  // their levels are 107, 104 and 86
    expect({"1/2"});                            // two pages of applicants
    tap("Automatic");
    typeInto(LevelField, "100");
    tap("OK");
    EXPECT_FALSE(stage.shows("CropAutoReceiveDialog"));
    expect({"Qian Ming", "1/1"});
    EXPECT_FALSE(stage.shows("Sun Wan"));
    EXPECT_FALSE(stage.shows("Wu He"));
    closeScreens();
    open("CCCropInfoDialog");
    expect({"14/30"});  // The legion had twelve members.
}

TEST_F(LegionApplicants, TheLevelForTheAutomaticAcceptanceCannotExceed999) {
    openOwnLegion("CCCropApplyListDialog");
    tap("Automatic");
    typeInto(LevelField, "5000");
    tap("OK");
    // The second number is the contribution that an applicant needs.
    EXPECT_EQ(stage.lastSent<Packet_C2S_CropsAutoJionSetting>().setting.str(), "999,0");
}

TEST_F(LegionApplicants, TheAutomaticAcceptanceCanBeSwitchedOff) {
    openOwnLegion("CCCropApplyListDialog");
    tap("Automatic");
    expect({"From level 10 and with 0 given, all are accepted."});
    tap("OK");
    tap("By hand");
    expect({"Automatic"});  // the button that switches it on again
}

TEST_F(LegionApplicants, ARecruitCannotAcceptApplicantsAutomatically) {
    const std::string becomesRecruit = "rowOf(player.guild.members, player.id, 'id').post = " + to_str(Recruit);
    openOwnLegion("CCCropApplyListDialog", becomesRecruit);
    expect({"Sun Wan"});  // The list has loaded.
    EXPECT_FALSE(stage.shows("Automatic"));
}

// The technology with the id 19 limits the levels of all others.
struct LegionTechnologies : Legions {
    // Donates enough to raise a technology from level 1 to 2: 20,000 points. 1 gold counts as 3000.
    void donateForLevel2(uint32_t technology) {
        send(Packet_C2S_GoldContribute{.techId = technology, .gold = 7});
        stage.settle();
    }
};

// Checks the sample server, on which other tests rely.
TEST_F(LegionTechnologies, ATechnologyCannotRiseAboveTechnology19) {
    becomeFounder();
    donateForLevel2(20);
    EXPECT_EQ(levelAtServer(20), "1");
    donateForLevel2(19);
    donateForLevel2(20);
    EXPECT_EQ(levelAtServer(20), "2");
}

// Checks the sample server, on which other tests rely.
TEST_F(LegionTechnologies, ALegionHasTheLevelOfItsTechnology19) {
    becomeFounder();
    donateForLevel2(19);
    EXPECT_EQ(G::loadCropsPersonInfo.level, 2u);
}

TEST_F(LegionTechnologies, ADonationRaisesTheProgressOfATechnology) {
    openOwnLegion("CCCropTechDialog");
    tap("Donate");
    tap(Plus);  // 100 silver
    tap("OK");
    expect({"The legion thanks you."});
    expect({"100/200000"});  // The technology has level 10, so the next level needs 20,000 * 10.
}

TEST_F(LegionTechnologies, AGoldDonationCountsAs3000PointsForEachGold) {
    openOwnLegion("CCCropTechDialog");
    const uint32_t gold = G::charInfo.gold;
    tap("Gold");
    tap("+");  // 10 gold
    expect({"10 gold count as 30000."});
    tap("OK");
    expect({"The legion thanks you.", "30000/200000"});  // the progress of the technology
    EXPECT_EQ(G::charInfo.gold, gold - 10);
}

TEST_F(LegionTechnologies, ADonationIsReducedToTheRestOfTheDailyLimit) {
    openOwnLegion("CCCropTechDialog", "player.donated = 39900");
    const uint32_t silver = G::charInfo.silver;
    tap("Donate");
    expect({"39900/40000"});
    for (int i = 0; i < 2; ++i) tap(Plus);  // Each tap would add 100.
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver - 100);
}

TEST_F(LegionTechnologies, AGoldDonationCannotExceedTheDailyLimitOrTheTechnologysNeed) {
    G::charInfo.vipLevel = 3;  // allows donations of 1000 gold a day
    // To rise from level n, a technology needs more than 20,000 * n points, and 1 gold is worth 3000.
    const struct {
        List<CropsTechnology, uint32_t> all;  // id, level, and points towards the next level
        int id;                               // the technology for which the player donates
        uint32_t given;                       // the gold that he has already donated today
        int most;
    } cases[] = {
        {{{19, 10, 0}, {20, 8, 50000}}, 20, 0, 97},    // (20,000 * (8 + 9) - 50,000) / 3000, rounded up
        {{{19, 10, 0}, {20, 8, 50000}}, 20, 950, 50},  // the rest of the 1000 gold
        {{{19, 99, 0}}, 19, 0, 661},               // 660 gold is exactly 20,000 * 99 points. The highest level is 100.
        {{{19, 10, 0}, {20, 10, 0}}, 20, 0, 0},    // as high as technology 19
        {{{20, 8, 0}, {21, 9, 0}}, 20, 0, 0},      // technology 19 is unknown
        {{{19, 10, 0}, {20, 8, 0}}, 20, 1200, 0},  // more than the 1000 gold
    };
    for (const auto& one : cases) {
        G::cropsTech.technologies = one.all;
        G::perDatContribute.gold = one.given;
        EXPECT_EQ(getNeedMaxGold(one.id), one.most);
    }
}

TEST_F(LegionTechnologies, ADonationGoesToTheSelectedTechnologyEvenIfAnotherReplyIsLate) {
    openOwnLegion("CCCropTechDialog");
    const CCPoint secondTechnology{226, 360}, thirdTechnology{376, 360};
    tap(secondTechnology);
    expect({"Tithes", "Members levy more silver"});
    expect({"8", "to 9 Lv", "0/160000"});  // its level, the next one, and the progress
    stage.moveServer(3);
    stage.tap("Prefer");  // The reply to this request arrives after the next two taps.
    stage.tap(thirdTechnology);
    stage.tap("Donate");
    stage.settle();
    tap(Plus);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Contribute>().techId, 21u);  // the third one; their ids begin at 19
}

TEST_F(LegionTechnologies, TheDonationDialogClosesWhenThePlayerConfirmsHisDismissalFromTheLegion) {
    openOwnLegion("CCCropTechDialog");
    tap("Donate");
    arrives(dismisses());
    stage.settle();
    expect({"You have been dismissed.", "Donate silver"});
    tap("OK");
    EXPECT_FALSE(stage.shows("Donate silver"));
}

// Battles for cities
struct LegionBattles : Legions {
    static constexpr uint32_t SaltWorks = 28, IronMine = 29;  // cities
    // Announces a battle for the city at half past each of these hours.
    void announceBattles(std::initializer_list<uint8_t> hours, uint32_t cityId = SaltWorks) {
        Packet_S2C_MutiBattleMsg city{.worldId = cityId};
        for (const uint8_t hour : hours)
            city.battles.push_back(
                {.battleId = 1, .year = G::gameTime.year, .season = 1, .hour = hour, .minute = 30, .defenderId = 2});
        arrives(sends(S_2_C_MUTIL_BATTLE_MSG, city));
        stage.settle();
    }
    static constexpr CCPoint NextBattle{274, 362};  // selects the next battle for the city
    // Opens the page of battles for cities. It has selected the battle at 19:30.
    void openBattles(const std::string& before = "") {
        openOwnLegion("CropWarApplyDialog", before);
        announceBattles({19, 20, 21});
    }
    // The member "Ma Su" signs up for the battle that the player sees.
    static std::string maSuSignsUp() {
        return sends(S_2_C_ADD_MEMBER_MUTI_BATTLE,
                     Packet_S2C_AddMemberMutilBattle{.post = Recruit, .id = 24, .name = "Ma Su"});
    }
    static constexpr CCPoint SecondSignedUp{298, 270};  // the second member who has signed up for the battle
    // In the dialog that limits who can join a battle
    static constexpr CCPoint HigherLevel{534, 350}, LowestPost{360, 270}, SaveLimits{288, 95};
    // Only members from level 30 and from post 3 upwards can sign up.
    static constexpr const char* FromLevel30AndPost3 = "player.guild.level, player.guild.lowestPost = 30, 3";
};

TEST_F(LegionBattles, AMemberCanSignUpForABattleAndWithdraw) {
    openBattles();
    tap("Sign up");
    expect({"You have signed up."});
    tap("Withdraw");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().action,
              Packet_C2S_RequestJoinOrQuitMutilBattle::Quit);
    expect({"Sign up"});
}

TEST_F(LegionBattles, APlayerSignsUpForTheBattleThatHeHasSelected) {
    openBattles();
    tap(NextBattle);  // at 20:30
    tap("Sign up");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().slot.hour, 20);
}

TEST_F(LegionBattles, AMemberWhosePostIsTooLowCannotSignUpForABattle) {
    openBattles();
    tap("Limits");
    stage.tap(LowestPost);
    stage.tap(CCPoint{562, 285});                        // the post "Leader"
    expect({"Leader"});                                  // the chosen post
    expect({"From level 10 and from Leader upwards."});  // 10 is the lowest level
    tap("OK");
    tap("Sign up");
    expect({"Your level or your post is too low."});
}

TEST_F(LegionBattles, TheFounderOfALegionCanSignUpForABattle) {
    becomeFounder();
    open("CropWarApplyDialog");
    announceBattles({19});
    tap("Salt works");
    tap("Sign up");
    expect({"You have signed up."});
}

TEST_F(LegionBattles, ASignedUpPlayerWinsACityAndMeritEvenIfTheDialogIsClosed) {
    const auto holderOf = [this](uint32_t city) {
        return stage.atServer("legionName(holderOf(" + std::to_string(city) + "))");
    };
    openOwnLegion("CropWarApplyDialog");
    EXPECT_NE(holderOf(IronMine), "Red Banner");
    tap("Iron mine");
    expect({"09:02"});  // The battle begins in two minutes.
    tap("Sign up");
    closeScreens();
    stage.framesPerSecond = 10;  // so that the two minutes take the test less time
    stage.run(120);
    EXPECT_EQ(holderOf(IronMine), "Red Banner");
    EXPECT_EQ(holderOf(SaltWorks), "Iron Wolves");  // as before: the player hasn't signed up for this battle
    EXPECT_EQ(stage.atServer("player.mails[1].goods[tostring(Merit)]"), "500");  // The merit for a city is in a letter.
}

TEST_F(LegionBattles, APlayerSignsUpForTheSelectedHourEvenIfHeTapsAnotherBeforeTheReply) {
    openBattles();  // selects the battle at 19:30
    stage.moveServer(3);
    stage.tap("Sign up");
    stage.tap(NextBattle);
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().slot.hour, 19);
}

TEST_F(LegionBattles, SeveralTapsOnTheSignUpButtonSendOneRequest) {
    openBattles();
    stage.moveServer(1);
    for (int i = 0; i < 6 && stage.shows("Sign up"); ++i) {
        stage.tap("Sign up");
        stage.run(0.7f);
    }
    stage.settle();
    expect({"Withdraw"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_HasJoinedMutiBattle>(), 1);  // a sign-up begins with this message
}

TEST_F(LegionBattles, TheChosenLevelLimitIsNotReplacedByALateReply) {
    openBattles(FromLevel30AndPost3);
    stage.moveServer(3);
    stage.tap("Limits");
    stage.run(0.5f);
    stage.tap(HigherLevel);  // The dialog begins with the lowest level, 10, until the reply arrives.
    stage.settle();
    tap(SaveLimits);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SetMutilBattleLimit>().level, 11u);
}

TEST_F(LegionBattles, TheEntryLimitsForABattleCannotBeSavedBeforeTheyHaveLoaded) {
    openBattles(FromLevel30AndPost3);
    stage.moveServer(3);
    stage.tap("Limits");
    stage.run(0.5f);
    stage.tap(SaveLimits);
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SetMutilBattleLimit>());
    tap(SaveLimits);
    EXPECT_EQ(stage.lastSent<Packet_C2S_SetMutilBattleLimit>().lowestPost, 3u);
}

TEST_F(LegionBattles, TheSelectedMemberIsRemovedFromABattleEvenIfAnotherSignsUp) {
    openBattles();
    tap(SecondSignedUp);
    expect({"110"});  // his level
    const uint64_t selected = G::g_loadMemberInfoFromMuilBattle.members[1].id;
    arrives(maSuSignsUp());
    stage.run(0.5f);
    tap("Remove");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RemoveMemberFromMutilBattle>().memberId, selected);
}

TEST_F(LegionBattles, ASecondTapOnTheRemoveButtonRemovesNobodyElseFromTheBattle) {
    openBattles();
    tap(SecondSignedUp);
    tap("Remove");
    arrives(maSuSignsUp());  // The list changes again, but still nobody is selected.
    stage.run(0.5f);
    tap("Remove");
    EXPECT_EQ(stage.timesSent<Packet_C2S_RemoveMemberFromMutilBattle>(), 1);
}

TEST_F(LegionBattles, AMemberWhoIsReportedTwiceIsListedOnceForTheBattle) {
    openBattles();
    for (int i = 0; i < 2; ++i) arrives(maSuSignsUp());
    stage.run(0.5f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Ma Su"), 1);
}

TEST_F(LegionBattles, TheListOfMembersInABattleContinuesOnASecondPage) {
    openBattles();  // four members have already signed up
    for (uint64_t id = 31; id <= 39; ++id)
        arrives(sends(S_2_C_ADD_MEMBER_MUTI_BATTLE,
                      Packet_S2C_AddMemberMutilBattle{.post = Recruit, .id = id, .name = "Archer " + to_str(id)}));
    expect({"1/2"});  // a page shows twelve
    const CCPoint nextPage{363, 40};
    tap(nextPage);
    expect({"2/2", "Archer 39"});
}

TEST_F(LegionBattles, NoMemberCanBeRemovedFromABattleBeforeItsMembersHaveLoaded) {
    openBattles();
    tap(SecondSignedUp);
    stage.moveServer(3);
    stage.tap(NextBattle);  // its members arrive later
    stage.run(0.5f);
    stage.tap("Remove");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RemoveMemberFromMutilBattle>());
}

TEST_F(LegionBattles, ABattleAnnouncedAgainShowsItsNewTime) {
    openBattles();
    announceBattles({22});
    expect({"22:30"});
}

TEST_F(LegionBattles, TheSelectedBattleHourStaysSelectedWhenAnEarlierHourIsOver) {
    openBattles();
    for (int i = 0; i < 2; ++i) tap(NextBattle);
    expect({"21:30"});
    announceBattles({20, 21});  // the one at 19:30 is over
    expect({"21:30"});
    tap("Sign up");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestJoinOrQuitMutilBattle>().slot.hour, 21);
}

TEST_F(LegionBattles, TheBattleOfACityWithTheIdZeroIsShown) {
    openLegions("veteran");
    G::mutiBattleMsgs.clear();  // The list of cities is empty.
    open("CropWarApplyDialog");
    announceBattles({19}, 0);
    const CCPoint onlyCity{502, 410};
    tap(onlyCity);
    expect({"19:30"});
}

TEST_F(LegionBattles, TheEndOfAnUnknownBattleIsIgnored) {
    openBattles();
    const size_t cities = G::mutiBattleMsgs.size();
    const Packet_S2C_MutiBattleMsg noMoreBattles{.worldId = 99};
    arrives(sends(S_2_C_MUTIL_BATTLE_MSG, noMoreBattles));
    stage.settle();
    EXPECT_EQ(G::mutiBattleMsgs.size(), cities);
}

TEST(LegionTexts, LongTextsAreCutWithoutSplittingACharacter) {
    const std::string dragon = "\xf0\x9f\x90\x89";  // one character of four bytes
    EXPECT_EQ(Legion::fitted("a" + dragon + "z", 4), "a");
    EXPECT_EQ(Legion::fitted("a" + dragon + "z", 5), "a" + dragon);
}

}  // namespace
