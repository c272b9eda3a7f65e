/*
 * Shows the price and the refund for one piece of equipment and sends the player's choice to the
 * server. updateCost sets m_shown, m_cost and m_return, and the later checks rely on them, so it
 * must run whenever the selected piece or its level changes. A click goes through OnClick to
 * strengthen or degrade, which either refuse with a message or go on to act. The answer is read
 * from G::eqAct: acted reports it and then has the grid update its item.
 */
#include "features/items/IntensifyPanel.h"

#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "config/lookups/types.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Sound.h"
#include "features/items/IntensifyItemScroll.h"
#include "net/messages/ancient_city.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/equipment.h"
#include "state/ItemStore.h"
#include "state/PlayerQueries.h"
#include "state/smithy.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static constexpr int FirstLevelWithJade = 200;

IntensifyPanel::IntensifyPanel(IntensifyItemScroll* items, CCNoticeLayer* notices)
    : m_items(items), m_notices(notices) {
    addSprite(this, "UI/a/a199.png", {}, BottomLeft);
    m_costValue = addRow("dialog.intensify.upcost", 285);
    m_jadeValue = addRow("dialog.intensify.costJade", 240);
    m_returnValue = addRow("dialog.intensify.downget", 143);
    // The parent is the whole row, so its caption is hidden together with the number.
    m_jadeValue->getParent()->setVisible(false);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {Strengthen, "c48", "dialog.intensify.qh", {129, 190}, Cream});
    const Frames down{"c48_1.png", "c48_2.png", "c47_3.png"};
    m_degradeAllButton = addTextBtn(menu, {DegradeAll, down, "dialog.intensify.yjjj", {69, 96}, Cream});
    m_degradeButton = addTextBtn(menu, {Degrade, down, "dialog.intensify.jj", {189, 96}, Cream});
}
CCLabelBMFont* IntensifyPanel::addRow(const char* key, float y) {
    CCSprite* row = addSprite(this, "UI/a/a202.png", {getChildren().front()->getContentSize().width / 2, y});
    addLabel(row, game_str(key), {37, middle(row).y}, White, 15);
    return add(row, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {130, middle(row).y});
}

void IntensifyPanel::updateCost(uint32_t uniqueId) {
    const ItemData* piece = ItemStore::find(uniqueId);
    const ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    // 0 means that the piece or its details are unknown. The early return then leaves m_cost and
    // m_return at their old values, so they count only while m_shown isn't 0.
    m_shown = piece && details ? uniqueId : 0;
    if (m_shown == 0) return;
    const CCXMLData item = CCDataTools::getItemInfo(piece->itemId);
    const int level = details->strengthenLevel, quality = item.number("qualityType");
    float cost = CCDataTools::getStrengtheningCost(item, level);
    // The doubled price also goes into the refund from quality 6 on: without discounts, 1000
    // becomes a cost of 2000 and a refund of 1600.
    if (level >= FirstLevelWithJade) cost += cost;
    // Each pass takes 5% off the price that the pass before has left. From quality 7 on, a price
    // of 1000 falls to 950 above main level 200, and to 902.5 above 300.
    for (const int discountLevel : {200, 300})
        if (quality > 6 && G::mainLevel() > discountLevel) cost = float(cost - cost * 0.05);
    // The conversion cuts off the fraction, so 902.5 is shown and checked as 902.
    m_cost = uint32_t(cost);
    // Up to quality 5, the player gets back the undoubled price of his last step. From quality 6 on, he gets 80% of the
    // price of the next step.
    m_return = uint32_t(quality <= 5 ? CCDataTools::getStrengtheningCost(item, level - 1) : cost * 0.8f);

    m_costValue->setString(to_str(m_cost));
    m_returnValue->setString(to_str(m_return));
    // The number of jades equals the level to be reached, 201 for a piece at level 200. The check
    // in strengthen must agree with it.
    m_jadeValue->setString(to_str(level + 1));
    m_jadeValue->getParent()->setVisible(level >= FirstLevelWithJade);
    // Level 1 is the lowest, so there is nothing to give back.
    m_returnValue->setVisible(level > 1);
    for (CCMenuItem* button : {m_degradeButton, m_degradeAllButton}) button->setEnabled(level > 1);
}

