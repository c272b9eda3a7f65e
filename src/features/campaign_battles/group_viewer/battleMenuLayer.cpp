/*
 * Draws the overlay of a group battle and leads it from the opening animation to the result and
 * back. The constructor and replay both schedule animSchedule, which plays the opening and then
 * starts the lanes of the scene. showResult replaces the skip button with the end buttons, the
 * banner and the reward. addOverlays has to run before the player can use the list or the replay,
 * because both need the report layer.
 */
#include "features/campaign_battles/group_viewer/battleMenuLayer.h"

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "features/campaign_battles/group_viewer/BattleReportLayer.h"
#include "features/campaign_battles/group_viewer/BattleWinNumLayer.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleFight.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"
#include "scenes/battle/CCItemReportArea.h"
#include "ui/FetchedPictures.h"
#include "ui/GroupReward.h"
#include "ui/Numbers.h"
#include "ui/TextLines.h"

battleMenuLayer::battleMenuLayer(CCGroupBattleSence* scene) : m_scene(scene), m_battle(scene->battle()) {
    scaleToScreen(this);
    const bool isNewer = m_battle.isNewer();
    if (isNewer)
        addSized(this, "UI/a/a697.png", {642, 85}, {400, 440});
    else
        addSpriteFrame(this, "a125.png", {400, 440});
    CCMenu* menu = add(this, make<CCMenu>());
    m_skipItem = addTextBtn(menu, {Skip, {"c47", 3}, "battle.group.text4", {730, 30}});
    m_replayItem = addTextBtn(menu, {Replay, {"c47", 3}, "battle.group.text10", {470, 30}});
    m_listItem = addTextBtn(menu, {List, {"c47", 3}, "battle.group.text5", {600, 30}});
    // Exit stands in the same place as Skip, so the two must not be visible together. showResult
    // hides Skip before it shows the end buttons.
    m_exitItem = addTextBtn(menu, {Exit, {"c47", 3}, "battle.group.text11", {730, 30}});
    m_reportItem = addLabelBtn(menu, Share, game_str("chat.showreportitem"), {200, 20}, Straw, 20);
    m_reportArea = add(
        this, isNewer ? make<CCItemReportArea>(*m_battle.newer) : make<CCItemReportArea>(*m_battle.older), {50, 150});
    m_titles = {addLabel(this, "", {250, isNewer ? 445.f : 455.f}, Straw, 15),
                addLabel(this, "", {550, isNewer ? 445.f : 455.f}, Straw, 15)};
    if (isNewer) {
        addLabel(this, shortCountryName(m_battle.sides[0].country), {110, 445}, Yellow, 20);
        addLabel(this, game_str("dialog.pvp.text20"), {140, 445}, Straw, 15);
        addLabel(this, shortCountryName(m_battle.sides[1].country), {690, 445}, Yellow, 20);
        addLabel(this, game_str("dialog.pvp.text21"), {660, 445}, Straw, 15);
        m_winNumItem = addBoardFlap(menu, "c316_2.png", {770, 390}, [this] { showWinNumLayer(true); });
    }
    // Holds the sprites and labels of the opening and of the result, so that removing its children
    // clears both at once.
    m_result = add(this, make<CCNode>());
    // Skip stays disabled until the opening has ended, because the lanes start only then.
    m_skipItem->setEnabled(false);
    showEndButtons(false);
    scheduleOnce(&battleMenuLayer::animSchedule, 1);
}
void battleMenuLayer::addOverlays() {
    m_reportLayer = add(m_scene, make<BattleReportLayer>(m_battle));
    if (!m_battle.isNewer()) return;
    m_winNumLayer = add(m_scene, make<BattleWinNumLayer>([this] { showWinNumLayer(false); }));
    showWinNumLayer(false);
}

// Turns "name,server" into "[server]name".
static std::string titleAcrossServers(const std::string& side) {
    const std::vector<std::string> parts = CCDataTools::mySplit(side, ',');
    // For example, "Ann,S2" becomes "[S2]Ann". A name that doesn't split into exactly two parts
    // stays as it is.
    const std::string name = parts.size() == 2 ? "[" + parts[1] + "]" + parts[0] : side;
    // The length is measured after the server has been added, so the brackets and the server count
    // towards the 25 bytes.
    return name.size() > 25 ? CCDataTools::substr(name, 0, 10) + "..." : name;
}
void battleMenuLayer::updateTitle() {
    constexpr int slots = 30;
    for (const int i : {GroupReplay::Attackers, GroupReplay::Defenders}) {
        const GroupReplay::Side& side = m_battle.sides[i];
        const std::string name = titleAcrossServers(side.name), count = outOf(side.waiting(), slots);
        // An older record counts the waiting teams against the teams of that side, a newer one
        // against a fixed 30 slots. In the newer form the count stands on the inner side of both
        // names, towards the middle of the screen.
        m_titles[i]->setString(!m_battle.isNewer()           ? side.name + outOf(side.waiting(), int(side.teams.size()))
                               : i == GroupReplay::Attackers ? name + " " + count
                                                             : count + " " + name);
    }
}

