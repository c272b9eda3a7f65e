// What the pages of the harem share.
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

// Anybody who can be met. One whom the table does not know has empty texts.
struct Woman {
    explicit Woman(int ident);

    std::string name() const { return record.text("name"); }
    std::string icon() const { return "Image/" + record.text("icon"); }
    bool isSpecial() const { return record.number("type") == 1; }
    bool isOrdinary() const { return record.number("type") == 2; }
    int levelType() const { return record.number("iconType"); }
    ccColor3B color() const;
    int needed(int level) const;  // experience, to rise from this level
    // What she adds at a level of love ("effectValue") or of happiness ("effectValue2").
    int bonus(const char* list, int level) const;

    // As the game keeps them between the server's messages.
    int level() const;
    int exp() const;
    int happiness() const;
    void setProgress(int level, int exp) const;
    Protocol::BosomFriendInfo* asFriend() const;  // null where she is none
    bool isWife() const { return id && uint32_t(id) == G::bosomFriendSysInfo.wifeId; }

    int id;
    CCXMLData record;
};

int friendLimit();
std::vector<Protocol::BosomFriendFamous> heldGifts();
int giftEffect(int giftId);
// Asks the server how she stands with the player, and goes on once it has told. The records of others come in the same
// kind of message.
void askAbout(Widgets& screen, int womanId, Callback<> then);
// After each step of the automatic search: it ends where the answer stays away, as a later one must not go on paying.
void expectAnswer(CCNode* layer);

// The right of a page holds one layer at a time.
enum SideTag { SearchTag = 198875, TalkTag = 1988124, WifeTag = 19999 };
void putOnSide(CCNode* host, CCNode* layer, SideTag tag);

// The buttons of the family have white titles.
inline Button button(Frames frames, const char* key, CCPoint at) { return {0, frames, key, at, White, 20}; }
CCSprite* addSidePanel(CCNode* layer);
CCSprite* addBackdrop(CCNode* panel, const std::string& picture = "UI/a/SJ007.png");
// At the upper right corner of a picture in the middle of the screen, or so far inside it.
void addCloseButton(Widgets& screen, CCNode* layer, const CCNode* picture, CCPoint inset, Callback<CCObject*> pressed);
// Somebody's words beside an empty frame, in the middle of the screen.
struct SpeechPanel {
    SpeechPanel(Dialog& dialog, const std::string& words);
    CCSprite *panel, *frame;
    CCLabel* text;
};
void addGold(Widgets& screen, CCNode* layer);
// Twelve frames of a loaded sheet, after which it goes.
void playOnce(CCNode* parent, const std::string& prefix, CCPoint at, int z);

// A list whose content is placed in points of the dialog, as it is seen before it is scrolled.
class List : public CCDialogViewUiExt {
public:
    List(CCRect view, float height);
    CCNode* sheet() const { return m_sheet; }
    // The one that was pressed last keeps its second look.
    CCMenuItem* addChoice(CCSprite* normal, CCSprite* chosen, CCPoint at, Callback<> pressed);
    CCMenuItem* addFace(const std::string& picture, CCPoint at, float scale, Callback<> pressed);
    void choose(CCMenuItem* item);  // as if it had been pressed

private:
    CCSize OnInit() override;

    const CCSize m_size;
    const float m_viewHeight;
    CCNode* m_sheet = nullptr;
    MyRadioMenu* m_choices = nullptr;
};
List* addList(CCNode* parent, CCRect view, float height, int z);
}  // namespace Harem
