/*
 * Produces goods in the workshop, for free or for gold, and sells the stock for silver. The state
 * lives in `G::workShopInfo`: `load` requests it, replies change it, and `updateInfos` copies it
 * to the labels, the bar and the buttons. A click on the produce button goes to `produce` while a
 * free production is ready, and otherwise to a question that leads to `force`. Both send the crit
 * option shown by the check boxes and end in `produced`. Producing, forcing and selling exclude
 * one another through `isBusy`.
 */
#include "features/economy/CCWorkShopDialogNew.h"

#include <algorithm>

#include "net/messages/character.h"
#include "state/economy.h"
#include "state/production.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CheckBox.h"
#include "ui/eachChange.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CCWorkShopDialogNew> NAMELESS{Tab::Workshop};
static constexpr uint8_t WorkshopGoods = 3;
static constexpr const char* ProductionSheets[] = {"Image/Anim/Produce1.plist", "Image/Anim/Produce2.plist",
                                                   "Image/Anim/Produce3.plist"};

// `initUI` is handed to `buildWith` together with the pictures it needs. Until it has run, the
// pointers to labels and buttons are null.
CCWorkShopDialogNew::CCWorkShopDialogNew() {
    for (const char* sheet : ProductionSheets) CCReourceManager::addSpriteFramesWithFile(sheet);
    buildWith({"UI/a/a{838-840}.png", "UI/a/a583.png", "UI/a/a142_2.png"}, {this, &CCWorkShopDialogNew::initUI});
}
// Removes the same sheets that the constructor added, so both must keep using the one list.
CCWorkShopDialogNew::~CCWorkShopDialogNew() {
    for (const char* sheet : ProductionSheets) CCReourceManager::removeSpriteFramesFromFile(sheet);
}

void CCWorkShopDialogNew::initUI() {
    constexpr ccColor3B orange{255, 186, 0}, grey{237, 237, 237}, pale{245, 245, 147};
    CCSprite* left = addSprite(this, "UI/a/a838.png", {200, 217});
    addLabel(left, game_str("lk.zf1"), middle(left) - CCPoint{35, 120}, orange, 18);
    m_levelLabel = addLabel(left, "0", middle(left) + CCPoint{15, -120}, orange, 18);
    addSpriteFrame(left, "b47.png", middle(left) - CCPoint{150, 155}, LeftMiddle);
    m_bar = addSpriteFrame(left, "b46.png", middle(left) - CCPoint{150, 155}, LeftMiddle);
    // The bar is anchored at its left edge. A horizontal scale of 0 shows it empty, and larger
    // scales let it grow to the right.
    m_bar->setScale(0, 1);
    m_progressLabel = addLabel(left, "0/0", middle(left) - CCPoint{0, 155}, grey, 14);

    CCSprite* right = addSprite(this, "UI/a/a839.png", {600, 217});
    CCSprite* board = addSprite(right, "UI/a/a840.png", middle(right) - CCPoint{0, 30});
    CCSprite* frame = addSprite(board, "UI/a/a583.png", {70, middle(board).y});
    addSpriteFrame(frame, "d1034.png", middle(frame));
    addLabel(frame, game_str("lk.goods3"), {middle(frame).x, 22}, pale);
    // Creates a plate with a caption and returns only the label of the value, which `updateInfos`
    // fills in later.
    const auto addField = [&](const char* key, float y) {
        CCSprite* plate = addSprite(board, "UI/a/a142_2.png", middle(board) + CCPoint{50, y});
        addLabel(plate, game_str(key), {40, middle(plate).y}, grey);
        return addLabel(plate, "0", {120, middle(plate).y}, grey);
    };
    m_stockLabel = addField("lk.zf2", 30);
    m_valueLabel = addField("lk.zf3", -30);

    auto* menu = add(this, make<MyMenu>());
    const auto addOption = [&](Tag tag, const char* key, float y) {
        CCMenuItem* box = addCheckBox(*this, menu, {tag, "c206", "", {460, y}});
        addLabel(this, game_str(key), {580, y}, {240, 240, 0});
        return box;
    };
    m_firstBox = addOption(FirstOption, "lk.bjl", 380);
    m_secondBox = addOption(SecondOption, "lk.bjl2", 320);
    m_produceButton = addTextBtn(menu, {Produce, "c68", "lk.sc", {490, 50}, pale});
    m_sellButton = addTextBtn(menu, {Sell, "c69", "lk.mc", {670, 50}, pale});
    addLabel(this, game_str("lk.sccs"), {490, 80}, White, 18);
    m_freeLabel = addLabel(this, "", {540, 80}, White, 18);

    // This must come after the labels, the boxes and the buttons are created: if the data is
    // already known, `load` writes to them at once.
    load();
    // Other code resets `isLoadWorkShop` when the workshop's data is outdated. Then request the data again.
    eachChange(
        this, [] { return G::isLoadWorkShop; }, [this] { load(); });
    // The stock and the free productions can also change without this dialog, for example when the assistant produces
    // goods.
    eachChange(
        this, [] { return std::pair(G::workShopInfo.productionsLeft, G::workShopInfo.items); },
        [this] { updateInfos(); });
}

