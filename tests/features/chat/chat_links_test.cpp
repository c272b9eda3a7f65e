#include "config/game_str.h"
#include "engine/Notifications.h"
#include "engine/Screen.h"
#include "features/chat/CCChatDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_battle_league.h"
#include "net/messages/npc_team.h"
#include "net/messages/server.h"
#include "net/MyThread.h"
#include "state/arena.h"
#include "state/battles.h"
#include "state/character.h"
#include "state/chat.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "state/npc_team.h"
#include "support/PlayerTest.h"

namespace {

// A link begins with its kind: 3 for an item, 10 for a general, 25 for a medal, 26 for a stone, and 30 for a horse. A
// tap on it shows a card.
constexpr const char *ToRuby = "event:26,2,5", *ToJadeTurtle = "event:25,3,1";

struct ChatLinks : PlayerTest {
    // Screens to which links lead
    static constexpr const char *CampaignMap = "CCGameCampainSence", *TeamLobby = "CCArmyGroupFightDialog",
                                *DuelReplay = "CChallengeBattleSence", *BattleReplay = "CCPersonerBattleScene";

    // Taps a link in the open chat, without waiting for the server.
    void tapLink(const std::string& link) {
        static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback(link);
    }
    // Opens the chat, taps a link, and waits for the server's replies.
    void follow(const std::string& link) {
        if (!stage.shows("CCChatDialog")) open("CCChatDialog");
        tapLink(link);
        stage.settle();
    }
    // True while the game leads the player to the team of an invitation.
    static bool isOnTheWayToATeam() { return GlobelValue::m_chatAutoJoinTeam; }
    // The id of the team in the last invitation that the player has followed
    static std::string invitingTeam() { return GlobelValue::m_chatAutoJoinTeamStr[3]; }
};

TEST_F(ChatLinks, TheCardOfATappedLinkReplacesThePreviousCard) {
    const struct {
        const char *link, *shows;
    } cases[] = {
        {"event:3,5001,2,7,60,1.5,0", "Steel glaive"},         // an item
        {"event: 3,5001,1,7,60,1.5,0,0,0,0", "Bronze sword"},  // a blank and three more values are allowed
        {"event:10,2,Guan Lie,40,1,0,0,0,90,80,70,1.2,1.3,1.4,0,300,5,5,5", "Guan Lie40 lv"},  // a general
        {ToRuby, "Ruby"},
        {"event:30,22,250", "Red hare"},  // a horse
        {ToJadeTurtle, "Jade turtle"},
    };
    const char* before = nullptr;
    for (const auto& [link, shows] : cases) {
        follow(link);
        EXPECT_TRUE(stage.shows(shows)) << link;
        EXPECT_FALSE(before && stage.shows(before)) << link;
        before = shows;
    }
}

TEST_F(ChatLinks, TheCardOfASeniorMedalShowsItsLevel) {
    const std::string toGoldenWolf = "event:25,1001,", level = "3";
    follow(toGoldenWolf + level);
    expect({"Golden wolf Lv3"});
}

TEST_F(ChatLinks, AGeneralsAttributesIncludeHisGrowthAndBonuses) {
    // The ninth value is an attribute's base, the twelfth its growth in each of the ten reincarnations, and the
    // seventeenth a bonus. The values for two other attributes follow each of them.
    follow("event:10,2,Guan Lie,40,10,0,0,0,90,80,70,1.25,1.35,1.45,0,300,5,6,7");
    expect({"107", "99", "91"});
}

TEST_F(ChatLinks, ATapBesideACardClosesIt) {
    follow(ToJadeTurtle);
    expect({"Jade turtle"});
    const CCPoint besideTheCard{400, 300};
    stage.tap(besideTheCard);
    stage.frame();
    EXPECT_FALSE(stage.shows("Jade turtle"));
}

TEST_F(ChatLinks, ASharedItemShowsItsExtraAttributes) {
    stage.server("for _, item in ipairs(player.items) do item.extra = { 41, 17, 23 } end");
    open("CCIntensifyDialog");    // shows the player's items. The first one is the sword "Heaven's blade".
    tap("Show"), tap("Country");  // posts a link to it in the country's chat
    closeScreens();               // the dialog with the items shows their attributes, too
    open("CCChatDialog");
    tap("[Heaven's blade]");
    expect({"+41", "+17", "+23"});
}

TEST_F(ChatLinks, InvalidLinksLeaveTheOpenCardUnchanged) {
    follow(ToRuby);
    const std::initializer_list<const char*> wrongNumberOfValues = {
        "", ",", ":", "event:", "event:3", "event:6,", "event:10,2", "event:25,3,1,1", "event:27,/12", "18,1", "19"};
    const std::initializer_list<const char*> unknownKind = {"event:99,1,1", "event:  30,22,1", "21,1,1,1,1,1,1,1"};
    const std::initializer_list<const char*> unknownThing = {"event:3,1,99999,1,1,1,1",
                                                             "event:3,1,-1,nan,inf,1e999,-1e999",
                                                             "event:10,999999,x,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1",
                                                             "event:25,99,1",
                                                             "event:26,99,1",
                                                             "event:30,99,1"};
    const std::initializer_list<const char*> noBattleReport = {
        "event:6,http://host/BattleReport/../../x", "event:6,http://host/a/BattleReport/12",
        "event:6,http://me@host/BattleReport/12", "event:7,0123456789012345678901234567890"};
    for (const auto& links : {wrongNumberOfValues, unknownKind, unknownThing, noBattleReport}) {
        for (const char* link : links) {
            follow(link);
            EXPECT_TRUE(stage.shows("Ruby")) << link;
        }
    }
}

TEST_F(ChatLinks, HugeNumbersInALinkDoNotOverflow) {
    const std::string toGeneral = "event:10,2,", name = "Guan Lie", level = "999999999";
    follow(toGeneral + name + "," + level + ",999999999,1,1,1,1e300,1,1,1e300,1e300,nan,999999999,999999999,1,1,1");
    expect({"Guan Lie9999 lv"});                   // the highest level that is shown
    EXPECT_FALSE(stage.shows(to_str(INT32_MIN)));  // the result of converting 1e300 to an `int`
    const std::string toHorse = "event:30,22,", experience = "-999999999999";
    follow(toHorse + experience);
    expect({"0 stars"});
}

TEST_F(ChatLinks, BattleReportsAreLoadedOnlyFromHostsThatTheServerNamed) {
    using namespace Protocol;
    MyThread::REPORT_IP = "own";  // the host of the player's own server
    // These messages name hosts.
    for (const std::string& namesHost :
         {sends(S_2_C_PEER_STATE, Packet_S2C_PeerState{.reportAddress = "south.host"}),
          sends(S_2_C_ATHLETICS_STATUS, Packet_S2C_AthleticsStatus{.address = "arena.host"}),
          sends(S_2_C_TOURNAMENT_BATTLE_RESULT, Packet_S2C_TournamentBattleResult{.reportHost = "league.host:5280"}),
          sends(S_2_C_TOURNAMENT_LOAD_LOG, Packet_S2C_TournamentLoadLog{{{.reportHost = "log.host"}}}),
          sends(S_2_C_CITY_DEFENSE_BATTLE_STATE, Packet_S2C_CityDefenseBattleState{.reportHost = "city.host"})})
        arrives(namesHost);
    const struct {
        const char *link, *host, *id;
    } cases[] = {
        // The kinds 6, 7 and 8 lead to different sorts of battles.
        {"event:7,http://south.host/BattleReport/14,Zhao,Cao", "south.host", "14"},
        {"event:8,http://south.host:5280/BattleReport/13", "south.host", "13"},
        {"event:8,http://arena.host:5280/BattleReport/15", "arena.host", "15"},
        {"event:6,http://league.host:5280/BattleReport/20", "league.host", "20"},
        {"event:6,http://log.host:5280/BattleReport/21", "log.host", "21"},
        {"event:6,http://city.host:5280/BattleReport/22", "city.host", "22"},
        {"event:8,http://own/BattleReport/16", "own", "16"},
        // All other links lead to the own host: those without a host, with an unknown host, and with another port.
        {"event:8,12ab", "own", "12ab"},
        {"event:8,http://anybody/BattleReport/17", "own", "17"},
        {"event:8,http://south.host:80/BattleReport/18", "own", "18"},
        {"event:6,http:///BattleReport/19", "own", "19"},
    };
    for (const auto& [link, host, id] : cases) {
        follow(link);
        const std::string address = "http://" + std::string(host) + ":5280/BattleReport/" + id + "/" + id + ".dat";
        EXPECT_EQ(std::ranges::count(stage.asked, address, &WebRequest::url), 1) << link;
        EXPECT_EQ(GlobelValue::reportId, id) << link;
    }
}

TEST_F(ChatLinks, ALinkToAnArenaBattleFirstPlaysTheDuelAndThenTheBattle) {
    const std::string duel = "15", battle = "16";  // ids of their reports
    follow("event:27,/" + duel + ",http://arena.host/BattleReport/" + battle);
    EXPECT_EQ(GlobelValue::reportId, duel);
    expect({DuelReplay});
    Notifications::shared().post("CChallengeBattleSence::menuCloseCallback");  // the player has closed the duel
    stage.frame();
    EXPECT_EQ(GlobelValue::reportId, battle);
    expect({BattleReplay});
    EXPECT_EQ(GlobelValue::s_athleticsReportIdMap[battle], duel);  // the game needs it if the player shares the battle
}

// Invitations lead to a team in a campaign, in the prison or in a city battle.
std::string toTeam(const std::string& id, const std::string& campaign = "2") {
    const std::string kind = "18,", server = ",s1,", army = ",2,";
    return kind + campaign + server + id + army + "1,1,1";
}
const std::string toPrison = "19,2,s1,7", toCityBattle = "20,1,1,1";

// Before the player joins a team in a campaign, the game asks the server about the team. This script sets the reply.
using Team = Protocol::Packet_S2C_QueryNpcMutiBattle;
enum TeamStatus : uint8_t { Gone, Joinable, NotAllowed };
std::string onQuery(const Team& team) {
    return on(C_2_S_MUTI_NPC_BATTLE_QUERY, sends(S_2_C_MUTI_NPC_BATTLE_QUERY, team));
}
const std::string teamCanBeJoined = onQuery({.status = Joinable, .playerCount = 2});

TEST_F(ChatLinks, AnInvitationShowsWhyTheTeamCannotBeJoined) {
    const struct {
        Team team;
        const char* told;
    } cases[] = {
        {{.status = NotAllowed, .playerCount = 1}, "You may not join this team"},
        {{.status = Gone, .playerCount = 1}, "The team is full or has left"},
        {{.status = Joinable, .playerCount = 3}, "The team is full or has left"},  // a team has up to three players
    };
    for (const auto& [team, told] : cases) {
        stage.server(onQuery(team));
        closeScreens();
        follow(toTeam("78"));
        EXPECT_TRUE(stage.shows(told)) << int(team.status);
        EXPECT_FALSE(isOnTheWayToATeam());
    }
}

TEST_F(ChatLinks, AnInvitationToAnUnknownCampaignIsRefused) {
    stage.server(teamCanBeJoined);
    const std::string unknownCampaign = "999";
    follow(toTeam("78", unknownCampaign));
    expect({"There is no such campaign"});
    EXPECT_FALSE(isOnTheWayToATeam());
}

TEST_F(ChatLinks, InvitationsToThePrisonAndToCityBattlesNeedProgressInTheGame) {
    follow(toPrison);
    expect({"The prison is still closed to you"});  // the player hasn't passed the campaign before it
    GlobelValue::buildings[0]->level = 80;          // the main building
    follow(toCityBattle);
    expect({"You need a main building of level 81 for this battle"});
    EXPECT_FALSE(isOnTheWayToATeam());
}

TEST_F(ChatLinks, AnInvitationLeadsToTheTeamsCampaign) {
    const uint64_t team = 9876543210;  // doesn't fit into 32 bits
    stage.server(teamCanBeJoined);
    follow(toTeam(std::to_string(team)));
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_QueryMutiNpcBattle>().teamId, team);
    EXPECT_TRUE(stage.shows(CampaignMap));
    EXPECT_EQ(invitingTeam(), std::to_string(team));
}

