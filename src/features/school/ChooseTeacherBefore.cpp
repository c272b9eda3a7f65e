/*
 * Runs the lessons of a child: the player appoints a teacher, chooses one of the offered projects
 * and trains it, or refreshes the offer. toTrain checks the price and asks, train sends the
 * request, and trained or specialized handles the outcome. An automatic run repeats this: takeStep
 * picks a project and calls toTrain, or calls reProject if none is good enough, and the replies
 * lead back to takeStep. m_chosenItem is the slot of the chosen project, or negative if there is
 * none. Once the child is trained, finished makes it a general or shows the result card.
 */
#include "features/school/ChooseTeacherBefore.h"

#include "config/lookups/generals.h"
#include "features/school/ChooseTeacher.h"
#include "features/school/OneKeyTrainLayer.h"
#include "features/school/SchoolDialog.h"
#include "features/school/showConmentLayer.h"
#include "net/messages/items.h"
#include "state/generals.h"
#include "state/school.h"
#include "ui/AutoRun.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CheckBox.h"
#include "ui/NumberTexts.h"
#include "ui/Tips.h"

using namespace Protocol;

// Needs an up-to-date project info, because the teacher's id comes from there and not from the
// child's record.
static std::string portraitOfTeacher() {
    return "Image/" + CCDataTools::getGeneralIconById(int(G::generalSchoolProjectInfo.teacherId));
}

ChooseTeacherBefore::ChooseTeacherBefore(SchoolDialog& school, uint32_t index, bool beginsAnew)
    : ChildPage(school, index) {
    AutoRun::training.stop();  // an earlier scene may have left an automatic run on
    // For a child with a teacher, the same teacher is requested again, because the reply brings
    // the offered projects. init has to wait for it.
    if (beginsAnew || !child().teacherId)
        init(false);
    else
        request(
            Packet_C2S_GeneralSchoolChildTeacher{index, child().teacherId}, {S_2_C_GENERAL_SCHOOL_PROJECT_INFO},
            [this] { init(true); }, Quietly);
}

// The teacher

void ChooseTeacherBefore::chooseTeacher() {
    constexpr int changePrice = 20;
    const auto openList = [this] {
        m_teachers = addToScene(make<ChooseTeacher>(Callback<uint32_t>(this, &ChooseTeacherBefore::appoint)), 100);
    };
    // The first teacher is chosen without a question; a change has a price of 20, which is checked
    // before the question.
    if (!m_hasTeacher) return openList();
    if (AutoRun::training.refusesPrice(changePrice)) return;
    askOnce(CostNotice::TeacherChange, openList, Harem::Muting)
        ->setStr(game_str("wifeandson.reteachernotice1") + to_str(changePrice) +
                 game_str("wifeandson.reteachernotice2"));
}
void ChooseTeacherBefore::appoint(uint32_t generalId) {
    request(Packet_C2S_GeneralSchoolChildTeacher{m_index, generalId}, {S_2_C_GENERAL_SCHOOL_PROJECT_INFO},
            [this, generalId] {
                if (G::generalSchoolProjectInfo.teacherId != generalId) return;  // the server has refused
                discard(m_teachers);
                init(true);
                showConmentLayer::say(child(), {CCDataTools::getWifeTalkContent(0, 11, 0)}, portraitOfTeacher());
            });
}

// Lessons

bool ChooseTeacherBefore::isBlessed() const { return m_blessBox && isTicked(m_blessBox); }
void ChooseTeacherBefore::bless(bool on) {
    tick(m_blessBox, on);
    send(Packet_C2S_GeneralSchoolUseGodBless{m_index, on});
}

