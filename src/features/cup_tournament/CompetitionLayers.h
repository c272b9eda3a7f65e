// Base classes for the tournament's dialogs, and for the three views of its main dialog.
#pragma once
#include "features/cup_tournament/Competition.h"
#include "ui/Dialog.h"

// A dialog that is still empty after 30 seconds closes, because the server hasn't answered. Otherwise the player
// couldn't leave it: an empty dialog has no close button.
class CompetitionLayer : public Dialog {
protected:
    explicit CompetitionLayer(float labelBox = 700) : Dialog(labelBox, 5) {
        scheduleOnce(&CompetitionLayer::closeIfEmpty, 30);
    }
    void addMenu();

    CCMenu* m_menu = nullptr;  // its origin is the middle of the screen

private:
    void closeIfEmpty(float);
};

// A dialog on top of the tournament's main dialog. It closes when the main dialog posts `Competition::StageEnded`, for
// example because the countdown has ended.
class CompetitionPopup : public CompetitionLayer {
protected:
    explicit CompetitionPopup(float labelBox = 700);
    void addFrame(const std::string& title, float closeY = -205);
    // Adds a frame for a table, with a line of text below it.
    void addTableFrame(const std::string& title, const std::string& line, ccColor3B lineColor);
    void addColumnHead(const std::string& key, float x) { addLabel(this, game_str(key), {x, 415}, Sand); }
};

class CompetitionFrame : public CCNode, public Widgets {
public:
    void setShown(bool shown);

protected:
    CompetitionFrame() : Widgets(700, 5) { clear(); }
    void clear();

    CCMenu* m_menu = nullptr;  // its origin is the middle of the screen
};

// Adds the background of a row to the table of fights or of cheers.
CCSprite* addCompetitionRow(CCNode* list, int row);
