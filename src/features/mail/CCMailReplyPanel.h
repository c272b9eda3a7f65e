// The panel for writing a letter. While it is open, it hides the panel that shows letters.
#pragma once
#include "ui/Widgets.h"

class CCMailInfoPanel;
class TextFieldTTFDefaultTest;

class CCMailReplyPanel : public CCLayer, public Widgets {
public:
    static constexpr int LevelNeeded = 80;  // needed level of the main building

    explicit CCMailReplyPanel(CCMailInfoPanel* infoPanel);
    void open();  // clears all fields
    void close();
    void reply(const std::string& recipient, const std::string& title);

private:
    void OnClick(int tag) override;
    void send();

    CCMailInfoPanel* m_infoPanel;
    TextFieldTTFDefaultTest *m_recipientInput, *m_titleInput, *m_bodyInput;
};
