#include "web/GetFile.h"

#include <strings.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>
#include <utility>
#include <vector>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/Settings.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "config/XML_NAME.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "engine/PropertyList.h"
#include "state/GlobelValue.h"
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
    if (bytes.empty()) return false;  // a power failure may have emptied the file
    if (endsIn(".plist")) return PropertyList::parse(bytes).has_value();
    if (endsIn(".xml")) return openTable(bytes, fault) != nullptr;
    if (endsIn(".png") || endsIn(".jpg") || endsIn(".pvr.ccz"))
        return (unpacks ? Picture::decode(bytes) : Picture::outline(bytes)).has_value();
    return !bytes.starts_with("<");
}

// Returns the other file of a sprite sheet: the texture of a property list, or the property list of a texture.
static std::string otherOf(const std::string& name) {
    constexpr std::string_view texture = ".pvr.ccz";
    if (name.ends_with(".plist")) return GetFile::textureOf(name);
    return name.ends_with(texture) ? name.substr(0, name.size() - texture.size()) + ".plist" : "";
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

// True for the old texture of a sprite sheet whose property list is in the package. An update has renewed this list, so
// it would cut the texture to pieces.
static bool isMisfit(const std::string& name, const std::string& bytes) {
    return Files::inPackage(otherOf(name)) && !GetFile::s_gameFileMd5Checked[name] &&
           !isExpected(name, CCGameSysTools::getMD5String(bytes));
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
    if (path.empty() || (isPackaged(path) && mayBeOutdated)) return answer(false);
    const bool mustCheck = verifiesMd5 && !s_gameFileMd5Checked[name];
    if (!mustCheck && (state == Present || isPackaged(path))) return answer(true);
    const std::string bytes = Files::readAt(path).value_or("");
    if (!isPackaged(path) && (!isReadable(name, bytes, false) || (!verifiesMd5 && isMisfit(name, bytes)))) {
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

struct Arrival {
    std::string name, bytes;  // `bytes` is empty if the download has failed
    bool isRight = false;     // true if the digest is right, or unknown
    bool isFinal = false;     // true if the hosts have no better file for this version
};
// Files of sprite sheets that have arrived, but wait for the sheet's other file.
static std::map<std::string, Arrival> s_halves;

// Stores a downloaded file. If it belongs to a sprite sheet whose other file is outdated or missing, the game downloads
// that one, too, and stores both or neither. Otherwise the property list would cut an old texture to pieces. If the
// package has the other file, it is used even if its digest is wrong, because the hosts may lack it.
static void finish(Arrival arrival) {
    const std::string name = arrival.name, other = otherOf(name);
    const bool needsOther = !expectedMd5(other).empty() && !Files::inPackage(other) && !s_halves.contains(other);
    if (needsOther && !arrival.bytes.empty() && !GetFile::FileExist(other, true)) {
        s_halves[name] = std::move(arrival);
        return GetFile::DownloadFile(other);
    }
    std::vector<Arrival> files{std::move(arrival)};
    if (const auto half = s_halves.extract(other)) files.push_back(std::move(half.mapped()));
    std::ranges::sort(files, std::greater(), &Arrival::name);  // the larger texture first, because the disk may be full

    const auto are = [&files](auto test) { return std::ranges::all_of(files, test); };
    const auto hasArrived = [](const Arrival& file) { return !file.bytes.empty(); };
    const auto hasOlder = [](const Arrival& file) { return !Files::fullPath(onDevice(file.name)).empty(); };
    const auto isStored = [](const Arrival& file) {
        return Files::write(Files::storage() + onDevice(file.name), file.bytes);
    };
    // If the hosts have renewed only one of the two files, the old sheet stays.
    const bool isMixed = files.front().isRight != files.back().isRight;
    const bool isOlderBetter = are(hasArrived) && isMixed && are(hasOlder);
    const bool isKept = are(hasArrived) && !isOlderBetter && are(isStored);
    const bool isFinal = are(&Arrival::isFinal);
    for (const Arrival& file : files) {
        debugLog("file %s download %s", file.name.c_str(), isKept ? "success" : "failed");
        GetFile::downloadFile[file.name] = isKept ? GetFile::Present : GetFile::Failed;
        if (isKept || isOlderBetter) setChecked(file.name, isFinal);
    }
}

static const char* const hosts[] = {"resource_address", "second_resource_address"};
// The index of the host to ask first. If this host doesn't answer, the other one takes its place, so that the game
// doesn't wait half a minute for each file.
static size_t s_firstHost = 0;
// After so many more requests without an answer, the game takes both hosts for unreachable. Once a host has answered,
// the network is probably just poor, and a few requests can get lost in a row.
static int s_patience = 2;
constexpr int patienceAfterAnswer = 6;

static void fetchNext(FileQueue& queue);
// `first` is the answer of the other host, if that one has been asked before.
static void fetch(FileQueue& queue, const WaitingFile& file, size_t host, const std::optional<WebReply>& first = {}) {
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
        const auto hasFile = [](const WebReply& answer) { return answer.isAnswered() && !answer.body.empty(); };
        const bool isRight = hasFile(reply) && isExpected(file.local, CCGameSysTools::getMD5String(reply.body));
        if (!isPortrait) s_patience = reply.isSilent() ? s_patience - 1 : patienceAfterAnswer;
        if (!isRight && !first && !isPortrait) {
            if (reply.isSilent()) s_firstHost = 1 - host;
            return fetch(queue, file, 1 - host, reply);
        }
        // If no host has the right file, use another version's, because the list of digests may be outdated. The next
        // start asks again only if one of the hosts has failed, for example because it was overloaded.
        const WebReply& best = hasFile(reply) || !first ? reply : *first;
        const auto hasWorked = [&](const WebReply& answer) { return hasFile(answer) || answer.status == 404; };
        const bool haveAllWorked = first && hasWorked(*first) && hasWorked(reply);
        finish({file.local, hasFile(best) ? best.body : "", isRight, isRight || haveAllWorked});
        // All waiting files fail as well, because each of them would wait for both hosts, too.
        if (s_patience <= 0 && !isPortrait)
            for (const WaitingFile& other : std::exchange(queue.waiting, {})) finish({other.local, ""});
        queue.isFetching = false;
        fetchNext(queue);
    });
}
static void fetchNext(FileQueue& queue) {
    if (queue.isFetching || queue.waiting.empty()) return;
    const WaitingFile next = std::move(queue.waiting.back());
    queue.waiting.pop_back();
    queue.isFetching = true;
    fetch(queue, next, s_firstHost);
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
