/*
 * Runs the lobby in which a player creates, joins, leads or leaves a team against one army. Taps
 * become requests, and the answers awaited in the constructor redraw the panels from shared state
 * such as `G::teamInfoList`, `G::battlePlayerInfo` and `G::createId`. Creating and joining first
 * pass through `payFor`, which deals with the cool-down and the order, and then through a check of
 * the soldiers. `showOwnTeam` derives the visible buttons from `G::createId` and
 * `G::isCreateTeam`. After a battle, `fought` goes either straight to the replay scene or through
 * a download to `showOutcome`.
 */
#include "features/campaign_battles/npc_team/CCArmyGroupFightDialog.h"

#include "config/CCGameEntityManager.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "engine/Sound.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"
#include "features/campaign_battles/npc_team/ArmyGroupInfo.h"
#include "features/campaign_battles/npc_team/ArmyGroupList.h"
#include "features/campaign_battles/npc_team/ArmyGroupMember.h"
#include "features/chat/CCChatDialog.h"
#include "features/city/BeforeBattle.h"
#include "net/messages/character.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/chat.h"
#include "state/isPlayer.h"
#include "state/newDay.h"
#include "state/npc_team.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCProgress.h"
#include "ui/disableUntilAnswered.h"
#include "ui/eachChange.h"
#include "ui/Numbers.h"
#include "web/CCMyCurlTools.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const Opens<CCArmyGroupFightDialog> NAMELESS{[] {
    // The army must be set before the dialog is made: the constructor reads the army's id from it,
    // and the member panel reads its rules.
    G::army = CCGameEntityManager::getCampaignMap(2).object(2);
    addToScene(make<CCArmyGroupFightDialog>(2));
}};

static constexpr BeforeBattle::Manner InLobby{
    .buying = WithIndicator, .refusalZ = 150, .noSoldiersKey = "lk.attack.error5", .draftZ = 50};

static std::string callToBattleSound() { return G::game_resource_root_path + "Sound/33-Attack1.mp3"; }

// The positions of the fields in an invitation from the chat.
enum InvitationField { InvitedCampaign = 1, InvitedTeam = 3, InvitedArmy };
// Gives 0 for a missing field and for text that doesn't start with a number. `teamsArrived` takes
// team 0 as no invitation, so an incomplete one joins nothing.
static uint32_t invited(size_t field) {
    const auto& fields = G::m_chatAutoJoinTeamStr;
    return field < fields.size() ? uint32_t(std::strtoull(fields[field].c_str(), nullptr, 10)) : 0;
}
// These three belong together: `createId` tells whether the player is in a team, `isCreateTeam`
// whether he leads it, and the members decide which face the member panel shows.
static void forgetOwnTeam() {
    G::battlePlayerInfo.members.clear();
    G::createId = 0;
    G::isCreateTeam = false;
}

