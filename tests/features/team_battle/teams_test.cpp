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
    // Opens the lobby. The player leads a team. Five others stand on the places 1 to 5 of its formation.
    void openLobby(const std::string& before = "") {
        arrives(
            "received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_CREATE) .. u32(0) .. u32(0)) "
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
    // Taps the button that enters a match. The match began `seconds` ago. It has three rounds of challenges, which end
    // after 1800, 1980 and 2160 seconds.
    void openArea(int seconds, const std::string& before = "") {
        openLobby("local Matches = 3 teamBattle.course.begin(Matches, 60 + " + to_str(seconds) + ") " + before);
        drag({400, 150}, {400, 300});
        stage.run(2);
        tap("Enter");
    }
    void drag(CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.touchMove(to);
        stage.run(0.5f);  // the finger rests before it is lifted. Otherwise a list would glide on
        stage.touchUp(to);
        stage.settle();
    }
    void hear(const std::string& script) {
        arrives(script);
        stage.run(0.3f);
    }
    void select(int row) { tap({300, 330 - 28 * float(row)}); }
    void confirm(const char* button) {
        tap(button);
        tap("OK");
        stage.run(0.2f);
    }
    const CCNode* nodeWith(const std::string& text, const CCNode* from = nullptr) {
        if (!from) from = stage.scene();
        if (!from->isVisible()) return nullptr;
        if (from->shownText() == text) return from;
        for (const CCNode* child : from->getChildren())
            if (const CCNode* found = nodeWith(text, child)) return found;
        return nullptr;
    }
    static size_t countShown(const CCNode* from, const std::string& picture) {
        if (!from->isVisible()) return 0;
        size_t count = from->pictureName() == picture;
        for (const CCNode* child : from->getChildren()) count += countShown(child, picture);
        return count;
    }
    size_t soldiersShown() { return countShown(stage.scene(), "Image/Soldier/TZWJ_1_0001.png"); }

    // `members` are the members of the player's own team on the server. He is the first.
    static std::string sendsMember(int number) {
        return "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[" + to_str(number) + "])) ";
    }
    // The server sends the list of members in parts.
    enum Part { LastPart = -1, EarlierPart };
    static std::string sendsMembers(const std::string& members = "members", Part part = LastPart) {
        return "send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(" + to_str(int(part)) + "), rows(u32, " + members +
               ", function(one) return teamBattle.memberRecord(one) end)) ";
    }
    // This player has left the team. `player` is a Lua expression.
    static std::string sendsLeaving(const std::string& player, const std::string& server = "") {
        return "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(" + to_str(FoundedId) + "), i64(" + player +
               "), text(30, '" + server + "')) ";
    }
    static constexpr int32_t FoundedId = 900;  // the id of a team that the player has founded
    const std::string dissolvesTeam = sends(S_2_C_CROSS_SERVER_CORPS_DISS, Packet_S2C_CrossServerCorpsDiss{FoundedId});

    int32_t askedPlace() { return stage.lastSent<Packet_C2S_CrossServerCorpsPlayerPos>().pos; }

    static constexpr CCPoint Place0{345.5f, 383}, Place4{637.5f, 202}, Place25{90, 225}, Place29{382, 44};
    static constexpr CCPoint LineUp{653, 180};  // this button in the team dialog. The title above it has the same text
    static constexpr CCPoint RosterRow{400, 335};
};

TEST_F(BattleTeam, ThePlayerCanFoundEditAndDissolveATeam) {
    const auto type = [&](CCPoint field, const char* text) {
        tap(field);
        stage.type(text);
        tap({400, 360});  // ends the typing
    };
    constexpr CCPoint Level{302, 287}, Power{543, 287};
    open("CCMultiBattleDialog");
    tap("Found");
    EXPECT_EQ(crowdedTexts(), "");
    type(Level, "250");
    type(Power, "007");
    expect({"203", "007"});
    tap("Create");
    const auto founded = stage.lastSent<Packet_C2S_CrossServerCorpsCreate>();
    EXPECT_EQ(std::pair(founded.joinLevel, founded.joinPower), std::pair(203, 7));

    tap("Details");
    EXPECT_TRUE(nodeWith("203"));
    expect({"Lead", "A-Row 1", "A-Row 2"});
    EXPECT_EQ(crowdedTexts(), "");
    tap("Settings");
    EXPECT_FALSE(
        stage.shows("You lead the team that you found. Up to 30 lords of your country can be in it, from any server."));
    type(Level, "");
    EXPECT_TRUE(nodeWith("0", CCMultiBattleCreateTeamDialog::pThis));
    type(Power, "99999999999");
    tap("Save");
    stage.run(0.3f);
    EXPECT_TRUE(nodeWith("999999"));
    EXPECT_FALSE(nodeWith("203"));
    confirm("Dissolve");
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    expect({"Your team has been dissolved"});
}

TEST_F(BattleTeam, OnlyTheLeaderCanAppointDeputiesAndChangeTheSettings) {
    using enum CorpsPlayerInfo::Office;
    constexpr int Unknown = 7;
    const struct {
        int own, his, state;
        std::string buttons;  // buttons in brackets are disabled
    } cases[] = {{Leader, Member, CorpsSignUp, "Appoint Settings Dismiss Dissolve "},
                 {Leader, Leader, CorpsSignUp, "(Appoint) Settings (Dismiss) Dissolve "},
                 {Leader, Deputy, CorpsSignUp, "Revoke Settings (Dismiss) Dissolve "},
                 {Leader, Unknown, CorpsSignUp, ""},
                 {Deputy, Member, CorpsSignUp, "(Appoint) (Settings) Dismiss Leave "},
                 {Deputy, Deputy, CorpsSignUp, "(Appoint) (Settings) (Dismiss) Leave "},
                 {Member, Unknown, CorpsSignUp, "(Appoint) (Settings) (Dismiss) Leave "},
                 {Unknown, Member, CorpsSignUp, ""},
                 {Leader, Deputy, CorpsLastHour, "(Appoint) (Settings) (Dismiss) (Dissolve) "},
                 {Deputy, Member, CorpsMatches, "(Appoint) (Settings) (Dismiss) (Leave) "}};
    openTeam();
    select(1);
    for (const auto& one : cases) {
        G::s_crossServerCorpsPlayerState.state = one.state;
        hear("members[1].office, members[2].office = " + to_str(one.own) + "," + to_str(one.his) + " " +
             sendsMember(2));
        std::string buttons;
        for (const std::string name : {"Appoint", "Revoke", "Settings", "Dismiss", "Leave", "Dissolve"})
            if (const CCNode* caption = nodeWith(name))
                buttons += caption->getParent()->isEnabled() ? name + " " : "(" + name + ") ";
        EXPECT_EQ(buttons, one.buttons) << &one - cases;
    }
}

TEST_F(BattleTeam, TheLeaderCanAppointAtMostTwoDeputies) {
    openTeam();
    for (const int row : {1, 2}) {
        select(row);
        confirm("Appoint");
    }
    expect({"The deputy has been appointed"});
    select(3);
    tap("Appoint");
    expect({"A team has two deputies at most"});
    confirm("Dismiss");
    expect({"The member has been dismissed"});
    EXPECT_FALSE(stage.shows("D-Row 1"));
    select(2);
    confirm("Revoke");
    expect({"The office has been revoked"});
    arrives("assert(#members == 5 and members[2].office == Deputy and members[3].office == Member)");
}

TEST_F(BattleTeam, ADismissalThatTheServerIgnoresShowsNoSuccessMessage) {
    openTeam(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, sendsMember(1)));
    select(1);
    const int64_t second = G::s_crossServerAllCorpsPlayerInfo.at(0).players.at(1).accId;
    confirm("Dismiss");
    EXPECT_FALSE(stage.shows("The member has been dismissed"));
    stage.run(Timeout);
    stage.sent.clear();
    tap("Dismiss");
    hear(sendsLeaving("table.remove(members, 2).lord"));
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsPlayerKick>().accId, second);
}

