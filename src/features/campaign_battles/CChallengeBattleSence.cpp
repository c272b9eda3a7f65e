/*
 * Plays a recorded duel as a chain of animations. The constructor requests the record and the
 * pictures separately; `resCheck` builds the screen when the pictures are there, and `waitBattle`
 * adds the two sides once the record has been answered. Then `battleBegin`, `runEnd`, `runRound`,
 * `runHurt` and `hurtEnd` lead to one another through timers and action callbacks, until
 * `m_actionIndex` reaches the end of the record and `showResult` picks the banner from the
 * remaining health. Skipping breaks this chain and computes the same end state directly, while a
 * replay enters it again at `battleBegin`.
 */
#include "features/campaign_battles/CChallengeBattleSence.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Files.h"
#include "engine/Notifications.h"
#include "net/BattleRecords.h"
#include "scenes/battle/CCItemReportArea.h"
#include "state/chooseReport.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCNoticeLayer.h"
#include "ui/colorOfQuality.h"
#include "ui/FetchedPictures.h"
#include "ui/withIcon.h"
#include "web/CCMyCurlTools.h"
#include "web/CCResourceDownload.h"

static const Opens<CChallengeBattleSence> NAMELESS{[] {
    chooseReport(9);  // a duel that the sample server stores
    // The report must be chosen before this call, because the constructor requests the record at
    // once.
    CChallengeBattleSence::openChallengeBattleLayer();
}};

static constexpr const char *Banners = "Image/Anim/BattleGroupRes{1-3}.plist", *Fighters = "Image/Anim/DT0{1-9}.plist";
// The numbers of the fighters' animations. An attack of kind n has the number n + 1.
enum Movement { Walk = 1, Hurt = 7, Death = 8, DeathByThrust = 9 };

Weak<CChallengeBattleSence> CChallengeBattleSence::challengeBattleLayer;

void CChallengeBattleSence::openChallengeBattleLayer(const std::string& result, const std::string& closedNotice,
                                                     const std::string& color, const std::string& background) {
    closeChallengeBattleLayer();
    challengeBattleLayer = addToScene(make<CChallengeBattleSence>(result, closedNotice, color, background), 60);
}
void CChallengeBattleSence::closeChallengeBattleLayer() { discard(challengeBattleLayer); }

CChallengeBattleSence::CChallengeBattleSence(const std::string& result, const std::string& closedNotice,
                                             const std::string& color, const std::string& background)
    : m_result(result),
      m_closedNotice(closedNotice),
      m_color(color),
      m_background(background.empty() ? "UI/a/a370.png" : background),
      m_notices(add(this, make<CCNoticeLayer>(), {}, 100)) {
    // The layer may be closed before the answer arrives, so the callback holds only a weak
    // reference. `m_isAnswered` is set even if the record is null; otherwise a failed download
    // would leave the layer waiting forever.
    CCMyCurlTools::getChallengeBattle([viewer = Weak<CChallengeBattleSence>(this)](auto record) {
        if (viewer) viewer->m_record = std::move(record), viewer->m_isAnswered = true;
    });
    CCResourceDownload::need({Banners, Fighters, m_background.c_str()}, {this, &CChallengeBattleSence::resCheck});
}

void CChallengeBattleSence::resCheck(bool areThere) {
    if (!areThere) {
        // The message is added to the scene and not to this layer, so it remains when the layer is
        // gone.
        closeChallengeBattleLayer();
        addToScene(make<CCComfirmDialog>(), 100)->setStr(game_str("download.texttext1"));
        return;
    }
    for (const char* sheets : {Banners, Fighters})
        for (const std::string& sheet : Files::expanded(sheets)) m_art.loadSheet(sheet);
    addSprite(this, m_background, {400, 240});
    addSpriteFrame(this, "d709.png", {200, 425});
    addSpriteFrame(this, "d710.png", {595, 425});
    addSpriteFrame(this, "d713.png", {398, 450});

    auto* menu = add(this, make<MyMenu>());
    const auto addButton = [&](Tag tag, const char* caption, CCPoint at) {
        CCMenuItem* button = withIcon(addTextBtn(menu, {tag, "c210", "", at}), caption);
        // Only the close button is shown from the start. The others need the record, the fighters
        // or the report area, which don't exist yet.
        show(button, tag == Close);
        return button;
    };
    addButton(Close, "d629.png", {720, 52});
    m_skipItem = addButton(Skip, "d611.png", {650, 52});
    m_replayItem = addButton(Replay, "d628.png", {580, 52});
    m_shareItem = addButton(Share, "d714.png", {80, 52});
    // The record may arrive before or after the pictures, so this waits for the flag instead of
    // starting from the download callback.
    when([this] { return m_isAnswered; }, &CChallengeBattleSence::waitBattle, Quietly);
}

