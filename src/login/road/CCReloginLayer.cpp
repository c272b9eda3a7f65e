#include "login/road/CCReloginLayer.h"

#include "login/road/CCSocketErrorLayer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "ui/BackKey.h"

static const Opens<CCReloginLayer> NAMELESS;

static void disconnect() {
    MyThread::disConnectSocket();
    LoginRoad::forgetLogin();
}
CCReloginLayer::CCReloginLayer() {
    addChild(make<BackKey>([] { LoginRoad::askToLeave(); }));
    addSprite(this, "UI/i_09_normal.png", {400, 240});
    scaleToScreen(this);
    disconnect();  // at once, because a login that is still running could lead into the old role's city
    scheduleOnce(&CCReloginLayer::begin, 0.1f);
    schedule(&CCReloginLayer::loadingStep, 0.1f);
}

void CCReloginLayer::begin(float) {
    disconnect();  // In its last frame, the loading scene may have connected again.
    relogin();
}
void CCReloginLayer::relogin() {
    LoginRoad::chooseCurrentServer();
    MyThread::reInit();
    addChild(make<LoginWatch>("pretext.entergame.text3"));
}

void CCReloginLayer::loadingStep(float) {
    if (!LoginRoad::hasLoginEnded()) return;
    unschedule(&CCReloginLayer::loadingStep);
    LoginRoad::learnServer();  // not earlier, because there may have been no network
    LoginRoad::followLogin();
    if (G::s2c_msg[S_2_C_CHAR_LOAD_END]) LoginRoad::keepAccount();
}
