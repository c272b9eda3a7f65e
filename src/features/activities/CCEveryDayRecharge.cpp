#include "features/activities/CCEveryDayRecharge.h"

#include "features/activities/Activities.h"
#include "features/recharge/CCRechargeManage.h"
#include "net/messages/events.h"
#include "net/messages/hub_events.h"
#include "state/activities.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/CCOKDialog.h"
#include "ui/keepText.h"
#include "ui/RewardIcon.h"

using namespace Protocol;

static const Opens<CCEveryDayRecharge> NAMELESS;

CCEveryDayRecharge::CCEveryDayRecharge() {
    buildWith({"UI/a/a592.png", "UI/a/a605.png", "UI/a/a606.png", "UI/a/a554.png"}, {this, &CCEveryDayRecharge::init});
}
int CCEveryDayRecharge::getRewardState() { return G::g_activityEveryDayRechargeStatusInfo.value & 3; }
void CCEveryDayRecharge::recharge() { CCRechargeManage::recharge(); }

void CCEveryDayRecharge::init() {
    CCSprite* panel = addSprite(this, "UI/a/a592.png", {400, 240});
    const CCPoint half = middle(panel);
    addSprite(panel, "UI/a/a605.png", {}, BottomLeft);
    addSprite(panel, "UI/a/a606.png", {510, 207});
    m_value = addMultiLineLabel(addSpriteFrame(panel, "d939.png", {500, 390}), "", {300, 31}, {260, 30}, Yellow,
                                AlignLeft, 30);
    addLabel(panel, game_str("every.day.recharge.text1"), {half.x, 2 * half.y - 20}, Amber, 24);
    CCMenu* menu = add(panel, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c52", "", half + CCPoint{350, 200}}, {this, &CCEveryDayRecharge::menuCloseCallback});
    addTextBtn(menu, {0, "c235", "every.day.recharge.text2", {365, 45}, Sand}, [] { recharge(); });
    m_claim = addTextBtn(menu, {1, {"c235", 3}, "every.day.recharge.text3", {645, 45}, Sand}, [this] { claim(); });
    const auto isOpen = [] { return getRewardState() != Claimed; };
    keepEnabled(m_claim, isOpen);
    keepText(getTextBtnLabel(m_claim),
             [isOpen] { return game_str(isOpen() ? "every.day.recharge.text3" : "every.day.recharge.text5"); });

    const uint32_t type = G::g_activityEveryDayRechargeInfo.type;
    G::activityInfo.type = UINT32_MAX;
    when([type] { return G::activityInfo.type == type; }, &CCEveryDayRecharge::showRewardInfo);
    send(Packet_C2S_ActivityInfo{type});
}

void CCEveryDayRecharge::showRewardInfo() {
    const Json::Value details = readJson(G::activityInfo.text.str());
    m_rewards = Activity::readRewards(jsonField(details, "reward"), [](int type, int first, int second) {
        const bool isAmount = CCDataTools::isNeedMultiply(type);
        return CCDataTools::getRewardIconPathAndNameAndCount(type, first,
                                                             !isAmount     ? second
                                                             : second == 1 ? Activity::timesLevel(first)
                                                                           : first);
    });
    for (int i = 0; const Reward& reward : m_rewards) {
        const CCPoint at{float(305 + 100 * (i % 5)), float(m_rewards.size() <= 5 ? 230 : 290 - 120 * (i / 5))};
        CCSprite* slot = addSprite(this, "UI/a/a554.png", at);
        addRewardIcon(slot, reward.icon, middle(slot));
        addLabel(slot, reward.count > 1 ? reward.caption() : reward.name, {middle(slot).x, -18}, Sand, 15);
        ++i;
    }
    m_value->setString(game_str("every.day.recharge.text7", jsonNumber(jsonField(details, "value"))));
}

void CCEveryDayRecharge::claim() {
    if (getRewardState() == Unpaid) ask([] { recharge(); })->setStr(game_str("every.day.recharge.text4"));
    if (getRewardState() != Claimable) return;
    const auto claimed = [this] {
        for (const Reward& reward : m_rewards) toast(game_str("every.day.recharge.text6") + reward.caption());
    };
    request(Packet_C2S_GetRechargeReward(), {S_2_C_GET_RECHARGE_REWARD}, claimed, Quietly);
}
