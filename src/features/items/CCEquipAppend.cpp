#include "features/items/CCEquipAppend.h"

#include <algorithm>

#include "config/lookups/skills.h"
#include "features/items/CCAttStoneSynthesisDialog.h"
#include "features/items/IntensifyItemScroll.h"
#include "net/messages/generals.h"
#include "state/EffectType.h"
#include "state/fightForce.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

CCEquipAppend::CCEquipAppend(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices)
    : SmithyPage(items, card, notices) {
    const float x = m_size.width / 2;
    addSlot(PieceSlot, {x - 50, 315});
    addTextBtn(m_menu, {Synthesis, {"c47", 3}, "dialog.attStone.text3", {x + 50, 315}, Sand});
    static constexpr const char* keys[] = {"dialog.intensify.bjshi", "dialog.intensify.fjshi",
                                           "dialog.intensify.jsshi"};
    for (int i = 0; i < 3; ++i)
        m_attributes[size_t(i)] = addTextBtn(m_menu, {FirstAttribute + i,
                                                      {"c77_1_1.png", "c77_1_2.png", "c77_1_2.png"},
                                                      keys[i],
                                                      {x, 220 - 50 * float(i)},
                                                      Cream,
                                                      16});
    m_rebuildButton = addTextBtn(m_menu, {Rebuild, "c47", "dialog.intensify.text14", {x, 50}, Cream});
    m_updateButton = addTextBtn(m_menu, {Update, "c47", "dialog.intensify.text16", {x, 50}, Cream});
    show(m_updateButton, false);
    OnClick(FirstAttribute);
    await({S_2_C_BUY_BUSSINESS_MAN}, &CCEquipAppend::showStones, EachTime);
}

bool CCEquipAppend::isChanged() const {
    return std::ranges::any_of(m_info.results,
                               [](double change) { return change != Packet_S2C_LoadRebuildInfo::NoResult; });
}
void CCEquipAppend::tellToDecide() const { refuse("dialog.intensify.appendError2", "0xffff00"); }
CCXMLData CCEquipAppend::stoneFor(size_t attribute) const {
    const ItemStore::Details* details = ItemStore::findDetails(m_slots[0]->held());
    const int value = details ? int(details->attrValues[attribute]) : 0;
    return details ? CCDataTools::getAttStoneInfoByTypeAndNum(EffectType::FirstExtra + int(attribute), value)
                   : CCXMLData();
}

void CCEquipAppend::updateInfo() {
    SmithyPage::updateInfo();
    showStones();
    show(m_rebuildButton, !isChanged());
    show(m_updateButton, isChanged());
}
void CCEquipAppend::showStones() {
    for (size_t i = 0; i < 3; ++i)
        if (const CCXMLData stone = stoneFor(i))
            getTextBtnLabel(m_attributes[i])
                ->setString(stone.text("name") + "  " +
                            to_str(CCAttStoneSynthesisDialog::getAttStoneNumById(stone.number("ident"))));
}
void CCEquipAppend::showPiece(uint32_t uniqueId) {
    m_card->updateInfosExt({this, &CCEquipAppend::updateCallback}, uniqueId, true, false);
    // If the details are missing, `m_card` has just requested them. Show the stones when the details arrive.
    if (!ItemStore::findDetails(uniqueId))
        when([uniqueId] { return ItemStore::findDetails(uniqueId) != nullptr; }, &CCEquipAppend::showStones, Quietly);
}

void CCEquipAppend::OnClick(int tag) {
    if (tag >= FirstAttribute && tag < FirstAttribute + 3) {
        constexpr int tickTag = 1004;
        m_attributes[m_attribute]->removeChildByTag(tickTag);
        m_attribute = size_t(tag - FirstAttribute);
        for (CCMenuItem* button : m_attributes) button->setEnabled(button->getTag() != tag);
        CCNode* chosen = m_attributes[m_attribute];
        addSpriteFrame(chosen, "d725.png", {20, middle(chosen).y})->setTag(tickTag);
        return;
    }
    switch (tag) {
        case Rebuild: return rebuildEQ();
        case Update: return updateCallback();
        case Synthesis: addToScene(make<CCAttStoneSynthesisDialog>(), 100); return;
        default: SmithyPage::OnClick(tag);
    }
}

void CCEquipAppend::rebuildEQ() {
    if (isBusy()) return refuse("dialog.intensify.error1");
    const uint32_t uniqueId = m_slots[0]->held();
    if (uniqueId == 0) return toast(game_str("dialog.intensify.appendError"), Red);
    // If the request for the previous stone is unanswered, load the piece, because the server may have used the stone.
    if (m_raised) return reloadPiece(WithIndicator);
    const ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    if (!details) return;
    const CCXMLData stone = stoneFor(m_attribute);
    const std::string name = stone.text("name");
    if (!stone || int(details->attrValues[m_attribute]) >= G::mainLevel() - 90)
        return toast(game_str("dialog.intensify.error17", name), Red);
    const int id = stone.number("ident");
    if (CCAttStoneSynthesisDialog::getAttStoneNumById(id) == 0)
        return toast(game_str("dialog.intensify.appendError1", name), Red);
    request(Packet_C2S_RebuildEqAttStone{uint32_t(id)}, {S_2_C_REBUILD_EQUIPMENT_ATT_STONE}, &CCEquipAppend::rebuilt);
    m_raised = uniqueId;
    m_force = CCDataTools::resetFormationPower();
}
void CCEquipAppend::reloadPiece(Waiting how) {
    send(Packet_C2S_BuyBussinessMan());
    request(Packet_C2S_LoadSingleEquipmentInfo{std::exchange(m_raised, 0u)}, {S_2_C_LOAD_SINGLE_EQUIPMENT_INFO},
            &CCEquipAppend::updateInfo, how);
}
void CCEquipAppend::rebuilt() {
    // Ignore this answer if `reloadPiece` has already requested the new values.
    if (!std::exchange(m_raised, 0u)) return;
    const Packet_S2C_RebuildEqAttStone& answer = G::s_rebuildEqAttStone;
    const int attribute =
        CCDataTools::getAttStoneInfoById(int(answer.stoneId)).number("effectType") - EffectType::FirstExtra;
    if (answer.uniqueId != m_slots[0]->held() || attribute < 0 || attribute > 2) return;
    m_info.results[size_t(attribute)] = 1;
    auto& stones = G::s_attStone.stones;
    const auto used = std::ranges::find(stones, answer.stoneId, &Packet_S2C_BuyBussinessMan::Stone::stoneId);
    if (used != stones.end() && used->count > 0) --used->count;
    m_card->runRebuildAction();
    m_recastSound.play();
    updateInfo();
}
void CCEquipAppend::updateCallback() {
    if (m_raised) reloadPiece(Quietly);
    if (!isVisible() || !isChanged()) return;
    const uint32_t uniqueId = G::s_rebuildEqAttStone.uniqueId;
    ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    for (size_t i = 0; i < 3; ++i) {
        const double change = std::exchange(m_info.results[i], m_info.NoResult);
        if (details && change > 0) ++details->attrValues[i];
    }
    updateInfo();
    tellForceChange(m_force);
}
