
#include "features/school/School.h"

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
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct SchoolTest : VeteranTest {
    // Opens the school. In the script `before`, `child` is the first child on the server, and its stage has a name.
    // `player.school.offer` selects the lessons that the server offers.
    void enterSchool(const std::string& before) {
        arrives("local child, Unnamed, Learning, Specializing, Trained = player.children[1], 1, 2, 4, 5 " + before +
                " sendChildren() sendCharacter() sendMaterials()");
        open("SchoolDialog");
        stage.run(0.5f);
        gold = G::charInfo.gold;
    }
    void enterLessons(const std::string& before = "") {
        enterSchool("child.stage, child.teacher = Learning, 1 " + before);
        tap("Go ahead");
    }
    void enterGrown(School::Stage stage, const std::string& before = "") {
        enterSchool("child.general, child.occupation, child.skill, child.stage = 61, 1, 3, " + std::to_string(stage) +
                    " " + before);
        this->stage.run(1);
    }
    void enterFighting() {
        enterGrown(School::Graduated,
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
    void listen() {
        while (stage.shows("showConmentLayer")) tap(Outside);
    }
    void enterAt(CCPoint field, const char* text) {
        stage.tap(field);
        stage.type(text);
        tap(Outside);
        stage.run(0.5f);
    }
    void awakenByItself(CCPoint mode, const char* count) {
        tap("Automatic");
        tap(mode);
        enterAt({400, 127}, count);
        tap("Begin");
        stage.run(15);
    }
    int64_t paid() const { return gold - G::charInfo.gold; }
    static const GeneralSchoolChild& child() { return School::child(0); }
    static constexpr CCPoint AppointTeacher{340, 65};
    static constexpr CCPoint FirstName{356, 272},
        NewName{353, 238};  // the fields of the two dialogs for a child's name
    static constexpr char Rename[] = "c299_1.png";
    // Boxes in the dialog for automatic studies: always the first study, or only the best one
    static constexpr CCPoint FirstMode{267, 377}, BestMode{267, 347};
    static constexpr CCPoint FirstSkill{399, 343};

    // From now on, the server's messages with this id get lost.
    void loseReplies(uint32_t id) {
        stage.server(
            fillText("reply = send function send(id, ...) if id ~= {0} then reply(id, ...) end end", {to_str(id)}));
    }
    static std::string sendsChild() { return "send(S_2_C_GENERAL_SCHOOL_CHILD_INFO, childRecord(player.children[1]))"; }
    static constexpr const char* Sister =
        "player.children[2] = { name = 'Lan', number = 1, sex = 0, temperament = 1, hobby = 1, teacher = 0, "
        "talents = child.talents, progress = 0, stage = 6, general = 71, occupation = 1, skill = 10, born = 0 }";
    int64_t gold = 0;
};

TEST_F(SchoolTest, AfterABirthTheSchoolAsksForTheChildsName) {
    open("SeraglioSence",
         "local child, unnamed = player.children[1], 1 child.name, child.stage, child.born = '', unnamed, now() + 3");
    stage.run(4);          // the player waits in the harem until the birth
    taps({"d857_1.png"});  // the sign to the rooms
    stage.run(0.3f);
    expect({"showChildLayer"});
    tap({640, 315});  // closes the message about the birth
    expect({"SchoolDialog", "Your child needs a name."});
    EXPECT_FALSE(stage.shows("CellaDialog"));
    EXPECT_EQ(G::isHasNewChild, 0);
}

TEST_F(SchoolTest, UnbornChildrenAreNotListed) {
    enterSchool("child.born = now() + 999 " + std::string(Sister) +
                " local lan = player.children[2] lan.stage, lan.general, lan.occupation, lan.skill = Learning, 0, 0, 0 "
                "lan.temperament, lan.hobby = 9, 99");  // the game knows no such temperament or hobby
    expect({"Second child", "Lan", "Girl"});
    EXPECT_FALSE(stage.shows("Kai"));
    taps({"Rules"});
    taps({ClosePanel, "Back"});
    enterSchool("player.children = {}");
    tap("Go ahead");
    expect({"Make your choice first"});
}

TEST_F(SchoolTest, AChildCannotGetANameThatIsAlreadyTaken) {
    enterSchool("child.name, child.stage = '', Unnamed");
    taps({"OK"});
    enterAt(FirstName, "Qian Bo");
    taps({"OK"});
    expect({"This name is taken", "NameGetDialog"});
    enterAt(FirstName, "Bao");
    taps({"OK"});
    EXPECT_EQ(child().name.str(), "Bao");
    EXPECT_EQ(child().stage, School::Learning);
}

TEST_F(SchoolTest, RenamingAChildCosts200Gold) {
    enterSchool("child.name, child.stage = 'Bao', Learning");
    taps({Rename, "OK"});
    expect({"Jun"});
    enterAt(NewName, "a,b");
    taps({"Confirm", "OK"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolChildRename>());
    const uint32_t gold = std::exchange(G::charInfo.gold, 199);
    const char* const randomName = "f179_1.png";
    taps({randomName, "Confirm", "OK"});
    expect({"You do not have enough gold"});
    G::charInfo.gold = gold;
    taps({"Confirm", "OK"});
    EXPECT_EQ(child().name.str(), "Lian");
    EXPECT_FALSE(stage.shows("Bao"));
    EXPECT_EQ(paid(), 200);
}

// The naming dialog must close even if the server's answer is lost. The server names a child only once, so it would
// refuse a second try.
TEST_F(SchoolTest, TheNamingDialogClosesEvenIfTheReplyIsLost) {
    enterSchool("child.name, child.stage = '', Unnamed");
    taps({"OK"});
    enterAt(FirstName, "Bao");
    stage.server(
        on(C_2_S_GENERAL_SCHOOL_CHILD_CREATE, "local child = player.children[1] child.name, child.stage = 'Bao', 2"));
    taps({"OK"});
    EXPECT_FALSE(stage.shows("NameGetDialog"));
    expect({"Bao"});
}

TEST_F(SchoolTest, TheNewNameOfAChildIsShownEvenIfTheReplyIsLost) {
    enterSchool("child.stage = Learning");
    loseReplies(S_2_C_GENERAL_SCHOOL_CHILD_RENAME);
    taps({Rename, "OK", "Confirm", "OK"});
    EXPECT_FALSE(stage.shows("CChangeChildNameDialog"));
    expect({"Jun"});
}

TEST_F(SchoolTest, ALateNameSuggestionDoesNotReplaceTheTypedName) {
    enterSchool("child.stage = Learning");
    tap(Rename);
    stage.moveServer(40);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap(NewName);
    stage.type("Bao");
    stage.run(15);
    expect({"Bao"});
}

TEST_F(SchoolTest, AChildIsRenamedEvenIfTheDialogIsClosedBeforeTheReply) {
    enterGrown(School::Graduated, "player.generals[61] = newGeneral(61, 1)");
    School::reloadGenerals();
    taps({Rename, "OK", "Confirm"});
    stage.moveServer(40);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Not now");
    stage.run(15);
    EXPECT_EQ(child().name.str(), "Jun");
    EXPECT_EQ(G::generalMap[61].name.str(), "Jun");
}

TEST_F(SchoolTest, OnlyTheFirstTeacherOfAChildIsFree) {
    enterSchool("child.stage, child.progress = Learning, 84");
    tap("Go ahead");
    expect({"50%"});
    taps({"Appoint"});
    taps({"Guan Lie"});
    tap(AppointTeacher);
    expect({"I shall teach Kai all that I know.", "50.00%", "30/30"});
    EXPECT_EQ(paid(), 0);
    listen();
    taps({"Teacher", "OK"});
    taps({"Mei Lan"});
    tap(AppointTeacher);
    EXPECT_EQ(child().teacherId, 3u);
    EXPECT_EQ(paid(), 20);
}

// The answer arrives after the player has closed the list of teachers. The school must still show the new teacher.
// Otherwise the player might appoint another one, which costs 20 gold.
TEST_F(SchoolTest, TheTrainButtonAppearsEvenIfTheListOfTeachersIsClosedBeforeTheReply) {
    enterSchool("child.stage = Learning");
    taps({"Go ahead", "Appoint", "Guan Lie"});
    stage.moveServer(40);
    stage.tap(AppointTeacher);
    stage.run(Timeout);
    stage.tap(CloseDialog);
    stage.run(15);
    expect({"Train", "Teacher"});
}

TEST_F(SchoolTest, TheListOfTeachersStaysOpenIfTheServerRefusesTheChoice) {
    enterLessons("child.progress, charge = 50, function() end");  // the server refuses all payments
    taps({"Restart", "OK"});
    expect({"Train"});
    taps({"Teacher", "OK", "Mei Lan"});
    tap(AppointTeacher);
    expect({"ChooseTeacher"});
    EXPECT_FALSE(stage.shows("showConmentLayer"));
}

TEST_F(SchoolTest, TheFirst30LessonsOfADayAreFree) {
    enterLessons("child.progress, player.school.lessons = 0, 29");
    tap("Train");
    expect({"Choose a project first"});
    stage.run(4);
    tap("Poetry");
    tap("Train");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSchoolProjectTrain>().slot, 2u);
    expect({"Kai did well at poetry.", "0.59%", "0/30"});
    listen();
    taps({"Chess", "Train"});
    expect({"This lesson costs 20 gold."});
    taps({"OK"});
    listen();
    taps({"Others", "OK", "Others"});
    expect({"A new offer costs 20 gold."});
    EXPECT_EQ(paid(), 20);
}

TEST_F(SchoolTest, ALessonCanBePaidWithTheLastGold) {
    enterLessons("child.progress, player.school.lessons, player.gold = 0, 31, 20");
    taps({"Chess", "Train"});
    expect({"This lesson costs 20 gold."});
    tap("OK");
    EXPECT_EQ(paid(), 20);
}

TEST_F(SchoolTest, ALessonSucceedsIfTheTeacherIsGoodAtItsSubject) {
    for (const auto& [teacher, outcome] :
         {std::pair{"1", "Kai had no mind for poetry."}, {"3", "Kai did well at poetry."}}) {
        enterLessons(std::string("player.school.offer, player.school.lessons, child.teacher = 0, 3, ") + teacher);
        stage.run(4);
        taps({"Poetry", "Train"});
        expect({outcome});
        listen();
        tap("Back");
    }
}

TEST_F(SchoolTest, AutoTrainForZeroLessonsDoesNotStart) {
    enterLessons();
    tap("Auto train");
    expect({"8"});
    const CCPoint numberOfLessons{276, 287};
    enterAt(numberOfLessons, "0");
    taps({"Go ahead"});
    expect({"OneKeyTrainLayer"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolUseGodBless>());
}

TEST_F(SchoolTest, AutoTrainStopsWhenTheGoldRunsOutOrALessonIsRefused) {
    // If `charge` does nothing, the server refuses all payments.
    for (const auto& [before, lessons] :
         {std::pair{"player.gold = 15", 1u}, {"player.gold = 999 charge = function() end", 0u}}) {
        enterLessons(std::string("child.progress, player.school.offer = 0, 0 ") + before);
        taps({"Auto train", "Go ahead"});
        stage.run(3);
        EXPECT_EQ(child().progress, lessons);
        EXPECT_FALSE(stage.shows("CNoTouchProgress"));
        listen();
        tap("Back");
    }
}

// The server has carried out a request, but its answer got lost. The game must then show the server's state. Otherwise
// the next tap would train another lesson, or break off the awakening that has just begun.
TEST_F(SchoolTest, TheNextLessonsAreOfferedEvenIfTheReplyToALessonIsLost) {
    enterLessons("child.progress, player.school.offer = 0, 0");
    loseReplies(S_2_C_GENERAL_SCHOOL_PROJECT_TRAIN);
    taps({"Riding", "Train"});
    stage.run(Timeout);
    tap("Go ahead");
    expect({"Wrestling", "0.60%"});
}
TEST_F(SchoolTest, AChildsSecondAwakeningBeginsEvenIfTheReplyIsLost) {
    enterGrown(School::Awakened);
    loseReplies(S_2_C_GENERAL_SCHOOL_CHILDREN_INFO);
    taps({"Reawaken", "OK"});
    stage.run(Timeout);
    expect({"Reading"});
    EXPECT_EQ(paid(), 100);
}

TEST_F(SchoolTest, AutoTrainIsOffWhenThePlayerReturnsToTheSchool) {
    enterLessons("child.progress, player.school.offer, player.school.lessons = 0, 0, 31");
    stage.moveServer(0.3);
    stage.tap("Auto train");
    stage.run(0.4f);
    stage.tap("Go ahead");
    stage.run(0.2f);
    open("CCMainCtiyScene");
    open("SchoolDialog");
    taps({"Go ahead", "Chess", "Train"});
    expect({"This lesson costs 20 gold."});
}

TEST_F(SchoolTest, NoLessonIsSelectedAfterSwitchingToAnotherSeriesOfLessons) {
    enterLessons("child.general, child.stage = 61, Specializing");
    taps({"Attack", "Sword", "Series", "Body", "Train"});
    expect({"Choose a project first"});
}

TEST_F(SchoolTest, ScrollingTheListOfChildrenSelectsNoOtherChild) {
    enterLessons(std::string(Sister) + R"(
        for i = 3, 4 do
            local other = { number = i - 1, former = false, name = 'Child ' .. i }
            player.children[i] = setmetatable(other, { __index = player.children[2] })
        end
    )");
    dragVia({100, 150}, {100, 200}, {100, 250});
    expect({"Train"});
    tap("Child 3");
    expect({"Graduate"});
}

TEST_F(SchoolTest, AButtonToChooseAPortraitAppearsWhenAChildHasGrownUp) {
    const Packet_S2C_GeneralSchoolProjectTrain lastLesson{.result = 1, .kind = lastLesson.ChooseFace};
    enterLessons(on(C_2_S_GENERAL_SCHOOL_PROJECT_TRAIN, sends(S_2_C_GENERAL_SCHOOL_PROJECT_TRAIN, lastLesson)));
    taps({"Poetry", "Train"});
    expect({"Kai has grown up.", "Choose"});
    EXPECT_EQ(child().stage, School::Faceless);
}

TEST_F(SchoolTest, TheLessonsOfTheSelectedChildAppearEvenIfThePlayerSwitchesQuickly) {
    enterSchool("child.stage, child.teacher = Learning, 1 " + std::string(Sister) +
                " player.children[2].stage, player.children[2].teacher = Learning, 1");
    // Each child has a single lesson to choose from.
    stage.server(R"(
        on(C_2_S_GENERAL_SCHOOL_CHILD_TEACHER, function(message)
            local teacher, child = 1, message:u32()
            local lesson = child == 0 and 1 or 3
            send(S_2_C_GENERAL_SCHOOL_PROJECT_INFO, u32(teacher), u32(0):rep(3), u32(child), u32(0), rows(u32, { lesson }, u32))
        end)
    )");
    stage.moveServer(3);
    for (const char* name : {"Go ahead", "Lan", "Go ahead"}) {
        stage.tap(name);
        stage.run(1);
    }
    stage.settle();
    expect({"Wrestling"});
}

// The first answer arrives after the player has closed the list of teachers, and the second one after he has closed the
// school. The child must still change.
TEST_F(SchoolTest, ALessonCountsEvenIfThePlayerLeavesTheSchoolBeforeTheReply) {
    enterLessons("child.progress = 119");
    taps({"Teacher", "OK", "Mei Lan"});
    stage.moveServer(40);
    stage.tap(AppointTeacher);
    stage.run(Timeout);
    stage.tap(CloseDialog);
    stage.run(15);
    EXPECT_EQ(child().teacherId, 3u);
    stage.tap("Poetry");
    stage.tap("Train");
    stage.run(Timeout);
    stage.tap("Back");
    stage.run(15);
    EXPECT_EQ(child().stage, School::Faceless);
}

TEST_F(SchoolTest, AGeneralWhoRestartsSchoolLeavesTheArmyEvenIfTheReplyIsLate) {
    enterFighting();
    const int32_t before = CCDataTools::resetFormationPower();
    stage.server("function sendForce() end");
    tap("Restart");
    stage.moveServer(40);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Back");
    stage.run(15);
    EXPECT_EQ(child().stage, School::Learning);
    EXPECT_FALSE(ownGeneral(61));
    EXPECT_LT(CCDataTools::resetFormationPower(), before);
}

TEST_F(SchoolTest, AChildStaysLinkedToItsGeneralWhenTheGeneralAdvances) {
    enterFighting();
    arrives("send(S_2_C_GENERAL_EPIPHANY, u32(61), u32(1), general(newGeneral(62, 1)))");
    EXPECT_EQ(child().generalId, 62u);
}

// If the player stops an automatic run, its current lesson still counts. The answer brings new projects to choose from.
TEST_F(SchoolTest, TheCurrentLessonIsCompletedAfterAutoTrainIsStopped) {
    enterLessons("child.progress, player.school.offer, child.talents = 0, 0, { 40.5, 40, 40, 0.9, 0.9, 0.8 }");
    const auto halt = [this] {
        stage.moveServer(0.5);
        stage.tap("Auto train");
        stage.run(0.4f);
        stage.tap("Go ahead");
        stage.run(0.1f);
        stage.tap("Stop");
        stage.run(0.1f);
    };
    halt();
    stage.tap("Others");
    EXPECT_FALSE(stage.shows("OK"));
    stage.tap("Riding");
    stage.tap("Train");
    stage.run(4);
    EXPECT_EQ(child().progress, 1u);
    expect({"0.59%"});
    EXPECT_EQ(child().leader, 41.25);
    stage.tap("Wrestling");
    stage.tap("Train");
    stage.run(4);
    EXPECT_EQ(child().strength, 40.5);

    arrives("player.school.offer = 2");
    tap("Others");
    tap("OK");
    halt();
    stage.tap("Back");
    stage.run(4);
    EXPECT_EQ(child().progress, 3u);
}

TEST_F(SchoolTest, AChildWhoCompletesSchoolBecomesAGeneral) {
    enterLessons();
    taps({"Auto train", "Go ahead"});
    stage.run(3);
    EXPECT_EQ(paid(), 8 * 10 + 2 * 20);  // eight blessings and three new offers, the first of which was free
    EXPECT_EQ(G::oneKeyTrainStatus, 0);
    expect({"Choose a portrait for Kai."});
    listen();
    tap("Choose");
    const CCPoint firstPortrait{365, 325};
    tap(firstPortrait);
    taps({"Choose"});
    EXPECT_EQ(child().generalId, 61u);
    arrives("player.children[1].progress = 46 sendChildren()");
    taps({"Go ahead", "Attack"});
    const CCPoint sword{330, 210};
    stage.touchDown(sword);
    expect({"Sword teaches"});
    stage.touchUp(sword);
    taps({"Train"});
    expect({"Sword is still hard.", "99.40%"});
    listen();
    taps({"Train"});
    expect({"Kai reports for duty!", "Graduate", "Iron Roar"});
    ASSERT_TRUE(ownGeneral(61));
    EXPECT_EQ(ownGeneral(61)->leader, int(child().leader));
    listen();
    stage.run(4);
    EXPECT_EQ(child().stage, School::Graduated);
}

TEST_F(SchoolTest, AfterStudyingANewSkillTheFormerOneCanBeChosenAgain) {
    enterGrown(School::Graduated);
    taps({"New skill", "OK"});
    EXPECT_EQ(paid(), 500);
    expect({"Appoint"});
    arrives("local child, trained = player.children[1], 5 child.stage, child.skill = trained, 2 sendChildren()");
    taps({"First son"});
    taps({"Go ahead"});
    taps({"Go ahead"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolMakeGeneral>());
    taps({"Former study", "Go ahead"});
    expect({"Graduate", "Song of Fire"});
    EXPECT_EQ(CCDataTools::getGeneralInfo(61).number("skillId"), 3);
    taps({"Restart", "OK"});
    EXPECT_EQ(child().stage, School::Learning);
    EXPECT_EQ(paid(), 550);
}

TEST_F(SchoolTest, AGeneralWhoStudiesANewSkillKeepsHisLevel) {
    enterFighting();
    taps({"New skill", "OK"});
    EXPECT_EQ(stage.atServer("playerForce() - generalForce(player.generals[2])"), "0");
    arrives("local child, trained = player.children[1], 5 child.stage, child.skill = trained, 2 sendChildren()");
    taps({"First son", "Go ahead", "Former study", "Go ahead"});
    ASSERT_TRUE(ownGeneral(61));
    EXPECT_EQ(ownGeneral(61)->level, 150);
}

TEST_F(SchoolTest, TheChoiceBetweenTheOldAndNewSkillStaysOpenAfterARefusal) {
    enterGrown(School::Trained, "child.former = { talents = child.talents, occupation = 2, skill = 2 }");
    stage.server(on(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL, sendsChild()));
    taps({"Go ahead", "Former study", "Go ahead"});
    expect({"Former study"});
}

// All answers may arrive in one frame. The game must still show how the fight force has changed.
TEST_F(SchoolTest, TheLossOfFightForceIsShownWhenAGeneralRestartsSchool) {
    enterFighting();
    const int32_t before = CCDataTools::resetFormationPower();
    stage.moveServer(0);
    tap("Restart");
    stage.tap("OK");
    stage.run(0.15f);
    EXPECT_LT(CCDataTools::resetFormationPower(), before);
    expect({std::to_string(before).c_str()});
}

TEST_F(SchoolTest, AFreeAwakeningNeedsOnlyOneConfirmationEvenIfADiscountEnds) {
    enterGrown(School::Graduated);
    G::s_isDiscountActivity = true;
    G::s_activityIdAndDiscount[int(Discount::Awakening)] = {true, 50};
    tap("Awaken");
    G::s_isDiscountActivity = false;
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_TRUE(stage.hasSent<Packet_C2S_GeneralSchoolAwakeInfo>());
}

TEST_F(SchoolTest, AnAwakenedChildLearnsAChosenSkill) {
    enterGrown(School::Graduated, "player.school.studies = 3");
    taps({"Awaken", "OK"});
    taps({"Reading", "OK"});
    expect({"<The lost book>"});
    for (int i = 0; i < 3; ++i) tap(Outside);
    stage.run(3);
    expect({"Free 26/30", "245"});
    taps({"Others"});
    stage.run(4);
    taps({"Maze", "OK"});
    stage.run(6);
    EXPECT_EQ(paid(), 50);
    EXPECT_FALSE(stage.shows("Maze"));
    taps({"Progress"});
    // "Reading" and "The lost book" have together raised the progress to 7 percent. "Reading" has also raised a talent
    // to 41.
    expect({"7/100", "41/103", "Maze"});
    taps({"Close", "Chains"});
    tap({625, 418});  // closes the list of chains

    arrives("player.children[1].awake.progress = 575");
    awakenByItself(FirstMode, "9");
    expect({"This may be the last study. Go on?"});
    taps({"OK"});
    stage.run(5);
    taps({"Choose a skill", "Maze"});
    taps({"Learn", "OK"});
    stage.run(2);
    expect({"Awakened", "Maze", "Reawaken"});
    // Each of the four studies has brought 50000 experience.
    EXPECT_EQ(stage.atServer("player.generals[61].level"), "8");
}

TEST_F(SchoolTest, TheRebuildingButtonGivesAChildANewOccupation) {
    enterGrown(School::Awakening, "player.children[1].awake = { progress = 0, offer = 4, chain = {}, skills = {} }");
    stage.run(3);
    expect({"Chief"});
    taps({"Rebuilding", "OK"});
    expect({"Rider"});
    EXPECT_FALSE(stage.shows("Chief"));
}

TEST_F(SchoolTest, AChildWhoseSkillBelongsToNoSeriesIsOfferedSeveralSeriesOfLessons) {
    enterLessons(
        "child.stage, child.skill = Specializing, 9 "
        "child.former = { talents = child.talents, occupation = 1, skill = 9 }");
    expect({"Strategy", "Body", "Attack"});
}

TEST_F(SchoolTest, TheAutomaticAwakeningStopsWhenTheGoldRunsOut) {
    enterGrown(School::Awakening, "player.gold, player.school.studies = 59, 30");
    awakenByItself(BestMode, "5");
    EXPECT_EQ(paid(), 40);  // 20 for an offer and 20 for a study. The first offer was free
    EXPECT_EQ(G::generalSchoolAwakeInfo.progress, 45u);
    EXPECT_FALSE(stage.shows("CNoTouchProgress"));
}

TEST_F(SchoolTest, TheServerDoesNotOfferABoughtSkillAgain) {
    enterGrown(School::Awakening,
               "player.children[1].awake = { progress = 0, offer = 2, chain = {}, skills = { 10 } }");
    EXPECT_EQ(G::generalSchoolAwakeInfo.special, 6);  // the id of the skill that the player can buy
    arrives(
        "player.children[1].awake.skills[2] = 6 "
        "received(player.link, u32(C_2_S_GENERAL_SCHOOL_AWAKE_INFO) .. u32(0) .. u32(0))");
    EXPECT_EQ(G::generalSchoolAwakeInfo.special, 0);
}

TEST_F(SchoolTest, TheAutomaticAwakeningStopsAfterARefusedStudy) {
    enterGrown(School::Awakening);
    arrives("player.materials[26] = 0");  // the game still believes that he has this material for the study
    awakenByItself(FirstMode, "5");
    EXPECT_EQ(stage.timesSent(C_2_S_GENERAL_SCHOOL_AWAKE_TRAIN), 1);
}

TEST_F(SchoolTest, BreakingOffAnAwakeningReturnsTheMaterials) {
    enterGrown(School::Awakening);
    const Packet_S2C_GeneralSchoolAwakeTrain unknownEvent{.eventId = 77};
    stage.server(on(C_2_S_GENERAL_SCHOOL_AWAKE_TRAIN,
                    sends(S_2_C_GENERAL_SCHOOL_AWAKE_TRAIN, unknownEvent) +
                        sends(S_2_C_GENERAL_SCHOOL_AWAKE_INFO, Packet_S2C_GeneralSchoolAwakeInfo{.progress = 300})));
    taps({"Reading", "OK"});
    stage.run(4);
    arrives("player.children[1].awake.progress = 300");
    taps({"Break off", "OK"});
    expect({"Materials returned: 250 I,100 II,25 III,335 IV,135 V,55 VI"});
    stage.run(1);
    expect({"Graduate"});
}

TEST_F(SchoolTest, TwoChildrenCannotLearnTheSameSkill) {
    enterGrown(School::ChoosingSkill, Sister);
    taps({"Choose a skill"});
    tap(FirstSkill);
    taps({"Learn", "OK"});
    expect({"Another child has Feint, so Feint cannot be learnt"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSchoolAwakeSkillChoose>());
}

// A second finger rests on another skill, and lifts while the question is open.
TEST_F(SchoolTest, AChildLearnsTheSkillInTheQuestionEvenIfAnotherIsSelectedBehindIt) {
    enterGrown(School::ChoosingSkill,
               "player.children[1].awake = { progress = 0, offer = 0, chain = {}, skills = { 10, 6 } }");
    taps({"Choose a skill"});
    tap(FirstSkill);
    constexpr CCPoint other = FirstSkill + CCPoint{120, 0};
    stage.touchDown(other, 1);
    taps({"Learn"});
    stage.touchUp(other, 1);
    stage.run(0.3f);
    taps({"OK"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSchoolAwakeSkillChoose>().skillId,
              G::generalSchoolAwakeInfo.skillIds[0]);
}

// The page of the child appears before its skills have arrived.
TEST_F(SchoolTest, AChosenSkillIsLearntEvenIfTheReplyIsVeryLate) {
    enterGrown(School::ChoosingSkill);
    stage.moveServer(0.5);
    stage.tap("First son");
    stage.tap("Choose a skill");
    stage.run(2);
    stage.tap(FirstSkill);
    stage.tap("Learn");
    stage.run(0.4f);
    stage.moveServer(40);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Not yet");
    stage.run(60);
    expect({"Awakened", "Reawaken"});
    EXPECT_EQ(CCDataTools::getGeneralInfo(61).number("skillId"), 10);
}

TEST_F(SchoolTest, AGraduateBecomesAGeneralWhenSelectedAgainAfterALostReply) {
    enterSchool(
        "child.general, child.occupation, child.skill, child.stage = 61, 1, 3, Trained "
        "on(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL, function() end)");
    stage.run(Timeout);
    stage.server(on(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL,
                    "local graduated = 6 player.children[1].stage = graduated " + sendsChild()));
    tap("First son");
    expect({"Kai reports for duty!", "Graduate"});
}

// The server has carried out the study, but its message with the next offer got lost. The game must load this offer
// again, and show it.
TEST_F(SchoolTest, TheOfferOfStudiesIsLoadedAgainIfTheReplyWasLost) {
    enterGrown(School::Awakening);
    loseReplies(S_2_C_GENERAL_SCHOOL_AWAKE_INFO);
    awakenByItself(FirstMode, "5");
    stage.server("send = reply");
    expect({"CNoTouchProgress", "Free 30/30"});
    stage.run(17);
    expect({"Free 29/30"});
    EXPECT_FALSE(stage.shows("CNoTouchProgress"));
}

TEST_F(SchoolTest, TheFirstStudyCanBeChosenAsSoonAsItAppears) {
    enterGrown(School::Awakening);
    // The player has the material for a study, but the game learns this only when the page of the child opens.
    arrives("player.materials[26] = 0 sendMaterials() player.materials[26] = 5");
    stage.moveServer(0.5);
    stage.tap("First son");
    for (int i = 0; i < 200 && !stage.shows("Reading"); ++i) stage.frame();
    stage.frame();
    stage.tap("Reading");
    stage.run(0.1f);
    expect({"OK"});
}

// When an awakening is complete, its page closes after a moment. By then, the player may have selected another child.
TEST_F(SchoolTest, TheSelectedChildStaysSelectedWhenAnotherCompletesItsAwakening) {
    enterGrown(School::Awakening, Sister);
    arrives("player.children[1].awake.progress = 590");
    stage.tap("Reading");
    stage.run(0.4f);
    stage.tap("OK");
    for (int i = 0; i < 200 && !stage.shows("Graduate"); ++i) {
        stage.tap("Lan");
        stage.run(0.02f);
    }
    stage.run(1);
    expect({"Graduate"});
}

TEST_F(SchoolTest, TheOpenSchoolShowsThatFreeStudiesAreAvailableAgain) {
    enterGrown(School::Awakening, "player.school.studies = 30");
    expect({"Free 0/30"});
    arrives(
        "player.school.studies = 0 "
        "received(player.link, u32(C_2_S_GENERAL_SCHOOL_AWAKE_INFO) .. u32(0) .. u32(0))");
    stage.run(0.5f);
    expect({"Free 30/30"});
}

}  // namespace
