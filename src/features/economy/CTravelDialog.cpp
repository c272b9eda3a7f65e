/*
 * Sends out caravans for rewards and refreshes the merchants, whose number determines the bonus.
 * Loading, refreshing and buying a caravan all go through `load` and share one reply, handled by
 * `loadInfo`, while a free caravan has a request and a reply of its own. After each info reply,
 * `loadInfo` calls `refreshOnceMore`, so an automatic refresh continues from reply to reply. It
 * ends when all merchants are present, the gold is too low, a refresh changes nothing, a reply is
 * lost or the player stops it.
 */
#include "features/economy/CTravelDialog.h"

#include <algorithm>

#include "config/lookups/equipment.h"
#include "net/messages/character.h"
#include "state/newDay.h"
#include "state/production.h"
#include "state/Reward.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/disableUntilAnswered.h"
#include "ui/eachChange.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CTravelDialog> NAMELESS{Tab::Caravans};
static constexpr const char* CaravanSheet = "Image/Anim/shanglv.plist";
// The first index is the merchant. The second is 0 for the picture of an absent merchant and 1 for
// a present one.
static constexpr const char* MerchantLooks[4][2] = {{"d788_2.png", "d788_1.png"},
                                                    {"d789_2.png", "d789_1.png"},
                                                    {"d790_2.png", "d790_1.png"},
                                                    {"d791_2.png", "d791_1.png"}};
static constexpr int FreeDispatches = Packet_S2C_EtchedHouseCaravanInfo::FreeDispatches;

static int64_t refreshPrice() { return G::s_getDiscountedValue(Discount::CaravanRefresh, 20); }
// The price before the discount rises by 20 with each bought caravan and stops at 100: the first
// costs 20, the second 40, and the fifth and later ones 100.
static int64_t dispatchPrice() {
    const int64_t bought = G::etchedHouseCaravanInfo.buyCount;
    return G::s_getDiscountedValue(Discount::Caravan, std::min<int64_t>(20 * (bought + 1), 100));
}

// Asks whether to start the automatic refresh and shows the price of one refresh. It knows nothing
// of the caravans: the caller passes in what happens on agreement, and either button closes the
// dialog.
class AutoRefreshDialog : public Dialog {
public:
    explicit AutoRefreshDialog(Callback<> agreed) : m_agreed(std::move(agreed)) {
        dimScreen(180);
        addSprite(this, "UI/a/a145.png", {400, 240});
        addLabel(this, game_str("dialog.travel.text17"), {400, 362}, {241, 242, 146}, 13);
        addMultiLineLabel(this, game_str("dialog.travel.text19", refreshPrice()), {522, 36}, {400, 290},
                          {241, 243, 194}, AlignLeft, 18);
        addLabel(this, game_str("dialog.travel.text20"), {400, 210}, {194, 202, 124}, 18);
        auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
        addTextBtn(menu, {Agree, "c48", "seatrade.sure", {288, 160}, {198, 195, 117}});
        addTextBtn(menu, {Cancel, "c47", "seatrade.nosure", {518, 160}, {198, 195, 117}});
    }

private:
    enum Tag { Agree, Cancel };
    void OnClick(int tag) override {
        // The callback must run first, because removing the dialog may destroy it together with
        // `m_agreed`.
        if (tag == Agree) m_agreed();
        removeFromParent();
    }

    const Callback<> m_agreed;
};

template <class Message>
void CTravelDialog::load(const Message& message) {
    // The three kinds of request share one reply, so a second request must wait. Otherwise its
    // reply could not be told from the first.
    if (isAsking(S_2_C_ETCHED_HOUSE_CARAVAN_INFO)) return;
    // Only loading the data shows the waiting indicator. Refreshing and buying run quietly, so an
    // automatic refresh does not make it flicker.
    const bool isOpening = std::is_same_v<Message, Packet_C2S_EtchedHouseCaravanDispatchInfo>;
    request(message, {S_2_C_ETCHED_HOUSE_CARAVAN_INFO}, &CTravelDialog::loadInfo, isOpening ? WithIndicator : Quietly);
    disableUntilAnswered(m_refreshButton, S_2_C_ETCHED_HOUSE_CARAVAN_INFO);
    // If no reply arrives within half a minute, end the automatic refresh. Otherwise a late reply would continue it,
    // and spend more gold.
    whenLost(S_2_C_ETCHED_HOUSE_CARAVAN_INFO, &CTravelDialog::endStalledRun);
}

