/*
 * Lets the player levy silver, plainly or by force, and answer events, next to a panel with the
 * numbers behind the levy. `load` fetches the state and `showAll` draws it. Each action goes
 * through `order`, and `isOrdering` blocks further actions until the reply has come. After a levy
 * or an accepted answer, `showAll` runs again. Two timers run beside this: one updates the
 * countdown, the other picks up changes that were made without the dialog. `m_eventId` holds the
 * selected event, with 0 for none, and `m_levyIncome` the silver of the next levy.
 */
#include "features/city/CCCollectionDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/CCLabelBMFont.h"
#include "features/city/CoolDownFee.h"
#include "features/city/Levy.h"
#include "net/messages/world.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/PlayerQueries.h"
#include "state/rewards.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/Lists.h"

using namespace Protocol;

static const DialogTab<CCCollectionDialog> NAMELESS{Tab::Levy};
static constexpr ccColor3B Lemon{255, 255, 99};
static constexpr CCPoint ToastPlace{400, 350};
// The tags of the two levy buttons. `OnClick` treats every tag except `ForceLevy` as a plain levy.
enum Action { LevyOnce = 1, ForceLevy };

// Lists the events that the player can answer.
class CollectionList : public CCDialogViewUiExt {
public:
    explicit CollectionList(CCCollectionDialog* dialog) : CCDialogViewUiExt(0, 0), m_dialog(dialog) {}

private:
    CCSize OnInit() override;
    void OnClick(int eventId) override { m_dialog->chooseEvent(uint32_t(eventId)); }

    // Not owned. The list hangs below a panel of this dialog, so the dialog outlives it.
    CCCollectionDialog* m_dialog;
};
// Places the buttons downwards from 0, so the third is at y = -165, and returns the height of the
// content. The height counts every open event, even one without data, whose place stays empty.
CCSize CollectionList::OnInit() {
    constexpr float step = 55;
    auto* menu = add(m_content, make<MyMenu>());
    const std::vector<uint32_t> events = Levy::openEvents();
    for (size_t i = 0; i < events.size(); ++i)
        if (const CCXMLData event = CCDataTools::getCollectionEventInfo(int(events[i]))) {
            auto* button =
                addTextBtn(menu, {int(events[i]), "c335", "", {80, -step * float(i + 1)}, ccColor3B{53, 255, 255}, 16});
            // The name comes from the event's data and not from a text key, so it's written to the
            // label directly.
            getTextBtnLabel(button)->setString("<" + event.text("name") + ">");
        }
    return {0, step * float(events.size())};
}

// The order of the calls matters: `buildStatistics` creates the event panel, which `buildEvents`
// fills and from which `buildLevy` takes its place.
CCCollectionDialog::CCCollectionDialog() {
    buildStatistics();
    buildEvents();
    buildLevy();
    // Added after the panels, so that its messages are drawn above them.
    m_noticeLayer = add(this, make<CCNoticeLayer>());
    // `worldAreaInfo` may describe another area. The levy depends on the yield of the player's own area.
    request(Packet_C2S_WorldAreaInfo{G::charInfo.worldId}, {S_2_C_WORLD_AREA_INFO});
    load();
    schedule(&CCCollectionDialog::updateTimer, 1);
    schedule(&CCCollectionDialog::followAssistant, 0.5f);
}

