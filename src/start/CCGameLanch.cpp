#include "start/CCGameLanch.h"

#include "app/CCGameSysTools.h"
#include "engine/CCDirector.h"
#include "engine/CCTexture.h"
#include "login/road/CCGameEnter.h"
#include "ui/Widgets.h"
#include "web/CCGameHttp.h"

CCGameLanch::CCGameLanch() {
    addSprite(this, G::s_gameIsSamll == "true" ? "i_01.png" : "UI/i_01.png", CCPointZero, BottomLeft);
    changeBackMap1();
    CCGameHttp::sharedGameHttp()->sendEquipInfo(CCGameSysTools::getInfo("getDeveiceId"),
                                                CCGameSysTools::getInfo("getLocalIPStr"), G::current_chanel_flag);
    setAnchorPoint(CCPointZero);
    setScale(G::scaleX, G::scaleY);
}

void CCGameLanch::changeBackMap1() {
    addSprite(this, "UI/i_03.png", CCPointZero, BottomLeft);
    if (G::current_chanel_flag == "kepmorl")
        scheduleOnce(&CCGameLanch::changeBackMap2, 3);
    else
        scheduleOnce(&CCGameLanch::changeSence, 3);
}

static bool isChannelLoggedIn() { return !CCGameSysTools::getInfo("getAccountInfo").empty(); }

void CCGameLanch::changeBackMap2(float) {
    addSprite(this, "UI/i_velnir.png", CCPointZero, BottomLeft)->setScale(800 / 1280.f, 480 / 720.f);
    if (isChannelLoggedIn())
        scheduleOnce(&CCGameLanch::changeSence, 1);
    else
        scheduleOnce(&CCGameLanch::loginsdk, 3);
}

void CCGameLanch::loginsdk(float) {
    CCGameSysTools::getInfo("loginSdk");
    schedule(&CCGameLanch::check_loginsdk, 2);
}

void CCGameLanch::check_loginsdk(float) {
    if (!isChannelLoggedIn()) return;
    unschedule(&CCGameLanch::check_loginsdk);
    scheduleOnce(&CCGameLanch::changeSence, 1);
}

void CCGameLanch::changeSence(float) {
    auto* scene = make<CCScene>();
    scene->addChild(make<CCGameEnter>());
    CCDirector::shared().replaceScene(scene);
    TextureCache::shared().removeUnused();
}
