// A line of text on a plate. The next touch beside it closes it, and goes on to whatever lies there.
//
//     addChild(make<CTipsNoticeLayer>(game_str("rich.tip.t9"), CCPoint{400, 300}), 500);
#pragma once
#include "ui/Widgets.h"

class CTipsNoticeLayer : public CCLayer, Widgets {
public:
    CTipsNoticeLayer(const std::string& text, CCPoint at);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
};
