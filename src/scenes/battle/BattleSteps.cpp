/*
 * Drives the replay: it takes the record's steps in order, changes the soldiers and morale of the
 * troops and starts the matching animations. advance() runs through the steps until one starts an
 * animation; when that ends, m_effects calls goOn(), which continues from there. A skill step
 * stores its skill in m_lastSkill, and later steps for hits, buffs and morale read it, so the
 * order of the record matters. The result dialog opens after the last step, or at once for an
 * empty record.
 */
#include "scenes/battle/BattleSteps.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "engine/Sound.h"
#include "net/BattleRecords.h"
#include "scenes/battle/CCPersonerBattleLayer.h"

// Limits how many soldiers a troop gains from a shield or a buff.
static int64_t atMost(double soldiers) { return int64_t(std::clamp(soldiers, 0., 70000.)); }

// Also drops a pending impact. Otherwise the first goOn() of the next replay would apply a hit
// that belongs to the interrupted one. begin() resets the index.
void BattleSteps::stop() {
    m_effects.stop();
    m_lastSkill = m_lastShotSkill = {};
    m_isShotFlying = false;
}
void BattleSteps::begin() {
    m_layer.seeResult = false;
    if (m_layer.battleData->rounds.empty()) return m_layer.openResultDialog();
    m_layer.isPlaying = true;
    m_layer.showReportRound(1);
    m_roundIndex = 0;
    // The first step is played here because advance() raises the index before it plays. On its own
    // it would start with the second step.
    actionShow(m_layer.battleData->rounds[0]);
    advance();
}

// Called when the animations of a step have ended. If they showed a flying shot, the impact on its targets comes next.
void BattleSteps::goOn() {
    // The flag is cleared first, so the impact happens once. The index still points to the step
    // with the shot, since advance() stopped there. If the impact starts animations of its own,
    // the call below does nothing until they end.
    if (std::exchange(m_isShotFlying, false)) attck_effectIcon(m_layer.battleData->rounds[m_roundIndex]);
    advance();
}
void BattleSteps::advance() {
    // Steps without an animation are all handled within one call. `seeResult` ends the loop once
    // the player has jumped to the result, so the dialog isn't opened a second time from here.
    while (!m_effects.isRunning() && !m_layer.seeResult) {
        if (++m_roundIndex >= m_layer.battleData->rounds.size()) return m_layer.openResultDialog();
        actionShow(m_layer.battleData->rounds[m_roundIndex]);
    }
}

void BattleSteps::actionShow(const BattleSingleRound& step) {
    debugLog("step %zu: end %d, side %d, action %d", m_roundIndex, step.isEndRound, step.stepKind, step.actionType);
    // Forgetting the last shot lets the same skill show its flying shot again in the next round.
    if (step.isEndRound) m_lastSkill = m_lastShotSkill = {};
    // In this kind of step, the action type holds the round, counted from 0: a 1 shows round 2.
    if (step.stepKind == step.BeginsRound) m_layer.showReportRound(step.actionType + 1);
    // The actions below need a side, so steps of any other kind end here without one.
    if (step.stepKind != step.ByAttacker && step.stepKind != step.ByDefender) return;
    switch (step.actionType) {
        case BattleSingleRound::Skill: return attck_launchIcon(step);
        case BattleSingleRound::Hit: return attck_shotIcon(step);
        case BattleSingleRound::Buff: return showBuff(step);
        case BattleSingleRound::Morale: return shiqi_effect(step);
        case BattleSingleRound::Loss: return revive(step);
    }
}

void BattleSteps::playSound(const char* attribute) const {
    // Empty if the skill has no such sound or if no skill is set. Sounds are also silent while
    // effects are off.
    const std::string file = m_lastSkill.text(attribute);
    if (m_layer.isOpenTX && !file.empty()) Sound::playEffect("Sound/" + file);
}
// Plays the sound of a hit. Stops the same sound of the previous hit first. Otherwise the two sounds would overlap.
void BattleSteps::playEffectSound() {
    const std::string file = m_lastSkill.text("effectSound");
    if (!m_layer.isOpenTX || file.empty()) return;
    // m_effectSound starts out empty and `file` isn't empty here, so the first hit never tries to
    // stop the initial id of -1.
    if (file == m_effectSound) Sound::stopEffect(m_effectSoundId);
    m_effectSound = file;
    m_effectSoundId = Sound::playEffect("Sound/" + file);
}

