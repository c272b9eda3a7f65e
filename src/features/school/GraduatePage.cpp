/*
 * Shows the final data of a child and offers paid ways to continue. The constructor lays out the
 * table, the portrait and the buttons. The buttons for a new study share `askToStudyAnew`, which
 * checks the child, asks for confirmation and then starts the study, while `awakenCallBack`
 * follows the same pattern with its own messages. The price is a function in both, so it is worked
 * out again when the player agrees.
 */
#include "features/school/GraduatePage.h"

#include "config/lookups/skills.h"
#include "config/lookups/types.h"
#include "features/school/SchoolDialog.h"
#include "net/messages/items.h"
#include "ui/AutoRun.h"
#include "ui/CCOKDialog.h"
#include "ui/NumberTexts.h"

using namespace Protocol;

GraduatePage::GraduatePage(SchoolDialog& school, uint32_t index) : ChildPage(school, index) {
    CCSprite* frame = clear();
    using namespace CCDataTools;
    constexpr ccColor3B pale{244, 244, 146};
    const School::Child& grown = child();
    CCSprite* panel = addSprite(frame, "UI/a/a479.png", {309, 225}, Middle, 2);
    CCSprite* table = addSpriteFrame(panel, "d853.png", middle(panel), Middle, 2);
    const auto addFact = [&](const char* key, float y, const std::string& value) {
        addLabel(table, game_str(key), {22, y}, pale);
        addLabel(table, value, {100, y}, {0, 255, 6});
    };
    addFact("wifeandson.name", 108, grown.name.str());
    addFact("wifeandson.sexy", 77, School::sexOf(grown));
    addFact("wifeandson.job", 46, School::temperOf(grown));
    addFact("wifeandson.skill", 15, School::hobbyOf(grown));

    // The six captions stand at y = 200, 163, 126, 89, 52 and 15. The values below are placed by
    // hand to match: the three talents from 163 to 89, the skill at 52 and the occupation at 15.
    // Move them together.
    for (int row = 0; row < 6; ++row)
        addLabel(table, game_str(numberedKey("wifeandson.shuxing%d", row + 1)), {190, float(200 - 37 * row)}, pale);
    addLabel(table, game_str("wifeandson.shuxing7"), {270, 200}, pale);
    addLabel(table, game_str("wifeandson.shuxing8"), {343, 200}, pale);
    float y = 163;
    for (const School::Talent& talent : School::talentsOf(grown)) {
        addLabel(table, to_str(School::whole(talent.value)), {270, y});
        addLabel(table, withDecimals(talent.growth, 2), {343, y});
        y -= 37;
    }
    // Kept in a field because `addTipAt` compares the finger with its position.
    m_skill = addLabel(table, School::skillName(grown.skillId), {308, 52});
    // Without a row for the occupation, the place beside the last caption stays empty.
    if (const CCXMLData job = getOccupationInfo(int(grown.occupationType))) {
        const auto soldiers = [&](const char* which) { return getSoldierInfo(job.number(which)).text("name"); };
        addLabel(table, job.text("name") + "(" + soldiers("soldierId1") + "," + soldiers("soldierId2") + ")",
                 {308, 15});
    }

    const bool isAwakened = grown.stage == School::Awakened;
    CCSprite* portrait = School::addFramedPortrait(panel, grown, {120, 213}, true);
    CCSprite* plate = addSprite(portrait, "UI/a/a810.png", {middle(portrait).x, 0}, Middle, 1);
    addLabel(plate, game_str(isAwakened ? "wifeandson.out111" : "wifeandson.out"), middle(plate), Green);

    const float x = middle(m_background).x;
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.restudyAttr", {x - 160, 35}), [this] {
        askToStudyAnew(Rebuild::Occupation, "wifeandson.restudyAttrtips2_1", "wifeandson.can.not.restudyAttr",
                       Discount::OccupationRepeat, 2000);
    });
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.restudySkill", {x - 50, 35}), [this] {
        askToStudyAnew(Rebuild::Skill, "wifeandson.restudySkilltips2_1", "wifeandson.can.not.restudySkill",
                       Discount::SkillRepeat, 500);
    });
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.restudy", {x + 60, 35}), [this] {
        askToStudyAnew(Rebuild::Whole, "wifeandson.restudytips2_1", "wifeandson.can.not.restudy",
                       Discount::SchoolRepeat, 50);
    });
    // Below main level 150, the button is absent rather than disabled.
    if (G::mainLevel() >= 150)
        addTextBtn(m_menu,
                   Harem::button({"c47", 3}, isAwakened ? "wifeandson.reawaken" : "wifeandson.awaken", {x + 170, 35}),
                   [this] { awakenCallBack(); });
}
CCNode* GraduatePage::addTipAt(CCPoint finger) {
    const int id = int(child().skillId);
    const CCXMLData skill = CCDataTools::getSkillInfo(id);
    // The rectangle is measured from the label's own corner and has a fixed size, so the area that
    // reacts doesn't depend on the length of the skill's name.
    if (!skill || !CCRect{0, 0, 200, 30}.contains(m_skill->convertToNodeSpace(finger))) return nullptr;
    const std::string text = CCDataTools::getSkillTotalDesByIdAndLvl(id, 0, skill.text("tooltip"));
    CCNode* tip = add(this, make<CCNode>(), {245, 250}, 1000);
    CCSprite* plate = addSpriteFrame(tip, "d679.png", {}, LeftMiddle);
    // An extra label measures the text on a single line. The limit matches the 500 at which the
    // visible label wraps: a text 300 wide gets a plate of 310, one of 700 a plate of 510. The
    // lower limit of 1 in the next line prevents a division by zero if the plate has no size.
    const float width = std::min(make<CCLabel>(text, 15.f)->getContentSize().width, 500.f);
    plate->setScaleX((width + 10) / std::max(plate->getContentSize().width, 1.f));
    addMultiLineLabel(tip, text, {500, 0}, {}, Straw, AlignLeft, 15, LeftMiddle);
    return tip;
}