// True if the workshop's data has arrived. The stock may be outdated.
static bool isKnown() { return G::isLoadWorkShop || !G::workShopInfo.items.empty(); }
// If the data is outdated but goods are known, the old values stay visible while the new ones are
// requested. If nothing is known yet, the method returns early, and the watcher in `initUI` calls
// it again when `isLoadWorkShop` changes.
void CCWorkShopDialogNew::load() {
    if (!G::isLoadWorkShop) send(Packet_C2S_WorkShopInfo());
    if (!isKnown()) return;
    updateInfos();
    showCrit(G::workShopInfo.crit);
}
void CCWorkShopDialogNew::updateInfos() {
    // The number is read as a signed byte, so a stored 255 counts as -1 here.
    const int free = int8_t(G::workShopInfo.productionsLeft);
    m_freeLabel->setString(to_str(free));
    getTextBtnLabel(m_produceButton)->setString(game_str(free == 0 ? "lk.qzsc" : "lk.sc"));
    // If the list has no goods of this type, the labels and the bar keep what they showed before.
    for (const WorkShopItemInfo& goods : G::workShopInfo.items) {
        if (goods.type != WorkshopGoods) continue;
        // The next level needs twice the current level as progress. At level 30 with a progress of
        // 15, 60 is needed and the bar is filled to a quarter. At level 0 the bar stays empty,
        // which avoids a division by zero.
        const int64_t needed = 2 * int64_t(goods.level);
        m_bar->setScale(needed > 0 ? std::clamp(float(goods.progress) / float(needed), 0.f, 1.f) : 0, 1);
        m_progressLabel->setString(outOf(goods.progress, needed));
        m_levelLabel->setString(to_str(goods.level));
        m_stockLabel->setString(to_str(goods.stock));
        // The stock is widened first, so that the product is calculated with 64 bits.
        m_valueLabel->setString(to_str(int64_t(goods.stock) * goods.price));
        m_sellButton->setEnabled(goods.stock != 0);
    }
}
// 0 clears both boxes, and 1 and 2 tick the first or the second. Greater values leave the boxes as
// they are.
void CCWorkShopDialogNew::showCrit(int choice) {
    if (choice > SecondOption) return;
    tick(m_firstBox, choice == FirstOption);
    tick(m_secondBox, choice == SecondOption);
}
// The boxes themselves store the choice. The result is 2 for the second box, 1 for the first and 0
// for none, and it serves as an index in `produce` and `force`.
uint8_t CCWorkShopDialogNew::shownCrit() const { return isTicked(m_secondBox) ? 2 : isTicked(m_firstBox); }

void CCWorkShopDialogNew::OnClick(int tag) {
    if (!isKnown()) return load();  // ask again, in case the first reply got lost
    if (tag == Sell) return sell();
    // The tags of the two boxes are also the numbers of the options, so the tag can be passed on
    // unchanged.
    if (tag != Produce) return chooseCrit(tag);
    mustForce() ? offerForcing() : produce();
}
bool CCWorkShopDialogNew::isBusy() const { return isAsking(S_2_C_PRODUCT, S_2_C_FORCE_PRODUCT, S_2_C_SALE); }
void CCWorkShopDialogNew::chooseCrit(int option) {
    // A click on the ticked option clears it: with option 2 shown, clicking 2 gives 0. Clicking
    // the other option moves the tick, so both are never ticked by a click. The boxes change
    // before the reply, which then sets them to `workShopSelectCrit`.
    showCrit(shownCrit() == option ? 0 : option);
    if (isAsking(S_2_C_WORKSHOP_SELECT_CRIT)) return;
    const auto chosen = [this] { showCrit(G::workShopSelectCrit); };
    request(Packet_C2S_WorkshopSelectCrit{shownCrit()}, {S_2_C_WORKSHOP_SELECT_CRIT}, chosen, Quietly);
}

