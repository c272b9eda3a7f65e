// The lines of one channel, the newest at the bottom. The reader goes back by moving them, or the thumb beside them.
#pragma once
#include <deque>

#include "ui/Widgets.h"

class ChatScrollPanel : public CCLayer, Widgets {
public:
    static constexpr float Width = 685, Height = 345;

    ChatScrollPanel();
    // Links and names are in a menu of the line.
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
    float farthest() const;  // how far the reader can go back
    void goBack(float distance);

    CCNode* m_lines;
    Ref<CCMenu> m_pressed;
    CCSprite *m_bar, *m_thumb;
    float m_contentHeight = 0, m_back = 0;
    struct Rise {
        double when;
        float by;
    };
    std::deque<Rise> m_rises;  // by the lines that have come just now
    CCPoint m_lastTouch;
    enum { Nothing, Lines, Thumb } m_moved = Nothing;
};
