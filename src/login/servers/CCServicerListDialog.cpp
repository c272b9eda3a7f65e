/*
 * Lists the servers in three columns and, below the row of an opened server, the account's roles
 * there as cards. The list first requests the last servers, then all of them, and draws itself
 * when they arrive. A tap on a server sets `m_open` and requests the roles, and `waitPlayerInfo`
 * draws again with the cards. A tap on a card stores the choice in `GameUserData` and connects.
 * Each change goes through `redraw`, which builds the whole content anew from `m_servers`,
 * `m_roles` and `m_open`.
 */
#include "login/servers/CCServicerListDialog.h"

#include "login/accounts/CCAccountManagerDialog.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"
#include "ui/PanelDialog.h"

using User = GameUserData;

static const Opens<CCServicerListDialog> NAMELESS;

static constexpr int Columns = 3;
static constexpr float ColumnWidth = 235, RowHeight = 41, CardHeight = 115;

CCServicerListDialog::CCServicerListDialog() {
    CCSprite* panel = addSprite(this, "UI/a/a148.png", {400, 240});
    addSpriteFrame(panel, "d398.png", {middle(panel).x, 360});
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c52", "", {750, 430}},
               {this, &CCServicerListDialog::menuCloseCallback});
    addList(make<CCServicerListScroll>(), {30, 40}, {750, 320});
}
void CCServicerListDialog::menuCloseCallback(CCObject*) {
    addToScene(make<CCAccountManagerDialog>());
    removeFromParent();
}

CCServicerListScroll::CCServicerListScroll() : CCDialogViewUiExt(0, 0) {
    if (!User::s_isLogined) return;
    CCProgress::openProgress();
    loginManager().loadLastLoginGameServer({this, &CCServicerListScroll::waitLastServicer});
}
void CCServicerListScroll::waitLastServicer(int32_t code, const std::vector<GameServerInfo>&) {
    // Here 0 means failure. The servers in this answer aren't used, because the next request
    // brings the whole list.
    if (code != 0) return loginManager().loadAllGameServer({this, &CCServicerListScroll::waitAllServicer});
    CCProgress::closeProgress();
    tell(game_str("newlogin.servicer.getlasterror"), OneLine, 50);
}
void CCServicerListScroll::waitAllServicer(int32_t, const std::vector<GameServerInfo>& servers) {
    CCProgress::closeProgress();
    m_servers = servers;
    redraw();
}

void CCServicerListScroll::redraw() {
    if (!m_content) return;  // a list that is already known can arrive before `InitUi` has run
    // The menu is a child of `m_content`, so this also removes the old buttons. `OnInit` then
    // creates a new menu.
    m_content->removeFromParent();
    InitUi();
}
CCSize CCServicerListScroll::OnInit() {
    m_menu = add(m_content, make<MyMenu>());
    // `top` falls from 0 with each row, so its negative is the height of the content. With seven
    // servers, the fifth one open and four roles there, three rows of servers take 123 and two
    // rows of cards 230, together 353.
    float top = 0;
    for (int i = 0; i < int(m_servers.size()); ++i) {
        const int column = i % Columns;
        const char* look = i == m_open ? "c77_1_2.png" : "c77_1_1.png";
        auto* server = addTextBtn(m_menu, {i, {look, look}, "", {145 + ColumnWidth * float(column), top - 25}});
        getTextBtnLabel(server)->setString(m_servers[size_t(i)][GameServerInfo::Name]);
        // Goes on only after the third server of a row or the last of all, so the cards come below
        // the whole row.
        if (column < Columns - 1 && i + 1 < int(m_servers.size())) continue;
        top -= RowHeight;
        if (m_open >= 0 && m_open / Columns == i / Columns) top = addRoles(top);
    }
    return {0, -top};
}

float CCServicerListScroll::addRoles(float top) {
    const int count = int(m_roles.size());
    for (int i = 0; i < count; ++i) {
        auto* card = addCard(Role + i, i, top, LoginRoad::emblemOf(m_roles[size_t(i)][GameBindPlayerInfo::Country]));
        addLabel(card, LoginRoad::levelOf(m_roles[size_t(i)]), {170, 35}, Straw, 20);
        addLabel(card, m_roles[size_t(i)][GameBindPlayerInfo::RoleName], {170, 70}, Straw, 20);
    }
    // With six or more roles, the card for a new one is left out.
    const bool hasRoom = count <= 5;
    if (hasRoom) {
        auto* card = addCard(NewRole, count, top, "d446.png");
        addLabel(card, game_str("accountmanager.exchage.createplayer"), {165, 70}, Straw, 24);
        addLabel(card, game_str("accountmanager.exchage.createplayer1"), {165, 35}, Straw, 24);
    }
    return top - CardHeight * float((count + hasRoom + Columns - 1) / Columns);
}
CCMenuItemSprite* CCServicerListScroll::addCard(int item, int index, float top, const char* picture) {
    // Card 4 is in column 1 of row 1, so it is at x = 85 + 235 = 320, and 172.5 below `top`.
    const CCPoint at{85 + ColumnWidth * float(index % Columns), top - CardHeight * (float(index / Columns) + 0.5f)};
    return addPictureBtn(m_menu, "c54", picture, at, [this, item] { OnClick(item); });
}

void CCServicerListScroll::OnClick(int item) {
    if (item < Role) {
        // A second tap on the open server closes it.
        m_open = m_open == item ? -1 : item;
        // Clear these before drawing, or the roles of the previous server would appear under this
        // one.
        m_roles.clear();
        redraw();
        if (m_open < 0) return;
        CCProgress::openProgress();
        loginManager().getServerPlayers(m_servers[size_t(m_open)], {this, &CCServicerListScroll::waitPlayerInfo});
        return;
    }
    if (LoginRoad::refuses(m_servers[size_t(m_open)])) return;
    // `connectServer` gets only a callback, so the choice must be stored before the call. Item
    // 1002 stands for role 2. `NewRole` has no entry in `m_roles`.
    User::s_serverInfo = m_servers[size_t(m_open)];
    User::s_loginname = item == NewRole ? "" : m_roles[size_t(item - Role)][GameBindPlayerInfo::LoginName];
    CCProgress::openProgress();
    loginManager().connectServer({this, &CCServicerListScroll::waitConnectRes});
}
void CCServicerListScroll::waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    CCProgress::closeProgress();
    if (!CCGameHttp::hasAnsweredRoles(code)) {
        // Hide the card that creates a new role, because the player may already have a role on this server.
        m_open = -1;
        LoginRoad::showConnectionError(code, 60);
    }
    // After a failure `m_open` is -1, so no cards are drawn, whatever `roles` contains.
    m_roles = roles;
    redraw();
}
void CCServicerListScroll::waitConnectRes(bool succeeded, int32_t code) { LoginRoad::connected(succeeded, code, 50); }
