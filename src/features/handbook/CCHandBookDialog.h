// Every general of the game: a list by camp or by popularity, a search, and beside them all about one of them.
// CCHandBookDialogExt opens it.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCScrollView;
class TextFieldTTFDefaultTest;

class CCHandBookDialog : public CCDialogUiExt<CCHandBookDialog> {
public:
    CCHandBookDialog();
    void updateGeneralInfo(int generalId);
    // Those of this name who can be obtained, by their numbers.
    static std::vector<CCXMLData> getGeneralInfoByName(const std::string& name);

private:
    // A page's button has its number and one.
    enum Tag {
        CloseButton = 1,
        FirstPageButton,
        HotPageButton = 6,
        EvaluateButton,
        SkillButton,
        SearchButton,
        ClearButton
    };
    enum Page { NoPage, FirstPage, HotPage = 5 };

    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    void TextFieldSearchCallback(int);

    void addDetails(CCNode* back);
    void addAttributes(CCNode* box);
    CCMenu* addDetailMenu(CCNode* box, CCMenu* menu, int z) const;
    void showNamesakes(const std::vector<CCXMLData>& generals);
    void headIconsCallback(CCObject* sender);
    void createTag();

    int m_selectIndex = NoPage, m_generalId = 0;
    bool m_isOtherList = false;  // the player has asked for it; otherwise news only draw the same one again
    bool m_hasRates = false;     // the number of players was known when the list was drawn
    std::string m_searchKey;     // of the list; the player may be typing the next
    TextFieldTTFDefaultTest* m_searchField = nullptr;

    CCScrollView* m_details = nullptr;
    CCSprite *m_headFrame = nullptr, *m_tagBox = nullptr, *m_sameNameBox = nullptr;
    CCLabel *m_nameLabel = nullptr, *m_rateLabel = nullptr, *m_skillLabel = nullptr, *m_soldierTypeLabel = nullptr;
    std::vector<std::pair<CCLabel*, const char*>> m_valueLabels;  // each with the attribute that it shows as it is
    std::vector<CCNode*> m_tagNodes;
};
