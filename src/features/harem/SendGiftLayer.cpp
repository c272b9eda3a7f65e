/*
 * Shows a scrolling list of pictures beside a card, either to give gifts to a beauty or to choose
 * a portrait for a child. The private constructor builds the common frame, and each public
 * constructor adds its own buttons and entries through `addEntries`. `m_host` tells the two uses
 * apart: it is set only for gifts, and closing then leads back to the beauty's talk layer. For a
 * portrait, closing calls `m_left` instead. In both uses, pressing an entry stores its id in
 * `m_chosen`, and nothing is sent until a button is pressed.
 */
#include "features/harem/SendGiftLayer.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "features/harem/OneKeySendGiftLayer.h"
#include "state/family.h"
#include "state/harem.h"

using namespace Protocol;

SendGiftLayer::SendGiftLayer() {
    setScale(1);  // the parent is already scaled to the screen
    CCSprite* panel = Harem::addSidePanel(this);
    Harem::addBackdrop(panel);
    m_inner = addSprite(panel, "UI/a/a479.png", middle(panel) - CCPoint{0, 10}, Middle, 2);
    addSprite(m_inner, "UI/a/a480.png", middle(m_inner) - CCPoint{80, 0}, Middle, 2);
    m_cardFrame = addSpriteFrame(m_inner, "d852.png", middle(m_inner) + CCPoint{130, 70}, Middle, 2);
    m_menu = add(panel, make<MyMenu>(), {}, 10);
    const CCSize size = panel->getContentSize();
    addTextBtn(m_menu, {0, "c52", "", {size.width - 50, size.height - 50}}, [this] { menuCloseCallback(); });
}
void SendGiftLayer::addEntries(const std::vector<Entry>& entries) {
    // Adding 2 before the division rounds the number of rows up: 7 entries need (7 + 2) / 3 = 3
    // rows.
    const int count = int(entries.size()), rows = (count + 2) / 3;
    Harem::List* list = Harem::addList(this, {{305, 125}, {265, count > 8 ? 225.f : 235.f}}, 75 * float(rows), 100);
    // Up to 8 entries, the first row moves down by 5 for each row: 3 rows begin at 315. Longer
    // lists begin at 310.
    const float top = count > 8 ? 310 : 330 - 5 * float(rows);
    for (int i = 0; i < count; ++i) {
        const Entry& entry = entries[size_t(i)];
        CCMenuItem* face =
            list->addFace(entry.picture, {365 + 75 * float(i % 3), top - 75 * float(i / 3)}, 0.7f, entry.chosen);
        addLabel(face, entry.count, {face->getContentSize().width - 30, 30}, White, 25);
    }
}
static void showFaceOnCard(CCNode* card, const std::string& picture) {
    addPicture(card, picture, {.scale = 0.75f, .at = middle(card) + CCPoint{0, 10}});
}
void SendGiftLayer::menuCloseCallback(CCObject*) {
    if (m_host) {
        BeatyTalkLayer::open(m_host, m_meeting);
    } else {
        removeFromParent();
        m_left(0);
    }
}

// Gifts

