// A child's teacher and lessons. ChooseTeacherBeforePages.cpp creates the labels and buttons.
#pragma once
#include "features/school/ChildPage.h"

// One page that either shows a child's card with a button for choosing a teacher, or, once there
// is a teacher, the card with the training controls. `init` rebuilds the page for one of the two
// cases. Training then offers hobbies in the first stage and skill series in the second, all as
// items of one radio menu.
class ChooseTeacherBefore : public ChildPage {
public:
    // With `beginsAnew`, the player selects a new teacher.
    ChooseTeacherBefore(SchoolDialog& school, uint32_t index, bool beginsAnew = false);

private:
    CCNode* addTipAt(CCPoint finger) override;

    void init(bool hasTeacher);
    void addCard(CCSprite* frame, float rise);
    void addTrainingPage();
    void showProgress(const std::string& percent);
    void clearChoices();
    void unselectChoices();
    CCMenuItem* addChoice(int slot, const std::string& name, const std::string& icon, Callback<CCObject*> pressed);
    void showProjects(bool isFirst);
    void chooseProject(CCNode* item, int slot, CCXMLData project);
    void hideProjectTip(float = 0);
    void backpage();
    void goNextPage(int series);

    void chooseTeacher();
    void appoint(uint32_t generalId);
    bool isBlessed() const;
    void bless(bool on);
    bool isOfferLeaving() const;
    void toTrain();
    void train();
    void trainProject();
    void trained();
    void showLesson(bool wentWell, uint32_t slot);
    void specialized(int detail);
    void finished();
    void refreshJindu(bool wentWell);
    void reProject();
    void refreshProjects();
    void oneKeyTrain();
    void startRun(int times);
    void takeStep();
    void reStudy();

    bool m_hasTeacher = false;
    int m_chosenItem = -1;  // slot of the selected project, id of the selected training series, or -1
    // Counts over both stages, up to 120 in the first. In the second, 24 lessons make 144 of 168.
    int m_lessons = 0;
    bool m_onDetailPage = false;

    CCSprite *m_mainPanel = nullptr, *m_progressFill = nullptr;
    CCLabel* m_percent = nullptr;
    MyRadioMenu* m_projectMenu = nullptr;
    CCMenuItem* m_blessBox = nullptr;
    // Owned by `m_projectMenu`. Empty both together.
    std::vector<CCMenuItem*> m_choices;
    // Weak, because a tip can vanish with its item.
    Weak<CCNode> m_projectTip, m_teachers;
};
