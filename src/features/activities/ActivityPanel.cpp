/*
 * Builds the backgrounds of event panels from shared pieces: a frame with a banner, and a box
 * inside it for the content. The functions at the end each create an `ActivityPanel`, take the
 * times and amounts from the global record of their event, and add the period, the rules and the
 * column titles. A panel with a countdown calls `addCountdown` once and then passes the remaining
 * time to `showRemainTime`.
 */
#include "features/activities/ActivityPanel.h"

#include "net/messages/activities.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/hub_events.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"
#include "ui/NumberTexts.h"
#include "web/CCReourceManager.h"

ActivityPanel::ActivityPanel(const char* banner, const char* box, float bannerY) {
    m_frame = addSized(this, "UI/a/a518.png", {512, 392}, {480, 222});
    add(m_frame, CCReourceManager::spriteWithFile(banner), {255, bannerY});
    // The box is a child of the frame, so positions in it count from the box's corner, not from
    // the frame's.
    m_box = addSized(m_frame, box, {502, 217}, {255, 110});
}
void ActivityPanel::addColumns(const Columns& keys) {
    constexpr float places[] = {70, 230, 430};
    for (size_t i = 0; i < keys.size(); ++i) addLabel(m_box, game_str(keys[i]), {places[i], 205}, Heading, 18);
}
void ActivityPanel::addPeriod(const char* key, float x, int64_t start, int64_t end) {
    const Piece pieces[] = {{game_str(key), Amber},
                            {CCDataUitls::getTimeYearStr(int32_t(start)), Sand},
                            {game_str("allactivity.to"), Sand},
                            {CCDataUitls::getTimeYearStr(int32_t(end)), Sand}};
    // Each piece starts where the one before it ends, so the line has no gaps or overlaps in any
    // language. If the caption starts at 2 and is 90 wide, the start time is placed at 92.
    for (const auto& [text, color] : pieces)
        x += addLabel(m_frame, text, {x, 280}, color, AlignLeft, 18)->getContentSize().width;
}
// The rules start to the right of their caption and wrap at a width of 380. They hang from their
// top edge, so longer texts grow downwards.
float ActivityPanel::addRules(const char* key, float x) {
    const float width = addLabel(m_frame, game_str("allactivity.chargecontent"), {x, 260}, Amber, AlignLeft, 18)
                            ->getContentSize()
                            .width;
    addMultiLineLabel(m_frame, game_str(key), {380, 0}, {x + width, 272}, Sand, AlignLeft, 18, TopLeft);
    return width;
}

// Must run before `showRemainTime`, which uses both labels without a test for null.
void ActivityPanel::addCountdown(CCNode* parent, CCPoint daysAt, CCPoint clockAt, float size) {
    m_clock = addNumber(parent, clockAt, Middle, Cyan);
    m_clock->setScale(1.2f);
    m_days = addLabel(parent, " ", daysAt, Cyan, size);
}
void ActivityPanel::showRemainTime(int64_t seconds) {
    for (CCNode* label : {static_cast<CCNode*>(m_clock), static_cast<CCNode*>(m_days)}) label->setVisible(seconds > 0);
    // Labels are set only when the second has changed, so this can be called in each frame. The
    // first call always passes, because `m_shownSeconds` starts at -1. For 90061 seconds, the
    // clock gets 3661 and the other label shows 1 day.
    if (seconds <= 0 || std::exchange(m_shownSeconds, seconds) == seconds) return;
    m_clock->setString(clockText(seconds % 86400));
    m_days->setString(game_str("allactivity.remainTime") + to_str(seconds / 86400) + game_str("allactivity.day"));
}

CCNode* makeSingleRechargePanel() {
    const auto& event = G::chargeRewardLoadByOne;
    auto* panel = make<ActivityPanel>();
    panel->addPeriod("allactivity.chargetime", 2, event.startTime, event.endTime);
    panel->addRules("chargerewardbyone.activity_msg", 2);
    panel->addColumns(ActivityPanel::RewardColumns);
    return panel;
}
CCNode* makeTotalRechargePanel() {
    const auto& event = G::chargeRewardLoad;
    auto* panel = make<ActivityPanel>();
    panel->addPeriod("allactivity.chargetime", 0, event.startTime, event.endTime);
    // Half the width of the rules' caption shifts the lines below, so they move along with the
    // length of the translated caption.
    const float indent = panel->addRules("chargereward.activity_msg", 0) / 2;
    const auto addLine = [&](const std::string& text, float x, ccColor3B color) {
        panel->addMultiLineLabel(panel->m_frame, text, {380, 20}, {indent + x, 230}, color, AlignLeft);
    };
    addLine(game_str("chargereward.allreadyCharge", event.totalGold), 140, Yellow);
    if (event.resets > 0) addLine(game_str("chargereward.resetStr"), 455, Red);
    panel->addColumns(ActivityPanel::RewardColumns);
    return panel;
}
CCNode* makeMoreLoginPanel() {
    const auto& event = G::s_activityMoreDayLoginRewardInfo;
    auto* panel = make<ActivityPanel>("UI/a/a823.png");
    panel->addPeriod("more.login.reward.text01", 0, event.startTime, event.endTime);
    panel->addLabel(panel->m_frame, game_str("more.login.reward.text02"), {0, 250}, Amber, AlignLeft, 18);
    panel->addColumns({"more.login.reward.text03", "more.login.reward.text04", "more.login.reward.text05"});
    return panel;
}
