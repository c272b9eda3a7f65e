#include "features/team_battle/CCMultiBattleTeamInfoDialog.h"

#include "features/team_battle/CCMultiBattleCreateTeamDialog.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/CCMultiBattleFormationDialog.h"
#include "features/team_battle/CCMultiBattleInstructionDialog.h"
#include "features/team_battle/CCMultiBattleTeamInfoView.h"
#include "features/team_battle/TeamBattle.h"
#include "state/isPlayer.h"
#include "state/team_battle.h"
#include "ui/CCNoticeLayer.h"

using namespace Protocol;
using TeamBattle::Member;

static const Opens<CCMultiBattleTeamInfoDialog> NAMELESS{[] {
    CorpsInfo team;
    team.teamId = 4;  // scripts open this dialog with a full team of the sample server
    make<CCMultiBattleTeamInfoDialog>(team, LobbyModel::SignUp)->open();
}};

void CCMultiBattleTeamInfoDialog::OnInit() {
    static constexpr Button actions[] = {{Appoint, {"c232", 3}, "multibattle.teaminfo.text11", {600, 130}, White, 16},
                                         {Revoke, {"c232", 3}, "multibattle.teaminfo.text16", {600, 130}, White, 16},
                                         {Edit, {"c232", 3}, "multibattle.teaminfo.text12", {708, 130}, White, 16},
                                         {Kick, {"c232", 3}, "multibattle.teaminfo.text13", {600, 80}, White, 16},
                                         {Dissolve, {"c232", 3}, "multibattle.teaminfo.text15", {708, 80}, White, 16},
                                         {Leave, {"c232", 3}, "multibattle.teaminfo.text14", {708, 80}, White, 16}};
    PauseOpener();
    AddCmdIdObserver({S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, S_2_C_CROSS_SERVER_CORPS_INFO,
                      S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, S_2_C_CROSS_SERVER_CORPS_DISS,
                      S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, S_2_C_CROSS_SERVER_CORPS_CD_INFO});
    if (!m_members) return m_backdrop->setVisible(false);

    TeamBattle::darken(m_backdrop);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    CCSprite* frame = addSprite(this, "UI/a/a654.png", {400, 240});
    addTextBtn(menu, {CloseButton, "c272", "", {768, 423}});
    addLabel(frame, m_team.leaderName.str() + game_str("multibattle.text14"),
             {middle(frame).x, frame->getContentSize().height - 13}, Sand);
    TeamBattle::addMemberPanel(*this, frame, {263, 208});
    addFigures(frame);
    addTextBtn(menu, {Formation, "c207", "multibattle.teaminfo.text10", {653, 180}, Sand, 16});
    for (const Button& action : actions) m_buttons[action.tag] = addTextBtn(menu, action);
    RefreshBtns();
}

void CCMultiBattleTeamInfoDialog::addFigures(CCNode* frame) {
    const std::pair<const char*, int32_t> figures[] = {{"multibattle.text5", m_team.teamId},
                                                       {"multibattle.text6", m_team.memberCount},
                                                       {"multibattle.text7", m_team.power},
                                                       {"multibattle.text8", m_team.score},
                                                       {"multibattle.text9", m_team.rank},
                                                       {"multibattle.teaminfo.text8", m_team.needLevel},
                                                       {"multibattle.teaminfo.text9", m_team.needPower}};
    CCSprite* panel = addSprite(frame, "UI/a/a690.png", {622, 257});
    const float x = middle(panel).x;
    addLabel(panel, game_str("multibattle.teaminfo.text10"), {x, panel->getContentSize().height - 13}, Sand);
    float y = 154;
    for (const auto& [key, value] : figures) {
        addLabel(panel, game_str(key), {x - 350, y}, White, AlignRight);
        addLabel(panel, to_str(value), {x + 350, y}, Sand, AlignLeft);
        y -= 23.5f;
    }
}

void CCMultiBattleTeamInfoDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    if (!m_members) return;
    const auto selected = [this](const Member& member) {
        m_selected = member;
        RefreshBtns();
    };
    using List = CCMultiBattleTeamInfoView;
    views.push_back({.view = make<List>(*m_members, m_selected, selected, m_scrolled),
                     .at = {45, 120},
                     .size = List::Size,
                     .fromTop = false,
                     .offset = List::offsetOf(m_members->size(), m_scrolled)});
}

