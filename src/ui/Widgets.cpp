#include "ui/Widgets.h"

#include "config/CCDataTools.h"
#include "engine/Log.h"

std::string getGameString(const char* key) { return CCDataTools::getGameString(key); }

static CCSprite* spriteOf(const std::string& name, bool isFile) {
    if (CCSprite* sprite = isFile ? CCSprite::fromFile(name) : CCSprite::fromFrame(name)) return sprite;
    logLine("%s %s is missing", isFile ? "picture" : "frame", name.c_str());
    return make<CCSprite>();
}

static CCSprite* put(CCNode* parent, CCSprite* sprite, CCPoint at, CCPoint anchor, int z) {
    sprite->setPosition(at);
    sprite->setAnchorPoint(anchor);
    parent->addChild(sprite, z);
    return sprite;
}
CCSprite* Widgets::addSprite(CCNode* parent, const std::string& file, CCPoint at, CCPoint anchor, int z) {
    return put(parent, spriteOf(file, true), at, anchor, z);
}
CCSprite* Widgets::addSpriteFrame(CCNode* parent, const std::string& frame, CCPoint at, CCPoint anchor, int z) {
    return put(parent, spriteOf(frame, false), at, anchor, z);
}

CCLabel* Widgets::addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color, int alignment,
                           float size) {
    auto* label = make<CCLabel>(text, size, CCSize{m_labelBox, 0}, alignment);
    label->setPosition(at);
    label->setColor(color);
    parent->addChild(label, m_labelOrder);
    return label;
}
void Widgets::addCaptions(CCNode* parent, std::span<const Caption> captions) {
    for (const Caption& c : captions) addLabel(parent, getGameString(c.key), c.at, c.color, c.alignment, c.size);
}

CCMenuItemSprite* Widgets::addTextBtn(CCMenu* menu, const Button& button) {
    const bool files = button.frames.files;
    auto* item =
        make<CCMenuItemSprite>(spriteOf(button.frames.look(1), files), spriteOf(button.frames.look(2), files),
                               button.frames.looks > 2 ? spriteOf(button.frames.look(3), files) : nullptr,
                               [this](CCObject* sender) { OnClick(static_cast<CCMenuItem*>(sender)->getTag()); });
    item->setPosition(button.at);
    menu->addChild(item, 1, button.tag);
    auto* caption = make<CCLabel>(getGameString(button.key), button.size);
    caption->setColor(button.color);
    caption->setPosition(middle(item));
    item->addChild(caption, 0, CaptionTag);
    return item;
}
void Widgets::addTextBtns(CCMenu* menu, std::span<const Button> buttons) {
    for (const Button& button : buttons) addTextBtn(menu, button);
}