void BattleSteps::attck_launchIcon(const BattleSingleRound& step) {
    // Set before the check for an empty position, because the hits that follow need the skill even
    // if the launcher has no block.
    m_lastSkill = CCDataTools::getSkillInfo(int(step.skillId));
    playSound("launchSound");
    const bool isAttacker = step.stepKind == step.ByAttacker;
    const BattleTroop& troop = m_layer.troop(isAttacker, step.launchPos);
    if (!troop.block) return;
    const int type = m_lastSkill.number("type");
    // Remembered for hasShieldHeal(), which runs in a later step: the launcher has a marker for
    // buff 40, but it isn't showing.
    m_isLauncherBuffHidden = troop.buffs.contains(40) && !troop.showsBuff(40);

    // Without effects, a short push stands in for the attack, in opposite directions for the two
    // sides. With effects, skills of type 2 have no attack motion.
    if (!m_layer.isOpenTX)
        m_effects.push(troop, isAttacker ? 5 : -5, 0.175f);
    else if (type != 2)
        m_effects.attackAction(troop);

    if (type == 1) m_effects.showName(m_lastSkill, troop.place + CCPoint{80, -21});
    const auto flash = [&](const char* name, float y) {
        m_effects.runLaunchFiniteTimeTX(name, 0.4f, 14, troop.place + CCPoint{80, y}, false);
    };
    // Style 3 shows both flashes, so TX024 moves from 10 up to 40 to keep them apart.
    const int style = step.launchStyle;
    if (style == 2 || style == 3) flash("TX023", 10);
    if (style == 1 || style == 3) flash("TX024", style == 1 ? 10 : 40);
    m_effects.lanchSkillTX(SkillPhase::Launch, m_lastSkill, step);
}

// If a skill hits in several steps, only the first of these steps shows the flying shot.
void BattleSteps::attck_shotIcon(const BattleSingleRound& step) {
    playSound("shotSound");
    const bool isShot = m_lastShotSkill != m_lastSkill && !m_lastSkill.text("shotIcon").empty();
    m_lastShotSkill = m_lastSkill;
    if (isShot && !step.targets.empty()) m_effects.lanchSkillTX(SkillPhase::Shot, m_lastSkill, step);
    // advance() plays a step only when no animation is running, so one that runs now is the shot.
    // The impact then waits for goOn(); without a shot it follows at once.
    m_isShotFlying = m_effects.isRunning();
    if (!m_isShotFlying) attck_effectIcon(step);
}

// True only for one of the two shield skills, cast while the launcher's buff 40 was hidden, on a
// troop whose shield buff isn't showing.
bool BattleSteps::hasShieldHeal(const BattleTroop& troop) const {
    constexpr int shieldSkill = 388, secondShieldSkill = 470, shieldBuff = 23;
    const int skill = m_lastSkill.number("ident");
    return (skill == shieldSkill || skill == secondShieldSkill) && m_isLauncherBuffHidden &&
           !troop.showsBuff(shieldBuff);
}

void BattleSteps::attck_effectIcon(const BattleSingleRound& step) {
    playEffectSound();
    // In a hit, the step's side is that of the targets, not of the launcher. That is why the push
    // below runs opposite to the one in attck_launchIcon().
    const bool isAttacker = step.stepKind == step.ByAttacker;
    for (size_t i = 0; i < step.targets.size(); ++i) {
        const int64_t loss = step.targets[i].loss;
        BattleTroop& troop = m_layer.troop(isAttacker, step.targets[i].pos);
        if (!troop.block) continue;
        // A negative loss heals: -300 adds 300 soldiers. The figures have to be updated after each
        // such change.
        troop.soldiers -= loss;
        troop.updateFigures();
        if (loss > 0 && m_layer.isOpenTX)
            m_effects.hittedAction(troop);
        else
            m_effects.push(troop, loss <= 0 ? 0 : isAttacker ? -5 : 5, 0.125f);
        m_effects.lanchSkillTX(SkillPhase::Hit, m_lastSkill, step, int(i));

        CCPoint at = troop.place + CCPoint{isAttacker ? 70.f : 80.f, 0};
        if (loss <= 0 && hasShieldHeal(troop)) {
            // The shield gives back a fifth of the full strength, so a troop of 5000 gains 1000.
            const int64_t gain = atMost(troop.mostSoldiers * 0.2);
            troop.soldiers += gain;
            troop.updateFigures();
            at.y -= 10;
            m_effects.showNumber(at, gain, {255, 255, 255}, 0.5f);
        }
        // The sign is turned for display: a loss of 250 appears as -250 in red, and a healing of
        // 300 as 300 in green. A loss of 0 is green too.
        m_effects.showNumber(at, -loss, loss > 0 ? ccColor3B{255, 10, 10} : ccColor3B{10, 255, 10}, 0.3f);
    }
    if (m_layer.infoPanel) m_layer.infoPanel->update(0);
}

