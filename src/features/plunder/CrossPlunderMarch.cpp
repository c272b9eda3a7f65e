/*
 * Moves the armies and robots of a war across servers along their lanes, and keeps the picture in
 * step with results that may arrive early. `begin` rebuilds the field from the server's lists.
 * Later armies pass through `queue`, and `admitNext` starts them one at a time. `tick` pairs
 * figures that meet, plays the stored results and ends stuns. `decide` only stores a result,
 * because the fight it belongs to may not have begun on the screen. A figure without a sprite
 * counts as gone until `sweep` deletes it.
 */
#include "features/plunder/CrossPlunderMarch.h"

#include <cmath>

#include "config/lookups/battleMaps.h"
#include "engine/CCAction.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "state/plunder.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"

using namespace Protocol;

namespace {

constexpr float LaneSeconds = 19;
constexpr int StunSeconds = 10, LongestStun = 50, FigureOrder = 100;
// After this many seconds, the result of a fight is applied even if the fight hasn't been shown. This is a little
// longer than an army needs for its lane.
constexpr int LongestWait = 20;

struct SideLook {
    Lanes::Colour colour;
    CCPoint shift, anchor, robotShift, clashShift, defeatShift;
    float starsAbove;
    const char *robot, *robotWalk;
};
const SideLook& lookOfSide(int side) {
    static constexpr SideLook looks[] = {{Lanes::BlueArmy,
                                          {155, 0},
                                          {0.87f, 0.46f},
                                          {145, 0},
                                          {-132, 11},
                                          {-138, 0},
                                          60,
                                          "LD_DCR_1_1_0001.png",
                                          "LD_DCR_1_2_00"},
                                         {Lanes::RedArmy,
                                          {-43, -148},
                                          {0.21f, 0.11f},
                                          {-35, -162},
                                          {57, 150},
                                          {56, 130},
                                          40,
                                          "LD_DCR_2_1_0001.png",
                                          "LD_DCR_2_2_00"}};
    return looks[side != 1];
}

// True if `end` describes this figure. For a robot, the server, side and lane must match. For an army, the account id
// must match, too.
bool isMeantBy(const PlunderWarWaitPlayer& figure, const PlunderWarEndPlayer& end) {
    return figure.side == end.side && figure.channel == end.channel && figure.robot == end.robot &&
           (figure.robot ? figure.who.serverId == end.who.serverId : figure.who == end.who);
}
bool isOwnArmy(const PlunderWarWaitPlayer& figure) {
    return !figure.robot && isPlayer(figure.who.accid, figure.who.serverId);
}

}  // namespace

void CrossPlunderMarch::begin() {
    for (HeroInfo& hero : m_heroes) remove(hero);
    sweep();
    for (const PlunderWarMovePlayer& moving : G::s_crossServerPlunderWarSendMoveList.rows) {
        HeroInfo* hero = addNewPlayer({moving.side, moving.channel, moving.robot, moving.who}, moving.position);
        // Rows that can't be placed and robots need nothing more. A stun is taken over only for 1
        // to 50 seconds left, so 0 or 51 leaves the army walking.
        if (!hero || hero->robot) continue;
        if (moving.leftTimes > 0 && moving.leftTimes <= LongestStun) stun(*hero, moving.leftTimes, 50);
        if (moving.skillState == 3) strengthen(*hero);
    }
    // Some armies may have joined while the server's list was on its way. Put them behind the armies on the list.
    const auto& listed = G::s_crossServerPlunderWarSendWaitList.rows;
    const auto later = std::exchange(m_waitPlayers, {});
    for (const Joiner& joiner : listed) queue(joiner);
    // An army that is also on the list is dropped here, so that it doesn't start twice. Robots are
    // always kept.
    for (const Joiner& joiner : later)
        if (joiner.robot || !std::ranges::count(listed, joiner.who, &Joiner::who)) queue(joiner);
}

// Start of an army

