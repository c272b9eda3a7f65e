#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/team_battle/CCMultiBattleAreaDialog.h"
#include "features/team_battle/CCMultiBattleCreateTeamDialog.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/CCMultiBattleFormationDialog.h"
#include "features/team_battle/CCMultiBattleFormationSelectDialog.h"
#include "features/team_battle/CCMultiBattleInstructionDialog.h"
#include "features/team_battle/CCMultiBattleTeamInfoDialog.h"
#include "net/messages/server.h"
#include "net/Until.h"
#include "start/Crowding.h"
#include "state/GlobelValue.h"
#include "state/team_battle.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct BattleTeam : VeteranTest {
    // Opens the lobby. The player leads a team. Five others stand on the places 1 to 5 of its formation. In scripts,
    // `members` are the members of this team, and the player is `members[1]`.
    void openLobby(const std::string& before = "") {
        arrives(
            "asks(C_2_S_CROSS_SERVER_CORPS_CREATE, u32(0), u32(0)) "
            "members = player.team.members Member, Deputy = 0, 2");
        open("CCMultiBattleDialog", before);
    }
    // Returns a script that begins this phase of the event.
    static std::string begins(CorpsBattleState state) { return "teamBattle.course.begin(" + to_str(int(state)) + ") "; }
    void openTeam(const std::string& before = "") {
        openLobby(before);
        tap("Details");
    }
    void openFormation(const std::string& before = "") {
        openTeam(before);
        tap(LineUp);
    }
    // Opens the formation of another player's team. The player has joined it, and has no place yet.
    void openFormationAsMember() {
        open("CCMultiBattleDialog");
        tap({300, 153});  // lists only the teams of his country
        tap({683, 330});  // joins the first team
        tap("Details");
        tap(LineUp);
    }
    void drag(CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.touchMove(to);
        stage.run(0.5f);  // the finger rests before it is lifted. Otherwise a list would glide on
        stage.touchUp(to);
        stage.settle();
    }
    // Also waits until the dialogs show what has arrived.
    void arrives(const std::string& script) {
        VeteranTest::arrives(script);
        stage.run(0.3f);
    }
    // Selects a member in the list. The player is the first.
    void select(int member) { tap({300, 358 - 28 * float(member)}); }
    void confirm(const char* button) {
        tap(button);
        tap("OK");
        stage.run(0.2f);
    }
    // Unlike `stage.shows`, this also finds a text whose node is larger than the screen.
    const CCNode* nodeWith(const std::string& text, const CCNode* from = nullptr) {
        if (!from) from = stage.scene();
        if (!from->isVisible()) return nullptr;
        if (from->shownText() == text) return from;
        for (const CCNode* child : from->getChildren())
            if (const CCNode* found = nodeWith(text, child)) return found;
        return nullptr;
    }
    // Returns the lower edge of this text on the screen.
    float heightOf(const char* text) { return nodeWith(text)->toScreen().around({{}, {1, 1}}).origin.y; }
    static size_t countShown(const CCNode* from, const std::string& picture) {
        if (!from->isVisible()) return 0;
        size_t count = from->pictureName() == picture;
        for (const CCNode* child : from->getChildren()) count += countShown(child, picture);
        return count;
    }
    size_t soldiersShown() { return countShown(stage.scene(), "Image/Soldier/TZWJ_1_0001.png"); }

    std::string atServer(int member, const std::string& field) {
        return stage.atServer("members[" + to_str(member) + "]." + field);
    }
    static constexpr const char *MemberOffice = "0", *DeputyOffice = "2";
    static std::string sendsMember(int number) {
        return "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[" + to_str(number) + "])) ";
    }
    // The server sends the list of members in parts.
    enum Part { LastPart = -1, EarlierPart };
    static std::string sendsMembers(const std::string& members = "members", Part part = LastPart) {
        return "send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(" + to_str(int(part)) + "), rows(u32, " + members +
               ", function(one) return teamBattle.memberRecord(one) end)) ";
    }
    // This many other players have also joined the team. They have no place in the formation.
    static std::string moreMembers(int count) {
        return "for id = 80, 79 + " + to_str(count) +
               " do table.insert(members, { lord = id, pos = -1, office = Member }) end ";
    }
    // This player of the server `server` has left the team or has been dismissed. `player` is a Lua expression.
    static std::string sendsLeaving(const std::string& player, const std::string& server = "s2") {
        return "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(" + to_str(FoundedId) + "), i64(" + player +
               "), text(30, '" + server + "')) ";
    }
    const std::string sendsOwnDismissal = sendsLeaving("player.id", "s1");
    static constexpr int32_t FoundedId = 900;  // the id of a team that the player has founded
    const std::string dissolvesTeam = sends(S_2_C_CROSS_SERVER_CORPS_DISS, Packet_S2C_CrossServerCorpsDiss{FoundedId});

    static constexpr int MemberOnPlace4 = 5, NoPlace = -1;

    int32_t askedPlace() { return stage.lastSent<Packet_C2S_CrossServerCorpsPlayerPos>().pos; }
    // True if the game has moved somebody in the formation, or asks whether to do so.
    bool hasMovedOrAsked() {
        return stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>() || stage.shows("CCOKDialog");
    }

    // Some of the 30 places in the formation. Their names go from "A-Row 1" to "E-Row 1", then from "A-Row 2" to
    // "E-Row 2", and so on.
    static constexpr CCPoint Place0{345.5f, 383}, Place4{637.5f, 202}, Place25{90, 225}, Place29{382, 44};
    static constexpr char NameOfPlace25[] = "A-Row 6", NameOfPlace29[] = "E-Row 6";
    static constexpr CCPoint LineUp{653, 180};  // this button in the team dialog. The title above it has the same text
    static constexpr CCPoint RosterRow{400, 335};

    // Types a number into a field of the dialog in which the player founds or changes a team.
    void type(CCPoint field, const char* number) {
        tap(field);
        stage.type(number);
        tap({400, 360});  // ends the typing
    }
    static constexpr CCPoint LeastLevel{302, 287}, LeastPower{543, 287};
};

