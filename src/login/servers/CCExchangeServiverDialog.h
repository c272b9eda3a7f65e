// The server chooser: all servers with their state, and the account's roles on the chosen one.
//
//     addToScene(CCExchangeServiverDialog::onTheWayIn());
//     addToScene(make<CCExchangeServiverDialog>(true, true));  // in the game: a role takes the current one's place
#pragma once
#include "ui/Dialog.h"

class CCNewLoginScene;

class CCExchangeServiverDialog : public Dialog {
public:
    CCExchangeServiverDialog(bool showClose, bool accountManager);
    // With the login scene that it can be closed to, where there is one.
    static CCExchangeServiverDialog* onTheWayIn(CCNewLoginScene* scene = nullptr);
    void showBackground(bool shown) { m_background->setVisible(shown); }
    void setNewLoginLayer(CCNewLoginScene* scene);
    bool isOnLoginRoad() const { return m_isOnLoginRoad; }
    CCNewLoginScene* getNewLoginLayer() const { return m_loginScene; }
    void showServers();  // in place of those that are there

private:
    CCSprite* m_background;
    CCNode* m_list = nullptr;
    CCNewLoginScene* m_loginScene = nullptr;
    bool m_isOnLoginRoad = false, m_accountManager;
};
