/*
 * Draws the card of one child in one of three forms: a table of grades, the result of a new study,
 * or a comparison of the former and the new study. The constructor picks the form from the mode.
 * The comparison has to wait for a reply with the former talents, while the other forms draw at
 * once from the local data. In the comparison the two columns set `m_keepsFormer`, and
 * `chooseSkill` sends that choice and then moves the school on to the graduate page.
 */
#include "features/school/SchoolLayer.h"

#include "config/lookups/types.h"
#include "features/school/SchoolDialog.h"
#include "state/school.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;

SchoolLayer::SchoolLayer(SchoolDialog& school, uint32_t index, Mode mode)
    : Widgets(0, 2), m_school(school), m_index(index) {
    CCSprite* panel = Harem::addSidePanel(this);
    m_card = addSized(panel, "UI/a/a479.png", {469, 288}, Harem::addBackdrop(panel)->getPosition(), Middle, 2);
    // The child's own record lacks the former talents, so the columns are added when the reply has
    // arrived. Until then the card stays empty.
    if (mode == Comparison)
        request(Packet_C2S_GeneralSchoolChildOldInfo{index}, {S_2_C_GENERAL_SCHOOL_CHILD_OLD_INFO},
                &SchoolLayer::addComparison, Quietly);
    else if (mode == Result)
        addResult();
    else
        addGrades(mode == Faceless);
}

void SchoolLayer::addGrades(bool offersPortrait) {
    using namespace CCDataTools;
    static constexpr Caption captions[] = {{"wifeandson.name", {25, 195}},
                                           {"wifeandson.sexy", {170, 195}},
                                           {"wifeandson.skill", {25, 155}},
                                           {"wifeandson.job", {170, 155}},
                                           {"wifeandson.shuxing", {35, 110}},
                                           {"wifeandson.shuxingbase", {120, 110}},
                                           {"wifeandson.shuxingincrease", {230, 110}}};
    const School::Child& child = School::child(m_index);
    CCSprite* table = addSpriteFrame(m_card, "d854.png", middle(m_card) + CCPoint{60, 0}, Middle, 2);
    School::addFramedPortrait(m_card, child, {80, 210}, false);
    addCaptions(table, captions);
    addLabel(table, child.name.str(), {97, 195});
    addLabel(table, School::sexOf(child), {250, 195});
    addLabel(table, School::hobbyOf(child), {97, 155});
    addLabel(table, School::temperOf(child), {250, 155});
    // One height for each row of talents. `y` moves on in the last label of a row, so `talentsOf`
    // must not yield more than three talents.
    const float heights[] = {77, 48, 15}, *y = heights;
    for (const School::Talent& talent : School::talentsOf(child)) {
        // The text and the color both come from the same rounded number, so they can't disagree
        // near the border between two grades.
        const int value = School::whole(talent.value);
        const float growth = School::tenths(talent.growth);
        addLabel(table, game_str(talent.key), {35, *y});
        addLabel(table, getBaseByValue(value), {120, *y}, getColorCCC3(getBaseValueColor(value)));
        addLabel(table, getIncreaseByValue(growth), {230, *y++}, getColorCCC3(getIncreaseValueColor(growth)));
    }
    if (offersPortrait)
        addTextBtn(add(table, make<MyMenu>(), {}, 10),
                   Harem::button("c47", "wifeandson.choosePre", {middle(table).x - 220, 60}),
                   [this] { m_school.choosePortrait(m_index); });
}

void SchoolLayer::addResult() {
    const School::Child& child = School::child(m_index);
    addSpriteFrame(m_card, "d853.png", middle(m_card), Middle, 2);
    School::addFramedPortrait(m_card, child, {110, 210}, false);
    School::addTalentTable(*this, m_card, child, {43, 35});
    addLabel(m_card, School::skillName(child.skillId), {350, 49});
}

void SchoolLayer::addComparison() {
    CCMenu* studies = add(m_card, make<MyRadioMenu>(), middle(m_card), 200);
    // The confirm button has a menu of its own. In the radio menu it would act as a third choice
    // beside the two studies.
    addTextBtn(add(m_card, make<MyMenu>(), middle(m_card), 200),
               Harem::button("c47", "dialog.dynamic.text2", {0, -140}), [this] { chooseSkill(); });
    addStudy(studies, true);
    addStudy(studies, false);
}
void SchoolLayer::addStudy(CCMenu* menu, bool isFormer) {
    const School::Child& child = School::child(m_index);
    const Callback<CCObject*> select = [this, isFormer] { m_keepsFormer = isFormer; };
    // The column is the button and also the parent of its labels, so a tap anywhere on it selects
    // the study.
    CCNode* column =
        add(menu, make<CCMenuItemSprite>(makeSprite("UI/a/a482_1.png"), makeSprite("UI/a/a482_2.png"), select),
            {isFormer ? -100.f : 100.f, 0}, 10);
    addLabel(column, game_str(isFormer ? "wifeandson.oldstudy" : "wifeandson.newstudy"),
             {middle(column).x, column->getContentSize().height - 15});
    float y = 190;
    // The former talents come from the reply that the constructor has requested. The former
    // occupation and skill further down are part of the child's own record.
    for (const School::Talent& talent :
         isFormer ? School::talentsOf(G::generalSchoolChildOldInfo) : School::talentsOf(child)) {
        // `y` is still 190 on the first pass and then falls to 160, 130 and 100. So the first
        // talent of the former study is shown with tenths, and the other values as whole numbers.
        const bool hasTenths = isFormer && y == 190;
        addLabel(column, game_str(talent.key), {50, y -= 30});
        addLabel(column, hasTenths ? to_str(School::tenths(talent.value)) : to_str(School::whole(talent.value)),
                 {110, y});
        addLabel(column, to_str(School::tenths(talent.growth)), {160, y});
    }
    addLabel(column, game_str("general.info.label6"), {50, 70});
    addLabel(column, School::occupationName(isFormer ? child.formerOccupationType : child.occupationType), {130, 70},
             Yellow);
    addLabel(column, game_str("general.info.label7"), {50, 40});
    addLabel(column, School::skillName(isFormer ? child.formerSkillId : child.skillId), {130, 40}, Yellow);
}

void SchoolLayer::chooseSkill() {
    // An empty `m_keepsFormer` means that the player hasn't tapped a column yet. It differs from
    // false, which stands for the new study.
    if (!m_keepsFormer) return refuse("wifeandson.chooseskill");
    // Keeps the choice as it was when the request was sent. The player can still tap the other
    // column before the reply arrives.
    const bool keepsFormer = *m_keepsFormer;
    request(Packet_C2S_GeneralSchoolMakeGeneral{m_index, keepsFormer}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO},
            [this, keepsFormer] {
                const School::Child& child = School::child(m_index);
                if (child.stage < School::Graduated) return;  // the server has refused
                // Writes the kept skill into the local data of the general before the graduate
                // page opens. Otherwise that data could still name the other study's skill.
                CCDataTools::getGeneralInfo(int(child.generalId))
                    .overwrite("skillId", to_str(keepsFormer ? child.formerSkillId : child.skillId));
                m_school.showGraduate(m_index);
            });
    // Doesn't wait for the reply above, so it also happens if the player leaves the school before
    // the reply.
    School::reloadGenerals();
}
