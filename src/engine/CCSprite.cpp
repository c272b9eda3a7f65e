#include "engine/CCSprite.h"

CCAnimation::CCAnimation(std::vector<CCSpriteFrame*> all, float delayPerFrame, bool restore)
    : delay(delayPerFrame), restoresFirst(restore) {
    for (CCSpriteFrame* frame : all) add(frame);
}

CCSprite::CCSprite() { setAnchorPoint({0.5f, 0.5f}); }
CCSprite::CCSprite(CCTexture* texture) : CCSprite() {
    setTexture(texture);
    if (texture) setTextureRect({CCPointZero, texture->size()});
}
CCSprite::CCSprite(CCSpriteFrame* frame) : CCSprite() { setDisplayFrame(frame); }

CCSprite* CCSprite::fromFile(const std::string& file) {
    CCTexture* texture = TextureCache::shared().add(file);
    return texture ? make<CCSprite>(texture) : nullptr;
}
CCSprite* CCSprite::fromFrame(const std::string& name) {
    CCSpriteFrame* frame = SpriteFrameCache::shared().find(name);
    return frame ? make<CCSprite>(frame) : nullptr;
}

void CCSprite::setTexture(CCTexture* texture) {
    m_texture = texture;
    m_name = texture ? texture->name() : "";
    measure();
}
void CCSprite::setTextureRect(CCRect rect, bool rotated, CCSize untrimmed) {
    m_rect = rect;
    m_rotated = rotated;
    setContentSize(untrimmed);
    measure();
}
void CCSprite::setShownWidth(float width) {
    m_offset = {};
    const CCSize size{width, m_rect.size.height};
    setTextureRect({m_rect.origin, size}, m_rotated, size);
}
void CCSprite::setDisplayFrame(CCSpriteFrame* frame) {
    if (!frame) return;
    m_texture = frame->texture;
    m_offset = frame->offset;
    setTextureRect(frame->rect, frame->rotated, frame->originalSize);
    m_name = frame->name.empty() && frame->texture ? frame->texture->name() : frame->name;
}
CCSpriteFrame* CCSprite::displayFrame() const {
    auto* frame = make<CCSpriteFrame>(m_texture.get(), m_rect, m_rotated, m_offset, getContentSize());
    frame->name = m_name;
    return frame;
}

// The pixels lie in the node as the untrimmed picture had them, whatever size the node was given since.
void CCSprite::measure() {
    if (!m_texture) return;
    const CCSize size = getContentSize(), pixels = m_texture->size();
    const CCPoint offset{m_flipX ? -m_offset.x : m_offset.x, m_flipY ? -m_offset.y : m_offset.y};
    m_box = {{offset.x + (size.width - m_rect.size.width) / 2, offset.y + (size.height - m_rect.size.height) / 2},
             m_rect.size};
    const CCSize stored = m_rotated ? CCSize{m_rect.size.height, m_rect.size.width} : m_rect.size;
    m_corners = {m_rect.origin.x / pixels.width, m_rect.origin.y / pixels.height, stored.width / pixels.width,
                 stored.height / pixels.height};
}

void CCSprite::draw() {
    if (!m_texture) return;
    if (Vertex* corner = Renderer::shared().quads(m_texture, m_blend, 1)) corners(corner);
}

void CCSprite::corners(Vertex* corner) const {
    const Transform& t = Renderer::shared().transform;
    const float left = m_box.origin.x, low = m_box.origin.y, width = m_box.size.width, height = m_box.size.height;
    const float x = t.a * left + t.c * low + t.tx, y = t.b * left + t.d * low + t.ty;
    const float alongX = t.a * width, alongY = t.b * width, upX = t.c * height, upY = t.d * height;
    float u = m_corners.origin.x, v = m_corners.origin.y, u2 = m_corners.right(), v2 = m_corners.top();
    const ccColor4B color{m_color.r, m_color.g, m_color.b, m_opacity};
    if (m_rotated) {  // the picture's top is at the right of its place in the sheet
        if (m_flipX) std::swap(v, v2);
        if (m_flipY) std::swap(u, u2);
        corner[0] = {x, y, u, v, color};
        corner[1] = {x + alongX, y + alongY, u, v2, color};
        corner[2] = {x + upX, y + upY, u2, v, color};
        corner[3] = {x + alongX + upX, y + alongY + upY, u2, v2, color};
        return;
    }
    if (m_flipX) std::swap(u, u2);
    if (m_flipY) std::swap(v, v2);
    corner[0] = {x, y, u, v2, color};
    corner[1] = {x + alongX, y + alongY, u2, v2, color};
    corner[2] = {x + upX, y + upY, u, v, color};
    corner[3] = {x + alongX + upX, y + alongY + upY, u2, v, color};
}
