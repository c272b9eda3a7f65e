// Lists the account's servers, and its roles there. The player can change to another server or role here.
#pragma once
#include "ui/CCDialogViewUiExt.h"
#include "ui/FormDialog.h"
#include "web/UserHttp.h"

class DServer : public FormDialog {
public:
    DServer();

private:
    void menuCloseCallback(CCObject* sender) override;
};

// A tap on a server shows the account's roles there. Another tap hides them.
class DServerList : public CCDialogViewUiExt {
public:
    DServerList();
    void openCurrent();
    CCSize OnInit() override;

private:
    struct Row {
        ServerData server;
        std::vector<std::string> loginNames;
        std::vector<PlayerData> players;
        size_t asked = 0;  // how many login names the server has been asked about
    };
    void tapped(size_t row);
    void open(size_t row);
    void roleCame(const PlayerData* player);
    void redraw();
    float addRoles(const Row& row, float down);
    void enter(const PlayerData* player);

    static constexpr size_t None = size_t(-1);
    std::vector<Row> m_rows;
    size_t m_open = None, m_loading = None;
    CCMenu* m_menu = nullptr;
};
