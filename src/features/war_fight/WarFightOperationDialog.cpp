/*
 * Displays the facts of one army or reserve and refreshes them on a timer, so purchases and news
 * from the server appear without a handler of their own. The record is looked up by id for each
 * refresh and click, and the dialog closes once it is gone. A click on an improvement goes through
 * `buy`, which checks level and funds before it opens the purchase dialog. `cure` asks for
 * consent, then sends its request and refreshes the facts.
 */
#include "features/war_fight/WarFightOperationDialog.h"

#include "config/lookups/entries.h"
#include "features/war_fight/WarFightSingleArmyOperation.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;
using namespace WarFight;

namespace {

// The order matters: a tag minus 1 is the index of its caption, and a tag minus BuyWinLevel is the
// `kind` for `buy`. BuySecondBoost, for example, is 4 and gives the kind 2.
enum OperationButton { CureGeneral = 1, BuyWinLevel, BuyFirstBoost, BuySecondBoost };

// The values in the lower half of the dialog.
Widgets::Pieces lowerFactsOf(const WorldCityArmyInfo& one) {
    // A win level of 3 with a bonus of 1 is shown as "3(+1)".
    const std::string bonus = one.winBonus > 0 ? "(+" + to_str(one.winBonus) + ")" : "";
    // The order must match the six rows that the constructor adds to the lower half. The name of
    // the state is found by number, so state 2 reads text 196.
    return {{to_str(one.winLevel) + bonus, Green},
            {to_str(one.statusLevel1), Green},
            {to_str(one.statusLevel2), Green},
            {injuryName(one.injury), one.injury == 0   ? Green
                                     : one.injury == 3 ? Red
                                                       : Yellow},
            {numberedText(194 + int64_t(one.state)), Yellow},
            {cityName(one.targetCityId), Yellow}};
}
Widgets::Pieces lowerFactsOf(const WorldCityReserveArmyInfo& one) {
    // The empty text takes the place of the state, so that the city still lands in the sixth row.
    return {{to_str(one.winLevel), Straw},
            {to_str(one.statusLevel1), Straw},
            {to_str(one.statusLevel2), Straw},
            {injuryName(one.injury), Straw},
            {"", Straw},
            {cityName(one.targetCityId), Straw}};
}

}  // namespace

void WarFightOperationDialog::open(uint32_t armyId, bool isReserve) {
    if (isReserve ? reserve(armyId) != nullptr : army(armyId) != nullptr)
        addToScene(make<WarFightOperationDialog>(armyId, isReserve));
}
WarFightOperationDialog::WarFightOperationDialog(uint32_t armyId, bool isReserve)
    : m_armyId(armyId), m_isReserve(isReserve) {
    CCSprite* upper = addSprite(this, "UI/a/a160.png", {320, 350});
    // The id of an army is also the id of its general.
    if (const CCXMLData general = CCDataTools::getGeneralInfo(int(m_armyId))) {
        addLabel(this, general.text("name"), {400, 440}, Cream, 20);
        addPicture(addSprite(upper, "UI/a/a168.png", {85, middle(upper).y}), "Image/" + general.text("icon"),
                   {.scale = 0.8f});
    }
    // `showFacts` fills `m_facts` by index: these four labels take the city and three attributes,
    // and the six below take the lower facts. A fact more would have no label.
    for (int i = 0; i < 4; ++i) {
        const float x = 180 + 75 * float(i);
        addLabel(upper, numberedText(70 + i), {x, 70}, Straw, 18);
        m_facts.push_back(addLabel(upper, "", {x, 40}, Straw, 18));
    }
    CCSprite* lower = addSprite(this, "UI/a/a159.png", {320, 160});
    for (int i = 0; i < 6; ++i) {
        CCSprite* row = addSprite(lower, "UI/a/a169.png", {middle(lower).x, 230 - 40 * float(i)});
        addLabel(row, numberedText(188 + i), {60, middle(row).y}, Straw, 18);
        // Row 3 holds the injury, which gets a smaller font for a reserve.
        m_facts.push_back(addLabel(row, "", {260, middle(row).y}, Straw, m_isReserve && i == 3 ? 16 : 18));
    }

    constexpr const char* captions[] = {"worldfight.label.text198", "worldfight.label.text209",
                                        "worldfight.label.text189", "worldfight.label.text190"};
    auto* menu = add(this, make<MyMenuNotPass>());
    float y = 380;
    for (const int tag : m_isReserve ? std::vector<int>{BuyFirstBoost, BuySecondBoost, BuyWinLevel}
                                     : std::vector<int>{CureGeneral, BuyWinLevel, BuyFirstBoost, BuySecondBoost}) {
        CCMenuItem* button =
            addTextBtn(menu, {tag, {"c47", tag == CureGeneral ? 3 : 2}, captions[tag - 1], {650, y}, Cream});
        if (tag == CureGeneral) m_cure = button;
        y -= 80;
    }
    showFacts();
    // Runs about ten times a second. The direct call before it fills the labels for the first
    // frame.
    schedule(&WarFightOperationDialog::showFacts, 0.1f);
}
void WarFightOperationDialog::showFacts(float) {
    const auto show = [this](const auto* one) {
        if (!one) return removeFromParent();  // the player no longer has this army or reserve
        Pieces facts{{cityName(one->cityId), Straw}};
        for (const int32_t attribute : one->attributes) facts.push_back({to_str(attribute), Straw});
        for (Piece& fact : lowerFactsOf(*one)) facts.push_back(std::move(fact));
        for (size_t i = 0; i < facts.size(); ++i) {
            m_facts[i]->setString(facts[i].first);
            m_facts[i]->setColor(facts[i].second);
        }
        if (m_cure) m_cure->setEnabled(one->injury != 0);
    };
    m_isReserve ? show(reserve(m_armyId)) : show(army(m_armyId));
}

