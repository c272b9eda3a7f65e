// The column of the player's generals beside the dialogs that are about one of them.
#pragma once
#include "engine/CCLayer.h"

class CCGeneralsPanel : public CCLayer {
public:
    static inline CCGeneralsPanel* pThis = nullptr;  // the open one

    // Shows the chosen general anew on all panels of the dialog.
    void updateGeneralInfo();
};
