/*
 * Pages through a ranking that the server sends in blocks. The constructor asks for the player's
 * own data and for the first block, whose reply tells how many blocks exist; the last block then
 * gives the total, and only after that is page 1 requested. Each page turn requests its block
 * again, copies the rows it needs into `m_rows` and rebuilds the nodes. Replies land in shared
 * `G::` state, which a later reply overwrites, so the callbacks take their data from there at
 * once.
 */
#include "features/arena/CCAthleticsRankDialog.h"

#include <algorithm>

#include "features/arena/Arena.h"
#include "features/arena/CCAthleticsTipsDialog.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/arena.h"
#include "ui/CountryFlag.h"

using namespace Protocol;

static const Opens<CCAthleticsRankDialog> NAMELESS;

CCAthleticsRankDialog::CCAthleticsRankDialog() : PanelDialog(300) {
    addPanel("UI/a/a644.png", {30, 20});
    addPlate(this, "UI/a/a626.png", {400, 427}, game_str("athletics.rank.text1"), Amber, 18, {0, 4});
    m_pageContent = add(this, make<CCNode>());
    m_pager = add(this, make<Pager>(CCPoint{40, 250}, CCPoint{760, 250}, CCPoint{400, 132},
                                    Callback<int>(this, &CCAthleticsRankDialog::showLocalPage)));

    // The server may not answer this request. So the list doesn't wait for the reply.
    const AthleticsPlayer own{G::localServerId.serverName, G::accinfo.roleName.str()};
    Arena::request(this, Packet_C2S_AthleticsLoadRankPlayerInfo{own}, S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO, [this] {
        m_ownInfo = G::s_loadAthleticsRankPlayerInfo;
        // If this reply comes before the first page, there is no menu yet, and `showLocalPage`
        // will draw the own row later. If it comes after, the page is redrawn to include it.
        if (m_rowsMenu) refreshPage();
    });
    // The ranking arrives in blocks. To count all players, load the last block: all others have ten players.
    askForBlock(1, [this] {
        const int last = G::s_loadAthleticsRank.blockCount;
        // With a single block, the reply at hand already is the last block, so it can be counted
        // without another request.
        last > 1 ? askForBlock(last, {this, &CCAthleticsRankDialog::countPlayers}) : countPlayers();
    });
}

void CCAthleticsRankDialog::askForBlock(int block, Callback<> arrived) {
    Arena::request(this, Packet_C2S_LoadAthleticsRank{uint16_t(block)}, S_2_C_LOAD_ATHLETIC_RANK, std::move(arrived));
}
void CCAthleticsRankDialog::countPlayers() {
    const auto& rank = G::s_loadAthleticsRank;
    // If block 3 is the last and holds 4 players, the total is 10 * 2 + 4 = 24. The `max` keeps a
    // block number of 0 from making the total negative.
    m_totalCount = PlayersPerBlock * std::max(0, rank.thisBlock - 1) + int(rank.players.size());
    showLocalPage(1);
}

void CCAthleticsRankDialog::showLocalPage(int page) {
    const int first = RowsPerPage * (page - 1);
    // Page 4 starts at player 15, counted from 0. That is in block 15 / 10 + 1 = 2, at index 5, so
    // the page takes the indexes 5 to 9.
    askForBlock(first / PlayersPerBlock + 1, [this, page, first] {
        const auto& players = G::s_loadAthleticsRank.players;
        // Both ends are limited to the block's real size, so a short or empty block gives fewer
        // rows or none, not an invalid range.
        const size_t begin = std::min(players.size(), size_t(first % PlayersPerBlock)),
                     end = std::min(players.size(), begin + RowsPerPage);
        m_rows.assign(players.begin() + long(begin), players.begin() + long(end));
        // Rounds up, so 24 players make 5 pages. The pager changes only when the reply is here,
        // together with the rows.
        m_pager->show(page, (m_totalCount + RowsPerPage - 1) / RowsPerPage);
        refreshPage();
    });
}

void CCAthleticsRankDialog::refreshPage() {
    // This also removes the old buttons, because their menu is a child of `m_pageContent`. So
    // `m_rowsMenu` must be made anew each time.
    m_pageContent->removeAllChildren();
    m_rowsMenu = add(m_pageContent, make<MyMenuNotPass>(), {}, 50);
    float y = 370;
    for (int i = 0; i < int(m_rows.size()); ++i, y -= 52) {
        static constexpr ccColor3B colors[] = {White, {255, 153, 0}, {185, 0, 255}, {222, 64, 64}};
        // Ranks 1 to 3 pick their own colour. Any other rank, including 0, uses entry 0, which is
        // white.
        const uint32_t rank = m_rows[size_t(i)].rank;
        addSprite(m_pageContent, "UI/a/a662.png", {400, y});
        addPlayer(m_rows[size_t(i)], y, colors[rank <= 3 ? rank : 0], i);
    }
    addSprite(m_pageContent, "UI/a/a571.png", {400, 90});
    // The name stays empty until the player's own data arrives. Until then the bottom row has no
    // content.
    if (m_ownInfo.player.name.length == 0) return;
    const AthleticsPlayerInfo own{.player = m_ownInfo.player,
                                  .statA = m_ownInfo.statA,
                                  .rank = m_ownInfo.rank,
                                  .country = G::charInfo.country,
                                  .statB = m_ownInfo.statB};
    // The tag -1 can't clash with the other rows, whose tags are indexes into `m_rows`.
    addPlayer(own, 90, Yellow, Own);
}

void CCAthleticsRankDialog::addPlayer(const AthleticsPlayerInfo& player, float y, ccColor3B color, int tag) {
    if (player.rank >= 1 && player.rank <= 3) {
        CCSprite* medal = addSpriteFrame(m_pageContent, player.rank == 2 ? "d937_2.png" : "d937_1.png", {100, y});
        addSpriteFrame(medal, "d873_0" + to_str(player.rank) + ".png", {13, 25});
    } else {
        addLabel(m_pageContent, to_str(player.rank), {95, y}, color, 18);
    }
    addCountryFlag(this, m_pageContent, player.country, {145, y});
    addLabel(m_pageContent, Arena::serverOf(player.player, "athletics.rank.text2") + player.player.name.str(), {320, y},
             color, AlignLeft, 18);
    addLabel(m_pageContent, game_str("athletics.rank.text3", player.statB), {590, y}, color, AlignLeft, 18);
    addLabel(m_pageContent, game_str("athletics.rank.text4", player.statA), {690, y}, color, AlignLeft, 18);
    addLabelBtn(m_rowsMenu, tag, game_str("athletics.rank.text5"), {688, y + 1}, Green, 18);
}

void CCAthleticsRankDialog::OnClick(int tag) {
    // The own data is already loaded, so the dialog opens without a request, and `isOwn` keeps the
    // generals visible. For other rows the tag is a valid index, because `m_rows` and the buttons
    // are replaced together.
    if (tag == Own)
        addToScene(make<CCAthleticsTipsDialog>(m_ownInfo, true, true), 58);
    else
        CCAthleticsTipsDialog::openFor(this, m_rows[size_t(tag)].player);
}
