/*
 * Builds two teams of soldiers and plays a recorded duel with them. setPos() starts the chain:
 * teams walk in, then playRounds() and showHits() alternate until the record has no further hit.
 * endDuel() then sends teams off the field or lets the winner stay, and the scene learns of the
 * end through duelEnded(). Movements of whole teams go through moveTeam(), whose counter
 * `m_pending` makes the next step wait for both teams. Losses and result come from the record.
 */
#include "features/campaign_battles/group_viewer/CCGroupBattleFight.h"

#include <algorithm>
#include <set>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "features/campaign_battles/group_viewer/battleMenuLayer.h"
#include "features/campaign_battles/group_viewer/BattleWinNumLayer.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"

static constexpr int Left = GroupReplay::Attackers, Right = GroupReplay::Defenders;
// The field is rotated by -35 degrees. `Upright` rotates soldiers and texts back.
static constexpr float Upright = 35, WalkSeconds = 4;

static CCPoint entranceOf(int side) { return side == Left ? CCPoint{230, -100} : CCPoint{460, -75}; }
// Both places of a side share their y, so a walk follows the x axis of the rotated field: from 230
// to 330 on the left, from 460 to 380 on the right.
static CCPoint fieldPlaceOf(int side) { return {side == Left ? 330.f : 380.f, entranceOf(side).y}; }

CCAnimation* getSpriteFrames(const std::string& base, int count, int first) {
    auto* animation = make<CCAnimation>(std::vector<CCSpriteFrame*>(), 0.1f, false);
    for (int i = first; i <= count; ++i)
        animation->add(SpriteFrameCache::shared().find(base + numberedKey("_%02d", i) + ".png"));
    return animation;
}

CCGroupBattleFight::CCGroupBattleFight(const GroupReplay::Duel& duel, CCGroupBattleSence* scene)
    : m_duel(duel), m_scene(scene) {
    addTeam(Left);
    addTeam(Right);
    setRotation(-Upright);
    setAnchorPoint(BottomLeft);
}
void CCGroupBattleFight::addTeam(int side) {
    Team& team = m_teams[side];
    team.node = add(this, make<CCNode>());
    for (const GeneralInfo& general : m_duel.army(side).generals) addUnit(side, general);
    team.name = addLabel(team.node, m_duel.army(side).name, side == Left ? CCPoint{50, 50} : CCPoint{150, 25});
    team.name->setRotation(Upright);
    // Without a newer battle the inspiration labels stay null, so updateEncourageNum() must not
    // run then.
    if (!m_scene->battle().isNewer()) return;
    addSpriteFrame(team.name, "d666.png", {10, -10});
    team.inspiration[0] = addLabel(team.name, "", {30, -10});
    addSpriteFrame(team.name, "d392.png", {50, -10});
    team.inspiration[1] = addLabel(team.name, "", {70, -10});
    updateEncourageNum(side);
}
void CCGroupBattleFight::addUnit(int side, const GeneralInfo& general) {
    Team& team = m_teams[side];
    if (general.pos < 1 || general.pos > 9 || team.units.contains(general.pos)) return;
    // Position 5 is row 1, column 1, which gives {60, 32} on the left and {170, 36} on the right.
    const auto row = float((general.pos - 1) / 3), column = float((general.pos - 1) % 3);
    auto* node = add(team.node, make<CCNode>(),
                     side == Left ? CCPoint{15 * row + 45 * column, 74 - 42 * row}
                                  : CCPoint{200 + 15 * row - 45 * column, 78 - 42 * row});
    node->setRotation(side == Left ? 0 : 180);
    for (int k = 0; k < 9; ++k) {
        auto* soldier = add(node, make<CCSprite>(), {float(k / 3 * -5 + k % 3 * 14), float(k / 3 * 14)});
        // The angles of field, node and soldier cancel out: -35 + 0 + 35 = 0 on the left, -35 +
        // 180 + 215 = 360 on the right.
        soldier->setRotation(Upright + node->getRotation());
        soldier->setScale(0.8f);
        // A figure stands for the whole unit and uses just the middle sprite. The other eight stay
        // as transparent children, because updateSoldierNums() accesses nine by index.
        if (m_scene->battle().hasFigures() && k != 4) soldier->setOpacity(0);
    }
    const CCXMLData type = CCDataTools::getSoldierType(CCDataTools::getSoldierInfo(general.soldierType).number("type"));
    const Unit& unit =
        team.units[general.pos] = {node, type.text("file"), int32_t(general.soldiers), general.maxSoldiers};
    stand(unit, side);
    updateSoldierNums(unit);
}
// Shows the team's inspiration. Each victory lowers it by five, until it is zero.
void CCGroupBattleFight::updateEncourageNum(int side) {
    const GroupReplay::Team& team = m_scene->battle().team(m_duel, side);
    for (const int i : {0, 1})
        m_teams[side].inspiration[i]->setString(to_str(std::max(0, team.inspiration[i] - 5 * team.wins())));
}

