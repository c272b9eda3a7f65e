/*
 * Draws the board of places with one card for each member and turns touches into requests for a
 * new place. A drag starts here or in the list of members, `OnDraging` works out where the member
 * may be dropped, and `OnDragEnd` passes the result to `place`. Clicks on free cells reach `place`
 * through a question. `m_members` changes only when the server's answer arrives in
 * `OnCmdIdObserverImmediately`, so until then the board is redrawn from the old places.
 */
#include "features/team_battle/CCMultiBattleFormationDialog.h"

#include <cmath>

#include "features/team_battle/CCMultiBattleFormationSelectDialog.h"
#include "features/team_battle/CCMultiBattleInstructionDialog.h"
#include "features/team_battle/CCMultiBattleTeamInfoDialog.h"
#include "features/team_battle/TeamBattle.h"
#include "state/isPlayer.h"
#include "state/team_battle.h"
#include "ui/CCNoticeLayer.h"

using TeamBattle::Member;
using TeamBattle::NoPlace;

static constexpr int InitialTag = 77;

// Without an open team dialog nobody counts as the leader. The drag handlers ask again at each
// step, because the office may change during a drag.
static bool leadsTeam() {
    return CCMultiBattleTeamInfoDialog::pThis && CCMultiBattleTeamInfoDialog::pThis->IsMeLeader();
}

// Creates the widgets only once, because `Refresh(false)` keeps them.
void CCMultiBattleFormationDialog::OnInit() {
    PauseOpener();
    AddCmdIdObserver({S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO});
    if (!m_boardNode) layOut();
    showMembers();
}

void CCMultiBattleFormationDialog::layOut() {
    TeamBattle::darken(m_backdrop);
    addSpriteFrame(this, "TDZX.png", {400, 240});
    CCSprite* bar = addSprite(this, "UI/a/a636.png", {400, 465});
    addSpriteFrame(bar, "d945_3.png", middle(bar) - CCPoint{0, 10});
    auto* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {Rules, "c63", "multibattle.formation.text1", {760, 452}, White, 16});
    m_listButton = addTextBtn(menu, {MemberList, "c207", "multibattle.formation.text3", {490, 25}, Sand, 16});
    m_stepOffButton = addTextBtn(menu, {StepOff, "c207", "multibattle.formation.text4", {620, 25}, Sand, 16});
    addTextBtn(menu, {CloseButton, "c48", "multibattle.formation.text2", {740, 25}, Sand, 16});

    using TeamBattle::Columns;
    m_boardNode = add(this, make<CCNode>(), {90, 225});
    for (int row = TeamBattle::Rows - 1; row >= 0; --row)
        for (int pos = row * Columns; pos < (row + 1) * Columns; ++pos) {
            // The cells belong to the menu, not to the board node, so the node's position is
            // added. The tag carries the place: place 4 gets 1005, and `OnClick` subtracts
            // `FirstCell` again.
            CCMenuItem* cell = addTextBtn(menu, {FirstCell + pos,
                                                 {"UI/a/a698.png", "UI/a/a698.png"},
                                                 "",
                                                 m_boardNode->getPosition() + centreOf(pos),
                                                 {225, 236, 53},
                                                 16});
            getTextBtnLabel(cell)->setString("(" + TeamBattle::rowNameOf(pos) + ")");
        }
    // The offset is one row's step in `centreOf`, 0.7 * 73 and 0.7 * 45.19048, so each column's
    // picture lies one step beyond the front row.
    for (int column = 0; column < Columns; ++column)
        addSpriteFrame(m_boardNode, "d946_" + to_str(column + 1) + ".png", centreOf(column) + CCPoint{51.1f, 31.633f});
    for (size_t i = 0; i < m_members.size(); ++i) m_cards.push_back(createTeamNode(255));
    m_dragCard = createTeamNode(255);
    m_dragGhost = createTeamNode(128);
    addLabel(this, game_str("multibattle.teaminfo.text26"), {450, 55}, Green, AlignRight);
}

// The unused parameter lets `scheduleOnce` call this. With `m_carried` 3, the card at index 2 is
// hidden, because that member follows the finger. With -3 he comes from the list, and his card
// stays where he stands.
void CCMultiBattleFormationDialog::showMembers(float) {
    for (size_t i = 0; i < m_members.size(); ++i) {
        if (TeamBattle::isPlace(m_members[i].pos) && m_carried != int(i) + 1)
            showCard(m_cards[i], m_members[i], centreOf(m_members[i].pos));
        else
            m_cards[i]->setVisible(false);
    }
    show(m_listButton, leadsTeam());
    show(m_stepOffButton, std::ranges::any_of(m_members, [](const Member& one) {
             return isPlayer(one.userName, one.serverId) && one.pos >= 0;
         }));
}

