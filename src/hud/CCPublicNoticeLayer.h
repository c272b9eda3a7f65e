// Shows the server's announcements in a window of the maps' overlay. They run through the window one after the other,
// and are repeated until their time is over.
#pragma once
#include "ui/Widgets.h"

class CCPublicNoticeMoveLayer;

class CCPublicNoticeLayer : public CCLayer {
public:
    CCPublicNoticeLayer();

    // True if the last touch that reached this layer began inside the window that shows the announcements. When the
    // player taps an announcement, `menuHrefCallback` reads this flag and resets it to false.
    static inline bool s_isInRect = false;

private:
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void visit() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    CCRect window() const;  // in pixels
    void listener(float);
    void animCallBack();

    CCSprite* m_background;
    CCPublicNoticeMoveLayer* m_moveLayer = nullptr;  // null if no announcement is running
};

// The text of one announcement, which runs through the window once.
class CCPublicNoticeMoveLayer : public CCLayer, Widgets {
public:
    explicit CCPublicNoticeMoveLayer(float height);
    float getContentLen() const { return m_noticeLabel->getContentSize().width; }

private:
    void menuHrefCallback();

    CCLabel* m_noticeLabel;
    std::string m_link;
};
