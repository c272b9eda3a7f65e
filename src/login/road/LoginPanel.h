// The base class of the forms in which the player logs in to his account or registers one, before he enters the game.
#pragma once
#include "login/accounts/AccountDialog.h"

class CCNewLoginScene;

class LoginPanel : public AccountDialog {
public:
    // The login scene below the form, or null if there is none.
    void setNewLoginLayer(CCNewLoginScene* scene) { m_scene = scene; }

protected:
    LoginPanel();
    // The place of a text field whose caption has this y position.
    static Place row(float y) { return {{180, y}, {480, y - 5}, {288, y - 3}, {284, y - 25}}; }

    template <class Panel>
    Panel* handOver() {
        auto* next = make<Panel>();
        next->setNewLoginLayer(m_scene);
        addToScene(next, 60);
        removeFromParent();
        return next;
    }
    // Closes the form. If there is no login scene below it, opens the server chooser.
    void leave();
    // Call it when the current account has logged in. Opens the server chooser.
    void chooseServer();
    // Call it with the result of a registration.
    void waitRegisterRes(bool succeeded, int32_t code);

private:
    void accept();
    void showServers();

    CCNewLoginScene* m_scene = nullptr;
};
