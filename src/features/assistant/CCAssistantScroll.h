// Lists the assistant's chores, with a switch for each. Most settings stay in a working copy until the player saves
// them.
#pragma once
#include <map>
#include <optional>

#include "features/assistant/Assistant.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;

class CCAssistantScroll : public CCDialogViewUiExt {
public:
    CCAssistantScroll() : CCDialogViewUiExt(0, 0) {}

    bool isSaved() const { return m_isSaved; }
    // Also drops the remembered repairs state, since after a save there is no earlier state to go
    // back to.
    void markSaved() {
        m_isSaved = true;
        m_repairsBefore.reset();
    }
    void takeBackUnsaved();  // call it before the dialog closes

private:
    using Chore = Assistant::Chore;
    // Bundles what the add functions need to fill one chore's plate. The pointers are plain
    // observers, so copying a Row copies no nodes.
    struct Row {
        Chore chore;
        CCSprite* plate;
        CCMenu* menu;
    };

    CCSize OnInit() override;
    void addLevyRow(float y);
    void addDailyRows(float y);
    void addWorkshopRow(float y);
    void addSalaryRow(float y);
    void addSeaTradeRow(float y);
    void addHold(const Row& row, size_t slot);
    void addDonationRow(float y);
    void addShipRepairRow(float y);
    void addSmeltingRow(float y);
    void addDevelopmentRow(float y);
    void addCaravanRow(float y);
    void addDrawRow(float y);

    Row addPlateFor(Chore chore, const char* picture, float y);
    void addTitle(const Row& row, const char* key, CCPoint at = {59, 89});
    CCLabel* addBoxedText(const Row& row, const char* key, CCPoint at, ccColor3B color = White);
    void addIcon(const Row& row, const char* picture, float scale, CCPoint at = {370, 55});
    CCLabel* addCounter(const Row& row);  // returns the caption beside the counter
    void addSwitch(const Row& row, CCPoint at = {250, 25});
    CCLabel* addChoice(const Row& row, const Frames& frames, CCPoint at, Callback<> pressed);
    CCMenuItem* addBox(const Row& row, CCPoint at, float scale, Callback<> pressed);
    void addOption(const Row& row, Assistant::Option option, CCPoint at, float scale = 0.6f);
    Callback<CCObject*> inView(Callback<> pressed);

    void edited(Chore chore);
    void openCloseSwitch(Chore chore);
    void switchRepairs();
    void showSwitch(Chore chore);
    void showLevyAnswer();
    void chooseCrit(int option);
    void showCrit(int option);
    void developmentArrived();
    void setDevelopmentType(int type);
    void setDevelopmentStrength(int strength);

    void showCounters();
    void scheduleCollection(float);
    void updateSmeltInfo();
    void showSmeltOptions();
    void count(Chore chore, int64_t left, int64_t all);

    // Held as a member, so the sheet stays in use for as long as this view exists.
    const SheetInUse m_sheet{"Image/ZozuDari.plist"};
    // Starts as true because a freshly opened list has no edits yet.
    bool m_isSaved = true;
    // Empty means that no unsaved change of the repairs is remembered. False is a real value (they
    // were off), so test whether a value is present before reading it.
    std::optional<bool> m_repairsBefore;  // true if they were on before an unsaved change
    float m_rowPitch = 0;
    // Look a chore up with find. The [] operator would insert a null label for a chore that has no
    // entry.
    std::map<Chore, CCLabelBMFont*> m_leftLabels;
    std::map<Chore, CCLabel*> m_switchLabels;
    // The empty braces set the pointers to null, so code can tell a box that has not been built
    // from one that has.
    std::array<CCMenuItem*, 2> m_critBoxes{}, m_smeltBoxes{};
    std::array<CCLabel*, 4> m_goodsNameLabels{};
    std::array<CCLabelBMFont*, 4> m_goodsNumLabels{};
    CCLabel* m_levyModeLabel = nullptr;
    CCLabel *m_cityDevelopTypeLabel = nullptr, *m_cityDevelopStrengthLabel = nullptr;
    CCLabel *m_cityDevelopMoneyTitle = nullptr, *m_cityDevelopMoneyLabel = nullptr;
};
