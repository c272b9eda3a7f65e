/*
 * Draws a beauty's portrait and the plate with her bonuses at the current and the next level.
 * addBeautyFigure puts the backdrop, name badge and picture on a panel, and BeautyEffects adds the
 * numbers for a wife or a confidant. A card combines the two: the BeautyCard constructor makes the
 * effects node, then the derived constructor fills it through m_effects, which stays null for a
 * beauty missing from the table. Both show methods clear the node first, so they can be called
 * again when a level changes.
 */
#include "features/harem/BeautyCards.h"

#include <algorithm>

#include "ui/FetchedPictures.h"
#include "ui/VerticalLabel.h"
#include "web/CCReourceManager.h"

// The backdrop and the badge are added before the check of the record, so a null result still
// leaves an empty frame on the panel.
CCSprite* addBeautyFigure(CCNode* panel, const Harem::Woman& woman) {
    Harem::addBackdrop(panel);
    CCSprite* badge = addSpriteFrame(panel, "d850.png", {55, 250}, Middle, 5);
    if (!woman.record) return nullptr;
    const auto characters = charactersOf(woman.name());
    add(badge, verticalLabelWithStrings(characters, characters.size() == 2 ? 10 : 5, 20, woman.color()),
        middle(badge) + CCPoint{0, 45}, 10);
    std::string base = woman.record.text("icon");
    // Keeps the part between the first slash and the next dot, so "a/b12.jpg" becomes "b12".
    // Without a slash, npos + 1 wraps to 0 and nothing is erased.
    base.erase(0, base.find('/') + 1);
    return add(panel, CCReourceManager::spriteWithFile("Image/BigBeatyBody/" + base.substr(0, base.find('.')) + ".png"),
               middle(panel) + CCPoint{-50, 20}, 2);
}

void BeautyEffects::showWife(int level) {
    removeAllChildren();
    const bool isCard = m_look == OnCard;
    CCSprite* plate =
        isCard ? addSized(this, "UI/a/a476.png", {155, 271}, {430, 200}) : addSprite(this, "UI/a/a476.png", {430, 200});
    const float x = middle(plate).x, top = plate->getContentSize().height;
    addLabel(plate, game_str("wifeandson.lovelevel"), {x, top - 15}, White, 14);
    addLabel(plate, to_str(level), {x, top - 30}, Green, 14);
    // A block is a title with six rows 15 apart. The first title is at top - 50 and its last row
    // at top - 140, which leaves room for the next title at top - 170.
    const auto addBlock = [&](const char* title, CCPoint at, const std::string& effect, ccColor3B color) {
        addLabel(plate, game_str(title), at, White, 14);
        for (int row = 1; row <= 6; ++row) {
            const float y = at.y - 15 * float(row);
            addLabel(plate, game_str(numberedKey("wifeandson.xiaoguo%d", row)), {x - (isCard ? 20 : 40), y}, White, 14);
            addLabel(plate, effect, {x + (isCard ? 30 : 15), y}, color, 14);
        }
    };
    const auto effects = CCDataTools::getWifeEffect(level, m_woman.levelType());
    addBlock("wifeandson.addxiaoguo", {x, top - 50}, effects.empty() ? "" : effects[0], m_woman.color());
    if (effects.size() == 2)
        addBlock("wifeandson.nextxiaoguo", {isCard ? x : x + 15, top - 170}, effects[1],
                 level < Harem::TopLevel ? m_woman.color() : White);
}

void BeautyEffects::showFriend(int level, int happiness) {
    removeAllChildren();
    const bool isCard = m_look == OnCard;
    CCSprite* plate =
        isCard ? addSized(this, "UI/a/a478.png", {155, 186}, {430, 230}) : addSprite(this, "UI/a/a478.png", {430, 230});
    const auto addLine = [&](const char* key, float y, const std::string& value, ccColor3B color) {
        addLabel(plate, game_str(key), {40, y}, White, 14);
        addLabel(plate, value, {100, y}, color, 14);
    };
    const auto grades = CCDataTools::getLoveLvlByRank(level, false);
    addLine("wifeandson.lovenumber", 160, to_str(level), Green);
    addLine("wifeandson.now", 135, grades[0], White);
    addLine("wifeandson.futher", 110, grades[1], White);

    const std::string attribute = m_woman.record.text("attrType");
    CCSprite* icon = addSized(this, "Image/Tech/KJ10" + attribute + ".jpg", {47, 47}, {53, 137}, Middle, 1);
    // Without happiness the icon is faded. The catalogue fades it regardless and hides the number,
    // while the card shows even a 0.
    const bool isLit = happiness > 0 && m_look != InCatalogue;
    if (!isLit) icon->setOpacity(isCard ? 128 : 100);
    if (isLit || isCard) addLabel(icon, to_str(happiness), {27, 8}, White, AlignLeft, 18);

    const bool isTop = level >= Harem::TopLevel;
    const float x = middle(plate).x;
    const auto addBonus = [&](const char* title, float y, int ahead) {
        addLabel(plate, game_str(title), {x, y + 20}, White, 14);
        addLabel(plate, CCDataTools::getEffectById(attribute), {x - 40, y}, White, 14);
        const CCLabel* value = addLabel(plate, "+" + to_str(m_woman.bonus("effectValue", level + ahead)), {x - 10, y},
                                        isTop ? White : m_woman.color(), AlignLeft, 14);
        // The clamp comes before the addition, so a negative happiness counts as 0 and its preview
        // takes entry 1. At the top, bonus() clamps the sum again and the preview repeats the last
        // entry.
        const int extra = m_woman.bonus("effectValue2", std::clamp(happiness, 0, Harem::TopLevel) + ahead);
        addLabel(plate, "(+" + to_str(extra) + ")", {x - 10 + value->getContentSize().width, y}, Red, AlignLeft, 14);
    };
    addBonus("wifeandson.addxiaoguo", 60, 0);
    if (!isTop) addBonus("wifeandson.nextxiaoguo", 20, 1);
}

BeautyCard::BeautyCard(int girlIdent) {
    CCSprite* panel = addSized(this, "UI/a/a475.png", {526, 357}, {520, 250}, Middle, 3);
    // Added before the portrait is checked, so that a card for an unknown beauty can still be
    // closed.
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c52", "", panel->getPosition() + middle(panel)},
               [this] { removeFromParent(); });
    const Harem::Woman woman(girlIdent);
    CCSprite* portrait = addBeautyFigure(panel, woman);
    if (!portrait) return;
    portrait->setContentSize({232, 300});
    m_effects = add(panel, make<BeautyEffects>(woman, BeautyEffects::OnCard), {}, 6);
}
FriendInfoLayer::FriendInfoLayer(const std::string&, int girlIdent, int loveValue, int happyLevel)
    : BeautyCard(girlIdent) {
    if (m_effects) m_effects->showFriend(loveValue, happyLevel);
}
WifeInfoLayer::WifeInfoLayer(const std::string&, int girlIdent, int wifeLevel) : BeautyCard(girlIdent) {
    if (m_effects) m_effects->showWife(wifeLevel);
}
