/*
 * Shows the ranking page by page, with a separate line for the player. `OnInit` builds the frame,
 * the arrows and the player's line, while turning a page replaces just `m_rankLayer`, whose rows
 * come from `G::s_tournamentLoadRank`. Both kinds of line go through `addRankLine`, which takes
 * the column positions as a parameter. The arrival of the ranking refreshes the dialog.
 */
#include "features/city_battle_league/NewCityBattleRank.h"

#include "net/messages/character.h"
#include "net/messages/login.h"
#include "net/messages/server.h"
#include "state/city_battle_league.h"
#include "state/fightForce.h"
#include "state/isPlayer.h"
#include "ui/CountryFlag.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

using namespace Protocol;

namespace {

enum RankButton { CloseRanking = 520, PreviousRanks, NextRanks };
constexpr int RanksPerPage = 5;

// Rounds up, so a partly filled page counts: 11 players give (11 + 4) / 5 = 3 pages. An empty
// ranking gives 0.
int rankPages() { return (int(G::s_tournamentLoadRank.players.size()) + RanksPerPage - 1) / RanksPerPage; }

// The horizontal positions of a line's parts, and whether the line shows a rank of 0.
struct RankColumns {
    float medal, flag, name, level, force, points;
    // The player's own line turns this off, so a rank of 0 leaves the place empty there instead of
    // printing a zero.
    bool showsRankZero = true;
};
void addRankLine(Widgets& screen, CCNode* line, const RankColumns& x, float y, const TournamentPlayer& lord,
                 const std::string& prefix, ccColor3B color) {
    // Ranks 1 to 3 get a picture with the rank's own frame on top; other ranks are written as a
    // number, 5 to the left of the medal's position.
    if (lord.rank >= 1 && lord.rank <= 3)
        addSpriteFrame(addSpriteFrame(line, lord.rank == 2 ? "d937_2.png" : "d937_1.png", {x.medal, y}),
                       "d873_0" + to_str(lord.rank) + ".png", {13, 25});
    else if (lord.rank || x.showsRankZero)
        screen.addLabel(line, to_str(lord.rank), {x.medal - 5, y}, color);
    addCountryFlag(&screen, line, lord.country, {x.flag, y}, Sand, 18);
    screen.addLabel(line, prefix + lord.name.str(), {x.name, y}, color, AlignLeft, 18);
    screen.addLabel(line, game_str("new.city.battle.rank.text03", lord.level), {x.level, y}, color, AlignLeft, 18);
    screen.addLabel(line, game_str("new.city.battle.rank.text04", lord.fightForce), {x.force, y}, color, AlignLeft, 18);
    screen.addLabel(line, to_str(lord.points) + game_str("new.city.battle.rank.text05"), {x.points, y}, {255, 241, 186},
                    AlignLeft, 18);
}

}  // namespace

class NewCityBattleRankLayer : public CCNode, public Widgets {
public:
    explicit NewCityBattleRankLayer(int page) : Widgets(700, 5) {
        constexpr ccColor3B leaders[] = {{255, 153, 0}, {185, 0, 255}, {222, 64, 64}};
        float y = 100;
        for (const TournamentPlayer& lord : pageOf(G::s_tournamentLoadRank.players, page, RanksPerPage)) {
            // `y` drops before it is used, so the first strip lies at 50 and the fifth at -150.
            CCSprite* strip = addSprite(this, "UI/a/a662.png", {400, y -= 50});
            const std::string server = lord.serverId.str(),
                              prefix = isOwnServer(server) ? "" : game_str("new.city.battle.rank.text02", server);
            addRankLine(*this, strip, {65, 120, 540, 765, 830, 950}, middle(strip).y, lord, prefix,
                        lord.rank >= 1 && lord.rank <= 3 ? leaders[lord.rank - 1] : White);
        }
        addLabel(this, to_str(page) + " / " + to_str(rankPages()), {720, -185}, White, AlignLeft, 18);
    }
};

void NewCityBattleRank::OnInit() {
    CCSprite* back = addSprite(this, "UI/a/a664.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    addPlate(back, "UI/a/a626.png", {width / 2, height - 20}, game_str("new.city.battle.rank.text01"), Amber, 20,
             {0, 5});
    CCMenu* menu = add(back, make<MyMenu>());
    const auto addArrow = [&](int tag, CCPoint at, const char* arrow) {
        withIcon(addTextBtn(menu, {tag, "c209", "", at}), arrow);
    };
    addTextBtn(menu, {CloseRanking, "c52", "", {width - 50, height - 20}});
    addArrow(PreviousRanks, {40, height / 2}, "d724.png");
    addArrow(NextRanks, {width - 40, height / 2}, "d725.png");
    addOwnLine();
    // If this method runs again, the pointer could still refer to the layer of the earlier run, so
    // it is cleared before `refreshRankLayer` hands it to `discard`. `m_curPage` keeps its value,
    // and the player stays on the same page.
    m_rankLayer = nullptr;
    refreshRankLayer(m_curPage);
    // The ranking may arrive after this dialog has opened.
    await(
        {S_2_C_TOURNAMENT_LOAD_RANK_END}, [this] { Refresh(); }, EachTime);
}

// Gathers the player's data from several global states into a `TournamentPlayer`, so that the same
// function can draw it as a ranking entry. The server prefix stays empty.
void NewCityBattleRank::addOwnLine() {
    const int32_t force = G::s_tournamentLoadRankEnd.ownFightForce;
    TournamentPlayer own;
    own.rank = G::s_tournamentLoad.rank;
    own.points = G::s_tournamentLoad.points;
    own.name = G::accinfo.roleName.str();
    own.level = int16_t(G::mainLevel());
    own.country = G::charInfo.country;
    // A force of 0 counts as not supplied, and the value is then worked out locally.
    own.fightForce = force ? force : CCDataTools::resetFormationPower();
    CCNode* line = add(this, make<CCNode>());
    addSprite(line, "UI/a/a571.png", {400, 90});
    addRankLine(*this, line, {100, 170, 570, 730, 840, 970, false}, 90, own, "", Yellow);
}

void NewCityBattleRank::refreshRankLayer(int page) {
    discard(m_rankLayer);
    // Stores the page while creating its layer, so that `OnClick` counts on from the page on
    // screen.
    m_rankLayer = add(this, make<NewCityBattleRankLayer>(m_curPage = page), {0, 320});
}

void NewCityBattleRank::OnClick(int tag) {
    if (tag == CloseRanking) return Close();
    // Any tag except `CloseRanking` and `NextRanks` means one page back. A step outside 1 to
    // `rankPages()` is ignored: on page 3 of 3 the next arrow asks for 4 and nothing changes.
    const int page = m_curPage + (tag == NextRanks ? 1 : -1);
    if (page >= 1 && page <= rankPages()) refreshRankLayer(page);
}
