#include "features/general_training/GeneralSkillUpgradePanel.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "engine/CCAction.h"
#include "features/general_training/GeneralSkillCardPanel.h"
#include "state/general_training.h"
#include "state/generals.h"
#include "state/ownGeneral.h"
#include "ui/CCDialogBase1.h"
#include "ui/CheckBox.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const Opens<GeneralSkillUpgradePanel> NAMELESS{
    [] { addToScene(make<GeneralSkillUpgradePanel>(1, nullptr), 100); }};
static constexpr int TopLevel = 100, CommonCard = 17;

static int getCardNumExt(int cardId) {
    const auto& cards = G::s_skillCardInfo.cards;
    const auto found = std::ranges::find(cards, cardId, &Packet_S2C_SkillCardInfo::Card::id);
    return found == cards.end() ? 0 : found->count;
}

GeneralSkillUpgradePanel::GeneralSkillUpgradePanel(uint32_t generalId, CCDialogBase1* opener)
    : m_generalId(generalId), m_opener(opener) {
    if (auto* general = ownGeneral(generalId)) m_skillId = int(general->skillId);
    const CCXMLData upgrade = CCDataTools::getSkillUpgradeInfoBySkillId(m_skillId);
    if (!upgrade || !CCDataTools::getSkillInfo(m_skillId)) {
        runAction(Do::remove());
        return;
    }
    dimScreen();
    CCSprite* back = addSprite(this, "UI/a/a719.png", {400, 240});
    const CCSize size = back->getContentSize();
    const auto addText = [&](const std::string& text, float y, float width, ccColor3B color, float fontSize) {
        return addMultiLineLabel(back, text, {width, 0}, {30, y}, color, AlignLeft, fontSize, LeftMiddle);
    };
    m_titleLabel = addLabel(back, "", {size.width / 2, size.height - 10}, Sand, 18);
    m_levelLabel = addText("", 380, 400, White, 20);
    m_textLabel = addText("", 350, 400, White, 20);
    addText(game_str("skill.upgrade.text16"), 320, 400, White, 20);
    addText(CCDataTools::getTotalDesExt(upgrade, 1), 300, 500, {248, 253, 0}, 14);
    addText(game_str("skill.upgrade.text17"), 280, 400, White, 20);
    addText(CCDataTools::getTotalDesExt(upgrade, 10), 260, 500, {254, 100, 30}, 14);

    auto* menu = add(back, make<MyMenuNotPass>(), {}, 2);
    m_cardId = upgrade.number("type");
    CCSprite* area = add(back, CCReourceManager::spriteWithFile("UI/a/a720.png"), {245, 145});
    addLabel(area, game_str("skill.upgrade.text4"), {30, 150}, White, AlignLeft, 20);
    if (const CCXMLData card = CCDataTools::getSkillCardInfoById(m_cardId)) addCards(area, menu, card);
    addLabel(back, game_str("skill.upgrade.text14"), {50, 70}, Red, AlignLeft);
    addTextBtn(menu, {Close, "c48", "skill.upgrade.text6", {size.width / 2, 30}, {255, 247, 28}, 20});
    addTextBtn(menu, {Upgrade, {"c47", 3}, "skill.upgrade.text5", {395, 135}, {255, 247, 28}, 20});
    updateSkillDesInfoExt();
    // These messages report new numbers of cards, and the new level of a skill.
    for (const uint32_t news : {S_2_C_SKILL_CARD_INFO, S_2_C_GENERAL_SKILL_LEVEL_UP})
        await({news}, &GeneralSkillUpgradePanel::updateSkillDesInfoExt, EachTime);
}
void GeneralSkillUpgradePanel::addCards(CCNode* area, CCMenu* menu, const CCXMLData& card) {
    const auto addKind = [&](int tag, const std::string& name, float y) {
        CCMenuItem* box = addCheckBox(*this, menu, {tag, {"c206_1.png", "c206_1.png"}, "", {50, y}});
        box->setScale(0.7f);
        addLabel(area, name, {70, y - 55}, Sand, AlignLeft, 18);
        return Cards{box, addLabelBtn(menu, ShowCampaigns, "0/0", {290, y}, Green, 20)};
    };
    m_own = addKind(OwnCards, card.text("name"), 155);
    m_common = addKind(CommonCards, game_str("skill.upgrade.text15"), 115);
    tick(m_own.box, true);
}

void GeneralSkillUpgradePanel::updateSkillDesInfoExt() {
    // While the game loads the generals again, this general is missing. Until he arrives, keep the old level.
    if (const auto* general = ownGeneral(m_generalId)) m_level = general->skillLevel;
    m_titleLabel->setString(
        game_str("skill.upgrade.text1", CCDataTools::getSkillInfo(m_skillId).text("name"), m_level));
    m_levelLabel->setString(game_str("skill.upgrade.text2", m_level));
    m_textLabel->setString(CCDataTools::getTotalDes(CCDataTools::getSkillUpgradeInfoBySkillId(m_skillId), m_level));
    const auto showCount = [this](const Cards& cards, int cardId) {
        if (!cards.count) return;
        const int cost = CCDataTools::getSkillUpgradeCostByLvl(m_level + 1);
        auto* label = static_cast<CCLabel*>(cards.count->getLabel());
        label->setString(m_level >= TopLevel ? "-/-" : to_str(getCardNumExt(cardId)) + "/" + to_str(cost));
        cards.count->setContentSize(label->getContentSize());
    };
    showCount(m_own, m_cardId);
    showCount(m_common, CommonCard);
}

void GeneralSkillUpgradePanel::OnClick(int tag) {
    switch (tag) {
        case Close: return menuCloseCallback();
        case Upgrade: return menuUpGradeCallBack();
        case ShowCampaigns: return menuShowCampaignCallBack();
    }
    tick(m_own.box, tag == OwnCards);
    tick(m_common.box, tag == CommonCards);
}
void GeneralSkillUpgradePanel::menuUpGradeCallBack() {
    if (isAsking(S_2_C_GENERAL_SKILL_LEVEL_UP)) return;  // a second request would pay for the next level, too
    if (m_level >= TopLevel) return refuse("skill.upgrade.text9");
    const bool isCommon = m_common.box && isTicked(m_common.box);
    const int held = !m_own.box ? 0 : getCardNumExt(isCommon ? CommonCard : m_cardId);
    if (held < CCDataTools::getSkillUpgradeCostByLvl(m_level + 1)) return menuShowCampaignCallBack();
    request(
        Packet_C2S_GeneralSkillLevelUp{m_generalId, isCommon}, {S_2_C_GENERAL_SKILL_LEVEL_UP, S_2_C_SKILL_CARD_INFO},
        [] { toast(game_str("skill.upgrade.text11")); }, Quietly);
}
void GeneralSkillUpgradePanel::menuShowCampaignCallBack() {
    addToScene(make<GeneralSkillCardPanel>(m_skillId, m_opener.get(), this), 100);
}
