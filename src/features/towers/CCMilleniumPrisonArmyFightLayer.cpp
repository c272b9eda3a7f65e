#include "features/towers/CCMilleniumPrisonArmyFightLayer.h"

#include "config/lookups/campaigns.h"
#include "features/towers/CCKnightTowersFightScene.h"
#include "net/messages/character.h"
#include "state/chat.h"
#include "state/isPlayer.h"
#include "state/legion.h"
#include "state/PlayerQueries.h"
#include "state/towers_prison.h"
#include "ui/CCProgress.h"
#include "ui/Numbers.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;
using Lobby = CCMilleniumPrisonArmyFightLayer;

namespace {
enum Limit { SameCountry, SameLegion, NoLimit };
enum LobbyButton {
    PageBack,
    PageOn,
    ChangeLimit,
    ChangeServerLimit,
    Create,
    Invite,
    Dismiss,
    Kick,
    Start,
    Exit,
    Leave
};
}  // namespace

static CCXMLData lobbyBoss() { return CCDataTools::getKingTowerBossXML(CCMilleniumPrisonLayer::preBossIdent); }
static void showAll(const std::vector<CCNode*>& nodes, bool on) {
    for (CCNode* node : nodes) node->setVisible(on);
}
static std::string withServer(const Text<36>& name, const Text<30>& serverId) {
    const std::string server = nameOfServer(serverId.str());
    return server.empty() ? name.str() : "[" + server + "]" + name.str();
}
static std::string limitOf(const NpcMutiBattleTeamInfo& team) {
    static constexpr const char* countries[] = {"milleniumprison.shuguo", "milleniumprison.wuguo",
                                                "milleniumprison.weiguo"};
    if (int32_t(team.legionId) > 0) return team.legionName.str();
    if (team.country == 0) return game_str("milleniumprison.nolimit");
    return team.country <= 3 ? game_str(countries[team.country - 1]) : "";
}
// Shows the wait indicator until the server's next message about the teams, but for at most half a minute.
static void sendAndWait(const auto& message) {
    CCProgress::openProgress();
    send(message);
}

Lobby::CCMilleniumPrisonArmyFightLayer()
    : m_admitsAll(lobbyBoss().number("lvLimit") > 164), m_limit(m_admitsAll ? NoLimit : SameCountry) {}

void Lobby::takeOver(CCMilleniumPrisonLayer* prison) {
    const std::string boss = Towers::bossSheet();
    const auto checked = [lobby = Weak<Lobby>(this), prison = Weak<CCNode>(prison)](bool areThere) {
        if (!lobby) return;
        if (prison) prison->removeFromParent();
        if (areThere) return lobby->build();
        G::m_chatAutoJoinTeam = false;
        lobby->backToPrison();
    };
    CCResourceDownload::need({"UI/a/a{461,465,466}.png", "Image/PlunderWar/LD_{BLUE,CSZ}.plist", boss.c_str()},
                             checked);
}
void Lobby::backToPrison() {
    G::knightTowerTeamVec.clear();
    addToScene(make<CCMilleniumPrisonLayer>(CCDirector::shared().getRunningScene()), 0);
    removeFromParent();
}

