#include "engine/Renderer.h"

#include <GLES/gl.h>
#include <GLES/glext.h>
#include <SDL2/SDL_video.h>

#include <algorithm>

#include "engine/CCTexture.h"

static constexpr size_t mostQuads = 16384;  // what 16-bit indices reach

Renderer* const Renderer::s_shared = new Renderer;

void Renderer::setReady(bool ready) {
    m_ready = ready;
    m_indices = 0;
    m_vertices.clear();
    m_room = 0;
    CCTexture::forgetContext();
}

// The context is new: nothing of the last one is left.
void Renderer::prepare() {
    std::vector<uint16_t> indices;
    for (size_t first = 0; first < mostQuads * 4; first += 4)
        for (size_t corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(first + corner));
    glGenBuffers(1, &m_indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    m_vertices.resize(mostQuads * 4);
    m_next = m_vertices.data();
    m_room = mostQuads;
    glEnable(GL_BLEND);
    glEnableClientState(GL_VERTEX_ARRAY);
    glEnableClientState(GL_COLOR_ARRAY);
    glEnableClientState(GL_TEXTURE_COORD_ARRAY);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

void Renderer::project(CCSize pixels) {
    glViewport(0, 0, GLsizei(pixels.width), GLsizei(pixels.height));
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrthof(0, pixels.width, 0, pixels.height, -1, 1);
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::beginFrame(CCSize window) {
    transform = {};
    m_texture = nullptr;
    m_window = window;
    if (!m_ready) return;
    if (!m_indices) prepare();
    project(window);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

bool Renderer::startBatch(CCTexture* texture, Blend blend, size_t quads) {
    flush();
    m_texture = texture;
    m_blend = blend;
    return quads <= m_room;
}

void Renderer::fill(const CCRect& box, ccColor4B color, Blend blend) { quad(nullptr, blend, box, {}, color); }

// Each edge is a strip of full colour between two that fade out, cut at its ends so that they meet those of its
// neighbours.
void Renderer::outline(const std::vector<CCPoint>& corners, ccColor4B color, float width) {
    const size_t count = corners.size();
    const auto away = [&](size_t i) {  // from a corner to where the line of width 2 has its own
        const CCPoint before = corners[(i + count - 1) % count], at = corners[i % count],
                      after = corners[(i + 1) % count];
        const auto normal = [](CCPoint from, CCPoint to) {
            const float length = std::fmax(std::hypot(to.x - from.x, to.y - from.y), 0.001f);
            return CCPoint{(to.y - from.y) / length, (from.x - to.x) / length};
        };
        const CCPoint first = normal(before, at), second = normal(at, after);
        return (first + second) * (1 / std::fmax(1 + first.x * second.x + first.y * second.y, 0.1f));
    };
    const ccColor4B clear{color.r, color.g, color.b, 0};
    const float inner = (width - 1) / 2, outer = (width + 1) / 2;
    const std::pair<float, ccColor4B> rims[] = {{-outer, clear}, {-inner, color}, {inner, color}, {outer, clear}};
    for (size_t i = 0; i < count; ++i) {
        Vertex* corner = quads(nullptr, {}, 3);
        if (!corner) return;
        const CCPoint ends[] = {corners[i], corners[(i + 1) % count]}, aways[] = {away(i), away(i + 1)};
        for (int strip = 0; strip < 3; ++strip)
            for (int rim : {strip, strip + 1})
                for (int end : {0, 1}) {
                    const CCPoint at = transform * (ends[end] + aways[end] * rims[rim].first);
                    *corner++ = {at.x, at.y, 0, 0, rims[rim].second};
                }
    }
}

void Renderer::flush() {
    const size_t quads = m_vertices.size() / 4 - m_room;
    if (quads == 0) return;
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
    glDrawElements(GL_TRIANGLES, GLsizei(quads * 6), GL_UNSIGNED_SHORT, nullptr);
    m_next = m_vertices.data();
    m_room += quads;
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

// OpenGL ES 1.1 has frame buffers as an extension, which no device lacks.
template <class Function>
static Function extension(const char* name) {
    return reinterpret_cast<Function>(SDL_GL_GetProcAddress(name));
}
static void bindFrameBuffer(unsigned buffer) {
    extension<PFNGLBINDFRAMEBUFFEROESPROC>("glBindFramebufferOES")(GL_FRAMEBUFFER_OES, buffer);
}

void Renderer::beginPicture(Picture& picture) {
    flush();
    m_picture = &picture;
    m_outside = std::exchange(transform, {});
    if (!m_ready) return;
    if (!m_indices) prepare();
    glGenTextures(1, &m_pictureTexture);
    glBindTexture(GL_TEXTURE_2D, m_pictureTexture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, picture.width, picture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 picture.pixels.data());
    extension<PFNGLGENFRAMEBUFFERSOESPROC>("glGenFramebuffersOES")(1, &m_pictureBuffer);
    bindFrameBuffer(m_pictureBuffer);
    extension<PFNGLFRAMEBUFFERTEXTURE2DOESPROC>("glFramebufferTexture2DOES")(
        GL_FRAMEBUFFER_OES, GL_COLOR_ATTACHMENT0_OES, GL_TEXTURE_2D, m_pictureTexture, 0);
    project({float(picture.width), float(picture.height)});
}
void Renderer::endPicture() {
    flush();
    transform = m_outside;
    Picture& picture = *std::exchange(m_picture, nullptr);
    if (!m_ready) return;
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    bindFrameBuffer(0);
    extension<PFNGLDELETEFRAMEBUFFERSOESPROC>("glDeleteFramebuffersOES")(1, &m_pictureBuffer);
    glDeleteTextures(1, &m_pictureTexture);
    project(m_window);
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
