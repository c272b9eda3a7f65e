#include "features/items/CCNewAppointDialog.h"

#include <algorithm>
#include <cstdio>

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCAction.h"
#include "features/economy/ResStorageItemInfoPanel.h"
#include "features/items/CCNew10Choose.h"
#include "features/items/CCNewSellSetting.h"
#include "features/items/ItemDetails.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/equipment_draw.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/presentation.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;

static const DialogTab<CCNewAppointDialog> NAMELESS{Tab::Chests};

DrawnReward::DrawnReward(const AppointItem& reward) : amount(reward.amount) {
    if (reward.type != Reward::Item) {
        const Reward shown = CCDataTools::getRewardIconPathAndNameAndCount(int(reward.type), int(reward.value));
        icon = shown.icon, name = shown.name;
    } else if (const ItemData* item = ItemStore::find(reward.value)) {
        const CCXMLData row = CCDataTools::getItemInfo(item->itemId);
        uniqueId = item->uniqueId;
        itemId = item->itemId;
        quality = row.number("qualityType");
        icon = "Image/" + row.text("icon");
        name = row.text("name");
        color = CCDataTools::getQualityColor(quality);
    }
}
bool DrawnReward::isSoldAtOnce() const {
    const int level = CCNewSellSetting::level();
    return uniqueId && level > 0 && quality <= level + 1;
}
void DrawnReward::announce(CCNoticeLayer* notices, CCPoint at) const {
    notices->showRoundMsg2(game_str("dialog.appoint.text15"), "*" + to_str(amount), name, "0x00ff00", color, at);
}

std::string DrawOffer::priceText() const {
    static constexpr const char* keys[] = {"dialog.appoint.silvercost", "dialog.appoint.silver10cost",
                                           "dialog.appoint.goldcost", "dialog.appoint.gold10cost"};
    return game_str(keys[2 * isGold + isTen]);
}
void DrawOffer::confirm(Widgets& screen, Callback<> agreed) const {
    static constexpr const char* keys[] = {"dialog.appoint.silvercost_confirm", "dialog.appoint.silver10cost_confirm",
                                           "dialog.appoint.goldcost_confirm", "dialog.appoint.gold10cost_confirm"};
    static constexpr CostNotice kinds[] = {CostNotice::SilverDraw, CostNotice::TenSilverDraws, CostNotice::GoldDraw,
                                           CostNotice::TenGoldDraws};
    const int way = 2 * isGold + isTen;
    screen.askOnce(kinds[way], std::move(agreed))
        ->buyNotice(keys[way], std::atoi(priceText().c_str()),
                    isGold ? "dialog.appoint.jinbi" : "dialog.appoint.yinbi");
}
bool DrawOffer::pay(CCNoticeLayer* notices) const {
    uint32_t& stock = isGold ? G::charInfo.gold : G::charInfo.silver;
    const auto price = uint32_t(std::atoi(priceText().c_str()));
    if (stock < price) {
        notices->showMsg(isGold ? "dialog.appoint.error2" : "dialog.appoint.error1", "0xff0000", {400, 240});
        return false;
    }
    G::drawPayment = {&stock, stock, stock - price, isGold && !isTen};
    stock -= price;
    return true;
}
Packet_C2S_AppointItem DrawOffer::message() const {
    return {isGold ? Packet_C2S_AppointItem::ForGold : Packet_C2S_AppointItem::ForSilver, isTen};
}

// Layout, prices and free draws

CCNewAppointDialog::CCNewAppointDialog()
    : m_itemCard(add(this, make<ItemInfoPanel>(), {632, 58})),
      m_resourceCard(add(this, make<ResStorageItemInfoPanel>(), {632, 60})),
      m_notices(add(this, make<CCNoticeLayer>(), {}, 50)) {
    CCNewSellSetting::level();  // stores the default if the setting is missing
    m_itemCard->setIsShopUse(true);
    m_resourceCard->setVisible(false);
    buildWith({"UI/a/a{554,584,642-644}.png", "Image/Anim/{QT126_1,QT126_2,QT127}.plist"},
              {this, &CCNewAppointDialog::loadRes}, [] {});
}
CCNewAppointDialog::~CCNewAppointDialog() {
    if (m_tenDrawn && m_tenDrawn->isTicking()) m_tenDrawn->removeFromParent();
}

