/*
 * Builds small parts of screens from shared helpers. `getSCButtonItem` makes the button, and the
 * two other button functions call it and then change only the disabled picture, or the caption's
 * place and the anchor. A `CDialogProPertyWidget` needs its picture first: the labels for the name
 * and the value are created together with it, as its children.
 */
#include "ui/CDialogButtonWidget.h"

#include "ui/FrameAnimation.h"
#include "web/CCReourceManager.h"

CCMenuItemSprite* CDialogButtonWidget::getSCButtonItem(const Frames& frames, const std::string& text, int size,
                                                       ccColor3B color) {
    CCMenuItemSprite* item = makeButton(frames, text, color, float(size));
    CCNode* caption = item->getChildByTag(Widgets::CaptionTag);
    // `getButtonItem` looks for the caption under this class's tag, not under the one that
    // `makeButton` uses.
    caption->setTag(CaptionTag);
    item->reorderChild(caption, 1);
    return item;
}
CCMenuItemSprite* CDialogButtonWidget::getSCButtonItemExt(const Frames& frames, const std::string& text, int size,
                                                          ccColor3B color) {
    CCMenuItemSprite* item = getSCButtonItem(frames, text, size, color);
    // 100 of 255 is an opacity of about 39 %. A button without a disabled picture stays as it is.
    if (CCNode* disabled = item->getLook(CCMenuItemSprite::Disabled)) disabled->setOpacity(100);
    return item;
}
CCMenuItemSprite* CDialogButtonWidget::getButtonItem(const Frames& frames, const std::string& text, float dx, float dy,
                                                     int size) {
    CCMenuItemSprite* item = getSCButtonItem(frames, text, size, Straw);
    CCNode* caption = item->getChildByTag(CaptionTag);
    // The offset is added to the place that the caption already has, so 0, 0 changes nothing.
    caption->setPosition(caption->getPosition() + CCPoint{dx, dy});
    item->setAnchorPoint(TopLeft);
    return item;
}

CCSprite* CDialogButtonWidget::addGeneralTag(CCNode* portrait, int grade, int z) {
    // Grades 3 and 4 share a badge, so grade 5 gets d1008_4.png. For a grade outside 1 to 5, or
    // without a portrait, nothing is added and the result is null.
    static constexpr const char* badges[] = {"d1008_1.png", "d1008_2.png", "d1008_3.png", "d1008_3.png", "d1008_4.png"};
    if (!portrait || grade < 1 || grade > 5) return nullptr;
    return addSpriteFrame(portrait, badges[grade - 1], middle(portrait), Middle, z);
}

CCAnimation* CDialogButtonWidget::createAnimal(int count, const std::string& prefix) {
    if (count < 1) return nullptr;
    CCAnimation* frames = numberedFrames(prefix, count);
    frames->restoresFirst = true;
    return frames;
}
CCSprite* CDialogButtonWidget::playAnimal(CCNode* parent, CCPoint at, int count, const std::string& prefix,
                                          float seconds, int z) {
    auto* sprite = add(parent, make<CCSprite>(), at, z);
    // The removal is the last step of the sequence, so callers must not rely on the returned
    // sprite after the animation has ended.
    sprite->runAction(Do::sequence({Do::animate(createAnimal(count, prefix), seconds), Do::remove()}));
    return sprite;
}

void CDialogProPertyWidget::build(CCSprite* picture, float size, ccColor3B nameColor, float nameOffset,
                                  float valueOffset) {
    // The labels belong to the picture, so all three pointers are useful only as long as it
    // exists. A second call points them at a new set, and leaves the old picture where it is.
    m_picture = picture;
    picture->setAnchorPoint(TopLeft);
    // Both offsets count from the middle, to the left for the name and to the right for the value.
    // On a picture 400 wide, 145 and 45 put them at x = 55 and x = 245.
    m_name = add(picture, makeLabel("", size, nameColor), middle(picture) - CCPoint{nameOffset, 0});
    m_value = add(picture, make<CCLabel>("", size), middle(picture) + CCPoint{valueOffset, 0}, 1);
}
void CDialogProPertyWidget::setSprite(const std::string& file) {
    build(CCReourceManager::spriteWithFile(file), 20, White, 145, 45);
}
void CDialogProPertyWidget::setSpriteFrame(const std::string& frame) { build(makeSprite(frame), 20, White, 145, 45); }
void CDialogProPertyWidget::setSprite(const std::string& file, int size, float nameOffset, float valueOffset) {
    build(makeSprite(file), float(size), {204, 255, 153}, nameOffset, valueOffset);
}

CCNode* CCMutableLabel::create(const std::vector<std::pair<std::string, std::string>>& pieces) {
    Widgets::Pieces colored;
    // `addRow` needs real colours, so the strings are converted first. The order of the pieces is
    // kept.
    for (const auto& [text, color] : pieces) colored.emplace_back(text, CCDataTools::getColorCCC3(color));
    auto* row = make<CCNode>();
    Widgets().addRow(row, colored, {}, 18, 0);
    return row;
}
