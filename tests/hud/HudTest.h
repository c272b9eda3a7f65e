// A base class for tests of the overlay. It shows the overlay on an empty scene.
#pragma once
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/city.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

struct HudTest : PlayerTest {
    CCGamePublicWidget* hud = nullptr;

    HudTest() { enter<CCScene>(); }
    template <class Map>
    void enter() {
        auto* map = make<Map>();
        hud = make<CCGamePublicWidget>(true);
        map->addChild(hud, 0, CCGamePublicWidget::Tag);
        CCDirector::shared().replaceScene(map);
        stage.run(0.1f);
    }
    static void setLevel(int level) { GlobelValue::buildings[0]->level = uint16_t(level); }
    void press(Openers::Opener& opener, float seconds = 0.3f) {
        opener(*hud);
        stage.run(seconds);
    }
};
