/*
 * Asks the server for a match, shows the wait and enters the battle once it is ready. Match only
 * sends a message; the display follows when OnCmdIdObserver gets the answer and calls
 * showMatching. OnTick does the timed work from the shared state in G: it counts down, animates
 * the dots and sends the request to enter, guarded by m_enterSent. The player info that arrives
 * afterwards opens the battle dialog and closes this one.
 */
#include "features/ancient_battle/CCEnterAncientBattleDialog.h"

#include "features/ancient_battle/CCAncientBattleDialog.h"
#include "features/ancient_battle/RewardDialogs.h"
#include "net/Until.h"
#include "state/ancient_battle.h"
#include "state/CCDataUitls.h"
#include "state/presentation.h"
#include "ui/Numbers.h"
#include "ui/RewardIcon.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CCEnterAncientBattleDialog> NAMELESS{[] { CCEnterAncientBattleDialog::addDialogToScene(); }};

static std::string matchingText() {
    return game_str("dialog.ancientBattle.text4", G::s_crossInstanceMatching.matchedCount, AncientBattle::TeamSize);
}

CCEnterAncientBattleDialog::CCEnterAncientBattleDialog() {
    // The reward summary and the team's reward list read these tallies, so gains from an earlier
    // battle must not remain in them.
    forget(G::s_crossInstancePersonalReward, G::s_crossInstanceTeamReward, G::s_crossInstanceSpecialReward);
}

void CCEnterAncientBattleDialog::OnInit() {
    AddCmdIdObserver({S_2_C_CROSS_INSTANCE_INFO, S_2_C_CROSS_INSTANCE_MATCHING, S_2_C_CROSS_INSTANCE_PLAYER_INFO});
    CCSprite* back = addSprite(this, "UI/a/a114.png", {400, 240});
    addSprite(back, "UI/a/a747.png", {middle(back).x, 210});
    CCSprite* title =
        addSprite(back, "UI/a/a731.png", {std::trunc(middle(back).x), std::trunc(back->getContentSize().height - 20)});
    addSpriteFrame(title, "d959.png", middle(title));

    CCSprite* panel = addSprite(back, "UI/a/a888.png", {380, 205});
    const CCPoint centre = middle(panel);
    // Counts the set bits among the lowest six and ignores higher ones: a mask of 0b001011 gives
    // 3.
    const int cleared = std::popcount(G::s_crossInstanceBattleReward.clearedMask & 0x3f);
    addLabel(panel, game_str("dialog.ancientBattle.text1"), {540, 370}, Cream, 18);
    addLabel(panel, game_str("dialog.ancientBattle.text1_1"), {650, 370}, {55, 255, 182}, 18);
    addLabel(panel, game_str("dialog.ancientBattle.text22"), {840, 345}, Cream, AlignLeft, 18);
    addLabel(panel, outOf(cleared, AncientBattle::Stages), {1040, 345}, {110, 255, 91}, AlignLeft, 18);
    // The multiplier becomes a percentage: 2 gives 100, and 1 gives 0, which leaves the line out.
    if (const int bonus = 100 * (AncientBattle::vipMultiplier() - 1)) {
        std::string text = game_str("dialog.ancientBattle.text31");
        CCDataTools::replaceStr(text, "(0)", to_str(bonus));
        addLabel(panel, text, {940, 140}, {255, 248, 0}, AlignLeft, 15);
    }
    addLabel(panel, game_str("dialog.ancientBattle.text3"), {centre.x + 60, centre.y}, {18, 245, 236}, AlignLeft, 18);
    createRewardItemById(panel, 1, {230, centre.y - 55});
    createRewardItemById(panel, 16, {370, centre.y - 55});
    m_matchingLabel = addLabel(back, "", {500, 25}, White, AlignLeft);
    m_countdownLabel = addLabel(back, "", {780, 25}, White, AlignLeft);

    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1000);
    addTextBtn(menu, {Leave, "c52", "", {750, 438}});
    // Both buttons stand at the same place. showMatching must show one and hide the other.
    m_matchButton = withIcon(addTextBtn(menu, {Match, "c235", "", {400, 80}}), "d960.png");
    m_cancelButton = addTextBtn(menu, {CancelMatching, "c235", "dialog.ancientBattle.text19", {400, 80}, Yellow, 16});
    CCMenuItem* special = addTextBtn(menu, {SpecialRewards, {"d875.png", "d875.png"}, "", {550, 162}});
    special->setScale(0.85f);
    addLabel(special, game_str("dialog.ancientBattle.text10"), {middle(special).x, 25}, Green, 20);
    // Must come last, because it uses the two buttons and the two labels created above.
    showMatching(false);
}

