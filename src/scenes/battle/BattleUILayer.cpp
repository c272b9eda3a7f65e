/*
 * Lays the names, levels and buttons over a replay. The buttons act by changing fields of the
 * battle layer, such as isOpenTX and timeCoff, and updateCaptions() then brings the captions in
 * line with them. showResult() locks the menu while the result is on screen.
 */
#include "scenes/battle/BattleUILayer.h"

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "engine/CCLabelBMFont.h"
#include "net/BattleRecords.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "scenes/battle/CGameBufferShowLayer.h"
#include "state/campaign.h"
#include "ui/VerticalLabel.h"

static constexpr ccColor3B NameColor{244, 244, 88};

BattleUILayer::BattleUILayer(CCPersonerBattleLayer* battle) : m_battle(battle) {
    scaleToScreen(this);
    addSpriteFrame(this, "a125.png", {400, 430});
    const PersonalBattleData& record = *battle->battleData;
    addSide(record.attacker.name, record.attacker.level, 240);
    // A defender's level above 999 is hidden, though the label is still created.
    addSide(nameOfDefender(record), record.defender.level, 520)->setVisible(record.defender.level <= 999);

    m_menu = add(this, make<MyMenuNotPass>());
    m_resultItem = addTextBtn(m_menu, {Result, "c210", "battle.menuitem.result", {600, 50}, White, 16});
    m_txItem = addTextBtn(m_menu, {Effects, "c210", "", {675, 50}, White, 16});
    m_speedItem = addTextBtn(m_menu, {Speed, "c210", "", {750, 50}, White, 16});
    show(m_resultItem, G::s_isHasResItem);
    updateCaptions();

    CCNode* buffs = addTextBtn(m_menu, {Buffs, "c297", "", {786, 350}});
    // One text holds all the lines, separated by colons.
    const auto lines = CCDataTools::mySplitStr(game_str("battle.menuitem.bufferMsg"), ":");
    add(buffs, verticalLabelWithStrings(lines, 0, 15, {254, 251, 164}),
        {middle(buffs).x, buffs->getContentSize().height - 10});
}

std::string BattleUILayer::nameOfDefender(const PersonalBattleData& battle) {
    // Opponents in hard campaigns get a prefix. The share dialog uses this function too, so a post
    // names the opponent as the replay does.
    const int type = CCDataTools::getCampaginCfg(int(battle.targetId)).number("type");
    return (type == CampaignType::Hard ? game_str("dialog.campass.text11") : "") + battle.defender.name;
}

// Returns the label with the level.
CCNode* BattleUILayer::addSide(const std::string& name, int level, float x) {
    CCLabel* label = addLabel(this, name, {x, 445}, NameColor, 15);
    auto* number = make<CCLabelBMFont>("Lv" + std::to_string(level), "fonts/arial16.fnt");
    // The name is centered on x, so the level starts from its right edge: a name 100 wide at 240
    // puts the level at 310.
    add(this, number, {x + middle(label).x + 20, 445})->setColor(NameColor);
    return number;
}

// Each caption names what the next tap switches to.
void BattleUILayer::updateCaptions() {
    const bool isFast = m_battle->timeCoff == CCPersonerBattleLayer::Fast;
    getTextBtnLabel(m_txItem)->setString(
        game_str(m_battle->isOpenTX ? "battle.menuitem.closetx" : "battle.menuitem.opentx"));
    getTextBtnLabel(m_speedItem)->setString(game_str(isFast ? "battle.menuitem.normal" : "battle.menuitem.fast"));
}

void BattleUILayer::showResult(bool isShown) {
    m_menu->setTouchEnabled(!isShown);
    // Runs for both values: once a result has been shown, its button stays visible during later
    // replays.
    show(m_resultItem, true);
}

void BattleUILayer::OnClick(int tag) {
    // This button works even when nothing is playing. The first tap creates the list and later
    // taps toggle it. The pointer is weak, so if the list is gone, a tap creates a new one.
    if (tag == Buffs) {
        if (m_buffs)
            m_buffs->setVisible(!m_buffs->isVisible());
        else
            m_buffs = Weak<CCNode>(addToScene(make<CGameBufferShowLayer>(), 45));
    }
    if (!m_battle->isPlaying) return;
    if (tag == Result) {
        // Set before the dialog opens, so that BattleSteps::advance() plays no further steps
        // behind it.
        m_battle->seeResult = true;
        m_battle->openResultDialog();
    }
    // Steps read this when they start, so animations already running aren't affected here.
    if (tag == Effects) m_battle->isOpenTX = !m_battle->isOpenTX;
    if (tag == Speed)
        m_battle->timeCoff = m_battle->timeCoff == CCPersonerBattleLayer::Fast ? CCPersonerBattleLayer::Slow
                                                                               : CCPersonerBattleLayer::Fast;
    updateCaptions();
}
