#include "features/school/School.h"

#include <algorithm>

#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "net/messages/school.h"
#include "state/events.h"
#include "state/family.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/ownGeneral.h"
#include "state/school.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The veteran has a son, Kai. A child takes 120 lessons until it has grown up and gets a portrait, and 48 more for its
// skill. Then it becomes a general.
struct SchoolTest : VeteranTest {
    static constexpr uint32_t GuanLie = 2, MeiLan = 3;  // generals who can teach
    static constexpr uint32_t KaiAsGeneral = 61;        // the general that Kai becomes when he has grown up
    static const GeneralSchoolChild& kai() { return School::child(0); }

    // Changes the son on the server with a script, in which he is called `kai`. The script can use the names of his
    // stages.
    void change(const std::string& script) {
        arrives(
            "local kai, Unnamed, Learning, Faceless, Specializing, Trained, Graduated, Awakening = player.children[1], "
            "1, 2, 3, 4, 5, 6, 7 " +
            script + " sendChildren() sendCharacter() sendMaterials()");
    }
    void openSchool(const std::string& before) {
        change(before);
        open("SchoolDialog");
        stage.run(0.5f);
        gold = G::charInfo.gold;
    }
    // Opens the dialog where Kai gets his first name.
    void openNaming() {
        openSchool("kai.name, kai.stage = '', Unnamed");
        taps({"OK"});  // "Your child needs a name."
    }
    // Opens the page where Kai takes his first lessons from Guan Lie. The first offer has the projects Riding, Chess,
    // Poetry and Tactics.
    void openLessons(const std::string& before = "") {
        openSchool("kai.stage, kai.teacher, kai.progress = Learning, 2, 0 " + before);
        tap(GoToLessons);
    }
    // A change for `openLessons`: Kai has grown up, and learns his skill.
    static constexpr char LearnsSkill[] = "kai.general, kai.stage = 61, Specializing ";
    // Opens the school when Kai has a general's portrait, an occupation, and the skill "Song of Fire".
    void openGrownUp(School::Stage kaisStage, const std::string& before = "") {
        openSchool("kai.general, kai.occupation, kai.skill, kai.stage = 61, 1, 3, " + std::to_string(kaisStage) + " " +
                   before);
        stage.run(1);
    }
    // Opens the school when Kai is a general of level 150, who fights beside Guan Lie.
    void openFighting() {
        openGrownUp(School::Graduated,
                    "player.generals[61] = newGeneral(61, 150) "
                    "player.formations[player.formation].places = { [5] = 61, [2] = 2 }");
        School::reloadGenerals();
        reloadFormations();
        stage.run(1);
    }
    void taps(std::initializer_list<const char*> names) {
        for (const char* name : names) tap(name);
        stage.run(0.2f);
    }
    static constexpr CCPoint Outside{400, 5};  // outside all dialogs; a tap closes the keyboard and the conversations
    void closeConversation() {
        while (stage.shows("showConmentLayer")) tap(Outside);
    }
    void typeInto(CCPoint field, const char* text) {
        stage.tap(field);
        stage.type(text);
        tap(Outside);
        stage.run(0.5f);
    }
    // Gives the selected child the name that the game suggests. The player must confirm this twice.
    void renameToJun() { taps({Rename, "OK", "Confirm", "OK"}); }
    int64_t paid() const { return gold - G::charInfo.gold; }

    static constexpr CCPoint AppointTeacher{340, 65};
    // The fields of the two dialogs for a child's name
    static constexpr CCPoint FirstName{356, 272}, NewName{353, 238};
    static constexpr char Rename[] = "c299_1.png";     // first asks whether to choose a new name for 200 gold
    static constexpr char GoToLessons[] = "Go ahead";  // opens the page of the selected child
    // This node covers the screen during automatic lessons and studies.
    static constexpr char BlocksTouches[] = "CNoTouchProgress";

    // A delay for `moveServer`. Such a reply arrives after the game has stopped waiting for it, which is after
    // `Timeout`.
    static constexpr double VeryLate = 40;
    // Scripts for the server
    static inline const std::string RefusesPayments = "charge = function() end ";
    static inline const std::string HasFormerSkill =
        "kai.former = { talents = kai.talents, occupation = 2, skill = 2 } ";
    static std::string sendsKai() { return "send(S_2_C_GENERAL_SCHOOL_CHILD_INFO, childRecord(player.children[1])) "; }
    // Adds a daughter, who has become a general with the skill "Feint".
    static std::string sister(int number, const char* name) {
        return fillText(
            "player.children[{0}] = { number = {0} - 1, name = '{1}', sex = 0, temperament = 1, hobby = 1, "
            "teacher = 0, talents = kai.talents, progress = 0, stage = Graduated, general = 71, occupation = 1, "
            "skill = 10, born = 0 } ",
            {to_str(number), name});
    }

    int64_t gold = 0;
};

// The list of children, and their names

TEST_F(SchoolTest, AfterABirthTheSchoolAsksForTheChildsName) {
    change("kai.name, kai.stage, kai.born = '', Unnamed, now() + 3");
    open("SeraglioSence");
    stage.run(4);  // The player waits in the harem until the birth.
    const char* const signToTheRooms = "d857_1.png";
    taps({signToTheRooms});
    expect({"showChildLayer"});  // the message about the birth
    const CCPoint closeMessage{640, 315};
    tap(closeMessage);
    expect({"SchoolDialog", "Your child needs a name."});
    EXPECT_FALSE(stage.shows("CellaDialog"));  // the rooms
    EXPECT_EQ(G::isHasNewChild, 0);            // The message won't appear again.
}

TEST_F(SchoolTest, UnbornChildrenAreNotListed) {
    openSchool("kai.born = now() + 999 " + sister(2, "Lan"));
    expect({"Second child", "Lan"});
    EXPECT_FALSE(stage.shows("Kai"));
}

TEST_F(SchoolTest, APupilWithAnUnknownTemperamentAndHobbyIsShown) {
    openSchool("kai.temperament, kai.hobby = 9, 99");
    expect({"Kai", "Boy", "Go ahead"});
}

TEST_F(SchoolTest, APlayerWithoutChildrenCannotGoAhead) {
    openSchool("player.children = {}");
    tap("Go ahead");  // This would open the lessons of the selected child.
    expect({"Make your choice first"});
}

