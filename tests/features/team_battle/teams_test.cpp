#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/team_battle/CCMultiBattleAreaDialog.h"
#include "features/team_battle/CCMultiBattleCreateTeamDialog.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/CCMultiBattleFormationDialog.h"
#include "features/team_battle/CCMultiBattleFormationSelectDialog.h"
#include "features/team_battle/CCMultiBattleInstructionDialog.h"
#include "features/team_battle/CCMultiBattleTeamInfoDialog.h"
#include "state/GlobelValue.h"
#include "state/team_battle.h"
#include "state/Until.h"
#include "support/PlayerTest.h"
#include "ui/Crowding.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct BattleTeam : VeteranTest {
    BattleTeam() { G::isHasCostNotice.clear(); }
    ~BattleTeam() override { G::isHasCostNotice.clear(); }

    // Opens the lobby. The player leads a team. Five others stand on the places 1 to 5 of its formation.
    void openLobby(const std::string& before = "") {
        arrives(
            "received(player.link, u32(C_2_S_CROSS_SERVER_CORPS_CREATE) .. u32(0) .. u32(0)) members = "
            "player.team.members");
        open("CCMultiBattleDialog", before);
    }
    void openTeam(const std::string& before = "") {
        openLobby(before);
        tap("Details");
    }
    void openFormation(const std::string& before = "") {
        openTeam(before);
        tap({653, 180});
    }
    // Taps the button that enters a match. The match began `seconds` ago.
    void openArea(int seconds, const std::string& before = "") {
        openLobby("teamBattle.course.begin(3, 60 + " + to_str(seconds) + ") " + before);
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
    bool says(const std::string& key) { return stage.shows(game_str("multibattle." + key)); }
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
    int32_t askedPlace() { return stage.lastSent<Packet_C2S_CrossServerCorpsPlayerPos>().pos; }

    static constexpr CCPoint Place0{345.5f, 383}, Place4{637.5f, 202}, Place25{90, 225}, Place29{382, 44};
};

TEST_F(BattleTeam, ThePlayerCanFoundEditAndDissolveATeam) {
    const auto type = [&](CCPoint field, const char* text) {
        tap(field);
        stage.type(text);
        tap({400, 360});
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
    EXPECT_FALSE(says("createteam.text5"));
    type(Level, "");
    EXPECT_TRUE(nodeWith("0", CCMultiBattleCreateTeamDialog::pThis));
    type(Power, "99999999999");
    tap("Save");
    stage.run(0.3f);
    EXPECT_TRUE(nodeWith("999999"));
    EXPECT_FALSE(nodeWith("203"));
    confirm("Dissolve");
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    EXPECT_TRUE(says("text37"));
}

TEST_F(BattleTeam, OnlyTheLeaderCanAppointDeputiesAndChangeTheSettings) {
    const struct {
        int own, his, state;
        std::string buttons;  // buttons in brackets are disabled
    } cases[] = {
        {1, 0, 1, "Appoint Settings Dismiss Dissolve "},         {1, 1, 1, "(Appoint) Settings (Dismiss) Dissolve "},
        {1, 2, 1, "Revoke Settings (Dismiss) Dissolve "},        {1, 7, 1, ""},
        {2, 0, 1, "(Appoint) (Settings) Dismiss Leave "},        {2, 2, 1, "(Appoint) (Settings) (Dismiss) Leave "},
        {0, 7, 1, "(Appoint) (Settings) (Dismiss) Leave "},      {7, 0, 1, ""},
        {1, 2, 2, "(Appoint) (Settings) (Dismiss) (Dissolve) "}, {2, 0, 3, "(Appoint) (Settings) (Dismiss) (Leave) "}};
    openTeam();
    select(1);
    for (const auto& one : cases) {
        G::s_crossServerCorpsPlayerState.state = one.state;
        hear(
            fillText("members[1].office, members[2].office = {0}, {1} "
                     "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[2]))",
                     {to_str(one.own), to_str(one.his)}));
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
    EXPECT_TRUE(says("teaminfo.text20"));
    select(3);
    tap("Appoint");
    EXPECT_TRUE(says("teaminfo.text19"));
    confirm("Dismiss");
    EXPECT_TRUE(says("teaminfo.text24"));
    EXPECT_FALSE(stage.shows("D-Row 1"));
    select(2);
    confirm("Revoke");
    EXPECT_TRUE(says("teaminfo.text21"));
    arrives("assert(#members == 5 and members[2].office == 2 and members[3].office == 0)");
}

TEST_F(BattleTeam, ADismissalThatTheServerIgnoresShowsNoSuccessMessage) {
    openTeam(
        "on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, function() "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[1])) end)");
    select(1);
    const int64_t second = G::s_crossServerAllCorpsPlayerInfo.at(0).players.at(1).accId;
    confirm("Dismiss");
    EXPECT_FALSE(says("teaminfo.text24"));
    stage.run(31);
    stage.sent.clear();
    tap("Dismiss");
    hear("send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(900), i64(table.remove(members, 2).lord), text(30))");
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
    hear(R"(function tellAll()
            send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(-1), rows(u32, members, function(one) return teamBattle.memberRecord(one) end))
        end
        on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function() end) send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[1])))");
    tap("OK");
    hear("tellAll() table.remove(members, 3) on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, tellAll)");
    hear("send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(900), i64(0), text(30))");
    EXPECT_TRUE(says("teaminfo.text24"));
}

