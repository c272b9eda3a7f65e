// For how long or how hard generals train: a button goes on to the next choice that the player has, and a plate tells
// what it costs.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Numbers.h"

class TrainingChoice : public CCNode, Widgets {
public:
    enum Kind { Time, Intensity };
    TrainingChoice(Kind kind, CCPoint at, CCPoint costAt, float captionGap = 64);
    // With its button in the menu of a dialog.
    TrainingChoice(Kind kind, CCPoint at, CCPoint costAt, CCMenu* menu, CCPoint buttonAt);

    void choose(int type);
    void chooseNext();
    int getType() const { return m_type; }
    CCXMLData entry() const;
    void setEnabled(bool enabled) { m_button->setEnabled(enabled); }

    enum Currency { Nothing, Silver, Gold };
    Currency missing() const;  // what the player has too little of
    int64_t cost() const;

private:
    void build(CCPoint at, CCPoint costAt, float captionGap, CCMenu* menu, CCPoint buttonAt);

    const Kind m_kind;
    int m_type = 0;
    CCMenuItem* m_button;
    CCLabel *m_nameLabel, *m_costCaption;
    CCLabelBMFont* m_costLabel;
};
