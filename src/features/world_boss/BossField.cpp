#include "features/world_boss/BossField.h"

#include <algorithm>

#include "app/AnimationMaker.h"
#include "engine/CCAction.h"
#include "engine/Clock.h"

namespace {

constexpr CCPoint SoldierPlaces[] = {{478, 228}, {506, 238}, {528, 251}, {547, 260},
                                     {376, 282}, {390, 294}, {410, 305}};
constexpr CCPoint PlayerHome{55, 155};

bool comesFromBelow(size_t place) { return place < 4; }
std::string soldierFrames(size_t place, const char* action) {
    return (comesFromBelow(place) ? "bing2_" : "bing1_") + std::string(action);
}
CCAction* bossFieldFrames(const std::string& prefix, int frames, float seconds) {
    CCAnimation* animation = AnimationMaker::getAnimationByFrame4(prefix, "", frames, 0.2f);
    animation->restoresFirst = false;  // otherwise a fallen soldier would stand up again before he fades
    return Do::animate(animation, seconds);
}
void showBossFieldFrame(CCSprite* sprite, const std::string& name) {
    sprite->stopAllActions();
    if (CCSpriteFrame* frame = SpriteFrameCache::shared().find(name)) sprite->setDisplayFrame(frame);
}

}  // namespace

void WorldBossSprite::playBossAction(const std::string& action, int frames) {
    const std::string prefix = "boss_" + action + "_";
    showBossFieldFrame(this, prefix + "0001.png");
    runAction(Do::forever(bossFieldFrames(prefix, frames, 2)));
}

void WorldBossSprite::playBossActionByType(EMActionType type, bool skill) {
    if (type == ACTION_WAIT) return playBossAction("wait", 12);
    if (type == ACTION_DIE) return playBossAction("die", 20);
    if (skill)
        playBossAction("skill", 30);
    else if (Chance::below(2) == 0)
        playBossAction("attack1", 11);
    else
        playBossAction("attack2", 14);
    scheduleOnce(&WorldBossSprite::waitPlayWait, 2.1f);
}

BossField::BossField(CCNode* backdrop)
    : m_sheets{SheetInUse("Image/WorldBoss/boss_attack1.plist"), SheetInUse("Image/WorldBoss/boss_attack2.plist"),
               SheetInUse("Image/WorldBoss/boss_die.plist"),     SheetInUse("Image/WorldBoss/boss_wait.plist"),
               SheetInUse("Image/WorldBoss/wanjia.plist"),       SheetInUse("Image/WorldBoss/boss_skill1.plist"),
               SheetInUse("Image/WorldBoss/boss_skill2.plist"),  SheetInUse("Image/WorldBoss/bing1.plist"),
               SheetInUse("Image/WorldBoss/bing2.plist")},
      m_backdrop(backdrop),
      m_boss(add(backdrop, make<WorldBossSprite>(), {450, 345}, 1)) {
    m_boss->setScale(1.1f);
    m_boss->playBossActionByType(WorldBossSprite::ACTION_WAIT);
    for (int i = 0; i < 16; ++i) {
        const float column = float(i % 6), row = float(i / 6);
        const CCPoint at{PlayerHome.x + 40 * column - 15 * row, PlayerHome.y - 25 * column - 60 * row};
        CCSprite* player = addSpriteFrame(backdrop, "wanjia_1_0001.png", at);
        if (i == 0) m_player = player;
    }
    updateBing(0);
    schedule(&BossField::updateBing, 3);
    scheduleOnce(&BossField::updateAutoBattleBossAction, 7);
}

void BossField::charge() {
    m_player->stopAllActions();
    m_player->runAction(Do::forever(bossFieldFrames("wanjia_3_", 10, 1)));
    m_player->runAction(Do::sequence({Do::moveTo(1.7f, {340, 220}), Do::moveTo(0.5f, {387, 250})}));
}
void BossField::comeHome() {
    showBossFieldFrame(m_player, "wanjia_1_0001.png");
    m_player->setPosition(PlayerHome);
}

// A soldier marches to the first empty place.
void BossField::updateBing(float) {
    const size_t place = size_t(std::ranges::find(m_soldiers, nullptr) - m_soldiers.begin());
    if (place == m_soldiers.size()) return;
    const CCPoint from = comesFromBelow(place) ? CCPoint{580, 0} : CCPoint{100, 480};
    CCSprite* soldier = m_soldiers[place] = addSpriteFrame(m_backdrop, soldierFrames(place, "3_0001.png"), from);
    soldier->setFlipX(comesFromBelow(place));
    const auto stand = [place](CCNode* arrived) {
        arrived->stopAllActions();
        arrived->runAction(Do::forever(bossFieldFrames(soldierFrames(place, "3_"), 17, 0.7f)));
    };
    soldier->runAction(Do::forever(bossFieldFrames(soldierFrames(place, "2_"), 10, 0.7f)));
    soldier->runAction(Do::sequence({Do::moveTo(1.5f, SoldierPlaces[place]), Do::call(stand)}));
}

// With at least five soldiers on the field, the boss uses its skill and kills them all. Otherwise it mostly kills one.
void BossField::updateAutoBattleBossAction(float) {
    const bool skill = std::ranges::count(m_soldiers, nullptr) <= 2;
    m_boss->playBossActionByType(WorldBossSprite::ACTION_ATTACK, skill);
    for (size_t place = 0; place < m_soldiers.size(); ++place) {
        if (!m_soldiers[place] || !(skill || Chance::below(1000) > 200)) continue;
        fall(place);
        if (!skill) break;
    }
    scheduleOnce(&BossField::updateAutoBattleBossAction, float(6 + Chance::below(5)));
}

void BossField::fall(size_t place) {
    CCSprite* soldier = m_soldiers[place];
    const CCPoint at = SoldierPlaces[place];
    const CCPoint through = at + (comesFromBelow(place) ? CCPoint{10, 30} : CCPoint{-5, 50});
    const CCPoint to = at + (comesFromBelow(place) ? CCPoint{30, 10} : CCPoint{-20, 30});
    const auto vacate = [this, place](CCNode*) { m_soldiers[place] = nullptr; };
    soldier->stopAllActions();
    soldier->setPosition(at);
    soldier->runAction(Do::sequence({Do::wait(0.5f), Do::bezierTo(1.2f, at, through, to)}));
    soldier->runAction(Do::sequence({Do::wait(0.5f), bossFieldFrames(soldierFrames(place, "4_"), 10, 1),
                                     Do::fadeOut(0.5f), Do::call(vacate), Do::remove()}));
}