// True if the player has no free production left, or would have to wait for the next one.
bool CCWorkShopDialogNew::mustForce() const {
    // The second condition covers the case in which free productions are left but the waiting time
    // has not run out.
    return G::workShopInfo.productionsLeft == 0 || G::charTimeInfo[Packet_S2C_CharTimeInfo::Workshop].left() > 0;
}
void CCWorkShopDialogNew::offerForcing() {
    const uint32_t price = G::workShopInfo.forcedPrice;
    if (G::charInfo.gold < price) return toast(game_str("dialog.workshop.error1"), Yellow);
    if (isBusy()) return toast(game_str("dialog.workshop.error2"), Yellow);
    // The wait for the next production may have ended while the question was open.
    const auto agreed = [this] { mustForce() ? force() : produce(); };
    // With free productions left, the gold only ends the waiting time. This case has its own
    // notice, so it is told apart from buying a production.
    const bool isWaiting = G::workShopInfo.productionsLeft > 0;
    askOnce(isWaiting ? CostNotice::WorkshopCoolDown : CostNotice::ForcedProduction, agreed,
            {.spent = {isWaiting ? "sysset.notice.text29" : nullptr, price}})
        ->setStr(game_str("dialog.workshop.text2", price))
        ->whilePriced([] { return G::workShopInfo.forcedPrice; }, {this, &CCWorkShopDialogNew::offerForcing});
}
void CCWorkShopDialogNew::produce() {
    if (isBusy()) return toast(game_str("notice.socket.error2"), Yellow, {530, 350});
    // Indexed by `shownCrit`: no option needs no gold, the first needs 1 and the second 3. With
    // the second box ticked and 2 gold, the request is not sent.
    constexpr uint32_t goldOfCrit[] = {0, 1, 3};
    if (G::charInfo.gold < goldOfCrit[shownCrit()]) return tell(game_str("dialog.workshop.error4"), OneLine, 60);
    const auto done = [this] {
        showCrit(G::workShopInfo.crit);
        produced(G::item_counts);
    };
    request(Packet_C2S_WorkShopProduce{WorkshopGoods, shownCrit()}, {S_2_C_PRODUCT}, done, Quietly);
}
void CCWorkShopDialogNew::force() {
    // The gold is checked again, because it may have been spent while the question was open.
    if (G::charInfo.gold < G::workShopInfo.forcedPrice) return toast(game_str("dialog.workshop.error1"), Yellow);
    // Only this message numbers the options differently: 0 is the first option, and 1 is none.
    constexpr uint8_t asForced[] = {1, 0, 2};
    const auto done = [this] { produced(G::force_item_counts); };
    request(Packet_C2S_WorkShopForceProduce{WorkshopGoods, asForced[shownCrit()]}, {S_2_C_FORCE_PRODUCT}, done,
            Quietly);
}
// The number of pieces selects the animation, so 2 plays "QT0116_1_". The numbers are updated in
// any case, but outside 1 to 3 there is no animation to index, and the method stops.
void CCWorkShopDialogNew::produced(int pieces) {
    constexpr const char* animations[] = {"QT0116_", "QT0116_1_", "QT0116_2_"};
    updateInfos();
    if (pieces < 1 || pieces > 3) return;
    m_work.play();
    CDialogButtonWidget::playAnimal(this, {200, 240}, 11, animations[pieces - 1], 1);
}

void CCWorkShopDialogNew::sell() {
    constexpr int64_t mostSilver = 1'800'000'000;
    if (isBusy()) return toast(game_str("notice.socket.error2"), Yellow);
    if (G::workShopInfo.items.empty()) return;
    const WorkShopItemInfo& goods = G::workShopInfo.items[0];
    // A sale that would raise the silver above the limit is refused before it is sent. With
    // 1,799,960,000 silver, a stock of 1,000 at a price of 50 would give 1,800,010,000, which is
    // too much.
    if (int64_t(goods.stock) * goods.price + G::charInfo.silver > mostSilver)
        return toast(game_str("dialog.workshop.error3"), Yellow);
    request(Packet_C2S_WorkShopSale{WorkshopGoods}, {S_2_C_SALE}, &CCWorkShopDialogNew::sold, Quietly);
}
void CCWorkShopDialogNew::sold() {
    updateInfos();
    // The reply can also report that nothing was sold. Then the numbers are updated, but there is
    // no sound or animation.
    if (!Packet_S2C_WorkShopSaleRes::wasSold) return;
    m_coins.play();
    CDialogButtonWidget::playAnimal(this, {360, 240}, 12, "QT_0115_", 1);
}
