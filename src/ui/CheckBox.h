// A check box is a button that can show a tick:
//
//     m_box = addCheckBox(*this, menu, {Automatic, "c206", "", {50, 25}});
//     tick(m_box, !isTicked(m_box));
#pragma once
#include "ui/Widgets.h"

inline constexpr int TickTag = 999;

inline CCMenuItem* addCheckBox(Widgets& screen, CCMenu* menu, const Button& button,
                               Callback<CCObject*> pressed = nullptr) {
    CCMenuItem* box = screen.addTextBtn(menu, button, std::move(pressed));
    CCSprite* mark = addSpriteFrame(box, "d603.png", middle(box));
    mark->setTag(TickTag);
    mark->setVisible(false);
    return box;
}
inline bool isTicked(const CCNode* box) { return box->getChildByTag(TickTag)->isVisible(); }
inline void tick(const CCNode* box, bool on) { box->getChildByTag(TickTag)->setVisible(on); }