TEST_F(BattleTeam, ThePlayerFoundsATeamThatNeedsTheTypedLevelAndPower) {
    open("CCMultiBattleDialog");
    tap("Found");
    EXPECT_EQ(crowdedTexts(), "");  // no texts overlap
    type(LeastLevel, "90");
    type(LeastPower, "007");
    expect({"90", "007"});
    tap("Create");
    const auto founded = stage.lastSent<Packet_C2S_CrossServerCorpsCreate>();
    EXPECT_EQ(std::pair(founded.joinLevel, founded.joinPower), std::pair(90, 7));
    tap("Details");
    EXPECT_TRUE(nodeWith("90"));  // the level that the new team needs
}

TEST_F(BattleTeam, NoTeamIsFoundedIfThePlayerCancels) {
    open("CCMultiBattleDialog");
    tap("Found");
    tap("Cancel");
    EXPECT_FALSE(stage.shows("Create"));  // the dialog is closed
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsCreate>());
}

TEST_F(BattleTeam, TheTypedLevelAndPowerStayWithinTheirLimits) {
    const struct {
        CCPoint field;
        const char *typed, *accepted;
    } cases[] = {{LeastLevel, "250", "203"}, {LeastPower, "99999999999", "999999"}};  // the highest accepted numbers
    open("CCMultiBattleDialog");
    tap("Found");
    for (const auto& one : cases) {
        type(one.field, one.typed);
        expect({one.accepted});
    }
}

TEST_F(BattleTeam, TappingTheCreateButtonTwiceFoundsATeamWithoutAnError) {
    open("CCMultiBattleDialog");
    stage.moveServer(2);
    for (int i = 0; i < 2; ++i) {
        stage.tap("Found");
        stage.run(0.4f);
        stage.tap("Create");
        stage.run(0.4f);
    }
    stage.settle();
    stage.run(0.3f);
    expect({"Details"});
    EXPECT_FALSE(stage.shows("That is not possible now"));
}

TEST_F(BattleTeam, TheLeaderCanChangeTheLevelThatHisTeamNeeds) {
    openTeam();
    EXPECT_FALSE(nodeWith("120"));
    tap("Settings");
    type(LeastLevel, "120");
    tap("Save");
    stage.run(0.3f);
    EXPECT_TRUE(nodeWith("120", CCMultiBattleTeamInfoDialog::pThis));
}

TEST_F(BattleTeam, AnEmptyLevelBecomesZero) {
    openTeam();
    tap("Settings");
    type(LeastPower, "50");  // so that this field doesn't show a zero
    type(LeastLevel, "120");
    type(LeastLevel, "");
    EXPECT_TRUE(nodeWith("0", CCMultiBattleCreateTeamDialog::pThis));
}

TEST_F(BattleTeam, OnlyTheDialogThatFoundsATeamExplainsTeams) {
    const char* explanation =
        "You lead the team that you found. Up to 30 lords of your country can be in it, from any server.";
    open("CCMultiBattleDialog");
    tap("Found");
    expect({explanation});
    tap("Create");
    tap("Details");
    tap("Settings");
    EXPECT_FALSE(stage.shows(explanation));
}

TEST_F(BattleTeam, TheLeaderCanDissolveHisTeam) {
    openTeam();
    confirm("Dissolve");
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    expect({"Your team has been dissolved"});
}

