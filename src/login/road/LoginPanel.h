// The panels of the login scene, which slide up and hand over to each other.
#pragma once
#include "login/accounts/AccountDialog.h"

class CCNewLoginScene;

class LoginPanel : public AccountDialog {
public:
    // Where the player came from: none on the road through the server chooser.
    void setNewLoginLayer(CCNewLoginScene* scene) { m_scene = scene; }

protected:
    LoginPanel();
    // Of a panel with several fields, by the height of the caption.
    static Place row(float y) { return {{180, y}, {480, y - 5}, {288, y - 3}, {284, y - 25}}; }

    template <class Panel>
    Panel* handOver() {
        auto* next = make<Panel>();
        next->setNewLoginLayer(m_scene);
        addToScene(next, 60);
        removeFromParent();
        return next;
    }
    // Back to the login scene, or to the servers.
    void leave();
    // The current account is logged in and chooses its server.
    void chooseServer();
    // It is new, or could not be registered.
    void waitRegisterRes(bool succeeded, int32_t code);

private:
    void onComfirm();
    void greet();
    void showServers();

    CCNewLoginScene* m_scene = nullptr;
};
