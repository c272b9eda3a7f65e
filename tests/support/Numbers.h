// Finds outdated numbers on the screen: those that change when the screen is closed and opened again. Each number is
// recognised by its position and the words around it.
#pragma once
#include <map>
#include <string>
#include <tuple>

class Numbers {
public:
    Numbers();  // reads the visible numbers, except times
    // Removes the numbers that `other` shows differently or not at all. Use it to remove numbers that change by
    // themselves.
    void keepSteady(const Numbers& other);
    std::map<std::string, std::string> byPlace() const;
    // Returns a line for each outdated number. `first` was read when the screen was opened, and `anew` after it was
    // closed and opened again. A number can only be outdated if `anew` shows another value in its place. Changes that a
    // turned page or a newly sorted list can explain are ignored.
    std::string olderThan(const Numbers& anew, const Numbers& first) const;
    // True unless the numbers of this screen change all the time, as in a war.
    static bool mustLast(const std::string& screen);

private:
    std::map<std::tuple<int, int, std::string>, std::string> m_all;
};
