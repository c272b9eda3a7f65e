/*
 * Builds the screen on which a new character gets his name, either for one country or for a
 * country left open. The constructor turns the index into `m_choice`, lays out the name field and
 * buttons that both variants share, adds the matching panel and then requests a first name. From
 * there the base class takes over: the confirm button starts `enterGameCallBack`, and an accepted
 * name leads to `create`, which sends `m_choice` along with it.
 */
#include "login/creation/CCChooseCountryLayer.h"

#include <algorithm>

#include "app/AnimationMaker.h"
#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "ui/FetchedPictures.h"
#include "ui/VerticalLabel.h"

// The row number is the constructor's index, and the number of rows decides which index counts as
// open. `generals` needs one entry for each of the five slots that `buildCountry` fills.
static constexpr struct {
    const char *emblem, *banner, *card;
    int generals[5];
} countryButtons[] = {
    {"g6_16_1.png", "g6_12_1.png", "g6_15_1.png", {1597, 1488, 285, 267, 1028}},
    {"g6_16_2.png", "g6_12_2.png", "g6_15_2.png", {1050, 1965, 1458, 1467, 999}},
    {"g6_16_3.png", "g6_12_3.png", "g6_15_3.png", {369, 957, 1447, 2125, 1448}},
};

CCChooseCountryLayer::CCChooseCountryLayer(int index) {
    const bool isAny = index >= int(std::size(countryButtons));
    // Countries are sent counting from 1, and 0 leaves the choice open: index 0 becomes 1, index 2
    // becomes 3, and index 3 becomes 0.
    m_choice = isAny ? 0 : uint32_t(index + 1);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    CCSprite* frame = addSpriteFrame(this, "g6_2.png", {400, 100}, Middle, 1);
    m_name = addTextField(frame, {.at = {98, 15}, .touchArea = {8, 12, 190, 50}, .size = 14, .most = 8});
    addTextBtn(menu, {0, {"g6_3.png", "g6_3.png"}, "", {490, 100}}, [this] { menuRandomCallBack(); });
    addTextBtn(menu, {0, {"g6_4_1.png", "g6_4_1.png"}, "", {400, 30}}, [this] { enterGameCallBack(); });
    addTextBtn(menu, {0, "g6_11", "", {700, 300}}, {this, &CCChooseCountryLayer::menuCloseCallback});

    CCSprite* panel = addSpriteFrame(this, "g6_14.png", {400, 210}, Middle, 1);
    addSpriteFrame(this, "g6_10.png", {380, 350});
    if (isAny)
        buildAnyCountry(panel);
    else
        buildCountry(panel, index);
    // Comes after `m_name` is set, because the request hands that field to the handler of its
    // answer.
    menuRandomCallBack();
}

void CCChooseCountryLayer::menuCloseCallback(CCObject*) {
    // Once creation has been requested, the layer must stay, because the later steps up to the
    // city are requested and scheduled on it.
    if (!m_isMade) removeFromParent();
}

void CCChooseCountryLayer::buildAnyCountry(CCSprite* panel) {
    addSpriteFrame(panel, "g6_13.png", {400, 120});
    addLabel(panel, game_str("createAccount.notice.randomcountry1"), {350, 70}, {255, 246, 205});
    addLabel(panel, game_str("createAccount.notice.randomcountry2"), {540, 70}, {255, 225, 0});
    addLabel(panel, game_str("createAccount.notice.randomcountry3"), {600, 70}, {255, 246, 205});
    addSpriteFrame(panel, "QT181_09_0000.png", {400, 230}, Middle, 30)
        ->runAction(Do::forever(Do::animate(AnimationMaker::getAnimationByFrame4("QT181_09_", "", 12, 0), 1)));
}

void CCChooseCountryLayer::buildCountry(CCSprite* panel, int index) {
    const auto& [emblem, banner, card, generals] = countryButtons[index];
    addSpriteFrame(this, emblem, {400, 374}, Middle, 1);
    addSpriteFrame(this, banner, {300, 370}, Middle, 1);
    for (int slot = 0; slot < 5; ++slot) createWJIcon(slot, card, generals[slot]);
    addLabel(panel, game_str("createAccount.notice.tip"), {400, 33}, {255, 244, 70}, 12);
    CCSprite* side = addSpriteFrame(panel, "g6_17.png", {115, 120});
    add(side, verticalLabelWithStrings(charactersOf(game_str("createAccount.notice.desc")), 0, 16, {237, 237, 128}),
        {18, 123});
}

void CCChooseCountryLayer::createWJIcon(int slot, const char* frame, int generalId) {
    const CCXMLData general = CCDataTools::getGeneralInfo(generalId);
    // Slots 0 to 4 stand at x = 200, 300, 400, 500 and 600.
    CCSprite* card = addSpriteFrame(this, frame, {float(slot) * 100 + 200, 215}, Middle, 5);
    const CCSize size = card->getContentSize();
    CCSprite* portrait = add(card, makeIcon(general), {size.width / 2, size.height * 2 / 3});
    portrait->setScale(0.8f);
    // Qualities above 4 share one picture: a quality of 6 still gives `d1008_4.png`. That picture
    // is a child of the portrait, so it shrinks with it to 0.8.
    const int quality = std::min(general.number("qualityType"), 4);
    addSpriteFrame(portrait, "d1008_" + std::to_string(quality) + ".png", middle(portrait));
    addLabel(card, general.text("name"), {size.width / 2, size.height / 3}, {255, 249, 183}, 12);
    addLabel(card, game_str("general.demote.text12"), {30, 28}, {255, 245, 134}, 12);
    addLabel(card, CCDataTools::getSkillInfo(general.number("skillId")).text("name"), {65, 28}, {21, 255, 54}, 12);
}
