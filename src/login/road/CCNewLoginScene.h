// The login scene. The player can change his account and his server here, and start the game.
#pragma once
#include "state/GameUserData.h"
#include "ui/CCComfirmDialog.h"

class CCNewLoginScene : public CCLayer, public OnComfirm, public Widgets {
public:
    static CCScene* scene();

    CCNewLoginScene();
    void onEnter() override;
    void onComfirm() override;

    // Call it when the player has changed his account.
    void welcome(const std::string& account);
    void menuStartCallback();
    // Starts the login at an outside platform. The tag of `sender` is the number of the platform.
    void menuOtherLoginCallback(CCObject* sender);

    void waitLastServicerVec(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitLoginRes(bool succeeded, int32_t code);
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
    void waitConnectRes(bool succeeded, int32_t code);
    void scheduleLogin(float);

    // Login steps of other editions, in CCNewLoginSceneEditions.cpp.
    void waitzarvoLoginRes(float);
    void waitAutoChangeAccount(float);
    void waitServerTemp(float);
    void waitTaiwanTempServer(bool succeeded, int32_t code);
    void waitGetTempAccRes(bool succeeded, int32_t code);
    void guestLogin(float);
    void waitOtherSdkLoginRes(float);
    void peltoAutologin(float);
    void hanguoEnd(float);

private:
    enum Item { ChangeAccount = 0, Server = 1, Account = 3 };
    enum class Confirm { Nothing, Login, Quit };

    void loadServers(float);
    void OnClick(int item) override;
    class CCLoginAccountDialog* openLoginDialog();
    void greet(const std::string& words);
    void showServer(const GameServerInfo& server, bool isLastOne);
    void setReady();
    void tell(const char* key, Confirm confirm);

    CCMenuItemSprite *m_account, *m_start;
    CCLabel *m_welcome, *m_lastLogin, *m_serverName;
    CCMenuItemLabel *m_changeAccount, *m_serverItem;
    GameServerInfo m_server;  // the start button enters this server
    Confirm m_confirm = Confirm::Nothing;
};
