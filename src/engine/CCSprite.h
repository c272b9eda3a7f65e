// Sprites, the frames of sprite sheets, and animations made of frames.
#pragma once
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/CCNode.h"
#include "engine/CCTexture.h"
#include "engine/Renderer.h"

// A part of a texture. A sheet stores it without its transparent border and perhaps turned by a quarter clockwise.
class CCSpriteFrame : public CCObject {
public:
    CCSpriteFrame(CCTexture* picture, CCRect part) : CCSpriteFrame(picture, part, false, {}, part.size) {}
    // `part` has its corner in the texture, from the top left, and the size of the upright picture. `offset` is from
    // the middle of the untrimmed picture to the middle of what was kept, up and to the right.
    CCSpriteFrame(CCTexture* picture, CCRect part, bool turned, CCPoint middleOffset, CCSize untrimmedSize)
        : texture(picture), rect(part), rotated(turned), offset(middleOffset), originalSize(untrimmedSize) {}

    Ref<CCTexture> texture;
    CCRect rect;
    bool rotated;
    CCPoint offset;
    CCSize originalSize;
    std::string name;
};

class CCAnimation : public CCObject {
public:
    explicit CCAnimation(std::vector<CCSpriteFrame*> all = {}, float delayPerFrame = 0.1f, bool restore = true);
    void add(CCSpriteFrame* frame) {
        if (frame) frames.emplace_back(frame);
    }
    float seconds() const { return float(frames.size()) * delay; }

    std::vector<Ref<CCSpriteFrame>> frames;  // missing ones are left out
    float delay;
    bool restoresFirst;  // the sprite's earlier picture comes back at the end
};

// All sheets share one name space of frames.
class SpriteFrameCache {
public:
    static SpriteFrameCache& shared();
    // Loads a sheet by the name of its property list; its texture lies beside it. It stays until it has been
    // removed as often as loaded: of two scenes that follow each other, the new one loads before the old one removes.
    // Where the texture is missing the frames can be made on another, until it has come.
    bool addSheet(const std::string& plist, CCTexture* standIn = nullptr);
    void textureCame(const std::string& plist);
    void removeSheet(const std::string& plist);
    void add(CCSpriteFrame* frame, const std::string& name);
    void remove(const std::string& name) { m_frames.erase(name); }
    CCSpriteFrame* find(const std::string& name) const;

private:
    std::unordered_map<std::string, Ref<CCSpriteFrame>> m_frames;
    std::unordered_map<std::string, std::vector<std::string>> m_sheets;
    std::unordered_map<std::string, int> m_uses;  // of each sheet
    std::unordered_set<std::string> m_withoutTexture;
};

class CCSprite : public CCNode {
public:
    CCSprite();  // shows nothing, size 0
    explicit CCSprite(CCTexture* texture);
    explicit CCSprite(CCSpriteFrame* frame);

    // Null where the picture is missing.
    static CCSprite* fromFile(const std::string& file);
    static CCSprite* fromFrame(const std::string& frame);

    void setTexture(CCTexture* texture);  // neither the shown part nor the size change
    CCTexture* getTexture() const { return m_texture; }
    // Shows another part of the texture; the sprite takes its size.
    void setTextureRect(CCRect rect) {
        m_offset = {};
        setTextureRect(rect, m_rotated, rect.size);
    }
    void setTextureRect(CCRect rect, bool rotated, CCSize untrimmed);
    CCRect getTextureRect() const { return m_rect; }
    // Cuts the picture off on its right, or lets it go on beyond its frame.
    void setShownWidth(float width);
    void setDisplayFrame(CCSpriteFrame* frame);
    CCSpriteFrame* displayFrame() const;  // a new one, of what is shown

    void setFlipX(bool flip) { m_flipX = flip, measure(); }
    void setFlipY(bool flip) { m_flipY = flip, measure(); }
    bool isFlipX() const { return m_flipX; }
    bool isFlipY() const { return m_flipY; }
    void setBlend(Blend blend) { m_blend = blend; }

    // As the renderer wants them, at the node that is being visited.
    void corners(Vertex* corner) const { putQuad(corner, Renderer::shared().transform, m_box, m_part, m_tint); }
    Blend getBlend() const { return m_blend; }
    void visit() override;
    void draw() override;
    std::string pictureName() const override { return m_name; }

protected:
    Ref<CCTexture> m_texture;
    Blend m_blend;
    CCRect m_box;           // of the shown pixels in the node
    TextureCorners m_part;  // of the same in the texture, in parts of it

private:
    void measure();

    CCRect m_rect;
    CCPoint m_offset;
    bool m_rotated = false, m_flipX = false, m_flipY = false;
    std::string m_name;
};
