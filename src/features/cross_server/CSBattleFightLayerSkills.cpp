// The part of CSBattleFightLayer for the five skills: buying, choosing and using them.
#include "config/CCDataTools.h"
#include "engine/CCAction.h"
#include "engine/Clock.h"
#include "features/cross_server/CSBattleFightLayer.h"
#include "features/cross_server/CSBattleInfoAndMenuLayer.h"
#include "state/cross_server.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;
using namespace CSBattle;

// True while the server handles a purchase of this skill, even if it was requested on the previous map.
static bool isBuying(Skill skill) {
    return Replies::isUnderWay(written(Packet_C2S_CrossServerBattlePurchaseSkill{uint8_t(skill)}));
}
bool CSBattleFightLayer::isBuyingSkill() { return std::ranges::any_of(Skills, isBuying); }

void CSBattleFightLayer::buySkill(Skill skill) {
    m_selected = NoSkill;
    if (G::charInfo.gold < SkillPrice) return refuse("cs.battle.text33");
    if (isBuying(skill) || owns(skill)) return;
    request(Packet_C2S_CrossServerBattlePurchaseSkill{uint8_t(skill)},
            {S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE});
}
void CSBattleFightLayer::skillBought() {
    m_infoLayer->updateSkillStatus();
    if (G::s_csPurchaseSkillResponse.ret != 0) refuse("cs.battle.text48");
}

void CSBattleFightLayer::arm(Skill skill) {
    m_armed = skill;
    showMarkers();
}
void CSBattleFightLayer::chooseSkill(Skill skill) {
    if (m_taps.noteHastyTap(-skill)) return;  // otherwise a double tap would deselect the skill at once
    if (refusesAsResting()) return;
    m_selected = m_selected == skill || refusesHere(skill) ? NoSkill : skill;
    arm(m_selected == RushCar || m_selected == RepairCity ? NoSkill : m_selected);
    if (m_selected == RushCar || (m_selected == RepairCity && m_field.isOwn())) useSkill(skill);
}
// True if the player may not select the skill where his army stands.
bool CSBattleFightLayer::refusesHere(Skill skill) const {
    const auto refuse = [](const char* key) {
        toast(game_str(key), Red);
        return true;
    };
    if (skill == RushCar && !m_field.isAttackByRushCar(m_self)) return refuse("cs.battle.text37");
    if (skill == RushCar && isTooWeak()) return refuse("cs.battle.text53");
    if (skill == RepairCity && !m_field.is(Field::Camp, m_self)) return refuse("cs.battle.text35");
    if (skill == RepairCity && m_field.isOwn() && G::s_csCityLifeNumMap[m_field.mapNo] == fullLife(m_field.mapNo))
        return refuse("cs.battle.text36");
    return false;
}

void CSBattleFightLayer::useSkill(Skill skill, std::optional<Tile> target) {
    std::string parameter = to_str(m_field.mapNo);
    if (target) {
        parameter += ";" + to_str(target->x) + ";" + to_str(target->y);
        if (skill == SuddenAttack) m_suddenAttackTarget = *target;
        if (skill == FireBurn) m_fireBurnTarget = *target, m_awaitsFireUntil = Clock::steady() + 30;
    }
    request(Packet_C2S_CrossServerBattleUseSkill{uint8_t(skill), parameter},
            {S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE});
}
void CSBattleFightLayer::skillUsed() {
    const auto& response = G::s_csUseSkillResponse;
    m_infoLayer->updateSkillStatus();
    if (!isTileGridReady()) return;
    // Keep a selected skill that still waits for its target: this answer belongs to an earlier request.
    if (!isAiming() || !owns(m_armed)) arm(m_selected = NoSkill);
    // After a successful `FireBurn`, wait another second for its damage. Until then, `watchFlags` doesn't report damage
    // as a plain attack.
    if (Clock::steady() < m_awaitsFireUntil) m_awaitsFireUntil = Clock::steady() + (response.ret == 0 ? 1 : 0);
    if (response.ret != 0) return refuse("cs.battle.text40");

    const auto play = [this](const char* prefix, int frames, int times, Tile tile, CCPoint offset, int z) {
        CCAction* once = Do::animate(CDialogButtonWidget::createAnimal(frames, prefix), 0.5f);
        add(m_mapNode, make<CCSprite>(), Grid.positionOf(tile) + offset, z)
            ->runAction(Do::sequence({Do::repeat(once, times), Do::remove()}));
    };
    const auto tellOfCity = [this](const char* key) { toast(game_str(key, mapName(m_field.mapNo)), Yellow); };
    switch (response.skillId) {
        case RushCar: play("GZTX_01_", 12, 3, m_self, {0, 40}, 199); return tellOfCity("cs.battle.text21");
        case RepairCity: play("GZTX_05_", 12, 3, m_self, {0, 20}, 199); return tellOfCity("cs.battle.text34");
        case SuddenAttack: return play("GZTX_04_", 9, 1, m_suddenAttackTarget, {0, 20}, 201);
        case FireBurn: {
            play("GZTX_02_", 6, 1, m_fireBurnTarget, {5, 119.6f}, 201);
            const auto parts = CCDataTools::mySplit(response.skillParam.str(), ';');
            if (parts.size() >= 3 && m_field.isEnemyCamp(Tile::ofKey(parts[1] + "," + parts[2])))
                tellOfCity("cs.battle.text52");
        }
    }
}
