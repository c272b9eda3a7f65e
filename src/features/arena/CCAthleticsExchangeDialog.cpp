#include "features/arena/CCAthleticsExchangeDialog.h"

#include <algorithm>

#include "config/lookups/contests.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "net/messages/character.h"
#include "state/arena.h"
#include "state/newDay.h"
#include "state/presentation.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"
#include "ui/keepText.h"
#include "ui/ScrollPage.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

// Shows the selected item with its picture.
class AthleticsItemInfoPanel : public CCNode, Widgets {
public:
    AthleticsItemInfoPanel();
    void updateLocalInfos(const ExchangeItem& item);
    void showContent(bool shown) { m_content->setVisible(shown); }  // the background stays visible

private:
    CCNode *m_content, *m_frame;
    CCLabel *m_nameLabel, *m_numLabel, *m_effectLabel;
};

static const Opens<CCAthleticsExchangeDialog> NAMELESS;
static constexpr CCPoint ToastPlace{295, 230};
static void grey(CCNode* cell) { cell->setColor({153, 153, 153}); }
static int exchangeLimit() { return G::charInfo.vipLevel > 12 ? 6 : 3; }

CCAthleticsExchangeDialog::CCAthleticsExchangeDialog() : PanelDialog(300) {
    addPanel("UI/a/a656.png");
    addLabel(m_panel, game_str("athletics.exchange.text1"), {middle(m_panel).x, 373}, Sand, 18);
    const auto addValue = [&](const char* key, float y) {
        CCSprite* row = addSprite(this, "UI/a/a542_01.png", {180, y}, BottomLeft);
        addLabel(row, game_str(key), {50, 14}, Sand, 14);
        return addLabel(row, "", {157, 14}, Sand, 14);
    };
    m_pointsLabel = addValue("athletics.exchange.text2", 84);
    m_priceLabel = addValue("athletics.exchange.text3", 57);
    m_countLabel = addLabel(this, "", {627, 82}, Sand, 14);
    m_exchangeButton = addTextBtn(m_menu, {0, {"c235", 3}, "athletics.exchange.text4", {465, 37}, Sand, 20},
                                  {this, &CCAthleticsExchangeDialog::exchange});
    m_exchangeButton->setEnabled(false);
    m_itemPanel = add(m_panel, make<AthleticsItemInfoPanel>(), {590, 65});
    m_generalPanel = add(this, make<CCGeneralInfoPanelNew>(), {128, 79}, 5);
    m_generalPanel->setVisible(false);

    await({S_2_C_ATHLETICS_GET_INTEGRAL, S_2_C_ATHLETICS_GET_EXCHANGED_GENERAL}, [this] {
        static const auto& own = G::s_athleticsGetIntegral;
        keepText(m_pointsLabel, [] { return to_str(own.points); });
        keepText(m_countLabel, [] {
            return game_str("athletics.exchange.text5") + to_str(own.exchangeCount) + "/" + to_str(exchangeLimit());
        });
        listItems();
    });
    load();
    // The number of exchanges is limited per day. So request it again when a new day begins.
    eachChange(this, countedDay, [] { send(Packet_C2S_AthleticsGetIntegral()); });
}
void CCAthleticsExchangeDialog::load() {
    request(Packet_C2S_AthleticsGetIntegral(), {S_2_C_ATHLETICS_GET_INTEGRAL});
    whenLost(S_2_C_ATHLETICS_GET_INTEGRAL, &CCAthleticsExchangeDialog::load);
    request(Packet_C2S_AthleticsGetExchangedGeneral(), {S_2_C_ATHLETICS_GET_EXCHANGED_GENERAL});
    whenLost(S_2_C_ATHLETICS_GET_EXCHANGED_GENERAL, &CCAthleticsExchangeDialog::load);
}

void CCAthleticsExchangeDialog::exchange() {
    const auto& own = G::s_athleticsGetIntegral;
    const ExchangeItem& item = m_cells[size_t(m_selected)].item;
    if (own.exchangeCount >= exchangeLimit()) return toast(game_str("athletics.exchange.text11"), Green, ToastPlace);
    if (own.points < item.buyCost) return toast(game_str("athletics.exchange.text12"), Green, ToastPlace);
    if (!item.isGeneral()) return sendExchange(item);
    ask([this, item] { sendExchange(item); })->setStr1(game_str("athletics.res.text44", item.buyCost, item.name));
}
void CCAthleticsExchangeDialog::sendExchange(const ExchangeItem& item) {
    request(Packet_C2S_AthleticsExchangeItem{uint32_t(item.ident)}, {S_2_C_ATHLETICS_EXCHANGE_ITEM},
            [this, item] { exchanged(item); });
}
void CCAthleticsExchangeDialog::exchanged(const ExchangeItem& item) {
    toast(game_str("athletics.exchange.text13", item.name, item.num), Green, ToastPlace);
    if (!item.isGeneral()) return;
    G::s_athleticsGetExchangedGeneral.generalIds.push_back(uint32_t(item.value));
    for (Cell& cell : m_cells) {
        if (cell.item.ident != item.ident) continue;
        grey(cell.button);
        cell.isForSale = false;
    }
    OnClick(m_selected);
}

// The goods

