// Connects to the debug server without launch scene, account services and login, and goes straight into the game.
#pragma once
#include "engine/CCDirector.h"
#include "login/DebugLogin.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCEnterProgress.h"
#include "ui/CCOKDialog.h"

class DebugStartScene : public CCLayer,
                        public CCKeyHandler,
                        public OnComfirm,
                        public OnOk,
                        public OnCancel,
                        public OnDebugLoginOk {
public:
    static CCScene* scene();

    DebugStartScene();
    void onLoginOk(const std::string& account) override;
    void onEnter() override;
    void onExit() override;

    void onComfirm() override;
    void onOk(bool) override;
    void onCancel() override;
    void keyBackClicked() override;

private:
    void preLoadStep(float);
    void loadingStep(float);

    CCSprite* m_background;
    CCEnterProgress* m_progress;
};
