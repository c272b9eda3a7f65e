// Sets the time zone until the end of the block: const Zone there(Zone::NewYork);
#pragma once
#include <cstdlib>
#include <ctime>
#include <string>

class Zone {
public:
    static constexpr const char *Berlin = "CET-1CEST,M3.5.0,M10.5.0/3", *NewYork = "EST5EDT,M3.2.0,M11.1.0",
                                *Auckland = "NZST-12NZDT,M9.5.0,M4.1.0/3";

    explicit Zone(const char* rules) {
        if (const char* before = std::getenv("TZ")) m_before = before;
        set(rules);
    }
    ~Zone() { set(m_before.c_str()); }

private:
    static void set(const char* rules) {
        *rules ? setenv("TZ", rules, 1) : unsetenv("TZ");
        tzset();
    }
    std::string m_before;
};
