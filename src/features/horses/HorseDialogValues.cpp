/*
 * Writes the selected horse's data into the widgets and plays the effects for its progress. On
 * every frame update compares G::s_horseId with the horse on show, and a difference leads through
 * setHorseInfo to updateHorseInfo, which passes one Stars value to the methods for the parts of
 * the screen. Those methods read m_bloodId and m_isTopLevel, so both must be set first. A gain in
 * exp takes a shorter path through runHaveNewStarAction, which animates from the old state to the
 * new one.
 */
#include <algorithm>

#include "app/wholePercent.h"
#include "config/lookups/horses.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "features/horses/CCHorseShowArea.h"
#include "features/horses/HorseDialog.h"
#include "features/horses/Horses.h"
#include "features/horses/HorseSprite.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/horses.h"
#include "ui/FrameAnimation.h"
#include "ui/Numbers.h"

// Effects are found again by these tags among the children of one node, so a tag may be reused
// under different parents but not for two effects on the same one.
static constexpr int UnlockHintTag = 524, StateGlowTag = 525, EffectTag = 526;
static constexpr CCPoint TopLevelEffectAt{450, 125};

static void dropEffect(CCNode* node, int tag) {
    if (CCNode* effect = node->getChildByTag(tag)) effect->removeFromParent();
}
// Shows or removes a glow that invites the player to press the button.
static void runHaveStateAction(CCNode* button, bool isOn) {
    // The old glow goes first in both cases, so repeated refreshes leave one glow and not a stack
    // of them.
    dropEffect(button, StateGlowTag);
    if (!isOn) return;
    CCSprite* glow = Horses::addLoop(button, "QT162_", 12, middle(button) - CCPoint{5, 0});
    glow->setTag(StateGlowTag);
    glow->setScale(1.2f);
}
void HorseDialog::runActionByTargetAndType(CCNode* target, const char* prefix, int frames, CCPoint at, float scaleX) {
    dropEffect(target, EffectTag);
    CCSprite* effect = Horses::addBurst(target, prefix, frames, at, 1, 10);
    effect->setTag(EffectTag);
    effect->setScaleX(scaleX);
}

void HorseDialog::update(float) {
    // An id of 0 means that no horse is on show yet. The first fill has to come from another
    // caller; after that, changes are picked up here.
    if (m_horseId != 0 && m_horseId != G::s_horseId) setHorseInfo();
}
void HorseDialog::setHorseInfo() {
    m_horseId = G::s_horseId;
    if (m_horseId == 0) return;
    m_bloodId = CCDataTools::getHorseBloodByIdent(m_horseId);
    const bool isOwn = CCDataTools::isHaveHorse(m_horseId);
    if (m_showArea->isVisible()) isOwn ? m_showArea->showItem(m_bloodId) : m_showArea->setVisible(false);
    // A hide that runUnlockHorseAction started may still be waiting its 0.3 seconds. Left running,
    // it would uncover a locked horse selected in the meantime.
    m_lockLayer->stopAllActions();
    m_lockLayer->setVisible(!isOwn);
    // Must follow setVisible, because it reads the visibility of the lock layer to decide about
    // the hint.
    runUnlockHorseAction(false);
    updateHorseInfo();
}

void HorseDialog::updateHorseInfo() {
    // Keeps the exp now on show as the point from which runHaveNewStarAction measures the next
    // gain.
    if (const Protocol::HorseInfo* own = CCDataTools::getHorseInfoByIdent(m_horseId)) m_shownExp = own->exp;
    const uint32_t bought = G::s_horseInfo.buyTrainNum;
    m_horseSprite->updateHorse(m_horseId);
    // One training place exists without buying. With 0 or 1 bought there are 1 or 2 places and the
    // button is offered; with 2 bought there are 3 and it disappears.
    m_buyPlaceButton->setVisible(bought <= 1);
    if (const CCXMLData horse = CCDataTools::getHorseCfgByIdent(m_horseId)) {
        const Horses::Stars stars(m_horseId);
        m_isTopLevel = stars.isTop();
        m_unlockLabel->setString(horse.text("unlockDesc"));
        m_nameLabel->setString(horse.text("name"));
        m_nameLabel->setColor(Horses::colorOf(CCDataTools::getHorseBloodCfgByIdent(m_bloodId)));
        // If there is no frame for this level, the previous digit stays.
        if (CCSpriteFrame* digit = SpriteFrameCache::shared().find(numberedKey("d1001_%d.png", horse.number("level"))))
            m_levelSprite->setDisplayFrame(digit);
        updateEffectRows(horse);
        updateAttrRows(horse, stars);
        updateStars(stars);
        updateButtons(stars);
        updateTraining();
    }
    m_trainingCountLabel->setString(game_str("horse.info.text46", Horses::getHorseTrainNum(), bought + 1));
    m_rushesLeftLabel->setString(game_str("horse.info.text50", Horses::rushesText(Horses::rushesLeft())));
}

