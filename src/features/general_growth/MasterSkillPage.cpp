#include "features/general_growth/MasterSkillPage.h"

#include "app/wholePercent.h"
#include "config/lookups/skills.h"
#include "net/messages/character.h"
#include "state/general_growth.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

struct CCMasterAttackDialog : MasterSkillPage {
    CCMasterAttackDialog() : MasterSkillPage(Attack) {}
};
struct CCMasterDefenseDialog : MasterSkillPage {
    CCMasterDefenseDialog() : MasterSkillPage(Defence) {}
};
struct CCMasterEconomicDialog : MasterSkillPage {
    CCMasterEconomicDialog() : MasterSkillPage(Economy) {}
};
struct CCMasterUniversalDialog : MasterSkillPage {
    CCMasterUniversalDialog() : MasterSkillPage(Universal) {}
};
static const DialogTab<CCMasterAttackDialog> NAMELESS{Tab::LordAttack};
static const DialogTab<CCMasterDefenseDialog> NAMELESS{Tab::LordDefence};
static const DialogTab<CCMasterEconomicDialog> NAMELESS{Tab::LordEconomy};
static const DialogTab<CCMasterUniversalDialog> NAMELESS{Tab::LordUniversal};

static constexpr uint32_t ResetPrice = 100;
static constexpr ccColor3B Apricot{255, 204, 102};

static CCSprite* stretched(CCSprite* sprite, CCSize size) {
    const CCSize own = sprite->getContentSize();
    if (own.width > 0 && own.height > 0) sprite->setScale(size.width / own.width, size.height / own.height);
    return sprite;
}

MasterSkillPage::MasterSkillPage(Branch branch) : m_table(CCDataTools::getMasterInfoById(branch)), m_branch(branch) {
    stretched(addSprite(this, "UI/a/a620.png", {410, 410}), {586, 46});
    if (!m_table) return;
    addLabel(this, m_table.text("name"), {410, 410}, Lime, 25);
    load();
}
void MasterSkillPage::load() {
    request(Packet_C2S_MasterLoadAllInfo(), {S_2_C_MASTER_LOAD_ALL_INFO}, &MasterSkillPage::loadMasterInfos, Quietly);
}
void MasterSkillPage::loadMasterInfos() {
    const auto& known = G::s_loadMasterInfo;
    const bool isOpen = int16_t(known.openBranches) >= (m_branch == Strategy ? 1 : int(m_branch));
    m_left = isOpen ? int16_t(known.pointsLeft[m_branch - 1u]) : 0;
    m_points.clear();
    for (const auto& skill : known.skills)
        if (skill.branch == m_branch) m_points.emplace(int16_t(skill.skillId), int16_t(skill.points));
    showSkills();
}
int MasterSkillPage::pointsIn(const CCXMLData& skill) const {
    const auto found = m_points.find(idOf(skill));
    return found == m_points.end() ? 0 : found->second;
}

// Layout

