// Lists the generals of one camp who match the search, with the percentage of players who use them. Generals with the
// same name share an entry.
#pragma once
#include "features/handbook/HandBookList.h"

class CCHandBookView : public HandBookList {
public:
    CCHandBookView(int camp, std::string searchKey) : m_camp(camp), m_searchKey(std::move(searchKey)) {}

    // Returns the share of players who use the general: 0.5 for half of them, and 0 if the number of players is
    // unknown.
    static float getGeneralUserRate(int generalId);
    static float getCombinedRate(const std::vector<CCXMLData>& generals);  // 1 at most
    static std::string getGeneralUserNum(int generalId) { return addBili(getGeneralUserRate(generalId)); }
    static std::string addBili(float rate);  // returns a text like "12.5%" for 0.125

private:
    CCSize OnInit() override;
    void chosen(int generalId) override;
    std::vector<CCXMLData> getGeneralInfoByGeneralType(int camp) const;
    void addHead(CCXMLData general, CCPoint at);

    const int m_camp;
    const std::string m_searchKey;
};
