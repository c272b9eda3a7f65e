/*
 * Hands out sprites at once, whether or not their pictures are on the device, and puts the
 * pictures in after their download. A request for a missing picture waits in `m_waitSprites` under
 * its file name, and a timer compares these names with the states in `GetFile::downloadFile`.
 * Sprite sheets take a similar path through `m_waitPlists` and `m_waitFrames`, where a shared
 * temporary texture marks the frames whose own texture hasn't come yet. The static functions all
 * work on one manager, which is created at its first use. It refers to waiting sprites weakly, so
 * a closed screen doesn't have to cancel its requests.
 */
#include "web/CCReourceManager.h"

#include <algorithm>

#include "engine/CCMenu.h"
#include "engine/CCRenderTexture.h"
#include "engine/MessageBox.h"
#include "ui/Widgets.h"
#include "web/GetFile.h"

// This picture is installed with the game, so it never has to be downloaded.
static const char* const usualPlaceholder = "d756.png";

CCReourceManager* CCReourceManager::sharedReourceManager() {
    static const Ref<CCReourceManager> manager = make<CCReourceManager>();
    return manager;
}

// The file adds the manager to no scene, so the constructor resumes its timers itself. The pointer
// `m_tempTexture` also serves as a mark: a frame that has this texture is still waiting for its
// own.
CCReourceManager::CCReourceManager() : m_tempTexture(TextureCache::shared().add("spriteBackTemp.pvr.ccz")) {
    schedule(&CCReourceManager::replaceRes, 0.7f);
    schedule(&CCReourceManager::replacePlist, 0.7f);
    resumeTimers();
}

// Several sprites can wait for the same file. They share one entry and one download, because
// `DownloadFile` ignores a file that is already queued. A file that has failed earlier is asked
// for again.
void CCReourceManager::waitFor(const std::string& file, const std::string& remote, Waiting waiting) {
    m_waitSprites[file].push_back(std::move(waiting));
    GetFile::DownloadFile(file, remote);
}

// An empty name gives a sprite without a texture. `replace` recognizes a missing placeholder by
// this.
static CCSprite* placeholderSprite(const std::string& name) {
    return name.empty() ? make<CCSprite>() : makeSprite(name);
}

// Null if the file is missing or damaged. `forget` allows the game to download a damaged file again.
static CCSprite* presentSprite(const std::string& file) {
    if (!GetFile::FileExist(file)) return nullptr;
    if (CCSprite* sprite = CCSprite::fromFile(file)) return sprite;
    GetFile::forget(file);
    return nullptr;
}

CCSprite* CCReourceManager::spriteWithFile(const std::string& file, const std::string& placeholder,
                                           const std::string& mask, float maskOffset) {
    const auto masked = [&](CCSprite* sprite) {
        return mask.empty() ? sprite : createMaskedSprite(sprite, mask, maskOffset);
    };
    if (file == usualPlaceholder) return masked(makeSprite(file));
    if (CCSprite* sprite = presentSprite(file)) return masked(sprite);
    CCSprite* sprite = placeholderSprite(placeholder);
    // An empty placeholder has no size to draw a mask with, so its mask has to wait for the
    // picture. Masking returns a new sprite, and that one must go into the request, because it is
    // the one the caller shows.
    if (!placeholder.empty()) sprite = masked(sprite);
    sharedReourceManager()->waitFor(file, file, {sprite, mask, maskOffset});
    return sprite;
}
CCSprite* CCReourceManager::spriteWithFileExt(const std::string& file, const std::string& placeholder) {
    // The mark belongs to the file, not to the sprite, and nothing removes it. So it also applies
    // when a button gets the same file through `spriteWithFile`.
    sharedReourceManager()->m_keepItemSize.insert(file);
    return spriteWithFile(file, placeholder);
}

// The rectangle must change with the texture. The old one may be that of a frame within a sheet,
// and would cut out a wrong part of the new picture.
static void showWhole(CCSprite* sprite, CCTexture* texture) {
    sprite->setTexture(texture);
    sprite->setTextureRect({CCPointZero, texture->size()});
}

void CCReourceManager::spriteChangeFile(CCSprite* sprite, const std::string& file, const std::string& placeholder) {
    if (!sprite) return;
    // Cancel earlier requests of this sprite. Otherwise an old picture could arrive later and replace the new one.
    for (auto& [earlier, sprites] : sharedReourceManager()->m_waitSprites)
        std::erase_if(sprites, [sprite](const Waiting& waiting) { return waiting.sprite.get() == sprite; });
    if (CCSprite* present = presentSprite(file)) {
        showWhole(sprite, present->getTexture());
        return;
    }
    // Without a placeholder, the sprite goes on showing its earlier picture until the new one
    // arrives.
    if (!placeholder.empty()) sprite->setDisplayFrame(makeSprite(placeholder)->displayFrame());
    // The pictures that the sprite shows one after the other may have different sizes.
    sharedReourceManager()->waitFor(file, file, {.sprite = sprite, .size = Size::Own});
}

