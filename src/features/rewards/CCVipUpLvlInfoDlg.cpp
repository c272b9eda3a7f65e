/*
 * Shows the old and the new VIP level in a banner, above a scrolling list for the new level. The
 * dialog's init builds the frame and adds the list, whose OnInit places the gifts in a grid and
 * the privileges in lines below them, and returns the height of the content. A touch on a gift
 * shows its caption in a suspension layer that is shared, so the list closes the message when it
 * leaves the scene.
 */
#include "features/rewards/CCVipUpLvlInfoDlg.h"

#include <cmath>

#include "app/DebugLog.h"
#include "config/lookups/activities.h"
#include "config/lookups/progress.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/shops/vip/VipDigits.h"
#include "state/character.h"
#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/RewardIcon.h"

static const Opens<CCVipUpLvlInfoDlg> NAMELESS;

namespace {
constexpr CCRect VipListArea{150, 95, 540, 290};

CCNode* getVipNumSpr(int level) {
    auto* sign = make<CCNode>();
    sign->setAnchorPoint(LeftMiddle);
    CCSize size = addSpriteFrame(sign, "d921.png", {}, BottomLeft)->getContentSize();
    // A negative level is drawn as 0, because a minus sign has no digit frame. A digit starts 5 to
    // the right of what is there already, and the width then grows by that gap and the digit.
    for (const char digit : to_str(std::max(0, level))) {
        const CCSprite* added =
            addSpriteFrame(sign, vipDigitFrame(digit - '0'), {size.width + 5, size.height / 2}, LeftMiddle);
        size.width += 5 + std::trunc(added->getContentSize().width);
    }
    sign->setContentSize(size);
    return sign;
}

class CCVipUpLvlInfoScrollView : public CCDialogViewUiExt {
public:
    CCVipUpLvlInfoScrollView() : CCDialogViewUiExt(0, 0) {}
    void onExit() override {
        if (m_tips) m_tips->closeSuspensionMsg();
        CCDialogViewUiExt::onExit();
    }

private:
    CCSize OnInit() override;
    void addGift(const CCXMLData& reward, int place);
    void addPrivilege(CCNode* page, const std::string& text, float y);
    void rewardInfoCallback(const CCNode* button, const Reward& reward);

    MyTouchEventMenu* m_menu = nullptr;
    Weak<CCSuspensionLayer> m_tips;
};

CCSize CCVipUpLvlInfoScrollView::OnInit() {
    const int level = G::charInfo.vipLevel;
    // The origin of `page` is the upper left corner of the list's content.
    auto* page = add(m_content, make<CCNode>(), VipListArea.origin + CCPoint{-20, -40});
    m_menu = add(page, make<MyTouchEventMenu>(), {}, 1);
    CCSprite* header = addSprite(page, "UI/a/a624.png", {0, -2}, TopLeft);
    CCSprite* band = addSprite(header, "UI/a/a626.png", {middle(header).x, header->getContentSize().height - 20});
    const std::string title = game_str("lvl.gift.text5", level);
    debugLog("ossViewTitleStr:%s", title.c_str());
    debugLog("ossVipLvl:%s", to_str(level).c_str());
    addLabel(band, title, {middle(band).x, 20}, Amber, 18);
    int place = 0;
    for (const CCXMLData& reward : CCDataTools::getVipGiftInfo(level).children("Reward")) addGift(reward, place++);
    addLabel(header, game_str("lvl.gift.text6"), {middle(header).x, 195}, Lime, 18);

    // The privileges start below the header and take 24 per line: two lines stand at -295 and
    // -319, and the content becomes 333 high.
    float height = 285;
    for (const CCXMLData& line : CCDataTools::getVipConfig(level).children("Item")) {
        addPrivilege(page, line.text("TextValue"), -10 - height);
        height += 24;
    }
    return {0, height};
}

void CCVipUpLvlInfoScrollView::addGift(const CCXMLData& reward, int place) {
    const Reward shown = Reward::of(reward);
    // Five gifts fit in a row. The gift at place 7 goes to column 2 of row 1, so to x = 245 and y
    // = -190.
    const CCPoint at{float(55 + 95 * (place % 5)), float(-90 - 100 * (place / 5))};
    auto* button =
        addTextBtn(m_menu, {place, {"UI/a/a554.png", "UI/a/a554.png"}, "", at},
                   [this, shown](CCObject* sender) { rewardInfoCallback(static_cast<CCNode*>(sender), shown); });
    addRewardIcon(button, shown.icon, middle(button));
}

void CCVipUpLvlInfoScrollView::addPrivilege(CCNode* page, const std::string& text, float y) {
    const auto parts = CCDataTools::mySplitStr(text, ":");
    // A text such as "a:b" becomes a label with its colon and a value in another colour. Without a
    // value the text stays in one piece.
    const bool hasValue = parts.size() >= 2;
    Pieces pieces{{hasValue ? parts[0] + ":" : text, {255, 255, 173}}};
    if (hasValue) pieces.push_back({parts[1], {232, 230, 207}});
    addRow(page, pieces, {25, y}, 18, 0);
}

void CCVipUpLvlInfoScrollView::rewardInfoCallback(const CCNode* button, const Reward& reward) {
    m_tips = CCSuspensionLayer::sharedLayer();
    m_tips->closeSuspensionMsg();
    debugLog("name:%s", reward.name.c_str());
    const CCPoint beside = m_menu->convertToScreen(button->getPosition() + CCPoint{button->getContentSize().width, 0});
    // No message appears if the menu has no touch in progress, or if the point beside the gift has
    // been scrolled out of the visible part of the list.
    if (m_menu->getIsTouchBegin() && CCRect{getPosition(), getViewSize()}.contains(beside))
        m_tips->showSuspensionMsg(reward.caption(), beside, true);
}
}  // namespace

CCVipUpLvlInfoDlg::CCVipUpLvlInfoDlg() {
    buildWith({"UI/a/a554.png", "UI/a/a{622-627}.png"}, {this, &CCVipUpLvlInfoDlg::init});
}

void CCVipUpLvlInfoDlg::init() {
    CCSprite* back = addSprite(this, "UI/a/a622.png", {400, 240});
    const CCSize size = back->getContentSize();
    auto* menu = add(back, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c272", "", {size.width - 10, size.height - 20}}, {this, &Dialog::menuCloseCallback});
    addTextBtn(menu, {0, "c235", "lvl.gift.text7", {size.width / 2, 40}, Sand}, [] { CCRechargeManage::recharge(); });

    CCSprite* banner = addSprite(back, "UI/a/a623.png", {size.width / 2, size.height - 45});
    addSprite(banner, "UI/a/a625.png", middle(banner));
    CCNode* before = getVipNumSpr(G::s_lastVipLvl);
    // The node is anchored at its left edge, so it moves left by its own width. Its right edge
    // thus stays 55 from the middle for one digit as well as for two.
    add(banner, before, middle(banner) + CCPoint{-before->getContentSize().width - 55, 0});
    add(banner, getVipNumSpr(G::charInfo.vipLevel), middle(banner) + CCPoint{50, 0});
    addSprite(back, "UI/a/a627.png", middle(back));
    addList(make<CCVipUpLvlInfoScrollView>(), VipListArea.origin, VipListArea.size, 10);
}