void CChallengeBattleSence::waitBattle() {
    if (!m_record)
        return tell(game_str("battle.download.error"), OneLine, 60, &CChallengeBattleSence::closeChallengeBattleLayer);
    debugLog("CHALLENGE BATTLE DOWNLOAD SUC");
    addSide(true);
    addSide(false);
    m_roundLabel = add(this, make<CCLabelBMFont>("0", "fonts/numBlack.fnt"), {395, 410});
    m_roundLabel->setScale(0.7f);
    m_reportArea = add(this, make<CCItemReportArea>(*m_record), {50, 150});
    m_reportArea->setVisible(false);
    scheduleOnce(&CChallengeBattleSence::battleBegin);
}

void CChallengeBattleSence::addSide(bool isAttacker) {
    const ChallengeBattle::Fighter& fighter = isAttacker ? m_record->attacker : m_record->defender;
    const char* role = isAttacker ? "ATTACK" : "DEFENSE";
    debugLog("%s NAME=%s", role, fighter.name.c_str());
    debugLog("%s LVL=%d", role, int(fighter.level));
    debugLog("%s GENERAL ID=%d", role, int(fighter.generalId));
    debugLog("%s GENERAL LVL=%d", role, fighter.generalLevel);
    debugLog("%s GENERAL STRENGTH=%d", role, int(fighter.strength));
    debugLog("%s GENERAL HEALTH=%d", role, fighter.health);

    const CCXMLData general = CCDataTools::getGeneralInfo(int(fighter.generalId));
    if (general) add(this, makeIcon(general), {isAttacker ? 71.f : 725.f, 425})->setScale(0.7f);
    addLabel(this, fighter.name + " Lv" + to_str(fighter.level), {isAttacker ? 230.f : 570.f, 450});
    // A general without a name of his own gets the one from the configuration.
    const std::string &own = fighter.generalName, name = own.empty() ? general.text("name") : own;
    addLabel(this,
             name + " Lv" + to_str(fighter.generalLevel) + " " + game_str("dialog.challengebattle.text1") + " " +
                 to_str(fighter.strength),
             {isAttacker ? 200.f : 600.f, 400}, colorOfQuality(general));

    Side& side = m_sides[isAttacker ? 0 : 1];
    // The bars are anchored at their outer ends, so `showHealth` can shrink them by scaling: the
    // attacker's left end stays at 113 and the defender's right end at 683.
    side.healthBar = isAttacker ? addSpriteFrame(this, "d711.png", {113, 425}, LeftMiddle)
                                : addSpriteFrame(this, "d712.png", {683, 425}, RightMiddle);
    side.healthLabel = add(this, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {isAttacker ? 213.f : 583.f, 425});
    side.healthLabel->setColor(Straw);
    side.entrance = {isAttacker ? 50.f : 750.f, 240};
    side.place = {isAttacker ? 280.f : 520.f, 240};
    side.health = side.fullHealth = fighter.health;
    showHealth(side);
}

void CChallengeBattleSence::showHealth(const Side& side) {
    // `side.health` may fall below zero, but the display stops there. With a full health of 200
    // and a harm of 250, health is -50, the label reads 0/200 and the bar has no width. A full
    // health of 0 is handled apart to avoid dividing by it.
    const int64_t left = std::max<int64_t>(side.health, 0);
    side.healthLabel->setString(to_str(left) + "/" + to_str(side.fullHealth));
    side.healthBar->setScaleX(side.fullHealth > 0 ? float(left) / float(side.fullHealth) : 0);
}

CCAnimation* CChallengeBattleSence::getBattleAnimation(int index) {
    // The number of frames of each animation, for `index` from 1 to 9. For example, Death is 8 and
    // has frames[7] = 13 frames. A new animation needs an entry here.
    constexpr int frames[] = {10, 12, 13, 14, 12, 16, 12, 13, 16};
    return m_art.effect("DT0" + std::to_string(index), frames[index - 1]);
}
CCAnimation* CChallengeBattleSence::deathBy(size_t action) {
    constexpr int thrust = 5;
    // The killing strike decides how the victim falls: kind 5 leads to animation 9, any other kind
    // to animation 8.
    return getBattleAnimation(m_record->actions[action].kind == thrust ? DeathByThrust : Death);
}
void CChallengeBattleSence::stand(const Side& side) {
    side.fighter->setDisplayFrame(SpriteFrameCache::shared().find("DT02_01.png"));
}

