// Base class of CCGeneralInfoPanel and CCGeneralInfoPanelNew, which show a general.
#pragma once
#include <cstdint>
#include <initializer_list>

#include "ui/Widgets.h"

class CCDialogBase1;
class CCGeneralShowArea;
class CCGeneralsPanel;
class GrowthTip;
class SoldierTip;
struct GeneralDetails;

inline constexpr ccColor3B SkillBlue{19, 135, 221};

class GeneralView : public Widgets {
public:
    // If the player has selected the general in a CCGeneralsPanel, pass this panel as `column`.
    void updateGeneralInfo(uint32_t generalId, bool isFromColumn = false, CCGeneralsPanel* column = nullptr);

    // Shows a general as a chat link describes him. If `name` is empty, or if `skillId` or `occupationId` is -1, the
    // value of the table is used. A `seaLevel` of -1 hides the level at sea. If `maxSoldiers` is 0, it is calculated
    // from the level.
    void showGeneral(int generalId, int level, const std::string& name, float intellect, float strength, float leader,
                     int skillId, int occupationId, int seaLevel, int maxSoldiers);
    // Works like the function above, but calculates the attributes from the number of reincarnations. Here, a `skillId`
    // or `occupationId` of 0 stands for the value of the table.
    void showGeneral(int generalId, int reincarnations, int level, const std::string& name, int skillId,
                     int occupationId, int seaLevel);
    // Works like the previous function. `bonuses` contains the amounts to add to leadership, strength and intellect,
    // followed by the general's maximum of soldiers.
    void showGeneral150(int generalId, int reincarnations, int level, const std::vector<int>& bonuses,
                        const std::string& name, int skillId, int occupationId, int seaLevel);

    // Closes the dialog that was passed to the constructor, if there is one.
    void closeDialog();
    uint32_t generalId() const { return m_generalId; }  // 0 for a general from a chat link

protected:
    struct Row {
        CCLabel* GeneralView::*value;
        ccColor3B color;
        const char* picture = nullptr;  // the background of the value
    };

    explicit GeneralView(CCDialogBase1* owner) : m_owner(owner) {}
    void addPortrait(CCMenu* menu, CCPoint at);
    // `key` is a pattern for the captions' keys in the text tables, like "general.newinfo.label%d". "%d" stands for the
    // number of the row.
    void addRows(CCNode* parent, CCPoint at, const std::string& key, std::initializer_list<Row> rows);
    void addGrade(const GeneralDetails& general);
    void addSeaLevel(const std::string& level);  // adds a row, which the next call of `show` removes
    void addShowArea(CCNode* parent, CCPoint at);
    void addTips(CCNode* parent);
    virtual void hideTips();

    virtual void show(const GeneralDetails& general);
    bool isListed() const;       // true if the player has the general `m_generalId`
    void showDecomposeButton();  // only while an event allows a reset of the general
    void showCallback(CCObject*);
    void epiphqnyCallback(CCObject*);
    void decompositionCallback(CCObject*);

    CCDialogBase1* const m_owner;  // the dialog that contains the panel; can be null
    uint32_t m_generalId = 0;
    bool m_isFromColumn = false;
    CCGeneralsPanel* m_column = nullptr;

    CCMenu* m_rowMenu{};  // contains the rows that are menu items
    CCLabel *m_name{}, *m_force{}, *m_leader{}, *m_strength{}, *m_intellect{}, *m_soldiers{}, *m_occupation{},
        *m_skill{};
    CCMenuItem *iconItem{}, *m_SoldierItem{}, *m_skillItem{};
    CCMenuItem *m_epiphanyButton{}, *m_showButton{}, *m_decomposeButton{};
    GrowthTip* m_growthTip{};
    SoldierTip* m_soldierTip{};

private:
    void describe(GeneralDetails& general, int level, const std::string& name, int skillId, int occupationId);
    void showRecord(const GeneralDetails& general, int seaLevel);
    void showButtons(const GeneralDetails* general);

    CCNode* m_rows{};
    CCSprite* m_portrait{};
    CCGeneralShowArea* m_showArea{};
};
