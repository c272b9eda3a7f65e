#include "features/rewards/CCSignInDialog.h"

#include <algorithm>

#include "features/rewards/CCSignInScrollView.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/login_rewards.h"
#include "state/newDay.h"
#include "state/presentation.h"
#include "ui/CCOKDialog.h"
#include "ui/disableUntilAnswered.h"
#include "ui/eachChange.h"
#include "ui/NumberTexts.h"

using namespace Protocol;

static const Opens<CCSignInDialog> NAMELESS;

static bool hasDay(uint32_t days, size_t day) { return day < 32 && days >> day & 1; }

CCSignInDialog::CCSignInDialog() {
    buildWith({"UI/a/a607.png", "UI/a/a608.png", "UI/a/a554_2.png", "UI/a/a554_1.png"}, {this, &CCSignInDialog::init});
}
void CCSignInDialog::init() {
    CCSprite* panel = addSprite(this, "UI/a/a607.png", {400, 240});
    const CCPoint half = middle(panel);
    addSprite(panel, "UI/a/a608.png", half);
    m_title = addLabel(panel, "", {half.x, 2 * half.y - 20}, Amber, 24);
    m_signedDays = addLabel(panel, "", {half.x, 2 * half.y - 60}, {255, 254, 179}, 20);

    CCMenu* menu = add(panel, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c52", "", half + CCPoint{350, 200}}, {this, &CCSignInDialog::menuCloseCallback});
    const auto addSignButton = [&](int days, const char* caption, float x) {
        constexpr Frames frames{"c48_1.png", "c48_2.png", "c47_3.png"};
        CCMenuItem* button = addTextBtn(menu, {days, frames, caption, {half.x + x, 40}, {254, 255, 175}, 20});
        button->setEnabled(false);
        return button;
    };
    m_signButton = addSignButton(Packet_C2S_ActivitySignIn::Today, "sign.in.activity.text3", -90);
    m_makeUpButton = addSignButton(Packet_C2S_ActivitySignIn::MissedDays, "", 90);
    eachChange(this, countedDay, [this] { load(Quietly); });
    load(WithIndicator);
}

void CCSignInDialog::load(Waiting how) {
    request(Packet_C2S_LoadActivitySignInfo(), {S_2_C_LOAD_ACTIVITY_SIGN_INFO}, &CCSignInDialog::loadInfo, how);
}
void CCSignInDialog::loadInfo() {
    showMonth();
    if (!getCurMonthSignInfo().empty()) return;
    // The game loads the rewards when the server announces the event. Request them again if those of this month are
    // missing.
    send(Packet_C2S_ActivityInfo{Activity::SignIn});
    when([] { return !getCurMonthSignInfo().empty(); }, &CCSignInDialog::showMonth, Quietly);
}
void CCSignInDialog::showMonth() {
    m_title->setString(game_str("sign.in.activity.text1", G::g_loadActivitySignInfo.month));
    discard(m_calendar);
    m_calendar = addList(make<CCSignInScrollView>(), {40, 92}, {800, 300}, 10);
    showDays();
}
void CCSignInDialog::showDays() {
    const auto& month = G::g_loadActivitySignInfo;
    const int signedDays = getHaveSignInDays();
    const bool isTodayOpen = month.today != month.lastSignedDay;
    m_makeUpDays = std::clamp(int(month.today) - signedDays - isTodayOpen, 0, std::max(0, G::g_activitySignInSginDay));

    m_signedDays->setString(game_str("sign.in.activity.text2", signedDays));
    m_signButton->setEnabled(isTodayOpen);
    getTextBtnLabel(m_makeUpButton)->setString(game_str("sign.in.activity.text4", m_makeUpDays));
    m_makeUpButton->setEnabled(m_makeUpDays > 0);
    m_calendar->setOffset(signedDays);
}

std::vector<std::vector<int32_t>> CCSignInDialog::getCurMonthSignInfo() {
    const auto& month = G::g_loadActivitySignInfo;
    const std::string key = to_str(month.year) + twoDigits(month.month);
    const auto found = G::g_signInActivityRewardInfo.find(key);
    return found == G::g_signInActivityRewardInfo.end() ? std::vector<std::vector<int32_t>>() : found->second;
}
bool CCSignInDialog::isSigned(size_t day) { return hasDay(G::g_loadActivitySignInfo.signedDays, day); }
int CCSignInDialog::getHaveSignInDays() {
    int signedDays = 0;
    for (size_t day = 0; day < getCurMonthSignInfo().size(); ++day) signedDays += isSigned(day);
    return signedDays;
}

void CCSignInDialog::OnClick(int days) {
    if (days == Packet_C2S_ActivitySignIn::Today) return sign(Packet_C2S_ActivitySignIn::Today);
    if (G::charInfo.vipLevel < G::g_activitySignInNeedLvl)
        return toast(game_str("sign.in.activity.text10", G::g_activitySignInNeedLvl));
    const auto price = [this] { return int64_t(m_makeUpDays) * G::g_activitySignInNeedGold; };
    ask({this, &CCSignInDialog::onOk})
        ->setStr(game_str("sign.in.activity.text5", price(), m_makeUpDays))
        ->whilePriced(price, [this, days] { OnClick(days); });
}
void CCSignInDialog::onOk() {
    if (G::charInfo.gold < int64_t(m_makeUpDays) * G::g_activitySignInNeedGold) return refuse("sign.in.activity.text9");
    sign(Packet_C2S_ActivitySignIn::MissedDays);
}
void CCSignInDialog::sign(uint8_t days) {
    request(Packet_C2S_ActivitySignIn{days}, {S_2_C_ACTIVITY_SIGN_IN}, &CCSignInDialog::waitSignIn, Quietly);
    // If the answer gets lost, load the days again. Otherwise the dialog could still offer days that are signed.
    whenLost(S_2_C_ACTIVITY_SIGN_IN, [this] { load(WithIndicator); });
    disableUntilAnswered(days == Packet_C2S_ActivitySignIn::Today ? m_signButton : m_makeUpButton,
                         S_2_C_ACTIVITY_SIGN_IN);
}

void CCSignInDialog::waitSignIn() {
    auto& month = G::g_loadActivitySignInfo;
    const bool isRefused = G::g_activitySignIn.result == Packet_S2C_ActivitySignIn::Refused;
    toast(game_str(isRefused ? "sign.in.activity.text8" : "sign.in.activity.text6"));
    // Mark today as signed only if the server's list of days contains it. Buying missed days may leave today
    // unsigned. And a refusal may mean that an earlier request has already signed today.
    if (hasDay(G::g_activitySignIn.signedDays, month.today - 1)) month.lastSignedDay = month.today;

    const uint32_t gained = G::g_activitySignIn.signedDays & ~month.signedDays;
    const auto rewards = getCurMonthSignInfo();
    for (size_t day = 0; day < rewards.size(); ++day) {
        if (!hasDay(gained, day)) continue;
        Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(rewards[day][0], rewards[day][1]);
        if (G::charInfo.vipLevel >= rewards[day][2]) reward.count *= 2;
        toast(game_str("sign.in.activity.text7") + reward.caption());
        m_calendar->setHaveSign(day);
    }
    month.signedDays = G::g_activitySignIn.signedDays;
    showDays();
}