// True while the answer to a request may still replace the offered projects. An automatic run that was just stopped may
// have sent this request.
bool ChooseTeacherBefore::isOfferLeaving() const {
    return isAsking(S_2_C_GENERAL_SCHOOL_CHILD_INFO, S_2_C_GENERAL_SCHOOL_PROJECT_INFO);
}
static int64_t priceOfLesson() {
    // The signed type lets the difference go below 0 while free lessons remain. The first lesson
    // after them has paid = 0 and is the first to go through risingPrice.
    const int64_t paid = int64_t(G::generalSchoolProjectInfo.trainedToday) - School::FreeLessons;
    return paid < 0 ? 0 : School::price(Discount::Lesson, School::risingPrice(paid));
}
void ChooseTeacherBefore::toTrain() {
    const AutoRun& run = AutoRun::training;
    if (m_choices.empty()) return run.stop();
    // The chosen item is only a slot number, so a lesson sent while the offer is being replaced
    // could train another project than the player saw.
    if (isOfferLeaving()) return;
    const int64_t price = priceOfLesson();
    // A blessing adds 10 to the amount that is checked: a lesson for 30 is checked with 40, and a
    // free one with 10.
    if (run.refusesPrice(price + (isBlessed() ? 10 : 0))) return;
    if (price == 0 || run.isOn()) return train();
    askOnce(
        CostNotice::Lesson, [this] { train(); }, Harem::Muting)
        ->setStr(game_str("wifeandson.nonoitce6", price))
        ->whilePriced(priceOfLesson, {this, &ChooseTeacherBefore::toTrain});
}
// Gives the child a lesson. Also requests the child's record at once. Otherwise the record would be outdated if the
// player closes the school before the reply.
void ChooseTeacherBefore::train() {
    if (m_chosenItem < 0) return refuse("wifeandson.firstchooseproject");
    unselectChoices();
    if (child().stage == School::Specializing)
        request(Packet_C2S_GeneralSchoolProjectTrainStage4{m_index, uint32_t(m_chosenItem)},
                {S_2_C_GENERAL_SCHOOL_CHILD_INFO}, [this, detail = m_chosenItem, before = child().progress] {
                    // The reply is just the child's record, so success shows in a changed progress
                    // or in the next stage. With neither, no lesson is shown.
                    if (child().stage >= School::Trained || child().progress != before) specialized(detail);
                });
    else
        trainProject();
    whenLost(S_2_C_GENERAL_SCHOOL_CHILD_INFO, &ChooseTeacherBefore::giveUp);
    send(Packet_C2S_GeneralSchoolChildInfo{m_index});
}
void ChooseTeacherBefore::trainProject() {
    // After a normal lesson a new offer must arrive too, before trained shows the projects and
    // takes the next step with them. The other outcomes don't wait for one.
    const auto isOffered = [] {
        const auto& answer = G::generalSchoolProjectTrain;
        return answer.kind != answer.Trained || G::s2c_msg[S_2_C_GENERAL_SCHOOL_PROJECT_INFO];
    };
    request(Packet_C2S_GeneralSchoolProjectTrain{m_index, uint32_t(m_chosenItem)},
            {S_2_C_GENERAL_SCHOOL_PROJECT_TRAIN, S_2_C_GENERAL_SCHOOL_CHILD_INFO},
            [this, isOffered] { when(isOffered, &ChooseTeacherBefore::trained); });
    // Forgets an earlier offer, which would otherwise end the wait at once with the old projects.
    G::s2c_msg[S_2_C_GENERAL_SCHOOL_PROJECT_INFO] = false;
}

