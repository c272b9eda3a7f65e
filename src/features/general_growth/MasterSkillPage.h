// One branch of the player's own skills, on which he spends points.
#pragma once
#include <map>

#include "ui/CCDialogBase1.h"

class MasterSkillPage : public CCDialogBase1 {
protected:
    enum Branch : uint8_t { Attack = 1, Defence, Economy, Universal, Strategy };
    explicit MasterSkillPage(Branch branch);

    // The page of the strategies overrides these functions.
    virtual int idOf(const CCXMLData& skill) const { return skill.number("effectType"); }
    virtual std::string pointsLeftText() const { return game_str("master.system.text3", m_left); }
    virtual bool addValues(const CCXMLData& skill, float y);  // true if the skill can rise further
    virtual void iconTouched(const CCXMLData& skill) { toast(skill.text("desc")); }
    virtual void allocate(const CCXMLData& skill);
    virtual void shown() {}

    int pointsIn(const CCXMLData& skill) const;
    void waitAddRes();
    CCLabel* addCell(const std::string& text, CCPoint at, ccColor3B color = White);

    const CCXMLData m_table;
    CCNode* m_panel = nullptr;
    CCMenu* m_menu = nullptr;  // icons are tagged with their skill's `ident`
    int m_left = 0;

private:
    void load();
    void loadMasterInfos();
    void showSkills();
    void addOption(bool& option, const char* key, float x);
    void reset();

    const Branch m_branch;
    std::map<int, int> m_points;  // the key is `idOf` of the skill
};
