#include "login/road/CCReloginLayer.h"

#include "app/DebugLog.h"
#include "config/CCGameXmlConfig.h"
#include "login/road/CCSocketErrorLayer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "ui/BackKey.h"

static const Opens<CCReloginLayer> NAMELESS;

CCReloginLayer::CCReloginLayer() {
    addChild(make<BackKey>([] { LoginRoad::askToLeave(); }));
    addSprite(this, "UI/i_09_normal.png", {400, 240});
    scaleToScreen(this);
    LoginRoad::forgetLogin();
    scheduleOnce(&CCReloginLayer::relogin, 0.1f);
    schedule(&CCReloginLayer::loadingStep, 0.1f);
}

void CCReloginLayer::relogin(float) {
    debugLog("MyThread::reInit()");
    LoginRoad::chooseCurrentServer();
    MyThread::reInit();
    // Clear the marks of the login again, because the old connection may have set them since the constructor ran.
    LoginRoad::forgetLogin();
    addChild(make<LoginWatch>("pretext.entergame.text3"));
}

void CCReloginLayer::loadingStep(float) {
    debugLog("load xml step=%d", int(CCGameXmlConfig::loadSteps));
    if (!LoginRoad::followLogin()) return;
    unschedule(&CCReloginLayer::loadingStep);
    if (G::s2c_msg[S_2_C_LOGIN_RESULT]) debugLog("进入角色创建页面");
    if (G::s2c_msg[S_2_C_CHAR_LOAD_END]) debugLog("进入主城创建页面");
}
