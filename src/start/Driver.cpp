/*
 * Reads a script line by line and plays it as touches, typed text and keys. Each call of step()
 * starts at most one command. A command that takes several frames leaves a function in m_going,
 * and the next line is read only after this function has returned true. Commands that wait for
 * something on the screen get their time limit from await(). An error goes through fail(), which
 * ends the game and lets endSuccessfully() return false.
 */
#include "start/Driver.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <optional>
#include <sstream>
#include <vector>

#include "engine/CCDirector.h"
#include "engine/CCMenu.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Font.h"
#include "engine/Keyboard.h"
#include "engine/Log.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "start/Crowding.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

// The id of the simulated touch. All events of one touch must carry the same id.
static constexpr int Finger = -2;

Driver::Driver(const std::string& file)
    : m_file(file == "-" ? STDIN_FILENO : open(file.c_str(), O_RDONLY | O_CLOEXEC)) {
    if (m_file < 0) fail(file + ": " + std::strerror(errno));
}
Driver::~Driver() {
    // Standard input stays open, because the driver didn't open it. After a failed open(), m_file
    // is -1 and there is nothing to close.
    if (m_file > STDIN_FILENO) close(m_file);
}

void Driver::fail(const std::string& reason) {
    // The number is 0 until the first line has been read, for example when the file can't be
    // opened.
    if (m_number)
        logLine("line %d: %s: %s", m_number, m_line.c_str(), reason.c_str());
    else
        logLine("%s", reason.c_str());
    m_failed = m_isOver = true;
    CCDirector::shared().end();
}

// Returns `Later` instead of blocking the game when no bytes are ready. An incomplete line then
// stays in m_input until a later call completes it.
Driver::Input Driver::nextLine() {
    for (;;) {
        const size_t end = m_input.find('\n');
        if (end != m_input.npos) {
            m_line = m_input.substr(0, end);
            m_input.erase(0, end + 1);
        } else {
            pollfd ready{m_file, POLLIN, 0};
            if (poll(&ready, 1, 0) == 0) return Input::Later;
            char bytes[4096];
            const ssize_t count = read(m_file, bytes, sizeof bytes);
            if (count > 0) {
                m_input.append(bytes, size_t(count));
                continue;
            }
            if (m_input.empty()) return Input::Over;
            // The last line may lack its line break. Taking it empties m_input, so the next call
            // can report the end.
            m_line = std::exchange(m_input, "");
        }
        // Empty lines and comments count too, so that the number in an error message matches the
        // file.
        ++m_number;
        if (m_line.ends_with('\r')) m_line.pop_back();
        if (!m_line.empty() && m_line[0] != '#') return Input::Line;
    }
}

void Driver::step() {
    if (m_isOver || (m_going && !m_going())) return;
    // Forget the finished function before reading on. If the next line isn't there yet, the next
    // step would otherwise call it again, and a drag would end its touch twice.
    m_going = nullptr;
    const Input input = nextLine();
    if (input == Input::Later) return;
    if (input == Input::Over) {
        m_isOver = true;
        return CCDirector::shared().end();
    }
    // "press 400 240" is split into "press" and "400 240". "quit" has no space, so both positions
    // are limited to its length and the rest is empty.
    const size_t space = std::min(m_line.find(' '), m_line.size());
    if (!run(m_line.substr(0, space), m_line.substr(std::min(space + 1, m_line.size()))))
        fail("unknown command, or wrong values for it; docs/driving.md lists all commands");
}

bool Driver::endSuccessfully() {
    // This also sets m_isOver, so the check below is skipped and only one reason is logged.
    if (!m_isOver && m_going) fail("not finished, because the game has ended");
    if (!m_isOver && nextLine() == Input::Line) fail("not run, because the game had already ended");
    return !m_failed;
}

// Returns all numbers of a text, or nothing if it contains anything else.
static std::optional<std::vector<double>> numbers(const std::string& text) {
    std::vector<double> all;
    const char* at = text.c_str();
    // "10 20x" gives 10 and 20, then strtod() makes no progress at the x and the whole text is
    // rejected. An empty text gives an empty list.
    for (char* end; *at; at = end) {
        all.push_back(std::strtod(at, &end));
        if (end == at) return std::nullopt;
        while (*end == ' ') ++end;
    }
    return all;
}
// Removes the quotation marks around a text.
static std::string bare(const std::string& text) {
    // The check of the size keeps a single quotation mark from counting as both the first and the
    // last one.
    return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
}

