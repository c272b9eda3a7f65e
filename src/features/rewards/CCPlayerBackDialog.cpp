#include "features/rewards/CCPlayerBackDialog.h"

#include "config/lookups/activities.h"
#include "net/messages/events.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/goal_rewards.h"
#include "state/presentation.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Lists.h"

using namespace Protocol;

namespace {

constexpr int CloseBackDialog = 1, FirstBackDay = 1000;
constexpr ccColor3B BackPale{251, 255, 160}, BackGreen{9, 248, 0};

bool isBackDayReached(int days) { return days <= G::s_backActivityDaysInfo.reachedDays; }
bool isBackDayDrawn(int days) { return std::ranges::count(G::s_backActivityDaysInfo.drawnDays, days); }
Packet_S2C_BackActivityEventInfo::Event* findBackEvent(uint32_t ident) {
    auto& events = G::s_backActivityEventInfo.events;
    const auto found = std::ranges::find(events, ident, &Packet_S2C_BackActivityEventInfo::Event::ident);
    return found == events.end() ? nullptr : &*found;
}

class CCPlayerBackRewardView : public CCDialogViewUiExt {
public:
private:
    CCSize OnInit() override {
        auto* menu = keptInView(add(m_content, make<MyMenu>(), {}, 50), this);
        float height = 0;
        for (const CCXMLData& item : CCDataTools::getBackActivityItems()) {
            if (G::mainLevel() < item.number("needLevel")) continue;
            const auto* event = findBackEvent(uint32_t(item.number("ident")));
            const int progress = event ? int(event->progress) : 0;
            const bool isDone = event && progress >= item.number("total"), isDrawn = event && event->drawn;
            const float y = 85 - height;
            CCSprite* row = addSprite(m_content, isDrawn ? "UI/a/a796_1.png" : "UI/a/a796_2.png", {380, y});
            addLabel(row, item.text("name"), {420, middle(row).y}, {255, 192, 47}, AlignLeft, 18);
            addLabel(row, to_str(progress) + "/" + item.text("total"), {770, middle(row).y}, BackPale, AlignLeft, 20);
            const char* caption = isDone && isDrawn ? "oldplayer.back.text2" : "dialog.mail.text10";
            addTextBtn(menu,
                       {item.number("ident"), {"c48_1.png", "c48_2.png", "c47_3.png"}, caption, {630, y}, BackPale})
                ->setEnabled(isDone && !isDrawn);
            height += 65;
        }
        return {0, height};
    }
    // Skips the check of `CCDialogViewUiExt` whether the touch is in view. `keptInView` already makes the menu ignore
    // touches beside the list.
    void menuBtnCallback(CCObject* sender) override { Widgets::menuBtnCallback(sender); }
    void OnClick(int ident) override {
        request(Packet_C2S_BackActivityDrawEventReward{uint32_t(ident)}, {S_2_C_BACK_ACTIVITY_DRAW_EVENT_REWARD});
    }
};

}  // namespace

static const Opens<CCPlayerBackDialog> NAMELESS{[] { CCPlayerBackDialog::addDialogToScene(); }};

CCPlayerBackDialog::CCPlayerBackDialog() { send(Packet_C2S_BackActivityInfo()); }

