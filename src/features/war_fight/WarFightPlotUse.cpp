#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightPlotInfo.h"
#include "features/war_fight/WarFightPlots.h"
#include "net/Mark.h"
#include "net/messages/generals.h"
#include "state/war_fight.h"
#include "ui/AmountBox.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;
using namespace WarFight;

namespace {

// Returns the kind of city that the plot needs as its target, for `getNowAllPath`. Returns 0 if it needs none.
int getMaptype(int plotId) {
    constexpr int kinds[] = {0, 6, 5, 0, 0, 4, 0, 2, 2, 2, 3};
    return size_t(plotId) < std::size(kinds) ? kinds[plotId] : 0;
}
bool actsOnArmies(int plotId) {
    return plotId == Plots::ForcedMarch || plotId == Plots::Heal || plotId == Plots::Rally;
}
std::string plotName(int plotId) { return Plots::record(plotId).text("name"); }
// Returns how often the plot has been used on the city. Only "fire" and "repair" are counted, and
// `world_city_battle_start` restarts the counts.
int timesUsedOn(uint32_t cityId, int plotId) {
    const WorldCityInfo* known = city(cityId);
    return !known ? 0 : plotId == Plots::Fire ? known->plot5Count : plotId == Plots::Repair ? known->plot2Count : 0;
}

std::string successText(int plotId) {
    const CCXMLData plot = Plots::record(plotId);
    const std::string own = plot ? numberedText(160 + plotId) : "";
    if (own.empty()) return "";
    const std::string hours = plot.text("plotDuration");
    const int64_t before = Plots::uses() - 1, gain = plot.number("gainContribution") + 3 * feeAfter(before);
    const int64_t factor = G::s_worldCityAssizesCritical.factor;
    switch (plotId) {
        case 1:
        case 11:
        case 12:
        case 13:
        case 14: return fillText(own, {hours});
        case 2:
        case 5:
        case 16:
        case 24:
            return factor > 1 ? game_str("worldfight.label.text376", gain * factor, factor)
                              : game_str("worldfight.label.text176", gain);
        case 7: return fillText(own, {plot.text("value1")});
        case 8:
        case 9:
        case 10: return fillText(own, {hours, to_str(gain)});
        case 15: return game_str("worldfight.label.text399", hours);
        case 17: return game_str("worldfight.label.text304", hours);
        case 18: return game_str("worldfight.label.text261");
        case 19:
        case 20:
        case 21:
        case 22:
        case 23: return fillText(numberedText(384 + plotId - 19), {hours});
        case 25: return game_str("worldfight.label.text400", hours);
        case 26: return game_str("worldfight.label.text401", hours);
    }
    return own;
}

class WarFightPlotMultiUseDialog : public Dialog {
public:
    WarFightPlotMultiUseDialog(int plotId, bool payWithFood)
        : m_plot(Plots::record(plotId)), m_payWithFood(payWithFood) {
        m_costLabel = addMultiLineLabel(this, "", {800, 50}, {400, 215}, Straw, AlignCentre);
        const auto use = [](int count) {
            if (WarFightPlotInfo* tab = WarFightPlotInfo::sharedWarFightPlotInfo()) tab->usePlotMultiTimes(count);
        };
        const AmountInput::Rules rules{.most = int32_t(Plots::mostUses(plotId, !payWithFood)),
                                       .check = AmountInput::EachFrame,
                                       .keepsTyped = true};
        AmountInput* count = addAmountBox(*this, rules, {this, &WarFightPlotMultiUseDialog::showCost}, use)
                                 ->titled("worldfight.label.text152", 260);
        count->addField(
            this, {.at = {165, 260}, .touchArea = {155, 232, 255, 55}, .anchor = LeftMiddle, .size = 28, .most = 10});
        count->set(0);
    }

private:
    void showCost(int count) {
        int64_t fees = 0, paid = 0;
        for (int i = 0; i < count; ++i) {
            const int64_t fee = feeAfter(Plots::uses() + i);
            fees += fee;
            paid += fee > 0;
        }
        const int64_t price = int64_t(count) * m_plot.number(m_payWithFood ? "costFood" : "costGold");
        const std::string name = m_plot.text("name");
        m_costLabel->setString(fees > 0
                                   ? game_str(m_payWithFood ? "worldfight.label.text156" : "worldfight.label.text154",
                                              fees, paid, price, count, name)
                                   : game_str(m_payWithFood ? "worldfight.label.text155" : "worldfight.label.text153",
                                              price, count, name));
    }