TEST_F(BattleTeam, TheMembersAreListedWithTheirOfficesAndPlaces) {
    openTeam("members[2].lord = 16");
    expect({"Name", "Post", "Server", "Level", "Power", "Place"});
    expect({"Lead"});                                                            // the player's office
    expect({"Wu He", "Red Cliffs", "104"});                                      // the lord 16, his server and level
    expect({stage.atServer("lords[16].force").c_str()});                         // his power
    expect({"A-Row 1", "B-Row 1", "C-Row 1", "D-Row 1", "E-Row 1", "A-Row 2"});  // the places 0 to 5
    EXPECT_EQ(crowdedTexts(), "");                                               // no texts overlap
}

TEST_F(BattleTeam, OnlyTheLeaderCanAppointDeputiesAndChangeTheSettings) {
    using enum CorpsPlayerInfo::Office;
    constexpr int Unknown = 7;  // an office that the game doesn't know
    const struct {
        int own, his, state;
        std::string buttons;  // buttons in brackets are disabled
    } cases[] = {{Leader, Member, CorpsSignUp, "Appoint Settings Dismiss Dissolve "},
                 {Leader, Leader, CorpsSignUp, "(Appoint) Settings (Dismiss) Dissolve "},  // as if it were himself
                 {Leader, Deputy, CorpsSignUp, "Revoke Settings (Dismiss) Dissolve "},
                 {Leader, Unknown, CorpsSignUp, ""},
                 {Deputy, Member, CorpsSignUp, "(Appoint) (Settings) Dismiss Leave "},
                 {Deputy, Deputy, CorpsSignUp, "(Appoint) (Settings) (Dismiss) Leave "},
                 {Member, Unknown, CorpsSignUp, "(Appoint) (Settings) (Dismiss) Leave "},
                 {Unknown, Member, CorpsSignUp, ""},
                 {Leader, Deputy, CorpsLastHour, "(Appoint) (Settings) (Dismiss) (Dissolve) "},
                 {Deputy, Member, CorpsMatches, "(Appoint) (Settings) (Dismiss) (Leave) "}};
    openTeam();
    select(2);
    for (const auto& one : cases) {
        G::s_crossServerCorpsPlayerState.state = one.state;
        // When a member changes, the game requests all members again, and so learns the player's own office, too.
        arrives("members[1].office, members[2].office = " + to_str(one.own) + "," + to_str(one.his) + " " +
                sendsMember(2));
        std::string buttons;
        for (const std::string name : {"Appoint", "Revoke", "Settings", "Dismiss", "Leave", "Dissolve"})
            if (const CCNode* caption = nodeWith(name))
                buttons += caption->getParent()->isEnabled() ? name + " " : "(" + name + ") ";
        EXPECT_EQ(buttons, one.buttons) << &one - cases;
    }
}

TEST_F(BattleTeam, TheLeaderCanAppointADeputyAndRevokeTheOffice) {
    openTeam();
    select(2);
    confirm("Appoint");
    expect({"The deputy has been appointed"});
    EXPECT_EQ(atServer(2, "office"), DeputyOffice);
    confirm("Revoke");
    expect({"The office has been revoked"});
    EXPECT_EQ(atServer(2, "office"), MemberOffice);
}

TEST_F(BattleTeam, AThirdDeputyCannotBeAppointed) {
    openTeam("members[2].office, members[3].office = Deputy, Deputy");
    select(4);
    tap("Appoint");
    expect({"A team has two deputies at most"});
}

TEST_F(BattleTeam, AppointingADeputyTwiceDoesNotRevokeTheOffice) {
    openTeam();
    select(2);
    stage.moveServer(0.5);
    for (int i = 0; i < 2; ++i) {
        stage.tap("Appoint");
        stage.run(0.4f);
        stage.tap("OK");
        stage.run(0.4f);
    }
    stage.settle();
    EXPECT_EQ(atServer(2, "office"), DeputyOffice);
}

TEST_F(BattleTeam, AppointingAMemberDoesNotRevokeTheOfficeThatHeGotMeanwhile) {
    openTeam();
    select(2);
    tap("Appoint");  // the game asks for a confirmation
    arrives("members[2].office = Deputy " + sendsMember(2));
    tap("OK");
    EXPECT_EQ(atServer(2, "office"), DeputyOffice);
}

TEST_F(BattleTeam, ADismissedMemberDisappearsFromTheTeam) {
    openTeam();
    expect({"D-Row 1"});  // the place of the fourth member
    select(4);
    confirm("Dismiss");
    expect({"The member has been dismissed"});
    EXPECT_FALSE(stage.shows("D-Row 1"));
    EXPECT_EQ(stage.atServer("#members"), "5");  // there were six
}

TEST_F(BattleTeam, MembersCannotBeDismissedInTheLastHourOfTheSignUp) {
    const auto canDismiss = [this] { return nodeWith("Dismiss")->getParent()->isEnabled(); };
    openTeam();
    select(2);
    EXPECT_TRUE(canDismiss());
    arrives(begins(CorpsLastHour));
    stage.run(1);
    EXPECT_FALSE(canDismiss());
}

