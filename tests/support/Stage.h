// Where tests play: the real engine off screen, with a clock that only moves when the test says so.
#pragma once
#include <string>

#include "engine/CCDirector.h"
#include "support/Device.h"

class Stage {
public:
    explicit Stage(CCSize size = {800, 480});
    ~Stage();

    Device device;

    void run(float seconds);  // at 60 frames a second
    void frame();
    CCScene* scene() const { return CCDirector::shared().getRunningScene(); }

    // Points are on the screen, from the bottom left.
    void touchDown(CCPoint at, int id = 0);
    void touchMove(CCPoint at, int id = 0);
    void touchUp(CCPoint at, int id = 0);
    void tap(CCPoint at);
    void tap(const char* text);  // the visible node that shows it; a test fails where there is none
};
