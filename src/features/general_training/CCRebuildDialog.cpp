#include "features/general_training/CCRebuildDialog.h"

#include <algorithm>
#include <utility>

#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "state/general_training.h"
#include "state/ownGeneral.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"

using namespace Protocol;

static const Opens<CCRebuildDialog> NAMELESS{[] {
    if (!G::rebuildGeneralId && !G::generalList.empty()) G::rebuildGeneralId = int32_t(G::generalList[0]->generalId);
    auto* dialog = make<CCRebuildDialog>();
    dialog->setDialogTopTag(Tab::Generals);
    addToScene(dialog);
}};

static SGeneralInfo* general() { return ownGeneral(uint32_t(G::rebuildGeneralId)); }

RebuildSoilderInfoPanel::RebuildSoilderInfoPanel(const char* title, bool current)
    : SoldierTypesPanel({.back = "UI/a/a228.png",
                         .title = title,
                         .first = {105, 270},
                         .second = {265, 270},
                         .description = {200, 180},
                         .category = {190, 145},
                         .grades = {116, 107},
                         .gradeStep = {148, -33},
                         .descriptionBox = {360, 50},
                         .titleDepth = 12}) {
    const auto types = [current] {
        const SGeneralInfo* const one = general();
        if (!one) return std::pair(0u, 0u);
        return current ? std::pair(one->soldierType1, one->soldierType2)
                       : std::pair(one->rebuildType1, one->rebuildType2);
    };
    const auto show = [this, types] { showTypes(types().first, types().second, 0); };
    show();
    eachChange(this, types, show);
}

CCRebuildDialog::CCRebuildDialog() {
    add(this, make<RebuildSoilderInfoPanel>("dialog.rebuild.title1", true), {11, 60});
    add(this, make<RebuildSoilderInfoPanel>("dialog.rebuild.title2", false), {401, 60});
    await(
        {S_2_C_REBUILD_SOLDIER_IDS}, [this] { m_sound.play(); }, EachTime);
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c48", "dialog.rebuild.replace", {165, 35}}, {this, &CCRebuildDialog::replace});
    addTextBtn(menu, {0, "c47", "dialog.rebuild.rebuild", {400, 35}}, {this, &CCRebuildDialog::rebuild});
    addTextBtn(menu, {0, "c47", "dialog.rebuild.exit", {620, 35}}, {this, &CCRebuildDialog::goBack});
}

// Returns the price in gold for the next offer of other soldiers. The first offer of a day is free.
static int64_t price() {
    if (!G::allGeneralInfo.freeRebuildUsed) return 0;
    const auto paid = int32_t(std::min(G::allGeneralInfo.paidRebuildCount, 3u));
    return G::s_getDiscountedValue(Discount::SoldierRebuilding, 5 * (paid + 1));
}
// The shared notice layer sends the request for an offer, because this layer stays when the dialog closes. Otherwise a
// player who reopens the dialog could pay for a second offer before he has seen the first one.
static CCNoticeLayer& asker() { return *CCNoticeLayer::sharedNoticeLayer(); }
static bool isOfferUnderWay() { return asker().isAsking(S_2_C_REBUILD_SOLDIER_IDS); }
static void askForOffer() {
    asker().request(Packet_C2S_RebuildSoldier{uint32_t(G::rebuildGeneralId)}, {S_2_C_REBUILD_SOLDIER_IDS});
    // If the answer gets lost, the server may still have charged the player. Load the generals again, so that he sees
    // the result before he pays again.
    asker().whenLost(S_2_C_REBUILD_SOLDIER_IDS, [] {
        G::isloadGenerals = false;
        send(Packet_C2S_AllGeneralInfo());
        asker().when([] { return G::isloadGenerals; }, [] {});
    });
}

void CCRebuildDialog::rebuild() {
    if (isOfferUnderWay()) return;
    const Callback<> askAgain(this, &CCRebuildDialog::rebuild);
    if (price() == 0) {
        ask(Callback<>(askForOffer))->setStr(game_str("dialog.rebuild.text1"))->whilePriced(price, askAgain);
        return;
    }
    const auto pay = [this] {
        if (int64_t(G::charInfo.gold) < price()) return tell(game_str("dialog.rebuild.error1"), OneLine, 150);
        askForOffer();
    };
    askOnce(CostNotice::SoldierRebuilding, Callback<>(pay), {.spent = {"sysset.notice.text26", price()}})
        ->costNotice1("dialog.rebuild.text2", price(), 1)
        ->whilePriced(price, askAgain);
}

void CCRebuildDialog::replace() {
    if (isOfferUnderWay()) return;  // otherwise the player would accept an offer that he hasn't seen
    request(Packet_C2S_RebuildSoldier_Res{uint32_t(G::rebuildGeneralId)}, {S_2_C_REBUILD_SOLDIER_RES});
}
void CCRebuildDialog::goBack() {
    openTab(Tab::Generals);
    removeFromParent();
}
