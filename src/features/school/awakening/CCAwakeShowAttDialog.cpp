/*
 * Lets the player give a child its new skill at the end of the awakening. The page shows the
 * child's talents and a link that opens a window with the possible skills. A confirmed skill is
 * checked against the other children and then goes to `learn`, which asks the server. When the
 * server agrees, the window plays an effect and the school picks the child's next page. The skills
 * come from `Awakening::info()`, which the constructor empties, so an empty list means that they
 * haven't arrived yet.
 */
#include "features/school/awakening/CCAwakeShowAttDialog.h"

#include "features/school/awakening/Awakening.h"
#include "features/school/SchoolDialog.h"
#include "net/messages/generals.h"
#include "net/messages/recruiting.h"
#include "state/school.h"
#include "ui/CCOKDialog.h"
#include "ui/CNoTouchProgress.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;

// A child can't learn a skill that another child already has. Two skills, the `twins`, count as one here. Returns the
// other child's skill if it rules out `skillId`, otherwise 0.
static uint32_t rivalOfSkill(uint32_t index, uint32_t skillId) {
    const auto isHeld = [index](uint32_t id) {
        for (uint32_t other = 0; School::exists(other); ++other) {
            const School::Child& child = School::child(other);
            // Up to Trained the former skill counts, and from Trained on the new one. At Trained
            // itself both count, because the player hasn't decided yet which study to keep.
            if (other != index && ((child.stage <= School::Trained && child.formerSkillId == id) ||
                                   (child.stage >= School::Trained && child.skillId == id)))
                return true;
        }
        return false;
    };
    constexpr uint32_t twins[] = {242, 382};  // these skills count as the same
    // Returns the twin that is really held, so that the refusal can name it. If another child has
    // 242 and this one wants 382, the result is 242.
    if (std::ranges::count(twins, skillId)) return isHeld(twins[0]) ? twins[0] : isHeld(twins[1]) ? twins[1] : 0;
    return isHeld(skillId) ? skillId : 0;
}

// The window with the skills. It stays open after the player has confirmed a skill, until
// `celebrate` removes it or the player closes it. The server may refuse, and then another skill
// can be selected.
class CCAwakeSkillListBack : public Dialog {
public:
    CCAwakeSkillListBack(uint32_t index, Callback<uint32_t> learn)
        : m_index(index),
          m_learn(std::move(learn)),
          m_panel(addSized(this, "UI/a/a677.png", {410, 302}, {520, 250}, Middle, 1)) {
        addLabel(m_panel, game_str("wifeandson.awaken.text38"), {205, 290}, Sand, 20);
        const auto& skills = Awakening::info().skillIds;
        // Three skills stand in a row of 40. Seven skills need 3 rows and a height of 120. Six
        // also get 120, which leaves one row spare.
        Harem::List* list = Harem::addList(this, {344, 165, 350, 200}, float(40 * (skills.size() / 3 + 1)), 10);
        // Skill 4 stands in the second column of the second row, at {519, 303}.
        for (size_t i = 0; i < skills.size(); ++i)
            Awakening::addSkill(list, skills[i], {float(399 + 120 * (i % 3)), 343 - float(40 * (i / 3))},
                                [this, id = skills[i]] { m_skillId = uint32_t(id); });
        CCMenu* menu = add(m_panel, make<MyMenuNotPass>(), {}, 1);
        // Does nothing while `m_skillId` is 0, which means that no skill is selected. The question
        // keeps its own copy of the id, so the skill that it names is also the one that is
        // learned.
        addTextBtn(menu, Awakening::button({"c47", 3}, "wifeandson.awaken.text39", {100, 28}), [this] {
            if (m_skillId)
                ask([this, id = m_skillId] { choose(id); }, 60)
                    ->setStr1(game_str("wifeandson.awaken.text41", School::skillName(m_skillId)));
        });
        addTextBtn(menu, Awakening::button({"c47", 3}, "wifeandson.awaken.text40", {300, 28}),
                   [this] { menuCloseCallback(); });
    }
    // Blocks touches while the effect plays. The blocker is a child of this window and disappears
    // with it. `then` runs before the window removes itself.
    void celebrate(Callback<> then) {
        addChild(make<CNoTouchProgressExt>());
        School::play(m_panel, Awakening::SecondSheet, "QT130_00", 13, {100, 200}, [this, then] {
            then();
            removeFromParent();
        });
    }

private:
    void choose(uint32_t skillId) {
        // The check comes before the request, so a skill that is ruled out never reaches the
        // server from here.
        if (const uint32_t rival = rivalOfSkill(m_index, skillId))
            return refuse("wifeandson.awaken.text42", School::skillName(rival), School::skillName(skillId));
        m_learn(skillId);
    }

