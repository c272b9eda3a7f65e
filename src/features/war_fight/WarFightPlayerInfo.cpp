/*
 * Builds the player's status panel from the shared war state and sends him on to other screens.
 * Labels made with `keepText` get a function instead of a text and so follow the state, while the
 * others keep what they showed at the start. Buttons without a callback of their own arrive in
 * `OnClick`, which tells them apart by tag. The exchange dialog knows nothing of the network: it
 * hands the amount to `exchangeFood`, which sends the request.
 */
#include "features/war_fight/WarFightPlayerInfo.h"

#include "config/CCDataTools.h"
#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightIntro.h"
#include "net/messages/character.h"
#include "state/war_fight.h"
#include "ui/AmountBox.h"
#include "ui/Captions.h"
#include "ui/CCDialogBase1.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace WarFight;

static const Opens<WarFightPlayerInfo> NAMELESS;

namespace {

// Starts at 1, since the close button uses the tag 0.
enum StatusButton { BasesPage = 1, ArmiesPage, BattlesPage, RulesPage, MoreFood };

// Lets the player exchange war orders, a currency of the war, for food.
class WarFightOrderNumChangeFoodLayer : public Dialog {
public:
    explicit WarFightOrderNumChangeFoodLayer(Callback<int> exchange) {
        CCLabel* explanation = addLabel(this, "", {400, 220}, Khaki, 20);
        const auto explain = [explanation](int amount) {
            // Each order brings 400 food, so 3 orders show 1200. The product is computed in 64
            // bits because a large amount times 400 would overflow an int.
            explanation->setString(game_str("OrderNum.exchange.food.text2", amount, int64_t(amount) * 400));
        };
        const auto confirm = [exchange](int amount) {
            // Compares with the current number of orders, which may have changed since the dialog
            // opened. A player without orders still sees the amount 1 and is refused here.
            amount > most() ? refuse("OrderNum.exchange.food.text1") : exchange(amount);
        };
        // `most` is raised to at least 1, because the range would be empty for a player without
        // orders. `plusStopsAt` isn't tied to the orders, so `confirm` has to do the final check.
        const AmountInput::Rules rules{
            .least = 1, .most = std::max(most(), 1), .check = AmountInput::AfterTyping, .plusStopsAt = INT32_MAX};
        addAmountBox(*this, rules, explain, confirm)->inKhaki()->set(1);
    }

private:
    static int most() { return G::s_worldCityBattleOrderBuy.orderCount; }
};

}  // namespace

