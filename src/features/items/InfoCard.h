// What the cards of items and etchings have in common: a picture above rows, each with a caption and its value.
#pragma once
#include "ui/Widgets.h"

class CCXMLData;

class InfoCard : public CCLayer, public Widgets {
protected:
    InfoCard();

    void setIcon(const std::string& file);  // "" for none
    void clearRows();
    // The first row comes first; what is added next stands in it.
    void addRow(const char* key, bool hasLine = true);
    CCLabel* addText(const std::string& text, ccColor3B color = White, float x = 15);
    // Digits as the game has them everywhere.
    CCNode* addNumber(const std::string& text, ccColor3B color = White, float x = 15, CCPoint anchor = Middle);
    void addName(const CCXMLData& entry);                            // in the colour of its quality
    void addNote(const std::string& text, ccColor3B color = Straw);  // the last row, as long as it likes

    static ccColor3B colorOf(const char* key);  // that a text comes with
    void moveTo(CCPoint at);  // in design points: one that floats is scaled itself, any other lies on what is

    CCSize m_size;
    CCSprite* m_iconFrame;
    CCNode *m_rows, *m_row = nullptr;  // the last one

private:
    CCSprite* m_icon;
    int m_rowCount = 0;
};