TEST_F(BattleTeam, TheErrorOfARefusedDismissalAppearsInFrontOfTheTeamDialog) {
    openTeam();
    select(1);
    tap("Dismiss");
    hear("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, function() teamBattle.refuse(0) end)");  // the sign-up has closed
    tap("OK");
    const CCNode* refusal = nodeWith("That is not possible now");
    ASSERT_TRUE(refusal);
    while (refusal->getParent() != stage.scene()) refusal = refusal->getParent();
    EXPECT_GT(refusal->getZOrder(), CCMultiBattleTeamInfoDialog::pThis->getZOrder());
}

TEST_F(BattleTeam, ADismissalShowsASuccessMessageEvenIfAnOutdatedMemberListArrivesFirst) {
    openTeam("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, function() end)");
    select(2);
    tap("Dismiss");
    // A member has changed, so the dialog requests the list again. The reply is late.
    hear("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function() end) " + sendsMember(1));
    tap("OK");
    // The late list still contains the dismissed member. The next list doesn't.
    hear(sendsMembers() + "table.remove(members, 3) " + on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers()));
    hear(sendsLeaving("0"));  // makes the dialog request the next list
    expect({"The member has been dismissed"});
}

TEST_F(BattleTeam, AMemberCanTakeAndGiveUpAPlaceInTheFormation) {
    open("CCMultiBattleDialog");
    tap({300, 153});  // lists only the teams of his country
    tap({683, 330});  // joins the first team
    tap("Details");
    tap(LineUp);
    EXPECT_FALSE(stage.shows("Roster") || stage.shows("Step off"));
    drag(Place0, Place29);
    tap(Place0);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>() || stage.shows("OK"));
    tap(Place29);
    expect({"Take the place E-Row 6?"});
    tap("OK");
    EXPECT_EQ(askedPlace(), 29);
    expect({"You have taken the place"});
    confirm("Step off");
    EXPECT_EQ(askedPlace(), -1);
    EXPECT_FALSE(stage.shows("Step off"));
    tap("Back");
    confirm("Leave");
    expect({"You have left the team", "You have not signed up"});
}