TEST_F(ChatLinks, ThePlayerCannotAcceptAnInvitationIfHeLeadsATeam) {
    const uint32_t ownTeam = 5;
    GlobelValue::createId = ownTeam;
    follow(toTeam("78"));
    expect({"You lead a team of your own"});
}

TEST_F(ChatLinks, AnInvitationIsRefusedUntilThePlayerHasUnlockedTheCampaign) {
    const std::string campaign = "2";
    follow(toTeam("77", campaign));  // a team of the sample server
    expect({"You may not join this team"});
    stage.server("table.insert(player.campaigns, " + campaign + ")");  // unlocks it
    follow(toTeam("77", campaign));
    EXPECT_TRUE(stage.shows(CampaignMap));
}

TEST_F(ChatLinks, ATappedInvitationLeadsToItsTeamEvenIfTheNextNeedsAHigherLevel) {
    open("CCChatDialog");
    stage.server(teamCanBeJoined);
    stage.moveServer(0.5);
    tapLink(toTeam("78"));
    tapLink(toCityBattle);  // is refused, because the player's level is too low
    stage.settle();
    EXPECT_TRUE(stage.shows(CampaignMap));
    EXPECT_EQ(invitingTeam(), "78");
}

TEST_F(ChatLinks, ClosingTheLobbyBeforeTheListOfTeamsArrivesCancelsTheInvitation) {
    open("CCChatDialog");
    stage.server(teamCanBeJoined);
    stage.moveServer(2);
    tapLink(toTeam("78"));
    ASSERT_TRUE(stage.until([&] { return stage.shows(TeamLobby); }));
    stage.tap(CloseDialog);
    stage.settle();
    ASSERT_FALSE(stage.shows(TeamLobby));
    open(TeamLobby);  // this time, the player waits for the list of teams
    stage.settle();
    expect({"New team"});  // the player is in no team
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_JionMutiNpcBattle>());
}

