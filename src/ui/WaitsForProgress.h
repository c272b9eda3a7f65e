// Lets an older kind of newbie guide go on when the wait indicator closes. The indicator finds the guide's layer by the
// tag `Tag`.
#pragma once

class WaitsForProgress {
public:
    static constexpr int Tag = 22;

    virtual ~WaitsForProgress() = default;
    virtual void progressClosed() = 0;
};
