/*
 * Obtains the record of a battle, prepares the screen in stages and runs the duels on their lanes.
 * loadGroupData() and showBackground() need just the teams, while loadDatas() and buildField()
 * wait until the downloads of the fights have ended. After startLanes(), each lane is a chain: a
 * fight reports to duelEnded(), and loadBattle() puts the next one in its place. checkEnd() polls
 * the lanes until endBattle() can show the result, and replay() sets the lanes and teams back for
 * another run.
 */
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"

#include <algorithm>

#include "engine/Files.h"
#include "features/campaign_battles/group_viewer/battleMenuLayer.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleFight.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleLayer.h"
#include "features/chat/CCPublicChatLayer.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/battles.h"
#include "ui/CCProgress.h"
#include "web/CCMyCurlTools.h"
#include "web/CCResourceDownload.h"

template <class Viewer>
static void pushViewer() {
    CCDirector::shared().pushScene(make<Viewer>(true), Viewer::Fade);
}
static const Opens<CCGroupBattleSence> NAMELESS{pushViewer<CCGroupBattleSence>};
static const Opens<CCGroupBattleSenceNew> NAMELESS{pushViewer<CCGroupBattleSenceNew>};

static constexpr const char* BattleMusic = "Sound/zhandou.mp3";

CCGroupBattleSence::CCGroupBattleSence(bool download, bool isNewer) {
    // A download may finish after the player has left, so its callback holds the scene weakly and
    // does nothing if it is gone.
    const auto taking = [scene = Weak<CCGroupBattleSence>(this)](bool isWhole) {
        return [scene, isWhole](auto record) {
            if (scene) scene->takeRecord(std::move(record), isWhole);
        };
    };
    if (isNewer && download) CCMyCurlTools::getGroupBattleNew(taking(false), taking(true));
    if (isNewer && !download) takeRecord(G::groupBattleDataNew, true);
    if (!isNewer && download) CCMyCurlTools::getGroupBattle(taking(false), taking(true));
    if (!isNewer && !download) takeRecord(G::groupBattleData, true);
    waitFor(m_hasBegun, &CCGroupBattleSence::loadGroupData);
}
CCGroupBattleSence::~CCGroupBattleSence() {
    // Stop only this battle's music. The scene to which the player returns may already play its own.
    if (Sound::music().ends_with(BattleMusic)) Sound::stopMusic();
    MyThread::isInGroupBattle = false;
    // The global is cleared only if it still holds this battle's record, so that one stored since
    // then survives.
    if (m_battle && G::groupBattleData == m_battle->older) G::groupBattleData = nullptr;
    if (m_battle && G::groupBattleDataNew == m_battle->newer) G::groupBattleDataNew = nullptr;
}

template <class Record>
void CCGroupBattleSence::takeRecord(std::shared_ptr<Record> record, bool isWhole) {
    // A null record keeps the battle as it is but still ends the wait. If there has been none at
    // all, loadGroupData() shows an error. A second record replaces the battle, so references into
    // it may be kept only after `m_hasEnded`, as buildField() does.
    if (record) m_battle.emplace(std::move(record));
    m_hasBegun = true;
    m_hasEnded = isWhole;
}
// `isSo` is read again long after this method has returned, so it must refer to a member of the
// scene.
void CCGroupBattleSence::waitFor(const bool& isSo, void (CCGroupBattleSence::*then)()) {
    auto* indicator = add(this, make<CCProgress>(), {}, 1004);
    indicator->setText("battle.download");
    when([&isSo] { return isSo; },
         [this, indicator, then] {
             indicator->removeFromParent();
             (this->*then)();
         },
         Quietly);
}
void CCGroupBattleSence::check(std::vector<const char*> sheets, const char* titleKey,
                               void (CCGroupBattleSence::*then)()) {
    const auto checked = [this, sheets, then](bool areThere) {
        if (!areThere) return CCDirector::shared().popScene();
        // `m_sheets` holds the sheets for as long as the scene lives. One pattern may stand for
        // several sheets.
        for (const char* pattern : sheets)
            for (const std::string& sheet : Files::expanded(pattern)) m_sheets.emplace_back(sheet);
        (this->*then)();
    };
    CCResourceDownload::need(sheets, checked, this, titleKey);
}

