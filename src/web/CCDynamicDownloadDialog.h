// Asks whether the pictures of a map may be fetched over the net.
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