CCArmyGroupFightDialog::CCArmyGroupFightDialog(int campaignId) : m_campaignId(campaignId), m_armyId(NpcTeam::armyId()) {
    addSprite(this, "UI/a/a325.png", {400, 240});
    addLabel(this, game_str("dialog.af.title"), {400, 464}, Straw, 18);
    add(this, make<ArmyGroupInfo>(), {30, 70});
    m_teamList = add(this, make<ArmyGroupList>(Callback<int32_t>(this, &CCArmyGroupFightDialog::join)), {230, 70});
    m_memberPanel = add(this, make<ArmyGroupMember>(), {547, 70});

    constexpr Frames green{"c48_1.png", "c48_2.png", "c47_3.png"};
    // Start, Create and Leave share one position. `showOwnTeam` shows exactly one of them at a
    // time.
    const Button buttons[] = {
        {Chat, "c47", "dialog.af.chat", {80, 39}},
        {Dismiss, "c47", "dialog.af.dismiss", {195, 39}},
        {Invite, "c209", "dialog.af.info10", {502, 39}},
        {Kick, "c47", "dialog.af.kick", {590, 39}},
        {Start, green, "dialog.af.go", {705, 39}},
        {Create, {"c47", 3}, "dialog.af.text1", {705, 39}},
        {Leave, green, "dialog.af.text2", {705, 39}},
        {PreviousPage, "c56", "", {320, 39}},
        {NextPage, "c56", "", {440, 39}},
    };
    CCMenu* menu = add(this, make<MyMenu>());
    for (const Button& button : buttons) m_buttons[button.tag] = addTextBtn(menu, button);
    m_buttons[Close] = addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {Close, "c52", "", {769, 449}});
    addSpriteFrame(m_buttons[PreviousPage], "d358_1.png", middle(m_buttons[PreviousPage]));
    addSpriteFrame(m_buttons[NextPage], "d359_1.png", middle(m_buttons[NextPage]));
    m_pageLabel = addNumber(this, {380, 39});

    await({S_2_C_MUTI_NPC_BATTLE_TEAM_INFO}, &CCArmyGroupFightDialog::teamsArrived, EachTime);
    await({S_2_C_MUTI_NPC_BATTLE_PLAYER_COUNT}, &CCArmyGroupFightDialog::showPage, EachTime);
    // With `createId` at 0 the player is in no team, so the whole lobby is refreshed. Otherwise
    // only the list needs redrawing.
    await(
        {S_2_C_MUTI_NPC_BATTLE_DISMISS}, [this] { G::createId == 0 ? showOwnTeam() : showPage(); }, EachTime);
    await({S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO}, &CCArmyGroupFightDialog::showOwnTeam, EachTime);
    await({S_2_C_MUTI_NPC_BATTLE_LEAVE}, &CCArmyGroupFightDialog::showOwnTeam, EachTime);
    // `showOutcome` registers this again when the download has ended, so a further result doesn't
    // start a second download in the meantime.
    await({S_2_C_BATTLE_RES}, &CCArmyGroupFightDialog::fought, Quietly);
    await({S_2_C_BATTLE_FAILED}, &CCArmyGroupFightDialog::refused, EachTime);
    // The limit on attacks counts by the day, so it is requested again when the day changes.
    eachChange(this, countedDay, [this] { askForLimit(); });
}
uint32_t CCArmyGroupFightDialog::campaign() const {
    return m_campaignId ? uint32_t(m_campaignId) : G::charInfo.campaignId;
}

void CCArmyGroupFightDialog::onEnter() {
    Dialog::onEnter();
    Sound::preloadEffect(callToBattleSound());
    // Late answers may have filled the list and the player's team after his last visit.
    G::teamInfoList.clear();
    forgetOwnTeam();
    showOwnTeam();
    // Clear the invitation at once. Otherwise a player who leaves early would join the same team at his next visit.
    const bool isInvited = G::keepInvitation(InvitationTo::CampaignTeam);
    G::m_chatAutoJoinTeam = false;
    if (isInvited) {
        m_invitedTeam = int32_t(invited(InvitedTeam));
        askForLimit();  // without an invitation, CCArmyDialog has already requested the limit
    }
    // An invitation brings its own campaign and army, which may differ from those of this dialog.
    // The list must be the one that contains the invited team.
    send(isInvited ? Packet_C2S_ShowMutiNpcBattle{invited(InvitedCampaign), invited(InvitedArmy)}
                   : Packet_C2S_ShowMutiNpcBattle{campaign(), m_armyId});
}
void CCArmyGroupFightDialog::onExit() {
    forgetOwnTeam();  // otherwise the player couldn't accept the next invitation
    send(Packet_C2S_CloseMutiNpcBattle{m_armyId});
    G::teamInfoList.clear();
    Sound::unloadEffect(callToBattleSound());
    Dialog::onExit();
}

