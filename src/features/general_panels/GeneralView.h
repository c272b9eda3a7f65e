// What both information panels have: the rows that tell of a general, and the buttons for what can be done with him.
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
    // One of the player's own, or one whom he could have. `column` is the list in which he was chosen.
    void updateGeneralInfo(uint32_t generalId, bool isFromColumn = false, CCGeneralsPanel* column = nullptr);

    // Somebody else's, as a link in the chat describes him. An empty name, and -1 for skill and occupation, stand for
    // those of the table; the other two forms take 0 for that as well. `seaLevel` is -1 where it is not told, and 0 as
    // the most soldiers leaves them to the level.
    void showGeneral(int generalId, int level, const std::string& name, float intellect, float strength, float leader,
                     int skillId, int occupationId, int seaLevel, int maxSoldiers);
    void showGeneral(int generalId, int reincarnations, int level, const std::string& name, int skillId,
                     int occupationId, int seaLevel);
    // The bonuses: leadership, strength, intellect and the most soldiers.
    void showGeneral150(int generalId, int reincarnations, int level, const std::vector<int>& bonuses,
                        const std::string& name, int skillId, int occupationId, int seaLevel);

    // Closes the dialog around the panel, for a battle that begins.
    void closeDialog();
    uint32_t generalId() const { return m_generalId; }  // 0 for somebody else's

protected:
    struct Row {
        CCLabel* GeneralView::*value;
        ccColor3B color;
        const char* picture = nullptr;  // behind the value
    };

    explicit GeneralView(CCDialogBase1* owner) : m_owner(owner) {}
    void addPortrait(CCMenu* menu, CCPoint at);
    // The number of a row fills the key of its caption. Those of occupation and skill can be touched.
    void addRows(CCNode* parent, CCPoint at, const std::string& key, std::initializer_list<Row> rows);
    void addGrade(const GeneralDetails& general);
    void addSeaLevel(const std::string& level);  // until the next general is shown
    void addShowArea(CCNode* parent, CCPoint at);
    void addTips(CCNode* parent);
    virtual void hideTips();

    virtual void show(const GeneralDetails& general);
    bool isListed() const;       // among the player's own
    void showDecomposeButton();  // while he can be given up
    void showCallback(CCObject*);
    void epiphqnyCallback(CCObject*);
    void decompositionCallback(CCObject*);

    CCDialogBase1* const m_owner;  // null where the panel stands in no such dialog
    uint32_t m_generalId = 0;
    bool m_isFromColumn = false;
    CCGeneralsPanel* m_column = nullptr;

    CCMenu* m_rowMenu{};  // below the rows that are no buttons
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
