// Stories over several days: the device and the account service keep what has happened before.
#include "state/Identity.h"

#include "login/LoginTest.h"
#include "login/road/CCGameEnter.h"
#include "net/messages/character.h"
#include "support/BadWeb.h"

namespace {

// As long as it exists, no request to bind a role reaches the account service.
struct NoBinding {
    // Initialised before the constructor's body replaces `standIn`, so it keeps the former
    // function. The lambda below captures `this`, so the object must stay where it is.
    const std::function<WebReply(const WebRequest&)> good = Transfer::standIn;
    NoBinding() {
        // A PUT gets an empty reply and changes nothing at the service, while other requests pass
        // through to `good`. Logins and lists of roles thus still work.
        Transfer::standIn = [this](const WebRequest& one) { return one.method == "PUT" ? WebReply() : good(one); };
    }
    // Without this, later requests would call a lambda whose object is gone.
    ~NoBinding() { Transfer::standIn = good; }
};

// A test logs somebody in, makes or plays roles, and lets startNextDay begin the game anew. What
// lasts from day to day is the device's answers and the service's accounts, since startNextDay
// clears the login data in memory.
struct SavedRoles : LoginTest {
    SavedRoles() {
        listServers(record("1", "Red Cliffs"), record("2", "Yellow River"));
        CCGameHttp::s_getGameNoticeReponse = true;  // no bulletins
        // Empties the saved login, so that a test begins as a guest on a fresh device unless it
        // sets something else.
        for (const char* key : {"getAccountInfo", "getVornId", "getVornPw", "getServerId"}) remember(key, "");
    }
    void remember(const char* key, const std::string& value) { stage.device.answers[key] = value.c_str(); }
    std::string kept(const char* key) { return std::get<std::string>(stage.device.answers[key]); }
    // The Lua `or` leaves an existing account alone. A second logIn with the same name, as for li
    // in the tests of AccountNameIsTaken, thus keeps its roles.
    void addAccount(const std::string& name, const std::string& password) {
        answer("accounts." + name + " = accounts." + name + " or { secret = md5('" + password + "'), roles = {} }");
    }
    // Logs in with the account of the channel.
    void logIn(const std::string& account) {
        addAccount(account, account + Settings::get("channel_password_suffix"));
        remember("getAccountInfo", account);
        Identity::recognise();
    }
    // `isNew` stands for an account that has just been registered, which may take over a guest's
    // roles. With an older account the guest's role can be played, but isn't added to it.
    void logInByHand(const std::string& account, bool isNew = false) {
        addAccount(account, "secret");
        Identity::use(account, "secret");
        if (isNew) Identity::markNew();
        Identity::keep();
    }
    // Skips the game server: it sets what a login would leave in User and GlobelValue, then
    // keepAccount stores it. The pause lets the request that binds the role to the account finish.
    void playRole(const std::string& serverId, const std::string& loginName, const std::string& roleName) {
        User::s_serverInfo = {{serverId}};
        User::s_loginname = loginName;
        GlobelValue::accinfo.roleName = roleName;
        LoginRoad::keepAccount();
        stage.run(0.3f);
    }
    void makeRole(const std::string& serverId, const std::string& loginName, const std::string& roleName) {
        // The role must exist at the game server before it is played. It is put in `guestRoles`
        // only, and reaches an account's own list only if the game binds it.
        answer("table.insert(guestRoles, { '" + serverId + "', '" + loginName + "', '" + roleName +
               "', '1', '1', '0' })");
        playRole(serverId, loginName, roleName);
    }
    // Stores what an older version of the game has left on the device. It registered accounts like the channel's for
    // guests, too.
    void leaveOldValues(const std::string& account, const std::string& serverId, const std::string& roleName) {
        // Writes the saved values directly, without Identity, so the next start has nothing but
        // these four keys to go by. The role goes straight into the account's list.
        const std::string password = account + Settings::get("channel_password_suffix");
        addAccount(account, password);
        answer("accounts." + account + ".roles = { { '" + serverId + "', '" + account + "', '" + roleName +
               "', '9', '1', '0' } }");
        for (const char* key : {"getAccountInfo", "getVornId"}) remember(key, account);
        remember("getVornPw", password);
        remember("getServerId", serverId);
    }
    // If an account is given, the channel logs it in.
    void startNextDay(const std::string& account = "") {
        if (!account.empty()) remember("getAccountInfo", account);
        // Has the effect of ending the process: connection, login and lists go, the device's
        // answers stay. Clearing `asked` makes later counts of requests cover the new day only.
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
    void tap(const std::string& name) {
        stage.tap(name.c_str());
        stage.run(0.5f);
    }
    // Selects the server first, so a stage.shows after it refers to that server as well.
    bool hasRole(const char* server, const char* roleName) {
        tap(server);
        return stage.shows(roleName);
    }
    // Closes the list of servers, and starts the game on the login scene. Returns the login name with which the game
    // connects.
    std::string start() {
        if (stage.shows("CCExchangeServiverDialog")) tap("c52_1.png");
        tap(game_str("newlogin.startgame"));
        return User::s_loginname;
    }
};

// A guest has no account. If he leaves the game through its menu, the channel deletes his login name.
TEST_F(SavedRoles, AGuestFindsAllRolesOnTheNextDay) {
    GlobelValue::current_chanel_flag = "kepvinq";  // allows several roles on a server
    makeRole("1", "new1", "Zhao");
    makeRole("1", "new2", "Yun");
    // Two rounds, for days 2 and 3, since the roles must also survive being loaded and stored
    // again. Each ends with Zhao, so new1 is the last role although Yun was made later.
    for (int day = 2; day < 4; ++day) {
        SCOPED_TRACE(day);
        remember("getAccountInfo", "");
        startNextDay();
        EXPECT_TRUE(hasRole("Red Cliffs", "Zhao") && stage.shows("Yun"));
        playRole("1", "new1", "Zhao");
    }
    startNextDay();
    EXPECT_EQ(start(), "new1");  // his last role
}

TEST_F(SavedRoles, AGuestSeesHisRoleEvenIfTheGameServerDoesNotAnswer) {
    makeRole("1", "new1", "Zhao");
    const BadWeb roles("/public/account_query", BadWeb::Silence);
    startNextDay();
    EXPECT_TRUE(stage.shows("Zhao"));
}

// The login name is stored last.
TEST_F(SavedRoles, AGuestStaysAGuestEvenIfTheGameIsKilledWhileItStoresHisRole) {
    makeRole("1", "new1", "Zhao");
    makeRole("2", "new2", "Yun");
    // Puts back the first role's login name, as if the game had been killed before the last write.
    // The device then holds server 2 with new1, and new1 must not be mistaken for a channel's
    // account.
    remember("getAccountInfo", "new1");
    startNextDay();
    EXPECT_EQ(User::s_vornId, "");
    EXPECT_EQ(start(), "new2");
}

TEST_F(SavedRoles, AreAddedToTheAccountOnTheNextDayIfTheFirstTryFailed) {
    logIn("zhao");
    {
        const NoBinding unanswered;
        makeRole("1", "zhao", "Zhao");
        makeRole("2", "new2", "Yun");
    }
    startNextDay();
    EXPECT_TRUE(hasRole("Yellow River", "Yun"));
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    // If the service doesn't answer now either, the player must not have to wait for it.
    EXPECT_EQ(std::ranges::count(stage.asked, "PUT", &WebRequest::method), 0);
    // Playing one role also makes up for the other's missing binding: the list at the service goes
    // from 0 to 2. `atServer` evaluates the Lua expression and returns the result as text.
    playRole("1", "zhao", "Zhao");
    EXPECT_EQ(stage.atServer("#accounts.zhao.roles"), "2");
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
    makeRole("1", "zhao", "Zhao");
    // Zhao's binding is the one request. A retry for Yun on the missing server 2 would make it 2.
    EXPECT_EQ(std::ranges::count(stage.asked, "PUT", &WebRequest::method), 1);
}

TEST_F(SavedRoles, ADeletedRoleDoesNotComeBack) {
    for (const bool isWholeAccount : {false, true}) {
        SCOPED_TRACE(isWholeAccount);
        logIn("zhao");
        makeRole("1", "new2", "Yun");
        isWholeAccount ? http.deleteRole() : http.deleteGameRole("zhao", "new2", "1");
        stage.run(0.2f);
        // This error code must be taken for an empty list, so the game offers a new role instead
        // of showing Yun from its own memory.
        answer("page('/restnew/server', function() return '', { ErrorCode = 1001 } end)");
        startNextDay();
        EXPECT_TRUE(stage.shows("New"));
        EXPECT_FALSE(stage.shows("Yun"));
    }
}

// The channel's login may take longer than the start of the game.
TEST_F(SavedRoles, ANewRoleBelongsToTheChannelsAccountEvenIfItsLoginWasLate) {
    addAccount("zhao", "zhao" + Settings::get("channel_password_suffix"));
    startNextDay();
    EXPECT_TRUE(User::s_vornId.empty());
    remember("getAccountInfo", "zhao");
    makeRole("1", "new1", "Zhao");
    startNextDay();
    EXPECT_EQ(User::s_vornId, "zhao");
    EXPECT_EQ(stage.atServer("#accounts.zhao.roles"), "1");
}

TEST_F(SavedRoles, AGuestsNextRoleBelongsToTheChannelsAccountEvenIfItsLoginWasLate) {
    addAccount("zhao", "zhao" + Settings::get("channel_password_suffix"));
    makeRole("1", "new1", "Zhao");
    startNextDay();
    remember("getAccountInfo", "zhao");
    makeRole("2", Identity::reserveLoginName("2"), "Yun");
    EXPECT_EQ(User::s_vornId, "zhao");
}

TEST_F(SavedRoles, AGuestKeepsHisNewRoleEvenIfTheNameOfTheLateLoginIsTaken) {
    answer("accounts.zhao = { secret = 'another', roles = {} }");
    startNextDay();
    remember("getAccountInfo", "zhao");
    makeRole("1", "new1", "Zhao");
    startNextDay("zhao");
    EXPECT_EQ(start(), "new1");
}

TEST_F(SavedRoles, ANewRoleKeepsItsLoginNameEvenIfTheGameEndsBeforeTheCity) {
    // Runs once as a guest and once with an account. The account's name is part of each proposed
    // login name, so "first" left over from the guest can't pass for "firstwen".
    for (const std::string account : {"", "wen"}) {
        SCOPED_TRACE(account);
        if (!account.empty()) logInByHand(account);
        remember("getNewAccountInfo", "first" + account);
        startNextDay();
        const std::string loginName = start();
        EXPECT_EQ(loginName, "first" + account);
        // A game that asked the device again would now get another name. It must use the reserved
        // one, because the server may already have a role under it.
        remember("getNewAccountInfo", "second" + account);
        startNextDay();
        EXPECT_EQ(start(), loginName);
    }
}

// The game ends after the server has created the role, but before the player is in the city.
TEST_F(SavedRoles, AGuestReachesHisUnfinishedRoleEvenIfTheChannelsNameIsTaken) {
    answer("accounts.zhao = { secret = 'another', roles = {} }");
    remember("getNewAccountInfo", "first");
    startNextDay();
    EXPECT_EQ(start(), "first");
    remember("getNewAccountInfo", "second");
    startNextDay("zhao");
    EXPECT_EQ(start(), "first");
}

TEST_F(SavedRoles, ANewAccountDoesNotGetTheUnfinishedRoleOfAnotherAccount) {
    logInByHand("wen");
    remember("getNewAccountInfo", "first");
    startNextDay();
    EXPECT_EQ(start(), "first");
    remember("getNewAccountInfo", "second");
    // The name "first" was reserved under wen, so even a new account must not inherit it, unlike a
    // name that a guest has reserved before he registers.
    logInByHand("other", true);
    startNextDay();
    EXPECT_EQ(start(), "second");
}

TEST_F(SavedRoles, AGuestWhoRegistersReachesHisUnfinishedRole) {
    remember("getNewAccountInfo", "first");
    startNextDay();
    makeRole("1", start(), "Zhao");
    EXPECT_EQ(Identity::reserveLoginName("2"), "first");  // The game ends before he is in the city with this role.
    remember("getNewAccountInfo", "second");
    logInByHand("wen", true);
    startNextDay();
    start();  // lets him choose between Zhao and a new role
    playRole("1", "first", "Zhao");
    EXPECT_EQ(Identity::reserveLoginName("2"), "first");
}

TEST_F(SavedRoles, AGuestWhoRegistersAndChoosesHisRoleKeepsAllRoles) {
    makeRole("1", "new1", "Zhao");
    makeRole("2", "new2", "Yun");
    startNextDay();
    // The first account makes a role of its own and gets just that one. The second plays the
    // guest's Zhao, and so receives Yun as well. This order also shows that a stranger's account
    // leaves the guest's roles for the later one.
    for (const bool isHis : {false, true}) {
        SCOPED_TRACE(isHis);
        const std::string account = isHis ? "wen" : "other";
        logInByHand(account, true);
        isHis ? playRole("1", "new1", "Zhao") : makeRole("1", "new5", "Other");
        EXPECT_EQ(stage.atServer("#accounts." + account + ".roles"), isHis ? "2" : "1");
    }
    startNextDay();
    EXPECT_EQ(User::s_vornId, "wen");
}

TEST_F(SavedRoles, AGuestWhoRegistersKeepsHisRoleEvenIfHeFirstMakesOneOnAnotherServer) {
    makeRole("1", "new1", "Zhao");
    startNextDay();
    logInByHand("wen", true);
    makeRole("2", "new2", "Yun");
    playRole("1", "new1", "Zhao");
    EXPECT_EQ(stage.atServer("#accounts.wen.roles"), "2");
}

TEST_F(SavedRoles, AGuestOfAnOlderVersionKeepsHisRoleIfHeRegisters) {
    leaveOldValues("new1", "2", "Zhao");
    startNextDay();
    EXPECT_TRUE(stage.shows("Zhao"));
    logInByHand("wen", true);
    startNextDay();
    EXPECT_TRUE(hasRole("Yellow River", "Zhao"));
    playRole("2", "new1", "Zhao");
    EXPECT_EQ(stage.atServer("#accounts.wen.roles"), "1");
}

// The older version has left only his login name, so the game doesn't know his roles yet.
TEST_F(SavedRoles, AGuestOfAnOlderVersionCannotReplaceHisRoleIfTheGameServerDoesNotAnswer) {
    GlobelValue::current_chanel_flag = "kepvinq";  // gives each new role a new login name
    answer("table.insert(guestRoles, { '1', 'new1', 'Zhao', '1', '1', '0' })");
    remember("getAccountInfo", "new1");
    remember("getServerId", "1");
    {
        const BadWeb roles("/public/account_query", BadWeb::Silence);
        startNextDay();
        // An offer of a new role would be wrong while it is unknown whether the guest has one. The
        // fault ends with the block, so OK can load the list.
        EXPECT_FALSE(stage.shows("New"));
    }
    tap("OK");
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
}

TEST_F(SavedRoles, AnybodyCanPlayAGuestsRoleButItStaysTheGuests) {
    makeRole("1", "new1", "Zhao");
    // Not marked as new, so wen counts as an older account and doesn't take Zhao over.
    logInByHand("wen");
    playRole("1", "new1", "Zhao");
    startNextDay();
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao") && stage.shows("New"));
    EXPECT_EQ(stage.atServer("#accounts.wen.roles"), "0");
    start();
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog") && stage.shows("Zhao"));  // he must choose
    EXPECT_FALSE(MyThread::isConnecting);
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

// In the following tests, the channel logs two players in on the same device.
TEST_F(SavedRoles, TwoPlayersOnOneDeviceSeeOnlyTheirOwnRoles) {
    logIn("zhao");
    makeRole("1", "zhao", "Zhao");
    startNextDay("li");
    EXPECT_EQ(User::s_vornId, "li");
    EXPECT_FALSE(hasRole("Red Cliffs", "Zhao"));
    makeRole("1", "li", "Li");
    startNextDay("zhao");
    EXPECT_EQ(User::s_vornId, "zhao");
    EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
    EXPECT_FALSE(stage.shows("Li"));
}

TEST_F(SavedRoles, AfterAnUpdateTheNextPlayerDoesNotSeeTheLastOnesRole) {
    leaveOldValues("zhao", "1", "Zhao");
    startNextDay();
    playRole("1", "zhao", "Zhao");
    startNextDay("li");
    EXPECT_EQ(User::s_vornId, "li");
    EXPECT_FALSE(hasRole("Red Cliffs", "Zhao"));
}

TEST_F(SavedRoles, APlayerGetsHisOwnAccountEvenIfAnotherHasEnteredWithHisRole) {
    logIn("li");
    makeRole("2", "li", "Li");
    logIn("zhao");
    makeRole("1", "zhao", "Zhao");
    remember("getAccountInfo", "li");  // the channel logs Li in only after he has chosen Zhao's role
    playRole("1", "zhao", "Zhao");
    startNextDay("zhao");
    EXPECT_EQ(User::s_vornId, "zhao");
}

TEST_F(SavedRoles, IfTheLoginFailsThePlayerStillStartsOnlyHisOwnRole) {
    logIn("zhao");
    makeRole("1", "new1", "Zhao");
    logIn("li");
    makeRole("1", "li", "Li");
    remember("getAccountInfo", "zhao");
    // Li's role was played last, so new1 can be found only if the game goes by the name that the
    // channel reports, even without a valid reply to the login.
    const BadWeb logins("/restnew/player", BadWeb::HotelPage);
    startNextDay();
    EXPECT_TRUE(stage.shows("Welcome, zhao"));
    EXPECT_EQ(start(), "new1");
}

TEST_F(SavedRoles, AnAccountWithRolesIsKeptEvenIfTheServiceRefusesItsPassword) {
    logIn("zhao");
    makeRole("1", "zhao", "Zhao");
    const std::string secret = stage.atServer("accounts.zhao.secret");
    // The first pass makes the service refuse the saved password, the second restores the true
    // secret. The account must survive the refusal for its role to be shown afterwards.
    for (const std::string& password : {std::string("another"), secret}) {
        answer("accounts.zhao.secret = '" + password + "'");
        startNextDay();
        EXPECT_EQ(User::s_vornId, "zhao");
    }
    EXPECT_TRUE(stage.shows("Zhao"));
}

TEST_F(SavedRoles, AGuestWhoRegistersKeepsHisRoleEvenIfTheAnswerIsLost) {
    makeRole("1", "new1", "Zhao");
    Identity::use("wen", "secret");
    {
        const BadWeb registrations("/restnew/player?", BadWeb::Silence);
        http.registGame("wen", "secret");
        stage.run(0.1f);
    }
    EXPECT_EQ(CCGameHttp::s_registErrorCode, CCGameHttp::RegistrationUnclear);
    startNextDay();
    // wen isn't marked as new here. The role is added all the same, because the registration
    // stayed unclear and may have succeeded.
    logInByHand("wen");
    playRole("1", "new1", "Zhao");
    EXPECT_EQ(stage.atServer("#accounts.wen.roles"), "1");
}

// The name of the channel's account belongs to somebody else at the account service, so the game can't register it.
struct AccountNameIsTaken : SavedRoles {
    AccountNameIsTaken() {
        answer("accounts.zhao = { secret = 'another', roles = {} }");
        startNextDay("zhao");
    }
};

TEST_F(AccountNameIsTaken, ThePlayerFindsHisRoleAfterAnotherHasUsedTheDevice) {
    makeRole("1", "zhao", "Zhao");
    // Zhao comes back once through a new start and once within the running game. Either way Li has
    // played in between, and both roles are on server 1.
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
        EXPECT_TRUE(hasRole("Red Cliffs", "Zhao"));
        EXPECT_FALSE(stage.shows("Li"));
    }
    EXPECT_EQ(start(), "zhao");
}

TEST_F(AccountNameIsTaken, ThePlayerGetsTheAccountBackThatHeHasTyped) {
    // zhao can't be used, so the next start falls back to wen, the account last entered by hand,
    // and to its role new2.
    logInByHand("wen");
    makeRole("2", "new2", "Wen");
    startNextDay("zhao");
    EXPECT_EQ(User::s_vornId, "wen");
    EXPECT_EQ(start(), "new2");
}

// Without a clear answer, the name may be the player's own.
TEST_F(SavedRoles, TheChannelsNameIsNotTakenIfTheServiceFails) {
    answer("accounts.zhao = { secret = 'another', roles = {} }");
    remember("getAccountInfo", "zhao");
    {
        // The service answers that the name exists, but then fails to check the password.
        answer(
            "page('/restnew/player', function(request) if request.method == 'POST' then return '', { ErrorMessage = "
            "'username exists', ErrorCode = 1002 } end return '', {}, 500 end)");
        startNextDay();
    }
    // A failed check proves nothing about the name. Taken for a refusal, it would make zhao a
    // guest.
    EXPECT_TRUE(stage.shows("Welcome, zhao"));
}

TEST_F(SavedRoles, AreHiddenFromTheNextAccountEvenIfTheReplyIsLate) {
    logIn("zhao");
    makeRole("1", "zhao", "Zhao");
    LoginRoad::forgetLogin();
    // Zhao's request is still on its way when li logs in, as no time passes between them. Its
    // reply must not count for li.
    manager.getServerPlayers({{"1"}}, [](const std::vector<GameBindPlayerInfo>&, int32_t) {});
    logIn("li");
    // 99 is a value that the reply can't give here, so 0 proves that the callback has run.
    size_t count = 99;
    manager.getServerPlayers({{"1"}}, [&](const std::vector<GameBindPlayerInfo>& all, int32_t) { count = all.size(); });
    stage.run(1);
    EXPECT_EQ(count, 0);
}

}  // namespace