    const CCXMLData m_plot;
    const bool m_payWithFood;
    CCLabel* m_costLabel;
};

}  // namespace

void WarFightPlotInfo::use(bool isMultiUse) {
    const int id = m_usedPlot = chosenPlot();
    if (!checkUseLimit()) return;
    if (isMultiUse && actsOnArmies(id)) return refuse("worldfight.label.text157");
    if (const int stronger = Plots::strongerRunning(id))
        return refuse("worldfight.label.text383", plotName(stronger), plotName(id));
    m_isMultiUse = isMultiUse;
    m_targetCityId = 0;
    const int type = Plots::record(id).number("type");
    if (type == Plots::AtOnce || type == Plots::Lasting) {
        if (!isMultiUse) return checkPlotTimes();
        addToScene(make<WarFightPlotMultiUseDialog>(id, !s_withGold));
    } else if (type == Plots::Aimed && actsOnArmies(id)) {
        if (checkPlotCanUse(id)) checkPlotTimes();
    } else if (type == Plots::Aimed) {
        const std::vector<int> cities = WarFightMapLayer::getNowAllPath(getMaptype(id));
        if (cities.empty()) return refuse("worldfight.label.text146");
        chooseCity(cities, {this, &WarFightPlotInfo::onCityChoose});
    }
}
bool WarFightPlotInfo::checkUseLimit() {
    if (Plots::usesLeft() <= 0) tell(game_str("worldfight.label.text258"), Wrapped, 50);
    return Plots::usesLeft() > 0;
}
bool WarFightPlotInfo::checkPlotCanUse(int plotId) {
    const auto& armies = G::s_worldCityArmyInfo.armies;
    const auto some = [&](auto fits) { return std::ranges::any_of(armies, fits); };
    const char* refusal = nullptr;
    if (plotId == Plots::ForcedMarch) {
        if (!some([](const auto& one) { return one.march.left() > 0; })) refusal = "worldfight.label.text158";
    } else if (plotId == Plots::Heal) {
        if (!some([](const auto& one) { return one.injury != 0; }) &&
            std::ranges::none_of(G::generalList, [](const SGeneralInfo* one) { return one->warWound > 0; }))
            refusal = "worldfight.label.text159";
    } else if (armies.empty()) {
        refusal = "worldfight.label.text265";
    } else if (some([](const auto& one) { return one.state == WorldCityArmyInfo::Fighting; })) {
        refusal = "worldfight.label.text335";
    }
    if (refusal) refuse(refusal);
    return !refusal;
}
void WarFightPlotInfo::onCityChoose(int cityId) {
    if (!s_withGold && timesUsedOn(uint32_t(cityId), m_usedPlot) >= 10) {
        setVisible(true);
        m_isMultiUse = false;
        endChoice();
        return toast(game_str("worldfight.label.text322"), Yellow);
    }
    m_targetCityId = uint32_t(cityId);
    checkPlotTimes();
}

