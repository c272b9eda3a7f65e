/*
 * Downloads battle reports over HTTP, unpacks them and reads them into records. `fetch` handles
 * one file, and `fetchInto` also keeps the record in a variable of `G`. For group battles,
 * `fetchGroup` first loads the battle itself, calls `began`, and then lets `fetchFights` add the
 * record of each fight. `G::reportId` must be set before a download starts.
 */
#include "web/CCMyCurlTools.h"

#include <zlib.h>

#include "app/DebugLog.h"
#include "net/BattleRecords.h"
#include "net/MyThread.h"
#include "net/ReportHost.h"
#include "state/battles.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "web/Transfer.h"

using namespace CCMyCurlTools;

// 262144 bytes. This limits the downloaded file as well as its unpacked contents.
constexpr size_t longest = 256 << 10;

static std::string reportServer() {
    const std::string& host = MyThread::REPORT_SEA_IP.empty() ? MyThread::REPORT_IP : MyThread::REPORT_SEA_IP;
    return host.find(WebPort) == std::string::npos ? host + WebPort : host;
}

// Unpacks the file if it is compressed. If the file is damaged or too long, the result may be incomplete.
static std::string unpack(const std::string& file) {
    // These three bytes begin a gzip file. Anything else is taken as not compressed.
    if (!file.starts_with("\x1f\x8b\x08")) return file;
    std::string bytes(longest, '\0');
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(file.data()));
    stream.avail_in = uInt(file.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = uInt(bytes.size());
    // 15 is the largest window of zlib, and the added 16 makes it expect a gzip header.
    if (inflateInit2(&stream, 15 + 16) != Z_OK) return {};
    inflate(&stream, Z_SYNC_FLUSH);
    // `total_out` is also right if `inflate` has stopped early, so the zeros after the unpacked
    // bytes are cut off.
    bytes.resize(stream.total_out);
    inflateEnd(&stream);
    return bytes;
}

template <class Record>
static void fetch(const std::string& host, const std::string& id,
                  std::function<void(std::shared_ptr<Record>, bool isSilent)> done) {
    // The first six characters of the id name the folder: "12345678" is at
    // /BattleReport/123456/12345678.dat.
    WebRequest request{"GET", "http://" + host + "/BattleReport/" + id.substr(0, 6) + "/" + id + ".dat", {}, ""};
    request.mostBytes = longest;
    debugLog("curlPath=%s", request.url.c_str());
    Transfer::start(std::move(request), [host, id, done = std::move(done)](const WebReply& reply) {
        // `isSilent` tells a server that doesn't answer from a report that is missing or empty.
        // `fetchFights` stops only for the first.
        if (!reply.isAnswered() || reply.body.empty()) return done(nullptr, reply.isSilent());
        Rorize::Buffer buffer(unpack(reply.body));
        Reader reader(buffer);
        auto record = std::make_shared<Record>();
        record->read(reader);
        record->reportId = id;
        record->reportHost = host;
        done(record->isAccepted() ? std::move(record) : nullptr, false);
    });
}

template <class Record>
static void fetchInto(std::shared_ptr<Record>& kept, Got<Record> done) {
    // The old record goes at once, so a failed download leaves null and not the previous battle.
    // The closure below holds a reference to `kept`, which must therefore outlive the transfer.
    kept = nullptr;
    fetch<Record>(reportServer(), G::reportId, [&kept, done = std::move(done)](std::shared_ptr<Record> record, bool) {
        kept = record;
        done(record);
    });
}
void CCMyCurlTools::getPersonalBattleData(Got<PersonalBattleData> done) { fetchInto(G::data, std::move(done)); }
void CCMyCurlTools::getChallengeBattle(Got<ChallengeBattle> done) { fetchInto(G::challengeBattle, std::move(done)); }

// Downloads the fights one after the other. All of them stay in memory, so the download stops if they have too many
// steps. It also stops if the server doesn't answer. Otherwise the player could wait 15 seconds for each fight.
constexpr size_t mostSteps = 200'000;
template <class Battle>
static void fetchFights(std::shared_ptr<Battle> battle, size_t first, size_t steps, Got<Battle> done) {
    if (first == battle->fights.size()) return done(battle);
    fetch<PersonalBattleData>(battle->reportHost, CCDataUitls::convertReportIdToStr(battle->fights[first].reportId),
                              [=, done = std::move(done)](std::shared_ptr<PersonalBattleData> record, bool isSilent) {
                                  // A fight without a record adds no steps, and the download goes
                                  // on. With 150,000 steps so far, a fight of 60,000 makes
                                  // 210,000. That is over the limit, so its record isn't stored,
                                  // the remaining fights aren't requested, and `done` gets the
                                  // battle as it is.
                                  const size_t all = steps + (record ? record->rounds.size() : 0);
                                  if (isSilent || all > mostSteps) return done(battle);
                                  battle->fights[first].record = std::move(record);
                                  fetchFights(battle, first + 1, all, done);
                              });
}
template <class Battle>
static void fetchGroup(std::shared_ptr<Battle>& kept, Got<Battle> began, Got<Battle> done) {
    fetchInto<Battle>(kept, [began = std::move(began), done = std::move(done)](std::shared_ptr<Battle> battle) {
        // After a failure `began` isn't called, and `done` gets null.
        if (!battle) return done(nullptr);
        began(battle);
        fetchFights(battle, 0, 0, done);
    });
}
void CCMyCurlTools::getGroupBattle(Got<GroupBattleData> began, Got<GroupBattleData> done) {
    fetchGroup(G::groupBattleData, std::move(began), std::move(done));
}
void CCMyCurlTools::getGroupBattleNew(Got<GroupBattleDataNew> began, Got<GroupBattleDataNew> done) {
    fetchGroup(G::groupBattleDataNew, std::move(began), std::move(done));
}
