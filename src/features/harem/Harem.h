// Functions and data that the pages of the harem share.
#pragma once
#include "config/lookups/harem.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "net/messages/harem.h"
#include "state/family.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"

class MyRadioMenu;

namespace Harem {
constexpr int TopLevel = 120, FreeTalks = 10;
constexpr Asking Muting{.checkBox = "wifeandson.nonoitce222"};

// A person whom the player can meet. `record` is empty if the table doesn't contain the id.
struct Woman {
    explicit Woman(int ident);

    std::string name() const { return record.text("name"); }
    std::string icon() const { return "Image/" + record.text("icon"); }
    bool isSpecial() const { return record.number("type") == 1; }
    bool isOrdinary() const { return record.number("type") == 2; }
    int levelType() const { return record.number("iconType"); }
    ccColor3B color() const;
    int needed(int level) const;  // the experience that she needs for the next level
    // Returns her bonus for the player. `list` is "effectValue" for a level of love, or "effectValue2" for a level of
    // happiness.
    int bonus(const char* list, int level) const;

    // The current values. The reply to a talk or a gift doesn't contain her new level and experience. So the game
    // calculates them itself.
    int level() const;
    int exp() const;
    int happiness() const;
    void setProgress(int level, int exp) const;
    Protocol::BosomFriendInfo* asFriend() const;  // null if she isn't a confidant
    bool isWife() const { return id && uint32_t(id) == G::bosomFriendSysInfo.wifeId; }

    int id;
    CCXMLData record;
};

int friendLimit();
std::vector<Protocol::BosomFriendFamous> heldGifts();
int giftEffect(int giftId);
int64_t priceOfTalk(int64_t most);  // rises with each talk of the day, up to `most` gold
// Requests the player's relation to a woman, and calls `then` when it has arrived. If she is his wife and her record is
// already known, `then` doesn't wait for the reply.
void askAbout(Widgets& screen, int womanId, Callback<> then);
// Call this with each request of the automatic search. It ends the search if the next step doesn't follow within 30
// seconds. Otherwise a late reply could continue the search and spend more gold.
void expectAnswer(CCNode* layer);

// Tags of the layers on the right side of a page. `putOnSide` replaces the previous layer.
enum SideTag { SearchTag = 198875, TalkTag = 1988124, WifeTag = 19999 };
void putOnSide(CCNode* host, CCNode* layer, SideTag tag);

// A button with a white caption in size 20.
inline Button button(Frames frames, const char* key, CCPoint at) { return {0, frames, key, at, White, 20}; }
CCSprite* addSidePanel(CCNode* layer);
CCSprite* addBackdrop(CCNode* panel, const std::string& picture = "UI/a/SJ007.png");
// Adds a close button to the upper right corner of `picture`, which must be in the middle of the screen. `inset` moves
// the button inwards.
void addCloseButton(Widgets& screen, CCNode* layer, const CCNode* picture, CCPoint inset, Callback<CCObject*> pressed);
// A panel in the middle of the screen with somebody's words, and an empty frame for a portrait.
struct SpeechPanel {
    SpeechPanel(Dialog& dialog, const std::string& words);
    CCSprite *panel, *frame;
    CCLabel* text;
};
void addGold(Widgets& screen, CCNode* layer);
// Plays twelve frames of a loaded sprite sheet once, then removes the animation.
void playOnce(CCNode* parent, const std::string& prefix, CCPoint at, int z);

// A scrolling list. While it is scrolled to its top, the positions of its entries are positions in the dialog.
class List : public CCDialogViewUiExt {
public:
    List(CCRect view, float height);
    CCNode* sheet() const { return m_sheet; }
    // The last pressed entry keeps showing the picture `chosen`.
    CCMenuItem* addChoice(CCSprite* normal, CCSprite* chosen, CCPoint at, Callback<> pressed);
    CCMenuItem* addFace(const std::string& picture, CCPoint at, float scale, Callback<> pressed);
    void choose(CCMenuItem* item);  // highlights an entry without calling its callback

private:
    CCSize OnInit() override;

    const CCSize m_size;
    const float m_viewHeight;
    CCNode* m_sheet = nullptr;
    MyRadioMenu* m_choices = nullptr;
};
List* addList(CCNode* parent, CCRect view, float height, int z);
}  // namespace Harem
