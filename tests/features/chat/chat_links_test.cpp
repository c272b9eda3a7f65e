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

struct ChatLinks : PlayerTest {
    // Opens a link as if the player had tapped it in a message.
    void follow(const std::string& link) {
        if (!stage.shows("CCChatDialog")) open("CCChatDialog");
        static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback(link);
        stage.settle();
    }
};

TEST_F(ChatLinks, TheCardOfATappedLinkReplacesThePreviousCard) {
    // A link consists of its kind, the id of the shown thing (for an item, it comes third), and further values.
    const struct {
        const char *link, *shows;
    } cases[] = {
        {"event:3,5001,2,7,60,1.5,0", "Steel glaive"},         // an item
        {"event: 3,5001,1,7,60,1.5,0,0,0,0", "Bronze sword"},  // an item, with three more values
        {"event:10,2,Guan Lie,40,1,0,0,0,90,80,70,1.2,1.3,1.4,0,300,5,5,5", "Guan Lie40 lv"},  // a general
        {"event:26,2,5", "Ruby"},                                                              // a stone
        {"event:30,22,250", "Red hare"},                                                       // a horse
        {"event:25,3,1", "Jade turtle"},                                                       // a medal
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
    follow("event:25,1001,3");
    expect({"Golden wolf Lv3"});
}

TEST_F(ChatLinks, ATapBesideACardClosesIt) {
    follow("event:25,3,1");
    expect({"Jade turtle"});
    stage.tap(CCPoint{400, 300});
    stage.frame();
    EXPECT_FALSE(stage.shows("Jade turtle"));
}

TEST_F(ChatLinks, ASharedItemShowsItsExtraAttributes) {
    open("CCIntensifyDialog");  // shows the player's items. The first one is the sword "Heaven's blade".
    stage.server("for _, item in ipairs(player.items) do item.extra = { 41, 17, 23 } end");
    tap("Show"), tap("Country");
    open("CCChatDialog");
    tap("[Heaven's blade]");
    expect({"+41", "+17", "+23"});
}

TEST_F(ChatLinks, InvalidLinksLeaveTheOpenCardUnchanged) {
    follow("event:26,2,5");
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
    follow("event:10,2,x,999999999,999999999,1,1,1,1e300,1,1,1e300,1e300,nan,999999999,999999999,1,1,1");
    expect({"x9999 lv"});                          // the highest level that is shown
    EXPECT_FALSE(stage.shows(to_str(INT32_MIN)));  // the result of converting 1e300 to an `int`
    follow("event:30,22,-999999999999");
    expect({"0 stars"});
}

TEST_F(ChatLinks, BattleReportsAreLoadedOnlyFromHostsThatTheServerNamed) {
    using namespace Protocol;
    MyThread::REPORT_IP = "own";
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
        // All other links lead to the host of the player's own server.
        {"event:8,12ab", "own", "12ab"},
        {"event:8,http://anybody/BattleReport/17", "own", "17"},
        {"event:8,http://south.host:80/BattleReport/18", "own", "18"},
        {"event:6,http:///BattleReport/19", "own", "19"},
    };
    for (const auto& [link, host, id] : cases) {
        follow(link);
        const std::string address = "http://" + std::string(host) + ":5280/BattleReport/" + id + "/" + id + ".dat";
        const auto isIt = [&](const WebRequest& request) { return request.url == address; };
        EXPECT_TRUE(std::ranges::any_of(stage.asked, isIt)) << link;
        EXPECT_EQ(GlobelValue::reportId, id) << link;
    }
}

TEST_F(ChatLinks, ALinkToAnArenaBattleFirstPlaysTheDuelAndThenTheBattle) {
    follow("event:27,/15,http://arena.host/BattleReport/16");
    EXPECT_EQ(GlobelValue::reportId, "15");
    expect({"CChallengeBattleSence"});
    Notifications::shared().post("CChallengeBattleSence::menuCloseCallback");  // the player has closed the duel
    stage.frame();
    EXPECT_EQ(GlobelValue::reportId, "16");
    expect({"CCPersonerBattleScene"});
    EXPECT_EQ(GlobelValue::s_athleticsReportIdMap["16"], "15");
}

// An invitation begins with its kind: 18 leads to a team in a campaign, 19 to a team in the prison, and 20 to a city
// battle. Before the player joins a team in a campaign, the game asks the server about the team. `onQuery` sets the
// reply.
std::string toTeam(const std::string& id, const std::string& campaign = "2") {
    const std::string kind = "18,", server = ",s1,", army = ",2,";
    return kind + campaign + server + id + army + "1,1,1";
}
const std::string toCityBattle = "20,1,1,1";
using Team = Protocol::Packet_S2C_QueryNpcMutiBattle;
constexpr Team teamOfTwo{.status = 1, .playerCount = 2};
std::string onQuery(const Team& team) {
    return on(C_2_S_MUTI_NPC_BATTLE_QUERY, sends(S_2_C_MUTI_NPC_BATTLE_QUERY, team));
}

