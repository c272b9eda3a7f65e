// Where the player writes a letter; it takes the place of the one that he reads.
#pragma once
#include "ui/Widgets.h"

class CCMailInfoPanel;
class TextFieldTTFDefaultTest;

class CCMailReplyPanel : public CCLayer, public Widgets {
public:
    static constexpr int LevelNeeded = 80;  // of the main building

    explicit CCMailReplyPanel(CCMailInfoPanel* infoPanel);
    void open();  // empty
    void close();
    void reply(const std::string& recipient, const std::string& title);

private:
    void OnClick(int tag) override;
    void send();

    CCMailInfoPanel* m_infoPanel;
    TextFieldTTFDefaultTest *m_recipientInput, *m_titleInput, *m_bodyInput;
};
