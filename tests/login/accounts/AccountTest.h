// A base class for tests of the account dialogs.
#pragma once
#include "login/LoginTest.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

struct AccountTest : LoginTest {
    void open(const char* dialog, const std::string& account = "newcomer") {
        User::s_vornId = User::s_loginname = account;
        User::s_vornPw = "welcome";
        for (const char* key : {"getAccountInfo", "getVornId"}) stage.device.answers[key] = account.c_str();
        stage.device.answers["getVornPw"] = "welcome";
        User::s_serverInfo = {{"1", "Red Cliffs", "127.0.0.1", std::to_string(server.port)}};
        show<CCLayer>();
        EXPECT_TRUE(Openable::open(dialog));
        stage.run(0.5f);
    }
    void fill(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }
    void tap(const std::string& name) {
        stage.tap(name.c_str());
        stage.run(0.4f);  // otherwise a tap in the same place could be ignored, as part of a double tap
    }
    // Expects a box with this text, and closes it.
    void expectBox(const std::string& text) {
        EXPECT_EQ(shown(text), 1) << text;
        tap("OK");
        EXPECT_EQ(shown(text), 0) << text;
        EXPECT_FALSE(CCProgress::isOpen());
    }
    void expectOldAccount(const std::string& account = "newcomer") {
        EXPECT_EQ(User::s_vornId, account);
        EXPECT_EQ(User::s_vornPw, "welcome");
        EXPECT_EQ(User::s_loginType, 1);
    }
};
