// Shows the newest chat message for 15 seconds, in a bar at the bottom of the screen. A long message scrolls.
//
//     scene->addChild(make<CCPublicChatLayer>(false, false), 48, 30);
#pragma once
#include "ui/Widgets.h"

namespace Protocol {
struct Packet_S2C_ChatMsg;
}

class CCPublicChatLayer : public CCLayer, Widgets {
public:
    // With `isBattleView`, the bar lies nearer to the bottom of the screen, and leaves the right side free. The bar
    // ignores taps if either parameter is true.
    CCPublicChatLayer(bool isBattleView, bool takesNoTouch);
    void visit() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

    static std::vector<CCLabel*> labelsOf(const Protocol::Packet_S2C_ChatMsg& message);

private:
    void chatListener(float);
    void closeChat(float);

    const float m_room;
    const CCPoint m_place;
    CCSprite* m_bar;
};
