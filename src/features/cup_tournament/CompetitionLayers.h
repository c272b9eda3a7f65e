// What the tournament's dialogs and the three views of its main dialog begin with.
#pragma once
#include "features/cup_tournament/Competition.h"
#include "ui/Dialog.h"

// Stays empty until the server has answered, and goes again if it does not, whatever it has asked for: it would take
// every touch for good.
class CompetitionLayer : public Dialog {
protected:
    explicit CompetitionLayer(float labelBox = 700) : Dialog(labelBox, 5) {
        scheduleOnce(&CompetitionLayer::closeIfEmpty, 30);
    }
    void addMenu();

    CCMenu* m_menu = nullptr;  // in the middle of the screen

private:
    void closeIfEmpty(float);
};

// Lies over the tournament until the stage ends.
class CompetitionPopup : public CompetitionLayer {
protected:
    explicit CompetitionPopup(float labelBox = 700);
    void addFrame(const std::string& title, float closeY = -205);
    // The same for a table, with a line below it.
    void addTableFrame(const std::string& title, const std::string& line, ccColor3B lineColor);
    void addColumnHead(const std::string& key, float x) { addLabel(this, game_str(key), {x, 415}, Sand); }
};

class CompetitionFrame : public CCNode, public Widgets {
public:
    void setShown(bool shown);

protected:
    CompetitionFrame() : Widgets(700, 5) { clear(); }
    void clear();

    CCMenu* m_menu = nullptr;  // in the middle of the screen
};

// The background of a row in the table of fights or of cheers.
CCSprite* addCompetitionRow(CCNode* list, int row);
