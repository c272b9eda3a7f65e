// Clears up to 100 floors of the trials tower at once, beginning with the selected floor.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class CAutoEnterTowerDialog : public Dialog {
public:
    CAutoEnterTowerDialog();

private:
    enum { Start, Cancel };
    void OnClick(int tag) override;
    void inputListener(float);
    int checkedCount();
    void rush();
    void rushed();

    TextFieldTTFDefaultTest* m_floorCountField;
    CCMenuItem* m_startButton;
    CCLabel *m_costLabel, *m_floorLabel, *m_meritLabel;
};
