// Two panels above the battlefield. Only the skills and the list of fights keep touches for themselves. All other
// touches reach the battlefield.
#pragma once
#include "net/messages/plunder.h"
#include "ui/CCDialogUiExt.h"
#include "ui/DoubleTap.h"

class CCProgressBar;

// Shows the numbers and the clocks of the war, and the player's skills.
class CCCrossPlunderInformationDialog : public CCDialogUiExt<CCCrossPlunderInformationDialog> {
public:
    explicit CCCrossPlunderInformationDialog(Callback<int> release) : m_release(std::move(release)) {}
    void showNumbers(const Protocol::Packet_S2C_CrossServerPlunderWarSynCredit& credit, int64_t endTime);
    void hideSkillHighlight() { m_skillHighlight->setVisible(false); }

private:
    struct stuSkillItem {
        int ident, cost;
        std::string name, explain;
        CCSprite* iconSprite;
    };

    void OnInit() override;
    void OnTick() override;
    int OnDragBegin(CCPoint at) override;
    void OnDragEnd(int ident, CCPoint at) override;
    bool OnSwallowsTouches(CCPoint at) override { return skillAt(at); }

    const stuSkillItem* skillAt(CCPoint onScreen) const;
    void tickTimeShowLongPressTip(float);

    const Callback<int> m_release;
    int64_t m_endTime = 0, m_coolDownEnd = 0;
    std::vector<CCLabel*> m_numbers;
    CCLabel *m_endTimeLabel = nullptr, *m_coolDownLabel = nullptr, *m_furyLabel = nullptr;
    CCProgressBar* m_furyBar = nullptr;
    std::vector<stuSkillItem> m_skillItems;
    const stuSkillItem* m_pressed = nullptr;
    CCPoint m_pressPos;
    DoubleTap m_taps;
    CCNode *m_tipLayer = nullptr, *m_skillHighlight = nullptr;
};

// Lists the latest fights, each with a button to replay it.
class CCCrossPlunderHistoryDialog : public CCDialogUiExt<CCCrossPlunderHistoryDialog> {
public:
    struct Record {
        std::string winner, loser;
        uint64_t battleId;
        bool operator==(const Record&) const = default;
    };
    void addHistoryRecord(Record record);

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    bool OnSwallowsTouches(CCPoint at) override;

    static constexpr size_t MostRecords = 100;

    std::vector<Record> m_history;
    CCSprite* m_frameSprite = nullptr;
};
