#include "engine/Renderer.h"

#include <GLES/gl.h>

#include <algorithm>

#include "engine/CCTexture.h"

static constexpr size_t mostQuads = 16384;  // what 16-bit indices reach

Renderer& Renderer::shared() {
    static Renderer* renderer = new Renderer;
    return *renderer;
}

void Renderer::beginFrame(CCSize window) {
    transform = {};
    m_used = 0;
    m_texture = nullptr;
    if (!m_ready) return;
    if (!m_indices) {
        std::vector<uint16_t> indices;
        for (size_t first = 0; first < mostQuads * 4; first += 4)
            for (size_t corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(first + corner));
        glGenBuffers(1, &m_indices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
        m_vertices.resize(mostQuads * 4);
        glEnable(GL_BLEND);
        glEnable(GL_TEXTURE_2D);
        glEnableClientState(GL_VERTEX_ARRAY);
        glEnableClientState(GL_COLOR_ARRAY);
        glEnableClientState(GL_TEXTURE_COORD_ARRAY);
        glClearColor(0, 0, 0, 1);
    }
    glViewport(0, 0, GLsizei(window.width), GLsizei(window.height));
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrthof(0, window.width, 0, window.height, -1, 1);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_COLOR_BUFFER_BIT);
}

Vertex* Renderer::quads(CCTexture* texture, Blend blend, int count) {
    if (!m_ready || count <= 0 || size_t(count) > mostQuads) return nullptr;
    const size_t corners = size_t(count) * 4;
    if (texture != m_texture || blend != m_blend || m_used + corners > m_vertices.size()) {
        flush();
        m_texture = texture;
        m_blend = blend;
    }
    Vertex* room = &m_vertices[m_used];
    m_used += corners;
    return room;
}

void Renderer::quad(CCTexture* texture, Blend blend, const CCRect& box, const CCRect& part, ccColor4B color) {
    Vertex* corner = quads(texture, blend, 1);
    if (!corner) return;
    const Transform& t = transform;
    const float left = box.origin.x, low = box.origin.y, width = box.size.width, height = box.size.height;
    const float x = t.a * left + t.c * low + t.tx, y = t.b * left + t.d * low + t.ty;
    const float alongX = t.a * width, alongY = t.b * width, upX = t.c * height, upY = t.d * height;
    const float u = part.origin.x, v = part.origin.y, u2 = part.right(), v2 = part.top();
    corner[0] = {x, y, u, v2, color};
    corner[1] = {x + alongX, y + alongY, u2, v2, color};
    corner[2] = {x + upX, y + upY, u, v, color};
    corner[3] = {x + alongX + upX, y + alongY + upY, u2, v, color};
}

void Renderer::fill(const CCRect& box, ccColor4B color, Blend blend) { quad(nullptr, blend, box, {}, color); }

void Renderer::flush() {
    if (!m_used) return;
    if (m_texture) {
        glEnable(GL_TEXTURE_2D);
        m_texture->bind();
    } else {
        glDisable(GL_TEXTURE_2D);
    }
    glBlendFunc(m_blend.source, m_blend.destination);
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &m_vertices[0].x);
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &m_vertices[0].u);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &m_vertices[0].color);
    glDrawElements(GL_TRIANGLES, GLsizei(m_used / 4 * 6), GL_UNSIGNED_SHORT, nullptr);
    m_used = 0;
}

void Renderer::clip(const CCRect& pixels) {
    flush();
    if (!m_ready) return;
    glEnable(GL_SCISSOR_TEST);
    glScissor(GLint(pixels.origin.x), GLint(pixels.origin.y), GLsizei(std::fmax(pixels.size.width, 0)),
              GLsizei(std::fmax(pixels.size.height, 0)));
}
void Renderer::unclip() {
    flush();
    if (m_ready) glDisable(GL_SCISSOR_TEST);
}

std::vector<uint8_t> Renderer::readPixels(int width, int height) {
    std::vector<uint8_t> upsideDown(size_t(width) * height * 4), pixels(upsideDown.size());
    if (!m_ready) return pixels;
    flush();
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    const size_t row = size_t(width) * 4;
    for (int y = 0; y < height; ++y)
        std::copy_n(&upsideDown[size_t(height - 1 - y) * row], row, &pixels[size_t(y) * row]);
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
    return pixels;
}
