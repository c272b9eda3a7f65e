/*
 * Turns the flat list `DLogin::vServerData` into one row per server, and loads the roles of a row
 * when it is first opened. `open` and `roleCame` lead to each other until the row has no login
 * name left to ask about. Then `redraw` replaces the content, which `OnInit` lays out with the
 * open row's roles below it. A tap on a role ends in `enter`, which stores the login name and the
 * server and starts a new login.
 */
#include "login/older/DServer.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "login/older/DLogin.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "ui/CCProgress.h"
#include "ui/Lists.h"

static const Opens<DServer> NAMELESS;
static constexpr int ServersInRow = 3;
static constexpr float Top = 40;  // the y position of the list's upper edge in `m_content`

DServer::DServer() {
    addForm();
    addSpriteFrame(m_panel, "d398.png", at(middle(m_panel).x, 45));
    addList(make<DServerList>(), {60, 80}, {684, 290})->openCurrent();
}
void DServer::menuCloseCallback(CCObject*) {
    DLogin::showAccount();
    removeFromParent();
}

DServerList::DServerList() : CCDialogViewUiExt(0, 0) {
    const auto idOf = [](const Row& row) { return row.server.server_id; };
    for (const ServerData& server : DLogin::vServerData) {
        // Entries of the same server are merged, in the order in which the servers first appear.
        // For example, (S1, a), (S2, b), (S1, c) give S1 with a and c, and then S2 with b. An
        // entry without a login name still gives a row.
        auto row = std::ranges::find(m_rows, server.server_id, idOf);
        if (row == m_rows.end()) row = m_rows.insert(row, {server, {}, {}});
        if (!server.login_name.empty()) row->loginNames.push_back(server.login_name);
    }
}
void DServerList::openCurrent() {
    // If no row is the current server, all rows stay closed. Without rows, the loop doesn't run,
    // so `front()` isn't called on an empty list.
    for (size_t i = 0; i < m_rows.size(); ++i)
        if (m_rows[i].server.server_id == m_rows.front().server.cur_server_id) return open(i);
}

void DServerList::tapped(size_t row) {
    if (row != m_open) return open(row);
    m_open = None;
    redraw();
}
// Opens a server's row. But first loads the account's roles on this server, one at a time.
void DServerList::open(size_t row) {
    const Row& server = m_rows[row];
    m_loading = row;
    // With two login names, `asked` goes from 0 to 1 to 2: two requests, and then the row opens.
    // It is never reset, so opening the row again needs no request.
    if (server.asked < server.loginNames.size()) {
        CCProgress::openProgress();
        return UserHttp::getPlayerData(server.server.address, server.loginNames[server.asked],
                                       {this, &DServerList::roleCame});
    }
    CCProgress::closeProgress();
    m_open = row;
    redraw();
}
void DServerList::roleCame(const PlayerData* player) {
    Row& server = m_rows[m_loading];
    // Counts the answer even if it brought no role. Otherwise `open` would ask about the same
    // login name again and again.
    ++server.asked;
    if (player && !player->acc_name.empty()) server.players.push_back(*player);
    open(m_loading);
}

// Draws the list again, and scrolls to the open server.
void DServerList::redraw() {
    m_content->removeFromParent();
    InitUi();
    if (m_open == None || m_open == 0) return;
    // Leaves one line of servers in view above the open one. For example, server 7 opens on the
    // fourth line, since server 6 stands alone on the third. So (7 - 1) / 3 = 2 lines of 50 are
    // skipped.
    const float above = 50 * float((m_open - 1) / ServersInRow);
    setContentOffset({0, std::min(minOffset().y + above, maxOffset().y)});
}
CCSize DServerList::OnInit() {
    m_menu = keptInView(add(m_content, make<MyMenu>()), this);
    int column = 0;
    float down = 30;
    const auto nextLine = [&] { column = 0, down += 50; };
    for (size_t i = 0; i < m_rows.size(); ++i) {
        // The open server gets a line of its own, with its roles below. `column` is 0 from here
        // and isn't raised for this server, so the next server starts at the left again.
        if (i == m_open && column > 0) nextLine();
        const CCPoint at{154 + 228 * float(column), Top - down};
        if (i == m_open) addSprite(m_content, "UI/a/a150.png", at + CCPoint{57, 0}, LeftMiddle);
        auto* button = makeButton("c77", m_rows[i].server.server_name, Straw, 16, {}, [this, i] { tapped(i); });
        add(m_menu, button, at);
        if (i == m_open)
            down = addRoles(m_rows[i], down + 40);
        else if (++column == ServersInRow)
            nextLine();
    }
    return {0, down + 20};
}

float DServerList::addRoles(const Row& row, float down) {
    constexpr float left = 154, height = 80, scale = 0.6f;
    if (row.players.empty()) {
        const CCPoint at{left, Top - down - 20};
        addPictureBtn(m_menu, "c54", "d446.png", at - CCPoint{35, 0}, [this] { enter(nullptr); })->setScale(scale);
        addSpriteFrame(m_content, "d431.png", at + CCPoint{60, 0})->setScale(scale);
    }
    for (size_t i = 0; i < row.players.size(); ++i) {
        const PlayerData& player = row.players[i];
        const CCPoint at{left + 200 * float(i % ServersInRow), Top - down - 20 - height * float(i / ServersInRow)};
        // The button keeps a reference into `m_rows`. It stays valid, because an open row has no
        // login names left to ask about and so gets no more roles.
        addPictureBtn(m_menu, "c54", LoginRoad::emblemOf(player.country_id), at - CCPoint{35, 0}, [this, &player] {
            enter(&player);
        })->setScale(scale);
        addLabel(m_content, player.acc_name, at + CCPoint{5, 0}, Straw, 18)->setAnchorPoint(BottomLeft);
        addLabel(m_content, game_str("user.lv1") + player.level, at + CCPoint{5, 0}, Straw, 18)
            ->setAnchorPoint(TopLeft);
    }
    // Four roles take 4 / 3 + 1 = 2 lines, so 160. An empty row still takes 80, for the button
    // that enters without a role.
    return down + height * float(row.players.size() / ServersInRow + 1);
}

// Enters the server with this role. If `player` is null, uses the login name that the device has stored.
void DServerList::enter(const PlayerData* player) {
    const ServerData server = m_rows[m_open].server;
    // The player is already here with this role, so there is nothing to change.
    if (player && player->login_name == MyThread::username && server.server_id == MyThread::SERVER_ID) return;
    MyThread::username = player ? player->login_name : CCGameSysTools::getInfo("getAccountInfo");
    DLogin::isBindRight = player;
    // Without a role, the player leaves the account, so its login state and its lists are dropped
    // before the new login starts.
    if (!player) {
        DLogin::islogined = false;
        DLogin::vServerData.clear();
        UserHttp::vPlayerData.clear();
    }
    LoginRoad::useServer(server);
    LoginRoad::showRelogin(true);
}
