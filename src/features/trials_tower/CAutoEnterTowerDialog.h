// Several floors of the trials tower are cleared at once.
#pragma once
#include "ui/Dialog.h"

class CCTowerFightDialog;
class TextFieldTTFDefaultTest;

class CAutoEnterTowerDialog : public Dialog {
public:
    explicit CAutoEnterTowerDialog(CCTowerFightDialog* towerDialog);

private:
    enum { Start, Cancel };
    void OnClick(int tag) override;
    void inputListener(float);
    int checkedCount();
    void rush();
    void rushed();

    Weak<CCTowerFightDialog> m_towerDialog;
    TextFieldTTFDefaultTest* m_floorCountField;
    CCMenuItem* m_startButton;
    CCLabel *m_costLabel, *m_floorLabel, *m_meritLabel;
    bool m_isRushing = false;
};