void CrossPlunderMarch::queue(const Joiner& joiner) {
    if (!joiner.robot) settleDefeatsOf(joiner.who);
    if (isOwnArmy(joiner)) own.joined = true, own.channel = joiner.channel;
    m_waitPlayers.push_back(joiner);
    // The queue holds at most as many entries as there are listed players, plus `MostWaiting`.
    // Beyond that, the oldest goes.
    if (m_waitPlayers.size() > G::s_crossServerPlunderWarSendAllPlayer.rows.size() + MostWaiting)
        m_waitPlayers.pop_front();
}
// When an army starts again, it may have lost a fight that hasn't been shown yet. Apply that result now. Otherwise the
// result could remove the army later, during its new march.
void CrossPlunderMarch::settleDefeatsOf(const PlunderWarId& who) {
    // `settle` runs inside the walk over `m_battleResults`. Neither it nor the `m_fought` callback
    // may add or remove results there. The same holds in `tick`.
    std::erase_if(m_battleResults, [&](const Outcome& result) {
        const bool isHis = result.loser == who;
        if (isHis) settle(result);
        return isHis;
    });
}
// Stops the running timer during the wait, so no army starts early. Then one starts every 2
// seconds.
void CrossPlunderMarch::admitAfter(float seconds) {
    if (seconds <= 0) return admit(0);
    unschedule(&CrossPlunderMarch::admitNext);
    scheduleOnce(&CrossPlunderMarch::admit, seconds);
}
void CrossPlunderMarch::admit(float) { schedule(&CrossPlunderMarch::admitNext, 2); }
void CrossPlunderMarch::admitNext(float) {
    if (m_waitPlayers.empty()) return;
    // The entry is taken out even if `addNewPlayer` refuses it, so one bad entry can't block the
    // queue.
    addNewPlayer(m_waitPlayers.front(), Lanes::homeOf(m_waitPlayers.front().side));
    m_waitPlayers.pop_front();
}

auto CrossPlunderMarch::addNewPlayer(const Joiner& joiner, int slot) -> HeroInfo* {
    const PlunderWarPlayer* player = CrossPlunder::playerOf(joiner.who);
    const bool isOnField =
        (joiner.side == 1 || joiner.side == 2) && joiner.channel < Lanes::Count && slot <= Lanes::LastSlot;
    if (!isOnField || (!joiner.robot && !player)) return nullptr;
    if (isOwnArmy(joiner)) own.joined = true, own.channel = joiner.channel;

    const SideLook& look = lookOfSide(joiner.side);
    const CCPoint shift = joiner.robot ? look.robotShift : look.shift;
    const int goal = Lanes::goalOf(joiner.side);
    HeroInfo& hero = m_heroes.emplace_back(HeroInfo{joiner});
    hero.start = CCDataTools::getChannelPosition(joiner.channel, slot, joiner.side) + shift;
    hero.goal = CCDataTools::getChannelPosition(joiner.channel, goal, joiner.side) + shift;
    // The time is a share of the lane: a start halfway to the goal gives 9.5 of the 19 seconds.
    hero.seconds = float(std::abs(slot - goal)) / Lanes::LastSlot * LaneSeconds;
    hero.sprite = joiner.robot ? makeSprite(look.robot) : Lanes::makeHero(look.colour, joiner.side, player->name.str());
    if (!joiner.robot) hero.sprite->setAnchorPoint(look.anchor);
    add(this, hero.sprite, hero.start, FigureOrder);
    walk(hero);
    if (own.isStrengthened && isOwnArmy(hero)) strengthen(hero);
    return &hero;
}
// Lets an army walk on from its current place, unless it is fighting or stunned.
void CrossPlunderMarch::walk(HeroInfo& hero) {
    // The opponent and the stun effect double as state flags. `endFight` and `checkStopHeroIsEnd`
    // must therefore clear theirs before they call this.
    if (hero.opponent || hero.vertigoEffect) return;
    const auto toGoal = [&](CCPoint from) { return std::hypot(hero.goal.x - from.x, hero.goal.y - from.y); };
    // The speed stays the same after a stop. With 200 points from start to goal, 50 left and 19
    // seconds, the part is 0.25 and the rest takes 4.75 seconds. If start and goal are the same
    // place, the part is 0, which avoids a division by zero.
    const float whole = toGoal(hero.start), part = whole > 0 ? toGoal(hero.sprite->getPosition()) / whole : 0;
    const SideLook& look = lookOfSide(hero.side);
    const std::string steps = hero.robot ? look.robotWalk : Lanes::framesOf(look.colour, hero.side, Lanes::Walking);
    hero.sprite->runAction(Do::forever(playFrames(steps, 4, 0.8f)));
    hero.sprite->runAction(Do::moveTo(hero.seconds * part, hero.goal));
}

