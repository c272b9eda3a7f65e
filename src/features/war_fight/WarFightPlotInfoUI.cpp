#include "features/war_fight/WarFightPlotInfoUI.h"

#include "features/war_fight/WarFightMasterChooseLayer.h"
#include "features/war_fight/WarFightPlots.h"
#include "net/messages/character.h"
#include "state/war_fight.h"
#include "ui/CCOKDialog.h"
#include "ui/Countdown.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"

using namespace Protocol;
using namespace WarFight;

static const Opens<WarFightPlotInfoUI> NAMELESS;

WarFightPlotInfoUI::WarFightPlotInfoUI() {
    addSprite(this, "UI/a/a120.png", {400, 300});
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c52", "", {760, 380}}, {this, &Dialog::menuCloseCallback});
    keepText(addLabel(this, "", {650, 350}, Straw, 18),
             [] { return game_str("worldfight.label.text407", G::s_worldCityBattleOrderBuy.orderCount); });

    const auto addNotice = [&](const char* caption, const char* notice, float x) {
        addTextBtn(menu, {0, {"d474.png", "d474.png"}, caption, {x, 300}, White, 20},
                   [notice] { toast(game_str(notice), Yellow); });
    };
    const auto& player = G::s_worldCityPlayerInfo;
    if (player.freeApplications <= 0)
        addNotice(player.flag1 ? "worldfight.label.text274" : "worldfight.label.text272",
                  player.flag1 ? "worldfight.label.text275" : "worldfight.label.text273", 620);
    if (player.flag2) addNotice("worldfight.label.text276", "worldfight.label.text277", 680);
    addTextBtn(menu, {4, "c48", "worldfight.label.text278", {650, 245}, Cream}, {this, &WarFightPlotInfoUI::buyOrders});
    addTextBtn(menu, {5, "c48", "worldfight.label.text406", {500, 245}, Cream}, [this] {
        request(
            Packet_C2S_WorldCityAliveMaster{}, {S_2_C_WORLD_CITY_ALIVE_MASTER},
            [] { addToScene(make<WarFightMasterChooseLayer>()); }, Quietly);
    });
    showPlots();
    // The player may open this dialog before the list of running plots has arrived.
    await({S_2_C_WORLD_CITY_PLOT_LIST}, &WarFightPlotInfoUI::showPlots, Quietly);
    schedule(&WarFightPlotInfoUI::timerSchedule, 1);
}
void WarFightPlotInfoUI::showPlots() {
    m_countdowns.clear();
    discard(m_plotMenu);
    m_plotMenu = add(this, make<MyMenuNotPass>());
    const std::pair<int, std::string> plots[] = {{11, "f186_03_"}, {13, "f186_10_"}, {14, "f186_02_"},
                                                 {1, "f186_01_"},  {15, "f186_04_"}, {17, "f186_05_"}};
    for (size_t i = 0; i < std::size(plots); ++i) {
        const auto& [id, prefix] = plots[i];
        CCSprite* pale = makeSprite(prefix + "1.png");
        pale->setOpacity(100);
        auto* button =
            make<CCMenuItemSprite>(makeSprite(prefix + "1.png"), makeSprite(prefix + "2.png"), pale, nullptr);
        button->setEnabled(!G::s_worldCityPlotlist.plots.empty());
        addPlot(add(m_plotMenu, button, {100 + 125 * float(i % 4), 350 - 80 * float(i / 4)}), id);
    }
    timerSchedule();
}
void WarFightPlotInfoUI::addPlot(CCMenuItem* button, int plotId) {
    const float x = middle(button).x;
    CCLabel* name = addLabel(button, Plots::record(plotId).text("name"), {x, 2}, Cream, 18);
    std::map<uint32_t, size_t> lines;  // for each city, the index of its countdown in `m_countdowns`
    for (const WorldCityPlotInfo& plot : G::s_worldCityPlotlist.plots) {
        const int id = int(plot.plotId);
        const uint32_t cityId = plot.targetCityId;
        if (cityId ? id != plotId || cityName(cityId).empty() : !Plots::areOfOneFamily(plotId, id)) continue;
        if (!cityId && plot.endTime > CCDataUitls::serverTime() && Plots::record(id))
            name->setString(Plots::record(id).text("name"));
        const float y = cityId ? -16 - 20 * float(lines.size()) : -16;
        if (const auto [line, isNew] = lines.emplace(cityId, m_countdowns.size()); !isNew) {
            // A plot can exist in several grades. The list may still contain some that have ended, so show the latest
            // end time.
            m_countdowns[line->second].end = std::max<int64_t>(m_countdowns[line->second].end, plot.endTime);
            continue;
        }
        CCLabelBMFont* time = addNumber(button, {x, y}, cityId ? LeftMiddle : Middle, Green);
        CCLabel* place = nullptr;
        if (cityId) {
            time->setString("00:00:00");
            place = addLabel(button, cityName(cityId) + ":", {}, Cream, AlignLeft, 18);
            const float width = place->getContentSize().width;
            const float left = x - float(int(width + time->getContentSize().width) / 2);
            place->setPosition(left, y);
            time->setPosition(left + width, y);
        }
        m_countdowns.push_back({plot.endTime, time, place});
    }
}
void WarFightPlotInfoUI::timerSchedule(float) {
    for (const auto& [end, time, place] : m_countdowns) {
        const int64_t left = end - CCDataUitls::serverTime();
        showCountdown(time, left);
        if (place) place->setVisible(left > 0);
    }
}

void WarFightPlotInfoUI::buyOrders() {
    const auto& orders = G::s_worldCityBattleOrderBuy;
    if (orders.orderCount > 1980) return toast(game_str("worldfight.label.text321"), Yellow);
    if (orders.buyCount >= std::max(1, 2 * G::charInfo.vipLevel))
        return tell(game_str("worldfight.label.text303"), Wrapped, 50);
    const auto price = [] { return std::min<int64_t>(10 * (int64_t(G::s_worldCityBattleOrderBuy.buyCount) + 1), 100); };
    const auto buy = [this, price] {
        if (gold() < price()) return tell(game_str("worldfight.label.text300"), Wrapped, 50);
        request(Packet_C2S_WorldCityBattleOrderBuy{}, {S_2_C_WORLD_CITY_BATTLE_ORDER_BUY}, [] {});
    };
    askOnce(CostNotice::PlotOrder, buy, {50, ""})
        ->setStr(game_str("worldfight.label.text279", price()))
        ->whilePriced(price, {this, &WarFightPlotInfoUI::buyOrders});
}
