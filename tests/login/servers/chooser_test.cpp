/*
 * Checks how a player picks a server and a role in CCExchangeServiverDialog, from the first list
 * of servers to the connection. The tests set the statics of User and the web answers, which are
 * pieces of Lua, then open the dialog, tap on what the simulated screen shows and read its texts.
 * Answers for the first load must be in place before the dialog opens; a later one counts for the
 * next request. Several tests then read the choice from User::s_loginname or User::s_serverInfo.
 */
#include "engine/Screen.h"
#include "login/LoginTest.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"
#include "support/BadWeb.h"
#include "ui/CCProgress.h"

namespace {

struct ServerChoice : LoginTest {
    ServerChoice() {
        // The web service holds the md5 of the same password, so this player can log in. A test
        // for a wrong password has to change s_vornPw before open().
        User::s_vornId = "zhao", User::s_vornPw = "secret";
        answer("accounts.zhao = { secret = md5('secret'), roles = {} }");
    }
    // Opens the list of servers, without bulletins.
    void open(bool onLoginRoad = true) {
        auto* dialog = addToScene(make<CCExchangeServiverDialog>(true, true));
        // The call matters although it passes null: it puts the dialog on the road to the login.
        // Without it the dialog acts as during the game, where a failed list closes it instead of
        // leading to the account dialog.
        if (onLoginRoad) dialog->setNewLoginLayer(nullptr);
        stage.run(0.6f);  // just after the wait for the list, a button could ignore taps where the last test has tapped
    }
    // Each row is a Lua table that starts with the server id, the login name, the name of the role
    // and its level. Two rows with the same server id give two roles on one server.
    void roles(const std::string& rows) {
        answer("page('/restnew/server', function() return { " + rows + " }, { ErrorCode = 1000 } end)");
    }
    CCPoint placeOf(const char* text) const { return Stage::find(text).middle; }
};

// The cases also fix what wins if several things apply. A server that doesn't take this client
// shows just (不兼容), even with state 1 and classic 1. A message from the server replaces the
// standard text of state 2. The unknown state 7 counts as open.
TEST_F(ServerChoice, AServerUnderMaintenanceShowsItsStateAndCannotBeChosen) {
    const struct {
        const char *state, *takesThisClient, *message, *classic, *tag, *refusal;
    } cases[] = {
        {"0", "1", "", "0", "", ""},
        {"0", "1", "", "1", "(怀旧)", ""},
        {"1", "1", "", "0", "(停服)", "newlogin.login.error.text2"},
        {"2", "1", "", "0", "(维护)", "newlogin.login.error.text3"},
        {"2", "1", "Back at noon", "0", "(维护)", "Back at noon"},
        {"1", "0", "", "1", "(不兼容)", "newlogin.login.error.text1"},
        {"7", "1", "", "0", "", ""},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.state) + one.takesThisClient + one.message + one.classic);
        // These statics outlive the dialog, so the servers and the selection of the previous case
        // would still be there.
        User::s_gameServerList.clear();
        User::s_serverInfo = {};
        listServers(record("1", "First"),
                    record("2", "Second", one.state, one.takesThisClient, one.message, one.classic));
        open();
        stage.run(0.3f);
        // Joins the texts in brackets, so a tag on First or a second tag on Second fails the
        // comparison too.
        std::string tags;
        for (const std::string& text : stage.texts())
            if (text.starts_with("(")) tags += text;
        EXPECT_EQ(tags, one.tag);
        stage.tap("Second");
        stage.run(0.2f);
        // A refusal is either the key of a text or the server's own words. For such words game_str
        // finds nothing, and they are compared as they are. An empty result means that the server
        // can be chosen.
        const std::string text = game_str(one.refusal).empty() ? one.refusal : game_str(one.refusal);
        EXPECT_TRUE(text.empty() || stage.shows(text));
        EXPECT_EQ(stage.shows(game_str("newlogin.servicer.preservicer") + "Second"), text.empty());
        // Removes the dialog with its texts. Otherwise the next case would also collect the tags
        // of this one.
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.frame();
    }
}

