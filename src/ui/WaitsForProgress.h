// The guide on a scene hears through this that the wait indicator has closed.
#pragma once

class WaitsForProgress {
public:
    static constexpr int Tag = 22;

    virtual ~WaitsForProgress() = default;
    virtual void progressClosed() = 0;
};
