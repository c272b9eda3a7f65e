// Connects to the debug server without launch scene, account services and login, and goes straight into the game.
#pragma once
#include "engine/CCDirector.h"
#include "login/older/DebugLogin.h"
#include "ui/CCEnterProgress.h"
#include "web/CCGameUpdateInfoDialog.h"

struct ServerData;

class DebugStartScene : public CCLayer, public OnDebugLoginOk, public onSkipUpdate {
public:
    static CCScene* scene();
    // The longer way: offers an update, and finds the server of the login that the device remembers.
    static CCScene* accountScene();

    DebugStartScene();
    void onLoginOk(const std::string& account) override;
    void onSkip() override;

private:
    void waitUpdateInfo();
    void getServersRes(int32_t code, const std::vector<ServerData>& servers);
    void connect();
    void reconnect();
    void keyBackClicked();
    void preLoadStep(float);
    void loadingStep(float);

    CCSprite* m_background;
    CCEnterProgress* m_progress;
};
