/*
 * Gets the record of a battle, by download or from the caller, and builds the replay from it. Both
 * ways meet in build(), which loads the background's sheet, may change the music, and stacks the
 * battlefield, the chat and the buttons. The destructor undoes these changes to shared state and
 * passes the result on, so it matters that the scene is really destroyed when it closes.
 */
#include "scenes/battle/CCPersonerBattleScene.h"

#include "engine/CCDirector.h"
#include "engine/CCMenu.h"
#include "engine/Sound.h"
#include "features/chat/CCPublicChatLayer.h"
#include "net/BattleRecords.h"
#include "net/MyThread.h"
#include "scenes/battle/BattleResultDialog.h"
#include "scenes/battle/BattleUILayer.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "state/campaign.h"
#include "state/travel_board.h"
#include "ui/CCProgress.h"
#include "ui/Widgets.h"
#include "web/CCGameHttp.h"
#include "web/CCMyCurlTools.h"
#include "web/CCReourceManager.h"

static constexpr const char* BattleMusic = "Sound/zhandou.mp3";

CCPersonerBattleScene::CCPersonerBattleScene() {
    auto* waiting = make<CCProgress>();
    waiting->setText("battle.download");
    m_waiting = add(this, waiting, {}, 1004);
    CCMyCurlTools::getPersonalBattleData({this, &CCPersonerBattleScene::downloaded});
}
CCPersonerBattleScene::CCPersonerBattleScene(std::shared_ptr<PersonalBattleData> record, bool withMusic) {
    // Without a record the scene stays empty, and the destructor reports -1.
    if (record) build(std::move(record), withMusic);
}
CCPersonerBattleScene::~CCPersonerBattleScene() {
    // Only build() adds the sheet, and it sets `m_battleData` first. Without a record there is
    // nothing to remove.
    if (m_battleData) CCReourceManager::removeSpriteFramesFromFile(m_backSheet);
    G::s_isHasResItem = true;          // show the result button again in the next replay
    G::showBattleFailedGuide = false;  // the guide was only meant for this battle
    // If the battle's music still plays, the scene below hasn't started its own. So restart the music that played
    // before.
    if (!m_musicBelow.empty() && Sound::music() == BattleMusic) Sound::playMusic(m_musicBelow);
    m_told(m_battleData ? m_battleData->result : -1);
}

void CCPersonerBattleScene::downloaded(std::shared_ptr<PersonalBattleData> record) {
    m_waiting->removeFromParent();
    // Set before the check for a missing record, so a failed download counts as not won and no
    // older result remains.
    G::s_BattleResult = record && record->result == PersonalBattleData::AttackerWon;
    if (!record) return showError(this);
    build(std::move(record), !MyThread::isInGroupBattle);
    if (!fromSharedList.empty()) CCGameHttp::sharedGameHttp()->lookupReport(fromSharedList);
}

void CCPersonerBattleScene::showError(CCScene* viewer) {
    auto* layer = add(viewer, make<CCLayer>());
    scaleToScreen(layer);
    add(layer, make<CCLabel>(game_str("battle.download.error"), 20), {400, 240});
    CCMenuItem* exit = makeButton({"c47"}, game_str("battle.menuitem.exit"), Straw, 18, {}, &leave);
    add(add(layer, make<CCMenu>()), exit, {400, 180});
}
// This pops whatever scene is running, so call it only while the replay is on top.
void CCPersonerBattleScene::leave() { CCDirector::shared().popScene(); }

void CCPersonerBattleScene::build(std::shared_ptr<PersonalBattleData> record, bool withMusic) {
    m_battleData = std::move(record);
    // The name is kept because the destructor must remove the same sheet.
    m_backSheet = "Image/BattleUI/" + BattleResultDialog::effectOf(m_battleData->backNum) + ".plist";
    CCReourceManager::addSpriteFramesWithFile(m_backSheet);
    if (withMusic) {
        // Read the current music before replacing it. If `withMusic` is false, `m_musicBelow`
        // stays empty and the destructor leaves the music alone.
        m_musicBelow = Sound::music();
        Sound::playMusic(BattleMusic);
    }
    auto* field = make<CCPersonerBattleLayer>(m_battleData, this);
    addChild(field, 0, CCPersonerBattleLayer::Tag);
    addChild(make<CCPublicChatLayer>(true, false), 0, 30);
    // The buttons need the finished battlefield, so `battleUILayer` is still null while the
    // battlefield's constructor runs. The three layers share the z-order 0 and are drawn in the
    // order in which they are added, with the buttons on top.
    field->battleUILayer = make<BattleUILayer>(field);
    addChild(field->battleUILayer, 0, 20);
}
