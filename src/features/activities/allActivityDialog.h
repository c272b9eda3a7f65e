// The activity hub: the open events on the left, and the panels of the chosen one on the right.
#pragma once
#include <map>

#include "ui/Dialog.h"

class ActivityRows;
class ActivityScroll;
class CCNoticeLayer;

class allActivityDialog : public Dialog {
public:
    // Where no event is open, a box says so instead.
    static void open(int z = 45);
    allActivityDialog();

    int getCurType() const { return m_type; }
    void choose(int type);
    // Builds the panels anew from what the server says now. The old ones stay until it has answered.
    void reload();
    bool isUpToDate() const { return m_isTrue; }
    void notice(const std::string& text, CCPoint at = {400, 160});

private:
    static std::map<int32_t, std::string> getActivity();  // the names of those that are open
    void listActivities();
    void takeDown();
    void getContentInfo();
    void detailsArrived();
    void getContent();
    void addRows(ActivityRows* rows);

    int m_type = 0;
    bool m_isTrue = false;  // the panels are those of the type, and nothing newer has been asked for
    std::string m_details;
    ActivityScroll* m_list = nullptr;
    std::vector<CCNode*> m_panels;
    ActivityRows* m_rows = nullptr;  // the last of them, where the event has rows
    float m_scrolled = 0;            // how far their top was out of sight when they were built anew
    CCNoticeLayer* m_notices;
};