void CCMultiBattleTeamInfoDialog::RefreshBtns() {
    const auto isOffice = [](int office) { return office >= Member::Member && office <= Member::Deputy; };
    const int own = GetMyOffice(), his = m_selected.office;
    const bool isLocked = G::s_crossServerCorpsPlayerState.state > CorpsSignUp || m_stage == LobbyModel::Over;
    const bool isKnown = isLocked || own == Member::Member || (isOffice(own) && isOffice(his));
    const auto set = [&](Tag tag, bool isShown, bool isAllowed) {
        m_buttons[tag]->setVisible(isKnown && isShown);
        m_buttons[tag]->setEnabled(isKnown && isShown && isAllowed && !isLocked);
    };
    const bool revokes = !isLocked && IsMeLeader() && his == Member::Deputy;
    set(Appoint, !revokes, IsMeLeader() && his == Member::Member);
    set(Revoke, revokes, true);
    set(Edit, true, IsMeLeader());
    set(Kick, true, own != Member::Member && his == Member::Member);
    set(Leave, !IsMeLeader(), true);
    set(Dissolve, IsMeLeader(), true);
}

// Loads one list at a time, because the parts of two lists look the same.
void CCMultiBattleTeamInfoDialog::load() {
    if (m_loading != Loading::None) {
        m_loading = Loading::Outdated;
        return;
    }
    m_loading = Loading::Running;
    // The server sends the list in parts. If the player reopens this dialog before all of them have arrived, the last
    // ones are still on their way. So keep the first ones.
    if (isComplete(G::s_crossServerAllCorpsPlayerInfo)) G::s_crossServerAllCorpsPlayerInfo.clear();
    request(Packet_C2S_CrossServerCorpsPlayerInfo{m_team.teamId}, {S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO});
    whenLost(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, &CCMultiBattleTeamInfoDialog::lost);
}
// Runs if the list of members got lost. If the dialog has no members yet, it closes, because it takes all touches and
// has no close button.
void CCMultiBattleTeamInfoDialog::lost() {
    m_loading = Loading::None;
    m_members ? load() : Close();
}

void CCMultiBattleTeamInfoDialog::loaded() {
    const bool isOutdated = std::exchange(m_loading, Loading::None) == Loading::Outdated;
    m_members = TeamBattle::Members{};
    for (const auto& part : G::s_crossServerAllCorpsPlayerInfo)
        for (const Member& member : part.players) {
            if (!TeamBattle::entryOf(*m_members, member)) m_members->push_back(member);
            if (isPlayer(member.userName, member.serverId)) m_myMember = member;
        }
    Refresh();
    isOutdated ? load() : tellOutcomes();
}

// Tells the player which of his orders about other members have been carried out, judging by the new list.
void CCMultiBattleTeamInfoDialog::tellOutcomes() {
    std::erase_if(m_orders, [&](const Order& order) {
        const Member* now = TeamBattle::entryOf(*m_members, order.member);
        const auto tellIf = [&](bool isDone, const char* key) {
            if (isDone) m_notices->showMsg(key, "0x00ff00", {400, 240});
            return isDone;
        };
        switch (order.action) {
            case Appoint: return tellIf(now && now->office == Member::Deputy, "multibattle.teaminfo.text20");
            case Revoke: return tellIf(now && now->office == Member::Member, "multibattle.teaminfo.text21");
            case Kick: return tellIf(!now, "multibattle.teaminfo.text24");
            default: return false;
        }
    });
}

// Copies changed data at once, because the next message of the same kind would overwrite it.
bool CCMultiBattleTeamInfoDialog::OnCmdIdObserverImmediately(int id) {
    if (id == S_2_C_CROSS_SERVER_CORPS_CD_INFO) {  // the server has refused a request
        m_orders.clear();
        return true;
    }
    // Update the member in the current list, too. Otherwise the formation would show his old data if the player opens
    // it before the next list arrives.
    if (id == S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO && m_members) {
        const Member& changed = G::s_crossServerCorpsPlayerInfo.playerInfo;
        if (Member* entry = TeamBattle::entryOf(*m_members, changed)) *entry = changed;
    }
    if (id == S_2_C_CROSS_SERVER_CORPS_INFO) {
        if (G::s_crossServerCorpsInfo.team.teamId != m_team.teamId) return true;
        m_team = G::s_crossServerCorpsInfo.team;
    }
    if (id != S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE || !m_myMember ||
        !TeamBattle::isSame(G::s_crossServerCorpsPlayerLeave, *m_myMember))
        return false;
    if (CCMultiBattleDialog* lobby = CCMultiBattleDialog::pThis;
        lobby && std::ranges::count(m_orders, Leave, &Order::action))
        lobby->AddTrigger(CCMultiBattleDialog::Left, true);
    closeAll();
    return true;
}

