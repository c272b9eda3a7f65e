// When the wait indicator closes, it calls the layer with this tag. The newbie guide uses this to go on.
#pragma once

class WaitsForProgress {
public:
    static constexpr int Tag = 22;

    virtual ~WaitsForProgress() = default;
    virtual void progressClosed() = 0;
};