TEST_F(BattleTeam, AMemberCanTakeAndGiveUpAPlaceInTheFormation) {
    open("CCMultiBattleDialog");
    tap({300, 153});
    tap({683, 330});
    tap("Details");
    tap({653, 180});
    EXPECT_FALSE(stage.shows("Roster") || stage.shows("Step off"));
    drag(Place0, Place29);
    tap(Place0);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>() || stage.shows("OK"));
    tap(Place29);
    expect({"Take the place E-Row 6?"});
    tap("OK");
    EXPECT_EQ(askedPlace(), 29);
    EXPECT_TRUE(says("formation.text8"));
    confirm("Step off");
    EXPECT_EQ(askedPlace(), -1);
    EXPECT_FALSE(stage.shows("Step off"));
    tap("Back");
    confirm("Leave");
    EXPECT_TRUE(says("text39") && says("text29"));
}

TEST_F(BattleTeam, TheTeamDialogClosesIfItsMembersCannotBeLoaded) {
    openTeam("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function() end)");
    EXPECT_FALSE(stage.shows("Line-up"));
    stage.run(31);
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
}

TEST_F(BattleTeam, TheLeaderCanDragMembersToOtherPlacesInTheFormation) {
    openFormation();
    drag(Place4, Place4 + CCPoint{15, 0});
    drag(Place4, Place25);
    tap("Cancel");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerCorpsPlayerPos>());
    hear("send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[2]))");
    EXPECT_FALSE(says("formation.text9"));

    drag(Place4, Place25);
    tap("OK");
    EXPECT_TRUE(says("formation.text9"));
    G::isHasCostNotice[CostNotice::TeamMove] = true;
    drag(Place25, Place29);
    arrives("assert(members[5].pos == 29)");
    drag(Place29, Place0);
    EXPECT_TRUE(says("formation.text10"));
    arrives("assert(members[5].pos == -1 and members[1].pos == 0)");
}

TEST_F(BattleTeam, TheLeaderCanDragMembersFromTheRosterIntoTheFormation) {
    openFormation(
        "for id = 90, 92 do table.insert(members, { lord = id, pos = id == 90 and 30 or -1, office = 0 "
        "}) end");
    tap("Roster");
    for (int i = 0; i < 2; ++i) tap("d725.png");
    drag({400, 335}, Place25);
    tap("OK");
    arrives("assert(members[9].pos == 25)");
    expect({"A-Row 6"});

    // After the drag, taps on the list must do nothing.
    const size_t sent = stage.sent.size();
    tap({400, 335});
    tap({316, 274});
    EXPECT_FALSE(stage.shows("OK"));
    EXPECT_EQ(stage.sent.size(), sent);
    hear("send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(900))");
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
    G::isHasCostNotice[CostNotice::TeamMove] = true;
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
    stage.tap({653, 180});
    stage.settle();
    expect({"Roster"});
    EXPECT_FALSE(stage.shows("Step off"));
}

