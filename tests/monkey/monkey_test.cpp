// The monkey taps, drags and types at random. A run begins on a screen that has an `Opens<>` or `DialogTab<>` line, or
// deeper in a feature (see `Ways`). The game must not crash, hang or trigger a sanitizer. `endQuietly` also checks the
// game's numbers at the end of some runs.
//
// The default seeds never change. Run others by hand:
//
//     MONKEY_FIRST=1000 MONKEY_SEEDS=5000 MONKEY_ACTIONS=200 build/check/test_monkey
//
// MONKEY_REPLIES=0 tests with normal replies, 1 with late and missing ones, and 2 with damaged ones.
#include <gtest/gtest-spi.h>
#include <sys/socket.h>
#include <sys/time.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <random>
#include <variant>

#include "engine/CCMenu.h"
#include "engine/CCTextField.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/activities/Activities.h"
#include "features/activities/allActivityDialog.h"
#include "features/ancient_city/RewardChoice.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/city/CCMoveNpcDialog.h"
#include "features/city_battle/CitybattleSoldierLvlUpDialog.h"
#include "features/nation/CCChoiceStartTime.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightResScene.h"
#include "login/older/DLogin.h"
#include "net/CCCmdManager.h"
#include "net/MyThread.h"
#include "scenes/battle/ReportLink.h"
#include "state/character.h"
#include "state/GlobelValue.h"
#include "support/Apart.h"
#include "support/Numbers.h"
#include "support/PlayerTest.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

// Refuse all real connections. Otherwise a login screen could reach a server that happens to run on this machine.
extern "C" int connect(int, const sockaddr*, socklen_t) {
    errno = ECONNREFUSED;
    return -1;
}
// Print a stack trace also if the game aborts. Limit the size of an allocation: otherwise a damaged number in a reply
// could use up the machine's memory.
extern "C" const char* __asan_default_options() { return "handle_abort=1:max_allocation_size_mb=500"; }
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

