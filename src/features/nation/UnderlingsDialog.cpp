// Shows the player's lord with the rewards that he gives, and the three places for the player's own vassals.
#include "config/lookups/progress.h"
#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "net/messages/nation.h"
#include "scenes/maps/CAreaScene.h"
#include "state/nation_politics.h"
#include "ui/CCDialogBase1.h"

using namespace Protocol;

class UnderlingsDialog : public CCDialogBase1 {
public:
    UnderlingsDialog();

private:
    struct Slot {
        CCLabel *title, *level, *home;
        CCMenuItem *go, *giveUp;
    };
    static constexpr ccColor3B Chalk{244, 244, 233}, Wax{240, 242, 194};

    void initUI();
    Slot addSlot(size_t index);
    void showLord();
    void showVassals();
    void drawFromLord(uint32_t index);
    void drawFromVassals();
    void giveUp(size_t index);
    void released(uint64_t id);

    std::array<CCLabel*, 5> m_lord;
    std::array<CCLabel*, 2> m_progress;
    std::array<CCMenuItem*, 2> m_draw;
    std::array<Slot, 3> m_slots;
    CCMenuItem* m_tribute;
};

static const DialogTab<UnderlingsDialog> NAMELESS{Tab::Vassals};

static std::string homeAt(uint32_t worldId, uint32_t page) {
    return CCDataTools::getWorldName(int(worldId)) + to_str(page) + game_str("vassalage7");
}

UnderlingsDialog::UnderlingsDialog() {
    buildWith(
        {"UI/a/a833.png", "UI/a/a841_1.png", "UI/a/a841.png", "UI/a/a832.png", "UI/a/a193_1.png", "UI/a/a847.png"},
        {this, &UnderlingsDialog::initUI});
}
void UnderlingsDialog::initUI() {
    addSprite(this, "UI/a/a833.png", {400, 220});
    CCSprite* panel = addSprite(this, "UI/a/a832.png", {175, 215});
    addLabel(panel, game_str("underlings.text01"), {middle(panel).x, panel->getContentSize().height - 32}, Chalk);
    for (size_t i = 0; i < m_lord.size(); ++i) {
        CCSprite* row = addSprite(panel, "UI/a/a193_1.png", {middle(panel).x, 350 - 37 * float(i)});
        addLabel(row, game_str(numberedKey("underlings.text%02d", int(i) + 2)), {50, middle(row).y}, Wax);
        m_lord[i] = addLabel(row, "", {170, middle(row).y}, Wax);
    }
    addPlate(this, "UI/a/a847.png", {550, 400}, game_str("underlings.text09"), Chalk, 16);
    for (size_t i = 0; i < m_slots.size(); ++i) {
        m_slots[i] = addSlot(i);
        for (CCMenuItem* button : {m_slots[i].go, m_slots[i].giveUp}) show(button, false);
    }
    auto* menu = add(this, make<MyMenu>());
    for (const uint32_t i : {0, 1}) {
        m_progress[i] = addLabel(this, "", {180, i ? 97.f : 175.f}, {255, 197, 59}, 18);
        m_draw[i] = addTextBtn(menu, {0, {"c235", 3}, "underlings.text18", {180, i ? 60.f : 140.f}, Straw, 16},
                               [this, i] { drawFromLord(i); });
        m_draw[i]->setEnabled(false);
    }
    m_tribute = addTextBtn(menu, {0, {"c235", 3}, "underlings.text17", {550, 40}, Straw, 16},
                           {this, &UnderlingsDialog::drawFromVassals});
    m_tribute->setEnabled(false);

    showLord();
    await({S_2_C_MAJESTY_INFO}, &UnderlingsDialog::showLord, EachTime);
    request(Packet_C2S_LoadFollowerInfoById(), {S_2_C_LOAD_FOLLOWER_INFO_BY_ID}, &UnderlingsDialog::showVassals,
            EachTime);
}
UnderlingsDialog::Slot UnderlingsDialog::addSlot(size_t index) {
    CCSprite* card = addSprite(this, "UI/a/a841_1.png", {565, 320 - 100 * float(index)});
    addLabel(card, game_str("underlings.text03"), {100, 45}, Wax);
    addLabel(card, game_str("underlings.text05"), {100, 20}, Wax);
    auto* menu = add(card, make<MyMenu>());
    const CCPoint at{360, middle(card).y - 10};
    return {addPlate(card, "UI/a/a841.png", {middle(card).x, card->getContentSize().height - 18},
                     game_str("underlings.text10"), White, 16),
            addLabel(card, "", {210, 45}, Chalk), addLabel(card, "", {210, 20}, Chalk),
            addTextBtn(menu, {0, "c48", "underlings.text15", at, Straw, 16},
                       [] { CAreaScene::enter(G::charInfo.worldId, G::charInfo.areaPage); }),
            addTextBtn(menu, {0, "c47", "underlings.text16", at, Straw, 16}, [this, index] { giveUp(index); })};
}