void MasterSkillPage::showSkills() {
    discard(m_panel);
    discard(m_menu);
    // The rows are on a node of their own. Otherwise they would be stretched together with the picture.
    m_panel = add(this, make<CCNode>(), {400 - 777 / 2.f, 210 - 305 / 2.f});
    stretched(addSprite(m_panel, "UI/a/a671.png", {}, BottomLeft), {777, 305});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 6);
    addLabel(m_panel, pointsLeftText(), {393, 320}, Green, 18);
    if (m_branch == Attack) addLabel(m_panel, game_str("master.system.text29"), {155, -15}, Green, 14);
    float y = 318;
    int spent = 0;
    for (const CCXMLData& skill : m_table.children("Skill")) {
        spent += pointsIn(skill);
        const auto picture = [&] {
            auto* place = make<CCNode>();
            place->setContentSize({47, 47});
            addPicture(place, "Image/Tech/" + skill.text("icon"), {.size = {47, 47}});
            return place;
        };
        auto* icon =
            make<CCMenuItemSprite>(picture(), picture(), Callback<CCObject*>([this, skill] { iconTouched(skill); }));
        add(m_menu, icon, {50, y + 2})->setTag(skill.number("ident"));
        addCell(skill.text("content"), {270, y - 58});
        if (addValues(skill, y) && m_left > 0)
            addTextBtn(m_menu, {-1, "c295", "", {700, y}}, [this, skill] { allocate(skill); });
        y -= 72;
    }
    CCMenuItem* resetButton =
        addTextBtn(m_menu, {-1, {"c69_1.png", "c69_2.png", "c68_3.png"}, "", {410, 30}, Apricot}, [this] {
            ask({this, &MasterSkillPage::reset}, 2048)
                ->setStr1(game_str("master.system.text4", ResetPrice, m_table.text("name")));
        });
    getTextBtnLabel(resetButton)->setString(game_str("master.system.text2", spent));
    resetButton->setEnabled(spent > 0);
    if (m_branch == Universal) {
        addOption(G::s_isSelectChildIdReset, "master.system.text12", 520);
        addOption(G::s_isSelectBosmReset, "master.system.text13", 630);
    }
    shown();
}
CCLabel* MasterSkillPage::addCell(const std::string& text, CCPoint at, ccColor3B color) {
    return addMultiLineLabel(m_panel, text, {300, 19}, at, color, AlignLeft, 18);
}
bool MasterSkillPage::addValues(const CCXMLData& skill, float y) {
    const int points = pointsIn(skill), most = skill.number("maxCount");
    const double effect = points * skill.decimal("unitEffect");
    const std::string text = m_branch == Economy     ? to_str(wholePercent(effect)) + "%"
                             : m_branch == Universal ? to_str(effect)
                                                     : to_str(points * skill.number("unitEffect"));
    addCell("+" + text, {525, y - 58});
    addCell(outOf(points, most), {730, y - 58});
    return points < most;
}
void MasterSkillPage::addOption(bool& option, const char* key, float x) {
    CCMenuItem* box = addTextBtn(m_menu, {-1, "c206", "", {x, 30}});
    addLabel(box, game_str(key), {box->getContentSize().width + 23, middle(box).y});
    CCSprite* mark = addSpriteFrame(box, "d471.png", middle(box));
    mark->setVisible(option);
    box->setCallback([&option, mark] { mark->setVisible(option = !option); });
}

// Spending points, and getting them back

void MasterSkillPage::allocate(const CCXMLData& skill) {
    constexpr int dearerFrom50 = 36, endsWithWarning = 40;  // skills of the branches `Attack` and `Universal`
    const int id = idOf(skill), points = pointsIn(skill);
    const int level = m_branch == Universal ? G::s_loadMasterExp.level : G::mainLevel();
    if (level < skill.number("levelLimit")) return refuse("master.system.text5", skill.text("levelLimit"));
    const int cost = m_branch == Attack && id == dearerFrom50 && points >= 50 ? 2 : 1;
    if (m_left < cost) return refuse("master.system.text27", cost);
    const auto spend = [this, id] {
        request(Packet_C2S_AllocMasterSkill{m_branch, uint16_t(id)}, {S_2_C_MASTER_ALLOC_SKILL},
                &MasterSkillPage::waitAddRes);
    };
    if (m_branch == Universal && id == endsWithWarning && points == 24)
        ask(spend, 2048)->setStr1(skill.text("desc"));
    else
        spend();
}
void MasterSkillPage::waitAddRes() {
    const int skillId = G::s_allocMasterSkill.skillId, points = G::s_allocMasterSkill.points,
              left = G::s_allocMasterSkill.pointsLeft;
    if (!m_table.child("Skill", [&](const CCXMLData& skill) { return idOf(skill) == skillId; })) return;
    m_points[skillId] = points;
    m_left = left;
    showSkills();
    send(Packet_C2S_MasterLoadOtherSkill());
    if (m_branch == Attack) send(Packet_C2S_MasterLoadAllInfo());
}

void MasterSkillPage::reset() {
    if (isAsking(S_2_C_MASTER_RESET_SKILL, S_2_C_MASTER_LOAD_ALL_INFO)) return;
    if (G::charInfo.gold < ResetPrice) return refuse("rider.label.goldNotEnough");
    const bool hasOptions = m_branch == Universal;
    const auto done = [this] {
        load();
        send(Packet_C2S_MasterLoadOtherSkill());
    };
    request(Packet_C2S_ResetMasterSkill{m_branch, hasOptions && G::s_isSelectChildIdReset,
                                        hasOptions && G::s_isSelectBosmReset},
            {S_2_C_MASTER_RESET_SKILL}, done, Quietly);
    // Updates the data for other screens, even if the player closes this page now.
    send(Packet_C2S_MasterLoadAllInfo());
}
