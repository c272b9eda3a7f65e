#include "engine/CCNinePart.h"

#include <algorithm>

CCNinePart::CCNinePart(CCSpriteFrame* frame, CCRect centre)
    : CCSprite(frame), m_picture(getContentSize()), m_centre(centre) {}
CCNinePart::CCNinePart(CCSpriteFrame* frame, float border)
    : CCNinePart(frame, frame ? CCRect(border, border, frame->originalSize.width - 2 * border,
                                       frame->originalSize.height - 2 * border)
                              : CCRect()) {}

namespace {
// The edges of the picture's three parts along one axis. `part` has them as fractions of the stored picture, `place` in
// points of the node.
struct Cuts {
    float part[4], place[4];
    Cuts(float low, float high, float first, float second, float growth) {
        // A sheet may store the picture without its transparent border. So the part that is stretched may reach beyond
        // the stored pixels.
        const float cuts[] = {low, std::clamp(first, low, high), std::clamp(second, low, high), high};
        for (int i = 0; i < 4; ++i) {
            const float at = cuts[i],
                        inCentre = second > first ? std::clamp((at - first) / (second - first), 0.f, 1.f) : 0;
            part[i] = (at - low) / (high - low);
            place[i] = at + growth * inCentre;
        }
    }
};
}  // namespace

void CCNinePart::draw() {
    if (!m_texture || m_box.size.width <= 0 || m_box.size.height <= 0) return;
    const CCSize size = getContentSize();
    const Cuts x(m_box.origin.x, m_box.right(), m_centre.origin.x, m_centre.right(), size.width - m_picture.width);
    const Cuts y(m_box.origin.y, m_box.top(), m_picture.height - m_centre.top(), m_picture.height - m_centre.origin.y,
                 size.height - m_picture.height);
    const auto between = [&](const float* across, const float* up) {
        return CCRect(across[0], up[0], across[1] - across[0], up[1] - up[0]);
    };
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            Renderer::shared().quad(m_texture, m_blend, between(x.place + column, y.place + row),
                                    m_part.cut(between(x.part + column, y.part + row)), m_tint);
}