void BattleSteps::showBuff(const BattleSingleRound& step) {
    // Only this skill changes the number of soldiers. For any other, the share stays 0 and the
    // step just shows or hides markers.
    const bool isBoost = m_lastSkill.number("ident") == 368;
    const double part = isBoost ? m_lastSkill.lastChild("Buff", "buffType", 40).decimal("effectValue") : 0;
    for (const uint8_t pos : step.effectPos) {
        BattleTroop& troop = m_layer.troop(step.stepKind == step.ByAttacker, pos);
        const auto marker = troop.buffs.find(step.buffType);
        // Skip type 0, the sign for full morale. Steps that change the morale show and hide this sign.
        if (step.buffType == 0 || marker == troop.buffs.end()) continue;
        if (step.buffOn) {
            const int64_t gain = atMost(float(troop.mostSoldiers) * float(part));
            // Cuts an earlier surplus before adding the gain, so repeated boosts don't pile up.
            // With a full strength of 10000 and a share of 0.5, a troop of 12000 goes to 15000,
            // not 17000.
            if (isBoost) troop.soldiers = std::min(troop.soldiers, int64_t(troop.mostSoldiers)) + gain;
            m_layer.reorderChild(marker->second, 1);
        } else if (step.buffType == 40 && troop.soldiers > troop.mostSoldiers) {
            // When the boost ends, only the surplus is lost: 15000 falls back to 10000, while a
            // troop below its full strength keeps what it has.
            troop.soldiers = troop.mostSoldiers;
            troop.updateFigures();
            if (m_layer.infoPanel) m_layer.infoPanel->update(0);
        }
        // A fallen troop gets no marker, even if the record switches the buff on.
        marker->second->setVisible(step.buffOn && troop.soldiers > 0);
    }
}

void BattleSteps::shiqi_effect(const BattleSingleRound& step) {
    // Without a current skill, the whole step is skipped, including the change of morale.
    if (!m_lastSkill) return;
    const bool isSeen = !m_lastSkill.text("moraleIcon").empty();
    for (size_t i = 0; i < step.moraleEntries.size(); ++i) {
        BattleTroop& troop = m_layer.troop(step.stepKind == step.ByAttacker, step.moraleEntries[i].pos);
        const int change = step.moraleEntries[i].morale;
        // Morale can't fall below 0 but has no upper limit here, so it can pass 100.
        troop.morale = std::max(0, troop.morale + change);
        const auto fullMorale = troop.buffs.find(0);
        if (fullMorale != troop.buffs.end()) fullMorale->second->setVisible(troop.morale >= 100 && troop.soldiers > 0);
        // Only gains are animated, and only if the skill has an icon for them. A drop changes the
        // number and the sign without a sound.
        if (!isSeen || change <= 0) continue;
        m_effects.lanchSkillTX(SkillPhase::Morale, m_lastSkill, step, int(i));
        playSound("moraleSound");
    }
    if (m_layer.infoPanel) m_layer.infoPanel->update(0);
}

// A negative loss revives soldiers, even if the whole troop had fallen.
void BattleSteps::revive(const BattleSingleRound& step) {
    BattleTroop& troop = m_layer.troop(step.stepKind == step.ByAttacker, step.soldierPos);
    if (!troop.block) return;
    // The cast makes the loss signed: 4294966796 becomes -500, which adds 500 soldiers and is
    // shown as 500.
    const int32_t loss = int32_t(step.soldierLoss);
    troop.soldiers -= loss;
    // Has to come before updateFigures(), which can hide the block but never shows it. If there
    // are still no soldiers, it is hidden again there.
    troop.block->setVisible(true);
    troop.updateFigures();
    // Widened before the negation, because the lowest 32-bit number has no positive counterpart of
    // that size.
    m_effects.showNumber(troop.place + CCPoint{70, -10}, -int64_t(loss), {51, 204, 0}, 0.5f);
}
