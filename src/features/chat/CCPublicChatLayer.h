// The newest line of the chat, for a quarter of a minute in a bar at the bottom of a map or battle. A long one moves to
// its end and back. A tap on the bar opens the chat.
//
//     scene->addChild(make<CCPublicChatLayer>(false, false), 48, 30);
#pragma once
#include "ui/Widgets.h"

namespace Protocol {
struct Packet_S2C_ChatMsg;
}

class CCPublicChatLayer : public CCLayer, Widgets {
public:
    // The report of a battle leaves less room, and lies over a scene that takes the touches itself.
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
