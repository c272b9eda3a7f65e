/*
 * Lets the player pick a city, checks whether he may enter, and starts a run by hand or an
 * automatic one. The list on the left writes its selection to the dialog's `m_cityId`, which the
 * buttons then use. Entries, purchases and progress come from `G::s_enterAncientCity`, so the
 * server must have filled it before the dialog is built. `enterStage` begins a run by hand, while
 * `sendAncientCityEnterMsg` ends one by reloading that data and replacing the dialog with a new
 * one.
 */
#include "features/ancient_city/CCAncientCityDialog.h"

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "features/ancient_city/CCAncientCityAutoBattleDialog.h"
#include "net/messages/character.h"
#include "state/ancient_city.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"
#include "ui/Lists.h"
#include "ui/Tips.h"

using namespace Protocol;

// Keeps no selection of its own: the chosen city is `m_cityId` of the dialog, and `m_highlight`
// merely marks its row.
class CCAncientCityList : public CCDialogViewUiExt {
public:
    explicit CCAncientCityList(CCAncientCityDialog* dialog) : CCDialogViewUiExt(0, 0), m_dialog(dialog) {}
    CCSize OnInit() override;
    void OnClick(int cityId) override;

private:
    CCAncientCityDialog* m_dialog;
    CCMenu* m_rows = nullptr;
    CCSprite* m_highlight = nullptr;
};

static const Opens<CCAncientCityDialog> NAMELESS{[] { addToScene(make<CCAncientCityDialog>(0)); }};

static constexpr int EntryCost = 10, FewestOrders = 6;
// Daily allowance by VIP level, plus bought entries, minus used ones. At level 12 with 2 bought
// and 4 used, 5 + 2 - 4 = 3 are left. Callers test for `<= 0` rather than for zero.
static int entriesLeft() {
    const int vip = G::charInfo.vipLevel;
    return int((vip >= 14   ? 6
                : vip >= 12 ? 5
                : vip >= 5  ? 4
                            : 3) +
               G::s_enterAncientCity.bought - G::s_enterAncientCity.used);
}
// At VIP level 3 with 4 bought, 5 + 2 * 3 - 4 = 7 are left. The result never drops below 0, so
// callers can compare it with 0.
static int purchasesLeft() { return std::max(0, 5 + 2 * G::charInfo.vipLevel - int(G::s_enterAncientCity.bought)); }
// Returns null if the server has listed no progress for the city. The pointer leads into the
// global data, so don't keep it across a reload.
static const PassCityInfo* progressIn(int cityId) {
    const auto found = std::ranges::find(G::s_enterAncientCity.cities, uint32_t(cityId), &PassCityInfo::cityId);
    return found == G::s_enterAncientCity.cities.end() ? nullptr : &*found;
}

CCAncientCityDialog::CCAncientCityDialog(int cityId) : m_cityId(cityId ? cityId : 1) {
    m_root = addSprite(this, "UI/a/a552_1.png", {400, 240});
    m_backdrop = addSprite(m_root, "UI/a/a555.png", {400, 240});
    addTextBtn(add(m_root, make<MyMenuNotPass>(), {}, 1), {0, "c52", "", {725, 425}},
               {this, &CCAncientCityDialog::close});
    // A node of its own, so that `leaveSence` can clear the contents while the backdrop and the
    // close button stay.
    m_screen = add(m_root, make<CCNode>(), {}, 1);
    createEnterLayer();
}

// Readiness is tested at the tap, not when the button is made, so one button can be blocked and
// released many times.
Callback<CCObject*> CCAncientCityDialog::whenReady(Callback<> action) {
    return [this, action] {
        if (isReady()) action();
    };
}
bool CCAncientCityDialog::refusesPrice(int gold) {
    if (!AncientCity::hasGold(gold)) refuse("dialog.ancientCity.text67");
    return !AncientCity::hasGold(gold);
}
CCXMLData CCAncientCityDialog::city() const { return CCDataTools::getAncientCityInfoByCityId(m_cityId); }
void CCAncientCityDialog::leaveSence() {
    m_screen->removeAllChildren();
    // A plain pointer, which would dangle once its node is removed. The weak members need no such
    // reset.
    m_rewardPanel = nullptr;
}
void CCAncientCityDialog::addTitle(float y) {
    const std::string title = game_str("dialog.ancientCity.text.new", city().text("name"),
                                       game_str("dialog.ancientCity.text44", AncientCity::stage()));
    addLabel(addSprite(m_screen, "UI/a/a552_5.png", {400, y}), title, {110, 25}, White, 20);
}
// Handles the close button. Unlike most buttons, it also works while the dialog waits for the server.
void CCAncientCityDialog::close() {
    // A pending entry counts as a run, because the server may have opened the scene before its
    // answer arrives.
    if (!m_isInRun && !isAsking(S_2_C_ANCIENT_CITY_ENTER_SCENE)) return menuCloseCallback();
    ask(
        [this] {
            send(Packet_C2S_AncientCityQuitScene());
            // Reloads how often the player has entered today. `G::getInComeFindNeedShow` uses this number.
            send(Packet_C2S_AncientCityEnter());
            menuCloseCallback();
        },
        2048)
        ->setStr1(game_str("dialog.ancientCity.text65"));
}

