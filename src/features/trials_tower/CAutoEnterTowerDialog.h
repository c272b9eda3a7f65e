// Clears up to 100 floors of the trials tower at once, beginning with the selected floor.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class CAutoEnterTowerDialog : public Dialog {
public:
    // `floor` is the selected floor of the dialog below, or -1 for none. It may change while this dialog is open.
    explicit CAutoEnterTowerDialog(const int& floor);

private:
    enum { Start, Cancel };
    void OnClick(int tag) override;
    void inputListener(float);
    // Returns the number of floors that the player has typed. If it is too high, also lowers it in the text field, and
    // tells him why.
    int limitFloorCount();
    void rush();
    void rushed();

    const int& m_floor;
    TextFieldTTFDefaultTest* m_floorCountField;
    CCMenuItem* m_startButton;
    CCLabel *m_costLabel, *m_floorLabel, *m_meritLabel;
};