// Repeating the study, and awakening the child

bool GraduatePage::refusesFurtherStudy() const {
    // Tells the player the reason itself, so callers just return.
    if (child().farewellState == -1) refuse("wifeandson.saybyebye.error2");
    return child().farewellState == -1;
}
// Checks the cheap obstacles before asking: a child that has said farewell, then a general that
// still has items, for which `refusal` is the text. The question shows the discounted price, and
// agreeing checks it again before anything changes.
void GraduatePage::askToStudyAnew(Rebuild::Kind kind, const char* question, const char* refusal, Discount discount,
                                  int64_t fullPrice) {
    if (refusesFurtherStudy()) return;
    if (!G::getGeneralItems(child().generalId).empty()) return tell(game_str(refusal), OneLine, 100);
    // Captures copies, because the dialog calls it after this method has returned.
    const auto gold = [=] { return School::price(discount, fullPrice); };
    ask([this, kind, gold] {
        if (AutoRun::training.refusesPrice(gold())) return;
        // Remembers the present occupation and skill before the study starts. The series list of
        // `ChooseTeacherBefore` compares `formerSkillId` with `skillId` to see whether the child
        // kept its skill. A whole repeat leaves the former values alone.
        if (kind != Rebuild::Whole) {
            change(&School::Child::formerOccupationType, child().occupationType);
            change(&School::Child::formerSkillId, child().skillId);
        }
        studyAnew(kind);
        if (kind == Rebuild::Whole) send(Packet_C2S_EquipmentLoadAll());
    })
        ->setStr1(game_str(question, child().name.str(), gold()))
        ->whilePriced(gold, [=, this] { askToStudyAnew(kind, question, refusal, discount, fullPrice); });
}
void GraduatePage::awakenCallBack() {
    if (refusesFurtherStudy()) return;
    const bool isAgain = child().stage == School::Awakened;
    // The first awakening costs 0 gold, and each further one 100 before discounts.
    const auto gold = [isAgain] { return isAgain ? School::price(Discount::Awakening, 100) : 0; };
    ask([this, gold, isAgain] {
        if (AutoRun::training.refusesPrice(gold())) return;
        if (!isAgain) {
            // The reply to a first awakening isn't the list of children, so the stage is changed
            // here. This must happen before `chooseChild`, which should find the child in its new
            // stage.
            request(Packet_C2S_GeneralSchoolAwakeInfo{m_index, 0}, {S_2_C_GENERAL_SCHOOL_AWAKE_INFO}, [this] {
                change(&School::Child::stage, School::Awakening);
                m_school.chooseChild(m_index);
            });
            whenLost(S_2_C_GENERAL_SCHOOL_AWAKE_INFO, &GraduatePage::giveUp);
        } else {
            // Repeating waits for the children's data itself, so no stage is set by hand.
            request(Rebuild{m_index, Rebuild::Awakening}, {S_2_C_GENERAL_SCHOOL_CHILDREN_INFO},
                    [this] { m_school.chooseChild(m_index); });
            whenLost(S_2_C_GENERAL_SCHOOL_CHILDREN_INFO, &GraduatePage::giveUp);
        }
    })
        ->setStr1(game_str(isAgain ? "wifeandson.restudytips.awake2" : "wifeandson.restudytips.awake1",
                           child().name.str(), gold()))
        ->whilePriced(gold, {this, &GraduatePage::awakenCallBack});
}
