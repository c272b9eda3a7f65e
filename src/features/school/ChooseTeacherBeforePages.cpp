/*
 * Builds the page from the child's record. `init` resets the state, adds the card and then either
 * the teacher button or the training controls. What these offer depends on the stage: a learning
 * child gets the server's hobby projects, while a specializing child picks one of the main series
 * and then a detail series within it. Every list goes through `clearChoices` and `addChoice`, so
 * one menu and one vector serve all of them, and `m_chosenItem` changes its meaning with the list.
 */
#include "engine/liesOn.h"
#include "features/school/ChooseTeacherBefore.h"
#include "state/EffectType.h"
#include "state/school.h"
#include "ui/CheckBox.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"
#include "ui/NumberTexts.h"

// Lists the skills that a training series teaches.
class ShowTrainSkillLayer : public CCLayer, public Widgets {
public:
    explicit ShowTrainSkillLayer(int seriesId) {
        CCSprite* plate = addSprite(this, "UI/a/a199.png", {});
        plate->setScale(0.6f);
        plate->setOpacity(180);
        addMultiLineLabel(this, game_str("wifeandson.trainskill.text1", CCDataTools::getDetailSeriesNameById(seriesId)),
                          {140, 40}, {0, 80}, White, AlignCentre, 14);
        const auto skills = CCDataTools::getTrainSkill(G::charInfo.country, seriesId);
        // Up to eight skills form one column at x = 0. With more, `left` is -20 and the columns
        // stand at -20 and 20: skill 9 has i = 8, so x = -20 + 40 * 1 = 20, and y starts again at
        // 40.
        const int left = skills.size() > 8 ? -20 : 0;
        for (int i = 0; i < int(skills.size()); ++i) {
            const CCXMLData row = skills[size_t(i)];
            addLabel(this, School::skillName(uint32_t(row.number("skillId"))),
                     {float(left - 2 * left * (i / 8)), float(40 - 18 * (i % 8))},
                     row.number("limitCareer") > 0 ? Sand : Green, 14);
        }
    }
};

// Can run repeatedly on the same page, so it forgets the items and the selection of the earlier
// content. `m_blessBox` stays null unless the training page of a learning child creates it.
void ChooseTeacherBefore::init(bool hasTeacher) {
    CCSprite* frame = clear();
    m_chosenItem = -1;
    m_onDetailPage = false;
    m_choices.clear();
    m_blessBox = nullptr;
    // Set this before `addCard`, which reads it to choose the format of the percentage.
    m_hasTeacher = hasTeacher;
    addCard(frame, hasTeacher ? 130 : 20);
    if (hasTeacher) return addTrainingPage();
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.chooseteacher", {middle(m_background).x, 100}),
               [this] { chooseTeacher(); });
}

void ChooseTeacherBefore::addCard(CCSprite* frame, float rise) {
    m_mainPanel = addSprite(frame, "UI/a/a483.png", middle(frame) + CCPoint{0, rise}, Middle, 2);
    School::addFramedPortrait(m_mainPanel, child(), {64, 52}, true);
    const auto addFact = [this](const char* key, CCPoint at, const std::string& value) {
        addLabel(m_mainPanel, game_str(key), at);
        addLabel(m_mainPanel, value, at + CCPoint{75, 0});
    };
    addFact("wifeandson.name", {165, 91}, child().name.str());
    addFact("wifeandson.sexy", {322, 91}, School::sexOf(child()));
    addFact("wifeandson.job", {165, 56}, School::temperOf(child()));
    addFact("wifeandson.skill", {322, 56}, School::hobbyOf(child()));

    CCSprite* bar = addSpriteFrame(m_mainPanel, "b31.png", {300, 20}, Middle, 2);
    m_progressFill = addSpriteFrame(bar, "b32.png", {26, 3}, BottomLeft, 2);
    m_percent = addLabel(bar, "", middle(bar));
    const uint32_t stage = child().stage;
    const bool isPupil = stage == School::Learning || stage == School::Specializing;
    // The limit is applied while the number is still unsigned, so a huge value can't turn negative
    // in the conversion to int.
    const int done = int(std::min<uint32_t>(child().progress, School::AllLessons));
    // In the second stage, `progress` counts from 0 again, so the 120 lessons of the first are
    // added: 30 gives 150.
    m_lessons = !isPupil ? 0 : stage == School::Learning ? done : done + School::Lessons;
    // Integer division cuts off instead of rounding. 50 lessons give 500000 / 168 = 2976
    // hundredths, which a learning child without a teacher sees as 29%. With a teacher, the same
    // child sees two decimals.
    const int hundredths = m_lessons * 10000 / School::AllLessons;
    showProgress(!isPupil                    ? ""
                 : m_hasTeacher              ? withDecimals(100.0 * m_lessons / School::AllLessons, 2) + "%"
                 : stage == School::Learning ? to_str(hundredths / 100) + "%"
                                             : to_str(hundredths / 100.0) + "%");
}
void ChooseTeacherBefore::showProgress(const std::string& percent) {
    // The sum of both stages can exceed 168, as `progress` alone may reach that number. The limit
    // of 1 keeps the fill from growing beyond its full width.
    m_progressFill->setScaleX(std::min(1.f, float(m_lessons) / School::AllLessons));
    m_percent->setString(percent);
}