TEST_F(BattleTeam, TheFormationAndTheTeamDialogCloseWhenThePlayerIsDismissed) {
    openFormation();
    hear(
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(900), i64(player.id), text(30, 's1')) "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(900), i64(5), text(30, 's2'))");
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    EXPECT_FALSE(CCMultiBattleFormationDialog::pThis || says("text39"));
}

TEST_F(BattleTeam, AMatchCannotBeEnteredBeforeItBegins) {
    openArea(-30);
    EXPECT_TRUE(says("text38"));
    EXPECT_EQ(CCMultiBattleAreaDialog::pThis, nullptr);
    drag({400, 300}, {400, 150});
    stage.run(2);
    expect({"Won", "Lost", "Walkover"});
    hear("send(S_2_C_PEER_STATE, u8(3), text(30), text(48), text(60, '10.0.0.3'))");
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
    tap({400, 230});
    EXPECT_EQ(stage.sent.size(), sent);
    tap({735, 35});  // closes the duel, but not the live view below
    EXPECT_FALSE(CChallengeBattleSence::challengeBattleLayer);
    ASSERT_TRUE(CCMultiBattleAreaDialog::pThis);
    tap("Challenge");
    EXPECT_TRUE(says("area.text7"));
    stage.run(10);
    expect({"Rounds left: 2"});
    tap("Challenge");
    EXPECT_TRUE(CChallengeBattleSence::challengeBattleLayer);
    // During the duel, the server reports the battle of the teams. Its replay must wait until the duel is closed.
    hear(
        "send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT, u64(newerGroupReport(teamBattle.sideOf(player.team), "
        "teamBattle.sideOf(player.team))), "
        "u32(2), u32(0))");
    EXPECT_FALSE(stage.shows("CCGroupBattleSenceNew"));
    CChallengeBattleSence::closeChallengeBattleLayer();
    stage.run(1.5f);
    expect({"CCGroupBattleSenceNew"});
}

TEST_F(BattleTeam, ADuelWonTodayDoesNotChangeTheResultOfAnEarlierMatch) {
    openArea(0);
    const auto second = [this] { return stage.atServer("tostring(teamBattle.matches()[2].isWon)"); };
    EXPECT_EQ(second(), "false");
    stage.server("player.team.bonus = 3");
    EXPECT_EQ(second(), "false");
}

TEST_F(BattleTeam, TheMatchIsShownEvenIfItsDetailsArriveInAnUnusualOrder) {
    openArea(2119, R"(on(C_2_S_CROSS_SERVER_CORPS_BATTLE_ENTER, function() entered = (entered or 0) + 1 end)
        function title() send(S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE, u32(0), u32(1), u32(9), u32(0), u32(44), u32(1), u32(35),
            text(36, "Abcdefghijklmnop"), text(48, "Se"), text(36, "Abcdefghijklmnopq"), text(48, "Se")) end
        function list() send(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO, u32(2), i32(-1),
            rows(u32, { { "Rear", 25 }, { "Front", 10 }, { "Lost one", -1 },
            { "Thirteen long", 4 } }, function(one, id) return i64(id), text(36, one[1]), text(48), i32(one[2]) end)) end)");
    stage.run(31);
    hear("send(S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER, u32(4), u32(77)) list() list()");
    hear("assert(entered == 2) title()");
    expect({"Rounds left: 1", "Thirteen long", "Thi...", "Power 77", "44", "35/30", "[Se]Abcdefghijklmnop's team",
            "[Se]Abcd..."});
    EXPECT_FALSE(stage.shows("Lost one"));
    EXPECT_EQ(nodeWith("35/30")->getColor(), Green);
    EXPECT_EQ(nodeWith("Front")->getParent()->getPosition(), CCPointZero);
    EXPECT_NEAR(nodeWith("Rear")->getParent()->getPosition().x, 36.86, 0.01);
    EXPECT_NEAR(nodeWith("Thi...")->getParent()->getPosition().y, -103.24, 0.01);

    stage.run(10);
    hear("assert(entered == 3) title()");
    EXPECT_TRUE(says("area.text8"));
    EXPECT_FALSE(stage.shows("Challenge"));
    stage.server("teamBattle.course.begin(4)");
    G::s_serverTimeDeltaT += 240;
    stage.run(3);
    G::s_serverTimeDeltaT -= 240;
    EXPECT_EQ(CCMultiBattleAreaDialog::pThis, nullptr);
    expect({"d945_5.png"});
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
    arrives("assert(members[2].office == 2)");

    // The game asks whether to appoint this member. Meanwhile, the server reports that he is already a deputy. "OK"
    // must not undo that.
    stage.moveServer(Distance);
    select(2);
    tap("Appoint");
    hear(
        "members[3].office = 2 "
        "send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[3]))");
    tap("OK");
    arrives("assert(members[3].office == 2)");
}

