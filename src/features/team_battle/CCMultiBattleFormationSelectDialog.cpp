/*
 * Lists the team's members page by page and turns a touch on a row into a negative member number.
 * It then passes the drag on to `CCMultiBattleFormationDialog`, which must be open, and hides
 * itself while a member is being carried.
 */
#include "features/team_battle/CCMultiBattleFormationSelectDialog.h"

#include "engine/liesOn.h"
#include "features/team_battle/CCMultiBattleFormationDialog.h"
#include "ui/Numbers.h"

void CCMultiBattleFormationSelectDialog::OnInit() {
    m_backdrop->setVisible(false);
    m_panel = TeamBattle::addMemberPanel(*this, this, {400, 265});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addSpriteFrame(addTextBtn(menu, {PreviousPage, "c209", "", {310, 90}}), "d724.png", {35, 35});
    addSpriteFrame(addTextBtn(menu, {NextPage, "c209", "", {490, 90}}), "d725.png", {35, 35});
    m_listNode = add(this, make<CCNode>(), {127, 270});
    showPage();
}

// The clamp stops the arrows at the first and the last page. Step 0 redraws the current page.
void CCMultiBattleFormationSelectDialog::showPage(int step) {
    m_page = std::clamp(m_page + step, 1, pageCount(m_members.size(), RowsPerPage));
    m_listNode->removeAllChildren();
    size_t row = 0;
    for (const TeamBattle::Member& member : pageOf(m_members, m_page, RowsPerPage))
        TeamBattle::addMemberRow(*this, m_listNode, member, row++);
}

// Touches beside the panel are left to the formation below.
bool CCMultiBattleFormationSelectDialog::OnSwallowsTouches(CCPoint onScreen) { return liesOn(m_panel, onScreen); }

int CCMultiBattleFormationSelectDialog::OnDragBegin(CCPoint onScreen) {
    CCMultiBattleFormationDialog::pThis->touched(onScreen);
    // The third row of page 2 gives 8 + 3 = 11, returned as -11. This needs the rows to be the
    // node's children in the order of `m_members`.
    int number = (m_page - 1) * RowsPerPage;
    for (const CCNode* row : m_listNode->getChildren()) {
        ++number;
        if (liesOn(row, onScreen)) return -number;
    }
    return 0;
}

void CCMultiBattleFormationSelectDialog::OnDraging(int drag, CCPoint onScreen) {
    if (drag == 0) return;
    CCMultiBattleFormationDialog::pThis->OnDraging(drag, onScreen);
    setVisible(!CCMultiBattleFormationDialog::pThis->isCarrying());
}

void CCMultiBattleFormationSelectDialog::OnDragEnd(int drag, CCPoint onScreen) {
    setVisible(true);
    CCMultiBattleFormationDialog::pThis->OnDragEnd(drag, onScreen);
}
