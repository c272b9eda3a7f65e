// A picture that can be drawn. Its pixels go to the graphics driver when it is first drawn.
#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/CCObject.h"
#include "engine/geometry.h"
#include "engine/Picture.h"

class CCTexture : public CCObject {
public:
    explicit CCTexture(Picture picture, std::string name = {});
    // For a large picture of the package. `outline` has the picture's size, but no pixels. The file at `path` is
    // unpacked on another thread, or at the latest when the texture is drawn.
    CCTexture(Picture outline, std::string name, std::string path);
    // A texture for glyphs, with one byte of alpha for each pixel. It can be drawn in any colour.
    CCTexture(int width, int height);
    ~CCTexture() override;

    int width() const { return m_picture.width; }
    int height() const { return m_picture.height; }
    CCSize size() const { return {float(width()), float(height())}; }
    const std::string& name() const { return m_name; }

    bool isAlphaOnly() const { return m_alphaOnly; }
    // The pixels of a texture for glyphs. Call `changed` after writing to them, so that the driver gets the new ones.
    uint8_t* alphaPixels() { return m_picture.pixels.data(); }
    void changed();
    uint64_t lastUse() const { return m_lastUse; }  // higher if the texture was drawn or changed later

    void bind();  // the renderer calls this before it draws with the texture
    // The renderer calls this when the OpenGL context changes. Each texture then goes to the driver again when it is
    // next drawn.
    static void forgetContext();

private:
    struct Unpacking;
    void fetchPixels();

    Picture m_picture;
    std::string m_name;
    std::shared_ptr<Unpacking> m_unpacking;
    unsigned m_handle = 0, m_context = 0;
    uint64_t m_lastUse = 0;
    bool m_alphaOnly = false, m_changed = false;
};

class TextureCache {
public:
    static TextureCache& shared();
    // Loads a picture, unless it is loaded already. Null if there is no usable file. If a large picture of the package
    // is damaged, the game may notice it only when it draws the picture.
    CCTexture* add(const std::string& name);
    CCTexture* find(const std::string& name) const;
    void remove(const std::string& name) { m_textures.erase(name); }
    void removeUnused();

private:
    std::unordered_map<std::string, Ref<CCTexture>> m_textures;
};
