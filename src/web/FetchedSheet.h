// Keeps a sprite sheet loaded while this object exists. Unlike `SheetInUse`, it also downloads a missing texture.
#pragma once
#include "web/CCReourceManager.h"

class FetchedSheet {
public:
    explicit FetchedSheet(const char* sheet) : m_sheet(sheet) { CCReourceManager::addSpriteFramesWithFile(sheet); }
    ~FetchedSheet() { CCReourceManager::removeSpriteFramesFromFile(m_sheet); }
    FetchedSheet(const FetchedSheet&) = delete;

private:
    const char* const m_sheet;
};
