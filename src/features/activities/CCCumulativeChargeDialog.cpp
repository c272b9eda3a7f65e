/*
 * Shows an event that rewards the player for each day with a recharge: a box for each day, a
 * progress bar, and a strip with the rewards of the chosen day. `readDetails` turns the event's
 * text into `m_days`, and the boxes refer to these days by index. The states of the boxes come
 * from the bits of `G::g_activityContunityPay.status`. Presses arrive in `OnClick`, which either
 * chooses a day or claims its reward, and `OnTick` closes the dialog when the event is over.
 */
#include "features/activities/CCCumulativeChargeDialog.h"

#include "config/numberedKey.h"
#include "features/activities/Activities.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/newDay.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/eachChange.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CCCumulativeChargeDialog> NAMELESS{[] { CCCumulativeChargeDialog::addDialogToScene(); }};

namespace {

constexpr ccColor3B PaleYellow{251, 255, 160};

// An end time of 0 means that the details haven't arrived yet.
bool areDetailsThere() { return G::s_activityContunityPayInfo.endTime != 0; }

class CCCumulativeChargeRewardView : public CCDialogViewUiExt {
public:
    explicit CCCumulativeChargeRewardView(std::string rewards) : m_rewardStr(std::move(rewards)) {}

private:
    // Each entry takes 100 units, so the first three are at 135, 235 and 335. An empty entry keeps
    // its place but gets no frame.
    CCSize OnInit() override {
        float length = 0;
        for (const std::string& entry : CCDataTools::mySplitStr(m_rewardStr, ",")) {
            if (!entry.empty()) createItem({135 + length, -40}, entry);
            length += 100;
        }
        return {length, 0};
    }
    void createItem(CCPoint at, const std::string& entry) {
        CCSprite* frame = addSpriteFrame(m_content, "c51.png", at);
        const auto reward = Reward::read(entry);
        // The frame is already there at this point, so an entry that can't be read appears as an
        // empty frame.
        if (!reward) return;
        addPicture(frame, reward->icon, {.size = {60, 60}, .placeholder = ""});
        addLabel(frame, reward->caption(), {45, 20}, White, 14);
    }

    const std::string m_rewardStr;
};

}  // namespace

CCCumulativeChargeDialog::CCCumulativeChargeDialog() {
    readDetails();
    send(Packet_C2S_ActivityDailyRechargeInfo());
    if (areDetailsThere()) return;
    // The game requests the details when the server announces the event. They may be late or lost, so request them
    // again.
    send(Packet_C2S_ActivityInfo{Activity::ContinuousRecharge});
    // The details must be read before the refresh, because the boxes and the strip are built from
    // `m_days`.
    when(areDetailsThere, [this] { readDetails(), Refresh(); });
}
void CCCumulativeChargeDialog::readDetails() {
    const Json::Value details = readJson(G::s_activityContunityPayInfo.text.str());
    m_days.clear();
    m_money = jsonNumber(jsonField(details, "money"));
    m_sReward = jsonText(jsonField(details, "s_reward"));
    Activity::eachMember(jsonField(details, "rewards"), [this](int key, const Json::Value& rewards) {
        // The day is added before its rewards are checked, so a day without a valid list keeps its
        // place, with an empty text. The reference is valid only until the next `emplace_back`, so
        // the text is completed within this call.
        std::string& text = m_days.emplace_back(key, "").second;
        if (!rewards.isArray()) return;
        // Joins the rewards with commas, the form that the strip splits again: ["1x500", "6x16x1"]
        // becomes "1x500,6x16x1".
        for (Json::ArrayIndex i = 0; i < rewards.size(); ++i) text += (i ? "," : "") + jsonText(rewards[i]);
    });
}

// The status packs two things: the low 8 bits count the paid days, and the bits from 16 up mark
// the claimed ones. For example, 0x00010003 means 3 paid days with the first one claimed. Index 0
// is then `Claimed`, 1 and 2 are `Claimable`, and 3 is `Unpaid`.
int CCCumulativeChargeDialog::getPayDays() { return G::g_activityContunityPay.status & 0xff; }
CCCumulativeChargeDialog::State CCCumulativeChargeDialog::getRewardState(int index) {
    if (index >= getPayDays()) return Unpaid;
    return Activity::hasBit(G::g_activityContunityPay.status, 16 + index) ? Claimed : Claimable;
}

