#include "features/general_panels/CCGeneralShowArea.h"

#include "app/GlobelValue.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "ui/MyMenu.h"

using G = GlobelValue;

CCGeneralShowArea::CCGeneralShowArea() {
    constexpr int levelForAll = 40;  // of the main building
    constexpr uint8_t isMember = 2;
    using Show = Protocol::Packet_C2S_ShowGeneral;
    const struct {
        int channel;
        const char* key;
        bool isOpen;
    } channels[] = {{Show::Area, "chat.area", true},
                    {Show::Country, "chat.country", G::charInfo.country != 0},
                    {Show::Legion, "chat.crops", G::charInfo.legionState == isMember},
                    {Show::All, "chat.all", G::buildingLevel(0) >= levelForAll}};
    const float middle = addSprite(this, "UI/a/a382.png", {}, BottomLeft)->getContentSize().width / 2;
    addLabel(this, game_str("chat.showgenerals"), {middle, 215}, Cream);
    auto* menu = add(this, make<MyMenuNotPass>());
    float y = 180;
    for (const auto& [channel, key, isOpen] : channels) {
        if (!isOpen) continue;
        addTextBtn(menu, {channel, "c47", key, {middle, y}});
        y -= 50;
    }
}

void CCGeneralShowArea::showItem(uint32_t generalId) {
    m_generalId = generalId;
    setVisible(true);
}
void CCGeneralShowArea::OnClick(int channel) {
    if (G::g_isShowCd()) return toast(game_str("wifeandson.showcd"), Red);
    if (G::generalMap.contains(m_generalId)) send(Protocol::Packet_C2S_ShowGeneral{uint8_t(channel), m_generalId});
    setVisible(false);
    m_generalId = 0;
}
