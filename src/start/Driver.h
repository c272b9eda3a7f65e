// Plays the game by the commands of a script. docs/driving.md lists them.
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

    // Continues the script. Call it after each drawn frame. At the end of the input or at an error, the game ends.
    void step();
    // True if no command has failed and none is left. Otherwise the log tells which one. Commands after `quit` are
    // ignored. Call it when the game has ended.
    bool endSuccessfully();

private:
    enum class Input { Line, Later, Over };
    struct Target {
        CCPoint at;
        CCNode* button;  // null if any button may take the touch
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
    std::function<bool()> m_going;  // continues a command that takes several frames; returns true when it is done
};
