/*
 * Opens the board, draws it from the shared data in `team()`, and turns taps and server messages
 * into changes of both. A battle notice passes through two steps. `OnCmdIdObserverImmediately`
 * writes its effect into the team's data and queues it in `m_battles`, and `OnCmdIdObserver` later
 * empties the queue and plays the toasts, rewards and animations. A message with the team's data
 * redraws the stages, the number and the member rows. A tap on a stage only sends a request, and
 * the stage's dialog opens when the answer arrives.
 */
#include "features/ancient_battle/CCAncientBattleDialog.h"

#include "engine/CCNinePart.h"
#include "engine/lastTouch.h"
#include "engine/liesOn.h"
#include "features/ancient_battle/CCAncientBattleItemDialog.h"
#include "hud/openers/Entries.h"
#include "state/ancient_battle.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "ui/CCDialogBase1.h"
#include "ui/HelpText.h"
#include "ui/Numbers.h"

using namespace Protocol;
using namespace AncientBattle;

class CCAncientBattleInstructionDialog : public CCDialogUiExt<CCAncientBattleInstructionDialog> {
    void OnInit() override {
        PauseOpener();
        addHelp(*this, {.titleKey = "dialog.ancientBattle.text14"},
                {.paragraphs = {game_str("dialog.ancientBattle.text13_1")}});
    }
};

static const Opens<CCAncientBattleDialog> NAMELESS{[] {
    // `OnTick` closes the board once `endTime` has passed. An old or zero time would close it
    // before the server can answer the request below, so the board gets at least 60 seconds from
    // now.
    team().endTime = std::max(team().endTime, int32_t(CCDataUitls::serverTime() + 60));
    CCAncientBattleDialog::addDialogToScene();
    send(Packet_C2S_CrossInstanceEnter());
}};

// Empties the list before the nodes are removed, so that no pointer to a removed node stays in it.
static void removeEach(std::vector<CCNode*>& nodes) {
    for (CCNode* node : std::exchange(nodes, {})) node->removeFromParent();
}
static void closeStage() {
    if (CCNode* open = CCAncientBattleItemDialog::pThis) open->removeFromParent();
}

void CCAncientBattleDialog::OnInit() {
    AddCmdIdObserver({S_2_C_CROSS_INSTANCE_LOOKUP, S_2_C_CROSS_INSTANCE_PLAYER_INFO, S_2_C_CROSS_INSTANCE_BATTLE_RESULT,
                      S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE});
    m_backSprite = addSprite(this, "UI/a/a757.png", {400, 240});
    const auto [width, height] = m_backSprite->getContentSize();
    addSpriteFrame(m_backSprite, "d966.png", {width / 2, height - 30});
    m_numLabel = addPlate(m_backSprite, "d967.png", {width / 2 + 15, height - 60}, "", Yellow, 15);
    m_timeLabel = addLabel(m_backSprite, "", {410, 400}, Green);
    m_stageMarker = addSpriteFrame(this, "d970_2.png", {80, 119}, Middle, 100);

    m_rewardBox = addSpriteFrame(m_backSprite, "c377_1.png", {650, height - 120});
    addLabel(m_backSprite, game_str("dialog.ancientBattle.text32"), {650, height - 70}, {255, 196, 20});
    const CCSprite* panel = makeSprite("c377_2.png");
    const CCSize size = panel->getContentSize();
    m_rewardPanel = add(this, make<CCNinePart>(panel->displayFrame(), CCRect{2, 40, size.width - 4, size.height - 50}),
                        {650, height - 8}, 111);
    m_rewardPanel->setAnchorPoint(TopMiddle);
    m_rewardPanel->setVisible(false);

    m_menu = add(this, make<MyMenuNotPass>(), {}, 8);
    addTextBtn(m_menu, {Leave, "c52", "", {765, 448}});
    addTextBtn(m_menu, {Help, "c322", "", {40, 40}});
    static constexpr std::pair<const char*, const char*> shortcuts[] = {
        {"c286", "d900.png"}, {"c287", "d901.png"}, {"c288", "d902.png"}, {"c289", "d903.png"}};
    // The tags follow the order of the array: the first shortcut gets `Formation` (4) and the last
    // gets `Etching` (7). The array and the enum must therefore keep the same order.
    for (int i = 0; const auto& [frames, caption] : shortcuts) {
        addSpriteFrame(addTextBtn(m_menu, {Formation + i, frames, "", {200 + 128 * float(i), 50}}), caption, {54, 20},
                       BottomMiddle);
        ++i;
    }
    // These calls draw into the menu and the background and move the stage marker, so all three
    // must exist by now.
    createBattleItems();
    updateNumLable();
    createMemberRows();
}

