/*
 * Shows the player's present soldiers beside those of the next level, and buys that level. The
 * build method draws both columns from the stored player data and is set to run again when the
 * stored level changes. A purchase passes through soldierLvlUpCallback, which checks the level and
 * the coins, asks the player to accept the price, and then runs the callback given to the
 * constructor. The dialog never changes the level itself.
 */
#include "features/city_battle/CitybattleSoldierLvlUpDialog.h"

#include <cstdio>

#include "app/wholePercent.h"
#include "config/lookups/battleMaps.h"
#include "features/city_battle/CityBattle.h"
#include "ui/CCOKDialog.h"

static int ownLevel() {
    const Protocol::Player* own = CityBattle::own();
    return own ? own->soldierLevel : 0;
}
static std::string abilityLine(const CCXMLData& ability) {
    const int type = ability.number("type");
    const double value = ability.decimal("value");
    char number[32] = "";
    if (type == 1 || type == 2) std::snprintf(number, sizeof number, "%d", wholePercent(value));
    if (type >= 3 && type <= 5) std::snprintf(number, sizeof number, "%.2g", value);
    return game_str(CityBattle::numberedKey(31 + type), number);
}

CitybattleSoldierLvlUpDialog::CitybattleSoldierLvlUpDialog(Callback<> levelUp) : m_levelUp(std::move(levelUp)) {
    buildWith({"UI/a/a{499,500}.png"}, {this, &CitybattleSoldierLvlUpDialog::build}, [this] { giveUp(55); });
}

void CitybattleSoldierLvlUpDialog::build() {
    removeAllChildren();
    // Each build remembers the level it has drawn, so the comparison has to be set up again here
    // with the new level.
    when([before = ownLevel()] { return ownLevel() != before; }, &CitybattleSoldierLvlUpDialog::build, Quietly);
    addSprite(this, "UI/a/a499.png", {400, 240});
    addSprite(this, "UI/a/a137.png", {400, 190});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {0, "c48", "cities.battle.text27", {230, 160}},
               {this, &CitybattleSoldierLvlUpDialog::soldierLvlUpCallback});
    addTextBtn(menu, {0, "c47", "cities.battle.text29", {570, 160}},
               {this, &CitybattleSoldierLvlUpDialog::menuCloseCallback});
    addLabel(this, game_str("cities.battle.text30"), {260, 330}, White, 18);
    addLabel(this, game_str("cities.battle.text31"), {540, 330}, Yellow, 18);
    const Protocol::Player* own = CityBattle::own();
    if (!own) return;
    addColumn(own->soldierLevel, 300, "d852.png", White);
    if (own->soldierLevel < CityBattle::TopSoldierLevel) addColumn(own->soldierLevel + 1, 600, "d852_1.png", Yellow);
}
void CitybattleSoldierLvlUpDialog::addColumn(int level, float x, const char* frameName, ccColor3B color) {
    static constexpr const char* pictures[] = {"Image/Soldier/bz1000.png", "Image/Soldier/bz1200.png",
                                               "Image/Soldier/bz2110.png", "Image/Soldier/bz3133.png",
                                               "Image/Soldier/bz3222_1.png"};
    const CCXMLData soldier = CCDataTools::getCityBattleSoldier(level);
    CCSprite* frame = addSpriteFrame(this, frameName, {x - 140, 257});
    // The pictures are indexed by level - 1, so TopSoldierLevel must not exceed their number.
    // Level 0 gets a frame without a picture.
    if (level >= 1 && level <= CityBattle::TopSoldierLevel)
        addPicture(frame, pictures[level - 1],
                   {.scale = 0.85f, .at = middle(frame) + CCPoint{0, 10}, .placeholder = ""});
    addLabel(frame, soldier.text("name"), {middle(frame).x, 20}, color, 15);
    CCSprite* panel = addSprite(this, "UI/a/a500.png", {x, 257});
    float y = 113;
    // The height is lowered before it is used, so the lines stand at 93, 73, 53 and so on.
    for (const CCXMLData& ability : soldier.children("Ability"))
        addLabel(panel, abilityLine(ability), {8, y -= 20}, color, AlignLeft, 15);
}

void CitybattleSoldierLvlUpDialog::soldierLvlUpCallback() {
    const Protocol::Player* own = CityBattle::own();
    if (!own || own->soldierLevel >= CityBattle::TopSoldierLevel) return;
    const CCXMLData next = CCDataTools::getCityBattleSoldier(own->soldierLevel + 1);
    if (!next || CityBattle::refusesWithoutCoins(next.number("cost"))) return;
    const auto agreed = [this] {
        // The callback is a member of this dialog, so it runs before the dialog closes.
        m_levelUp();
        menuCloseCallback();
    };
    ask(agreed, 50)
        ->setStr(game_str("cities.battle.text50", next.text("cost")))
        ->whilePriced(ownLevel, {this, &CitybattleSoldierLvlUpDialog::soldierLvlUpCallback});
}
