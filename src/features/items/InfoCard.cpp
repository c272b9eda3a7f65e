/*
 * Builds an empty card and fills it with a picture and rows of text. A subclass calls clearRows,
 * then addRow for each line, followed by addText, addNumber or addName for the values. These all
 * write into m_row, the row that addRow created last, so a row must be added before its values.
 */
#include "features/items/InfoCard.h"

#include "engine/CCLabelBMFont.h"
#include "ui/Captions.h"
#include "ui/colorOfQuality.h"
#include "web/CCReourceManager.h"

InfoCard::InfoCard() {
    CCSprite* back = addSprite(this, "UI/a/a409.png", {}, BottomLeft);
    m_size = back->getContentSize();
    m_iconFrame = addSprite(this, "UI/a/a113.png", {m_size.width / 2, m_size.height - 67});
    m_icon = add(m_iconFrame, CCReourceManager::spriteWithFile("d756.png", "d756.png"), middle(m_iconFrame));
    m_icon->setScale(0.8f);
    m_icon->setVisible(false);
    m_rows = add(this, make<CCNode>(), {m_size.width / 2, m_size.height - 111});
}

void InfoCard::setIcon(const std::string& file) {
    m_icon->setVisible(!file.empty());
    if (!file.empty()) CCReourceManager::spriteChangeFile(m_icon, file, "d756.png");
}

void InfoCard::clearRows() {
    m_rows->removeAllChildren();
    m_rowCount = 0;
}
void InfoCard::addRow(const char* key, bool hasLine) {
    // The counter goes up before it is used, so the first row lies at y = -27 and the third at
    // -81, measured from m_rows.
    m_row = add(m_rows, make<CCNode>(), {0, -27 * float(++m_rowCount)});
    if (hasLine) addSprite(m_row, "UI/a/a111.png", {});
    addLabel(m_row, game_str(key), {-55, 0}, colorOf(key), 14);
}
CCLabel* InfoCard::addText(const std::string& text, ccColor3B color, float x) {
    return addLabel(m_row, text, {x, 0}, color, 14);
}
CCNode* InfoCard::addNumber(const std::string& text, ccColor3B color, float x, CCPoint anchor) {
    auto* label = add(m_row, make<CCLabelBMFont>(text, "fonts/arial16.fnt"), {x, 0});
    label->setColor(color);
    label->setAnchorPoint(anchor);
    return label;
}
void InfoCard::addName(const CCXMLData& entry) { addText(entry.text("name"), colorOfQuality(entry)); }
void InfoCard::addNote(const std::string& text, ccColor3B color) {
    addRow("baoxiang.text3", false);
    addMultiLineLabel(m_row, text, {150, 0}, {-70, 0}, color, AlignLeft, 16, TopLeft);
}

ccColor3B InfoCard::colorOf(const char* key) { return colorOfText(key); }
// Multiplies by the card's own scale, so set the scale first. At scale 1.5, {100, 40} becomes
// {150, 60}.
void InfoCard::moveTo(CCPoint at) { setPosition(at.x * getScaleX(), at.y * getScaleY()); }