void CCNewAppointDialog::loadRes() {
    addChest(false);
    addChest(true);
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {OneForSilver, "c47", "dialog.appoint.text5", {95, 200}, Cream});
    addTextBtn(menu, {TenForSilver, "c47", "dialog.appoint.text7", {240, 200}, Cream});
    addTextBtn(menu, {OneForGold, "c48", "dialog.appoint.text6", {405, 200}, Cream});
    show(addTextBtn(menu, {TenForGold, "c48", "dialog.appoint.text8", {550, 200}, Cream}), !G::s_isSpecialVersion);
    addTextBtn(menu, {Settings, "c48", "dialog.appoint.text11", {90, 35}, Cream, 16});
    m_sellButton = addTextBtn(menu, {Sell, "c48", "dialog.appoint.text14", {240, 35}, Cream, 16});
    show(m_sellButton, false);
    await({S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE}, &CCNewAppointDialog::waitSaleResponse, EachTime);
    schedule(&CCNewAppointDialog::tickTime, 1);
    tickTime();
}
void CCNewAppointDialog::addChest(bool isGold) {
    Chest& chest = m_chests[isGold];
    const ccColor3B color = isGold ? Yellow : Cream;
    CCSprite* panel = chest.panel = addSprite(this, "UI/a/a642.png", {isGold ? 323.f : 13.f, 63}, BottomLeft);
    addSpriteFrame(panel, "d733.png", {155, 261});
    addSpriteFrame(panel, "d783.png", {155, 261});
    chest.picture = addSpriteFrame(panel, isGold ? "d927.png" : "d926.png", {155, 261});
    addPlate(panel, "UI/a/a584.png", {middle(panel).x, panel->getContentSize().height - 20},
             game_str(isGold ? "dialog.appoint.text4" : "dialog.appoint.text3"), Cream);
    chest.free = addMultiLineLabel(panel, "", {300, 0}, {180, 27}, Straw, AlignLeft, 18);
    CCSprite* purse = addSpriteFrame(this, isGold ? "f69.png" : "f70.png", {isGold ? 540.f : 340.f, 35});
    chest.stock = addLabel(purse, "", {135, middle(purse).y}, color, 18);
    if (isGold && G::s_isSpecialVersion) return;
    const auto addPrice = [&](float x, bool isTen) {
        CCSprite* box = addSpriteFrame(panel, isGold ? "d931.png" : "d930.png", {x, 80});
        return addMultiLineLabel(box, DrawOffer{isGold, isTen}.priceText(), {200, 0}, {155, middle(box).y}, color,
                                 AlignLeft, 18);
    };
    chest.price = addPrice(55, false);
    addPrice(200, true);
}

static int64_t freeSilverDraws() {
    return std::max<int64_t>(0, std::atoll(game_str("dialog.appoint.freetry").c_str()) - G::appointInfo.freeSilverUsed);
}
static bool isFreeDraw(DrawOffer draw) {
    return !draw.isTen && (draw.isGold ? G::appointInfo.goldWait.surelyLeft() == 0 : freeSilverDraws() > 0);
}
void CCNewAppointDialog::tickTime(float) {
    if (!Replies::isUnderWay(S_2_C_APPOINT_ITEM)) G::drawPayment.giveBack();
    const std::string free = game_str("dialog.appoint.text13");
    const auto wait = int32_t(G::appointInfo.goldWait.surelyLeft());
    m_chests[0].free->setString(game_str("dialog.appoint.text9", freeSilverDraws()));
    m_chests[1].free->setString(wait > 0 ? game_str("dialog.appoint.text10", CCDataUitls::getTimeHourStr(wait)) : free);
    for (const bool isGold : {false, true}) {
        const DrawOffer one{isGold, false};
        if (CCLabel* price = m_chests[isGold].price) price->setString(isFreeDraw(one) ? free : one.priceText());
        m_chests[isGold].stock->setString(to_str(isGold ? G::charInfo.gold : G::charInfo.silver));
    }
}

// Buttons, and the draws from the chests

