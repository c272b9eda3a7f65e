// Functions and base classes that the screens of the war for the world share.
#pragma once
#include <functional>

#include "config/CCXMLData.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "state/WorldWar.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"
#include "ui/eachChange.h"

namespace WarFight {
using namespace WorldWar;

// Empty if the tables don't have this id.
std::string lordName(uint32_t lordId);
std::string cityName(uint32_t cityId);
std::vector<int> neighboursOf(uint32_t cityId);
// Each lord has a list of messages that players have written about cities. Returns the list of the player's lord.
const std::vector<Protocol::WorldCityMsgInfo>& ownMessages();
// Returns up to four clock times, like "18:30": the start of a battle, and the half hours after it.
std::vector<std::string> battleSlots(int64_t startTime);
int64_t gold();

// The server balances the lords: players of a strong lord earn less and fight worse, and players of a weak lord earn
// more and fight better.
struct Power {
    explicit Power(uint32_t lordId = ownLord());
    static std::string percent(double factor);  // "+25%"
    std::string standing() const;               // a word like "Underdog"; empty for an average lord
    std::string ration(const CCXMLData& city) const;

    double yield = 1, strength = 1;
    int32_t followers = 0;
};
Widgets::Piece defenceOf(int32_t defence, int32_t full);
Widgets::Piece stateOf(bool isAtWar);

void backToMainCity();
void tellLordFallen();

// Adds a sprite that plays an endless animation. Its frames are named prefix01.png, prefix02.png and so on.
CCSprite* addLoop(CCNode* parent, const std::string& prefix, int frames, float seconds, CCPoint at, int z = 0);
// The first part of the names of the city's pictures, which end with "_1.png" and "_2.png". Empty if the table names no
// picture.
std::string frameStemOf(const CCXMLData& city);
CCMenuItemSprite* makeCityButton(const CCXMLData& city, Callback<CCObject*> pressed);
CCSprite* addFlag(CCNode* city, uint32_t lordId);
void fitPlate(CCSprite* plate, const CCLabel* name);
// Downloads the pictures that a pushed scene needs, then calls `build`. If the download fails, an error box leads back
// to the scene below.
void needPictures(const std::vector<const char*>& names, CCScene* scene, Callback<> build);
void addBanner(CCNode* parent, CCPoint at);  // the banner of the lord whom the player serves
inline constexpr const char *MoneyFont = "fonts/Arial_Money.fnt", *YellowFont = "fonts/Arial_Yellow.fnt";
CCLabelBMFont* addDigits(CCNode* parent, const std::string& text, const char* font, CCPoint at, float scale = 0.3f,
                         CCPoint anchor = Middle);
CCMenuItem* addChatButton(Widgets& screen, CCMenu* menu);
// The middle of a button whose anchor is its upper left corner.
inline CCPoint centreOf(const CCNode* item) { return item->getPosition() + CCPoint{middle(item).x, -middle(item).y}; }

// A scrolling list. `fill` draws the content below the node `top` and returns the size of the content.
class ScrollList : public CCDialogViewUiExt {
public:
    using Fill = std::function<CCSize(ScrollList& list, CCNode* top)>;
    static ScrollList* addTo(CCNode* parent, CCRect view, Fill fill, Direction direction = Vertical,
                             bool fromTop = true);
    ScrollList(CCPoint at, Fill fill) : CCDialogViewUiExt(0, 0), m_corner(at), m_fill(std::move(fill)) {}
    CCSize OnInit() override;
    // Builds the rows again and keeps the scroll position.
    void refill();
    // Builds the rows again whenever `facts` returns another value than before.
    template <class Facts>
    ScrollList* follow(Facts facts) {
        eachChange(this, std::move(facts), [this] { refill(); });
        return this;
    }
    // Wraps the callback of a button. Otherwise the button could be pressed while it is scrolled out of view.
    Callback<CCObject*> inView(Callback<CCObject*> pressed);

private:
    const CCPoint m_corner;
    const Fill m_fill;
};

// A panel that leaves the rest of the screen usable.
class Popup : public Dialog {
public:
    explicit Popup(bool closesOutside) : m_closesOutside(closesOutside) {}
    bool ccTouchBegan(CCTouch* touch) override;

protected:
    CCSprite* m_panel = nullptr;

private:
    const bool m_closesOutside;
};

}  // namespace WarFight
