#include "features/patrol/CCPatrolDialog.h"

#include "features/patrol/PatrolAutoPanel.h"
#include "features/patrol/PatrolCombinationPanel.h"
#include "features/patrol/PatrolInfoPanel.h"
#include "net/messages/character.h"
#include "state/city_life.h"
#include "state/patrol.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

class PatrolDescPanel : public CCNode, Widgets {
public:
    PatrolDescPanel() {
        const CCSize size = addSprite(this, "UI/a/a201.png", {}, BottomLeft)->getContentSize();
        addLabel(this, game_str("dialog.patrol.title1"), {size.width / 2, size.height - 11}, Straw, 14);
        const auto addText = [&](const char* key, float y) {
            addMultiLineLabel(this, game_str(key), {170, 0}, {10, y}, Straw, AlignLeft, 18, TopLeft);
        };
        addText("dialog.patrol.cont1", 330);
        addText("dialog.patrol.cont2", 260);
        addText("dialog.patrol.cont3", 170);
        addText("dialog.patrol.cont5", 90);
    }
};

static const Opens<CCPatrolDialog> NAMELESS;

CCPatrolDialog::CCPatrolDialog() {
    add(this, make<PatrolDescPanel>(), {12, 58});
    m_infoPanel = add(this, make<PatrolInfoPanel>(this), {203, 58});
    auto* menu = add(this, make<MyMenuNotPass>());
    m_freeButton = addTextBtn(menu, {Free, {"c47", 3}, "dialog.patrol.text4", {640, 35}, Cream});
    m_freeButton->setEnabled(false);
    m_paidButton = addTextBtn(menu, {Paid, {"c47", 3}, "dialog.patrol.text5", {640, 35}, Cream});
    m_paidButton->setVisible(false);
    addTextBtn(menu, {Combinations, "c47", "dialog.patrol.combination", {95, 35}, Cream});
    const char* caption = G::g_patrolAutoCount > 0 ? "dialog.patrol.stopauto" : "dialog.patrol.autopatrol";
    m_autoCaption = getTextBtnLabel(addTextBtn(menu, {Automatic, "c47", caption, {455, 35}, Cream}));
    m_notices = add(this, make<CCNoticeLayer>());
    // Listen to all rewards. The next patrol may start before the reward of the last one arrives, and the assistant
    // also sends patrols.
    await({S_2_C_PATROL_REWARD}, &CCPatrolDialog::showRewards, EachTime);
    await({S_2_C_PATROL_INFO}, &CCPatrolDialog::showDraw, EachTime);
    request(Packet_C2S_LoadPatrolInfo(), {S_2_C_PATROL_INFO}, &CCPatrolDialog::loadPotral, Quietly);
}

void CCPatrolDialog::showDraw() {
    m_infoPanel->showDraw();
    const bool hasFree = G::patrolInfo.freeLeft > 0, pays = !hasFree && Patrol::isForSale();
    show(m_paidButton, pays);
    m_freeButton->setVisible(!pays);
    m_freeButton->setEnabled(hasFree && !awaitsDraw());
}
void CCPatrolDialog::loadPotral() {
    if (--G::g_patrolAutoCount < 1) return StopAutoPatrol();
    m_infoPanel->AutoUpdateSetting(G::g_patrolAutoTypes);
}

void CCPatrolDialog::OnClick(int tag) {
    switch (tag) {
        case Free: return setOut(m_freeButton);
        case Paid: return askToPay();
        case Combinations: addToScene(make<PatrolCombinationPanel>(), 100); return;
        case Automatic:
            if (G::g_patrolAutoCount > 0) return StopAutoPatrol();
            addToScene(make<PatrolAutoPanel>([dialog = Weak<CCPatrolDialog>(this)](const auto& targets, int count) {
                           if (dialog) dialog->onPatrolAutoConfirm(targets, count);
                       }),
                       100);
    }
}

void CCPatrolDialog::askToPay() {
    if (awaitsDraw()) return;
    const uint32_t cost = G::patrolInfo.paidCost;
    askOnce(CostNotice::Patrol, {this, &CCPatrolDialog::pay}, {.checkBox = "", .spent = {"sysset.notice.text32", cost}})
        ->buyNotice("dialog.patrol.text7", cost)
        ->whilePriced([] { return G::patrolInfo.paidCost; }, {this, &CCPatrolDialog::askToPay})
        ->setOnCancel({this, &CCPatrolDialog::StopAutoPatrol});
}
void CCPatrolDialog::pay() {
    if (G::charInfo.gold >= G::patrolInfo.paidCost) return setOut(m_paidButton);
    StopAutoPatrol();
    tell(game_str("dialog.patrol.text8"));
}
void CCPatrolDialog::setOut(CCMenuItem* button) {
    if (awaitsDraw()) return;
    request(Packet_C2S_PatorlOK(), {S_2_C_PATROL_INFO}, &CCPatrolDialog::loadPotral, Quietly);
    disableUntilAnswered(button, S_2_C_PATROL_INFO);
}
void CCPatrolDialog::showRewards() {
    m_sound.play();
    for (const auto& reward : G::patrolReward.rewards)
        m_notices->showReward(int(reward.type), int(reward.value), {500, 100}, CCNoticeLayer::ByLevel);
}

void CCPatrolDialog::onPatrolAutoConfirm(const std::vector<std::string>& targets, int count) {
    if (count == 0) return;
    G::g_patrolAutoTypes = targets;
    m_autoCaption->setString(game_str("dialog.patrol.stopauto"));
    // If the dialog still waits for a reply, that reply starts the automatic patrols and reduces their count by one. So
    // add one.
    G::g_patrolAutoCount = count + (awaitsDraw() ? 1 : 0);
    if (!awaitsDraw()) m_infoPanel->AutoUpdateSetting(targets);
}
void CCPatrolDialog::AutoPatrol() {
    if (G::patrolInfo.freeLeft > 0) return OnClick(Free);
    Patrol::isForSale() ? OnClick(Paid) : StopAutoPatrol();
}
void CCPatrolDialog::StopAutoPatrol() {
    G::g_patrolAutoCount = 0;
    m_autoCaption->setString(game_str("dialog.patrol.autopatrol"));
    m_infoPanel->stopAutoUpdateSetting();
}