TEST_F(BattleTeam, TheTeamDialogClosesIfItsMembersCannotBeLoaded) {
    openTeam("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function() end)");
    EXPECT_FALSE(stage.shows("Line-up"));
    stage.run(Timeout);
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
}

TEST_F(BattleTeam, TheLeaderCanDragMembersToOtherPlacesInTheFormation) {
    openFormation();
    drag(Place4, Place4 + CCPoint{15, 0});
    drag(Place4, Place25);
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>());
    hear(sendsMember(2));
    EXPECT_FALSE(stage.shows("The member has been moved"));

    drag(Place4, Place25);
    tap("OK");
    expect({"The member has been moved"});
    dontAskAgain(CostNotice::TeamMove);
    drag(Place25, Place29);
    arrives("assert(members[5].pos == 29)");
    drag(Place29, Place0);
    expect({"The place is free again"});
    arrives("assert(members[5].pos == -1 and members[1].pos == 0)");
}

TEST_F(BattleTeam, TheLeaderCanDragMembersFromTheRosterIntoTheFormation) {
    // Three more members join. The server puts one of them on a place that doesn't exist.
    openFormation(
        "for id = 90, 92 do table.insert(members, { lord = id, pos = id == 90 and 30 or -1, office = Member }) end");
    tap("Roster");
    for (int i = 0; i < 2; ++i) tap(NextPage);
    drag(RosterRow, Place25);
    tap("OK");
    arrives("assert(members[9].pos == 25)");
    expect({"A-Row 6"});

    // After the drag, taps on the list must do nothing.
    const size_t sent = stage.sent.size();
    tap(RosterRow);
    tap({316, 274});  // a place of the formation, below the list
    EXPECT_FALSE(stage.shows("OK"));
    EXPECT_EQ(stage.sent.size(), sent);
}

TEST_F(BattleTeam, TheOpenDialogsOfATeamCloseWhenItIsDissolved) {
    openFormation();
    tap("Roster");
    hear(dissolvesTeam);
    EXPECT_FALSE(CCMultiBattleFormationSelectDialog::pThis || CCMultiBattleFormationDialog::pThis ||
                 CCMultiBattleTeamInfoDialog::pThis);
}

