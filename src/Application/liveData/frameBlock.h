#pragma once

#include "Application/liveData/logFrame.h"
#include "Foundation/helpers/hugePages.h"

#include <utility>

/// Memory for the frames of three minutes: one huge page, of which nothing is written before the frames are.
class FrameBlock {
public:
    static constexpr int capacity = HugePages::pageSize / sizeof(eLogFrame);

    FrameBlock() : m_frames(static_cast<eLogFrame*>(HugePages::take(HugePages::pageSize))) {}
    ~FrameBlock() {
        if (m_frames) HugePages::giveBack(m_frames, HugePages::pageSize);
    }
    FrameBlock(FrameBlock&& other) noexcept : m_frames(std::exchange(other.m_frames, nullptr)) {}
    FrameBlock& operator=(FrameBlock&& other) noexcept {
        std::swap(m_frames, other.m_frames);
        return *this;
    }

    eLogFrame& operator[](int index) const { return m_frames[index]; }

private:
    eLogFrame* m_frames;
};
