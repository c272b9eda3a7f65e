// The server's announcements run through a window at the top of every map, one after the other and again and again
// until their time is over. Another map goes on where the last one was left.
#pragma once
#include "ui/Widgets.h"

class CCPublicNoticeMoveLayer;

class CCPublicNoticeLayer : public CCLayer {
public:
    CCPublicNoticeLayer();

    static inline bool s_isInRect = false;  // whether the last touch began in the window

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
    CCPublicNoticeMoveLayer* m_moveLayer = nullptr;  // while an announcement runs
};

// One run of the announcement whose turn it is.
class CCPublicNoticeMoveLayer : public CCLayer, Widgets {
public:
    explicit CCPublicNoticeMoveLayer(float height);
    float getContentLen() const { return m_noticeLabel->getContentSize().width; }

private:
    void menuHrefCallback();

    CCLabel* m_noticeLabel;
    std::string m_link;
};
