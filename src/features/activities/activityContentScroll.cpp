// The rewards for goals, rankings, login days, spending, smelting and the legion.
#include "app/DebugLog.h"
#include "config/numberedKey.h"
#include "features/activities/ActivityRows.h"
#include "net/messages/character.h"
#include "net/messages/legion.h"
#include "state/activities.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/legion.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/RewardIcon.h"

using namespace Protocol;
using namespace Activity;

namespace {

// The claimed flags start at bit 16 of the status, so row 2 is bit 18. The lowest byte holds the
// number of orders spent, as `addOrders` shows.
bool isGetOrderActivityReward(size_t row) { return hasBit(G::g_activityOrderConsume.status, 16 + int64_t(row)); }

// Puts the value between two texts. The default serves the events in which gold is spent.
std::string conditionText(int type, int value) {
    const auto between = [&](const char* before, const char* after) {
        return game_str(before) + to_str(value) + game_str(after);
    };
    switch (type) {
        case CityLevel: return between("allactivity.zhuchengdadao", "allactivity.ji");
        case Prestige: return between("allactivity.weiwangdadao", "");
        case CityRanking: return between("allactivity.zhuchengpaihang", "");
        case TowerRanking: return between("allactivity.shiliantapaihang", "");
        case LoginDays: return between("allactivity.loadreward1", "allactivity.loadreward2");
        case VipLevel: return between("allactivity.viplevel", "allactivity.ji");
        case MasterLevel: return between("allactivity.masterLevelNum", "");
        case OrdersSpent: return between("allactivity.xiaofeiman", "allactivity.orderNum");
        default: return between("allactivity.xiaofeiman", "allactivity.goldcoin");
    }
}

// Describes a reward that the player has won. If it is a thing like an item, its `value` is an id and not an amount.
std::string wonText(const RewardEntry& reward) {
    if (Reward::isThing(reward.type))
        return CCDataTools::getRewardIconPathAndNameAndCount(reward.type, reward.value).caption();
    return CCDataTools::counted(reward.value, CCDataTools::getRewardInfoName(reward.type));
}

// Serves many events, and `m_type` selects how the rows are built. Steps, ranks and login days are
// claimed through `claimStep`, and the answer reloads the hub. Spending, orders and smelting use
// `claiming`, where the answer changes only the row. The legion's claim is handed to the hub,
// which outlives this list.
class activityContentScroll : public ActivityRows {
public:
    activityContentScroll(allActivityDialog& hub, const RewardTable& table)
        : ActivityRows(hub), m_type(hub.getCurType()), m_table(table) {
        // Keeps the keys in the table's order, so that a row number from a button or an answer can
        // be turned into its threshold.
        for (const auto& row : table) m_values.push_back(row.first);
    }

private:
    void addRows() override {
        switch (m_type) {
            case LoginDays: return addLoginDays();
            case CityRanking:
            case TowerRanking: return addRanks();
            case Spending:
            case SpendingWithGift:
            case GreatSpending: return addSpending();
            case OrdersSpent: return addOrders();
            case Smelting: return addSmelting();
            case Legion: return addLegion();
            default:
                // An event without steps gets no rows. The check also protects `addSteps`, which
                // dereferences them.
                if (G::eventOf(m_type).steps) addSteps();
        }
    }

    // For these two events, the counts in the table are used, and each is drawn below the reward's
    // name instead of across the icon.
    bool hasOwnCounts() const { return m_type == GreatSpending || m_type == OrdersSpent; }
    // Returns no rewards for a value that isn't in the table, so callers may pass a value straight
    // from an answer.
    std::vector<Reward> rewardsFor(int value) const {
        std::vector<Reward> rewards;
        const auto row = m_table.find(value);
        if (row == m_table.end()) return rewards;
        for (const RewardEntry& reward : row->second) {
            // Stays empty if the event doesn't use the table's counts or the entry has none, which
            // leaves the count to the lookup.
            std::optional<int64_t> count;
            // For a type that is an amount in spending events, a count of 1 stands for
            // `timesLevel(1)`. Other counts are taken literally, so 5 stays 5.
            if (hasOwnCounts() && reward.count)
                count = reward.count == 1 && Reward::isAmount(reward.type, Reward::SpendingEvents) ? timesLevel(1)
                                                                                                   : *reward.count;
            rewards.push_back(CCDataTools::getRewardIconPathAndNameAndCount(reward.type, reward.value, count));
        }
        return rewards;
    }

