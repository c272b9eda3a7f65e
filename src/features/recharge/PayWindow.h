// Base class of the list of payment channels and of the payment form.
#pragma once
#include "ui/FormDialog.h"

class PayWindow : public FormDialog {
public:
    static constexpr ccColor3B TextColor{255, 255, 160};

protected:
    PayWindow();
    // Returns a point on the panel. `aside` and `down` are measured from the middle of its upper edge.
    CCPoint below(float aside, float down) const { return at(middle(m_panel).x + aside, down); }
    void addChoice(const std::string& caption, CCPoint at, Callback<CCObject*> pressed);
};