WarFightPlayerInfo::WarFightPlayerInfo() {
    addSprite(this, "UI/a/a120.png", {400, 300});
    keepText(addLabel(this, "", {95, 360}, Straw, 20), [] {
        return to_str(int32_t(G::gameTime.year)) +
               game_str(numberedKey("playerinfo.year.season%d", G::gameTime.season));
    });
    addSprite(this, "UI/a/a115.png", {95, 290});
    // A player without a lord has the id 0. The second test leaves out picture and banner for him
    // even if the table has a record 0.
    if (const CCXMLData lord = CCDataTools::getWorldFightType(int(ownLord())); lord && ownLord()) {
        add(this, CCReourceManager::spriteWithFile("Image/" + lord.text("icon"), "", "UI/a/a116.png"), {95, 290});
        addBanner(this, {660, 315});
    }
    CCSprite* badge = addSpriteFrame(this, "d372.png", {60, 255});
    addDigits(badge, to_str(G::mainLevel()), "fonts/arial16.fnt", middle(badge), 1.1f)->setColor(Straw);
    addSprite(this, "UI/a/a123.png", {160, 300});
    addRows();

    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c52", "", {760, 380}}, {this, &Dialog::menuCloseCallback});
    addTextBtn(menu, {BasesPage, "c47", "worldfight.label.text12", {240, 240}, Cream});
    addTextBtn(menu, {ArmiesPage, "c47", "worldfight.label.text13", {375, 240}, Cream});
    addTextBtn(menu, {BattlesPage, "c47", "worldfight.label.text14", {510, 240}, Cream});
    addTextBtn(menu, {RulesPage, "c47", "worldfight.label.text15", {645, 240}, Cream});
    addTextBtn(menu, {MoreFood, {"d388.png", "d388.png"}, "", {590, 290}});

    // The rest of the constructor is the guide for the first visit, so anything that each visit
    // needs must go above this line.
    if (!CCNewBieGuide::takeFirstVisit("77", 27)) return;
    auto* guide = make<CCNewBieGuide>(false);
    guide->loadStep("77", 0, 27, {400, 100});
    // The guide's rectangles repeat the positions of the buttons for the rules and the bases. Move
    // them together.
    guide->showRect({645, 240}, 1.3f, 0.6f, false);
    guide->loadStep("77", 0, 2, {400, 100});
    guide->showRect({240, 240}, 1.3f, 0.6f, true);
    guide->showJT({240, 255}, 0);
    add(this, guide, {}, 50)->beginShow();
}
void WarFightPlayerInfo::addRows() {
    // Static, so that the lambdas below can use it without a capture. With a capture they wouldn't
    // convert to the plain function pointers in `rows`.
    static const auto& player = G::s_worldCityPlayerInfo;
    const struct {
        const char* key;
        std::string (*value)();
        // A font marks a value that is drawn in digits and kept up to date. Rows without one are
        // set once.
        const char* font = nullptr;
    } rows[] = {{"worldfight.label.text6", [] { return G::accinfo.roleName.str(); }},
                {"worldfight.label.text7", [] { return outOf(int64_t(player.armies.size()), MostArmies); }, MoneyFont},
                {"worldfight.label.text8", [] { return lordName(ownLord()); }},
                {"worldfight.label.text9", [] { return to_str(gold()); }, YellowFont},
                {"worldfight.label.text10", [] { return to_str(player.contribution); }, MoneyFont},
                {"worldfight.label.text11", [] { return to_str(player.food); }, MoneyFont}};
    for (int i = 0; const auto& row : rows) {
        // Fills two columns from left to right. Row 3, for example, gets x = 410 and y = 325, with
        // its value 90 further right.
        const CCPoint title{210 + 200 * float(i % 2), 360 - 35 * float(i / 2)}, at = title + CCPoint{90, 0};
        addLabel(this, game_str(row.key), title, colorOfText(row.key), 20);
        // Also advances `i`, so the position has to be computed before this line. The first two
        // rows get no background.
        if (i++ >= 2) addSprite(this, "UI/a/a122.png", at);
        if (row.font)
            keepText(addDigits(this, "", row.font, at), row.value);
        else
            addLabel(this, row.value(), at, Straw, 20);
    }
}

void WarFightPlayerInfo::OnClick(int tag) {
    if (tag == RulesPage) {
        // The panel stays open below the rules and the exchange dialog, but gives way to a tab.
        addToScene(make<WarFightIntro>(this));
    } else if (tag == MoreFood) {
        addToScene(make<WarFightOrderNumChangeFoodLayer>(Callback<int>(this, &WarFightPlayerInfo::exchangeFood)), 51);
    } else {
        // Any remaining tag leads to the battlefields, so a new button needs a branch of its own
        // above.
        const Tab tab = tag == BasesPage ? Tab::WarBases : tag == ArmiesPage ? Tab::WarArmies : Tab::WarBattlefields;
        CCDialogBase1::openTab(tab, CCDialogBase1::rowWithout(Tab::WarDisasters));
        removeFromParent();
    }
}
void WarFightPlayerInfo::exchangeFood(int orders) {
    // Needs no callback, because the row for food reads the shared state through `keepText`.
    request(Protocol::Packet_C2S_WorldCityExchangeFood{uint32_t(orders)}, {S_2_C_WORLD_CITY_UPDATE_BATTLE_RES});
}
