#include "features/economy/CCAppointDialog.h"

#include "features/city/CoolDownFee.h"
#include "features/economy/AppointPanels.h"
#include "features/economy/ItemSale.h"
#include "features/items/ItemDetails.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/city_life.h"
#include "net/Until.h"
#include "state/economy.h"
#include "state/equipment_draw.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/Reward.h"
#include "ui/CCOKDialog.h"
#include "ui/Countdown.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CCAppointDialog> NAMELESS;

// If a merchant brings an item of low quality, the game can sell it at once. The player sets the limit in this dialog.
class CCSellSetting : public Dialog {
public:
    static constexpr int KeepAll = 2;
    static inline int keptFrom = KeepAll;

    CCSellSetting() {
        addSprite(this, "UI/a/a208.png", {400, 240});
        addLabel(this, game_str("dialog.appoint.autosell.text8"), {400, 410}, White, 18);
        m_menu = add(this, make<MyMenuNotPass>());
        const Frames plain{"c47_1.png", "c47_1.png"};
        addTextBtn(m_menu, {Cancel, plain, "dialog.appoint.autosell.text10", {480, 80}});
        addTextBtn(m_menu, {Confirm, plain, "dialog.appoint.autosell.text2", {320, 80}});
        constexpr const char* captions[] = {"dialog.appoint.autosell.text3", "dialog.appoint.autosell.text4",
                                            "dialog.appoint.autosell.text5", "dialog.appoint.autosell.text6",
                                            "dialog.appoint.autosell.text7"};
        for (int quality = KeepAll; quality <= 6; ++quality) {
            const float y = 460 - 50 * float(quality);
            addTextBtn(m_menu, {quality, {"d658_1.png", "d658_2.png", "d658_2.png"}, "", {330, y}})
                ->setEnabled(quality != m_chosen);
            addLabel(this, game_str(captions[quality - KeepAll]), {360, y}, Straw, AlignLeft, 18);
        }
    }

private:
    // The other tags, 2 to 6, belong to the rows. If the player confirms a row, `keptFrom` becomes the row's tag.
    enum Tag { Confirm, Cancel };
    void OnClick(int tag) override {
        if (tag == Confirm) keptFrom = m_chosen;
        if (tag <= Cancel) return removeFromParent();
        for (const int row : {std::exchange(m_chosen, tag), tag})
            static_cast<CCMenuItem*>(m_menu->getChildByTag(row))->setEnabled(row != tag);
    }

    CCMenu* m_menu;
    int m_chosen = keptFrom;
};
static const Until NAMELESS(AnotherRole, CCSellSetting::keptFrom);

static MarkedCoolDown& appointingWait() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::Appointment]; }
static int ofAppointedItem(const char* attribute) {
    return CCDataTools::getItemInfo(G::appointEqXmlID).number(attribute);
}

CCAppointDialog::CCAppointDialog() {
    m_card = add(this, make<ItemInfoPanel>(), {632, 58});
    m_card->setIsShopUse(true);
    const auto addField = [&](const char* key, float y) {
        CCSprite* field = addSprite(this, "UI/a/a313.png", {20, y}, BottomLeft);
        addLabel(field, game_str(key), {38, middle(field).y});
        return addNumber(field, {140, middle(field).y});
    };
    m_rewards = add(this, make<AppointTopPanel>(), {12, 300});
    m_merchants = add(this, make<AppointDownPanel>(addField("lk.appiont.hf", 32)), {12, 58});
    m_coolDownLabel = addField("lk.appiont.lq", 8);
    auto* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {Appoint, "c48", "lk.appiont.wp", {350, 34}});
    m_sellButton = addTextBtn(menu, {Sell, "c48", "lk.appiont.mc", {590, 34}});
    show(addTextBtn(menu, {AutoSell, "c47", "dialog.appoint.autosell.text1", {710, 34}}), G::charInfo.vipLevel > 2);
    m_priceCaption = addLabel(this, game_str("lk.appiont.mc1"), {445, 34}, White, 18);
    m_priceLabel = addNumber(this, {485, 34});
    m_notices = add(this, make<CCNoticeLayer>());

    m_rewards->updateInfo();
    m_merchants->updateInfo();
    showSale(false);
    updateTimer();
    schedule(&CCAppointDialog::updateTimer, 1);
}

