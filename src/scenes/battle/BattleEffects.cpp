#include "scenes/battle/BattleEffects.h"

#include <algorithm>
#include <cmath>

#include "config/lookups/entries.h"
#include "config/lookups/names.h"
#include "engine/CCAction.h"
#include "net/BattleRecords.h"
#include "scenes/battle/BattleArt.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "ui/Widgets.h"

static constexpr CCPoint ScreenCentre{400, 240};

static std::string fileOf(const BattleTroop& troop) {
    return CCDataTools::getSoldierInfo(troop.general->soldierType).text("file");
}
static std::vector<CCNode*> figuresOf(const BattleTroop& troop) {
    std::vector<CCNode*> figures = troop.block->getChildren();
    std::erase_if(figures, [](const CCNode* child) { return child->getTag() == BattleTroop::Badge; });
    return figures;
}

void BattleEffects::await(CCNode* node, std::vector<CCAction*> actions) {
    ++m_running;
    actions.push_back(Do::call(this, &BattleEffects::callback_effectLanch));
    node->runAction(Do::sequence(std::move(actions)));
}
void BattleEffects::callback_effectLanch() {
    if (--m_running > 0) return;
    for (const auto& sprite : std::exchange(m_sprites, {})) sprite->removeFromParent();
    m_ended();
}
void BattleEffects::stop() {
    m_running = 0;
    for (const auto& sprite : std::exchange(m_sprites, {})) sprite->removeFromParent();
    for (const auto* side : {&m_layer.attackers, &m_layer.defenders})
        for (const BattleTroop& troop : *side) {
            if (!troop.block) continue;
            troop.block->stopAllActions();
            troop.block->setPosition(troop.place);
            for (CCNode* figure : figuresOf(troop)) figure->stopAllActions();
        }
}

float BattleEffects::attackTime(const BattleTroop& troop) const {
    return float(CCDataTools::getGameBattleSoldier(fileOf(troop)).number("BZ2")) * 0.035f * m_layer.timeCoff;
}
void BattleEffects::attackAction(const BattleTroop& troop) {
    for (CCNode* figure : figuresOf(troop))
        await(figure, {Do::animate(m_art.attack(fileOf(troop)), attackTime(troop))});
}
void BattleEffects::hittedAction(const BattleTroop& troop) {
    for (CCNode* figure : figuresOf(troop))
        await(figure, {Do::animate(m_art.flinch(fileOf(troop)), 0.4f * m_layer.timeCoff)});
}
void BattleEffects::push(const BattleTroop& troop, float x, float seconds) {
    await(troop.block, {Do::moveTo(seconds * m_layer.timeCoff, troop.place + CCPoint{x, 0}),
                        Do::moveTo(seconds * m_layer.timeCoff, troop.place)});
}

void BattleEffects::showNumber(CCPoint at, int64_t number, ccColor3B color, float seconds) {
    auto* label = add(&m_layer, make<CCLabel>((number < 0 ? "" : "+") + std::to_string(number), 30), at);
    label->setColor(color);
    label->setScale(1.5f);
    label->runAction(Do::sequence({Do::scaleTo(0.2f * m_layer.timeCoff, 1),
                                   Do::moveTo(seconds * m_layer.timeCoff, at + CCPoint{0, 40}), Do::remove()}));
}
void BattleEffects::showName(const CCXMLData& skill, CCPoint at) {
    CCSpriteFrame* frame = SpriteFrameCache::shared().find("JN" + skill.text("ident") + ".png");
    CCNode* name = frame ? static_cast<CCNode*>(make<CCSprite>(frame)) : make<CCLabel>(skill.text("name"), 20);
    if (!frame) name->setColor({255, 255, 102});
    add(&m_layer, name, at)->runAction(Do::sequence({Do::wait(0.4f), Do::remove()}));
}

