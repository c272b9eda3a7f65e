// The way back from a lost connection. Every scene of the running game has one: `addChild(make<CCSocketErrorLayer>())`.
#pragma once
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"

class CCSocketErrorLayer : public CCLayer, public OnComfirm, public OnOk, public OnCancel {
public:
    void onEnterTransitionDidFinish() override;
    void checkSocketStatus(float);
    void onOk(bool) override;
    void onCancel() override;
    // For a login that replaces the lost one.
    void waitLoginRes(bool succeeded, int32_t code);
};