TEST_F(ServerChoice, ThePlayerEntersWithTheLoginNameOfHisRole) {
    roles("{ '1', 'zhao.1', 'Zhao Yun', '42', '2', '0' }");
    open();
    EXPECT_TRUE(stage.shows("d445.png"));
    EXPECT_FALSE(stage.shows("New"));
    EXPECT_TRUE(stage.shows("Zhao Yun"));
    stage.tap("d445.png");
    // The account is called zhao, but the name to log in with comes from the row of the role.
    EXPECT_EQ(User::s_loginname, "zhao.1");
    EXPECT_EQ(User::s_serverInfo[GameServerInfo::Name], "Red Cliffs");
    server.accept();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

// If the player has changed his password on another device, the game must tell him that the password is wrong. It must
// not treat him as a new player.
TEST_F(ServerChoice, APlayerWithAnOutdatedPasswordIsNotTreatedAsNew) {
    User::s_vornPw = "old";
    open();
    EXPECT_FALSE(stage.shows("New"));
    EXPECT_TRUE(stage.shows(game_str("newlogin.accorpserror")));
}

// With this flag the card New stands beside the existing roles. Without it, two roles on the
// server leave no such card.
TEST_F(ServerChoice, InOneEditionANewRoleGetsANewLoginName) {
    GlobelValue::current_chanel_flag = "kepvinq";
    // Starts with the name of an existing role, so the last check proves that new7 has replaced
    // it.
    User::s_loginname = "zhao.1";
    stage.device.answers["getNewAccountInfo"] = "new7";
    roles("{ '1', 'zhao.1', 'Zhao', '9', '0', '0' }, { '1', 'zhao.2', 'Zilong', '12', '3', '0' }");
    open();
    EXPECT_LT(placeOf("Zilong").x, placeOf("Zhao").x);  // sorted by level
    EXPECT_LT(placeOf("Zhao").x, placeOf("New").x);
    stage.tap("d446.png");
    EXPECT_EQ(User::s_loginname, "new7");
}

TEST_F(ServerChoice, AFifthCardIsStillOnTheScreen) {
    // The cards are new1, new2, new3, Zhao and New, which makes five. The tap on d446.png must
    // still reach New.
    GlobelValue::current_chanel_flag = "kepvinq";
    stage.device.answers["getAccountInfo"] = "";
    Identity::use("", "");  // a guest has made the first three roles
    // The values have the same order as a row in roles(), so these are roles of level 1 on server
    // 1.
    for (const char* name : {"new1", "new2", "new3"}) Identity::plays({{"1", name, name, "1", "1", "0"}});
    Identity::use("zhao", "secret");
    roles("{ '1', 'zhao.1', 'Zhao', '9', '0', '0' }");
    stage.device.answers["getNewAccountInfo"] = "new7";
    open();
    EXPECT_TRUE(stage.shows("new1") && stage.shows("new3"));
    stage.tap("d446.png");
    EXPECT_EQ(User::s_loginname, "new7");
}

// Zilong has level 12 and stands before Zhao with level 9. If the game took the first card instead
// of the tapped one, the login name would be zhao.2.
TEST_F(ServerChoice, TheSecondRoleOnAMergedServerCanBeChosen) {
    roles("{ '1', 'zhao.1', 'Zhao', '9', '0', '0' }, { '1', 'zhao.2', 'Zilong', '12', '3', '0' }");
    open();
    EXPECT_LT(placeOf("Zilong").x, placeOf("Zhao").x);
    EXPECT_FALSE(stage.shows("New"));
    stage.tap("d443.png");  // the emblem of Zhao
    EXPECT_EQ(User::s_loginname, "zhao.1");
}

// During the game a new role cannot simply connect, as it does on the login road. The tap must
// lead to the scene that logs in again.
TEST_F(ServerChoice, CreatingANewRoleDuringTheGameLogsInAgain) {
    open(false);
    stage.tap("d446.png");
    EXPECT_TRUE(dynamic_cast<CCGameChanglePlayerSence*>(stage.scene()));
}

TEST_F(ServerChoice, TheLastUsedServersAreListedFirst) {
    User::s_isLogined = true;
    // Five servers are remembered, but the list has no place for the fifth. The first one is
    // selected.
    for (const char* id : {"1", "2", "3", "4", "5"}) User::s_lastLoginData.push_back({{id, std::string("Last") + id}});
    open();
    EXPECT_TRUE(stage.shows(game_str("newlogin.servicer.preservicer") + "Last1"));
    EXPECT_FALSE(stage.shows("Last5"));
    // A larger y is higher on the screen, so the remembered servers stand above the loaded ones.
    EXPECT_GT(placeOf("Last4").y, placeOf("Red Cliffs").y);
    EXPECT_FALSE(stage.shows("(正常)"));  // the state of these servers is unknown
}

TEST_F(ServerChoice, TheLastPlayedServerIsSelectedWhenTheListOpens) {
    User::s_isLogined = true;
    listServers(record("1", "Red Cliffs"), record("2", "Yellow River"));
    // Red Cliffs comes first in both lists, so only the id 2 stored on the device can lead to
    // Yellow River.
    User::s_lastLoginData = {{{"1", "Red Cliffs"}}, {{"2", "Yellow River"}}};
    stage.device.answers["getVornId"] = "zhao";
    stage.device.answers["getServerId"] = "2";
    open();
    EXPECT_TRUE(stage.shows(game_str("newlogin.servicer.preservicer") + "Yellow River"));
}

TEST_F(ServerChoice, APlayerCanEnterAnotherServerAfterAFailedConnection) {
    // This record must be made while the old server exists, because it has to keep the old port.
    // The record of Yellow River is made later and gets the new one.
    const std::string silent = record("1", "Red Cliffs");
    // The new server is built in the place of the old one, so the fixture destroys it at the end
    // like the original member. Nothing may use server between these two lines.
    server.~GameServer();
    new (&server) GameServer;  // a server on another port, so the old port doesn't answer
    listServers(silent, record("2", "Yellow River"));
    open();
    stage.tap("d446.png");
    EXPECT_TRUE(stage.until([this] { return stage.shows(game_str("newlogin.linkerror")); }));
    stage.tap("OK");
    EXPECT_TRUE(stage.shows("New"));
    EXPECT_FALSE(stage.shows("CCProgress"));
    stage.tap("Yellow River");
    stage.run(0.3f);
    stage.tap("d446.png");
    server.accept();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

TEST_F(ServerChoice, IfTheListCannotBeLoadedTheAccountDialogOpens) {
    const std::string noServer = game_str("newlogin.servicer.getrecerror"), noList = game_str("pretext.login.text12");
    // A failed request, status 503 and a page of HTML all count as no answer from the service. An
    // empty table is a proper answer without servers and has its own text.
    for (const auto& [reply, text] : {std::pair("'', {}, -1", noServer),
                                      {"'', {}, 503", noServer},
                                      {"'<html></html>'", noServer},
                                      {"{}", noList}}) {
        SCOPED_TRACE(reply);
        answer(std::string("page('/restnew/mobileserverex', function() return ") + reply + " end)");
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.frame();
        open();
        EXPECT_TRUE(stage.shows(text));
        EXPECT_FALSE(CCProgress::isOpen() || stage.shows("New"));
        stage.run(0.4f);  // until the player has seen the message
        stage.tap("OK");
        stage.run(0.5f);
        EXPECT_TRUE(stage.shows("CCLoginAccountDialog"));
    }
    // The button "Back" loads the list again.
    listServers(record("1", "Red Cliffs"));
    stage.tap(game_str("newlogin.back").c_str());
    stage.run(1);
    EXPECT_TRUE(stage.shows("Red Cliffs"));
}

// The game knows the player's last server, but neither its roles nor other servers.
TEST_F(ServerChoice, AnEmptyListOfServersIsLoadedAgain) {
    User::s_serverInfo = {{"1", "Red Cliffs"}};
    User::s_isLogined = true;
    // Closes up to five message boxes, one every half second. If there is none, it still lets 2.5
    // seconds pass, in which the game can load.
    const auto readBoxes = [this] {
        for (int box = 0; box < 5; ++box, stage.run(0.5f))
            if (stage.shows("OK")) stage.tap("OK");
    };
    {
        // The service stays silent until the end of this block. The second readBoxes() then gives
        // the game time to ask again.
        const BadWeb list("/restnew/", BadWeb::Silence);
        open();
        readBoxes();
    }
    readBoxes();
    EXPECT_TRUE(stage.shows("Red Cliffs"));
    // New appears only after the roles have been loaded, so this checks the second request too.
    EXPECT_TRUE(stage.shows("New"));
}

TEST_F(ServerChoice, InTheGameTheDialogClosesIfTheListCannotBeLoaded) {
    answer("page('/restnew/mobileserverex', function() return '', {}, -1 end)");
    open(false);
    stage.tap("OK");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCExchangeServiverDialog"));
    EXPECT_FALSE(stage.shows("CCLoginAccountDialog"));
}

// The player may have a role on this server, so a failure must not look like an empty list of
// roles. Tapping the server again has to repeat the request.
TEST_F(ServerChoice, IfTheRolesCannotBeLoadedNoNewRoleIsOffered) {
    answer("page('/restnew/server', function() return '', {}, -1 end)");
    open();
    EXPECT_FALSE(stage.shows("New"));
    EXPECT_TRUE(stage.shows(game_str("newlogin.linkerror")));
    stage.tap("OK");
    roles("{ '1', 'zhao.1', 'Zhao Yun', '42', '2', '0' }");
    stage.tap("Red Cliffs");
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("Zhao Yun"));
}

TEST_F(ServerChoice, OnlyTheRolesOfTheLastSelectedServerAreShown) {
    listServers(record("1", "First"), record("2", "Second"));
    // The reply repeats the id from the request, so a card tells which request it belongs to:
    // server 2 gives Zhao 2.
    answer("page('/restnew/server', function(request) local id = request.query.server_id " +
           std::string("return { { id, 'zhao.' .. id, 'Zhao ' .. id, '9', '0', '0' } }, { ErrorCode = 1000 } end)"));
    open();
    User::s_bindServerInfo.clear();
    for (int i = 0; i < 20; ++i) http.getTopInfo();  // keeps the web client busy, as a slow service does
    stage.tap("Second");
    CCProgress::closeProgress();  // as after 30 seconds, when the wait indicator closes by itself
    stage.tap("First");
    // Looks at each frame, because a late reply for Second could show its role for a moment before
    // the one for First replaces it.
    for (int frames = 0; frames < 40; ++frames) {
        stage.frame();
        EXPECT_FALSE(stage.shows("Zhao 2")) << frames;
    }
    EXPECT_TRUE(stage.shows("Zhao 1"));
    EXPECT_FALSE(CCProgress::isOpen());
}

// The game must remember the server that the player has entered. Otherwise it would use another one for his payments,
// and after a lost connection.
TEST_F(ServerChoice, ALateListOfServersDoesNotChangeTheEnteredServer) {
    // Third has state 1, so the tap on it is refused with a box and Second stays selected.
    listServers(record("1", "First"), record("2", "Second") + ", " + record("3", "Third", "1"));
    open();
    stage.tap("Second");
    stage.run(0.5f);
    for (int i = 0; i < 20; ++i) http.getTopInfo();  // keeps the web client busy, as a slow service does
    stage.tap("Third");
    stage.tap("OK");
    stage.run(0.1f);
    stage.tap("d446.png");
    EXPECT_EQ(User::s_serverInfo[GameServerInfo::Id], "2");
    server.welcome();
    stage.run(1);
    // Makes sure that the late replies have arrived. Otherwise the last check could pass before
    // they had a chance to change the server.
    EXPECT_FALSE(http.isBusy());
    EXPECT_EQ(User::s_serverInfo[GameServerInfo::Id], "2");
}

TEST_F(ServerChoice, TheNewsOpensTogetherWithTheListOfServers) {
    answer(
        "page('/mobileapi/getBulletinInfo', function() return { code = 0, data = { { classid = '2', content = "
        "'Welcome' } } } end)");
    // The second argument is false here, which lets the bulletins open. The helper open() passes
    // true and would suppress them.
    addToScene(make<CCExchangeServiverDialog>(true, false));
    stage.run(0.5f);
    EXPECT_TRUE(stage.shows("Welcome"));
    stage.tap("Close");
    EXPECT_FALSE(stage.shows("CCGameStateNotice"));
    EXPECT_TRUE(stage.shows("Red Cliffs"));
}

}  // namespace
