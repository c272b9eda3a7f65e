// Prepares a replay before its first step: loads the sheets and places the troops.
#include <cmath>

#include "app/CCGameSysTools.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "net/BattleRecords.h"
#include "scenes/battle/BattleBackground.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "scenes/battle/MasterStrategAction.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCProgress.h"
#include "ui/colorOfQuality.h"
#include "ui/Widgets.h"

// Loads the pictures and sounds for one step of the battle in each frame, so that the progress stays visible.
void CCPersonerBattleLayer::actionPreLoading(float) {
    const auto& steps = battleData->rounds;
    // `m_progress` is still null in the first call, so this preparation runs once although the
    // method is called in each frame.
    if (!m_progress) {
        m_progress = addToScene(make<CCProgress>(), 99);
        // Requested this early, the pictures of the strategies can arrive while the steps are
        // loading.
        MasterStrategAction::fetch();
        for (const BattleSide* side : {&battleData->attacker, &battleData->defender})
            for (const GeneralInfo& general : side->generals) art.loadSoldiers(general.soldierType);
    }
    // A record without steps counts as loaded, which avoids a division by zero. With 3 of 8 steps
    // loaded, the part is 0.375 and the text says 38%.
    const double part = steps.empty() ? 1 : double(m_loadedSteps) / double(steps.size());
    m_progress->setText("battle.step.load", std::to_string(std::lround(part * 100)) + "%");
    // The text is set before the step is loaded. So 100% appears in the call that finds nothing
    // left to load and goes on to wait for the downloads.
    if (m_loadedSteps < steps.size()) return art.loadStep(steps[m_loadedSteps++]);
    unschedule(&CCPersonerBattleLayer::actionPreLoading);
    schedule(&CCPersonerBattleLayer::waitDownloadRes);
}

void CCPersonerBattleLayer::waitDownloadRes(float) {
    const BattleArt::Arrivals sheets = art.arrivals();
    if (sheets.hasFailed) {
        // Stop polling before the dialog opens, or each further frame would open another one.
        unschedule(&CCPersonerBattleLayer::waitDownloadRes);
        addToScene(make<CCComfirmDialog>(&CCPersonerBattleScene::leave), 100)->setStr(game_str("dialog.dynamic.text5"));
        return;
    }
    m_progress->setText("battle.res.load", std::to_string(sheets.there) + "/" + std::to_string(sheets.all));
    if (sheets.there < sheets.all) return;
    unschedule(&CCPersonerBattleLayer::waitDownloadRes);
    // The order matters: placeTroops() takes the buff types and their animations from `art`, and
    // startReplay() needs the troops in place.
    art.build();
    placeTroops(true);
    placeTroops(false);
    m_progress->removeFromParent();
    startReplay();
    background->improve();
}

void CCPersonerBattleLayer::placeTroops(bool isAttacker) {
    for (const GeneralInfo& general : (isAttacker ? battleData->attacker : battleData->defender).generals) {
        BattleTroop& troop = this->troop(isAttacker, general.pos);
        // troop() returns the spare slot for a position outside 1 to 9, and that slot must stay
        // unused. If two generals have the same position, the first one keeps it.
        if (general.pos < 1 || general.pos > 9 || troop.block) continue;
        // This points into the record, which `battleData` keeps alive. The list of generals must
        // not change while the layer exists.
        troop.general = &general;
        troop.soldiers = general.soldiers;
        troop.mostSoldiers = int(general.maxSoldiers);

        // Three rows of three. Each lower row is shifted a little towards the edge of its side.
        const int column = (general.pos - 1) % 3, row = (general.pos - 1) / 3, forward = 117 * column - 12 * row;
        const int fillType = CCDataTools::getSoldierInfo(general.soldierType).number("fillType");
        const int lift = fillType == 4 ? 30 : fillType == 5 ? 40 : 0;
        // `forward` leads from the side's edge towards the middle. Position 5 has column 1 and row
        // 1, so it is 117 - 12 = 105. Without a lift, an attacker stands at {121, 206} and a
        // defender at {505, 206}.
        troop.place = {float(isAttacker ? 16 + forward : 610 - forward), float(285 - 79 * row + lift)};
        troop.block = add(this, getFZ(general.soldierType, isAttacker), troop.place);
        troop.block->setAnchorPoint(TopLeft);
        // The place is the top left corner of the block, so the area begins 62 units below it. It
        // is scaled here because ccTouchesBegan() compares it with locations on the screen.
        troop.touchArea = {troop.place.x * G::scaleX, (troop.place.y - 62) * G::scaleY, 160 * G::scaleX,
                           62 * G::scaleY};
        addBadge(troop, isAttacker, fillType == 4);

        for (const int type : art.buffTypes()) {
            CCAction* shine = art.createBufferAction(type);
            // A type without an animation gets no entry in `buffs`, so code that uses the map
            // can't expect one for each type.
            if (!shine) continue;
            const CCPoint shift = type == 0 ? CCPoint{80, -20} : CCPoint{isAttacker ? 80.f : 88.f, 20};
            // The markers are children of this layer and not of the block. Therefore they need the
            // troop's place in their position, and hiding the block doesn't hide them.
            CCSprite* marker = troop.buffs[type] = add(this, make<CCSprite>(), troop.place + shift);
            marker->setVisible(false);
            marker->runAction(shine);
        }
        troop.updateFigures();
    }
}

// The badge shows the first character of the general's name in the colour of his quality.
void CCPersonerBattleLayer::addBadge(const BattleTroop& troop, bool isAttacker, bool isHigh) {
    // Only the lower 16 bits of the id select the general's entry: 65541, which is 65536 + 5,
    // finds entry 5.
    const CCXMLData general = CCDataTools::getGeneralInfo(int(troop.general->generalId & 0xffff));
    const int quality = general.number("qualityType");
    const bool isBest = quality == 5;
    const char* frame = isAttacker ? (isBest ? "d1012.png" : "d375.png") : (isBest ? "d1013.png" : "d376.png");
    CCSprite* badge = addSpriteFrame(troop.block, frame, {isAttacker ? 77.f : 92.f, isBest ? 25.f : 20.f});
    if (isHigh) badge->setPosition(badge->getPosition() + CCPoint{0, 15});
    badge->setTag(BattleTroop::Badge);
    const std::string& own = troop.general->generalName;
    // The name in the record comes first. The configured one is used only if the record has none.
    const std::string name = CCGameSysTools::subStr(own.empty() ? general.text("name") : own, 0, 1);
    const float shift = isAttacker ? (isBest ? 7 : 4) : (isBest ? 0 : -3);
    add(badge, make<CCLabel>(name, 12), middle(badge) + CCPoint{shift, 2})->setColor(colorOfQuality(quality));
}

// Both startPlayAction() and rePlay() reach the steps through this timer, so openResultDialog()
// can cancel a pending start by unscheduling it.
void CCPersonerBattleLayer::actionPerform(float) { m_steps.begin(); }
