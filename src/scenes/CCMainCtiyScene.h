// The player's city, where the game begins after the login and where every other place leads back to.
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
