// A running defence of the city: the map, and the menu over it.
#pragma once
#include "ui/Widgets.h"

class CityBattleFightScene : public CCScene {
public:
    CityBattleFightScene();  // from the field and the formation in `GlobelValue`

    static const std::initializer_list<const char*> Pictures;  // that have to be on the device
    // Asks for field and formation, and takes the place of the running scene when they are there.
    static void reEnter(Widgets& screen, Callback<> done = nullptr);
    static void stopWaiting(Widgets& screen);  // it no longer wants to enter
};