TEST_F(BattleTeam, ADismissalThatTheServerIgnoresShowsNoSuccessMessage) {
    // A change of any member makes the dialog load the new list, and look there whether the dismissed one is gone.
    const std::string sendsAnotherMember = sendsMember(3);
    openTeam(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, sendsAnotherMember));
    select(2);
    confirm("Dismiss");
    EXPECT_FALSE(stage.shows("The member has been dismissed"));
}

TEST_F(BattleTeam, ADismissalNeverHitsTheNextMemberEvenIfTheSelectedOneLeavesBefore) {
    openTeam();
    select(2);
    const int64_t selected = G::s_crossServerAllCorpsPlayerInfo.at(0).players.at(1).accId;
    tap("Dismiss");
    arrives(sendsLeaving("table.remove(members, 2).lord"));  // the selected member leaves
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsPlayerKick>().accId, selected);
}

TEST_F(BattleTeam, TheErrorOfARefusedDismissalAppearsInFrontOfTheTeamDialog) {
    openTeam();
    select(2);
    tap("Dismiss");
    const Packet_S2C_CrossServerCorpsCdInfo impossible{.kind = 0};
    stage.server(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, sends(S_2_C_CROSS_SERVER_CORPS_CD_INFO, impossible)));
    tap("OK");
    const CCNode* refusal = nodeWith("That is not possible now");
    ASSERT_TRUE(refusal);
    while (refusal->getParent() != stage.scene()) refusal = refusal->getParent();
    EXPECT_GT(refusal->getZOrder(), CCMultiBattleTeamInfoDialog::pThis->getZOrder());
}

TEST_F(BattleTeam, ADismissalShowsASuccessMessageEvenIfAnOutdatedMemberListArrivesFirst) {
    openTeam("unanswered(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK)");
    select(3);
    tap("Dismiss");
    // Another member has changed, so the dialog requests the list again. The reply is late.
    arrives("unanswered(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO) " + sendsMember(2));
    tap("OK");
    // The late list still contains the member whom the player has dismissed.
    arrives(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers()) + sendsMembers());
    EXPECT_FALSE(stage.shows("The member has been dismissed"));
    arrives(sendsLeaving("table.remove(members, 3).lord"));  // makes the dialog request the next list
    expect({"The member has been dismissed"});
}

TEST_F(BattleTeam, TheListOfMembersDoesNotJumpWhenAMemberIsDismissed) {
    openTeam(moreMembers(13));           // so many that the list can scroll
    const float top = heightOf("Lead");  // the player's office, in the first row
    select(2);
    confirm("Dismiss");
    EXPECT_NEAR(heightOf("Lead"), top, 0.1);
}

TEST_F(BattleTeam, TheListOfMembersFollowsTheFingerEvenIfAMemberChanges) {
    openTeam(moreMembers(13));                 // so many that the list can scroll
    const float before = heightOf("D-Row 1");  // the place of the fourth member
    stage.touchDown({300, 200});
    stage.touchMove({300, 220});  // the list begins to scroll
    arrives(sendsMember(2));
    stage.touchMove({300, 270});
    stage.run(0.5f);  // the finger rests before it is lifted. Otherwise the list would glide on
    const float scrolled = heightOf("D-Row 1");
    EXPECT_GT(scrolled, before);
    stage.touchUp({300, 270});
    stage.run(1);
    EXPECT_NEAR(heightOf("D-Row 1"), scrolled, 0.1);
}

TEST_F(BattleTeam, TheListOfMembersIsRequestedAgainIfTheReplyIsLost) {
    openTeam();
    // A member has changed, so the dialog requests the list again. The reply is lost.
    arrives("unanswered(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO) members[2].pos = 29 " + sendsMember(2));
    EXPECT_FALSE(stage.shows(NameOfPlace29));
    stage.server(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers()));
    stage.run(Timeout);
    expect({NameOfPlace29});
}

TEST_F(BattleTeam, TheTeamDialogClosesIfItsMembersCannotBeLoaded) {
    openTeam("unanswered(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO)");
    EXPECT_TRUE(CCMultiBattleTeamInfoDialog::pThis);  // is open, but still empty
    stage.run(Timeout);
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
}

TEST_F(BattleTeam, AReopenedTeamDialogShowsAllMembersEvenIfTheyWereStillLoading) {
    openTeam();
    const std::string firstHalf = "{ unpack(members, 1, 3) }", secondHalf = "{ unpack(members, 4, 6) }";
    // A member has changed, so the dialog requests the list again. Only the first half arrives before it closes.
    arrives(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers(firstHalf, EarlierPart)) + sendsMember(2));
    tap(ClosePanel);
    // The second half belongs to the first request. Then comes the reply to the second request, with all members.
    stage.server(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers(secondHalf) + sendsMembers()));
    tap("Details");
    expect({"Lead", "A-Row 2", "Dissolve"});  // the office of the first member, the place of the last, and a button
}

