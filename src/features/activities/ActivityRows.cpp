/*
 * Provides the scrolling lists of the activity hub and the parts that their rows share, such as
 * striped backgrounds and claim buttons. `OnInit` creates `m_rows` and calls `fill`, which lets a
 * subclass add its rows. `m_height` grows with each row, and serves both as the place of the next
 * row and as the final height of the list. The list of discounts at the end is the simplest
 * subclass.
 */
#include "features/activities/ActivityRows.h"

#include "config/numberedKey.h"
#include "state/events.h"
#include "ui/FetchedPictures.h"

ActivityScroll::ActivityScroll(CCPoint at, CCSize view) : CCDialogViewUiExt(0, 0), m_corner(at) {
    setInitInfo(true, {}, at, view);
}
CCSize ActivityScroll::OnInit() {
    // `m_rows` must exist before `fill` runs, since the rows are added to it.
    m_rows = add(m_content, make<CCNode>(), m_corner - CCPoint{20, 40});
    return {0, fill()};
}
// The content is at `minOffset` when the top of the list is visible, so a distance of 0 shows the
// top. This reverses `scrolled`, so a position read there can be restored here.
void ActivityScroll::scrollTo(float distance) { setContentOffset({0, minOffset().y + distance}); }
CCRect ActivityScroll::windowOnScreen() const { return {getPosition(), getViewSize()}; }
// Only shrinks, and never enlarges: a label 200 wide with a limit of 150 gets the scale 0.75.
void ActivityScroll::narrow(CCNode* label, float width) {
    if (label->getContentSize().width > width) label->setScale(width / label->getContentSize().width);
}

CCSprite* ActivityRows::addRewardRow(std::optional<size_t> stripe) {
    // The row's number is derived from the height so far: at 130 it is 130 / 65 = 2, so the row is
    // even. This holds only if the rows above are all `RowHeight` high. Otherwise, pass `stripe`.
    const bool isOdd = stripe.value_or(size_t(m_height / RowHeight)) % 2;
    CCSprite* row =
        addSized(m_rows, isOdd ? "UI/a/a519_2.png" : "UI/a/a519_1.png", {496, RowHeight}, {250, -m_height}, TopMiddle);
    m_height += RowHeight;
    return row;
}
CCMenuItem* ActivityRows::addClaim(CCNode* row, Callback<CCObject*> pressed, const char* key) {
    CCMenuItem* button =
        addTextBtn(addMenu<MyMenu>(row, 10), {0, {"c68", 3}, key, {432, RowMiddle}, Cream, 16}, pressed);
    button->setScale(0.8f);
    return button;
}
CCMenuItem* ActivityRows::addLargeClaim(CCNode* row, const char* key, bool isEnabled, Callback<CCObject*> pressed) {
    CCMenuItem* button = addTextBtn(addMenu<MyMenu>(row), {0, {"c68", 3}, key, {420, RowMiddle}, Cream}, pressed);
    button->setEnabled(isEnabled);
    return button;
}
CCMenuItem* ActivityRows::addIconButton(CCMenu* menu, CCPoint at, float side, Callback<CCObject*> pressed) {
    auto* square = make<CCSprite>();
    // Without a picture the sprite has no size, and the button would have no area to touch.
    square->setContentSize({side, side});
    return add(menu, make<CCMenuItemSprite>(square, nullptr, nullptr, std::move(pressed)), at, 1);
}
void ActivityRows::markClaimed(CCMenuItem* button) {
    getTextBtnLabel(button)->setString(game_str("allactivity.isget"));
    button->setEnabled(false);
}

namespace {

class DiscountRows : public ActivityRows {
public:
    explicit DiscountRows(allActivityDialog& hub) : ActivityRows(hub, 183) {}

private:
    void addRows() override {
        int line = 0;
        for (const auto& [id, discount] : G::s_activityIdAndDiscount) {
            if (id < 0 || !discount.first) continue;
            const std::string text =
                game_str(numberedKey("activity.label.discount.%d.1", id), 100 - int64_t(discount.second));
            // The line number rises only for discounts that are shown, so skipped entries leave no
            // gap. The text gets the rest of 100: a stored 20 appears as 80.
            addLabel(m_rows, to_str(++line) + text, {7, -m_height - 10}, Green, AlignLeft, 18);
            m_height += 20;
        }
    }
};

}  // namespace

ActivityRows* makeDiscountRows(allActivityDialog& hub) { return make<DiscountRows>(hub); }
