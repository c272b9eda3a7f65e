// The numbers that a screen shows, by where they stand and the words around them. After whatever has happened they must
// be the same as when the screen is opened anew.
#pragma once
#include <map>
#include <string>
#include <tuple>

class Numbers {
public:
    Numbers();  // those on the screen now
    // Without those that the other has differently: they change by themselves.
    void keepSteady(const Numbers& other);
    std::map<std::string, std::string> byPlace() const;
    // One line for each that has another value anew, although that has changed since the screen was `first` opened:
    // what the player has chosen or leafed through makes other differences.
    std::string olderThan(const Numbers& anew, const Numbers& first) const;
    // Whether all this holds on a screen: not where a war goes on meanwhile.
    static bool mustLast(const std::string& screen);

private:
    std::map<std::tuple<int, int, std::string>, std::string> m_all;
};
