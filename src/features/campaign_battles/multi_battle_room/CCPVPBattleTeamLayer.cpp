/*
 * Shows the teams of one side as blocks and refreshes them twice a second from the list in G. The
 * constructor creates all blocks once, and updateBattleTeam then changes only their texts and
 * visibility. On the way it notes the slot of the player's own team, which runTXAction needs for
 * the flash.
 */
#include "features/campaign_battles/multi_battle_room/CCPVPBattleTeamLayer.h"

#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleLayer.h"
#include "net/messages/character.h"
#include "state/isPlayer.h"
#include "state/multi_battle_room.h"
#include "ui/Numbers.h"

CCPVPBattleTeamLayer::CCPVPBattleTeamLayer(bool isRight) : m_isRight(isRight) {
    const auto by = [isRight](CCPoint left, CCPoint right) { return isRight ? right : left; };
    for (int i = 0; i < Slots; ++i) {
        Slot& slot = m_slots[i];
        // The drawing order is reversed on the right: slot 0 gets 50 there and slot 49 gets 1,
        // while the left side counts up from 0.
        slot.block = add(this, makeTeamBlock(isRight), placeInRows(i), isRight ? Slots - i : i);
        slot.flash = add(slot.block, make<CCSprite>(), by({10, 20}, {0, 0}));
        slot.flash->setVisible(false);
        slot.name = addLabel(slot.block, "", {10, 15}, White, 15);
        slot.icons[1] = addSpriteFrame(slot.block, "d392.png", by({0, 37}, {21, -9}));
        slot.icons[0] = addSpriteFrame(slot.block, "d391.png", by({22, 22}, {-1, 6}));
        slot.counters = {addNumber(slot.block, by({31, 14}, {-10, 14})), addNumber(slot.block, by({9, 30}, {12, -2}))};
        for (CCNode* counter : slot.counters) counter->setScale(0.8f);
        // The whole layer is turned into its corner below, so these nodes get a rotation of their
        // own to stay upright.
        for (CCNode* node : std::initializer_list<CCNode*>{slot.flash, slot.name, slot.icons[0], slot.icons[1],
                                                           slot.counters[0], slot.counters[1]})
            node->setRotation(uprightInCorner(isRight));
    }
    turnToCorner(this, isRight);
    // Fills the blocks at once, because the scheduled call first comes after half a second.
    updateBattleTeam(0);
    schedule(&CCPVPBattleTeamLayer::updateBattleTeam, 0.5f);
}

void CCPVPBattleTeamLayer::updateBattleTeam(float) {
    const auto& teams = m_isRight ? G::defenseTeams : G::attackTeams;
    auto team = teams.begin();
    for (int i = 0; i < Slots; ++i) {
        const Slot& slot = m_slots[i];
        slot.block->setVisible(team != teams.end());
        // The loop goes on after the last team, so that the remaining blocks are hidden too. Teams
        // beyond the last slot aren't shown.
        if (team == teams.end()) continue;
        slot.name->setString(team->name.str());
        if (isPlayer(team->name)) m_ownSlot = i;
        for (const int kind : {0, 1}) {
            slot.counters[kind]->setString(to_str(team->counters[kind]));
            // A counter of 0 is hidden together with its icon.
            slot.counters[kind]->setVisible(team->counters[kind] != 0);
            slot.icons[kind]->setVisible(team->counters[kind] != 0);
        }
        ++team;
    }
}

void CCPVPBattleTeamLayer::runTXAction() {
    // The slot is -1 until the player's name turns up on this side. The caller can therefore ask
    // both sides, and the side without the player does nothing.
    if (m_ownSlot < 0) return;
    auto* frames = make<CCAnimation>(std::vector<CCSpriteFrame*>(), 0.1f, false);
    for (int i = 1; i <= 10; ++i) frames->add(SpriteFrameCache::shared().find(numberedKey("TZGW%02d.png", i)));
    m_slots[m_ownSlot].flash->runAction(Do::sequence({Do::show(), Do::animate(frames, 0.8f), Do::hide()}));
}