// Asks the server whether the army can still be attacked today.
void CCArmyGroupFightDialog::askForLimit() { send(Packet_C2S_LookUpInstanceNpcInfo{campaign(), m_armyId}); }
void CCArmyGroupFightDialog::teamsArrived() {
    showPage();
    // `create` has set the flag. Clearing it here makes the sound play once, for the first list
    // after that request, and not at later updates.
    if (std::exchange(m_createdHere, false)) Sound::playEffect(callToBattleSound());
    const int32_t team = std::exchange(m_invitedTeam, 0);
    // The invitation was cleared one line earlier, so further updates of the list don't join
    // again. A team that has vanished in the meantime gives a message instead.
    if (team != 0) NpcTeam::find(team) ? join(team) : NpcTeam::refuse("lk.campass.text5");
}
void CCArmyGroupFightDialog::showPage() {
    const int pages = pageCount(G::teamInfoList.size(), NpcTeam::TeamsAPage);
    // The page buttons change `m_page` without a check, and the list can shrink, so the page is
    // brought back into range here. On the last of 3 pages, a tap on NextPage gives 4, which
    // becomes 3 again. `clamp` needs `pages` to be at least 1, even for an empty list.
    m_page = std::clamp(m_page, 1, pages);
    m_pageLabel->setString(G::teamInfoList.empty() ? "" : outOf(m_page, pages));
    for (const int tag : {PreviousPage, NextPage}) show(m_buttons[tag], !G::teamInfoList.empty());
    m_teamList->updataTeamList(m_page);
}
void CCArmyGroupFightDialog::showOwnTeam() {
    // The exchange stores the new state and returns the old one, and only then is `m_isInTeam`
    // read again. So the flag is cleared just when the player has left a team. A plain test for
    // being in no team would also clear the flag that `create` sets before the server has
    // answered.
    if (std::exchange(m_isInTeam, G::createId != 0) && !m_isInTeam) G::isCreateTeam = false;
    for (const int tag : {Create, Close}) m_buttons[tag]->setVisible(!m_isInTeam);
    for (const int tag : {Start, Kick, Dismiss, Invite}) m_buttons[tag]->setVisible(m_isInTeam && G::isCreateTeam);
    m_buttons[Leave]->setVisible(m_isInTeam && !G::isCreateTeam);
    // The button may still be disabled from an earlier `start`. The next team needs it enabled.
    if (!m_isInTeam) m_buttons[Start]->setEnabled(true);
    m_memberPanel->updateInfos();
    showPage();
}

void CCArmyGroupFightDialog::OnClick(int tag) {
    switch (tag) {
        case Dismiss:
        // Both buttons send the same packet. They differ only in whether the leader or another
        // member sees them.
        case Leave: return send(Packet_C2S_LeaveMutiNpcBattle{});
        case Kick: return kick();
        case Start: return start();
        case Create: return create();
        case Chat: addToScene(make<CCChatDialog>(false), 55); return;
        case Invite: return invite();
        case PreviousPage: --m_page; return showPage();
        case NextPage: ++m_page; return showPage();
        case Close: return menuCloseCallback();
    }
}

// Kicks the second member in the list. The first one is the leader. Ignores the tap while the server is changing the
// order of the members. Otherwise the wrong member could be kicked.
void CCArmyGroupFightDialog::kick() {
    const auto& members = G::battlePlayerInfo.members;
    if (members.size() < 2 || m_memberPanel->isAsking(S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO)) return;
    // After a kick, another member moves up to the second place. `m_next` gets his name in
    // `kicked`, so that a quick second tap meant for the first member can be told from a
    // deliberate one.
    if (m_next.noteHastyTap(members[1].name.exact())) return;
    const auto kicked = [this] {
        const auto& rest = G::battlePlayerInfo.members;
        if (rest.size() > 1) m_next.chosen(rest[1].name.exact());
    };
    request(Packet_C2S_KickMutiNpcBattlePlayer{members[1].name, members[1].serverId},
            oneOf({S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO, S_2_C_BATTLE_FAILED}), kicked, Quietly);
}

