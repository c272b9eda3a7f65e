// A card that shows an item: its picture, name and effects, and some buttons. A dialog can contain a card of its own:
//
//     add(this, make<ItemInfoPanel>(), {632, 60})->updateInfos(uniqueId);
//
// There is also a shared card, which floats above the scene:
//
//     ItemInfoPanel::sharedItemInfoPanel()->showItem(uniqueId, {400, 60});
//     ItemInfoPanel::sharedItemInfoPanel()->close();
#pragma once
#include <array>

#include "features/items/InfoCard.h"
#include "net/messages/items.h"

class CCItemShowArea;
class CCTextNode;

class ItemInfoPanel : public InfoCard {
public:
    // The data of any item, even if the player doesn't have it.
    struct Copy {
        int itemId;
        int level = 1;  // strengthening level
        std::array<double, 3> attrValues{};
        std::array<uint32_t, 3> etchIds{};
    };

    explicit ItemInfoPanel(bool floats = false);
    static ItemInfoPanel* sharedItemInfoPanel();
    void onExit() override;

    void showItem(const Copy& copy);
    void showItem(const Copy& copy, CCPoint at);
    // Shows an item that the player has. `showNewValues` adds the changes from `G::rebuildEqInfo`. `showAttributeLocks`
    // adds check boxes that protect attributes from recasting, if the player's VIP level allows them.
    void updateInfos(uint32_t uniqueId, bool showNewValues = false, bool showAttributeLocks = false);
    void updateInfosExt(Callback<> beforeCasting, uint32_t uniqueId, bool showNewValues, bool showAttributeLocks);
    void showItem(uint32_t uniqueId, CCPoint at);
    // Shows something that isn't in the table of items. `isPrice` chooses the caption for `count`.
    void showItem(const std::string& icon, const std::string& name, int count, bool isPrice);
    void updateLocalInfos(int itemId);  // shows equipment with its values from the table of items
    void close() { setVisible(false); }

    // Pass true to hide the buttons that lock, share or cast the item, for example in a shop.
    void setIsShopUse(bool isShopUse);
    // Shows the required level in red if the general hasn't reached it.
    void checkItemStatus(uint32_t generalId);
    void runRebuildAction();

    uint32_t getItemUid() const { return m_uniqueId; }

private:
    enum Lock { NotLockable, Unlocked, Locked, Unlocking };
    enum Tag { LockButton, Share, Cast, FirstEtching, FirstAttributeLock = FirstEtching + 3 };
    using Details = Protocol::Packet_S2C_LoadSingleEquipmentInfo;
    using Three = std::array<double, 3>;

    void OnClick(int tag) override;
    void fill(const CCXMLData& item, const Details* details, bool isOwn, const Three* newValues = nullptr);
    void fillEquipment(const CCXMLData& item, const Details* details, const Three* newValues, bool isOffer = false);
    void addEffect(const CCXMLData& item, const std::string& value, float nameX, float valueX);
    void fillBox(const CCXMLData& item, bool isOwn);
    void showEtchings(const CCXMLData& item, const std::array<uint32_t, 3>& etchIds);

    Lock lock(uint32_t uniqueId) const;
    void updateLockInfo();
    void updateTimer(float) { updateLockInfo(); }
    void lockEquip();
    void bind(uint32_t uniqueId, Lock before, uint8_t bindType);
    void toggleAttributeLock(size_t place);

    CCLabel* m_neededLevel = nullptr;
    CCMenuItem *m_lockButton, *m_shareButton, *m_castButton;
    CCNode* m_lockIcon;
    CCTextNode* m_lockCountdown;
    std::array<CCMenuItem*, 3> m_etchingButtons, m_attributeLocks;
    std::array<uint32_t, 3> m_etchIds{};
    CCItemShowArea* m_showArea;

    bool m_isShopUse = false;
    uint32_t m_uniqueId = uint32_t(-1);
    Callback<> m_beforeCasting;
};
