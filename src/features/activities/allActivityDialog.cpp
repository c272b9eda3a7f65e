#include "features/activities/allActivityDialog.h"

#include "app/DebugLog.h"
#include "engine/Clock.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/ActivityRows.h"
#include "net/messages/character.h"
#include "net/messages/decompose.h"
#include "net/messages/events.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/newDay.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCNoticeLayer.h"
#include "ui/eachChange.h"

using namespace Protocol;

static const Opens<allActivityDialog> NAMELESS{[] { allActivityDialog::open(); }};

namespace {

class activityListScroll : public ActivityScroll {
public:
    explicit activityListScroll(allActivityDialog& hub) : ActivityScroll({58, 28}, {155, 386}), m_hub(hub) {}

private:
    float fill() override {
        CCMenu* menu = addMenu<MyMenu>(m_rows);
        float height = 0;
        for (const auto& [type, name] : G::g_map_activity) {
            CCMenuItem* button = addTextBtn(menu, {type, "c273", "", {90, -height}, Cream, 21, {-5, 0}},
                                            [this, chosen = type] { m_hub.choose(chosen); });
            button->setAnchorPoint(TopMiddle);
            const bool isKey = type == HubPage::Festival || type == HubPage::TotalRecharge;
            getTextBtnLabel(button)->setString(isKey ? game_str(name) : name);
            narrow(getTextBtnLabel(button), 125);
            height += 64;
        }
        return height;
    }

    allActivityDialog& m_hub;
};

// Returns the id of the message with the player's progress in the event, or 0 if the activity hub needn't wait for
// one. This message can arrive before or after the event's details.
uint32_t progressOf(int type) {
    switch (type) {
        case Activity::Spending:
        case Activity::SpendingWithGift:
        case Activity::GreatSpending: return S_2_C_LOAD_CONSUME_REWARD;
        case Activity::Smelting: return S_2_C_SMELT_INFO;
        default: return 0;
    }
}

// Returns a value that changes when the event begins again. `AsksDetails` marks the events whose details the game
// requests as soon as the server announces the event. For these events, the value changes only when the new details
// have arrived. Otherwise the panel would be rebuilt too early and show the old dates.
int64_t runOf(int type) {
    if (type == HubPage::TotalRecharge) return G::pay_activityState;
    const G::Event& event = G::eventOf(type);
    return event.traits & event.AsksDetails ? event.details->endTime : event.day->endTime;
}

// Returns a value that changes with each recharge if the event's page shows recharges or rewards for them.
uint32_t rechargesFor(int type) {
    using namespace Activity;
    constexpr int counting[] = {SingleRecharge, SecondSingleRecharge, HubPage::TotalRecharge, VipLevel, Rebuild};
    return std::ranges::count(counting, type) ? G::accinfo.rechargeTotal : 0;
}

}  // namespace

void allActivityDialog::open(int z) {
    if (!isAnyOpen())
        addToScene(make<CCComfirmDialog>()->setStr1(game_str("allactivity.activityover")), 55);
    else
        addToScene(make<allActivityDialog>(), z)->choose(G::g_map_activity.begin()->first);
}

allActivityDialog::allActivityDialog() {
    CCSprite* panel = addSprite(this, "UI/a/a413.png", {400, 240}, Middle, 1);
    const CCPoint half = middle(panel);
    addLabel(panel, game_str("allactivity.toplable"), {half.x, 2 * half.y - 20}, Cream, 21);
    addTextBtn(add(this, make<MyMenu>(), {}, 222), {0, "c52", "", half + CCPoint{390, 220}},
               {this, &allActivityDialog::menuCloseCallback});
    m_notices = add(this, make<CCNoticeLayer>(), {}, 60);
    listActivities();
    eachChange(this, getActivity, [this] { listActivities(); });
}

std::map<int32_t, std::string> allActivityDialog::getActivity() {
    const auto runsUntil = [](int64_t end) { return int32_t(end - CCDataUitls::serverTime()) > 0; };
    auto& open = G::g_map_activity;
    open.clear();
    for (const G::Event& event : G::allEvents())
        if (event.traits & event.InHub && (event.isOpen ? *event.isOpen : runsUntil(event.day->endTime)))
            open[event.day->type] = event.day->name.str();
    if (runsUntil(G::s_activityMoreDayLoginRewardInfo.endTime))
        open[Activity::MoreLogin] = G::s_activityMoreDayLoginRewardDay.name.str();
    if (!G::festivalStat.isOver) open[HubPage::Festival] = "allactivity.festivalactivity";
    if (G::pay_activityState) open[HubPage::TotalRecharge] = "allactivity.payactivity";
    return open;
}
void allActivityDialog::listActivities() {
    const float scrolled = m_list ? m_list->scrolled() : 0;
    discard(m_list);
    auto* list = make<activityListScroll>(*this);
    list->InitUi();
    list->scrollTo(scrolled);
    addChild(m_list = list, 3);
}

void allActivityDialog::notice(const std::string& text, CCPoint at) { m_notices->showMsgCont(text, "0x00ff00", at); }

