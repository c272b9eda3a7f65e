// Pieces that the older dialogs are made of: buttons, the badge of a general's grade, rows of a property panel, and
// coloured texts in a row.
#pragma once
#include "ui/Widgets.h"

// Buttons without a callback, for their dialog to set. Their caption has the tag 10.
class CDialogButtonWidget {
public:
    static constexpr int CaptionTag = 10;

    // These are placed by their upper left corner.
    static CCMenuItemSprite* getButtonItem(const Frames& frames, const std::string& text, float dx, float dy, int size);
    // For captions of the usual size.
    static CCMenuItemSprite* getButtonItem1(const Frames& frames, const std::string& text) {
        return getButtonItem(frames, text, 0, 0, 18);
    }
    static CCMenuItemSprite* getSButtonItem(const Frames& frames, const std::string& text, int size) {
        return getButtonItem(frames, text, 0, 0, size);
    }
    // These by their middle.
    static CCMenuItemSprite* getSCButtonItem(const Frames& frames, const std::string& text, int size, ccColor3B color);
    // Pale while it is disabled, for tabs and for skills to choose from.
    static CCMenuItemSprite* getSCButtonItemExt(const Frames& frames, const std::string& text, int size,
                                                ccColor3B color);

    static CCSprite* addGeneralTag(CCNode* portrait, int grade, int z = 0);
    // Of the frames that are named by a prefix and two digits, from 01 on. Null where there are none to be.
    static CCAnimation* createAnimal(int count, const std::string& prefix);
    // Plays them once on a sprite of their own.
    static CCSprite* playAnimal(CCNode* parent, CCPoint at, int count, const std::string& prefix, float seconds,
                                int z = 0);
};

// A picture with a name and a value on it. All three belong to whatever the picture is added to.
class CDialogProPertyWidget {
public:
    void setSprite(const std::string& file);  // which may still be on its way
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
