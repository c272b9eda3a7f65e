#include "login/road/CCGameChanglePlayerSence.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/GlobelValue.h"
#include "engine/CCDirector.h"
#include "engine/CCTexture.h"
#include "engine/Sound.h"
#include "login/road/CCGameEnter.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "start/CCGameLanch.h"
#include "ui/BackKey.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

static const Opens<CCGameChanglePlayerSence> NAMELESS{
    [] { CCDirector::shared().replaceScene(make<CCGameChanglePlayerSence>()); }};

CCGameChanglePlayerSence::CCGameChanglePlayerSence() {
    Sound::stopMusic();
    TextureCache::shared().removeUnused();
    addChild(make<CCGameChangePlayer>());
    CCProgress::openProgress(this);
    CCProgress* progress = CCProgress::getProgress(this);
    progress->setText("loading.text2");
    progress->setPosition(0, -100);
}

CCGameChangePlayer::CCGameChangePlayer() {
    addChild(make<BackKey>([] { LoginRoad::askToLeave(); }));
    addSprite(this, "UI/i_09_normal.png", {400, 240});
    scaleToScreen(this);
    GameUserData::s_bindServerInfo.clear();
    LoginRoad::forgetLogin();
    scheduleOnce(&CCGameChangePlayer::relogin, 0.1f);
    schedule(&CCGameChangePlayer::loadingStep, 0.1f);
}

void CCGameChangePlayer::relogin(float) {
    MyThread::disConnectSocket();
    MyThread::reSetData();
    static constexpr const char* ownLogin[] = {"kepselbar", "kepvrin", "kepmorl",  "KEPdumalfenk2",
                                               "keppesk",   "kelvo",   "keptobrun"};
    if (std::ranges::count(ownLogin, GlobelValue::current_chanel_flag))
        scheduleOnce(&CCGameChangePlayer::selbarrelogin, 0.1f);
    else
        CCGameLoginManager::sharedLoginManager()->connectServer({this, &CCGameChangePlayer::connectServerRes});
}

// These channels log in themselves, from the start of the game.
void CCGameChangePlayer::selbarrelogin(float) {
    auto* scene = make<CCScene>();
    if (GlobelValue::current_chanel_flag == "kepmorl")
        scene->addChild(make<CCGameEnter>());
    else
        scene->addChild(make<CCGameLanch>());
    CCDirector::shared().replaceScene(scene);
    TextureCache::shared().removeUnused();
    CCGameSysTools::setInfo("gameBegin", "__");
}

void CCGameChangePlayer::connectServerRes(bool succeeded, int32_t) {
    if (!succeeded) addToScene(make<CCComfirmDialog>(this)->setStr(game_str("pretext.entergame.text3")), 100);
}

void CCGameChangePlayer::loadingStep(float) {
    const auto arrived = [this](uint32_t message) {
        if (!GlobelValue::s2c_msg[message]) return false;
        unschedule(&CCGameChangePlayer::loadingStep);
        return true;
    };
    if (arrived(S_2_C_LOGIN_RESULT)) {
        LoginRoad::showCharacterCreation();
        CCProgress::closeProgress();
    }
    if (arrived(S_2_C_ACCOUNT_MULTI_INFO)) {
        CCProgress::closeProgress();
        LoginRoad::showRoleChoice();
    }
    if (arrived(S_2_C_CHAR_LOAD_END)) {
        LoginRoad::learnServer();
        LoginRoad::showCity();
        LoginRoad::keepAccount();
    }
}

void CCGameChangePlayer::onComfirm() { CCDirector::shared().end(); }
