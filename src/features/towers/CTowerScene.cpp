/*
 * Runs one floor as a chain of callbacks. The pictures load first, and `resCheck` builds the hero,
 * the guards and the buttons only when they are there. A click on a guard passes through `attack`,
 * the request, `waitBattleRes` and a short animation to `runPassAction` or `runNotPassAction`, and
 * a win opens the next guard in `waitPass`. `m_current` carries the guard's index through these
 * steps. The server's answers are read from the globals `G::attackTrialsTowerNpc` and
 * `G::towerInspire`, so each step sees the latest answer.
 */
#include "features/towers/CTowerScene.h"

#include "config/CCDataTools.h"
#include "config/lookups/campaigns.h"
#include "engine/Log.h"
#include "features/towers/Towers.h"
#include "features/trials_tower/CTowerFinishedDialog.h"
#include "login/road/CCSocketErrorLayer.h"
#include "scenes/battle/ReportLink.h"
#include "scenes/MapPicture.h"
#include "state/towers_floors.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/disableUntilAnswered.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CTowerScene> NAMELESS{[] { CCDirector::shared().pushScene(make<CTowerScene>(1)); }};

namespace {
// `PlainInspire` and `GoldInspire` must stay 0 and 1. They are also indexes into
// `m_inspireButtons` and the kind that `inspire` sends to the server.
enum FloorButton { PlainInspire, GoldInspire, LeaveFloor, FloorChat, AutoEnter, AutoPlay };
}
static constexpr const char* TowerSheet = "Image/TowerPicture.plist";
// Replays a fight. If the server has refused the fight, there is no report.
static void replay(uint64_t report) {
    if (report) replayBattle(report);
}

CTowerScene::CTowerScene(unsigned floor) {
    addChild(make<CTowerLayer>(floor, this), 1);
    addChild(make<CCSocketErrorLayer>());
}

CTowerLayer::CTowerLayer(unsigned floor, CCScene* scene)
    : m_floor(floor), m_guards(CCDataTools::getTowerGuardInfos(int(floor))) {
    scaleToScreen(this);
    // Forgets the levels of an earlier visit. `inspire` compares them before the first answer has
    // come, and the labels start at 0.
    G::towerInspire = {};
    const std::string picture = CCDataTools::getTowerBackground(int(floor));
    // The map's name is the five characters from index 6 on, so a text of six characters or fewer
    // has none.
    if (m_guards.empty() || picture.size() <= 6) {
        logLine("floor %u of the tower has no guards or no background", floor);
        // The scene is still being built here and isn't on the director's stack yet. Popping at
        // once would remove the screen below instead.
        scheduleOnce(&CTowerLayer::leave);
        return;
    }
    m_background = add(this, make<MapPicture>("Image/MapBg", picture.substr(6, 5), CCSize{800, 480}), {}, 1);
    // Until `resCheck` has run, the menu, the hero and the guard buttons don't exist.
    m_background->prepare(false, scene, {TowerSheet}, {this, &CTowerLayer::resCheck});
}
void CTowerLayer::resCheck(bool hasPictures) {
    if (!hasPictures) return scheduleOnce(&CTowerLayer::leave);
    // The sheet has to be in use before the sprites below look up their frames by name.
    m_sheet.emplace(TowerSheet);
    m_background->improve();
    m_menu = add(this, make<MyMenuNotPass>(), {}, 50);
    m_hero = addSpriteFrame(this, "slt_hero1.png", {180, 40}, Middle, 150);
    addGuards();
    addButtons();
}
void CTowerLayer::leave(float) { CCDirector::shared().popScene(); }

// Runs again when a replay that covered the layer closes, so the tower's music starts anew each
// time.
void CTowerLayer::onEnter() {
    CCLayer::onEnter();
    Sound::stopMusic();
    Sound::playMusic(G::game_resource_root_path + "Sound/shilianta.mp3");
}
// Leaves the floor here and not in `onExit`, which also runs when a replay covers the layer.
void CTowerLayer::cleanup() {
    send(Packet_C2S_LeaveTrialsTower{});
    CCLayer::cleanup();
}

