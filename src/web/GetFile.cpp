// What the device has: which files are there, and which of them are damaged or outdated. The downloads are in
// `Downloads.cpp`.
#include "web/GetFile.h"

#include <strings.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <utility>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "config/CCGameXmlConfig.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "config/XML_NAME.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "engine/PropertyList.h"
#include "state/GlobelValue.h"
#include "web/DeviceFiles.h"

using namespace DeviceFiles;

// The files that were checked or downloaded since the last update. All others may come from an earlier version.
static std::set<std::string> s_renewed;

// The first line of this file names the package that has run last. The other lines contain the files in `s_renewed`,
// like "1 UI/a.png" for a right one and "0 UI/b.png" for another. So an interrupted update continues at the next start.
static std::string versionFile() { return Files::storage() + "version"; }

void DeviceFiles::setChecked(const std::string& name, bool isRight) {
    const bool isNew = s_renewed.insert(name).second;
    const bool hasChanged = std::exchange(GetFile::s_gameFileMd5Checked[name], isRight) != isRight;
    if ((isNew || hasChanged) && !Files::storage().empty())
        std::ofstream(versionFile(), std::ios::app) << '\n' << isRight << ' ' << name;
}

static void loadDigests() {
    for (const CCXMLData& file : CCGameXmlConfig::readRootData(XML_NAME::ResourceFiles).children("File")) {
        const std::string name = file.text("name"), md5 = file.text("version");
        debugLog("filename=%s,version=%s", name.c_str(), md5.c_str());
        GetFile::s_gameFileMd5[name] = md5;
    }
}
static void removeCopiesOfPackagedFiles() {
    std::error_code failed;
    constexpr auto options = std::filesystem::directory_options::skip_permission_denied;
    std::filesystem::recursive_directory_iterator file(Files::storage(), options, failed);
    for (; file != end(file); file.increment(failed)) {
        const std::string name = file->path().string().substr(Files::storage().size());
        if (Files::inPackage(name)) Files::removeStored(name);
    }
}
void GetFile::startVersion() {
    const bool isSmall = G::s_gameIsSamll == "true";
    if (isSmall) loadDigests();
    // The list contains the digests of all files. So it also reveals a changed package with the same version name.
    const std::string list =
        Files::read(getXmlFileName(XML_NAME::ResourceFiles), Files::Order::PackageOnly).value_or("");
    const std::string package =
        G::gameVersionName + (isSmall ? " small " : " full ") + CCGameSysTools::getMD5String(list);

    s_renewed.clear();
    s_notOnHosts.clear();
    std::istringstream lines(Files::readAt(versionFile()).value_or(""));
    std::string line;
    if (!std::getline(lines, line) || line != package) {
        removeCopiesOfPackagedFiles();
        Files::write(versionFile(), package);
        return;
    }
    while (std::getline(lines, line)) {
        if (line.size() < 3) continue;
        const std::string name = line.substr(2);
        s_renewed.insert(name);
        s_gameFileMd5Checked[name] = line[0] == '1';
    }
}

std::string DeviceFiles::storedName(std::string name) {
    for (size_t at; (at = name.find("%20")) != name.npos;) name.replace(at, 3, " ");
    return name;
}
// Returns the other file of a sprite sheet: the texture of a property list, or the property list of a texture.
static std::string partnerOf(const std::string& name) {
    constexpr std::string_view texture = ".pvr.ccz";
    if (name.ends_with(".plist")) return GetFile::textureOf(name);
    return name.ends_with(texture) ? name.substr(0, name.size() - texture.size()) + ".plist" : "";
}
static bool isPackaged(const std::string& path) {
    return !Files::package().empty() && path.starts_with(Files::package());
}

std::string DeviceFiles::expectedMd5(const std::string& name) {
    const auto expected = GetFile::s_gameFileMd5.find(name);
    return expected == GetFile::s_gameFileMd5.end() ? "" : expected->second;
}
static bool isSame(const std::string& md5, const std::string& other) {
    return strcasecmp(md5.c_str(), other.c_str()) == 0;
}
bool DeviceFiles::isRight(const std::string& name, const std::string& bytes) {
    const std::string md5 = CCGameSysTools::getMD5String(bytes), expected = expectedMd5(name);
    if (expected.empty() || isSame(md5, expected)) return true;
    debugLog("Local File %s Md5 is %s Correct Md5 is %s", name.c_str(), md5.c_str(), expected.c_str());
    return false;
}

