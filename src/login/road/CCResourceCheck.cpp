#include "login/road/CCResourceCheck.h"

#include "app/Sheets.h"
#include "config/CCGameXmlConfig.h"
#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "state/GlobelValue.h"
#include "ui/CCProgress.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

static CCResourceDownload* downloads() {
    return CCResourceDownload::sharedResourceDownload(CCDirector::shared().getRunningScene(), false);
}

// True if all sheets of the menu are there. Deletes all damaged files, so that one download replaces them together.
static bool checkMenuSheets() {
    bool areThere = true;
    for (const std::string sheet : versionSheets)
        for (const std::string& file : {sheet, GetFile::textureOf(sheet)}) areThere &= GetFile::FileExist(file);
    return areThere;
}

// Returns the files that may not belong to this version, with the folders that contain them on the host.
static std::map<std::string, std::string> deleteDamagedAndListOutdated() {
    const auto listed = [](XML_NAME list) { return CCGameXmlConfig::readRootData(list).children("File"); };
    checkMenuSheets();  // damaged sheets must count as missing below
    std::map<std::string, std::string> files;
    const auto isChecked = [](const std::string& name) {
        return GetFile::s_gameFileMd5Checked[name] || GetFile::s_notOnHosts.contains(name);
    };
    for (const CCXMLData& table : listed(XML_NAME::XmlFiles)) {
        const std::string name = table.text("name");
        if (!isChecked(name) || !GetFile::FileExist(name)) files[name] = "XmlConfig/1210/";
    }
    for (const CCXMLData& file : listed(XML_NAME::ResourceFiles)) {
        const std::string name = file.text("name");
        const bool isThere = !Files::fullPath(name).empty();
        // Screens download some files when they need them. Only replace such a file if it is there.
        const bool isOutdated = isThere ? !isChecked(name) : !file.number("onDemand");
        // A table in both lists lies beside the pictures.
        if (isOutdated || files.contains(name)) files[name] = "";
    }
    return files;
}

bool CCResourceCheck::deleteDamagedAndFindOutdated() {
    return G::s_gameIsSamll == "true" && !deleteDamagedAndListOutdated().empty();
}

CCResourceCheck::CCResourceCheck(Callback<> then)
    : m_then(std::move(then)), m_files(deleteDamagedAndListOutdated()), m_next(m_files.begin()) {
    CCProgress::closeProgress();
    addSprite(this, LoginRoad::background(), {}, BottomLeft);
    scaleToScreen(this);
    downloads()->setTotalNum(float(m_files.size()));
    schedule(&CCResourceCheck::checkTimer, 0.05f);
}

void CCResourceCheck::checkTimer(float) {
    // There can be thousands of files, so check as many as possible without a visible pause.
    for (const double end = Clock::steady() + 0.03; m_next != m_files.end() && Clock::steady() < end; ++m_next)
        downloads()->addCheckFile(m_next->first, false, m_next->second, true, true);
    if (m_next != m_files.end()) return;
    unschedule(&CCResourceCheck::checkTimer);
    downloads()->beginCheck({this, &CCResourceCheck::resCheck}, "resdownload.text6");
}

void CCResourceCheck::resCheck() {
    // Without these sheets, the player would have no menu. Other missing files don't keep him out, and the next start
    // tries again.
    if (!checkMenuSheets()) {
        LoginRoad::uncover();
        addToScene(make<CCComfirmDialog>()->setStr("download failed"), 1005);
        return removeFromParent();
    }
    if (m_then) {
        removeFromParent();
        return m_then();
    }
    LoginRoad::openProgress();
    addLastingSheets();
    CCGameLoginManager::sharedLoginManager()->connectServer({this, &CCResourceCheck::waitConnectRes});
}

void CCResourceCheck::waitConnectRes(bool succeeded, int32_t code) {
    LoginRoad::connected(succeeded, code, 1005);
    if (!succeeded) removeFromParent();
}
