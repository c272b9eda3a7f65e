// The rules of a draw, and the list of what the player has won.
#pragma once
#include "engine/CCScrollView.h"
#include "ui/Dialog.h"

// Reads one number of a row that was split at commas. A place beyond the end of the row gives 0,
// as does text that doesn't start with a number.
inline int numberAt(const std::vector<std::string>& row, size_t place) {
    return place < row.size() ? std::atoi(row[place].c_str()) : 0;
}

class TransDialog : public Dialog {
public:
    explicit TransDialog(bool countsPaid, const char* titleKey = "lucydial.headshuoming");
    void addExtLable(const std::string& text);

private:
    CCSprite* m_background;
    CCNode* m_texts;
    CCLabel* m_contentLabel;
};

class TalkList : public CCScrollView, Widgets {
public:
    TalkList(CCPoint at, int visibleLines);
    void addText(const std::string& caption, const std::string& reward);

private:
    void addLine(const std::string& caption, const std::string& reward);
    CCPoint placeOf(size_t line) const;
    void showEnd();

    // The position before scaling, which placeOf() needs for its correction.
    const CCPoint m_at;
    // The captions, oldest first.
    std::vector<CCNode*> m_lines;
};
