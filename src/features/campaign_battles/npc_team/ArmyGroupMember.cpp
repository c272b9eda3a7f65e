/*
 * Builds a panel with two faces: settings for a new team while `G::battlePlayerInfo.members` is
 * empty, and rows of members otherwise. `updateInfos` picks the face and copies the names out of
 * that shared list, so it must run after a change of the list. A drag passes through
 * `ccTouchBegan`, `ccTouchMoved` and `ccTouchEnded`, which share the source and target places. It
 * moves rows only on the screen, and the server gets the new place at the end. `endDrag` puts the
 * rows back after a finished or cancelled drag and after an update.
 */
#include "features/campaign_battles/npc_team/ArmyGroupMember.h"

#include <algorithm>
#include <cmath>

#include "app/DebugLog.h"
#include "config/lookups/types.h"
#include "config/numberedKey.h"
#include "features/campaign_battles/npc_team/NpcTeam.h"
#include "state/isPlayer.h"
#include "state/npc_team.h"
#include "state/PlayerQueries.h"
#include "ui/Numbers.h"

static std::string memberLine(const Protocol::NpcMutiBattlePlayerInfo& member) {
    return member.name.str() + "  Lv" + to_str(member.level);
}

ArmyGroupMember::ArmyGroupMember() : teamType(NpcTeam::rules().number("teamType")) {
    m_centre = middle(addSprite(this, "UI/a/a128.png", {}, BottomLeft)).x;
    m_settings = add(this, make<CCNode>());
    m_team = add(this, make<CCNode>());
    m_menu = add(this, make<MyMenu>());
    // The rows are 98 points apart: y is 285 for Level, 187 for TeamType and 89 for Option. The
    // setting is also the tag of its button.
    for (const int i : {Level, TeamType, Option}) {
        const auto y = float(285 - 98 * i);
        CCSprite* row = addSprite(m_settings, "UI/a/a134.png", {123, y});
        addLabel(row, game_str(numberedKey("dialog.af.mem%d", i)), {40, middle(row).y}, White, 15);
        CCMenuItem* button = m_settingButtons[i] = addTextBtn(m_menu, {i, "c60", "", {160, y}, White, 15});
        addSpriteFrame(button, "d379.png", {button->getContentSize().width - 22, middle(button).y});
    }
    CCLabel* title = addLabel(m_team, game_str("dialog.af.title1"), {m_centre - 40, 360}, Leaf, 15);
    m_count = addNumber(m_team, {m_centre - 40 + middle(title).x + 5, 360}, LeftMiddle);
    // All eight rows are created once and later only moved, shown or hidden. The tag -1 matches no
    // setting, so `OnClick` changes nothing for them.
    for (int place = 0; place < int(m_memberRows.size()); ++place)
        m_memberRows[place] = addTextBtn(m_menu, {-1, "c59", "", rowPlace(place), White, 16});
    m_ghost = addSpriteFrame(this, "c59_2.png", {});
    m_ghost->setScale(1.1f);
    m_ghostLabel = addLabel(m_ghost, "", middle(m_ghost));
    setTouchEnabled(true);
    showSettings();
    // Must come after the rows and the ghost exist, because it hides the unneeded ones through
    // `endDrag`.
    updateInfos();
}

void ArmyGroupMember::OnClick(int setting) {
    const int widest = NpcTeam::rules().number("teamType");
    // Cycles from the army's own type up to 3 and back: 1, 2, 3, 1 for an army with type 1, and 2,
    // 3, 2 for type 2. With another type the setting is fixed.
    if (setting == TeamType && (widest == 1 || widest == 2)) teamType = teamType == 3 ? widest : teamType + 1;
    if (setting == Option) optionFlag = !optionFlag;
    showSettings();
}
void ArmyGroupMember::showSettings() {
    getTextBtnLabel(m_settingButtons[TeamType])->setString(CCDataTools::getTeamType(teamType).text("name"));
    getTextBtnLabel(m_settingButtons[Option])->setString(game_str(optionFlag ? "dialog.af.text5" : "dialog.af.text6"));
}

