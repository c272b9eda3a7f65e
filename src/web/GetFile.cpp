#include "web/GetFile.h"

#include <strings.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <utility>
#include <vector>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/GlobelValue.h"
#include "app/Settings.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "config/XML_NAME.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "engine/PropertyList.h"
#include "web/Transfer.h"

struct WaitingFile {
    std::string local, remote;
};
struct FileQueue {
    std::vector<WaitingFile> waiting;
    bool isFetching = false;
};
// Portraits come from a social platform. Its servers may be slow, and must not delay the game's own files.
static FileQueue s_files, s_portraits;
static std::atomic<int64_t> s_received = 0;

int64_t GetFile::receivedBytes() { return s_received; }

static std::string onDevice(std::string name) {
    for (size_t at; (at = name.find("%20")) != name.npos;) name.replace(at, 3, " ");
    return name;
}

// Returns the digest that the file should have, or "" if it is unknown.
static std::string expectedMd5(const std::string& name) {
    const auto expected = GetFile::s_gameFileMd5.find(name);
    return expected == GetFile::s_gameFileMd5.end() ? "" : expected->second;
}
static bool isSame(const std::string& md5, const std::string& other) {
    return strcasecmp(md5.c_str(), other.c_str()) == 0;
}
static bool isExpected(const std::string& name, const std::string& md5) {
    const std::string expected = expectedMd5(name);
    if (expected.empty() || isSame(expected, md5)) return true;
    debugLog("Local File %s Md5 is %s Correct Md5 is %s", name.c_str(), md5.c_str(), expected.c_str());
    return false;
}

// True if the game can read these bytes as the kind of file that the name promises. Otherwise, a web page or half of
// the file has arrived. `unpacks` also checks the pixels of a picture, which is slow.
static bool isReadable(const std::string& name, const std::string& bytes, bool unpacks) {
    const auto endsIn = [&name](const char* ending) { return name.ends_with(ending); };
    const char* fault;
    if (endsIn(".plist")) return PropertyList::parse(bytes).has_value();
    if (endsIn(".xml")) return openTable(bytes, fault) != nullptr;
    if (endsIn(".png") || endsIn(".jpg") || endsIn(".pvr.ccz"))
        return (unpacks ? Picture::decode(bytes) : Picture::outline(bytes)).has_value();
    return !bytes.starts_with("<");
}

static bool isPackaged(const std::string& path) {
    return !Files::package().empty() && path.starts_with(Files::package());
}

// The first line of this file tells which package has run last. The other lines are the changes of
// `s_gameFileMd5Checked`, like "1 UI/a.png", so that an interrupted update can continue at the next start.
static std::string versionFile() { return Files::storage() + "version"; }
static void setChecked(const std::string& name, bool isRight) {
    if (std::exchange(GetFile::s_gameFileMd5Checked[name], isRight) == isRight || Files::storage().empty()) return;
    std::ofstream(versionFile(), std::ios::app) << '\n' << isRight << ' ' << name;
}

void GetFile::startVersion() {
    const bool isSmall = G::s_gameIsSamll == "true";
    if (isSmall)
        for (const CCXMLData& file : CCGameXmlConfig::readRootData(XML_NAME::ResourceFiles).children("File")) {
            const std::string name = file.text("name"), md5 = file.text("version");
            debugLog("filename=%s,version=%s", name.c_str(), md5.c_str());
            s_gameFileMd5[name] = md5;
        }
    // The list contains the digests of all files. So it also reveals a changed package with the same version name.
    const std::string list =
        Files::read(getXmlFileName(XML_NAME::ResourceFiles), Files::Order::PackageOnly).value_or("");
    const std::string package =
        G::gameVersionName + (isSmall ? " small " : " full ") + CCGameSysTools::getMD5String(list);
    std::istringstream lines(Files::readAt(versionFile()).value_or(""));
    std::string line;
    if (std::getline(lines, line) && line == package) {
        while (std::getline(lines, line))
            if (line.size() > 2) s_gameFileMd5Checked[line.substr(2)] = line[0] == '1';
        return;
    }
    std::error_code failed;
    constexpr auto options = std::filesystem::directory_options::skip_permission_denied;
    std::filesystem::recursive_directory_iterator file(Files::storage(), options, failed);
    for (; file != end(file); file.increment(failed)) {
        const std::string name = file->path().string().substr(Files::storage().size());
        if (Files::inPackage(name)) Files::removeStored(name);
    }
    Files::write(versionFile(), package);
}

