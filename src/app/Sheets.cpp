/*
 * Adds both lists of picture sheets to the shared cache, firstSheets before versionSheets.
 */
#include "app/Sheets.h"

#include "engine/CCSprite.h"
#include "engine/CCTexture.h"

void addLastingSheets() {
    for (const char* sheet : firstSheets) SpriteFrameCache::shared().addSheet(sheet);
    for (const char* sheet : versionSheets) SpriteFrameCache::shared().addSheet(sheet);
}
