/*
 * Shows the loading bar while the tables load, and stays until the login is over. A step that runs
 * every 0.01 seconds raises the bar, watches the load status, connects again if the socket is
 * gone, and follows the login through `LoginRoad`. When `followLogin` returns true, the step stops
 * itself, and stores the account if `S_2_C_CHAR_LOAD_END` is set.
 */
#include "login/road/CCGameResLoading.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCSocketErrorLayer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "ui/BackKey.h"
#include "ui/CCEnterProgress.h"
#include "web/GetFile.h"

static const Opens<CCGameResLoading> NAMELESS;

CCGameResLoading::CCGameResLoading() {
    addChild(make<BackKey>([] { keyBackClicked(); }));
    LoginRoad::learnServer();
    const CCSize screen = getContentSize();
    CCSprite* picture = addSprite(this, "UI/i_09_normal.png", {screen.width / 2, screen.height / 2});
    picture->setScale(G::scaleX, G::scaleY);
    m_progress = add(this, make<CCEnterProgress>());
    schedule(&CCGameResLoading::loadingStep, 0.01f);
}

// Raises the bar smoothly, but never above the real progress.
void CCGameResLoading::showProgress() {
    const float loaded = float(CCGameXmlConfig::loadSteps);
    // Above 150 the count is passed on less 200 and without smoothing, so 230 gives step 30. Up to
    // 150 the bar gains at most 1 a tick: after a jump from 10 to 60 it shows 1, 2, 3 and so on.
    if (loaded > 150) return m_progress->setStep(loaded - 200, true);
    m_shownStep = loaded < 20 ? 0 : std::min(m_shownStep + 1, loaded);
    m_progress->setStep(m_shownStep, false);
}

void CCGameResLoading::loadingStep(float) {
    showProgress();
    if (CCGameXmlConfig::s_isDownloadFailed) {
        // Stop first, or each later tick would add another dialog. Confirming the dialog ends the
        // game.
        unschedule(&CCGameResLoading::loadingStep);
        addToScene(make<CCComfirmDialog>(this)->setStr(game_str("pretext.entergame.text5")), 100);
        return;
    }
    // Connect again if the connection was lost while the tables were loading.
    if (xml_load_status == 2) {
        // Leaving status 2 at once keeps the next tick from connecting a second time.
        xml_load_status = 99;
        if (!MyThread::isSocketOk)
            CCGameLoginManager::sharedLoginManager()->loginDebug(GameUserData::s_loginname, GameUserData::s_serverInfo,
                                                                 nullptr);
    } else if (xml_load_status == 1) {
        xml_load_status = 2;
    }
    if (xml_load_status == 99 && !std::exchange(m_isWatched, true)) addChild(make<LoginWatch>("pretext.login.text13"));
    if (!LoginRoad::followLogin()) return;
    unschedule(&CCGameResLoading::loadingStep);
    CCGameSysTools::useJavaMethod("setIsNeedCheck", G::gameVersionName);
    // The step is already unscheduled, so returning here skips the account and the role report for
    // good.
    if (!G::s2c_msg[S_2_C_CHAR_LOAD_END]) return;
    LoginRoad::keepAccount();
    if (G::current_chanel_flag == "KEPdumalfenk") LoginRoad::reportRole("2");
}

void CCGameResLoading::keyBackClicked() {
    if (LoginRoad::hasStoreLogin() || G::current_chanel_flag == "keptobrun") LoginRoad::reportRole("4");
    LoginRoad::askToLeave();
}

void CCGameResLoading::waitGetPayType(float) {
    if (CCGameHttp::sharedGameHttp()->getQuoltaUseOurPay(GameUserData::s_serverInfo[GameServerInfo::Id]))
        unschedule(&CCGameResLoading::waitGetPayType);
}

// Handles one entry a call. With three files, the fourth call finds none left, stores the version
// and stops. Only files that `FileExist` turns down are copied.
void CCGameResLoading::fileCheck(float) {
    const auto files = CCDataTools::getXMLRootData(XML_NAME::XmlFiles).children("File");
    if (m_file < files.size()) {
        const std::string name = files[m_file++].text("name");
        const bool isNewVersion = G::s_isNeedCheck != G::gameVersionName;
        if (GetFile::FileExist(name, isNewVersion)) return;
        CCGameSysTools::useJavaMethod("CopySingleFile", name);
        GetFile::s_gameFileMd5Checked[name] = true;
        return;
    }
    unschedule(&CCGameResLoading::fileCheck);
    CCGameSysTools::useJavaMethod("setIsNeedCheck", G::gameVersionName);
}