void CCPlayerBackDialog::OnInit() {
    AddCmdIdObserver({S_2_C_BACK_ACTIVITY_DRAW_EVENT_REWARD, S_2_C_BACK_ACTIVITY_DRAW_DAYS_REWARD,
                      S_2_C_BACK_ACTIVITY_DAYS_INFO, S_2_C_BACK_ACTIVITY_EVENT_INFO});
    CCSprite* back = addSprite(this, "UI/a/a794.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    CCMenu* menu = add(back, make<MyMenuNotPass>(), {}, 50);
    CCSprite* title = addSprite(back, "UI/a/a793_3.png", {width / 2, height - 10});
    addSpriteFrame(title, "d1007.png", middle(title) + CCPoint{0, 5});
    addSprite(back, "UI/a/a793_1.png", {-28, height - 178});
    addSprite(back, "UI/a/a793_2.png", {width + 28, height - 178});
    CCSprite* time = addSprite(back, "UI/a/a795.png", {width / 2, height - 50});
    addLabel(time, game_str("cropsBattlesGift.text8"), {550, middle(time).y}, {255, 228, 0}, AlignLeft, 20);
    m_leftTimeLabel = addLabel(time, "", {700, middle(time).y}, BackGreen, AlignLeft, 20);
    addSprite(back, "UI/a/a797.png", {width / 2, 65});
    CCSprite* track = addSpriteFrame(back, "b27.png", {width / 2, 75});
    CCSprite* fill = addSpriteFrame(track, "b28.png", {12, middle(track).y}, {0.012f, 0.5f});
    addTextBtn(menu, {CloseBackDialog, "c52", "", {width - 10, height - 10}});

    const std::vector<CCXMLData> rows = CCDataTools::getBackActivityCheckin();
    const int gaps = std::max(1, int(rows.size()) - 1);
    int place = 0, reached = 0;
    for (const CCXMLData& row : rows) {
        reached += isBackDayReached(row.number("days"));
        createBoxItem(menu, {float(80 + 510 / gaps * place++), 75}, row.number("days"));
    }
    if (!rows.empty()) fill->setScaleX(std::min(1.f, float(reached) / float(gaps)));
}
void CCPlayerBackDialog::createBoxItem(CCMenu* menu, CCPoint at, int days) {
    const bool isReached = isBackDayReached(days), isDrawn = isBackDayDrawn(days);
    CCNode* box = addTextBtn(menu, {FirstBackDay + days, {"d634.png", "d634.png"}, "", at});
    box->setScale(0.9f);
    addSpriteFrame(box, !isReached ? "d632_1.png" : isDrawn ? "d633.png" : "d632.png", middle(box));
    const ccColor3B color = !isReached ? ccColor3B{181, 179, 182} : isDrawn ? BackPale : BackGreen;
    addPlate(box, "d1003.png", {middle(box).x, -15}, game_str("oldplayer.back.text1", days), color, 16);
}
void CCPlayerBackDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({.view = make<CCPlayerBackRewardView>(),
                     .at = {73, 155},
                     .size = {650, 218},
                     .fromTop = !m_scrolled,
                     .offset = m_scrolled.value_or(CCPointZero)});
}
void CCPlayerBackDialog::redraw() {
    if (const CCDialogViewUiExt* list = viewOf(0)) m_scrolled = list->getContentOffset();
    Refresh();
}

void CCPlayerBackDialog::OnTick() {
    const int64_t left = int32_t(G::s_backActivityEventInfo.endTime) - CCDataUitls::serverTime();
    if (left <= 0) return Close();
    m_leftTimeLabel->setString(CCDataUitls::getTimeDayStr(int32_t(left)));
}

void CCPlayerBackDialog::OnClick(int tag) {
    if (tag == CloseBackDialog) return Close();
    const int days = tag - FirstBackDay;
    if (days >= 0 && isBackDayReached(days) && !isBackDayDrawn(days))
        request(Packet_C2S_BackActivityDrawDaysReward{days}, {S_2_C_BACK_ACTIVITY_DRAW_DAYS_REWARD});
}
bool CCPlayerBackDialog::OnCmdIdObserverImmediately(int id) {
    if (id == S_2_C_BACK_ACTIVITY_DRAW_DAYS_REWARD)
        dayDrawn();
    else if (id == S_2_C_BACK_ACTIVITY_DRAW_EVENT_REWARD)
        eventDrawn();
    else
        redraw();
    return true;
}
void CCPlayerBackDialog::dayDrawn() {
    const int days = G::s_backActivityDrawDaysReward.days;
    const CCXMLData row = CCDataTools::getBackActivityCheckinInfoByDays(days);
    if (!row) return;
    G::s_backActivityDaysInfo.drawnDays.push_back(days);
    showRewardStr(row);
    redraw();
}
void CCPlayerBackDialog::eventDrawn() {
    const uint32_t ident = G::s_backActivityDrawEventReward.ident;
    const CCXMLData row = CCDataTools::getBackActivityItemsInfoById(int(ident));
    if (!row) return;
    auto* event = findBackEvent(ident);
    if (!event) event = &G::s_backActivityEventInfo.events.emplace_back();
    *event = {ident, uint32_t(row.number("total")), 1};
    showRewardStr(row);
    redraw();
}
void CCPlayerBackDialog::showRewardStr(const CCXMLData& row) {
    for (const CCXMLData& reward : row.children("Reward"))
        toast(game_str("continue.charge.text31", Reward::of(reward).caption()));
}
