// Plays the game from outside: one command a line, from a file or from standard input. docs/driving.md lists them.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/geometry.h"

class CCNode;

class Driver {
public:
    explicit Driver(const std::string& file);  // "-" is standard input
    ~Driver();
    Driver(const Driver&) = delete;

    // Goes on with the script, after each drawn frame. The end of the input ends the director, and so does an error.
    void step();
    // Whether every line was done.
    bool succeeded();

private:
    enum class Input { Line, Later, Over };
    struct Target {
        CCPoint at;
        CCNode* button;  // null where any will do
    };
    Input nextLine();
    bool run(const std::string& command, const std::string& rest);
    void fail(const std::string& reason);
    void await(std::function<bool()> isDone, double seconds, const char* otherwise);
    void press(std::function<std::optional<Target>()> find);
    void tap(CCPoint onScreen);
    void drag(CCPoint from, CCPoint to, double seconds);

    int m_file;
    std::string m_input, m_line;
    int m_number = 0;
    double m_patience = 10;
    bool m_isOver = false, m_failed = false;
    std::function<bool()> m_going;  // what takes several frames: true when it is done
};