// Ends the cool-down first, then buys an order if one is needed, and only then calls `then`. The
// number of orders is read inside `rested`, because it may change while the player deals with the
// cool-down.
void CCArmyGroupFightDialog::payFor(bool needsOrder, Callback<> then) {
    const auto rested = [this, needsOrder, then] {
        if (needsOrder && G::charInfo.orders == 0) return BeforeBattle::buyOrder(this, false, then, InLobby);
        then();
    };
    BeforeBattle::endCoolDown(this, rested, InLobby);
}
void CCArmyGroupFightDialog::create() {
    constexpr int needsNoOrder = 3;
    if (G::npcInfo.limitFlag == 1) return NpcTeam::refuse("dialog.af.error5");
    // Reads the settings when the request is sent, not when the button was tapped.
    const auto form = [this] {
        request(Packet_C2S_CreateNpcMutiBattle{m_armyId, campaign(), uint32_t(m_memberPanel->teamType), 0,
                                               m_memberPanel->optionFlag},
                oneOf({S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO, S_2_C_BATTLE_FAILED}));
        // Both flags are set before the answer, so that `showOwnTeam` already shows the leader's
        // buttons when the members arrive.
        G::isCreateTeam = m_createdHere = true;
    };
    payFor(G::army.number("passStatus") != needsNoOrder,
           [this, form] { BeforeBattle::checkSoldiers(this, true, form, InLobby); });
}
void CCArmyGroupFightDialog::join(int32_t teamId) {
    if (!CCReourceManager::getIsCanBattle()) return tell(game_str("sysset.notice.text17"), OneLine, 60);
    const NpcMutiBattleTeamInfo* team = NpcTeam::find(teamId);
    // Passes on the id and not the pointer, since the list may be replaced before the player has
    // paid. `joinIfAllowed` looks the team up again.
    payFor(!team || team->orderFree != 1, [this, teamId] { joinIfAllowed(teamId); });
}
void CCArmyGroupFightDialog::joinIfAllowed(int32_t teamId) {
    if (G::createId != 0) return NpcTeam::refuse("dialog.af.error1");
    const NpcMutiBattleTeamInfo* team = NpcTeam::find(teamId);
    if (!team) return;
    const bool isLocal = isOwnServer(team->serverId.str());
    if (team->sameServerOnly && !isLocal) return NpcTeam::refuse("dialog.af.error2");
    if (team->country != 0 && team->country != G::charInfo.country) return NpcTeam::refuse("dialog.af.error3");
    // Legion ids are compared only within the player's own server. A team of legion 7 on another
    // server refuses even a player whose legion is also 7. An id of 0 stands for no restriction,
    // as does country 0 above.
    if (team->legionId != 0 && (!isLocal || team->legionId != G::charInfo.legionId))
        return NpcTeam::refuse("dialog.af.error4");
    // Copies what it needs from the team now, because `team` points into a list that may change
    // before the check of the soldiers is finished.
    const auto apply = [message =
                            Packet_C2S_JionMutiNpcBattle{m_armyId, int64_t(team->teamId), campaign(), team->serverId}] {
        G::isCreateTeam = false;  // may still be set if the server has refused to create the player's own team
        send(message);
    };
    BeforeBattle::checkSoldiers(this, true, apply, InLobby);
}

// Joins the army's name, the terms and the number of members. Text over 149 bytes loses whole
// UTF-8 characters from its end, since a cut at a fixed byte could split one. For example, 151
// bytes that end in a three-byte character become 148.
static std::string callToArms(const NpcMutiBattleTeamInfo& team) {
    constexpr size_t mostBytes = 149;
    std::string words = G::army.text("name");
    if (team.orderFree == 1)
        words += "(" + game_str("dialog.af.info9") + ")" + game_str("dialog.af.info12") +
                 (G::instanceinfo.campaignId <= 4 ? game_str("dialog.af.info16") : "");
    else
        words += game_str("dialog.af.info14");
    words += to_str(team.memberCount) + game_str("dialog.af.info13");
    while (words.size() > mostBytes) words.resize(words.size() - CCDataTools::parseUTF8String(words).back().size());
    return words;
}
void CCArmyGroupFightDialog::invite() {
    enum Channel : uint8_t { World = 1, Country, Legion };
    // `inviteAgain` does nothing itself. While it is scheduled, for 5 seconds after an invitation,
    // the next one is refused.
    if (isScheduled(&CCArmyGroupFightDialog::inviteAgain)) return NpcTeam::refuse("dialog.af.info11");
    const NpcMutiBattleTeamInfo* team = NpcTeam::find(G::createId);
    if (!team) return;
    const CCXMLData map = CCDataTools::getCampaginCfg(int(campaign()));
    const bool isBound = map.number("bindObjectId") != 0;
    // The fields below follow after commas in a fixed order. The campaign comes first, the team
    // third and the army fourth, which matches the positions in `InvitationField`.
    std::string words = callToArms(*team) + "multibattle.label.attackLink" + InvitationTo::CampaignTeam;
    for (const std::string& field :
         {to_str(campaign()), G::battlePlayerInfo.serverId.str(), to_str(team->teamId), to_str(m_armyId),
          to_str(isBound ? map.number("mapId") : 0), to_str(isBound ? map.number("ident") : 0),
          to_str(map.number("type") == CampaignType::AtSea ? 1 : map.number("type"))})
        words += "," + field;
    // Team type 1 is announced to the world. Otherwise a team with a legion calls its legion, and
    // one without calls the country.
    const Channel channel = m_memberPanel->teamType == 1 ? World : team->legionId == 0 ? Country : Legion;
    send(Packet_C2S_ChatMsg{channel, {}, {}, 1, {1, words}});
    toast(game_str("dialog.af.info15"), Leaf, {400, 100});
    scheduleOnce(&CCArmyGroupFightDialog::inviteAgain, 5);
}

