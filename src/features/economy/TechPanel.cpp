/*
 * Shows one technology with the building level and price of its next level. `updateLocalInfos`
 * finds the level and picture of an academy technology and hands them to `updateInfo`, which other
 * callers can use with their own. That method also stores the two numbers that the getters return,
 * so they are 0 until the first update.
 */
#include "features/economy/TechPanel.h"

#include "config/lookups/entries.h"
#include "net/messages/generals.h"
#include "state/formations.h"
#include "ui/Captions.h"

// Returns the path of a technology's picture. If the table's file name has an extension, replaces it.
std::string techPicture(int techId) {
    const std::string icon = CCDataTools::getGameTech(techId).text("icon");
    // Cuts at the first dot, so "t5.jpg" becomes "Image/t5.png". Without a dot, `find` returns
    // `npos` and `substr` keeps the whole name.
    return "Image/" + icon.substr(0, icon.find('.')) + ".png";
}

TechPanel::TechPanel(float costOffset) {
    CCSprite* back = addSprite(this, "UI/a/a109.png", {}, BottomLeft);
    const float x = middle(back).x, top = back->getContentSize().height;
    addLabel(back, game_str("eq.iteminfo"), {x, top - 10}, colorOfText("eq.iteminfo"), 15);
    m_frame = addSprite(back, "UI/a/a113.png", {x, top - 100});

    // Each call of `addRow` moves 27 down before it draws, so the rows lie from `top - 167` to
    // `top - 248` in the order of the calls.
    float y = top - 140;
    const auto addRow = [&](const char* key, float valueX = 15) {
        y -= 27;
        addSprite(back, "UI/a/a111.png", {x, y});
        addLabel(back, game_str(key), {x - 55, y}, Cream, 14);
        return addLabel(back, "", {x + valueX, y}, White, 14);
    };
    m_name = addRow("lk.tech.name1");
    m_level = addRow("lk.tech.name2");
    m_needed = addRow("lk.tech.name3");
    m_costs = addRow("lk.tech.name4", costOffset);
    addSprite(back, "UI/a/a207.png", {2, 18}, BottomLeft);
    m_description = addMultiLineLabel(back, "", {150, 100}, {85, 80}, White, AlignLeft, 14);
}

void TechPanel::updateLocalInfos(int techId) {
    // A technology that isn't in the map counts as level 0.
    const auto known = G::techMap.find(uint32_t(techId));
    updateInfo(techId, known == G::techMap.end() ? 0 : known->second.techLevel, techPicture(techId));
}
void TechPanel::updateInfo(int techId, uint16_t level, const std::string& picture) {
    const CCXMLData tech = CCDataTools::getGameTech(techId);
    // Both values grow linearly with the next level. At level 4, an increase of 3 requires
    // building level 15, and an increase of 500 costs 2500. The cost is widened to 64 bits before
    // the multiplication, so that a large product doesn't overflow an `int`.
    m_neededLevel = tech.child("LevelLimit").number("increase") * (level + 1);
    m_cost = int64_t(tech.child("Cost").number("increase")) * (level + 1);

    discard(m_icon);
    m_icon = addPicture(m_frame, picture, {.scale = 0.8f});
    const std::string levels = game_str("lk.tech.text1");
    m_name->setString(tech.text("name"));
    m_level->setString(to_str(level) + levels);
    m_needed->setString(game_str("lk.tech.text2") + to_str(m_neededLevel) + levels);
    m_costs->setString(to_str(m_cost) + game_str("lk.tech.text3"));
    m_description->setString(tech.text("desc"));
}
