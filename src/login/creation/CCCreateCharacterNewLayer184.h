// The player chooses one of three countries here, or lets the server choose.
#pragma once
#include <string>

#include "ui/Dialog.h"

class CCCreateCharacterNewLayer184 : public CCLayer, Widgets {
public:
    CCCreateCharacterNewLayer184();
    ~CCCreateCharacterNewLayer184() override;
    static constexpr const char* MovingSheets = "Image/Anim/QT181_0{1-9}.plist";

private:
    CCSprite* addMoving(CCNode* parent, const std::string& prefix, int frames, CCPoint at, int z);
    void Anim_Begin(int index);
    void Anim_End(int index);
    void ShowAnimBeforeChoose(float);
    void menuCallbackExt(int index);

    CCMenuItem* m_buttons[4];
    CCSprite* m_highlights[4] = {};
    CCSprite* m_ring = nullptr;  // around the highlighted country
};
