/*
 * Replaces the running scenes with one that shows progress while the player is logged in again.
 * `relogin` first resets the connection's data. Then it takes one of three ways: back to the
 * launch or entry scene, through the login of the account, or straight to the server and login
 * name that `GameUserData` holds.
 */
#include "login/road/CCGameChanglePlayerSence.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "engine/CCDirector.h"
#include "engine/CCTexture.h"
#include "engine/Sound.h"
#include "login/road/CCGameEnter.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCSocketErrorLayer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "start/CCGameLanch.h"
#include "ui/CCProgress.h"

static const Opens<CCGameChanglePlayerSence> NAMELESS{[] { CCGameChanglePlayerSence::enter(); }};

CCGameChanglePlayerSence::CCGameChanglePlayerSence(bool withAccount) {
    Sound::stopMusic();
    TextureCache::shared().removeUnused();
    addChild(make<CCGameChangePlayer>(withAccount));
    // The scene is passed explicitly, because it isn't the running one yet while its constructor
    // runs.
    CCProgress::openProgress(this);
    CCProgress* progress = CCProgress::getProgress(this);
    progress->setText("loading.text2");
    progress->setPosition(0, -100);
}
void CCGameChanglePlayerSence::enter(bool withAccount) {
    CCDirector::shared().replaceAllScenes(make<CCGameChanglePlayerSence>(withAccount));
    // The constructor has already done this, but at that time the old scenes still held their
    // textures.
    TextureCache::shared().removeUnused();
}

void CCGameChangePlayer::relogin() {
    MyThread::reSetData();
    static constexpr const char* ownLogin[] = {"kepselbar", "kepvrin", "kepmorl",  "KEPdumalfenk2",
                                               "keppesk",   "kelvo",   "keptobrun"};
    // The channel is checked before `m_withAccount`, so these channels start over whatever its
    // value is. The short delay lets `relogin` return before the scene is replaced.
    if (std::ranges::count(ownLogin, G::current_chanel_flag))
        return scheduleOnce(&CCGameChangePlayer::selbarrelogin, 0.1f);
    if (m_withAccount) return LoginRoad::showEntry();
    CCGameLoginManager::sharedLoginManager()->connectServer(nullptr);
    addChild(make<LoginWatch>("pretext.entergame.text3"));
}

// In some channels, the player must log in again from the start of the game. So open the launch scene or the entry
// scene.
void CCGameChangePlayer::selbarrelogin(float) {
    auto* scene = make<CCScene>();
    if (G::current_chanel_flag == "kepmorl")
        scene->addChild(make<CCGameEnter>());
    else
        scene->addChild(make<CCGameLanch>());
    CCDirector::shared().replaceScene(scene);
    TextureCache::shared().removeUnused();
    CCGameSysTools::setInfo("gameBegin", "__");
}
