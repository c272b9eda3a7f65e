// A box that asks "how many?". It has a panel, an amount, buttons that change it, OK and Cancel. Choose a layout with
// one of the functions of `AmountBox`:
//
//     addAmountBox(*this, {.most = most}, {this, &CAutoTalkingDialog::UpdateExplain}, confirmed)->inKhaki()->set(1);
#pragma once
#include "ui/AmountInput.h"
#include "ui/Dialog.h"

class AmountBox : public AmountInput {
public:
    AmountBox(Dialog& dialog, Rules rules, Callback<int> changed, Callback<int> chosen);

    AmountBox* inKhaki();
    AmountBox* forSouls();
    // Shows this title, and places plus, minus and "most" at the height `y`. Adds no text field, so the dialog must
    // show the amount itself. For example, it can add a field with `addField`.
    AmountBox* titled(const char* key, float y);
    // The look of older dialogs, with a close button. `y` is the height of OK and Cancel. `NoField` leaves out the text
    // field, so the dialog must show the amount itself.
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

// OK closes the dialog, and then calls `chosen` with the amount. Without `chosen`, it only calls the dialog's
// `OnClick(0)`.
AmountBox* addAmountBox(Dialog& dialog, AmountInput::Rules rules, Callback<int> changed,
                        Callback<int> chosen = nullptr);
