// What the chooser of pay channels and the form for cards have in common.
#pragma once
#include "ui/FormDialog.h"

class PayWindow : public FormDialog {
public:
    static constexpr ccColor3B TextColor{255, 255, 160};

protected:
    PayWindow();
    // From the middle of the panel's upper edge.
    CCPoint below(float aside, float down) const { return at(middle(m_panel).x + aside, down); }
    void addChoice(const std::string& caption, CCPoint at, Callback<CCObject*> pressed);
};
