#include "features/general_soul/CAutoAttackDialog.h"

#include "net/messages/character.h"
#include "ui/AmountInput.h"

int64_t prayerGold() { return G::s_getDiscountedValue(8, 10); }

CAutoAttackDialog::CAutoAttackDialog(Callback<int> confirmed, AutoAttackMode mode, const std::string& title)
    : m_confirmed(std::move(confirmed)) {
    constexpr ccColor3B khaki{198, 195, 117};
    dimScreen(180);
    addSprite(this, "UI/a/a145.png", {400, 240});
    addSprite(this, "UI/a/a318.png", {290, 280});
    addLabel(this, title, {400, 362}, {241, 242, 146}, 13);
    addLabel(this, game_str("politics.autoattackprompt"), {400, 330}, Cream, 18);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    addTextBtn(menu, {Confirm, "c48", "seatrade.sure", {288, 160}, khaki});
    addTextBtn(menu, {Cancel, "c47", "seatrade.nosure", {518, 160}, khaki});

    m_count = addAmountInput(this, {.most = InitExplain(mode)}, {this, &CAutoAttackDialog::UpdateExplain});
    m_count->addField(
        this, {.at = {168, 265}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26, .most = 10}, khaki,
        2);
    m_count->addSteps(menu, {464, 280}, {542, 280});
    m_count->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", {624, 280}, khaki});
    m_count->set(1);
}

int32_t CAutoAttackDialog::InitExplain(AutoAttackMode mode) {
    const auto& player = G::charInfo;
    const struct {
        int64_t stock, price, shownPrice;
        float x;
        ccColor3B color;
        const char *afterCost, *afterCount;
    } modes[] = {
        {player.souls, 100, 100, 300, {0, 204, 255}, "politics.autoattacktext1_1", "politics.autoattacktext1_2"},
        // Silver is told in ten thousands.
        {player.silver, SacrificeSilver, 20, 200, Yellow, "politics.autoattacktext2_1", "politics.autoattacktext2_2"},
        {player.gold,
         prayerGold(),
         prayerGold(),
         200,
         {255, 102, 0},
         "politics.autoattacktext3_1",
         "politics.autoattacktext3_2"},
    };
    const auto& terms = modes[mode];
    m_costPerAttack = terms.shownPrice;
    const char* const keys[] = {"politics.autoattacktext", nullptr, terms.afterCost, nullptr, terms.afterCount};
    for (size_t i = 0; i < m_explanation.size(); ++i)
        m_explanation[i] = addLabel(this, keys[i] ? game_str(keys[i]) : "", {terms.x, 210},
                                    keys[i] ? Cream : terms.color, AlignLeft, 18);
    return int32_t(std::min<int64_t>(terms.stock / std::max<int64_t>(terms.price, 1), INT32_MAX));
}

void CAutoAttackDialog::UpdateExplain(int count) {
    m_explanation[1]->setString(to_str(count * m_costPerAttack));
    m_explanation[3]->setString(to_str(count));
    CCPoint at = m_explanation[0]->getPosition();
    for (CCLabel* label : m_explanation) {
        label->setPosition(at);
        at.x += label->getContentSize().width;
    }
}

void CAutoAttackDialog::OnClick(int tag) {
    if (tag == Confirm) m_confirmed(m_count->value());
    menuCloseCallback();
}