void CCEnterAncientBattleDialog::createRewardItemById(CCNode* parent, int rewardType, CCPoint at) {
    const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(rewardType, 0);
    CCSprite* item = addSpriteFrame(parent, "c51.png", at);
    if (!reward.icon.empty()) addRewardIcon(item, reward.icon, middle(item), 60);
    addSprite(item, "UI/a/a748.png", {middle(item).x, 25});
    if (!reward.name.empty()) addLabel(item, reward.name, {45, 25}, {252, 251, 164});
}

// Starting doesn't show the countdown, because OnTick decides that from the start time. Stopping
// hides it at once instead of at the next tick.
void CCEnterAncientBattleDialog::showMatching(bool isMatching) {
    show(m_matchButton, !isMatching);
    show(m_cancelButton, isMatching);
    m_matchingLabel->setVisible(isMatching);
    if (isMatching)
        m_matchingLabel->setString(matchingText());
    else
        m_countdownLabel->setVisible(false);
}

void CCEnterAncientBattleDialog::OnClick(int tag) {
    switch (tag) {
        case Leave: leaveMatching(); return Close();
        case Match:
            // If the server hasn't admitted the player to his last battle, forget that battle. Otherwise he couldn't
            // enter the next one.
            if (std::exchange(m_enterSent, false)) G::s_crossInstanceInfo.isReady = 0;
            return send(Packet_C2S_CrossInstanceMatching());
        case CancelMatching: return leaveMatching();
        case SpecialRewards: CCAncientBattleRewardDialog::addDialogToScene();
    }
}

void CCEnterAncientBattleDialog::leaveMatching() {
    // With a start time of 0 the remaining time in OnTick is far below 1, so the countdown stays
    // hidden without waiting for the server's answer.
    G::s_crossInstanceMatching.startTime = 0;
    send(Packet_C2S_CrossInstanceLeave());
}

void CCEnterAncientBattleDialog::OnTick() {
    const int64_t left = G::s_crossInstanceMatching.startTime - CCDataUitls::serverTime();
    // The countdown shows for the last 15 seconds: a start time 10 seconds ahead shows 10, while
    // 16 or 0 hides the label.
    m_countdownLabel->setVisible(left >= 1 && left <= 15);
    if (m_countdownLabel->isVisible()) m_countdownLabel->setString(game_str("dialog.ancientBattle.text5", left));

    // Runs from 1 to 7 and starts again: 6 gives 7, and 7 gives 1. While the label is hidden the
    // count is 0, so the next wait begins with one dot.
    m_dotCount = m_matchingLabel->isVisible() ? m_dotCount % 7 + 1 : 0;
    // Builds the whole text anew, so a changed matchedCount shows at the next tick.
    if (m_dotCount) m_matchingLabel->setString(matchingText() + std::string(size_t(m_dotCount), '.'));

    // The previous battle may have run out of time, which the server doesn't announce.
    const Packet_S2C_CrossInstanceInfo& battle = G::s_crossInstanceInfo;
    // An endTime of -1 means that no end is set, so such a battle doesn't count as over.
    const bool isOver = battle.endTime != -1 && battle.endTime <= CCDataUitls::serverTime();
    // The exchange must stay the last condition. It runs only if the battle is ready and not over;
    // placed earlier, it would set m_enterSent without a request being sent, and the player
    // wouldn't enter.
    if (battle.isReady > 0 && !isOver && !std::exchange(m_enterSent, true)) send(Packet_C2S_CrossInstanceEnter());
}

bool CCEnterAncientBattleDialog::OnCmdIdObserver(int id) {
    if (id == S_2_C_CROSS_INSTANCE_MATCHING) showMatching(true);
    // An endTime of -1 leaves the waiting display as it is. Another value ends it.
    if (id == S_2_C_CROSS_INSTANCE_INFO && G::s_crossInstanceInfo.endTime != -1) showMatching(false);
    if (id == S_2_C_CROSS_INSTANCE_PLAYER_INFO) {
        CCAncientBattleDialog::addDialogToScene();
        Close();
    }
    return true;
}
