/*
 * Compares the player's progress in each area with what his level calls for, and offers a button
 * to the screen where he can improve it. The constructor starts a chain of loading steps in which
 * each step calls the next, and steps that his level rules out are passed over. On the way the
 * chain collects the generals of the formation in use, their gift levels and whether they wear
 * items. The list is created only at the end, because it computes its percentages from these while
 * it is built.
 */
#include "features/general_growth/CCFightForceDialog.h"

#include <algorithm>

#include "config/lookups/skills.h"
#include "config/numberedKey.h"
#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "features/horses/HorseDialog.h"
#include "hud/openers/Entries.h"
#include "net/messages/generals.h"
#include "state/decompose.h"
#include "state/family.h"
#include "state/formations.h"
#include "state/general_growth.h"
#include "state/generals.h"
#include "state/ItemStore.h"
#include "state/ownGeneral.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Lists.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CCFightForceDialog> NAMELESS;

class CCFightForceList : public CCDialogViewUiExt {
public:
    explicit CCFightForceList(CCFightForceDialog* dialog) : CCDialogViewUiExt(0, 0), m_dialog(dialog) {}

private:
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), {}, 2);
        for (int area = CCFightForceDialog::Training; area < CCFightForceDialog::AreasEnd; ++area) {
            // An even area goes to the left column and the odd one after it to the right. Areas 4
            // and 5 share a row: 4 / 2 - 1 and 5 / 2 - 1 are both 1, so y is -74 - 93 = -167.
            const CCPoint at{area % 2 ? 495.f : 165.f, -74 - 93 * float(area / 2 - 1)};
            const int percent = m_dialog->percentOf(area);
            CCSprite* panel = addSprite(m_content, "UI/a/a635.png", at);
            addMultiLineLabel(panel, game_str(numberedKey("fight.force.text%d", area)), {200, 20}, {150, 60}, Cream,
                              AlignLeft);
            CCSprite* bar = addSpriteFrame(panel, "d923_1.png", {110, 30});
            // The anchor lies near the left edge, so scaling shortens the bar from the right. 40
            // percent gives a scale of 0.4.
            addSpriteFrame(bar, "d923_2.png", {2, middle(bar).y}, {0.012f, 0.5f})->setScaleX(float(percent) / 100);
            addLabel(bar, outOf(percent, 100), middle(bar), White, 18);
            addTextBtn(menu, {area, "c48", "fight.force.text20", at + CCPoint{90, 0}, Cream, 24});
        }
        return {700, 665};
    }
    void OnClick(int area) override { m_dialog->goTo(area); }

    CCFightForceDialog* m_dialog;
};

CCFightForceDialog::CCFightForceDialog()
    : m_level(G::mainLevel()), m_background(addSprite(this, "UI/a/a136.png", {400, 240}, Middle, 1)) {
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 2), {0, "c52", "", {749, 439}},
               {this, &CCFightForceDialog::menuCloseCallback});
    addLabel(m_background, game_str("fight.force.text1"), {middle(m_background).x, 420}, Cream);
    // Until the whole chain has run, the dialog shows just its background, title and close button.
    request(Packet_C2S_LoadRankPowerProress(), {S_2_C_RANK_POWER_PROGRESS}, &CCFightForceDialog::loadGenerals, Quietly);
}

// Loading

template <class Message>
void CCFightForceDialog::askIf(bool isNeeded, const Message& message, uint32_t reply, Callback<> next) {
    // Both branches lead to `next`, so a step that isn't needed doesn't end the chain.
    isNeeded ? request(message, {reply}, next) : next();
}
template <class Message, class Flag>
void CCFightForceDialog::loadOnce(const Flag& isLoaded, const Message& message, Callback<> next) {
    if (isLoaded) return next();
    // The flag is captured by reference because the condition has to see it change. A copy would
    // stay false, and `next` would never run. So pass only flags that outlive the wait.
    when([&isLoaded] { return bool(isLoaded); }, next);
    send(message);
}