    CCSprite* addRowOf(const std::string& condition, const std::vector<Reward>& rewards,
                       std::optional<size_t> stripe = {}) {
        CCSprite* row = addRewardRow(stripe);
        CCLabel* label = addLabel(row, condition, {58, RowMiddle}, Cream);
        debugLog("label contentsize width:%f", double(label->getContentSize().width));
        narrow(label, 100);
        for (size_t k = 0; k < std::min(rewards.size(), MostIcons); ++k) {
            const CCPoint at{131 + 55 * float(k), RowMiddle};
            addRewardIcon(row, rewards[k].icon, at, 50);
            // With own counts, the number goes 30 below the middle, under the name at 15.
            // Otherwise it lies at the middle of the icon.
            addLabel(row, to_str(rewards[k].count), at - CCPoint{0, hasOwnCounts() ? 30.f : 0.f}, Amber, 13);
            addLabel(row, rewards[k].name, at - CCPoint{0, 15}, Amber, 13);
        }
        return row;
    }
    // `i` is a place in `m_values` and must be below its size.
    CCSprite* addTableRow(size_t i, std::optional<size_t> stripe = {}) {
        return addRowOf(conditionText(m_type, m_values[i]), rewardsFor(m_values[i]), stripe);
    }
    // A row that isn't reached shows a plate, whatever `isClaimed` says. A reached row gets its
    // button in either case, because the button is made in the first part of the `if`, and
    // `isClaimed` only decides whether it is marked.
    void addState(CCNode* row, bool isReached, bool isClaimed, Callback<CCObject*> pressed) {
        if (!isReached)
            addPlate(row, "d878.png", {426, RowMiddle}, game_str("allactivity.jinxingzhong"), Cream, 16);
        else if (CCMenuItem* button = addClaim(row, pressed); isClaimed)
            markClaimed(button);
    }

    // Hides the steps that are claimed already, except for the event's last step.
    void addSteps() {
        // The lowest byte counts the steps reached, and the bits from 8 on tell which are claimed.
        // With five steps, 0x0103 means three reached and the first claimed, so the first is
        // hidden, the next two can be claimed and the last two are in progress.
        const uint32_t status = G::eventOf(m_type).steps->value;
        for (uint32_t step = 0; step < m_values.size(); ++step) {
            const bool isReached = step < (status & 0xff), isClaimed = isReached && hasBit(status, 8 + step);
            // The last step stays even when claimed, so the list doesn't become empty.
            if (isClaimed && step + 1 < m_values.size()) continue;
            addState(addTableRow(step), isReached, isClaimed, [this, step] { claimStep(step); });
        }
    }
    void addLoginDays() {
        // Here the lowest byte is a number of days, which is compared with the days a row
        // requires, not with its place. With 0x0105, the first row is claimed and hidden, a row
        // for 3 days can be claimed and one for 7 is in progress.
        const uint32_t status = G::eventOf(m_type).steps->value;
        for (uint32_t i = 0; i < m_values.size(); ++i) {
            if (hasBit(status, 8 + i)) continue;
            CCSprite* row = addTableRow(i);
            if (int(status & 0xff) < m_values[i])
                addLabel(row, game_str("allactivity.jinxingzhong"), {432, RowMiddle}, Cream);
            else
                addClaim(row, [this, i] { claimStep(uint32_t(m_values[i])); });
        }
    }
    // Adds a row for each rank, but a button only for the one that the status names, counted from
    // 1. A status of 2 puts it on the second row, and 0 puts it on none.
    void addRanks() {
        for (uint32_t i = 0; i < m_values.size(); ++i)
            if (CCSprite* row = addTableRow(i); i + 1 == G::eventOf(m_type).day->status)
                addClaim(row, [this, i] { claimStep(i + 1); });
    }
    // The meaning of `number` depends on the caller. `addSteps` passes a place from 0, `addRanks`
    // one from 1, and `addLoginDays` the required days. A type without a case sends nothing.
    void claimStep(uint32_t number) {
        const auto by = [this](const auto& message) {
            claim(message, S_2_C_ACTIVITY_REWAERD_INFO, {this, &activityContentScroll::rewardListener});
        };
        switch (m_type) {
            case CityLevel: return by(Packet_C2S_ActivityLvTargetReward{number});
            case Prestige: return by(Packet_C2S_ActivityPrestigeTargetReward{number});
            case CityRanking: return by(Packet_C2S_ActivityLvRankReward{number});
            case TowerRanking: return by(Packet_C2S_ActivityTowerRankReward{number});
            case LoginDays: return by(Packet_C2S_ActivityLoginDayReward{number});
            case VipLevel: return by(Packet_C2S_GetVipGiftReward{uint8_t(number)});
            case MasterLevel: return by(Packet_C2S_ActivityMasterLvTargetReward{number});
        }
    }
    void rewardListener() {
        const auto [index, type] = G::activityRewardInfo;
        // An answer for another event announces nothing, but still reloads the hub. The index is
        // checked before use, and `at` can't fail, because `m_values` holds the table's own keys.
        if (type == m_type && type == LoginDays)
            m_hub.notice(game_str("chargereward.getsuc"));
        else if (type == m_type && index < m_values.size())
            for (const RewardEntry& reward : m_table.at(m_values[index]))
                m_hub.notice(game_str("festival.draw") + wonText(reward));
        m_hub.reload();
    }

