// Draws quads. It collects successive quads with the same texture and blending, and draws them in one call.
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
    uint16_t source = 0x0302, destination = 0x0303;  // OpenGL's factors; these are for ordinary transparency
    friend constexpr bool operator==(Blend, Blend) = default;
};

struct Vertex {
    float x, y, u, v;
    ccColor4B color;
};

// Writes the four corners of a quad, which shows `part` of a texture. `t` converts the points of `box` into pixels of
// the window.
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

    Transform transform;  // converts points into pixels, for the node that is being drawn

    // Call it when an OpenGL context is created or deleted. Without a context, nothing is drawn.
    void setReady(bool ready);
    bool isReady() const { return m_ready; }

    void beginFrame(CCSize window);
    void endFrame() { flush(); }

    // Returns room for the corners of `count` quads, or null if these can't be drawn. The caller must write the
    // corners, in pixels of the window.
    Vertex* quads(CCTexture* texture, Blend blend, size_t count) {
        if (texture != m_texture || blend != m_blend || m_room < count)
            if (!startBatch(texture, blend, count)) return nullptr;
        m_room -= count;
        return std::exchange(m_next, m_next + count * 4);
    }
    // Draws one quad. The box is in the points of the node that is being drawn.
    void quad(CCTexture* texture, Blend blend, const CCRect& box, const TextureCorners& part, ccColor4B color) {
        if (Vertex* corner = quads(texture, blend, 1)) putQuad(corner, transform, box, part, color);
    }
    void fill(const CCRect& box, ccColor4B color, Blend blend = {});
    // Draws a closed line with smooth edges through these points.
    void outline(const std::vector<CCPoint>& corners, ccColor4B color, float width);

    // After this call, only what lies inside this box is drawn. The box is in pixels of the window. Clips can't be
    // nested.
    void clip(const CCRect& pixels);
    void unclip();
    void flush();

    // Everything between these two calls is drawn into the picture and not into the window. (0, 0) is the picture's
    // lower left corner. Afterwards, the bottom row comes first in `picture.pixels`.
    void beginPicture(Picture& picture);
    void endPicture();

    // The pixels of the window, four bytes each, with the top row first.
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
    size_t m_room = 0;  // quads that still fit into the batch

    std::array<unsigned, 3> m_programs{};
    CCSize m_window;
    Picture* m_picture = nullptr;
    unsigned m_pictureTexture = 0, m_pictureBuffer = 0;
    Transform m_outside;  // what `transform` was before `beginPicture`
};

// While a `Clip` exists, only what lies inside its box is drawn. For nodes that override `visit`:
//     const Clip clip({x, y, width, height});  // pixels of the window, from its bottom left
//     CCLayer::visit();
class Clip {
public:
    explicit Clip(const CCRect& pixels) { Renderer::shared().clip(pixels); }
    ~Clip() { Renderer::shared().unclip(); }
    Clip(const Clip&) = delete;
};
