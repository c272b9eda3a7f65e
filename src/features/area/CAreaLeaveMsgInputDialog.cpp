#include "features/area/CAreaLeaveMsgInputDialog.h"

#include "app/CCGameSysTools.h"
#include "state/area.h"

static const Opens<CAreaLeaveMsgInputDialog> NAMELESS;

CAreaLeaveMsgInputDialog::CAreaLeaveMsgInputDialog()
    : CityTextDialog("area.msg.prompt", {600, 0}, 28, G::areaZoneInfo.leaveMessage.str()) {}

bool CAreaLeaveMsgInputDialog::save(const std::string& text) {
    if (G::s_isSpecialVersion && CCGameSysTools::userJavaMethodEx("getWordsIsIn", text) == "true") {
        tell(game_str("char.error"), OneLine, 100);
        return false;
    }
    const auto& cities = G::areaPartInfo.cities;
    if (const size_t city = size_t(G::areaIndex); city < cities.size()) {
        G::areaZoneInfo.leaveMessage = text;
        Protocol::send(Protocol::Packet_C2S_ChangeLeaveMsg{G::currWorldId, G::areaPage, cities[city].slot, text});
    }
    return true;
}
