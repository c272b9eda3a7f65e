/*
 * Draws seven buttons whose tags, 0 to 6, are also the indexes into `Types` and `m_worn`.
 * `updateGeneralItems` fills `m_worn` and the pictures for one general, and `choose` reads the
 * type and the unique id from these arrays. A tap selects the place, reports its type and then
 * updates the card.
 */
#include "features/items/MenuLayer.h"

#include <algorithm>
#include <utility>

#include "config/lookups/entries.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/generals.h"
#include "state/ownGeneral.h"
#include "web/CCReourceManager.h"

// The type of equipment for each place. The first place lies at the top, beside the general's name. Below it are three
// rows of two.
static constexpr std::array Types{5, 1, 6, 3, 2, 7, 4};
static constexpr int IconTag = 123;

MenuLayer::MenuLayer() {
    CCSprite* back = addSprite(this, "UI/a/a112.png", {}, BottomLeft);
    const CCSize size = back->getContentSize();
    m_menu = add(this, make<MyMenu>(), {}, 1);
    for (int i = 1; i <= 7; ++i) {
        const std::string frame = "d35" + to_str(i) + ".png";
        // Odd numbers go to the right column and even ones to the left. The integer division gives
        // the row: 1 lies in row 0, 2 and 3 in row 1, and 7 in row 3, 305 below the top edge.
        const float x = size.width / 2 + (i % 2 ? 45 : -45), y = size.height - 50 - 85 * float(i / 2);
        addTextBtn(m_menu, {i - 1, {frame.c_str(), frame.c_str()}, "", {x, y}});
    }
    m_nameLabel = addLabel(this, "", {size.width / 2 - 45, size.height - 35}, Cream, 15);
    m_levelLabel = addLabel(this, "", {size.width / 2 - 45, size.height - 55}, Green, 15);
}

void MenuLayer::updateGeneralItems(uint32_t generalId) {
    m_type = 0;
    // Remembers the selection before everything is reset. The loop below restores it only if it
    // meets the same item again.
    const uint32_t chosen = std::exchange(m_selected, 0);
    m_worn = {};
    discard(m_frame);
    for (CCNode* place : m_menu->getChildren()) place->removeChildByTag(IconTag);
    m_nameLabel->setString(CCDataTools::getGeneralInfo(int(generalId)).text("name"));
    auto* general = ownGeneral(generalId);
    m_levelLabel->setString(general ? to_str(general->level) + game_str("general.info.lvl") : "");
    for (const ItemData* item : G::getGeneralItems(generalId)) {
        const CCXMLData row = CCDataTools::getItemInfo(item->itemId);
        // The position in `Types` is the tag of the button: type 7 gives place 5. A type that
        // isn't in the list gives 7 and is skipped.
        const auto place = std::ranges::find(Types, row.number("type")) - Types.begin();
        if (place == int(Types.size())) continue;
        m_worn[size_t(place)] = item->uniqueId;
        addPicture(m_menu->getChildByTag(int(place)), "Image/" + row.text("icon"), {.scale = 0.7f, .z = 1})
            ->setTag(IconTag);
        if (item->uniqueId == chosen) choose(int(place));
    }
}

void MenuLayer::choose(int place) {
    CCNode* button = m_menu->getChildByTag(place);
    discard(m_frame);
    m_frame = addSpriteFrame(button, "d385.png", middle(button), Middle, 2);
    m_type = Types[size_t(place)];
    m_selected = m_worn[size_t(place)];
}
void MenuLayer::OnClick(int place) {
    choose(place);
    m_onType(m_type);
    // An empty place still reports its type, but the card keeps what it shows.
    if (m_selected && m_card) m_card->updateInfos(m_selected);
}
uint32_t MenuLayer::getOnSelectItem() const {
    // Gives 0 both for no button and for an empty place, whose entry in `m_worn` is 0.
    const CCMenuItem* pressed = m_menu->getOnSelectItem();
    return pressed ? m_worn[size_t(pressed->getTag())] : 0;
}
