// The player's own strategies. At most one of them is active.
#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "features/general_growth/MasterSkillPage.h"
#include "state/general_growth.h"
#include "ui/Numbers.h"

using namespace Protocol;

class CCMasterStrategyDialog : public MasterSkillPage {
public:
    CCMasterStrategyDialog() : MasterSkillPage(Strategy) {
        if (m_table) addLabel(this, game_str("master.system.text24"), {130, 30}, Lime);
    }

private:
    int idOf(const CCXMLData& skill) const override { return skill.number("ident"); }
    std::string pointsLeftText() const override;
    bool addValues(const CCXMLData& skill, float y) override;
    void allocate(const CCXMLData& skill) override;
    void iconTouched(const CCXMLData& skill) override;
    void shown() override;

    Weak<CCSprite> m_chosenMark;
    uint32_t m_requested = 0;  // the strategy in the last request; 0 switches the active one off
};
static const DialogTab<CCMasterStrategyDialog> NAMELESS{Tab::LordStrategy};

std::string CCMasterStrategyDialog::pointsLeftText() const {
    constexpr int step = 50;  // the player gets a point every 50 levels
    return MasterSkillPage::pointsLeftText() + " " +
           game_str("master.system.text26", (G::s_loadMasterExp.level / step + 1) * step);
}
// A strategy with 0 points is already at step 1.
bool CCMasterStrategyDialog::addValues(const CCXMLData& skill, float y) {
    const auto steps = skill.children("LvlSkill");
    const CCXMLData step = skill.child("LvlSkill", "ident", pointsIn(skill) + 1);
    addMultiLineLabel(m_panel, CCDataTools::getSkillInfo(step.number("gSkillId")).text("tooltip"), {280, 40},
                      {400, y - 56}, White, AlignLeft, 14);
    const int opensAt = CCDataTools::getLimitLevelByIdentForMajestySkillCfg5(idOf(skill));
    if (G::s_loadMasterExp.level < opensAt) {
        addCell(game_str("master.system.text25", opensAt), {740, y - 58}, Red);
        addSpriteFrame(m_panel, "d1074.png", {730, y - 58});
        return false;
    }
    const int reached = step.number("ident", steps.empty() ? 1 : steps.back().number("ident"));
    addCell(outOf(reached, std::ssize(steps)), {740, y - 58});
    return reached < std::ssize(steps);
}
void CCMasterStrategyDialog::allocate(const CCXMLData& skill) {
    const CCXMLData next = skill.child("LvlSkill", "ident", pointsIn(skill) + 2);
    if (G::s_loadMasterExp.level < next.number("levelLimit"))
        return refuse("master.system.text28", next.text("levelLimit"));
    const int price = next.number("costPoint");
    if (price > m_left) return refuse("master.system.text27", price);
    request(Packet_C2S_MasterAllocTaolue{uint32_t(idOf(skill))}, {S_2_C_MASTER_ALLOC_SKILL}, [this] { waitAddRes(); });
    send(Packet_C2S_MasterLoadAllInfo());
}

void CCMasterStrategyDialog::iconTouched(const CCXMLData& skill) {
    MasterSkillPage::iconTouched(skill);
    const auto id = uint32_t(idOf(skill));
    // A tap on the active strategy switches it off. But if the player has just requested another one, he wants to keep
    // the active one.
    const bool keeps = isAsking(S_2_C_MASTER_SELECT_TAOLUE_SKILL) && m_requested != 0 && m_requested != id;
    m_requested = id == G::s_allocTaolvSkill.skillId && !keeps ? 0 : id;
    request(Packet_C2S_MasterSelectTaolueSkill{m_requested}, {S_2_C_MASTER_SELECT_TAOLUE_SKILL},
            &CCMasterStrategyDialog::shown, Quietly);
}
void CCMasterStrategyDialog::shown() {
    discard(m_chosenMark);
    const int active = int(G::s_allocTaolvSkill.skillId);
    if (CCNode* icon = active > 0 ? m_menu->getChildByTag(active) : nullptr)
        m_chosenMark = addSprite(icon, "UI/a/a873.png", middle(icon));
}
