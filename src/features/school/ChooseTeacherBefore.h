// A child's training, on the right of the school: the choice of a teacher, the lessons, and what it has become. The
// pages are laid out in ChooseTeacherBeforePages.cpp.
#pragma once
#include "features/school/School.h"

class SchoolDialog;

class ChooseTeacherBefore : public CCLayer, public Widgets {
public:
    ChooseTeacherBefore(SchoolDialog& school, uint32_t index, bool isGrownUp);
    void makeGeneral();

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override { hideTips(); }
    void ccTouchCancelled(CCTouch*) override { hideTips(); }

private:
    enum Page { NoTeacher, Training, GrownUp };
    enum CostKind { TrainingCost = 36, RefreshCost, TeacherCost = 39 };
    using Rebuild = Protocol::Packet_C2S_GeneralSchoolChildRebuild;
    School::Child& child() const { return School::child(m_index); }

    void init(Page page);
    void addCard(CCSprite* frame, float rise);
    void addTrainingPage();
    void addGrownUpPage(CCSprite* frame);
    void addSkillTip();
    void showProgress(const std::string& percent);
    void showFreeLessons();
    void goldListener(float);
    void clearChoices();
    void unselectChoices();
    CCMenuItem* addChoice(int slot, const std::string& name, const std::string& icon, Callback<CCObject*> pressed);
    void showProjects(bool isFirst);
    void chooseProject(CCNode* item, int slot, CCXMLData project);
    void hideProjectTip(float = 0);
    void backpage();
    void goNextPage(int series);
    void hideTips();

    void chooseTeacher();
    void chooseTeacherOver();
    bool isBlessed() const;
    void bless(bool on);
    void toTrain();
    void train();
    void trainProject();
    void trained();
    void showLesson(bool wentWell, uint32_t slot);
    void specialized();
    void finished();
    void refreshJindu(bool wentWell);
    void reProject();
    void refreshProjects();
    void oneKeyTrain();
    void startRun(int times);
    void takeStep();

    bool mayLeave() const;
    void reStudy();
    void askToStudyAnew(Rebuild::Kind kind, const char* question, const char* refusal, int64_t gold);
    void studyAnew(Rebuild::Kind kind);
    void loadAnew();
    void backAtSchool();
    void awakenCallBack();

    SchoolDialog& m_school;
    const uint32_t m_index;
    Page m_page = NoTeacher;
    int m_chosenItem = -1;  // the slot of a project, or the id of a training series
    int m_lessons = 0;
    bool m_onDetailPage = false;

    CCSprite *m_background = nullptr, *m_mainPanel = nullptr, *m_progressFill = nullptr;
    CCLabel *m_percent = nullptr, *m_freeLessons = nullptr, *m_gold = nullptr;
    CCMenu* m_menu = nullptr;
    MyRadioMenu* m_projectMenu = nullptr;
    CCMenuItem* m_blessBox = nullptr;
    CCNode *m_skillValue = nullptr, *m_skillTip = nullptr;
    std::vector<CCMenuItem*> m_choices;
    Weak<CCNode> m_projectTip, m_seriesTip;
};
