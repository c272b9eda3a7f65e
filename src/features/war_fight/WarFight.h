// What the screens of the war for the world share.
#pragma once
#include <functional>

#include "app/WorldWar.h"
#include "config/CCXMLData.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"
#include "ui/eachChange.h"

namespace WarFight {
using namespace WorldWar;

// Empty for what the tables lack.
std::string lordName(uint32_t lordId);
std::string cityName(uint32_t cityId);
std::vector<int> neighboursOf(uint32_t cityId);
// Those that the members of the player's lord have left.
const std::vector<Protocol::WorldCityMsgInfo>& ownMessages();
// The half hours of a battle, as times of the day.
std::vector<std::string> battleSlots(int64_t startTime);
int64_t gold();

// Those who serve a strong lord gain less and fight worse, those of a weak one more and better.
struct Power {
    explicit Power(uint32_t lordId = ownLord());
    static std::string percent(double factor);  // "+25%"
    std::string standing() const;               // empty for an average lord
    std::string ration(const CCXMLData& city) const;

    double yield = 1, strength = 1;
    int32_t followers = 0;
};
Widgets::Piece defenceOf(int32_t defence, int32_t full);
Widgets::Piece stateOf(bool isAtWar);

void backToMainCity();
void tellLordFallen();

// Plays the frames that are named by a prefix and two digits for ever.
CCSprite* addLoop(CCNode* parent, const std::string& prefix, int frames, float seconds, CCPoint at, int z = 0);
// What the names of its frames begin with; empty where the table names none.
std::string frameStemOf(const CCXMLData& city);
CCMenuItemSprite* makeCityButton(const CCXMLData& city, Callback<CCObject*> pressed);
CCSprite* addFlag(CCNode* city, uint32_t lordId);
void fitPlate(CCSprite* plate, const CCLabel* name);
// Fetches what a pushed scene needs; where that fails, a box leads back.
void needPictures(const std::vector<const char*>& names, CCScene* scene, Callback<> build);
void addBanner(CCNode* parent, CCPoint at);  // of the player's lord
inline constexpr const char *MoneyFont = "fonts/Arial_Money.fnt", *YellowFont = "fonts/Arial_Yellow.fnt";
CCLabelBMFont* addDigits(CCNode* parent, const std::string& text, const char* font, CCPoint at, float scale = 0.3f,
                         CCPoint anchor = Middle);
CCMenuItem* addChatButton(Widgets& screen, CCMenu* menu);
// Of a button that hangs by its upper left corner.
inline CCPoint centreOf(const CCNode* item) { return item->getPosition() + CCPoint{middle(item).x, -middle(item).y}; }

// A scrolling view, drawn downwards from the node at its upper left corner. `fill` answers the size of what it drew.
class ScrollList : public CCDialogViewUiExt {
public:
    using Fill = std::function<CCSize(ScrollList& list, CCNode* top)>;
    static ScrollList* addTo(CCNode* parent, CCRect view, Fill fill, Direction direction = Vertical,
                             bool fromTop = true);
    ScrollList(CCPoint at, Fill fill) : CCDialogViewUiExt(0, 0), m_corner(at), m_fill(std::move(fill)) {}
    CCSize OnInit() override;
    // Fills itself again, where it has been scrolled to.
    void refill();
    // Does so whenever `facts` answers something else than before.
    template <class Facts>
    ScrollList* follow(Facts facts) {
        eachChange(this, std::move(facts), [this] { refill(); });
        return this;
    }
    // A button that is scrolled out of sight does nothing.
    Callback<CCObject*> inView(Callback<CCObject*> pressed);

private:
    const CCPoint m_corner;
    const Fill m_fill;
};

// A panel that takes only the touches on its picture.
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