TEST_F(BattleTeam, AfterALostConnectionTheTeamDialogNoLongerShowsAFormerMember) {
    openLobby();
    const std::string gone = stage.atServer("teamBattle.lordOf(members[2]).name");
    // The connection breaks when only a part of the list has arrived.
    arrives(sendsMembers("{ members[2] }", EarlierPart) + "table.remove(members, 2)");
    Until::reached(EachLogin);  // the player logs in again
    tap("Details");
    expect({"Lead"});  // the player's office: the list has loaded
    EXPECT_FALSE(stage.shows(gone)) << gone;
}

TEST_F(BattleTeam, APlayerDismissedWhileTheTeamDialogOpensReturnsToTheLobby) {
    openLobby();
    stage.moveServer(0.5);
    stage.server("player.team = nil " + sendsOwnDismissal);
    stage.tap("Details");  // before the dismissal arrives
    stage.settle();
    stage.run(1);
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    expect({"You have not signed up"});
}

TEST_F(BattleTeam, AMemberCanTakeAndGiveUpAPlaceInTheFormation) {
    openFormationAsMember();
    EXPECT_FALSE(stage.shows("Step off"));
    tap(Place29);
    expect({("Take the place " + std::string(NameOfPlace29) + "?").c_str()});
    tap("OK");
    EXPECT_EQ(askedPlace(), 29);
    expect({"You have taken the place"});
    confirm("Step off");
    EXPECT_EQ(askedPlace(), NoPlace);
    EXPECT_FALSE(stage.shows("Step off"));
}

TEST_F(BattleTeam, AMemberCannotMoveTheOthersInTheFormation) {
    openFormationAsMember();
    EXPECT_FALSE(stage.shows("Roster"));  // only the leader has this button
    drag(Place0, Place29);                // somebody stands on place 0
    tap(Place0);
    EXPECT_FALSE(hasMovedOrAsked());
}

TEST_F(BattleTeam, TheLeaderCanDragAMemberToAnotherPlaceInTheFormation) {
    openFormation();
    drag(Place4, Place25);
    tap("OK");
    expect({"The member has been moved"});
    EXPECT_EQ(atServer(MemberOnPlace4, "pos"), "25");
}

TEST_F(BattleTeam, ACancelledMoveInTheFormationIsNeverReportedAsDone) {
    openFormation();
    drag(Place4, Place25);
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>());
    arrives(sendsMember(2));  // another member has changed
    EXPECT_FALSE(stage.shows("The member has been moved"));
}

TEST_F(BattleTeam, AMemberDroppedOnHisOwnPlaceStaysThere) {
    openFormation();
    drag(Place4, Place4 + CCPoint{15, 0});
    EXPECT_FALSE(hasMovedOrAsked());
}

TEST_F(BattleTeam, AMemberDroppedOnAnotherOneLosesHisPlace) {
    openFormation();
    drag(Place4, Place0);
    expect({"The place is free again"});
    EXPECT_EQ(atServer(MemberOnPlace4, "pos"), to_str(NoPlace));
    EXPECT_EQ(atServer(1, "pos"), "0");  // the first member keeps the place 0
}

TEST_F(BattleTeam, TheLeaderCanDragMembersFromTheRosterIntoTheFormation) {
    openFormation(moreMembers(3));
    tap("Roster");
    EXPECT_TRUE(nodeWith("Lead", CCMultiBattleFormationSelectDialog::pThis));  // the player's office, in the first row
    // A page has eight members, so the ninth is alone on the second page. The second tap must do nothing, because there
    // is no third page.
    tap(NextPage), tap(NextPage);
    drag(RosterRow, Place25);
    tap("OK");
    EXPECT_EQ(atServer(9, "pos"), "25");
    expect({NameOfPlace25});
}

TEST_F(BattleTeam, TapsOnTheRosterDoNotReachTheFormationBelowEvenAfterADrag) {
    openFormation();
    tap("Roster");
    dontAskAgain(CostNotice::TeamMove);  // the drag moves the member at once
    drag(RosterRow, Place25);
    const size_t sent = stage.sent.size();
    tap(RosterRow);
    tap({316, 274});  // a free place of the formation, below the roster
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_EQ(stage.sent.size(), sent);
}

TEST_F(BattleTeam, AMemberOnAPlaceThatDoesNotExistIsNotInTheFormation) {
    openFormation("members[5].pos = 30");  // the last place has the number 29
    EXPECT_EQ(soldiersShown(), 5u);        // of six members
}

TEST_F(BattleTeam, ATapOnAMemberDragsNobodyEvenIfTheFingerMovesALittle) {
    const auto tapWithMovement = [&](CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.touchMove(to);
        stage.touchUp(to);
        stage.run(0.5f);
    };
    openFormation();
    tapWithMovement(Place4 + CCPoint{0, 19}, Place4 + CCPoint{1, 22});  // the finger leaves the place at its edge
    tap("Roster");
    tapWithMovement(RosterRow, RosterRow + CCPoint{2, -1});
    EXPECT_FALSE(hasMovedOrAsked());
}

