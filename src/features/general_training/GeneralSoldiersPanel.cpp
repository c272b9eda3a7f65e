/*
 * Shows a general's two soldier types, lets the player decide which one he fights with, and opens
 * the panel that strengthens them. updateGeneralSoldiers() sets the general and the selected
 * place, and showSoldiers() hands both types to the base class. That calls choose(), which ends in
 * showUse(), where the state of the two buttons is decided. Server messages enter this chain again
 * at showSoldiers() or showUse(). While G::g_reinforcedMenu is false, taps here do nothing.
 */
#include "features/general_training/GeneralSoldiersPanel.h"

#include "config/lookups/entries.h"
#include "features/general_training/GeneralReinforcedPanel.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "state/general_training.h"
#include "state/ownGeneral.h"

GeneralSoldiersPanel::GeneralSoldiersPanel()
    : SoldierTypesPanel({.back = "UI/a/a224.png",
                         .title = "dialog.general.soldierpanel.title",
                         .first = {75, 140},
                         .second = {190, 140},
                         .description = {135, 30},
                         .category = {360, 190},
                         .grades = {306, 160},
                         .gradeStep = {108, -30}}) {
    const Frames frames{"c47", 3};
    m_defaultButton = addTextBtn(m_menu, {SetDefault, frames, "dialog.general.soldierpanel.default", {425, 40}, Cream});
    // Shares its place with the other button. showUse() shows it just for the type in use, for
    // which the other button is disabled.
    m_strengthenButton =
        addTextBtn(m_menu, {Strengthen, frames, "dialog.general.soldierpanel.streng", {425, 40}, Cream});
    show(m_strengthenButton, false);
    // Among other changes, this message tells which soldiers a general leads now.
    await({S_2_C_UPDATE_GENARALINFO}, &GeneralSoldiersPanel::showUse, EachTime);
    for (const uint32_t changed : {S_2_C_REINFORCED_SOLDIER, S_2_C_TRANSFER_SOLDIER_RES, S_2_C_REBUILD_SOLDIER_RES})
        await({changed}, &GeneralSoldiersPanel::showSoldiers, EachTime);
}

void GeneralSoldiersPanel::updateGeneralSoldiers(uint32_t generalId) {
    // If the player has selected another general, select the soldiers that this one uses. Otherwise keep the selection.
    if (const auto* general = ownGeneral(generalId); general && generalId != m_generalId)
        m_shownPlace = general->battleSoldierType == general->soldierType1 ? 0 : 1;
    // Must follow the comparison above, which needs the previous id.
    m_generalId = generalId;
    if (m_reinforcedPanel) m_reinforcedPanel->UpdateReinforcedPanel(generalId);
    showSoldiers();
}
void GeneralSoldiersPanel::showSoldiers() {
    auto* general = ownGeneral(m_generalId);
    if (!general) return;
    // Must be settled before showTypes(), because that call runs showUse(), which reads it. One
    // type above level 3 is enough: levels 3 and 4 give true, 3 and 3 give false.
    m_canStrengthen = false;
    for (const uint32_t type : {general->soldierType1, general->soldierType2})
        m_canStrengthen |= CCDataTools::getSoldierInfo(int(type)).number("level") > 3;
    showTypes(general->soldierType1, general->soldierType2, m_shownPlace);
}
void GeneralSoldiersPanel::choose(CCMenuItem* button) {
    // The base class sets m_shownType, which showUse() compares with the type in use, so it goes
    // first.
    SoldierTypesPanel::choose(button);
    showUse();
}
void GeneralSoldiersPanel::showUse() {
    auto* general = ownGeneral(m_generalId);
    const bool isInUse = general && general->battleSoldierType == m_shownType;
    m_defaultButton->setEnabled(!isInUse);
    show(m_strengthenButton, isInUse && m_canStrengthen);
}

void GeneralSoldiersPanel::OnClick(int tag) {
    if (!G::g_reinforcedMenu) return;
    if (tag == SetDefault)
        return request(Protocol::Packet_C2S_SetGenaralBattleSoldier{m_generalId, m_shownType},
                       {S_2_C_UPDATE_GENARALINFO});
    m_reinforcedPanel =
        add(getParent(), make<GeneralReinforcedPanel>(m_generalId, Callback<>(this, &GeneralSoldiersPanel::onCancel)),
            {143, 11}, 13);
    G::g_reinforcedMenu = false;
}
void GeneralSoldiersPanel::onCancel() {
    // updateGeneralSoldiers() passes each new id on through this pointer, so it must not outlast
    // the panel.
    m_reinforcedPanel = nullptr;
    G::g_reinforcedMenu = true;
    showSoldiers();
}
