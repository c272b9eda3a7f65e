#include "login/road/DebugStartScene.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/Settings.h"
#include "config/CCGameXmlConfig.h"
#include "engine/CCTexture.h"
#include "login/road/CCResourceCheck.h"
#include "login/road/CCSocketErrorLayer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "state/web.h"
#include "ui/BackKey.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"
#include "web/UserHttp.h"

static constexpr int quitQuestionTag = 19891004;
static void quit() { CCDirector::shared().end(); }

static const Opens<DebugLogin> NAMELESS{[] {
    const auto& layers = CCDirector::shared().getRunningScene()->getChildren();
    addToScene(make<DebugLogin>(layers.empty() ? nullptr : dynamic_cast<OnDebugLoginOk*>(layers.front())));
}};

static const Opens<DebugStartScene> NAMELESS{
    [] { CCDirector::shared().replaceScene(DebugStartScene::accountScene()); }};

CCScene* DebugStartScene::scene() {
    auto* scene = make<CCScene>();
    add(scene, make<DebugStartScene>())->onLoginOk(Settings::get("debug_account"));
    return scene;
}

CCScene* DebugStartScene::accountScene() {
    auto* scene = make<CCScene>();
    UserHttp::loadUpdateInfo({add(scene, make<DebugStartScene>()), &DebugStartScene::waitUpdateInfo});
    return scene;
}

DebugStartScene::DebugStartScene() {
    const CCSize screen = CCDirector::shared().getWinSize();
    m_background = addSprite(this, "UI/i_01.png", {screen.width / 2, screen.height / 2});
    m_background->setScale(G::scaleX, G::scaleY);
    m_progress = add(this, make<CCEnterProgress>());
    add(this, make<BackKey>(Callback<>(this, &DebugStartScene::keyBackClicked)));
}

void DebugStartScene::onLoginOk(const std::string& account) {
    debugLog("登陆账号为%s", account.c_str());
    MyThread::SERVER_IP = MyThread::SERVER_IP_STR = MyThread::REPORT_IP = Settings::get("debug_server");
    MyThread::SERVER_NAME = MyThread::SERVER_IP;
    MyThread::SERVER_PORT = std::atoi(Settings::get("debug_port").c_str());
    MyThread::isWalled = false;
    MyThread::username = account;
    connect();
}
void DebugStartScene::connect() {
    LoginRoad::chooseCurrentServer();
    LoginRoad::learnServer();
    if (CCResourceCheck::deleteDamagedAndFindOutdated())
        scheduleOnce(&DebugStartScene::checkFiles);  // waits until this scene runs
    else
        logIn();
}
void DebugStartScene::checkFiles(float) {
    addToScene(make<CCResourceCheck>(Callback<>(this, &DebugStartScene::logIn)), 1001);
}
void DebugStartScene::logIn() {
    MyThread::initSocket();
    scheduleOnce(&DebugStartScene::preLoadStep, 0.1f);
}

void DebugStartScene::waitUpdateInfo() {
    if (!G::isNeedUpdate) return onSkip();
    addToScene(make<CCGameUpdateInfoDialog>(this));
}
void DebugStartScene::onSkip() {
    MyThread::username = CCGameSysTools::getInfo("getAccountInfo");
    debugLog("获取服务器列表");
    UserHttp().getMobileServer(MyThread::username, {this, &DebugStartScene::getServersRes});
}
void DebugStartScene::getServersRes(int32_t, const std::vector<ServerData>& servers) {
    if (servers.empty()) {
        addToScene(make<CCOKDialog>(quit, "提 示", "确 定", "取 消")->setOnCancel(quit), 100)
            ->setStr("当前没有获取到服务器列表");
        return;
    }
    const auto last = std::ranges::find(servers, CCGameSysTools::getInfo("getServerIp"), &ServerData::address);
    LoginRoad::useServer(last == servers.end() ? servers.front() : *last);
    debugLog("选择默认服务器 %s", MyThread::SERVER_IP_STR.c_str());
    connect();
}

void DebugStartScene::preLoadStep(float) {
    m_background->setTexture(TextureCache::shared().add("UI/i_09.png"));
    schedule(&DebugStartScene::loadingStep, 0.1f);
}

void DebugStartScene::loadingStep(float) {
    m_progress->setStep(float(CCGameXmlConfig::loadSteps), false);
    const bool isConnecting = !MyThread::isConnectedEnd;
    if (isConnecting) return;
    if (!MyThread::isConnected) {
        unschedule(&DebugStartScene::loadingStep);
        addToScene(make<CCComfirmDialog>(quit, "提 示")->setStr("无法连接到服务器"), 100);
        return;
    }
    if (!MyThread::isSocketOk) {
        unschedule(&DebugStartScene::loadingStep);
        const Callback<> reconnect(this, &DebugStartScene::reconnect);
        auto* box = make<CCOKDialog>(reconnect, "提 示", "确 定", "取 消")->setOnCancel(quit);
        addToScene(box->setStr("当前网络状况不稳定，是否尝试重连？"), 100);
        return;
    }
    if (xml_load_status == 2) xml_load_status = 99;
    if (xml_load_status == 1) xml_load_status = 2;

    if (!LoginRoad::followLogin()) return;
    unschedule(&DebugStartScene::loadingStep);
    debugLog("xml load success,change scene");
    addChild(make<CCSocketErrorLayer>());  // notices a lost connection while the player chooses a role
}

void DebugStartScene::reconnect() {
    LoginRoad::forgetLogin();
    MyThread::reInit();
    scheduleOnce(&DebugStartScene::preLoadStep, 1.5f);
}
void DebugStartScene::keyBackClicked() {
    if (getParent()->getChildByTag(quitQuestionTag)) return;
    addToScene(make<CCOKDialog>(quit, false)->setStr("是否确定退出游戏？"), 100)->setTag(quitQuestionTag);
}