// Creates a hidden card that `showCard` fills in later. The opacity goes to the two pictures, so
// the initial stays opaque even on the ghost.
CCNode* CCMultiBattleFormationDialog::createTeamNode(uint8_t opacity) {
    CCNode* card = add(m_boardNode, make<CCNode>());
    addSprite(card, "Image/Soldier/TZWJ_1_0001.png", {0, 30})->setOpacity(opacity);
    addSprite(card, "Image/Soldier/QZ001.png", {-40, 30})->setOpacity(opacity);
    addLabel(card, "", {-40, 30})->setTag(InitialTag);
    card->setScale(0.7f);
    card->setVisible(false);
    return card;
}

void CCMultiBattleFormationDialog::showCard(CCNode* card, const Member& member, CCPoint at) {
    static_cast<CCLabel*>(card->getChildByTag(InitialTag))->setString(CCDataTools::substr(member.userName.str(), 0, 1));
    card->setPosition(at);
    card->setVisible(true);
}

// Returns the middle of a place. On the screen, each row runs down to the right. The front row is at the upper right,
// and the other rows follow towards the lower left.
CCPoint CCMultiBattleFormationDialog::centreOf(int pos) {
    const float column = float(pos % TeamBattle::Columns),
                row = float(TeamBattle::Rows - 1 - pos / TeamBattle::Columns);
    return {73 * (column + 0.7f * row), 45.19048f * (0.7f * row - column)};
}

// Only a square of 40 by 40 around each centre counts: 15 to the side is a hit, 25 is not. The
// centres are far enough apart that the squares don't overlap.
int CCMultiBattleFormationDialog::placeAt(CCPoint onScreen) const {
    const CCPoint at = m_boardNode->convertToNodeSpace(onScreen);
    for (int pos = 0; TeamBattle::isPlace(pos); ++pos)
        if (CCRect{-20, -20, 40, 40}.contains(at - centreOf(pos))) return pos;
    return NoPlace;
}

// Members who were taken off hold `NoPlace` themselves, so the search could find one of them. The
// check for `NoPlace` keeps the result 0.
int CCMultiBattleFormationDialog::numberOn(int pos) const {
    const auto member = std::ranges::find(m_members, pos, &Member::pos);
    return pos == NoPlace || member == m_members.end() ? 0 : int(member - m_members.begin()) + 1;
}

int CCMultiBattleFormationDialog::OnDragBegin(CCPoint onScreen) {
    touched(onScreen);
    return leadsTeam() ? numberOn(placeAt(onScreen)) : 0;
}

// Remembers where a finger has touched this dialog or the list of members. Lets go of the member whom another finger is
// dragging.
void CCMultiBattleFormationDialog::touched(CCPoint onScreen) {
    m_touchedAt = onScreen;
    if (!isCarrying()) return;
    letGo();
    showMembers();
}
// Leaves `m_dropPlace` alone, because `OnDragEnd` reads it afterwards. The member's own card stays
// hidden until `showMembers` runs.
void CCMultiBattleFormationDialog::letGo() {
    m_carried = 0;
    m_dragCard->setVisible(false);
    m_dragGhost->setVisible(false);
}

void CCMultiBattleFormationDialog::OnDraging(int drag, CCPoint onScreen) {
    if (drag == 0 || !leadsTeam()) return;
    // Measured from the first touch: {6, -11} starts the drag, {10, 10} doesn't. Once the member
    // is carried, `drag` equals `m_carried` and small moves count too.
    const CCPoint way = onScreen - m_touchedAt;
    // A finger also moves a little during a tap.
    if (drag != m_carried && std::abs(way.x) <= 10 && std::abs(way.y) <= 10) return;
    m_carried = drag;
    const size_t index = size_t(std::abs(drag) - 1);
    const Member& member = m_members[index];
    if (drag > 0) m_cards[index]->setVisible(false);
    showCard(m_dragCard, member, m_boardNode->convertToNodeSpace(onScreen));
    const int pos = placeAt(onScreen);
    // A member can be dropped on his own place or a free one. Somebody else's place counts like a
    // point outside the board, and `OnDragEnd` then takes him off.
    m_dropPlace = pos == member.pos || numberOn(pos) == 0 ? pos : NoPlace;
    if (m_dropPlace == NoPlace)
        m_dragGhost->setVisible(false);
    else
        showCard(m_dragGhost, member, centreOf(pos));
}

