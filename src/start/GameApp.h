// The game's part in starting, in leaving the screen and in coming back to it.
#pragma once
#include "engine/CCApplication.h"

class GameApp : public CCApplication {
public:
    ~GameApp() override;

    // Without a storage directory it only shows a box. All of it runs on the thread that draws.
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

    static inline bool startsInCity = false;  // with the debug start scene in place of the launch scene

private:
    static void gameFileInits();
};
