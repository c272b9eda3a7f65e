// A sprite that shows what was drawn into it. Others can show its texture, too.
//     auto* portrait = make<CCRenderTexture>(100, 120);
//     portrait->begin();
//     mask->visit();
//     portrait->end();
#pragma once
#include "engine/CCSprite.h"

class CCRenderTexture : public CCSprite {
public:
    CCRenderTexture(int width, int height);  // transparent at first

    // Everything that is visited between these two calls is drawn over the present content. (0, 0) is the lower left
    // corner. `end` makes a new texture. Its rows begin at the bottom, so other sprites that show it must be flipped
    // vertically, as this one is.
    void begin();
    void end();

private:
    Picture m_picture;
};
