// The courtyard of the harem, with the ways to the beauties, the rooms, the school and the stable.
#pragma once
#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"

// Whoever enters it has had its pictures fetched. `G::upForceFlag` asks for a page.
class SeraglioSence : public CCScene {
public:
    SeraglioSence();

private:
    // The school plays the first four; a beauty's talk layer loads its own.
    const SheetInUse m_trained{"Image/ChildTrain/xlcg.plist"}, m_failed{"Image/ChildTrain/xlsb.plist"},
        m_guided{"Image/ChildTrain/zdcg.plist"}, m_sparkle{"Image/ChildTrain/jyt.plist"},
        m_horses{"Image/Horses/xiaoma.plist"};
};