void CCCumulativeChargeDialog::OnInit() {
    await(
        {S_2_C_ACTIVITY_DAILY_RECHARGE_INFO}, [this] { Refresh(); }, EachTime);
    const auto counted = [] { return std::pair(G::accinfo.rechargeTotal, countedDay()); };
    // The recharge data is requested again when the player's recharge total or the day changes.
    // The reply then refreshes the dialog through the `await` above.
    eachChange(this, counted, [] { send(Packet_C2S_ActivityDailyRechargeInfo()); });
    CCSprite* panel = addSprite(this, "UI/a/a413.png", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addHeader(panel);
    addTextBtn(menu, {CloseTag, "c52", "", {755, 448}});
    addTextBtn(menu, {RechargeTag, "c235", "continue.charge.text30", {650, 320}, PaleYellow, 16});
    addDays(panel, menu);
}
void CCCumulativeChargeDialog::addHeader(CCSprite* panel) {
    const auto [width, height] = panel->getContentSize();
    addLabel(panel, game_str("continue.charge.text1"), {width / 2, height - 20}, PaleYellow, 20);
    addSprite(panel, "UI/a/a788.png", {width / 2, 325});
    addSprite(panel, "UI/a/a727.png", {10, height - 50});
    addSprite(panel, "UI/a/a727.png", {width - 10, height - 50});
    addSprite(panel, "UI/a/a793_1.png", {-28, height - 178});
    addSprite(panel, "UI/a/a793_2.png", {width + 28, height - 178});
    addSprite(panel, "UI/a/a798.png", {95, 360});
    addSprite(panel, "UI/a/a792.png", {425, 300});
    CCSprite* frame = addSprite(panel, "UI/a/a799.png", {225, 330});
    if (const auto reward = Reward::read(m_sReward)) {
        CCSprite* icon = addPicture(frame, reward->icon,
                                    {.size = {85, 85}, .at = middle(frame) + CCPoint{0, 10}, .placeholder = ""});
        // The label is a child of the icon and is scaled with it. Dividing by the scale cancels
        // this: at a scale of 0.5, size 40 appears as 20.
        addLabel(icon, reward->caption(), {30, 10}, White, 20 / icon->getScaleX());
    }
    addLabel(panel, game_str("continue.charge.text2"), {650, 380}, PaleYellow, AlignLeft, 20);
    // The text is only a placeholder until `OnTick` sets the remaining time.
    m_timeLabel = addLabel(panel, "00:00:00", {810, 380}, {9, 248, 0}, AlignLeft, 20);
    // Before the details arrive, `m_money` isn't known, so the sentence with the amount is left
    // out.
    if (areDetailsThere())
        addMultiLineLabel(panel, game_str("continue.charge.text3", m_money), {350, 0}, {300, 370}, PaleYellow,
                          AlignLeft, 15, TopLeft);
    addMultiLineLabel(panel, game_str("continue.charge.text32"), {350, 0}, {330, 350}, Red, AlignLeft, 15, TopLeft);
    addLabel(panel, game_str("continue.charge.text4"), {650, 300}, {255, 154, 10}, AlignLeft, 20);
    addLabel(panel, game_str("continue.charge.text5", G::g_activityDailyRechargeInfo.rechargeAmount), {785, 300},
             {255, 228, 0}, AlignLeft, 20);
}
void CCCumulativeChargeDialog::addDays(CCSprite* panel, CCMenu* menu) {
    const float centre = middle(panel).x;
    // The boxes have one gap fewer than there are days. At least 1 is kept, because `gaps` is a
    // divisor below and there may be no days or just one.
    const int days = int(m_days.size()), gaps = std::max(days - 1, 1);
    addSprite(panel, "UI/a/a789.png", {centre, 135});
    CCSprite* plaque = addSprite(panel, "UI/a/a791.png", {210, 240});
    CCSprite* caption = addSpriteFrame(plaque, "d1005.png", middle(plaque));
    constexpr float digitWidth = 12;
    const std::string digits = days ? to_str(days) : "";
    // Centres the digits around x = 105: for "12" they are at 99 and 111. The picture for the
    // digit 0 has the number 10.
    for (size_t i = 0; i < digits.size(); ++i)
        addSpriteFrame(caption, numberedKey("d873_%02d.png", digits[i] == '0' ? 10 : digits[i] - '0'),
                       {105 + digitWidth * (float(i) - float(digits.size() - 1) / 2), middle(caption).y});
    CCSprite* track = addSpriteFrame(panel, "b27.png", {centre, 180});
    // The bar is anchored near its left end, so scaling makes it grow to the right. With 7 days
    // and 3 of them paid, the scale is 3 / 6 = 0.5. `std::min` keeps it at 1 when all 7 are paid.
    addSpriteFrame(track, "b28.png", {3, middle(track).y}, {0.012f, 0.5f})
        ->setScale(float(std::min(getPayDays(), gaps)) / float(gaps), 1);
    // Spreads the boxes evenly from x = 135. For 7 days the step is 528 / 6 = 88, so the last box
    // is at 663.
    for (int i = 0; i < days; ++i) createBoxItem(menu, {float(135 + 528 / gaps * i), 200}, i);
    addSprite(panel, "UI/a/a790.png", {centre, 58});
}
void CCCumulativeChargeDialog::createBoxItem(CCMenu* menu, CCPoint at, int index) {
    static constexpr std::pair<const char*, ccColor3B> looks[] = {
        {"c337_2.png", White}, {"c337_1.png", Green}, {"c337_3.png", {181, 179, 182}}};
    const State state = getRewardState(index);
    // The pictures have to stay in the order of the `State` values, starting with `Claimed`.
    const auto& [picture, color] = looks[state - Claimed];
    CCMenuItem* box = withIcon(addTextBtn(menu, {FirstBox + index, {"d1004.png", "d1004.png"}, "", at}), picture);
    std::string text = state == Claimed ? game_str("continue.charge.text6") : "";
    // A box that isn't claimed shows the text of its day. These texts start at number 7, so index
    // 0 uses "continue.charge.text7".
    if (text.empty()) text = game_str(numberedKey("continue.charge.text%d", index + 7));
    addPlate(box, "d1003.png", {middle(box).x, -20}, text, color, 16);
}
void CCCumulativeChargeDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    // Without days there is nothing to index, so the strip gets an empty text.
    auto* strip = make<CCCumulativeChargeRewardView>(m_days.empty() ? "" : m_days[m_chosen].second);
    views.push_back({strip, {110, 40}, {580, 80}, 0, CCScrollView::Horizontal, false});
}

