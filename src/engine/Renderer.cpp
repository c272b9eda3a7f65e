/*
 * Collects quads in a vertex array in memory and draws them in batches that share a texture and a
 * blending. `m_room` counts the free quads, and `flush` draws the used ones and starts again at
 * the front. `startBatch`, `clip`, `unclip`, `beginPicture` and `endPicture` flush before they
 * change the texture, the clipping or the target, because quads collected earlier still need the
 * old state. After `setReady`, the array is empty until `beginFrame` or `beginPicture` prepares
 * the context.
 */
#include "engine/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>

#include "engine/CCTexture.h"
#include "engine/Log.h"

// Four corners each make 65536 vertices, with the indices 0 to 65535.
static constexpr size_t mostQuads = 16384;  // 16-bit indices can't address more

// `corner` holds the position and the place in the texture. `scale` is 2 / size, so in a window
// 800 wide, x = 400 gives 400 * 2 / 800 - 1 = 0, the middle.
static constexpr const char* vertexShader = R"(
    attribute vec4 corner, color;
    uniform vec2 scale;
    varying vec2 at;
    varying vec4 tint;
    void main() {
        gl_Position = vec4(corner.xy * scale - 1.0, 0, 1);
        at = corner.zw;
        tint = color;
    })";
static constexpr const char* pixelInputs = R"(
    #ifdef GL_FRAGMENT_PRECISION_HIGH
    precision highp float;  // precise enough to address each pixel of a large picture
    #else
    precision mediump float;
    #endif
    uniform sampler2D picture;
    varying vec2 at;
    varying vec4 tint;)";
// The shaders for quads without a texture, for quads with a picture, and for glyphs.
static constexpr const char* pixelShaders[] = {
    "void main() { gl_FragColor = tint; }", "void main() { gl_FragColor = tint * texture2D(picture, at); }",
    "void main() { gl_FragColor = vec4(tint.rgb, tint.a * texture2D(picture, at).a); }"};

Renderer* const Renderer::s_shared = new Renderer;

void Renderer::setReady(bool ready) {
    m_ready = ready;
    // The empty array is the sign that `prepare` has to run for the new context. `m_room` must be
    // 0 with it, because `flush` takes the difference as the number of quads.
    m_vertices.clear();
    m_room = 0;
    CCTexture::forgetContext();
}

static void addShader(GLuint program, GLenum kind, std::initializer_list<const char*> parts) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, GLsizei(parts.size()), parts.begin(), nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    char faults[400] = "";
    glGetShaderInfoLog(shader, sizeof faults, nullptr, faults);
    if (*faults) logLine("shader: %s", faults);
}

// Creates the buffers and shaders of a new OpenGL context.
void Renderer::prepare() {
    m_vertices.resize(mostQuads * 4);
    m_next = m_vertices.data();
    m_room = mostQuads;
    std::vector<uint16_t> indices;
    // The two triangles of a quad share corners 1 and 2. The second quad gets 4, 5, 6 and 6, 5, 7.
    for (size_t first = 0; first < mostQuads * 4; first += 4)
        for (size_t corner : {0, 1, 2, 2, 1, 3}) indices.push_back(uint16_t(first + corner));
    GLuint buffer;
    glGenBuffers(1, &buffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    // No vertex buffer is bound, so OpenGL reads the corners straight from `m_vertices` at each
    // draw. The array must not be moved while the context is in use.
    glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Vertex), &m_next->x);
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), &m_next->color);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);
    for (size_t kind = 0; kind < m_programs.size(); ++kind) {
        const GLuint program = m_programs[kind] = glCreateProgram();
        addShader(program, GL_VERTEX_SHADER, {vertexShader});
        addShader(program, GL_FRAGMENT_SHADER, {pixelInputs, pixelShaders[kind]});
        // The locations take effect when the program is linked, so they are set before. They match
        // the two pointers above.
        glBindAttribLocation(program, 0, "corner");
        glBindAttribLocation(program, 1, "color");
        glLinkProgram(program);
    }
    glEnable(GL_BLEND);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

