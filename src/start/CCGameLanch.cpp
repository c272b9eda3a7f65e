/*
 * Leads from the start pictures to the entry scene by a chain of timers, in which each step
 * schedules the next. Usually the second picture stays for 3 seconds. One channel gets a third
 * picture and, if there is no account info yet, its own login, which is then checked every 2
 * seconds.
 */
#include "start/CCGameLanch.h"

#include "app/CCGameSysTools.h"
#include "login/road/LoginRoad.h"
#include "ui/BackKey.h"
#include "ui/CCComfirmDialog.h"
#include "web/CCGameHttp.h"

CCGameLanch::CCGameLanch() {
    addChild(make<BackKey>([] { LoginRoad::askToLeave(); }));
    addSprite(this, G::s_gameIsSamll == "true" ? "i_01.png" : "UI/i_01.png", CCPointZero, BottomLeft);
    changeBackMap1();
    CCGameHttp::sharedGameHttp()->sendEquipInfo(CCGameSysTools::getInfo("getDeveiceId"),
                                                CCGameSysTools::getInfo("getLocalIPStr"), G::current_chanel_flag);
    scaleToScreen(this);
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
    // The factors are 0.625 and 0.667, so a picture of 1280×720 fills the layout of 800×480.
    addSprite(this, "UI/i_velnir.png", CCPointZero, BottomLeft)->setScale(800 / 1280.f, 480 / 720.f);
    if (isChannelLoggedIn())
        scheduleOnce(&CCGameLanch::changeSence, 1);
    else
        scheduleOnce(&CCGameLanch::loginsdk, 3);
}

// Also runs again from the dialog of offerLogin(). The checks go on while that dialog is open.
void CCGameLanch::loginsdk(float) {
    CCGameSysTools::getInfo("loginSdk");
    schedule(&CCGameLanch::check_loginsdk, 2);
    scheduleOnce(&CCGameLanch::offerLogin, 20);
}
// The channel's login might never end, for example because the player has closed its page.
void CCGameLanch::offerLogin(float) {
    const CCComfirmDialog::Read again([this] { loginsdk(0); });
    addToScene(make<CCComfirmDialog>(again)->setStr(game_str("newlogin.relogin")), 60);
}

void CCGameLanch::check_loginsdk(float) {
    if (!isChannelLoggedIn()) return;
    // Without this, each later check would schedule the entry scene again.
    unschedule(&CCGameLanch::check_loginsdk);
    unschedule(&CCGameLanch::offerLogin);
    scheduleOnce(&CCGameLanch::changeSence, 1);
}

void CCGameLanch::changeSence(float) { LoginRoad::showEntry(); }
