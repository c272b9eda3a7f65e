// Downloads the pictures of a feature before it opens, if the device doesn't have them.
#pragma once
#include <initializer_list>

#include "engine/Callback.h"

class Widgets;

namespace Openers {
enum IfMissing { StayClosed, SayIt, OpenAnyway };

// `CCResourceDownload::need` explains the form of `names`.
void withPictures(Widgets& screen, std::initializer_list<const char*> names, Callback<> open,
                  IfMissing ifMissing = StayClosed);
}  // namespace Openers