SendGiftLayer::SendGiftLayer(CCLayer* host, const BeatyTalkLayer::Meeting& meeting) : SendGiftLayer() {
    m_host = host;
    m_meeting = meeting;
    // Only a visit of the kind `Found` keeps `talked`. For other visits, her layer opens again as
    // if she hadn't talked yet.
    m_meeting.talked = meeting.talked && meeting.visit == BeatyTalkLayer::Found;
    const Harem::Woman beauty(meeting.beautyId);
    showFaceOnCard(m_cardFrame, beauty.icon());
    addLabel(m_cardFrame, beauty.name(), middle(m_cardFrame) - CCPoint{0, 35});
    const CCPoint centre = middle(m_inner);
    m_giftPreview = addSpriteFrame(m_inner, "d851.png", centre + CCPoint{130, -30}, Middle, 2);
    // A single gift takes the same path as many. If nothing is selected, `m_chosen` is 0 and
    // `oneKeySend` refuses.
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.givegift", centre + CCPoint{160, -65}),
               [this] { oneKeySend(m_chosen, 1); });
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.onekeygivegift", centre + CCPoint{-60, -125}),
               [this] { addToScene(make<OneKeySendGiftLayer>(this), 100); });

    std::vector<Entry> entries;
    for (const BosomFriendFamous& gift : Harem::heldGifts()) {
        const int id = int(gift.giftId);
        entries.push_back({"Image/" + CCDataTools::getFamousProperty(id).text("icon"), to_str(gift.count),
                           [this, id] { setFamousItemInfo(id); }});
    }
    addEntries(entries);
}
void SendGiftLayer::setFamousItemInfo(int giftId) {
    m_chosen = giftId;
    const CCXMLData gift = CCDataTools::getFamousProperty(giftId);
    // Remove the previous gift first. Otherwise the pictures and texts would lie on top of each
    // other.
    m_giftPreview->removeAllChildren();
    addPicture(m_giftPreview, "Image/" + gift.text("icon"), {.scale = 0.5f, .at = CCPoint{20, 30}});
    addLabel(m_giftPreview, gift.text("name"), {100, 40}, White, 18);
    addLabel(m_giftPreview, game_str("wifeandson.lovenumber") + "+" + gift.text("effect"), {110, 20});
}
void SendGiftLayer::oneKeySend(int giftId, int count) {
    // The dialog for many gifts can pass 0, for example when the beauty has reached the top level.
    // Then there is nothing to send.
    if (count < 1) return;
    if (!giftId) return refuse("wifeandson.nonoitce4");
    // Clear the flags before the request, so that they don't still stand for messages that came
    // before this gift.
    G::s2c_msg[S_2_C_BOSOM_FRIEND_MARRY_PROMISE] = G::s2c_msg[S_2_C_BOSOM_FRIEND_PREGNANCY] = false;
    request(Packet_C2S_BosomFriendTalk{uint32_t(beautyId()), giftId, uint32_t(count)}, {S_2_C_BOSOM_FRIEND_TALK},
            [this, giftId] {
                const auto& answer = G::bosomFriendTalk;
                // The answer is in global data, so check that it belongs to this beauty and that
                // gifts were accepted. These values must be ready before `open`, because this
                // layer closes when her talk layer returns.
                const bool isTaken = int(answer.womanId) == beautyId() && answer.giftFactor;
                const int64_t gain = int64_t(Harem::giftEffect(giftId)) * answer.giftFactor;
                BeatyTalkLayer* talk = BeatyTalkLayer::open(m_host, m_meeting);
                // The gain is the effect times the factor: 50 and 4 give 200. It is calculated in
                // 64 bits and then limited, because `sendLevelUp` gets an `int`.
                if (isTaken) talk->sendLevelUp(int(std::min<int64_t>(gain, INT32_MAX)));
            });
}

// Portraits of children. The player selects them in the same layer as gifts.

SendGiftLayer::SendGiftLayer(int childIndex, Callback<int> left) : SendGiftLayer() {
    m_childIndex = childIndex;
    m_left = std::move(left);
    const auto& children = G::generalSchoolChildren.children;
    // A negative index becomes a huge `size_t`, so this check catches it, too. The layer then has
    // only its frame and the close button.
    if (size_t(childIndex) >= children.size()) return;
    const GeneralSchoolChild& child = children[size_t(childIndex)];
    addLabel(m_cardFrame, child.name.str(), middle(m_cardFrame) - CCPoint{0, 35});
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.choosePre", middle(m_inner) + CCPoint{160, -10}),
               [this] { chooseFaceCallback(); });

    const int type = child.sex ? 6 : 7;
    std::vector<Entry> entries;
    for (const std::string& icon : CCDataTools::getChooseIconByType(type)) {
        // Each pass adds one entry, so `entries.size()` is the position of the current icon,
        // beginning with 0. The id of the portrait is looked up by this position, so no icon may
        // be skipped.
        const auto choose = [this, icon, head = CCDataTools::getHeadPathIcon(type, int(entries.size()))] {
            m_chosen = head;
            m_cardFrame->removeAllChildren();
            showFaceOnCard(m_cardFrame, "Image/" + icon);
        };
        entries.push_back({"Image/" + icon, "", choose});
    }
    addEntries(entries);
}
void SendGiftLayer::chooseFaceCallback() {
    if (!m_chosen) return refuse("wifeandson.nonoitce7");
    // A portrait is refused if a child already has it or the one that follows it as `nextId`. The
    // check for a positive `nextId` keeps a portrait without a successor from matching a child
    // whose id is 0.
    const int grownUp = CCDataTools::getGeneralInfo(m_chosen).number("nextId");
    for (const GeneralSchoolChild& child : G::generalSchoolChildren.children)
        if (int(child.generalId) == m_chosen || (grownUp > 0 && int(child.generalId) == grownUp))
            return refuse("wifeandson.chooseHead.error1");
    request(Packet_C2S_GeneralSchoolChildHead{uint32_t(m_childIndex), uint32_t(m_chosen)},
            {S_2_C_GENERAL_SCHOOL_CHILD_HEAD}, &SendGiftLayer::faceChosen);
}
void SendGiftLayer::faceChosen() {
    const auto& answer = G::generalSchoolChildHead;
    // If the answer is for another child or has no portrait, the layer stays open and the player
    // can choose again.
    if (int(answer.childIndex) != m_childIndex || !answer.headId) return;
    toast(game_str("wifeandson.changeheadsuc"));
    removeFromParent();
    m_left(int(answer.headId));
}