void CCFightForceDialog::loadGenerals() {
    loadOnce(G::isloadGenerals, Packet_C2S_AllGeneralInfo(), [this] { loadFormations(); });
}
void CCFightForceDialog::loadFormations() {
    loadOnce(G::isloadFormationInfo, Packet_C2S_AllFormationInfo(), [this] { loadItems(); });
}
void CCFightForceDialog::loadItems() {
    // The formations are loaded by now. Without a formation in use the list stays empty, which
    // also skips the gifts and the souls. This step must run once only, or the generals would be
    // listed twice.
    if (const Formation_Info* formation = CCDataTools::getFormationInUse())
        for (const auto& place : formation->places) m_formationGenerals.push_back(place.generalId);
    loadOnce(G::isLoadItems, Packet_C2S_EquipmentLoadAll(), [this] { loadTechs(); });
}
void CCFightForceDialog::loadTechs() {
    for (const uint32_t general : m_formationGenerals)
        for (const ItemData* item : G::getGeneralItems(general)) {
            // One item on one general is enough. Otherwise `rateOf` returns 0 for equipment and
            // recasting.
            m_wearsItems = true;
            // The chain doesn't wait for these replies.
            if (!ItemStore::findDetails(item->uniqueId)) send(Packet_C2S_LoadSingleEquipmentInfo{item->uniqueId});
        }
    // Skips the gifts along with the technologies, as they need an even higher level.
    if (m_level < 20) return loadMedals();
    loadOnce(G::isloadTech, Packet_C2S_TechnologyLoad(), [this] { loadGifts(0); });
}
// `G::g_RewardGeneralInfo` keeps only the last reply. So ask about one general after the other.
void CCFightForceDialog::loadGifts(size_t general) {
    // With three generals, the calls for 0, 1 and 2 each send a request, and the call for 3 moves
    // on to the medals.
    if (m_level < 120 || general == m_formationGenerals.size()) return loadMedals();
    request(Packet_C2S_LoadRewardGeneralInfo{m_formationGenerals[general]}, {S_2_C_LOAD_REWARD_GENERAL_INFO},
            [this, general] {
                // Has to be added before the next request, whose reply replaces this value.
                m_giftLevels += float(G::g_RewardGeneralInfo.level);
                loadGifts(general + 1);
            });
}
void CCFightForceDialog::loadMedals() {
    askIf(m_level >= 80, Packet_C2S_LoadMedalInfo(), S_2_C_MEDAL_INFO, [this] { loadSouls(); });
}
void CCFightForceDialog::loadSouls() {
    askIf(m_level >= 120 && !m_formationGenerals.empty(), Packet_C2S_GeneralSoulInfo(), S_2_C_GENERAL_SOUL_INFO,
          [this] { loadFriends(); });
}
void CCFightForceDialog::loadFriends() {
    askIf(m_level >= 120, Packet_C2S_BosomFriendInfo(), S_2_C_BOSOM_FRIEND_INFO, [this] { loadWife(); });
}
void CCFightForceDialog::loadWife() {
    askIf(m_level >= 140, Packet_C2S_BosomFriendSysInfo(), S_2_C_BOSOM_FRIEND_SYS_INFO, [this] {
        // Read inside the callback, since the reply brings the id. Below level 140 the callback
        // runs without a reply, so the level is tested again. An id of 0 means that there is
        // nobody to ask about.
        const uint32_t wife = G::bosomFriendSysInfo.wifeId;
        askIf(m_level >= 140 && wife, Packet_C2S_BosomFriendPersonalInfo{wife}, S_2_C_BOSOM_FRIEND_PERSONAL_INFO,
              [this] { createFightForceList(); });
    });
}
void CCFightForceDialog::createFightForceList() {
    addListTo(m_background, make<CCFightForceList>(this), {75, 38}, {700, 380});
}

// The player's progress in the areas that make him stronger, like equipment or his confidants

