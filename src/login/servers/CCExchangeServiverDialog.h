// The server chooser. It lists the servers, and the account's roles on the chosen one.
//
//     addToScene(CCExchangeServiverDialog::onTheWayIn());
//     addToScene(make<CCExchangeServiverDialog>(true, true));  // during the game, to continue with another role
#pragma once
#include "ui/Dialog.h"

class CCNewLoginScene;

class CCExchangeServiverDialog : public Dialog {
public:
    CCExchangeServiverDialog(bool showClose, bool accountManager);
    // Creates the chooser for the login. If the player closes it, he comes to the login scene, where he can log in with
    // another account.
    static CCExchangeServiverDialog* onTheWayIn(CCNewLoginScene* scene = nullptr);
    void showBackground(bool shown) { m_background->setVisible(shown); }
    void setNewLoginLayer(CCNewLoginScene* scene);
    bool isOnLoginRoad() const { return m_isOnLoginRoad; }
    CCNewLoginScene* getNewLoginLayer() const { return m_loginScene; }
    void showServers();  // replaces the list
    void menuCloseCallback(CCObject* sender = nullptr) override;

private:
    CCSprite* m_background;
    CCNode* m_list = nullptr;
    CCNewLoginScene* m_loginScene = nullptr;
    bool m_isOnLoginRoad = false, m_accountManager;
};
