#include "features/rewards/CCSevenLoginDialog.h"

#include "config/numberedKey.h"
#include "features/rewards/CCSevenLoginScrollView.h"

static const Opens<CCSevenLoginDialog> NAMELESS;

static constexpr const char* TextKey = "seven.login.text%d";

CCSevenLoginDialog::CCSevenLoginDialog() {
    buildWith({"UI/a/a592.png", "UI/a/a603.png", "UI/a/a604_1_1.png", "UI/a/a604_2_1.png", "UI/a/a604_3_2.png",
               "UI/a/a604_1_2.png", "UI/a/a604_2_2.png", "UI/a/a604_3_1.png", "UI/a/a608_10.png", "UI/a/a219.png"},
              {this, &CCSevenLoginDialog::init});
}
void CCSevenLoginDialog::init() {
    CCSprite* panel = addSprite(this, "UI/a/a592.png", {400, 240});
    const CCPoint half = middle(panel);
    addSprite(panel, "UI/a/a603.png", {half.x, 5}, BottomMiddle);
    addLabel(panel, game_str("seven.login.text1"), {half.x, 2 * half.y - 20}, Amber, 24);
    addSpriteFrame(panel, "d917.png", {568, 400});
    static constexpr Caption captions[] = {{"seven.login.text2", {568, 360}, Amber, AlignCentre, 18},
                                           {"seven.login.text3", {568, 330}, Amber, AlignCentre, 18},
                                           {"seven.login.text4", {568, 310}, Amber, AlignCentre, 18},
                                           {"seven.login.text5", {568, 275}, Red, AlignCentre, 18}};
    addCaptions(panel, captions);

    m_generals = add(panel, make<MyTouchEventMenu>(), {}, 1);
    const Callback<CCObject*> held{this, &CCSevenLoginDialog::showGeneral};
    addTextBtn(m_generals, {0, {"UI/a/a604_2_1.png", nullptr}, "", {65, 315}}, held);
    addTextBtn(m_generals, {1, {"UI/a/a604_1_1.png", nullptr}, "", {290, 315}}, held);
    addTextBtn(m_generals, {2, {"UI/a/a604_3_1.png", nullptr}, "", {170, 313}}, held);
    addTextBtn(add(panel, make<MyMenuNotPass>()), {0, "c52", "", half + CCPoint{350, 200}},
               {this, &CCSevenLoginDialog::menuCloseCallback});
    addList(make<CCSevenLoginScrollView>(), {5, 10}, {800, 235}, 10);
}

void CCSevenLoginDialog::showGeneral(CCObject* sender) {
    discard(m_card);
    if (!m_generals->getIsTouchBegin()) return;
    static constexpr struct {
        const char* portrait;
        int firstText;
    } cards[] = {{"UI/a/a604_2_2.png", 16}, {"UI/a/a604_1_2.png", 24}, {"UI/a/a604_3_2.png", 32}};
    const auto* button = static_cast<CCNode*>(sender);
    const auto& [portrait, firstText] = cards[button->getTag()];
    const auto text = [first = firstText](int line) { return game_str(numberedKey(TextKey, first + line)); };

    m_card = addSprite(this, portrait, button->getPosition() - CCPoint{0, middle(button).y + 12}, BottomMiddle, 10);
    CCSprite* frame = addSprite(m_card, "UI/a/a219.png", {middle(m_card).x + 10, 20}, TopLeft);
    addLabel(frame, text(0), {5, 82}, {255, 102, 0}, AlignLeft, 15);
    addLabel(frame, text(1), {5, 65}, White, AlignLeft, 15);
    addMultiLineLabel(frame, text(2), {265, 0}, {5, 59}, White, AlignLeft, 15, TopLeft);
    addLabel(frame, text(3), {5, 10}, {160, 32, 240}, AlignLeft, 15);
}
