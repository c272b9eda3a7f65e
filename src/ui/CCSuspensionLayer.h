// Shows a text beside a touched icon until it is closed:
//
//     CCSuspensionLayer::sharedLayer()->showSuspensionMsg(name, iconOnScreen, true);
#pragma once
#include "ui/Widgets.h"

class CCSuspensionLayer : public CCLayer {
public:
    CCSuspensionLayer() { scaleToScreen(this); }
    static CCSuspensionLayer* sharedLayer(int z = 0);

    // The point is one of the screen, or else a design point.
    void showSuspensionMsg(const std::string& text, CCPoint at, bool onScreen);
    void showSuspensionMsgMultiLine(const std::string& text, CCPoint at, bool onScreen);  // wrapped
    void closeSuspensionMsg();

private:
    void show(const char* plate, const std::string& text, float width, CCPoint at, bool onScreen);

    CCNode* m_tip = nullptr;
};