void ArmyGroupMember::updateInfos() {
    const auto& members = G::battlePlayerInfo.members;
    m_members = int(std::min(members.size(), m_memberRows.size()));
    // Needs the new `m_members` to decide which rows to show. A running drag is dropped, since its
    // places may no longer fit the list.
    endDrag();
    m_settings->setVisible(members.empty());
    for (CCMenuItem* button : m_settingButtons) show(button, members.empty());
    m_team->setVisible(!members.empty());
    m_count->setString(outOf(int(members.size()), NpcTeam::rules().number("maxPlayer")));
    for (int place = 0; place < m_members; ++place) {
        const auto& member = members[place];
        const std::string server =
            isOwnServer(member.serverId.str()) ? "" : "[" + nameOfServer(member.serverId.str()) + "]";
        getTextBtnLabel(m_memberRows[place])->setString(server + memberLine(member));
    }
}

int ArmyGroupMember::placeAfterDrag(int source, float dy, int members) {
    // Rows are 42 points apart, and the cast drops fractions, so a member moves only after a full
    // row. From place 3, 90 points up give 3 - 2 = 1. The bounds need at least two members, which
    // a started drag ensures.
    return std::clamp(source - int(dy / 42), 1, members - 1);
}
void ArmyGroupMember::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }
bool ArmyGroupMember::ccTouchBegan(CCTouch* touch) {
    // If no row is selected, the search ends at place 8, which the check below rejects.
    const int place = int(std::ranges::find(m_memberRows, m_menu->getOnSelectItem()) - m_memberRows.begin());
    const auto& members = G::battlePlayerInfo.members;
    if (!G::isCreateTeam || m_dragSource || place == 0 || place >= std::min(m_members, int(members.size())))
        return false;
    m_dragSource = place;
    m_dragStart = touch->getLocation().y;
    m_ghostLabel->setString(memberLine(members[place]));
    return true;
}
void ArmyGroupMember::ccTouchMoved(CCTouch* touch) {
    const float dy = (touch->getLocation().y - m_dragStart) / G::scaleY;
    // Movement up to 8 points counts as a tap. Once a target is set, the drag goes on even when
    // the finger returns to its start.
    if (!m_dragSource || (!m_dragTarget && std::abs(dy) <= 8)) return;
    m_dragTarget = placeAfterDrag(m_dragSource, dy, m_members);
    m_memberRows[m_dragSource]->setVisible(false);
    m_ghost->setVisible(true);
    m_ghost->setPosition(m_centre, std::clamp(rowPlace(m_dragSource).y + dy, rowPlace(m_members - 1).y, rowPlace(1).y));
    for (int place = 1; place < m_members; ++place) {
        // First closes the gap of the dragged row, then opens one at the target. With source 1 and
        // target 3, the members at 2, 3 and 4 go to 1, 2 and 4, which leaves row 3 free.
        const int without = place - (place > m_dragSource);
        m_memberRows[place]->setPosition(rowPlace(without + (without >= m_dragTarget)));
    }
}
// Sends the new place of the member that the leader has dragged. The list changes when the server answers.
void ArmyGroupMember::ccTouchEnded(CCTouch*) {
    const auto& members = G::battlePlayerInfo.members;
    // The target is still 0 if the finger never passed the threshold. While an earlier change
    // awaits its answer, the places may be outdated, so nothing is sent.
    if (m_dragTarget && m_dragSource < int(members.size()) && !isAsking(S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO)) {
        const auto& moved = members[m_dragSource];
        debugLog("change pos man=%s,dstPos=%d", moved.name.str().c_str(), m_dragTarget);
        request(Protocol::Packet_C2S_ChangeMutiNpcBattle{moved.name, moved.serverId, uint32_t(m_dragTarget)},
                {S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO});
    }
    endDrag();
}
void ArmyGroupMember::endDrag() {
    m_dragSource = m_dragTarget = 0;
    m_ghost->setVisible(false);
    for (int place = 0; place < int(m_memberRows.size()); ++place) {
        m_memberRows[place]->setPosition(rowPlace(place));
        show(m_memberRows[place], place < m_members);
    }
}
