/*
 * Fetches the package into a `.part` file and hands it to the installer once its MD5 digest is
 * right. The `CCGameUpdate` scene only creates the `CDownloadLayer`, which does the work. Control
 * goes from `download` to `compare` to `compared`, and back to `download` after a failure that can
 * be repeated. Meanwhile `downloadSchedule` runs every half second, shows `m_percent`, and turns
 * `m_hasFailed` into a question box.
 */
#include "web/CCGameUpdate.h"

#include <unistd.h>

#include <cstdio>
#include <utility>

#include "app/CCGameSysTools.h"
#include "app/Cipher.h"
#include "app/DebugLog.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCProgressBar.h"
#include "engine/GameThread.h"
#include "engine/Log.h"
#include "state/UpdateInfo.h"
#include "state/web.h"
#include "ui/BackKey.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"
#include "web/CCGameHttp.h"

CCGameUpdate::CCGameUpdate() { addChild(make<CDownloadLayer>(G::gameUpdateInfo.file_path, G::gameApkDownLoadPath), 2); }

static void quit() { CCDirector::shared().end(); }

// The package is downloaded under this name, and renamed once its digest is right.
static std::string partOf(const std::string& path) { return path + ".part"; }

CDownloadLayer::CDownloadLayer(const std::string& address, const std::string& path)
    : Dialog(0, 3), m_address(address), m_path(path), m_isContinued(access(partOf(path).c_str(), F_OK) == 0) {
    addSprite(this, "UI/i_09_normal.png", {400, 240});
    addSpriteFrame(this, "b20.png", {400, 99}, Middle, 1);
    m_bar = add(this, make<CCProgressBar>(makeSprite("UI/b21.png")), {400, 99}, 2);
    addLabel(this, game_str("pretext.updategame.download"), {400, 77});
    m_percentLabel = add(this, make<CCLabelBMFont>("0.0%", "fonts/arial16.fnt"), {400, 99}, 4);
    m_percentLabel->setColor(Straw);
    add(this, make<BackKey>(Callback<>(this, &CDownloadLayer::keyBackClicked)));
    schedule(&CDownloadLayer::downloadSchedule, 0.5f);
    download();
}

// The result of the request shows only in the address. If it is still empty, this counts as a
// failed download, because calling `download` would ask for the details again at once. `tryAgain`
// does that when the player agrees.
void CDownloadLayer::detailsLoaded() {
    m_address = G::gameUpdateInfo.file_path;
    if (m_address.empty())
        m_hasFailed = true;
    else
        download();
}
void CDownloadLayer::download() {
    m_hasFailed = false;
    // The details of the version are missing if their request failed at the start of the game.
    if (m_address.empty()) {
        CCGameHttp::sharedGameHttp()->getGameUpdateInfo({this, &CDownloadLayer::detailsLoaded});
        return;
    }
    // An earlier run may have downloaded the whole package already. Check it first.
    if (!m_isContinued && std::rename(m_path.c_str(), partOf(m_path).c_str()) == 0) {
        // With this flag, a wrong digest leads to a new download in `compared` instead of the
        // error box. The file has its `.part` name again, so `compare` can treat it like a fresh
        // download.
        m_isContinued = true;
        return compare();
    }
    WebRequest request{"GET", m_address, {}, ""};
    request.file = partOf(m_path);
    request.mostSeconds = 0;
    // The cast must come before the shift, since 2 << 30 is 2147483648, one more than a 32-bit int
    // can hold.
    request.mostBytes = int64_t(2) << 30;
    request.progress = [percent = m_percent](int64_t here, int64_t all) {
        // A total of 0 leaves the percentage unchanged and avoids a division by zero. For example,
        // 30 of 120 bytes give 25.
        if (all) *percent = float(double(here) / double(all) * 100);
    };
    Transfer::start(std::move(request), [self = Weak(this)](const WebReply& reply) {
        debugLog(reply.isAnswered() ? "新版本下载完毕" : "新版本下载失败");
        // If the layer is gone, nothing checks the file. It keeps its `.part` name, and the next
        // layer's constructor finds it and sets `m_isContinued`.
        if (!self) return;
        if (reply.isAnswered())
            self->compare();
        else
            self->m_hasFailed = true;
    });
}

void CDownloadLayer::compare() {
    const Callback<bool> then(this, &CDownloadLayer::compared);
    // The work gets copies of the path and the digest, so it doesn't need the layer or
    // `G::gameUpdateInfo` while it runs.
    GameThread::beside([path = m_path, expected = G::gameUpdateInfo.file_md5, then] {
        const std::string md5 = md5OfFile(partOf(path));
        logLine("MD5=%s,GlobelValue::gameUpdateInfo.file_md5=%s", md5.c_str(), expected.c_str());
        // The file gets its final name only after the digests have matched. A failed rename counts
        // as a wrong digest too, and the part is deleted, so the next download can't continue from
        // it.
        const bool isRight = md5 == expected && std::rename(partOf(path).c_str(), path.c_str()) == 0;
        if (!isRight) unlink(partOf(path).c_str());
        return [=] { then(isRight); };
    });
}
// Gives a file from an earlier run one second chance. `exchange` clears the flag, so if the new
// download has a wrong digest too, the error box opens.
void CDownloadLayer::compared(bool isRight) {
    // The file from the earlier run may belong to another version. So download the whole package again.
    if (!isRight && std::exchange(m_isContinued, false)) return download();
    // Must come before `removeAllChildren`, because `downloadSchedule` would go on using the bar
    // and the label.
    unschedule(&CDownloadLayer::downloadSchedule);
    if (isRight) {
        *m_percent = 100;
        m_bar->setPercentage(100);
        m_percentLabel->setString("100.00%");
        CCGameSysTools::installGameAPK();
        return;
    }
    removeAllChildren();
    addToScene(make<CCComfirmDialog>(quit)->setStr2(game_str("pretext.updategame.md5checkerror")), 55);
}

static CCOKDialog* openQuittingBox(Callback<> agreed, int z) {
    return addToScene(make<CCOKDialog>(agreed, false)->setOnCancel(quit), z);
}
CCOKDialog* askOrQuit(const char* key, Callback<> agreed, int z) {
    return openQuittingBox(std::move(agreed), z)->setStr2(game_str(key));
}

// The tag of the question boxes that this screen opens.
static constexpr int boxTag = 19891004;
static bool isBoxOpen() { return CCDirector::shared().getRunningScene()->getChildByTag(boxTag); }

void CDownloadLayer::downloadSchedule(float) {
    char percent[20];
    std::snprintf(percent, sizeof percent, "%.2f%%", double(*m_percent));
    m_percentLabel->setString(percent);
    m_bar->setPercentage(*m_percent);
    // Without the check for an open box, each tick would add another one. `m_hasFailed` stays true
    // until `download` runs, so the question returns after the Wi-Fi box has closed.
    if (m_hasFailed && !isBoxOpen())
        openQuittingBox({this, &CDownloadLayer::tryAgain}, 50)
            ->setStr(game_str("pretext.updategame.downloaderror"))
            ->setTag(boxTag);
}
void CDownloadLayer::tryAgain() {
    if (CCGameSysTools::isConnectWIFI())
        download();
    else
        askOrQuit("pretext.updategame.wifistate", CCGameSysTools::gotoWIFISetting, 52)->setTag(boxTag);
}

void CDownloadLayer::keyBackClicked() {
    // From here on, also while the digest is being checked, the key quits without a question.
    if (*m_percent >= 99.999f)
        quit();
    else if (!isBoxOpen())
        askToQuit("pretext.updategame.downloadexit", boxTag);
}
