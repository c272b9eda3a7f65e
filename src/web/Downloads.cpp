// How files arrive. `GetFile::DownloadFile` puts a file into a queue. The game downloads one file after the other, with
// two attempts for each, and normally one at each host.
//
// If both files of a sprite sheet are missing or outdated, they belong to the same download, and the game stores both
// or neither. Otherwise a new property list would cut an old texture to pieces.
#include <algorithm>
#include <atomic>
#include <functional>
#include <utility>
#include <vector>

#include "app/DebugLog.h"
#include "app/Settings.h"
#include "app/Sheets.h"
#include "config/CCDataTools.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "net/Until.h"
#include "web/DeviceFiles.h"
#include "web/GetFile.h"
#include "web/Transfer.h"

struct WantedFile {
    std::string name;    // on the device
    std::string remote;  // on the host, or the whole address of a portrait
    int attempts = 0;
    size_t host = 0;       // the index of the host that was asked last
    std::string bytes{};   // the file, or "" if no host has sent it
    bool isRight = false;  // true if the digest of `bytes` is right, or unknown

    bool isPortrait() const { return remote.find("://") != remote.npos; }
    // True if the device has the file, maybe in an earlier version.
    bool isOnDevice() const { return !Files::fullPath(DeviceFiles::storedName(name)).empty(); }
    bool store() const { return Files::write(Files::storage() + DeviceFiles::storedName(name), bytes); }
};
struct FileQueue {
    std::vector<WantedFile> missing;   // the last one comes next
    std::vector<WantedFile> outdated;  // the device has earlier versions of these files, so they come after the others
    std::vector<WantedFile> coming;    // the current download: one file, or both files of a sprite sheet
};
// Portraits come from a social platform. Its servers may be slow, and must not delay the game's own files.
static FileQueue s_files, s_portraits;

static std::atomic<int64_t> s_received = 0;
int64_t GetFile::receivedBytes() { return s_received; }

struct ResourceHost {
    const char* setting;    // contains the address
    bool isSilent = false;  // true if the last request got no answer
};
static ResourceHost s_hosts[] = {{"resource_address"}, {"second_resource_address"}};
// Returns this host, or the other one if only this one is silent. Otherwise each file could cost half a minute.
static size_t reachable(size_t host) {
    const size_t other = 1 - host;
    return s_hosts[host].isSilent && !s_hosts[other].isSilent ? other : host;
}

// `s_patience` falls by 1 for each request, and by 10 for one without an answer, which can take half a minute. A useful
// download restores it. At 0, the game gives up all waiting files. Otherwise each start could ask for thousands of
// files in vain, for example if the hosts only have old ones, or if a hotel's network answers everything with its login
// page. It doesn't fall if a host lacks a new picture. Otherwise a few such pictures could keep all others of a screen
// away.
constexpr int firstPatience = 20;
constexpr int patienceAfterSuccess = 60;  // because the network is there, even if some requests get lost
static int s_patience = firstPatience;

// A portrait doesn't come from the game's own servers, so its file may be anything. Accept only a small picture.
static void keepPortrait(WebReply& reply) {
    const auto picture = Picture::portrait(reply.body);
    reply.body = picture ? picture->toPng() : "";
}
static WebRequest requestFor(const WantedFile& file) {
    std::string address =
        file.isPortrait() ? file.remote : Settings::get(s_hosts[file.host].setting) + "/android/" + file.remote;
    CCDataTools::replaceStr(address, " ", "%20");
    debugLog("Begin download, real remote download url: %s", address.c_str());
    WebRequest request{"GET", address, {}, ""};
    request.progress = [before = int64_t(0)](int64_t here, int64_t) mutable {
        s_received += here - before;
        before = here;
    };
    if (file.isPortrait()) {
        request.prepare = keepPortrait;
        return request;
    }
    request.mostSeconds = 0;
    request.mostBytes = 64 << 20;
    request.prepare = [name = file.name, md5 = DeviceFiles::expectedMd5(file.name)](WebReply& reply) {
        if (!DeviceFiles::isIntact(name, reply.body, md5)) reply.body.clear();
    };
    return request;
}

// Stores all files of a download, or none of them. Returns true if this was useful: the device has got the right
// version, or a file that it lacked.
static bool finish(std::vector<WantedFile> files) {
    std::ranges::sort(files, std::greater(), &WantedFile::name);  // the larger texture first: the disk may be full
    const auto are = [&files](auto test) { return std::ranges::all_of(files, test); };
    const bool haveArrived = are([](const WantedFile& file) { return !file.bytes.empty(); });
    const bool areRight = are(&WantedFile::isRight), wereThere = are(&WantedFile::isOnDevice);
    // If the hosts have renewed only one file of a sheet, the old sheet stays.
    const bool isMixed = files.front().isRight != files.back().isRight;
    const bool areStored = haveArrived && !(isMixed && wereThere) && are(&WantedFile::store);
    for (const WantedFile& file : files) {
        debugLog("file %s download %s", file.name.c_str(), areStored ? "success" : "failed");
        GetFile::downloadFile[file.name] = areStored ? GetFile::Present : GetFile::Failed;
        if (areStored) DeviceFiles::setChecked(file.name, file.isRight);
    }
    return areStored && (areRight || !wereThere);
}
static void giveUpWaiting() {
    for (auto* files : {&s_files.missing, &s_files.outdated})
        for (const WantedFile& file : std::exchange(*files, {})) GetFile::downloadFile[file.name] = GetFile::Failed;
    s_patience = firstPatience;
}

