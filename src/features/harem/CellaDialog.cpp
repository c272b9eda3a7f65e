/*
 * Shows the player's family: a list of his children on the left, his wife on the right, and
 * buttons for the school and for two kinds of divorce. The constructor draws the frame and loads
 * the data, and build() adds the rest when the replies are there. The wife's record from the
 * server is copied into the shared level and experience maps, which the divorce later reads and
 * updates. A divorce passes through checks, a question and a request before divorced() changes
 * these maps.
 */
#include "features/harem/CellaDialog.h"

#include <algorithm>

#include "config/lookups/school.h"
#include "features/harem/BeatyTalkLayer.h"
#include "features/school/NewChildBornLayer.h"
#include "features/school/School.h"
#include "features/school/SchoolDialog.h"
#include "net/messages/character.h"
#include "net/messages/overlay.h"
#include "state/family.h"
#include "state/harem.h"
#include "ui/CCOKDialog.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static const Opens<CellaDialog> NAMELESS{CellaDialog::open};

void CellaDialog::open() { addToScene(make<CellaDialog>(), 56)->setTag(Tag); }

CellaDialog::CellaDialog() {
    const CCSprite* background = addSprite(this, "UI/a/a107_1.png", {400, 240});
    addPlate(this, "UI/a/a477.png", {400, 440}, game_str("wifeandson.header"), White, 20, {0, 15});
    Harem::addCloseButton(*this, this, background, {20, 20}, {this, &CellaDialog::menuCloseCallback});
    // The requests are chained, because the wife's record can be asked for only if there is a
    // wife. Without one the page is built after the first reply. The close button already works
    // while the replies are pending.
    request(Packet_C2S_BosomFriendInfo(), {S_2_C_BOSOM_FRIEND_INFO}, [this] {
        const uint32_t wife = G::bosomFriendSysInfo.wifeId;
        if (!wife) return build();
        request(Packet_C2S_BosomFriendPersonalInfo{wife}, {S_2_C_BOSOM_FRIEND_PERSONAL_INFO}, &CellaDialog::build);
    });
}

// Searches instead of using operator[], which would insert an empty record, and Harem::askAbout()
// takes the presence of a record as the sign that it has been loaded.
static Packet_S2C_BosomFriendPersonalInfo recordOfWife() {
    const auto& records = G::s_idBosomFriendPersonalInfo;
    const auto found = records.find(int32_t(G::bosomFriendSysInfo.wifeId));
    return found == records.end() ? Packet_S2C_BosomFriendPersonalInfo{} : found->second;
}

void CellaDialog::build() {
    using Harem::button;
    CCMenu* menu = add(this, make<MyMenu>(), {}, 10);
    addTextBtn(menu, button("c47", "wifeandson.goschool", {100, 35}), [this] { goToSchool(); });
    addTextBtn(menu, button("c47", "wifeandson.swap", {265, 35}), [this] { outMarriedCallback(false); });
    addTextBtn(menu, button("c47", "wifeandson.swapExt", {375, 35}), [this] { outMarriedCallback(true); });
    addTextBtn(menu, button("c48", "wifeandson.goback", {700, 35}), [this] { menuCloseCallback(); });
    CCSprite* panel = addSprite(this, "UI/a/a474.png", {130, 250}, Middle, 2);
    addLabel(panel, game_str("wifeandson.qinyuanlist"), {middle(panel).x, panel->getContentSize().height - 10});
    addSonsList();
    // The layer for a newborn child takes the place of the wife's layer, so nothing is opened on
    // the right side in this case.
    if (G::isHasNewChild == 1) return addChild(make<NewChildBornLayer>(), 10);
    const auto record = recordOfWife();
    const BeatyTalkLayer::Meeting wife{int(record.womanId), int(record.level), int(record.experience)};
    // Id 0 opens an empty frame. Progress stored for it would put an entry for no beauty into the
    // maps.
    if (wife.beautyId) Harem::Woman(wife.beautyId).setProgress(wife.level, wife.exp);
    BeatyTalkLayer::open(this, wife);
}

