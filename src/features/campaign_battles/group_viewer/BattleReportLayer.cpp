/*
 * Lists the duels of a group battle in two columns and opens the replay of the one that the player
 * taps. Newer battles get a scrolling list, others have their lines directly on the shade; both
 * use `addDuelLines` and `watchDuel`, with the index of the duel as the button's tag. The layer
 * starts hidden and is moved in and out by `slide`.
 */
#include "features/campaign_battles/group_viewer/BattleReportLayer.h"

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "features/campaign_battles/group_viewer/GroupReplay.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Lists.h"

namespace {

void addDuelLines(Widgets& list, CCMenu* menu, const GroupReplay& battle, float top) {
    for (int i = 0; i < int(battle.duels.size()); ++i) {
        // Every duel must have a record here, as the pointer is not checked.
        const PersonalBattleData& duel = *battle.duels[i].record;
        const char* outcome = duel.result == GroupReplay::AttackerWon   ? "battle.group.text8"
                              : duel.result == GroupReplay::DefenderWon ? "battle.group.text7"
                              : duel.result == GroupReplay::Draw        ? "battle.group.text9"
                                                                        : "";
        const std::string line = "[" + duel.attacker.name + "]" + game_str("battle.group.text6") + "[" +
                                 duel.defender.name + "]" + game_str(outcome);
        // Even indices go to the left column, odd ones to the right. Duel 3 is placed at x = 10 +
        // 380 = 390, one row or 40 points below `top`.
        list.addLabelBtn(menu, i, line, {float(10 + 380 * (i % 2)), top - float(40 * (i / 2))}, Leaf, 20)
            ->setAnchorPoint(BottomLeft);
    }
}
void watchDuel(const GroupReplay& battle, int duel) {
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>(battle.duels[duel].record));
}

class BattleReportScrollNew : public CCDialogViewUiExt {
public:
    explicit BattleReportScrollNew(const GroupReplay& battle) : m_battle(battle) {}

private:
    CCSize OnInit() override {
        addDuelLines(*this, add(m_content, make<MyMenu>(), {}, 50), m_battle, -65);
        // The height follows from the last row: 5 duels give 40 * 2 + 30 = 110. The case without
        // duels is separate because the unsigned size minus 1 would wrap around.
        return {0, m_battle.duels.empty() ? 0 : float(40 * ((m_battle.duels.size() - 1) / 2) + 30)};
    }
    void OnClick(int duel) override { watchDuel(m_battle, duel); }

    // Only a reference, so the battle must outlive the list.
    const GroupReplay& m_battle;
};

}  // namespace

BattleReportLayer::BattleReportLayer(const GroupReplay& battle) : m_battle(battle) {
    scaleToScreen(this);
    setVisible(false);
    auto* shade = add(this, make<CCLayerColor>(ccColor4B{128, 128, 128, 150}, 800.f, 1000.f));
    if (!battle.isNewer()) {
        addDuelLines(*this, add(shade, make<CCMenu>()), battle, 400);
        return;
    }
    addListTo(this, make<BattleReportScrollNew>(battle), {6, 50}, {780, 430}, 50);
}
void BattleReportLayer::OnClick(int duel) { watchDuel(m_battle, duel); }

void BattleReportLayer::slide(Callback<CCNode*> done) {
    const CCPoint in{0, 50 * G::scaleY}, out{0, CCDirector::shared().getWinSize().height};
    // The flag is flipped first, so below it means the state that this slide leads to.
    m_isSlidIn = !m_isSlidIn;
    // Cancels a slide that is still running, whose `done` is then never called. The new one begins
    // at its own starting point, not where the old one stopped.
    stopAllActions();
    setPosition(m_isSlidIn ? out : in);
    setVisible(true);
    runAction(m_isSlidIn ? Do::sequence({Do::elasticOut(Do::moveTo(1, in), 0.8f), Do::call(done)})
                         : Do::sequence({Do::moveTo(0.5f, out), Do::hide(), Do::call(done)}));
}