// Rounds up, so a unit with a single soldier left still shows one. If `full` is 900, 250 soldiers
// show 3, because 200 is less than 250 but 300 isn't. Zero or less shows none. If `full` is below
// 9, the step is 0 and one remaining soldier is enough to show all nine.
int CCGroupBattleFight::shownSoldiers(int64_t soldiers, int64_t full) {
    int shown = 0;
    while (shown < 9 && shown * (full / 9) < soldiers) ++shown;
    return shown;
}
void CCGroupBattleFight::updateSoldierNums(const Unit& unit) {
    int left = shownSoldiers(unit.soldiers, unit.full);
    // The numbers are indexes in the order in which addUnit() added the sprites. The middle one,
    // 4, comes first and so vanishes last. A count of 3 shows 4, 3 and 1.
    for (const int k : {4, 3, 1, 7, 5, 6, 0, 8, 2}) unit.node->getChildren()[k]->setVisible(left-- > 0);
}

void CCGroupBattleFight::stand(const Unit& unit, int side) {
    CCSpriteFrame* frame = SpriteFrameCache::shared().find(unit.base + "_1_" + to_str(side + 1) + "_01.png");
    for (CCNode* soldier : unit.node->getChildren()) {
        soldier->stopAllActions();
        if (frame) static_cast<CCSprite*>(soldier)->setDisplayFrame(frame);
    }
}
void CCGroupBattleFight::animate(const Unit& unit, int side, Movement movement) {
    struct Sequence {
        const char* suffix[2];
        int frames;
    };
    constexpr Sequence soldiers[] = {{{"_4_1", "_5_1"}, 12},
                                     {{"_4_2", "_5_2"}, 12},
                                     {{"_2_1", "_2_2"}, 12},
                                     {{"_3_1", "_3_2"}, 10},
                                     {{"_6_1", "_6_2"}, 10}};
    constexpr Sequence figures[] = {{{"_2_1", "_3_1"}, 5},
                                    {{"_2_2", "_3_2"}, 5},
                                    {{"_4_1", "_4_2"}, 9},
                                    {{"_5_1", "_5_2"}, 10},
                                    {{"_1_1", "_1_2"}, 8}};
    const bool isFigure = unit.base == "TZ06" || unit.base == "TZ07" || unit.base == "TZ08";
    // The rows must keep the order of `Movement`. An attack by soldiers on the right takes row 2,
    // thus "_2_2" with 12 frames.
    const Sequence& sequence = (isFigure ? figures : soldiers)[movement];
    // Ends the previous animation, since two would otherwise change the same sprite. The unit also
    // keeps this still picture if no frames are found.
    stand(unit, side);
    CCAnimation* animation = getSpriteFrames(unit.base + sequence.suffix[side], sequence.frames);
    if (animation->frames.empty()) return;
    // Attacks and hits run once. The other movements loop until stand() stops them.
    animation->restoresFirst = movement == Attack || movement == Hit;
    for (CCNode* soldier : unit.node->getChildren())
        soldier->runAction(animation->restoresFirst ? Do::animate(animation, 0.2f)
                                                    : Do::forever(Do::animate(animation, 0.5f)));
}

