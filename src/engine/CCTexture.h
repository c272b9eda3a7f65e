// A picture that the screen can draw. Its pixels are handed to the driver when it is first drawn.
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
    // A large picture of the package is read from its path and unpacked beside the frames, until it is first drawn.
    CCTexture(Picture outline, std::string name, std::string path);
    // One byte of alpha a pixel, for glyphs: drawn in the colour of the quad.
    CCTexture(int width, int height);
    ~CCTexture() override;

    int width() const { return m_picture.width; }
    int height() const { return m_picture.height; }
    CCSize size() const { return {float(width()), float(height())}; }
    const std::string& name() const { return m_name; }

    bool isAlphaOnly() const { return m_alphaOnly; }
    // The pixels of an alpha texture. They are handed over again after `changed`.
    uint8_t* alphaPixels() { return m_picture.pixels.data(); }
    void changed();
    uint64_t lastUse() const { return m_lastUse; }  // the higher, the later it was drawn or changed

    void bind();                  // the renderer's call
    static void forgetContext();  // after the window's surface was lost, all textures are handed over again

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
    // Null where the file is missing or damaged. What was missing is looked for again: files arrive while the game
    // runs.
    CCTexture* add(const std::string& name);
    CCTexture* find(const std::string& name) const;
    void remove(const std::string& name) { m_textures.erase(name); }
    void removeUnused();

private:
    std::unordered_map<std::string, Ref<CCTexture>> m_textures;
};
