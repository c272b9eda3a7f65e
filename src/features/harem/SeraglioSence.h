// The courtyard of the harem, with buttons for the beauties, the rooms, the school and the stable.
#pragma once
#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"

// Download its pictures before you enter the scene. Set `G::upForceFlag` to open a page at once: 1 for the beauties, 2
// for the family's rooms.
class SeraglioSence : public CCScene {
public:
    SeraglioSence();

private:
    // The courtyard itself only uses `m_horses`. The other sheets are for the pages that open above it.
    const SheetInUse m_trained{"Image/ChildTrain/xlcg.plist"}, m_failed{"Image/ChildTrain/xlsb.plist"},
        m_guided{"Image/ChildTrain/zdcg.plist"}, m_sparkle{"Image/ChildTrain/jyt.plist"},
        m_horses{"Image/Horses/xiaoma.plist"};
};