// Animates the soldiers of a team, and shows a banner with the team's name and the text of `key`.
void CCGroupBattleFight::announce(int side, const char* key, Movement movement) {
    // The banner and the looping animations last until rest(), so a moveTeam() has to follow,
    // whose last step calls it.
    Team& team = m_teams[side];
    for (const auto& [position, unit] : team.units) animate(unit, side, movement);
    team.banner = addSprite(team.node, "UI/a/a23.png", side == Left ? CCPoint{100, 60} : CCPoint{180, 30});
    team.banner->setRotation(Upright);
    team.banner->setScale(0.8f);
    addMultiLineLabel(team.banner, m_duel.army(side).name + " " + game_str(key), {200, 0}, {10, 50}, Straw, AlignLeft,
                      15, TopLeft);
}
void CCGroupBattleFight::rest(int side) {
    Team& team = m_teams[side];
    discard(team.banner);
    for (const auto& [position, unit] : team.units) stand(unit, side);
}
// Moves a team step by step. `then` runs when no team is moving any more.
void CCGroupBattleFight::moveTeam(int side, std::vector<CCAction*> steps, void (CCGroupBattleFight::*then)()) {
    // Two teams that move together raise the counter to 2, and the one that finishes last runs
    // `then`. Both must therefore be given the same `then`.
    ++m_pending;
    steps.push_back(Do::call([this, side, then] {
        // A team without a banner is in an exchange of blows, where rest() would cut off its
        // attack and hit animations.
        if (m_teams[side].banner) rest(side);
        if (--m_pending == 0) (this->*then)();
    }));
    m_teams[side].node->runAction(Do::sequence(steps));
}

// At least one team must walk in, because the end of a walk is what leads to playRounds(). The
// lane must be from 0 to 4.
void CCGroupBattleFight::setPos(std::array<bool, 2> walksIn, int lane) {
    constexpr CCPoint lanes[] = {{-10, 5}, {110, -70}, {-125, 90}, {230, -135}, {-240, 160}};
    m_lane = lane;
    setPosition(lanes[lane]);
    for (const int side : {Left, Right}) {
        m_teams[side].node->setPosition(walksIn[side] ? entranceOf(side) : fieldPlaceOf(side));
        if (!walksIn[side]) continue;
        announce(side, "battle.group.text2", WalkIn);
        moveTeam(side, {Do::moveTo(WalkSeconds, fieldPlaceOf(side))}, &CCGroupBattleFight::allStand);
    }
}
void CCGroupBattleFight::allStand() { scheduleOnce(&CCGroupBattleFight::actionPerform); }
void CCGroupBattleFight::actionPerform(float) { playRounds(); }

