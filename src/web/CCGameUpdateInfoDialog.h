// Shows what is new in the next version, and asks whether to download it.
#pragma once
#include "ui/Dialog.h"

class onSkipUpdate {
public:
    virtual ~onSkipUpdate() = default;
    virtual void onSkip() {}
};

class CCGameUpdateInfoDialog : public Dialog {
public:
    explicit CCGameUpdateInfoDialog(onSkipUpdate* opener);

private:
    void updateCallback();
    void menuCloseCallback(CCObject* sender) override;

    Weak<onSkipUpdate> m_opener;
};
