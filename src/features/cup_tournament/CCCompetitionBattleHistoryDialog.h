// Lists the fights of the tournament for one level range: all of them, or those of the latest round.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class TextFieldTTFDefaultTest;

class CCCompetitionBattleHistoryDialog : public CompetitionPopup {
public:
    explicit CCCompetitionBattleHistoryDialog(uint8_t lvlRangeType);
    static void addOpener(Widgets& screen, CCMenu* menu, uint8_t lvlRangeType);

    struct BattleHistoryRecord {
        int roundCount;
        Protocol::Packet_S2C_CompetitionBattleRecord::BattleRecord record;
    };

private:
    enum { Close = 1, All, Latest, Previous, Next };

    void InitUi();
    void OnClick(int tag) override;
    void chooseTab(bool isAll);
    void showPage(int page);
    void TextFieldDraftNumCallback(int page);

    std::vector<BattleHistoryRecord> m_items;  // fights of the open tab
    int m_page = 1, m_finalRound = 0;
    CCNode *m_view = nullptr, *m_allBtn = nullptr, *m_roundBtn = nullptr;
    TextFieldTTFDefaultTest* m_pageField = nullptr;
};
