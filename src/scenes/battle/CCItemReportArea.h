// Offers to show a battle report to others, with a button for each channel of the chat that the player can use.
#pragma once
#include <string>

#include "ui/Widgets.h"

struct ChallengeBattle;
struct GroupBattleData;
struct GroupBattleDataNew;
struct PersonalBattleData;

class CCItemReportArea : public CCLayer, Widgets {
public:
    CCItemReportArea();  // its report comes later
    // A battle of the arena is shown with the duel before it.
    explicit CCItemReportArea(const PersonalBattleData& battle, bool isOfArena = false);
    explicit CCItemReportArea(const GroupBattleData& battle);
    explicit CCItemReportArea(const GroupBattleDataNew& battle);
    explicit CCItemReportArea(const ChallengeBattle& duel);

    void showReport() { setVisible(!isVisible()); }
    void setTitle(const std::string& text);
    void setAthleticsReportInfo(const std::string& battleReportId, const std::string& attacker,
                                const std::string& defender);

private:
    enum Kind { Personal = 6, Group, Duel, Arena = 27, GroupNew };
    void OnClick(int channel) override;
    void setReport(Kind kind, const std::string& id, const std::string& attacker, const std::string& defender);

    CCLabel* m_titleLabel;
    Kind m_kind{};
    std::string m_reportId, m_attacker, m_defender;
};
