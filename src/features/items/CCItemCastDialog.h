// Casts a piece of equipment into a better one, which keeps the extra attributes and the etchings.
#pragma once
#include "features/items/ItemDrag.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"
#include "web/FetchedSheet.h"

class CCItemCastScroll;
class CCLabelBMFont;
class ItemSlot;

class CCItemCastDialog : public Dialog {
public:
    // `opener` is the dialog that shows the item, or null.
    CCItemCastDialog(uint32_t uniqueId, CCDialogBase1* opener);
    void onExit() override;

    // The strengthening level of the new piece `to` if the old piece `from` has this `level`.
    static int levelAfter(const CCXMLData& from, const CCXMLData& to, int level);

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override;

private:
    enum Tag { Cast = 1, WhereFirst, WhereSecond };
    enum Place { Result, Source, First, Second };
    void OnClick(int tag) override;
    void build();
    void listItems();
    void choose(uint32_t uniqueId);            // loads the details of the piece first, because they have its level
    void autoShowItemCast(uint32_t uniqueId);  // 0 empties all places
    void fill(Place place, uint32_t uniqueId);
    void setName(Place place, int itemId);
    void dropMaterial(uint32_t uniqueId, CCPoint at);
    void showResult();
    void updateLongyu();

    void cast();
    void arrived();
    void shown();

    struct PlaceView {
        ItemSlot* slot = nullptr;
        CCLabel* name = nullptr;
        CCNode* glow = nullptr;
    };
    const Weak<CCDialogBase1> m_opener;
    CCItemCastScroll* m_items;
    std::array<PlaceView, 4> m_places;
    std::array<CCMenuItem*, 2> m_whereButtons;
    CCNode *m_purpleIcon, *m_orangeIcon, *m_jades;
    CCLabelBMFont *m_cost, *m_purple, *m_orange;
    ItemDrag m_drag{{.sideways = 15, .upDown = 30, .scale = 1.2f, .opacity = 100, .z = 10}};
    int m_resultLevel = 1, m_lostJades = 0;
    FetchedSheet m_glowSheet{"Image/Anim/kw_zz.plist"}, m_castSheet{"Image/Anim/kw_zz2.plist"};
    SoundInUse m_adornSound{"Sound/26-Adorn.mp3"};
};