    // Returns the callback of a button that claims a reward. The answer changes only this row, so the list needn't be
    // reloaded. `value` identifies the row, because a late answer may belong to an earlier claim.
    template <class Message>
    Callback<CCObject*> claiming(int value, Message message, uint32_t reply,
                                 void (activityContentScroll::*answered)()) {
        return [this, value, message, reply, answered](CCObject* button) {
            // All rows of an event wait for the same reply, so this allows one claim at a time.
            // Pressing another row meanwhile only shows a message.
            if (isAsking(reply)) return toast(game_str("dialog.official.error1"), Red, {220, 100});
            // Must happen before the request, because the answer finds the button to mark through
            // this map.
            m_clickedButtons[value] = static_cast<CCMenuItem*>(button);
            request(message, {reply}, answered, Quietly);
        };
    }
    // Does nothing if no button was pressed for this value or the button no longer exists.
    void markRow(int value) {
        if (CCMenuItem* button = m_clickedButtons[value].get()) markClaimed(button);
    }
    void granted(int value) {
        markRow(value);
        for (const Reward& reward : rewardsFor(value)) m_hub.notice(game_str("festival.draw") + reward.caption());
    }

    void addSpending() {
        const auto& spent = G::g_activityLoadConsumeReward;
        // Two passes put the claimed rows at the end. If only the first of 100, 200 and 300 is
        // claimed, the order is 200, 300, 100.
        for (const bool claimedOnes : {false, true})
            for (size_t i = 0; i < m_values.size(); ++i) {
                const auto told =
                    std::ranges::find(spent.rewards, uint32_t(m_values[i]), &ConsumeRewardInfo::golden_coins);
                // A threshold that the server hasn't reported gets an entry with nothing but the
                // threshold filled in.
                const auto tier = told == spent.rewards.end() ? ConsumeRewardInfo{uint32_t(m_values[i])} : *told;
                if ((tier.get_state == 1) != claimedOnes) continue;
                addState(
                    addTableRow(i, i), spent.cost_coins >= tier.golden_coins, claimedOnes,
                    claiming(int(tier.golden_coins), Packet_C2S_GetConsumeReward{uint8_t(m_type), tier.golden_coins},
                             S_2_C_GET_CONSUME_REWARD_REPLY, &activityContentScroll::spendingAnswered));
            }
    }
    // The row comes from the threshold in the reply. Any result other than `Granted` leaves the
    // row as it was.
    void spendingAnswered() {
        const auto& reply = G::g_getConsumeRewardReply;
        if (reply.result == reply.Granted) granted(int(reply.threshold));
    }

    // The lowest byte of the status is the number of orders spent. With 0x10014, that is 20, and
    // bit 16 marks row 0 as claimed. If the rows require 10 and 30, the first is claimed and the
    // second in progress.
    void addOrders() {
        for (size_t i = 0; i < m_values.size(); ++i)
            addState(addTableRow(i), int(G::g_activityOrderConsume.status & 0xff) >= m_values[i],
                     isGetOrderActivityReward(i),
                     claiming(m_values[i], Packet_C2S_ActivityConsumeOrderReward{uint32_t(m_values[i])},
                              S_2_C_ACTIVITY_CONSUME_ORDER_REWARD, &activityContentScroll::ordersAnswered));
    }
    void ordersAnswered() {
        const auto& reply = G::g_activityConsumeOrderReward;
        // If no row has this number of orders, the result equals the size of `m_values`, which the
        // next check rejects.
        const size_t row = size_t(std::ranges::find(m_values, int(reply.orders)) - m_values.begin());
        // The claim counts as granted only if the status has the row's bit, so the new status must
        // be stored before this runs.
        if (row < m_values.size() && isGetOrderActivityReward(row)) granted(m_values[row]);
    }

