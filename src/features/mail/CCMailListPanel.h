// The left half of the mail box: the letters of one kind or of all kinds, five to a page.
#pragma once
#include <array>
#include <set>

#include "ui/Widgets.h"

class CCMailInfoPanel;
class CCMailReplyPanel;

class CCMailListPanel : public CCLayer, public Widgets {
public:
    static constexpr int AllKinds = -1;

    CCMailListPanel(int kind, CCMailInfoPanel* infoPanel, CCMailReplyPanel* replyPanel);
    void openMailTo(const std::string& name);
    void deleteMails(const std::vector<uint64_t>& ids);

private:
    struct Row {
        uint64_t mailId = 0;
        CCMenuItem *item, *checkBox;
        CCSprite *readMark, *highlight;
        CCLabel *readLabel, *title, *preview, *date;
    };

    void addRow(int number);
    void OnClick(int tag) override;

    std::vector<uint64_t> correctPageAndListMails();
    void turnPage(int by);
    void loadMailInfos();
    void updatePageInfo();
    void fill(Row& row, uint64_t mailId);
    void openMail(int row);
    void askToDelete();
    void askToDeleteAll();

    const int m_kind;
    CCMailInfoPanel* const m_infoPanel;
    CCMailReplyPanel* const m_replyPanel;
    CCMenu* m_menu;
    CCLabel* m_emptyLabel;
    CCTextNode* m_pageLabel;
    std::array<Row, 5> m_rows;
    std::set<uint64_t> m_ticked;
    uint64_t m_openedMail = 0;
    int m_autoOpenRow = 0, m_page = 1, m_pageCount = 1;
};
