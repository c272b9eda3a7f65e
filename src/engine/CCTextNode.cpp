#include "engine/CCTextNode.h"

#include <algorithm>

#include "engine/Renderer.h"

void CCTextNode::setString(const std::string& text) {
    if (text == m_text) return;
    m_text = text;
    layOut();
}

// Cuts off the part of a glyph that lies outside the window of the label. False if nothing is left.
static bool cut(CCRect& box, TextureCorners& part, const CCRect& window) {
    const float left = std::max(box.origin.x, window.origin.x), right = std::min(box.right(), window.right());
    const float low = std::max(box.origin.y, window.origin.y), high = std::min(box.top(), window.top());
    if (right <= left || high <= low) return false;
    const CCSize size = box.size;
    part = part.cut({(left - box.origin.x) / size.width, (low - box.origin.y) / size.height,
                     (right - left) / size.width, (high - low) / size.height});
    box = {left, low, right - left, high - low};
    return true;
}

// Rounds to a whole number: the large summand leaves no room for a fraction. Works for all values that fit on a screen.
static float whole(float value) { return value + 12582912.f - 12582912.f; }

void CCTextNode::draw() {
    Renderer& renderer = Renderer::shared();
    Transform t = renderer.transform;
    // If the label is upright and has the normal scale of the layout, moves each glyph to whole pixels, where it is
    // sharp.
    const CCPoint scale = Font::pixelsPerPoint();
    const bool isSharp = t.a == scale.x && t.d == scale.y && t.b == 0 && t.c == 0;
    if (isSharp) t = {1, 0, 0, 1, whole(t.tx), whole(t.ty)};

    for (size_t i = 0; i < m_glyphs.size(); ++i) {
        const auto& [glyph, pen] = m_glyphs[i];
        if (!Font::isThere(*glyph)) continue;
        CCRect box{pen + glyph->box.origin, glyph->box.size};
        TextureCorners part = glyph->part;
        if (m_window.size.width > 0 && !cut(box, part, m_window)) continue;
        if (isSharp)
            box = {whole(box.origin.x * scale.x), whole(box.origin.y * scale.y), box.size.width * scale.x,
                   box.size.height * scale.y};
        ccColor4B color = i < m_colors.size() && m_colors[i].a ? m_colors[i] : m_tint;
        color.a = m_tint.a;
        if (Vertex* corner = renderer.quads(glyph->page, {}, 1)) putQuad(corner, t, box, part, color);
    }
}
