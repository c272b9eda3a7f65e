// Some features need pictures that the device may lack: they are fetched first.
#pragma once
#include <initializer_list>

#include "engine/Callback.h"

class Widgets;

namespace Openers {
enum IfMissing { StayClosed, SayIt, OpenAnyway };

// Names are those of the download folder and may stand for several: "UI/a/a{1-3}.png". A sheet brings its texture.
void withPictures(Widgets& screen, std::initializer_list<const char*> names, Callback<> open,
                  IfMissing ifMissing = StayClosed);
}  // namespace Openers
