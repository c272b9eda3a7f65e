// Loads a sprite sheet for as long as this object exists. Unlike with `SheetInUse`, its texture may have to be
// downloaded. Until then, the frames show a placeholder.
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
