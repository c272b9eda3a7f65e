// The map of the player's main city, with the overlay.
#pragma once
#include <span>

#include "engine/CCLayer.h"

class CCMainCtiyScene : public CCScene {
public:
    CCMainCtiyScene();
    ~CCMainCtiyScene() override;

private:
    std::span<const char* const> m_seasonSheets;
};