static void askLater(const std::vector<WantedFile>& files) {
    for (const WantedFile& file : files) GetFile::s_notOnHosts.insert(file.name);
}
static bool staysLoaded(const std::string& name) {
    const auto isPartOf = [&name](const char* sheet) { return name == sheet || name == GetFile::textureOf(sheet); };
    return std::ranges::any_of(firstSheets, isPartOf) || std::ranges::any_of(versionSheets, isPartOf);
}
// On a new day, the hosts may have the new files. But don't replace sheets that stay loaded: a phone may read a texture
// again when the game comes back from the background, and the old property list would cut a new texture to pieces.
static const Until NAMELESS(NewDay, [] {
    std::erase_if(GetFile::s_notOnHosts, [](const std::string& name) { return !staysLoaded(name); });
});

static void received(FileQueue& queue, const WebReply& reply);
static void askHost(FileQueue& queue, size_t host) {
    WantedFile& file = queue.coming.back();
    file.host = host;
    ++file.attempts;
    Transfer::start(requestFor(file), [&queue](const WebReply& reply) { received(queue, reply); });
}
static void startNext(FileQueue& queue) {
    std::vector<WantedFile>& files = queue.missing.empty() ? queue.outdated : queue.missing;
    if (!queue.coming.empty() || files.empty()) return;
    queue.coming.push_back(std::move(files.back()));
    files.pop_back();
    askHost(queue, reachable(0));
}
// If the downloaded file belongs to a sprite sheet that also needs its other file, adds this one to the download.
static bool addPartner(FileQueue& queue) {
    const WantedFile& file = queue.coming.back();
    if (queue.coming.size() > 1 || file.bytes.empty()) return false;
    const std::string partner = DeviceFiles::outdatedPartner(file.name);
    if (partner.empty()) return false;
    for (auto* files : {&queue.missing, &queue.outdated})
        std::erase_if(*files, [&partner](const WantedFile& waiting) { return waiting.name == partner; });
    GetFile::downloadFile[partner] = GetFile::Queued;
    queue.coming.push_back({partner, partner});
    return true;
}
static void received(FileQueue& queue, const WebReply& reply) {
    WantedFile& file = queue.coming.back();
    if (reply.isAnswered() && !reply.body.empty()) {
        // If no host has the right file, another version's is used, because the list of digests may be outdated.
        file.bytes = reply.body;
        file.isRight = DeviceFiles::isRight(file.name, reply.body);
    }
    if (file.isPortrait()) {
        finish(std::exchange(queue.coming, {}));
        return startNext(queue);
    }
    s_hosts[file.host].isSilent = reply.isSilent();
    const bool isLacking = reply.status == 404 && !file.isOnDevice();
    if (!isLacking) s_patience -= reply.isSilent() ? 10 : 1;
    if (!file.isRight && file.attempts < 2) {
        // A transfer that broke off may succeed at the same host. So don't wait for the other one if that is silent.
        const size_t other = 1 - file.host;
        return askHost(queue, reply.isSpoilt ? reachable(other) : other);
    }
    if (addPartner(queue)) return askHost(queue, reachable(0));
    const auto isOld = [](const WantedFile& one) { return !one.bytes.empty() && !one.isRight; };
    // True if both hosts work, but don't have the right version of this file.
    const bool areBehind = std::ranges::none_of(s_hosts, &ResourceHost::isSilent) &&
                           (reply.status == 404 || std::ranges::any_of(queue.coming, isOld));
    if (areBehind) askLater(queue.coming);
    if (finish(std::exchange(queue.coming, {}))) s_patience = patienceAfterSuccess;
    if (s_patience <= 0) {
        if (areBehind) askLater(s_files.outdated);
        giveUpWaiting();
    }
    startNext(queue);
}

void GetFile::DownloadFile(const std::string& local, const std::string& remote) {
    int32_t& state = downloadFile[local];
    if (state == Queued || state == Present) {
        debugLog("file %s is in downloading stack", local.c_str());
        return;
    }
    // If a table doesn't name a picture, only its folder remains.
    const bool isFolder = local.ends_with('/');
    if (isFolder && noteState(local, "no name"))
        logLine("picture without a name in %s: in a table, its column or value is missing", local.c_str());
    const bool isAllowed =
        !isFolder && !Files::storage().empty() && Files::staysInFolder(DeviceFiles::storedName(local));
    state = isAllowed ? Queued : Failed;
    if (!isAllowed) return;
    const WantedFile file{local, remote};
    FileQueue& queue = file.isPortrait() ? s_portraits : s_files;
    if (file.isOnDevice()) {
        // Choose a random order. Otherwise a few files that the hosts lack could use up the patience at each start, and
        // the others would stay old.
        const int place = Chance::below(int(queue.outdated.size()) + 1);
        queue.outdated.insert(queue.outdated.begin() + place, file);
    } else {
        queue.missing.push_back(file);
    }
    startNext(queue);
}