void battleMenuLayer::animSchedule(float) {
    const auto opened = [this] {
        m_scene->startLanes();
        show(m_skipItem, true);
    };
    // The sprite starts without a picture and gets its frames from the animation. It removes
    // itself as the last step, after the lanes have started.
    add(m_result, make<CCSprite>(), {400, 240})
        ->runAction(Do::sequence({Do::animate(getSpriteFrames("TZTX001", 11), 0.5f), Do::call(opened), Do::remove()}));
}

void battleMenuLayer::showResult() {
    unschedule(&battleMenuLayer::animSchedule);  // a battle without duels can end before its opening animation starts
    m_result->removeAllChildren();
    m_skipItem->setVisible(false);
    // A result outside the three known values gets neither a banner nor a reward, but the player
    // still needs the buttons to leave or replay.
    if (m_battle.result < GroupReplay::AttackerWon || m_battle.result > GroupReplay::Draw) return showEndButtons(true);
    // A draw shows the same banner as a victory of the defenders.
    const std::string board = m_battle.result == GroupReplay::AttackerWon ? "TZTX002" : "TZTX003";
    // Runs when the banner's first animation is over. It keeps the banner moving and only then
    // brings up the end buttons, whereas the reward appears at once.
    const auto shine = [this, board](CCNode* sprite) {
        sprite->runAction(Do::forever(Do::animate(getSpriteFrames(board, 10, 9), 0.2f)));
        showEndButtons(true);
    };
    add(m_result, make<CCSprite>(), {400, 240})
        ->runAction(Do::sequence({Do::animate(getSpriteFrames(board, 10), 0.5f), Do::call(shine)}));
    showReward();
}
void battleMenuLayer::showReward() {
    const BattleReward* reward = m_battle.isNewer() ? ownReward(*m_battle.newer) : ownReward(*m_battle.older);
    if (!reward) return;
    addLabel(m_result, rewardLine(*reward), {400, 185}, Straw, 20);
    // The item gets its own row only if its id isn't 0 and the item is known. The reward line
    // above it doesn't depend on that.
    if (const CCXMLData item = CCDataTools::getItemInfo(reward->itemId); item && reward->itemId != 0)
        addRow(m_result, {{game_str("battle.group.text13"), Straw}, nameInBrackets(item)}, {400, 165});
}
// Also closes the report area on each change, so that a report opened with Share doesn't stay over
// a replay.
void battleMenuLayer::showEndButtons(bool on) {
    for (CCMenuItem* button : {m_replayItem, m_listItem, m_reportItem, m_exitItem}) button->setVisible(on);
    m_reportArea->setVisible(false);
}

void battleMenuLayer::OnClick(int tag) {
    switch (tag) {
        case Skip:
            if (m_winNumLayer) m_winNumLayer->showWinNumResult(m_battle);
            return m_scene->endBattle();
        case List: showWinNumLayer(false); return slideList();
        case Replay: return replay();
        case Exit: return CCDirector::shared().popScene();
        case Share: return m_reportArea->showReport();
    }
}
void battleMenuLayer::slideList() {
    // The button is locked until the slide reports its end, so that a second tap can't start
    // another slide in between.
    m_listItem->setEnabled(false);
    m_reportLayer->slide([this] { m_listItem->setEnabled(true); });
}
void battleMenuLayer::showWinNumLayer(bool on) {
    // The board can't open while the list is slid in, but it can be closed at any time. The null
    // test also covers m_winNumItem, which exists only for the newer kind of record.
    if (!m_winNumLayer || (on && m_reportLayer->isSlidIn())) return;
    m_winNumLayer->setVisible(on);
    m_winNumItem->setVisible(!on);
}
void battleMenuLayer::replay() {
    if (m_winNumLayer) m_winNumLayer->clearItemInfo();
    showEndButtons(false);
    m_result->removeAllChildren();
    m_scene->replay();
    // The opening waits 0.6 instead of 0.1 seconds if the list is slid in, which gives the list
    // time to move away. The delay is chosen before slideList starts that movement.
    scheduleOnce(&battleMenuLayer::animSchedule, m_reportLayer->isSlidIn() ? 0.6f : 0.1f);
    if (m_reportLayer->isSlidIn()) slideList();
}