CTravelDialog::CTravelDialog() {
    CCReourceManager::addSpriteFramesWithFile(CaravanSheet);
    add(this, CCReourceManager::spriteWithFile("UI/a/a405.png"), {13, 16})->setAnchorPoint(BottomLeft);
    addLabel(this, game_str("dialog.travel.text1"), {250, 385}, Straw, AlignLeft, 18);
    addMultiLineLabel(this, game_str("dialog.travel.text2"), {380, 0}, {250, 335}, Cream, AlignLeft, 18, LeftMiddle);
    addLabel(this, game_str("dialog.travel.text5"), {280, 45}, Cream, 18);
    m_leftLabel = addLabel(this, " ", {250, 280}, {0, 255, 255}, AlignLeft, 18);
    m_bonusLabel = addMultiLineLabel(this, "", {600, 0}, {380, 65}, {255, 188, 66}, AlignLeft, 18);
    constexpr const char* names[] = {"dialog.travel.text6", "dialog.travel.text7", "dialog.travel.text8",
                                     "dialog.travel.text9"};
    for (size_t i = 0; i < m_merchants.size(); ++i) {
        const float x = 105 + 143 * float(i);
        m_merchants[i] = {add(this, CCReourceManager::spriteWithSpriteFrameName(MerchantLooks[i][0]), {x, 164}, 10),
                          addLabel(this, game_str(names[i]), {x, 97}, Cream, 18)};
    }

    CCSprite* panel = addSprite(this, "UI/a/a109.png", {710, 244}, Middle, 20);
    addLabel(panel, game_str("dialog.travel.text10"), {middle(panel).x, panel->getContentSize().height - 10}, Cream);
    // The rows are created in advance for as many rewards as the game remembers. Each caption
    // stays hidden until `showDispatches` has a reward for its row.
    for (size_t row = 0; row < Packet_S2C_EtchedHouseCaravanDispatch::Remembered; ++row) {
        const float y = 340 - 23 * float(row);
        CCLabel* caption = addLabel(panel, game_str("dialog.travel.text14") + ":", {7, y}, Straw, AlignLeft);
        caption->setVisible(false);
        m_rewards.push_back(
            {caption, addLabel(panel, "", {caption->getContentSize().width + 10, y}, White, AlignLeft)});
    }

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 30);
    const auto addButton = [&](const Button& button) {
        CCMenuItem* item = addTextBtn(menu, button);
        item->setAnchorPoint(TopLeft);
        return item;
    };
    const Frames strong{"c48_1.png", "c48_2.png", "c47_3.png"};
    m_dispatchButton = addButton({Dispatch, strong, "dialog.travel.text3", {660, 59}});
    m_refreshButton = addButton({Refresh, strong, "dialog.travel.text4", {400, 310}});
    // The button exists only from VIP level 8 on. For other players `m_autoButton` stays null,
    // which `loadInfo` checks before using it.
    if (G::charInfo.vipLevel > 7)
        m_autoButton = addButton({AutoRefresh, {"c47", 3}, "dialog.travel.text17", {510, 310}});
    // `showDispatches` enables the button when the first data has arrived.
    m_dispatchButton->setEnabled(false);
    // The reward of a bought caravan arrives in a message of its own.
    await({S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH}, &CTravelDialog::showDispatches, EachTime);
    // Must come after the buttons are created, because `load` passes the refresh button to
    // `disableUntilAnswered`.
    load(Packet_C2S_EtchedHouseCaravanDispatchInfo());
    // A new day makes the displayed counts outdated, so the data is requested again while the
    // dialog stays open.
    eachChange(this, countedDay, [this] { load(Packet_C2S_EtchedHouseCaravanDispatchInfo()); });
}
CTravelDialog::~CTravelDialog() { CCReourceManager::removeSpriteFramesFromFile(CaravanSheet); }