void CCAncientBattleDialog::createBattleItems() {
    static constexpr CCPoint buttons[] = {{80, 120}, {190, 230}, {330, 170}, {440, 280}, {580, 210}, {690, 300}},
                             creatures[] = {{130, 150}, {260, 200}, {380, 200}, {510, 250}, {630, 230}};
    static constexpr const char* looks[2][2] = {{"d973.png", "d974.png"}, {"d971.png", "d972.png"}};
    // Create the buttons only once. Otherwise a tap would get lost if another member wins while a finger is on a
    // button.
    while (m_battleItems.size() < Stages) {
        const int i = int(m_battleItems.size());
        m_battleItems.push_back(addTextBtn(m_menu, {FirstStage + i, {"d970.png", "d970_2.png"}, "", buttons[i]}));
    }
    // There is one creature less than there are stages, so the last stage has none. The creatures
    // are made anew because their look depends on whether their stage is cleared.
    removeEach(m_animalSprites);
    for (int i = 0; i < Stages; ++i) {
        const bool isCleared = i < team().clearedStages;
        CCSprite* look = makeSprite(isCleared ? "d970_1.png" : "d970.png");
        m_battleItems[size_t(i)]->setLook(CCMenuItemSprite::Normal, look);
        m_battleItems[size_t(i)]->setContentSize(look->getContentSize());
        if (i < Stages - 1)
            m_animalSprites.push_back(addSpriteFrame(m_backSprite, looks[isCleared][i % 2], creatures[i]));
    }
    // The badges are placed by the size of a button, which may just have changed with its look.
    battleItemTag();
}

// Puts the team's badges on the last cleared stage and the marker on the stage after it. With two
// cleared stages, the badges hang on button 1 and the marker stands at button 2, counted from 0.
// With none cleared, both are at button 0, and with all six cleared, both are at button 5.
void CCAncientBattleDialog::battleItemTag() {
    removeEach(m_badges);
    const auto [width, height] = m_battleItems[0]->getContentSize();
    const CCPoint places[] = {{width / 2, height + 10}, {width / 2 + 30, height - 20}, {width / 2 - 30, height - 20}};
    // Keeps the indexes below within the six buttons, whatever number the server sent.
    const int cleared = std::clamp(team().clearedStages, 0, Stages);
    const CCPoint next = m_battleItems[size_t(std::min(cleared, Stages - 1))]->getPosition();
    for (int i = 0; const CrossInsPlayerInfo& member : pageOf(team().players, 1, TeamSize)) {
        const bool isOwn = isPlayer(member.id, member.serverId);
        m_badges.push_back(createTagSprite(m_battleItems[size_t(std::max(cleared - 1, 0))], isOwn, i + 1, places[i]));
        // If the player isn't in the list, the marker stays where it was.
        if (isOwn) m_stageMarker->setPosition(next.x - 15, next.y);
        ++i;
    }
}

void CCAncientBattleDialog::updateNumLable() { m_numLabel->setString(outOf(team().clearedStages, Stages)); }

void CCAncientBattleDialog::createMemberRows() {
    removeEach(m_desInfoRows);
    // The open rows are among the rows just removed, so this list must be cleared with them.
    m_openRows.clear();
    for (int row = 1; row <= TeamSize; ++row) m_desInfoRows.push_back(createDesInfo(row));
    // Tags at most as many open rows as remain when `count` and the listed members are subtracted
    // from three. With one member and a count of 1, `n` starts at 1 and one row gets the tag. In
    // 64 bits, even an extreme count can't overflow.
    for (int64_t n = TeamSize - int64_t(team().count) - std::ssize(team().players); n > 0 && !m_openRows.empty(); --n)
        addAttackNumTag();
}

