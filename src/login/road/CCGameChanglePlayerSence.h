// Logs in again on the same server, after the connection was lost or the account or the role has changed.
#pragma once
#include "ui/CCComfirmDialog.h"

class CCGameChanglePlayerSence : public CCScene {
public:
    CCGameChanglePlayerSence();
};

class CCGameChangePlayer : public CCLayer, public OnComfirm {
public:
    CCGameChangePlayer();
    void onComfirm() override;

private:
    void relogin(float);
    void selbarrelogin(float);
    void loadingStep(float);
    void connectServerRes(bool succeeded, int32_t code);
};
