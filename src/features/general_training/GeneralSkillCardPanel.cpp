#include "features/general_training/GeneralSkillCardPanel.h"

#include <algorithm>

#include "config/CCGameEntityManager.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/skills.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "features/campaign_battles/BattleGains.h"
#include "features/general_training/GeneralSkillUpgradePanel.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "state/campaign.h"
#include "state/general_training.h"
#include "state/Reward.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/FetchedPictures.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr ccColor3B Sun{255, 247, 28};

class GeneralSkillCardPanel::List : public CCDialogViewUiExt {
public:
    explicit List(GeneralSkillCardPanel* panel) : CCDialogViewUiExt(0), m_panel(panel) {}

private:
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), {}, 10);
        // Positions of the first row and its button. They differ a little if the list scrolls.
        const CCPoint origin = CCPoint{400, 240} - middle(m_panel->m_panel) - CCPoint{20, 340};
        const bool scrolls = m_panel->m_stages.size() > 4;
        const CCPoint rowAt = origin + (scrolls ? CCPoint{184, 340} : CCPoint{180, 335});
        const CCPoint buttonAt = origin + (scrolls ? CCPoint{284, 340} : CCPoint{300, 330});
        CCPoint down;
        for (const InstanceNpcInfo& stage : m_panel->m_stages) {
            CCSprite* row = addSized(m_content, "UI/a/a718.png", {351, 72}, rowAt - down);
            addLabel(row, stage.campaignName, {10, 45}, Sand, AlignLeft, 18);
            addLabel(row, stage.armyName, {10, 15}, Yellow, AlignLeft, 18);
            addTextBtn(menu, {stage.campaignId, "c48", "skill.upgrade.text12", buttonAt - down, Sun, 20});
            down.y += 75;
        }
        return {0, down.y};
    }
    void OnClick(int campaignId) override { m_panel->menuGotoCapCallBack(campaignId); }

    GeneralSkillCardPanel* const m_panel;
};

GeneralSkillCardPanel::GeneralSkillCardPanel(int skillId, CCDialogBase1* dialog, GeneralSkillUpgradePanel* upgradePanel)
    : m_dialog(dialog), m_upgradePanel(upgradePanel) {
    const int cardId = CCDataTools::getSkillUpgradeInfoBySkillId(skillId).number("type");
    const CCXMLData card = CCDataTools::getSkillCardInfoById(cardId);
    if (!card) {
        runAction(Do::remove());
        return;
    }
    const auto givesCard = [cardId](const CCXMLData& reward) {
        return reward.number("costType") == Reward::SkillCard && reward.number("value") == cardId;
    };
    for (const CCXMLData& campaign : CCDataTools::getXMLRootData(XML_NAME::CampaignCfg).children("Campaign")) {
        const int id = campaign.number("ident");
        if (campaign.number("type") != CampaignType::Hard || !G::isPassInstance(id)) continue;
        std::vector<CCXMLData> armies = CCGameEntityManager::getCampaignMap(id).objects();
        std::ranges::sort(armies, {}, [](const CCXMLData& army) { return army.number("ident"); });
        for (const CCXMLData& army : armies)
            if (army.child("Reward", givesCard))
                m_stages.push_back({id, army.number("ident"), campaign.text("name"), army.text("name")});
    }
    addPanel("UI/a/a217.png", {20, 20});
    const CCSize size = m_panel->getContentSize();
    addLabel(m_panel, game_str("skill.upgrade.text8"), {size.width / 2, size.height - 10}, Sand, 18);
    addMultiLineLabel(m_panel, card.text("name") + game_str("skill.upgrade.text10"), {400, 0}, {230, 385}, Red,
                      AlignLeft, 15);
    addList(make<List>(this), {224, 105}, {360, 300});
    constexpr int openLevel = 6;  // needed VIP level
    const bool isOpen = G::charInfo.vipLevel >= openLevel;
    m_oneKeyButton = addTextBtn(m_menu, {0, {"c68", 3}, "skill.upgrade.text18", {size.width / 2, 40}, Sun, 20});
    show(m_oneKeyButton, isOpen);
    if (!isOpen) addLabel(m_panel, game_str("skill.upgrade.text25"), {size.width / 2, 40}, White, 14);
}

void GeneralSkillCardPanel::menuGotoCapCallBack(int campaignId) {
    if (!G::isPassInstance(campaignId)) return toast(game_str("skill.upgrade.text13"));
    if (m_upgradePanel) m_upgradePanel->menuCloseCallback();
    if (m_dialog) m_dialog->menuCloseCallback();
    menuCloseCallback();
    CCGameCampainSence::enter(campaignId, CCGameCampainSence::Hard);
}

void GeneralSkillCardPanel::menuOneKeyBattleCallBack() {
    if (m_stages.empty()) return;
    m_next = m_answered = 0;
    m_oneKeyButton->setEnabled(false);
    G::battleDropedInfo.clear();
    await({S_2_C_BATTLE_DROPED_INFO}, &GeneralSkillCardPanel::updateGetBattleNum, EachTime);
    await({S_2_C_BATTLE_DROPED_STATE}, &GeneralSkillCardPanel::updateOneKeyBattleState, EachTime);
    await({S_2_C_BATTLE_FAILED}, &GeneralSkillCardPanel::refused, EachTime);
    schedule(&GeneralSkillCardPanel::attackNext, 1.5f);
    attackNext();
}
void GeneralSkillCardPanel::attackNext(float) {
    if (m_next == m_stages.size()) {
        unschedule(&GeneralSkillCardPanel::attackNext);
        return m_oneKeyButton->setEnabled(true);
    }
    const InstanceNpcInfo& stage = m_stages[m_next++];
    CCReourceManager::s_waitBattleTime = 0;
    send(Packet_C2S_RequestBattleHard_PVE{uint32_t(stage.campaignId), uint32_t(stage.armyId), true});
}
void GeneralSkillCardPanel::updateGetBattleNum() {
    for (const Packet_S2C_BattleDropedInfo& drop : std::exchange(G::battleDropedInfo, {}))
        if (drop.outcome == drop.Won) BattleGains::show(drop, false);
}
void GeneralSkillCardPanel::updateOneKeyBattleState() {
    using Outcome = Packet_S2C_Battle_Droped_State;
    const auto [armyId, state] = G::battleDropedState;
    const auto tellOf = [](const std::string& text, ccColor3B color) { toast(text, color, {400, 320}); };
    if (state == Outcome::CannotGoOn) {
        m_next = m_stages.size();
        return tellOf(game_str("skill.upgrade.text21"), Red);
    }
    // Armies of several campaigns can have this id. The server answers in order, so take the first one that has no
    // answer yet.
    size_t attacked = m_answered;
    while (attacked < m_next && m_stages[attacked].armyId != int(armyId)) ++attacked;
    if (attacked == m_next) return;  // no attack in `m_stages` is waiting for this answer
    m_answered = attacked + 1;
    const std::string& name = m_stages[attacked].campaignName;
    switch (state) {
        case Outcome::Won: return tellOf(name + game_str("skill.upgrade.text23"), {51, 204, 0});
        case Outcome::Lost: return tellOf(name + game_str("skill.upgrade.text22"), Red);
        case Outcome::Refused: return tellOf(name + game_str("skill.upgrade.text24"), Red);
    }
}
// Shows why the server has refused an attack. This doesn't end the series of attacks.
void GeneralSkillCardPanel::refused() {
    toast(game_str(numberedKey("battle.failed.text%d", G::battleFailed.reason)), Red, {400, 320});
}
