#include "login/road/CCResourceCheck.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/GlobelValue.h"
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

static std::vector<CCXMLData> tables() { return CCGameXmlConfig::readRootData(XML_NAME::XmlFiles).children("File"); }
static bool isNewVersion() { return G::s_isNeedCheck != G::gameVersionName; }

static bool isMissing(const CCXMLData& table) { return !GetFile::FileExist(table.text("name")); }

bool CCResourceCheck::isNeeded() {
    return G::s_gameIsSamll == "true" && (isNewVersion() || std::ranges::any_of(tables(), isMissing));
}

CCResourceCheck::CCResourceCheck() {
    CCProgress::closeProgress();
    addSprite(this, LoginRoad::background(), {}, BottomLeft);
    scaleToScreen(this);
    // Checking every file can take minutes, so do it only after an update. At other times, only tables are missing.
    for (const CCXMLData& file : tables())
        if (isNewVersion() || isMissing(file)) m_files.push_back({file.text("name"), "XmlConfig/1210/", true});
    const CCXMLData pictures = isNewVersion() ? CCGameXmlConfig::readRootData(XML_NAME::ResourceFiles) : CCXMLData();
    for (const CCXMLData& file : pictures.children("File")) {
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
        bool& isChecked = GetFile::s_gameFileMd5Checked[file.name];
        // A table without a digest may be one of the earlier version, so download it again.
        if (file.isTable && isNewVersion() && !isChecked && GetFile::s_gameFileMd5[file.name].empty())
            GetFile::forget(file.name);
        downloads()->addCheckFile(file.name, false, file.remotePrefix, true, true);
        if (file.isTable) isChecked = true;
        return;
    }
    unschedule(&CCResourceCheck::checkTimer);
    downloads()->beginCheck({this, &CCResourceCheck::resCheck}, "resdownload.text6");
}

void CCResourceCheck::resCheck(bool succeeded, int32_t) {
    // If only a damaged table is missing, the player can enter all the same: the package has an older one.
    if (!succeeded && isNewVersion()) {
        LoginRoad::uncover();
        addToScene(make<CCComfirmDialog>()->setStr("download failed"), 1005);
        return removeFromParent();
    }
    // Must come before the login. Otherwise the next start would download all tables again if the server is closed now.
    CCGameSysTools::useJavaMethod("setIsNeedCheck", G::gameVersionName);
    LoginRoad::openProgress();
    addLastingSheets();
    CCGameLoginManager::sharedLoginManager()->connectServer({this, &CCResourceCheck::waitConnectRes});
}

void CCResourceCheck::waitConnectRes(bool succeeded, int32_t code) {
    LoginRoad::connected(succeeded, code, 1005);
    if (!succeeded) removeFromParent();
}
