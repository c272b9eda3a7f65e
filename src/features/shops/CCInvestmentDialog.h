// The player invests gold or silver, and gets it back with interest.
#pragma once
#include "ui/Dialog.h"

class CCInvestmentDialog : public Dialog {
public:
    explicit CCInvestmentDialog(int kind);  // 27 for gold, 34 for silver
};
