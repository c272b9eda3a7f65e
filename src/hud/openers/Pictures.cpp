/*
 * Asks for a feature's pictures, then opens it, reports the failure or does nothing, as the caller
 * chose; if the asking screen has closed, none of these happens.
 */
#include "hud/openers/Pictures.h"

#include "ui/Widgets.h"
#include "web/CCResourceDownload.h"

void Openers::withPictures(Widgets& screen, std::initializer_list<const char*> names, Callback<> open,
                           IfMissing ifMissing) {
    CCResourceDownload::need(names, [asker = Weak<Widgets>(&screen), open, ifMissing](bool areThere) {
        if (!asker) return;
        if (areThere || ifMissing == OpenAnyway)
            open();
        else if (ifMissing == SayIt)
            asker->tell(game_str("download.texttext1"), OneLine, 100);
    });
}
