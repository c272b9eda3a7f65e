// The battles that are open for a while, in one place.
#pragma once
#include "ui/Dialog.h"

class CCOpenedActivityDialog : public Dialog {
public:
    CCOpenedActivityDialog();
    static bool isAnyOpen();

private:
    void OnClick(int entry) override;
    void showOpenedActivityListener(float);

    std::vector<CCMenuItem*> m_entries;  // of those that were open at its start
};
