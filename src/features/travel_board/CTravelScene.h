// The board game. Push this scene after `G::s_enterTravelWorld` has arrived.
#pragma once
#include <list>

#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"

class CTravelLayer;
class CTravelButtonLayer;

class CTravelScene : public CCScene {
public:
    CTravelScene();

    CTravelLayer* travelLayer = nullptr;
    CTravelButtonLayer* buttonLayer = nullptr;

private:
    std::list<SheetInUse> m_sheets;
};