// Places the guards on a rising diagonal, with later ones drawn in front. With ten guards, the
// first stands at (215, 75), the ninth at (671, 363) and the master at (710, 399).
void CTowerLayer::addGuards() {
    for (size_t i = 0; i < m_guards.size(); ++i) {
        const bool isMaster = i + 1 == m_guards.size();
        const char* picture = isMaster ? "slt_boss.png" : "slt_bb.png";
        auto* button = make<CCMenuItemSprite>(makeSprite(picture), makeSprite(picture), [this, i] {
            // While the dialog with the result is open, clicks on guards do nothing.
            if (m_isFinished) return;
            attack(i);
            m_moveSound.play();
        });
        // Only the first guard can be attacked at the start. `waitPass` enables the others one by
        // one.
        button->setEnabled(i == 0);
        m_guardButtons.push_back(
            add(m_menu, button, {215 + (isMaster ? 55 : 57) * float(i), 75 + 36 * float(i)}, 20 + int(i)));
    }
    // The first button exists, because the constructor leaves early if the floor has no guards.
    m_targetMark = add(this, make<CCSprite>(), m_guardButtons[0]->getPosition() + CCPoint{-10, 60}, 100);
    m_targetMark->runAction(Do::forever(Towers::play("slt_ts_", 2, 8, 0.8f)));
}
void CTowerLayer::addButtons() {
    const auto addIconButton = [this](int tag, const char* icon, CCPoint at) {
        withIcon(addTextBtn(m_menu, {tag, "c210", "", at}), icon);
    };
    addIconButton(LeaveFloor, "d667.png", {670, 40});
    addIconButton(FloorChat, "d668.png", {750, 40});
    m_autoEnter = addCheckBox(*this, m_menu, {AutoEnter, "c206", "", {300, 40}});
    m_autoPlay = addCheckBox(*this, m_menu, {AutoPlay, "c206", "", {450, 40}});
    const auto addInspiring = [this](int kind, Frames frames, const char* key, float x) {
        // `kind` is both the button's tag and its index, which lets `OnClick` pass the tag
        // straight to `inspire`.
        CCNode* button = m_inspireButtons[kind] = addTextBtn(m_menu, {kind, frames, "", {x, 270}});
        const float height = button->getContentSize().height;
        addLabel(button, game_str(key), {30, height - 20}, Straw, 18);
        addLabel(button, game_str("tower.enter.notice12"), {30, height / 2 - 10}, Straw, 18);
    };
    addInspiring(PlainInspire, "c65", "tower.enter.notice11", 50);
    addInspiring(GoldInspire, "c62", "tower.enter.notice13", 150);

    // The six labels get the orders 10 to 15, which keeps them below the menu at 50.
    int z = 10;
    const auto addText = [&](const std::string& text, CCPoint at, ccColor3B color, float size) {
        CCLabel* label = addLabel(this, text, at, color, size);
        reorderChild(label, z++);
        return label;
    };
    addText(game_str("tower.enter.notice4"), {370, 40}, Straw, 21);
    addText(game_str("tower.enter.notice5"), {545, 40}, Straw, 21);
    addText(game_str("tower.enter.notice6"), {60, 315}, Straw, 18);
    addText(game_str("tower.enter.notice7"), {160, 315}, Straw, 18);
    m_inspireLabels[0] = addText("0", {90, 315}, Green, 18);
    m_inspireLabels[1] = addText("0", {190, 315}, Green, 18);
}

void CTowerLayer::OnClick(int tag) {
    switch (tag) {
        case LeaveFloor: ask([this] { leave(); }, 500)->setStr(game_str("tower.enter.notice17")); return;
        case FloorChat: return Towers::openChat();
        case AutoEnter: return tick(m_autoEnter, !isTicked(m_autoEnter));
        case AutoPlay: m_playsReports = !m_playsReports; return tick(m_autoPlay, !isTicked(m_autoPlay));
        // Only the two inspire tags arrive here, since the guards' buttons have callbacks of their
        // own.
        default: return inspire(tag);
    }
}

// Walks the hero to the guard and asks the server for the fight only when he arrives, after one
// second. The button is disabled at once, so that a second click can't start another walk to the
// same guard.
void CTowerLayer::attack(size_t guard) {
    m_current = guard;
    m_guardButtons[guard]->setEnabled(false);
    const auto fight = [this] {
        // Marks that an answer is expected. `waitBattleRes` clears the mark, so one request leads
        // to one outcome at most.
        m_isFighting = true;
        request(Packet_C2S_AttackTrialsTowerNpc{m_floor, uint32_t(m_guards[m_current].number("ident"))},
                {S_2_C_ATTACK_TRIALS_TOWER_NPC}, &CTowerLayer::waitBattleRes, Quietly);
        disableUntilAnswered(m_guardButtons[m_current], S_2_C_ATTACK_TRIALS_TOWER_NPC);
    };
    // The hero stops to the lower left of the guard, for the first one at (187, 60).
    const CCPoint before = m_guardButtons[guard]->getPosition() - CCPoint{28, 15};
    m_hero->runAction(
        Do::sequence({Do::together({Towers::play("slt_hero2_", 2, 4, 0.5f), Do::moveTo(1, before)}), Do::call(fight)}));
}
void CTowerLayer::waitBattleRes() {
    // If an answer was late, the player may have attacked again. Ignore the second answer.
    if (!std::exchange(m_isFighting, false)) return;
    // If the player has started a new attack before this answer came, this also cancels that walk,
    // together with the request at its end.
    m_hero->stopAllActions();
    // Keeps the guard unclickable while the animation plays. Of the two outcomes, only a lost
    // fight enables it again.
    m_guardButtons[m_current]->setEnabled(false);
    m_fightSound.play();
    // Any result other than 0 counts as a defeat, including a refusal.
    const bool isWon = G::attackTrialsTowerNpc.result == 0;
    const auto outcome = isWon ? &CTowerLayer::runPassAction : &CTowerLayer::runNotPassAction;
    add(this, make<CCSprite>(), m_targetMark->getPosition(), 201)
        ->runAction(Do::sequence({Towers::play("slt_zd_", 2, 8, 0.5f), Do::call(this, outcome), Do::remove()}));
}

