#include "login/road/CCResourceCheck.h"

#include <algorithm>
#include <set>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/GlobelValue.h"
#include "app/Sheets.h"
#include "config/CCGameXmlConfig.h"
#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

static CCResourceDownload* downloads() {
    return CCResourceDownload::sharedResourceDownload(CCDirector::shared().getRunningScene(), false);
}

static std::vector<CCXMLData> listed(XML_NAME list) { return CCGameXmlConfig::readRootData(list).children("File"); }
static bool isNewVersion() { return G::s_isNeedCheck != G::gameVersionName; }

static bool isMissing(const CCXMLData& table) { return !GetFile::FileExist(table.text("name")); }

bool CCResourceCheck::isNeeded() {
    if (G::s_gameIsSamll != "true") return false;
    for (const CCXMLData& file : listed(XML_NAME::ResourceFiles))
        GetFile::s_gameFileMd5[file.text("name")] = file.text("version");
    return isNewVersion() || std::ranges::any_of(listed(XML_NAME::XmlFiles), isMissing);
}

CCResourceCheck::CCResourceCheck() {
    CCProgress::closeProgress();
    addSprite(this, LoginRoad::background(), {}, BottomLeft);
    scaleToScreen(this);
    std::set<std::string> names;  // a table can be in both lists
    const auto add = [&](const std::string& name, const char* remotePrefix) {
        if (names.insert(name).second) m_files.push_back({name, remotePrefix});
    };
    // Checking every file can take long, so do it only after an update. At other times, only tables are missing.
    for (const CCXMLData& table : listed(XML_NAME::XmlFiles))
        if (isNewVersion() || isMissing(table)) add(table.text("name"), "XmlConfig/1210/");
    if (isNewVersion())
        for (const CCXMLData& file : listed(XML_NAME::ResourceFiles)) {
            const std::string name = file.text("name");
            debugLog("filename=%s,version=%s", name.c_str(), file.text("version").c_str());
            // Screens download some files when they need them. Only replace such a file if it is there and outdated.
            if (!file.number("onDemand") || GetFile::FileExist(name)) add(name, "");
        }
    downloads()->setTotalNum(float(m_files.size()));
    schedule(&CCResourceCheck::checkTimer, 0.05f);
}

void CCResourceCheck::checkTimer(float) {
    // There can be thousands of files, so check as many as possible without a visible pause.
    for (const double end = Clock::steady() + 0.03; m_next < m_files.size() && Clock::steady() < end; ++m_next)
        downloads()->addCheckFile(m_files[m_next].name, false, m_files[m_next].remotePrefix, true, true);
    if (m_next < m_files.size()) return;
    unschedule(&CCResourceCheck::checkTimer);
    downloads()->beginCheck({this, &CCResourceCheck::resCheck}, "resdownload.text6");
}

void CCResourceCheck::resCheck(bool succeeded, int32_t) {
    // Without these sheets, the player would have no menu. Other missing files don't keep him out.
    if (!std::ranges::all_of(versionSheets, GetFile::checkPlistExist)) {
        LoginRoad::uncover();
        addToScene(make<CCComfirmDialog>()->setStr("download failed"), 1005);
        return removeFromParent();
    }
    // If a file has not arrived or has a wrong digest, the next start tries again. Remember a complete update before
    // the login: the server may be closed now.
    const auto isCurrent = [](const File& file) { return GetFile::FileExist(file.name, true); };
    if (succeeded && std::ranges::all_of(m_files, isCurrent))
        CCGameSysTools::useJavaMethod("setIsNeedCheck", G::gameVersionName);
    LoginRoad::openProgress();
    addLastingSheets();
    CCGameLoginManager::sharedLoginManager()->connectServer({this, &CCResourceCheck::waitConnectRes});
}

void CCResourceCheck::waitConnectRes(bool succeeded, int32_t code) {
    LoginRoad::connected(succeeded, code, 1005);
    if (!succeeded) removeFromParent();
}