// Plays the record up to the next hit, because only hits take time. A unit that has used several skills until then
// shows only one attack.
void CCGroupBattleFight::playRounds() {
    using Round = BattleSingleRound;
    const auto& rounds = m_duel.record->rounds;
    const auto sideOf = [this](const Round& round) { return m_duel.sideOf(round.stepKind == Round::ByAttacker); };
    const Round* hit = nullptr;
    std::set<std::pair<int, int>> strikers;  // sides and positions
    // The index moves past the hit before the loop ends. With skill, skill, hit, skill, hit, the
    // first call leaves it at 3, the second at 5, and the third finds no hit and ends the duel.
    for (; m_nextRound < rounds.size() && !hit; ++m_nextRound) {
        const Round& round = rounds[m_nextRound];
        if (round.isEndRound || (round.stepKind != Round::ByAttacker && round.stepKind != Round::ByDefender)) continue;
        // The side of a hit is the one that takes the losses, but the side of a skill is the one
        // that strikes.
        if (round.actionType == Round::Hit) hit = &round;
        if (round.actionType == Round::Skill) strikers.emplace(sideOf(round), round.launchPos);
    }
    for (const auto& [side, position] : strikers)
        if (const auto unit = m_teams[side].units.find(position); unit != m_teams[side].units.end())
            animate(unit->second, side, Attack);
    hit ? showHits(sideOf(*hit), *hit) : endDuel();
}
void CCGroupBattleFight::showHits(int side, const BattleSingleRound& round) {
    Team& team = m_teams[side];
    int64_t sum = 0;
    for (const auto& [position, loss] : round.targets) {
        sum += loss;
        if (position >= 10) debugLog("pos error");
        if (!team.units.contains(position)) continue;
        Unit& unit = team.units.at(position);
        animate(unit, side, Hit);
        // A negative loss heals. The number may fall below zero, for which shownSoldiers() returns
        // 0 and the whole unit disappears.
        unit.soldiers -= loss;
        updateSoldierNums(unit);

        const CCPoint beside = side == Left ? CCPoint{15, 10} : CCPoint{0, -10};
        // The label belongs to the fight, because a unit's node on the right is turned by 180
        // degrees. Its place is therefore the sum of the unit's and the team's positions.
        CCLabel* label = addLabel(this, loss > 0 ? "-" + to_str(loss) : "+" + to_str(-int64_t(loss)),
                                  unit.node->getPosition() + beside + team.node->getPosition(),
                                  loss > 0 ? ccColor3B{255, 10, 10} : ccColor3B{10, 255, 10});
        label->setScale(1.5f);
        label->setRotation(Upright);
        label->runAction(Do::sequence({Do::scaleTo(0.2f, 1), Do::moveBy(0.3f, {20, 40}), Do::remove()}));
    }
    // Both teams jolt towards the side that was hit, -5 for the left, and back. If healing
    // outweighs the losses, they run the same moves without a jolt, because the end of these moves
    // is what continues the record.
    const CCPoint jolt{sum <= 0 ? 0.f : side == Left ? -5.f : 5.f, 0};
    for (const int moved : {Left, Right})
        moveTeam(moved, {Do::moveTo(0.2f, fieldPlaceOf(moved) + jolt), Do::moveTo(0.2f, fieldPlaceOf(moved))},
                 &CCGroupBattleFight::playRounds);
}

void CCGroupBattleFight::endDuel() {
    // Both teams walk off, but `m_pending` lets walkedOff() run once, so the lane counts one ended
    // duel.
    if (m_duel.record->result == GroupReplay::Draw)
        for (const int side : {Left, Right}) walkOff(side, "battle.group.text9");
    const int winner = m_duel.winner();
    if (winner < 0) return;
    GroupReplay::Team& team = m_scene->battle().team(m_duel, winner);
    // Must come before the test below: a winner with one fight left drops to 0 and walks off
    // instead of waiting for the next opponent.
    --team.fightsLeft;
    if (BattleWinNumLayer* board = m_scene->menuLayer()->winNumLayer()) {
        board->resetItemInfo(CCWinnerInfo::of(m_scene->battle(), m_duel, team.wins()));
        updateEncourageNum(winner);
    }
    m_teams[1 - winner].name->setVisible(false);
    if (team.fightsLeft <= 0) return walkOff(winner, "battle.group.text3");
    announce(winner, "battle.group.text1", Victory);
    moveTeam(winner, {Do::wait(1.5f)}, &CCGroupBattleFight::heldField);
}
void CCGroupBattleFight::walkOff(int side, const char* key) {
    announce(side, key, WalkOff);
    moveTeam(side, {Do::moveTo(WalkSeconds, entranceOf(side))}, &CCGroupBattleFight::walkedOff);
}
void CCGroupBattleFight::walkedOff() {
    // Nobody is left on the field. Hiding comes before the report, because duelEnded() may remove
    // this fight.
    setVisible(false);
    m_scene->duelEnded(m_lane);
}
void CCGroupBattleFight::heldField() { m_scene->duelEnded(m_lane); }

// Stopping a team's actions also drops the last step of moveTeam(), so `m_pending` isn't counted
// down and the scene gets no report. The fight can't go on after this. A replay needs a new one.
void CCGroupBattleFight::stopAllAction() {
    unscheduleAll();
    for (const int side : {Left, Right}) {
        m_teams[side].node->stopAllActions();
        rest(side);
    }
}
