#pragma once
#include <map>

#include "net/messages/area.h"

namespace GlobelValue {

// Number of the last page of the area map, which shows the players' cities.
inline Protocol::Packet_S2C_AreaMaxSeqNo areaMaxSeqNo;
inline Protocol::Packet_S2C_AreaPlayerDel areaPlayerDel;  // never read
inline Protocol::Packet_S2C_AreaZoneAdd areaZoneAdd;      // never read
// Pages of the area map: true if the game has loaded the page. The first key is the city of the world map to which the
// area map belongs. The second key is the page number.
inline std::map<uint32_t, std::map<uint32_t, bool>> areaFlag;
// Pages of the area map that the game has loaded. The first key is the city of the world map to which the area map
// belongs. The second key is the page number.
inline std::map<uint32_t, std::map<uint32_t, Protocol::Packet_S2C_AreaPartInfo>> areaPartInfos;
// The city that the player has touched last on the area map: its level, its message, its lord and its vassals.
inline Protocol::Packet_S2C_AreaZoneInfo areaZoneInfo;
inline Protocol::Packet_S2C_FollowerInfo followerInfo;  // the player whose card `CFeudatoryInfoDialog` shows
// The looks that the player owns for his city on the area map, and the one that he uses.
inline Protocol::Packet_S2C_CitySkinInfo s_citySkinInfo;
inline Protocol::Packet_S2C_AreaPartInfo areaPartInfo;  // the page of the area map that is on the screen
// The player can sell goods from his workshop to another player. These are the prices that the other player pays.
inline Protocol::Packet_S2C_WorkHourseInfo workHouseInfo;
// Reply when the player sells goods from his workshop to another player: 0 in `result` if accepted.
inline Protocol::Packet_S2C_WorkHourseSaleItemRes workHouseSaleItemRes;
// The city that the player has touched on the area map, as an index of `areaPartInfo.cities`. -1 if the city is gone.
inline int32_t areaIndex = 0;
// Number of farms and silver mines that the player owns outside his city.
inline Protocol::Packet_S2C_UpdateResNums updateResNums;
// Reply when the player expels another player from the area: 0 in `result` if accepted.
inline Protocol::Packet_S2C_KickPlayer kickPlayer;
inline Protocol::Packet_S2C_CitySkinAdd s_citySkinAdd;  // the look that the player has just bought for his city

// Shows the page if it is the current one of the area map. The city that the player has touched may now have another
// index. So this function looks for the city's `slot`, and stores the new index in `G::areaIndex`.
void showOnMap(const Protocol::Packet_S2C_AreaPartInfo& part);
// Changes a page of the area map if it is stored. Other pages need no change, because the game loads them as a whole
// before it shows them.
void changeAreaPage(uint32_t world, uint32_t page, auto apply) {
    if (!areaFlag[world][page]) return;
    Protocol::Packet_S2C_AreaPartInfo& known = areaPartInfos[world][page];
    apply(known.cities);
    showOnMap(known);
}
void changeCity(const Protocol::PlaceAddress& at, auto apply) {
    changeAreaPage(at.worldId, at.page, [&](auto& cities) {
        for (Protocol::AreaInfo_S2C& city : cities)
            if (city.slot == at.slot) apply(city);
    });
}
void setCityFlag(const Protocol::PlaceAddress& at, const std::string& text);

}  // namespace GlobelValue
