#include "features/city_battle/CityBattleResultDialog.h"

#include <cstdio>

#include "engine/CCLabelBMFont.h"
#include "features/city_battle/CityBattle.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/city_battle.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

static const Opens<CityBattleResultDialog> NAMELESS{[] { addToScene(make<CityBattleResultDialog>(true), 66); }};

CityBattleResultDialog::CityBattleResultDialog(bool isOneTime) : Dialog(0, 0, -130), m_isOneTime(isOneTime) {
    buildWith({"UI/a/a498.png"}, {this, &CityBattleResultDialog::build});
}

void CityBattleResultDialog::build() {
    addSprite(this, "UI/a/a498.png", {400, 240});
    addOutcome();
    const auto addYellow = [this](const std::string& text, CCPoint at) {
        auto* label = add(this, make<CCLabelBMFont>(text, "fonts/Arial_Yellow.fnt"), at);
        label->setAnchorPoint(LeftMiddle);
        label->setScale(0.6f);
        return label;
    };
    const int base = G::s_cityBattleResult.rewardBase;
    const CCSprite* reward = addSpriteFrame(this, "d870.png", {300, 270});
    m_amountLabel = addYellow(to_str(base), {300 + middle(reward).x, 270});
    m_multiplierLabel = addYellow("1.0", {260, 180});
    addSpriteFrame(this, "d872.png", {330, 180});

    auto* menu = add(this, make<CCMenu>(std::initializer_list<CCMenuItem*>{}, touchPriority()));
    addTextBtn(menu, {0, "c47", "cities.battle.text98", {400, 110}}, {this, &CityBattleResultDialog::menuExitCallback});
    static constexpr Button changes[] = {
        {1, {"d875.png", "d875.png", "d875_1.png"}, "cities.battle.text107", {430, 180}, Straw, 16, {10, 0}},
        {2, {"d874.png", "d874.png", "d874_1.png"}, "cities.battle.text108", {550, 180}, Straw, 16, {10, 0}}};
    for (uint8_t kind : {0, 1}) {
        auto* button = addTextBtn(menu, changes[kind], [this, kind] { offerChange(kind); });
        button->getLook(button->Selected)->setOpacity(100);
        button->setEnabled(base > 0);
        m_changeButtons[kind] = button;
    }
}

void CityBattleResultDialog::addOutcome() {
    static constexpr Packet_S2C_CityDefenseBattleFinalResult unfought{
        .sideCredit = {1, 0}, .credit = 35, .rank = 1, .wins = 13, .damage = 2500};
    const auto& result = m_isOneTime ? unfought : G::s_cityBattleResult;
    const Player* own = CityBattle::own();
    const bool tookPart = m_isOneTime || own, isFirst = m_isOneTime || (own && own->side == 1);
    const bool isWon = tookPart && result.winner == (isFirst ? 0 : 2), isDrawn = tookPart && result.winner == 1;
    addSpriteFrame(this, isWon ? "d778_1.png" : isDrawn ? "d778_2.png" : "d778_3.png", {400, 410});
    const std::string values[] = {tookPart ? game_str(isFirst ? "cities.battle.text105" : "cities.battle.text106") : "",
                                  tookPart ? to_str(result.sideCredit[isFirst ? 0 : 1]) : "",
                                  to_str(result.wins),
                                  to_str(result.credit),
                                  to_str(result.damage),
                                  to_str(result.rank)};
    for (int row = 0; row < 6; ++row)
        addRow(this, {{game_str(CityBattle::numberedKey(99 + row)), Cream}, {values[row], Yellow}},
               {float(250 + row / 3 * 200), float(365 - row % 3 * 28)}, 18, 0);
}

// Offers to multiply the reward if the player pays gold. The question names a maximum price. The player can agree if he
// has half of it.
void CityBattleResultDialog::offerChange(uint8_t kind) {
    if (isAsking(S_2_C_CITY_DEFENSE_BATTLE_CHANGE_REWARD_RES)) return;
    const auto price = [gold = kind ? 100 : 20](int factor) {
        return G::s_getDiscountedValue(Discount::CityBattleReward, factor * gold);
    };
    const auto agreed = [this, kind, price] {
        if (G::charInfo.gold < price(1)) return refuse("cities.battle.text120");
        request(Packet_C2S_CityDefenseBattleChangeReward{G::s_cityBattleFormation.battleId, kind},
                oneOf({S_2_C_CITY_DEFENSE_BATTLE_CHANGE_REWARD_RES, S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE}),
                &CityBattleResultDialog::changed);
    };
    askOnce(CostNotice::CityBattleReward, agreed, {.z = 1024})
        ->setStr(game_str(kind ? "cities.battle.text119" : "cities.battle.text118", price(2)))
        ->whilePriced([price] { return price(2); }, [this, kind] { offerChange(kind); });
}
void CityBattleResultDialog::changed() {
    if (takeMark(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE)) return refuse("eq.errored");
    const auto [multiplier, amount] = G::s_cityBattleChangeRewardRes;
    int16_t& base = G::s_cityBattleResult.rewardBase;
    if (amount && multiplier > 0) base = int16_t(std::min<double>(amount / multiplier, INT16_MAX));
    char text[32];
    std::snprintf(text, sizeof text, "%1.1f", multiplier);
    m_multiplierLabel->setString(text);
    std::snprintf(text, sizeof text, "%1.0f", amount ? double(amount) : base * multiplier);
    m_amountLabel->setString(text);
    m_changeButtons[0]->setEnabled(multiplier < 2.5);
    m_changeButtons[1]->setEnabled(multiplier < 5);
}

void CityBattleResultDialog::menuExitCallback() {
    if (m_isOneTime)
        menuCloseCallback();
    else
        CityBattle::returnToCity();
}
