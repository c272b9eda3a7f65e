/*
 * Draws a card that extends downwards from its origin, with fixed rows at the top and a last
 * section of variable length. The constructor builds the fixed rows once and keeps the labels of
 * their values. ShowHorse() may be called repeatedly: it sets these labels, replaces the rows in
 * m_extended and fits the background to them.
 */
#include "features/chat/CCShowHorseLayer.h"

#include <algorithm>

#include "app/wholePercent.h"
#include "config/lookups/horses.h"
#include "config/numberedKey.h"
#include "state/EffectType.h"

static constexpr ccColor3B captionColor{244, 229, 169}, valueColor{255, 235, 61};
static constexpr const char* rowPicture = "UI/a/a111.png";

CCShowHorseLayer::CCShowHorseLayer() {
    addSprite(this, "UI/a/a862_2.png", {});
    m_middle = addSprite(this, "UI/a/a862_4.png", {});
    m_bottom = addSprite(this, "UI/a/a862_3.png", {});
    const CCSprite* band = addSprite(this, "UI/a/a862_1.png", {0, -10});
    m_name = addLabel(this, "", {0, -10}, valueColor, 18);

    // The height is needed before the first row exists, so it comes from a sprite that isn't added
    // to the card.
    const float step = makeSprite(rowPicture)->getContentSize().height + 2;
    float y = -10 - (band->getContentSize().height - 2);
    // Each call moves y down by one row, so the order of the calls is the order on the card.
    const auto addNext = [&](int text) {
        CCLabel* value = addRow(this, game_str(numberedKey("horse.zhuanji.text%d", text)), y);
        y -= step;
        return value;
    };
    m_level = addNext(15);
    m_stars = addNext(16);
    addLabel(this, game_str("horse.zhuanji.text17"), {0, y -= 3}, captionColor, 14);
    y -= step;
    // The six captions are texts 19 to 24. Their order must match the values from getHorseAttrs().
    for (size_t i = 0; i < m_attributes.size(); ++i) m_attributes[i] = addNext(19 + int(i));
    addLabel(this, game_str("horse.zhuanji.text18"), {0, y}, captionColor, 14);
    // ShowHorse() starts here each time, so rows of an earlier horse don't push the new ones down.
    m_extendedY = y;
    m_none = addSprite(this, rowPicture, {0, y - 22});
    addLabel(m_none, game_str("horse.zhuanji.text25"), middle(m_none), captionColor, 14);
    m_extended = add(this, make<CCNode>());
}

CCLabel* CCShowHorseLayer::addRow(CCNode* parent, const std::string& caption, float y, const std::string& value) {
    CCSprite* row = addSprite(parent, rowPicture, {0, y});
    // In a row 200 wide, the caption is centred at 50 and the value at 150.
    const CCPoint centre = middle(row);
    addLabel(row, caption, {centre.x / 2, centre.y}, captionColor, 14);
    return addLabel(row, value, {centre.x * 1.5f, centre.y}, valueColor, 16);
}

void CCShowHorseLayer::SetLength(float length) {
    // A length of 250 doubles the height of the middle part, and puts it at -137 and the bottom at
    // -274.
    m_middle->setScaleY(length / 125);
    m_middle->setPosition(0, -12 - length / 2);
    m_bottom->setPosition(0, -24 - length);
}

void CCShowHorseLayer::ShowHorse(int horseId, int experience) {
    const CCXMLData horse = CCDataTools::getHorseCfgByIdent(horseId);
    // At least 1, so that a horse without this number doesn't cause a division by zero.
    const int perStar = std::max(horse.number("starExp"), 1);
    // With 100 per star, an experience of 250 gives 2 stars. The upper limit must not be negative,
    // because std::clamp needs ordered limits.
    const int stars = std::clamp(experience / perStar, 0, std::max(horse.number("star"), 0));
    m_name->setString(horse.text("name"));
    m_level->setString(horse.text("level") + game_str("horse.zhuanji.text10"));
    m_stars->setString(to_str(stars) + game_str("horse.zhuanji.text09"));

    const std::array<int, 6> values = CCDataTools::getHorseAttrs(horse, stars);
    for (size_t i = 0; i < values.size(); ++i) m_attributes[i]->setString("+" + to_str(values[i]));

    m_extended->removeAllChildren();
    const CCXMLData more = horse.child("ExtendAttr");
    m_none->setVisible(!more);
    const std::vector<CCXMLData> effects = more.children("Effect");
    const float step = m_none->getContentSize().height + 2;
    float y = m_extendedY;
    for (const CCXMLData& effect : effects) {
        const bool isPercentage = EffectType::isRateOfHorse(effect.number("effectType"));
        const double value = effect.decimal("value");
        addRow(m_extended, game_str(numberedKey("horse.showattribute1.text%02d", effect.number("effectType"))),
               y -= step, "+" + (isPercentage ? to_str(wholePercent(value)) + "%" : to_str(int(value))));
    }
    // Two effects give a length of 283. The 258 leaves room for one row, the word "none".
    SetLength(more ? 233 + 25 * float(effects.size()) : 258);
}