// Lessons

void ChooseTeacherBefore::addTrainingPage() {
    using Harem::button;
    addLabel(m_background, game_str("wifeandson.todaytraintimes"), {0, -50}, Green);
    keepText(addLabel(m_background, "", {90, -50}, Green), [] {
        // Signed, so that 33 lessons today give -3, which the next line shows as 0.
        const int64_t left = School::FreeLessons - int64_t(G::generalSchoolProjectInfo.trainedToday);
        return outOf(std::max<int64_t>(left, 0), School::FreeLessons);
    });
    // Must exist before `backpage` or `showProjects` runs below, because both empty it first.
    m_projectMenu = add(m_background, make<MyRadioMenu>(), {}, 10);
    addTextBtn(m_menu, button("c47", "wifeandson.gotrain", {70, 30}), [this] { toTrain(); });
    addTextBtn(m_menu, button("c47", "wifeandson.restudy", {190, 30}), [this] { reStudy(); });
    addTextBtn(m_menu, button("c48", "wifeandson.changeteacher", {430, 30}), [this] { chooseTeacher(); });
    // The two stages share the position of the fourth button. In any other stage, the page has
    // just the three buttons above and an empty project menu.
    if (child().stage == School::Specializing) {
        addTextBtn(m_menu, button("c48", "wifeandson.backpage", {310, 30}), [this] { backpage(); });
        backpage();
    } else if (child().stage == School::Learning) {
        addTextBtn(m_menu, button("c48", "wifeandson.refreshproject", {310, 30}), [this] { reProject(); });
        addTextBtn(m_menu, button("c47", "wifeandson.onekeytrain", {310, -35}), [this] { oneKeyTrain(); });
        m_blessBox = addCheckBox(*this, m_menu, {0, "c206", "", {-50, -20}}, [this] { bless(!isBlessed()); });
        tick(m_blessBox, G::generalSchoolProjectInfo.blessing);
        addLabel(m_blessBox, game_str("wifeandson.godgress", School::price(Discount::Blessing, 10)),
                 {m_blessBox->getContentSize().width + 90, middle(m_blessBox).y});
        showProjects(true);
    }
}

// Clears the visible selection but keeps the items and `m_chosenItem`.
void ChooseTeacherBefore::unselectChoices() {
    for (CCMenuItem* item : m_choices) item->unselected();
    m_projectMenu->resetMenu();
}
// Unselects the items first, while they still belong to the menu. The vector holds plain pointers,
// so it must be emptied along with the menu. Callers that need `m_onDetailPage` or a selection
// have to set them afterwards.
void ChooseTeacherBefore::clearChoices() {
    unselectChoices();
    m_projectMenu->removeAllChildren();
    m_choices.clear();
    m_chosenItem = -1;
    m_onDetailPage = false;
}
// `slot` decides only the position: slot 0 stands at x = 70, slot 3 at 430. It equals the index in
// `m_choices` only if the caller adds items without gaps, which `backpage` doesn't.
CCMenuItem* ChooseTeacherBefore::addChoice(int slot, const std::string& name, const std::string& icon,
                                           Callback<CCObject*> pressed) {
    CCMenuItem* item = addTextBtn(m_projectMenu, {slot, "d856", "", {float(70 + 120 * slot), 140}}, std::move(pressed));
    addLabel(item, name, {middle(item).x, 50});
    // Callers put "Image/" before the icon's name, so a path that ends with a slash means that the
    // row has no icon.
    if (!icon.empty() && !icon.ends_with('/'))
        addPicture(item, icon, {.scale = 0.75f, .at = CCPoint{middle(item).x, 100}, .z = 10, .placeholder = ""});
    return m_choices.emplace_back(item);
}

