/*
 * Stays hidden until `showItem` stores a bloodline, then sends that bloodline to the selected
 * channel and hides again.
 */
#include "features/horses/CCHorseShowArea.h"

#include "net/messages/horses.h"
#include "state/chat.h"

CCHorseShowArea::CCHorseShowArea() : ChannelPanel("horse.info.text95", 215, 180) { setVisible(false); }

void CCHorseShowArea::showItem(int blood) {
    m_blood = blood;
    setVisible(true);
}
void CCHorseShowArea::OnClick(int channel) {
    // A refusal leaves the panel open, so the player can try again.
    if (G::g_isShowCd()) return refuse("wifeandson.showcd");
    send(Protocol::Packet_C2S_ShowHorse{uint8_t(channel), uint32_t(m_blood)});
    setVisible(false);
}
