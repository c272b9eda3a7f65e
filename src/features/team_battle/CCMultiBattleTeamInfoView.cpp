/*
 * Builds a row and a button for each member, then selects one by calling OnClick itself, so the
 * m_selected callback already runs during OnInit.
 */
#include "features/team_battle/CCMultiBattleTeamInfoView.h"

CCSize CCMultiBattleTeamInfoView::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    int selected = 1;
    for (const TeamBattle::Member& member : m_members) {
        m_rowSprites.push_back(TeamBattle::addMemberRow(*this, m_content, member, m_rowSprites.size()));
        const int tag = int(m_rowSprites.size());
        addTextBtn(menu, {tag, {"UI/a/a689_1.png", "UI/a/a689_2.png"}, "", m_rowSprites.back()->getPosition()});
        if (TeamBattle::isSame(member, m_wanted)) selected = tag;
    }
    // OnClick indexes the rows, so it must not be called for an empty list.
    if (!m_members.empty()) OnClick(selected);
    return {0, heightOf(m_members.size())};
}
void CCMultiBattleTeamInfoView::onExit() {
    // Writes into the creator's variable, which must outlive this list; offsetOf turns such a
    // distance back into an offset.
    m_scrolled = getContentOffset().y - minOffset().y;
    CCDialogViewUiExt::onExit();
}

void CCMultiBattleTeamInfoView::OnClick(int tag) {
    for (CCSprite* row : m_rowSprites) row->setColor(White);
    m_rowSprites[size_t(tag - 1)]->setColor({0, 136, 0});
    m_selected(m_members[size_t(tag - 1)]);
}
