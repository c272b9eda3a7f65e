// A list of chat messages, with the newest at the bottom. The player scrolls by dragging the messages or the thumb of
// the scroll bar.
#pragma once
#include <deque>

#include "ui/Widgets.h"

class ChatScrollPanel : public CCLayer, Widgets {
public:
    static constexpr float Width = 685, Height = 345;

    ChatScrollPanel();
    // If the message reacts to taps, its first child must be the menu that receives them.
    void addContent(CCNode* line);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { letGo(); }
    void onExit() override;

private:
    CCMenu* press(CCTouch* touch);
    void letGo();
    float justRisen();
    float farthest() const;  // how far the player can scroll back
    void goBack(float distance);

    CCNode* m_lines;
    Ref<CCMenu> m_pressed;
    CCSprite *m_bar, *m_thumb;
    float m_contentHeight = 0, m_back = 0;
    struct Rise {
        double when;
        float by;
    };
    std::deque<Rise> m_rises;  // how far the newest messages have moved the older ones up
    CCPoint m_lastTouch;
    enum { Nothing, Lines, Thumb } m_moved = Nothing;
    bool m_closesKeyboard = false;  // true if the last tap on the messages has only closed the keyboard
};
