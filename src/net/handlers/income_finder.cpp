// What the income finder looks at, one message for each of its entries.
#include "app/Relogin.h"
#include "net/Handlers.h"
#include "net/messages/ancient_city.h"
#include "net/messages/campaign.h"
#include "net/messages/city.h"
#include "net/messages/city_battle.h"
#include "net/messages/economy.h"
#include "net/messages/family.h"
#include "net/messages/jars.h"
#include "net/messages/sea.h"
#include "net/messages/tasks.h"
#include "net/messages/world_war.h"

Protocol::Packet_S2C_LoadCollectionInfo GlobelValue::collectionInfo;
Protocol::Packet_S2C_WorkShopInfo GlobelValue::workShopInfo;
Protocol::Packet_S2C_PlayJarInfo GlobelValue::jarInfo;
Protocol::Packet_S2C_SeaTradeLoadSelfInfo GlobelValue::tradeLoadSelfInfo;
Protocol::Packet_S2C_BosomFriendInfo GlobelValue::bosomFriendInfo;
Protocol::Packet_S2C_EnterAncientCity GlobelValue::s_enterAncientCity;
Protocol::Packet_S2C_CityDefenseBattleChallengeNum GlobelValue::s_cityBattleChallengeNum;
Protocol::Packet_S2C_WorldCityPlayerInfo GlobelValue::s_worldCityPlayerInfo;
Protocol::Packet_S2C_LoadDayTask GlobelValue::dayTask;
Protocol::Packet_S2C_EliteInstanceInfo GlobelValue::s_eliteInstanceInfo, GlobelValue::s_eliteInstaceInfo_id1,
    GlobelValue::s_eliteInstaceInfo_id2, GlobelValue::s_eliteInstaceInfo_id3, GlobelValue::s_eliteInstaceInfo_id4,
    GlobelValue::s_eliteInstaceInfo_id5;

namespace {

void bosom_friend_info(uint32_t id, Rorize::Buffer& in) {
    store<&GlobelValue::bosomFriendInfo>(id).run(id, in);
    for (const auto& woman : GlobelValue::bosomFriendInfo.friends)
        GlobelValue::s_NpcIdAndHappyLv[woman.womanId] = woman.happyLevel;
    GlobelValue::s_findInfoState[6] = 1;
}

void elite_instance_info(uint32_t id, Rorize::Buffer& in) {
    store<&GlobelValue::s_eliteInstanceInfo>(id).run(id, in);
    Protocol::Packet_S2C_EliteInstanceInfo* const copies[] = {
        &GlobelValue::s_eliteInstaceInfo_id1, &GlobelValue::s_eliteInstaceInfo_id2,
        &GlobelValue::s_eliteInstaceInfo_id3, &GlobelValue::s_eliteInstaceInfo_id4,
        &GlobelValue::s_eliteInstaceInfo_id5};
    const uint32_t map = GlobelValue::s_eliteInstanceInfo.eliteId;
    if (map >= 1 && map <= std::size(copies)) *copies[map - 1] = GlobelValue::s_eliteInstanceInfo;
    if (map == 1 || map == 2) GlobelValue::s_findInfoState[10 + map] = 1;
}

// Keeps the message, marks it arrived and lets the finder look at its entry.
template <auto Member, int Entry>
constexpr Handler watched(uint32_t id) {
    return {id, id, [](uint32_t which, Rorize::Buffer& in) {
                store<Member>(which).run(which, in);
                GlobelValue::s_findInfoState[Entry] = 1;
            }};
}

const Handlers incomeFinder{
    store<&GlobelValue::collectionInfo>(2367), store<&GlobelValue::tradeLoadSelfInfo>(2976),
    watched<&GlobelValue::jarInfo, 4>(2997),   watched<&GlobelValue::s_enterAncientCity, 7>(3468),
    watched<&GlobelValue::dayTask, 10>(2398),  {3187, 3187, bosom_friend_info},
    {3248, 3248, elite_instance_info},
};

const Relogin forgetFound{
    [] { forget(GlobelValue::workShopInfo, GlobelValue::s_eliteInstanceInfo, GlobelValue::s_worldCityPlayerInfo); }};

}  // namespace