TEST_F(SchoolTest, ScrollingTheListOfChildrenSelectsNoOtherChild) {
    openLessons(sister(2, "Lan") + sister(3, "Min") + sister(4, "Yun"));
    const CCPoint min = stage.placeOf("Min");
    dragVia(min, min + CCPoint{0, 50}, min + CCPoint{0, 100});
    expect({"Train"});  // Kai's lessons
    tap("Min");
    expect({"Graduate"});  // She has finished school.
}

TEST_F(SchoolTest, AChildWithANameBeginsToLearn) {
    openNaming();
    typeInto(FirstName, "Bao");
    taps({"OK"});
    expect({"Your child has its name"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Bao"), 2);  // in the list of children, and on the child's page
    EXPECT_EQ(kai().name.str(), "Bao");
    EXPECT_EQ(kai().stage, School::Learning);
}

TEST_F(SchoolTest, AChildCannotGetANameThatIsAlreadyTaken) {
    openNaming();
    typeInto(FirstName, "Qian Bo");  // another player
    taps({"OK"});
    expect({"This name is taken", "NameGetDialog"});
}

// The naming dialog must close even if the server's reply is lost. The server names a child only once, so it would
// refuse a second try.
TEST_F(SchoolTest, TheNamingDialogClosesEvenIfTheReplyIsLost) {
    openNaming();
    typeInto(FirstName, "Bao");
    loseReply(stage, S_2_C_GENERAL_SCHOOL_CHILD_CREATE);
    taps({"OK"});
    EXPECT_FALSE(stage.shows("NameGetDialog"));
    expect({"Bao"});
}

TEST_F(SchoolTest, RenamingAChildCosts200Gold) {
    openSchool("kai.stage, player.gold = Learning, 200");
    renameToJun();
    EXPECT_EQ(kai().name.str(), "Jun");
    EXPECT_FALSE(stage.shows("Kai"));
    EXPECT_EQ(paid(), 200);
}

TEST_F(SchoolTest, AChildCannotBeRenamedWith199Gold) {
    openSchool("kai.stage, player.gold = Learning, 199");
    renameToJun();
    expect({"You do not have enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolChildRename>());
}

TEST_F(SchoolTest, ANewNameWithACommaIsRefused) {
    openSchool("kai.stage = Learning");
    taps({Rename, "OK"});
    typeInto(NewName, "a,b");
    tap("Confirm");
    expect({"This name has signs that names cannot have"});
    EXPECT_FALSE(stage.shows("Pay 200 gold for this name?"));
}

TEST_F(SchoolTest, TheDialogForANewNameCanSuggestAnotherName) {
    openSchool("kai.stage = Learning");
    taps({Rename, "OK"});
    expect({"Jun"});  // the first suggestion
    const char* const anotherName = "f179_1.png";
    taps({anotherName});
    expect({"Lian"});
}

TEST_F(SchoolTest, TheNewNameOfAChildIsShownEvenIfTheReplyIsLost) {
    openSchool("kai.stage = Learning");
    loseReply(stage, S_2_C_GENERAL_SCHOOL_CHILD_RENAME);
    renameToJun();
    EXPECT_FALSE(stage.shows("CChangeChildNameDialog"));
    expect({"Jun"});
}

TEST_F(SchoolTest, ALateNameSuggestionDoesNotReplaceTheTypedName) {
    openSchool("kai.stage = Learning");
    tap(Rename);
    stage.moveServer(VeryLate);
    stage.tap("OK");  // opens the dialog, which requests a suggestion
    stage.run(Timeout);
    stage.tap(NewName);
    stage.type("Bao");
    stage.run(15);  // The suggestion arrives.
    expect({"Bao"});
}

TEST_F(SchoolTest, AChildIsRenamedEvenIfTheDialogIsClosedBeforeTheReply) {
    openFighting();
    taps({Rename, "OK", "Confirm"});  // with the suggested name, "Jun"
    stage.moveServer(VeryLate);
    stage.tap("OK");  // pays for it
    stage.run(Timeout);
    stage.tap("Not now");  // closes the dialog
    stage.run(15);         // The reply arrives.
    EXPECT_EQ(kai().name.str(), "Jun");
    EXPECT_EQ(G::generalMap[KaiAsGeneral].name.str(), "Jun");
}

TEST_F(SchoolTest, TheRoomsButtonClosesTheSchoolAndOpensTheRooms) {
    openSchool("");
    tap("Rooms");
    expect({"CellaDialog"});
    EXPECT_FALSE(stage.shows("SchoolDialog"));
}

// Teachers

TEST_F(SchoolTest, OnlyTheFirstTeacherOfAChildIsFree) {
    openSchool("kai.stage = Learning");
    taps({GoToLessons, "Appoint", "Guan Lie"});
    tap(AppointTeacher);
    expect({"I shall teach Kai all that I know."});
    EXPECT_EQ(kai().teacherId, GuanLie);
    EXPECT_EQ(paid(), 0);
    closeConversation();
    taps({"Teacher", "OK", "Mei Lan"});
    tap(AppointTeacher);
    EXPECT_EQ(kai().teacherId, MeiLan);
    EXPECT_EQ(paid(), 20);
}

// The reply arrives after the player has closed the list of teachers. The school must still show the new teacher.
// Otherwise the player might appoint another one, which costs 20 gold.
TEST_F(SchoolTest, TheTrainButtonAppearsEvenIfTheListOfTeachersIsClosedBeforeTheReply) {
    openSchool("kai.stage = Learning");
    taps({GoToLessons, "Appoint", "Guan Lie"});
    stage.moveServer(VeryLate);
    stage.tap(AppointTeacher);
    stage.run(Timeout);
    stage.tap(CloseDialog);
    EXPECT_FALSE(stage.shows("ChooseTeacher"));
    stage.run(15);  // The reply arrives.
    expect({"Train", "Teacher"});
}

TEST_F(SchoolTest, AChildChangesItsTeacherEvenIfTheListIsClosedBeforeTheReply) {
    openLessons();
    taps({"Teacher", "OK", "Mei Lan"});  // "OK" agrees to pay for another teacher.
    stage.moveServer(VeryLate);
    stage.tap(AppointTeacher);
    stage.run(Timeout);
    stage.tap(CloseDialog);
    stage.run(15);  // The reply arrives.
    EXPECT_EQ(kai().teacherId, MeiLan);
}

TEST_F(SchoolTest, TheListOfTeachersStaysOpenIfTheServerRefusesTheChoice) {
    openLessons(RefusesPayments);
    taps({"Teacher", "OK", "Mei Lan"});  // "OK" agrees to pay for another teacher.
    tap(AppointTeacher);
    expect({"ChooseTeacher"});
    EXPECT_FALSE(stage.shows("showConmentLayer"));  // The teacher doesn't speak to the child.
}

// Lessons

TEST_F(SchoolTest, TheProgressOfAChildIsShownInPercent) {
    openSchool("kai.stage, kai.progress = Learning, 84");
    tap(GoToLessons);
    expect({"50%"});  // 84 of 168 lessons
    taps({"Appoint", "Guan Lie"});
    tap(AppointTeacher);
    expect({"50.00%"});  // With a teacher, the page shows decimals.
}

TEST_F(SchoolTest, ALessonNeedsAProject) {
    openLessons();
    tap("Train");
    expect({"Choose a project first"});
}

TEST_F(SchoolTest, AfterALessonItsResultAndTheProgressAreShown) {
    openLessons();
    taps({"Poetry", "Train"});
    expect({"Kai did well at poetry."});
    expect({"0.59%"});  // 1 of 168 lessons
}

TEST_F(SchoolTest, TheFirst30LessonsOfADayAreFree) {
    openLessons("player.school.lessons = 29");
    expect({"1/30"});
    taps({"Poetry", "Train"});
    closeConversation();
    expect({"0/30"});
    EXPECT_EQ(paid(), 0);
    taps({"Chess", "Train"});
    expect({"This lesson costs 20 gold."});
    taps({"OK"});
    EXPECT_EQ(paid(), 20);
    expect({to_str(gold - 20).c_str()});
}

TEST_F(SchoolTest, ABlessedLessonCosts10Gold) {
    openLessons();
    tap(CheckBox);  // "Blessing: 10 gold"
    expect({Tick});
    taps({"Poetry", "Train"});
    EXPECT_EQ(paid(), 10);
}

TEST_F(SchoolTest, TheBlessingIsStillTickedWhenTheSchoolIsReopened) {
    openLessons("kai.isBlessed = true");
    expect({Tick});
}

TEST_F(SchoolTest, ALessonCanBePaidWithTheLastGold) {
    openLessons("player.school.lessons, player.gold = 30, 20");  // after 30 free lessons, the next one costs 20 gold
    taps({"Chess", "Train", "OK"});
    EXPECT_EQ(G::charInfo.gold, 0u);
    EXPECT_EQ(kai().progress, 1u);
}

TEST_F(SchoolTest, TheFirstNewOfferOfADayIsFree) {
    openLessons();
    taps({"Others", "OK"});
    expect({"Wrestling"});                 // The first offer didn't have this project.
    EXPECT_FALSE(stage.shows("Tactics"));  // The new one doesn't have this project any more.
    EXPECT_EQ(paid(), 0);
    taps({"Others"});
    expect({"A new offer costs 20 gold."});
}

// On the sample server, every fourth lesson of a day fails, except with a good teacher. Mei Lan is good at poetry.
TEST_F(SchoolTest, ALessonSucceedsIfTheTeacherIsGoodAtItsSubject) {
    for (const auto& [teacher, result] :
         {std::pair{GuanLie, "Kai had no mind for poetry."}, {MeiLan, "Kai did well at poetry."}}) {
        const std::string withPoetryAgain = " player.school.offer = 0 ", beforeTheFourth = "player.school.lessons = 3";
        openLessons("kai.teacher = " + to_str(teacher) + withPoetryAgain + beforeTheFourth);
        taps({"Poetry", "Train"});
        expect({result});
        closeConversation();
        tap("Back");
    }
}

TEST_F(SchoolTest, ALessonCountsEvenIfThePlayerLeavesTheSchoolBeforeTheReply) {
    openLessons("kai.progress = 119");
    stage.moveServer(VeryLate);
    stage.tap("Poetry");
    stage.tap("Train");
    stage.run(Timeout);
    stage.tap("Back");
    stage.run(15);                             // The reply arrives.
    EXPECT_EQ(kai().stage, School::Faceless);  // This stage follows after 120 lessons.
}

// The server has carried out the lesson, but its reply got lost. The game must then show the server's state. Otherwise
// the next tap would train another lesson.
TEST_F(SchoolTest, TheNextLessonsAreOfferedEvenIfTheReplyToALessonIsLost) {
    openLessons("kai.progress = 41");
    loseReply(stage, S_2_C_GENERAL_SCHOOL_PROJECT_TRAIN);
    taps({"Riding", "Train"});
    stage.run(Timeout);
    tap(GoToLessons);       // The game has returned to the list of children.
    expect({"Wrestling"});  // The first offer didn't have this project.
    expect({"25.00%"});     // 42 of 168 lessons
}

TEST_F(SchoolTest, TheLessonsOfTheSelectedChildAppearEvenIfThePlayerSwitchesQuickly) {
    openSchool("kai.stage, kai.teacher = Learning, 2 " + sister(2, "Lan") +
               "player.children[2].stage, player.children[2].teacher = Learning, 2");
    // The server offers riding to Kai, and wrestling to Lan.
    constexpr uint32_t riding = 1, wrestling = 3;
    const auto offers = [](uint32_t child, uint32_t project) {
        return sends(
            S_2_C_GENERAL_SCHOOL_PROJECT_INFO,
            Packet_S2C_GeneralSchoolProjectInfo{.teacherId = GuanLie, .childNo = child, .hobbyIds = {project}});
    };
    stage.server(on(C_2_S_GENERAL_SCHOOL_CHILD_TEACHER, "local child = message:u32() if child == 0 then " +
                                                            offers(0, riding) + " else " + offers(1, wrestling) +
                                                            " end"));
    stage.moveServer(3);
    for (const char* name : {GoToLessons, "Lan", GoToLessons}) {
        stage.tap(name);
        stage.run(1);
    }
    stage.settle();
    expect({"Wrestling"});
}

TEST_F(SchoolTest, AChildStaysAtSchoolIfTheServerRefusesToRestartIt) {
    openLessons("kai.progress = 50 " + RefusesPayments);
    taps({"Restart", "OK"});
    expect({"Train"});  // on the page of his lessons
    EXPECT_EQ(kai().progress, 50u);
}

// Automatic lessons. The game chooses only the best projects, and pays 10 gold for the blessing of each lesson.

TEST_F(SchoolTest, AutoTrainSuggestsAllLessonsUntilTheChildHasGrownUp) {
    openLessons("kai.progress = 112");
    tap("Auto train");
    expect({"8"});  // 120 - 112
}

TEST_F(SchoolTest, TheNumberOfAutomaticLessonsCanBeChangedWithButtons) {
    openLessons("kai.progress = 112");  // He grows up after eight lessons.
    tap("Auto train");
    tap(Minus), tap(Minus);
    expect({"6"});
    tap(Plus);
    expect({"7"});
    tap("Max");
    expect({"8"});
    tap(Plus);  // changes nothing, because eight is the limit
    expect({"8"});
}

TEST_F(SchoolTest, AutoTrainForZeroLessonsDoesNotStart) {
    openLessons();
    tap("Auto train");
    const CCPoint numberOfLessons{276, 287};
    typeInto(numberOfLessons, "0");
    taps({"Go ahead"});
    expect({"OneKeyTrainLayer"});  // The dialog stays open.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolUseGodBless>());
}

TEST_F(SchoolTest, AutoTrainPaysForBlessingsAndBetterOffers) {
    openLessons("kai.progress = 112");  // He grows up after eight lessons.
    taps({"Auto train", "Go ahead"});
    stage.run(3);
    EXPECT_EQ(kai().stage, School::Faceless);  // He has grown up, but has no portrait yet.
    // Each of the eight lessons had a blessing for 10 gold. Three times, the offer had no good project, so the game
    // asked for a new one. The first new offer was free, and the others cost 20 gold.
    EXPECT_EQ(paid(), 8 * 10 + 2 * 20);
    EXPECT_EQ(G::oneKeyTrainStatus, 0);  // "Auto train" is off.
}

TEST_F(SchoolTest, AutoTrainStopsWhenTheGoldRunsOut) {
    openLessons("player.gold = 15");  // each automatic lesson costs 10 gold, for a blessing
    taps({"Auto train", "Go ahead"});
    stage.run(3);
    EXPECT_EQ(kai().progress, 1u);
    EXPECT_FALSE(stage.shows(BlocksTouches));
}

TEST_F(SchoolTest, AutoTrainStopsWhenTheServerRefusesALesson) {
    openLessons(RefusesPayments);
    taps({"Auto train", "Go ahead"});
    stage.run(3);
    EXPECT_EQ(kai().progress, 0u);
    EXPECT_FALSE(stage.shows(BlocksTouches));
}

TEST_F(SchoolTest, AutoTrainIsOffWhenThePlayerReturnsToTheSchool) {
    openLessons("player.school.lessons = 30");  // No free lesson is left today.
    stage.moveServer(0.3);
    stage.tap("Auto train");
    stage.run(0.4f);
    stage.tap("Go ahead");
    stage.run(0.2f);
    open("CCMainCtiyScene");  // The player leaves during the first lesson.
    open("SchoolDialog");
    taps({GoToLessons, "Chess", "Train"});
    expect({"This lesson costs 20 gold."});  // "Auto train" would pay without a question.
}

// If the player stops an automatic run, its current lesson still counts. The reply brings new projects to choose from.
struct StoppedAutoTrain : SchoolTest {
    // Stops the run before the reply to its first lesson arrives.
    void startAndStop() {
        stage.moveServer(0.5);
        stage.tap("Auto train");
        stage.run(0.4f);
        stage.tap("Go ahead");
        stage.run(0.1f);
        stage.tap("Stop");
        stage.run(0.1f);
    }
};

TEST_F(StoppedAutoTrain, TheCurrentLessonIsCompleted) {
    openLessons("kai.talents[1] = 40.5");
    startAndStop();
    stage.run(4);
    EXPECT_EQ(kai().progress, 1u);
    EXPECT_EQ(kai().leader, 41.25);  // The game chose "Tactics", which raises his leadership by 0.75.
    expect({"0.59%"});               // 1 of 168 lessons
}

TEST_F(StoppedAutoTrain, TheCurrentLessonIsCompletedEvenIfThePlayerLeaves) {
    openLessons();
    startAndStop();
    stage.tap("Back");
    stage.run(4);
    EXPECT_EQ(kai().progress, 1u);
}

TEST_F(StoppedAutoTrain, NoOtherLessonOrOfferIsRequestedBeforeTheReply) {
    openLessons();
    startAndStop();
    stage.tap("Others");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question about a new offer
    stage.tap("Riding");
    stage.tap("Train");
    stage.run(4);
    EXPECT_EQ(kai().progress, 1u);  // only the lesson that was already running
}

TEST_F(StoppedAutoTrain, TheNextLessonComesFromTheNewOffer) {
    openLessons("kai.talents[2] = 40");
    startAndStop();
    stage.run(4);
    stage.tap("Wrestling");  // The first offer didn't have this project.
    stage.tap("Train");
    stage.run(4);
    EXPECT_EQ(kai().strength, 40.5);  // "Wrestling" raises his strength by 0.5.
}

// Growing up, and learning a skill

TEST_F(SchoolTest, AButtonToChooseAPortraitAppearsWhenAChildHasGrownUp) {
    openLessons("kai.progress = 119");  // It grows up with the next lesson.
    taps({"Poetry", "Train"});
    expect({"Kai has grown up.", "Choose"});
    tap(Outside);
    expect({"Choose a portrait for Kai."});
    EXPECT_EQ(kai().stage, School::Faceless);
}

TEST_F(SchoolTest, TheChosenPortraitDecidesWhichGeneralAChildWillBe) {
    openSchool("kai.stage = Faceless");
    tap("Choose");
    const CCPoint firstPortrait{365, 325};
    tap(firstPortrait);
    taps({"Choose"});
    EXPECT_EQ(kai().generalId, KaiAsGeneral);  // the general on the first portrait
}

TEST_F(SchoolTest, AChildThatAlreadyHasAPortraitGoesOnToLearnItsSkill) {
    openLessons("kai.general, kai.progress = 61, 119");  // The next lesson is the last one before those for his skill.
    taps({"Poetry", "Train"});
    closeConversation();
    tap(GoToLessons);
    expect({"Attack"});  // a series of lessons for skills
}

TEST_F(SchoolTest, NoLessonIsSelectedAfterSwitchingToAnotherSeriesOfLessons) {
    openLessons(LearnsSkill);
    taps({"Attack", "Sword"});  // a series of lessons, and a lesson
    tap("Series");              // returns to the list of all series
    EXPECT_FALSE(stage.shows("Sword"));
    taps({"Body", "Train"});
    expect({"Choose a project first"});
}

TEST_F(SchoolTest, AChildWhoseSkillBelongsToNoSeriesIsOfferedSeveralSeriesOfLessons) {
    // Kai is studying again, and keeps his former skill, a ruse. A skill of a series would only allow this series.
    openLessons(
        "local ruse = 9 kai.stage, kai.skill = Specializing, ruse "
        "kai.former = { talents = kai.talents, occupation = 1, skill = ruse }");
    expect({"Strategy", "Body", "Attack"});
    EXPECT_EQ(std::ranges::count(stage.texts(), "Mind"), 2);  // the fourth series, and the caption of his temperament
}

TEST_F(SchoolTest, AGeneralWhoStudiesANewJobIsOfferedOnlyTheSeriesOfHisSkill) {
    openLessons(
        "local ironRoar = 8 kai.stage, kai.skill = Specializing, ironRoar "
        "kai.former = { talents = kai.talents, occupation = 1, skill = ironRoar }");
    expect({"Attack"});  // the series that teaches "Iron Roar"
    EXPECT_FALSE(stage.shows("Body"));
}

TEST_F(SchoolTest, AFingerOnALessonShowsWhichSkillsItTeaches) {
    openLessons(LearnsSkill);
    tap("Attack");  // a series of lessons
    stage.touchDown(stage.placeOf("Spear"));
    expect({"Spear teaches"});
}

TEST_F(SchoolTest, AChildWhoCompletesTheLastLessonBecomesAGeneral) {
    openLessons(std::string(LearnsSkill) + "kai.progress = 46");  // 46 of the 48 lessons for his skill
    taps({"Attack", "Sword", "Train"});                           // a series of lessons, and a lesson
    expect({"Sword is still hard."});                             // begins the conversation after each lesson
    expect({"99.40%"});                                           // 120 + 47 of all 168 lessons
    closeConversation();
    taps({"Train"});  // the last lesson
    expect({"Kai reports for duty!", "Graduate"});
    EXPECT_FALSE(stage.shows(GoToLessons));
    expect({"Boy", "Gentle", "Riding"});  // his sex, temperament and hobby
    expect({"Iron Roar"});                // the skill that Sword teaches
    ASSERT_TRUE(ownGeneral(KaiAsGeneral));
    EXPECT_EQ(ownGeneral(KaiAsGeneral)->leader, int(kai().leader));
    EXPECT_EQ(kai().stage, School::Graduated);
}

TEST_F(SchoolTest, AGraduateBecomesAGeneralWhenSelectedAgainAfterALostReply) {
    // The game requests by itself that Kai becomes a general.
    openGrownUp(School::Trained, "unanswered(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL)");
    stage.run(Timeout);
    stage.server(on(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL,
                    "local graduated = 6 player.children[1].stage = graduated " + sendsKai()));
    tap("First son");
    expect({"Kai reports for duty!", "Graduate"});
}

TEST_F(SchoolTest, AChildStaysLinkedToItsGeneralWhenTheGeneralAdvances) {
    openFighting();
    // An advanced general has a new id. The message also tells who the main general is.
    arrives(
        "local kai, advancedKai, mainGeneral, level = 61, 62, 1, 1 "
        "send(S_2_C_GENERAL_EPIPHANY, u32(kai), u32(mainGeneral), general(newGeneral(advancedKai, level)))");
    EXPECT_EQ(kai().generalId, 62u);
}

// A general who studies again

TEST_F(SchoolTest, AGeneralLearnsANewSkillFor500Gold) {
    openFighting();
    taps({"New skill", "OK"});
    EXPECT_EQ(paid(), 500);
    EXPECT_EQ(kai().stage, School::Specializing);
    expect({"Appoint"});  // He needs a teacher first.
}

// Checks the sample server, on which other tests rely.
TEST_F(SchoolTest, AGeneralWhoStudiesANewSkillLeavesTheArmy) {
    const std::string forceOfArmy = "playerForce()", forceOfGuanLie = "generalForce(player.generals[2])";
    openFighting();
    EXPECT_NE(stage.atServer(forceOfArmy), stage.atServer(forceOfGuanLie));
    taps({"New skill", "OK"});  // Only Guan Lie is left in the army.
    EXPECT_EQ(stage.atServer(forceOfArmy), stage.atServer(forceOfGuanLie));
}

TEST_F(SchoolTest, AGeneralWhoStudiesANewSkillKeepsHisLevel) {
    openFighting();
    taps({"New skill", "OK"});
    change("local newSkill = 2 kai.stage, kai.skill = Trained, newSkill");  // He has completed the study.
    taps({"First son", "Go ahead", "New study", "Go ahead"});               // chooses the new skill
    ASSERT_TRUE(ownGeneral(KaiAsGeneral));
    EXPECT_EQ(ownGeneral(KaiAsGeneral)->level, 150);
}

TEST_F(SchoolTest, AfterStudyingANewSkillTheFormerOneCanBeChosenAgain) {
    openGrownUp(School::Trained, HasFormerSkill + "kai.talents[1] = 57");
    expect({"Sex", "Boy", "Lead", "57"});            // the results of the new study
    taps({"Go ahead", "Former study", "Go ahead"});  // opens the choice between both skills, chooses, and confirms
    expect({"Graduate", "River Blade"});
    const int riverBlade = 2;
    EXPECT_EQ(CCDataTools::getGeneralInfo(KaiAsGeneral).number("skillId"), riverBlade);
}

TEST_F(SchoolTest, AChildKeepsStudyingUntilThePlayerHasChosenTheOldOrNewSkill) {
    openGrownUp(School::Trained, HasFormerSkill);
    taps({"Go ahead", "Go ahead"});  // opens the choice, and confirms it without choosing
    expect({"Make your choice first"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolMakeGeneral>());
}

TEST_F(SchoolTest, TheChoiceBetweenTheOldAndNewSkillStaysOpenAfterARefusal) {
    openGrownUp(School::Trained, HasFormerSkill);
    stage.server(on(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL, sendsKai()));  // The son hasn't changed.
    taps({"Go ahead", "Former study", "Go ahead"});
    expect({"Former study"});  // one of the two choices
}

TEST_F(SchoolTest, AGeneralRestartsSchoolFor50Gold) {
    openFighting();
    taps({"Restart", "OK"});
    EXPECT_EQ(kai().stage, School::Learning);
    EXPECT_EQ(paid(), 50);
}

TEST_F(SchoolTest, AGeneralLearnsANewJobFor2000Gold) {
    openFighting();
    taps({"New job", "OK"});
    EXPECT_EQ(kai().stage, School::Learning);
    EXPECT_EQ(paid(), 2000);
}

TEST_F(SchoolTest, AGeneralWhoCannotBeSparedDoesNotRestartSchool) {
    const std::string cannotBeSpared = "kai.farewell = -1";
    openGrownUp(School::Graduated, cannotBeSpared);
    tap("Restart");
    expect({"This child cannot be spared now"});
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question about the price
}

TEST_F(SchoolTest, AGeneralWhoRestartsSchoolLeavesTheArmyEvenIfTheReplyIsLate) {
    openFighting();
    const int32_t before = CCDataTools::resetFormationPower();  // the player's fight force
    stage.server("function sendForce() end");  // The server doesn't send the new fight force by itself.
    tap("Restart");
    stage.moveServer(VeryLate);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Back");
    stage.run(15);  // The reply arrives.
    EXPECT_EQ(kai().stage, School::Learning);
    EXPECT_FALSE(ownGeneral(KaiAsGeneral));
    EXPECT_LT(CCDataTools::resetFormationPower(), before);
}

// All replies may arrive in one frame. The game must still show how the fight force has changed.
TEST_F(SchoolTest, TheLossOfFightForceIsShownWhenAGeneralRestartsSchool) {
    openFighting();
    const int32_t before = CCDataTools::resetFormationPower();  // the player's fight force
    stage.moveServer(0);
    tap("Restart");
    stage.tap("OK");
    stage.run(0.15f);
    EXPECT_LT(CCDataTools::resetFormationPower(), before);
    expect({std::to_string(before).c_str()});  // The animation begins with the former fight force.
}

// A child who has become a general can be awakened. He studies until his progress reaches 600, and then chooses a new
// skill.
struct Awakening : SchoolTest {
    // Boxes in the dialog for automatic studies: always the first study, or only the best one
    static constexpr CCPoint FirstMode{267, 377}, BestMode{267, 347};
    static constexpr CCPoint FirstSkill{399, 343};   // "Feint" in all tests
    static constexpr char FirstStudy[] = "Reading";  // the first study that an awakening child is offered
    static constexpr CCPoint TakeEverySkill{267, 262};
    // Ticks these boxes, and lets the game choose this number of studies. Waits until it has finished.
    void awakenAutomatically(std::initializer_list<CCPoint> boxes, const char* studies) {
        const CCPoint numberOfStudies{400, 127};
        tap("Automatic");
        for (const CCPoint box : boxes) tap(box);
        typeInto(numberOfStudies, studies);
        tap("Begin");
        stage.run(15);
    }
    static inline const std::string Material = "player.materials[26]";  // how much the player has for the first study
    static constexpr uint32_t Feint = 10;                               // the id of a skill
    static constexpr char FeintAndMaze[] = "10, 6";                     // the ids of two skills
    enum Offer { OnlyStudies = 0, OffersMaze = 2, OffersRebuilding = 4 };
    // The progress of Kai's awakening, up to 600. `offer` selects what the server offers, and `skills` are the ids of
    // the skills that he can choose at the end.
    static std::string awakening(int progress, Offer offer = OnlyStudies, const char* skills = "10") {
        return fillText("kai.awake = { progress = {0}, offer = {1}, chain = {}, skills = { {2} } } ",
                        {to_str(progress), to_str(int(offer)), skills});
    }
};

TEST_F(Awakening, AFreeAwakeningNeedsOnlyOneConfirmationEvenIfADiscountEnds) {
    G::buildings[0]->level = 150;    // the level from which a child can be awakened
    openGrownUp(School::Graduated);  // The first awakening of a child is free.
    G::s_isDiscountActivity = true;
    const int halfPrice = 50;
    G::s_activityIdAndDiscount[int(Discount::Awakening)] = {true, halfPrice};
    tap("Awaken");
    G::s_isDiscountActivity = false;  // if this changed the price, the game would ask again
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    expect({FirstStudy});
    EXPECT_EQ(kai().stage, School::Awakening);
}

TEST_F(Awakening, AChildsSecondAwakeningBeginsEvenIfTheReplyIsLost) {
    openGrownUp(School::Awakened);
    loseReply(stage, S_2_C_GENERAL_SCHOOL_CHILDREN_INFO);
    taps({"Reawaken", "OK"});
    stage.run(Timeout);
    expect({FirstStudy});
    EXPECT_EQ(paid(), 100);  // the price of each awakening after the first
}

TEST_F(Awakening, AStudyTakesFiveMaterials) {
    openGrownUp(School::Awakening, Material + " = 250");
    expect({"250", "Free 30/30"});
    expect({"5"});  // the price below each study
    tap(FirstStudy);
    expect({"This study takes Bun*5."});
    tap("OK");
    stage.run(3);
    expect({"Spent Bun*5", "245", "Free 29/30"});
}

TEST_F(Awakening, After30StudiesADayThePlayerIsAskedToPay20Gold) {
    openGrownUp(School::Awakening, "player.school.studies = 30");
    taps({FirstStudy});
    expect({"This study costs ", "20 gold"});
}

TEST_F(Awakening, TheFirstNewOfferOfStudiesOfADayIsFree) {
    openGrownUp(School::Awakening);
    taps({"Others"});
    stage.run(3);  // until the new offer has appeared
    expect({"Free offer 0/1"});
    EXPECT_EQ(paid(), 0);
    taps({"Others"});
    expect({"A new offer costs ", "20 gold"});
}

TEST_F(Awakening, AStudyRaisesTheProgressAndATalent) {
    openGrownUp(School::Awakening, awakening(15) + "kai.talents[1] = 40");
    taps({FirstStudy, "OK"});
    stage.run(3);
    taps({"Progress"});
    expect({"5/100"});                   // (15 + 15) / 600
    expect({"41/103"});                  // his leadership has risen from 40, and can reach 103
    EXPECT_EQ(kai().awakening, 50000u);  // Each study adds this to the experience that he gains at the end.
}

// On the sample server, every fourth study of a day brings an event.
TEST_F(Awakening, AnEventRaisesTheProgressOfAnAwakening) {
    openGrownUp(School::Awakening, awakening(0) + "player.school.studies = 3");
    taps({FirstStudy, "OK"});
    expect({"<The lost book>", "It lay under the old tree."});
    for (int i = 0; i < 3; ++i) tap(Outside);  // reads the event
    stage.run(3);
    expect({"Free 26/30"});                                    // the next offer has appeared
    EXPECT_EQ(G::generalSchoolAwakeInfo.progress, 15u + 30u);  // 15 for the study, and 5% of 600 for the event
}

TEST_F(Awakening, ACompletedChainOfEventsIsRewarded) {
    const std::string fourEvents = "kai.awake.chain = { 1, 2, 3, 1 } ";  // reading, fencing, walking and reading
    openGrownUp(School::Awakening, awakening(0) + fourEvents);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Chain!"), 1);  // Only fencing continues the chain.
    tap("Chains");
    expect({"Reading+Fencing+Walking+Reading+Fencing=Progress", "Walking+Fencing+Reading+Fencing+Reading=Bun*15"});
    tap(CloseDialog);
    taps({"Fencing", "OK"});
    stage.run(1.5f);
    expect({"The chain is complete: Progress"});
}

TEST_F(Awakening, AnUnknownEventDoesNotBlockTheAwakening) {
    openGrownUp(School::Awakening);
    const Packet_S2C_GeneralSchoolAwakeTrain unknownEvent{.eventId = 77};
    const Packet_S2C_GeneralSchoolAwakeInfo progress{.progress = 300};  // without any, the study would count as refused
    stage.server(on(C_2_S_GENERAL_SCHOOL_AWAKE_TRAIN, sends(S_2_C_GENERAL_SCHOOL_AWAKE_TRAIN, unknownEvent) +
                                                          sends(S_2_C_GENERAL_SCHOOL_AWAKE_INFO, progress)));
    taps({FirstStudy, "OK"});
    stage.run(4);
    taps({"Break off"});  // The buttons still work.
    expect({"Break the awakening off for 10 gold? You get materials back."});
}

TEST_F(Awakening, AnAwakeningChildCanBuyASkill) {
    openGrownUp(School::Awakening, awakening(0, OffersMaze));
    expect({"50"});  // the price of the skill
    taps({"Maze", "OK"});
    stage.run(6);  // until the next offer has appeared
    EXPECT_EQ(paid(), 50);
    EXPECT_FALSE(stage.shows("Maze"));  // The next offer doesn't have it.
    taps({"Progress"});
    expect({"Maze"});  // among the skills that he can choose at the end
}

TEST_F(Awakening, ABoughtSkillIsNotOfferedAgain) {
    openGrownUp(School::Awakening, awakening(0, OffersMaze, FeintAndMaze));  // He has already bought "Maze".
    expect({FirstStudy});
    EXPECT_FALSE(stage.shows("Maze"));  // although the server offers it
}

TEST_F(Awakening, TheRebuildingButtonGivesAChildANewOccupation) {
    openGrownUp(School::Awakening, awakening(0, OffersRebuilding));
    expect({"Chief"});  // his occupation
    taps({"Rebuilding", "OK"});
    expect({"Rider"});
    EXPECT_FALSE(stage.shows("Chief"));
}

TEST_F(Awakening, AfterTheLastStudyTheChildCanChooseASkill) {
    openGrownUp(School::Awakening, awakening(585));  // The study brings the last 15 of 600.
    taps({FirstStudy, "OK"});
    stage.run(4);
    expect({"Choose a skill"});
}

TEST_F(Awakening, TheAutomaticAwakeningTakesTheChosenNumberOfStudies) {
    openGrownUp(School::Awakening);
    awakenAutomatically({FirstMode}, "2");
    expect({"Free 28/30"});
}

TEST_F(Awakening, TheAutomaticAwakeningBuysSkillsIfThePlayerWantsThem) {
    openGrownUp(School::Awakening, awakening(0, OffersMaze));
    awakenAutomatically({FirstMode, TakeEverySkill}, "2");  // "Maze" for 50 gold, and a free study
    EXPECT_EQ(paid(), 50);
    expect({"Free 28/30"});
}

TEST_F(Awakening, TheAutomaticAwakeningStopsWhenTheGoldRunsOut) {
    openGrownUp(School::Awakening, "player.gold, player.school.studies = 59, 30");  // No free study is left today.
    awakenAutomatically({BestMode}, "5");
    // The game asks for new offers until one has a study of the best grade. The first new offer is free, and the second
    // one costs 20 gold. Its best study costs 20 gold, too, and brings 45 progress. The remaining 19 gold aren't enough
    // for another offer.
    EXPECT_EQ(paid(), 40);
    EXPECT_EQ(G::generalSchoolAwakeInfo.progress, 45u);
    EXPECT_FALSE(stage.shows(BlocksTouches));
    EXPECT_FALSE(stage.shows("Begin"));  // The settings have closed.
}

TEST_F(Awakening, TheAutomaticAwakeningStopsAfterARefusedStudy) {
    openGrownUp(School::Awakening);
    arrives(Material + " = 0");  // The game still believes that the player has enough.
    awakenAutomatically({FirstMode}, "5");
    EXPECT_EQ(stage.timesSent(C_2_S_GENERAL_SCHOOL_AWAKE_TRAIN), 1);
    tap("Break off");  // The buttons work again.
    expect({"Break the awakening off for 10 gold? You get materials back."});
}

TEST_F(Awakening, TheAutomaticAwakeningAsksBeforeTheLastStudy) {
    openGrownUp(School::Awakening, awakening(573));
    awakenAutomatically({FirstMode}, "9");  // The first study brings 15 progress. The game asks from 588 on.
    expect({"This may be the last study. Go on?"});
    taps({"OK"});
    stage.run(5);
    EXPECT_EQ(kai().stage, School::ChoosingSkill);
}

TEST_F(Awakening, BreakingOffAnAwakeningReturnsTheMaterials) {
    openGrownUp(School::Awakening, awakening(300));
    taps({"Break off", "OK"});
    // The awakening was half complete, so half of 500, 200, 50, 670, 270 and 110 return.
    expect({"Materials returned: 250 I,100 II,25 III,335 IV,135 V,55 VI"});
    expect({"Graduate"});
}

// The server has carried out the study, but its message with the next offer got lost. The game must load this offer
// again, and show it.
TEST_F(Awakening, TheOfferOfStudiesIsLoadedAgainIfTheReplyWasLost) {
    openGrownUp(School::Awakening);
    loseReply(stage, S_2_C_GENERAL_SCHOOL_AWAKE_INFO);
    awakenAutomatically({FirstMode}, "5");
    expect({BlocksTouches, "Free 30/30"});
    stage.run(Timeout);  // until the game no longer waits for the lost reply
    expect({"Free 29/30"});
    EXPECT_FALSE(stage.shows(BlocksTouches));
}

TEST_F(Awakening, TheFirstStudyCanBeChosenAsSoonAsItAppears) {
    openGrownUp(School::Awakening);
    // The player has the material for a study, but the game learns this only when the page of the child opens.
    arrives(Material + " = 0 sendMaterials() " + Material + " = 5");
    stage.moveServer(0.5);
    stage.tap("First son");
    ASSERT_TRUE(stage.until([this] { return stage.shows(FirstStudy); }));
    stage.frame();  // The new amount of material arrives one frame after the study.
    stage.tap(FirstStudy);
    stage.run(0.1f);
    expect({"CCOKDialog"});  // the question about the costs
}

// When an awakening is complete, its page closes after a moment. By then, the player may have selected another child.
TEST_F(Awakening, TheSelectedChildStaysSelectedWhenAnotherCompletesItsAwakening) {
    openGrownUp(School::Awakening, awakening(585) + sister(2, "Lan"));  // The next study is Kai's last one.
    stage.tap(FirstStudy);
    stage.run(0.4f);
    stage.tap("OK");
    // Selects Lan as soon as the game allows it.
    for (int i = 0; i < 200 && !stage.shows("Graduate"); ++i) {
        stage.tap("Lan");
        stage.run(0.02f);
    }
    stage.run(1);
    expect({"Graduate"});  // She has graduated, and he hasn't.
}

TEST_F(Awakening, TheOpenSchoolShowsThatFreeStudiesAreAvailableAgain) {
    openGrownUp(School::Awakening, "player.school.studies = 30");
    expect({"Free 0/30"});
    // A new day begins on the server, which then sends Kai's studies again.
    arrives(
        "player.school.studies = 0 "
        "local kai, refreshes = 0, 0 asks(C_2_S_GENERAL_SCHOOL_AWAKE_INFO, u32(kai), u32(refreshes))");
    expect({"Free 30/30"});
}

// The new skill at the end of an awakening

TEST_F(Awakening, AnAwakenedChildLearnsAChosenSkill) {
    openGrownUp(School::ChoosingSkill, awakening(600, OnlyStudies, FeintAndMaze));
    expect({"Sex", "Boy", "Lead"});  // the page shows the child
    taps({"Choose a skill", "Maze", "Learn", "OK"});
    stage.run(2);
    expect({"Awakened", "Maze", "Reawaken"});
    EXPECT_FALSE(stage.shows("Learn"));  // The list of skills has closed.
}

// Checks the sample server, on which other tests rely.
TEST_F(Awakening, AnAwakenedGeneralGainsTheExperienceOfHisStudies) {
    openGrownUp(School::ChoosingSkill, "kai.awakening = experienceFrom(1)");  // enough to rise from level 1
    taps({"Choose a skill"});
    tap(FirstSkill);
    taps({"Learn", "OK"});
    EXPECT_EQ(stage.atServer("player.generals[" + to_str(KaiAsGeneral) + "].level"), "2");
}

TEST_F(Awakening, TwoChildrenCannotLearnTheSameSkill) {
    openGrownUp(School::ChoosingSkill, sister(2, "Lan"));
    expect({"Feint"});  // Lan's skill, in the list of children
    taps({"Choose a skill"});
    tap(FirstSkill);
    taps({"Learn", "OK"});
    expect({"Another child has Feint, so Feint cannot be learnt"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolAwakeSkillChoose>());
}

// A second finger rests on another skill, and lifts while the question is open.
TEST_F(Awakening, AChildLearnsTheSkillInTheQuestionEvenIfAnotherIsSelectedBehindIt) {
    openGrownUp(School::ChoosingSkill, awakening(600, OnlyStudies, FeintAndMaze));
    taps({"Choose a skill"});
    tap(FirstSkill);
    constexpr CCPoint secondSkill = FirstSkill + CCPoint{120, 0};
    stage.touchDown(secondSkill, 1);
    taps({"Learn"});
    stage.touchUp(secondSkill, 1);
    stage.run(0.3f);
    taps({"OK"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSchoolAwakeSkillChoose>().skillId, Feint);
}

TEST_F(Awakening, TheSkillsOfAChildAreListedEvenIfTheyArriveLate) {
    openGrownUp(School::ChoosingSkill, awakening(600, OnlyStudies, FeintAndMaze));
    stage.moveServer(0.5);
    stage.tap("First son");       // requests the skills again
    stage.tap("Choose a skill");  // before they have arrived
    stage.settle();
    expect({"Feint", "Maze"});
}

TEST_F(Awakening, AChosenSkillIsLearntEvenIfTheReplyIsVeryLate) {
    openGrownUp(School::ChoosingSkill);
    taps({"Choose a skill"});
    tap(FirstSkill);
    taps({"Learn"});
    stage.moveServer(VeryLate);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Not yet");  // closes the list of skills
    stage.run(15);         // The reply arrives.
    expect({"Awakened", "Reawaken"});
    EXPECT_EQ(CCDataTools::getGeneralInfo(KaiAsGeneral).number("skillId"), int(Feint));
}

}  // namespace
