#include "features/war_fight/WarFightOperationDialog.h"

#include "config/lookups/entries.h"
#include "features/war_fight/WarFightSingleArmyOperation.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;
using namespace WarFight;

namespace {
enum OperationButton { CureGeneral = 1, BuyWinLevel, BuyFirstBoost, BuySecondBoost };
}

void WarFightOperationDialog::open(uint32_t armyId, bool isReserve) {
    if (isReserve && reserve(armyId)) addToScene(make<WarFightOperationDialog>(*reserve(armyId)));
    if (!isReserve && army(armyId)) addToScene(make<WarFightOperationDialog>(*army(armyId)));
}
WarFightOperationDialog::WarFightOperationDialog(const WorldCityArmyInfo& one)
    : m_armyId(one.armyId), m_isReserve(false) {
    addFacts(one.cityId, one.attributes,
             {{to_str(one.winLevel) + (one.winBonus > 0 ? "(+" + to_str(one.winBonus) + ")" : ""), Green},
              {to_str(one.statusLevel1), Green},
              {to_str(one.statusLevel2), Green},
              {injuryName(one.injury), one.injury == 0   ? Green
                                       : one.injury == 3 ? Red
                                                         : Yellow},
              {numberedText(194 + int64_t(one.state)), Yellow},
              {cityName(one.targetCityId), Yellow}});
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {CureGeneral, {"c47", 3}, "worldfight.label.text198", {650, 380}, Cream})
        ->setEnabled(one.injury != 0);
    addTextBtn(menu, {BuyWinLevel, "c47", "worldfight.label.text209", {650, 300}, Cream});
    addTextBtn(menu, {BuyFirstBoost, "c47", "worldfight.label.text189", {650, 220}, Cream});
    addTextBtn(menu, {BuySecondBoost, "c47", "worldfight.label.text190", {650, 140}, Cream});
}
WarFightOperationDialog::WarFightOperationDialog(const WorldCityReserveArmyInfo& one)
    : m_armyId(one.armyId), m_isReserve(true) {
    addFacts(one.cityId, one.attributes,
             {{to_str(one.winLevel), Straw},
              {to_str(one.statusLevel1), Straw},
              {to_str(one.statusLevel2), Straw},
              {injuryName(one.injury), Straw},
              {"", Straw},
              {cityName(one.targetCityId), Straw}});
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {BuyFirstBoost, "c47", "worldfight.label.text189", {650, 380}, Cream});
    addTextBtn(menu, {BuySecondBoost, "c47", "worldfight.label.text190", {650, 300}, Cream});
    addTextBtn(menu, {BuyWinLevel, "c47", "worldfight.label.text209", {650, 220}, Cream});
}
void WarFightOperationDialog::addFacts(uint32_t cityId, const std::array<int32_t, 3>& attributes,
                                       const Pieces& values) {
    CCSprite* upper = addSprite(this, "UI/a/a160.png", {320, 350});
    if (const CCXMLData general = CCDataTools::getGeneralInfo(int(m_armyId))) {
        addLabel(this, general.text("name"), {400, 440}, Cream, 20);
        addPicture(addSprite(upper, "UI/a/a168.png", {85, middle(upper).y}), "Image/" + general.text("icon"),
                   {.scale = 0.8f});
    }
    for (int i = 0; i < 4; ++i) {
        const float x = 180 + 75 * float(i);
        addLabel(upper, numberedText(70 + i), {x, 70}, Straw, 18);
        addLabel(upper, i == 0 ? cityName(cityId) : to_str(attributes[size_t(i - 1)]), {x, 40}, Straw, 18);
    }
    CCSprite* lower = addSprite(this, "UI/a/a159.png", {320, 160});
    for (size_t i = 0; i < values.size(); ++i) {
        CCSprite* row = addSprite(lower, "UI/a/a169.png", {middle(lower).x, 230 - 40 * float(i)});
        addLabel(row, numberedText(188 + int64_t(i)), {60, middle(row).y}, Straw, 18);
        addLabel(row, values[i].first, {260, middle(row).y}, values[i].second, m_isReserve && i == 3 ? 16 : 18);
    }
}

void WarFightOperationDialog::buy(const auto& one, int kind) {
    constexpr const char* full[] = {"worldfight.label.text212", "worldfight.label.text210", "worldfight.label.text211"};
    const int32_t level = levelOf(one, kind);
    if (level >= mostLevel(kind)) return toast(game_str(full[kind]), Red);
    if (food() < priceOf(kind, level, 1, false) && gold() < priceOf(kind, level, 1, true))
        return toast(game_str(kind == WinLevel ? "worldfight.label.text315" : "worldfight.label.text314"), Yellow);
    WarFightSingleArmyOperation::open(one, kind, {this, &WarFightOperationDialog::operationCallback});
}
void WarFightOperationDialog::OnClick(int tag) {
    if (m_isReserve) return reserve(m_armyId) ? buy(*reserve(m_armyId), tag - BuyWinLevel) : removeFromParent();
    constexpr const char* fighting[] = {"worldfight.label.text394", "worldfight.label.text393",
                                        "worldfight.label.text392", "worldfight.label.text391"};
    const WorldCityArmyInfo* one = army(m_armyId);
    if (!one) return removeFromParent();
    if (one->state == WorldCityArmyInfo::Fighting) return toast(game_str(fighting[tag - CureGeneral]), Red);
    tag == CureGeneral ? cure(one->injury) : buy(*one, tag - BuyWinLevel);
}
void WarFightOperationDialog::cure(uint32_t injury) {
    constexpr const char* prices[] = {"", "20", "50", "100"};
    const auto cured = [this] {
        if (!army(m_armyId) || army(m_armyId)->injury == 0) toast(game_str("worldfight.label.text333"), Yellow);
        operationCallback();
    };
    const auto agreed = [this, cured] {
        request(Packet_C2S_WorldCityCureGeneral{m_armyId}, {S_2_C_WORLD_CITY_CURE_GENERAL}, cured);
    };
    ask(agreed, 50)->setStr(game_str("worldfight.label.text332", injury < std::size(prices) ? prices[injury] : ""));
}
void WarFightOperationDialog::operationCallback() {
    open(m_armyId, m_isReserve);
    removeFromParent();
}