void IntensifyPanel::refuse(const char* key) { m_notices->showMsg(key, "0xff0000", {490, 200}); }
void IntensifyPanel::OnClick(int action) {
    const ItemStore::Details* details = ItemStore::findDetails(m_shown);
    // While an answer is under way, the level and the price may be about to change, so further
    // clicks are ignored.
    if (!details || m_items->isLoading() || isAsking(S_2_C_EQUIPMENT_ACTION)) return;
    action == Strengthen ? strengthen(details->strengthenLevel) : degrade(Action(action), details->strengthenLevel);
}
void IntensifyPanel::strengthen(int level) {
    if (m_cost > G::charInfo.silver) return refuse("dialog.intensify.error2");
    // The building must be above the piece's present level: a piece at level 50 needs a Storehouse
    // of level 51.
    if (G::buildingLevel(Building::Storehouse) <= level) return refuse("dialog.intensify.error5");
    if (level < FirstLevelWithJade) return act(Strengthen, m_shown);
    if (G::clientOrangeNum <= level) return refuse("superbusiness.orangelack");
    // The id is copied because another piece may be shown by the time the player confirms. The
    // second function given to whilePriced goes back through OnClick, so all checks run again with
    // the current values.
    askOnce(CostNotice::JadeStrengthening, [this, uniqueId = m_shown] { act(Strengthen, uniqueId); })
        ->setStr(game_str("dialog.intensify.equip200up", m_cost, level + 1))
        ->whilePriced([this] { return m_cost; }, [this] { OnClick(Strengthen); });
}
void IntensifyPanel::degrade(Action action, int level) {
    if (m_return > silverRoom()) return refuse("dialog.intensify.error3");
    if (level <= 1) return refuse("dialog.intensify.error7");
    // OnClick has just found these details, which is why the pointer can be dereferenced without a
    // test.
    if (ItemStore::isLocked(*ItemStore::findDetails(m_shown))) return refuse("eq.locking.error1");
    if (action == Degrade) return act(Degrade, m_shown);
    // Only the step down through all levels needs a confirmation; a single step is sent at once.
    ask(game_str("dialog.intensify.text19"), [this, uniqueId = m_shown] { act(DegradeAll, uniqueId); });
}

void IntensifyPanel::act(Action action, uint32_t uniqueId) {
    // The piece may have left the storage while a confirmation was open.
    if (!ItemStore::find(uniqueId)) return;
    request(Packet_C2S_EquipmentAction{uniqueId, action, 0, action == Strengthen}, {S_2_C_EQUIPMENT_ACTION},
            &IntensifyPanel::acted, Quietly);
    tellForceChange();
}
void IntensifyPanel::acted() {
    const Packet_S2C_EquipmentAction& answer = G::eqAct;
    const ItemData* piece = ItemStore::find(answer.uniqueId);
    const CCXMLData item = piece ? CCDataTools::getItemInfo(piece->itemId) : CCXMLData();
    // An empty entry counts as false. If the piece is gone, there is neither a message nor an
    // update.
    if (!item) return;
    tellResult(item);
    // This is sent after a failed attempt too.
    if (answer.action == Strengthen) send(Packet_C2S_Show_jades_num());
    m_items->updateItem();
}
void IntensifyPanel::tellResult(const CCXMLData& item) {
    const Packet_S2C_EquipmentAction& answer = G::eqAct;
    const bool isUp = answer.action == Strengthen, isDone = answer.result == 0;
    const std::string name = "[" + item.text("name") + "]",
                      nameColor = CCDataTools::getQualityColor(item.number("qualityType"));
    const char* done = isUp ? "dialog.intensify.text3" : "dialog.intensify.text6";
    m_notices->Intensify(isUp ? "dialog.intensify.text2" : "dialog.intensify.text5",
                         isDone ? done : "dialog.intensify.text4", name, isDone ? "0x33cc00" : "0xff0000", nameColor);
    if (isUp) Sound::playEffect(isDone ? "Sound/16-Strengthen1.mp3" : "Sound/17-Strengthen2.mp3");
    // The amount comes from the server's answer, not from m_return, which holds just the estimate
    // for one step.
    if (!isUp && isDone)
        m_notices->Intensify("dialog.intensify.text20", "dialog.intensify.text21", to_str(answer.silver), "0x33cc00",
                             "0xFFFFFF");
}