static CCSprite* addTitledPanel(CCCollectionDialog* dialog, const char* picture, CCPoint at, const char* title) {
    CCSprite* panel = addSprite(dialog, picture, at, BottomLeft);
    const CCSize size = panel->getContentSize();
    dialog->addLabel(panel, game_str(title), {size.width / 2 - 42, size.height - 18}, Lemon, 14)
        ->setAnchorPoint(BottomLeft);
    return panel;
}
CCLabelBMFont* CCCollectionDialog::addNumber(CCNode* row, CCPoint at) {
    return add(row, make<CCLabelBMFont>("", "fonts/arial16.fnt"), at);
}
void CCCollectionDialog::buildStatistics() {
    CCSprite* panel = addTitledPanel(this, "UI/a/a189.png", {13, 10}, "zsxx");
    // The texts `zsxx0` to `zsxx6` must stay in the order of `stats` in `updateCollectionInfo`,
    // which fills in the numbers by index.
    for (int i = 0; i < 7; ++i) {
        CCSprite* row = addSprite(panel, "UI/a/a188.png", {5, 340 - 50 * float(i)}, BottomLeft);
        addLabel(row, game_str("zsxx" + to_str(i)), {33, middle(row).y}, {204, 255, 99}, 17);
        m_statLabels[i] = addNumber(row, middle(row) + CCPoint{33, 0});
    }
    // The first panel starts at x = 13, so its width plus 13 is its right edge.
    m_eventPanel = addTitledPanel(this, "UI/a/a192.png", {panel->getContentSize().width + 13, 10}, "sj");
}
void CCCollectionDialog::buildLevy() {
    // The top left corner of the event panel, since panels are anchored at their bottom left.
    const CCPoint above = m_eventPanel->getPosition() + CCPoint{0, m_eventPanel->getContentSize().height};
    CCSprite* panel = addTitledPanel(this, "UI/a/a190.png", above, "zs");
    // Pointers to the members, so that the loop can set all three. Their order must match the
    // texts `zs0` to `zs2`.
    CCLabelBMFont** const values[] = {&m_incomeLabel, &m_leviesLabel, &m_goldPriceLabel};
    for (int i = 0; i < 3; ++i) {
        CCSprite* row = addSprite(panel, "UI/a/a202.png", {365, 100 - 40 * float(i)}, BottomLeft);
        addLabel(row, game_str("zs" + to_str(i)), {38, middle(row).y}, {204, 255, 153}, 17);
        *values[i] = addNumber(row, {130, middle(row).y});
    }
    m_goldPriceLabel->setColor(Lemon);
    auto* menu = add(panel, make<MyMenu>(), {200, 75});
    m_levyButton = addTextBtn(menu, {LevyOnce, {"c47", 3}, "zs", {}, Lemon, 17});
    addTextBtn(menu, {ForceLevy, {"c48_1.png", "c48_2.png", "c47_3.png"}, "qz", {-140, 0}, Lemon, 17});
    for (CCNode* button : menu->getChildren()) button->setAnchorPoint(BottomLeft);
    m_cdCaption = addLabel(panel, game_str("zslq"), {62, 35}, Cream, 18);
    m_cdCaption->setAnchorPoint(BottomLeft);
    // A child of the caption, so hiding the caption in `updateTimer` hides the countdown too.
    m_cdLabel = addNumber(m_cdCaption, {m_cdCaption->getContentSize().width + 5, 0});
    m_cdLabel->setAnchorPoint(BottomLeft);
    m_cdLabel->setColor({102, 255, 255});
    // Must come last, as it uses the levy button, the caption and the countdown.
    updateTimer();
}
void CCCollectionDialog::buildEvents() {
    m_eventTitle = addLabel(m_eventPanel, "", {285, 200}, {102, 255, 255}, 18);
    m_eventContent = addMultiLineLabel(m_eventPanel, "", {350, 100}, {240, 180}, White, AlignLeft, 16, TopLeft);
    auto* menu = add(m_eventPanel, make<MyMenu>());
    for (int i = 0; i < 2; ++i) {
        const CCPoint at{355, 85 - 45 * float(i)};
        // The tags 1 and 2 are also those of the levy buttons, so the options need their own
        // callback to stay clear of `OnClick`.
        m_options[i] = addTextBtn(menu, {i + 1, "c78", "", at, White, 17}, [this, i] { eventCallback(i + 1); });
        CCLabel* caption = getTextBtnLabel(m_options[i]);
        caption->setAnchorPoint(LeftMiddle);
        caption->setPosition(50, middle(m_options[i]).y);
    }
    // Shows no event until `load` has been answered.
    chooseEvent(0);
}