void Lobby::build() {
    Towers::addQuitKey(this);
    CCNode* back = addSprite(this, "UI/a/a462.png", {400, 240});
    CCNode* panel = addSprite(back, "UI/a/a465.png", {500, 240});
    addSprite(back, "UI/a/a466.png", {110, 200});
    addSpriteFrame(back, CCMilleniumPrisonLayer::bossFrame(), {85, 310});
    m_menu = add(this, make<MyMenu>(), {}, 1);

    CCNode* teams = addSprite(panel, "UI/a/a140.png", {170, 260});
    m_noTeams = {addSprite(teams, "UI/a/a132.png", {158, 290}), addSprite(teams, "UI/a/a133.png", {158, 192})};
    addLabel(m_noTeams[1], game_str("dialog.af.nogroup"), middle(m_noTeams[1]), White, 15);
    addCreation(addSprite(panel, "UI/a/a128.png", {450, 260}));
    addTeamRows(panel);
    addOwnTeam();

    // The list of members may be left from an earlier visit. Keep it only if the server has just sent it.
    if (!G::s2c_msg[S_2_C_KNIGHT_TOWER_PLAYER_INFO]) G::knightTeamPlayerVec.clear();
    showLimits();
    updataTeamList();
    updataTeamPlayersList();
    listen();
    if (!std::exchange(G::m_chatAutoJoinTeam, false)) return;
    sendAndWait(Packet_C2S_KnightTowerTeamJion{CCMilleniumPrisonLayer::invitedBoss(),
                                               CCMilleniumPrisonLayer::invitedTeam(), G::m_chatAutoJoinTeamStr[2]});
}
void Lobby::addTeamRows(CCNode* panel) {
    for (int i = 0; i < PerPage; ++i) {
        TeamRow& row = m_rows[i];
        row.plate = addSprite(panel, "UI/a/a131.png", {171, 400 - 94 * float(i)});
        row.name = addLabel(row.plate, "", {15, 78}, Straw, AlignLeft, 15);
        row.count = addNumber(row.name, {}, LeftMiddle, Straw);
        const auto addBar = [&](const char* key, float y) {
            CCNode* bar = addSprite(row.plate, "UI/a/a130.png", {91, y});
            addLabel(bar, game_str(key), {40, middle(bar).y}, White, 15);
            return bar;
        };
        CCNode *level = addBar("dialog.af.lvllimit", 54), *limit = addBar("dialog.af.teamlimit", 29);
        row.level = addNumber(level, {120, middle(level).y});
        row.level->setString("0");
        row.limit = addLabel(limit, "", {120, middle(limit).y}, White, 15);
        row.join = addTextBtn(m_menu, {i, "c58", "dialog.af.join", {452, 403 - 94 * float(i)}, {255, 255, 164}},
                              [this, i] { join(size_t((m_page - 1) * PerPage + i)); });
    }
    m_pageLabel = addLabel(this, "", {382, 118}, Straw, 19);
    m_pages = {addTextBtn(m_menu, {PageBack, "c73", "", {307, 118}}),
               addTextBtn(m_menu, {PageOn, "c73", "", {457, 118}}), m_pageLabel};
    addSpriteFrame(m_pages[0], "d724.png", middle(m_pages[0]));
    addSpriteFrame(m_pages[1], "d725.png", middle(m_pages[1]));
}
void Lobby::addCreation(CCNode* area) {
    const auto addChoice = [&](int tag, const char* key, float y, float buttonY, float shift) {
        CCNode* plate = addSprite(area, "UI/a/a134.png", {120, y});
        addLabel(plate, game_str(key), {40, middle(plate).y}, White, 17);
        CCNode* button = addTextBtn(m_menu, {tag, "c60", "", {696, buttonY}});
        addSpriteFrame(button, "d379.png", {button->getContentSize().width - 20, middle(button).y});
        m_creation.insert(m_creation.end(), {plate, button});
        return addLabel(button, "", middle(button) + CCPoint{shift, 0}, Straw, 17);
    };
    m_limitLabel = addChoice(ChangeLimit, "milleniumprison.corpslimit", 250, 329, -5);
    m_switchLabel = addChoice(ChangeServerLimit, "milleniumprison.servicerlimit", 140, 219, 0);
    m_creation.push_back(addTextBtn(m_menu, {Create, "c48", "milleniumprison.create", {670, 50}, Straw, 19}));
    m_creation.push_back(addTextBtn(m_menu, {Exit, "c48", "milleniumprison.exit", {400, 50}, Straw, 19}));
}
void Lobby::addOwnTeam() {
    m_title = addLabel(this, game_str("dialog.af.title1"), {643, 435}, Leaf, 15);
    m_memberCount = addNumber(m_title, {m_title->getContentSize().width + 5, middle(m_title).y}, LeftMiddle);
    for (int i = 0; i < Towers::TeamSize; ++i) {
        const auto chosen = [this, i] {
            if (i > 0) select(size_t(i));
        };
        m_members[i] =
            addTextBtn(m_menu, {i, {"c59_1.png", "c59_2.png", "c59_2.png"}, "", {655, 408 - 42 * float(i)}}, chosen);
        m_memberLabels[i] = addLabel(m_members[i], " ", middle(m_members[i]), White, 15);
    }
    m_leading = {addTextBtn(m_menu, {Invite, "c48", "milleniumprison.invite", {300, 50}, Straw, 19}),
                 addTextBtn(m_menu, {Dismiss, "c47", "milleniumprison.dismiss", {440, 50}, Straw, 19}),
                 addTextBtn(m_menu, {Kick, "c47", "milleniumprison.kick", {570, 50}, Straw, 19}),
                 addTextBtn(m_menu, {Start, "c48", "milleniumprison.fire", {700, 50}, Straw, 19})};
    m_leave = addTextBtn(m_menu, {Leave, "c48", "milleniumprison.leaveteam", {400, 50}, Straw, 19});
}
void Lobby::listen() {
    const auto teamsChanged = [this] {
        CCProgress::closeProgress();
        updataTeamList();
    };
    await({S_2_C_KNIGHT_TOWER_TEAM_INFO}, teamsChanged, EachTime);
    await(
        {S_2_C_KNIGHT_TOWER_PLAYER_INFO},
        [this, teamsChanged] {
            teamsChanged();
            updataTeamPlayersList();
        },
        EachTime);
    await(
        {S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, S_2_C_KNIGHT_TOWER_PLAYER_MOVE},
        [] { CCDirector::shared().replaceScene(make<CCKnightTowersFightScene>()); }, Quietly);
}

