#include "features/items/CCItemShowArea.h"

#include "app/GlobelValue.h"
#include "app/ItemStore.h"
#include "net/messages/character.h"
#include "net/messages/equipment.h"
#include "ui/MyMenu.h"

CCItemShowArea::CCItemShowArea() {
    const auto& player = GlobelValue::charInfo;
    const struct {
        int channel;
        const char* key;
        bool isOpen;
    } channels[] = {{4, "chat.area", true},
                    {2, "chat.country", player.country != 0},
                    {3, "chat.crops", player.legionState == 2},
                    {1, "chat.all", GlobelValue::buildingLevel(0) >= 40}};
    const float x = middle(addSprite(this, "UI/a/a382.png", {}, BottomLeft)).x;
    addLabel(this, game_str("chat.showitems"), {x, 215}, Cream, 16);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    float y = 180;
    for (const auto& one : channels) {
        if (!one.isOpen) continue;
        addTextBtn(menu, {one.channel, "c47", one.key, {x, y}});
        y -= 50;
    }
    setVisible(false);
}
void CCItemShowArea::showItem(uint32_t uniqueId) {
    m_uniqueId = uniqueId;
    setVisible(true);
}
void CCItemShowArea::OnClick(int channel) {
    if (ItemStore::find(m_uniqueId)) Protocol::send(Protocol::Packet_C2S_ShowEquipment{uint8_t(channel), m_uniqueId});
    setVisible(false);
}
