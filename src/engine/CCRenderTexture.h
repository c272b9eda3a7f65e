// Keeps what is drawn into it, to be shown as a node or by sprites:
//     auto* portrait = make<CCRenderTexture>(100, 120);
//     portrait->begin();
//     mask->visit();
//     portrait->end();
#pragma once
#include "engine/CCSprite.h"

class CCRenderTexture : public CCSprite {
public:
    CCRenderTexture(int width, int height);  // transparent

    // What is visited between the two is added, (0, 0) at the lower left corner. The texture is a new one each time.
    // Its rows begin at the bottom: a sprite that shows it has to be flipped vertically, as this one is.
    void begin();
    void end();

private:
    Picture m_picture;
};
