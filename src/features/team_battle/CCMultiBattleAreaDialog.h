// The live view of a match between two teams, with a button that starts a duel.
#pragma once
#include <optional>

#include "net/messages/team_battle.h"
#include "ui/CCDialogUiExt.h"
#include "ui/ScreenMedia.h"

class CCMultiBattleAreaDialog : public CCDialogUiExt<CCMultiBattleAreaDialog> {
public:
    CCMultiBattleAreaDialog(int32_t matchIndex, int64_t beginTimestamp);

private:
    enum Tag { CloseButton = 1, Challenge };
    static constexpr int Columns = 5, Rows = 6;
    using Player = Protocol::CorpsBattlePlayerInfo;
    using Grid = std::array<std::optional<Player>, Columns * Rows>;  // row by row, from the front

    void OnInit() override;
    void OnUninit() override { m_countdownLabel = nullptr; }
    void addBanner(CCNode* header, bool isSecond);
    void addChallenger(CCNode* field, CCMenu* menu);
    void addTeam(CCNode* field, bool isSecond);
    static CCPoint getAxesPos(CCPoint onGrid);
    static CCNode* getBattleTeam(bool isSecond);

    void enter();
    bool OnCmdIdObserver(int id) override;
    static Grid gridOf(int32_t teamKey);
    bool isOwn(bool isSecond) const { return (m_title->sideFlag == 1) != isSecond; }
    std::string challengerName() const;
    void updatePhase();
    void OnTick() override;
    void OnClick(int tag) override;

    const SheetInUse m_sheets[2]{SheetInUse("Image/WarBg/TDZBS.plist"),
                                 SheetInUse("Image/GroupBattle/GroupBattle.plist")};
    const int32_t m_matchIndex;
    const int64_t m_beginTimestamp;
    // The title, the challenger and the players are empty until the server's replies arrive. `enter` requests them
    // again for each phase of the match.
    std::optional<Protocol::Packet_S2C_CrossServerCorpsBattleTitle> m_title;
    std::optional<Protocol::Packet_S2C_CrossServerCorpsBattleChallenger> m_challenger;
    std::array<Grid, 2> m_teamPlayers;
    std::optional<uint64_t> m_replayed;
    int m_challengesLeft = 0;
    int64_t m_phaseEnd = 0;
    CCLabel* m_countdownLabel = nullptr;
};
