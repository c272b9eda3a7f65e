// Sprites, the frames of sprite sheets, and animations made of frames.
#pragma once
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/CCNode.h"
#include "engine/CCTexture.h"
#include "engine/Renderer.h"

// A picture inside a texture. A sprite sheet may store it without its transparent border, and turned clockwise by 90
// degrees.
class CCSpriteFrame : public CCObject {
public:
    CCSpriteFrame(CCTexture* picture, CCRect part) : CCSpriteFrame(picture, part, false, {}, part.size) {}
    // `part` is where the stored picture lies in the texture: its corner, measured from the top left, and its size
    // before it was turned. `middleOffset` leads from the middle of the original picture to the middle of the stored
    // part, to the right and up.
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

    std::vector<Ref<CCSpriteFrame>> frames;  // contains no null frames
    float delay;
    bool restoresFirst;  // the sprite's earlier picture comes back at the end
};

// Finds the frames of sprite sheets by name. A new frame replaces an older one with the same name, unless the texture
// of the new one is missing.
class SpriteFrameCache {
public:
    static SpriteFrameCache& shared();
    // Loads a sheet by the name of its property list. The texture must lie beside the list. If the texture is missing,
    // the frames show `standIn` until `textureCame` finds it.
    // The sheet stays until `removeSheet` was called as often as `addSheet`, because a new scene loads its sheets
    // before the old one removes them.
    bool addSheet(const std::string& plist, CCTexture* standIn = nullptr);
    void textureCame(const std::string& plist);
    void removeSheet(const std::string& plist);
    void add(CCSpriteFrame* frame, const std::string& name);
    void remove(const std::string& name) { m_frames.erase(name); }
    CCSpriteFrame* find(const std::string& name) const;
    // If this frame is missing because the texture of its sheet couldn't be loaded, returns the texture's file name.
    // Otherwise returns "".
    std::string missingTextureOf(const std::string& frame) const;

private:
    std::unordered_map<std::string, Ref<CCSpriteFrame>> m_frames;
    std::unordered_map<std::string, std::vector<std::string>> m_sheets;
    std::unordered_map<std::string, int> m_uses;  // how often each sheet was added and not yet removed
    std::unordered_set<std::string> m_withoutTexture;
    std::unordered_map<std::string, std::string> m_missingTextures;  // file names, by the names of the frames
};

class CCSprite : public CCNode {
public:
    CCSprite();  // shows nothing, size 0
    explicit CCSprite(CCTexture* texture);
    explicit CCSprite(CCSpriteFrame* frame);

    // Null if the picture is missing.
    static CCSprite* fromFile(const std::string& file);
    static CCSprite* fromFrame(const std::string& frame);

    void setTexture(CCTexture* texture);  // keeps the shown part and the size
    CCTexture* getTexture() const { return m_texture; }
    // Shows another part of the texture. The sprite gets the size of that part.
    void setTextureRect(CCRect rect) {
        m_offset = {};
        setTextureRect(rect, m_rotated, rect.size);
    }
    void setTextureRect(CCRect rect, bool rotated, CCSize untrimmed);
    CCRect getTextureRect() const { return m_rect; }
    // Shows only the left part of the picture. If `width` is larger than the picture, the sprite also shows what lies
    // next to it in the texture.
    void setShownWidth(float width);
    void setDisplayFrame(CCSpriteFrame* frame);
    CCSpriteFrame* displayFrame() const;  // makes a new frame of what is shown

    void setFlipX(bool flip) { m_flipX = flip, measure(); }
    void setFlipY(bool flip) { m_flipY = flip, measure(); }
    bool isFlipX() const { return m_flipX; }
    bool isFlipY() const { return m_flipY; }
    void setBlend(Blend blend) { m_blend = blend; }

    // Writes the sprite's corners for the renderer. Call it only while a node is drawn, because it uses that node's
    // transform.
    void corners(Vertex* corner) const { putQuad(corner, Renderer::shared().transform, m_box, m_part, m_tint); }
    Blend getBlend() const { return m_blend; }
    void visit() override;
    void draw() override;
    std::string pictureName() const override { return m_name; }

protected:
    Ref<CCTexture> m_texture;
    Blend m_blend;
    CCRect m_box;           // where the shown pixels lie in the node
    TextureCorners m_part;  // where the shown pixels lie in the texture, as fractions of its size

private:
    void measure();

    CCRect m_rect;
    CCPoint m_offset;
    bool m_rotated = false, m_flipX = false, m_flipY = false;
    std::string m_name;
};