TEST_F(BattleTeam, TheListOfMembersDoesNotJumpWhenAMemberIsDismissed) {
    openTeam("for id = 80, 92 do table.insert(members, { lord = id, pos = -1, office = 0 }) end");
    const auto heightOf = [&](const char* name) { return nodeWith(name)->toScreen().around({{}, {1, 1}}).origin.y; };
    const float top = heightOf("Lead");
    select(1);
    confirm("Dismiss");
    EXPECT_NEAR(heightOf("Lead"), top, 0.1);

    stage.touchDown({300, 200});
    stage.touchMove({300, 220});
    hear("send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[2]))");
    stage.touchMove({300, 270});
    stage.run(0.5f);
    const float scrolled = heightOf("D-Row 1");
    stage.touchUp({300, 270});
    stage.run(1);
    EXPECT_NEAR(heightOf("D-Row 1"), scrolled, 0.1);
}

TEST_F(BattleTeam, TheListOfMembersIsRequestedAgainIfTheReplyIsLost) {
    openTeam(R"(on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function()
        asked = (asked or 0) + 1
        if asked == 2 then return end
        send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(-1), rows(u32, members, function(one) return teamBattle.memberRecord(one) end))
    end))");
    hear("members[2].pos = 29 send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[2]))");
    EXPECT_FALSE(stage.shows("E-Row 6"));
    stage.run(32);
    expect({"E-Row 6"});
}

TEST_F(BattleTeam, MembersCannotBeDismissedInTheLastHourOfTheSignUp) {
    openTeam();
    select(1);
    hear("teamBattle.course.begin(2) send(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, u32(2), u32(60))");
    stage.run(1);
    EXPECT_FALSE(nodeWith("Dismiss")->getParent()->isEnabled());
}

TEST_F(BattleTeam, TheRulesDialogClosesWhenTheTeamIsDissolved) {
    openFormation();
    tap({760, 452});
    ASSERT_NE(CCMultiBattleInstructionDialog::pThis, nullptr);
    hear("send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(900))");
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
    EXPECT_FALSE(says("text35"));
}

TEST_F(BattleTeam, AReopenedTeamDialogShowsAllMembersEvenIfTheyWereStillLoading) {
    openTeam();
    hear(R"(function tell(first, last, mark)
            send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(mark), rows(u32, { unpack(members, first, last) },
                function(one) return teamBattle.memberRecord(one) end))
        end
        on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function() tell(1, 3, 0) end)
            send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, teamBattle.memberRecord(members[2])))");
    tap({768, 423});
    stage.server("on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function() tell(4, 6, -1) tell(1, 6, -1) end)");
    tap("Details");
    expect({"Lead", "A-Row 2", "Dissolve"});
}

TEST_F(BattleTeam, AfterALostConnectionTheTeamDialogNoLongerShowsAFormerMember) {
    openLobby();
    const std::string gone = stage.atServer("teamBattle.lordOf(members[2]).name");
    hear(
        R"(send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(0), rows(u32, { members[2] }, function(one) return teamBattle.memberRecord(one) end))
        table.remove(members, 2))");
    Until::reached(EachLogin);
    tap("Details");
    expect({"Lead"});
    EXPECT_FALSE(stage.shows(gone)) << gone;
}

TEST_F(BattleTeam, APlayerDismissedWhileTheTeamDialogOpensReturnsToTheLobby) {
    openLobby();
    stage.moveServer(0.5);
    stage.server(
        "player.team = nil send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(900), i64(player.id), text(30, 's1'))");
    stage.tap("Details");
    stage.settle();
    stage.run(1);
    EXPECT_EQ(CCMultiBattleTeamInfoDialog::pThis, nullptr);
    EXPECT_TRUE(says("text29"));
}

}  // namespace
