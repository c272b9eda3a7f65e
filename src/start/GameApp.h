// Starts the game, and reacts when it leaves the screen or comes back.
#pragma once
#include "engine/CCApplication.h"

class GameApp : public CCApplication {
public:
    ~GameApp() override;

    // Starts the game. If there is no storage directory, it only shows an error box.
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

    static inline bool startsInCity = false;  // true to start with `DebugStartScene` instead of the launch scene

private:
    static void gameFileInits();
};
