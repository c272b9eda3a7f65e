/*
 * Holds what the pages of the harem share: the data of a beauty, the rules for limits and prices,
 * and the common parts of the screens. A Woman joins a fixed record from the table with progress
 * kept in global maps, so copies of her see the same level and experience. The side layers replace
 * each other through putOnSide(), and List wraps a scrolling view whose items are added after
 * addList() has initialised it.
 */
#include "features/harem/Harem.h"

#include <algorithm>
#include <cmath>

#include "app/AnimationMaker.h"
#include "net/messages/character.h"
#include "state/general_growth.h"
#include "state/harem.h"
#include "ui/AutoRun.h"
#include "ui/keepText.h"
#include "ui/ScrolledChoices.h"
#include "web/CCReourceManager.h"

namespace Harem {

// Gives 0 for a missing key and doesn't insert it. The catalogue lists the keys of the level map,
// so a lookup that inserted would add beauties to it.
template <class Key>
static int entryOf(const std::map<Key, int32_t>& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? 0 : found->second;
}

Woman::Woman(int ident) : id(ident), record(CCDataTools::getGirlProperty(to_str(ident))) {}
ccColor3B Woman::color() const {
    if (!isSpecial()) return White;
    return levelType() == 0 ? ccColor3B{255, 68, 221} : levelType() == 1 ? Amber : White;
}
int Woman::needed(int level) const {
    return level >= TopLevel ? 0 : std::atoi(CCDataTools::getExpByLvl(level + 1, levelType()).c_str());
}
// The list holds one value per level, starting at level 0, and levels outside it take the nearest
// end: "5|10|15" gives 15 for level 7 and 5 for level -1. The test for an empty list has to come
// first, since the upper bound of the clamp would be -1.
int Woman::bonus(const char* list, int level) const {
    const auto values = CCDataTools::splitNumbers(record.text(list), '|');
    return values.empty() ? 0 : values[size_t(std::clamp(level, 0, std::min(TopLevel, int(values.size()) - 1)))];
}
int Woman::level() const { return entryOf(G::g_idAndLel, to_str(id)); }
int Woman::exp() const { return entryOf(G::g_idAndExp, to_str(id)); }
int Woman::happiness() const { return entryOf(G::s_NpcIdAndHappyLv, id); }
// Also inserts a beauty who had no entry, which makes her part of the catalogue.
void Woman::setProgress(int level, int exp) const {
    G::g_idAndLel[to_str(id)] = level;
    G::g_idAndExp[to_str(id)] = exp;
}
// The pointer leads into the global list and becomes invalid when that list is replaced or
// resized.
Protocol::BosomFriendInfo* Woman::asFriend() const {
    auto& friends = G::bosomFriendInfo.friends;
    const auto found = std::ranges::find(friends, uint32_t(id), &Protocol::BosomFriendInfo::womanId);
    return found == friends.end() ? nullptr : &*found;
}

int friendLimit() {
    constexpr int hospitality = 39;
    // Five points add one place, rounded down: 14 points give 6 + 2 = 8.
    for (const auto& skill : G::s_loadMasterInfo.skills)
        if (skill.skillId == hospitality) return 6 + skill.points / 5;
    return 6;
}
std::vector<Protocol::BosomFriendFamous> heldGifts() {
    std::vector<Protocol::BosomFriendFamous> held;
    for (const auto& gift : G::bosomFriendFamousInfo.gifts)
        if (int32_t(gift.count) > 0 && CCDataTools::getFamousProperty(int(gift.giftId))) held.push_back(gift);
    return held;
}
int giftEffect(int giftId) { return CCDataTools::getFamousProperty(giftId).number("effect"); }
int64_t priceOfTalk(int64_t most) {
    const int64_t used = G::bosomFriendInfo.talkCount;
    // Past the free talks, the price before the discount rises by 2 with each talk up to the
    // limit. A count of 10 gives 2 * (10 - 7) = 6.
    return used < FreeTalks ? 0 : G::s_getDiscountedValue(Discount::BeautyTalk, std::min(2 * (used - 7), most));
}
// The old record is erased before the wait begins, so its presence proves that a new reply has
// come. The wife's record stays, because CellaDialog reads it without asking again, so for her the
// condition can hold before the reply.
void askAbout(Widgets& screen, int womanId, Callback<> then) {
    auto& records = G::s_idBosomFriendPersonalInfo;
    if (!Woman(womanId).isWife()) records.erase(womanId);
    screen.when([&records, womanId] { return records.contains(womanId); }, std::move(then));
    Protocol::send(Protocol::Packet_C2S_BosomFriendPersonalInfo{uint32_t(womanId)});
}
// Stops the automatic search if no further call comes within 30 seconds. Each call removes the
// former timer, which is found by its tag, even when no search is running and no new timer starts.
void expectAnswer(CCNode* layer) {
    constexpr int patience = 3192;
    layer->stopActionByTag(patience);
    if (!AutoRun::finding.isOn()) return;
    const auto end = [] { AutoRun::finding.stop(); };
    layer->runAction(Do::sequence({Do::wait(30), Do::call(end)}))->setTag(patience);
}

// Removing all three tags ensures that the host has one side layer at a time, whichever kind was
// there.
void putOnSide(CCNode* host, CCNode* layer, SideTag tag) {
    for (const SideTag former : {SearchTag, TalkTag, WifeTag}) host->removeChildByTag(former);
    host->addChild(layer, 10, tag);
}

CCSprite* addSidePanel(CCNode* layer) { return addSprite(layer, "UI/a/a475.png", {520, 250}, Middle, 3); }
CCSprite* addBackdrop(CCNode* panel, const std::string& picture) {
    CCSprite* backdrop = add(panel, CCReourceManager::spriteWithFile(picture), middle(panel) - CCPoint{0, 10}, 1);
    backdrop->setScale(0.85f, 0.8f);
    return backdrop;
}
// Assumes that the picture is centred at {400, 240}. Half its size leads to the top right corner,
// and rounding down keeps the button on whole coordinates.
void addCloseButton(Widgets& screen, CCNode* layer, const CCNode* picture, CCPoint inset, Callback<CCObject*> pressed) {
    const CCPoint corner{400 + std::floor(middle(picture).x), 240 + std::floor(middle(picture).y)};
    screen.addTextBtn(add(layer, make<MyMenu>(), {}, 10), {0, "c52", "", corner - inset}, std::move(pressed));
}
// The frame and the text are attached to panel, so panel has to be declared before them in the
// class: members are initialised in the order of declaration.
SpeechPanel::SpeechPanel(Dialog& dialog, const std::string& words)
    : panel(addSprite(&dialog, "UI/a/a326.png", {400, 240}, Middle, 2)),
      frame(addSprite(panel, "UI/a/a113.png", {80, 90})),
      text(dialog.addMultiLineLabel(panel, words, {310, 0}, {150, 140}, White, AlignLeft, 16, TopLeft)) {
    frame->setScale(1.1f);
}
void addGold(Widgets& screen, CCNode* layer) {
    CCNode* purse = add(layer, make<CCNode>(), {}, 11);
    addSpriteFrame(purse, "d625_1.png", {470, 35});
    keepText(screen.addLabel(purse, "", {490, 35}, {251, 216, 96}, AlignLeft), [] { return to_str(G::charInfo.gold); });
}
void playOnce(CCNode* parent, const std::string& prefix, CCPoint at, int z) {
    // The sprite removes itself after the animation, so callers mustn't keep a pointer to it.
    addSpriteFrame(parent, prefix + "01.png", at, Middle, z)
        ->runAction(
            Do::sequence({Do::animate(AnimationMaker::getAnimationByFrame(prefix, "", 12, 0.1f)), Do::remove()}));
}

List::List(CCRect view, float height)
    : CCDialogViewUiExt(0, 0), m_size{view.size.width, height}, m_viewHeight(view.size.height) {
    setInitInfo(true, {}, view.origin, view.size);
}
CCSize List::OnInit() {
    // Shifts the coordinates of the items. In a view 315 high, an item at y = 360 ends up at 360 -
    // 355 = 5 in the content.
    m_sheet = add(m_content, make<CCNode>(), {-20, -40 - m_viewHeight});
    m_choices = add(m_sheet, make<ScrolledChoices>(), {}, 9);
    return m_size;
}
CCMenuItem* List::addChoice(CCSprite* normal, CCSprite* chosen, CCPoint at, Callback<> pressed) {
    // An item scrolled out of the view could still be hit, so touches outside it are ignored. The
    // callback may be null for items that only display something.
    const auto press = [this, pressed] {
        if (isTouchInView() && pressed) pressed();
    };
    return add(m_choices, make<CCMenuItemSprite>(normal, chosen, Callback<CCObject*>(press)), at);
}
CCMenuItem* List::addFace(const std::string& picture, CCPoint at, float scale, Callback<> pressed) {
    // Makes a new sprite on each call, because the normal and the chosen state need separate nodes
    // and only the chosen one gets the frame.
    const auto face = [&] { return CCReourceManager::spriteWithFile(picture, "d756.png"); };
    CCSprite* chosen = face();
    addSpriteFrame(chosen, "d472.png", middle(chosen))->setScale(1.65f);
    CCMenuItem* item = addChoice(face(), chosen, at, std::move(pressed));
    item->setScale(scale);
    return item;
}
void List::choose(CCMenuItem* item) {
    m_choices->setOnSelectItem(item);
    item->selected();
}
List* addList(CCNode* parent, CCRect view, float height, int z) {
    auto* list = make<List>(view, height);
    // Has to come before the list is returned, because the constructor doesn't create the sheet
    // and the choices that callers use at once.
    list->InitUi();
    parent->addChild(list, z);
    return list;
}

}  // namespace Harem