TEST_F(BattleTeam, ASecondFingerDoesNotMoveTheMemberThatTheFirstOneDrags) {
    const auto touch = [&](CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.touchMove(to);
        stage.touchUp(to);
        stage.run(0.5f);
    };
    openFormation();
    // A finger also moves a little during a tap. Such taps drag nobody, neither in the formation nor in the roster.
    touch(Place4 + CCPoint{0, 19}, Place4 + CCPoint{1, 22});
    tap("Roster");
    touch({400, 307}, {402, 306});
    tap("Roster");

    stage.touchDown(Place4);
    stage.touchMove({700, 100});
    stage.touchDown({700, 400}, 1);
    stage.touchUp({700, 400}, 1);
    stage.touchMove(Place4);
    stage.touchUp(Place4);
    tap(Place0);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>() || stage.shows("OK"));
}

TEST_F(BattleTeam, AMemberStaysInTheFormationIfTheMoveGetsNoReply) {
    openFormation("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_POS, function() end)");
    const size_t soldiers = soldiersShown();
    dontAskAgain(CostNotice::TeamMove);
    drag(Place4, Place25);
    EXPECT_EQ(askedPlace(), 25);
    stage.run(1);
    EXPECT_EQ(soldiersShown(), soldiers);
}

TEST_F(BattleTeam, APlayerWhoGaveUpHisPlaceHasNoneWhenTheFormationIsReopened) {
    openFormation();
    stage.moveServer(0.5);
    stage.tap("Step off");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Back");
    stage.run(0.4f);
    stage.tap(LineUp);
    stage.settle();
    expect({"Roster"});
    EXPECT_FALSE(stage.shows("Step off"));
}

TEST_F(BattleTeam, TheFormationAndTheTeamDialogCloseWhenThePlayerIsDismissed) {
    openFormation();
    hear(sendsLeaving("player.id", "s1") + sendsLeaving("5", "s2"));
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    EXPECT_FALSE(CCMultiBattleFormationDialog::pThis || stage.shows("You have left the team"));
}

TEST_F(BattleTeam, AMatchCannotBeEnteredBeforeItBegins) {
    openArea(-30);
    expect({"The match has not begun yet"});
    EXPECT_EQ(CCMultiBattleAreaDialog::pThis, nullptr);

    // Earlier matches can be replayed meanwhile.
    drag({400, 300}, {400, 150});
    stage.run(2);
    expect({"Won", "Lost", "Walkover"});
    hear(sends(S_2_C_PEER_STATE, Packet_S2C_PeerState{.kind = 3, .reportAddress = "10.0.0.3"}));
    tap("Replay");
    stage.run(1.5f);
    expect({"CCGroupBattleSenceNew"});
    EXPECT_TRUE(stage.asked.back().url.starts_with("http://10.0.0.3:"));
}

TEST_F(BattleTeam, ThePlayerCanChallengeAnOpponentOnlyOncePerRound) {
    openArea(1790);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerCorpsBattleEnter>().matchIndex, 4);
    expect({"Rounds left: 3", "6/30"});
    tap("Challenge");
    ASSERT_TRUE(CChallengeBattleSence::challengeBattleLayer);
    const size_t sent = stage.sent.size();
    tap({400, 230});  // where the live view has its button "Challenge"
    EXPECT_EQ(stage.sent.size(), sent);
    tap({735, 35});  // closes the duel, but not the live view below
    EXPECT_FALSE(CChallengeBattleSence::challengeBattleLayer);
    ASSERT_TRUE(CCMultiBattleAreaDialog::pThis);
    tap("Challenge");
    expect({"You cannot challenge now"});
    stage.run(10);
    expect({"Rounds left: 2"});
    tap("Challenge");
    EXPECT_TRUE(CChallengeBattleSence::challengeBattleLayer);
    // During the duel, the server reports the battle of the teams. Its replay must wait until the duel is closed.
    hear(
        "local own, GroupBattle = teamBattle.sideOf(player.team), 2 "
        "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT, u64(newerGroupReport(own, own)), u32(GroupBattle), u32(0))");
    EXPECT_FALSE(stage.shows("CCGroupBattleSenceNew"));
    CChallengeBattleSence::closeChallengeBattleLayer();
    stage.run(1.5f);
    expect({"CCGroupBattleSenceNew"});
}

