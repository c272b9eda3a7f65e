// Shows a child's data on the right side of the school.
#pragma once
#include "features/school/School.h"

class SchoolDialog;

class SchoolLayer : public CCLayer, public Widgets {
public:
    enum Mode {
        Pupil,
        Faceless,    // with a button to select a portrait
        Comparison,  // the former and the new study. The player keeps one of them
        Result,      // the result of the new study
    };
    SchoolLayer(SchoolDialog& school, uint32_t index, Mode mode);

private:
    void addGrades(bool offersPortrait);
    void addResult();
    void addComparison();
    void addStudy(CCMenu* menu, bool isFormer);
    void chooseSkill();

    SchoolDialog& m_school;
    const uint32_t m_index;
    CCSprite* m_card;
    std::optional<bool> m_keepsFormer;
};
