#include "features/items/CCStoneSynthesis.h"

#include <algorithm>

#include "config/lookups/skills.h"
#include "features/items/CCAttStoneSynthesisDialog.h"
#include "net/messages/smithy.h"
#include "ui/MyMenu.h"
#include "ui/TextFieldTTFDefaultTest.h"

CCStoneSynthesis::CCStoneSynthesis(int stoneId, Callback<> made) : m_stoneId(stoneId), m_made(std::move(made)) {
    const CCXMLData stone = CCDataTools::getAttStoneInfoById(stoneId);
    const int held = CCAttStoneSynthesisDialog::getAttStoneNumById(stoneId);
    m_stonesPerPiece = std::max(1, stone.number("compNum"));
    m_most = held / m_stonesPerPiece;

    CCSprite* panel = addSprite(this, "UI/a/a145.png", {400, 240});
    const CCSize size = panel->getContentSize();
    addLabel(panel, game_str("dialog.attStone.text4", stone.text("name") + " " + to_str(held)),
             {size.width / 2, size.height - 10}, Sand, 18);
    addSprite(panel, "UI/a/a318.png", {150, 170});
    m_menu = add(this, make<MyMenu>(), {}, 1);
    const auto addButton = [this](const Button& button, CCPoint captionAt, Callback<CCObject*> pressed = nullptr) {
        CCLabel* caption = getTextBtnLabel(addTextBtn(m_menu, button, std::move(pressed)));
        caption->setPosition(captionAt);
        return caption;
    };
    addButton({Plus, "c63", "", {450, 275}, White, 24}, {38, 30})->setString("+");
    addButton({Minus, "c63", "", {520, 275}, White, 24}, {38, 30})->setString("-");
    addButton({Most, "c62", "seatrade.max", {620, 275}, White}, {43, 30});
    addButton({Sure, "c47", "seatrade.sure", {300, 180}, White}, {60, 27});
    const Callback<CCObject*> close{this, &CCStoneSynthesis::menuCloseCallback};
    addButton({0, "c47", "seatrade.nosure", {500, 180}, White}, {60, 27}, close);
    addTextBtn(m_menu, {0, "c52", "", {650, 360}}, close);
    m_field = addTextField(this,
                           {.at = {168, 260},
                            .touchArea = {{168, 265}, {250, 35}},
                            .anchor = BottomLeft,
                            .size = 26,
                            .most = 12,
                            .digitsOnly = true},
                           {this, &CCStoneSynthesis::setCount}, 2);
    m_field->getField()->setColor({198, 195, 117});
    m_description = addLabel(this, "", {190, 218}, {0, 128, 0}, 18);
    m_description->setAnchorPoint(BottomLeft);
    setCount(1);
}

void CCStoneSynthesis::setCount(int count) {
    m_count = std::clamp(count, 0, m_most);
    m_field->setText(to_str(m_count));
    const auto nameOf = [](int stoneId) { return CCDataTools::getAttStoneInfoById(stoneId).text("name"); };
    m_description->setString(game_str("dialog.attStone.text5", m_count * m_stonesPerPiece, nameOf(m_stoneId), m_count,
                                      nameOf(m_stoneId + 1)));
}
void CCStoneSynthesis::OnClick(int tag) {
    if (tag == Plus) return setCount(m_count + 1);
    if (tag == Minus) return setCount(m_count - 1);
    if (tag == Most) return setCount(m_most);
    if (m_count == 0) return menuCloseCallback();
    if (isAsking(S_2_C_BUY_BUSSINESS_MAN)) return;
    request(Protocol::Packet_C2S_AttStone{uint32_t(m_stoneId), uint32_t(m_count)}, {S_2_C_BUY_BUSSINESS_MAN},
            &CCStoneSynthesis::done, Quietly);
}
void CCStoneSynthesis::done() {
    m_made();
    toast(game_str("dialog.attStone.text6"));
    menuCloseCallback();
}

bool CCStoneSynthesis::ccTouchBegan(CCTouch*) {
    schedule(&CCStoneSynthesis::step, 0.1f);
    return true;
}
void CCStoneSynthesis::ccTouchEnded(CCTouch*) { unschedule(&CCStoneSynthesis::step); }
void CCStoneSynthesis::step(float) {
    const CCMenuItem* held = m_menu->getOnSelectItem();
    if (held && (held->getTag() == Plus || held->getTag() == Minus)) OnClick(held->getTag());
}
