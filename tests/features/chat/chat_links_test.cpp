#include "config/game_str.h"
#include "engine/Notifications.h"
#include "engine/Screen.h"
#include "features/chat/CCChatDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/npc_team.h"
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
    void follow(const std::string& link) {
        if (!stage.shows("CCChatDialog")) open("CCChatDialog");
        static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback(link);
        stage.settle();
    }
};

TEST_F(ChatLinks, TheCardOfATappedLinkReplacesThePreviousCard) {
    const struct {
        const char *link, *shows;
    } cases[] = {
        {"event:3,5001,2,7,60,1.5,0", "Steel glaive"},
        {"event: 3,5001,1,7,60,1.5,0,0,0,0", "Bronze sword"},
        {"event:10,2,Guan Lie,40,1,0,0,0,90,80,70,1.2,1.3,1.4,0,300,5,5,5", "Guan Lie40 lv"},
        {"event:26,2,5", "Ruby"},
        {"event:30,22,250", "Red hare"},
        {"event:25,3,1", "Jade turtle"},
    };
    const char* before = nullptr;
    for (const auto& [link, shows] : cases) {
        follow(link);
        EXPECT_TRUE(stage.shows(shows)) << link;
        EXPECT_FALSE(before && stage.shows(before)) << link;
        before = shows;
    }
    stage.tap(CCPoint{400, 300});  // beside the card
    stage.frame();
    EXPECT_FALSE(stage.shows("Jade turtle"));
    follow("event:25,1001,3");
    EXPECT_TRUE(stage.shows("Golden wolf Lv3"));
}

TEST_F(ChatLinks, ASharedItemShowsItsExtraAttributes) {
    open("CCIntensifyDialog");
    stage.server("for _, item in ipairs(player.items) do item.extra = { 41, 17, 23 } end");
    tap("Show"), tap("Country");
    open("CCChatDialog");
    tap("[Heaven's blade]");
    for (const char* number : {"+41", "+17", "+23"}) EXPECT_TRUE(stage.shows(number)) << number;
}

TEST_F(ChatLinks, InvalidLinksLeaveTheOpenCardUnchanged) {
    follow("event:26,2,5");
    for (const char* link : {"",
                             ",",
                             ":",
                             "event:",
                             "event:3",
                             "event:3,1,99999,1,1,1,1",
                             "event:3,1,-1,nan,inf,1e999,-1e999",
                             "event:10,2",
                             "event:10,999999,x,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1",
                             "event:25,99,1",
                             "event:25,3,1,1",
                             "event:26,99,1",
                             "event:30,99,1",
                             "event:  30,22,1",
                             "event:99,1,1",
                             "event:6,",
                             "event:6,http://host/BattleReport/../../x",
                             "event:6,http://host/a/BattleReport/12",
                             "event:6,http://me@host/BattleReport/12",
                             "event:7,0123456789012345678901234567890",
                             "event:27,/12",
                             "18,1",
                             "21,1,1,1,1,1,1,1",
                             "19"}) {
        follow(link);
        EXPECT_TRUE(stage.shows("Ruby")) << link;
    }
    follow("event:10,2,x,999999999,999999999,1,1,1,1e300,1,1,1e300,1e300,nan,999999999,999999999,1,1,1");
    // The link contains 1e300, which doesn't fit into an `int`. An unchecked conversion could show INT32_MIN.
    EXPECT_FALSE(stage.shows(to_str(INT32_MIN)));
    follow("event:30,22,-999999999999");
    EXPECT_TRUE(stage.shows("0 stars"));
}

