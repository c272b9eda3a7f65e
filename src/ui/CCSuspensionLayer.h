// Shows a text on top of the scene until `closeSuspensionMsg` is called:
//
//     CCSuspensionLayer::sharedLayer()->showSuspensionMsg(name, iconOnScreen, true);
#pragma once
#include "ui/Widgets.h"

class CCSuspensionLayer : public CCLayer {
public:
    CCSuspensionLayer() { scaleToScreen(this); }
    static CCSuspensionLayer* sharedLayer(int z = 0);

    // `at` is in pixels of the screen if `onScreen` is true, and otherwise in points of the 800×480 layout.
    void showSuspensionMsg(const std::string& text, CCPoint at, bool onScreen);
    void showSuspensionMsgMultiLine(const std::string& text, CCPoint at, bool onScreen);  // wrapped
    void closeSuspensionMsg();

private:
    void show(const char* plate, const std::string& text, float width, CCPoint at, bool onScreen);

    CCNode* m_tip = nullptr;
};
