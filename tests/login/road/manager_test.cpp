#include "login/LoginTest.h"
#include "state/GlobelValue.h"

namespace {

struct LoginManager : LoginTest {
    std::string answers;
    CCGameLoginManager::Answer answerAs(const std::string& name) {
        return [this, name](bool succeeded, int32_t code) {
            answers += name + (succeeded ? " yes " : " no ") + std::to_string(code) + ". ";
        };
    }
};

TEST_F(LoginManager, IfARegistrationInterruptsALoginOnlyTheRegistrationReportsItsResult) {
    http.getTopInfo();  // keeps the web client busy
    User::s_vornId = "zhao", User::s_vornPw = "early";
    manager.loginGame(answerAs("login"));
    User::s_vornPw = "late";
    answer("accounts.zhao = { secret = md5('late'), roles = {} }");
    stage.run(0.2f);
    EXPECT_EQ(answers, "login yes 1005. ");

    answers.clear();
    User::s_vornPw = "another";
    manager.loginGame(answerAs("login"));
    manager.registGame(answerAs("registration"));
    stage.run(0.2f);
    EXPECT_EQ(answers, "registration no 2008. ");
}

TEST_F(LoginManager, AWrongPasswordIsReportedAsAFailedLogin) {
    User::s_vornId = "newcomer", User::s_vornPw = "wrong";
    manager.loginGame(answerAs("login"));
    stage.run(0.1f);
    EXPECT_EQ(CCGameHttp::s_loginErrorCode, 1010);
    EXPECT_EQ(answers, "login no 1006. ");
}

struct Caller : CCObject {
    static inline std::string heard;
    std::string name;
    explicit Caller(std::string called) : name(std::move(called)) {}
    void listed(int32_t, const std::vector<GameServerInfo>&) { heard += name; }
};

TEST_F(LoginManager, AClosedScreenReceivesNoListOfServers) {
    http.getTopInfo();
    Caller::heard.clear();
    const Ref<Caller> first = make<Caller>("a"), third = make<Caller>("c");
    {
        auto* second = new Caller("b");
        manager.loadRecommondGameServer({first.get(), &Caller::listed});
        manager.loadAllGameServer({second, &Caller::listed});
        manager.loadAllGameServer({third.get(), &Caller::listed});
        second->release();
    }
    stage.run(0.3f);
    EXPECT_EQ(Caller::heard, "ac");
}

TEST_F(LoginManager, InOneEditionAGuestsRoleJoinsTheAccountOfTheSameName) {
    GlobelValue::current_chanel_flag = "kepvinq";
    User::s_vornId = "newcomer", User::s_vornPw = "welcome";
    answer("table.insert(guestRoles, { '2', 'newcomer', 'Zhao', '1', '1', '0' })");
    std::string roles;
    manager.getServerPlayers({{"2"}}, [&](const auto& all, int32_t code) {
        for (const GameBindPlayerInfo& role : all) roles += role[GameBindPlayerInfo::LoginName];
        roles += std::to_string(code);
    });
    stage.run(0.3f);
    EXPECT_EQ(roles, "newcomer5005");
}

TEST_F(LoginManager, AddingARoleToTheAccountIsRepeatedIfNoReplyArrives) {
    const struct {
        const char* answer;
        long asked;
    } cases[] = {{"'', {}, -1", 2}, {"'', { ErrorCode = 1002 }", 1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.answer);
        stage.asked.clear();
        answer(
            "local puts = 0 page('/restnew/server', function(request) if request.method == 'PUT' then puts = puts + 1 "
            "end "
            "if puts == 1 then return " +
            std::string(one.answer) + " end return '', { ErrorCode = 1000 } end)");
        manager.registBindGame("newcomer", "welcome", "role.9", {{"2"}});
        stage.run(1);
        EXPECT_EQ(std::ranges::count(stage.asked, "PUT", &WebRequest::method), one.asked);
    }
}

TEST_F(LoginManager, AConnectionUsesTheAddressOfTheChosenServer) {
    User::s_serverInfo = {{"7", "Name", "127.0.0.1"}};
    stage.device.answers["getNewAccountInfo"] = "new7";
    manager.connectServer(answerAs("connect"));
    EXPECT_EQ(MyThread::SERVER_ID + MyThread::SERVER_NAME + MyThread::SERVER_IP + MyThread::username,
              "7Name127.0.0.1new7");
    EXPECT_EQ(MyThread::REPORT_IP, "127.0.0.1");
    EXPECT_EQ(MyThread::SERVER_PORT, 0);
    EXPECT_FALSE(MyThread::isWalled);
    EXPECT_TRUE(stage.until([this] { return !answers.empty(); }));
    EXPECT_EQ(answers, "connect no 1007. ");

    manager.loginDebug("abc", {{"8", "", "", "", "", "", "1"}}, nullptr);
    EXPECT_TRUE(MyThread::isWalled);
    EXPECT_EQ(User::s_serverId + User::s_loginname, "8abc");
}

TEST_F(LoginManager, TheSavedAccountLogsInOnlyIfTheServerHasAnAddress) {
    stage.device.answers["getVornId"] = "newcomer";
    stage.device.answers["getVornPw"] = "welcome";
    manager.autoLoginBySDK(answerAs("platform"));
    manager.autoLogin({{"1", "Name"}}, answerAs("nowhere"));
    stage.run(0.2f);
    EXPECT_EQ(answers, "");
    EXPECT_EQ(User::s_loginname, "zhao");

    manager.autoLogin({{"1", "Name", "127.0.0.1"}}, answerAs("account"));
    stage.run(0.2f);
    EXPECT_EQ(answers, "account yes 1005. ");
}

}  // namespace
