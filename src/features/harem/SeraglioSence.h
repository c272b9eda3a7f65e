// The courtyard of the harem, with buttons for the beauties, the rooms, the school and the stable.
#pragma once
#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"

// Download the pictures of this scene before you enter it. If the scene should also open a page, first set
// `G::upForceFlag`: 1 for the search for beauties, 2 for the family's rooms.
class SeraglioSence : public CCScene {
public:
    SeraglioSence();

private:
    // The courtyard itself only shows pictures from `m_horses`. The pages that it opens show those from `m_trained`,
    // `m_failed` and `m_sparkle`. Nothing shows those from `m_guided`.
    const SheetInUse m_trained{"Image/ChildTrain/xlcg.plist"}, m_failed{"Image/ChildTrain/xlsb.plist"},
        m_guided{"Image/ChildTrain/zdcg.plist"}, m_sparkle{"Image/ChildTrain/jyt.plist"},
        m_horses{"Image/Horses/xiaoma.plist"};
};