void CCGroupBattleSence::loadGroupData() {
    if (!m_battle) return CCPersonerBattleScene::showError(this);
    std::vector sheets{m_battle->hasFigures() ? "Image/WarBg/tzdu_02.plist" : "Image/WarBg/tzdu.plist"};
    if (m_battle->isNewer()) sheets.push_back("Image/WarBg/TDZBS.plist");
    check(sheets, "", &CCGroupBattleSence::showBackground);
}
void CCGroupBattleSence::showBackground() {
    auto* back = add(this, make<CCLayer>());
    scaleToScreen(back);
    const char* picture = m_battle->hasFigures() ? "tzdu_02.png" : m_battle->isNewer() ? "TDZBS.png" : "tzdu.png";
    addSpriteFrame(back, picture, {}, BottomLeft);
    waitFor(m_hasEnded, &CCGroupBattleSence::loadDatas);
}
void CCGroupBattleSence::loadDatas() {
    MyThread::isInGroupBattle = true;
    Sound::stopMusic(true);
    Sound::playMusic(G::game_resource_root_path + BattleMusic);
    std::vector sheets{"Image/Anim/BattleGroupBegin.plist", "Image/Anim/BattleGroupRes{1-2}.plist"};
    if (m_battle->hasFigures())
        sheets.push_back("Image/GroupBattle/TZ0{6-8}.plist");
    else
        sheets.insert(sheets.end(), {"Image/GroupBattle/GroupBattle.plist", "Image/GroupBattle/TZ0{1-5}.plist"});
    check(sheets, "dialog.af.text7", &CCGroupBattleSence::buildField);
}

void CCGroupBattleSence::buildField() {
    for (const int side : {GroupReplay::Attackers, GroupReplay::Defenders})
        addChild(m_teamLists[side] = make<CCGroupBattleLayer>(*m_battle, side));
    m_field = add(this, make<CCNode>());
    scaleToScreen(m_field);
    const auto arranged = m_battle->battleArrage();
    for (size_t lane = 0; lane < m_lanes.size(); ++lane) m_lanes[lane].duels = arranged[lane];
    m_menuLayer = add(this, make<battleMenuLayer>(this));
    m_menuLayer->addOverlays();
    addChild(make<CCPublicChatLayer>(false, true), 48, 30);
    updateTeams();
    // The check can run before startLanes(), because a lane with duels isn't finished while its
    // `ended` is 0.
    schedule(&CCGroupBattleSence::checkEnd, 0.5f);
}
void CCGroupBattleSence::updateTeams() {
    for (CCGroupBattleLayer* list : m_teamLists) list->updateTeams();
    m_menuLayer->updateTitle();
}

void CCGroupBattleSence::startLanes() {
    for (int lane = 0; lane < GroupReplay::Lanes; ++lane) loadBattle(lane);
}
void CCGroupBattleSence::duelEnded(int lane) {
    // Counts before loading. After the last duel loadBattle() returns at once, and checkEnd()
    // finds the lane finished.
    ++m_lanes[lane].ended;
    loadBattle(lane);
}
// Starts the next duel of a lane. Removes the previous one first. Otherwise a winner who stays on the field would be
// drawn twice.
void CCGroupBattleSence::loadBattle(int number) {
    Lane& lane = m_lanes[number];
    if (lane.next == lane.duels.size()) return;
    const int index = lane.duels[lane.next];
    const GroupReplay::Duel& duel = m_battle->duels[index];
    std::array<bool, 2> walksIn{true, true};
    if (lane.next > 0) {
        const auto& before = m_battle->duels[lane.duels[lane.next - 1]].teams;
        // After a duel of teams 4 and 9, a duel of 4 and 12 lets only the second team walk in. If
        // neither team changes, the second walks in all the same, because setPos() needs a walk to
        // get the duel going.
        walksIn[0] = duel.teams[0] != before[0];
        walksIn[1] = !walksIn[0] || duel.teams[1] != before[1];
        lane.shown->removeFromParent();
    }
    ++lane.next;
    lane.shown = make<CCGroupBattleFight>(duel, this);
    m_field->addChild(lane.shown, index);
    lane.shown->setPos(walksIn, number);
    // The marks must be set before updateTeams(), which then leaves these teams out of the
    // corners.
    for (const int side : {GroupReplay::Attackers, GroupReplay::Defenders}) m_battle->team(duel, side).isInPlay = true;
    updateTeams();
}

void CCGroupBattleSence::checkEnd(float) {
    // Compares `ended` and not `next`, which reaches the size as soon as the last duel starts. A
    // lane without duels counts as finished.
    if (std::ranges::all_of(m_lanes, [](const Lane& lane) { return lane.ended == lane.duels.size(); })) endBattle();
}
void CCGroupBattleSence::endBattle() {
    // Ends the polling first, or the next check could show the result again. The fights stopped
    // below make no further reports, so no lane starts another duel.
    unschedule(&CCGroupBattleSence::checkEnd);
    for (const Lane& lane : m_lanes)
        if (lane.shown) lane.shown->stopAllAction();
    m_menuLayer->showResult();
}
void CCGroupBattleSence::replay() {
    m_field->removeAllChildren();
    // Keeps the list of duels but resets the counters and `shown`, whose fight has just been
    // removed from the field.
    for (Lane& lane : m_lanes) lane = {lane.duels};
    // Has to come before updateTeams(), which draws the corners from the battle's state.
    m_battle->rewind();
    updateTeams();
    schedule(&CCGroupBattleSence::checkEnd, 0.5f);
}
