// Starts the game, and reacts when it leaves the screen or comes back.
#pragma once
#include "engine/CCApplication.h"

class GameApp : public CCApplication {
public:
    ~GameApp() override;

    // Without a storage directory, it only shows an error box. The drawing thread calls all of these functions.
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

    static inline bool startsInCity = false;  // true to begin with the debug start scene instead of the launch scene

private:
    static void gameFileInits();
};
