/*
 * Draws the waiting teams of one side as small blocks in a rotated corner of the screen.
 * updateTeams() builds the corner anew from the replay, so it has to be called again after a
 * team's `isInPlay` changes. Pictures and names are turned back by uprightInCorner().
 */
#include "features/campaign_battles/group_viewer/CCGroupBattleLayer.h"

#include "features/campaign_battles/group_viewer/GroupReplay.h"
#include "ui/GroupReward.h"

CCNode* makeTeamBlock(bool isRight) {
    auto* block = make<CCNode>();
    // Corner, block and soldier cancel out: -55 + 20 + 35 = 0, or -235 + 20 + 215 = 0 on the
    // right. The blocks of getBattleTeam() need the same 20, because badges and names rely on it
    // too.
    block->setRotation(20);
    for (int i = 0; i < 16; ++i)
        addSpriteFrame(block, isRight ? "TZBH_2.png" : "TZBB_1.png",
                       {float(11 * (i % 4)) - 3.5f * float(i / 4), float(10 * (i / 4))})
            ->setRotation(uprightInCorner(isRight));
    return block;
}
void turnToCorner(CCNode* teams, bool isRight) {
    teams->setAnchorPoint(BottomLeft);
    teams->setRotation(isRight ? -235 : -55);
    if (isRight) teams->setPosition(800 * G::scaleX, 480 * G::scaleY);
}
CCPoint placeInRows(int slot) {
    int row = 0;
    // Slot 9 skips rows of 3 and 5 teams, becomes slot 1 of row 2 and lands at {173, 27}.
    for (; slot >= 2 * row + 3; ++row) slot -= 2 * row + 3;
    return {float(73 + 50 * row), float(15 + 31 * row - 50 * slot)};
}

CCGroupBattleLayer::CCGroupBattleLayer(const GroupReplay& battle, int side)
    : m_battle(battle), m_isRight(side == GroupReplay::Defenders) {
    scaleToScreen(this);
    turnToCorner(this, m_isRight);
}

void CCGroupBattleLayer::updateTeams() {
    constexpr int most = 15;
    removeAllChildren();
    int shown = 0, inLane[GroupReplay::Lanes] = {};
    for (const auto& [key, team] : m_battle.sides[m_isRight].teams) {
        if (team.isInPlay || shown == most) continue;
        // This also counts the team towards the limit, even if a newer battle replaces the place
        // below.
        CCPoint at = placeInRows(shown++);
        if (m_battle.isNewer()) {
            const int lane = GroupReplay::laneOfSlot(key);
            // Each lane has its own queue. The second waiting team of lane 1 gets {55, -10} on the
            // left.
            at = {float(115 - 60 * inLane[lane]++), float(m_isRight ? 50 * lane - 140 : 40 - 50 * lane)};
        }
        CCNode* block = add(this, getBattleTeam(), at);
        setTeamEncourage(block, "d666.png", team.inspiration[0], {40, 25});
        setTeamEncourage(block, "d392.png", team.inspiration[1], {18, 40});
        std::string name = playerOfTeam(team.name);
        if (name.size() > 12) name = CCDataTools::substr(name, 0, 3) + "...";
        addLabel(block, name, {10, 15}, White, 15)->setRotation(uprightInCorner(m_isRight));
    }
}
CCNode* CCGroupBattleLayer::getBattleTeam() const {
    if (!m_battle.hasFigures()) return makeTeamBlock(m_isRight);
    auto* block = make<CCNode>();
    block->setRotation(20);
    addSpriteFrame(block, m_isRight ? "TZ07_1_2_01.png" : "TZ07_1_1_01.png", {29.5f, 10})
        ->setRotation(uprightInCorner(m_isRight));
    return block;
}
void CCGroupBattleLayer::setTeamEncourage(CCNode* team, const char* frame, int count, CCPoint at) {
    if (count <= 0) return;
    CCSprite* badge = addSpriteFrame(team, frame, at);
    badge->setRotation(uprightInCorner(m_isRight));
    // The label is a child of the badge, so it needs no rotation of its own.
    addLabel(badge, to_str(count), {badge->getContentSize().width + 6, middle(badge).y}, White, 15);
}
