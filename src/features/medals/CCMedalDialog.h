// The player's medals and what they give his generals.
#pragma once
#include "ui/CCDialogBase1.h"

class CCMedalDialog : public CCDialogBase1 {
public:
    CCMedalDialog();
    static inline bool s_isInMedalDialog = false;  // the sheets of the medals are in use
};
