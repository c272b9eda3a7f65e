// The forms of the older screens: what the player fills in stands in frames on a panel, the buttons have pictures as
// captions, and a red line tells what is wrong until it fades.
//
//     addPanel("UI/a/a148.png", {}, "c52");
//     m_account = addText("UI/a/a187.png", at(403, 111));
//     addAlert(at(370, 298));
#pragma once
#include "ui/PanelDialog.h"
#include "ui/TextFieldTTFDefaultTest.h"

// Text that the player types into a frame. What does not fit between its edges is cut off there.
class MyText : public TextFieldTTFDefaultTest {
public:
    enum Kind { Line, Password, Block };
    MyText(const CCRect& frame, Kind kind, int most);

    // What was typed, also where only stars show.
    const std::string& typed() const { return m_kind == Password ? getPassWord() : getText(); }
    void fill(const std::string& text);
    void visit() override;

private:
    const Kind m_kind;
    const CCRect m_frame;
};

class FormDialog : public PanelDialog {
protected:
    // A place on the panel, from its upper left corner downwards.
    CCPoint at(float x, float down) const { return {x, m_panel->getContentSize().height - down}; }
    MyText* addText(const char* frame, CCPoint at, MyText::Kind kind = MyText::Line, int most = -1);
    void addAlert(CCPoint at);
    void setAlert(const char* key);

private:
    CCLabel* m_alert = nullptr;
};