// Fights

void CrossPlunderMarch::tick(float) {
    // Armies are paired first, so a result that is already waiting can be played in the same tick
    // as their meeting.
    clickTest();
    const int64_t now = CCDataUitls::serverTime();
    std::erase_if(m_battleResults, [&](const Outcome& result) {
        // A result stored at second 100 still waits at 120 and is settled at 121, if it hasn't
        // been played by then.
        const bool isPlayed = playResult(result), isOverdue = now - result.since > LongestWait;
        if (!isPlayed && isOverdue) settle(result);
        return isPlayed || isOverdue;
    });
    checkStopHeroIsEnd();
}
// Compares each free figure of side 1 with side 2 in the same lane. They meet within 50 points
// across and 60 up or down, limits included. A stunned army can still be met, because a stun sets
// no opponent.
void CrossPlunderMarch::clickTest() {
    const auto marches = [](const HeroInfo& hero, int side) {
        return hero.side == side && hero.sprite && !hero.opponent;
    };
    for (HeroInfo& a : m_heroes) {
        if (!marches(a, 1)) continue;
        const auto b = std::ranges::find_if(m_heroes, [&](const HeroInfo& other) {
            if (other.channel != a.channel || !marches(other, 2)) return false;
            const CCPoint gap = a.sprite->getPosition() - other.sprite->getPosition();
            return std::abs(gap.x) <= 50 && std::abs(gap.y) <= 60;
        });
        if (b == m_heroes.end()) continue;
        // Both calls need both figures. A robot removed by the first call keeps its `robot` flag
        // until `sweep`, so the second call still sees what it met.
        meet(*b, a);
        meet(a, *b);
    }
    sweep();
}
// A robot is removed at once and leaves an animation in its place, and an army that meets one is
// stunned for 10 seconds. Two armies become each other's opponents and stand still until a result
// or a removal ends the fight.
void CrossPlunderMarch::meet(HeroInfo& hero, const HeroInfo& other) {
    const SideLook& look = lookOfSide(hero.side);
    const CCPoint at = hero.sprite->getPosition();
    if (hero.robot) {
        CDialogButtonWidget::playAnimal(getParent(), at, 18, "LD_DCR_1_4_00", 0.9f, 0);
        return remove(hero);
    }
    if (other.robot) return stun(hero, StunSeconds, look.starsAbove);
    hero.sprite->stopAllActions();
    hero.sprite->setVisible(own.isStrengthened);
    hero.opponent = other.sprite;
    hero.fightEffect = addEffect(Lanes::framesOf(look.colour, hero.side, Lanes::Fighting), 8, at + look.clashShift);
}
CCNode* CrossPlunderMarch::addEffect(const std::string& prefix, int frames, CCPoint at) {
    return Lanes::addLoop(getParent(), prefix, frames, 0.9f, at);
}

void CrossPlunderMarch::stun(HeroInfo& hero, int seconds, float starsAbove) {
    hero.sprite->stopAllActions();
    hero.stunnedUntil = CCDataUitls::serverTime() + seconds;
    if (!hero.vertigoEffect)
        hero.vertigoEffect = addEffect("LD_vertigo_00", 13, hero.sprite->getPosition() + CCPoint{0, starsAbove});
}
void CrossPlunderMarch::checkStopHeroIsEnd() {
    for (HeroInfo& hero : m_heroes) {
        if (!hero.vertigoEffect || CCDataUitls::serverTime() < hero.stunnedUntil) continue;
        discard(hero.vertigoEffect);
        walk(hero);
    }
}

