/*
 * Joins the player's own generals, the recruits and a panel of details in one dialog. A selection
 * on either side goes to the details panel, and the two buttons work on the selection of their own
 * side. After the reply to a recruit or dismiss request, `changed` asks for the ids of the
 * recruits again. Data that is not loaded yet is requested in the constructor and shown when its
 * flag in `G` is set.
 */
#include "features/recruiting/CCRecruitDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/recruiting/NewRecruitePanel.h"
#include "net/messages/character.h"
#include "net/messages/items.h"
#include "net/messages/recruiting.h"
#include "state/CCDataUitls.h"
#include "state/generals.h"
#include "state/ownGeneral.h"
#include "state/recruiting.h"
#include "ui/CCOKDialog.h"
#include "ui/FadingText.h"

using namespace Protocol;

static const DialogTab<CCRecruitDialog> NAMELESS{Tab::Recruiting};

CCRecruitDialog::CCRecruitDialog() {
    m_generals = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
    m_generals->updateGeneralNums();
    auto* details = add(this, make<CCGeneralInfoPanelNew>(this), {143, 59}, 5);
    m_generals->follow([=, this](uint32_t id) { details->updateGeneralInfo(id, true, m_generals); });
    m_recruits = add(this, make<NewRecruitePanel>(), {301, 10});
    m_recruits->follow([=](uint32_t id) { details->updateGeneralInfo(id); });
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    addTextBtn(menu, {0, "c47", "dialog.recruit.dismiss", {220, 35}, White}, {this, &CCRecruitDialog::askToDismiss});
    addTextBtn(menu, {0, "c48", "dialog.recruit.rcruit", {640, 50}, White}, {this, &CCRecruitDialog::recruit});

    // The flags live in `G`, not in the dialog, so a dialog opened again does not request what is
    // already loaded.
    if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
    if (!G::isloadRecruitGenerals) send(Packet_C2S_GetRecruitGeneral_Ids());
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    when([] { return G::isloadGenerals; }, &CCRecruitDialog::showGenerals, Quietly);
    m_recruits->when([] { return G::isloadRecruitGenerals; }, &NewRecruitePanel::updateRecruitePanel, Quietly);
    m_recruits->await({S_2_C_ADD_GENARAL_CRUITED}, &NewRecruitePanel::updateRecruitePanel, EachTime);
    // Update the dialog at each of these replies, even if the player has closed and reopened it since his request.
    await({S_2_C_CRUITEGENERAL_RES}, &CCRecruitDialog::showAll, EachTime);
    await({S_2_C_DISMISSGENERAL_RES}, &CCRecruitDialog::showAll, EachTime);
}

void CCRecruitDialog::showGenerals() {
    m_generals->updateGenerals(G::generalList);
    m_generals->updateGeneralNums();
}

// The request is sent only after three checks in this order: a recruit is selected, the silver
// covers his cost, and there is room for one more general.
void CCRecruitDialog::recruit() {
    const auto refuse = [this](const char* key) { add(this, makeFadingText(game_str(key), Red), {500, 420}); };
    const uint32_t id = m_recruits->getSelected();
    if (id == 0) return refuse("dialog.recruit.rcruit.error1");
    if (int64_t(G::charInfo.silver) < CCDataTools::getGeneralInfo(int(id)).number("cost"))
        return refuse("dialog.recruit.rcruit.error2");
    // With a limit of 20, the player can recruit while he has 19 generals, but not with 20.
    if (G::generalList.size() >= size_t(CCDataUitls::getGeneralLimit()))
        return tell(game_str("dialog.recruit.dismiss.text4"), OneLine, 100);
    // The id is captured because rebuilding the page of recruits clears the selection, which may
    // happen before this runs.
    const auto answered = [this, id] {
        // The reply alone does not prove success, so the sound depends on `isHired`. The recruits
        // are requested again in both cases.
        if (isHired(id)) m_sound.play();
        changed(id);
    };
    request(Packet_C2S_RecruitGeneral{id}, {S_2_C_CRUITEGENERAL_RES}, answered, Quietly);
}

void CCRecruitDialog::askToDismiss() {
    const uint32_t id = m_generals->getSelected();
    if (id == 0) return;
    ask([this, id] {
        // A general who still has items is not dismissed; the player gets a message instead. The
        // check is part of the callback, so it sees the items held at that moment.
        if (!G::getGeneralItems(id).empty()) return tell(game_str("dialog.recruit.dismiss.text3"), OneLine, 100);
        request(
            Packet_C2S_DismissGeneral{id}, {S_2_C_DISMISSGENERAL_RES}, [this] { changed(); }, Quietly);
    })->setGeneralOp("dialog.recruit.dismiss.text1", int(id), "dialog.recruit.dismiss.text2");
}

void CCRecruitDialog::showAll() {
    showGenerals();
    m_recruits->updateRecruitePanel();
}
// `shown` copies the ids before the request, for comparison with the list after the reply. A
// `recruitedId` of 0, as after a dismissal, skips the search for a missing record.
void CCRecruitDialog::changed(uint32_t recruitedId) {
    // Rebuild the list of recruits only if it has changed. Rebuilding shows the details of the selected recruit again,
    // but the player may have selected one of his own generals meanwhile.
    const auto listed = [this, recruitedId, shown = G::recruitGeneralList] {
        if (G::recruitGeneralList != shown) m_recruits->updateRecruitePanel();
        // If 17 was recruited and the list went from {17, 21} to {21} but 17 is not hired here,
        // his record is missing. If 17 is still listed, nothing is reloaded.
        if (recruitedId && !isHired(recruitedId) && !std::ranges::count(G::recruitGeneralList, recruitedId))
            reloadGenerals();
    };
    request(Packet_C2S_GetRecruitGeneral_Ids(), {S_2_C_CRUITEGENRALIDS}, listed, Quietly);
}
// Called when a recruited general has left the list of recruits, but his record has not arrived. Loads all generals of
// the player again.
void CCRecruitDialog::reloadGenerals() {
    // Clear the flag before waiting: if it stayed true, the condition below would hold before the
    // new data is there, and the old list would be shown.
    G::isloadGenerals = false;
    send(Packet_C2S_AllGeneralInfo());
    when([] { return G::isloadGenerals; }, &CCRecruitDialog::showGenerals, Quietly);
}
