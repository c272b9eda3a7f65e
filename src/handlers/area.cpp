#include "state/area.h"

#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "state/character.h"
#include "state/economy.h"
#include "state/GlobelValue.h"

static void area_partinfo(const Protocol::Packet_S2C_AreaPartInfo& part) {
    G::areaPartInfos[part.worldId][part.page] = part;
    G::areaFlag[part.worldId][part.page] = true;
    G::showOnMap(part);
}
// Shows the current page of the area map if it is already stored. Otherwise requests it.
static void area_maxseqno(const Protocol::Packet_S2C_AreaMaxSeqNo&) {
    const uint32_t world = uint32_t(G::currWorldId), page = uint32_t(G::areaPage);
    if (!G::areaFlag[world][page]) return Protocol::send(Protocol::Packet_C2S_AreaPartLoad{world, page});
    G::showOnMap(G::areaPartInfos[world][page]);
}

static void area_zone_add(const Protocol::Packet_S2C_AreaZoneAdd& message) {
    G::changeAreaPage(message.worldId, message.page, [&](auto& cities) {
        const auto known = std::ranges::find(cities, message.city.slot, &Protocol::AreaInfo_S2C::slot);
        if (known == cities.end())
            cities.push_back(message.city);
        else
            *known = message.city;
    });
}
static void area_player_del(const Protocol::Packet_S2C_AreaPlayerDel& message) {
    G::changeAreaPage(message.worldId, message.page, [&](auto& cities) {
        std::erase_if(cities, [&](const Protocol::AreaInfo_S2C& city) { return city.slot == message.slot; });
    });
}

static void workhourse_saleitem_res(const Protocol::Packet_S2C_WorkHourseSaleItemRes& sale) {
    auto& products = G::workShopInfo.items;
    if (sale.result == 0 && G::isLoadWorkShop && !products.empty()) --products[0].stock;
}
// The message contains only the slot of the city. It is always the player's own city, which may lie on another page
// than the one on the map.
static void city_skin_select(const Protocol::Packet_S2C_CitySkinSelect& message) {
    G::changeCity({G::charInfo.worldId, G::charInfo.areaPage, message.slot},
                  [&](auto& city) { city.appearance = message.shape; });
    G::s_citySkinInfo.worn = message.shape;
}

static const Handlers NAMELESS{
    keep<&G::s_citySkinAdd>(S_2_C_CITY_SKIN_ADD),
    take<city_skin_select>(S_2_C_CITY_SKIN_SELECT),
    keep<&G::s_citySkinInfo>(S_2_C_CITY_SKIN_INFO),
    keep<&G::workHouseInfo>(S_2_C_LOAD_WORKHOURSE_INFO),
    keep<&G::workHouseSaleItemRes, workhourse_saleitem_res>(S_2_C_WORKHOURSE_SALEITEM_RES),
    unmarked(take<area_partinfo>(S_2_C_AREA_PARTINFO)),
    keep<&G::areaMaxSeqNo, area_maxseqno>(S_2_C_AREA_MAXSEQNO),
    keep<&G::areaPlayerDel, area_player_del>(S_2_C_AREA_PLAYER_DEL),
    keep<&G::areaZoneAdd, area_zone_add>(S_2_C_AREA_ZONE_ADD),
    keep<&G::areaZoneInfo>(S_2_C_AREA_ZONE_INFO),
    keep<&G::followerInfo>(S_2_C_FOLLOWER_INFO),
    unmarked(keep<&G::updateResNums>(S_2_C_UPDATE_RES_NUMS)),
    keep<&G::kickPlayer>(S_2_C_KICK_PLAYER),
};
static const Until NAMELESS(EachLogin, G::areaFlag, G::areaPartInfos, G::updateResNums);