void WarFightOperationDialog::buy(const auto& one, int kind) {
    constexpr const char* full[] = {"worldfight.label.text212", "worldfight.label.text210", "worldfight.label.text211"};
    const int32_t level = levelOf(one, kind);
    if (level >= mostLevel(kind)) return refuse(full[kind]);
    // Refuses only if neither currency pays for the next level. From win level 2 that takes 300
    // food or 6 gold.
    if (food() < priceOf(kind, level, 1, false) && gold() < priceOf(kind, level, 1, true))
        return toast(game_str(kind == WinLevel ? "worldfight.label.text315" : "worldfight.label.text314"), Yellow);
    WarFightSingleArmyOperation::open(one, kind);
}
void WarFightOperationDialog::OnClick(int tag) {
    // The buttons of a reserve start at BuyWinLevel, so the kind can't be negative here.
    if (m_isReserve) return reserve(m_armyId) ? buy(*reserve(m_armyId), tag - BuyWinLevel) : removeFromParent();
    constexpr const char* fighting[] = {"worldfight.label.text394", "worldfight.label.text393",
                                        "worldfight.label.text392", "worldfight.label.text391"};
    const WorldCityArmyInfo* one = army(m_armyId);
    if (!one) return removeFromParent();
    // An army can't be changed during a fight, and each button has its own message for that.
    if (one->state == WorldCityArmyInfo::Fighting) return refuse(fighting[tag - CureGeneral]);
    tag == CureGeneral ? cure(one->injury) : buy(*one, tag - BuyWinLevel);
}
void WarFightOperationDialog::cure(uint32_t injury) {
    constexpr int prices[] = {0, 20, 50, 100};
    // Injury 1 costs 20 gold, 2 costs 50 and 3 costs 100. A number beyond the table gives the
    // price 0, and the question then names no price.
    const int price = injury < std::size(prices) ? prices[injury] : 0;
    const auto cured = [this] {
        // This also runs after a refusal, which `order` has already reported. An army that is
        // still injured therefore gets no message of success.
        if (!army(m_armyId) || army(m_armyId)->injury == 0) toast(game_str("worldfight.label.text333"), Yellow);
        showFacts();
    };
    const auto agreed = [this, price, cured] {
        // Checked on consent rather than before the question, because the gold may change while
        // the question is open.
        if (gold() < price) return toast(game_str("worldfight.label.error2"), Yellow);
        order(*this, Packet_C2S_WorldCityCureGeneral{m_armyId}, {S_2_C_WORLD_CITY_CURE_GENERAL}, cured);
    };
    ask(agreed, 50)->setStr(game_str("worldfight.label.text332", price ? to_str(price) : ""));
}
