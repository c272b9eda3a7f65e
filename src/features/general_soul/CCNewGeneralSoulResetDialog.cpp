#include "features/general_soul/CCNewGeneralSoulResetDialog.h"

#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "net/messages/character.h"
#include "ui/disableUntilAnswered.h"

void CCNewGeneralSoulResetDialog::OnInit() {
    if (!CCNewGeneralSoulDialog::pThis) return Close();
    const SoulModel& model = CCNewGeneralSoulDialog::pThis->model;
    PauseOpener();

    if (!m_selected) m_selected = model.lastResetOption;
    m_shownPrice = price();
    const auto& [silver, gold] = m_shownPrice;
    const std::string cost =
        gold != 0 ? game_str("generalsoul.reset7", silver, gold) : game_str("generalsoul.reset10", silver);

    CCSprite* panel = addSpriteFrame(this, "xwh009.png", {400, 240});
    addMultiLineLabel(panel, game_str("generalsoul.reset1"), {410, 0}, {40, 310}, White, AlignLeft, 16, TopLeft);
    addLabel(panel, cost, {390, 110}, White, AlignLeft, 18);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addOptions(menu, model);
    m_reset = addTextBtn(menu, {Reset, "c47", "generalsoul.reset8", {300, 130}, White, 16});
    disableUntilAnswered(m_reset, S_2_C_GENERAL_SOUL_EQUIP_INFO);
    addTextBtn(menu, {Cancel, "c47", "generalsoul.reset9", {500, 130}, White, 16});
}

void CCNewGeneralSoulResetDialog::addOptions(CCMenu* menu, const SoulModel& model) {
    static constexpr std::pair<const char*, CCPoint> options[] = {
        {"generalsoul.reset2", {230, 305}}, {"generalsoul.reset3", {230, 260}}, {"generalsoul.reset4", {440, 260}},
        {"generalsoul.reset5", {230, 215}}, {"generalsoul.reset6", {440, 215}}, {"generalsoul.reset13", {440, 305}}};
    for (int i = 0; const auto& [key, at] : options) {
        CCMenuItem* box = addTextBtn(menu, {FirstOption + i, "d658", "", at});
        if (i == m_selected) box->selected();
        const std::string level = i == 0 ? "" : " LV" + to_str(model.beasts[size_t(i - 1)].level);
        addLabelBtn(menu, FirstOption + i, game_str(key) + level, at + CCPoint{i == 0 ? 60.f : 85.f, 0});
        ++i;
    }
}

void CCNewGeneralSoulResetDialog::OnClick(int tag) {
    if (tag == Cancel || !CCNewGeneralSoulDialog::pThis) return Close();
    if (tag == Reset) return reset();
    m_selected = tag - FirstOption;
    Refresh();
}

CCNewGeneralSoulResetDialog::Price CCNewGeneralSoulResetDialog::price() const {
    SoulModel now;
    now.parseSoulInfo();
    int64_t levels = 1;
    for (const SoulModel::Beast& beast : now.beasts) levels += beast.level;
    return {10 * levels * levels * G::mainLevel(),
            *m_selected == 0 ? 0 : 10 * now.beasts[size_t(*m_selected - 1)].level};
}
void CCNewGeneralSoulResetDialog::reset() {
    if (price() != m_shownPrice) return Refresh();
    if (m_shownPrice.silver > G::charInfo.silver) return refuse("generalsoul.reset11");
    if (m_shownPrice.gold > G::charInfo.gold) return refuse("generalsoul.reset12");
    CCNewGeneralSoulDialog::pThis->reset(*m_selected);
    disableUntilAnswered(m_reset, S_2_C_GENERAL_SOUL_EQUIP_INFO);
}
