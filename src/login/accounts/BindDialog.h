// The base class of the two dialogs that bind a guest's role to an account.
#pragma once
#include "login/accounts/CCDialogBase3.h"

class BindDialog : public CCDialogBase3 {
public:
    // For another edition: gives the guest's account a new name at a publisher's service.
    void changeName_quolta(float);
    void waitChangeNameRes(bool succeeded, int32_t code);

protected:
    explicit BindDialog(const char* title);
    void bindPlayer();
    void waitBindRes(bool succeeded, int32_t code);
    virtual const char* bindFault() const = 0;

    template <class Other>
    void switchTo() {
        addToScene(make<Other>());
        removeFromParent();
    }

private:
    void addPlatforms();
    void onOk();
    void onCancel();
};