void CTravelDialog::loadInfo() {
    m_isLoaded = true;
    m_arrival.play();
    showDispatches();
    int present = 0;
    for (size_t i = 0; i < m_merchants.size(); ++i) {
        // Each merchant has one bit in the mask, starting from the lowest. A mask of 5 (binary
        // 0101) means that the first and the third are there.
        const bool isThere = G::etchedHouseCaravanInfo.merchantMask >> i & 1;
        const auto [portrait, name] = m_merchants[i];
        // If the sheet has no such frame, the portrait keeps its previous look.
        if (CCSpriteFrame* look = CCReourceManager::spriteFrameByName(MerchantLooks[i][isThere]))
            portrait->setDisplayFrame(look);
        name->setColor(isThere ? Cream : ccColor3B{179, 179, 179});
        if (isThere) CDialogButtonWidget::playAnimal(this, portrait->getPosition(), 10, "SXSR_", 1, 20);
        present += isThere;
    }
    const bool areAll = present == int(m_merchants.size());
    // The bonus equals the number of merchants present, except that the full set gives 6. Three
    // merchants give 3.
    m_bonusLabel->setString(game_str("dialog.travel.text21", present, areAll ? 6 : present));
    m_refreshButton->setEnabled(!areAll);
    // `setAutoRefresh` writes to the label of this button, so it must not be reached without the
    // button.
    if (!m_autoButton) return;
    m_autoButton->setEnabled(!areAll);
    // The automatic refresh is switched off before the next step, so that no gold is spent once
    // all merchants are there.
    if (areAll) setAutoRefresh(false);
    refreshOnceMore();
}
void CTravelDialog::showDispatches() {
    // The count may exceed the number of free dispatches. The lower limit keeps the display from
    // showing a negative number.
    const int64_t left = std::max<int64_t>(0, int64_t(FreeDispatches) - G::etchedHouseCaravanInfo.dispatchCount);
    m_leftLabel->setString(game_str("dialog.travel.text11") + outOf(left, FreeDispatches));
    // This method also runs for replies to other requests, so the button stays disabled while a
    // dispatch is still unanswered.
    m_dispatchButton->setEnabled(!isAsking(S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH));
    getTextBtnLabel(m_dispatchButton)->setString(game_str(left > 0 ? "dialog.travel.text3" : "dialog.travel.text16"));

    constexpr ccColor3B colors[] = {{255, 255, 238}, {102, 255, 255}, {89, 255, 89}};
    auto row = m_rewards.begin();
    // The list can be shorter or longer than the rows. Unused rows keep their state, and entries
    // beyond the last row are not shown.
    for (const auto& [type, etchId, count] : G::etchedDispatchList) {
        row->caption->setVisible(true);
        row->value->setString(CCDataTools::getEtchName(type, etchId) + "*" + to_str(count));
        // The three colours belong to consecutive types starting at `FirstEtching`. If `isEtching`
        // accepts a further type, the table needs another entry.
        if (Reward::isEtching(type)) row->value->setColor(colors[type - Reward::FirstEtching]);
        if (++row == m_rewards.end()) break;
    }
}

void CTravelDialog::OnClick(int tag) {
    if (!m_isLoaded)
        return load(Packet_C2S_EtchedHouseCaravanDispatchInfo());  // ask again, in case the first reply got lost
    if (tag == Dispatch) return G::etchedHouseCaravanInfo.dispatchCount < FreeDispatches ? dispatch() : offerDispatch();
    if (tag == Refresh) return offerRefresh();
    // The same button that starts the automatic refresh also stops it, without a question.
    if (m_isAutomatic) return setAutoRefresh(false);
    // This dialog may be closed while the question is open. The weak pointer then makes the answer
    // do nothing.
    addToScene(make<AutoRefreshDialog>([dialog = Weak<CTravelDialog>(this)] {
                   if (!dialog) return;
                   dialog->setAutoRefresh(true);
                   dialog->refreshOnceMore();
               }),
               std::max(50, getZOrder()));
}