void CellaDialog::addSonsList() {
    // A copy, because the children marked as absent are dropped from the list here but still count
    // in the checks for the school and the divorce.
    std::vector<GeneralSchoolChild> born = G::generalSchoolChildren.children;
    std::erase_if(born, [](const GeneralSchoolChild& child) { return child.absence; });
    const float count = float(born.size());
    Harem::List* list = Harem::addList(this, {{5, 100}, {230, 315}}, 105 * count, 100);
    // The loop subtracts 105 before placing each card. A single child starts from 465 + 5 - 10 =
    // 460 and is placed at 355, while with two or more the first card is at 360.
    float y = 465 + (count > 2 ? 0 : 5 * count - 10);
    for (const GeneralSchoolChild& child : born) {
        CCMenuItem* card =
            list->addChoice(makeSprite("UI/a/a472_1.png"), makeSprite("UI/a/a472_2.png"), {130, y -= 105}, nullptr);
        const float x = middle(card).x, top = card->getContentSize().height;
        addLabel(card, School::titleOf(child), {x, top - 15}, White, 18);
        addPicture(card, School::portraitOf(child), {.scale = 0.7f, .at = CCPoint{40, 45}, .placeholder = ""});
        const auto addLine = [&](const char* key, float below, const std::string& value) {
            addLabel(card, game_str(key), {x - 10, top - below}, White, 18);
            addLabel(card, value, {x + 60, top - below}, White, 18);
        };
        addLine("wifeandson.name", 40, child.name.str());
        addLine("wifeandson.job", 64, CCDataTools::getTemperaById(int(child.temperamentId)));
        addLine("wifeandson.skill", 88, CCDataTools::getHobbyById(int(child.hobbyId)).text("name"));
    }
}

void CellaDialog::goToSchool() {
    const auto& children = G::generalSchoolChildren.children;
    if (children.empty() || (children.size() == 1 && children[0].absence))
        return refuse("wifeandson.nochildcannotgoschool");
    // The page may be destroyed by its removal, so nothing after this line may use its members.
    removeFromParent();
    SchoolDialog::open();
}

void CellaDialog::outMarriedCallback(bool keepsLevel) {
    const Harem::Woman wife(int(G::bosomFriendSysInfo.wifeId));
    if (recordOfWife().farewellState == -1) return refuse("wifeandson.saybyebye.error3");
    if (!wife.id) return refuse("wifeandson.nowifecannot");
    const auto isExpected = [](const GeneralSchoolChild& child) { return child.absence != 0; };
    if (G::isPregnancy == 1 || std::ranges::any_of(G::generalSchoolChildren.children, isExpected))
        return refuse("wifeandson.nooutmerry");
    // The wife is captured as a value, because the global wife id may have changed by the time the
    // player confirms or the reply arrives.
    const auto divorce = [this, wife, keepsLevel] {
        if (G::charInfo.gold < (keepsLevel ? 700 : 200)) return refuse("cities.battle.text120");
        // The new level is computed before the request is sent. The cheaper divorce takes 5 levels
        // but never goes below 0, so 12 becomes 7 and 3 becomes 0. The dearer one keeps the level.
        request(Packet_C2S_BosomFriendDivorce{keepsLevel}, {S_2_C_BOSOM_FRIEND_DIVORCE},
                [this, wife, level = std::max(0, wife.level() - (keepsLevel ? 0 : 5))] { divorced(wife, level); });
        tellForceChange();
    };
    ask(divorce)->setStr1(
        game_str(keepsLevel ? "wifeandson.outmarriedNewExt" : "wifeandson.outmarriedNew", wife.name(), wife.name()));
}
void CellaDialog::divorced(const Harem::Woman& wife, int level) {
    send(Packet_C2S_BosomFriendInfo());
    if (wife.record) wife.setProgress(level, 0);
    toast(game_str("wifeandson.outmarriedSuccess"), Red);
    // Replaces the former wife with an empty frame, but only if her layer is on the page. The
    // layer for a newborn child may be there instead.
    if (getChildByTag(Harem::WifeTag)) BeatyTalkLayer::open(this, {});
}
