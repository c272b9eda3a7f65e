// The walk opens every screen that has an `Opens<>` or `DialogTab<>` line, normally as the sample player "veteran", and
// presses its buttons. Then it presses the buttons that have appeared, for example on other pages and in boxes. Each
// press happens in a copy of the process, so the buttons of a screen have no effect on each other.
//
// After each press, the walk looks for faults, like rewards that the player didn't get, hidden prices and outdated
// numbers. If a button changes the player's data on the server, the walk also presses it twice before the first answer
// arrives.
#include <sys/socket.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "engine/CCMenu.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Screen.h"
#include "net/MyThread.h"
#include "start/Crowding.h"
#include "state/GlobelValue.h"
#include "support/Apart.h"
#include "support/Numbers.h"
#include "support/PlayerTest.h"
#include "ui/BoxLayer.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

// Refuse all real connections. Otherwise a login screen could reach a server that happens to run on this machine.
extern "C" int connect(int, const sockaddr*, socklen_t) {
    errno = ECONNREFUSED;
    return -1;
}

// Keep the sanitizer's records of allocations short, so that the copies of the process write to fewer pages of memory.
extern "C" const char* __asan_default_options() { return "malloc_context_size=2"; }

namespace {

constexpr int MostPresses = 3;  // in a row, like a page, a button on it, and OK in the box
constexpr double AnswerTime = 0.3;

// Reports requests that get no answer, unless a script in peer/answers/ declares them as unanswered. `hasBooked`
// becomes true if a request has changed the player's data.
constexpr const char* WatchAnswers = R"(
    local function sum(value, depth)
        if type(value) == "number" then return value % 1e9 end
        if type(value) == "string" then return #value + (value:byte(1) or 0) end
        if type(value) ~= "table" or depth > 6 then return value and 1 or 0 end
        local total = 0
        for key, entry in pairs(value) do total = (total + (sum(key, 9) % 9973 + 2) * (sum(entry, depth + 1) + 1)) % 1e12 end
        return total
    end
    local isAnswered
    for _, name in ipairs { "transmit", "after" } do
        local plain = _G[name]
        _G[name] = function(...) isAnswered = true return plain(...) end
    end
    local plain = received
    function received(link, bytes)
        isAnswered = false
        local before = hasBooked == false and sum(player, 0)
        local isKnown, id = plain(link, bytes), numberAt("u32", bytes, 1)
        if isKnown and not isAnswered and not silent[id] and not isPatient then
            error("message " .. id .. " gets no reply. Send one in peer/answers/, or declare it there as unanswered", 0)
        end
        if before then hasBooked = sum(player, 0) ~= before end
        return isKnown
    end
)";

// Records what the player gets, and how much silver and gold the last press has cost. `isReceived` returns true if he
// has got what a line on the screen announces.
constexpr const char* WatchBooks = R"(
    booked, prices = {}, ""
    local tables = { [Item] = "Items", [General] = "General", [Material] = "Material", [34] = "Material", [32] = "Famous",
        [AttributeStone] = "AttStone", [SkillCard] = "SkillCard" }
    local function note(price, gain)
        for _, one in ipairs(price) do
            if one.count > 0 and (one.type == Silver or one.type == Gold) then prices = prices .. " " .. one.count end
        end
        for _, one in ipairs(gain) do
            local row = one.id > 0 and tables[one.type] and rowOf(tableOf(tables[one.type]), one.id)
                or rowOf(tableOf("Types", "Cost"), one.type)
            booked[#booked + 1] = { name = row and row.name:lower() or "", count = one.count }
        end
    end
    local trades, takes, makes = trade, chargeUntold, newItem
    function trade(price, gain, ...)
        price, gain = goods(price), goods(gain)
        local isDone = trades(price, gain, ...)
        if isDone then note(price, gain) end
        return isDone
    end
    function chargeUntold(...)
        local isDone = takes(...)
        if isDone then note(goods(...), {}) end
        return isDone
    end
    function newItem(id, ...)
        note({}, goods(Item, id))
        return makes(id, ...)
    end
    function isReceived(line)
        local amounts, isNamed = {}, false
        for _, one in ipairs(booked) do
            if one.count > 0 and line:lower():find(one.name, 1, true) then amounts[one.count], isNamed = true, true end
        end
        for amount in line:gmatch("%d+") do isNamed = isNamed and amounts[tonumber(amount)] end
        return isNamed
    end
)";

void judgeLogLine(const std::string& line) {
    static std::set<std::string> told;
    const bool isFault = line.ends_with(" is missing") || line.starts_with("System.out: TOO SHORT");
    if (isFault && told.insert(line).second) ADD_FAILURE() << line;
}

