/*
 * Loads configuration tables from files when they are first needed and keeps each in a slot of its
 * own, chosen by its XML_NAME. A request passes through readFile(), which chooses between the
 * package and the storage directory, then openTable(), then publish(), which puts the result into
 * the slot. Readers fetch the slot's pointer without a lock. The mutex in the slot only keeps two
 * threads from reading the same file at the same time.
 */
#include "config/CCGameXmlConfig.h"

#include <mutex>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/device.h"
#include "config/CCDataTools.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "config/XmlLuaManager.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {
// `isReported` may only be used while `reading` is held, as it isn't atomic.
struct Slot {
    std::atomic<const Table*> table = nullptr;
    std::mutex reading;
    bool isReported = false;
};
// Never destroyed: other threads may still be reading when the program ends.
Slot& slot(XML_NAME name) {
    // The additional slot at the end takes each name that is out of range, so that such a value
    // can't index past the array.
    static Slot* const slots = new Slot[size_t(XML_NAME::End) + 1];
    return slots[size_t(name) < size_t(XML_NAME::End) ? size_t(name) : size_t(XML_NAME::End)];
}
CCXMLData rootOf(const Table* table) { return table ? CCXMLData(table, 0) : CCXMLData(); }

// The full edition keeps copies of the tables in the storage directory. After an update, the package's tables replace
// them.
std::optional<std::string> readFile(const std::string& path) {
    if (G::s_gameIsSamll == "true") {
        // These lists describe the package's version. A downloaded list may belong to another version.
        const bool isList =
            path == getXmlFileName(XML_NAME::XmlFiles) || path == getXmlFileName(XML_NAME::ResourceFiles);
        return Files::read(path, isList ? Files::Order::PackageFirst : Files::Order::StorageFirst);
    }
    const bool isNewVersion = G::s_isNeedCheck != G::gameVersionName;
    if (!isNewVersion) {
        CCGameSysTools::useJavaMethod("setIsFileNeedCheckName", path);
        const std::string answer = CCGameSysTools::useJavaMethod("isFileNeedCheck");
        // The thread that loads the first tables can't ask, so its answer is empty. The copy may be outdated.
        if (answer.empty()) return Files::read(path, Files::Order::PackageFirst);
        if (answer != "true") return Files::read(path);
    }
    // From here on, the package's table has priority. Other places are tried only if the package
    // doesn't contain the file.
    auto bytes = Files::read(path, Files::Order::PackageOnly);
    if (!bytes) return Files::read(path);
    if (!Files::storage().empty() && !Files::write(Files::storage() + path, *bytes)) {
        logLine("table %s: the copy in the storage directory cannot be renewed", path.c_str());
        Files::removeStored(path);  // Otherwise the next start would read the old copy.
    } else if (!isNewVersion) {
        CCGameSysTools::useJavaMethod("setIsFileNeedCheck", path);
    }
    return bytes;
}
}  // namespace

CCXMLData CCGameXmlConfig::getRootData(XML_NAME name) { return rootOf(slot(name).table); }

CCXMLData CCGameXmlConfig::readRootData(XML_NAME name) {
    const std::string& path = getXmlFileName(name);
    Slot& at = slot(name);
    if (at.table || path.empty()) return rootOf(at.table);
    std::lock_guard lock(at.reading);
    // Another thread may have published the table while this one waited for the lock.
    if (at.table) return rootOf(at.table);
    const char* fault = "is missing";
    std::optional<std::string> bytes = readFile(path);
    std::unique_ptr<Table> table = bytes ? openTable(std::move(*bytes), fault) : nullptr;
    if (!table && !at.isReported) logLine("table %s %s", path.c_str(), fault);
    // A damaged copy in the storage directory would fail at each start. So it is removed, and the
    // file is read once more from what remains.
    if (!table && Files::removeStored(path)) table = openTable(Files::read(path).value_or(""), fault);
    // Later calls try again, but they don't log the same failure again.
    at.isReported = !table;
    if (table) publish(name, std::move(table));
    return rootOf(at.table);
}

void CCGameXmlConfig::publish(XML_NAME name, std::unique_ptr<Table> table) {
    // Exchanging in one step gives two simultaneous callers different predecessors, so no table
    // gets lost.
    const Table* const former = slot(name).table.exchange(table.get());
    // The new table now owns the one it replaced. This keeps old handles valid, but also means
    // that each replacement takes additional memory.
    table.release()->former.reset(former);
}

void CCGameXmlConfig::LoadGameXmlConfig() {
    XmlLuaManager& scripts = XmlLuaManager::sharedHD();
    const double begin = Clock::steady();
    loadSteps = 0;
    for (int table = int(XML_NAME::CastleText); table <= int(XML_NAME::Skill); ++table) {
        const std::string name = CCDataTools::getXmlName(XML_NAME(table));
        scripts.callLuaCreateXmlData(XmlLuaManager::script, "getLuaTableToCppData", XML_NAME(table), name);
        // Progress counts in ninths, rounded down: the enum value 3 gives 300 / 9 = 33. The two
        // steps after the loop continue with 7 and 8 ninths, which are 77 and 88.
        loadSteps = table * 100 / 9;
        debugLog("load %s end", name.c_str());
    }
    scripts.callLuaFunction(XmlLuaManager::script, "getGeneralConfig");
    loadSteps = 77;
    scripts.callLuaFunction(XmlLuaManager::script, "getGameStrs", {CCDataTools::getXmlName(XML_NAME::Text)});
    loadSteps = 88;
    for (const XML_NAME table : {XML_NAME::WorldFightMap, XML_NAME::ScourgeEvent, XML_NAME::SkillUpgrade})
        readRootData(table);
    // This only looks into the slot and doesn't try to read the file.
    s_isDownloadFailed = !getRootData(XML_NAME::Items);
    debugLog("tables loaded in %.2f s", Clock::steady() - begin);
}
