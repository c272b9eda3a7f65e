// The small flags of the three countries. `key` is the text key of the caption on the flag.
#pragma once
#include "ui/Widgets.h"

struct CountryFlag {
    const char *flag, *key;

    // `country` is 1, 2 or 3. Returns null for any other number.
    static const CountryFlag* of(int country) {
        static constexpr CountryFlag countries[] = {
            {"d696.png", "tower.country.su"}, {"d698.png", "tower.country.wu"}, {"d697.png", "tower.country.wei"}};
        return country >= 1 && country <= 3 ? &countries[country - 1] : nullptr;
    }
};

inline void addCountryFlag(Widgets* screen, CCNode* parent, int number, CCPoint at, ccColor3B color = Sand,
                           float size = 16) {
    if (const CountryFlag* country = CountryFlag::of(number))
        screen->addLabel(addSpriteFrame(parent, country->flag, at), game_str(country->key), {14, 20}, color, size);
}
