// The content of the server chooser: the player's roles on the chosen server, and the servers below them.
#pragma once
#include "engine/CCScrollView.h"
#include "state/GameUserData.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"

class CCExchangeServiverDialog;

class CCServicerScrollLayer : public CCScrollView, public OnComfirm, public OnCancel, public Widgets {
public:
    CCServicerScrollLayer(CCPoint position, float height, CCExchangeServiverDialog* owner, bool accountManager);

    void waitLastServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitRecommandServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitAllServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
    void waitConnectRes(bool succeeded, int32_t code);
    void showGameNotice(float);
    void onComfirm() override;

    // Presses the first card in the row of roles, if there is one.
    void autoEnterGame(float);

    // To delete a role, pass it to `setRoleToDelete`, and open `CCDeleteRoleConfirm` with this object. That dialog
    // calls `onCancel` when the player has agreed.
    void setRoleToDelete(const GameBindPlayerInfo& role) { m_roleToDelete = role; }
    void onCancel() override;

private:
    void takeServer(const std::vector<GameServerInfo>& servers);
    void giveUp(const char* error, int z);  // opens a box, which calls `onComfirm` when the player closes it
    void addServers(CCMenu* menu, const std::vector<GameServerInfo>& servers, float top, bool showsOpen);
    void addTitle(const char* key, float x, float top);
    void addRule(CCPoint at, float scale);
    void addRole(int index, const GameBindPlayerInfo& role);
    void addCreateCard(int index);
    CCMenuItemSprite* addCard(int index, const char* emblem, Callback<CCObject*> pressed);
    void chooseServer(const GameServerInfo& server);
    void showRolesOf(const GameServerInfo& server);
    void menuRolesCallback(CCObject* card);
    void menuCreateCallback();
    void enter();
    void waitDeleteRole(float);

    CCExchangeServiverDialog* m_owner;
    CCMenu* m_roleMenu = nullptr;
    CCLabel* m_serverLabel = nullptr;
    bool m_hasServers = false;
    bool m_isRow = false;     // true if the cards of the roles stand side by side
    float m_top = 0;          // everything is placed relative to this y position
    GameServerInfo m_server;  // the chosen server
    int m_unanswered = 0;     // number of requests for roles that have not been answered
    std::vector<GameBindPlayerInfo> m_roles;
    GameBindPlayerInfo m_roleToDelete;
};
