#include "features/rewards/CCSevenLoginScrollView.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/lookups/activities.h"
#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "features/items/ItemInfoPanel.h"
#include "state/ItemType.h"
#include "state/login_rewards.h"
#include "state/Reward.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/RewardIcon.h"

using namespace Protocol;

static constexpr int Days = 7, Columns = 7;
static constexpr float RowHeight = 85;

CCSize CCSevenLoginScrollView::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    m_icons = add(m_content, make<MyTouchEventMenu>(), {}, 1);
    int lines = 0;
    for (int row = 0; row < Days; ++row) {
        const float y = -80 - RowHeight * float(lines);
        addLabel(m_content, game_str(numberedKey("seven.login.text%d", row + 6)), {30, y}, Amber, 18);
        m_days.push_back({addTextBtn(menu, {row, {"c235", 3}, "", {687, y}, Sand, 18}), getRewardList(row + 1)});
        const auto& rewards = m_days.back().rewards;
        for (int i = 0; i < int(rewards.size()); ++i)
            addReward(rewards[size_t(i)], {105 + 80 * float(i % Columns), y - RowHeight * float(i / Columns)});
        lines += (int(rewards.size()) + Columns - 1) / Columns;
    }
    showStates();
    await({S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD}, &CCSevenLoginScrollView::waitGetReward, EachTime);
    return {0, RowHeight * float(lines)};
}

// Combines equal rewards of a day into one with a higher count.
std::vector<Reward> CCSevenLoginScrollView::getRewardList(int day) {
    const auto isSame = [](const CCXMLData& one, const CCXMLData& other) {
        return one.number("costType") == other.number("costType") && one.number("value") == other.number("value");
    };
    std::vector<Reward> rewards;
    const std::vector<CCXMLData> all = CCDataTools::getSevenLoginInfo(day).children("Reward");
    for (auto reward = all.begin(); reward != all.end(); ++reward) {
        const auto isThis = [&](const CCXMLData& other) { return isSame(*reward, other); };
        if (std::any_of(all.begin(), reward, isThis)) continue;
        rewards.push_back(Reward::of(*reward));
        rewards.back().count *= std::ranges::count_if(all, isThis);
    }
    return rewards;
}
void CCSevenLoginScrollView::addReward(const Reward& reward, CCPoint at) {
    CCNode* frame = addTextBtn(m_icons, {int(m_rewards.size()), {"UI/a/a608_10.png", nullptr}, "", at},
                               {this, &CCSevenLoginScrollView::rewardInfoCallback});
    addRewardIcon(frame, reward.icon, middle(frame));
    m_rewards.push_back(reward);
}

void CCSevenLoginScrollView::showStates() {
    const auto& reached = G::g_sevenDaysLoginRewardInfo.days;
    for (size_t row = 0; row < m_days.size(); ++row) {
        const bool isReached = row < reached.size(), isTaken = isReached && reached[row].isTaken == 1;
        CCMenuItem* button = m_days[row].button;
        button->setEnabled(isReached && !isTaken);
        getTextBtnLabel(button)->setString(game_str(isTaken     ? "seven.login.text15"
                                                    : isReached ? "seven.login.text13"
                                                                : "seven.login.text14"));
    }
}
void CCSevenLoginScrollView::OnClick(int row) {
    const auto& reached = G::g_sevenDaysLoginRewardInfo.days;
    if (size_t(row) < reached.size())
        request(Packet_C2S_GetSevenDaysLoginReward{reached[size_t(row)].day}, {S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD});
}
void CCSevenLoginScrollView::waitGetReward() {
    showStates();
    const auto& reached = G::g_sevenDaysLoginRewardInfo.days;
    const auto taken = std::ranges::find(reached, G::g_getSevenDaysLoginReward.day, &SevenDaysLoginRewardInfo::day);
    const auto row = size_t(taken - reached.begin());
    if (taken == reached.end() || row >= m_days.size()) return;
    std::string notice;
    for (const Reward& reward : m_days[row].rewards) notice += (notice.empty() ? "" : "，") + reward.caption();
    toast(game_str("seven.login.text40") + notice + "。");
}

// Shows what a reward is while a finger holds its icon.
void CCSevenLoginScrollView::rewardInfoCallback(CCObject* sender) {
    auto* tip = CCSuspensionLayer::sharedLayer();
    auto* card = ItemInfoPanel::sharedItemInfoPanel();
    tip->closeSuspensionMsg();
    card->close();
    const auto* icon = static_cast<CCNode*>(sender);
    const CCPoint beside = m_icons->convertToScreen(icon->getPosition() + CCPoint{icon->getContentSize().width, 0});
    if (!m_icons->getIsTouchBegin() || !CCRect{getPosition(), getViewSize()}.contains(beside)) return;
    const Reward& reward = m_rewards[size_t(icon->getTag())];
    debugLog("name:%s", reward.name.c_str());
    if (reward.type == Reward::Item && CCDataTools::getItemInfo(reward.value).number("type") != ItemType::Chest)
        return card->showItem({.itemId = reward.value}, {20, 20});
    tip->showSuspensionMsg(reward.caption(), beside, true);
}
