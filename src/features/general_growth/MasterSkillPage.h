// One branch of the lord's skills: its points are spent one by one, and given back for gold.
#pragma once
#include <map>

#include "ui/CCDialogBase1.h"

class MasterSkillPage : public CCDialogBase1 {
protected:
    enum Branch : uint8_t { Attack = 1, Defence, Economy, Universal, Strategy };
    explicit MasterSkillPage(Branch branch);

    // What the strategies do in another way. `y` is the height of the row on the page.
    virtual int idOf(const CCXMLData& skill) const { return skill.number("effectType"); }
    virtual std::string pointsLeftText() const { return game_str("master.system.text3", m_left); }
    virtual bool addValues(const CCXMLData& skill, float y);  // answers whether it can rise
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
    std::map<int, int> m_points;  // by skill
    int m_total = 0;
};
