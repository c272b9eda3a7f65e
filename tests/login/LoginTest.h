// A base class for tests of the login, with web services and a game server.
#pragma once
#include "engine/Clock.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "net/ServerConnection.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "support/GameServer.h"
#include "web/Web.h"

// Prepares a login against a scripted web service and a local game server. The constructor clears
// what an earlier login left behind and lists one server whose record leads to the local port. A
// test can then show a layer or wait for a scene, and play the server's part with admit(),
// followed by loadCharacter() once the client asks for its character.
struct LoginTest : Web {
    using User = GameUserData;
    GameServer server;
    CCGameLoginManager& manager = *CCGameLoginManager::sharedLoginManager();

    LoginTest() {
        LoginRoad::forgetLogin();
        // Short pauses keep tests that reconnect from waiting for the usual time.
        ServerConnection::betweenAttempts = ServerConnection::beforeRelogin = 0.01;
        GlobelValue::s_gameIsSamll = "false";
        CCGameHttp::s_getGameNoticeReponse = false;
        GlobelValue::s_isGetGameActivityOver = GlobelValue::s_isGetGameNoticeOver = -1;
        stage.device.answers["getAccountInfo"] = "zhao";
        listServers(record("1", "Red Cliffs"));
    }
    // Runs before the members are destroyed, so the client disconnects while the game server still
    // exists.
    ~LoginTest() override { MyThread::disConnectSocket(); }

    // Builds a Lua table whose 15 fields are known only by their order, so a new field must go to
    // its exact place. The values are quoted but not escaped and must not contain an apostrophe.
    std::string record(const std::string& id, const std::string& name, const std::string& state = "0",
                       const std::string& takesThisClient = "1", const std::string& message = "",
                       const std::string& classic = "0") const {
        std::string row;
        for (const std::string& field : {id, name, std::string("127.0.0.1"), std::to_string(server.port), std::string(),
                                         std::string(), std::string("0"), std::string("9"), std::string(), state,
                                         takesThisClient, message, std::string(), std::string(), classic})
            row += "'" + field + "', ";
        return "{ " + row + "}";
    }
    // A request with recommond=1 gets the first record alone, others get the whole list. Several
    // records in `others` need commas between them; if it is empty, Lua accepts the trailing
    // comma.
    void listServers(const std::string& first, const std::string& others = "") {
        answer("local first = " + first + " page('/restnew/mobileserverex', function(request) " +
               "return request.query.recommond == '1' and first or { first, " + others + " } end)");
    }

    template <class Scene>
    bool reaches() {
        return stage.until([this] { return dynamic_cast<Scene*>(stage.scene()); });
    }
    template <class Layer, class... Arguments>
    Layer* show(Arguments&&... arguments) {
        auto* scene = make<CCScene>();
        auto* layer = make<Layer>(std::forward<Arguments>(arguments)...);
        scene->addChild(layer);
        CCDirector::shared().replaceScene(scene);
        // The new scene takes over only with the next frame. It owns the layer, so the returned
        // pointer is valid only as long as the scene lives.
        stage.frame();
        return layer;
    }
    // Returns how many visible nodes show this text.
    long shown(const std::string& text) const { return std::ranges::count(stage.texts(), text); }

    // Sends the server's answer to the login. `characters` is 0 for none, 1 for one, and 2 for several.
    void admit(char characters) {
        // The braces matter: they make a string of two characters, whereas parentheses would mean
        // zero copies of `characters`.
        server.writeFrame(GameServer::number(S_2_C_LOGIN_RESULT) + std::string{'\0', characters} +
                          std::string(38, '\0'));
    }
    void loadCharacter() {
        EXPECT_TRUE(stage.until([this] { return !server.isSilent(); }));
        // Skips the first 20 bytes of the frame. The rest must be the message number alone, so the
        // request carries no other data.
        EXPECT_EQ(server.readFrame().substr(20), GameServer::number(C_2_S_LOAD_CHAR_INFO));
        server.writeFrame(GameServer::number(S_2_C_CHAR_LOAD_END));
    }
};
