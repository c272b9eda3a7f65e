#include "login/road/CCSocketErrorLayer.h"

#include "app/DebugLog.h"
#include "app/GameUserData.h"
#include "engine/CCDirector.h"
#include "engine/CCTexture.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "net/MyThread.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

static const Opens<CCSocketErrorLayer> NAMELESS;

void CCSocketErrorLayer::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    schedule(&CCSocketErrorLayer::checkSocketStatus, 0.5f);
}

void CCSocketErrorLayer::checkSocketStatus(float) {
    if (MyThread::isSocketOk) return;
    unschedule(&CCSocketErrorLayer::checkSocketStatus);
    addToScene(make<CCOKDialog>(this, false)->setOnCancel(this)->setStr(game_str("notice.socket.error")), 15000);
}

void CCSocketErrorLayer::onOk(bool) {
    auto* next = make<CCGameChanglePlayerSence>();
    removeFromParent();
    CCDirector::shared().replaceScene(next);
    TextureCache::shared().removeUnused();
}
void CCSocketErrorLayer::onCancel() { CCDirector::shared().end(); }

void CCSocketErrorLayer::waitLoginRes(bool succeeded, int32_t code) {
    if (succeeded) return onOk(true);
    CCProgress::closeProgress();
    GameUserData::s_vornId.clear();
    GameUserData::s_loginType = 1;
    debugLog("login error");
    const char* key = code == 1007 || code == 1010   ? "newlogin.accorpserror"
                      : code == 1008 || code == 1009 ? "newlogin.binderror"
                                                     : "newlogin.loginfaith";
    addToScene(make<CCComfirmDialog>(this)->setStr(game_str(key)), 60);
}
