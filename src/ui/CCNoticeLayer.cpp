#include "ui/CCNoticeLayer.h"

#include "app/GlobelValue.h"
#include "config/CCDataTools.h"
#include "engine/CCAction.h"
#include "ui/MyMenu.h"
#include "ui/Openable.h"
#include "ui/Overlay.h"

static const Opens<CCNoticeLayer> opens{[] {
    CCNoticeLayer::sharedNoticeLayer()->showCostMsg("notice.delcdtime1", 20, {400, 300});
}};

CCNoticeLayer::CCNoticeLayer(bool swallowingMenu)
    : m_clickable(swallowingMenu ? make<MyMenuNotPass>() : make<CCMenu>()) {
    addChild(m_clickable);
}

static CCNoticeLayer* sharedLayer(int tag, int z, bool swallowingMenu) {
    auto* layer = openOverlay<CCNoticeLayer>(tag, z ? z : tag, nullptr, swallowingMenu);
    scaleToScreen(layer);
    layer->setVisible(true);
    return layer;
}
CCNoticeLayer* CCNoticeLayer::sharedNoticeLayer(int z, bool swallowingMenu) {
    return sharedLayer(119891004, z, swallowingMenu);
}
CCNoticeLayer* CCNoticeLayer::sharedNoticeLayer1(int z, bool swallowingMenu) {
    return sharedLayer(119891005, z, swallowingMenu);
}

void CCNoticeLayer::moveUp() {
    const bool onScene = dynamic_cast<CCScene*>(getParent());
    setPosition(getPosition() + CCPoint{0, 24 * (onScene ? GlobelValue::scaleY : 1)});
    ++m_count;
}

static CCAction* holdAndFade() { return Do::sequence({Do::wait(3), Do::fadeOut(1), Do::remove()}); }

void CCNoticeLayer::showMsgCont(CCNode* label, CCPoint at) {
    label->setScale(1);
    label->setPosition(place(at));
    addChild(label);
    label->runAction(holdAndFade());
    moveUp();
}
void CCNoticeLayer::showMsgSCont(const std::string& text, const std::string& color, int fontSize, CCPoint at) {
    auto* label = make<CCLabel>(text, float(fontSize));
    label->setColor(CCDataTools::getColorCCC3(color));
    showMsgCont(label, at);
}
void CCNoticeLayer::showMsgCont(const std::string& text, const std::string& color, CCPoint at) {
    showMsgSCont(text, color, 20, at);
}
void CCNoticeLayer::showMsg(const std::string& key, const std::string& color, CCPoint at) {
    showMsgCont(game_str(key), color, at);
}
void CCNoticeLayer::showCostMsg(const std::string& key, int amount, CCPoint at) {
    showMsgCont(game_str(key) + std::to_string(amount) + game_str("sysset.notice.text11"), "0xf0f000", at);
}

CCMenuItem* CCNoticeLayer::addClickable(const std::string& text, const std::string& color, float size, CCPoint at,
                                        Callback<CCObject*> pressed, int tag) {
    auto* label = make<CCLabel>(text, size);
    label->setColor(CCDataTools::getColorCCC3(color));
    auto* item = make<CCMenuItemLabel>(label, std::move(pressed));
    item->setPosition(place(at));
    m_clickable->addChild(item, m_count, tag);
    moveUp();
    return item;
}
void CCNoticeLayer::showMsgContByClick(const std::string& text, const std::string& color, CCPoint at,
                                       Callback<CCObject*> pressed, int tag) {
    addClickable(text, color, 20, at, std::move(pressed), tag);
}
void CCNoticeLayer::showMsgByClick(const std::string& key, const std::string& color, CCPoint at,
                                   Callback<CCObject*> pressed, int tag) {
    addClickable(game_str(key), color, 20, at, std::move(pressed), tag);
}
void CCNoticeLayer::showMsgContByClickLeftAlignment(const std::string& text, const std::string& color, CCPoint at,
                                                    Callback<CCObject*> pressed, int tag) {
    addClickable(text, color, 15, at, std::move(pressed), tag)->setAnchorPoint(LeftMiddle);
}

void CCNoticeLayer::showRow(const std::vector<CCNode*>& row, CCPoint at) {
    layRow(row, place(at));
    for (CCNode* label : row) label->runAction(holdAndFade());
    moveUp();
}
void CCNoticeLayer::showExchangeOrangeMsg(const std::string& text1, const std::string& text2, const std::string& color1,
                                          const std::string& color2, CCPoint at) {
    showRow(addRow(this, {{text1, CCDataTools::getColorCCC3(color1)}, {text2, CCDataTools::getColorCCC3(color2)}}, at),
            at);
}
void CCNoticeLayer::showRoundMsg2(const std::string& text1, const std::string& text2, const std::string& middle,
                                  const std::string& color1, const std::string& color2, CCPoint at,
                                  const std::string& suffix) {
    const ccColor3B outer = CCDataTools::getColorCCC3(color1);
    showRow(addRow(this, {{text1, outer}, {middle, CCDataTools::getColorCCC3(color2)}, {text2 + suffix, outer}}, at),
            at);
}
void CCNoticeLayer::showRoundMsg(const std::string& key1, const std::string& key2, const std::string& middle,
                                 const std::string& color1, const std::string& color2, CCPoint at,
                                 const std::string& suffix) {
    showRoundMsg2(game_str(key1), game_str(key2), middle, color1, color2, at, suffix);
}
