// The wait indicator. It covers the screen while the game waits for an answer or a download, and closes after half a
// minute at the latest. It keeps touches from most screens, but not from most message boxes. If `scene` is null, the
// functions use the running scene.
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
