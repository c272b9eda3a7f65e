// A `SheetInUse` whose texture the device may lack: its frames are grey until that has been fetched.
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
