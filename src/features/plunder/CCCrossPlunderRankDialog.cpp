#include "features/plunder/CCCrossPlunderRankDialog.h"

#include "features/plunder/CrossPlunder.h"
#include "state/plunder.h"
#include "ui/Numbers.h"

using namespace Protocol;

enum RankTag { CloseRankTag = 1, FirstRankingTag, SecondRankingTag, PreviousRanksTag, NextRanksTag };
static constexpr int RanksPerPage = 10;

static const Opens<CCCrossPlunderRankDialog> NAMELESS{[] { CCCrossPlunderRankDialog::addDialogToScene(); }};

// Returns the name of the player with this id and server. If the list of players doesn't contain him, returns the name
// of a player who has the same id on another server.
static std::string rankedName(const PlunderWarId& who) {
    if (const PlunderWarPlayer* player = CrossPlunder::playerOf(who)) return player->name.str();
    const auto& players = G::s_crossServerPlunderWarSendAllPlayer.rows;
    const auto player = std::ranges::find(players, who.accid, &PlunderWarPlayer::accid);
    return player == players.end() ? "" : player->name.str();
}

void CCCrossPlunderRankDialog::OnInit() {
    AddCmdIdObserver({S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    CCSprite* frame = addSprite(this, "UI/a/a712.png", {400, 240});
    addTextBtn(menu, {CloseRankTag, "c52", "", {620, 430}});
    m_tabs = {addTextBtn(menu, {FirstRankingTag, "c264", "crossplunder.battlerank1", {232, 418}, White, 16}),
              addTextBtn(menu, {SecondRankingTag, "c264", "crossplunder.battlerank2", {320, 418}, White, 16})};
    setTabBtnHighlighted(m_isSecond);

    float y = frame->getContentSize().height - 69;
    const auto row = [&](ccColor3B color, const std::array<std::string, 4>& cells) {
        static constexpr float columns[] = {65, 120, 245, 390};
        for (size_t i = 0; i < cells.size(); ++i) addLabel(frame, cells[i], {columns[i], y}, color);
        y -= 28;
    };
    row(White, {game_str("crossplunder.battlerank3"),
                game_str(m_isSecond ? "crossplunder.battlerank7" : "crossplunder.battlerank4"),
                game_str("crossplunder.battlerank5"), game_str("crossplunder.battlerank6")});
    for (const PlunderWarBattleRankInfo& lord : pageOf(m_ranking, std::max(m_page, 1), RanksPerPage)) {
        const int rank = int(&lord - m_ranking.data()) + 1;
        row(CrossPlunder::colorOfRank(rank),
            {to_str(rank), to_str(lord.value), rankedName(lord.who), lord.who.serverId.str()});
    }

    const auto addArrow = [&](int tag, const char* arrow, float x) {
        CCNode* button = addTextBtn(menu, {tag, "c209", "", {x, 61}});
        addSpriteFrame(button, arrow, {35, 35});
        button->setScale(0.8f);
    };
    addArrow(PreviousRanksTag, "d724.png", 310);
    addArrow(NextRanksTag, "d725.png", 490);
    addPlate(this, "d938.png", {400, 60}, outOf(m_page, m_pages), White, 16);
    if (m_pages == 0) load(m_isSecond);
}
void CCCrossPlunderRankDialog::setTabBtnHighlighted(bool isSecond) {
    m_tabs[isSecond]->selected();
    getTextBtnLabel(m_tabs[isSecond])->setColor(Sand);
    m_tabs[!isSecond]->unselected();
    getTextBtnLabel(m_tabs[!isSecond])->setColor(White);
}

void CCCrossPlunderRankDialog::OnClick(int tag) {
    if (tag == CloseRankTag) return Close();
    if (tag == FirstRankingTag || tag == SecondRankingTag) {
        setTabBtnHighlighted(tag == SecondRankingTag);
        if (m_pages > 0) return load(tag == SecondRankingTag);
        m_isSecond = tag == SecondRankingTag;
    } else {
        if (m_pages == 0) return;
        m_page = std::clamp(m_page + (tag == NextRanksTag ? 1 : -1), 1, m_pages);
    }
    Refresh();
}

void CCCrossPlunderRankDialog::load(bool isSecond) {
    m_isSecondAsked = isSecond;
    G::s_crossServerPlunderWarLoadBattleRank.rows.clear();
    send(Packet_C2S_CrossServerPlunderWarLoadBattleRank{isSecond});
}
bool CCCrossPlunderRankDialog::OnCmdIdObserverImmediately(int id) {
    if (id == S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER) {
        if (m_pages > 0) Refresh();
        return true;
    }
    auto& reply = G::s_crossServerPlunderWarLoadBattleRank;
    std::vector<PlunderWarBattleRankInfo> ranking = reply.rows;
    // Empty the stored rows. Otherwise the next reply could be appended to them.
    if (reply.piece == LastPlunderPiece) reply.rows.clear();
    if ((reply.rankType != 0) != m_isSecondAsked) return true;
    m_ranking = std::move(ranking);
    std::ranges::stable_sort(m_ranking, [](const auto& a, const auto& b) {
        return a.value != b.value ? a.value > b.value : a.tieKey < b.tieKey;
    });
    m_isSecond = reply.rankType != 0;
    m_page = 1;
    m_pages = pageCount(m_ranking.size(), RanksPerPage);
    Refresh();
    return true;
}
