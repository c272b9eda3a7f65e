// The box that asks "how many?": an amount on a panel, the buttons that change it, and two answers. It looks like the
// others of the screens that ask. What else its dialog has lies above it.
//
//     addAmountBox(*this, {.most = gold / price}, {this, &CAutoTalkingDialog::showCost}, confirmed)->inKhaki()->set(1);
#pragma once
#include "ui/AmountInput.h"
#include "ui/Dialog.h"

class AmountBox : public AmountInput {
public:
    AmountBox(Dialog& dialog, Rules rules, Callback<int> changed, Callback<int> chosen);

    AmountBox* inKhaki();
    AmountBox* forSouls();
    // With the amount on the height `y`, in a field of the dialog's own.
    AmountBox* titled(const char* key, float y);
    // With "+" and "-", a cross, and the answers on the height `y`.
    enum OldField { KhakiField, WhiteField, NoField };
    AmountBox* inOldStyle(float y, OldField field = KhakiField);

    CCSprite* const panel;
    CCMenu* menu = nullptr;
    CCMenuItem* sure = nullptr;

private:
    void addMenu(CCMenu* empty);
    CCSprite* addPlate(CCPoint at);
    CCMenuItem* addAnswers(const Button& yes, const Button& no);

    Dialog& m_dialog;
    const Callback<int> m_chosen;
};

// `chosen` gets the amount once the dialog has closed. Without it the dialog stays, and the answer ends in `OnClick`.
AmountBox* addAmountBox(Dialog& dialog, AmountInput::Rules rules, Callback<int> changed,
                        Callback<int> chosen = nullptr);
