#include "support/Stage.h"

#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "engine/Screen.h"

Stage::Stage(CCSize size) {
    Clock::set(1600000000);
    CCDirector& director = CCDirector::shared();
    director.setWinSize(size);
    director.runScene(make<CCScene>());
    frame();
}
Stage::~Stage() {
    CCDirector::shared().purge();
    Clock::set(0);
}

void Stage::frame() {
    Clock::advance(1 / 60.);
    CCDirector::shared().frame(1 / 60.f);
}
void Stage::run(float seconds) {
    for (int frames = int(seconds * 60 + 0.5f); frames > 0; --frames) frame();
}

static CCPoint inView(CCPoint screen) { return CCDirector::shared().convertToGL(screen); }
void Stage::touchDown(CCPoint at, int id) { TouchDispatcher::shared().began(id, inView(at)); }
void Stage::touchMove(CCPoint at, int id) { TouchDispatcher::shared().moved(id, inView(at)); }
void Stage::touchUp(CCPoint at, int id) { TouchDispatcher::shared().ended(id, inView(at)); }
void Stage::tap(CCPoint at) {
    touchDown(at);
    touchUp(at);
    frame();
}
void Stage::tap(const char* text) {
    const Screen::Item item = Screen::findText(text);
    EXPECT_TRUE(item.node) << "nothing shows \"" << text << '"';
    if (item.node) tap(item.middle);
}
