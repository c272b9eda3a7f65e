// The scene of a running city battle: the map, and the menu over it.
#pragma once
#include "ui/Widgets.h"

class CityBattleFightScene : public CCScene {
public:
    CityBattleFightScene();  // shows the field and the formation that `GlobelValue` holds

    static const std::initializer_list<const char*> Pictures;  // download them before you open the scene
    // Requests the field and the formation. When they have arrived, replaces the running scene and calls `entered`. If
    // the battle has ended, calls `ended` instead.
    static void reEnter(Widgets& screen, Callback<> entered = nullptr, Callback<> ended = nullptr);
    static void stopWaiting(Widgets& screen);  // cancels `reEnter`
};