TEST_F(ChatLinks, BattleReportsAreLoadedOnlyFromHostsThatTheServerNamed) {
    MyThread::REPORT_IP = "own";
    // All these messages name a host.
    stage.server(R"(
        send(S_2_C_PEER_STATE, u8(1), text(30, 's2'), text(48, 'South'), text(60, 'south.host'))
        send(S_2_C_ATHLETICS_STATUS, u8(0), u8(0), text(60, 'arena.host'))
        send(S_2_C_TOURNAMENT_BATTLE_RESULT, u16(1), text(30), u64(7), text(60, 'league.host:5280'))
        send(S_2_C_TOURNAMENT_LOAD_LOG, u16(1), text(48), u64(0), text(36), u16(0), u32(0), u32(0), text(48), u16(0), u64(7), u32(0),
             text(60, 'log.host'))
        send(S_2_C_CITY_DEFENSE_BATTLE_STATE, u8(0), text(60, 'city.host')))");
    stage.settle();
    const struct {
        const char *link, *host, *id;
    } cases[] = {
        {"event:7,http://south.host/BattleReport/14,Zhao,Cao", "south.host", "14"},
        {"event:8,12ab", "own", "12ab"},
        {"event:8,http://south.host:5280/BattleReport/13", "south.host", "13"},
        {"event:8,http://arena.host:5280/BattleReport/15", "arena.host", "15"},
        {"event:6,http://league.host:5280/BattleReport/20", "league.host", "20"},
        {"event:6,http://log.host:5280/BattleReport/21", "log.host", "21"},
        {"event:6,http://city.host:5280/BattleReport/22", "city.host", "22"},
        {"event:8,http://own/BattleReport/16", "own", "16"},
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
    // This link plays two recordings: first the duel, then the battle.
    follow("event:27,/15,http://arena.host/BattleReport/16");
    Notifications::shared().post("CChallengeBattleSence::menuCloseCallback");
    stage.frame();
    EXPECT_EQ(GlobelValue::s_athleticsReportIdMap["16"], "15");
    EXPECT_EQ(GlobelValue::reportId, "16");
    EXPECT_TRUE(stage.shows("CCPersonerBattleScene"));
}

// The player who follows an invitation first asks the server about the team. These are the replies.
// An invitation begins with 18 if it leads to a team in a campaign, with 19 for a team in the prison, and with 20 for a
// city battle. In the first kind, campaign and team are the second and the fourth number.
using Team = Protocol::Packet_S2C_QueryNpcMutiBattle;
const std::string toTeam78 = "18,2,s1,78,2,1,1,1", toCityBattle = "20,1,1,1";
constexpr Team teamOfTwo{.status = 1, .playerCount = 2};
std::string onQuery(const Team& team) {
    return on(C_2_S_MUTI_NPC_BATTLE_QUERY, sends(S_2_C_MUTI_NPC_BATTLE_QUERY, team));
}

TEST_F(ChatLinks, AnInvitationShowsWhyTheTeamCannotBeJoined) {
    const std::string campaign = "18,2,Xun Bai,9876543210,2,1,1,1";
    const Team gone{.status = 0, .playerCount = 1}, open{.status = 1, .playerCount = 1}, full{1, 3}, notAllowed{2, 1};
    const struct {
        std::string link;
        int level;
        Team team;
        const char* told;
    } cases[] = {
        {campaign, 30, notAllowed, "You may not join this team"},
        {campaign, 30, gone, "The team is full or has left"},
        {campaign, 30, full, "The team is full or has left"},
        {"18,999,x,1,2,1,1,1", 30, open, "There is no such campaign"},
        {"19,2,x,007", 90, gone, "The prison is still closed to you"},
        {toCityBattle, 80, gone, "You need a main building of level 81 for this battle"},
    };
    for (const auto& [link, level, team, told] : cases) {
        GlobelValue::buildings[0]->level = uint16_t(level);
        stage.server(onQuery(team));
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.frame();
        follow(link);
        EXPECT_TRUE(stage.shows(told)) << link << " " << int(team.status);
        EXPECT_FALSE(GlobelValue::m_chatAutoJoinTeam) << link;
    }
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_QueryMutiNpcBattle>().campaignId, 999u);
}

TEST_F(ChatLinks, AnInvitationLeadsToTheTeamsCampaign) {
    const std::string campaign = "18,2,Xun Bai,9876543210,2,1,1,1";
    stage.server(onQuery(teamOfTwo));
    follow(campaign);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_QueryMutiNpcBattle>().teamId, 9876543210u);
    EXPECT_TRUE(stage.shows("CCGameCampainSence"));
    EXPECT_EQ(GlobelValue::m_chatAutoJoinTeamStr[3], "9876543210");

    GlobelValue::createId = 5;  // as if the player had founded a team himself
    follow(campaign);
    expect({"You lead a team of your own"});
}

TEST_F(ChatLinks, AnInvitationToALockedCampaignIsRefused) {
    follow("18,2,s1,77,2,0,0,1");
    expect({"You may not join this team"});
    stage.server("table.insert(player.campaigns, 2)");
    follow("18,2,s1,77,2,0,0,1");
    EXPECT_TRUE(stage.shows("CCGameCampainSence"));
}

TEST_F(ChatLinks, ATappedInvitationLeadsToItsTeamEvenIfTheNextNeedsAHigherLevel) {
    open("CCChatDialog");
    stage.server(onQuery(teamOfTwo));
    stage.moveServer(0.5);
    auto* chat = static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node);
    chat->menuLinkCallback(toTeam78);
    chat->menuLinkCallback(toCityBattle);  // is refused, because the player's level is too low
    stage.settle();
    EXPECT_TRUE(stage.shows("CCGameCampainSence"));
    EXPECT_EQ(GlobelValue::m_chatAutoJoinTeamStr[3], "78");
}

TEST_F(ChatLinks, ClosingTheLobbyBeforeTheListOfTeamsArrivesCancelsTheInvitation) {
    open("CCChatDialog");
    stage.server(onQuery(teamOfTwo));
    stage.moveServer(2);
    static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback(toTeam78);
    for (int i = 0; i < 100 && !stage.shows("CCArmyGroupFightDialog"); ++i) stage.run(0.1f);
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
    GlobelValue::charInfo.orders = 0;
    follow("18,2,s1,999,2,1,1,1");
    const std::string gone = "The team is full or has left";
    for (int i = 0; i < 40 && !stage.shows(gone); ++i) stage.run(0.1f);
    expect({"CCArmyGroupFightDialog", gone.c_str()});
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // this box would offer him a military order, which he lacks
}

TEST_F(ChatLinks, APlayerWhoAlreadyWaitsInATeamCannotJoinAnotherByInvitation) {
    GlobelValue::buildings[0]->level = 90;
    GlobelValue::s_cityBattleWaitPlayerList.players.resize(1);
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