// A tap never sets `m_carried`, and a touch by another finger clears it. In both cases the numbers
// differ and nothing is sent.
void CCMultiBattleFormationDialog::OnDragEnd(int drag, CCPoint) {
    if (drag == 0 || drag != m_carried) return;
    letGo();
    const int pos = m_dropPlace;
    // Copied, because the entry may change while the question is open.
    const Member member = m_members[size_t(std::abs(drag) - 1)];
    if (!leadsTeam() || (pos != NoPlace && pos == member.pos)) return showMembers();
    // Taking a member off needs no question. If the player cancels a move, `showMembers` brings
    // back the card that the drag has hidden.
    if (pos == NoPlace) return place(TakenOff, member, pos);
    askOnce(CostNotice::TeamMove, [this, member, pos] { place(Moved, member, pos); })
        ->setStr2(game_str("multibattle.formation.text5"))
        ->setOnCancel([this] { showMembers(); });
}

void CCMultiBattleFormationDialog::OnClick(int tag) {
    switch (tag) {
        case Rules: CCMultiBattleInstructionDialog::addDialogToScene(this); return;
        case MemberList:
            if (auto* list = CCMultiBattleFormationSelectDialog::pThis) return list->Close();
            make<CCMultiBattleFormationSelectDialog>(m_members)->open(this);
            return;
        case StepOff: return askToPlaceMe(TakenOff, NoPlace, game_str("multibattle.formation.text7"));
        case CloseButton: return menuCloseCallback();
    }
    // The remaining tags are cells: 1001 is place 0. A click on an occupied cell does nothing.
    const int pos = tag - FirstCell;
    if (numberOn(pos) == 0)
        askToPlaceMe(Placed, pos, game_str("multibattle.formation.text6", TeamBattle::GetPosDesc(pos)));
}

// Copies the player's entry from the team's dialog into the question, which may outlast it.
// Without that dialog or entry, nothing is asked.
void CCMultiBattleFormationDialog::askToPlaceMe(Change change, int pos, const std::string& question) {
    const CCMultiBattleTeamInfoDialog* team = CCMultiBattleTeamInfoDialog::pThis;
    if (!team || !team->myMember()) return;
    ask([this, change, pos, me = *team->myMember()] { place(change, me, pos); })->setStr2(question);
}

// Changes only its own copy of the member. `m_order` holds a single request, so a new one replaces
// an order that is still waiting.
void CCMultiBattleFormationDialog::place(Change change, Member member, int pos) {
    member.pos = pos;
    m_order = Order{change, member};
    Protocol::send(Protocol::Packet_C2S_CrossServerCorpsPlayerPos{member.accId, member.teamId, pos, member.serverId});
    // If the server hasn't moved the member after a second, show him at his old place again.
    scheduleOnce(&CCMultiBattleFormationDialog::showMembers, 1);
}

// Handles each change at once. Otherwise the next one could overwrite it.
bool CCMultiBattleFormationDialog::OnCmdIdObserverImmediately(int) {
    const Member& changed = G::s_crossServerCorpsPlayerInfo.playerInfo;
    Member* entry = TeamBattle::entryOf(m_members, changed);
    if (!entry) return true;
    *entry = changed;
    if (auto* list = CCMultiBattleFormationSelectDialog::pThis) list->showPage();
    Refresh(false);
    // Both the member and the place must match. If place 4 was requested and the message says 2,
    // the order keeps waiting. Emptying `m_order` makes its notice appear only once.
    if (m_order && TeamBattle::isSame(m_order->member, changed) && m_order->member.pos == changed.pos)
        AddTrigger(std::exchange(m_order, std::nullopt)->change, true);
    return true;
}

void CCMultiBattleFormationDialog::menuCloseCallback(CCObject*) {
    if (auto* list = CCMultiBattleFormationSelectDialog::pThis) list->Close();
    Close();
}

void CCMultiBattleFormationDialog::OnTrigger(int change, const Json::Value&) {
    m_notices->showMsg(change == Moved    ? "multibattle.formation.text9"
                       : change == Placed ? "multibattle.formation.text8"
                                          : "multibattle.formation.text10",
                       "0x00ff00", {400, 240});
}
