// The server chooser: all servers with their state, and the account's roles on the chosen one.
//
//     auto* chooser = make<CCExchangeServiverDialog>(true, false);
//     chooser->setNewLoginLayer(this);   // on the way into the game; otherwise a role takes the place of the current
//     one
#pragma once
#include "ui/Dialog.h"

class CCNewLoginScene;

class CCExchangeServiverDialog : public Dialog {
public:
    CCExchangeServiverDialog(bool showClose, bool accountManager);
    void showBackground(bool shown) { m_background->setVisible(shown); }
    // The login scene, or none where the entry scene opened the chooser.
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
