// A line of text with a background. The next touch outside closes it, and also reaches what lies there.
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