TEST_F(BattleTeam, ADuelWonTodayDoesNotChangeTheResultOfAnEarlierMatch) {
    openArea(0);
    const auto second = [this] { return stage.atServer("tostring(teamBattle.matches()[2].isWon)"); };
    EXPECT_EQ(second(), "false");
    stage.server("player.team.bonus = 3");  // the team gets a bonus for each duel that it has won today
    EXPECT_EQ(second(), "false");
}

TEST_F(BattleTeam, TheMatchIsShownEvenIfItsDetailsArriveInAnUnusualOrder) {
    const Packet_S2C_CrossServerCorpsBattleTitle title{.firstCountry = 1,
                                                       .secondCountry = 9,
                                                       .secondAdd = 44,
                                                       .firstNumber = 1,
                                                       .secondNumber = 35,
                                                       .firstLeader = "Abcdefghijklmnop",
                                                       .firstServer = "Se",
                                                       .secondLeader = "Abcdefghijklmnopq",
                                                       .secondServer = "Se"};
    const Packet_S2C_CrossServerCorpsBattlePlayerInfo players{
        .teamKey = 2,
        .endMark = -1,
        .records = {{.playerId = 1, .name = "Rear", .slot = 25},
                    {.playerId = 2, .name = "Front", .slot = 10},
                    {.playerId = 3, .name = "Lost one", .slot = -1},
                    {.playerId = 4, .name = "Thirteen long", .slot = 4}}};
    const Packet_S2C_CrossServerCorpsBattleChallenger challenger{.slot = 4, .power = 77};
    const std::string sendsTitle = sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE, title);
    const std::string sendsPlayers = sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO, players);

    openArea(2119, "on(C_2_S_CROSS_SERVER_CORPS_BATTLE_ENTER, function() timesEntered = (timesEntered or 0) + 1 end)");
    stage.run(Timeout);
    hear(sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER, challenger) + sendsPlayers + sendsPlayers);
    hear("assert(timesEntered == 2) " + sendsTitle);
    expect({"Rounds left: 1", "Thirteen long", "Thi...", "Power 77", "44", "35/30", "[Se]Abcdefghijklmnop's team",
            "[Se]Abcd..."});
    EXPECT_FALSE(stage.shows("Lost one"));
    EXPECT_EQ(nodeWith("35/30")->getColor(), Green);
    // The screen shows the cells of the formation, which are 45 points wide, at an angle of 35 degrees.
    EXPECT_EQ(nodeWith("Front")->getParent()->getPosition(), CCPointZero);
    EXPECT_NEAR(nodeWith("Rear")->getParent()->getPosition().x, 36.86, 0.01);
    EXPECT_NEAR(nodeWith("Thi...")->getParent()->getPosition().y, -103.24, 0.01);

    stage.run(10);
    hear("assert(timesEntered == 3) " + sendsTitle);
    expect({"The challenges are over, and the teams join battle"});
    EXPECT_FALSE(stage.shows("Challenge"));
    stage.server(begins(CorpsBattleOver));
    G::s_serverTimeDeltaT += 240;  // the match is over
    stage.run(3);
    G::s_serverTimeDeltaT -= 240;
    EXPECT_EQ(CCMultiBattleAreaDialog::pThis, nullptr);
    expect({"d945_5.png"});  // the banner of the event's end
}

TEST_F(BattleTeam, AppointingADeputyTwiceDoesNotRevokeTheOffice) {
    openTeam();
    select(1);
    stage.moveServer(0.5);
    for (int i = 0; i < 2; ++i) {
        stage.tap("Appoint");
        stage.run(0.4f);
        stage.tap("OK");
        stage.run(0.4f);
    }
    stage.settle();
    arrives("assert(members[2].office == Deputy)");

    // The game asks whether to appoint this member. Meanwhile, the server reports that he is already a deputy. "OK"
    // must not undo that.
    stage.moveServer(Distance);
    select(2);
    tap("Appoint");
    hear("members[3].office = Deputy " + sendsMember(3));
    tap("OK");
    arrives("assert(members[3].office == Deputy)");
}

