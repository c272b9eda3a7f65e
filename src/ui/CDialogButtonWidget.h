// Buttons, animations, the badge of a general's grade, pictures with a name and a value, and lines of texts in
// different colours.
#pragma once
#include "ui/Widgets.h"

// The buttons have no callback until the screen calls `setCallback`.
class CDialogButtonWidget {
public:
    static constexpr int CaptionTag = 10;

    // Buttons whose position is their upper left corner.
    static CCMenuItemSprite* getButtonItem(const Frames& frames, const std::string& text, float dx, float dy, int size);
    // Uses the normal font size for the caption.
    static CCMenuItemSprite* getButtonItem1(const Frames& frames, const std::string& text) {
        return getButtonItem(frames, text, 0, 0, 18);
    }
    static CCMenuItemSprite* getSButtonItem(const Frames& frames, const std::string& text, int size) {
        return getButtonItem(frames, text, 0, 0, size);
    }
    // Buttons whose position is their middle.
    static CCMenuItemSprite* getSCButtonItem(const Frames& frames, const std::string& text, int size, ccColor3B color);
    // Makes the picture of the disabled button pale.
    static CCMenuItemSprite* getSCButtonItemExt(const Frames& frames, const std::string& text, int size,
                                                ccColor3B color);

    static CCSprite* addGeneralTag(CCNode* portrait, int grade, int z = 0);
    // An animation of `count` frames. Their names are `prefix` and two digits, from 01. Returns null if `count` is 0.
    static CCAnimation* createAnimal(int count, const std::string& prefix);
    // Plays an animation of `count` frames once on a new sprite, which then removes itself.
    static CCSprite* playAnimal(CCNode* parent, CCPoint at, int count, const std::string& prefix, float seconds,
                                int z = 0);
};

// A picture with a name and a value. Add `getSprite()` to a node to show all three.
class CDialogProPertyWidget {
public:
    void setSprite(const std::string& file);  // for files that may have to be downloaded first
    void setSpriteFrame(const std::string& frame);
    void setSprite(const std::string& file, int size, float nameOffset = 58, float valueOffset = 38);

    CCSprite* getSprite() const { return m_picture; }
    CCLabel* getPropertyName() const { return m_name; }
    CCLabel* getPropertyValue() const { return m_value; }
    void setPropertyName(const std::string& text) { m_name->setString(text); }
    void setPropertyValue(const std::string& text) { m_value->setString(text); }

private:
    void build(CCSprite* picture, float size, ccColor3B nameColor, float nameOffset, float valueOffset);

    CCSprite* m_picture = nullptr;
    CCLabel *m_name = nullptr, *m_value = nullptr;
};

// One line of texts that starts at the node's position: create({{"Level ", "0xffffcc"}, {"12", "0xffcc00"}}).
class CCMutableLabel {
public:
    static CCNode* create(const std::vector<std::pair<std::string, std::string>>& pieces);
};
