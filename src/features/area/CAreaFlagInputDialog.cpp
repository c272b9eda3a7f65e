#include "features/area/CAreaFlagInputDialog.h"

#include "state/area.h"

using Protocol::PlaceAddress;

static const Opens<CAreaFlagInputDialog> NAMELESS{
    [] { addToScene(make<CAreaFlagInputDialog>(PlaceAddress(), ""), 210); }};

CAreaFlagInputDialog::CAreaFlagInputDialog(const PlaceAddress& city, const std::string& flag)
    : CityTextDialog(city, "area.flag.prompt", {24, 24}, 1, flag) {}

// Sends the new flag. Also changes the loaded page of the area map, so that the player sees the flag at once.
bool CAreaFlagInputDialog::save(const std::string& text) {
    Protocol::send(Protocol::Packet_C2S_ChangePlayerFlag{m_city, text});
    G::setCityFlag(m_city, text);
    return true;
}