void CCAncientCityDialog::createEnterLayer() {
    using Self = CCAncientCityDialog;
    auto* menu = add(m_screen, make<MyMenuNotPass>(), {}, 21);
    m_start = AncientCity::addButton(this, menu, "c282", "dialog.ancientCity.text1", 21, {460, 249},
                                     whenReady({this, &Self::begin}));
    AncientCity::addButton(this, menu, "c282", "dialog.ancientCity.text93", 21, {580, 249},
                           whenReady({this, &Self::exploreAutomatically}));
    addTextBtn(menu, {0, "c295", "", {574, 175}}, whenReady({this, &Self::buyEntry}));
    m_entries = addLabel(m_screen, "", {450, 170}, White, 18);
    m_purchases = addLabel(m_screen, "", {450, 150}, White, 18);
    CCSprite* header = addSprite(m_screen, "UI/a/a552_2.png", {135, 439}, Middle, 1);
    addLabel(header, game_str("dialog.ancientCity.text2"), {60, 23}, White, 23);
    addLabel(header, game_str("dialog.ancientCity.text3"), {155, 23}, White, 23);
    // The stripes lie 57 apart, like the rows of the list, so the pattern goes on where the list
    // has no more cities.
    for (int i = 0; i < 7; ++i)
        addSprite(m_screen, i % 2 ? "UI/a/a552_3.png" : "UI/a/a552_4.png", {135, 386 - 57 * float(i)});
    addListTo(m_screen, make<CCAncientCityList>(this), {25, 15}, {219, 399}, 3);
    updateLeftTimes();
    // Refreshes the texts when either number changes, for example after `buyEntry` has stored its
    // answer. The watch is tied to `m_start`, which `leaveSence` removes along with the labels.
    eachChange(
        m_start.get(), [] { return std::pair(G::s_enterAncientCity.used, G::s_enterAncientCity.bought); },
        [this] { updateLeftTimes(); });
}
void CCAncientCityDialog::updateLeftTimes() {
    const char* start = entriesLeft() > 0 ? "dialog.ancientCity.text1" : "dialog.ancientCity.text68";
    getTextBtnLabel(m_start.get())->setString(game_str(start));
    m_entries->setString(game_str("dialog.ancientCity.text45", entriesLeft()));
    m_purchases->setString(game_str("dialog.ancientCity.text109") + to_str(purchasesLeft()));
}