void CCCollectionDialog::load() {
    request(Packet_C2S_LoadCollectionInfo(), {S_2_C_LOAD_COLLECTION_INFO}, &CCCollectionDialog::showAll);
}
void CCCollectionDialog::showAll() {
    refreshEvent();
    updateCollectionInfo();
}
void CCCollectionDialog::updateCollectionInfo() {
    const auto& levy = G::collectionInfo;
    const int64_t stats[] = {levy.trust, levy.trade, int64_t(levy.land), levy.order,
                             levy.taxes, levy.guard, levy.yield};
    for (size_t i = 0; i < std::size(stats); ++i) m_statLabels[i]->setString(to_str(stats[i]));
    // Kept in a member because `refusesAsFull` compares it with the free room, and `levied`
    // reports it as the silver received.
    m_levyIncome = Levy::income();
    m_incomeLabel->setString(to_str(m_levyIncome));
    // Shows the levies that are left: 3 used out of 10 gives "7/10".
    m_leviesLabel->setString(to_str(levy.leviesAllowed - levy.leviesUsed) + "/" + to_str(levy.leviesAllowed));
    m_goldPriceLabel->setString(to_str(levy.forcedPrice));
    updateTimer();
}
static int32_t waitForLevy() { return int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::Levy].left()); }
// Ends two seconds later. In these, the server may still refuse a levy, but the player needn't pay gold any more.
static int32_t sureWaitForLevy() { return int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::Levy].surelyLeft()); }
void CCCollectionDialog::updateTimer(float) {
    const auto& levy = G::collectionInfo;
    const int32_t seconds = sureWaitForLevy();
    // A plain levy is possible if the wait is surely over, and a running wait can be ended for
    // gold. In the two seconds between, `seconds` is above 0 while `waitForLevy` is 0. The button
    // is then disabled, as neither applies.
    m_levyButton->setEnabled(levy.leviesUsed < levy.leviesAllowed && (seconds == 0 || waitForLevy() > 0));
    m_cdCaption->setVisible(seconds > 0);
    m_cdLabel->setString(CCDataUitls::getTimeMiniteStr(seconds));
}

void CCCollectionDialog::refuse(const char* key) { m_noticeLayer->showMsg(key, "0xff0000", ToastPlace); }
// Sends a request. Its reply must also be listed in `isOrdering`, which blocks the buttons.
template <class Message, class Done>
void CCCollectionDialog::order(const Message& message, uint32_t reply, Done done) {
    request(message, {reply}, done, Quietly);
}
// Loading the list isn't included, so it doesn't block the buttons. `followAssistant` checks for
// it separately.
bool CCCollectionDialog::isOrdering() const {
    return isAsking(S_2_C_COLLECTION) || isAsking(S_2_C_FORCE_COLLECTION) || isAsking(S_2_C_DELETE_CD_TIME) ||
           isAsking(S_2_C_EVENT_SELECT);
}
// Also tells the player why, so the caller only has to stop. Income equal to the room is accepted:
// 500 fits into 500, but 501 doesn't.
bool CCCollectionDialog::refusesAsFull() {
    if (m_levyIncome <= silverRoom()) return false;
    refuse("dialog.collection.error1");
    return true;
}
void CCCollectionDialog::OnClick(int tag) {
    if (isOrdering() || refusesAsFull()) return;
    // A forced levy costs gold, but it depends neither on the wait nor on the number of levies
    // left.
    if (tag == ForceLevy) {
        if (G::collectionInfo.forcedPrice > G::charInfo.gold) return refuse("dialog.collection.error2");
        return order(Packet_C2S_ForceCollection(), S_2_C_FORCE_COLLECTION, &CCCollectionDialog::levied);
    }
    // Three cases follow. If the wait is surely over, the levy starts. If it has only just ended,
    // the tap is ignored. If it's still running, the player is asked to pay.
    if (sureWaitForLevy() == 0) return levy();
    if (waitForLevy() == 0) return;
    const auto pay = [this] {
        if (waitForLevy() == 0) return;  // the wait has ended before the player agreed
        order(Packet_C2S_DeleteCDTime{Packet_C2S_DeleteCDTime::Levy}, S_2_C_DELETE_CD_TIME,
              &CCCollectionDialog::waitEnded);
    };
    // The price is a function, because it depends on the seconds left at the time of the call.
    payCoolDown(this,
                {.notice = CostNotice::LevyCoolDown,
                 .price = [] { return int64_t(CCDataUitls::killCDGold(1, waitForLevy())); },
                 .question = "",
                 .z = 100,
                 .paid = "sysset.notice.text12",
                 .paidAt = {400, 240},
                 .pay = pay,
                 .tooPoor = [this] { refuse("dialog.collection.error4"); }},
                {this, &CCCollectionDialog::levy});
}
void CCCollectionDialog::levy() { order(Packet_C2S_Collection(), S_2_C_COLLECTION, &CCCollectionDialog::levied); }
// Handles the replies to both the plain and the forced levy.
void CCCollectionDialog::levied() {
    CDialogButtonWidget::playAnimal(this, ToastPlace, 12, "QT_0115_", 1);
    m_sound.play();
    // Must be read before `showAll`, which replaces it with the income of the next levy.
    const int silver = int(m_levyIncome);
    // The two flags select one of four messages. With a contribution but no golden coins, for
    // example, it's `showCollectionRes3`.
    if (G::isHaveContribute)
        G::isHaveGoldenCoins ? m_noticeLayer->showCollectionRes4(silver) : m_noticeLayer->showCollectionRes3(silver);
    else
        G::isHaveGoldenCoins ? m_noticeLayer->showCollectionRes2(silver) : m_noticeLayer->showCollectionRes1(silver);
    showAll();
}

