#include "engine/CCTexture.h"

#include <GLES2/gl2.h>

#include <deque>
#include <mutex>

#include "engine/Files.h"
#include "engine/GameThread.h"
#include "engine/Log.h"
#include "engine/Renderer.h"

static unsigned currentContext = 1;
static constexpr int largePixels = 256 * 128;  // pictures with fewer pixels are unpacked immediately
// To find the size of a packaged picture, only this many bytes of its file are read at first. If these bytes aren't
// enough, the whole picture is unpacked immediately.
static constexpr size_t headBytes = 32768;

// A picture that is unpacked by a worker thread or, if it is drawn before a worker has begun, by the game thread. There
// are few workers, because the memory allocator keeps a heap for each thread.
struct CCTexture::Unpacking {
    const std::string path;
    std::once_flag once;
    std::optional<Picture> picture;

    void unpack() {
        std::call_once(once, [this] { picture = Picture::decode(Files::readAt(path).value_or("")); });
    }

    static inline std::mutex door;
    static inline std::deque<std::weak_ptr<Unpacking>> waiting;
    static constexpr int mostWorkers = 4;
    static inline int workers = 0;

    static void start(const std::shared_ptr<Unpacking>& one) {
        std::lock_guard lock(door);
        waiting.push_back(one);
        if (workers == mostWorkers) return;
        ++workers;
        GameThread::beside([] {
            while (const auto next = take()) next->unpack();
            return [] {};
        });
    }
    static std::shared_ptr<Unpacking> take() {
        std::lock_guard lock(door);
        while (!waiting.empty() && !GameThread::isEnding()) {
            const auto next = waiting.front().lock();
            waiting.pop_front();
            if (next) return next;
        }
        --workers;
        return nullptr;
    }
};

CCTexture::CCTexture(Picture picture, std::string name) : m_picture(std::move(picture)), m_name(std::move(name)) {}
CCTexture::CCTexture(Picture outline, std::string name, std::string path)
    : CCTexture(std::move(outline), std::move(name)) {
    if (!Renderer::shared().isReady()) return;  // without a window, unpack the picture only when it is drawn
    m_unpacking = std::make_shared<Unpacking>(std::move(path));
    Unpacking::start(m_unpacking);
}
CCTexture::CCTexture(int width, int height)
    : m_picture{width, height, Pixels(size_t(width) * height)}, m_alphaOnly(true) {}
CCTexture::~CCTexture() {
    if (m_handle && m_context == currentContext && Renderer::shared().isReady()) glDeleteTextures(1, &m_handle);
}
void CCTexture::forgetContext() { ++currentContext; }

// Gets the pixels from `m_unpacking` or, if that is null, from the file. If the file is missing or damaged, the picture
// stays transparent.
void CCTexture::fetchPixels() {
    if (m_unpacking) m_unpacking->unpack();
    auto picture = m_unpacking ? std::move(m_unpacking->picture) : Picture::decode(Files::read(m_name).value_or(""));
    m_unpacking = nullptr;
    if (picture) return void(m_picture = std::move(*picture));
    const auto bytes = Files::read(m_name);
    logLine("picture %s %s", m_name.c_str(), bytes ? Picture::faultOf(*bytes) : "is missing");
    m_picture.pixels.resize(size_t(width()) * size_t(height()) * 4);
}

static uint64_t textureUses = 0;
void CCTexture::changed() {
    m_changed = true;
    m_lastUse = ++textureUses;
}

void CCTexture::bind() {
    m_lastUse = ++textureUses;
    const bool known = m_handle && m_context == currentContext;
    if (!known) {
        glGenTextures(1, &m_handle);
        m_context = currentContext;
    }
    glBindTexture(GL_TEXTURE_2D, m_handle);
    if (known && !m_changed) return;
    if (m_picture.pixels.empty()) fetchPixels();
    if (!known) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    const GLenum format = m_alphaOnly ? GL_ALPHA : GL_RGBA;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width(), height(), 0, format, GL_UNSIGNED_BYTE,
                 m_picture.pixels.empty() ? nullptr : m_picture.pixels.data());
    m_changed = false;
    if (!m_name.empty()) Pixels().swap(m_picture.pixels);
}

TextureCache& TextureCache::shared() {
    static TextureCache* cache = new TextureCache;
    return *cache;
}
CCTexture* TextureCache::find(const std::string& name) const {
    const auto found = m_textures.find(name);
    return found == m_textures.end() ? nullptr : found->second.get();
}
CCTexture* TextureCache::add(const std::string& name) {
    if (CCTexture* known = find(name)) return known;
    const std::string path = Files::fullPath(name);
    // Only a picture of the package may be unpacked later. A downloaded one is unpacked now, because it must be deleted
    // if it is damaged.
    const auto outline = path.starts_with(Files::package())
                             ? Picture::outline(Files::readAt(path, headBytes).value_or(""))
                             : std::nullopt;
    if (outline && outline->width * outline->height >= largePixels)
        return m_textures[name] = make<CCTexture>(*outline, name, path);
    const auto bytes = Files::readAt(path);
    if (!bytes) return nullptr;
    auto picture = Picture::decode(*bytes);
    if (!picture) {
        // Log a fault only once. If the picture of a font can't be read, each label with this font tries it again.
        const char* fault = Picture::faultOf(*bytes);
        if (noteState(name, fault)) logLine("picture %s %s", name.c_str(), fault);
        return Files::removeStored(name) ? add(name) : nullptr;
    }
    return m_textures[name] = make<CCTexture>(std::move(*picture), name);
}
void TextureCache::removeUnused() {
    std::erase_if(m_textures, [](const auto& entry) { return entry.second->retainCount() == 1; });
}
