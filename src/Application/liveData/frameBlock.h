#pragma once

#include "Application/liveData/logFrame.h"

#include <utility>

/// Memory for the frames of three minutes.
///
/// It fills one huge page, where the system grants those, and nothing is written before the frames are: for a
/// log of ten hours, small pages and a first pass of zeros cost more time than unpacking it.
class FrameBlock {
public:
    static constexpr std::size_t pageSize = 2 << 20;
    static constexpr int capacity = pageSize / sizeof(eLogFrame);

    FrameBlock();
    ~FrameBlock();
    FrameBlock(FrameBlock&& other) noexcept : m_frames(std::exchange(other.m_frames, nullptr)) {}
    FrameBlock& operator=(FrameBlock&& other) noexcept {
        std::swap(m_frames, other.m_frames);
        return *this;
    }

    eLogFrame& operator[](int index) const { return m_frames[index]; }

private:
    eLogFrame* m_frames;
};
