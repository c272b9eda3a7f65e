/*
 * Builds the form for an automatic awakening and collects the choices in `m_plan`. The tag of a
 * check box says what it sets: `OnClick` stores a mode tag directly as the mode, while the two
 * option tags switch a flag each. `sureCallback` hands the plan to the start callback only if it
 * has a count and a mode.
 */
#include "features/school/awakening/OneKeyTrainAwakeLayer.h"

#include "features/school/awakening/Awakening.h"
#include "ui/CheckBox.h"
#include "ui/TextFieldTTFDefaultTest.h"

OneKeyTrainAwakeLayer::OneKeyTrainAwakeLayer(Callback<AwakenPlan> start) : m_start(std::move(start)) {
    using Awakening::addLeft;
    constexpr ccColor3B orange{255, 102, 0};
    CCSprite* panel = addSprite(this, "UI/a/a378.png", {400, 240}, Middle, 1);
    m_menu = add(panel, make<MyMenuNotPass>(), {}, 2);
    // The label is a child of its box and shrinks with it, so its size of 23 appears as about 16.
    const auto addOption = [this](int tag, const char* key, float y, ccColor3B color) {
        CCMenuItem* box = addCheckBox(*this, m_menu, {tag, {"c206_1.png", "c206_1.png"}, "", {40, y}});
        box->setScale(0.7f);
        addLeft(*this, box, game_str(key), {250, middle(box).y}, 400, color, 23);
    };
    addLeft(*this, panel, game_str("wifeandson.awaken.text46"), {125, 375}, 200, {244, 231, 129}, 20);
    addOption(AwakenPlan::First, "wifeandson.awaken.text56", 350, White);
    addOption(AwakenPlan::Best, "wifeandson.awaken.text47", 320, White);
    addOption(AwakenPlan::GoodOrBest, "wifeandson.awaken.text48", 290, White);
    addLeft(*this, panel, game_str("wifeandson.awaken.text49"), {125, 260}, 200, orange, 20);
    addOption(Skill, "wifeandson.awaken.text50", 235, Yellow);
    addLeft(*this, panel, game_str("wifeandson.awaken.text51"), {125, 205}, 200, orange, 20);
    addOption(Rebuilding, "wifeandson.awaken.text52", 180, Yellow);
    addLeft(*this, panel, game_str("wifeandson.awaken.text53"), {223, 140}, 400, White, 20);
    CCSprite* input = addSprite(panel, "UI/a/a618.png", {middle(panel).x, 100}, Middle, 1);
    m_count = addTextField(input,
                           {.at = middle(input),
                            .touchArea = {0, 0, 300, 30},
                            .placeholder = game_str("area.input.prompt"),
                            .size = 24,
                            .most = 10,
                            .digitsOnly = true},
                           nullptr, 2);
    m_count->getField()->setColor({198, 195, 117});
    addTextBtn(m_menu, Awakening::button({"c47", 3}, "wifeandson.awaken.text54", {100, 35}),
               [this] { sureCallback(); });
    addTextBtn(m_menu, Awakening::button({"c47", 3}, "wifeandson.awaken.text55", {240, 35}),
               [this] { menuCloseCallback(); });
}

void OneKeyTrainAwakeLayer::OnClick(int tag) {
    // The two options are independent, and a second tap clears them again.
    if (tag >= Skill) {
        bool& takes = tag == Skill ? m_plan.takesSkill : m_plan.takesRebuilding;
        return tick(m_menu->getChildByTag(tag), takes = !takes);
    }
    // The modes exclude each other, so the old tick goes first. Tapping the chosen mode again
    // clears and sets the same tick, and a mode once chosen cannot be unset. A mode of 0 means
    // that none has been chosen yet.
    if (m_plan.mode) tick(m_menu->getChildByTag(m_plan.mode), false);
    tick(m_menu->getChildByTag(m_plan.mode = tag), true);
}

void OneKeyTrainAwakeLayer::sureCallback() {
    // Ten digits can exceed an `int32_t`, so 9999999999 is cut to 2147483647 before the
    // conversion. An empty field gives 0 and is refused below.
    m_plan.count = int32_t(std::min<long long>(std::atoll(m_count->getText().c_str()), INT32_MAX));
    if (m_plan.count < 1) return refuse("wifeandson.awaken.text57");
    if (!m_plan.mode) return refuse("wifeandson.awaken.text58");
    // Called before the removal, which may destroy this layer and its plan.
    m_start(m_plan);
    removeFromParent();
}
