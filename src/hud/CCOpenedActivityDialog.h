// A menu of battles, like the attack of the pirates. It shows only those that are open at the moment.
#pragma once
#include "ui/Dialog.h"

class CCOpenedActivityDialog : public Dialog {
public:
    CCOpenedActivityDialog();
    static bool isAnyOpen();

private:
    void OnClick(int entry) override;
    void showOpenedActivityListener(float);

    std::vector<CCMenuItem*> m_entries;  // one for each listed battle; hidden while the battle isn't open
};
