/*
 * Shows a rectangle of a texture as a node, and builds sprites from textures, files or frames. The
 * setters store the texture, rectangle, offset and flips, and `measure` turns these into the two
 * quads that drawing uses. So a change to any of them has no effect on the screen until `measure`
 * has run.
 */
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
    // The turn belongs to the picture in the old texture. Setting the same texture again keeps it.
    if (texture != m_texture) m_rotated = false;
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
    // Without an offset, and with equal shown and content sizes, the box starts at the node's
    // corner.
    m_offset = {};
    const CCSize size{width, m_rect.size.height};
    setTextureRect({m_rect.origin, size}, m_rotated, size);
}
void CCSprite::setDisplayFrame(CCSpriteFrame* frame) {
    if (!frame) return;
    m_texture = frame->texture;
    // Must be set before `setTextureRect`, which measures with it but doesn't change it.
    m_offset = frame->offset;
    setTextureRect(frame->rect, frame->rotated, frame->originalSize);
    m_name = frame->name.empty() && frame->texture ? frame->texture->name() : frame->name;
}
// Flips aren't stored in the frame, and its offset is the unflipped one, so the sprite that shows
// it applies its own flips.
CCSpriteFrame* CCSprite::displayFrame() const {
    auto* frame = make<CCSpriteFrame>(m_texture.get(), m_rect, m_rotated, m_offset, getContentSize());
    frame->name = m_name;
    return frame;
}

// Works out where the stored pixels lie in the node (`m_box`) and in the texture (`m_part`).
void CCSprite::measure() {
    if (!m_texture) return;
    const CCSize size = getContentSize(), pixels = m_texture->size();
    const CCPoint offset{m_flipX ? -m_offset.x : m_offset.x, m_flipY ? -m_offset.y : m_offset.y};
    // Centres the stored part, then shifts it. Content 100 wide, a part 60 wide and an offset of 5
    // give x = 25, or 15 if flipped.
    m_box = {{offset.x + (size.width - m_rect.size.width) / 2, offset.y + (size.height - m_rect.size.height) / 2},
             m_rect.size};
    // A turned picture of 30 by 50 takes up 50 by 30 pixels in the texture.
    const CCSize stored = m_rotated ? CCSize{m_rect.size.height, m_rect.size.width} : m_rect.size;
    const float left = m_rect.origin.x / pixels.width, right = left + stored.width / pixels.width;
    const float top = m_rect.origin.y / pixels.height, low = top + stored.height / pixels.height;
    const TextureCorners upright(left, top, right, low);
    const int mirrored = (m_flipX ? 1 : 0) | (m_flipY ? 2 : 0);
    for (int corner = 0; corner < 4; ++corner) {
        // Bit 0 of a corner's index swaps left and right, bit 1 swaps bottom and top. The flip
        // comes before the turn, so it acts on the upright picture.
        const int from = corner ^ mirrored;
        // The top of a turned picture points to the right in the sheet.
        constexpr int turned[] = {2, 0, 3, 1};
        m_part.at[corner] = upright.at[m_rotated ? turned[from] : from];
    }
}

void CCSprite::draw() {
    if (m_texture) Renderer::shared().quad(m_texture, m_blend, m_box, m_part, m_tint);
}

// A faster way to draw plain sprites that have no children and aren't turned.
void CCSprite::visit() {
    // A subclass may have its own `draw`, which the short way below would skip.
    if (m_rotation != 0 || !getChildren().empty() || typeid(*this) != typeid(CCSprite)) return CCNode::visit();
    if (!m_visible || !m_texture) return;
    Renderer& renderer = Renderer::shared();
    if (Vertex* to = renderer.quads(m_texture, m_blend, 1))
        putQuad(to, renderer.transform.placed(corner(), m_scaleX, m_scaleY), m_box, m_part, m_tint);
}
