// Stories over several days: the device and the account service keep what has happened before.
#include "app/DeviceRoles.h"
#include "login/LoginTest.h"
#include "login/road/CCGameEnter.h"
#include "net/messages/character.h"
#include "support/BadWeb.h"

namespace {

// As long as it exists, no request to bind a role reaches the account service.
struct NoBinding {
    const std::function<WebReply(const WebRequest&)> good = Transfer::standIn;
    NoBinding() {
        Transfer::standIn = [this](const WebRequest& one) { return one.method == "PUT" ? WebReply() : good(one); };
    }
    ~NoBinding() { Transfer::standIn = good; }
};

struct SavedRoles : LoginTest {
    SavedRoles() {
        listServers(record("1", "Red Cliffs"), record("2", "Yellow River"));
        CCGameHttp::s_getGameNoticeReponse = true;  // no bulletins
        for (const char* key : {"getAccountInfo", "getVornId", "getVornPw", "getServerId"}) remember(key, "");
    }
    void remember(const char* key, const std::string& value) { stage.device.answers[key] = value.c_str(); }
    // Logs in with the account of the channel, or as a guest.
    void logIn(const std::string& account) {
        User::s_vornId = account;
        User::s_vornPw = account.empty() ? "" : DeviceRoles::channelPassword(account);
        if (!account.empty())
            answer("accounts." + account + " = accounts." + account + " or { secret = md5('" + User::s_vornPw +
                   "'), roles = {} }");
    }
    // Logs in with an account whose name and password the player has chosen.
    void logInByHand(const std::string& account) {
        logIn(account);
        User::s_vornPw = "secret";
        answer("accounts." + account + ".secret = md5('secret')");
    }
    void makeRole(const std::string& serverId, const std::string& loginName, const std::string& roleName) {
        User::s_serverInfo = {{serverId}};
        User::s_loginname = loginName;
        LoginRoad::makesRole(roleName);
        answer("table.insert(guestRoles, { '" + serverId + "', '" + loginName + "', '" + roleName +
               "', '1', '1', '0' })");
        GlobelValue::accinfo.roleName = roleName;
        LoginRoad::keepAccount();
        stage.run(0.3f);
    }
    // The channel has logged the player in, but the game could not register his account.
    void makeRoleUnregistered(const std::string& account, const std::string& roleName) {
        logIn("");
        remember("getAccountInfo", account);
        makeRole("1", account, roleName);
    }
    void startNextDay() {
        MyThread::disConnectSocket();
        User::s_vornId = User::s_vornPw = User::s_loginname = User::s_serverId = "";
        User::s_serverInfo = {};
        for (auto* list : {&User::s_lastLoginData, &User::s_gameServerList, &User::s_recommondServerList})
            list->clear();
        LoginRoad::forgetLogin();
        stage.asked.clear();
        show<CCGameEnter>();
        stage.run(1);
    }
    bool hasRole(const char* server, const char* roleName) {
        stage.tap(server);
        stage.run(0.5f);
        return stage.shows(roleName);
    }
};

TEST_F(SavedRoles, AreAddedToTheAccountOnTheNextDayIfTheFirstTryFailed) {
    logIn("zhao");
    {
        const NoBinding unanswered;
        makeRole("1", "zhao", "Zhao");
        makeRole("2", "new2", "Yun");
    }
    startNextDay();
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    EXPECT_TRUE(hasRole("Yellow River", "Yun"));
    EXPECT_EQ(stage.atServer("#accounts.zhao.roles"), "2");
}

TEST_F(SavedRoles, ARoleCanBeChosenEvenIfAddingItToTheAccountFails) {
    logIn("zhao");
    const NoBinding unanswered;
    makeRole("1", "new2", "Yun");
    startNextDay();
    User::s_loginname.clear();
    stage.tap("d443.png");
    EXPECT_EQ(User::s_loginname, "new2");
}

// A guest has no account on his first day. If he leaves the game through its menu, the channel deletes his login name.
TEST_F(SavedRoles, AGuestFindsAllRolesOnTheNextDay) {
    GlobelValue::current_chanel_flag = "kepvinq";  // allows several roles on a server
    logIn("");
    makeRole("1", "new1", "Zhao");
    makeRole("1", "new2", "Yun");
    for (int day = 2; day < 4; ++day) {
        SCOPED_TRACE(day);
        remember("getAccountInfo", "");
        startNextDay();
        EXPECT_TRUE(stage.shows("Zhao") && stage.shows("Yun"));
        User::s_loginname = "new1";
        LoginRoad::keepAccount();
    }
}

// The account service didn't answer on the first day, so the game could not register the channel's account.
TEST_F(SavedRoles, AGuestsRoleIsAddedToTheAccountCreatedLater) {
    logIn("");
    makeRole("2", "zhao", "Zhao");
    startNextDay();
    EXPECT_TRUE(hasRole("Yellow River", "Zhao"));
    EXPECT_FALSE(stage.shows("New"));
    EXPECT_EQ(stage.atServer("#accounts.zhao.roles"), "1");
}

TEST_F(SavedRoles, AGuestStillFindsHisRoleAfterLoggingInWithAnAccount) {
    logIn("");
    makeRole("1", "new1", "Zhao");
    logIn("wen");
    makeRole("2", "new2", "Wen");
    startNextDay();
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    EXPECT_TRUE(stage.shows("New"));
}

TEST_F(SavedRoles, ADeletedRoleDoesNotComeBack) {
    for (const bool isWholeAccount : {false, true}) {
        SCOPED_TRACE(isWholeAccount);
        logIn("zhao");
        makeRole("1", "new2", "Yun");
        isWholeAccount ? http.deleteRole() : http.deleteGameRole("zhao", "new2", "1");
        stage.run(0.2f);
        answer("page('/restnew/server', function() return '', { ErrorCode = 1001 } end)");
        startNextDay();
        EXPECT_TRUE(stage.shows("New"));
        EXPECT_FALSE(stage.shows("Yun"));
    }
}

TEST_F(SavedRoles, ARoleOnARemovedServerIsNotAddedToTheAccount) {
    logIn("zhao");
    {
        const NoBinding unanswered;
        makeRole("2", "new2", "Yun");
    }
    listServers(record("1", "Red Cliffs"));
    startNextDay();
    EXPECT_TRUE(stage.shows("New"));
    EXPECT_EQ(std::ranges::count(stage.asked, "PUT", &WebRequest::method), 0);
}

// Older versions have stored marks for the last role. The first one means that it was made on this device.
TEST_F(SavedRoles, ARoleMissingFromTheAccountIsListedOnlyIfMadeOnThisDevice) {
    for (const char* mark : {"ownedBy/zhao", "playedBy/zhao"}) {
        SCOPED_TRACE(mark);
        logIn("zhao");
        answer("accounts.zhao.roles = {} guestRoles = { { '2', 'new2', 'Yun', '1', '1', '0' } }");
        stage.device.answers.erase("getDayOnelieTime(deviceRoles)");
        stage.device.answers["getValuePreferences"] = 0;
        stage.device.answers[std::string("getValuePreferences(") + mark + ")"] = 1;
        for (const auto& [key, value] :
             {std::pair("getVornId", "zhao"), {"getAccountInfo", "new2"}, {"getServerId", "2"}})
            remember(key, value);
        remember("getVornPw", User::s_vornPw);
        startNextDay();
        EXPECT_EQ(User::s_vornId, "zhao");
        EXPECT_EQ(hasRole("Yellow River", "Yun"), mark == std::string("ownedBy/zhao"));
        stage.device.answers.erase(std::string("getValuePreferences(") + mark + ")");
    }
}

// The channel logs the player in at each start, but he has registered another account by hand.
TEST_F(SavedRoles, ThePlayerCanReturnFromTheAppStoresAccountToHisOwn) {
    logInByHand("wen");
    makeRole("1", "new2", "Wen");
    remember("getAccountInfo", "traveller");
    startNextDay();
    EXPECT_EQ(User::s_vornId, "traveller");
    stage.tap("c52_1.png");
    stage.run(0.5f);
    stage.tap(game_str("newlogin.startgame").c_str());
    stage.run(0.5f);
    EXPECT_EQ(User::s_vornId + " " + User::s_loginname, "wen new2");
}

TEST_F(SavedRoles, AfterChangingTheAppStoreAccountOnlyTheNewAccountsRoleIsShown) {
    logIn("li");
    makeRole("1", "new9", "Li");
    logIn("zhao");
    makeRole("1", "new2", "Zhao");
    remember("getAccountInfo", "li");
    LoginRoad::changeChannelAccount();
    stage.run(2);
    EXPECT_TRUE(stage.shows("Li"));
    EXPECT_FALSE(stage.shows("Zhao"));
}

// The device shows that the channel's account is new, so the account service isn't needed for this.
TEST_F(SavedRoles, AreHiddenFromAnotherAppStoreAccountEvenIfARequestFails) {
    logIn("zhao");
    makeRole("1", "zhao", "Zhao");
    remember("getAccountInfo", "li");
    {
        const BadWeb roles("/restnew/server?", BadWeb::HotelPage);
        startNextDay();
    }
    EXPECT_EQ(User::s_vornId, "li");
    stage.tap("OK");
    EXPECT_FALSE(hasRole("Red Cliffs", "Zhao"));
    EXPECT_TRUE(stage.shows("New"));
}

// In the following tests, the channel logs two players in on the same device.
TEST_F(SavedRoles, TwoPlayersOnOneDeviceSeeOnlyTheirOwnRoles) {
    makeRoleUnregistered("zhao", "Zhao");
    remember("getAccountInfo", "li");
    startNextDay();
    EXPECT_FALSE(hasRole("Red Cliffs", "Zhao"));
    makeRole("1", "li", "Li");
    remember("getAccountInfo", "zhao");
    startNextDay();
    EXPECT_EQ(User::s_vornId, "zhao");
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    EXPECT_FALSE(stage.shows("Li"));
}

TEST_F(SavedRoles, AnAccountGetsOnlyItsOwnersRoleEvenIfTwoGuestsHavePlayed) {
    makeRoleUnregistered("zhao", "Zhao");
    makeRoleUnregistered("li", "Li");
    startNextDay();
    EXPECT_EQ(stage.atServer("#accounts.li.roles .. accounts.li.roles[1][3]"), "1Li");
}

TEST_F(SavedRoles, IfTheLoginFailsThePlayerStillSeesOnlyHisOwnRole) {
    logIn("zhao");
    makeRole("1", "new1", "Zhao");
    logIn("li");
    makeRole("1", "li", "Li");
    remember("getAccountInfo", "zhao");
    const BadWeb logins("/restnew/player", BadWeb::HotelPage);
    startNextDay();
    EXPECT_FALSE(stage.shows("Welcome, li"));
    stage.tap("Red Cliffs");
    stage.run(0.5f);
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    EXPECT_FALSE(stage.shows("Li"));
}

// The name of the channel's account belongs to somebody else at the account service, so the game can't register it.
struct AccountNameIsTaken : SavedRoles {
    AccountNameIsTaken() {
        answer("accounts.zhao = { secret = 'another', roles = {} }");
        makeRoleUnregistered("zhao", "Zhao");
    }
};

TEST_F(AccountNameIsTaken, ThePlayerFindsHisRoleAfterAnotherHasUsedTheDevice) {
    for (const bool isSwitchedInTheGame : {false, true}) {
        SCOPED_TRACE(isSwitchedInTheGame);
        logIn("li");
        makeRole("1", "li", "Li");
        remember("getAccountInfo", "zhao");
        if (isSwitchedInTheGame) {
            LoginRoad::changeChannelAccount();
            stage.run(2);
        } else {
            startNextDay();
        }
        stage.tap("Red Cliffs");
        stage.run(0.5f);
        EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    }
}

TEST_F(AccountNameIsTaken, ThePlayerKeepsHisRoleIfHeRegistersAnotherAccount) {
    logInByHand("wen");
    makeRole("2", "new2", "Wen");
    startNextDay();
    stage.tap("Yellow River");
    stage.run(0.5f);
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
}

// The login scene is for the player's own account, but the channel has logged him in with another one.
TEST_F(SavedRoles, ANewRoleDoesNotGetTheLoginNameOfAnotherAccount) {
    logIn("traveller");
    makeRole("2", "traveller", "Li");
    logInByHand("wen");
    makeRole("1", "new2", "Wen");
    remember("getAccountInfo", "traveller");
    startNextDay();
    stage.tap("c52_1.png");
    stage.run(0.5f);
    stage.tap("Red Cliffs");
    stage.run(0.5f);
    EXPECT_FALSE(hasRole("Yellow River", "Li"));
    stage.tap("New");
    stage.run(0.5f);
    EXPECT_EQ(User::s_vornId, "wen");
    EXPECT_NE(User::s_loginname, "traveller");
}

TEST_F(SavedRoles, AreHiddenFromTheNextAccountEvenIfTheReplyIsLate) {
    logIn("zhao");
    makeRole("1", "zhao", "Zhao");
    LoginRoad::forgetLogin();
    manager.getServerPlayers({{"1"}}, [](const std::vector<GameBindPlayerInfo>&, int32_t) {});
    logIn("li");
    size_t count = 99;
    manager.getServerPlayers({{"1"}}, [&](const std::vector<GameBindPlayerInfo>& all, int32_t) { count = all.size(); });
    stage.run(1);
    EXPECT_EQ(count, 0);
}

}  // namespace