void CCCumulativeChargeDialog::OnTick() {
    // A status with all bits set closes the dialog. It is tested first, so that this also works
    // while the details are still awaited.
    if (int32_t(G::g_activityContunityPay.status) == -1) return Close();
    if (!areDetailsThere()) return;
    // The end time is read as unsigned, so a value with the top bit set counts as a late time and
    // not as a negative one.
    const int64_t left = uint32_t(G::s_activityContunityPayInfo.endTime) - CCDataUitls::serverTime();
    if (left <= 0) return Close();
    m_timeLabel->setString(CCDataUitls::getTimeDayStr(int32_t(left)));
}

void CCCumulativeChargeDialog::OnClick(int tag) {
    if (tag == CloseTag) return Close();
    if (tag == RechargeTag) {
        // Without a HUD in the running scene the press does nothing, and the dialog stays open.
        if (auto* hud = CCGamePublicWidget::ofRunningScene()) Openers::menuChargeCallback(*hud), Close();
        return;
    }
    const int index = tag - FirstBox;
    if (index >= MostBoxes) return;
    if (getRewardState(index) != Claimable) {
        // A box that can't be claimed only shows its rewards in the strip. The refresh is skipped
        // if that day was already chosen.
        if (std::exchange(m_chosen, size_t(index)) != size_t(index)) Refresh();
    } else {
        m_chosen = size_t(index);
        // The message carries the day's key from the event's text, not its index. The callback
        // keeps a copy of the index, because the player may choose another day before the answer
        // arrives.
        request(
            Packet_C2S_ActivityDailyRechargeDrawReward{m_days[m_chosen].first},
            {S_2_C_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD}, [this, day = m_chosen] { claimed(day); }, Quietly);
    }
}

void CCCumulativeChargeDialog::claimed(size_t day) {
    Refresh();
    // The last day also brings the special reward, so its text is appended: with 7 days, this
    // applies to index 6. Each reward then gets its own toast.
    const std::string won = m_days[day].second + (day + 1 == m_days.size() ? "," + m_sReward : "");
    for (const Reward& reward : Reward::readAll(won)) toast(game_str("continue.charge.text31", reward.caption()));
}
