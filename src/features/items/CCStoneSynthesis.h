// Asks how many better stones the player wants to make out of his stones of one kind.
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
    int heldBetter() const;  // the number of stones of the next better kind
    void listed();

    const int m_stoneId;
    const Callback<> m_made;
    int m_stonesPerPiece;
    // The number of better stones before the request. Only set while the request is unanswered.
    std::optional<int> m_betterBefore;
    AmountInput* m_amount;
    CCLabel* m_description;
};
