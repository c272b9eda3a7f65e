/*
 * Puts moving emoticons into the gaps that a markup label leaves in its text. The label class gets
 * `widthOf` during static initialisation, so it can ask how wide a gap must be. Later,
 * `createChatEmoji` reads the places from the label's tag text and adds a sprite for each usable
 * entry.
 */
#include "ui/ChatEmoji.h"

#include "config/CCDataTools.h"
#include "engine/CCAction.h"
#include "engine/CCLabel.h"
#include "engine/CCSprite.h"

static constexpr int EmojiTag = 19900107;

static float widthOf(int emoji) { return float(CCDataTools::getType("Face", emoji).number("width")); }
[[maybe_unused]] static const bool leavesGaps = (CCMarkupLabel::emoticonWidth = widthOf, true);

// The file contains all frames side by side.
static CCSprite* movingPicture(int emoji) {
    CCSprite* sprite = CCSprite::fromFile("UI/emoji/emoji_" + std::to_string(emoji) + ".png");
    const float width = widthOf(emoji);
    // With a width of 0, the loop below would never end.
    if (!sprite || width <= 0) return nullptr;
    const CCSize all = sprite->getContentSize();
    auto* steps = make<CCAnimation>();
    // Only whole frames count: a picture 250 wide with frames of 60 gives four, and the last 10
    // are ignored.
    for (float x = 0; x + width <= all.width; x += width)
        steps->add(make<CCSpriteFrame>(sprite->getTexture(), CCRect(x, 0, width, all.height)));
    if (steps->frames.empty()) return nullptr;
    sprite->setDisplayFrame(steps->frames.front());
    sprite->runAction(Do::forever(Do::animate(steps, 3)));
    return sprite;
}

void GlobelValue::createChatEmoji(CCMarkupLabel* label) {
    for (const std::string& place : CCDataTools::mySplit(label->getTagText(), '|')) {
        const std::vector<std::string> parts = CCDataTools::mySplit(place, ',');
        // An entry is the emoticon, x and y, with y counted from the top. In a label 60 high,
        // "3,40,20" puts the lower left corner of emoticon 3 at (40, 40). Other entries are
        // skipped.
        CCSprite* sprite = parts.size() == 3 ? movingPicture(std::atoi(parts[0].c_str())) : nullptr;
        if (!sprite) continue;
        sprite->setAnchorPoint(CCPointZero);
        sprite->setPosition(strtof(parts[1].c_str(), nullptr),
                            label->getContentSize().height - strtof(parts[2].c_str(), nullptr));
        label->addChild(sprite, 0, EmojiTag);
    }
}
