// A dialog with text fields in frames, and a red line that says what is wrong and then fades out:
//
//     addForm();
//     m_account = addText("UI/a/a187.png", at(403, 111));
//     addAlert(at(370, 298));
#pragma once
#include "ui/PanelDialog.h"
#include "ui/TextFieldTTFDefaultTest.h"

// A text field in a frame. Text that doesn't fit into the frame is cut off.
class MyText : public TextFieldTTFDefaultTest {
public:
    enum Kind { Line, Password, Block };
    // If `width` is 0, the text can fill the frame, except for a margin.
    MyText(const CCRect& frame, Kind kind, int most, float width = 0);

    // Returns the typed text, even if the field shows only stars.
    const std::string& typed() const { return m_kind == Password ? getPassWord() : getText(); }
    void fill(const std::string& text);
    void visit() override;

private:
    const Kind m_kind;
    const CCRect m_shown;
};

class FormDialog : public PanelDialog {
protected:
    // Adds a panel. Unlike `addPanel`, it doesn't dim the screen.
    void addForm();
    // Converts a position that is measured from the panel's upper left corner downwards.
    CCPoint at(float x, float down) const { return {x, m_panel->getContentSize().height - down}; }
    MyText* addText(const char* frame, CCPoint at, MyText::Kind kind = MyText::Line, int most = -1, float width = 0);
    void addAlert(CCPoint at);
    void setAlert(const char* key);

private:
    CCLabel* m_alert = nullptr;
};
