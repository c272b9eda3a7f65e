// Downloads the pictures of a feature before it opens, if the device doesn't have them.
#pragma once
#include <initializer_list>

#include "engine/Callback.h"

class Widgets;

namespace Openers {
enum IfMissing { StayClosed, SayIt, OpenAnyway };

// `names` are paths in the download folder. A name can stand for several files: "UI/a/a{1-3}.png". For a sprite sheet,
// the texture is downloaded, too.
void withPictures(Widgets& screen, std::initializer_list<const char*> names, Callback<> open,
                  IfMissing ifMissing = StayClosed);
}  // namespace Openers