std::string classOf(const CCNode* node) { return Screen::className(typeid(*node)); }
const std::vector<std::string>& screens() {
    static const std::vector<std::string> names = Openable::names();
    return names;
}

struct Button {
    CCMenuItem* item;
    CCNode* dialog;  // the direct child of the scene that contains the button
    CCPoint at;
    std::string name;  // stays the same when the dialog is built again
};

// A set of names that all copies of the process share and can extend.
class Names {
public:
    static Names& create() { return *static_cast<Names*>(sharedMemory(sizeof(Names))); }
    bool has(const std::string& name) const { return std::count(m_names, m_names + m_count, hash(name)); }
    void add(const std::string& name) {
        ASSERT_LT(m_count, std::size(m_names))
            << "this screen has more than 2000 different buttons or texts; the last is " << name;
        m_names[m_count++] = hash(name);
    }
    size_t size() const { return m_count; }
    void clear() { m_count = 0; }

private:
    static size_t hash(const std::string& name) { return std::hash<std::string>()(name); }
    size_t m_count, m_names[2000];
};

// The player logs in once for all screens. This is enough, because each screen opens in a copy of the process.
struct Veteran : PlayerTest {
    Veteran() {
        Chance::seed(1);
        GlobelValue::s_isOpenDebug = "true";
        watchLogLines(judgeLogLine);
        stage.server(WatchAnswers);
        stage.server(WatchBooks);
        const char* const player = std::getenv("WALK_AS");
        logIn(player ? player : "veteran");
        // the discounts, which the game requests after a login
        arrives("asks(C_2_S_ACTIVITY_INFO, u32(18))");
        stage.moveServer(0);
    }
    void TestBody() override {}
};

class Walk : public testing::Test {
public:
    static void SetUpTestSuite() { s_veteran = std::make_unique<Veteran>(); }
    static void TearDownTestSuite() { s_veteran.reset(); }
    explicit Walk(std::string screen) : m_screen(std::move(screen)) {}

    void TestBody() override {
        m_pressed.clear();
        m_crowded.clear();
        apart([this] {
            Chance::seed(1);
            m_sent = stage.sent.size();
            Openable::open(m_screen);
            settle();
            record();
            listCrowdedTexts();
            m_scene = stage.scene();
            m_first = Numbers();
            if (isOnline()) {
                pressEach({}, "", MostPresses);
                if (m_pressed.size() == 0 && !buttons("").empty()) ADD_FAILURE() << "no button reacts to a touch";
            }
            close();
        });
    }

private:
    // False after a login screen has closed the connection. Then other threads may run, and the process must not be
    // copied any more.
    static bool isOnline() { return MyThread::isSocketOk; }

    // Lets time pass in long frames, because that needs fewer of them.
    void wait(int frames) {
        for (; frames > 0; --frames) {
            Clock::advance(0.25);
            CCDirector::shared().frame(0.25f);
            stage.frame();
        }
    }
    void pass(int frames) {
        for (; frames > 0; --frames) {
            wait(1);
            look();
        }
    }
    // Records all nodes of the scene, even hidden ones, and all visible lines of text. Texts side by side in the same
    // parent are joined to one line.
    void look() {
        std::map<std::pair<const CCNode*, int>, std::string> lines;
        for (const Screen::Item& item : Stage::items()) {
            if (Weak<CCNode>& node = m_nodes[item.node]; !node) node = item.node;
            if (item.visible)
                lines[{item.node->getParent(), int(std::lround(item.anchor.y))}] += item.node->shownText();
        }
        for (auto& [place, line] : lines)
            if (!line.empty()) m_lines.insert(std::move(line));
    }
    static bool tellsOfGain(const std::string& line) {
        static constexpr std::string_view phrases[] = {"You get ", "You obtain ", "You receive ", "You received ",
                                                       "Won! You get "};
        return !line.starts_with("You get back") && std::ranges::any_of(phrases, [&](std::string_view phrase) {
            return line.size() > phrase.size() && line.starts_with(phrase);
        });
    }
    // Checks that the player has got what the screen announces, and that the screen has shown the price that he has
    // paid.
    void judgeBooks(const std::set<std::string>& linesBefore) {
        if (m_screen == "WidgetScene") return;  // the notices on this screen are only examples
        for (const std::string& line : m_lines)
            if (!linesBefore.contains(line) && tellsOfGain(line) &&
                stage.atServer("tostring(isReceived([==[" + line + "]==]))") != "true")
                ADD_FAILURE() << "the screen tells of a reward that the server has not given: " << line;
        // On these screens, the buttons that inspire the troops don't show a price.
        if (m_screen == "CCKjhdScene" || m_screen == "CTowerScene" || m_screen == "CSBattleEnterScene") return;
        std::istringstream prices(stage.atServer("prices"));
        for (std::string price; prices >> price;) {
            const std::regex named("(^|[^0-9])" + price + "($|[^0-9])");
            if (std::ranges::none_of(m_lines, [&](const std::string& line) { return std::regex_search(line, named); }))
                ADD_FAILURE() << "the player has paid this amount of silver or gold, but the screen had not shown it: "
                              << price;
        }
    }
    // Gives a fade between scenes time to end. Then waits until the wait indicator has closed, but for 11 seconds at
    // most.
    void settle() {
        pass(6);
        for (int frames = 0; frames < 40 && CCProgress::isOpen(); ++frames) pass(1);
        const bool isOnShow = m_screen == "CCProgress" || m_screen == "WidgetScene";
        if (isOnline() && !isOnShow && CCProgress::isOpen())
            ADD_FAILURE() << "the wait indicator stays; the last request was message " << lastRequest();
    }
    uint32_t lastRequest() const {
        uint32_t id = 0;
        if (!stage.sent.empty()) stage.sent.back().get(&id, 0, 4);
        return id;
    }

