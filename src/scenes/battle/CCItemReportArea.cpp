#include "scenes/battle/CCItemReportArea.h"

#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "scenes/battle/BattleUILayer.h"
#include "ui/MyMenu.h"

CCItemReportArea::CCItemReportArea() {
    CCSprite* panel = addSprite(this, "UI/a/a382.png", {}, BottomLeft);
    const float x = middle(panel).x;
    m_titleLabel = addLabel(this, game_str("chat.showreport"), {x, 230}, Cream);

    enum Channel { World = 1, Country, Legion, Area };
    const struct {
        Channel channel;
        const char* key;
        bool isOpen;
    } channels[] = {{Area, "chat.area", true},
                    {Country, "chat.country", GlobelValue::charInfo.country != 0},
                    {Legion, "chat.crops", GlobelValue::charInfo.legionState == 2},
                    {World, "chat.all", GlobelValue::buildingLevel(0) >= 40}};
    CCMenu* menu = add(this, make<MyMenuNotPass>());
    float y = 190;
    for (const auto& [channel, key, isOpen] : channels) {
        if (!isOpen) continue;
        addTextBtn(menu, {channel, "c47", key, {x, y}});
        y -= 50;
    }
}
CCItemReportArea::CCItemReportArea(const PersonalBattleData& battle, bool isOfArena) : CCItemReportArea() {
    setReport(isOfArena ? Arena : Personal, battle.reportId, battle.attacker.name,
              BattleUILayer::nameOfDefender(battle));
}
CCItemReportArea::CCItemReportArea(const GroupBattleData& battle) : CCItemReportArea() {
    setReport(Group, battle.reportId, battle.attackerName, battle.defenderName);
}
CCItemReportArea::CCItemReportArea(const GroupBattleDataNew& battle) : CCItemReportArea() {
    setReport(GroupNew, battle.reportId, battle.attackerName, battle.defenderName);
}
CCItemReportArea::CCItemReportArea(const ChallengeBattle& duel) : CCItemReportArea() {
    setReport(Duel, duel.reportId, duel.attacker.name, duel.defender.name);
}

void CCItemReportArea::setTitle(const std::string& text) { m_titleLabel->setString(text); }
void CCItemReportArea::setAthleticsReportInfo(const std::string& battleReportId, const std::string& attacker,
                                              const std::string& defender) {
    setReport(Arena, battleReportId, attacker, defender);
}
void CCItemReportArea::setReport(Kind kind, const std::string& id, const std::string& attacker,
                                 const std::string& defender) {
    m_kind = kind, m_reportId = id, m_attacker = attacker, m_defender = defender;
}

void CCItemReportArea::OnClick(int channel) {
    setVisible(false);
    if (m_reportId.empty()) return;
    GlobelValue::s_isAthleticsReportSending = m_kind == Arena;
    CCDataUitls::sendReportChat(channel, m_kind, m_reportId, m_attacker, m_defender);
    GlobelValue::s_isAthleticsReportSending = false;
}