// Serves both the first run and each replay, so it restores everything that a finished duel has
// changed: health, the action index, the banner and the fighters.
void CChallengeBattleSence::battleBegin(float) {
    m_actionIndex = 0;
    m_walkersLeft = 2;
    discard(m_banner);
    for (Side& side : m_sides) {
        side.health = side.fullHealth;
        showHealth(side);
        discard(side.fighter);
        side.fighter = add(this, make<CCSprite>(), side.entrance, 10);
        side.fighter->setFlipX(&side == &m_sides[1]);
        // A fighter without health at the start is hidden but still walks, because `runEnd` must
        // be called once for each side.
        side.fighter->setVisible(side.health > 0);
        side.fighter->runAction(Do::forever(Do::animate(getBattleAnimation(Walk), 1)));
        side.fighter->runAction(
            Do::sequence({Do::moveTo(1, side.place), Do::call(this, &CChallengeBattleSence::runEnd)}));
    }
    show(m_skipItem, true);
}
void CChallengeBattleSence::runEnd() {
    // Both fighters report their arrival here. The first call lowers the counter from 2 to 1 and
    // returns; the second reaches 0 and starts the duel.
    if (--m_walkersLeft) return;
    for (const Side& side : m_sides) {
        // The walking animation repeats forever, so it has to be stopped explicitly.
        side.fighter->stopAllActions();
        stand(side);
    }
    runRound();
}

void CChallengeBattleSence::runRound() {
    if (m_actionIndex == m_record->actions.size()) return showResult();
    const auto& [kind, harm] = m_record->actions[m_actionIndex];
    // The sides strike in turn, so the parity of the index tells who acts: 0, 2 and 4 are the
    // attacker's actions, 1 and 3 the defender's. Two actions make a round, so action 4 opens
    // round 4 / 2 + 1 = 3.
    const bool isAttacker = m_actionIndex % 2 == 0;
    debugLog("%s act:%d harm:%d", isAttacker ? "attackside" : "defenseside", kind, int(harm));
    if (isAttacker) m_roundLabel->setString(to_str(m_actionIndex / 2 + 1));
    // Kinds of 9 and above have no animation of their own and use number 1, which keeps the index
    // within the table of `getBattleAnimation`.
    CCAnimation* attack = getBattleAnimation(kind < 9 ? kind + 1 : 1);
    strikerOf(m_actionIndex)
        .fighter->runAction(
            Do::sequence({Do::animate(attack, 0.5f), Do::call(this, &CChallengeBattleSence::attackEnd)}));
    // The victim reacts while the strike is still being shown. The reaction ends after at least
    // 0.3 + 0.3 = 0.6 seconds, later than the strike with its 0.5, so the striker stands again
    // before `hurtEnd` starts the next action.
    scheduleOnce(&CChallengeBattleSence::runHurt, 0.3f);
    ++m_actionIndex;
}
void CChallengeBattleSence::attackEnd(CCNode* fighter) { stand(m_sides[fighter == m_sides[0].fighter ? 0 : 1]); }