    // For tools/before-after: if WALK_RECORD names a folder, writes there what the screen shows and what the game has
    // sent since the last press.
    void record() {
        const char* const folder = std::getenv("WALK_RECORD");
        if (!folder) return;
        std::multiset<std::string> lines;
        for (const Screen::Item& item : Stage::items()) {
            const std::string text = item.node->shownText(), picture = item.node->pictureName();
            if (!item.visible || (text.empty() && picture.empty())) continue;
            const auto* button = dynamic_cast<CCMenuItem*>(item.node);
            std::ostringstream line;
            line << std::lround(item.middle.x) << "," << std::lround(item.middle.y) << " " << picture << " "
                 << std::regex_replace(text, std::regex("\n"), "/")
                 << (button && !button->isEnabled() ? " disabled" : "");
            lines.insert(line.str());
        }
        std::ostringstream all;
        all << "@@ " << m_screen << m_presses << "\n";
        for (const std::string& line : lines) all << line << "\n";
        for (; m_sent < stage.sent.size(); ++m_sent) {
            all << "sent" << std::hex;
            for (const char byte : stage.sent[m_sent].data.substr(0, 60)) all << " " << int(uint8_t(byte));
            all << std::dec << "\n";
        }
        std::ofstream(folder + ('/' + m_screen), std::ios::app) << all.str();
    }

    // If WALK_CROWDED names a folder, lists the texts that may be unreadable, and saves pictures there. These are no
    // failures: somebody has to look at them.
    void listCrowdedTexts() {
        const char* const folder = std::getenv("WALK_CROWDED");
        if (!folder) return;
        const size_t before = m_crowded.size();
        const std::string picture = m_screen + '-' + std::to_string(before) + ".png";
        std::istringstream lines(crowdedTexts());
        for (std::string line; std::getline(lines, line);) {
            if (m_crowded.has(line)) continue;
            m_crowded.add(line);
            std::printf("%s: %s | %s%s\n", m_screen.c_str(), line.c_str(), picture.c_str(), m_presses.c_str());
        }
        if (m_crowded.size() > before && isOnline()) apart([&] { stage.shoot(folder + ('/' + picture)); });
    }

    // Lists the buttons that can be pressed. If two buttons open the same box, the box's buttons get a different name
    // each time, so that they are pressed again.
    std::vector<Button> buttons(const std::string& opener) const {
        std::vector<Button> all;
        for (const Screen::Item& item : Stage::items()) {
            auto* button = dynamic_cast<CCMenuItem*>(item.node);
            if (!button || !item.visible || !button->isEnabled()) continue;
            CCNode* dialog = button;
            while (dialog->getParent()->getParent()) dialog = dialog->getParent();
            std::string name = classOf(dialog) + ": " + button->pictureName() + " tag " +
                               std::to_string(button->getTag()) + " at " + std::to_string(int(item.middle.x)) + "," +
                               std::to_string(int(item.middle.y));
            // The field of a war has many tiles. Press only those in the middle of the screen. They move with the map,
            // so their names don't contain a position.
            if (button->pictureName() == "UI/xx2.png") {
                if (std::abs(item.middle.x - 400) > 100 || std::abs(item.middle.y - 240) > 70) continue;
                name = classOf(dialog) + ": tile " + std::to_string(button->getTag());
            }
            if (dynamic_cast<BoxLayer*>(dialog)) name += " after " + opener;
            all.push_back({button, dialog, item.middle, std::move(name)});
        }
        return all;
    }
    bool hasWalkOfItsOwn(const CCNode* dialog) const {
        const std::string name = classOf(dialog);
        return name != m_screen && !dynamic_cast<const BoxLayer*>(dialog) &&
               std::ranges::binary_search(screens(), name);
    }