TEST_F(ChatLinks, AnInvitationShowsWhyTheTeamCannotBeJoined) {
    const Team gone{.status = 0, .playerCount = 1}, notAllowed{.status = 2, .playerCount = 1},
        full{.status = 1, .playerCount = 3};
    const struct {
        Team team;
        const char* told;
    } cases[] = {{notAllowed, "You may not join this team"},
                 {gone, "The team is full or has left"},
                 {full, "The team is full or has left"}};
    for (const auto& [team, told] : cases) {
        stage.server(onQuery(team));
        CCDirector::shared().replaceScene(make<CCScene>());  // closes the chat and its messages
        stage.frame();
        follow(toTeam("78"));
        EXPECT_TRUE(stage.shows(told)) << int(team.status);
        EXPECT_FALSE(GlobelValue::m_chatAutoJoinTeam);
    }
}

TEST_F(ChatLinks, AnInvitationToAnUnknownCampaignIsRefused) {
    stage.server(onQuery(teamOfTwo));
    follow(toTeam("78", "999"));
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_QueryMutiNpcBattle>().campaignId, 999u);
    expect({"There is no such campaign"});
    EXPECT_FALSE(GlobelValue::m_chatAutoJoinTeam);
}

TEST_F(ChatLinks, InvitationsToThePrisonAndToCityBattlesNeedProgressInTheGame) {
    GlobelValue::buildings[0]->level = 80;
    follow("19,2,s1,7");
    expect({"The prison is still closed to you"});  // the player hasn't passed the campaign before it
    follow(toCityBattle);
    expect({"You need a main building of level 81 for this battle"});
    EXPECT_FALSE(GlobelValue::m_chatAutoJoinTeam);
}

TEST_F(ChatLinks, AnInvitationLeadsToTheTeamsCampaign) {
    const uint64_t team = 9876543210;  // doesn't fit into 32 bits
    stage.server(onQuery(teamOfTwo));
    follow(toTeam(std::to_string(team)));
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_QueryMutiNpcBattle>().teamId, team);
    EXPECT_TRUE(stage.shows("CCGameCampainSence"));
    EXPECT_EQ(GlobelValue::m_chatAutoJoinTeamStr[3], std::to_string(team));
}

TEST_F(ChatLinks, ThePlayerCannotAcceptAnInvitationIfHeLeadsATeam) {
    GlobelValue::createId = 5;  // the id of his team
    follow(toTeam("78"));
    expect({"You lead a team of your own"});
}

TEST_F(ChatLinks, AnInvitationToALockedCampaignIsRefused) {
    follow(toTeam("77"));
    expect({"You may not join this team"});
    const int campaign = 2;
    stage.server("table.insert(player.campaigns, " + std::to_string(campaign) + ")");  // unlocks it
    follow(toTeam("77"));
    EXPECT_TRUE(stage.shows("CCGameCampainSence"));
}

TEST_F(ChatLinks, ATappedInvitationLeadsToItsTeamEvenIfTheNextNeedsAHigherLevel) {
    open("CCChatDialog");
    stage.server(onQuery(teamOfTwo));
    stage.moveServer(0.5);
    auto* chat = static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node);
    chat->menuLinkCallback(toTeam("78"));
    chat->menuLinkCallback(toCityBattle);  // is refused, because the player's level is too low
    stage.settle();
    EXPECT_TRUE(stage.shows("CCGameCampainSence"));
    EXPECT_EQ(GlobelValue::m_chatAutoJoinTeamStr[3], "78");
}

TEST_F(ChatLinks, ClosingTheLobbyBeforeTheListOfTeamsArrivesCancelsTheInvitation) {
    open("CCChatDialog");
    stage.server(onQuery(teamOfTwo));
    stage.moveServer(2);
    static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback(toTeam("78"));
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCArmyGroupFightDialog"); }));
    stage.tap(CloseDialog);
    stage.settle();
    ASSERT_FALSE(stage.shows("CCArmyGroupFightDialog"));
    open("CCArmyGroupFightDialog");
    stage.settle();
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_ShowMutiNpcBattle>());
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_JionMutiNpcBattle>());
}

TEST_F(ChatLinks, AnInvitationToADissolvedTeamSaysThatTheTeamIsGone) {
    stage.server(onQuery(teamOfTwo));
    GlobelValue::charInfo.orders = 0;  // to join a team, the player would have to buy a military order
    follow(toTeam("999"));             // the lobby doesn't list this team
    EXPECT_TRUE(stage.until([&] { return stage.shows("The team is full or has left"); }));
    expect({"CCArmyGroupFightDialog"});
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the offer of a military order
}

TEST_F(ChatLinks, APlayerWhoAlreadyWaitsInATeamCannotJoinAnotherByInvitation) {
    GlobelValue::buildings[0]->level = 90;
    GlobelValue::s_cityBattleWaitPlayerList.players.resize(1);  // the members of his team
    follow(toCityBattle);
    stage.run(2);
    expect({"CityEnterScene", "BattleTeamDialog"});
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_CityDefenseBattleAttend>());
    EXPECT_FALSE(GlobelValue::m_chatAutoJoinTeam);
}

TEST_F(ChatLinks, AnInvitationDoesNotOpenTheLobbyOfAnotherCampaign) {
    GlobelValue::m_chatAutoJoinTeam = true;
    GlobelValue::m_chatAutoJoinTeamStr = {"18", "2", "s1", "78", "2", "1", "1", "1"};
    open("CCGameCampainSence");  // opens campaign 1, but the team is in campaign 2
    stage.run(2);
    EXPECT_FALSE(stage.shows("CCArmyGroupFightDialog"));
}

}  // namespace
