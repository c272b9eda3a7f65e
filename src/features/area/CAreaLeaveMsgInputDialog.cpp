/*
 * Starts the input with the message in `G::areaZoneInfo`; saving updates that copy and sends the
 * text to the server.
 */
#include "features/area/CAreaLeaveMsgInputDialog.h"

#include "app/CCGameSysTools.h"
#include "state/area.h"

using Protocol::PlaceAddress;

static const Opens<CAreaLeaveMsgInputDialog> NAMELESS{
    [] { addToScene(make<CAreaLeaveMsgInputDialog>(PlaceAddress()), 200); }};

CAreaLeaveMsgInputDialog::CAreaLeaveMsgInputDialog(const PlaceAddress& city)
    : CityTextDialog(city, "area.msg.prompt", {600, 0}, 28, G::areaZoneInfo.leaveMessage.str()) {}

bool CAreaLeaveMsgInputDialog::save(const std::string& text) {
    // Only the special version checks the words. A rejected text changes neither the local copy
    // nor the server's.
    if (G::s_isSpecialVersion && CCGameSysTools::userJavaMethodEx("getWordsIsIn", text) == "true") {
        tell(game_str("char.error"), OneLine, 100);
        return false;
    }
    G::areaZoneInfo.leaveMessage = text;
    Protocol::send(Protocol::Packet_C2S_ChangeLeaveMsg{m_city, text});
    return true;
}