// Converts a point of the 800×480 layout to the size of the window. If that is 1600×960, then
// 400,240 becomes 800,480.
static CCPoint onScreen(double x, double y) {
    const CCSize size = CCDirector::shared().getWinSize();
    return {float(x) * size.width / 800, float(y) * size.height / 480};
}

// Returns false only if no command fits the name and the values. A command that fits but fails
// calls fail() itself and still returns true. The order of the cases matters: `press 400 240` is a
// point, while `press "400 240"` is a text, because numbers() rejects the quotation marks.
bool Driver::run(const std::string& command, const std::string& rest) {
    CCDirector& director = CCDirector::shared();
    const double now = Clock::steady();
    const auto values = numbers(rest);
    const size_t count = values ? values->size() : 0;
    const auto value = [&](size_t i) { return (*values)[i]; };

    if (command == "wait" && count == 1) {
        // Then also wait for some frames. Otherwise the last command may have no effect yet on a slow machine, where
        // one frame can last longer than the whole wait.
        m_going = [end = now + value(0), frames = 0]() mutable { return Clock::steady() >= end && ++frames > 5; };
    } else if (command == "patience" && count == 1) {
        m_patience = value(0);
    } else if (command == "until" && !rest.empty()) {
        // Only the last word can be the limit. `until Shop 5` waits 5 seconds for Shop, but in
        // `until "Level 5"` the last word ends with a quotation mark, so it belongs to the text
        // and m_patience applies.
        const size_t space = rest.rfind(' ');
        const auto seconds = space == rest.npos ? std::nullopt : numbers(rest.substr(space + 1));
        const bool hasLimit = seconds && seconds->size() == 1;
        await([name = bare(hasLimit ? rest.substr(0, space) : rest)] { return Screen::find(name).node != nullptr; },
              hasLimit ? seconds->front() : m_patience, "nothing visible has this class, picture or text");
    } else if (command == "gone" && !rest.empty()) {
        await([name = bare(rest)] { return !Screen::find(name).node; }, m_patience, "it is still visible");
    } else if (command == "press" && count == 2) {
        press([at = onScreen(value(0), value(1))] { return Target{at, nullptr}; });
    } else if (command == "press" && !rest.empty()) {
        // The search is repeated for each try, so the button may appear or move after the command
        // has started.
        press([name = bare(rest)]() -> std::optional<Target> {
            const Screen::Item item = Screen::find(name);
            if (!item.node) return std::nullopt;
            // The text or picture may be a part of a button, so go up to the menu item around it.
            // Without one, `button` becomes null and any button may take the touch.
            CCNode* button = item.node;
            while (button && !dynamic_cast<CCMenuItem*>(button)) button = button->getParent();
            return Target{item.middle, button};
        });
    } else if (command == "tap" && count == 2) {
        tap(onScreen(value(0), value(1)));
    } else if (command == "tap" && bare(rest) != rest) {
        // Unlike `press`, this neither waits for the text nor checks that a button takes the
        // touch.
        const Screen::Item item = Screen::findText(bare(rest));
        item.node ? tap(item.middle) : fail("no visible node shows exactly this text");
    } else if (command == "drag" && count == 5) {
        drag(onScreen(value(0), value(1)), onScreen(value(2), value(3)), value(4));
    } else if (command == "type" && !rest.empty()) {
        if (!Keyboard::shared().field()) fail("no text field is active; tap one first");
        // Inserts one character at a time. A character may have several bytes; the difference
        // between the two lengths tells how many nextCharacter() has taken.
        for (std::string_view left = rest; !left.empty();) {
            const std::string_view before = left;
            nextCharacter(left);
            Keyboard::shared().insert(std::string(before.substr(0, before.size() - left.size())));
        }
    } else if (command == "back" && rest.empty()) {
        director.backKey();
    } else if (command == "open" && !rest.empty()) {
        if (!Openable::open(rest))
            fail("no dialog can be opened by this name; it needs an Opens<> line, see docs/adding-a-feature.md");
    } else if (command == "shot" && !rest.empty()) {
        if (!Window::shoot(rest.c_str())) fail("cannot write the picture to this file");
    } else if (command == "tree" && !rest.empty()) {
        // The size of one layout point in the window, for example 2,2 if the window is 1600×960.
        const CCPoint scale = onScreen(1, 1);
        if (!Files::write(rest, Screen::tree(scale))) fail("cannot write to this file");
    } else if (command == "crowded") {
        // The rest of the command is a label for the output: with `crowded shop`, each line starts
        // with "shop: ". The faults don't make the script fail.
        std::istringstream lines(crowdedTexts());
        for (std::string line; std::getline(lines, line);)
            std::printf("%s%s%s\n", rest.c_str(), rest.empty() ? "" : ": ", line.c_str());
        // Otherwise a program that reads the output through a pipe might get the lines much later.
        std::fflush(stdout);
    } else if (command == "quit" && rest.empty()) {
        m_isOver = true;
        director.end();
    } else {
        return false;
    }
    return true;
}