// A sprite of 50 x 100 that is stretched to 100 x 100 gets the scales 2 and 1. If a picture of 200
// x 200 arrives later, `replace` turns them into 2 * 50 / 200 = 0.5 and 1 * 100 / 200 = 0.5, so
// the sprite still covers 100 x 100. An empty sprite can't be scaled to a size, so it gets the
// size itself.
CCSprite* CCReourceManager::stretch(CCSprite* sprite, CCSize size) {
    const CCSize own = sprite->getContentSize();
    if (own.width > 0 && own.height > 0)
        sprite->setScale(size.width / own.width, size.height / own.height);
    else
        sprite->setContentSize(size);
    // This marks requests that are waiting already. So call `stretch` after the function that asks
    // for the picture, not before it.
    for (auto& [file, sprites] : sharedReourceManager()->m_waitSprites)
        for (Waiting& waiting : sprites)
            if (waiting.sprite.get() == sprite) waiting.size = Size::Stretched;
    return sprite;
}

CCSprite* CCReourceManager::spriteWithFilePelto(const std::string& file, CCSize size, const std::string& address,
                                                const std::string& placeholder) {
    // If the caller passes the placeholder as the picture too, there is nothing to wait for. The
    // sprite is then returned without a request, and isn't stretched.
    CCSprite* sprite = file == placeholder ? nullptr : presentSprite(file);
    if (!sprite) {
        // `makeSprite` treats a name without a folder as a frame of a sprite sheet. So look for a file first.
        sprite = placeholder.empty() ? nullptr : CCSprite::fromFile(placeholder);
        if (!sprite) sprite = placeholderSprite(placeholder);
        if (file != placeholder) sharedReourceManager()->waitFor(file, address, {sprite});
        return sprite;
    }
    return stretch(sprite, size);
}

// Draws the mask and then the picture into a new texture, and returns the sprite that shows it.
// The passed sprite is moved and gets another blend mode, so don't use it on the screen
// afterwards.
CCSprite* CCReourceManager::createMaskedSprite(CCSprite* sprite, const std::string& mask, float offset) {
    constexpr uint16_t zero = 0, one = 1, byWhatIsThere = 0x0304;
    const CCSize size = sprite->getContentSize();
    CCSprite* shape = makeSprite(mask);
    const CCSize shapeSize = shape->getContentSize();
    if (shapeSize.width > 0) shape->setScale(size.width / shapeSize.width, size.height / shapeSize.height);
    shape->setPosition(size.width / 2, size.height / 2);
    // The mask replaces what is in the texture. The picture is then multiplied by what the mask
    // has left there, and the factor `zero` removes the mask's own colours. So the mask must be
    // drawn first.
    shape->setBlend({one, zero});
    sprite->setPosition(size.width / 2, size.height / 2 - offset);
    sprite->setBlend({byWhatIsThere, zero});
    auto* picture = make<CCRenderTexture>(int(size.width), int(size.height));
    picture->begin();
    shape->visit();
    sprite->visit();
    picture->end();
    return picture;
}

bool CCReourceManager::getIsCanBattle() {
    sharedReourceManager();  // creates the manager, whose timer counts the seconds
    // The timer adds about 0.7 for each tick. After a reset to 0, the values are 0.7, 1.4 and 2.1,
    // so the third tick allows the battle.
    return s_waitBattleTime > 1.7f;
}
void CCReourceManager::replaceRes(float elapsed) {
    // Above 10, the value falls back to 4, which is still more than the 1.7 that `getIsCanBattle`
    // asks for. So it stays small without blocking a battle.
    s_waitBattleTime = s_waitBattleTime > 10 ? 4 : s_waitBattleTime + elapsed;
    // A request ends with its download, also if this has failed; the sprite then keeps its
    // placeholder. `replace` runs while the map is being erased from, so it must not add or remove
    // requests.
    std::erase_if(m_waitSprites, [this](const auto& entry) {
        const auto& [file, sprites] = entry;
        const int32_t state = GetFile::downloadFile[file];
        if (state == GetFile::Present)
            for (const Waiting& waiting : sprites) replace(file, waiting);
        return state == GetFile::Present || state == GetFile::Failed;
    });
}

