// Casts an item into a better one.
#pragma once
#include "ui/CCDialogBase1.h"

class CCItemCastDialog : public Dialog {
public:
    // The older dialog that shows the item, where there is one.
    CCItemCastDialog(uint32_t uniqueId, CCDialogBase1* opener);
};
