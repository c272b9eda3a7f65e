// How many stones are to be made.
#pragma once
#include "ui/Dialog.h"

class MyMenu;
class TextFieldTTFDefaultTest;

class CCStoneSynthesis : public Dialog {
public:
    CCStoneSynthesis(int stoneId, Callback<> made);

    // A plus or minus that is held goes on.
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;

private:
    enum Tag { Plus = 10, Minus, Most, Sure };
    void OnClick(int tag) override;
    void setCount(int count);
    void step(float);
    void done();

    const int m_stoneId;
    const Callback<> m_made;
    int m_stonesPerPiece, m_most, m_count = 1;
    MyMenu* m_menu;
    TextFieldTTFDefaultTest* m_field;
    CCLabel* m_description;
};
