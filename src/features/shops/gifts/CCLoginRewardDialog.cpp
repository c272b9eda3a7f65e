/*
 * Reads the tiers and the gift from the event's JSON settings, then builds a chest and a claim
 * button for each tier. A chest opens a list of the gift, multiplied by the tier's key. A claim
 * button checks gold and VIP level before it asks the server. The reply contains the multiplier
 * that was granted, and the messages about the received rewards use that number, not the tier's
 * key.
 */
#include "features/shops/gifts/CCLoginRewardDialog.h"

#include "features/activities/Activities.h"
#include "features/shops/vip/CVIPPay.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/goal_rewards.h"
#include "state/presentation.h"
#include "ui/RewardIcon.h"
#include "ui/ScrollPage.h"

using namespace Protocol;

static const Opens<CCLoginRewardDialog> NAMELESS;

// For a thing, `value` tells which one and `count` how many. For other types, `value` is the
// amount, and a `count` other than 0 means that it's given per level of the main building. A value
// of 100 with count 1 at level 20 and a multiplier of 3 gives 100 * 20 * 3 = 6000.
static Reward describeLoginReward(const loginRewardInfo& reward, int64_t multiplier) {
    const int64_t amount =
        Reward::isThing(reward.type) ? reward.count : int64_t(reward.value) * (reward.count ? G::mainLevel() : 1);
    return CCDataTools::getRewardIconPathAndNameAndCount(reward.type, reward.value, amount * multiplier);
}

// Lists the gift in two columns. `key` is the multiplier of the tier, so the amounts are those
// that this tier would give.
class CCLoginRewardList : public Dialog {
public:
    CCLoginRewardList(int key, const std::vector<loginRewardInfo>& rewards) {
        CCSprite* back = addSprite(this, "UI/a/a158.png", {400, 240});
        addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {0, "c52", "", {705, 435}});
        addLabel(this, game_str("loginreward.dialog.text20", key), {400, 420}, Straw, 20);
        // Rounds up to whole rows: five rewards need three rows of 85 points, so 255.
        auto* list = make<ScrollPage>(CCRect{155, 55, 490, 340}, CCSize{0, 85 * float((rewards.size() + 1) / 2)});
        back->addChild(list, 3);
        for (size_t i = 0; i < rewards.size(); ++i) {
            const Reward reward = describeLoginReward(rewards[i], key);
            // Skips a reward that has no name. Its place stays empty, as the positions depend on
            // the index.
            if (reward.name.empty()) continue;
            CCSprite* cell = addSprite(list->page(), "UI/a/a341.png",
                                       {i % 2 ? 280.f : 30.f, list->height() - 85 * float(i / 2) - 80});
            addRewardIcon(cell, reward.icon, middle(cell) - CCPoint{65, 0}, 60);
            addLabel(cell, game_str("dialog.shop.shopItem", reward.name, reward.count), middle(cell) - CCPoint{20, 0},
                     Straw, AlignLeft, 20);
        }
    }
    void OnClick(int) override { removeFromParent(); }
};

