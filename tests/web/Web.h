// A base class for tests of the web client. Each test starts with the same device and time, so that requests can be
// compared as texts.
#pragma once
#include <gtest/gtest.h>

#include "app/Settings.h"
#include "engine/Clock.h"
#include "net/MyThread.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "support/Stage.h"
#include "web/CCGameHttp.h"

struct Web : testing::Test {
    Stage stage;
    CCGameHttp& http = *CCGameHttp::sharedGameHttp();

    Web() {
        Clock::set(1'699'952'400);  // many requests contain the time
        using User = GameUserData;
        namespace G = GlobelValue;
        User::s_vornId = User::s_loginname = User::s_vornPw = User::s_serverId = "";
        User::s_loginType = 1;
        User::s_isLogined = false;
        User::s_serverInfo = {};
        for (auto* list : {&User::s_lastLoginData, &User::s_gameServerList, &User::s_recommondServerList,
                           &User::s_gameServerList_quolta})
            list->clear();
        User::s_bindServerInfo.clear();
        G::gameVersionName = "1.7.4.0";
        G::current_chanel_flag = "kepx";
        G::current_server_flag = "kep";
        G::current_android_deviceName = "Tablet 9";
        G::current_android_version = "13";
        G::s_certificationNameState = 0;
        MyThread::SERVER_ID = "1";
    }

    void answer(const std::string& script) { stage.server(script); }
    // Returns a request as text: its method and path, then "as" with the authorization if it has one, and its body on a
    // new line.
    static std::string brief(const WebRequest& request) {
        const std::string& base = Settings::get("web_address");
        std::string text = request.method + " " + request.url.substr(request.url.starts_with(base) ? base.size() : 0);
        for (const std::string& line : request.headers)
            if (line.starts_with("Authorization:")) text += " as " + line.substr(20);
        return request.body.empty() ? text : text + "\n" + request.body;
    }
    std::string lastAsked() const { return stage.asked.empty() ? "nothing" : brief(stage.asked.back()); }
};