    void addSmelting() {
        const auto& smelted = G::s_smeltInfo1;
        for (int i = 0; const auto& [threshold, rewards] : m_table) {
            // Passes no rewards, so the row has no icons. A single reward is shown as a number in
            // the text below instead.
            CCSprite* row = addRowOf(game_str("allactivity.smelting1", threshold), {});
            if (rewards.size() == 1)
                addLabel(row, game_str("allactivity.smelting2", rewards[0].value), {232, RowMiddle}, Yellow);
            // Bit 0 belongs to the first row, so 0x05 marks the first and the third. The mask
            // keeps six bits, so a seventh row would never count as claimed. `i` must advance once
            // per row to stay in step.
            addState(row, smelted.progress >= threshold, hasBit(smelted.claimed & 0x3f, i++),
                     claiming(threshold, Packet_C2S_SmeltDrawReward{uint32_t(threshold)}, S_2_C_SMELT_DRAW_REWARD,
                              &activityContentScroll::smeltingAnswered));
        }
    }
    void smeltingAnswered() {
        const int threshold = int(G::s_smeltDrawReward.threshold);
        markRow(threshold);
        const auto row = m_table.find(threshold);
        // The message names one value, so it needs exactly one reward, like the text in the row.
        if (row != m_table.end() && row->second.size() == 1)
            m_hub.notice(game_str("allactivity.smelting4", row->second[0].value));
    }

    void addLegion() {
        const auto& levels = G::g_cropsRewardInfoQueue;
        // `levels` must not be empty, because `levels[0]` below is evaluated even if the legion
        // has reached a level.
        if (!isInLegion() || levels.empty()) return;
        // Before the legion reaches a level, the rewards of the first level are shown.
        for (int i = 0; const auto& amounts : G::g_cropsRewardInfo[reachedLegionLevel().value_or(levels[0])]) {
            auto& rewards = m_legionRows.emplace_back();
            for (const auto& [type, amount] : amounts)
                rewards.push_back(CCDataTools::getRewardIconPathAndNameAndCount(std::atoi(type.c_str()), amount));
            CCSprite* row = addRowOf(game_str(numberedKey("allactivity.cropsactivity.text%d", i + 1)), rewards);
            // Only one row can be claimed at a time. `i` counts from 0 here, while the texts above
            // are numbered from 1.
            if (i == G::g_cropsReardStatus.claimableRow) addClaim(row, [this, i] { claimLegion(i); });
            ++i;
        }
    }
    // After a claim, the server confirms the reward and sends the new status, in either order. The activity hub, not
    // this list, waits for the confirmation, because the hub replaces the list when the new status has arrived.
    void claimLegion(int row) {
        // After a claim, it takes a moment until the rows are rebuilt. Until then, ignore the old buttons.
        const bool isTaken = G::g_cropsReardStatus.claimableRow != row;
        if (isTaken || isAsking(S_2_C_CROPS_REWARD_STATUS)) return;
        // The callback holds a copy of the rows, because this list may be gone when the
        // confirmation arrives.
        const auto announce = [rows = m_legionRows] {
            // The row comes from the server and may lie outside the rows that were shown.
            if (G::g_cropsRewardGet.row >= rows.size()) return;
            for (const Reward& reward : rows[G::g_cropsRewardGet.row])
                toast(game_str("allactivity.cropsactivity.reward.alert", "", reward.name, reward.count));
        };
        // Must come before the claim is sent, so that the confirmation finds someone waiting,
        // whichever answer is first.
        m_hub.await({S_2_C_CROPS_REWARD_GET}, announce, Quietly);
        claim(Packet_C2S_Crops_reward_gain_by_member(), S_2_C_CROPS_REWARD_STATUS,
              {&m_hub, &allActivityDialog::reload});
    }

    const int m_type;
    // A copy, so the list doesn't depend on how long the caller keeps its table.
    const RewardTable m_table;
    std::vector<int> m_values;
    // The place of a row here is the number that the server uses in its confirmation.
    std::vector<std::vector<Reward>> m_legionRows;
    // The buttons last pressed, by threshold. The references are weak, because the rows own the
    // buttons and may be rebuilt before an answer comes.
    std::map<int, Weak<CCMenuItem>> m_clickedButtons;
};

}  // namespace

// `table` must belong to the hub's current event, because the list takes its type from the hub.
ActivityRows* makeRewardRows(allActivityDialog& hub, const RewardTable& table) {
    return make<activityContentScroll>(hub, table);
}