void WarFightPlotInfo::checkPlotTimes() {
    const auto fee = [] { return feeAfter(Plots::uses()); };
    if (fee() == 0) return usePlot(0);
    if (!checkUseLimit()) return;
    if (m_usedPlot == Plots::Rally &&
        std::ranges::all_of(G::s_worldCityArmyInfo.armies, [](const auto& one) { return one.winBonus > 1; }))
        return tell(game_str("worldfight.label.text264"), Wrapped, 50);
    const auto agreed = [this, fee] {
        gold() >= fee() ? usePlot(fee()) : tell(game_str("worldfight.label.text143"), Wrapped, 50);
    };
    askOnce(CostNotice::PlotFee, agreed, {50, ""})
        ->setStr(game_str("worldfight.label.text142", fee()))
        ->whilePriced(fee, {this, &WarFightPlotInfo::checkPlotTimes});
}
void WarFightPlotInfo::usePlot(int64_t fee) {
    const CCXMLData plot = Plots::record(m_usedPlot);
    if (!plot) return;
    const char* attribute = s_withGold ? "costGold" : "costFood";
    const int64_t price = plot.number(attribute);
    // The surcharge begins after the eleventh use, but `onCityChoose` refuses food after the tenth.
    const auto surcharge = [this] { return timesUsedOn(m_targetCityId, m_usedPlot) > 10 ? 25 : 0; };
    const auto agreed = [=, this] { checkPurse(fee + surcharge() + (s_withGold ? price : 0), s_withGold ? 0 : price); };
    if (plot.text(attribute) == "0") return agreed();
    const std::string question = s_withGold ? game_str("worldfight.label.text127", price + surcharge())
                                            : game_str("worldfight.label.text126", price);
    // While the question is open, other players can use the plot on the same city.
    askOnce(CostNotice::PlotCost, agreed, {50, ""})->setStr(question)->whilePriced(surcharge, [this] {
        onCityChoose(int(m_targetCityId));
    });
}
void WarFightPlotInfo::checkPurse(int64_t goldCost, int64_t foodCost) {
    if (gold() < goldCost) return tell(game_str("worldfight.label.text144"), Wrapped, 50);
    if (food() < foodCost) return tell(game_str("worldfight.label.text145"), Wrapped, 50);
    const int weaker = Plots::weakerRunning(m_usedPlot);
    if (!weaker) return confirmTarget();
    const auto agreed = [this] {
        G::isHasCostNotice[CostNotice::PlotCost] = false;
        confirmTarget();
    };
    ask(agreed, 50)->setStr1(game_str("worldfight.label.text382", plotName(weaker), plotName(m_usedPlot)));
}
void WarFightPlotInfo::confirmTarget() {
    if (!m_targetCityId) return sendUse(0, 1);
    if (m_isMultiUse) return sendUse(m_targetCityId, 1);
    ask([this] { sendUse(m_targetCityId, 1); }, 50)
        ->setStr(game_str("worldfight.label.text147", cityName(m_targetCityId), plotName(m_usedPlot)));
}

void WarFightPlotInfo::usePlotMultiTimes(int times) {
    if (times > 0) sendUse(0, times);
}
void WarFightPlotInfo::sendUse(uint32_t cityId, int times) {
    sendUse({uint32_t(m_usedPlot), !s_withGold, cityId}, times);
}
void WarFightPlotInfo::sendUse(const Packet_C2S_WorldCityUsePlot& use, int times) {
    request(use, oneOf({S_2_C_WORLD_CITY_USE_PLOT, S_2_C_WORLD_CITY_ERRINFO}),
            [this, use, times] { waitUsePlot(use, times); });
}
void WarFightPlotInfo::waitUsePlot(const Packet_C2S_WorldCityUsePlot& use, int times) {
    const uint32_t error = G::s_worldCityErrInfo.errorCode;
    const bool isRefused = takeMark(S_2_C_WORLD_CITY_ERRINFO);
    if (isRefused) tellRefusal();
    if (!takeMark(S_2_C_WORLD_CITY_USE_PLOT)) {  // after a refusal, this reply may be missing or late
        if (getMaptype(int(use.plotId))) leave();
        return;
    }
    const Packet_S2C_WorldCityUsePlot reply = G::s_worldCityUsePlot;
    if (reply.result == 0) {
        used(reply);
        if (times > 1 && !isRefused) sendUse(use, times - 1);
        return;
    }
    if (reply.plotId == Plots::Fire || reply.plotId == Plots::Repair)
        toast(game_str("worldfight.label.text370"), Yellow);
    else if (error == 7)
        toast(game_str("worldfight.label.text364"), Yellow);
    if (getMaptype(int(reply.plotId))) leave();
}
void WarFightPlotInfo::used(const Packet_S2C_WorldCityUsePlot& reply) {
    const int id = int(reply.plotId);
    plotTimer();
    if (const std::string text = successText(id); !text.empty()) toast(text);
    if (WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer()) {
        if (id == Plots::Fire) map->cityFire(reply.targetCityId);
        if (id == Plots::Repair) map->cityRepair(reply.targetCityId);
        if (id == Plots::Plunder) map->cityPlunder();
        if (id == Plots::ForcedMarch) map->cityFastmove();
        if (id == Plots::Heal) map->cityFasthealth();
    }
    if (getMaptype(id) && !m_isMultiUse) leave();
}
void WarFightPlotInfo::leave() {
    endChoice();
    removeFromParent();
}