bool CCMultiBattleTeamInfoDialog::OnCmdIdObserver(int id) {
    if (id == S_2_C_CROSS_SERVER_CORPS_DISS)
        closeAll();
    else if (id != S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO)
        load();
    else if (isComplete(G::s_crossServerAllCorpsPlayerInfo))
        loaded();
    return true;
}

// Also closes the rules, the formation and the settings, which may lie on top of this dialog.
void CCMultiBattleTeamInfoDialog::closeAll() {
    if (auto* rules = CCMultiBattleInstructionDialog::pThis) rules->Close();
    if (auto* formation = CCMultiBattleFormationDialog::pThis) formation->menuCloseCallback();
    if (auto* settings = CCMultiBattleCreateTeamDialog::pThis) settings->Close();
    Close();
}

void CCMultiBattleTeamInfoDialog::OnTick() {
    std::erase_if(m_orders, [](Order& order) { return ++order.secondsWaited > SecondsUntilLost; });
    // If the player is dismissed before the first list arrives, his own entry is unknown. So also check his team.
    if (CCMultiBattleDialog::pThis && G::s_crossServerCorpsPlayerState.teamId == 0) return closeAll();
    if (!m_buttons.empty()) RefreshBtns();  // the last hour of the sign-up disables these buttons
}

void CCMultiBattleTeamInfoDialog::OnClick(int tag) {
    constexpr int MostDeputies = 2;
    switch (tag) {
        case CloseButton: return Close();
        case Formation: make<CCMultiBattleFormationDialog>(*m_members)->open(this); return;
        case Edit: make<CCMultiBattleCreateTeamDialog>(m_team.teamId)->open(this); return;
        case Appoint:
            if (std::ranges::count(*m_members, Member::Deputy, &Member::office) >= MostDeputies)
                return m_notices->showMsg("multibattle.teaminfo.text19", "0xff0000", {400, 240});
            return confirm(Appoint, game_str("multibattle.teaminfo.text17", m_selected.userName.str()));
        case Revoke: return confirm(Revoke, game_str("multibattle.teaminfo.text18", m_selected.userName.str()));
        case Kick: return confirm(Kick, game_str("multibattle.teaminfo.text23"));
        case Leave: return confirm(Leave, game_str("multibattle.teaminfo.text22"));
        case Dissolve: return confirm(Dissolve, game_str("multibattle.teaminfo.text25"));
    }
}

// Remembers the member who is selected now, because the selection may change while the question is open.
void CCMultiBattleTeamInfoDialog::confirm(Tag action, const std::string& question) {
    ask([this, action, member = m_selected] { act(action, member); })->setStr2(question);
}

// Ignores an order that is already under way. The same message makes a member a deputy and a deputy a member again, so
// a second one would undo the first.
void CCMultiBattleTeamInfoDialog::act(Tag action, const Member& member) {
    const bool isOffice = action == Appoint || action == Revoke, isForMember = isOffice || action == Kick;
    const Member* now = TeamBattle::entryOf(*m_members, member);
    if (isOffice && now && now->office != member.office) return;
    for (const Order& order : m_orders)
        if (order.action == action && (!isForMember || TeamBattle::isSame(order.member, member))) return;
    m_orders.push_back({action, member});
    if (m_loading == Loading::Running) m_loading = Loading::Outdated;
    switch (action) {
        case Leave: return send(Packet_C2S_CrossServerCorpsPlayerLeave{m_team.teamId});
        case Dissolve: return send(Packet_C2S_CrossServerCorpsDiss{m_team.teamId});
        case Kick: return send(Packet_C2S_CrossServerCorpsPlayerKick{member.accId, member.teamId, member.serverId});
        default: return send(Packet_C2S_CrossServerCorpsPlayerOffice{member.accId, member.teamId, member.serverId});
    }
}
