#include "features/area/CAreaLeaveMsgInputDialog.h"

#include "app/CCGameSysTools.h"
#include "app/GlobelValue.h"
#include "state/area.h"
#include "ui/Openable.h"

static const Opens<CAreaLeaveMsgInputDialog> NAMELESS;

CAreaLeaveMsgInputDialog::CAreaLeaveMsgInputDialog()
    : CityTextDialog("area.msg.prompt", {600, 0}, 28, GlobelValue::areaZoneInfo.leaveMessage.str()) {}

bool CAreaLeaveMsgInputDialog::save(const std::string& text) {
    if (GlobelValue::s_isSpecialVersion && CCGameSysTools::userJavaMethodEx("getWordsIsIn", text) == "true") {
        tell(game_str("char.error"), OneLine, 100);
        return false;
    }
    const auto& cities = GlobelValue::areaPartInfo.cities;
    if (const size_t city = size_t(GlobelValue::areaIndex); city < cities.size()) {
        GlobelValue::areaZoneInfo.leaveMessage = text;
        Protocol::send(Protocol::Packet_C2S_ChangeLeaveMsg{GlobelValue::currWorldId, GlobelValue::areaPage,
                                                           cities[city].slot, text});
    }
    return true;
}