void Lobby::updataTeamList() {
    const auto& all = G::knightTowerTeamVec;
    showAll(m_noTeams, all.empty());
    showAll(m_pages, !all.empty());
    const int pages = pageCount(all.size(), PerPage);
    m_page = std::clamp(m_page, 1, pages);
    m_pageLabel->setString(outOf(m_page, pages));
    const auto teams = pageOf(all, m_page, PerPage);
    for (size_t i = 0; i < PerPage; ++i) {
        const TeamRow& row = m_rows[i];
        showAll({row.plate, row.join}, i < teams.size());
        if (i >= teams.size()) continue;
        row.name->setString(withServer(teams[i].leaderName, teams[i].serverId));
        row.count->setString(outOf(teams[i].memberCount, Towers::TeamSize));
        row.count->setPosition({row.name->getContentSize().width + 10, middle(row.name).y});
        row.limit->setString(limitOf(teams[i]));
    }
}
void Lobby::updataTeamPlayersList() {
    const auto& members = G::knightTeamPlayerVec;
    const bool isIn = !members.empty();
    const bool leads = isIn && isPlayer(members[0].name, members[0].serverId);
    showAll(m_creation, !isIn);
    showAll(m_leading, leads);
    m_leave->setVisible(isIn && !leads);
    m_title->setVisible(isIn);
    m_memberCount->setString(outOf(int64_t(members.size()), Towers::TeamSize));
    for (size_t i = 0; i < Towers::TeamSize; ++i) {
        m_members[i]->setVisible(i < members.size());
        if (i < members.size())
            m_memberLabels[i]->setString(withServer(members[i].name, members[i].serverId) + "  Lv" +
                                         to_str(members[i].level));
    }
    // Find the selected member again, because his place in the list may have changed.
    const auto marked = std::ranges::find_if(members, [this](const NpcMutiBattlePlayerInfo& one) {
        return one.name == m_marked.name && one.serverId == m_marked.serverId;
    });
    select(members.size() == 2 ? 1 : marked == members.end() ? 0 : size_t(marked - members.begin()));
}
void Lobby::showLimits() {
    static constexpr const char* limits[] = {"milleniumprison.samecountry", "milleniumprison.samecorps",
                                             "milleniumprison.nolimit"};
    m_limitLabel->setString(game_str(limits[m_limit]));
    m_switchLabel->setString(game_str(m_serverLimit ? "milleniumprison.on" : "milleniumprison.off"));
}
void Lobby::select(size_t member) {
    m_members[m_selected]->setEnabled(true);
    m_selected = member;
    m_marked = {};
    if (member == 0 || member >= G::knightTeamPlayerVec.size()) return;
    m_marked = G::knightTeamPlayerVec[member];
    m_members[member]->setEnabled(false);
}

