/*
 * Lets the player pick a chat channel for a medal: `showItem` remembers the medal and makes the
 * panel visible, and `OnClick` sends it to the tapped channel and hides the panel again.
 */
#include "features/medals/CCMedalShowArea.h"

#include "config/lookups/entries.h"
#include "features/medals/Medals.h"
#include "net/messages/medals.h"
#include "state/chat.h"

CCMedalShowArea::CCMedalShowArea() : ChannelPanel("chat.showMedals", 235, 180) {
    m_nameLabel = addLabel(this, "", {m_title->getPosition().x, 215}, {0, 204, 255}, 14);
    setVisible(false);
}
void CCMedalShowArea::showItem(int medalId) {
    m_medalId = medalId;
    const int level = Medals::levelOf(medalId);
    m_nameLabel->setString(CCDataTools::getMedalInfo(medalId).text("name") + (level > 0 ? " Lv" + to_str(level) : ""));
    setVisible(true);
}
void CCMedalShowArea::OnClick(int channel) {
    // A refusal leaves the panel visible, so the player can tap again later.
    if (G::g_isShowCd()) return refuse("wifeandson.showcd");
    send(Protocol::Packet_C2S_ShowMedal{uint8_t(channel), uint32_t(m_medalId)});
    setVisible(false);
}
