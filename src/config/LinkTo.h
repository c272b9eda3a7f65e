// The kinds of chat links that show a thing: <a href='event:26,12,3'>. For links to battles, see `ReportKind`.
#pragma once

namespace LinkTo {
enum { Item = 3, General = 10, Wife = 11, Friend = 12, Medal = 25, Stone = 26, Horse = 30, WarCity = 325 };
}
