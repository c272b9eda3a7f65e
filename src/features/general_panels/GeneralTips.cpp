/*
 * Builds the small plates that explain parts of a general's panel. The constructors create the
 * backgrounds and fixed captions once, and `setText` or `show` fills in the values, so the same
 * tip can serve one general after another.
 */
#include "features/general_panels/GeneralTips.h"

#include <algorithm>

#include "engine/CCLabelBMFont.h"
#include "features/general_panels/GeneralDetails.h"

TextTip::TextTip() : m_bar(addSpriteFrame(this, "d679.png", {}, LeftMiddle)) {}
void TextTip::setText(const std::string& text) {
    constexpr float widest = 600;
    discard(m_label);
    m_label = addLabel(this, text, {5, 0}, Straw, AlignLeft, 15);
    // The label is measured without a limit first. Above 600 it is wrapped to that width, and the
    // height of 0 lets it become as tall as the text needs.
    if (m_label->getContentSize().width > widest) m_label->setDimensions({widest, 0});
    const CCSize size = m_label->getContentSize(), bar = m_bar->getContentSize();
    // The content size of the bar ignores its scale, so repeated calls don't add up. For a text of
    // 190 x 20 on a bar of 100 x 40, the scales are 200 / 100 = 2 and max(1, 30 / 40) = 1.
    m_bar->setScale((size.width + 10) / bar.width, std::max(1.f, (size.height + 10) / bar.height));
}
float TextTip::width() const { return m_bar->getContentSize().width * m_bar->getScaleX(); }

GrowthTip::GrowthTip() {
    CCSprite* plate = addSpriteFrame(this, "d680.png", {}, LeftMiddle);
    // A plain node has no size of its own, so it takes over the size of the plate.
    setContentSize(plate->getContentSize());
    const auto addGrowth = [&](const char* key, float y) {
        addLabel(plate, game_str(key) + ":", {37, y}, Cream);
        auto* value = add(plate, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {72, y});
        value->setColor(Leaf);
        return value;
    };
    m_leader = addGrowth("general.info.label2", 65);
    m_strength = addGrowth("general.info.label3", 44);
    m_intellect = addGrowth("general.info.label4", 23);
}
void GrowthTip::show(const GeneralDetails& general) {
    m_leader->setString(general.row.text("leaderIncrease"));
    m_strength->setString(general.row.text("strengthIncrease"));
    m_intellect->setString(general.row.text("intellectIncrease"));
}

SoldierTip::SoldierTip() {
    CCSprite* plate = addSpriteFrame(this, "d769.png", {}, LeftMiddle);
    setContentSize(plate->getContentSize());
    addLabel(plate, game_str("general.info.label8") + ":", {45, 48}, Cream);
    addLabel(plate, game_str("general.info.label9") + ":", {28, 21}, Cream);
    m_growth = addLabel(plate, "", {93, 48}, Leaf);
    m_types = addLabel(plate, "", {90, 21}, Leaf);
}
void SoldierTip::show(const GeneralDetails& general) {
    // This growth comes from the occupation, while `GrowthTip` reads the general's own row.
    m_growth->setString(general.occupation().text("soldierNumIncrease"));
    m_types->setString(general.soldierTypes());
}