CCSprite* CCAncientBattleDialog::createDesInfo(int row) {
    const CrossInsPlayerInfo* member = row <= std::ssize(team().players) ? &team().players[size_t(row - 1)] : nullptr;
    CCSprite* badge = createTagSprite(m_backSprite, member && isPlayer(member->id, member->serverId), row,
                                      {20, 500 - 40 * float(row)});
    addSprite(badge, "UI/a/a752.png", {180, middle(badge).y});
    std::string text = game_str("dialog.ancientBattle.text7");
    // A row shows its member while `timeMark` is -1 or still lies in the future. Otherwise it
    // keeps the default text and counts as open, just like a row without a member.
    if (member && (member->timeMark == -1 || member->timeMark > CCDataUitls::serverTime()))
        text = " Lv" + to_str(member->level) + " [" + member->label.str() + "]" + member->name.str() + " " +
               game_str("dialog.ancientBattle.text6") + to_str(member->figure);
    else
        m_openRows.push_back(badge);
    addLabel(badge, text, {400, middle(badge).y}, {0, 255, 255}, AlignLeft, 15);
    return badge;
}

// Takes the open rows from the back, so the lowest one gets its tag first. A tagged row leaves the
// list and can't get a second tag.
void CCAncientBattleDialog::addAttackNumTag() {
    if (m_openRows.empty()) return;
    addLabel(m_openRows.back(), game_str("dialog.ancientBattle.text21"), {200, 30}, Straw);
    m_openRows.pop_back();
}

int CCAncientBattleDialog::curProcessNum() {
    for (const CrossInsPlayerInfo& member : team().players)
        if (isPlayer(member.id, member.serverId)) return member.progress;
    // Without an entry for the player, only the first stage reacts to taps.
    return 0;
}

void CCAncientBattleDialog::OnClick(int tag) {
    // Ignore taps on the open reward panel. It covers the button of the last stage.
    if (m_rewardPanel->isVisible() && liesOn(m_rewardPanel, lastTouch().at)) return;
    switch (tag) {
        case Leave:
            // The first half of a double tap may have closed a dialog whose closing button lies in the same place.
            if (isSecondTap()) return;
            send(Packet_C2S_CrossInstanceLeave());
            return Close();
        case Help: CCAncientBattleInstructionDialog::addDialogToScene(this); return;
        case Formation: return CCDialogBase1::openTab(Tab::Formations, 60);
        case Strengthen: return Openers::openSmithy();
        case Souls: return Openers::openSouls();
        case Etching: return Openers::openEtching(*this);
        default:
            // With a progress of 2, the tags 10 to 12 pass, which are the stages 0 to 2. Taps on
            // later stages do nothing.
            if (tag - FirstStage <= curProcessNum())
                request(Packet_C2S_CrossInstanceLookUp{tag - FirstStage},
                        oneOf({S_2_C_CROSS_INSTANCE_LOOKUP, S_2_C_CROSS_INSTANCE_ENTER_ERROR}));
    }
}

int CCAncientBattleDialog::OnDragBegin(CCPoint touch) {
    // The box is a plain sprite and not a button, so the touch is compared with a part of it in
    // its own coordinates.
    const auto [x, y] = m_rewardBox->convertToNodeSpace(touch);
    if (x >= 54 && x <= 110 && y > 170 && y <= 224) {
        m_rewardPanel->setVisible(!m_rewardPanel->isVisible());
        // The text is made anew at each opening, since the tallies may have grown in the meantime.
        if (m_rewardPanel->isVisible()) SetReward();
    }
    return 0;
}

void CCAncientBattleDialog::OnTick() {
    const int64_t left = team().endTime - CCDataUitls::serverTime();
    if (left <= 0) {
        closeStage();
        return Close();
    }
    m_timeLabel->setString(game_str("dialog.ancientBattle.text11") + CCDataUitls::getTimeHourStr(int32_t(left)));
}

// Updates the team's data as soon as the result of a battle arrives. The next message about the team already includes
// this battle. A later update would then count it twice.
bool CCAncientBattleDialog::OnCmdIdObserverImmediately(int id) {
    if (id == S_2_C_CROSS_INSTANCE_BATTLE_RESULT) raiseClearedStages(G::s_crossInstanceBattleResult.clearedStages);
    if (id == S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE) bookBattle(G::s_crossInstanceBattleResultNotice);
    return false;
}