    // Presses the buttons that weren't pressed yet. Skips those in `known`: they were visible before the last press, so
    // the caller presses them itself. After the first press, also skips the buttons of other screens that have a walk
    // of their own.
    void pressEach(const std::set<std::string>& known, const std::string& opener, int presses) {
        const std::vector<Button> all = buttons(opener);
        std::set<std::string> names;
        for (const Button& button : all) names.insert(button.name);
        for (const Button& button : all) {
            if (known.contains(button.name) || m_pressed.has(button.name)) continue;
            if (presses < MostPresses && hasWalkOfItsOwn(button.dialog)) continue;
            SCOPED_TRACE("pressing " + button.name);
            s_hasBooked = false;
            apart([&] {
                Chance::seed(1);  // the same random numbers, whatever was pressed before
                const Weak<CCNode> dialog = button.dialog;
                stage.server("hasBooked, prices = false, ''");
                const std::set<std::string> linesBefore = m_lines;
                if (!press(button)) return;
                settle();
                record();
                judgeBooks(linesBefore);
                listCrowdedTexts();
                const bool hasBooked = stage.atServer("tostring(hasBooked)") == "true";
                if (presses > 1 && isOnline() && stage.scene() == m_scene.get())
                    pressEach(dialog ? names : std::set<std::string>(), button.name, presses - 1);
                s_hasBooked = hasBooked;
                s_hasBooked ? judgeNumbers() : close();
            });
            if (!s_hasBooked) continue;
            SCOPED_TRACE("and again before the answer");
            apart([&] {
                Chance::seed(1);
                m_presses += " > twice " + button.name;
                pressTwice(button.at);
            });
        }
    }
    // Returns false if the button doesn't react to the touch, for example because something covers it.
    bool press(const Button& button) {
        const Ref<CCMenuItem> item = button.item;
        stage.touchDown(button.at);
        if (!item->isSelected()) return false;
        m_pressed.add(button.name);
        m_presses += " > " + button.name.substr(0, button.name.find(" after "));
        stage.touchUp(button.at);
        return true;
    }
    void pressTwice(CCPoint at) {
        stage.server("isPatient = true");
        stage.moveServer(AnswerTime);
        stage.tap(at);
        CCDirector::shared().frame(0.1f);
        stage.tap(at);
        for (int frames = 0; frames < 90 && stage.isAnyOnItsWay(); ++frames) stage.frame();
        stage.moveServer(0);
        settle();
        record();
        judgeNumbers();
    }

    // Closes the screen and opens it again, to check that it has shown no outdated numbers.
    void judgeNumbers() {
        if (!Numbers::mustLast(m_screen) || !isOnline() || stage.scene() != m_scene.get()) return close();
        wait(12);  // waits for the animations that the answer has started
        const Numbers shown = steadyNumbers();
        close();
        Openable::open(m_screen);
        settle();
        const std::string differences = shown.olderThan(steadyNumbers(), m_first);
        if (!differences.empty())
            ADD_FAILURE() << m_screen << " shows old numbers. When it is opened again, they are different:\n"
                          << differences;
    }
    Numbers steadyNumbers() {
        Numbers numbers;
        wait(5);
        numbers.keepSteady({});
        return numbers;
    }

    void close() {
        CCDirector::shared().purge();
        CCDirector::shared().runScene(make<CCScene>());
        stage.frame();
        std::set<std::string> kept;
        for (const auto& [address, node] : m_nodes)
            if (node && !node->getParent()) kept.insert(classOf(node.get()));
        for (const std::string& name : kept)
            ADD_FAILURE() << "something still holds a " << name << " of the closed scene";
    }

    static inline std::unique_ptr<Veteran> s_veteran;
    Stage& stage = s_veteran->stage;
    const std::string m_screen;
    Weak<CCScene> m_scene;
    std::map<const CCNode*, Weak<CCNode>> m_nodes;  // all nodes that `look` has seen, also hidden ones
    std::string m_presses;                          // the names of all presses since the screen was opened
    size_t m_sent = 0;                              // the index of the next message that `record` writes
    std::set<std::string> m_lines;                  // all lines of text that `look` has seen
    Numbers m_first;                                // the numbers when the screen opened
    // True if the last press has changed the player's data on the server.
    static inline bool& s_hasBooked = *static_cast<bool*>(sharedMemory(sizeof(bool)));
    static inline Names& m_pressed = Names::create();
    static inline Names& m_crowded = Names::create();
};

const bool areRegistered = [] {
    for (const std::string& screen : screens())
        testing::RegisterTest("Walk", screen.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                              [screen]() -> Walk* { return new Walk(screen); });
    return true;
}();

}  // namespace