// True if the game can read these bytes as the kind of file that the name promises. `unpacks` also checks the pixels of
// a picture, which is slow.
static bool isReadable(const std::string& name, const std::string& bytes, bool unpacks) {
    const auto endsIn = [&name](const char* ending) { return name.ends_with(ending); };
    const char* fault;
    if (bytes.empty()) return false;  // a power failure may have emptied the file
    if (endsIn(".plist")) return PropertyList::parse(bytes).has_value();
    if (endsIn(".xml")) return openTable(bytes, fault) != nullptr;
    if (endsIn(".png") || endsIn(".jpg") || endsIn(".pvr.ccz"))
        return (unpacks ? Picture::decode(bytes) : Picture::outline(bytes)).has_value();
    return !bytes.starts_with("<");
}
bool DeviceFiles::isIntact(const std::string& name, const std::string& bytes, const std::string& md5) {
    // If the digest is right, the file is kept even if the game can't read it. Otherwise one such file on the host
    // would keep all players out after an update.
    return isSame(CCGameSysTools::getMD5String(bytes), md5) || isReadable(name, bytes, true);
}

// True for one file of an older sprite sheet, if the package has the other file. An update has renewed that one, so the
// property list would cut the texture to pieces.
static bool isMisfit(const std::string& name, const std::string& bytes) {
    return Files::inPackage(partnerOf(name)) && !s_renewed.contains(name) && !isRight(name, bytes);
}
// True if the game can use the file. Deletes a downloaded file that it can't use.
static bool checkUsable(const std::string& name) {
    const std::string path = Files::fullPath(storedName(name));
    if (path.empty()) return false;
    // A table that was installed with the game may be outdated, unless its digest is known.
    if (isPackaged(path)) return !name.ends_with(".xml") || !expectedMd5(name).empty();
    if (GetFile::downloadFile[name] == GetFile::Present) return true;  // it was checked before
    const std::string bytes = Files::readAt(path).value_or("");
    if (isReadable(name, bytes, false) && !isMisfit(name, bytes)) return true;
    debugLog("file %s is damaged", name.c_str());
    setChecked(name, false);
    return Files::removeStored(storedName(name)) && checkUsable(name);  // the package may have it, too
}
// True if the file belongs to this version. Doesn't delete an outdated one, because it is better than none.
static bool checkUpToDate(const std::string& name) {
    if (GetFile::s_gameFileMd5Checked[name]) return checkUsable(name);
    const std::string path = Files::fullPath(storedName(name));
    // Without a digest, only trust pictures and sounds that were installed with the game.
    const bool mayBeOlder = expectedMd5(name).empty() && (!isPackaged(path) || name.ends_with(".xml"));
    if (path.empty() || mayBeOlder || !isRight(name, Files::readAt(path).value_or(""))) return false;
    setChecked(name, true);
    return true;
}
bool GetFile::FileExist(const std::string& name, bool verifiesMd5) {
    const bool isThere = verifiesMd5 ? checkUpToDate(name) : checkUsable(name);
    int32_t& state = downloadFile[name];
    if (isThere && state != Queued) state = Present;
    if (!isThere && state == Present) state = Unknown;
    return isThere;
}
bool GetFile::FileExistInApk(const std::string& name) {
    const bool isThere = Files::inPackage(name);
    debugLog(isThere ? "file %s is in assert" : "file %s is not in assert", name.c_str());
    return isThere;
}
void GetFile::forget(const std::string& name) {
    Files::removeStored(storedName(name));
    downloadFile[name] = Unknown;
    setChecked(name, false);
}

std::string DeviceFiles::outdatedPartner(const std::string& name) {
    const std::string partner = partnerOf(name);
    // If the package has the partner, the game uses it even if its digest is wrong, because the hosts may lack it.
    const bool isFine = expectedMd5(partner).empty() || Files::inPackage(partner) || GetFile::FileExist(partner, true);
    return isFine ? "" : partner;
}

std::string GetFile::textureOf(const std::string& sheet) { return sheet.substr(0, sheet.rfind('.')) + ".pvr.ccz"; }
bool GetFile::checkPlistExistPvr(const std::string& sheet) { return FileExist(textureOf(sheet)); }
bool GetFile::checkPlistExist(const std::string& sheet) { return FileExist(sheet) && checkPlistExistPvr(sheet); }
bool GetFile::checkPlistExistAndDownLoadPvr(const std::string& sheet) {
    const bool isThere = checkPlistExistPvr(sheet);
    if (!isThere) DownloadFile(textureOf(sheet));
    return isThere;
}
bool GetFile::checkPlistExistAndDownLoad(const std::string& sheet) {
    const bool hasList = FileExist(sheet);
    if (!hasList) DownloadFile(sheet);
    return checkPlistExistAndDownLoadPvr(sheet) && hasList;
}