bool CCAncientBattleDialog::OnCmdIdObserver(int id) {
    // The waiting battles come first, whichever message this is. `celebrate` needs the creatures
    // from before the redraw, and the rows drawn afterwards replace the tags that `showBattle`
    // added.
    for (const Battle& battle : std::exchange(m_battles, {})) showBattle(battle);
    if (id == S_2_C_CROSS_INSTANCE_PLAYER_INFO) {
        createBattleItems();
        updateNumLable();
        createMemberRows();
    } else if (id == S_2_C_CROSS_INSTANCE_LOOKUP) {
        // Close the previous stage. Otherwise its attack button would attack the new one, because an attack is always
        // for the stage that was requested last.
        closeStage();
        make<CCAncientBattleItemDialog>(curProcessNum())->open(this);
    }
    return true;
}

// The number only goes up here, so a late message with a lower one can't take a stage back. The
// buttons and creatures keep their look until `createBattleItems` runs.
void CCAncientBattleDialog::raiseClearedStages(int cleared) {
    team().clearedStages = std::max(team().clearedStages, cleared);
    updateNumLable();
}

// Applies one battle to the shared data and queues it for `showBattle`. If a member with a
// progress of 2 clears stage 2, `reached` and his progress become 3, and the team's number becomes
// at least 3. If he fails there and the team has cleared only 2 stages, `reached` and his progress
// stay at 2.
void CCAncientBattleDialog::bookBattle(const Notice& notice) {
    const int stage = notice.stageIndex;
    // The stage is a bit position below and also leads to the index of a button, so a notice
    // outside 0 to 5 is dropped as a whole.
    if (stage < 0 || stage >= Stages) return;
    if (notice.outcome == 1) team().count = int32_t(uint32_t(team().count) - 1);
    const bool isCleared = notice.outcome == 1 || notice.clearKind == 3;
    if (isCleared) G::s_crossInstanceBattleReward.clearedMask |= 1u << stage;

    int reached = stage;
    const auto member = std::ranges::find_if(team().players, [&](const CrossInsPlayerInfo& one) {
        return one.id == notice.playerId && one.serverId == notice.serverId;
    });
    if (member != team().players.end()) {
        // Compare before `raiseClearedStages` changes the team's number. If the team is already
        // ahead of the fighter, he passes the stage even without clearing it.
        if (isCleared || team().clearedStages > member->progress) ++reached;
        member->progress = reached;
    }
    raiseClearedStages(reached);
    m_battles.push_back({notice, reached});
}

void CCAncientBattleDialog::showBattle(const Battle& battle) {
    const bool isWon = battle.notice.outcome == 1;
    if (isWon) {
        toast(game_str("dialog.ancientBattle.text25"));
        // `bookBattle` has lowered `count` by one, which makes room for one more tag by the sum in
        // `createMemberRows`.
        addAttackNumTag();
    }
    showRewards(battle.notice);
    celebrate(battle);
    createBattleItems();  // after `celebrate`, so that the new creature covers the animation
    if (isWon)
        addAnimation(m_battleItems[size_t(std::max(battle.reached - 1, 0))], BoardSheet, "QT159_00", 20, {0, 50}, 6,
                     false, 666);
}

void CCAncientBattleDialog::celebrate(const Battle& battle) {
    // `last` is the stage just passed, and its parity picks the animation as it picks the look in
    // `createBattleItems`. If `reached` is 3, the animation plays on the creature with index 2. If
    // it is 6, `last` is 5 and no creature stands there, so only the animation for the whole board
    // plays.
    const size_t last = size_t(std::max(battle.reached - 1, 0));
    if (battle.reached > battle.notice.stageIndex && last < m_animalSprites.size())
        addAnimation(m_backSprite, BoardSheet, last % 2 ? "QT154_2_00" : "QT154_1_00", 11,
                     m_animalSprites[last]->getPosition(), last % 2 ? 2 : 1, false);
    if (battle.reached == Stages)
        addAnimation(this, BoardSheet, "QT152_00", 11, {400, 240}, 3, false, 1000);
    else if (battle.notice.animationKind == 2)
        addAnimation(this, BoardSheet, "QT153_00", 16, {400, 240}, 4, false, 1000);
}
