// Lets the player choose a chat channel and posts a link to a battle report there.
#pragma once
#include <string>

#include "config/ReportKind.h"
#include "ui/ChannelPanel.h"

struct ChallengeBattle;
struct GroupBattleData;
struct GroupBattleDataNew;
struct PersonalBattleData;

class CCItemReportArea : public ChannelPanel {
public:
    CCItemReportArea();  // call setAthleticsReportInfo() before you show this panel
    // With `isOfArena`, the link also leads to the duel before the battle.
    explicit CCItemReportArea(const PersonalBattleData& battle, bool isOfArena = false);
    explicit CCItemReportArea(const GroupBattleData& battle);
    explicit CCItemReportArea(const GroupBattleDataNew& battle);
    explicit CCItemReportArea(const ChallengeBattle& duel);

    void showReport() { setVisible(!isVisible()); }
    void setTitle(const std::string& text) { m_title->setString(text); }
    void setAthleticsReportInfo(const std::string& battleReportId, const std::string& attacker,
                                const std::string& defender);

private:
    void OnClick(int channel) override;
    void setReport(ReportKind::Kind kind, const std::string& host, const std::string& id, const std::string& attacker,
                   const std::string& defender);

    ReportKind::Kind m_kind{};
    std::string m_host, m_reportId, m_attacker, m_defender;
};
