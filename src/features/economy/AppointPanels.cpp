#include "features/economy/AppointPanels.h"

#include "config/lookups/city.h"
#include "features/economy/ItemSale.h"
#include "net/messages/smithy.h"
#include "net/messages/warehouse.h"
#include "net/Until.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

Appointing& Appointing::shared() {
    static Appointing state;
    return state;
}
static const Until forgetAppointing(AnotherRole, Appointing::shared());

static void addSidePlate(Widgets& widgets, CCNode* panel, const char* key, float y) {
    CCSprite* plate = addSprite(panel, "UI/a/a309.png", {32, y});
    widgets.addMultiLineLabel(plate, game_str(key), {18, 70}, middle(plate), Straw, AlignLeft, 18);
}

AppointTopPanel::AppointTopPanel() {
    constexpr const char* pictures[] = {"Image/Item/ZM025.jpg", "Image/Item/ZM027.jpg", "Image/Item/SJ026.jpg",
                                        "Image/Item/SJ028.jpg", "Image/Item/PF025.jpg", "Image/Item/PF027.jpg",
                                        "Image/Item/DP026.jpg", "Image/Item/DP028.jpg"};
    addSprite(this, "UI/a/a310.png", {}, BottomLeft);
    addSidePlate(*this, this, "lk.appiont.wpjl", 70);
    auto* menu = add(this, make<MyMenu>());
    for (size_t i = 0; i < m_counts.size(); ++i) {
        const auto picture = [&] { return CCReourceManager::spriteWithFile(pictures[i], "d756.png"); };
        CCSprite* pressed = picture();
        addSpriteFrame(pressed, "d472.png", middle(pressed))->setScale(1.65f);
        const float x = 86 + 70 * float(i);
        auto* item =
            add(menu, make<CCMenuItemSprite>(picture(), pressed, [this, i] { OnClick(int(i)); }), {x, 73}, int(i));
        item->setScale(0.62f);
        m_counts[i] = addNumber(this, {x, 30});
    }
    m_notices = add(this, make<CCNoticeLayer>());
}
void AppointTopPanel::updateInfo() {
    for (size_t i = 0; i < m_counts.size(); ++i)
        m_counts[i]->setString(outOf(Appointing::shared().collected[i], Appointing::FullCount));
}
void AppointTopPanel::OnClick(int reward) {
    const size_t index = size_t(reward);
    if (Appointing::shared().collected[index] < Appointing::FullCount)
        return m_notices->showMsg("lk.appiont.error7", "0xff0000", {330, 10});
    if (isAsking(S_2_C_RECEIVE_STORE_REWARD)) return;
    const auto claimed = [this, index] {
        Appointing::shared().collected[index] -= Appointing::FullCount;
        tellOfItem(m_notices, Appointing::RewardItems[index], "lk.appiont.error8", "lk.appiont.error9", "0x33ff00",
                   {330, 10});
        updateInfo();
    };
    request(Packet_C2S_StoreReward{uint32_t(reward + 1)}, {S_2_C_RECEIVE_STORE_REWARD}, claimed, Quietly);
}

AppointDownPanel::AppointDownPanel(CCLabelBMFont* costLabel) : m_costLabel(costLabel) {
    constexpr size_t slots = 4;
    addSprite(this, "UI/a/a311.png", {}, BottomLeft);
    addSidePlate(*this, this, "dialog.appoint.text1", 184);
    addSidePlate(*this, this, "dialog.appoint.text2", 78);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    for (size_t g = 0; g < m_groups.size(); ++g) {
        Group& group = m_groups[g];
        const float y = g == 0 ? 183 : 75;
        group.merchants = CCDataTools::getBusinessman(int(g) + 1);
        for (size_t k = 0; k < std::min(slots, group.merchants.size()); ++k) {
            const auto picture = [&] { return makeSized("Image/" + group.merchants[k].text("icon"), {72, 72}); };
            const CCPoint at{130 + 130 * float(k), y};
            addSprite(this, "UI/a/a312.png", at);
            auto* item =
                add(menu, make<CCMenuItemSprite>(picture(), picture(), [this, g, k] { choose(g, k); }), at, int(k));
            item->setScale(1.1f);
            group.items.push_back(item);
        }
        group.buy = addTextBtn(menu, {0, "c48", "lk.appiont.text6", {390, y}}, [this, g] { offerMerchant(g); });
    }
    m_nameLabel = addLabel(this, "", {90, 20}, Lime, AlignLeft, 14);
    m_descriptionLabel = addLabel(this, "", {90, 20}, White, AlignLeft, 14);
}
void AppointDownPanel::updateInfo() {
    constexpr size_t forSale = 3;
    for (size_t g = 0; g < m_groups.size(); ++g) {
        const Group& group = m_groups[g];
        const size_t owned = std::min(Appointing::shared().merchants[g], group.items.size());
        for (size_t k = 0; k < group.items.size(); ++k) show(group.items[k], k < owned);
        show(group.buy, owned < std::min(forSale, group.items.size()));
        if (g == m_group && owned > 0) choose(g, owned - 1);
    }
}
void AppointDownPanel::choose(size_t group, size_t index) {
    const CCXMLData& merchant = m_groups[group].merchants[index];
    m_group = group;
    m_cost = merchant.number("cost");
    m_costLabel->setString(to_str(m_cost));
    m_nameLabel->setString("<" + merchant.text("name") + ">");
    m_descriptionLabel->setString(merchant.text("desc"));
    m_descriptionLabel->setPosition(90 + m_nameLabel->getContentSize().width, 20);
    discard(m_highlight);
    CCMenuItem* item = m_groups[group].items[index];
    m_highlight = addSpriteFrame(item, "d473.png", middle(item));
    m_highlight->setScale(0.9f);
}
void AppointDownPanel::offerMerchant(size_t group) {
    if (isAsking(S_2_C_BUY_BUSSINESS_MAN)) return;
    const auto price = [] { return G::s_getDiscountedValue(Discount::Merchant, 20); };
    const auto bought = [this, group] {
        m_group = group;
        ++Appointing::shared().merchants[group];
        updateInfo();
    };
    const auto buy = [this, price, bought] {
        if (G::charInfo.gold < price()) return tell(game_str("lk.appiont.error11"), OneLine, 100);
        request(Packet_C2S_BuyBussinessMan(), {S_2_C_BUY_BUSSINESS_MAN}, bought, Quietly);
    };
    askOnce(CostNotice::Merchant, buy, {.spent = {"sysset.notice.text28", price()}})
        ->buyNotice("lk.appiont.text7", price())
        ->whilePriced(price, [this, group] { offerMerchant(group); });
}
