/*
 * Turns the server's dot table into one reused child sprite per button, and a VIP level into a
 * message in the notice layer.
 */
#include "ui/Tips.h"

#include "state/activities.h"
#include "ui/CCNoticeLayer.h"

void CCDataTools::CheckRedpointTip(CCNode* button, uint32_t key, CCPoint at) {
    constexpr int dotTag = 1018;
    const auto tip = G::s_redpointtips.find(key);
    const bool isOn = tip != G::s_redpointtips.end() && tip->second.value == 1;
    CCNode* dot = button->getChildByTag(dotTag);
    // Buttons whose dot was never on stay without the extra child.
    if (!dot && !isOn) return;
    if (!dot) {
        dot = addSpriteFrame(button, "d1049.png", at, Middle, 1);
        dot->setTag(dotTag);
    }
    dot->setPosition(at);
    dot->setVisible(isOn);
}

void CCDataTools::showVipLvlRequire(int vipLevel) {
    CCNoticeLayer::sharedNoticeLayer()->showMsgCont(game_str("vip.error.text1", vipLevel), "0xff0000", {400, 240});
}