CCSprite* BattleEffects::place(const Shown& shown) {
    auto* sprite = add(&m_layer, make<CCSprite>(), shown.at);
    sprite->setFlipX(shown.isFlipped);
    return sprite;
}
void BattleEffects::runLaunchFiniteTimeTX(const std::string& name, float seconds, int frames, CCPoint at,
                                          bool isFlipped) {
    place({name, frames, seconds, at, isFlipped})
        ->runAction(Do::sequence({Do::animate(m_art.effect(name, frames), seconds), Do::remove()}));
}
void BattleEffects::runEffectFiniteTimeTX(const Shown& shown) {
    CCSprite* sprite = m_sprites.emplace_back(place(shown));
    if (shown.name == "TX233") sprite->setScale(5 / 6.f);
    await(sprite, {Do::animate(m_art.effect(shown.name, shown.frames), shown.seconds)});
}
// Lets the effect fly to its target. An effect that already starts there is shown in place.
void BattleEffects::runShotFiniteTimeTX(const Shown& shown) {
    if (shown.at == m_launchPoint) return runEffectFiniteTimeTX(shown);
    constexpr const char* slow[] = {"TX007", "TX009", "TX039", "TX044", "TX062"};
    const bool isSlow = std::ranges::find(slow, shown.name) != std::end(slow);
    CCSprite* sprite = m_sprites.emplace_back(place(shown));
    sprite->setPosition(m_launchPoint);
    sprite->runAction(Do::forever(Do::animate(m_art.effect(shown.name, shown.frames), isSlow ? 0.6f : 0.15f)));
    await(sprite, {Do::moveTo(shown.seconds, shown.at)});
}
float BattleEffects::flightTime(CCPoint to) const {
    const CCPoint way = to - m_launchPoint;
    return std::hypot(way.x, way.y) / 1500 * m_layer.timeCoff;
}

// Darkens the battlefield. Effects that are added later stay bright.
void BattleEffects::addSkillBack(float seconds) {
    discard(m_skillBack);
    m_skillBack = add(&m_layer, make<CCLayerColor>(ccColor4B{0, 0, 0, 180}, 800, 480));
    m_skillBack->runAction(Do::sequence({Do::wait(seconds), Do::remove()}));
}

void BattleEffects::show(SkillPhase phase, const Shown& shown, bool isAwaited) {
    if (phase == SkillPhase::Shot)
        runShotFiniteTimeTX(shown);
    else if (isAwaited)
        runEffectFiniteTimeTX(shown);
    else
        runLaunchFiniteTimeTX(shown.name, shown.seconds, shown.frames, shown.at, shown.isFlipped);
}

bool BattleEffects::concerns(const SkillEffect& effect, bool isAttacker) const {
    switch (effect.whom) {
        case SkillEffect::Enemies: return isAttacker != m_lastLaunchByAttacker;
        case SkillEffect::Friends: return isAttacker == m_lastLaunchByAttacker;
        case SkillEffect::Attackers: return isAttacker;
        case SkillEffect::Defenders: return !isAttacker;
        default: return true;
    }
}

void BattleEffects::lanchSkillTX(SkillPhase phase, const CCXMLData& skill, const BattleSingleRound& step, int index) {
    const bool isAttacker = step.stepKind == step.ByAttacker, isLaunch = phase == SkillPhase::Launch;
    const int pos = isLaunch                      ? step.launchPos
                    : phase == SkillPhase::Morale ? step.moraleEntries[size_t(index)].pos
                                                  : step.targets[size_t(index)].pos;
    const BattleTroop& troop = m_layer.troop(isAttacker, pos);
    if (!troop.block) return;
    if (isLaunch) m_lastLaunchByAttacker = isAttacker, m_launchPoint = troop.middle();
    if (!m_layer.isOpenTX) return;
    const bool facesLeft = isLaunch || phase == SkillPhase::Morale ? !isAttacker : isAttacker;
    // The launch effect of a skill of type 2 doesn't hold up the next step.
    const bool isAwaited = !isLaunch || skill.number("type") != 2;

    const int ident = skill.number("ident");
    if (hasOwnEffects(phase, ident))
        return lanchOwnTX(phase, skill, step, index, {"", 0, 0, troop.middle(), facesLeft});
    for (const SkillEffect* effect : effectsOf(phase, ident)) {
        if (!concerns(*effect, isAttacker)) continue;
        const CCPoint shift = isAttacker ? effect->place.ofAttacker : effect->place.ofDefender;
        Shown shown{effect->name, effect->frames, effect->seconds * m_layer.timeCoff,
                    effect->place.isOnScreen ? shift : troop.middle() + shift, facesLeft != effect->looksBack};
        if (phase == SkillPhase::Shot) {
            m_launchPoint = effect->place.isOnScreen ? shown.at : m_launchPoint + CCPoint{0, effect->place.lift};
            if (!effect->seconds) shown.seconds = flightTime(shown.at);
        }
        if (effect->darkness) addSkillBack(effect->darkness * m_layer.timeCoff);
        const bool isAttack = isLaunch && !effect->seconds;
        if (isAttack) shown.seconds = attackTime(troop);
        show(phase, shown, isAwaited && (!isLaunch || isAttack));
    }
}