TEST_F(BattleTeam, ASecondFingerDoesNotMoveTheMemberThatTheFirstOneDrags) {
    openFormation();
    stage.touchDown(Place4);
    stage.touchMove(Place25);
    stage.touchDown(Place29, 1);
    stage.touchUp(Place29, 1);
    EXPECT_FALSE(hasMovedOrAsked());
    stage.touchUp(Place25);  // the first finger drops the member here
    tap("OK");
    EXPECT_EQ(askedPlace(), 25);
}

TEST_F(BattleTeam, AMemberStaysInTheFormationIfTheMoveGetsNoReply) {
    openFormation("unanswered(C_2_S_CROSS_SERVER_CORPS_PLAYER_POS)");
    const size_t soldiers = soldiersShown();
    dontAskAgain(CostNotice::TeamMove);
    drag(Place4, Place25);
    EXPECT_EQ(askedPlace(), 25);
    stage.run(1);  // until the game no longer expects that the server moves him
    EXPECT_EQ(soldiersShown(), soldiers);
}

TEST_F(BattleTeam, APlayerWhoGaveUpHisPlaceHasNoneWhenTheFormationIsReopened) {
    openFormation();
    stage.moveServer(0.5);
    stage.tap("Step off");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Back");  // closes the formation
    stage.run(0.4f);
    stage.tap(LineUp);
    stage.settle();
    expect({"Roster"});  // a button of the formation
    EXPECT_FALSE(stage.shows("Step off"));
}

TEST_F(BattleTeam, TheFormationAndTheTeamDialogCloseWhenThePlayerIsDismissed) {
    openFormation();
    // At the same time, another player leaves. His message must not hide the first one.
    arrives(sendsOwnDismissal + sendsLeaving("5"));
    EXPECT_FALSE(CCMultiBattleFormationDialog::pThis || CCMultiBattleTeamInfoDialog::pThis);
    EXPECT_FALSE(stage.shows("You have left the team"));  // he hasn't left it himself
}

TEST_F(BattleTeam, TheOpenDialogsOfATeamCloseWhenItIsDissolved) {
    openFormation();
    tap("Roster");
    arrives(dissolvesTeam);
    EXPECT_FALSE(CCMultiBattleFormationSelectDialog::pThis || CCMultiBattleFormationDialog::pThis ||
                 CCMultiBattleTeamInfoDialog::pThis);
}

TEST_F(BattleTeam, TheRulesDialogClosesWhenTheTeamIsDissolved) {
    openFormation();
    tap("Rules");
    ASSERT_TRUE(CCMultiBattleInstructionDialog::pThis);
    arrives(dissolvesTeam);
    stage.run(1);
    EXPECT_FALSE(CCMultiBattleInstructionDialog::pThis);
    tap("Found");  // the lobby below reacts to taps again
    expect({"Create"});
}

struct TeamMatch : BattleTeam {
    // Opens the lobby on the day of the player's fourth match. The match began `seconds` ago. Before a match, the
    // players wait for a minute.
    void openSchedule(int seconds = 0, const std::string& before = "") {
        openLobby("local Matches, wait = 3, 60 teamBattle.course.begin(Matches, wait + " + to_str(seconds) + ") " +
                  before);
    }
    // Taps the button that enters this match.
    void openMatch(int seconds = 0, const std::string& before = "") {
        openSchedule(seconds, before);
        drag({400, 150}, {400, 300});  // scrolls down to the fourth match
        stage.run(2);
        tap("Enter");
    }
    static constexpr char BattleOfTeams[] = "CCGroupBattleSenceNew";  // this screen also shows replays
    // A challenge begins a duel, which covers the screen.
    static bool isInDuel() { return bool(CChallengeBattleSence::challengeBattleLayer); }
    static void leaveDuel() { CChallengeBattleSence::closeChallengeBattleLayer(); }
    // A match has three rounds of challenges. These are their ends, in seconds after the match has begun.
    static constexpr int FirstRoundEnds = 1800, ThirdRoundEnds = 2160, MatchEnds = 2400;
};

TEST_F(TeamMatch, AMatchCannotBeEnteredBeforeItBegins) {
    openMatch(-30);  // it begins in 30 seconds
    expect({"The match has not begun yet"});
    EXPECT_EQ(CCMultiBattleAreaDialog::pThis, nullptr);
}

