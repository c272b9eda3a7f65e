// The player's achievements.
#pragma once
#include <string>

#include "ui/CCDialogBase1.h"

class CCAchievementDialog : public CCDialogBase1 {
public:
    CCAchievementDialog();
    static inline std::string s_achType = "0";  // "2" for those at sea
};
