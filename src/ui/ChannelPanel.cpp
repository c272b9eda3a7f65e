/*
 * Builds a titled panel with a column of buttons, one for each channel that is open to the player
 * when the panel is created.
 */
#include "ui/ChannelPanel.h"

#include "net/messages/character.h"
#include "state/legion.h"

ChannelPanel::ChannelPanel(const char* titleKey, float titleY, float firstButtonY) {
    const float x = middle(addSprite(this, "UI/a/a382.png", {}, BottomLeft)).x;
    m_title = addLabel(this, game_str(titleKey), {x, titleY}, Cream);

    // The panel offers the world channel only from this level of the main building on.
    constexpr int levelForAll = 40;
    const struct {
        Channel channel;
        const char* key;
        bool isOpen;
    } channels[] = {{Area, "chat.area", true},
                    {Country, "chat.country", G::charInfo.country != 0},
                    {Legion, "chat.crops", isInLegion()},
                    {World, "chat.all", G::mainLevel() >= levelForAll}};
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    float y = firstButtonY;
    // The table sets the order on the panel, not the enum. A closed channel is skipped before `y`
    // changes, so it leaves no gap: without a country and a legion, Area lies at 200 and World at
    // 150 if the first button is at 200.
    for (const auto& [channel, key, isOpen] : channels) {
        if (!isOpen) continue;
        addTextBtn(menu, {channel, "c47", key, {x, y}});
        y -= 50;
    }
}
