/*
 * Shows how a replayed battle ended and lets the player replay it, leave, or open its reports. The
 * constructor builds everything from the battle's shared record. It has to create the menu before
 * addReportAreas(), which puts further buttons into it. Taps arrive in OnClick() and are told
 * apart by their tag. After a battle that wasn't won, leaving can first lead to a page of the
 * guide instead of out of the scene.
 */
#include "scenes/battle/BattleResultDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Clock.h"
#include "features/area/CCBattleFailedGuide.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "scenes/battle/BattleShareDialog.h"
#include "scenes/battle/CCItemReportArea.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/arena.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/isPlayer.h"
#include "state/rewards.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"
#include "web/CCReourceManager.h"

BattleResultDialog::BattleResultDialog(CCPersonerBattleLayer* battle, bool isFromSharedList)
    : m_battle(battle), m_battleData(battle->battleData) {
    scaleToScreen(this);
    addSpriteFrame(this, "a90.png", {400, 215});
    addOutcome();
    runResultFiniteTimeTX();

    m_menu = add(this, make<MyMenuNotPass>());
    addTextBtn(m_menu, {Replay, "c47", "battle.menuitem.replay", {340, 70}, White, 16});
    addTextBtn(m_menu, {Exit, "c47", "battle.menuitem.exit", {460, 70}, White, 16});
    const bool isOwn = isPlayer(m_battleData->attacker.name);
    // The button needs all four conditions: the record permits sharing, the player was the
    // attacker, the report isn't from the shared list, and sharing is switched on. Otherwise
    // m_shareItem stays null.
    if (m_battleData->canShare == 1 && isOwn && !isFromSharedList && G::s_isShare) {
        m_shareItem = addTextBtn(m_menu, {Share, {"UI/a/share0.png", "UI/a/share1.png"}, "", {750, 130}});
        m_shareItem->setScale(0.8f);
        m_shareItem->setVisible(false);  // players can't post battles in the forum at present
    }
    addReportAreas();
    addReward();
}

void BattleResultDialog::addOutcome() {
    const PersonalBattleData& battle = *m_battleData;
    const bool isWon = battle.result == PersonalBattleData::AttackerWon;
    addSpriteFrame(this,
                   isWon                                       ? "d344_1.png"
                   : battle.result == PersonalBattleData::Draw ? "d344_2.png"
                                                               : "d344_3.png",
                   {400, 368});
    // A draw has a picture of its own above, but here it shares the text of a defeat.
    const char* key = isWon ? "battle.resultlabel.success" : "battle.resultlabel.failed";
    addLabel(this, battle.attacker.name + game_str(key), {400, 335}, Cream, 15);

    float y = 300;
    // Captures y by reference, so each call moves the next line down by 33: the lines stand at
    // 300, 267 and, if the reward has a name, 234.
    const auto addLine = [&](const std::string& caption, uint32_t value) {
        addSpriteFrame(this, "a91.png", {400, y});
        addLabel(this, caption, {340, y}, White, 15);
        add(this, make<CCLabelBMFont>(to_str(value), "fonts/arial16.fnt"), {443, y});
        y -= 33;
    };
    addLine(game_str("battle.resultlabel.jgsunshi"), battle.attackerLoss);
    addLine(game_str("battle.resultlabel.fssunshi"), battle.defenderLoss);
    const std::string reward = CCDataTools::getRewardInfoName(battle.rewardKind);
    if (!reward.empty()) addLine(reward, battle.rewardValue);
}

// The file numbers are two ahead of the grades and padded to two digits, so grade 8 gives "QT010".
std::string BattleResultDialog::effectOf(int backNum) {
    const std::string number = to_str(backNum + 2);
    return "QT0" + std::string(number.size() < 2, '0') + number;
}
void BattleResultDialog::runResultFiniteTimeTX() {
    // Indexed by grade. Grades begin at 1, so the first entry is only a filler.
    static constexpr int frames[] = {0, 11, 10, 10, 10, 10, 10, 10, 5, 5};
    const int place = m_battleData->backNum;
    // Keeps the index within the table. A battle with a grade outside 1 to 9 gets no animation.
    if (place < 1 || place > 9) return;
    CCAnimation* animation = numberedFrames(effectOf(place) + "_", frames[place]);
    // Grades 8 and 9 have half as many frames as grades 2 to 7, and half the time.
    const float seconds = place == 1 ? 0.7f : place < 8 ? 0.6f : 0.3f;
    add(this, make<CCSprite>(), {470, 160})->runAction(Do::animate(animation, seconds));
}

