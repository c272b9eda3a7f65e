// What the two dialogs have in common that tie a guest's role to an account with a name.
#pragma once
#include "login/accounts/CCDialogBase3.h"

class BindDialog : public CCDialogBase3 {
public:
    // At a publisher's service the guest's account itself gets the name; the game then goes on with that one.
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