bool GetFile::FileExist(const std::string& name, bool verifiesMd5) {
    int32_t& state = downloadFile[name];
    const auto answer = [&state](bool isThere) {
        if (isThere ? state != Queued : state == Present) state = isThere ? Present : Unknown;
        return isThere;
    };
    const std::string path = Files::fullPath(onDevice(name)), expected = expectedMd5(name);
    // Without a digest, a table that was installed with the game may be outdated.
    const bool mayBeOutdated = expected.empty() && (!isPackaged(path) || name.ends_with(".xml"));
    // An empty file counts as missing, because a power failure may have emptied it.
    std::error_code unknown;
    if (path.empty() || std::filesystem::is_empty(path, unknown) || (isPackaged(path) && mayBeOutdated))
        return answer(false);
    const bool mustCheck = verifiesMd5 && !s_gameFileMd5Checked[name];
    if (!mustCheck && (state == Present || isPackaged(path))) return answer(true);
    const std::string bytes = Files::readAt(path).value_or("");
    if (!isPackaged(path) && !isReadable(name, bytes, false)) {
        debugLog("file %s is damaged", name.c_str());
        setChecked(name, false);
        return Files::removeStored(onDevice(name)) && FileExist(name, verifiesMd5);  // the package may have it, too
    }
    if (mustCheck) setChecked(name, !mayBeOutdated && isExpected(name, CCGameSysTools::getMD5String(bytes)));
    return answer(!mustCheck || s_gameFileMd5Checked[name]);
}
bool GetFile::FileExistInApk(const std::string& name) {
    const bool isThere = Files::inPackage(name);
    debugLog(isThere ? "file %s is in assert" : "file %s is not in assert", name.c_str());
    return isThere;
}

void GetFile::forget(const std::string& name) {
    Files::removeStored(onDevice(name));
    downloadFile[name] = Unknown;
    setChecked(name, false);
}

// A portrait doesn't come from the game's own servers, so its file may be anything. Accept only a small picture.
static void keepPortrait(WebReply& reply) {
    const auto picture = Picture::portrait(reply.body);
    reply.body = picture ? picture->toPng() : "";
}

static void fetchNext(FileQueue& queue);
// If the digest is wrong, the game asks the next host. The last host's file is accepted anyway, because the list of
// digests may be outdated. But it may also come from a network filter, so the next start downloads it again.
static bool keep(const std::string& name, const WebReply& reply, bool isLast) {
    if (!reply.isAnswered() || reply.body.empty()) return false;
    const bool isRight = isExpected(name, CCGameSysTools::getMD5String(reply.body));
    if ((!isRight && !isLast) || !Files::write(Files::storage() + onDevice(name), reply.body)) return false;
    setChecked(name, isRight);
    return true;
}

static const char* const hosts[] = {"resource_address", "second_resource_address"};
// The index of the host to ask first. If this host doesn't answer, the other one takes its place, so that the game
// doesn't wait half a minute for each file.
static size_t s_firstHost = 0;

enum class Attempt { First, Last, LastAfterSilence };
static void fetch(FileQueue& queue, const WaitingFile& file, size_t host, Attempt attempt) {
    const bool isPortrait = &queue == &s_portraits;
    std::string address = isPortrait ? file.remote : Settings::get(hosts[host]) + "/android/" + file.remote;
    CCDataTools::replaceStr(address, " ", "%20");
    WebRequest request{"GET", address, {}, ""};
    if (isPortrait) {
        request.prepare = keepPortrait;
    } else {
        request.mostSeconds = 0;
        request.mostBytes = 64 << 20;
        // If the digest is right, the file is kept even if the game can't read it. Otherwise one such file on the host
        // would keep all players out after an update.
        request.prepare = [name = file.local, expected = expectedMd5(file.local)](WebReply& reply) {
            const bool isRight = isSame(expected, CCGameSysTools::getMD5String(reply.body));
            if (!isRight && !isReadable(name, reply.body, true)) reply.body.clear();
        };
    }
    request.progress = [before = int64_t(0)](int64_t here, int64_t) mutable {
        s_received += here - before;
        before = here;
    };
    debugLog("Begin download, real remote download url: %s", request.url.c_str());
    Transfer::start(std::move(request), [=, &queue](const WebReply& reply) {
        const bool isSilent = reply.status == 0, isKept = keep(file.local, reply, attempt != Attempt::First);
        debugLog("file %s download %s", file.local.c_str(), isKept ? "success" : "failed");
        if (!isKept && attempt == Attempt::First) {
            if (isSilent) s_firstHost = 1 - host;
            fetch(queue, file, 1 - host, isSilent ? Attempt::LastAfterSilence : Attempt::Last);
            return;
        }
        GetFile::downloadFile[file.local] = isKept ? GetFile::Present : GetFile::Failed;
        // If neither host answers, all waiting files fail as well, because each of them would wait for both hosts, too.
        if (isSilent && attempt == Attempt::LastAfterSilence)
            for (const WaitingFile& other : std::exchange(queue.waiting, {}))
                GetFile::downloadFile[other.local] = GetFile::Failed;
        queue.isFetching = false;
        fetchNext(queue);
    });
}
static void fetchNext(FileQueue& queue) {
    if (queue.isFetching || queue.waiting.empty()) return;
    const WaitingFile next = std::move(queue.waiting.back());
    queue.waiting.pop_back();
    queue.isFetching = true;
    fetch(queue, next, s_firstHost, &queue == &s_portraits ? Attempt::Last : Attempt::First);
}

void GetFile::DownloadFile(const std::string& local, const std::string& remote) {
    int32_t& state = downloadFile[local];
    if (state == Queued || state == Present) {
        debugLog("file %s is in downloading stack", local.c_str());
        return;
    }
    state = Files::storage().empty() || !Files::staysInFolder(onDevice(local)) ? Failed : Queued;
    if (state == Failed) return;
    FileQueue& queue = remote.find("://") == remote.npos ? s_files : s_portraits;
    queue.waiting.push_back({local, remote});
    fetchNext(queue);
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
