// Shows two types of soldiers that a general leads or could lead, and the grades of the selected one.
#pragma once
#include "features/general_training/SoldierGrades.h"

class SoldierTypesPanel : public CCLayer, public Widgets {
protected:
    struct Layout {
        const char *back, *title;
        CCPoint first, second;  // positions of the two types
        CCPoint description, category;
        CCPoint grades, gradeStep;
        CCSize descriptionBox{240, 80};
        float titleDepth = 13;  // distance from the upper edge to the middle of the title
    };
    explicit SoldierTypesPanel(const Layout& layout);

    void showTypes(uint32_t first, uint32_t second, size_t chosen);  // 0 for a type that doesn't exist
    virtual void choose(CCMenuItem* button);
    uint32_t m_shownType = 0;
    size_t m_shownPlace = 0;  // 0 for the first type, 1 for the second
    CCMenu* m_menu;

private:
    struct Type {
        CCMenuItem* button;
        CCLabel* name;
        CCNode* picture = nullptr;
    };
    Type addType(CCPoint at);
    void menuSoldierCallback(CCObject* sender);

    std::array<Type, 2> m_types;
    CCLabel *m_categoryLabel, *m_descriptionLabel;
    SoldierGrades m_grades;
};
