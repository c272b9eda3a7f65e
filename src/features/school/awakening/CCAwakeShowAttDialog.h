// Shows a child whose awakening is complete. The player selects its new skill.
#pragma once
#include "engine/CCLayer.h"
#include "ui/Widgets.h"

class CCAwakeSkillListBack;
class SchoolDialog;

class CCAwakeShowAttDialog : public CCLayer, public Widgets {
public:
    CCAwakeShowAttDialog(SchoolDialog& school, uint32_t index);

private:
    void showSkillInfo();
    void learn(uint32_t skillId);

    SchoolDialog& m_school;
    const uint32_t m_index;
    Weak<CCAwakeSkillListBack> m_skills;
};