void CCArmyGroupFightDialog::start() {
    if (int(G::battlePlayerInfo.members.size()) < NpcTeam::rules().number("minPlayer"))
        return NpcTeam::refuse("dialog.af.error6");
    request(Packet_C2S_StartMutiNpcBattle{m_campaignId ? 8u : 1u}, oneOf({S_2_C_BATTLE_RES, S_2_C_BATTLE_FAILED}));
    disableUntilAnswered(m_buttons[Start], S_2_C_BATTLE_RES);
}
void CCArmyGroupFightDialog::refused() { BeforeBattle::tellRefusal(this); }
void CCArmyGroupFightDialog::fought() {
    CCReourceManager::s_waitBattleTime = 0;
    forgetOwnTeam();
    // The replay scene gets `true` here, because no record has been downloaded yet. The other path
    // downloads it first and shows the outcome in the lobby.
    if (G::isSeeReport) return watch(true);
    showOwnTeam();
    CCProgress::openProgress();
    // The player may close the lobby during the download. The weak reference then drops the result
    // instead of using a deleted dialog.
    CCMyCurlTools::getGroupBattle(nullptr, [lobby = Weak<CCArmyGroupFightDialog>(this)](auto record) {
        if (lobby) lobby->showOutcome(record);
    });
}
void CCArmyGroupFightDialog::showOutcome(const std::shared_ptr<GroupBattleData>& record) {
    CCProgress::closeProgress();
    await({S_2_C_BATTLE_RES}, &CCArmyGroupFightDialog::fought, Quietly);
    if (!record) return tell(game_str("battle.download.error"), OneLine, 60);
    // After a defeat or a draw the player is only offered the replay. The reward dialog below is
    // for a win.
    if (record->result == GroupReplay::DefenderWon || record->result == GroupReplay::Draw)
        return ask(
            game_str("dialog.af.text8") + "[" + G::army.text("name") + "]" + game_str("dialog.af.text9"),
            [this] { watch(false); }, 60);
    // The reward dialog can outlive the lobby, so it gets only a weak reference.
    const auto read = [lobby = Weak<CCArmyGroupFightDialog>(this)] {
        if (lobby)
            lobby->request(Packet_C2S_LookUpInstanceNpcInfo{lobby->campaign(), lobby->m_armyId},
                           {S_2_C_INSTANCE_NPCINFO}, [] {});
    };
    addToScene(make<CCComfirmDialog>(read)->showGroupBattleReward(), 60);
    G::groupBattleData = nullptr;
}
void CCArmyGroupFightDialog::watch(bool download) {
    // The dialog may be destroyed by this call, so the lines below use no members.
    removeFromParent();
    Sound::playEffect(callToBattleSound());  // must come after `removeFromParent`, which unloads the sound
    CCDirector::shared().pushScene(make<CCGroupBattleSence>(download), CCGroupBattleSence::Fade);
}