// Lists the events again. The selected event stays selected if it's still open.
void CCCollectionDialog::refreshEvent() {
    // The old list goes first, because its buttons are built only once, from the events open at
    // that time.
    discard(m_eventList);
    m_eventList = addListTo(m_eventPanel, make<CollectionList>(this), {210, 25}, {170, 200});
    m_shownEvents = Levy::openEvents();
    // Falls back to the first open event, or to 0 if none is open. `m_next` is told only in this
    // case, when the selection moves without a tap by the player. `eventCallback` asks it later
    // whether a tap was too hasty.
    if (!std::ranges::count(m_shownEvents, m_eventId)) {
        m_eventId = m_shownEvents.empty() ? 0 : m_shownEvents.front();
        m_next.chosen(m_eventId);
    }
    chooseEvent(m_eventId);
}
// The automatic assistant may levy and answer events while the dialog is open. So update the events and the numbers
// regularly.
void CCCollectionDialog::followAssistant(float) {
    // The replies to these requests redraw the dialog themselves, so there's nothing to follow
    // until they have come.
    if (isOrdering() || isAsking(S_2_C_LOAD_COLLECTION_INFO)) return;
    // Rebuilding replaces the whole list and loses its scroll position, so it's done only if the
    // events have changed. The numbers are cheap to set and are updated each time.
    if (m_shownEvents != Levy::openEvents()) refreshEvent();
    updateCollectionInfo();
}
// Only changes what is shown, and sends nothing. So the player can look at other events while an
// answer is on its way.
void CCCollectionDialog::chooseEvent(uint32_t eventId) {
    m_eventId = eventId;
    const CCXMLData event = CCDataTools::getCollectionEventInfo(int(eventId));
    m_eventTitle->setString(event ? "<" + event.text("name") + ">" : "");
    m_eventContent->setString(event.child("Content").text("TextValue"));
    // An option that the event doesn't have is hidden. With a single option, only the "A:" button
    // stays.
    for (int i = 0; i < 2; ++i) {
        const CCXMLData option = event.childAt("Option", i);
        getTextBtnLabel(m_options[i])->setString((i == 0 ? "A:" : "B:") + option.text("label"));
        show(m_options[i], bool(option));
    }
}
void CCCollectionDialog::eventCallback(int option) {
    // The event may have been closed since it was drawn, so it's looked up again. `noteHastyTap`
    // comes last, so that it's called only for a tap that could otherwise be sent.
    if (isOrdering() || !std::ranges::count(Levy::openEvents(), m_eventId) || m_next.noteHastyTap(m_eventId)) return;
    // The id is copied, since the player may select another event before the reply comes.
    order(Levy::answer(m_eventId, option), S_2_C_EVENT_SELECT, [this, eventId = m_eventId] { eventDone(eventId); });
}
void CCCollectionDialog::eventDone(uint32_t eventId) {
    if (!Levy::isEventAccepted()) return load();  // the event may be over, so load the list again
    // The list can contain the same event twice. So clear the selection. Otherwise the second copy of the answered
    // event would stay selected, instead of the first event in the list.
    if (m_eventId == eventId) m_eventId = 0;
    // If the selection was cleared above, this selects the first open event.
    showAll();
    const auto& rewards = G::collectionRewards;
    // The rewards are stored in pairs of type and amount. A pair with type 0 is skipped, but the
    // pairs after it still count.
    for (size_t i = 0; i < std::size(rewards); i += 2) {
        const int type = rewards[i];
        if (type == 0) continue;
        // Some rewards grow with the player's level. An amount of 50 becomes 1500 at level 30,
        // while other types stay at 50.
        const int amount = rewards[i + 1] * (Reward::grows(type) ? G::mainLevel() : 1);
        m_noticeLayer->showMsgCont(game_str("dialog.collection.event.text1") +
                                       CCDataTools::counted(amount, CCDataTools::getRewardInfoName(type)),
                                   "0x33ff00", {400, 250});
    }
}