void CrossPlunderMarch::decide(const Result& result) {
    const bool isKnown = std::ranges::any_of(m_battleResults, [&](const Result& other) {
        return other.battleId == result.battleId && other.loser == result.loser;
    });
    if (isKnown) return;
    m_battleResults.push_back({result, CCDataUitls::serverTime()});
    if (m_battleResults.size() > MostWaiting) m_battleResults.pop_front();
}
// Returns false if the two aren't fighting each other yet, so `tick` keeps the result for later.
bool CrossPlunderMarch::playResult(const Result& result) {
    const auto fighter = [&](const PlunderWarId& who, bool isOfSide1) {
        return std::ranges::find_if(m_heroes, [&](const HeroInfo& hero) {
            return hero.opponent && hero.channel == result.channel && (hero.side == 1) == isOfSide1 && hero.who == who;
        });
    };
    const auto winner = fighter(result.winner, result.winnerSide == 1);
    if (winner == m_heroes.end()) return false;
    const auto loser = fighter(result.loser, result.winnerSide != 1);
    if (loser == m_heroes.end() || winner->opponent != loser->sprite) return false;

    const SideLook& look = lookOfSide(loser->side);
    // The fall gets its own sprite on the parent, because the loser's figure is deleted next. Its
    // place must be read before that.
    add(getParent(), make<CCSprite>(), loser->sprite->getPosition() + look.defeatShift)
        ->runAction(playFrames(Lanes::framesOf(look.colour, loser->side, Lanes::Falling), 10, 0.5f));
    remove(*loser);
    sweep();
    m_fought(result);
    return true;
}
// Applies the result of a fight that hasn't been shown. Otherwise the loser could stay on the battlefield.
void CrossPlunderMarch::settle(const Result& result) {
    const uint8_t losingSide = result.winnerSide == 1 ? 2 : 1;
    // A winner on side 1 means a loser on side 2. `removeItem` also finds him if he is still in
    // the queue.
    removeItem({.channel = result.channel, .side = losingSide, .robot = 0, .who = result.loser});
    m_fought(result);
}
void CrossPlunderMarch::endFight(HeroInfo& hero) {
    hero.opponent = nullptr;
    discard(hero.fightEffect);
    hero.sprite->setVisible(true);
    walk(hero);
}

// Skills

void CrossPlunderMarch::strengthen(HeroInfo& hero) {
    if (isOwnArmy(hero)) own.isStrengthened = true;
    if (hero.skillEffect) return;
    hero.sprite->setScale(1.2f);
    // The effect is a child of the figure and goes with it, so `remove` doesn't discard it.
    hero.skillEffect = Lanes::addLoop(hero.sprite, "LD_FTXD_00", 12, 0.9f, hero.sprite->anchorInPoints());
}
void CrossPlunderMarch::strengthenOwn() {
    // Without an army in the war, the flag stays false. For an army in the queue, the flag alone
    // is enough, because `addNewPlayer` reads it at the start.
    own.isStrengthened = own.joined;
    for (HeroInfo& hero : m_heroes)
        if (isOwnArmy(hero)) strengthen(hero);
}
void CrossPlunderMarch::addSkillInHero(const Packet_S2C_CrossServerPlunderWarSendSkillPlayer& target) {
    for (HeroInfo& hero : m_heroes)
        if (!hero.robot && hero.side == target.side && hero.channel == target.channel && hero.who == target.who)
            return strengthen(hero);
}

// End of an army

void CrossPlunderMarch::forgetOwnUnlessSeen() {
    if (!std::ranges::any_of(m_heroes, isOwnArmy) && !std::ranges::any_of(m_waitPlayers, isOwnArmy)) own = {};
}
void CrossPlunderMarch::removeItem(const PlunderWarEndPlayer& end) {
    const auto isMeant = [&](const Joiner& figure) { return isMeantBy(figure, end); };
    if (const auto hero = std::ranges::find_if(m_heroes, isMeant); hero != m_heroes.end()) {
        remove(*hero);
        return sweep();
    }
    // The army isn't on the battlefield. If it is still in the queue, remove it there. Otherwise it would start later.
    const auto waiting = std::ranges::find_if(m_waitPlayers, isMeant);
    if (waiting == m_waitPlayers.end()) return;
    // `remove` does this for a figure on the field, but a waiting army has none.
    if (isOwnArmy(*waiting)) own = {};
    m_waitPlayers.erase(waiting);
}
// Removes the figure of an army, and lets its opponent walk on. `hero` stays in `m_heroes` without a sprite until
// `sweep` deletes it.
void CrossPlunderMarch::remove(HeroInfo& hero) {
    if (isOwnArmy(hero)) own = {};
    // Opponents are found by the sprite's pointer, so this must come before the sprite is
    // discarded.
    for (HeroInfo& other : m_heroes)
        if (other.opponent == hero.sprite) endFight(other);
    discard(hero.sprite);
    discard(hero.fightEffect);
    discard(hero.vertigoEffect);
}
void CrossPlunderMarch::sweep() {
    std::erase_if(m_heroes, [](const HeroInfo& hero) { return !hero.sprite; });
}
