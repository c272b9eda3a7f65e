#include "engine/CCProgressBar.h"

#include <algorithm>

CCProgressBar::CCProgressBar(CCSprite* sprite, Type type) : m_sprite(sprite), m_type(type) {
    setAnchorPoint({0.5f, 0.5f});
    if (sprite) setContentSize(sprite->getContentSize());
}
void CCProgressBar::setPercentage(float percent) { m_percent = std::clamp(percent, 0.f, 100.f); }
void CCProgressBar::setOpacity(uint8_t opacity) {
    CCNode::setOpacity(opacity);
    if (m_sprite) m_sprite->setOpacity(opacity);
}
void CCProgressBar::setColor(ccColor3B color) {
    CCNode::setColor(color);
    if (m_sprite) m_sprite->setColor(color);
}

// Returns a point inside the quad with these corners. `at` gives it as fractions of the quad's width and height.
static Vertex inside(const Vertex* corner, CCPoint at) {
    const Vertex &origin = corner[0], &right = corner[1], &up = corner[2];
    return {origin.x + (right.x - origin.x) * at.x + (up.x - origin.x) * at.y,
            origin.y + (right.y - origin.y) * at.x + (up.y - origin.y) * at.y,
            origin.u + (right.u - origin.u) * at.x + (up.u - origin.u) * at.y,
            origin.v + (right.v - origin.v) * at.x + (up.v - origin.v) * at.y, origin.color};
}

// A clock hand turns in the middle of a square whose sides are 1 long. Returns the point on the edge that the hand
// points to after this part of a full turn: 0 is at the top, 0.25 at the right.
static CCPoint onEdge(float part) {
    const float angle = part * float(2 * M_PI), x = std::sin(angle), y = std::cos(angle);
    const float half = 0.5f / std::max(std::abs(x), std::abs(y));
    return {0.5f + x * half, 0.5f + y * half};
}

void CCProgressBar::draw() {
    if (!m_sprite || !m_sprite->getTexture() || m_percent <= 0) return;
    Renderer& renderer = Renderer::shared();
    Vertex whole[4];
    m_sprite->corners(whole);
    const float shown = m_percent / 100;
    if (m_type == LeftToRight) {
        if (Vertex* corner = renderer.quads(m_sprite->getTexture(), m_sprite->getBlend(), 1))
            for (int i = 0; i < 4; ++i) corner[i] = inside(whole, {i % 2 ? shown : 0, float(i / 2)});
        return;
    }
    // Draws a triangle from the middle to each straight piece of the shown part of the edge.
    constexpr float bends[] = {0, 0.125f, 0.375f, 0.625f, 0.875f, 1};
    for (int i = 0; i < 5 && bends[i] < shown; ++i) {
        CCPoint from = onEdge(bends[i]), to = onEdge(std::min(bends[i + 1], shown));
        if (m_type == Counterclockwise) from.x = 1 - from.x, to.x = 1 - to.x;
        Vertex* corner = renderer.quads(m_sprite->getTexture(), m_sprite->getBlend(), 1);
        if (!corner) return;
        corner[0] = inside(whole, {0.5f, 0.5f});
        corner[1] = inside(whole, from);
        corner[2] = corner[3] = inside(whole, to);
    }
}
