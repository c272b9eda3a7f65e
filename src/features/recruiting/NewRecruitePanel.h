// The generals who can be recruited, with two filters and a search by name.
#pragma once
#include "features/recruiting/RecruitePanel.h"

class TextFieldTTFDefaultTest;

class NewRecruitePanel : public RecruitePanel {
public:
    NewRecruitePanel();
    void updateRecruitePanel();  // when those who can be recruited have changed: who is chosen stays so

private:
    struct Filter {
        int value = 0;
        CCNode* mark = nullptr;
    };
    using Choices = std::vector<std::pair<int, std::string>>;

    void addFilter(Filter& filter, const char* key, float y, const Choices& choices);
    void addSearch();
    void showFitting();
    void search();
    void searchNameTyped();

    Filter m_quality, m_skillType;
    TextFieldTTFDefaultTest* m_searchField;
    std::string m_lastSearch;
};
