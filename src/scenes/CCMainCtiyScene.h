// The player's main city: its map, with the overlay of buttons and icons on top.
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