// The value of `attribute` is a path like "SkillEffect/TX301_full.png", with the effect TX301 and an optional suffix.
// `part` is only needed for effects of type 2, which consist of several parts.
BattleEffects::CCSkillTxInfo BattleEffects::lanchSkillTXExt(const CCXMLData& skill, const char* attribute, int part) {
    CCSkillTxInfo info;
    const std::string value = skill.text(attribute);
    const std::vector<std::string> path = CCDataTools::mySplitStr(value.substr(0, value.find('.')), "/");
    if (path.size() != 2) return info;
    const std::vector<std::string> stem = CCDataTools::mySplitStr(path[1], "_");
    if (stem.size() > 1) info.suffix = stem[1];
    const CCXMLData effect = CCDataTools::getGameBattleSkill(stem[0]);
    const int type = effect.number("type");
    if (type != 1 && type != 2) return info;
    const std::string number = std::to_string(type == 1 ? 1 : part);
    info.name = type == 1 ? stem[0] : stem[0] + "_" + number;
    info.frames = effect.number("framenum" + number);
    info.shift = {float(std::max(0, effect.number("shiftX"))), float(std::max(0, effect.number("shiftY")))};
    return info;
}

void BattleEffects::lanchOwnTX(SkillPhase phase, const CCXMLData& skill, const BattleSingleRound& step, int index,
                               Shown shown) {
    constexpr const char* attributes[] = {"launchIcon", "shotIcon", "effectIcon", "moraleIcon"};
    const bool isAttacker = step.stepKind == step.ByAttacker;
    CCSkillTxInfo info = lanchSkillTXExt(skill, attributes[int(phase)], int(phase) + 1);
    if (phase == SkillPhase::Hit) {
        shown.at.x = info.suffix == "col" ? (isAttacker ? 191 : 583) : shown.at.x + (isAttacker ? -10 : 10);
        // Prefer the effect of the skill's buff if the target loses no soldiers or the skill has no effect for hits.
        const CCSkillTxInfo buff = lanchSkillTXExt(skill, "effectBuffIcon", 3);
        if (!buff.name.empty() && (info.name.empty() || step.targets[size_t(index)].loss <= 0))
            info.name = buff.name, info.frames = buff.frames;
    }
    if (info.name.empty()) return;
    shown.name = info.name, shown.frames = info.frames;
    shown.seconds = float(info.frames) * 0.035f * m_layer.timeCoff;
    if (phase == SkillPhase::Launch && !isAttacker) info.shift.x = -info.shift.x;
    if (phase != SkillPhase::Shot)
        shown.at = shown.at + info.shift;
    else if (info.suffix == "full")
        shown.at = m_launchPoint = ScreenCentre, shown.seconds = 0.6f * m_layer.timeCoff;
    else
        shown.seconds = flightTime(shown.at);
    show(phase, shown, phase != SkillPhase::Launch || skill.number("type") != 2);
}
