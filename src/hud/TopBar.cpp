#include "hud/TopBar.h"

#include <cmath>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCProgressBar.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "scenes/CCGameCampainSence.h"
#include "state/city.h"
#include "state/event_states.h"
#include "state/overlay.h"
#include "ui/flashRed.h"
#include "ui/FrameAnimation.h"

static CCLabelBMFont* addNumber(CCNode* parent, const char* font, float scale) {
    auto* label = add(parent, make<CCLabelBMFont>("", font), middle(parent));
    label->setScale(scale);
    return label;
}

TopBar::TopBar(CCGamePublicWidget& hud, bool isMainCity)
    : m_hud(hud),
      m_gold(addAmount("f69.png", "fonts/Arial_Yellow.fnt", Yellow, G::charInfo.gold)),
      m_money(addAmount("f70.png", "fonts/Arial_Money.fnt", White, G::charInfo.silver)) {
    addCampaignButton(hud, isMainCity);

    CCMenu* menu = hud.m_topMenu;
    auto* buildings = hud.addButton(menu, {0, "f50", "", {70, 343}}, Openers::menuBuildingDialogCallback);
    const CCPoint corner = middle(buildings) * 2 - CCPoint{10, 10};
    m_builders = addNumber(addSpriteFrame(buildings, "f52.png", corner), "fonts/arial16.fnt", 1);
    m_orders = hud.addButton(menu, {0, "f51", "", {15, 343}}, Openers::menuPlayerOrdersCallback);
    m_ordersBadge = addSpriteFrame(m_orders, "f53.png", middle(m_orders) * 2 - CCPoint{10, 10});
    m_ordersBadge->setVisible(false);

    m_vip = addNumber(hud.addButton(menu, {0, "f89", "", {75, 472}}, Openers::menuTestCallback),
                      "fonts/Arial_Yellow.fnt", 0.35f);
    m_charge = hud.addButton(menu, {0, "c223", "public.layer.charge", {}, Cream, 15}, Openers::menuChargeCallback);
}

// At low levels, animations highlight this button.
void TopBar::addCampaignButton(CCGamePublicWidget& hud, bool isMainCity) {
    auto* button = hud.addButton(hud.m_topMenu, {0, "f49", "", {705, 478}}, Openers::menuFBDialogCallback);
    const CCPoint centre = middle(button);
    addSpriteFrame(button, "f96.png", centre + CCPoint{0, 10});
    m_campaign = addLabel(button, "", centre - CCPoint{0, 15}, Cream, 10);
    const int level = G::mainLevel();
    const auto play = [button](const char* sheet, const std::string& prefix, int frames, CCPoint at, float scale) {
        SpriteFrameCache::shared().addSheet(sheet);
        CCSprite* sprite = addSpriteFrame(button, prefix + "01.png", at);
        sprite->setScale(scale);
        sprite->runAction(loopFrames(prefix, frames, 0.8f));
    };
    if (isMainCity && level <= 19) play("UI/MainUI.plist", "QT012_1_", 13, centre + CCPoint{0, 20}, 0.5f);
    if (level <= 40) play("Image/Anim/qt172.plist", "QT172_00", 12, centre, 1.8f);
}

TopBar::Amount TopBar::addAmount(const char* icon, const char* font, ccColor3B color, uint32_t amount) {
    auto* label = add(this, make<CCLabelBMFont>("", font));
    label->setScale(0.3f);
    label->setColor(color);
    label->setAnchorPoint(TopLeft);
    return {addSpriteFrame(this, icon, {137, 463}, TopLeft), label, color, amount};
}
void TopBar::Amount::show(uint32_t amount) {
    if (amount != shown) flashRed(label, color);
    shown = amount;
    label->setString(std::to_string(amount));
    label->setPosition(icon->getPosition() + CCPoint{icon->getContentSize().width, 0});
}
float TopBar::Amount::right() const {
    return label->getPosition().x + label->getContentSize().width * label->getScale();
}

void TopBar::refresh() {
    layOutGoods();
    m_vip->setString("V" + std::to_string(G::charInfo.vipLevel));
    if (m_hud.isRunning()) keepCaps();
    showBuilders();
    showOrders();
    showCampaign();
}

// Each widget begins where the one before it ends, because the numbers can be long.
void TopBar::layOutGoods() {
    m_gold.show(G::charInfo.gold);
    m_charge->setPosition(m_gold.right(), m_gold.label->getPosition().y + 6);
    m_money.icon->setPosition(m_charge->getPosition() + CCPoint{m_charge->getContentSize().width, -6});
    m_money.show(G::charInfo.silver);
}

void TopBar::keepCaps() {
    constexpr uint32_t most = 2'000'000'000;
    const struct {
        uint32_t& stock;
        bool& told;
        const char* notice;
    } caps[] = {{G::charInfo.silver, G::s_isMoneyMaxNotice, "dialog.maxLimit.text1"},
                {G::charInfo.merit, G::s_isGesteNotice, "dialog.maxLimit.text2"},
                {G::charInfo.food, G::s_isFoodNotice, "dialog.maxLimit.text3"}};
    for (const auto& [stock, told, notice] : caps) {
        if (stock < most) continue;
        stock = most;
        if (!std::exchange(told, true)) toast(game_str(notice), Red);
    }
}

void TopBar::showBuilders() {
    int free = 0;
    for (int i = 0; i < std::min<int>(G::buildTime.count, int(G::buildTime.builders.size())); ++i) {
        const MarkedCoolDown& builder = G::buildTime.builders[size_t(i)];
        free += builder.allowed() || !builder.left();
    }
    if (free < std::exchange(m_freeBuilders, free)) flashRed(m_builders, White);
    m_builders->setString(std::to_string(free));
}

void TopBar::showOrders() {
    const MarkedCoolDown& rest = G::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::Battle];
    const int64_t left = int32_t(rest.value) > 0 ? rest.left() : 0;
    const float percent = left ? float(left * 100 / rest.value) : 0;
    // False if the ring shows the wrong time and must start again. A battle changes the cool-down, but the ring doesn't
    // move while the battle hides this map.
    const bool isTrue = !m_coolDown || std::abs(m_coolDown->getPercentage() - percent) < 2 + 200 / float(rest.value);
    if (m_ordersBadge->isVisible() == (left > 0) && isTrue) return;
    m_ordersBadge->setVisible(left > 0);
    discard(m_coolDown);
    if (!left) return;
    m_coolDown =
        add(m_orders, make<CCProgressBar>(makeSprite("UI/f126.png"), CCProgressBar::Clockwise), middle(m_orders));
    m_coolDown->runAction(
        Do::between(float(left), percent, 0, [ring = m_coolDown](float percent) { ring->setPercentage(percent); }));
}

void TopBar::showCampaign() {
    uint32_t id = G::charInfo.campaignId;
    if (const auto* campaign = dynamic_cast<CCGameCampainSence*>(m_hud.getParent())) switch (campaign->m_kind) {
            case 1: break;
            case CCGameCampainSence::Event: id = G::activity_cam_info.campaignId; break;
            case CCGameCampainSence::Harbour: id = G::charInfo.seaCampaignId; break;
            default: return;
        }
    if (int(id) == std::exchange(m_campaignId, int(id))) return;
    const CCXMLData row = CCDataTools::getCampaginCfg(m_campaignId);
    if (!row) return;
    // The name is like "1-The border fort". Show only the place.
    const std::vector<std::string> parts = CCDataTools::mySplit(row.text("name"), '-');
    if (!parts.empty()) m_campaign->setString(parts[parts.size() > 1 ? 1 : 0]);
    debugLog("当前副本：%s", row.text("name").c_str());
}