void Lobby::OnClick(int tag) {
    switch (tag) {
        case PageBack: --m_page; return updataTeamList();
        case PageOn: ++m_page; return updataTeamList();
        case ChangeLimit: m_limit = (m_limit + 1) % (m_admitsAll ? 3 : 2); return showLimits();
        case ChangeServerLimit: m_serverLimit = !m_serverLimit; return showLimits();
        case Create: return create();
        case Invite: return invite();
        case Kick: return kick();
        case Dismiss: return send(Packet_C2S_KnightTowerTeamLeave{});
        case Leave: return sendAndWait(Packet_C2S_KnightTowerTeamLeave{});
        case Exit: send(Packet_C2S_KnightTowerTeamLeave{}); return backToPrison();
        case Start:
            if (G::knightTeamPlayerVec.size() < 4) return refuse("milleniumprison.lackplayer");
            return send(Packet_C2S_KnightTowerTeamStart{});
    }
}
void Lobby::create() {
    if (m_limit == SameLegion && !isInLegion()) return toast(game_str("milleniumprison.error1"), Green);
    sendAndWait(Packet_C2S_KnightTowerTeamCreate{uint32_t(CCMilleniumPrisonLayer::preBossIdent), uint32_t(m_limit + 2),
                                                 m_serverLimit});
}
void Lobby::join(size_t index) {
    if (!G::knightTeamPlayerVec.empty()) return refuse("milleniumprison.youhavebeeninteam");
    if (index >= G::knightTowerTeamVec.size()) return;
    const NpcMutiBattleTeamInfo& team = G::knightTowerTeamVec[index];
    const bool forCountry = team.country > 0, forLegion = int32_t(team.legionId) > 0;
    if (forCountry && team.country != G::charInfo.country) return refuse("milleniumprison.countrylimit");
    if (forLegion && team.legionId != G::charInfo.legionId) return refuse("milleniumprison.corpserrorlimit");
    if (forCountry || forLegion || m_admitsAll)
        sendAndWait(
            Packet_C2S_KnightTowerTeamJion{uint32_t(CCMilleniumPrisonLayer::preBossIdent), team.teamId, team.serverId});
}
void Lobby::kick() {
    if (m_selected == 0 || m_selected >= G::knightTeamPlayerVec.size()) return;
    const NpcMutiBattlePlayerInfo& member = G::knightTeamPlayerVec[m_selected];
    // Ignore a second tap until the server has answered. Otherwise it would kick another member, because this function
    // selects one as soon as it has sent the request. The wait indicator usually blocks such a tap, but a message about
    // another team can close it early.
    if (isAsking(S_2_C_KNIGHT_TOWER_PLAYER_INFO) || m_next.noteHastyTap(member.name.exact())) return;
    request(Packet_C2S_KnightTowerTeamKick{member.name, member.serverId}, {S_2_C_KNIGHT_TOWER_PLAYER_INFO},
            [this] { m_next.chosen(m_marked.name.exact()); });
    select(m_selected == 1 ? 2 : 1);  // the first member who wasn't kicked; the leader has the index 0
}
void Lobby::invite() {
    if (m_inviteLocked) return toast(game_str("dialog.af.info11"), Red, {400, 100});
    const auto team =
        std::ranges::find(G::knightTowerTeamVec, uint64_t(G::myCreateKnightId), &NpcMutiBattleTeamInfo::teamId);
    if (team == G::knightTowerTeamVec.end()) return;
    const std::string call = team->orderFree == 1
                                 ? "(" + game_str("dialog.af.info9") + ")" + game_str("dialog.af.info12")
                                 : game_str("dialog.af.info14");
    Packet_C2S_ChatMsg message;
    message.channel = m_limit == NoLimit ? 1 : 2;
    message.contentCount = 1;
    message.content = {1, lobbyBoss().text("name") + call + to_str(team->memberCount) + game_str("dialog.af.info13") +
                              "multibattle.label.attackLink" + InvitationTo::PrisonTeam + "," +
                              to_str(CCMilleniumPrisonLayer::preBossIdent) + "," + team->serverId.str() + "," +
                              to_str(G::myCreateKnightId)};
    send(message);
    toast(game_str("dialog.af.info15"), Leaf, {400, 100});
    m_inviteLocked = true;
    scheduleOnce(&Lobby::waitCall, 5);
}
