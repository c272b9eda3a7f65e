/*
 * Lays out one general's portrait, rows and buttons once, then refills them whenever `show`
 * receives new details. A touch on the skill, growth or soldier item places the matching tip
 * beside the finger, and the end or cancellation of the touch hides it again. The same class
 * serves two variants: `isInSea` picks another background and adds the row for the level at sea.
 */
#include "features/general_panels/CCGeneralInfoPanel.h"

#include <algorithm>

#include "features/general_panels/GeneralDetails.h"
#include "features/general_panels/GeneralTips.h"
#include "net/messages/generals.h"
#include "state/general_training.h"
#include "ui/Captions.h"
#include "ui/Dialog.h"

static const Opens<CCGeneralInfoPanel> NAMELESS{[] {
    add(addToScene(make<Dialog>()), make<CCGeneralInfoPanel>(true), {300, 40})->updateGeneralInfo(1);
}};

CCGeneralInfoPanel::CCGeneralInfoPanel(bool atSea, CCDialogBase1* owner) : GeneralView(owner), isInSea(atSea) {
    setTouchEnabled(true);
    const CCSize size = addSprite(this, isInSea ? "UI/a/a189.png" : "UI/a/a109.png", {}, BottomLeft)->getContentSize();
    const float middle = size.width / 2;
    addLabel(this, game_str("general.info"), {middle, size.height - 10}, colorOfText("eq.iteminfo"), 15);
    addPortrait(add(this, make<MyMenu>()), {middle, size.height - 90});

    addRows(this, {middle, size.height - 140}, "general.info.label%d",
            {{&CCGeneralInfoPanel::m_name, White},
             {&CCGeneralInfoPanel::m_leader, {55, 240, 0}},
             {&CCGeneralInfoPanel::m_strength, Leaf},
             {&CCGeneralInfoPanel::m_intellect, Leaf},
             {&CCGeneralInfoPanel::m_soldiers, White},
             {&CCGeneralInfoPanel::m_occupation, White},
             {&CCGeneralInfoPanel::m_skill, SkillBlue}});
    if (isInSea) addSeaLevel("");

    auto* buttons = add(this, make<MyMenuNotPass>(), {}, 5);
    // The handlers are inherited, so `&CCGeneralInfoPanel::showCallback` is a pointer to a member
    // of `GeneralView`. The target is cast to that base to match.
    const auto addButton = [&](const Frames& frames, const char* key, CCPoint at, ccColor3B color, auto pressed) {
        return addTextBtn(buttons, {0, frames, key, at, color, 16}, {static_cast<GeneralView*>(this), pressed});
    };
    const float low = size.height - 137;
    m_showButton = addButton("c223", "eq9", {middle + 30, low}, Yellow, &CCGeneralInfoPanel::showCallback);
    m_decomposeButton = addButton("c299", "dialog.decompose.text27", {middle - 30, low}, White,
                                  &CCGeneralInfoPanel::decompositionCallback);
    // Must come last. Otherwise the button "Show" could cover this one, and take its taps.
    m_epiphanyButton =
        addButton("c242", "", {size.width - 20, size.height - 130}, White, &CCGeneralInfoPanel::epiphqnyCallback);
    // The `::` is needed because the member function `show` would otherwise hide the global one.
    for (CCMenuItem* button : {m_epiphanyButton, m_showButton, m_decomposeButton}) ::show(button, false);

    addShowArea(this, {17, 5});
    m_skillTip = add(this, make<TextTip>(), {}, 15);
    addTips(this);
}

void CCGeneralInfoPanel::show(const GeneralDetails& general) {
    GeneralView::show(general);
    if (m_generalId) addGrade(general);
    m_skillTip->setText(general.skillText());
    // A general without an `own` record gets an empty text, which clears the level left by the
    // general shown before.
    if (isInSea) addSeaLevel(general.own ? to_str(general.own->seaLevel) + game_str("dialog.reward.text3") : "");
}

// Explanations beside the finger. They appear further left if they would cross the right edge of the screen.

void CCGeneralInfoPanel::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }
bool CCGeneralInfoPanel::ccTouchBegan(CCTouch* touch) {
    constexpr float screen = 800, gap = 50;
    if (!G::g_reinforcedMenu) return true;
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    const float left = inDesignPoints(touch->getLocation()).x;
    // This only works if the menu has already marked its item as selected when the layer receives
    // the touch.
    if (m_skillItem->isSelected()) {
        // A skill tip that is too wide slides left by just the surplus. With the finger at 600 and
        // a width of 200, it would end at 850, so it moves back by 50.
        const float surplus = std::max(0.f, left + gap + m_skillTip->width() - screen);
        m_skillTip->setPosition({at.x + gap - surplus, at.y + 30});
        m_skillTip->setVisible(true);
        return true;
    }
    CCNode* tip = iconItem->isSelected()        ? static_cast<CCNode*>(m_growthTip)
                  : m_SoldierItem->isSelected() ? static_cast<CCNode*>(m_soldierTip)
                                                : nullptr;
    if (!tip) return true;
    const float width = tip->getContentSize().width;
    // These tips flip to the other side of the finger instead of sliding. At 600 with a width of
    // 200, the tip starts 250 left of the finger.
    const bool fits = left + gap + width <= screen;
    tip->setPosition({fits ? at.x + gap : at.x - gap - width, at.y});
    tip->setVisible(true);
    return true;
}
void CCGeneralInfoPanel::hideTips() {
    GeneralView::hideTips();
    m_skillTip->setVisible(false);
}