void BattleResultDialog::addReportAreas() {
    addLabelBtn(m_menu, Report, game_str("chat.showreportitem"), {400, 20}, Straw, 20);
    m_reportArea = add(this, make<CCItemReportArea>(*m_battleData), {550, 150});
    m_reportArea->setVisible(false);
    // Without an entry for this report, the second area stays null and has no button. OnClick()
    // relies on both.
    if (!G::s_athleticsReportIdMap.contains(m_battleData->reportId)) return;
    addLabelBtn(m_menu, ArenaReport, game_str("chat.show_athletics_reportitem"), {140, 20}, Straw, 20);
    m_athleticsReportArea = add(this, make<CCItemReportArea>(*m_battleData, true), {125, 150});
    m_athleticsReportArea->setTitle(game_str("chat.show_athletics_report"));
    m_athleticsReportArea->setVisible(false);
}

void BattleResultDialog::addReward() {
    if (m_battleData->materials.empty()) return;
    // Only the first of the materials is shown, however many there are.
    const auto& [kind, id, count] = m_battleData->materials[0];
    const bool isItem = kind == Reward::Item, isMaterial = kind == Reward::Material || kind == Reward::ShipMaterial;
    if (!isItem && !isMaterial && kind != Reward::PurpleJade && kind != Reward::OrangeJade) return;
    // Items and materials are looked up by their id. The two kinds of jade have their row in the
    // table of rewards, so there the kind is the key and the id isn't used.
    const CCXMLData reward = isItem       ? CCDataTools::getItemInfo(id)
                             : isMaterial ? CCDataTools::getMaterialInfo(id)
                                          : CCDataTools::getRewardInfo(kind);
    if (!reward) return;
    // An item's row only names a quality, whose own row holds the color. The other rewards carry
    // the color themselves.
    const std::string color =
        isItem ? CCDataTools::getQualityTypeInfo(reward.number("qualityType")).text("color") : reward.text("color");
    const std::string icon = isItem || isMaterial ? "Image/" + reward.text("icon") : reward.text("icon1");

    CCSprite* frame = addSpriteFrame(this, "a92.png", {339, 160});
    CCSprite* picture = add(frame, CCReourceManager::spriteWithFile(icon, "d756.png"), {middle(frame).x, 67});
    // Large pictures are shrunk to fit the frame: a width of 100 becomes 80.
    if (picture->getContentSize().width > 85) picture->setScale(0.8f);
    addLabel(frame, reward.text("name"), {middle(frame).x, 13},
             isMaterial ? White : CCDataTools::getColorCCC3(color, White), 15);
}

void BattleResultDialog::OnClick(int tag) {
    // The dialog removes itself last. With this tag, none of the checks that follow touches a
    // member.
    if (tag == Replay) {
        m_battle->rePlay();
        removeFromParent();
    }
    if (tag == Exit) menuExitCallback();
    if (tag == Share) {
        // The share dialog keeps this callback, so it holds the button weakly and checks that it
        // still exists before disabling it.
        const auto sent = [item = Weak<CCMenuItem>(m_shareItem)] {
            if (item) item->setEnabled(false);
        };
        addToScene(make<BattleShareDialog>(m_battleData, sent));
    }
    if (tag == Report || tag == ArenaReport) {
        CCItemReportArea *shown = m_reportArea, *hidden = m_athleticsReportArea;
        // After the swap, `shown` is the arena's area. It can't be null here, because its button
        // is created together with it. `hidden` can be null after a tap on the ordinary report,
        // hence the check below.
        if (tag == ArenaReport) std::swap(shown, hidden);
        shown->showReport();
        if (hidden) hidden->setVisible(false);
    }
}

void BattleResultDialog::menuExitCallback() {
    // Only a win, or a guide that is switched off, leaves the scene at once. A draw is treated
    // like a defeat.
    if (m_battleData->result == PersonalBattleData::AttackerWon || !G::showBattleFailedGuide) {
        CCPersonerBattleScene::leave();
        return;
    }
    // Cleared before the guide opens, so the next lost battle goes straight out unless the flag is
    // set again.
    G::showBattleFailedGuide = false;
    addToScene(make<CCBattleFailedGuide>(pageOfGuide()));
    removeFromParent();
}
// Returns a random page of the guide for lost battles. At low levels, there are fewer pages to choose from.
int BattleResultDialog::pageOfGuide() {
    // The draw gives 1 to 4, and a page that is still locked falls back to the one before it. At
    // level 5, a 3 becomes 2, so page 2 comes up twice as often as page 1 or 4.
    const int level = G::mainLevel(), page = Chance::below(4) + 1;
    return page == 2 && level <= 1 ? 1 : page == 3 && level <= 8 ? 2 : page;
}
