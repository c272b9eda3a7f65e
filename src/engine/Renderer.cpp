#include "engine/Renderer.h"

#include <GLES/gl.h>

#include <algorithm>

#include "engine/CCTexture.h"

static constexpr size_t mostQuads = 16384;  // what 16-bit indices reach

Renderer* const Renderer::s_shared = new Renderer;

void Renderer::setReady(bool ready) {
    m_ready = ready;
    m_indices = 0;
    m_vertices.clear();
    CCTexture::forgetContext();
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

bool Renderer::startBatch(CCTexture* texture, Blend blend, size_t quads) {
    flush();
    m_texture = texture;
    m_blend = blend;
    return m_ready && quads * 4 <= m_vertices.size();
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