// The notices about the gains appear at once, but the next guard opens only when the victory
// animation has ended a second later.
void CTowerLayer::runPassAction() {
    add(this, make<CCSprite>(), m_targetMark->getPosition() + CCPoint{0, 30}, 202)
        ->runAction(
            Do::sequence({Towers::play("slt_sw_", 2, 15, 1), Do::call(this, &CTowerLayer::waitPass), Do::remove()}));
    announceBattle("tower.enter.notice35");
    const auto& won = G::attackTrialsTowerNpc;
    // A gain of zero gets no notice.
    for (const auto& [key, gain] : {std::pair("world.dev.getSoul", won.soulGain),
                                    {"tower.enter.notice14", won.secondGain},
                                    {"tower.enter.notice15", won.thirdGain}})
        if (gain)
            CCNoticeLayer::sharedNoticeLayer1()->showMsgCont(game_str(key) + to_str(gain), "0x00ff00", {400, 300});
}
void CTowerLayer::waitPass() {
    const bool isMaster = m_guards[m_current].number("ident") == m_guards.back().number("ident");
    m_guardButtons[m_current]->setLook(CCMenuItemSprite::Normal,
                                       makeSprite(isMaster ? "slt_boss_sw.png" : "slt_bb_sw.png"));
    // The master has no successor, so this branch must return before the button at `m_current + 1`
    // is read.
    if (isMaster) {
        m_targetMark->removeFromParent();
        m_playsReports = false;
        return finish(true, 500);
    }
    CCMenuItem* next = m_guardButtons[m_current + 1];
    next->setEnabled(true);
    m_targetMark->setPosition(next->getPosition() + CCPoint{0, 55});
    if (m_playsReports) replay(G::attackTrialsTowerNpc.reportId);
    // With automatic attacks, this closes the circle: each win starts the next fight, until the
    // master falls or a fight is lost.
    if (isTicked(m_autoEnter)) attack(m_current + 1);
}
void CTowerLayer::runNotPassAction() {
    // The player may try the same guard again, but `m_isFinished` holds his clicks back until the
    // dialog closes.
    m_guardButtons[m_current]->setEnabled(true);
    if (m_playsReports) replay(G::attackTrialsTowerNpc.reportId);
    announceBattle("tower.enter.notice36");
    finish(false, 300);
    // Counted after `finish`, so the dialog gets the number of earlier defeats, which is 0 at the
    // first one.
    ++m_failures;
}
void CTowerLayer::announceBattle(const char* outcomeKey) {
    // The guard at index 9 has a name of its own. The others are numbered from 1, so index 3 is
    // shown as 4.
    const std::string guard =
        m_current == 9 ? game_str("tower.enter.notice33") : game_str("tower.enter.notice37") + to_str(m_current + 1);
    // The notice keeps its own copy of the report's id. The player may click it after a later
    // fight has overwritten the global answer.
    CCNoticeLayer::sharedNoticeLayer()->showMsgContByClick(
        game_str("tower.enter.notice32") + "[" + guard + "]" + game_str(outcomeKey) + game_str("tower.enter.notice34"),
        "0x00ff00", {160, 330}, [report = G::attackTrialsTowerNpc.reportId] { replay(report); });
}
// Blocks attacks until the dialog calls `setFinishDialog`.
void CTowerLayer::finish(bool isPassed, int z) {
    m_isFinished = true;
    // `addToScene` shows the dialog above the chat, which may be open.
    addToScene(make<CTowerFinishedDialog>(isPassed, m_failures, Callback<>(this, &CTowerLayer::setFinishDialog)), z);
}

void CTowerLayer::inspire(int kind) {
    // Refuses only if both levels are at 5. With 5 and 4, the request still goes out and the
    // server decides.
    if (G::towerInspire.level1 == 5 && G::towerInspire.level2 == 5)
        return CCNoticeLayer::sharedNoticeLayer1()->showMsg("tower.enter.notice10", "0xff0000", {400, 240});
    request(Packet_C2S_TowerInspire{uint8_t(kind)}, {S_2_C_TOWER_INSPIRE}, &CTowerLayer::waitInspireRes, Quietly);
    disableUntilAnswered(m_inspireButtons[kind], S_2_C_TOWER_INSPIRE);
}
void CTowerLayer::waitInspireRes() {
    CCNoticeLayer* notices = CCNoticeLayer::sharedNoticeLayer1();
    // After a refusal, the labels keep the levels they showed before.
    if (G::towerInspire.result != 0) return notices->showMsg("tower.enter.notice9", "0xff0000", {400, 240});
    notices->showMsg("tower.enter.notice8", "0x00ff00", {400, 240});
    m_inspireLabels[0]->setString(to_str(int(G::towerInspire.level1)));
    m_inspireLabels[1]->setString(to_str(int(G::towerInspire.level2)));
}
