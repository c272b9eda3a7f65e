/*
 * Collects drawings in a picture that stays in memory, and shows a texture made anew from it at
 * each `end`.
 */
#include "engine/CCRenderTexture.h"

#include <algorithm>

// Sizes below 1 become 1, so 0 by 5 gives 1 by 5 pixels, or 20 bytes.
CCRenderTexture::CCRenderTexture(int width, int height) : m_picture{std::max(width, 1), std::max(height, 1), {}} {
    m_picture.pixels.resize(size_t(m_picture.width) * size_t(m_picture.height) * 4);
    setFlipY(true);
    setTexture(make<CCTexture>(m_picture));
    setTextureRect({CCPointZero, getTexture()->size()});
}
void CCRenderTexture::begin() { Renderer::shared().beginPicture(m_picture); }
void CCRenderTexture::end() {
    Renderer::shared().endPicture();
    setTexture(make<CCTexture>(m_picture));
}
