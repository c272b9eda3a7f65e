/*
 * Collects a type and a strength of investment from two drop-down lists, shows the price and sends
 * the order. Both choices live in G::currWorldDevType and G::currWorldDevStrength, so they outlast
 * the dialog. Picking an entry stores the choice and then calls RefreshData, which rebuilds the
 * rows from those globals. The dialog closes as soon as the order is sent and doesn't wait for the
 * answer.
 */
#include "features/nation/CWorldDevDialog.h"

#include "features/nation/CWorldInfoDialog.h"
#include "features/nation/Nation.h"
#include "net/messages/character.h"
#include "net/messages/world.h"
#include "state/nation_politics.h"
#include "state/rewards.h"
#include "ui/CCNoticeLayer.h"

using namespace Protocol;

static const Opens<CWorldDevDialog> NAMELESS;

static constexpr const char* developmentTypes[] = {"world.dev.business", "world.dev.produce", "world.dev.military"};
static constexpr const char* developmentStrengths[] = {"world.dev.developtype1", "world.dev.developtype2"};
// Strength 1 is paid in gold, anything else in silver. The bool also serves as the index into
// developmentStrengths.
static bool investsGold() { return G::currWorldDevStrength == 1; }

CWorldDevDialog::CWorldDevDialog(CWorldInfoDialog* city) : m_city(city) {
    addSprite(this, "UI/a/a331.png", {400, 240});
    addLabel(this, game_str("world.dev.dialog"), {400, 360}, Straw, 14);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 5);
    const std::array lists{
        addDropDown(developmentTypes, 296, 280, 1, 200, [this](int type) { G::currWorldDevType = type; }),
        addDropDown(developmentStrengths, 230, 230, 0.5f, 210, {this, &CWorldDevDialog::chooseStrength})};
    // Rows 0 and 1 each open the list with the same index. Row 2 shows the price and has no list,
    // so the loop skips the rest for it.
    for (size_t i = 0; i < m_rows.size(); ++i) {
        const CCPoint at{195, 330 - 50 * float(i)};
        m_rows[i].setSprite("UI/a/a169.png");
        m_rows[i].getPropertyName()->setColor({204, 255, 153});
        CCSprite* row = add(this, m_rows[i].getSprite(), at, 10 + int(i));
        if (i >= lists.size()) continue;
        m_rows[i].setPropertyName(game_str(i == 0 ? "world.dev.item" : "world.dev.strength"));
        addSpriteFrame(row, "d361.png", {row->getContentSize().width - 30, middle(row).y});
        // Lays a button with the row's own picture over the row, so a touch anywhere on it opens
        // or closes the list.
        Nation::addCornerButton(menu, {"UI/a/a169.png", "UI/a/a169.png"}, "", at,
                                [list = lists[i]] { list->setVisible(!list->isVisible()); });
    }
    Nation::addCornerButton(menu, {"c47", 3}, "comfirm", {230, 180}, {this, &CWorldDevDialog::invest});
    Nation::addCornerButton(menu, {"c47", 3}, "cancel", {460, 180}, {this, &Dialog::menuCloseCallback});
    m_notices = add(this, make<CCNoticeLayer>(), {}, 20);
    RefreshData();
}
CCNode* CWorldDevDialog::addDropDown(std::span<const char* const> keys, float top, float firstY, float scaleY, int z,
                                     Callback<int> chosen) {
    CCNode* list = add(this, make<CCNode>(), {}, z);
    list->setVisible(false);
    addSprite(list, "UI/a/a171.png", {310, top}, TopLeft)->setScaleY(scaleY);
    auto* menu = add(list, make<MyMenuNotPass>());
    for (int i = 0; i < int(keys.size()); ++i)
        addTextBtn(menu, {i, "c70", keys[size_t(i)], {365, firstY - 50 * float(i)}, White}, [=, this] {
            // Runs before RefreshData, which reads the globals that chosen sets. If chooseStrength
            // refuses, the global is unchanged and the row keeps the old strength.
            list->setVisible(false);
            chosen(i);
            RefreshData();
        })->setAnchorPoint(TopLeft);
    return list;
}

void CWorldDevDialog::chooseStrength(int strength) {
    // Gold needs both a main level of at least 181 and a VIP level of at least 8; missing either
    // one is enough to refuse.
    if (strength == 1 && (G::mainLevel() <= 180 || G::charInfo.vipLevel <= 7)) return refuse("world.dev.error1");
    G::currWorldDevStrength = strength;
}
void CWorldDevDialog::RefreshData() {
    // As size_t, a negative type becomes huge, so the one comparison below catches it too and
    // leaves the row empty.
    const auto type = size_t(G::currWorldDevType);
    m_rows[0].setPropertyValue(type < std::size(developmentTypes) ? game_str(developmentTypes[type]) : "");
    m_rows[1].setPropertyValue(game_str(developmentStrengths[investsGold()]));
    m_rows[2].setPropertyName(game_str(investsGold() ? "world.dev.needMoney1" : "world.dev.needMoney"));
    m_rows[2].setPropertyValue(to_str(CCDataTools::CalCityDevelopMoney(G::currWorldDevStrength)));
}
void CWorldDevDialog::invest() {
    // Having exactly the price is enough. On too little money the dialog stays open, so the player
    // can pick another strength.
    if (int64_t(investsGold() ? G::charInfo.gold : G::charInfo.silver) <
        CCDataTools::CalCityDevelopMoney(G::currWorldDevStrength))
        return m_notices->showMsg(investsGold() ? "error.train.error3" : "error.train.error2", "0xff0000", {400, 240});
    const Packet_C2S_WorldInvest investment{G::charInfo.worldId, uint8_t(G::currWorldDevType),
                                            uint8_t(G::currWorldDevStrength)};
    // Asking through the city dialog lets its allowDeveloping see the pending request and keep the
    // button disabled until developed handles the answer.
    if (m_city)
        m_city->request(investment, {S_2_C_INVEST_RES});
    else
        send(investment);
    menuCloseCallback();
}
