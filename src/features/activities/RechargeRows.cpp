// The rewards for single recharges, for all recharges together, and for logging in on several days.
#include "features/activities/ActivityRows.h"
#include "net/messages/events.h"
#include "state/event_details.h"
#include "state/hub_events.h"
#include "state/login_rewards.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/eachChange.h"
#include "ui/RewardIcon.h"

using namespace Protocol;
using namespace Activity;

namespace {

// Joins three pieces, so a tier of 100 reads as the first text, "100" and the second text. Both
// recharge lists use it to label their rows.
std::string rechargeCondition(int gold) {
    return game_str("allactivity.chargereach") + to_str(gold) + game_str("allactivity.chargegold");
}

// Works out the rewards of each tier once, in the constructor. `addRows` and `received` then use
// the same icons, names and counts.
class ScrollViewList : public ActivityRows {
public:
    explicit ScrollViewList(allActivityDialog& hub) : ActivityRows(hub) {
        for (const auto& [tier, rewards] : readTable(G::chargeRewardLoadByOne.rewardText)) {
            // This creates the tier's entry even if each of its rewards is skipped below, so the
            // tier still gets a row.
            auto& shown = m_tiers[tier];
            for (const auto& [type, value, count] : rewards) {
                // Only a missing count is skipped. A count of 0 is present and passes.
                if (!count) continue;
                // The count of a thing, or of a reward whose value is 0, is used as it is. Other
                // counts go through `timesLevel` first.
                shown.push_back(CCDataTools::getRewardIconPathAndNameAndCount(
                    type, value, Reward::isThing(type) || value == 0 ? *count : timesLevel(*count)));
            }
        }
    }

private:
    // Maps each tier to its number of claims. The part before the colon is ignored, so
    // "x:100,2|500,1" gives 100 -> 2 and 500 -> 1. Text that doesn't split into exactly two parts
    // gives an empty map, and an entry without exactly two fields is skipped.
    static std::map<int, int> readClaims() {
        std::map<int, int> claims;
        const auto parts = CCDataTools::mySplit(G::chargeRewardLoadByOne.claimText, ':');
        if (parts.size() != 2) return claims;
        for (const std::string& entry : CCDataTools::mySplit(parts[1], '|'))
            if (const auto fields = CCDataTools::mySplit(entry, ','); fields.size() == 2)
                claims[std::atoi(fields[0].c_str())] = std::atoi(fields[1].c_str());
        return claims;
    }

    void addRows() override {
        auto claims = readClaims();
        for (const auto& [tier, rewards] : m_tiers) {
            CCSprite* row = addRewardRow();
            // A tier that the claim text doesn't mention gets 0 here, because `operator[]` inserts
            // it. That is also why `claims` can't be const.
            const int times = claims[tier];
            CCMenuItem* button = addLargeClaim(row, "allactivity.getreward", times > 0, [this, key = uint32_t(tier)] {
                claim(Packet_C2S_ActivityPayRewardReceive{key}, S_2_C_ACTIVITY_PAY_REWARD_RECEIVE,
                      {this, &ScrollViewList::received});
            });
            // Makes room for the number of claims at the right of the button. If the button's
            // middle is at x 50, its text moves to 40, the "x" stands at 67 and the number at 77.
            if (times > 0) {
                const CCPoint half = middle(button);
                getTextBtnLabel(button)->setPosition(half - CCPoint{10, 0});
                addLabel(button, game_str("allactivity.x"), {2 * half.x - 33, half.y}, Cream, 18);
                addLabel(button, to_str(times), {2 * half.x - 23, half.y}, Cream, 18);
            }
            addLabel(row, rechargeCondition(tier), {5, RowMiddle}, Cream, AlignLeft);
            // Rewards beyond `MostIcons` aren't drawn, but `received` still announces them. The
            // third icon stands at x 153 + 90 = 243.
            for (size_t k = 0; k < std::min(rewards.size(), MostIcons); ++k) {
                const CCPoint at{153 + 45 * float(k), RowMiddle};
                addRewardIcon(row, rewards[k].icon, at, 50);
                addLabel(row, to_str(rewards[k].count), at - CCPoint{0, 28}, Amber, 11);
                addLabel(row, rewards[k].name, at - CCPoint{0, 15}, Amber, 10);
            }
        }
    }
    // The tier comes from the reply, not from the button pressed. The reload comes last, because
    // the hub may replace this list.
    void received() {
        for (const Reward& reward : m_tiers[int(G::payRewardByOne.tierKey)])
            m_hub.notice(game_str("festival.draw") + reward.caption());
        m_hub.reload();
    }

