// A child's card, on the right of the school.
#pragma once
#include "features/school/School.h"

class SchoolDialog;

class SchoolLayer : public CCLayer, public Widgets {
public:
    enum Mode {
        Pupil,
        Faceless,    // with the way to its portrait
        Comparison,  // the former study and the new one, of which it keeps one
        Result,      // of the new one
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
