// What the harem tells the player over the whole screen.
#pragma once
#include "ui/Dialog.h"

// What somebody says, beside her picture. It goes after two seconds or at a touch.
class showLayer : public Dialog {
public:
    showLayer(int womanId, const std::string& text);
    void ccTouchEnded(CCTouch*) override { closeSchedule(0); }

private:
    void closeSchedule(float);
};

// The same for the events of a courtship, of which only the latest is shown.
class showLayer1 : public showLayer {
public:
    using showLayer::showLayer;
    static void announce(int womanId, const std::string& text);
    static void announceChild(int motherId);
    // The server's answer to a proposal: the duel for the bride and, if it was won, the wedding, after which the rooms
    // take the place of `page`.
    static void announceMarriage(CCNode* page);
    static void closeAll();
};

class showBornLayer : public Dialog {
public:
    explicit showBornLayer(const std::string& text);
};

// A picture that comes and goes, and holds all touches back meanwhile.
class MerryAnimationLayer : public Dialog {
public:
    explicit MerryAnimationLayer(const char* picture);
};

// The help.
class MerryConstructionLayer : public Dialog {
public:
    MerryConstructionLayer();
};
