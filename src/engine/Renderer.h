// Draws textured quads through one batch. It is only cut where the texture, the blending or the clipping changes.
#pragma once
#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/geometry.h"
#include "engine/Pixels.h"

class CCTexture;
struct Picture;

struct Blend {
    uint16_t source = 0x0302, destination = 0x0303;  // by the source's alpha: ordinary transparency
    friend constexpr bool operator==(Blend, Blend) = default;
};

struct Vertex {
    float x, y, u, v;
    ccColor4B color;
};

// Puts a box of the node that `t` places, and the part of a texture that it shows.
inline void putQuad(Vertex* corner, const Transform& t, const CCRect& box, const TextureCorners& part,
                    ccColor4B color) {
    const float width = box.size.width, height = box.size.height;
    const CCPoint origin = t * box.origin, along{t.a * width, t.b * width}, up{t.c * height, t.d * height};
    corner[0] = {origin.x, origin.y, part.at[0].x, part.at[0].y, color};
    corner[1] = {origin.x + along.x, origin.y + along.y, part.at[1].x, part.at[1].y, color};
    corner[2] = {origin.x + up.x, origin.y + up.y, part.at[2].x, part.at[2].y, color};
    corner[3] = {origin.x + along.x + up.x, origin.y + along.y + up.y, part.at[3].x, part.at[3].y, color};
}

class Renderer {
public:
    static Renderer& shared() { return *s_shared; }

    Transform transform;  // of the node that is being visited, to points of the window

    // Without a context everything is measured and nothing drawn. What a lost one held is made again in the next.
    void setReady(bool ready);
    bool isReady() const { return m_ready; }

    void beginFrame(CCSize window);
    void endFrame() { flush(); }

    // Room for `count` quads of a texture, in points of the window. Null when nothing is drawn.
    Vertex* quads(CCTexture* texture, Blend blend, size_t count) {
        if (texture != m_texture || blend != m_blend || m_room < count)
            if (!startBatch(texture, blend, count)) return nullptr;
        m_room -= count;
        return std::exchange(m_next, m_next + count * 4);
    }
    // One quad in the node's own points.
    void quad(CCTexture* texture, Blend blend, const CCRect& box, const TextureCorners& part, ccColor4B color) {
        if (Vertex* corner = quads(texture, blend, 1)) putQuad(corner, transform, box, part, color);
    }
    void fill(const CCRect& box, ccColor4B color, Blend blend = {});
    // A closed line with smooth edges through these points.
    void outline(const std::vector<CCPoint>& corners, ccColor4B color, float width);

    // Cuts all that follows to a box in pixels of the window, until `unclip`. Clips do not nest.
    void clip(const CCRect& pixels);
    void unclip();
    void flush();

    // What is drawn between the two goes into the picture, in place of the window: (0, 0) is its first pixel, and its
    // rows begin at the bottom.
    void beginPicture(Picture& picture);
    void endPicture();

    // The window as it was drawn, rows from the top, four bytes a pixel.
    Pixels readPixels(int width, int height);

private:
    static Renderer* const s_shared;
    void prepare();
    void project(CCSize pixels);
    bool startBatch(CCTexture* texture, Blend blend, size_t quads);

    bool m_ready = false;
    CCTexture* m_texture = nullptr;
    Blend m_blend;
    std::vector<Vertex> m_vertices;
    Vertex* m_next = nullptr;
    size_t m_room = 0;  // quads that still fit

    std::array<unsigned, 3> m_programs{};
    CCSize m_window;
    Picture* m_picture = nullptr;
    unsigned m_pictureTexture = 0, m_pictureBuffer = 0;
    Transform m_outside;  // the picture's own begins anew
};

// Cuts what is drawn while it lives, for layers that override `visit`:
//     const Clip clip({x, y, width, height});  // pixels of the window, from its bottom left
//     CCLayer::visit();
class Clip {
public:
    explicit Clip(const CCRect& pixels) { Renderer::shared().clip(pixels); }
    ~Clip() { Renderer::shared().unclip(); }
    Clip(const Clip&) = delete;
};
