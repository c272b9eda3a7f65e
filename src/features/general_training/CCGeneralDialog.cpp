#include "features/general_training/CCGeneralDialog.h"

#include "config/lookups/entries.h"
#include "engine/lastTouch.h"
#include "engine/Sound.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/general_training/CCRebuildDialog.h"
#include "features/general_training/GeneralRestructionPanel.h"
#include "features/general_training/GeneralSoldiersPanel.h"
#include "features/general_training/SuddenFightPanel.h"
#include "net/messages/character.h"
#include "net/messages/soldiers.h"
#include "state/CCDataUitls.h"
#include "state/general_training.h"
#include "state/generals.h"
#include "state/ownGeneral.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static const DialogTab<CCGeneralDialog> NAMELESS{Tab::Generals};
static constexpr const char* Sheets[] = {"Image/Anim/TransferSoldier.plist", "Image/Anim/ReinSuc.plist"};
static constexpr const char *TransferSound = "Sound/20-Reincarnation.mp3",
                            *ReincarnationSound = "Sound/19-Transfer.mp3";

enum { Reincarnate = 2, Transfer, Rebuild, ReincarnateForGold };

CCGeneralDialog::CCGeneralDialog() {
    G::g_reinforcedMenu = true;
    m_generalsPanel = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
    auto* soldiers = add(this, make<GeneralSoldiersPanel>(), {301, 195});
    auto* details = add(this, make<CCGeneralInfoPanelNew>(this), {143, 59}, 5);
    auto* reincarnations = add(this, make<GeneralRestructionPanel>(), {301, 11});
    m_generalsPanel->follow(
        [details, column = m_generalsPanel](uint32_t id) { details->updateGeneralInfo(id, true, column); });
    m_generalsPanel->follow({soldiers, &GeneralSoldiersPanel::updateGeneralSoldiers});
    m_generalsPanel->follow({reincarnations, &GeneralRestructionPanel::updateRestructionInfo});

    const bool mayPay = G::charInfo.vipLevel > 3;
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    addTextBtn(menu, {Reincarnate, "c47", "dialog.general.restruction", {602, mayPay ? 100.f : 75.f}, Cream});
    addTextBtn(menu, {Transfer, "c47", "dialog.general.upsoldier", {220, 35}, Cream});
    addTextBtn(menu, {Rebuild, "c47", "dialog.general.soldierpanel.rebuild", {602, 235}, Cream});
    if (mayPay) addTextBtn(menu, {ReincarnateForGold, "c48", "dialog.general.text6", {602, 50}, Cream});
    m_notices = add(this, make<CCNoticeLayer>());

    m_generalsPanel->loadGenerals();
}
void CCGeneralDialog::onEnter() {
    CCDialogBase1::onEnter();
    for (const char* sheet : Sheets) SpriteFrameCache::shared().addSheet(sheet);
}
void CCGeneralDialog::onExit() {
    // While the page for reinforcing soldiers is open, `g_reinforcedMenu` is false, which makes many buttons of the
    // dialog ignore taps. Reset it, because the player may leave from that page.
    G::g_reinforcedMenu = true;
    for (const char* sound : {TransferSound, ReincarnationSound}) Sound::unloadEffect(sound);
    for (const char* sheet : Sheets) SpriteFrameCache::shared().removeSheet(sheet);
    CCDialogBase1::onExit();
}

const SGeneralInfo* CCGeneralDialog::chosen() const { return ownGeneral(m_generalsPanel->getSelected()); }

void CCGeneralDialog::OnClick(int tag) {
    if (!G::g_reinforcedMenu) return;
    const SGeneralInfo* const general = chosen();
    if (tag == Rebuild) return rebuildSoldiers(general);
    // Otherwise a double tap could improve the general twice, or show a refusal after the first improvement.
    if (!general || isSecondTap()) return;
    if (tag == Transfer) return askToTransfer(*general);
    if (tag == ReincarnateForGold) return askToReincarnate(*general);
    if (general->reincarnationLevel > general->level) return tell(game_str("dialog.general.error3"), OneLine, 150);
    reincarnate(general->generalId, Packet_C2S_Reincarnation::FromLevelOne);
}

// Advances a general's soldiers to the next rank. From rank 2 on, this costs military orders, so a box asks the player
// first.
void CCGeneralDialog::askToTransfer(const SGeneralInfo& general) {
    // An earlier request may have advanced the soldiers while the question was open. The player has then agreed to an
    // outdated price, so start again.
    const auto agreed = [this, id = general.generalId, former = general.soldierType1] {
        const SGeneralInfo* const one = ownGeneral(id);
        one && one->soldierType1 != former ? askToTransfer(*one) : transfer(id);
    };
    switch (CCDataTools::getSoldierInfo(int(general.soldierType1)).number("level")) {
        case 0:
            return general.level >= 20 ? transfer(general.generalId)
                                       : tell(game_str("dialog.general.error1"), OneLine, 150);
        case 1:
            return general.level >= 40 ? transfer(general.generalId)
                                       : tell(game_str("dialog.general.error2"), OneLine, 150);
        case 2: ask(Callback<>(agreed), 60)->transferSoldier(); return;
        case 3: ask(Callback<>(agreed), 60)->transferSoldier5(); return;
    }
    m_notices->showMsg("dialog.general.error16", "0xff0000", {500, 240});
}