static ExchangeItem readItem(const CCXMLData& entry) {
    const int type = entry.number("resourceType"), value = entry.number("value");
    const Reward good = CCDataTools::getRewardIconPathAndNameAndCount2(type, value);
    return {.ident = entry.number("ident"),
            .openLevel = entry.number("openLevel"),
            .resourceType = type,
            .value = value,
            .num = entry.number("num"),
            .buyCost = entry.number("buyCost"),
            .name = good.name,
            .icon = good.icon,
            .effect = good.effect};
}
// Groups the items by the level that unlocks them. Group 0 has the unlocked items. There, a later row of the table
// replaces an earlier row with the same name.
static std::map<int, std::vector<ExchangeItem>> readGroups() {
    std::map<int, std::vector<ExchangeItem>> groups;
    for (const CCXMLData& entry : CCDataTools::getAllArenaShopItem()) {
        const ExchangeItem item = readItem(entry);
        const bool isOpen = item.openLevel <= G::mainLevel();
        auto& group = groups[isOpen ? 0 : item.openLevel];
        const auto same = std::ranges::find(group, item.name, &ExchangeItem::name);
        if (isOpen && same != group.end())
            *same = item;
        else
            group.push_back(item);
    }
    return groups;
}

void CCAthleticsExchangeDialog::listItems() {
    constexpr int perRow = 5;
    const auto heightOf = [](const std::vector<ExchangeItem>& items) {
        return 35 + 85 * float((int(items.size()) + perRow - 1) / perRow);
    };
    const auto groups = readGroups();
    float height = 0;
    for (const auto& [level, items] : groups) height += heightOf(items);
    m_list = make<ScrollPage>(CCRect{45, 117, 510, 278}, CCSize{0, height});
    addChild(m_list);
    CCMenu* menu = m_list->addMenu<MyMenu>();

    float top = m_list->height() - 2;
    for (const auto& [level, items] : groups) {
        CCSprite* header = addSprite(m_list->page(), "UI/a/a655.png", {0, top}, TopLeft);
        addLabel(header, level ? game_str("athletics.exchange.text10", level) : game_str("athletics.exchange.text9"),
                 middle(header) - CCPoint{0, 2}, Sand);
        for (int i = 0; i < int(items.size()); ++i)
            addCell(menu, items[size_t(i)], {48 + 102 * float(i % perRow), top - 75 - 85 * float(i / perRow)});
        top -= heightOf(items);
    }
    if (!m_cells.empty()) OnClick(0);
}

void CCAthleticsExchangeDialog::addCell(CCMenu* menu, const ExchangeItem& item, CCPoint at) {
    const auto& sold = G::s_athleticsGetExchangedGeneral.generalIds;
    const bool isForSale =
        item.openLevel <= G::mainLevel() && !(item.isGeneral() && std::ranges::count(sold, uint32_t(item.value)));
    const auto picture = [&] { return CCReourceManager::spriteWithFile(item.icon, "d756.png"); };
    auto* button = make<CCMenuItemSprite>(picture(), picture(),
                                          Callback<CCObject*>(this, &CCAthleticsExchangeDialog::menuBtnCallback));
    const float width = button->getContentSize().width;
    button->setTag(int(m_cells.size()));
    button->setScale(72 / width);
    add(menu, button, at);
    if (!isForSale) grey(button);
    addLabel(button, to_str(item.num), {-65, 15}, Sand, AlignRight, 20)->setScale(width / 96);
    m_cells.push_back({item, button, isForSale});
}

void CCAthleticsExchangeDialog::OnClick(int tag) {
    constexpr int highlight = 321;
    m_cells[size_t(m_selected)].button->removeChildByTag(highlight);
    m_selected = tag;
    const auto& [item, button, isForSale] = m_cells[size_t(tag)];
    CCSprite* frame = addSpriteFrame(button, "d473.png", middle(button));
    frame->setTag(highlight);
    frame->setScale(86.4f / frame->getContentSize().width / button->getScale());

    m_priceLabel->setString(to_str(item.buyCost));
    m_exchangeButton->setEnabled(isForSale);
    m_generalPanel->setVisible(item.isGeneral());
    m_itemPanel->showContent(!item.isGeneral());
    if (item.isGeneral())
        m_generalPanel->updateGeneralInfo(uint32_t(item.value));
    else
        m_itemPanel->updateLocalInfos(item);
}

// The panel beside the list

AthleticsItemInfoPanel::AthleticsItemInfoPanel() : Widgets(300) {
    CCSprite* back = addSprite(this, "UI/a/a657.png", {}, BottomLeft);
    m_content = add(this, make<CCNode>());
    m_frame = addSprite(m_content, "UI/a/a113.png", {middle(back).x, back->getContentSize().height - 67});
    const auto addRow = [&](const char* key, float y, ccColor3B color) {
        CCSprite* row = addSprite(m_content, "UI/a/a658.png", {6, y}, BottomLeft);
        addLabel(row, game_str(key), {21, 15}, White, 13);
        return addLabel(row, "", {80, 15}, color, 14);
    };
    m_nameLabel = addRow("athletics.exchange.text6", 137, {255, 153, 0});
    m_numLabel = addRow("athletics.exchange.text7", 102, White);
    m_effectLabel = addRow("athletics.exchange.text8", 67, Red);
}
void AthleticsItemInfoPanel::updateLocalInfos(const ExchangeItem& item) {
    m_nameLabel->setString(item.name);
    // Shrinks a long name to fit its row.
    m_nameLabel->setScale(std::min(1.f, 84 / make<CCLabel>(item.name, 14.f)->getContentSize().width));
    m_numLabel->setString(to_str(item.num));
    m_effectLabel->setString(item.effect);
    m_effectLabel->getParent()->setVisible(!item.effect.empty());
    m_frame->removeAllChildren();
    addPicture(m_frame, item.icon);
}
