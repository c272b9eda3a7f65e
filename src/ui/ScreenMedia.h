// These objects load a sprite sheet or a sound, and release it in their destructor. Declare them as members of a
// screen:
//
//     SheetInUse m_sheet{"Image/harvest.plist"};
//     SoundInUse m_reap{"Sound/15-Reap.mp3"};
#pragma once
#include "engine/CCSprite.h"
#include "engine/Sound.h"
#include "state/GlobelValue.h"

class SheetInUse {
public:
    explicit SheetInUse(std::string sheet) : m_sheet(std::move(sheet)) { SpriteFrameCache::shared().addSheet(m_sheet); }
    ~SheetInUse() { SpriteFrameCache::shared().removeSheet(m_sheet); }
    SheetInUse(const SheetInUse&) = delete;

private:
    const std::string m_sheet;
};

class SoundInUse {
public:
    explicit SoundInUse(const char* file) : m_file(G::game_resource_root_path + file) { Sound::preloadEffect(m_file); }
    ~SoundInUse() { Sound::unloadEffect(m_file); }
    SoundInUse(const SoundInUse&) = delete;
    void play() const { Sound::playEffect(m_file); }

private:
    const std::string m_file;
};
