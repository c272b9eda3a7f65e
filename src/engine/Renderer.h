// Draws textured quads through one batch. It is only cut where the texture, the blending or the clipping changes.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/geometry.h"

class CCTexture;

struct Blend {
    uint16_t source = 0x0302, destination = 0x0303;  // by the source's alpha: ordinary transparency
    friend constexpr bool operator==(Blend, Blend) = default;
};

struct Vertex {
    float x, y, u, v;
    ccColor4B color;
};

class Renderer {
public:
    static Renderer& shared();

    Transform transform;  // of the node that is being visited, to points of the window

    // Without a context everything is measured and nothing drawn.
    void setReady(bool ready) { m_ready = ready; }
    bool isReady() const { return m_ready; }

    void beginFrame(CCSize window);
    void endFrame() { flush(); }

    // Room for `count` quads of a texture, four corners each: lower left, lower right, upper left, upper right, in
    // points of the window. Null when nothing is drawn.
    Vertex* quads(CCTexture* texture, Blend blend, int count);
    // One quad in the node's own points.
    void quad(CCTexture* texture, Blend blend, const CCRect& box, const CCRect& part, ccColor4B color);
    void fill(const CCRect& box, ccColor4B color, Blend blend = {});

    // Cuts all that follows to a box in pixels of the window, until `unclip`. Clips do not nest.
    void clip(const CCRect& pixels);
    void unclip();
    void flush();

    // The window as it was drawn, rows from the top, four bytes a pixel.
    std::vector<uint8_t> readPixels(int width, int height);

private:
    bool m_ready = false;
    CCTexture* m_texture = nullptr;
    Blend m_blend;
    std::vector<Vertex> m_vertices;
    size_t m_used = 0;
    unsigned m_indices = 0;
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
