// The ranking of the arena, five players a page, with the player's own row below.
#pragma once
#include "net/messages/arena.h"
#include "ui/PanelDialog.h"

class CCAthleticsRankDialog : public PanelDialog {
public:
    CCAthleticsRankDialog();
    void OnClick(int tag) override;

private:
    static constexpr int RowsPerPage = 5, PlayersPerBlock = 10, Own = -1;

    // Requests a block of up to ten players. The first block is number 1.
    void askForBlock(int block, Callback<> arrived);
    void countPlayers();
    void showLocalPage(int page);
    void refreshPage();
    void addPlayer(const Protocol::AthleticsPlayerInfo& player, float y, ccColor3B color, int tag);

    Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo m_ownInfo;
    std::vector<Protocol::AthleticsPlayerInfo> m_rows;
    int m_totalCount = 0;
    CCNode* m_pageContent;
    CCMenu* m_rowsMenu = nullptr;
    Pager* m_pager;
};
