// What the income finder looks at, one message for each of its entries.
#include "state/income_finder.h"

#include "config/lookups/fightForce.h"
#include "net/Handlers.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/daily_tasks.h"
#include "net/messages/family.h"
#include "net/messages/mini_games.h"
#include "net/messages/sea_trade.h"
#include "net/send.h"
#include "state/harem.h"
#include "state/sea_trade.h"

namespace {

void bosom_friend_info(const Protocol::Packet_S2C_BosomFriendInfo& message) {
    G::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::FindPerson].start(message.searchCoolDown);
    // The same map is updated by the message about a single woman, so both must use her id as the
    // key.
    for (const auto& woman : message.friends) G::s_NpcIdAndHappyLv[woman.womanId] = woman.happyLevel;
    G::s_findInfoState[6] = 1;
    CCDataTools::bosomFriendAboutForce();
}

// keep has already a place for the latest message, whichever map it is about. This adds a copy for
// each of the maps 1 to 5, so that loading one doesn't lose another. Map 3 goes to index 2, and an
// id outside the range gets no copy.
void elite_instance_info(const Protocol::Packet_S2C_EliteInstanceInfo& message) {
    Protocol::Packet_S2C_EliteInstanceInfo* const copies[] = {&G::s_eliteInstaceInfo_id1, &G::s_eliteInstaceInfo_id2,
                                                              &G::s_eliteInstaceInfo_id3, &G::s_eliteInstaceInfo_id4,
                                                              &G::s_eliteInstaceInfo_id5};
    const uint32_t map = message.eliteId;
    if (map >= 1 && map <= std::size(copies)) *copies[map - 1] = message;
    // Maps 1 and 2 set entries 11 and 12, the two that are cleared on a new day below.
    if (map == 1 || map == 2) G::s_findInfoState[10 + map] = 1;
}

// Keeps the message and lets the finder look at its entry.
template <auto Member, int Entry>
constexpr Handler watched(uint32_t id) {
    // The row is built by keep and only its function is replaced, so the rest of it stays as keep
    // made it. The lambda captures nothing, since Member and Entry are template arguments.
    Handler row = keep<Member>(id);
    row.run = [](uint32_t which, Rorize::Buffer& in) {
        // The message is stored before the entry is raised, so whoever sees the entry finds the
        // new data.
        keep<Member>(which).run(which, in);
        G::s_findInfoState[Entry] = 1;
    };
    return row;
}

const Handlers incomeFinder{
    keep<&G::collectionInfo>(S_2_C_LOAD_COLLECTION_INFO),
    keep<&G::tradeLoadSelfInfo>(S_2_C_SEA_TRADE_LOAD_SELF_INFO),
    watched<&G::jarInfo, 4>(S_2_C_PLAY_JAR_INFO),
    watched<&G::s_enterAncientCity, 7>(S_2_C_ANCIENT_CITY_ENTER),
    watched<&G::dayTask, 10>(S_2_C_LOAD_DAY_TASK),
    keep<&G::bosomFriendInfo, bosom_friend_info>(S_2_C_BOSOM_FRIEND_INFO),
    keep<&G::s_eliteInstanceInfo, elite_instance_info>(S_2_C_ELITE_INSTANCE_INFO),
};

// The latest instance goes at each login, while the copies for each map below stay until another
// role is chosen.
const Until NAMELESS(EachLogin, G::s_eliteInstanceInfo, G::s_worldCityPlayerInfo);
const Until NAMELESS(AnotherRole, G::s_eliteInstaceInfo_id1, G::s_eliteInstaceInfo_id2, G::s_eliteInstaceInfo_id3,
                     G::s_eliteInstaceInfo_id4, G::s_eliteInstaceInfo_id5, G::s_findInfoState, G::s_findInfoShowState);
// Only the day's counters go back. The rest of the ancient city's data stays.
const Until NAMELESS(NewDay, G::s_enterAncientCity.used, G::s_enterAncientCity.bought);
// The elite campaigns are among its entries once the player has looked at them.
const Until NAMELESS(NewDay, G::s_findInfoState[11], G::s_findInfoState[12]);
// Asks again for data that depends on the day. The answers for women, jars and daily tasks raise
// their entries through the handlers above.
const Until NAMELESS(NewDay, [] {
    send(Protocol::Packet_C2S_LoadCollectionInfo());
    send(Protocol::Packet_C2S_BosomFriendInfo());
    send(Protocol::Packet_C2S_PlayJarInfo());
    send(Protocol::Packet_C2S_LoadDayTask());
    send(Protocol::Packet_C2S_SeaTradeLoadSelfInfo{uint16_t(G::portId)});
});

}  // namespace
