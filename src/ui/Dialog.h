// What every dialog begins with: a layer in design points that takes all touches which its own buttons, asked first, do
// not take.
//
//     class CCAthleticsRankDialog : public Dialog { … };
//     addToScene(make<CCAthleticsRankDialog>(this), 58);
#pragma once
#include "ui/Widgets.h"

class Dialog : public CCLayer, public Widgets {
public:
    explicit Dialog(float labelBox = 0, int labelOrder = 0, int touchPriority = 0);

    // What a close button calls, and whoever else closes the dialog.
    virtual void menuCloseCallback(CCObject* sender = nullptr);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return isVisible(); }

private:
    int m_touchPriority;
};
