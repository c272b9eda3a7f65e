// How many stones are to be made.
#pragma once
#include <optional>

#include "ui/Dialog.h"

class AmountInput;

class CCStoneSynthesis : public Dialog {
public:
    CCStoneSynthesis(int stoneId, Callback<> made);
    void onExit() override;

private:
    void OnClick(int) override;
    void describe(int count);
    int held() const;
    int heldBetter() const;  // of the kind that is made
    void listed();

    const int m_stoneId;
    const Callback<> m_made;
    int m_stonesPerPiece;
    std::optional<int> m_betterBefore;  // how many he had when he asked for more, until the server tells what he has
    AmountInput* m_amount;
    CCLabel* m_description;
};