TEST_F(TeamMatch, AnEarlierMatchIsReplayedFromTheServerThatHasItsReport) {
    openSchedule();
    const uint8_t TeamBattleServer = 3;
    arrives(sends(S_2_C_PEER_STATE, Packet_S2C_PeerState{.kind = TeamBattleServer, .reportAddress = "10.0.0.3"}));
    tap("Replay");
    stage.run(1.5f);
    expect({BattleOfTeams});
    EXPECT_TRUE(stage.asked.back().url.starts_with("http://10.0.0.3:"));
}

// Checks the sample server, on which other tests rely.
TEST_F(TeamMatch, ADuelWonTodayDoesNotChangeTheResultOfAnEarlierMatch) {
    openSchedule(0, "player.team.bonus = 3");  // the team gets a bonus for each duel that it has won today
    EXPECT_FALSE(CCMultiBattleDialog::pThis->model().schedule.at(1).isWin);  // it lost this match without a bonus
}

TEST_F(TeamMatch, TheLiveViewOfAMatchShowsTheRoundsLeftAndTheMembers) {
    openMatch();
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsBattleEnter>().matchIndex, 4);  // the fourth match
    expect({"Rounds left: 3", "6/30"});  // the player and five others are members
}

TEST_F(TeamMatch, TheCloseButtonLeadsFromTheLiveViewToTheLobby) {
    openMatch();
    tap("Close");
    EXPECT_FALSE(CCMultiBattleAreaDialog::pThis);
    EXPECT_TRUE(CCMultiBattleDialog::pThis);
}

TEST_F(TeamMatch, ThePlayerCanChallengeAnOpponentOnlyOncePerRound) {
    openMatch(FirstRoundEnds - 10);
    tap("Challenge");
    ASSERT_TRUE(isInDuel());
    leaveDuel();
    tap("Challenge");
    expect({"You cannot challenge now"});
    EXPECT_FALSE(isInDuel());
    stage.run(10);  // until the second round
    expect({"Rounds left: 2"});
    tap("Challenge");
    EXPECT_TRUE(isInDuel());
}

TEST_F(TeamMatch, TapsOnADuelDoNotReachTheLiveViewBelow) {
    openMatch();
    tap("Challenge");  // begins a duel
    const size_t sent = stage.sent.size();
    tap({400, 230});  // where the live view has its button "Challenge"
    EXPECT_EQ(stage.sent.size(), sent);
    tap({735, 35});  // closes the duel. The live view has its button "Close" here
    EXPECT_FALSE(isInDuel());
    EXPECT_TRUE(CCMultiBattleAreaDialog::pThis);
}

TEST_F(TeamMatch, TheReplayOfTheTeamsBattleWaitsUntilTheDuelIsClosed) {
    openMatch();
    tap("Challenge");  // begins a duel, which covers the screen
    // The server reports a battle between teams. For this test, the player's team may fight against itself.
    stage.server("side = teamBattle.sideOf(player.team)");
    const uint64_t report = std::stoull(stage.atServer("newerGroupReport(side, side)"));
    using Result = Packet_S2C_CrossServerCorpsBattleResult;
    arrives(sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT, Result{report, Result::GroupBattle}));
    EXPECT_FALSE(stage.shows(BattleOfTeams));
    leaveDuel();
    stage.run(1.5f);
    expect({BattleOfTeams});
}

// The live view of a match. The server doesn't send its details, so that the tests can do it.
struct LiveMatch : TeamMatch {
    using Title = Packet_S2C_CrossServerCorpsBattleTitle;
    using Player = CorpsBattlePlayerInfo;
    using RequestDetails = Packet_C2S_CrossServerCorpsBattleEnter;

    void openEmptyMatch(int seconds = 0) { openMatch(seconds, "unanswered(C_2_S_CROSS_SERVER_CORPS_BATTLE_ENTER)"); }
    // The reply when the live view opens. It describes both teams. The second one is the player's own.
    static std::string sendsTitle(const Title& title = {}) {
        return sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE, title);
    }
    static std::string sendsSecondTeam(std::initializer_list<Player> players) {
        return sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO,
                     Packet_S2C_CrossServerCorpsBattlePlayerInfo{.teamKey = 2, .endMark = -1, .records = players});
    }
    CCPoint positionOf(const char* player) { return nodeWith(player)->getParent()->getPosition(); }
};

