// What lies over the screen while the game plays by itself and the player must not interfere. Where no scene is given,
// the running one is meant.
#pragma once
#include "engine/CCLayer.h"

// Takes every touch that comes to it, and shows nothing.
class CNoTouchProgressExt : public CCLayer {
public:
    CNoTouchProgressExt();
    static void openProgress(CCScene* scene = nullptr);
    static void closeProgress(CCScene* scene = nullptr);
    static CNoTouchProgressExt* getProgress(CCScene* scene = nullptr);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }
};

// The same with a button that stops an automatic search or training.
class CNoTouchProgress : public CNoTouchProgressExt {
public:
    CNoTouchProgress();
    static void openProgress(CCScene* scene = nullptr);
    static void closeProgress(CCScene* scene = nullptr);
    static CNoTouchProgress* getProgress(CCScene* scene = nullptr);

private:
    void cancerCallback();
};