void HorseDialog::updateEffectRows(CCXMLData horse) {
    // Only rows with a value move y down, so the list has no gaps. If just the first and third
    // effects have values, they stand at 305 and 287.
    float y = 305;
    for (size_t row = 0; row < Horses::EffectTypes.size(); ++row) {
        const bool isPercentage = Horses::isPercentage(row);
        const CCXMLData effect = horse.child("ExtendAttr").lastChild("Effect", "effectType", Horses::EffectTypes[row]);
        const double given = effect.decimal("value");
        // Amounts lose their fraction, so 12.9 becomes 12, and 0.5 becomes 0 and hides its row.
        const int value = isPercentage ? wholePercent(given) : int(given);
        m_effectNameLabels[row]->setVisible(value != 0);
        m_effectValueLabels[row]->setVisible(value != 0);
        if (value == 0) continue;
        m_effectValueLabels[row]->setString(Horses::effectText(row, value));
        m_effectNameLabels[row]->setPosition(isPercentage ? 50 : 40, y);
        m_effectValueLabels[row]->setPosition(isPercentage ? 105 : 90, y);
        y -= 18;
    }
}
void HorseDialog::updateAttrRows(CCXMLData horse, const Horses::Stars& stars) {
    if (!horse.child("Attrs")) return;
    // The second set is worked out as if one more star were lit. With full stars it is not shown,
    // and "--" takes its place.
    const auto now = CCDataTools::getHorseAttrs(horse, stars.lit),
               next = CCDataTools::getHorseAttrs(horse, stars.lit + 1);
    for (size_t row = 0; row < now.size(); ++row) {
        m_attrLabels[row]->setString("+" + to_str(now[row]));
        m_nextAttrLabels[row]->setString(stars.isFull() || next[row] == 0 ? "--" : "+" + to_str(next[row]));
    }
}

void HorseDialog::updateStars(const Horses::Stars& stars) {
    for (size_t i = 0; i < m_starSlots.size(); ++i) {
        // With most = 5 and lit = 3, slots 0 to 4 are visible and 0 to 2 are lit.
        m_starSlots[i]->setVisible(int(i) < stars.most);
        m_litStars[i]->setVisible(int(i) < stars.lit);
    }
    // Ends the one-second growth from runHaveNewStarAction, which would otherwise go on changing
    // the scale set here.
    m_expBar->stopAllActions();
    m_expBar->setScaleX(stars.fill());
    m_expLabel->setString(outOf(stars.gathered, stars.perStar));
    m_expLabel->setVisible(!stars.isFull());
    m_expFullLabel->setVisible(stars.isFull());
    if (stars.isFull()) closeOneKeyTrain();

    discard(m_topLevelEffect);
    m_topLevelEffect = m_isTopLevel ? Horses::addLoop(this, "QT173_2_", 12, TopLevelEffectAt, 1) : nullptr;
}

void HorseDialog::updateButtons(const Horses::Stars& stars) {
    const bool isOwn = CCDataTools::isHaveHorse(m_horseId), isTraining = Horses::isTrainHorse(m_horseId);
    getTextBtnLabel(m_rushButton)->setString(game_str(m_isTopLevel ? "horse.info.text91" : "horse.info.text47"));
    dropEffect(m_rushButton, EffectTag);
    if (m_isTopLevel) Horses::addLoop(m_rushButton, "QT178_", 11, middle(m_rushButton))->setTag(EffectTag);
    m_oneKeyButton->setEnabled(!m_isTopLevel);
    // The button works whenever the stars are full, but it glows only if the horse is also owned
    // and has a next level.
    m_levelUpButton->setEnabled(stars.isFull());
    runHaveStateAction(m_levelUpButton, isOwn && stars.isFull() && stars.hasNext);
    getTextBtnLabel(m_trainButton)->setString(game_str(isTraining ? "horse.info.text38" : "horse.info.text05"));
    runHaveStateAction(m_trainButton, isOwn && !stars.isFull() && !isTraining && Horses::IsHaveHorseTrain(m_horseId));
}