TEST_F(LiveMatch, TheChallengerIsShownEvenIfTheTitleArrivesLast) {
    openEmptyMatch();
    const Packet_S2C_CrossServerCorpsBattleChallenger zhao{.slot = 4, .power = 77};
    arrives(sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER, zhao) +
            sendsSecondTeam({{.playerId = 1, .name = "Zhao", .slot = 4}}) + sendsTitle());
    expect({"Power 77"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Zhao"), 2);  // in the formation, and as the challenger
}

TEST_F(LiveMatch, TheMembersOfAColumnMoveUpToTheFront) {
    openEmptyMatch();
    // The slots 10 and 25 belong to the first column, and the slot 4 to the fifth.
    const std::string team = sendsSecondTeam({{.playerId = 1, .name = "Rear", .slot = 25},
                                              {.playerId = 2, .name = "Front", .slot = 10},
                                              {.playerId = 3, .name = "Right", .slot = 4}});
    arrives(sendsTitle() + team);
    // The cells of the formation are 45 points wide. The screen shows them at an angle of 35 degrees: the next cell of
    // a column is at the upper right, and the next column at the lower right.
    const double angle = 35 * M_PI / 180, x = 45 * std::cos(angle), y = 45 * std::sin(angle);
    EXPECT_EQ(positionOf("Front"), CCPointZero);
    EXPECT_NEAR(positionOf("Rear").x, x, 0.01);
    EXPECT_NEAR(positionOf("Rear").y, y, 0.01);
    EXPECT_NEAR(positionOf("Right").x, 4 * x, 0.01);
    EXPECT_NEAR(positionOf("Right").y, -4 * y, 0.01);

    const CCPoint rear = positionOf("Rear");
    arrives(team);  // the same list again must not fill more places
    EXPECT_EQ(positionOf("Rear"), rear);
}

TEST_F(LiveMatch, AMemberWithoutAPlaceIsNotShown) {
    openEmptyMatch();
    arrives(sendsTitle() +
            sendsSecondTeam({{.playerId = 1, .name = "Zhao", .slot = 4}, {.playerId = 2, .name = "Qian", .slot = -1}}));
    expect({"Zhao"});
    EXPECT_FALSE(stage.shows("Qian"));
}

TEST_F(LiveMatch, LongNamesAreShortened) {
    openEmptyMatch();
    // If a team's title has more than 27 characters, only the first 8 are shown. If a member's name has more than 12,
    // only the first 3 are shown.
    arrives(sendsTitle({.firstLeader = "Abcdefghijklmnop",
                        .firstServer = "Se",
                        .secondLeader = "Abcdefghijklmnopq",
                        .secondServer = "Se"}) +
            sendsSecondTeam({{.playerId = 1, .name = "Twelve chars", .slot = 3},
                             {.playerId = 2, .name = "Thirteen long", .slot = 4}}));
    expect({"[Se]Abcdefghijklmnop's team", "[Se]Abcd...", "Twelve chars", "Thi..."});
}

TEST_F(LiveMatch, TheBonusOfATeamIsShownAtItsMembers) {
    openEmptyMatch();
    arrives(sendsTitle({.secondAdd = 44}) + sendsSecondTeam({{.playerId = 1, .name = "Zhao", .slot = 4}}));
    expect({"44"});
}

TEST_F(LiveMatch, TheNumberOfMembersOfThePlayersTeamIsGreen) {
    openEmptyMatch();
    arrives(sendsTitle({.firstNumber = 1, .secondNumber = 29}));  // the second team is his own
    EXPECT_EQ(nodeWith("29/30")->getColor(), Green);
    EXPECT_EQ(nodeWith("1/30")->getColor(), Red);
}

TEST_F(LiveMatch, ATeamOfAnUnknownCountryIsShown) {
    openEmptyMatch();
    const int32_t unknown = 9;
    arrives(sendsTitle({.secondCountry = unknown, .secondNumber = 29}));
    expect({"29/30"});
}

TEST_F(LiveMatch, TheDetailsAreRequestedAgainIfTheReplyIsLost) {
    openEmptyMatch();
    EXPECT_EQ(stage.timesSent<RequestDetails>(), 1);
    stage.run(Timeout);
    EXPECT_EQ(stage.timesSent<RequestDetails>(), 2);
}

TEST_F(LiveMatch, TheDetailsAreRequestedAgainInTheNextRound) {
    openEmptyMatch(FirstRoundEnds - 10);
    arrives(sendsTitle());  // a reply, so the game needn't repeat the request
    EXPECT_EQ(stage.timesSent<RequestDetails>(), 1);
    stage.run(10);
    EXPECT_EQ(stage.timesSent<RequestDetails>(), 2);
}

TEST_F(LiveMatch, NobodyCanBeChallengedAfterTheThirdRound) {
    openEmptyMatch(ThirdRoundEnds - 10);
    arrives(sendsTitle());
    expect({"Rounds left: 1", "Challenge"});
    stage.run(10);          // the game requests the details again
    arrives(sendsTitle());  // the reply
    expect({"The challenges are over, and the teams join battle"});
    EXPECT_FALSE(stage.shows("Challenge"));
}

TEST_F(LiveMatch, TheLiveViewClosesWhenTheMatchEnds) {
    const char* const overBanner = "d945_5.png";  // in the lobby
    openEmptyMatch(MatchEnds - 10);
    arrives(sendsTitle());
    EXPECT_TRUE(CCMultiBattleAreaDialog::pThis);
    stage.run(10);
    EXPECT_FALSE(CCMultiBattleAreaDialog::pThis);
    expect({overBanner});
}

}  // namespace
