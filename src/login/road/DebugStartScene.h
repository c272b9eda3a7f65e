// Logs in without the launch scene and the login scene. `scene()` uses the debug account on the debug server.
#pragma once
#include "engine/CCDirector.h"
#include "login/older/DebugLogin.h"
#include "ui/CCEnterProgress.h"
#include "web/CCGameUpdateInfoDialog.h"

struct ServerData;

class DebugStartScene : public CCLayer, public OnDebugLoginOk, public onSkipUpdate {
public:
    static CCScene* scene();
    // First looks for an update. Then logs in with the login name that the device remembers.
    static CCScene* accountScene();

    DebugStartScene();
    void onLoginOk(const std::string& account) override;
    void onSkip() override;

private:
    void waitUpdateInfo();
    void getServersRes(int32_t code, const std::vector<ServerData>& servers);
    void connect();
    void checkFiles(float);
    void logIn();
    void reconnect();
    void keyBackClicked();
    void preLoadStep(float);
    void loadingStep(float);

    CCSprite* m_background;
    CCEnterProgress* m_progress;
};
