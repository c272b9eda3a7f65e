#include "features/items/CCItemShowArea.h"

#include "net/messages/character.h"
#include "net/messages/equipment.h"
#include "state/ItemStore.h"

CCItemShowArea::CCItemShowArea() : ChannelPanel("chat.showitems", 215, 180) { setVisible(false); }

void CCItemShowArea::showItem(uint32_t uniqueId) {
    m_uniqueId = uniqueId;
    setVisible(true);
}
void CCItemShowArea::OnClick(int channel) {
    if (ItemStore::find(m_uniqueId)) Protocol::send(Protocol::Packet_C2S_ShowEquipment{uint8_t(channel), m_uniqueId});
    setVisible(false);
}
