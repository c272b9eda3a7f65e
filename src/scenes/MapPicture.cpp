#include "scenes/MapPicture.h"

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "state/web.h"
#include "web/CCDynamicDownloadDialog.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

MapPicture::MapPicture(std::string fullSheet, std::string smallSheet, std::string frame, CCSize size)
    : m_full(std::move(fullSheet)), m_small(std::move(smallSheet)), m_frame(std::move(frame)), m_size(size) {}
MapPicture::~MapPicture() {
    if (!m_shown.empty()) SpriteFrameCache::shared().removeSheet(m_shown);
}
bool MapPicture::hasFull() const { return GetFile::checkPlistExist(sheet(true)); }

void MapPicture::prepare(bool isDelivered, CCScene* scene, std::vector<std::string> furtherSheets,
                         Callback<bool> prepared) {
    m_prepared = std::move(prepared);
    if (isDelivered) return checked(true);
    furtherSheets.push_back(sheet(false));
    std::vector<const char*> sheets;
    for (const std::string& one : furtherSheets) sheets.push_back(one.c_str());
    CCResourceDownload::need(sheets, {this, &MapPicture::checked}, scene);
}
void MapPicture::checked(bool isThere) {
    if (isThere) {
        debugLog("动态加载 %s", sheet(true).c_str());
        debugLog(hasFull() ? "both exist" : "缺少资源");
        show(hasFull());
    }
    m_prepared(isThere);
}

void MapPicture::show(bool isFull, bool isStretched) {
    removeAllChildren();
    if (!m_shown.empty()) SpriteFrameCache::shared().removeSheet(m_shown);
    m_shown = sheet(isFull);
    SpriteFrameCache::shared().addSheet(m_shown);
    CCSprite* picture = addSpriteFrame(this, m_frame, {}, BottomLeft);
    m_naturalSize = picture->getContentSize();
    const auto [width, height] = m_naturalSize;
    if (isStretched && width && height) picture->setScale(m_size.width / width, m_size.height / height);
}

void MapPicture::improve(bool mayAsk) {
    if (m_shown == sheet(true)) return;
    const bool isAsked = mayAsk && G::isShowDownloadComfirm;
    if (CCGameSysTools::isInWifiStaus() || (!isAsked && G::isAllowedDownload))
        fetch();
    else if (isAsked)
        schedule(&MapPicture::ask, 2);
}
void MapPicture::ask(float) {
    if (NewBieGuideLayer::isAnyOpen()) return;
    unschedule(&MapPicture::ask);
    addToScene(make<CCDynamicDownloadDialog>(this), 60);
}
void MapPicture::fetch() {
    GetFile::checkPlistExistAndDownLoad(sheet(true));
    schedule(&MapPicture::downloadListener, 0.2f);
}
void MapPicture::downloadListener(float) {
    if (!hasFull()) return;
    unschedule(&MapPicture::downloadListener);
    debugLog("下载完成！！！");
    show(true, stretchesFetched);
}
