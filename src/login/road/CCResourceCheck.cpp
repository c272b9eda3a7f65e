#include "login/road/CCResourceCheck.h"

#include "app/DebugLog.h"
#include "app/Sheets.h"
#include "config/CCGameXmlConfig.h"
#include "engine/CCDirector.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

static CCResourceDownload* downloads() {
    return CCResourceDownload::sharedResourceDownload(CCDirector::shared().getRunningScene(), false);
}

CCResourceCheck::CCResourceCheck() {
    CCProgress::closeProgress();
    addSprite(this, LoginRoad::background(), {}, BottomLeft);
    scaleToScreen(this);
    for (const CCXMLData& file : CCGameXmlConfig::readRootData(XML_NAME::XmlFiles).children("File"))
        m_files.push_back({file.text("name"), "XmlConfig/1210/", true});
    for (const CCXMLData& file : CCGameXmlConfig::readRootData(XML_NAME::ResourceFiles).children("File")) {
        const std::string name = file.text("name"), md5 = file.text("version");
        debugLog("filename=%s,version=%s", name.c_str(), md5.c_str());
        GetFile::s_gameFileMd5[name] = md5;
        m_files.push_back({name, "", false});
    }
    downloads()->setTotalNum(float(m_files.size()));
    schedule(&CCResourceCheck::checkTimer, 0.05f);
}

void CCResourceCheck::checkTimer(float) {
    if (m_next < m_files.size()) {
        const File& file = m_files[m_next++];
        downloads()->addCheckFile(file.name, false, file.remotePrefix, true, true);
        if (file.isTable) GetFile::s_gameFileMd5Checked[file.name] = true;
        return;
    }
    unschedule(&CCResourceCheck::checkTimer);
    downloads()->beginCheck({this, &CCResourceCheck::resCheck}, "resdownload.text6");
}

void CCResourceCheck::resCheck(bool succeeded, int32_t) {
    if (!succeeded) {
        LoginRoad::uncover();
        addToScene(make<CCComfirmDialog>()->setStr("download failed"), 1005);
        return removeFromParent();
    }
    LoginRoad::openProgress();
    addLastingSheets();
    CCGameLoginManager::sharedLoginManager()->connectServer({this, &CCResourceCheck::waitConnectRes});
}

void CCResourceCheck::waitConnectRes(bool succeeded, int32_t code) {
    LoginRoad::connected(succeeded, code, 1005);
    if (!succeeded) removeFromParent();
}