TEST_F(BattleTeam, TheListOfMembersDoesNotJumpWhenAMemberIsDismissed) {
    openTeam("for id = 80, 92 do table.insert(members, { lord = id, pos = -1, office = Member }) end");
    const auto heightOf = [&](const char* name) { return nodeWith(name)->toScreen().around({{}, {1, 1}}).origin.y; };
    const float top = heightOf("Lead");
    select(1);
    confirm("Dismiss");
    EXPECT_NEAR(heightOf("Lead"), top, 0.1);

    stage.touchDown({300, 200});
    stage.touchMove({300, 220});
    hear(sendsMember(2));
    stage.touchMove({300, 270});
    stage.run(0.5f);
    const float scrolled = heightOf("D-Row 1");
    stage.touchUp({300, 270});
    stage.run(1);
    EXPECT_NEAR(heightOf("D-Row 1"), scrolled, 0.1);
}

TEST_F(BattleTeam, TheListOfMembersIsRequestedAgainIfTheReplyIsLost) {
    openTeam(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO,
                "timesAsked = (timesAsked or 0) + 1 if timesAsked ~= 2 then " + sendsMembers() + "end"));
    hear("members[2].pos = 29 " + sendsMember(2));
    EXPECT_FALSE(stage.shows("E-Row 6"));
    stage.run(Timeout + 1);
    expect({"E-Row 6"});
}

TEST_F(BattleTeam, MembersCannotBeDismissedInTheLastHourOfTheSignUp) {
    openTeam();
    select(1);
    const Packet_S2C_CrossServerCorpsBattleDownTime lastMinute{.state = CorpsLastHour, .remainSeconds = 60};
    hear(begins(CorpsLastHour) + sends(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, lastMinute));
    stage.run(1);
    EXPECT_FALSE(nodeWith("Dismiss")->getParent()->isEnabled());
}

TEST_F(BattleTeam, TheRulesDialogClosesWhenTheTeamIsDissolved) {
    openFormation();
    tap("Rules");
    ASSERT_NE(CCMultiBattleInstructionDialog::pThis, nullptr);
    hear(dissolvesTeam);
    stage.run(1);
    EXPECT_EQ(CCMultiBattleInstructionDialog::pThis, nullptr);
    tap("Found");
    expect({"Create"});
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

TEST_F(BattleTeam, AReopenedTeamDialogShowsAllMembersEvenIfTheyWereStillLoading) {
    openTeam();
    const std::string firstHalf = "{ unpack(members, 1, 3) }", secondHalf = "{ unpack(members, 4, 6) }";
    hear(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers(firstHalf, EarlierPart)) + sendsMember(2));
    tap({768, 423});  // closes the dialog
    // The second half belongs to the first request. Then comes the reply to the second request, with all members.
    stage.server(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, sendsMembers(secondHalf) + sendsMembers()));
    tap("Details");
    expect({"Lead", "A-Row 2", "Dissolve"});
}

TEST_F(BattleTeam, AfterALostConnectionTheTeamDialogNoLongerShowsAFormerMember) {
    openLobby();
    const std::string gone = stage.atServer("teamBattle.lordOf(members[2]).name");
    // The connection breaks when only a part of the list has arrived.
    hear(sendsMembers("{ members[2] }", EarlierPart) + "table.remove(members, 2)");
    Until::reached(EachLogin);
    tap("Details");
    expect({"Lead"});
    EXPECT_FALSE(stage.shows(gone)) << gone;
}

TEST_F(BattleTeam, APlayerDismissedWhileTheTeamDialogOpensReturnsToTheLobby) {
    openLobby();
    stage.moveServer(0.5);
    stage.server("player.team = nil " + sendsLeaving("player.id", "s1"));
    stage.tap("Details");
    stage.settle();
    stage.run(1);
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    expect({"You have not signed up"});
}

}  // namespace
