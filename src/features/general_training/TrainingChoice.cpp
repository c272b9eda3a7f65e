/*
 * Holds one choice, either the training time or the intensity, as the number of an entry in the
 * matching table. choose() sets the number and refreshes name, price and colour, and the button
 * steps on through chooseNext(). The owner must call choose() once before it reads entry() or a
 * price, since the number starts at 0.
 */
#include "features/general_training/TrainingChoice.h"

#include "net/messages/character.h"
#include "state/general_training.h"

static CCXMLData entryOf(TrainingChoice::Kind kind, int type) {
    return kind == TrainingChoice::Time ? CCDataTools::getTrainTimeTypeInfo(type) : CCDataTools::getTrainTypeInfo(type);
}

TrainingChoice::TrainingChoice(Kind kind, CCPoint at, CCPoint costAt, float captionGap) : m_kind(kind) {
    // Has a menu of its own, with the button 103 to the right of the plate.
    build(at, costAt, captionGap, add(this, make<MyMenu>(), {}, 1), {at.x + 103, at.y});
}
TrainingChoice::TrainingChoice(Kind kind, CCPoint at, CCPoint costAt, CCMenu* menu, CCPoint buttonAt) : m_kind(kind) {
    build(at, costAt, 64, menu, buttonAt);
    // In a shared menu, the higher order draws this button above neighbours of a lower order.
    menu->reorderChild(m_button, 2);
}
void TrainingChoice::build(CCPoint at, CCPoint costAt, float captionGap, CCMenu* menu, CCPoint buttonAt) {
    addPlate(this, "UI/a/a222.png", at, game_str(m_kind == Time ? "train.timetype" : "train.traintype"), Cream, 14);
    m_button = addTextBtn(menu, {0, "c204", "", buttonAt}, [this] { chooseNext(); });
    m_nameLabel = addLabel(m_button, "", middle(m_button) - CCPoint{10, 0}, Leaf, 14);
    addSpriteFrame(m_button, "d379.png", {m_button->getContentSize().width - 20, middle(m_button).y});
    addSprite(this, "UI/a/a223.png", costAt);
    m_costCaption = addLabel(this, "", costAt - CCPoint{captionGap, 0}, Cream, 14);
    m_costLabel = addNumber(this, costAt + CCPoint{35, 0});
}

CCXMLData TrainingChoice::entry() const { return entryOf(m_kind, m_type); }
int64_t TrainingChoice::cost() const { return G::s_getDiscountedValue(Discount::Training, entry().number("cost")); }
// Compares with the discounted price, the same one that is shown. Owning exactly the price is
// enough.
TrainingChoice::Currency TrainingChoice::missing() const {
    const int currency = entry().number("costType");
    if (currency == Silver && int64_t(G::charInfo.silver) < cost()) return Silver;
    if (currency == Gold && int64_t(G::charInfo.gold) < cost()) return Gold;
    return Nothing;
}

void TrainingChoice::choose(int type) {
    // Must come first, because entry() and cost() look up m_type.
    m_type = type;
    const bool isForSilver = entry().number("costType") == Silver;
    m_nameLabel->setString(entry().text("name"));
    m_costCaption->setString(game_str(isForSilver ? "train.moneycost" : "train.goldcost"));
    m_costLabel->setString(to_str(cost()));
    m_costLabel->setColor(isForSilver ? White : Yellow);
}
// Selects the next entry. If there is none, or the player's VIP level is too low for it, starts over: at entry 3 for
// the training time, at entry 1 for the intensity.
void TrainingChoice::chooseNext() {
    // If entry 4 of the training time needs VIP level 3 and the player has 2, the choice stays at
    // 3, because starting over leads there too. Entries behind a closed one can't be reached with
    // the button.
    const CCXMLData next = entryOf(m_kind, m_type + 1);
    const bool isOpen = next && G::charInfo.vipLevel >= next.number("vip");
    choose(isOpen ? m_type + 1 : m_kind == Time ? 3 : 1);
}