namespace {

struct Mode {
    const char *name, *script;
};
enum { Plain, Late, Damaged };
constexpr Mode Modes[] = {
    {"plain", ""},
    {"late or never", R"(
        local plain, plainPage = received, browse
        function received(link, bytes)
            local isLogin = numberAt('u32', bytes, 1) == C_2_S_LOAD_CHAR_INFO
            return not isLogin and math.random(10) == 1 or plain(link, bytes)
        end
        function browse(...)
            if math.random(4) == 1 then return "", "", -1 end
            return plainPage(...)
        end
    )"},
    {"damaged", R"(
        -- Changes random bytes, mostly near the beginning of a message, where results, types and counts are.
        -- Depending on the seed, few or many bytes change. Some messages are also cut off.
        local spared = ({ 2, 4, 12 })[math.random(3)]
        local function damaged(bytes, first)
            if #bytes < first or math.random(spared) == 1 then return bytes end
            local at = math.random(first, math.random(2) == 1 and #bytes or math.min(#bytes, first + 20))
            if math.random(2 * spared) == 1 then return bytes:sub(1, at - 1) end
            local values = { 0, 127, 128, 255, math.random(12), math.random(255), (bytes:byte(at) + 1) % 256 }
            local changed = string.char(values[math.random(#values)])
            return damaged(bytes:sub(1, at - 1) .. changed .. bytes:sub(at + 1), first)
        end
        local plain, plainPage = transmit, browse
        function transmit(link, bytes) plain(link, damaged(bytes, 5)) end
        function browse(...)
            local body, headers, status = plainPage(...)
            return body and damaged(body, 1), headers, status
        end
    )"},
};

const std::string Texts[] = {"0",
                             "1",
                             "7",
                             "250",
                             "-1",
                             "65536",
                             "1.5",
                             "2147483647",
                             "99999999999",
                             "veteran",
                             "a@b.cd",
                             " ",
                             "%s%n%d{0}",
                             "<a b='\"&>",
                             "[#|,;:]\\",
                             "赵云子龙",
                             "\xf0\x9f\x90\x92",
                             "two\nlines",
                             "\xe8\xb5",
                             std::string(30, '9'),
                             std::string(700, 'W')};

// A screen on which the monkey begins. To reach a screen deep in a feature, the server runs `before`, `screen` opens,
// and the test goes through the `steps`: it taps nodes and points, and calls functions.
struct Start {
    std::string name, screen = name, before = "";
    std::vector<std::variant<const char*, CCPoint, void (*)()>> steps = {};

    bool isWay() const { return name != screen; }
    std::string label() const { return isWay() ? screen + "/" + name : name; }
};
template <class Scene, uint32_t CityId>
void visitCity() {
    CCDirector::shared().pushScene(make<Scene>(CityId));
}
template <int Type>
void chooseActivity() {
    static_cast<allActivityDialog*>(Screen::find("allActivityDialog").node)->choose(Type);
}
template <int Kind>
void replay() {
    ReportLink("100000000001").play(Kind);
}
const std::string Sides = "{ name = 'We', me(), 'Ann' }, { name = 'They', 'Bob', 'Cid', 'Dan' }";
const std::string AtWar = R"(
    local war = player.worldWar
    war.lord, war.ends, war.nextAttack = 1, now() + 9999, now() + 20
    war.bases, war.scourges = { { city = 1, point = 1 }, { city = 2, point = 1 } }, { { city = 1, event = 1 } }
    war.armies = { worldWar.newArmy(1, 1), worldWar.newArmy(2, 3) }
    asks(C_2_S_WORLD_CITY_BATTLE_APPLY, u32(3), u32(0))
    war.battles[1].starts, war.battles[1].step = now(), 4
)";
std::string withChild(const std::string& script) {
    return "local child = player.children[1] " + script + " sendChildren()";
}
const std::string Grown = "child.general, child.occupation, child.skill, child.stage = 61, 1, 3, ";
const std::string Links = R"(
    for _, link in ipairs { "30,1,50", "25,1,1", "11,1,Lan,40", "12,2,Yue,40,9", "26,1,2", "3,1,1001,5,10,0,0" } do
        showInChat(2, link, link:match("%d+"))
    end
)";
// Each row begins with the class of the node to which it leads.
const Start Ways[] = {
    {"WarFightUILayer", "WarFightScene", AtWar},
    {"WarFightCityInfo",
     "WarFightScene",
     AtWar,
     {+[] { WarFightMapLayer::sharedFightMapLayer()->centerCityById(1); }, CCPoint{400, 240}}},
    {"WarFightArmyInfo", "WarFightScene", AtWar, {+[] { CCDialogBase1::openTab(Tab::WarArmies); }}},
    {"WarFightResMapLayer", "WarFightScene", AtWar, {visitCity<WarFightResScene, 1>}},
    {"WarFightBattleFieldLayer", "WarFightScene", AtWar, {visitCity<WarFightBattleFieldScene, 3>}},
    {"CCKnightTowersFightLayer", "CCMilleniumPrisonScene", "", {"Attack", "Create", "5/8", "Start"}},
    {"ChooseTeacherBefore", "SchoolDialog", withChild("child.stage, child.teacher = 2, 1"), {"Go ahead"}},
    {"CCAwakenDialog", "SchoolDialog", withChild(Grown + "7")},
    {"CCAwakeSkillListBack", "SchoolDialog", withChild(Grown + "8"), {"Choose a skill"}},
    {"OneKeySendGiftLayer", "SeraglioSence", "", {"d857_1.png", "Give", "Give many"}},
    {"Celebration",
     "SeraglioSence",
     "player.harem.known[3].level, player.harem.known[3].exp = 40, 0",
     {"d857_1.png", "Divorce", "OK", "Back", "d857_3.png", "Yue", "Talk", "OK", "CChallengeBattleSence",
      CChallengeBattleSence::closeChallengeBattleLayer}},
    {"CCShowMadalInfo", "CCChatDialog", Links, {"[25]"}},
    {"FestivalActivityContent", "allActivityDialog", "", {chooseActivity<HubPage::Festival>}},
    {"ChargeTotalList", "allActivityDialog", "", {chooseActivity<HubPage::TotalRecharge>}},
    {"ExchangeRows", "allActivityDialog", "", {chooseActivity<Activity::Exchange>}},
    {"CCChoiceStartTime", "CCCountryWar", "", {+[] { addToScene(make<CCChoiceStartTime>(2)); }}},
    {"CCCompetitionBattleHistoryDialog",
     "CCCompetitionDialog",
     "asks(C_2_S_COMPETITION_SIGNUP) competition.begin(8) "
     "asks(C_2_S_COMPETITION_GET_SERVER_TIME)",
     {"History"}},
    {"CCPersonerBattleScene",
     "CCChatDialog",
     "reports['100000000001'] = battleFile(me(), lords[3], true)",
     {replay<ReportKind::Battle>}},
    {"CCGroupBattleSence",
     "CCChatDialog",
     "reports['100000000001'] = groupBattle(" + Sides + ")",
     {replay<ReportKind::GroupBattle>}},
    {"BattleWinNumLayer",
     "CCChatDialog",
     "reports['100000000001'] = newerGroupBattle(" + Sides + ")",
     {replay<ReportKind::NewerGroupBattle>, "c316_2.png"}},
    {"CCMultiBattleFormationSelectDialog",
     "CCMultiBattleDialog",
     "asks(C_2_S_CROSS_SERVER_CORPS_CREATE, u32(0), u32(0))",
     {"Details", CCPoint{653, 180}, "Roster"}},
    {"CitybattleSoldierLvlUpDialog", "CityBattleFightScene", "", {+[] {
         addToScene(make<CitybattleSoldierLvlUpDialog>(Callback<>([] {})));
     }}},
    {"CCAncientCityRewardDialog", "CCAncientCityDialog", "", {+[] {
         addToScene(make<CCAncientCityRewardDialog>(Callback<>([] {}), Callback<>([] {})), 51);
     }}},
    {"CCMoveNpcDialog", "CCMainCtiyScene", "", {+[] {
         if (!GlobelValue::patrolNpcInfos.empty()) addToScene(make<CCMoveNpcDialog>(0));
     }}},
    {"NameChangeDialog",
     "CCMultiLoginDialog",
     "enter('merged') asks(C_2_S_LOAD_MULTI_ACCOUNT)",
     {"Zhao Yun--7", "Enter"}},
    {"DUserMsg", "DLogin", "", {+[] { DLogin::vServerData.resize(3), DLogin::showAccount(); }}},
};

int setting(const char* name, int otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

// Ends the process if it needs more than this computing time before the next call. This finds endless loops.
void allowSeconds(int seconds) {
    std::signal(SIGPROF, [](int) {
        std::fputs("an endless loop: this action has used all the processor time that it may use\n", stderr);
        std::abort();
    });
    const itimerval limit{{}, {seconds, 0}};
    setitimer(ITIMER_PROF, &limit, nullptr);
}

// Counts the monkey's actions, and collects classes of nodes that were visible.
struct Tally {
    long inMode[std::size(Modes)], taps, drags, texts, backKeys;
    const std::type_info* layers[2000];

    void see(const std::type_info& layer) {
        *std::ranges::find_if(layers, [&](const std::type_info* one) { return !one || one == &layer; }) = &layer;
    }
    void print(bool withLayers) const {
        for (size_t mode = 0; mode < std::size(Modes); ++mode)
            std::printf("%ld actions with replies %s\n", inMode[mode], Modes[mode].name);
        std::printf("%ld taps, %ld drags, %ld texts, %ld back keys\n", taps, drags, texts, backKeys);
        for (const std::type_info* layer : layers)
            if (layer && withLayers) std::printf("seen: %s\n", Screen::className(*layer).c_str());
    }
};

class Monkey : public VeteranTest {
protected:
    Tally& m_tally = *static_cast<Tally*>(sharedMemory(sizeof(Tally)));

    void play(const Start& start, size_t mode, int seed, int actions) {
        const std::string faults = playUnheard(start, mode, seed, actions);
        if (!faults.empty()) ADD_FAILURE() << faults;
    }
    std::string playUnheard(const Start& start, size_t mode, int seed, int actions) {
        m_random.seed(seed);
        Chance::seed(seed);
        stage.server("math.randomseed(" + std::to_string(seed) + ") honest = { transmit, received, browse } " +
                     Modes[mode].script + " moody = { transmit, received, browse }");
        // Ignore the failures that the stage reports, like missing pictures. Damaged replies can cause them.
        testing::TestPartResultArray objections;
        const testing::ScopedFakeTestPartResultReporter unheard(&objections);
        allowSeconds(10);
        // Sometimes forget the preferences. Then the player hasn't seen any guide yet.
        if (oneIn(8)) stage.device.answers = {{"getIsSendPeltoMsgSuc", "true"}};
        // Sometimes log in again, so that the messages of the login may be damaged, too.
        if (!start.isWay() && oneIn(2)) logIn(std::array{"veteran", "veteran", "newcomer", "beginner"}[below(4)]);
        const double distance = mode == Late ? std::array{0.1, 0.5, 4.}[below(3)] : 0;
        stage.moveServer(distance);
        for (int action = 0; action < actions; ++action, ++m_tally.inMode[mode]) {
            allowSeconds(10);
            if (action == 0 || isLost(start.name)) begin(start);
            act();
            wait();
        }
        const std::string faults = mode != Damaged && MyThread::isSocketOk ? endQuietly(start, distance) : "";
        leave();
        pass(15);  // late replies arrive after their screen has closed
        pass(0);
        return faults;
    }
    std::string endQuietly(const Start& start, double distance) {
        allowSeconds(30);
        behave("honest");
        rest();
        if (distance > 0) pass(31), rest();  // after 30 seconds, requests without a reply expire
        // Skip the checks below if the run began deep in a feature. Its `steps` may have opened a screen that the
        // server doesn't expect, so the server may leave the screen's requests unanswered.
        if (start.isWay()) return "";
        stage.moveServer(0);
        arrives("");
        if (const std::string differences = wrongStocks(); !differences.empty()) return differences;
        stage.moveServer(distance);
        if (CCProgress::isOpen() && start.name != "CCProgress") {
            uint32_t last = 0;
            if (!stage.sent.empty()) stage.sent.back().get(&last, 0, 4);
            return "the wait indicator stays, although nothing has happened for a while; the last request was "
                   "message " +
                   std::to_string(last);
        }
        if (!Numbers::mustLast(start.screen)) return "";
        const auto open = [&] {
            leave();
            Openable::open(start.screen);
            rest();
        };
        open();
        Numbers first;
        pass(60);
        open();
        first.keepSteady({});  // removes the numbers that have changed by themselves within this minute
        const Weak<CCScene> scene = stage.scene();
        m_isInBurst = true;
        pressButton();
        m_isInBurst = false;
        rest();
        if (!MyThread::isSocketOk || stage.scene() != scene.get() || stage.isAnyOnItsWay()) return "";
        Numbers shown;
        rest();
        shown.keepSteady({});
        open();
        const std::string differences = shown.olderThan({}, first);
        return differences.empty()
                   ? ""
                   : start.screen + " shows old numbers. When it is opened again, they are different:\n" + differences;
    }
    // Compares the amounts that the game has calculated with those that the server knows.
    std::string wrongStocks() {
        const auto before = GlobelValue::charInfo;
        arrives("sendCharacter()");
        std::string differences;
        const auto compare = [&](const char* name, auto stock) {
            const int64_t counted = before.*stock, real = GlobelValue::charInfo.*stock;
            if (counted != real)
                differences += name + (": the game shows " + std::to_string(counted)) + ", but the server has " +
                               std::to_string(real) + "\n";
        };
        using Protocol::CharCounters, Protocol::CharStocks;
        compare("silver", &CharStocks::silver), compare("gold", &CharStocks::gold);
        compare("food", &CharStocks::food), compare("soldiers", &CharStocks::soldiers);
        compare("merit", &CharStocks::merit), compare("prestige", &CharStocks::prestige);
        compare("souls", &CharStocks::souls), compare("orders", &CharStocks::orders);
        compare("tower orders", &CharStocks::towerOrders), compare("harvests", &CharCounters::harvestCount);
        compare("talks", &CharCounters::tavernCount), compare("training slots", &CharCounters::trainSlots);
        return differences;
    }
    void rest() {
        for (int frames = 0; frames < 12; ++frames) pass(0.5f);
    }

    void goTheWay(const Start& way) {
        arrives(way.before);
        Openable::open(way.screen);
        const auto settle = [this](const char* awaited) {
            for (int frames = 0; frames < 5 || (frames < 20 && awaited && !stage.shows(awaited)); ++frames) pass(0.5f);
        };
        for (const auto& step : way.steps) {
            const auto* name = std::get_if<const char*>(&step);
            settle(name ? *name : nullptr);
            if (name) stage.tap(*name);
            if (const auto* at = std::get_if<CCPoint>(&step)) stage.tap(*at);
            if (const auto* call = std::get_if<void (*)()>(&step)) (*call)();
        }
        settle(way.name.c_str());
    }

private:
    int below(size_t end) { return int(m_random() % end); }
    bool oneIn(int cases) { return below(cases) == 0; }
    CCPoint anywhere() { return {float(below(800)), float(below(480))}; }

    void behave(const char* manner) {
        stage.server(std::string("transmit, received, browse = unpack(") + manner + ")");
    }
    // Lets time pass in one long frame. The short frames after it let the server's messages arrive.
    void pass(float seconds) {
        Clock::advance(seconds);
        if (seconds > 0) CCDirector::shared().frame(seconds);
        stage.frame();
        for (int more = int(seconds * 20); more > 0 && stage.isAnyOnItsWay(); --more) stage.frame();
    }
    // Lets a random time pass before the next action.
    void wait() {
        if (CCProgress::isOpen() && oneIn(3)) pass(oneIn(3) ? 31 : 3);
        if (oneIn(8)) return;
        pass(std::array{0.f, 0.f, 0.3f, 0.3f, 0.6f, 1.5f}[below(6)]);
        if (oneIn(150)) pass(oneIn(4) ? 86400 : 600);
    }

    void leave() {
        CCDirector::shared().purge();
        CCDirector::shared().runScene(make<CCScene>());
        stage.frame();
    }
    void begin(const Start& start) {
        if (!stage.scene()->getChildren().empty()) leave();
        if (!MyThread::isSocketOk) {  // a login or logout has closed the connection
            CCCmdManager::setConnected(true);
            arrives("asks(C_2_S_LOAD_CHAR_INFO)");
        }
        if (start.isWay()) {
            behave("honest");
            goTheWay(start);
            return behave("moody");
        }
        Openable::open(start.screen);
        for (int frames = below(4); frames >= 0; --frames) pass(0.4f);
    }
    // True if the monkey must begin again on its first screen.
    bool isLost(const std::string& screen) {
        if (stage.scene()->getChildren().empty() || CCDirector::shared().hasEnded()) return true;
        return oneIn(25) && (oneIn(4) || !stage.shows(screen));
    }

    void act() {
        if (Keyboard::shared().field() && oneIn(2)) return type();
        const int kind = below(100);
        ++(kind < 88 ? m_tally.taps : kind < 98 ? m_tally.drags : m_tally.backKeys);
        if (kind < 68)
            pressButton();
        else if (kind < 84)
            tapFieldOrOther();
        else if (kind < 88)
            tap(anywhere());
        else if (kind < 98)
            drag();
        else
            CCDirector::shared().backKey();
    }

    template <class Node>
    std::vector<Screen::Item> shown() {
        std::vector<Screen::Item> all = Stage::items();
        for (const Screen::Item& item : all)
            if (item.visible && (item.depth < 2 || dynamic_cast<CCLayer*>(item.node))) m_tally.see(typeid(*item.node));
        std::erase_if(all, [](const Screen::Item& item) {
            return !item.visible || !CCRect{0, 0, 800, 480}.contains(item.middle) || !dynamic_cast<Node*>(item.node);
        });
        return all;
    }
    template <class Node = CCNode>
    CCPoint onSomething() {
        const std::vector<Screen::Item> all = shown<Node>();
        return all.empty() ? anywhere() : all[below(all.size())].middle;
    }

    void tap(CCPoint at) {
        stage.touchDown(at);
        lift(at);
    }
    void tapFieldOrOther() {
        tap(oneIn(4) || shown<CCTextField>().empty() ? onSomething() : onSomething<CCTextField>());
    }
    // Lifts the finger, sometimes late: the screen may change while the finger rests on it.
    void lift(CCPoint at) {
        if (oneIn(10)) pass(oneIn(2) ? 0 : 1.2f);
        stage.touchUp(at);
        if (m_isInBurst || oneIn(6))
            for (int more = 1 + below(3); more > 0; --more) {  // taps again before the server can answer the first tap
                CCDirector::shared().frame(0.1f);
                stage.touchDown(at);
                stage.touchUp(at);
            }
    }
    // Presses a random button. If it doesn't react, for example because a dialog covers it, tries buttons that are
    // drawn later.
    void pressButton() {
        std::vector<std::pair<Ref<CCNode>, CCPoint>> buttons;
        const bool withTiles = oneIn(2);  // a battlefield can have hundreds of tiles, which are buttons, too
        for (const Screen::Item& item : shown<CCMenuItem>())
            if (withTiles || item.node->pictureName() != "UI/xx2.png") buttons.emplace_back(item.node, item.middle);
        if (buttons.empty()) return tap(onSomething());
        for (size_t first = 0;;) {
            const size_t chosen = first + below(buttons.size() - first);
            const auto& [button, at] = buttons[chosen];
            stage.touchDown(at);
            first = chosen + 1;
            if (first == buttons.size() || static_cast<CCMenuItem*>(button.get())->isSelected()) {
                const CCPoint end = at;
                // Drop these references. Otherwise a button that the press removes would stay in memory, and a use
                // after free would stay hidden.
                buttons.clear();
                return lift(end);
            }
            TouchDispatcher::shared().cancelled(0);
        }
    }
    void drag() {
        const CCPoint from = onSomething(), to = oneIn(2) ? onSomething() : anywhere(), other = onSomething();
        const bool hasTwoFingers = oneIn(4);
        stage.touchDown(from);
        if (hasTwoFingers) stage.touchDown(other, 1);
        if (oneIn(4)) pass(1);
        for (const float part : {0.1f, 0.5f, 1.f}) {
            stage.touchMove({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
            if (oneIn(2)) stage.frame();
        }
        if (hasTwoFingers) stage.touchUp(other, 1);
        if (oneIn(10))
            TouchDispatcher::shared().cancelled(0);
        else
            lift(to);
    }
    void type() {
        ++m_tally.texts;
        Keyboard& keyboard = Keyboard::shared();
        for (int keys = oneIn(2) ? 12 : below(3); keys > 0; --keys) keyboard.deleteBackward();
        if (!oneIn(8)) keyboard.insert(Texts[below(std::size(Texts))]);
        if (oneIn(2)) keyboard.insert("\n");
    }

    std::mt19937 m_random;
    bool m_isInBurst = false;
};

TEST_F(Monkey, ReachesEachScreenInItsList) {
    for (const Start& way : Ways)
        apart([&] {
            goTheWay(way);
            const auto all = Stage::items();
            EXPECT_TRUE(std::ranges::any_of(all,
                                            [&](const Screen::Item& item) {
                                                return item.visible &&
                                                       Screen::className(typeid(*item.node)) == way.name;
                                            }))
                << way.name << testing::PrintToString(stage.texts());
        });
}

TEST_F(Monkey, RandomTapsNeverCrashTheGame) {
    GlobelValue::s_isOpenDebug = "true";
    std::vector<Start> starts;
    for (const std::string& screen : Openable::names()) starts.push_back({screen});
    for (int turn = 0; turn < 3; ++turn) starts.insert(starts.end(), std::begin(Ways), std::end(Ways));
    std::ranges::shuffle(starts, std::mt19937());  // shuffled, so that a few seeds already reach many features
    if (const char* const only = std::getenv("MONKEY_SCREEN"))
        std::erase_if(starts, [only](const Start& start) { return start.label() != only; });
    ASSERT_FALSE(starts.empty()) << "MONKEY_SCREEN is no screen that the monkey knows";
    const int first = setting("MONKEY_FIRST", 0), seeds = setting("MONKEY_SEEDS", 30);
    const int actions = setting("MONKEY_ACTIONS", 40);
    for (int seed = first; seed < first + seeds; ++seed) {
        const bool isChosen = std::getenv("MONKEY_REPLIES");
        const Start& start = starts[(isChosen ? seed : seed / std::size(Modes)) % starts.size()];
        const size_t mode = size_t(setting("MONKEY_REPLIES", seed)) % std::size(Modes);
        SCOPED_TRACE(testing::Message() << "with replies " << Modes[mode].name << "; to repeat it, set MONKEY_REPLIES="
                                        << mode << " MONKEY_SCREEN=" << start.label() << " MONKEY_FIRST=" << seed
                                        << " MONKEY_SEEDS=1 MONKEY_ACTIONS=" << actions);
        apart([&] { play(start, mode, seed, actions); });
    }
    m_tally.print(setting("MONKEY_SEEN", 0));
}

}  // namespace
