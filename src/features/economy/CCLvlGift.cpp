#include "features/economy/CCLvlGift.h"

#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCSuspensionLayer.h"

class CCLvlGiftScrollView : public CCDialogViewUiExt {
public:
    static constexpr CCPoint Corner{120, 145};
    static constexpr CCSize View{580, 205};

    explicit CCLvlGiftScrollView(const CCXMLData& box) : m_box(box) {}

    CCSize OnInit() override {
        constexpr int perRow = 5;
        m_menu = add(m_content, make<MyTouchEventMenu>(), {}, 1);
        int count = 0;
        for (const CCXMLData& reward : m_box.children("Reward")) {
            const Reward shown = Reward::of(reward);
            const CCPoint at{155 + 110 * float(count % perRow), 50 - 95 * float(count / perRow)};
            CCMenuItem* cell = addTextBtn(m_menu, {count++, {"UI/a/a608_10.png", "UI/a/a608_10.png"}, "", at});
            cell->setCallback([this, cell, tip = shown.caption()] { showTip(cell, tip); });
            addPicture(cell, shown.icon, {.size = {70, 70}});
        }
        return {View.width, 95 * float((count + perRow - 1) / perRow)};
    }

private:
    // Shows the name and amount of a reward until the finger lifts.
    void showTip(CCNode* cell, const std::string& text) {
        CCSuspensionLayer::sharedLayer()->closeSuspensionMsg();
        const CCPoint at = m_menu->convertToScreen(cell->getPosition() + CCPoint{cell->getContentSize().width, 0});
        if (m_menu->getIsTouchBegin() && CCRect(Corner, View).contains(inDesignPoints(at)))
            CCSuspensionLayer::sharedLayer()->showSuspensionMsg(text, at, true);
    }

    const CCXMLData m_box;
    MyTouchEventMenu* m_menu = nullptr;
};

CCLvlGift::CCLvlGift(const CCXMLData& box, Callback<> open) : m_box(box), m_open(std::move(open)) {
    setScale(1, 1);  // the warehouse dialog is already scaled to the screen
    buildWith({"UI/a/a609.png", "UI/a/a608_10.png"}, {this, &CCLvlGift::build});
}
void CCLvlGift::build() {
    CCSprite* back = addSprite(this, "UI/a/a200.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    const int level = m_box.number("needLevel");
    auto* menu = add(back, make<MyMenuNotPass>());
    addTextBtn(menu, {Close, "c272", "", {width, height}});
    addTextBtn(menu, {Open, {"c235", 3}, "lvl.gift.text2", {width / 2, 40}, Sand})->setEnabled(G::mainLevel() >= level);
    addLabel(back, m_box.text("name"), {width / 2, height - 10}, Sand, 14);
    addLabel(back, game_str("lvl.gift.text1", level), {width / 2, height - 40}, Sand, 18);
    addSprite(back, "UI/a/a609.png", {width / 2, 195});
    addList(make<CCLvlGiftScrollView>(m_box), CCLvlGiftScrollView::Corner, CCLvlGiftScrollView::View, 10);
}
void CCLvlGift::OnClick(int tag) {
    if (tag == Open) m_open();
    removeFromParent();
}
