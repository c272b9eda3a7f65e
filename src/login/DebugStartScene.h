// Connects to the debug server without launch scene, account services and login, and goes straight into the game.
#pragma once
#include "engine/CCDirector.h"
#include "login/DebugLogin.h"
#include "ui/CCEnterProgress.h"

class DebugStartScene : public CCLayer, public OnDebugLoginOk {
public:
    static CCScene* scene();

    DebugStartScene();
    void onLoginOk(const std::string& account) override;

private:
    void reconnect();
    void keyBackClicked();
    void preLoadStep(float);
    void loadingStep(float);

    CCSprite* m_background;
    CCEnterProgress* m_progress;
};