static float friendLevels() {
    float sum = 0;
    for (const BosomFriendInfo& woman : G::bosomFriendInfo.friends) sum += float(int32_t(woman.level));
    return sum;
}
static int countRaisableSkills(const std::vector<uint32_t>& generals) {
    // `rateOf` divides by this count, so without a formation it gets a fixed 5. Otherwise only
    // those of the player's own generals count whose skill has upgrade data.
    if (!CCDataTools::getFormationInUse()) return 5;
    return int(std::ranges::count_if(generals, [](uint32_t id) {
        auto* general = ownGeneral(id);
        return general && CCDataTools::getSkillUpgradeInfoBySkillId(int(general->skillId));
    }));
}
float CCFightForceDialog::rateOf(int area) const {
    const auto& has = G::rankPowerProress;
    const int level = m_level;
    // Gives 0 below the least level, and also if nothing is expected, which avoids a division by
    // zero. At level 60, equipment progress of 1050 against 35 * 60 = 2100 gives 0.5.
    const auto from = [level](int least, auto reached, int expected) {
        return level >= least && expected > 0 ? float(reached) / float(expected) : 0.f;
    };
    switch (area) {
        case Training: return from(0, has.train_progress, 5 * level);
        case Equipment: return m_wearsItems ? from(5, has.equip_progress, 35 * level) : 0;
        case Formation: return CCDataTools::getFormationInUse() ? from(0, has.formation_progress, 5) : 0;
        case Recasting: return m_wearsItems ? from(110, has.equip_advance_progress, 50 * level - 4500) : 0;
        case Generals: return from(20, has.general_progress, level < 40 ? 5 : level < 155 ? 15 : 20);
        // The integer division raises the goal every fourth level: levels 20 to 23 expect 30,
        // level 24 expects 36.
        case Technology: return from(20, has.tech_progress, 6 * (level / 4));
        case Gifts: return from(120, m_giftLevels, 5 * level);
        case SeaTraining: return from(130, has.sea_train_progress, 5 * level);
        case Friends: return from(120, friendLevels(), 1920);
        case Wife: return G::bosomFriendSysInfo.wifeId ? from(140, has.confidant_progress, 120) : 0;
        case Medals: return from(80, has.medal_progress, 720);
        case Souls: return m_formationGenerals.empty() ? 0 : from(120, has.general_soul_progress, 150);
        case Horses: return from(160, has.horse_progress, 198);
        // Three raisable skills with a total progress of 150 give 50, which is already the
        // percentage. If no skill can be raised, the count is 0 and so is the result.
        default: return from(80, has.skill_progress, countRaisableSkills(m_formationGenerals));
    }
}
// Returns the progress in an area in percent. For the skills, `rateOf` already returns a percentage.
int CCFightForceDialog::percentOf(int area) const {
    // The cast cuts off the fraction, so 99.6 shows as 99. Progress beyond the goal stays at 100.
    return int(std::clamp(rateOf(area) * (area == Skills ? 1.f : 100.f), 0.f, 100.f));
}

// Buttons that open the screens where the player can get stronger

void CCFightForceDialog::goTo(int area) {
    // Indexed by area, so the entries must keep the order of the enum, with one for each area.
    static constexpr int levels[] = {0, 5, 60, 110, 20, 20, 120, 130, 120, 140, 80, 120, 160, 0};
    // A refusal leaves this dialog open.
    if (Openers::refusesBelow(levels[area - Training])) return;
    switch (area) {
        case Training: CCDialogBase1::openTab(Tab::Training); break;
        case Formation: CCDialogBase1::openTab(Tab::Formations); break;
        case Generals:
        case Skills: CCDialogBase1::openTab(Tab::Generals); break;
        case Gifts: CCDialogBase1::openTab(Tab::GeneralRewards); break;
        case Medals: CCDialogBase1::openTab(Tab::Medals); break;
        case Equipment:
        case Recasting: CCDialogBase1::openTab(Tab::Smithy); break;
        case Technology: CCDialogBase1::openTab(Tab::Technology); break;
        case SeaTraining: CCDialogBase1::openTab(Tab::SeaTraining); break;
        case Souls: CCNewGeneralSoulDialog::addDialogToScene(); break;
        // This case and the two below return, so they don't reach `removeFromParent` at the end.
        // The others break and do.
        case Horses: return void(HorseDialog::addDialogToScene());
        case Friends: return Openers::enterHome(*this, 1);
        case Wife: return Openers::enterHome(*this, 2);
    }
    // Must stay last: it can destroy this dialog together with the list whose button called
    // `goTo`, so neither may touch its members afterwards.
    removeFromParent();
}