void CCNewAppointDialog::OnClick(int tag) {
    if (tag == Settings) return void(addToScene(make<CCNewSellSetting>(), 60));
    if (tag != Sell) return offer({tag >= OneForGold, tag == TenForSilver || tag == TenForGold});
    if (m_drawn->quality <= 3) return sellDrawn(*m_drawn);
    ask([this, piece = *m_drawn] {
        sellDrawn(piece);
    })->setItemOp("lk.appiont.text1", m_drawn->itemId, "lk.appiont.text2");
}
bool CCNewAppointDialog::isBusy() const { return m_isComing || isAsking(S_2_C_APPOINT_ITEM); }
void CCNewAppointDialog::offer(DrawOffer way) {
    if (isBusy()) return;
    if (isFreeDraw(way)) return draw(way, true);
    if (way.isGold && G::s_isSpecialVersion) return m_notices->showMsg("lk.appiont.error9", "0xff0000", {400, 240});
    way.confirm(*this, [this, way] { draw(way, isFreeDraw(way)); });
}
void CCNewAppointDialog::draw(DrawOffer way, bool isFree) {
    if (isBusy() || (!isFree && !way.pay(m_notices))) return;
    request(
        way.message(), {S_2_C_APPOINT_ITEM},
        [this, way] {
            m_isComing = true;
            withDrawnItems(this, [this, way] { drawn(way); });
        },
        way.isTen ? WithIndicator : Quietly);
}
void CCNewAppointDialog::drawn(DrawOffer way) {
    m_isComing = false;
    tickTime();
    const auto& rewards = G::appointItemsInfo.rewards;
    if (rewards.empty()) return;
    if (way.isTen) return void(m_tenDrawn = addToScene(make<CCNew10Choose>(this, way.isGold), 60));
    m_drawn.emplace(rewards.front());
    showItemInfo(*m_drawn);
    m_drawn->announce(m_notices, {400, 240});
    show(m_sellButton, m_drawn->uniqueId && CCNewSellSetting::level() == 0);
    m_drawn->isSoldAtOnce() ? sellDrawn(*m_drawn) : openChest(way.isGold);
}
void CCNewAppointDialog::showItemInfo(const DrawnReward& reward) {
    m_itemCard->setVisible(reward.uniqueId);
    m_resourceCard->setVisible(!reward.uniqueId);
    if (reward.uniqueId)
        m_itemCard->updateLocalInfos(reward.itemId);
    else
        m_resourceCard->updateLocalInfos(reward.icon, reward.name, int(reward.amount));
}
void CCNewAppointDialog::openChest(bool isGold) {
    const Chest& chest = m_chests[isGold];
    const std::string prefix = isGold ? "QT126_2_" : "QT126_1_";
    SpriteFrameCache::shared().addSheet(isGold ? "Image/Anim/QT126_2.plist" : "Image/Anim/QT126_1.plist");
    chest.picture->setVisible(false);
    addSpriteFrame(chest.panel, prefix + "01.png", {155, 286})
        ->runAction(Do::sequence({Do::animate(CDialogButtonWidget::createAnimal(24, prefix), 0.9f),
                                  Do::call([closed = chest.picture] { closed->setVisible(true); }), Do::remove()}));
}

// Selling

void CCNewAppointDialog::sellDrawn(const DrawnReward& piece) {
    if (piece.uniqueId == m_drawn->uniqueId) show(m_sellButton, false);
    sell(piece, m_notices, {400, 240});
}
void CCNewAppointDialog::sell(const DrawnReward& item, CCNoticeLayer* notices, CCPoint at) {
    m_sales.push_back({item, notices, at});
    send(Packet_C2S_SaleEquipmentFromWareHouse{item.uniqueId});
}
// Several sales can be answered in one frame, but this function then runs only once. If an item is gone, all earlier
// sales count as answered, too, because the server answers in order.
void CCNewAppointDialog::waitSaleResponse() {
    const auto isSold = [](const Sale& sale) { return !ItemStore::find(sale.item.uniqueId); };
    auto open = std::find_if(m_sales.rbegin(), m_sales.rend(), isSold).base();
    if (!G::saleEqRes && open != m_sales.end()) ++open;
    if (std::any_of(m_sales.begin(), open, isSold)) m_saleSound.play();
    for (auto sale = m_sales.begin(); sale != open; ++sale)
        (sale->notices ? sale->notices.get() : m_notices)
            ->showRoundMsg("lk.appiont.text3", isSold(*sale) ? "lk.appiont.text4" : "lk.appiont.text5",
                           "[" + sale->item.name + "]", "0x00ff00", sale->item.color, sale->at);
    m_sales.erase(m_sales.begin(), open);
}
