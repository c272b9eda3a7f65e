/*
 * Lets the player pick an attribute stone in each of three rows and opens the synthesis for it if
 * he owns enough. All buttons except the closing one arrive in OnClick(), where the range of the
 * tag tells whether it opens a list, chooses a stone from it or starts a synthesis. `m_rows` holds
 * the chosen stone of each row, and `m_listed` remembers which row the open list belongs to.
 */
#include "features/items/CCAttStoneSynthesisDialog.h"

#include "config/lookups/skills.h"
#include "features/items/CCStoneSynthesis.h"
#include "state/smithy.h"
#include "ui/keepText.h"

static const Opens<CCAttStoneSynthesisDialog> NAMELESS;
static constexpr ccColor3B Copper{250, 157, 47};

CCAttStoneSynthesisDialog::CCAttStoneSynthesisDialog() {
    constexpr CCSize size{515, 298};
    m_panel = addPicture(this, "UI/a/a681.png", {.at = CCPoint{400, 240}, .z = 1, .placeholder = ""});
    // Sets the size by hand, so that the layout, including the list in openList(), doesn't depend
    // on the size of the picture.
    m_panel->setContentSize(size);
    addLabel(m_panel, game_str("dialog.attStone.text1"), {size.width / 2, 285}, Cream);
    auto* menu = add(m_panel, make<MyMenuNotPass>(), {}, 2);
    addTextBtn(menu, {0, "c272", "", {size.width - 10, size.height - 20}},
               {this, &CCAttStoneSynthesisDialog::menuCloseCallback});
    for (size_t i = 0; i < 3; ++i) {
        const float y = 228 - 87 * float(i);
        auto* select =
            addTextBtn(menu, {Select + int(i), {"UI/a/a682.png", "UI/a/a682.png"}, "", {120, y}, Copper, 18, {-65, 0}});
        getTextBtnLabel(select)->setAnchorPoint(LeftMiddle);
        addSpriteFrame(select, "d359.png", {select->getContentSize().width - 30, middle(select).y});
        addTextBtn(menu, {Synthesis + int(i), {"c47", 3}, "dialog.attStone.text3", {415, y}, Sand});
        // Must be set before the label below, whose text reads the stone id from this row. The
        // function looks the id up on each run, so the count follows the chosen stone.
        m_rows[i] = {select, 1 + 7 * int(i)};
        keepText(addLabel(m_panel, "", {220, y}, Copper, AlignLeft, 18), [this, i] {
            return game_str("dialog.attStone.text2") + to_str(getAttStoneNumById(m_rows[i].stoneId));
        });
    }
    initShowInfo();
}

int CCAttStoneSynthesisDialog::getAttStoneNumById(int stoneId) {
    for (const auto& stone : G::s_attStone.stones)
        if (stone.stoneId == uint32_t(stoneId)) return int(stone.count);
    // A stone that isn't in the player's list counts as 0.
    return 0;
}
// Puts the rows back to stones 1, 8 and 15. It also serves as the callback of the synthesis, so
// the player's choices are reset then.
void CCAttStoneSynthesisDialog::initShowInfo() {
    for (size_t i = 0; i < 3; ++i) setStone(i, 1 + 7 * int(i));
}
void CCAttStoneSynthesisDialog::setStone(size_t row, int stoneId) {
    const CCXMLData stone = CCDataTools::getAttStoneInfoById(stoneId);
    // The id is stored even if the table doesn't know it. The row then keeps its old name, and
    // synthesize() returns without doing anything.
    m_rows[row].stoneId = stoneId;
    if (!stone) return;
    getTextBtnLabel(m_rows[row].select)->setString(stone.text("name"));
}

void CCAttStoneSynthesisDialog::OnClick(int tag) {
    // Any click closes an open list, including a click that opens another one.
    discard(m_list);
    // The ranges are tested from the highest down, so this works only while Stone lies above
    // Synthesis, and Synthesis above Select.
    if (tag >= Stone) return setStone(m_listed, tag - Stone);
    if (tag >= Synthesis) return synthesize(m_rows[size_t(tag - Synthesis)].stoneId);
    openList(size_t(tag - Select));
}
void CCAttStoneSynthesisDialog::openList(size_t row) {
    m_listed = row;
    m_list = addSprite(m_panel, "UI/a/a683.png", {300, middle(m_panel).y}, Middle, 10);
    auto* menu = add(m_list, make<MyMenuNotPass>());
    float y = 270;
    // Rows 0, 1 and 2 list the stones of types 8, 9 and 10.
    for (const CCXMLData& stone : CCDataTools::getAttStoneInfoByType(int(row) + 8)) {
        // The buttons stand at 270, 230, 190 and 150, and the next would be at 110.
        if (y < 150) break;  // the list has room for four stones
        auto* button = addTextBtn(menu, {Stone + stone.number("ident"), "c203", "", {80, y}, Sand});
        getTextBtnLabel(button)->setString(stone.text("name"));
        y -= 40;
    }
}
void CCAttStoneSynthesisDialog::synthesize(int stoneId) {
    const CCXMLData stone = CCDataTools::getAttStoneInfoById(stoneId);
    if (!stone) return;
    const int needed = stone.number("compNum");
    // Compares with the amount for one synthesis: if it takes 3 stones and the player has 2, he is
    // told the number needed.
    if (getAttStoneNumById(stoneId) < needed) return refuse("dialog.attStone.text9", needed);
    addToScene(make<CCStoneSynthesis>(stoneId, Callback<>(this, &CCAttStoneSynthesisDialog::initShowInfo)), 100);
}
