// Layers that block the player's touches, for example during an automatic search. Most message boxes still get
// touches. If `scene` is null, the functions use the running scene.
#pragma once
#include "engine/CCLayer.h"

// An invisible layer that blocks touches.
class CNoTouchProgressExt : public CCLayer {
public:
    CNoTouchProgressExt();
    static void openProgress(CCScene* scene = nullptr);
    static void closeProgress(CCScene* scene = nullptr);
    static CNoTouchProgressExt* getProgress(CCScene* scene = nullptr);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }
};

// Blocks touches, and shows a button that stops an automatic search or training.
class CNoTouchProgress : public CNoTouchProgressExt {
public:
    CNoTouchProgress();
    static void openProgress(CCScene* scene = nullptr);
    static void closeProgress(CCScene* scene = nullptr);
    static CNoTouchProgress* getProgress(CCScene* scene = nullptr);

private:
    void cancerCallback();
};
