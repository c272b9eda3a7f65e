/*
 * Picks the tier that fits the level of the main building and shows its picture with the one or
 * two areas meant for the player's country. Two buttons lead on to the campaign and to the world
 * map, unless that scene is already running. All the data is in `tiers`.
 */
#include "features/area/CCCityMoveGuideDialog.h"

#include <algorithm>

#include "config/lookups/worldMap.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/maps/CWorldScene.h"
#include "ui/CDialogButtonWidget.h"

static const Opens<CCCityMoveGuideDialog> NAMELESS{[] { addToScene(make<CCCityMoveGuideDialog>(40), 60); }};

namespace {
// The areas to which the player should move his city when his main building has reached `level`: one or two for each
// country.
struct Tier {
    int level;
    const char *picture, *campaignKey;
    // A second number of 0 means that the country has just one area in this tier, as in {7}.
    int cities[3][2];  // one row for each country
    float size;        // font size of the areas' names
};
// Sorted by rising level, because the constructor takes the last tier whose level has been
// reached.
constexpr Tier tiers[] = {
    {10, "UI/a/a421.png", "battelfailed.dialog.text39", {{7}, {7}, {7}}, 16},
    {20, "UI/a/a419.png", "battelfailed.dialog.text40", {{26}, {15}, {1}}, 16},
    {40, "UI/a/a420.png", "battelfailed.dialog.text41", {{10, 24}, {16, 14}, {3, 2}}, 14},
    {60, "UI/a/a452.png", "battelfailed.dialog.text43", {{9, 23}, {18, 19}, {5, 4}}, 16},
    {80, "UI/a/a453.png", "battelfailed.dialog.text44", {{25}, {17}, {8}}, 16},
};
// The picture of country 1 has the number 2, and that of country 2 the number 1.
constexpr const char* icons[] = {"Image/sjcc02.png", "Image/sjcc01.png", "Image/sjcc03.png"};
// Used for the first tier, where all countries have the same area, 7.
constexpr const char* neutralIcon = "Image/sjcc04.png";
}  // namespace

CCCityMoveGuideDialog::CCCityMoveGuideDialog(int mainLevel) {
    addSprite(this, "UI/a/a136.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 30);
    addTextBtn(menu, {0, "c52", "", {740, 449}}, [this](CCObject*) {
        CCGeneralsPanel::forgetChoice();
        removeFromParent();
    });
    const auto addButton = [&](const char* key, CCPoint at, void (CCCityMoveGuideDialog::*pressed)()) {
        add(menu, CDialogButtonWidget::getSButtonItem("c68", game_str(key), 18), at)
            ->setCallback([this, pressed](CCObject*) { (this->*pressed)(); });
    };
    // Starts with the first tier, so a level below 10 shows that one too. Level 45 passes 10, 20
    // and 40 and ends at the third tier.
    const Tier* tier = tiers;
    for (const Tier& one : tiers)
        if (mainLevel >= one.level) tier = &one;
    addSprite(this, tier->picture, {400, 240}, Middle, 1);
    addButton(tier->campaignKey, {227, 338}, &CCCityMoveGuideDialog::menuEnterFuBenCallBack);
    addButton("battelfailed.dialog.text42", {144, 112}, &CCCityMoveGuideDialog::menuMoveCityCallBack);

    // The clamp keeps the row inside `cities` and `icons`: country 0 is treated as 1 and gives row
    // 0. Country 2 at level 40 gets the areas 16 and 14.
    const int country = std::clamp<int>(G::charInfo.country, 1, 3) - 1;
    const auto& [first, second] = tier->cities[country];
    const auto addCity = [&](int city, CCPoint iconAt, CCPoint nameAt, float scale) {
        const char* icon = tier == tiers ? neutralIcon : icons[country];
        addSprite(this, icon, iconAt, Middle, 20)->setScale(scale);
        CCLabel* name = addLabel(this, CCDataTools::getWorldName(city), nameAt, Straw, tier->size);
        reorderChild(name, 22);
    };
    // Two areas stand one above the other with smaller icons. A single area gets a larger icon,
    // placed slightly differently in the first tier.
    if (second) {
        addCity(first, {218, 190}, {218, 167}, 0.3f);
        addCity(second, {218, 140}, {218, 117}, 0.3f);
    } else if (tier == tiers) {
        addCity(first, {218, 155}, {215, 125}, 0.4f);
    } else {
        addCity(first, {218, 160}, {218, 130}, 0.4f);
    }
}

// Does nothing if the world map is already the running scene, so that it isn't entered twice.
void CCCityMoveGuideDialog::menuMoveCityCallBack() {
    if (!dynamic_cast<CWorldScene*>(CCDirector::shared().getRunningScene())) CWorldScene::enter();
}
void CCCityMoveGuideDialog::menuEnterFuBenCallBack() {
    if (!dynamic_cast<CCGameCampainSence*>(CCDirector::shared().getRunningScene())) CCGameCampainSence::enterCurrent();
}
