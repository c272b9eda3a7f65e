// The activity hub: the open events on the left, and the panels of the chosen one on the right.
#pragma once
#include <map>

#include "ui/Dialog.h"

class ActivityRows;
class ActivityScroll;
class CCNoticeLayer;

class allActivityDialog : public Dialog {
public:
    // Opens the hub. If no event is open, a message box says so instead.
    static void open(int z = 45);
    static bool isAnyOpen() { return !getActivity().empty(); }
    allActivityDialog();

    int getCurType() const { return m_type; }
    void choose(int type);
    // Rebuilds the panels with the event's current data. If this data must be requested first, the old panels stay
    // until it arrives.
    void reload();
    bool isUpToDate() const { return m_isTrue; }
    void notice(const std::string& text, CCPoint at = {400, 160});

private:
    static std::map<int32_t, std::string> getActivity();  // the open events, by their type
    void listActivities();
    void takeDown();
    void getContentInfo();
    void detailsArrived();
    void getContent();
    void keepUpToDate();
    void addRows(ActivityRows* rows);

    int m_type = 0;
    bool m_isTrue = false;  // true while the panels show `m_type` and no reload is under way
    std::string m_details;
    ActivityScroll* m_list = nullptr;
    CCNode* m_page = nullptr;        // the panels of `m_type`
    ActivityRows* m_rows = nullptr;  // the scrolling list on `m_page`, or null if there is none
    float m_scrolled = 0;            // scroll position of the previous rows, to restore it after a reload
    CCNoticeLayer* m_notices;
};