// Used for free caravans only. A bought caravan goes through `load`, and its reward reaches
// `showDispatches` through the handler registered in the constructor.
void CTravelDialog::dispatch() {
    const auto returned = [this] {
        CDialogButtonWidget::playAnimal(this, {400, 240}, 20, "QT022_", 1.5f, 1000);
        showDispatches();
    };
    request(Packet_C2S_EtchedHouseCaravanDispatch(), {S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH}, returned, Quietly);
    disableUntilAnswered(m_dispatchButton, S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH);
}
void CTravelDialog::offerDispatch() {
    const int vip = G::charInfo.vipLevel, bought = G::etchedHouseCaravanInfo.buyCount;
    // The most caravans that can be bought: 1 at VIP level 0, 10 at levels 1 to 5, 20 at 6 to 9,
    // and 30 from level 10.
    const int most = vip == 0 ? 1 : vip < 6 ? 10 : vip < 10 ? 20 : 30;
    if (bought >= most) return refuse("dialog.travel.text22");
    if (int64_t(G::charInfo.gold) < dispatchPrice()) return refuse("error.train.error3");
    m_isOffered = true;
    const auto buy = [this] {
        // The flag allows one purchase for each offer. `refresh` clears it too, so agreeing to an
        // offer made before a refresh buys nothing.
        if (!std::exchange(m_isOffered, false)) return;
        load(Packet_C2S_EtchedHouseCaravanDispatchBuy());
    };
    ask(buy, 500)
        ->setStr1(game_str("dialog.travel.text23") + to_str(dispatchPrice()))
        ->whilePriced(dispatchPrice, {this, &CTravelDialog::offerDispatch});
}

void CTravelDialog::offerRefresh() {
    const int refreshes = G::etchedHouseCaravanInfo.refreshCount;
    const auto agreed = [this] { refresh(); };
    // The first refresh is free. If the count changes while the free question is open, the price
    // rises from 0, and the player must be asked again with the real price.
    const auto price = [] { return G::etchedHouseCaravanInfo.refreshCount == 0 ? 0 : refreshPrice(); };
    const Callback<> askAgain(this, &CTravelDialog::offerRefresh);
    if (refreshes == 0) ask(agreed, 500)->setStr(game_str("dialog.travel.text12"))->whilePriced(price, askAgain);
    // The free refresh has been offered above. A negative count offers nothing at all.
    if (refreshes <= 0) return;
    if (G::charInfo.gold < refreshPrice()) return refuse("error.train.error3");
    askOnce(CostNotice::CaravanRefresh, agreed, {.z = 500, .spent = {"sysset.notice.text25", refreshPrice()}})
        ->setStr(game_str("dialog.travel.text13", refreshPrice()))
        ->whilePriced(price, askAgain);
}
void CTravelDialog::refresh() {
    m_isOffered = false;
    load(Packet_C2S_EtchedHouseCaravanRefresh());
}

// Needs `m_autoButton`. Clearing `m_before` lets a new run start even if nothing has changed since
// the last one.
void CTravelDialog::setAutoRefresh(bool isOn) {
    m_isAutomatic = isOn;
    m_before.reset();
    getTextBtnLabel(m_autoButton)->setString(game_str(isOn ? "dialog.travel.text18" : "dialog.travel.text17"));
}
// Sends at most one refresh. The reply calls this method again through `loadInfo`, which makes the
// run continue.
void CTravelDialog::refreshOnceMore() {
    const auto& caravan = G::etchedHouseCaravanInfo;
    if (!m_isAutomatic || isAsking(S_2_C_ETCHED_HOUSE_CARAVAN_INFO) || caravan.refreshCount < 0) return;
    // The first refresh is free, so the gold only matters when the count is above 0.
    if (caravan.refreshCount > 0 && G::charInfo.gold < refreshPrice()) {
        refuse("error.train.error3");
        return setAutoRefresh(false);
    }
    // Mask, count and gold together show whether the last refresh had an effect.
    const std::array<int64_t, 3> now{caravan.merchantMask, caravan.refreshCount, G::charInfo.gold};
    // If all three values equal those before the last refresh, the request achieved nothing, and
    // repeating it could go on forever. On the first pass `m_before` is empty and matches nothing.
    // A mask of 15 has the bits of all four merchants set, so there is nothing left to refresh
    // for.
    if (std::exchange(m_before, now) == now || (caravan.merchantMask & 15) == 15) return setAutoRefresh(false);
    G::isHasCostNotice[CostNotice::CaravanRefresh] = true;
    refresh();
}