// Shows the downloaded picture. If the screen has scaled the sprite with `setScale`, this scale stays.
void CCReourceManager::replace(const std::string& file, const Waiting& waiting) const {
    CCSprite* sprite = waiting.sprite.get();
    // Nothing changes if the sprite is gone or the file can't be read as a picture. `replaceRes`
    // drops the request in these cases too.
    CCSprite* picture = sprite ? presentSprite(file) : nullptr;
    if (!picture) return;
    if (!waiting.mask.empty()) {
        picture = createMaskedSprite(picture, waiting.mask, waiting.maskOffset);
        // The sprite takes over the texture of the masked picture, but not its node. So the flip
        // that a drawn texture needs must be set here again.
        sprite->setFlipY(true);
    }
    // Read the old size and texture before `showWhole` replaces them.
    const CCSize before = sprite->getContentSize(), size = picture->getTexture()->size();
    const bool hasPlaceholder = sprite->getTexture();
    showWhole(sprite, picture->getTexture());
    const float x = sprite->getScaleX(), y = sprite->getScaleY();
    // A placeholder of 80 x 80 with the scale 1 and a picture of 160 x 160 give the scale 0.5, so
    // the layout of the screen stays as it was.
    if (waiting.size == Size::Stretched || (waiting.size == Size::OfPlaceholder && hasPlaceholder && x == 1 && y == 1))
        sprite->setScale(x * before.width / size.width, y * before.height / size.height);
    else if (waiting.size == Size::OfPlaceholder && !hasPlaceholder && before.width > 0)
        sprite->setContentSize(before);  // the size that the screen has given to the empty sprite
    // If the placeholder was empty, the button may have no size, and then nobody can press it. So give the button the
    // size of the picture.
    auto* button = dynamic_cast<CCMenuItemSprite*>(sprite->getParent());
    // The tag tells whether the sprite is one of the button's looks. A picture that merely lies on
    // the button must not change its size.
    const bool isLook = sprite->getTag() >= CCMenuItemSprite::Normal && sprite->getTag() <= CCMenuItemSprite::Disabled;
    if (button && isLook && !m_keepItemSize.contains(file)) button->setContentSize(sprite->getContentSize());
}

void CCReourceManager::addSpriteFramesWithFile(const std::string& sheet) {
    SpriteFrameCache& cache = SpriteFrameCache::shared();
    if (GetFile::checkPlistExistAndDownLoadPvr(sheet)) {
        cache.addSheet(sheet);
        return;
    }
    CCReourceManager* manager = sharedReourceManager();
    // With the temporary texture, the frames can be found by name at once. A sheet that couldn't
    // be added isn't waited for.
    if (cache.addSheet(sheet, manager->m_tempTexture)) manager->m_waitPlists.push_back(sheet);
}
void CCReourceManager::removeSpriteFramesFromFile(const std::string& sheet) {
    SpriteFrameCache::shared().removeSheet(sheet);
}

void CCReourceManager::replacePlist(float) {
    std::erase_if(m_waitPlists, [](const std::string& sheet) {
        const int32_t state = GetFile::downloadFile[GetFile::textureOf(sheet)];
        if (state == GetFile::Present) SpriteFrameCache::shared().textureCame(sheet);
        return state == GetFile::Present || state == GetFile::Failed;
    });
    // This must follow the loop over the sheets, so that frames whose texture has just come are
    // shown in the same tick.
    std::erase_if(m_waitFrames, [this](const WaitingFrame& waiting) {
        // The frame still has the temporary texture, so keep waiting, unless the sprite is gone.
        if (waiting.frame->texture == m_tempTexture) return !waiting.sprite;
        if (waiting.sprite) waiting.sprite->setDisplayFrame(waiting.frame);
        return true;
    });
}

CCSpriteFrame* CCReourceManager::spriteFrameByName(const std::string& name) {
    CCSpriteFrame* frame = SpriteFrameCache::shared().find(name);
    if (!frame) showMessageBox("Can not find spriteFrame(" + name + ") failed!", "Notification");
    return frame;
}
CCSprite* CCReourceManager::spriteWithSpriteFrameName(const std::string& name) {
    CCSpriteFrame* frame = spriteFrameByName(name);
    auto* sprite = make<CCSprite>(frame);
    CCReourceManager* manager = sharedReourceManager();
    // The sprite has taken over the temporary texture, and must be given the frame again later.
    // The request holds the frame itself, so it needs no second search by name.
    if (frame && frame->texture == manager->m_tempTexture) manager->m_waitFrames.push_back({sprite, frame});
    return sprite;
}
