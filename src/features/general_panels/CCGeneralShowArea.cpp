/*
 * Keeps the id of the general to share until the player picks a channel, then sends both and
 * hides.
 */
#include "features/general_panels/CCGeneralShowArea.h"

#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/chat.h"

CCGeneralShowArea::CCGeneralShowArea() : ChannelPanel("chat.showgenerals", 215, 180) {}

void CCGeneralShowArea::showItem(uint32_t generalId) {
    m_generalId = generalId;
    setVisible(true);
}
void CCGeneralShowArea::OnClick(int channel) {
    if (G::g_isShowCd()) return refuse("wifeandson.showcd");
    // The general may have left the player's map since `showItem` stored his id.
    if (G::generalMap.contains(m_generalId)) send(Protocol::Packet_C2S_ShowGeneral{uint8_t(channel), m_generalId});
    setVisible(false);
    m_generalId = 0;
}
