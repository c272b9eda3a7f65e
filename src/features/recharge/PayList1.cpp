#include "features/recharge/PayList1.h"

#include "features/recharge/PayWindow.h"
#include "ui/CCDialogViewUiExt.h"

namespace {
class PayAmountRows : public CCDialogViewUiExt {
public:
    PayAmountRows(CCPoint top, std::vector<std::string> captions, Callback<int> chosen)
        : m_top(top), m_captions(std::move(captions)), m_chosen(std::move(chosen)) {}

private:
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), m_top);
        int row = 0;
        for (const std::string& caption : m_captions) {
            auto* button = addTextBtn(menu, {row, "c71", "", {0, float(-30 - 50 * row)}, PayWindow::TextColor, 21});
            getTextBtnLabel(button)->setString(caption);
            ++row;
        }
        return {0, float(50 * row + 30)};
    }
    void OnClick(int row) override { m_chosen(row); }

    const CCPoint m_top;
    const std::vector<std::string> m_captions;
    const Callback<int> m_chosen;
};
}  // namespace

PayList1::PayList1(const CCRect& box, std::vector<std::string> captions, Callback<int> chosen) : m_box(box) {
    const float centre = box.origin.x + box.size.width / 2;
    const CCSprite* frame = addSprite(this, "UI/a/a363.png", {centre - 2, box.origin.y + 10}, TopMiddle);
    const float height = frame->getContentSize().height - 20;
    m_view = {{box.origin.x, box.origin.y - height}, {box.size.width, height}};
    const auto choose = [this, chosen](int row) {
        chosen(row);
        removeFromParent();
    };
    addList(make<PayAmountRows>(CCPoint{centre - 20, m_view.origin.y - 40}, std::move(captions), choose), m_view.origin,
            m_view.size);
}

// A tap beside the list also reaches the form, but a tap on the field that opens the list doesn't. Otherwise the list
// would open again.
bool PayList1::ccTouchBegan(CCTouch* touch) {
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    if (m_view.contains(at)) return true;
    const bool isOnBox = m_box.contains(at);
    removeFromParent();
    return isOnBox;
}
