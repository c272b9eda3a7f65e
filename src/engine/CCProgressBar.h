// Shows a part of a sprite, from 0 to 100 percent of it.
#pragma once
#include "engine/CCSprite.h"

class CCProgressBar : public CCNode {
public:
    enum Type { Clockwise = 0, Counterclockwise = 1, LeftToRight = 2 };

    // The type is chosen here for good, because `m_type` is const.
    explicit CCProgressBar(CCSprite* sprite, Type type = LeftToRight);
    void setPercentage(float percent);
    float getPercentage() const { return m_percent; }
    CCSprite* getSprite() const { return m_sprite; }

    void setOpacity(uint8_t opacity) override;
    void setColor(ccColor3B color) override;
    void draw() override;
    std::string pictureName() const override { return m_sprite ? m_sprite->pictureName() : ""; }

private:
    // Keeps the sprite alive as long as the bar refers to it, while `getSprite` lends the bare
    // pointer. It may be null, in which case `pictureName` returns an empty string.
    Ref<CCSprite> m_sprite;
    const Type m_type;
    float m_percent = 0;
};