void UnderlingsDialog::showLord() {
    const Packet_S2C_MajestyInfo& lord = G::s_majestyInfo;
    if (lord.id <= 0) {  // the player may have lost his lord
        for (CCLabel* value : m_lord) value->setString("");
        for (CCLabel* progress : m_progress) progress->setString("");
        for (CCMenuItem* draw : m_draw) draw->setEnabled(false);
        return;
    }
    m_lord[0]->setString(lord.name.str());
    m_lord[1]->setString(to_str(lord.level));
    if (const CCXMLData rank = CCDataTools::getPrestigeInfo(int(lord.prestige)))
        m_lord[2]->setString(rank.text("name"));
    m_lord[3]->setString(homeAt(lord.worldId, lord.page));
    m_lord[4]->setString(to_str(int64_t(lord.tribute) * 5) + "%");
    for (const size_t i : {0, 1}) {
        m_progress[i]->setString(game_str(i ? "underlings.text08" : "underlings.text07", lord.progress[i], 100));
        m_draw[i]->setEnabled(lord.drawsLeft[i] >= 1 && lord.progress[i] >= 100);
    }
}
void UnderlingsDialog::showVassals() {
    const auto& vassals = G::s_followerInfo.vassals;
    m_tribute->setEnabled(G::s_followerInfo.reward > 0 && !vassals.empty());
    for (size_t i = 0; i < m_slots.size(); ++i) {
        const Slot& slot = m_slots[i];
        const FollowerInfo* vassal = i < vassals.size() ? &vassals[i] : nullptr;
        const int opensAt = 120 + 60 * int(i);
        const bool isLocked = G::mainLevel() < opensAt;
        slot.title->setString(vassal     ? vassal->name.str()
                              : isLocked ? game_str("underlings.text13", opensAt, i + 1)
                                         : game_str(numberedKey("underlings.text%d", 10 + int(i))));
        slot.title->setColor(vassal ? ccColor3B{245, 245, 147} : isLocked ? ccColor3B{245, 81, 81} : Chalk);
        slot.level->setString(vassal ? to_str(vassal->level) : "");
        slot.home->setString(vassal ? homeAt(vassal->worldId, vassal->page) : "");
        show(slot.go, !vassal && !isLocked);
        show(slot.giveUp, vassal);
    }
}

void UnderlingsDialog::drawFromLord(uint32_t index) {
    request(Packet_C2S_MajestyRewardDraw{index}, {S_2_C_MAJESTY_REWARD_DRAW}, [this] {
        showLord();
        const auto& [index, amount, drawsLeft] = G::s_majestyRewardDraw;
        if (amount > 0) toast(game_str(index ? "underlings.text21" : "underlings.text20", amount), Red);
    });
}
void UnderlingsDialog::drawFromVassals() {
    request(Packet_C2S_SubCityRewardDraw(), {S_2_C_SUB_CITY_REWARD_DRAW}, [this] {
        showVassals();
        if (G::s_subcityRwardDraw.amount > 0) toast(game_str("underlings.text19", G::s_subcityRwardDraw.amount), Red);
    });
}
void UnderlingsDialog::giveUp(size_t index) {
    if (index >= G::s_followerInfo.vassals.size()) return;
    ask(
        game_str("underlings.text22"),
        [this, id = G::s_followerInfo.vassals[index].id] {
            request(Packet_C2S_GiveUpFollower{id}, {S_2_C_GIVE_UP_FOLLOWER}, [this, id] { released(id); });
        },
        51);
}
void UnderlingsDialog::released(uint64_t id) {
    const bool isFree = G::giveUpFollowerRet == 0;
    if (isFree) std::erase_if(G::s_followerInfo.vassals, [id](const FollowerInfo& vassal) { return vassal.id == id; });
    showVassals();
    toast(game_str(isFree ? "dialog.official.text4" : "politics.failth"), Red);
    send(Packet_C2S_LoadFollowerInfoById());
}