void HorseDialog::updateTraining() {
    const bool isTraining = Horses::isTrainHorse(m_horseId);
    // An owned horse at the top level counts as gaining even when it is not in training.
    const bool gains = isTraining || (m_isTopLevel && CCDataTools::isHaveHorse(m_horseId));
    updateHorseInspireTime();  // an inspiration may have ended while other horses were shown
    // The argument means stop, so the effect plays only for a top-level horse whose bloodline is
    // the inspired one. The call above must come first, as it sets the bloodline to 0 once the
    // time is over.
    m_horseSprite->playInspire(!m_isTopLevel || int(G::s_horseInspire.blood) != m_bloodId);
    m_horseSprite->playTrain(!isTraining);
    m_stateLabel->setString(game_str(gains ? "horse.info.text02" : "horse.info.text03"));
    m_expRateLabel->setString(gains ? Horses::trainingRateText() : "");
    m_achieveLabel->setString(gains ? game_str("horse.info.text53", Horses::getAchieveNum()) : "");
}

void HorseDialog::updateHorseInspireTime(float) {
    Protocol::Packet_S2C_HorseInspire& inspiration = G::s_horseInspire;
    const int64_t left = inspiration.endTime - CCDataUitls::serverTime();
    m_inspireLabel->setVisible(m_isTopLevel && left > 0);
    m_inspireTimeLabel->setVisible(m_isTopLevel && left > 0);
    if (!m_isTopLevel) return;
    if (left <= 0) {
        inspiration.blood = 0;
        return m_horseSprite->playInspire(true);
    }
    // The value is in hundredths of a percent: 2500 is shown as 25%.
    m_inspireLabel->setString(game_str("horse.info.text92") +
                              to_str(Horses::gethorseInspire(int(inspiration.blood)) / 100) + "%");
    // The limit keeps a very long time from wrapping to a negative number in the cast.
    m_inspireTimeLabel->setString(CCDataUitls::getTimeHourStr(int32_t(std::min<int64_t>(left, INT32_MAX))));
}

// With true it celebrates an unlock and hides the lock layer; with false it only adds or removes
// the hint. A hint that is already there is kept, so refreshes do not restart its loop.
void HorseDialog::runUnlockHorseAction(bool isUnlocked) {
    const bool invites = !isUnlocked && m_lockLayer->isVisible() && Horses::isUnlockHorse(m_horseId);
    if (!invites) dropEffect(m_lockLayer, UnlockHintTag);
    if (isUnlocked) {
        // The burst belongs to the dialog and not to the lock layer, so it plays on after the
        // layer is hidden.
        Horses::addBurst(this, "QT169_", 7, {365, 370}, 1);
        m_lockLayer->runAction(Do::sequence({Do::wait(0.3f), Do::hide()}));
    } else if (invites && !m_lockLayer->getChildByTag(UnlockHintTag)) {
        CCSprite* hint = Horses::addLoop(m_lockLayer, "QT170_", 12, {357, 302});
        hint->setTag(UnlockHintTag);
        hint->setScale(0.9f);
    }
}

void HorseDialog::runHaveNewStarAction(uint64_t exp, uint32_t rate) {
    const CCXMLData horse = CCDataTools::getHorseCfgByIdent(m_horseId);
    if (!horse) return;
    // Stores the new exp and takes the old one in a single step, so a second gain is measured from
    // the first.
    const auto before = int32_t(std::exchange(m_shownExp, exp)), after = int32_t(exp);
    const Horses::Stars from(horse, before), to(horse, after);
    // Going from 2 lit stars to 4 lights slots 2 and 3. If the exp has not risen, the loop does
    // nothing.
    for (size_t i = size_t(from.lit); i < std::min(size_t(to.lit), m_starSlots.size()); ++i) {
        m_litStars[i]->setVisible(true);
        runActionByTargetAndType(m_starSlots[i], "QT161_", 6, middle(m_starSlots[i]));
    }
    if (after > before)
        toast(game_str("horse.info.text44", int64_t(after) - before) +
              (rate != 1 ? game_str("horse.info.text57", rate) : ""));

    m_expBar->stopAllActions();
    // A new star starts the bar afresh, so it jumps: growing from 0.8 of one star to 0.1 of the
    // next would run backwards.
    if (from.lit < to.lit) {
        runActionByTargetAndType(m_expBar->getParent(), "QT160_", 9, {175, 13}, 0.65f);
        m_expBar->setScaleX(to.fill());
    } else {
        m_expBar->runAction(Do::scaleTo(1, to.fill(), 1));
    }
    m_expLabel->setString(outOf(to.gathered, to.perStar));
    m_isTopLevel = to.isTop();
    updateButtons(to);  // the last star changes what the buttons do

    // Without a change in exp the opening animation is not repeated. When it does play, it lasts
    // until the next updateStars replaces it with the endless loop.
    if (!to.isTop() || after == before) return;
    discard(m_topLevelEffect);
    m_topLevelEffect = addSpriteFrame(this, "QT173_2_0001.png", TopLevelEffectAt);
    m_topLevelEffect->runAction(playFrames4("QT173_1_", 12, 1));
}