// Shows the projects that the server offers. A project is a hobby, like riding, which the child practises in a lesson.
// `isFirst` is true for the page's first offer. Later ones show the two lower grades of projects in other colours.
void ChooseTeacherBefore::showProjects(bool isFirst) {
    constexpr ccColor3B blue{0, 0, 255};
    clearChoices();
    // Copies the offer being shown, so that it remains readable when a new one takes its place.
    G::preGeneralSchoolProjectInfo = G::generalSchoolProjectInfo;
    for (const uint32_t id : G::generalSchoolProjectInfo.hobbyIds) {
        const CCXMLData project = CCDataTools::getHobbyById(int(id));
        const int slot = int(m_choices.size()), grade = project.number("effectValue");
        // The callback finds its item through the slot, because the item doesn't exist yet when
        // the callback is made. Here slots have no gaps, so the slot is also the index.
        CCMenuItem* item = addChoice(slot, project.text("name"), "Image/" + project.text("icon"),
                                     [this, slot, project] { chooseProject(m_choices[size_t(slot)], slot, project); });
        // Grade 3 is red in every offer. In the first offer, grade 2 is blue and grade 1 cream;
        // later, grade 1 is blue and grade 2 falls through to white.
        const ccColor3B color = grade == 3 ? Red : grade == (isFirst ? 2 : 1) ? blue : grade == 1 ? Cream : White;
        addLabel(item, CCDataTools::getChildTrainById(grade).text("name"), {middle(item).x, 30}, color);
    }
}
void ChooseTeacherBefore::chooseProject(CCNode* item, int slot, CCXMLData project) {
    m_chosenItem = slot;
    hideProjectTip();
    const CCSize size = item->getContentSize();
    // The tip is centred above the middle items, but on the right edge of the first item and the
    // left edge of the fourth, which moves it towards the middle of the row.
    CCSprite* tip = addSpriteFrame(item, "d679.png",
                                   {slot == 0   ? size.width
                                    : slot == 3 ? 0
                                                : size.width / 2,
                                    size.height + 20},
                                   Middle, 10);
    tip->setScaleX(0.5f);
    CCNode* line = add(tip, make<CCNode>(), {50, middle(tip).y}, 200);
    // Cancels the tip's horizontal scale of 0.5, which would otherwise squeeze the text as well.
    line->setScaleX(2);
    const int effect = project.number("effectType");
    const bool isTalent = EffectType::isTalent(effect);
    addRow(line,
           {{game_str(isTalent ? "wifeandson.attributeTips" : "wifeandson.attributeTips2"), White},
            {CCDataTools::getEffectNameById(effect), isTalent ? Red : Amber}},
           {}, 18, 0);
    m_projectTip = tip;
    scheduleOnce(&ChooseTeacherBefore::hideProjectTip, 2);
}
// The float is there for the scheduler, which calls this after two seconds. `chooseProject` also
// calls it directly, to replace an earlier tip.
void ChooseTeacherBefore::hideProjectTip(float) { discard(m_projectTip); }

// Lists the four main series of skills, like strategy. If the child has kept its former skill, and this skill belongs
// to one of them, the list contains only that series.
void ChooseTeacherBefore::backpage() {
    clearChoices();
    const uint32_t skill = child().skillId;
    const bool isKept = skill && skill == child().formerSkillId;
    // 0 means no restriction, so all four series appear.
    const int own = isKept ? CCDataTools::getTranTypeById(G::charInfo.country, int(skill)) : 0;
    for (int series = 1; series <= 4; ++series) {
        if (own && own != series) continue;
        const CCXMLData row = CCDataTools::getSeriesNameById(series);
        // A single remaining series keeps its usual place: series 3 stands in slot 2, although it
        // is the only item. The callback therefore takes the series number and not an index into
        // `m_choices`.
        addChoice(series - 1, row.text("name"), row.text("icon"), [this, series] { goNextPage(series); });
    }
}
// Runs from the callback of an item that `clearChoices` removes. `series` is passed by value, so
// it doesn't depend on that item.
void ChooseTeacherBefore::goNextPage(int series) {
    clearChoices();
    // Has to follow `clearChoices`, which resets it.
    m_onDetailPage = true;
    for (const CCXMLData& row : CCDataTools::getDetailSeriesById(series)) {
        const int id = row.number("ident");
        // Here the selection is the id of the detail series, not a slot. The tag repeats the id
        // for `addTipAt`.
        addChoice(int(m_choices.size()), row.text("name"), "Image/" + row.text("icon"), [this, id] {
            m_chosenItem = id;
        })->setTag(id);
    }
}

// Only items of the detail page carry a series id as their tag, so hobbies and main series give no
// tip. The skill list becomes a child of the touched item and disappears with it at the latest.
CCNode* ChooseTeacherBefore::addTipAt(CCPoint finger) {
    for (CCMenuItem* item : m_choices)
        if (m_onDetailPage && liesOn(item, finger))
            return add(item, make<ShowTrainSkillLayer>(item->getTag()), {45, 0}, 100);
    return nullptr;
}