void Renderer::project(CCSize pixels) {
    glViewport(0, 0, GLsizei(pixels.width), GLsizei(pixels.height));
    for (const GLuint program : m_programs) {
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "scale"), 2 / pixels.width, 2 / pixels.height);
    }
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::beginFrame(CCSize window) {
    transform = {};
    m_texture = nullptr;
    m_window = window;
    if (!m_ready) return;
    if (m_vertices.empty()) prepare();
    // Before the clearing, because `project` also ends clipping, which would limit `glClear`.
    project(window);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

bool Renderer::startBatch(CCTexture* texture, Blend blend, size_t quads) {
    // `flush` draws with the old texture and blending, so they change afterwards. The result is
    // false if the quads don't fit even into the emptied array, which has no room without a
    // context.
    flush();
    m_texture = texture;
    m_blend = blend;
    return quads <= m_room;
}

void Renderer::fill(const CCRect& box, ccColor4B color, Blend blend) { quad(nullptr, blend, box, {}, color); }

// Draws each edge as three strips: one in full colour between two that fade out. Their ends are slanted so that they
// meet the strips of the next edge.
void Renderer::outline(const std::vector<CCPoint>& corners, ccColor4B color, float width) {
    const size_t count = corners.size();
    // Returns how far a corner moves if both of its edges move sideways by 1 point. Very sharp corners move less.
    const auto away = [&](size_t i) {
        const CCPoint before = corners[(i + count - 1) % count], at = corners[i % count],
                      after = corners[(i + 1) % count];
        const auto normal = [](CCPoint from, CCPoint to) {
            // The lower bound avoids a division by zero if two corners are the same.
            const float length = std::fmax(std::hypot(to.x - from.x, to.y - from.y), 0.001f);
            return CCPoint{(to.y - from.y) / length, (from.x - to.x) / length};
        };
        const CCPoint first = normal(before, at), second = normal(at, after);
        // At a right angle the normals may be (1, 0) and (0, 1), so the corner moves by (1, 1). On
        // a straight line both are equal, and the factor 1 / (1 + 1) halves their sum, so it moves
        // by 1.
        return (first + second) * (1 / std::fmax(1 + first.x * second.x + first.y * second.y, 0.1f));
    };
    const ccColor4B clear{color.r, color.g, color.b, 0};
    // For width 3 these are 1 and 2: full colour up to 1 point from the middle, then fading out
    // until 2.
    const float inner = (width - 1) / 2, outer = (width + 1) / 2;
    const std::pair<float, ccColor4B> rims[] = {{-outer, clear}, {-inner, color}, {inner, color}, {outer, clear}};
    for (size_t i = 0; i < count; ++i) {
        Vertex* corner = quads(nullptr, {}, 3);
        if (!corner) return;
        const CCPoint ends[] = {corners[i], corners[(i + 1) % count]}, aways[] = {away(i), away(i + 1)};
        // Start and end on one rim, then on the next, is the order that the indices from `prepare`
        // expect.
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
    if (m_texture) m_texture->bind();
    glUseProgram(m_programs[!m_texture ? 0 : m_texture->isAlphaOnly() ? 2 : 1]);
    glBlendFunc(m_blend.source, m_blend.destination);
    glDrawElements(GL_TRIANGLES, GLsizei(quads * 6), GL_UNSIGNED_SHORT, nullptr);
    m_next = m_vertices.data();
    m_room += quads;
}

void Renderer::clip(const CCRect& pixels) {
    flush();
    if (!m_ready) return;
    glEnable(GL_SCISSOR_TEST);
    // A negative size would be an error in OpenGL, so it becomes 0, which hides everything.
    glScissor(GLint(pixels.origin.x), GLint(pixels.origin.y), GLsizei(std::fmax(pixels.size.width, 0)),
              GLsizei(std::fmax(pixels.size.height, 0)));
}
void Renderer::unclip() {
    flush();
    if (m_ready) glDisable(GL_SCISSOR_TEST);
}

// Redirects drawing into `picture` until `endPicture`. Its pixels are uploaded first, so new quads
// are drawn over them. There is one place for the saved transform and the target, so calls can't
// be nested.
void Renderer::beginPicture(Picture& picture) {
    flush();
    m_picture = &picture;
    m_outside = std::exchange(transform, {});
    if (!m_ready) return;
    if (m_vertices.empty()) prepare();
    glGenTextures(1, &m_pictureTexture);
    glBindTexture(GL_TEXTURE_2D, m_pictureTexture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, picture.width, picture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 picture.pixels.data());
    glGenFramebuffers(1, &m_pictureBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_pictureBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_pictureTexture, 0);
    project({float(picture.width), float(picture.height)});
}
void Renderer::endPicture() {
    flush();
    transform = m_outside;
    Picture& picture = *std::exchange(m_picture, nullptr);
    if (!m_ready) return;
    // Reads from the bound framebuffer, so this comes before the window's is bound again.
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &m_pictureBuffer);
    glDeleteTextures(1, &m_pictureTexture);
    project(m_window);
}

Pixels Renderer::readPixels(int width, int height) {
    Pixels upsideDown(size_t(width) * height * 4), pixels(upsideDown.size());
    if (!m_ready) return pixels;
    flush();
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    const size_t row = size_t(width) * 4;
    // OpenGL returns the bottom row first. With height 3, row 0 is copied from row 2.
    for (int y = 0; y < height; ++y)
        std::copy_n(&upsideDown[size_t(height - 1 - y) * row], row, &pixels[size_t(y) * row]);
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
    return pixels;
}
