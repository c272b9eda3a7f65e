// Announcements in the harem, and its help text.
#pragma once
#include "ui/Dialog.h"

// Shows what a person says, beside the person's portrait. It closes after two seconds or at a tap.
class showLayer : public Dialog {
public:
    showLayer(int womanId, const std::string& text);
    void ccTouchEnded(CCTouch*) override { closeSchedule(0); }

private:
    void closeSchedule(float);
};

// Shows what a beauty says after a talk or a gift, or announces a wedding or a child. It replaces the previous
// announcement.
class showLayer1 : public showLayer {
public:
    using showLayer::showLayer;
    static void announce(int womanId, const std::string& text);
    static void announceChild(int motherId);
    // Shows the server's answer to a proposal. First comes the duel for the bride. If the player has won it, the
    // wedding follows, and the family's rooms replace `page`.
    static void announceMarriage(CCNode* page);
    static void closeAll();
};

class showBornLayer : public Dialog {
public:
    explicit showBornLayer(const std::string& text);
};

// A picture that fades in and out. Meanwhile the player can't press the buttons of the page below.
class MerryAnimationLayer : public Dialog {
public:
    explicit MerryAnimationLayer(const char* picture);
};

// Explains the harem.
class MerryConstructionLayer : public Dialog {
public:
    MerryConstructionLayer();
};
