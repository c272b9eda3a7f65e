// Pictures and sheets that may not be on the device yet. A sprite is there at once and shows a placeholder until its
// picture has been fetched.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/CCSprite.h"

class CCReourceManager : public CCNode {
public:
    static CCReourceManager* sharedReourceManager();

    // A placeholder is a picture file or, without a folder in its name, the frame of a sheet; without one the sprite is
    // empty. A mask cuts the picture out; the offset moves the picture down in it.
    static CCSprite* spriteWithFile(const std::string& file, const std::string& placeholder = "",
                                    const std::string& mask = "", float maskOffset = 0);
    // A button with this picture keeps its size when the picture comes.
    static CCSprite* spriteWithFileExt(const std::string& file, const std::string& placeholder = "");
    static void spriteChangeFile(CCSprite* sprite, const std::string& file, const std::string& placeholder = "");
    // Draws the sprite in this size, also when a picture of another size takes its placeholder's place.
    static CCSprite* stretch(CCSprite* sprite, CCSize size);
    // A picture from elsewhere on the web, in this size.
    static CCSprite* spriteWithFilePelto(const std::string& file, CCSize size, const std::string& address,
                                         const std::string& placeholder = "");
    static CCSprite* createMaskedSprite(CCSprite* sprite, const std::string& mask, float offset);

    // The frames of a sheet can be used at once, and are grey until its texture has been fetched.
    static void addSpriteFramesWithFile(const std::string& sheet);
    static void removeSpriteFramesFromFile(const std::string& sheet);
    // Null, and a message, where no sheet has the frame.
    static CCSpriteFrame* spriteFrameByName(const std::string& name);
    static CCSprite* spriteWithSpriteFrameName(const std::string& name);

    // Two battles lie a moment apart: whoever starts one sets the time back to 0.
    static inline float s_waitBattleTime = 4;
    static bool getIsCanBattle();

    CCReourceManager();

private:
    struct Waiting {
        Weak<CCSprite> sprite;
        std::string mask{};
        float maskOffset = 0;
        bool isStretched = false;
    };
    struct WaitingFrame {
        Weak<CCSprite> sprite;
        Ref<CCSpriteFrame> frame;
    };
    void waitFor(const std::string& file, const std::string& remote, Waiting waiting);
    void replaceRes(float elapsed);
    void replace(const std::string& file, const Waiting& waiting) const;
    void replacePlist(float);

    std::map<std::string, std::vector<Waiting>> m_waitSprites;  // by their files
    std::set<std::string> m_keepItemSize;
    std::vector<std::string> m_waitPlists;
    std::vector<WaitingFrame> m_waitFrames;
    Ref<CCTexture> m_tempTexture;
};
