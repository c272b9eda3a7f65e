// The forms of the older screens: what the player fills in stands in frames on a panel, the buttons have pictures as
// captions, and a red line tells what is wrong until it fades.
//
//     addForm();
//     m_account = addText("UI/a/a187.png", at(403, 111));
//     addAlert(at(370, 298));
#pragma once
#include "ui/PanelDialog.h"
#include "ui/TextFieldTTFDefaultTest.h"

// Text that the player types into a frame. What does not fit between its edges is cut off there.
class MyText : public TextFieldTTFDefaultTest {
public:
    enum Kind { Line, Password, Block };
    // Without a width the text has that of its frame, less the margin.
    MyText(const CCRect& frame, Kind kind, int most, float width = 0);

    // What was typed, also where only stars show.
    const std::string& typed() const { return m_kind == Password ? getPassWord() : getText(); }
    void fill(const std::string& text);
    void visit() override;

private:
    const Kind m_kind;
    const CCRect m_shown;
};

class FormDialog : public PanelDialog {
protected:
    // The panel of the account forms: the screen stays bright, and the close button lies on the very corner.
    void addForm();
    // A place on the panel, from its upper left corner downwards.
    CCPoint at(float x, float down) const { return {x, m_panel->getContentSize().height - down}; }
    MyText* addText(const char* frame, CCPoint at, MyText::Kind kind = MyText::Line, int most = -1, float width = 0);
    void addAlert(CCPoint at);
    void setAlert(const char* key);

private:
    CCLabel* m_alert = nullptr;
};