void allActivityDialog::choose(int type) {
    if (std::exchange(m_type, type) == type && m_isTrue) return;
    stopWaiting();
    takeDown();
    reload();
}
void allActivityDialog::reload() {
    m_isTrue = false;
    getContentInfo();
}
void allActivityDialog::takeDown() {
    m_rows = nullptr;
    discard(m_page);
}

void allActivityDialog::getContentInfo() {
    using namespace Activity;
    const auto shown = &allActivityDialog::getContent;
    switch (m_type) {
        case SingleRecharge:
        case SecondSingleRecharge: return request(Packet_C2S_ActivityPayReward(), {S_2_C_ACTIVITY_PAY_REWARD}, shown);
        case HubPage::TotalRecharge: return request(Packet_C2S_PayActivityLoad(), {S_2_C_PAY_ACTIVITY_LOAD}, shown);
        case HubPage::Festival: return getContent();
        // The details of these events were requested when the events were announced. Request them again only if they
        // haven't arrived.
        case Demotion:
        case MoreLogin:
        case Rebuild:
        case Announced:
            if (int(G::detailsOf(m_type).type) == m_type) return detailsArrived();
    }
    // The details of all events arrive in messages of the same kind. Clear the stored type, to notice when this event's
    // details arrive.
    G::detailsOf(m_type).type = 0;
    const uint32_t progress = progressOf(m_type);
    G::s2c_msg[progress] = false;
    const auto areThere = [type = m_type, progress, latest = 0.0]() mutable {
        if (int(G::detailsOf(type).type) != type) return false;
        if (!progress || G::s2c_msg[progress]) return true;
        if (type == Spending || type == SpendingWithGift) return false;
        if (latest == 0) latest = Clock::steady() + 1;
        return Clock::steady() >= latest;
    };
    when(areThere, &allActivityDialog::detailsArrived);
    send(Packet_C2S_ActivityInfo{uint32_t(m_type)});
}
void allActivityDialog::detailsArrived() {
    m_details = G::detailsOf(m_type).text.str();
    debugLog(m_type == Activity::MasterLevel ? "masterInfos=%s" : "infoThings=%s", m_details.c_str());
    if (m_type == Activity::Rebuild)
        return request(Packet_C2S_RebuildGeneralInfo(), {S_2_C_REBUILD_GENERAL_INFO}, &allActivityDialog::getContent);
    if (m_type != Activity::Legion) return getContent();
    Activity::readLegionRewards(m_details);
    request(Packet_C2S_Crops_reward_status(), {S_2_C_CROPS_REWARD_STATUS}, &allActivityDialog::getContent, Quietly);
}

void allActivityDialog::getContent() {
    using namespace Activity;
    m_scrolled = m_rows ? m_rows->scrolled() : 0;
    takeDown();
    m_isTrue = true;
    m_page = add(this, make<CCNode>(), {}, m_type == Announced ? 63 : 57);
    if (m_type != HubPage::Festival) keepUpToDate();
    const auto addPanel = [this](CCNode* panel) { add(m_page, panel, {}, 57); };
    switch (m_type) {
        case HubPage::Festival: return addPanel(makeFestivalPanel(*this));  // updates itself when new data arrive
        case SingleRecharge:
        case SecondSingleRecharge: return addPanel(makeSingleRechargePanel()), addRows(makeSingleRechargeRows(*this));
        case HubPage::TotalRecharge: return addPanel(makeTotalRechargePanel()), addRows(makeTotalRechargeRows(*this));
        case MoreLogin: return addPanel(makeMoreLoginPanel()), addRows(makeMoreLoginRows(*this));
    }
    const RewardTable table = readTable(m_details);
    addPanel(makeActivityContent(*this, table.size()));
    switch (m_type) {
        case Demotion:
        case Rebuild:
        case Announced: break;
        case Discounts: return addRows(makeDiscountRows(*this));
        case Exchange: return addRows(makeExchangeRows(*this, m_details));
        case Epiphany: return addRows(makeEpiphanyRows(*this, m_details));
        default: return addRows(makeRewardRows(*this, table));
    }
}
// Reloads the page if the event starts again, if a new day begins, or after a recharge. If the event has ended, the
// page stays as it was.
void allActivityDialog::keepUpToDate() {
    const auto facts = [type = m_type] { return std::tuple(runOf(type), countedDay(), rechargesFor(type)); };
    const auto changed = [this] {
        if (getActivity().contains(m_type)) reload();
    };
    eachChange(m_page, facts, changed);
    // The player's progress can arrive after the details. If a reload is under way, it will show the new progress.
    const auto progressed = [=, this] {
        if (m_isTrue) changed();
    };
    if (const auto* steps = G::eventOf(m_type).steps)
        eachChange(
            m_page, [steps] { return steps->value; }, progressed);
}
void allActivityDialog::addRows(ActivityRows* rows) {
    m_page->addChild(m_rows = rows, 58);
    rows->load();
    rows->scrollTo(m_scrolled);
}