// If the answer gets lost, the server may still have charged the player. Load the generals again, so that he sees the
// result before he pays again.
void CCGeneralDialog::loadAgain() {
    G::isloadGenerals = false;
    m_generalsPanel->loadGenerals();
}

void CCGeneralDialog::transfer(uint32_t generalId) {
    request(Packet_C2S_TransferSoldier{generalId}, {S_2_C_TRANSFER_SOLDIER_RES}, &CCGeneralDialog::transferred,
            Quietly);
    whenLost(S_2_C_TRANSFER_SOLDIER_RES, &CCGeneralDialog::loadAgain);
    tellForceChange();
}
void CCGeneralDialog::transferred() {
    static constexpr const char* refusals[] = {"dialog.general.error11", "dialog.general.error6",
                                               "dialog.general.error9",  "dialog.general.error8",
                                               "dialog.general.error7",  "dialog.general.error10"};
    const auto code = size_t(G::transferRes);
    if (code > std::size(refusals)) return;
    if (code != 0) return tell(game_str(refusals[code - 1]), OneLine, 60);
    CDialogButtonWidget::playAnimal(this, {500, 300}, 11, "QT017_", 0.8f, 20);
    Sound::playEffect(TransferSound);
}

void CCGeneralDialog::askToReincarnate(const SGeneralInfo& general) {
    const int32_t rank = G::buildingLevel(Building::DrillGround);
    const auto gain = float(CCDataUitls::StrideGainExperience(rank));
    const auto need = float(CCDataUitls::StrideNeedExploit(rank));
    float experience = 0;
    for (int level = 1; level <= general.reincarnationLevel; ++level)
        experience += float(CCDataUitls::getGeneralLvlUpExp(level));
    const auto gold = [gain, experience] {
        return gain > 0 ? G::s_getDiscountedValue(Discount::Reincarnation, int64_t(experience / (gain * 30) * 6)) : 0;
    };
    const int merit = gain > 0 ? int(experience / gain * need) : 0;
    const auto agreed = [this, id = general.generalId, gold, merit] {
        const SGeneralInfo* const one = ownGeneral(id);
        if (int64_t(G::charInfo.gold) < gold()) return tell(game_str("general.dialog.zstext3"), OneLine, 60);
        if (int64_t(G::charInfo.merit) < merit) return tell(game_str("general.dialog.zstext4"), OneLine, 60);
        if (!one) return;
        if (one->level < one->reincarnationLevel) return tell(game_str("general.dialog.zstext6"), OneLine, 60);
        reincarnate(id, Packet_C2S_Reincarnation::ForGoldAndMerit);
    };
    ask(Callback<>(agreed), 60)
        ->buyNotice("general.dialog.zstext1", gold(), "gold", "general.dialog.zstext2", merit, "general.dialog.zg11")
        ->whilePriced(gold, [this, id = general.generalId] {
            if (const SGeneralInfo* const one = ownGeneral(id)) askToReincarnate(*one);
        });
}
void CCGeneralDialog::reincarnate(uint32_t generalId, uint8_t kind) {
    SuddenFightPanel::s_curGeneralInfo = 0;
    request(Packet_C2S_Reincarnation{generalId, kind}, {S_2_CREINCARNATION_RES}, &CCGeneralDialog::reincarnated,
            Quietly);
    whenLost(S_2_CREINCARNATION_RES, &CCGeneralDialog::loadAgain);
    tellForceChange();
}
void CCGeneralDialog::reincarnated() {
    CDialogButtonWidget::playAnimal(this, {500, 300}, 11, "QT_ZS_", 0.8f, 20);
    Sound::playEffect(ReincarnationSound);
    m_generalsPanel->updateGeneralInfo();
}

void CCGeneralDialog::rebuildSoldiers(const SGeneralInfo* general) {
    if (!general || CCDataTools::getSoldierInfo(int(general->battleSoldierType)).number("level") <= 0)
        return m_notices->showMsg("dialog.general.error5", "0xff0000", {500, 240});
    G::rebuildGeneralId = int32_t(general->generalId);
    auto* rebuild = make<CCRebuildDialog>();
    rebuild->setDialogTopTag(Tab::Generals);
    addToScene(rebuild);
    removeFromParent();
}
