// The senior medals. The player makes each from two other medals, and then raises its level.
#pragma once
#include <optional>

#include "features/medals/Medals.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"

// Texts that describe the effects of a senior medal at a level.
struct SeniorMedalTexts {
    // With `addsBonus`, the second effect includes the number in `bonus`.
    SeniorMedalTexts(const CCXMLData& medal, int level, bool addsBonus = false);
    // `bonus` stays empty below level 10.
    std::string title, first, second, bonus;
};

// A scrolling list with a row per senior medal, tagged with its id. A tap goes to the owner's
// callback, and the owner then calls `mark`.
class CMedalList : public CCDialogViewUiExt {
public:
    static constexpr CCSize View{315, 395};
    explicit CMedalList(Callback<int> chosen);
    // An owned medal if there is one, and 0 for an empty table.
    int firstMedal() const { return m_medals.empty() ? 0 : m_medals.front(); }
    // Moves the frame to the medal's row. An id without a row just removes the frame.
    void mark(int medalId);

private:
    CCSize OnInit() override;
    void OnClick(int medalId) override { m_chosen(medalId); }

    const Callback<int> m_chosen;
    // Sorted once, in the constructor, so a change of ownership needs a new list.
    std::vector<int> m_medals;
    CCMenu* m_menu = nullptr;
    CCNode* m_frame = nullptr;
};

class CSecondMedalDialog : public CCDialogBase1 {
public:
    CSecondMedalDialog();
    void onExit() override;

private:
    // Tags of the buttons; the first two are also the values of `m_tab`. The ingredients must stay
    // neighbours, because the layout computes `FirstIngredient + i`.
    enum {
        StrengthenTab = 1,
        SynthesisTab,
        Return,
        Strengthen,
        SpendGold,
        Synthesize,
        Icon,
        FirstIngredient,
        SecondIngredient
    };
    void build();
    void OnClick(int tag) override;
    bool isBusy() const;
    void createPanel();
    void follow();
    void resetMedalInfo(int medalId);
    void choosePanel(int tab);
    void createStrengthenPanel();
    void createSynthesisPanel();
    void addEffects(int level);
    CCMenuItem* addIcon(CCMenu* menu, int tag, const CCXMLData& medal, CCPoint at, bool isPale);

    void reloadUnless(std::function<bool()> isDone);
    void strengthenMenuCallback();
    void strengthen(int medalId, bool forGold);
    void startspending();
    void synthesisMenuCallback();
    void synthesis();
    void waitSynthesis(int medalId);
    void showMedalInfo1(int button, int medalId);
    void waitBuyMedal();
    void showTip(int button, const std::string& text);

    CCXMLData medal() const;

    std::optional<MedalSheets> m_sheets;
    // The medal is 0 until the first list exists.
    int m_medalId = 0, m_tab = StrengthenTab;
    bool m_isPlaying = false, m_spendsGold = false;
    CMedalList* m_list = nullptr;
    CCSprite* m_panel = nullptr;
    CCMenuItem* m_tabs[2];
    // A child of `m_panel`, replaced together with it.
    CCMenu* m_panelMenu = nullptr;
};
