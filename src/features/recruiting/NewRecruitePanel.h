// The generals who can be recruited, with two filters and a search by name.
#pragma once
#include "features/recruiting/RecruitePanel.h"

class TextFieldTTFDefaultTest;

class NewRecruitePanel : public RecruitePanel {
public:
    NewRecruitePanel();
    void updateRecruitePanel();  // call it when the list of recruits has changed

private:
    using Choices = std::vector<std::pair<int, std::string>>;

    void addFilter(int& filter, const char* key, float y, const Choices& choices);
    void addSearch();
    void showFitting();
    void search();
    void searchNameTyped();

    int m_quality = 0, m_skillType = 0;  // 0 for all
    TextFieldTTFDefaultTest* m_searchField;
    std::string m_lastSearch;
};