CCLoginRewardDialog::CCLoginRewardDialog() {
    static constexpr Frames chests[] = {"c245", "c246", "c247"};
    // Must come first, because the number of tiers decides the background and the positions below.
    parseJSON();
    addSprite(this, "UI/a/a340.png", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {659, 389}}, {this, &CCLoginRewardDialog::menuCloseCallback});
    addLabel(this, game_str("loginreward.dialog.text2"), {400, 370}, Straw, 20);
    addPicture(this, "UI/a/a406.png", {.at = CCPoint{400, 320}, .placeholder = ""});
    addLabel(this, game_str("loginreward.dialog.text1"), {400, 320}, Cream, 18);
    const bool areTwo = m_tiers.size() == 2;
    addPicture(this, areTwo ? "UI/a/a408.png" : "UI/a/a407.png", {.at = CCPoint{400, 200}, .placeholder = ""});
    // There are three chest pictures, so further tiers aren't shown. Two tiers stand at x = 290
    // and 510, three at 245, 400 and 555.
    for (size_t i = 0; i < std::min(m_tiers.size(), std::size(chests)); ++i) {
        const float x = areTwo ? 290 + 220 * float(i) : 245 + 155 * float(i);
        addTextBtn(menu, {int(i), chests[i], "", {x, 240}}, [this, i] { menuLookUpCallback(i); });
        addLabel(this, game_str("loginreward.dialog.text3"), {x, 185}, Straw, 15);
        CCNode* claim = addTextBtn(menu, {int(i) + 3, "c48", "", {x, 150}, Cream}, [this, i] { menuGetCallback(i); });
        getTextBtnLabel(claim)->setString(game_str("loginreward.dialog.text19", m_tiers[i].key));
        addLabel(this, game_str("loginreward.dialog.text21", m_tiers[i].gold), {x, 118}, Yellow, 18);
    }
}
void CCLoginRewardDialog::parseJSON() {
    using Activity::numberAt;
    const Json::Value settings = readJson(G::s_NewLoginActivityInfo.text.str());
    // The map sorts the tiers by the number of their key, whatever their order in the JSON text.
    // The places on screen and the test for the highest tier rely on this.
    std::map<int, loginLimitInfo> tiers;
    Activity::eachMember(jsonField(settings, "limit"), [&](int key, const Json::Value& needs) {
        // A member "2": [1000, 3] becomes a tier with key 2 that needs 1000 gold and VIP level 3.
        tiers[key] = {key, numberAt(needs, 0), numberAt(needs, 1)};
    });
    for (const auto& entry : tiers) m_tiers.push_back(entry.second);
    int best = INT32_MIN;
    Activity::eachMember(jsonField(settings, "reward"), [&](int level, const Json::Value& rewards) {
        // Keeps the gift for the highest level that the player's main building has reached. With
        // gifts for levels 1, 20 and 40 and a building of level 30, the one for 20 remains. If no
        // level fits, m_rewards stays empty, and both buttons refuse.
        if (level > G::mainLevel() || level < best) return;
        best = level;
        m_rewards.clear();
        for (const Json::Value& one : rewards)
            if (one.isArray()) m_rewards.push_back({numberAt(one, 0), numberAt(one, 1), numberAt(one, 2)});
    });
}

void CCLoginRewardDialog::menuLookUpCallback(size_t tier) {
    if (m_rewards.empty()) return refuse("loginreward.dialog.text18");
    addToScene(make<CCLoginRewardList>(m_tiers[tier].key, m_rewards), 55);
}
void CCLoginRewardDialog::menuGetCallback(size_t place) {
    if (m_rewards.empty()) return refuse("loginreward.dialog.text18");
    const loginLimitInfo& tier = m_tiers[place];
    const bool lacksGold = G::charInfo.gold < uint32_t(tier.gold), isHighest = place == 2;
    // If both gold and VIP level are too low, the third tier names the VIP level first, while the
    // lower tiers name the gold. Confirming the VIP message leads to the payment dialog.
    if (G::charInfo.vipLevel < tier.vipLevel && (isHighest || !lacksGold))
        return tell(game_str("loginreward.dialog.text22", tier.vipLevel), Wrapped, 60,
                    [] { addToScene(make<CVIPPay>()); });
    if (lacksGold)
        return tell(game_str(isHighest ? "loginreward.dialog.text14" : "loginreward.dialog.text13"), Wrapped, 60);
    request(Packet_C2S_ActivityDailyRewardDraw{tier.key}, {S_2_C_ACTIVITY_PAY_REWARD_APPSTORE_INFO},
            &CCLoginRewardDialog::showLoadRewardInfo, Quietly);
}
void CCLoginRewardDialog::showLoadRewardInfo() {
    const auto multiplier = int32_t(G::s_NewLoginInfo.multiplier);
    // Without a positive multiplier nothing was granted, so the dialog stays open and shows no
    // rewards.
    if (multiplier <= 0) return;
    for (const loginRewardInfo& one : m_rewards)
        if (const Reward reward = describeLoginReward(one, multiplier); !reward.name.empty())
            toast(game_str("loginreward.dialog.text17", reward.name, reward.count));
    removeFromParent();
}