void CChallengeBattleSence::runHurt(float) {
    // `runRound` has already moved the index on, so the strike being shown is the one before it.
    const size_t action = m_actionIndex - 1;
    const uint32_t harm = m_record->actions[action].value;
    Side& side = victimOf(action);
    // Health is a signed 64-bit number, so a harm greater than the rest gives a negative value
    // instead of wrapping around.
    side.health -= harm;
    showHealth(side);
    const bool isAttacker = &side == &m_sides[0], lives = side.health > 0;
    // The victim is pushed 10 points away from the opponent and returns to his place, but only if
    // he survives.
    const CCPoint back{isAttacker ? -10.f : 10.f, 0};
    side.fighter->runAction(
        Do::sequence({Do::animate(lives ? getBattleAnimation(Hurt) : deathBy(action), lives ? 0.3f : 0.4f),
                      Do::call(this, &CChallengeBattleSence::hurtEnd)}));
    if (lives)
        side.fighter->runAction(Do::sequence({Do::moveTo(0.15f, side.place + back), Do::moveTo(0.15f, side.place)}));

    CCLabel* label = addLabel(this, "-" + to_str(harm), {side.place.x + back.x, 180}, Red, 30);
    reorderChild(label, 10);
    const float outside = isAttacker ? 200 : 610;
    label->runAction(Do::sequence({Do::scaleTo(0.15f, 1.5f), Do::scaleTo(0.15f, 1)}));
    // The number moves outwards, rises and then removes itself, while the action above makes it
    // swell and shrink at the same time.
    label->runAction(Do::sequence({Do::moveTo(0.2f, {outside, 180}), Do::moveTo(0.4f, {outside, 250}), Do::remove()}));
}
// Only a fighter who was killed by the final strike of the duel stays on the ground.
void CChallengeBattleSence::hurtEnd() {
    const size_t last = m_actionIndex - 1;
    // As long as actions remain, both fighters stand up again, even one without health. After the
    // last action, its victim stays down if he has no health left. With 5 actions, the last has
    // the index 4 and its victim is the defender.
    for (const Side& side : m_sides)
        if (m_actionIndex < m_record->actions.size() || &side != &victimOf(last) || side.health > 0) stand(side);
    runRound();
}

// Applies all actions at once and shows the result.
void CChallengeBattleSence::skipToResult() {
    const auto& actions = m_record->actions;
    // A pending `runHurt` would subtract its harm a second time. Stopping the actions below also
    // drops the callbacks that would continue the duel.
    unschedule(&CChallengeBattleSence::runHurt);
    m_actionIndex = actions.size();
    // Some actions may already have been applied, so the sum starts from full health again.
    for (Side& side : m_sides) side.health = side.fullHealth;
    for (size_t i = 0; i < actions.size(); ++i) victimOf(i).health -= actions[i].value;
    for (const Side& side : m_sides) {
        side.fighter->stopAllActions();
        side.fighter->setPosition(side.place);
        stand(side);
        showHealth(side);
    }
    if (!actions.empty()) {
        // Rounds up, because the attacker may have the last strike: 5 actions give round 3, as in
        // `runRound`, and 4 give round 2.
        m_roundLabel->setString(to_str((actions.size() + 1) / 2));
        const Side& last = victimOf(actions.size() - 1);
        // Shows the last frame of the fall, as if the animation had been played. It must come
        // after `stand`, which sets the upright frame.
        if (last.health <= 0) last.fighter->setDisplayFrame(deathBy(actions.size() - 1)->frames.back().get());
    }
    showResult();
}

void CChallengeBattleSence::showResult() {
    const int64_t attacker = m_sides[0].health, defender = m_sides[1].health;
    const std::string name = attacker > defender ? "TZTX002" : attacker == 0 && defender == 0 ? "QT124" : "TZTX003";
    m_banner = add(this, make<CCSprite>(), {400, 320});
    // Runs after this method has returned, so it holds its own copy of the name. It keeps the
    // banner moving between its last two frames.
    const auto shine = [name](CCNode* banner) {
        const auto& cache = SpriteFrameCache::shared();
        auto* last = make<CCAnimation>(std::vector{cache.find(name + "_09.png"), cache.find(name + "_10.png")});
        banner->runAction(Do::forever(Do::animate(last, 0.2f)));
    };
    m_banner->runAction(Do::sequence({Do::animate(m_art.effect(name, 10), 0.7f), Do::call(shine)}));
    show(m_replayItem, true);
    show(m_shareItem, true);
    show(m_skipItem, false);
    if (!m_result.empty()) m_notices->showMsgCont(m_result, m_color, {400, 240});
}

void CChallengeBattleSence::OnClick(int tag) {
    if (tag == Close) return menuCloseCallback(nullptr);
    if (tag == Share) return m_reportArea->showReport();
    // Skipping and replaying both hide an open report. Whatever is not handled by then is the
    // replay button.
    m_reportArea->setVisible(false);
    if (tag == Skip) return skipToResult();
    show(m_replayItem, false);
    show(m_shareItem, false);
    scheduleOnce(&CChallengeBattleSence::battleBegin);
}
// Only this way of closing posts the notification. After a failed download, the layer closes
// without it.
void CChallengeBattleSence::menuCloseCallback(CCObject*) {
    closeChallengeBattleLayer();
    if (!m_closedNotice.empty()) Notifications::shared().post(m_closedNotice);
}
