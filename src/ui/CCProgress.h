// The wait indicator: it lies over the screen while an answer or a download is awaited, takes all touches, and gives up
// after half a minute. Where no scene is given, the running one is meant.
#pragma once
#include <string>

#include "engine/CCLayer.h"

class CCLabel;

class CCProgress : public CCLayer {
public:
    CCProgress();
    static void openProgress(CCScene* scene = nullptr);
    static void closeProgress(CCScene* scene = nullptr);
    static CCProgress* getProgress(CCScene* scene = nullptr);
    static bool isOpen() { return getProgress(); }

    void setText(const std::string& key);
    void setText(const std::string& key, const std::string& extra);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }

private:
    void judgeTimeOutUpdate(float);

    CCLabel* m_caption;
    double m_openedAt;
};
