// Lists the generals by camp or by popularity, has a search, and shows the details of one general. Open it with
// CCHandBookDialogExt, which first downloads the pictures.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCScrollView;
class TextFieldTTFDefaultTest;

class CCHandBookDialog : public CCDialogUiExt<CCHandBookDialog> {
public:
    CCHandBookDialog();
    void updateGeneralInfo(int generalId);
    // Returns the generals with this name whose `accessMethod` isn't empty, sorted by id.
    static std::vector<CCXMLData> getGeneralInfoByName(const std::string& name);

private:
    // The tag of a page's button is the number of the page plus 1.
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
    bool m_isOtherList = false;  // true if the player has chosen a page or searched; the next list begins at its top
    bool m_hasRates = false;     // true if the number of players was known when the list was drawn
    std::string m_searchKey;     // the search text when the list was chosen; the field may already contain another one
    TextFieldTTFDefaultTest* m_searchField = nullptr;

    CCScrollView* m_details = nullptr;
    CCSprite *m_headFrame = nullptr, *m_tagBox = nullptr, *m_sameNameBox = nullptr;
    CCLabel *m_nameLabel = nullptr, *m_rateLabel = nullptr, *m_skillLabel = nullptr, *m_soldierTypeLabel = nullptr;
    std::vector<std::pair<CCLabel*, const char*>> m_valueLabels;  // each label with the table's attribute that it shows
    std::vector<CCNode*> m_tagNodes;
};
