// The wait indicator. It keeps touches from most screens, and closes by itself after half a minute. If `scene` is null,
// the functions use the running scene.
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
