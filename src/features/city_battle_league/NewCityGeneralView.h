// The player's generals in a column, from which he drags them into the league's formation.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class MyMenu;

class NewCityGeneralView : public CCDialogViewUiExt {
public:
    uint32_t getFingerOnGeneral() const;  // id of the general under the finger, 0 for none

private:
    CCSize OnInit() override;
    void menuCallBack(CCObject* card);

    MyMenu* m_generalMenu = nullptr;
    CCNode* m_selection = nullptr;
};