// The condition is checked before the time, so it still counts if it comes true in the last frame.
// `otherwise` is kept as a pointer and must outlive the command, as a string literal does.
void Driver::await(std::function<bool()> isDone, double seconds, const char* otherwise) {
    m_going = [this, isDone, otherwise, end = Clock::steady() + seconds] {
        if (isDone()) return true;
        if (Clock::steady() >= end) fail(otherwise + Screen::summary());
        return false;
    };
}

static std::vector<CCNode*> buttonsHeldDown() {
    std::vector<CCNode*> buttons;
    for (const Screen::Item& item : Screen::items())
        if (const auto* button = dynamic_cast<CCMenuItem*>(item.node); button && button->isSelected())
            buttons.push_back(item.node);
    return buttons;
}

// If the button doesn't get the touch, cancel the touch and try again. Something may cover the button for a moment.
void Driver::press(std::function<std::optional<Target>()> find) {
    // Presses only when the target has stayed at one point. The first frame there usually sets
    // `stillFor` to 0 and the next three raise it to 3, so the touch begins in the fourth. A
    // missing target or a wait indicator starts the count again.
    const auto tryPress = [find, last = CCPoint{}, stillFor = 0]() mutable {
        const std::optional<Target> target = CCProgress::getProgress() ? std::nullopt : find();
        stillFor = target && std::exchange(last, target->at) == target->at ? stillFor + 1 : 0;
        if (stillFor < 3) return false;
        stillFor = 0;
        TouchDispatcher& touches = TouchDispatcher::shared();
        const CCPoint at = CCDirector::shared().convertToGL(target->at);
        const std::vector<CCNode*> before = buttonsHeldDown();
        touches.began(Finger, at);
        // Only a touch that has begun shows which button takes it. If the button is known, it must
        // now be held down. Otherwise it must be one that wasn't held down before.
        const bool isTaken = std::ranges::any_of(buttonsHeldDown(), [&](CCNode* button) {
            return target->button ? button == target->button : !std::ranges::count(before, button);
        });
        // Ending the touch would activate whatever button has taken it, so a wrong one only gets a
        // cancelled touch.
        isTaken ? touches.ended(Finger, at) : touches.cancelled(Finger);
        return isTaken;
    };
    await(tryPress, m_patience,
          "no button took the touch; it may be missing, disabled, moving, covered or outside the screen");
}

// The touch begins at once and ends in the next step. No move is sent, because both points are the
// same.
void Driver::tap(CCPoint at) { drag(at, at, 0); }

void Driver::drag(CCPoint from, CCPoint to, double seconds) {
    CCDirector& director = CCDirector::shared();
    TouchDispatcher::shared().began(Finger, director.convertToGL(from));
    m_going = [=, &director, begin = Clock::steady()] {
        // After 0.5 of 2 seconds, the part is 0.25, so a drag from x = 100 to 300 is at 150. The
        // limit of 1 makes it end exactly at `to`, and a duration of 0 skips the division.
        const double part = seconds > 0 ? std::min((Clock::steady() - begin) / seconds, 1.0) : 1;
        const CCPoint at = director.convertToGL(from + (to - from) * float(part));
        if (from != to) TouchDispatcher::shared().moved(Finger, at);
        if (part < 1) return false;
        TouchDispatcher::shared().ended(Finger, at);
        return true;
    };
}
