// Base class for the cards of items and etchings: a picture above rows of text.
#pragma once
#include "ui/Widgets.h"

class CCXMLData;

class InfoCard : public CCLayer, public Widgets {
protected:
    InfoCard();

    void setIcon(const std::string& file);  // "" for none
    void clearRows();
    // Adds a row below the others. The calls after it add texts and numbers to this row.
    void addRow(const char* key, bool hasLine = true);
    CCLabel* addText(const std::string& text, ccColor3B color = White, float x = 15);
    // Adds a number in the small bitmap font.
    CCNode* addNumber(const std::string& text, ccColor3B color = White, float x = 15, CCPoint anchor = Middle);
    void addName(const CCXMLData& entry);                            // in the colour of its quality
    void addNote(const std::string& text, ccColor3B color = Straw);  // the last row, which can have several lines

    static ccColor3B colorOf(const char* key);  // the colour that the table of texts has for this key
    // `at` is a position in the 800×480 layout.
    void moveTo(CCPoint at);

    CCSize m_size;
    CCSprite* m_iconFrame;
    CCNode *m_rows, *m_row = nullptr;  // `m_row` is the latest row

private:
    CCSprite* m_icon;
    int m_rowCount = 0;
};