    const SheetInUse m_effects{Awakening::SecondSheet};
    const uint32_t m_index;
    const Callback<uint32_t> m_learn;
    CCSprite* const m_panel;
    uint32_t m_skillId = 0;
};

CCAwakeShowAttDialog::CCAwakeShowAttDialog(SchoolDialog& school, uint32_t index) : m_school(school), m_index(index) {
    const School::Child& child = School::child(index);
    CCSprite* panel = addSized(this, "UI/a/a475.png", {526, 357}, {520, 250}, Middle, 1);
    addSized(panel, "UI/a/a479.png", {469, 288}, middle(panel));
    CCSprite* table = addSpriteFrame(panel, "d853.png", middle(panel));
    School::addFramedPortrait(table, child, {65, 180}, false);
    School::addTalentTable(*this, table, child, {});
    CCMenuItem* link =
        addLabelBtn(add(panel, make<MyMenu>(), {}, 10), 0, game_str("wifeandson.awaken.text37"), {325, 75}, Green);
    link->setAnchorPoint(BottomLeft);
    link->setCallback([this] { showSkillInfo(); });
    G::generalSchoolAwakeInfo.skillIds.clear();  // these skills may belong to another child
    request(Packet_C2S_GeneralSchoolAwakeInfo{child.childNo, 0}, {S_2_C_GENERAL_SCHOOL_AWAKE_INFO});
}

void CCAwakeShowAttDialog::showSkillInfo() {
    const auto open = [this] {
        // The window belongs to the scene and not to this page, and the player can close it at any
        // time. That is why `m_skills` is a weak pointer.
        m_skills =
            addToScene(make<CCAwakeSkillListBack>(m_index, Callback<uint32_t>(this, &CCAwakeShowAttDialog::learn)), 56);
    };
    // The link may be tapped before the constructor's request is answered. In that case ask again
    // and open the window with the reply.
    if (!Awakening::info().skillIds.empty()) return open();
    request(Packet_C2S_GeneralSchoolAwakeInfo{School::child(m_index).childNo, 0}, {S_2_C_GENERAL_SCHOOL_AWAKE_INFO},
            open);
}
// Gives the child a new skill. Also requests the generals and formations at once. Otherwise they would be outdated if
// the player closes the school before the reply.
void CCAwakeShowAttDialog::learn(uint32_t skillId) {
    request(Packet_C2S_GeneralSchoolAwakeSkillChoose{m_index, skillId}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO},
            [this, skillId] {
                if (School::child(m_index).skillId != skillId) return;  // the server has refused
                // Holds the school and the index, not this page. It may run after the effect, when
                // the page may already have been replaced.
                const auto goOn = [&school = m_school, index = m_index] { school.chooseChildSoon(index); };
                // If the player has closed the window before the reply, go on without the effect.
                m_skills ? m_skills->celebrate(goOn) : goOn();
            });
    School::reloadGenerals();
    send(Packet_C2S_GetRecruitGeneral_Ids());
    send(Packet_C2S_AllFormationInfo());
}