// Names the rewards by the city in the answer, not by the argument. The reload afterwards builds a
// new list from the server's current `firstReward` values.
void CCAncientCityDialog::takeFirstReward(int cityId) {
    sendAndWait(Packet_C2S_GetFirstPassReward{uint32_t(cityId)}, {S_2_C_ANCIENT_CITY_GET_FIRST_PASS_REWARD}, [this] {
        for (const CCXMLData& reward :
             CCDataTools::getAncientCityInfoByCityId(int(G::s_getFirstPassReward.cityId)).children("Reward"))
            AncientCity::tellGain(reward.number("costType"), reward.number("value"));
        sendAncientCityEnterMsg();
    });
}
void CCAncientCityDialog::buyEntry() {
    if (purchasesLeft() == 0) return refuse("worldfight.label.text378");
    const auto buy = [this] {
        // The answer holds the new total of purchases, so it replaces the old number instead of
        // being added to it.
        sendAndWait(Packet_C2S_AncientCityBuyTimes(), {S_2_C_ANCIENT_CITY_BUY_TIMES},
                    [this] { G::s_enterAncientCity.bought = G::s_ancientCityBuyTimes.bought; });
    };
    AncientCity::askToPay(this, CostNotice::AncientCityOrders, EntryCost, "dialog.ancientCity.text67", buy)
        ->setStr2(game_str("dialog.ancientCity.text94", EntryCost));
}
void CCAncientCityDialog::begin() {
    // Wrapped before the question opens, so that it remembers the step at which the player tapped.
    const auto enter = onThisStep([this] { enterStage(1); });
    if (int32_t(G::charInfo.orders) < FewestOrders) return refuse("tower.enter.notice2");
    if (entriesLeft() > 0) {
        ask(enter, 2048)->setStr1(game_str("dialog.ancientCity.text46"));
        return;
    }
    // From here on the entry must be paid for. That takes VIP level 5, a purchase left for today
    // and enough gold, checked in this order before the question appears.
    if (G::charInfo.vipLevel <= 4) return refuse("dialog.ancientCity.text82");
    if (purchasesLeft() == 0) return refuse("worldfight.label.text378");
    if (!refusesPrice(EntryCost))
        askOnce(CostNotice::AncientCityEntry, enter, {.z = 2048})
            ->setStr1(game_str("dialog.ancientCity.text59", EntryCost, FewestOrders));
}
// The last field is true only for stage 1 with no entries left, which is the paid entry that
// `begin` asks about. Later stages send false even when the entries are used up.
void CCAncientCityDialog::enterStage(int stage) {
    sendAndWait(Packet_C2S_EnterAncientCityScene{uint16_t(m_cityId), uint8_t(stage), stage == 1 && entriesLeft() <= 0},
                {S_2_C_ANCIENT_CITY_ENTER_SCENE}, onThisStep([this, cityId = m_cityId] {
                    // Restores the city that was requested, in case another one is selected when
                    // the answer arrives.
                    m_cityId = cityId;
                    m_isInRun = true;
                    move();
                }));
}
// Needs VIP level 3, six orders and progress to stage 6 in this very city; a player who has
// reached stage 5 is refused.
void CCAncientCityDialog::exploreAutomatically() {
    if (G::charInfo.vipLevel < 3) return CCDataTools::showVipLvlRequire(3);
    if (int32_t(G::charInfo.orders) < FewestOrders) return refuse("tower.enter.notice2");
    const PassCityInfo* progress = progressIn(m_cityId);
    if (!progress || progress->stage < 6) return refuse("dialog.ancientCity.text95");
    // There is no paid entry here as in `begin`: the player buys an entry first and then taps
    // again.
    if (entriesLeft() <= 0) return buyEntry();
    addToScene(
        make<CCAncientCityAutoBattleDialog>(m_cityId, Callback<>(this, &CCAncientCityDialog::sendAncientCityEnterMsg)),
        51);
}
// Reloads the data from the server, and returns to the list of cities.
void CCAncientCityDialog::sendAncientCityEnterMsg() {
    // Cleared before the request, so that the close button doesn't ask about a finished run while
    // the reload is pending.
    m_isInRun = false;
    sendAndWait(Packet_C2S_AncientCityEnter(), {S_2_C_ANCIENT_CITY_ENTER}, [this] {
        // The new dialog is made first, because closing may destroy this one and `m_cityId` is
        // still needed to keep the selection.
        addToScene(make<CCAncientCityDialog>(m_cityId));
        menuCloseCallback();
    });
}

CCSize CCAncientCityList::OnInit() {
    const CCXMLData cities = CCDataTools::getAncientCityInfo();
    const int count = int(cities.children().size());
    m_rows = add(m_content, make<MyMenu>());
    for (int id = 1; id <= count; ++id) {
        const CCXMLData city = CCDataTools::getAncientCityArmyInfoById(id, cities);
        // Stops at the first city above the player's level, so the cities must be sorted by level.
        // With levels 20, 30 and 40, a player at 30 sees two rows.
        if (city.number("level") > G::mainLevel()) break;
        const char* stripe = id % 2 ? "UI/a/a552_4.png" : "UI/a/a552_3.png";
        const PassCityInfo* progress = progressIn(id);
        CCMenuItem* row = addTextBtn(m_rows, {id, {stripe, stripe}, "", {115, 2 - 57 * float(id)}});
        addLabel(row, city.text("name"), {55, 23}, White, 20);
        // A city without progress shows stage 1, and a stored stage above 6 shows as 6.
        addLabel(row, game_str("dialog.ancientCity.text44", progress ? std::min<int>(progress->stage, 6) : 1),
                 {158, 23}, White, 20);
        if (progress && progress->firstReward == 1)
            addTextBtn(add(row, make<MyMenuNotPass>(), {}, 2), {id, {"f127.png", "f127.png"}, "", {190, 23}},
                       m_dialog->whenReady([this, id] { m_dialog->takeFirstReward(id); }));
        // Must follow the creation of the row, which `OnClick` finds by its tag. The tap isn't
        // ignored while the dialog is being built, because `m_isReady` starts as true and
        // `m_reply` as 0.
        if (id == m_dialog->m_cityId) OnClick(id);
    }
    // Seven cities give 7 * 57 = 399, exactly the height passed to `addListTo`.
    return {219, 57 * float(count)};
}
void CCAncientCityList::OnClick(int cityId) {
    // The selection must not change while a request for the current city is pending.
    if (!m_dialog->isReady()) return;
    discard(m_highlight);
    CCNode* row = m_rows->getChildByTag(cityId);
    m_highlight = addSprite(row, "UI/a/a552_15.png", middle(row), Middle, 4);
    m_dialog->m_cityId = cityId;
}
