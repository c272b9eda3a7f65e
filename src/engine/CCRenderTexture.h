// A sprite that shows what was drawn into it.
//     auto* portrait = make<CCRenderTexture>(100, 120);
//     portrait->begin();
//     mask->visit();
//     portrait->end();
#pragma once
#include "engine/CCSprite.h"

class CCRenderTexture : public CCSprite {
public:
    CCRenderTexture(int width, int height);  // transparent at first

    // Between `begin` and `end`, call `visit` on nodes to draw them over the present content. `end` makes a new
    // texture, whose rows begin at the bottom. So another sprite that shows this texture must be flipped vertically.
    void begin();
    void end();

private:
    Picture m_picture;
};