void ChooseTeacherBefore::trained() {
    const AutoRun& run = AutoRun::training;
    const auto answer = G::generalSchoolProjectTrain;
    m_chosenItem = -1;
    if (answer.kind == answer.Trained) {
        showLesson(answer.result == 1, answer.slot);
        // Goes on to the next lesson of the run while countStep allows it. Refreshes of the offer
        // aren't counted here.
        if (run.countStep()) takeStep();
        return;
    }
    run.stop();
    if (answer.kind == answer.ChooseFace) {
        change(&School::Child::stage, School::Faceless);
        const School::Child pupil = child();
        m_school.showCard(m_index, SchoolLayer::Faceless);
        showConmentLayer::say(pupil, {game_str("wifeandson.choseface"), game_str("wifeandson.choseface1")},
                              School::portraitOf(pupil));
    } else if (answer.kind == answer.StageOver) {
        m_school.showCard(m_index, SchoolLayer::Pupil);
        showConmentLayer::say(child(),
                              {CCDataTools::getWifeTalkContent(0, 8, 0), CCDataTools::getWifeTalkContent(0, 8, 1)},
                              "Image/General/WJ737.jpg");
    }
}
void ChooseTeacherBefore::showLesson(bool wentWell, uint32_t slot) {
    // The new offer has already arrived, so the slot of this lesson refers to the previous one. A
    // slot outside of it gives no project, and then the child says nothing.
    const auto& offered = G::preGeneralSchoolProjectInfo.hobbyIds;
    const CCXMLData project = slot < offered.size() ? CCDataTools::getHobbyById(int(offered[slot])) : CCXMLData();
    refreshJindu(wentWell);
    showProjects(false);
    if (project) showConmentLayer::say(child(), project.child(wentWell ? "Success" : "Failed").text("TextValue"));
}
void ChooseTeacherBefore::refreshJindu(bool wentWell) {
    CDialogButtonWidget::playAnimal(m_mainPanel, {middle(m_mainPanel).x, 60}, 12, wentWell ? "xlcg_" : "xlsb_", 1.2f,
                                    200);
    // Counts this lesson first, then works in hundredths of a percent with whole numbers, which
    // cuts off the rest. If AllLessons were 300, the 7th lesson would give 70000 / 300 = 233 and
    // so 2.33%.
    showProgress(withDecimals(++m_lessons * 10000 / School::AllLessons / 100.0, 2) + "%");
    // Updates the gold now instead of at the next tick of the timer.
    goldListener(0);
}
void ChooseTeacherBefore::specialized(int detail) {
    if (child().stage >= School::Trained) return finished();
    refreshJindu(true);
    showConmentLayer::say(child(), CCDataTools::getDetailSeriesVectorById(detail), portraitOfTeacher(),
                          School::portraitOf(child()));
}
void ChooseTeacherBefore::finished() {
    const School::Child& grown = child();
    const CCXMLData row = CCDataTools::getGeneralInfo(int(grown.generalId));
    // The names must match the order of talentsOf, which may return at most three. The first
    // talent goes into "leader" and its growth into "leaderIncrease".
    const char *const names[] = {"leader", "strength", "intellect"}, *const *name = names;
    for (const School::Talent& talent : School::talentsOf(grown)) {
        row.overwrite(*name, withDecimals(School::tenths(talent.value), 1));
        row.overwrite(std::string(*name++) + "Increase", withDecimals(School::tenths(talent.growth), 1));
    }
    if (grown.formerOccupationType) return m_school.showCard(m_index, SchoolLayer::Result);
    makeGeneral();
}
void ChooseTeacherBefore::reProject() {
    const AutoRun& run = AutoRun::training;
    const auto refresh = [this] { refreshProjects(); };
    const auto price = [] {
        return G::generalSchoolProjectInfo.refreshes ? School::price(Discount::LessonRefresh, 20) : 0;
    };
    const Callback<> askAgain(this, &ChooseTeacherBefore::reProject);
    if (isOfferLeaving()) return;
    // The first refresh is free, yet the player is asked before his projects are replaced. An
    // automatic run skips this question and takes the next branch.
    if (!G::generalSchoolProjectInfo.refreshes && !run.isOn())
        ask(refresh)->setStr(game_str("wifeandson.refreshnomoney"))->whilePriced(price, askAgain);
    else if (!run.refusesPrice(20))
        askOnce(CostNotice::LessonRefresh, refresh, Harem::Muting)
            ->setStr(game_str("wifeandson.refreshprojectnotice1") + to_str(School::price(Discount::LessonRefresh, 20)) +
                     game_str("wifeandson.refreshprojectnotice2"))
            ->whilePriced(price, askAgain);
}
void ChooseTeacherBefore::refreshProjects() {
    const auto offered = [this] {
        const auto &now = G::generalSchoolProjectInfo, &before = G::preGeneralSchoolProjectInfo;
        // If nothing has changed, the server has refused.
        if (now.refreshes == before.refreshes && now.hobbyIds == before.hobbyIds) AutoRun::training.stop();
        showProjects(false);
        // If the run was stopped above, the chain ends here; otherwise takeStep examines the new
        // offer.
        if (AutoRun::training.isOn()) takeStep();
    };
    request(Packet_C2S_GeneralSchoolProjectRefresh{m_index}, {S_2_C_GENERAL_SCHOOL_PROJECT_INFO}, offered);
    whenLost(S_2_C_GENERAL_SCHOOL_PROJECT_INFO, &ChooseTeacherBefore::giveUp);
}

void ChooseTeacherBefore::oneKeyTrain() {
    if (G::charInfo.vipLevel < 9) return CCDataTools::showVipLvlRequire(9);
    addToScene(make<OneKeyTrainLayer>(School::Lessons - m_lessons, Callback<int>(this, &ChooseTeacherBefore::startRun)),
               100);
}
void ChooseTeacherBefore::startRun(int times) {
    // Ticks the blessing before the first step, so that toTrain includes it in its check.
    bless(true);
    AutoRun::training.start(times);
    takeStep();
}
// The automatic run accepts only projects of the best grade. If there is none, it refreshes the offer.
void ChooseTeacherBefore::takeStep() {
    const auto& offered = G::generalSchoolProjectInfo.hobbyIds;
    for (size_t slot = 0; slot < offered.size(); ++slot)
        if (CCDataTools::getHobbyById(int(offered[slot])).number("effectValue") == 3) {
            m_chosenItem = int(slot);
            return toTrain();
        }
    // Marks the cost notice as already given, so that askOnce in reProject doesn't hold up the run
    // with a question.
    G::isHasCostNotice[CostNotice::LessonRefresh] = true;
    reProject();
}

// Repeating the study

void ChooseTeacherBefore::reStudy() {
    // A function and not a number, because the price is needed for the text, for the question
    // while it is open, and again when the player confirms. A discount may have changed in
    // between.
    const auto gold = [] { return School::price(Discount::SchoolRepeat, 200); };
    ask([this, gold] {
        if (!AutoRun::training.refusesPrice(gold())) studyAnew(Rebuild::Whole);
    })
        ->setStr(game_str("wifeandson.refreshxunlian2", gold(), child().name.str()))
        ->whilePriced(gold, {this, &ChooseTeacherBefore::reStudy});
}