    // Keyed by the gold of a recharge. The map's order puts the rows in ascending order.
    std::map<int, std::vector<Reward>> m_tiers;
};

class ChargeTotalList : public ActivityRows {
public:
    explicit ChargeTotalList(allActivityDialog& hub) : ActivityRows(hub) {}

private:
    void addRows() override {
        for (const PayActivityInfo& tier : G::chargeRewardLoad.tiers) {
            CCSprite* row = addRewardRow();
            CCMenuItem* button =
                addLargeClaim(row, "allactivity.getreward", G::chargeRewardLoad.totalGold >= tier.threshold,
                              [this, gold = tier.threshold] {
                                  claim(Packet_C2S_PayActivityDrawReward{gold}, S_2_C_PAY_ACTIVITY_DRAW_REWARD,
                                        {this, &ChargeTotalList::received});
                              });
            // The button above depends only on the total recharged, which stays above the
            // threshold after a claim. A claimed tier must therefore be marked separately.
            if (tier.isClaimed) markClaimed(button);
            narrow(addLabel(row, rechargeCondition(tier.threshold), {5, RowMiddle}, Cream, AlignLeft), 100);
            addIcons(addMenu<MyMenu>(row), tier.rewards.str());
        }
    }
    // `place` advances only when an icon is added, so a reward that can't be read leaves no gap.
    // The third icon added stands at x 125 + 100 = 225.
    void addIcons(CCMenu* menu, const std::string& rewards) {
        size_t place = 0;
        for (const std::string& text : CCDataTools::spliteRepeatReward(CCDataTools::mySplit(rewards, ','))) {
            const auto reward = Reward::read(text, Reward::Never);
            if (!reward || place == MostIcons) continue;
            // The caption is copied into the callback, because `reward` is gone when the icon is
            // pressed.
            const auto tip = [this, caption = reward->caption()] { m_hub.notice(caption, {400, 240}); };
            addPicture(addIconButton(menu, {125 + 50 * float(place++), RowMiddle}, 45, tip), reward->icon,
                       {.size = {45, 45}, .placeholder = ""});
        }
    }
    // Only a result of 0 is announced, but the list is reloaded after any result.
    void received() {
        if (G::payDrawReward.result == 0) m_hub.notice(game_str("chargereward.getsuc"));
        m_hub.reload();
    }
};

class MoreLoginList : public ActivityRows {
public:
    // Only the number of announced days is watched here. A claim changes no such number, so
    // `received` reloads the hub itself.
    explicit MoreLoginList(allActivityDialog& hub) : ActivityRows(hub) {
        // The server may announce the gift of a new day some time after the day has begun.
        eachChange(
            this, [] { return G::g_sevenDaysLoginRewardInfo.days.size(); }, [this] { m_hub.reload(); });
    }

private:
    // Each reward has two numbers. For an item, they are its id and its level. For other types, the first is the
    // amount, and the second is the id of a thing, or 1 if the amount grows with the main building.
    static std::vector<Reward> rewardsOf(size_t place) {
        std::vector<Reward> rewards;
        // Places count from 0 and the configured days from 1, so place 0 looks up day 1. A day
        // that isn't configured has no rewards.
        const auto day = G::s_activityMoreDayLoginRewardConfigInfo.find(int(place) + 1);
        if (day == G::s_activityMoreDayLoginRewardConfigInfo.end()) return rewards;
        // The second lookup takes the id before the amount, so the two numbers change places for
        // types other than items.
        for (const auto& [type, first, second] : day->second)
            rewards.push_back(type == Reward::Item
                                  ? CCDataTools::getRewardIconPathAndNameAndCount(type, first)
                                  : CCDataTools::getRewardIconPathAndNameAndCount1(type, second, first));
        return rewards;
    }

    void addRows() override {
        const auto& days = G::g_sevenDaysLoginRewardInfo.days;
        // Runs over the configured days, not the announced ones, so that future days are shown
        // too. `rewardsOf` looks up `i + 1`, so the configured days must run from 1 without gaps,
        // or a row stays without icons.
        for (size_t i = 0; i < G::s_activityMoreDayLoginRewardConfigInfo.size(); ++i) {
            CCSprite* row = addRewardRow(0);
            addLabel(row, game_str("more.login.reward.text09", i + 1), {50, RowMiddle});
            const bool isReached = i < days.size(), isTaken = isReached && days[i].isTaken == 1;
            const char* key = !isReached ? "more.login.reward.text08"
                              : isTaken  ? "more.login.reward.text07"
                                         : "seven.login.text13";
            // `days[i]` exists only for a day that has been reached. Other rows hold 0 instead.
            addLargeClaim(row, key, isReached && !isTaken, [this, day = isReached ? days[i].day : 0] {
                request(Packet_C2S_GetSevenDaysLoginReward{day}, {S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD},
                        &MoreLoginList::received);
            });
            for (float k = 0; const Reward& reward : rewardsOf(i)) {
                CCSprite* icon = addPicture(
                    row, reward.icon, {.scale = 0.5f, .at = CCPoint{150 + 60 * k++, RowMiddle}, .placeholder = ""});
                // The label is a child of the icon and shares its scale of 0.5, so size 23 looks
                // like about 11.5.
                addLabel(icon, reward.caption(), {middle(icon).x, 7}, White, 23);
            }
        }
    }
    // The place of the day in the list, not its number, selects the rewards, just as in `addRows`.
    // A day that isn't in the list gives no message, but the hub still reloads.
    void received() {
        const auto& days = G::g_sevenDaysLoginRewardInfo.days;
        const auto day = std::ranges::find(days, G::g_getSevenDaysLoginReward.day, &SevenDaysLoginRewardInfo::day);
        std::string won;
        if (day != days.end())
            for (const Reward& reward : rewardsOf(size_t(day - days.begin()))) won += reward.caption() + ",";
        if (!won.empty()) toast(game_str("seven.login.text40") + won);
        m_hub.reload();
    }
};

}  // namespace

ActivityRows* makeSingleRechargeRows(allActivityDialog& hub) { return make<ScrollViewList>(hub); }
ActivityRows* makeTotalRechargeRows(allActivityDialog& hub) { return make<ChargeTotalList>(hub); }
ActivityRows* makeMoreLoginRows(allActivityDialog& hub) { return make<MoreLoginList>(hub); }
