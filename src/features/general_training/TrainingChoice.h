// Lets the player choose how long or how hard generals train. The button switches to the next choice, and a plate shows
// its price.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Numbers.h"

class TrainingChoice : public CCNode, Widgets {
public:
    enum Kind { Time, Intensity };
    TrainingChoice(Kind kind, CCPoint at, CCPoint costAt, float captionGap = 64);
    // Adds the button to the menu of a dialog.
    TrainingChoice(Kind kind, CCPoint at, CCPoint costAt, CCMenu* menu, CCPoint buttonAt);

    void choose(int type);
    void chooseNext();
    int getType() const { return m_type; }
    CCXMLData entry() const;
    void setEnabled(bool enabled) { m_button->setEnabled(enabled); }

    enum Currency { Nothing, Silver, Gold };
    Currency missing() const;  // the currency of which the player has too little
    int64_t cost() const;

private:
    void build(CCPoint at, CCPoint costAt, float captionGap, CCMenu* menu, CCPoint buttonAt);

    const Kind m_kind;
    int m_type = 0;
    CCMenuItem* m_button;
    CCLabel *m_nameLabel, *m_costCaption;
    CCLabelBMFont* m_costLabel;
};