void CCAppointDialog::updateTimer(float) {
    MarkedCoolDown& wait = appointingWait();
    const int64_t left = wait.left();
    if (left == 0) wait = {};
    m_coolDownLabel->setColor(wait.allowed() ? Leaf : ccColor3B{51, 204, 255});
    m_coolDownLabel->setString(countdownText(left));
}
void CCAppointDialog::showSale(bool isOffered) {
    show(m_sellButton, isOffered);
    m_priceCaption->setVisible(isOffered);
    m_priceLabel->setString(isOffered ? to_str(ofAppointedItem("sell")) : "");
}

void CCAppointDialog::OnClick(int tag) {
    if (tag == Appoint) return appoint();
    if (tag == AutoSell) {
        addToScene(make<CCSellSetting>(), 60);
    } else if (!isBusy()) {
        if (ofAppointedItem("qualityType") <= 3) return sell();
        ask([this] { sell(); })->setItemOp("lk.appiont.text1", G::appointEqXmlID, "lk.appiont.text2");
    }
}

bool CCAppointDialog::isBusy() const {
    return m_isComing || isAsking(S_2_C_APPOINT_ITEM, S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE);
}
void CCAppointDialog::endWait() {
    constexpr uint8_t kind = 3;
    payCoolDown(this,
                {.notice = CostNotice::AppointingCoolDown,
                 .price = [] { return CCDataUitls::killCDGold(kind, int32_t(appointingWait().left())); },
                 .question = "",
                 .z = 100,
                 .paid = "sysset.notice.text27",
                 .paidAt = {400, 240},
                 .pay =
                     [this] {
                         request(
                             Packet_C2S_DeleteCDTime{kind}, {S_2_C_DELETE_CD_TIME}, [this] { updateTimer(); }, Quietly);
                     },
                 .tooPoor =
                     [this] {
                         m_notices->showMsg("lk.appiont.error4", "0xff0000", {400, 200});
                     }},
                {this, &CCAppointDialog::order});
}
void CCAppointDialog::appoint() {
    if (G::charInfo.silver < uint32_t(m_merchants->cost()))
        return m_notices->showMsg("lk.appiont.error1", "0xff0000", {300, 50});
    if (isBusy()) return;
    appointingWait().left() > 0 && !appointingWait().allowed() ? endWait() : order();
}
void CCAppointDialog::order() {
    request(
        Packet_C2S_AppointItem{Packet_C2S_AppointItem::ForSilver}, {S_2_C_APPOINT_ITEM},
        [this] {
            m_isComing = true;
            withDrawnItems(this, {this, &CCAppointDialog::appointed});
        },
        Quietly);
}
void CCAppointDialog::appointed() {
    m_isComing = false;
    const auto& rewards = G::appointItemsInfo.rewards;
    const ItemData* item =
        !rewards.empty() && rewards[0].type == Reward::Item ? ItemStore::find(rewards[0].value) : nullptr;
    G::appointRet = item != nullptr;
    if (!item) return;
    G::appointEqID = int32_t(item->uniqueId);
    G::appointEqXmlID = item->itemId;
    for (size_t i = 0; i < Appointing::RewardItems.size(); ++i)
        if (Appointing::RewardItems[i] == item->itemId) ++Appointing::shared().collected[i];
    m_rewards->updateInfo();
    m_merchants->updateInfo();
    m_card->updateInfos(item->uniqueId);
    showSale(true);
    updateTimer();
    if (CCSellSetting::keptFrom == CCSellSetting::KeepAll || ofAppointedItem("qualityType") >= CCSellSetting::keptFrom)
        return;
    sell();
    show(m_sellButton, !isBusy());
}

void CCAppointDialog::sell() {
    if (!hasRoomForSilver(ofAppointedItem("sell")))
        return m_notices->showMsg("lk.appiont.error5", "0xff0000", {400, 50});
    request(Packet_C2S_SaleEquipmentFromWareHouse{uint32_t(G::appointEqID)}, {S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE},
            &CCAppointDialog::sold, Quietly);
}
void CCAppointDialog::sold() {
    if (G::saleEqRes) m_coins.play();
    tellOfSale(m_notices, G::appointEqXmlID);
    showSale(!G::saleEqRes);
}
