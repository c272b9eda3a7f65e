// The entry scene, which follows the launch scene. It checks for a newer version, and then begins the login.
#pragma once
#include "login/older/DebugLogin.h"
#include "ui/CCComfirmDialog.h"
#include "web/CCGameUpdateInfoDialog.h"

struct GameBindPlayerInfo;
struct GameServerInfo;
struct UpdateInfo;

class CCGameEnter : public CCLayer, public OnComfirm, public onSkipUpdate, public OnDebugLoginOk {
public:
    CCGameEnter();
    void onEnterTransitionDidFinish() override;
    void onComfirm() override { CCDirector::shared().end(); }
    void onSkip() override;

    void checkBrelvanUpdateRes(int32_t code, bool needUpdate, const UpdateInfo& info);
    void waitLastServer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitLastRoles(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
    void waitBrelvanLoginRes(bool succeeded, int32_t code);
    void waitRegisterRes(bool succeeded, int32_t code);
    void endGame(float);

    // Functions in CCGameEnterEditions.cpp. Most of them are for other editions.
    void checkUpdateRes(int32_t code, bool needUpdate, const UpdateInfo& info);  // opens the server chooser
    void waitUpdateRes(int32_t code, bool needUpdate, const UpdateInfo& info);   // opens the login scene
    void waitSdkLogin(float);
    void waitPeltoLoginRes(float);
    void vnLoginListener(float);
    void enterLogin(float);
    void getServers(float);
    void waitGetServer(int32_t code, const std::vector<GameServerInfo>& servers);
    void loginGame(float);
    void debugLogin(float);
    void onLoginOk(const std::string& account) override;
    void debugLoginCallback(bool succeeded, int32_t code);

private:
    static void keyBackClicked();
    // True if the player can't go on: if there is a newer version, which this function offers, or if the check has
    // failed, which ends the game.
    bool refusesVersion(int32_t code, bool needUpdate);
    void checkVersion();
    void logIn();  // opens the server chooser afterwards. Guests don't log in, so it opens at once for them.
    void openServerChooser(bool withBackground);
};
