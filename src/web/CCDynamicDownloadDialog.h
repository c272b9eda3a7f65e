// Asks the player whether the game may download the pictures of a map.
#pragma once
#include "ui/Dialog.h"

class OnOk;

class CCDynamicDownloadDialog : public Dialog {
public:
    explicit CCDynamicDownloadDialog(OnOk* listener);

private:
    void menuOkCallback();
    void menuCloseCallback(CCObject*) override;
    void answer(bool isAllowed);

    Weak<OnOk> m_listener;
    CCMenuItem* m_dontAskAgain;
};
