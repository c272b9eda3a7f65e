// A picture that can be stretched. The part inside `centre` grows. The sides keep their thickness, and the corners
// their size.
#pragma once
#include "engine/CCSprite.h"

class CCNinePart : public CCSprite {
public:
    // `centre` is measured in the picture, from its top left. `setContentSize` stretches the picture.
    CCNinePart(CCSpriteFrame* frame, CCRect centre);
    CCNinePart(CCSpriteFrame* frame, float border);

    void draw() override;

private:
    CCSize m_picture;
    CCRect m_centre;
};
