#include "login/road/CCSocketErrorLayer.h"

#include "app/DebugLog.h"
#include "engine/CCDirector.h"
#include "engine/Log.h"
#include "engine/Notifications.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "state/Identity.h"
#include "state/login.h"
#include "ui/CCProgress.h"

static const Opens<CCSocketErrorLayer> NAMELESS;

static constexpr int mostQuiet = 30;
static Weak<CCOKDialog> s_question;

void CCSocketErrorLayer::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    schedule(&CCSocketErrorLayer::checkSocketStatus, 0.5f);
}

void CCSocketErrorLayer::checkSocketStatus(float) {
    if (!isLost()) return;
    unschedule(&CCSocketErrorLayer::checkSocketStatus);
    CCProgress::closeProgress();
    auto* box = make<CCOKDialog>(this, false)->setOnCancel(this)->setStr(game_str(question()));
    if (reason()) box->OkNoticeExt1(reason());
    s_question = addToScene(box, 15000);
}
bool CCSocketErrorLayer::isLost() const { return !MyThread::isSocketOk && !MyThread::isConnecting; }

void CCSocketErrorLayer::onOk(bool) {
    removeFromParent();
    CCGameChanglePlayerSence::enter();
}
void CCSocketErrorLayer::onCancel() { CCDirector::shared().end(); }

void CCSocketErrorLayer::waitLoginRes(bool succeeded, int32_t code) {
    if (succeeded) return onOk(true);
    CCProgress::closeProgress();
    Identity::use("", "");
    GameUserData::s_loginType = GameUserData::OwnAccount;
    debugLog("login error");
    addToScene(make<CCComfirmDialog>(this)->setStr(game_str(LoginRoad::loginErrorKey(code))), 60);
}

LoginWatch::LoginWatch(const char* cannotConnect) : m_cannotConnect(cannotConnect) {
    schedule(&LoginWatch::countQuiet, 1);
    // This notification means that a message has arrived, so the server isn't silent. If the connection works, close
    // the box that says it is lost.
    Notifications::shared().add(this, "__CMD_ID__", [this](CCObject*) {
        m_quietSeconds = 0;
        if (!s_question || isLost()) return;
        s_question->removeFromParent();
        schedule(&LoginWatch::checkSocketStatus, 0.5f);
    });
}
void LoginWatch::countQuiet(float) {
    if (++m_quietSeconds == mostQuiet && MyThread::isSocketOk && !LoginRoad::hasLoginEnded())
        logLine("the game server has not answered the login for %d seconds", mostQuiet);
}
bool LoginWatch::isLost() const {
    return G::isLoginRefused || CCSocketErrorLayer::isLost() ||
           (!LoginRoad::hasLoginEnded() && m_quietSeconds >= mostQuiet);
}
const char* LoginWatch::question() const {
    return G::isLoginRefused ? "newlogin.loginfaith" : CCSocketErrorLayer::question();
}
const char* LoginWatch::reason() const {
    return G::isLoginRefused || MyThread::isConnected ? nullptr : m_cannotConnect;
}
void LoginWatch::onOk(bool ticked) {
    if (!G::isLoginRefused) return CCSocketErrorLayer::onOk(ticked);
    LoginRoad::showEntry();
}
