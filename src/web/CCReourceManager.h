// Creates sprites whose pictures may have to be downloaded first. Until then, they can show a placeholder:
//
//     CCSprite* sprite = CCReourceManager::spriteWithFile("Image/ResType/2_1.jpg", "d756.png");
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/CCSprite.h"

class CCReourceManager : public CCNode {
public:
    static CCReourceManager* sharedReourceManager();

    // The placeholder is a picture file or, if its name has no folder, a frame of a sprite sheet. `mask` hides the
    // picture where the mask is transparent. `maskOffset` moves the picture down behind the mask.
    static CCSprite* spriteWithFile(const std::string& file, const std::string& placeholder = "",
                                    const std::string& mask = "", float maskOffset = 0);
    // If a button shows this picture, the button keeps its size when the picture arrives.
    static CCSprite* spriteWithFileExt(const std::string& file, const std::string& placeholder = "");
    static void spriteChangeFile(CCSprite* sprite, const std::string& file, const std::string& placeholder = "");
    // Stretches the sprite to this size. It keeps the size when the downloaded picture replaces the placeholder.
    static CCSprite* stretch(CCSprite* sprite, CCSize size);
    // Shows a picture from this web address. `file` is its name on the device. `size` only applies if the device has
    // the picture already.
    static CCSprite* spriteWithFilePelto(const std::string& file, CCSize size, const std::string& address,
                                         const std::string& placeholder = "");
    static CCSprite* createMaskedSprite(CCSprite* sprite, const std::string& mask, float offset);

    // Loads a sprite sheet. If its texture must be downloaded first, the frames show a placeholder until then.
    static void addSpriteFramesWithFile(const std::string& sheet);
    static void removeSpriteFramesFromFile(const std::string& sheet);
    // If no sheet has the frame, shows an error and returns null.
    static CCSpriteFrame* spriteFrameByName(const std::string& name);
    // If no sheet has the frame, shows an error and returns an empty sprite.
    static CCSprite* spriteWithSpriteFrameName(const std::string& name);

    // This value keeps a pause between two battles. After a screen has set it to 0, `getIsCanBattle` returns false for
    // about two seconds.
    static inline float s_waitBattleTime = 4;
    static bool getIsCanBattle();

    CCReourceManager();

private:
    // The size of the downloaded picture. `OfPlaceholder` only applies if the screen hasn't scaled the sprite.
    enum class Size { OfPlaceholder, Stretched, Own };
    struct Waiting {
        Weak<CCSprite> sprite;
        std::string mask{};
        float maskOffset = 0;
        Size size = Size::OfPlaceholder;
    };
    struct WaitingFrame {
        Weak<CCSprite> sprite;
        Ref<CCSpriteFrame> frame;
    };
    void waitFor(const std::string& file, const std::string& remote, Waiting waiting);
    void replaceRes(float elapsed);
    void replace(const std::string& file, const Waiting& waiting) const;
    void replacePlist(float);

    std::map<std::string, std::vector<Waiting>> m_waitSprites;  // the key is the picture file
    std::set<std::string> m_keepItemSize;
    std::vector<std::string> m_waitPlists;
    std::vector<WaitingFrame> m_waitFrames;
    Ref<CCTexture> m_tempTexture;
};