TEST_F(ChatLinks, AnInvitationToADissolvedTeamSaysThatTheTeamIsGone) {
    stage.server(teamCanBeJoined);  // but then it is dissolved
    const std::string missingInTheLobby = "999";
    follow(toTeam(missingInTheLobby));
    EXPECT_TRUE(stage.until([&] { return stage.shows("The team is full or has left"); }));
    expect({TeamLobby});  // stays open, so the player can choose another team
}

TEST_F(ChatLinks, NoMilitaryOrderIsOfferedForADissolvedTeam) {
    stage.server(teamCanBeJoined);     // but then it is dissolved
    GlobelValue::charInfo.orders = 0;  // to join a team, the player would have to buy one
    const std::string missingInTheLobby = "999";
    follow(toTeam(missingInTheLobby));
    EXPECT_TRUE(stage.until([&] { return stage.shows("The team is full or has left"); }));
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the offer
}

TEST_F(ChatLinks, APlayerWhoAlreadyWaitsInATeamCannotJoinAnotherByInvitation) {
    GlobelValue::buildings[0]->level = 81;                      // the main building. City battles need this level.
    GlobelValue::s_cityBattleWaitPlayerList.players.resize(1);  // the members of his team
    follow(toCityBattle);
    stage.run(2);
    expect({"CityEnterScene", "BattleTeamDialog"});  // the dialog shows the team in which he waits
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_CityDefenseBattleAttend>());
    EXPECT_FALSE(isOnTheWayToATeam());
}

TEST_F(ChatLinks, AnInvitationDoesNotOpenTheLobbyOfAnotherCampaign) {
    GlobelValue::m_chatAutoJoinTeam = true;  // the player has followed an invitation
    const char *kind = "18", *campaign = "2", *server = "s1", *team = "78", *army = "2";
    GlobelValue::m_chatAutoJoinTeamStr = {kind, campaign, server, team, army};
    open(CampaignMap);  // opens campaign 1
    stage.run(2);       // the lobby of campaign 1 would open in this time
    EXPECT_FALSE(stage.shows(TeamLobby));
}

}  // namespace
