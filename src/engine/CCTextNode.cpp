#include "engine/CCTextNode.h"

#include <algorithm>

#include "engine/Renderer.h"

void CCTextNode::setString(const std::string& text) {
    if (text == m_text) return;
    m_text = text;
    layOut();
}

// Cuts a glyph to the window; false when nothing of it is left.
static bool cut(CCRect& box, CCRect& part, const CCRect& window) {
    const CCRect whole = box, all = part;
    const float left = std::max(box.origin.x, window.origin.x), right = std::min(box.right(), window.right());
    const float low = std::max(box.origin.y, window.origin.y), high = std::min(box.top(), window.top());
    if (right <= left || high <= low) return false;
    box = {left, low, right - left, high - low};
    const float perWidth = all.size.width / whole.size.width, perHeight = all.size.height / whole.size.height;
    part = {all.origin.x + (left - whole.origin.x) * perWidth, all.origin.y + (whole.top() - high) * perHeight,
            box.size.width * perWidth, box.size.height * perHeight};
    return true;
}

void CCTextNode::draw() {
    Renderer& renderer = Renderer::shared();
    const Transform before = renderer.transform;
    if (m_flipX) renderer.transform = before * Transform{-1, 0, 0, 1, getContentSize().width, 0};
    const auto shade = [this](uint8_t part) { return m_opacityActsOnColor ? uint8_t(part * m_opacity / 255) : part; };
    const ccColor4B color{shade(m_color.r), shade(m_color.g), shade(m_color.b), m_opacity};
    for (const auto& [glyph, pen] : m_glyphs) {
        if (!glyph->page) continue;
        CCRect box{pen + glyph->box.origin, glyph->box.size}, part = glyph->part;
        if (m_window.size.width > 0 && !cut(box, part, m_window)) continue;
        renderer.quad(glyph->page, {}, box, part, color);
    }
    renderer.transform = before;
}
